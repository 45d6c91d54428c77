/*
 * Remembers the images of added packages through weak references, so the list keeps none of them
 * alive. AllUnuseImage later sets an expiration on those that still exist and passes over the
 * rest.
 */
#include "game/state/lib/LifeImage.h"

#include "base/runtime/Config.h"

namespace sorel::game {
namespace {

constexpr int LIFE_FRAMES = 20;

std::vector<Weak<Image>> lifeImg_;  // a package that goes takes its images along

}  // namespace

void LifeImage::AddLifeImage(const ResourceManager& package) {
    for (const Ref<Image>& image : package.img) {
        if (!image) continue;
        lifeImg_.emplace_back(image);
        if (Config::DEBUG) image->SetExpiration(true, LIFE_FRAMES);
    }
}

void LifeImage::AllUnuseImage() {
    for (const Weak<Image>& kept : lifeImg_) {
        if (const Ref<Image> image = kept.Lock()) image->SetExpiration(true, LIFE_FRAMES);
    }
}

}  // namespace sorel::game

/*
 * Keeps track of the living images and gives back the pixels of those that lie unused for too long
 * or exceed the limits on count and pixels. Images stand in two lists under one mutex; Collect
 * turns entries into references, so that giving back runs without the lock. EnterCache puts an
 * image on the list of sources and may evict older ones, while UnuseExpirationImages drops those
 * whose age, the distance from their checkCount_ to Config::checkCount_, is past a limit. An image
 * with a source loses just its texture and can be loaded again; a created one is disposed.
 */
#include <algorithm>
#include <atomic>
#include <mutex>
#include <unordered_set>
#include <utility>

#include "app/touch/TouchComponent.h"
#include "app/touch/TouchOption.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "graphics/atlas/ImageAtlas.h"
#include "graphics/atlas/ImageAtlasManager.h"
#include "graphics/backend/MaterialManager.h"
#include "graphics/image/Image.h"
#include "host/draw/Texture2D.h"
#include "host/threads/UiThread.h"

namespace sorel::varnu::ui {
namespace {

using graphics::MaterialManager;

// Zero or less means no limit, here and for maxPixels.
int maxCount = 0;
int maxPixels = 0;
// The greatest age for images without a limit of their own; at 0 they don't expire.
int validateFrames = 0;

// Images are made, and dropped, on any thread. The lists don't keep them.
struct Lists {
    std::mutex mutex;
    std::unordered_set<Image*> all;
    std::vector<Image*> sources;  // whose pixels may be given back, in the order in which they came
};
Lists& GetLists() {
    static Lists& lists = *new Lists;  // outlives every image
    return lists;
}

// References to the images of a list, without those that are just being destroyed.
template <class List, class Take>
std::vector<Ref<Image>> Collect(const List& list, Take take) {
    // Declared before the lock, so that if an exception drops these references, the mutex is free
    // again: the last reference runs ~Image, which locks it too.
    std::vector<Ref<Image>> images;
    const std::lock_guard lock(GetLists().mutex);
    for (Image* image : list) {
        if (!take(*image)) continue;
        // Waits for the first match, so that a search without one allocates nothing.
        images.reserve(list.size());
        // Null once the last reference is gone, or while the constructor still runs. The raw
        // pointer stays valid meanwhile, as ~Image must take this lock to remove it.
        images.emplace_back(image->weak_from_this().lock());
        if (!images.back()) images.pop_back();
    }
    return images;
}

// False when it is there already. The caller holds the lock.
bool AddSource(Image& image) {
    std::vector<Image*>& sources = GetLists().sources;
    if (std::find(sources.begin(), sources.end(), &image) != sources.end()) return false;
    sources.push_back(&image);
    return true;
}

void RemoveSource(Image& image) {
    const std::lock_guard lock(GetLists().mutex);
    std::erase(GetLists().sources, &image);
}

int NextSerial() {
    static std::atomic<int> last = 0;
    return ++last;
}

// Widened before the product, which may exceed an int for large sizes.
long long Pixels(const Image& image) { return static_cast<long long>(image.Width()) * image.Height(); }

int Pixels(const Ref<host::Texture>& texture) { return texture ? texture->Width() * texture->Height() : 0; }

void CountTexture(int pixels) {
    // Atomic, as textures are counted from any thread. A negative number takes pixels back.
    if (Config::COUNT_ENABLE) std::atomic_ref(Config::createImageArea_) += pixels;
}

void RemoveFromAtlas(Image& image) {
    ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
    if (image.ImageAtlasId() != -1 && atlases.IsEnable()) atlases.RemoveAtlas(image);
}

void ReleaseTouchAreas(Image& image) {
    for (const Image::TouchTask& task : image.touchTasks_) {
        task.Component->hasCount--;
        if (task.Component->option) task.Component->option->hasCount--;
    }
    // With the list empty a second call does nothing: the destructor runs this again after
    // Dispose.
    image.touchTasks_.Clear();
}

}  // namespace

Image::Image() : serial_(NextSerial()) {
    const std::lock_guard lock(GetLists().mutex);
    GetLists().all.insert(this);
}

Image::~Image() {
    {
        const std::lock_guard lock(GetLists().mutex);
        GetLists().all.erase(this);
        std::erase(GetLists().sources, this);
    }
    // The texture goes without SetTexture here, so its pixels are taken off the count directly.
    CountTexture(-Pixels(image_));
    ReleaseTouchAreas(*this);
}

std::vector<Ref<Image>> Image::All() {
    return Collect(GetLists().all, [](const Image&) { return true; });
}

void Image::SetTexture(const Ref<host::Texture>& texture) {
    // Counts the difference, so it has to run while image_ is still the old texture: going from
    // 64x64 to 128x128 adds 16384 - 4096 = 12288. The materials also let go before the texture is
    // replaced.
    CountTexture(Pixels(texture) - Pixels(image_));
    if (image_) MaterialManager::GetInstance().ReleaseTextures(*this);
    image_ = texture;
}

void Image::Unuse() {
    // An image that was neither loaded from a source nor created keeps its texture here, since
    // nothing could bring it back.
    if (!image_ || (src_.empty() && file_.empty() && !isCreateImage_)) return;
    UiThread::Run(
        [&] {
            Release();
            RemoveSource(*this);
            RemoveFromAtlas(*this);
        },
        true);
}

void Image::Release() {
    if (!image_) return;
    UiThread::Run([&] { SetTexture(nullptr); }, true);
}

void Image::Dispose() {
    if (isDisposed_) return;
    const std::shared_ptr<Image> keep = weak_from_this().lock();  // its materials may be the last to know it
    UiThread::Run(
        [&] {
            // Unuse tests src_ and file_, so it runs before they are cleared. It skips an image
            // without a source and one without a texture of its own, such as a packed one; Release
            // and RemoveFromAtlas see to these.
            Unuse();
            Release();
            RemoveFromAtlas(*this);
            MaterialManager::GetInstance().RemoveMaterials(*this);
            images_ = nullptr;
            optimizePass_ = 0;  // no piece is looked for any more
            optimize_ = {};
            src_ = optSrc_ = {};
            file_.clear();
            paletteFile_.clear();
            ReleaseTouchAreas(*this);
            RemoveSource(*this);
            width_ = height_ = 0;
            isDisposed_ = true;
            // Locked this late because RemoveSource above takes the same mutex, which a thread
            // can't lock twice.
            const std::lock_guard lock(GetLists().mutex);
            GetLists().all.erase(this);
        },
        true);
}

void Image::SetExpiration(bool yes, int frames) {
    const std::lock_guard lock(GetLists().mutex);  // the UI thread may be looking for expired ones
    lockExpiration_ = !yes;
    localSourceImageValidateFrames_ = frames;
    // For these the two fields above are enough. The others can't be loaded again, so they are
    // marked for Dispose instead of Unuse and are put on the list, or taken off it, right here.
    if (!src_.empty() || !file_.empty() || isCreateImage_) return;
    isForceExpiration_ = true;
    if (!yes) {
        std::erase(GetLists().sources, this);
    } else if (image_ && AddSource(*this)) {
        // Its age starts at 0, or it might expire at the very next look.
        checkCount_ = Config::checkCount_;
    }
}

bool Image::IsExpired() const {
    // One whose pixels lie in an atlas has nothing to give back.
    if (!image_ && !isCreateImage_ && !isForceExpiration_) return false;
    // -1 takes the general limit. With a limit of 100, an image last used at count 50 stays at
    // count 150 and is expired at 151.
    const int limit = localSourceImageValidateFrames_ == -1 ? validateFrames : localSourceImageValidateFrames_;
    return limit > 0 && !lockExpiration_ && Config::checkCount_ - checkCount_ > limit;
}

// Unuse leaves the source in place, so that Use can load the picture again; after Dispose nothing
// is left to load.
void Image::GiveBack() { isCreateImage_ || isForceExpiration_ ? Dispose() : Unuse(); }

void Image::UnuseExpirationImages() {
    // They are chosen under the lock but given back after it, as GiveBack leads to RemoveSource,
    // which locks again.
    for (const Ref<Image>& image : Collect(GetLists().sources, [](const Image& i) { return i.IsExpired(); })) {
        image->GiveBack();
    }
}

void Image::EnterCache() {
    {
        const std::lock_guard lock(GetLists().mutex);
        // An image that is on the list already keeps its place. The lock ends with this block,
        // because Evict takes it again in Collect.
        AddSource(*this);
    }
    if (maxCount >= 1 || maxPixels >= 1) Evict();
}

// Old images go first; of the same age, large ones. The newest stays, whatever the limits.
void Image::Evict() {
    std::vector<Ref<Image>> images = Collect(GetLists().sources, [](const Image&) { return true; });
    if (images.empty()) return;
    auto count = static_cast<int>(images.size());
    long long pixels = 0;
    // Images marked by SetExpiration count towards maxCount but not towards maxPixels.
    for (const Ref<Image>& image : images) pixels += image->isForceExpiration_ ? 0 : Pixels(*image);
    const auto rank = [](const Image& image) {
        return std::pair(Config::checkCount_ - image.checkCount_, Pixels(image));
    };

    // The newest is last in the list. It can't be chosen but still counts: with maxCount 2 and
    // images of age 5, 1 and 0, the one of age 5 goes, count falls from 3 to 2 and the loop ends.
    images.pop_back();
    while (!images.empty() && ((maxCount >= 1 && count > maxCount) || (maxPixels >= 1 && pixels > maxPixels))) {
        const auto oldest = std::max_element(images.begin(), images.end(),
                                             [&](const auto& a, const auto& b) { return rank(*a) < rank(*b); });
        const Ref<Image> image = *oldest;
        images.erase(oldest);
        if (Config::USE_UNUSE_CHECK && Config::checkCount_ - image->checkCount_ == 1) {
            Log::Info("[" + image->name_ + "] use-unuse");
        }
        count--;
        // Has to come before GiveBack, since Dispose sets the size to 0.
        pixels -= image->isForceExpiration_ ? 0 : Pixels(*image);
        image->GiveBack();
    }
}

void Image::SetSourceImageMaxCount(int count) { maxCount = count; }
void Image::SetSourceImageMaxPixels(int pixels) { maxPixels = pixels; }
void Image::SetSourceImageValidateFrames(int frames) { validateFrames = frames; }

}  // namespace sorel::varnu::ui

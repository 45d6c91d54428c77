/*
 * Keeps the atlases in a map ordered by number and passes placing, removing, compacting, loading
 * and dumping of images on to them. The work goes through UiThread::Run in lambdas that capture by
 * reference, so each must be done before its method returns, and several methods enter Run again
 * from inside such a lambda. CheckAtlas makes sure that an atlas exists before images are placed,
 * and a batch overflows from one number to the next. Images already in an atlas are reached
 * through their own region, not through the map.
 */
#include "graphics/atlas/ImageAtlasManager.h"

#include <vector>

#include "base/runtime/Config.h"
#include "core/Swallow.h"
#include "graphics/atlas/ImageAtlas.h"
#include "host/draw/Texture.h"
#include "host/threads/UiThread.h"
#include "storage/Storage.h"

namespace sorel::varnu::ui {
namespace {

constexpr int DEFAULT_SIZE = 512;
constexpr const char* DUMP_FOLDER = "atlas/";

// Those of the list that found no room.
std::vector<Ref<Image>> PlaceAll(int id, std::span<const Ref<Image>> images) {
    // Keeps the order of the input, so one sorting serves all later attempts. A null image, or one
    // with another result than Over, drops out and isn't tried again.
    std::vector<Ref<Image>> over;
    for (const Ref<Image>& image : images) {
        if (image && image->SetImageAtlasId(id) == Image::Result::Over) over.push_back(image);
    }
    return over;
}

}  // namespace

ImageAtlasManager& ImageAtlasManager::GetInstance() {
    static ImageAtlasManager& manager = *new ImageAtlasManager;  // images leave their atlas until the very end
    return manager;
}

void ImageAtlasManager::CreateImageAtlas(int id, int width, int height, Image::Format format, Image::Filter filter) {
    if (!enable_) return;
    // Settled first, since isLike compares it with the format of the atlas's own texture.
    if (format == Image::Format::Default) format = Image::Format::ARGB32;
    UiThread::Run(
        [&] {
            const Ptr<ImageAtlas> atlas = GetAtlas(id);
            const auto isLike = [&](const Image& picture) {
                return picture.Width() == width && picture.Height() == height &&
                       picture.GetImage()->GetFormat() == static_cast<host::Texture::Format>(format);
            };
            // Only an atlas that was made empty here can be reused. One of another type, size or
            // format is replaced even though its number is the same.
            if (atlas && atlas->GetType() == ImageAtlas::Types::Create && isLike(*atlas->GetImage())) {
                atlas->Reset();
                atlas->GetImage()->SetFilterMode(filter);
            } else {
                // Does nothing when the number is free. An old atlas must go through Dispose
                // before the assignment below puts another in its place.
                Dispose(id);
                imageAtlas_[id] = ImageAtlas::CreateImageAtlas(id, width, height, format, filter);
            }
        },
        true);
}

void ImageAtlasManager::CheckAtlas(int id, int size) {
    // A size below 1 accepts whatever is there. Otherwise both sides must match, so a 1024 by 512
    // atlas isn't kept for size 1024. The format plays no part.
    const bool keeps = UiThread::Run(
        [&] {
            const Ptr<ImageAtlas> atlas = GetAtlas(id);
            return atlas && (size < 1 || (atlas->GetImage()->Width() == size && atlas->GetImage()->Height() == size));
        },
        true);
    // Size 0 without an atlas makes one of 512 by 512. Size 1024 where a 512 by 512 atlas lies
    // replaces that one.
    const int side = size < 1 ? DEFAULT_SIZE : size;
    if (!keeps) CreateImageAtlas(id, side, side);
}

Ptr<ImageAtlas> ImageAtlasManager::GetAtlas(int id) const {
    // Looks up with find, as the index operator would leave an empty entry behind for each unknown
    // number.
    const auto found = imageAtlas_.find(id);
    return found == imageAtlas_.end() ? nullptr : Ptr<ImageAtlas>(found->second);
}

Image::Result ImageAtlasManager::ImageToAtlas(int id, const Ref<Image>& image) {
    return UiThread::Run(
        [&] {
            // An exception ends here and becomes Failure, so callers can tell an error from a full
            // atlas.
            try {
                CheckAtlas(id, 0);
                const Ref<AtlasRegion> region = GetAtlas(id)->ImageToAtlas(image);
                // A place that comes from the hint counts as success too, even if the region isn't
                // valid.
                return region->Valid || region->Hint ? Image::Result::Success : Image::Result::Over;
            } catch (const std::exception& error) {
                Swallow(error, "ImageToAtlas");
                return Image::Result::Failure;
            }
        },
        true);
}

void ImageAtlasManager::ImageToAtlas(int id, int size, Array<Ref<Image>>& images, const std::string& hint) {
    // With a maximum of 1 the batch never goes on to the atlas after id.
    ImageToAtlas(id, 1, size, images, hint);
}

// Each atlas is tried as it is, and once more below all that lies in it.
void ImageAtlasManager::ImageToAtlas(int id, int max, int size, Array<Ref<Image>>& images, const std::string& hint) {
    if (!enable_) return;
    UiThread::Run(
        [&] {
            CheckAtlas(id, size);
            // Needs the atlas that CheckAtlas has just provided, and must come before the first
            // image is placed.
            if (!hint.empty()) GetAtlas(id)->SetHint(hint);
            ImageAtlas::SortForAtlas(images);
            std::vector<Ref<Image>> over = PlaceAll(id, images);
            // With id 3 and max 2, the rest is tried in 3 again after raising, then in 4, then in
            // 4 after raising. Then next becomes 5, which is id + max, and what is left stays
            // outside. The loop ends earlier as soon as nothing is over.
            for (int next = id; !over.empty();) {
                GetAtlas(next)->RaiseHeightMap();
                over = PlaceAll(next, over);
                if (over.empty() || ++next >= id + max) break;
                CheckAtlas(next, size);
                over = PlaceAll(next, over);
            }
        },
        true);
}

void ImageAtlasManager::AtlasToImage(const Ref<Image>& image) {
    UiThread::Run(
        [&] {
            // Doesn't ask enable_, so images can still leave after atlases were switched off. An
            // image without a region is left as it is.
            if (image->atlasRegion_) image->atlasRegion_->Atlas->AtlasToImage(*image);
        },
        true);
}

void ImageAtlasManager::RemoveAtlas(Image& image) {
    UiThread::Run(
        [&] {
            if (image.atlasRegion_) image.atlasRegion_->Atlas->RemoveAtlas(image);
        },
        true);
}

void ImageAtlasManager::Compaction(int id) {
    if (!enable_) return;
    UiThread::Run(
        [&] {
            for (const auto& [number, atlas] : imageAtlas_) {
                // Since -1 stands for all, an atlas with that number could not be compacted alone.
                if (id == -1 || id == number) atlas->Compaction();
            }
        },
        true);
}

void ImageAtlasManager::LoadImageAtlas(int id, const Ref<Image>& image, const std::string& hint,
                                       const Array<std::string>& excludeFiles) {
    if (!enable_) return;
    UiThread::Run(
        [&] {
            Dispose(id);
            imageAtlas_[id] = ImageAtlas::Load(id, image, hint, excludeFiles);
            // Set only once loading has come through without an exception. Disposing of the atlas
            // later doesn't take it back.
            loadAtlas_ = true;
        },
        true);
}

Ref<Image> ImageAtlasManager::LoadImageFromAtlas(const std::string& file, const Bytes& data) {
    return UiThread::Run(
        [&] {
            for (const auto& [_, atlas] : imageAtlas_) {
                // Asked in rising order of their numbers, so the lowest atlas that has the file
                // wins.
                if (Ref<Image> image = atlas->LoadImageFromAtlas(file, data)) return image;
            }
            return Ref<Image>();
        },
        true);
}

void ImageAtlasManager::SavePng() {
    UiThread::Run(
        [&] {
            Storage::Delete(Storage::MEDIA_DATAFOLDER, DUMP_FOLDER);
            for (const auto& [_, atlas] : imageAtlas_) {
                // Atlases without images write nothing here, while the method for a single number
                // saves even an empty one.
                if (atlas->GetAtlasInfo().totalImages > 0) atlas->SavePng();
            }
        },
        true);
}

void ImageAtlasManager::SavePng(int id) {
    UiThread::Run(
        [&] {
            // The whole folder goes, with the pictures of other atlases, and it goes even if there
            // is no atlas of this number.
            Storage::Delete(Storage::MEDIA_DATAFOLDER, DUMP_FOLDER);
            if (const Ptr<ImageAtlas> atlas = GetAtlas(id)) atlas->SavePng();
        },
        true);
}

// Goes from the highest number down. The last entry is looked up anew each time, because disposing
// of one erases it and would end an iterator kept across the call.
void ImageAtlasManager::Dispose() {
    UiThread::Run(
        [&] {
            while (!imageAtlas_.empty()) Dispose(imageAtlas_.rbegin()->first);
        },
        true);
}

void ImageAtlasManager::Dispose(int id) {
    UiThread::Run(
        [&] {
            const auto found = imageAtlas_.find(id);
            if (found == imageAtlas_.end()) return;
            // The entry stays in the map until the atlas has finished, so GetAtlas still finds it
            // meanwhile.
            found->second->Dispose();
            imageAtlas_.erase(found);
        },
        true);
}

}  // namespace sorel::varnu::ui

/*
 * Packs images into one large picture and gives them back. ImageToAtlas makes a region for an
 * image and Pack finds its place, but the pixels only queue up in arrivals_; GetImage copies them
 * when the picture is next asked for. An image leaves through AtlasToImage or RemoveAtlas, and
 * both end in Leave, which frees the place. Compaction empties the atlas and packs the same images
 * again, tallest first.
 */
#include "graphics/atlas/ImageAtlas.h"

#include <algorithm>
#include <new>

#include "app/IApplication.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "core/Swallow.h"
#include "host/draw/Texture2D.h"

namespace sorel::varnu::ui {
namespace {

using host::Texture2D;

// y counts from the top, and the area lies inside both textures.
void CopyPixels(const Texture2D& from, int fromX, int fromY, Texture2D& to, const Rect& area) {
    std::vector<Texture2D::Pixel> row(static_cast<size_t>(area.Width));
    for (int y = 0; y < area.Height; y++) {
        // Rows of a texture count from the bottom: in one 64 pixels high, the top row is 63.
        const int fromRow = from.Height() - 1 - fromY - y;
        std::copy_n(&from.Pixels()[static_cast<size_t>(fromRow) * static_cast<size_t>(from.Width()) +
                                   static_cast<size_t>(fromX)],
                    row.size(), row.begin());
        // The target may have alpha, so pixels from a texture without it are written as opaque.
        if (!from.HasAlpha()) {
            for (Texture2D::Pixel& pixel : row) pixel.a = 255;
        }
        to.SetPixels(area.X, to.Height() - 1 - area.Y - y, area.Width, 1, std::span(std::as_const(row)));
    }
    to.Apply();
}

// A row of height weighs as much as a hundred columns.
int PackingKey(const Ref<Image>& image) {
    // An image of 30x20 gets 2030 and goes before one of 900x10 with 1900. Null and images outside
    // an atlas get 0 and come last.
    return image && image->ImageAtlasId() != -1 ? image->Width() + 100 * image->Height() : 0;
}

bool IsTerminating() {
    const Ptr<IApplication> application = IApplication::GetCurrentApp();
    return application && application->IsTermination();
}

}  // namespace

ImageAtlas::ImageAtlas(int id, Types type, const Ref<Image>& picture)
    : id_(id), type_(type), imgAtlas_(picture), map_(picture->Width(), picture->Height()) {
    imgAtlas_->SetName("ImageAtlas" + std::to_string(id));
}

Own<ImageAtlas> ImageAtlas::CreateImageAtlas(int id, int width, int height, Image::Format format,
                                             Image::Filter filter) {
    if (format == Image::Format::Default) format = Image::Format::ARGB32;
    if (filter == Image::Filter::Default) filter = Image::DEFAULT_FILTER;
    const Ref<host::Texture> texture =
        MakeRef<Texture2D>(Image::GetPowerOf2Value(width), Image::GetPowerOf2Value(height),
                           static_cast<host::Texture::Format>(format), static_cast<host::Texture::Filter>(filter));
    return Own<ImageAtlas>(new ImageAtlas(id, Types::Create, MakeRef<Image>(texture)));
}

Texture2D& ImageAtlas::Picture() const {
    // GetImage comes first because it brings in the waiting pixels; whoever reads or writes the
    // picture through here finds it complete.
    const Ref<Image>& picture = GetImage();
    picture->Use();
    return *picture->GetTexture2D();
}

void ImageAtlas::CopyArrivals() const {
    // The list is emptied before the loop, since Picture calls GetImage, which would start this
    // method again while arrivals remain.
    for (const auto& [region, place, pixels] : std::exchange(arrivals_, {})) {
        const Ref<Image> image = place.Lock();
        if (!region->Valid || !image || !(region->Image == image)) continue;  // it has left again
        try {
            image->SetTexture(pixels);
            image->GetAlphaType();  // found out while the image has pixels of its own
            image->Release();
            CopyPixels(*pixels, 0, 0, Picture(), *region);
        } catch (const std::exception& e) {
            Swallow(e, "ImageAtlas::CopyArrivals");  // a damaged picture is missing alone
        }
    }
}

Ref<AtlasRegion> ImageAtlas::ImageToAtlas(const Ref<Image>& image) {
    if (image->atlasRegion_ && image->atlasRegion_->Atlas == this) return image->atlasRegion_;
    if (image->atlasRegion_) image->atlasRegion_->Atlas->AtlasToImage(*image);
    // Backwards, because Leave erases the entry. The Ref is a copy of its own, as a reference into
    // the vector would point to another region once the elements move up.
    for (size_t i = regions_.size(); i-- > 0;) {
        if (!regions_[i]->Image) Leave(Ref(regions_[i]));  // the image went without a word
    }

    const Texture2D& texture = *image->GetTexture2D();
    // A prescribed region already has its place and size; a new one gets its place in Pack.
    Ref<AtlasRegion> region = FindHint(image->GetFullName(), texture.Width(), texture.Height());
    if (!region) {
        region = MakeRef<AtlasRegion>();
        region->Width = texture.Width();
        region->Height = texture.Height();
    }
    region->Atlas = this;
    region->Image = image;
    image->atlasRegion_ = region;
    image->imageAtlasId_ = id_;
    regions_.push_back(region);
    Pack(region);
    return region;
}

void ImageAtlas::Pack(const Ref<AtlasRegion>& region) {
    if (region->Hint) {
        // The layout says that this image stays outside. Its region remains in the list but never
        // becomes valid.
        if (region->X == -1) return;
    } else {
        // Set even when no room is found, so that a later Compaction tries this image again.
        change_ = true;
        const std::optional<Rect> area = map_.Place(region->Width, region->Height);
        if (!area) return;
        region->X = area->X;
        region->Y = area->Y;
    }
    const Ref<Image> image = region->Image.Lock();
    // The arrival holds on to the texture, so the pixels outlive the Release below until they are
    // copied.
    arrivals_.push_back({region, image, image->GetTexture2D()});
    region->Valid = true;
    image->Release();
}

void ImageAtlas::AtlasToImage(Image& image) {
    const Ref<AtlasRegion> region = image.atlasRegion_;
    if (region && region->Atlas == this && region->Valid && !image.GetImage()) {
        const Ref<Texture2D> texture = MakeRef<Texture2D>(region->Width, region->Height);
        // Has to happen before RemoveAtlas, which may clear these pixels. Picture also brings in
        // an arrival still waiting, so an image that leaves early gets its own pixels back.
        CopyPixels(Picture(), region->X, region->Y, *texture, {0, 0, region->Width, region->Height});
        image.SetTexture(Ref<host::Texture>(texture));
    }
    RemoveAtlas(image);
}

void ImageAtlas::RemoveAtlas(Image& image) {
    // A copy, as the image may hold the last other reference and gives it up below.
    const Ref<AtlasRegion> region = image.atlasRegion_;
    if (!region || region->Atlas != this) return;
    image.atlasRegion_ = nullptr;
    image.imageAtlasId_ = -1;
    Leave(region);
}

void ImageAtlas::Leave(const Ref<AtlasRegion>& region) {
    std::erase(regions_, region);
    region->Image = nullptr;
    // A region that never got a place has nothing to free or clear.
    if (!region->Valid) return;
    region->Valid = false;
    change_ = true;
    // A prescribed place waits for its image, and in a ready-made picture also for other images cut from there.
    if (!region->Hint) map_.Free(*region);
    if (!region->Hint || type_ == Types::Create)
        imgAtlas_->Clear(region->X, region->Y, region->Width, region->Height, 0);
}

void ImageAtlas::Reset() {
    // Each branch ends in Leave, which shortens the list. When the application ends, the images go
    // without their pixels, which saves the copying.
    while (!regions_.empty()) {
        const Ref<AtlasRegion> region = regions_.back();
        const Ref<Image> image = region->Image.Lock();
        if (!image) {
            Leave(region);
        } else if (IsTerminating()) {
            RemoveAtlas(*image);
        } else {
            AtlasToImage(*image);
        }
    }
    // Only after all have left, since Leave adds freed spaces that Clear wipes out. The prescribed
    // places are then taken again, as Clear forgot them too.
    map_.Clear();
    ReserveHints();
    change_ = false;
}

void ImageAtlas::Dispose() {
    // The hints go before Reset, which would otherwise reserve their places again.
    hintRegions_.clear();
    hintHeightMap_.clear();
    Reset();
    imgAtlas_->Dispose();
}

void ImageAtlas::SortForAtlas(Array<Ref<Image>>& images) {
    std::ranges::stable_sort(images, std::greater(), PackingKey);
}

void ImageAtlas::Compaction() {
    if (!change_) return;
    try {
        Array<Ref<Image>> images(static_cast<int>(regions_.size()));
        std::ranges::transform(regions_, images.begin(), [](const auto& region) { return region->Image.Lock(); });
        // Sorting must come before Reset, which sets the atlas ids to -1 and would turn every key
        // into 0. The array also keeps the images alive while they are outside.
        SortForAtlas(images);
        Reset();
        for (const Ref<Image>& image : images) {
            if (image) ImageToAtlas(image);
        }
        const auto isOutside = [](const Ref<AtlasRegion>& region) { return !region->Valid && !region->Hint; };
        // A second try for images that found no room, this time only below everything placed so
        // far. Those that a layout keeps outside are left alone.
        if (std::ranges::any_of(regions_, isOutside)) map_.Raise();
        for (const Ref<AtlasRegion>& region : regions_) {
            if (isOutside(region)) Pack(region);
        }
        // Packing has set the flag again; without this the next call would repeat all the work.
        change_ = false;
    } catch (const std::bad_alloc&) {
        if (Config::PRINT) Log::Info("ImageAtlas.Compaction : OutOfMemory");
    }
}

ImageAtlas::Info ImageAtlas::GetAtlasInfo() const {
    // The total counts images outside too. Fragments are the freed spaces not yet handed out
    // again.
    Info info = {imgAtlas_->Width() * imgAtlas_->Height(), 0, map_.FreedPixels(), static_cast<int>(regions_.size()), 0};
    for (const Ref<AtlasRegion>& region : regions_) {
        if (!region->Valid) continue;
        info.usedPixels += region->Width * region->Height;
        info.atlasImages++;
    }
    return info;
}

}  // namespace sorel::varnu::ui

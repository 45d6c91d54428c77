// The layout of an atlas: written, prescribed, and used to cut images out of a ready-made picture.
#include <algorithm>

#include <fmt/format.h>

#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "core/Swallow.h"
#include "graphics/atlas/AtlasHint.h"
#include "graphics/atlas/ImageAtlas.h"

namespace sorel::varnu::ui {
namespace {

// The same name in another size gives another key, so an image whose size has changed doesn't get
// its old place.
std::string HintKey(const std::string& name, int width, int height) {
    return fmt::format("{},{},{}", name, width, height);
}

// Names without an ending mean PNG files, and names without a folder that file in any folder.
bool IsExcluded(const std::string& name, const Array<std::string>& excludeFiles) {
    // Without a folder, find_last_of gives npos, and npos + 1 wraps to 0, so the whole name is the
    // file. An excluded "hero" thus matches "hero.png" and "chara/hero.png".
    const std::string file = name.substr(name.find_last_of("/\\") + 1);
    return std::ranges::any_of(excludeFiles, [&](const std::string& excluded) {
        const std::string png = excluded.find('.') == std::string::npos ? excluded + ".png" : excluded;
        return name == excluded || name == png || file == excluded || file == png;
    });
}

}  // namespace

Own<ImageAtlas> ImageAtlas::Load(int id, const Ref<Image>& picture, const std::string& hint,
                                 const Array<std::string>& excludeFiles) {
    picture->Use();
    // The constructor takes the size of the map from the picture, and SetHint checks the places
    // against it.
    Own<ImageAtlas> atlas(new ImageAtlas(id, Types::Load, picture));
    atlas->SetHint(hint, excludeFiles);
    return atlas;
}

std::string ImageAtlas::GetHint() const {
    AtlasHint hint;
    // Kept in the order of the search, which SetHeightMap later takes over without sorting. Only
    // images now in the atlas are written; a prescribed place whose image never came is dropped
    // from the text.
    hint.heightMap = map_.HeightMap();
    for (const Ref<AtlasRegion>& region : regions_) {
        const Ref<Image> image = region->Image.Lock();
        if (!image) continue;
        if (image->GetName().empty()) {
            if (Config::PRINT) Log::Info("GetHint : 名前が設定されてないイメージがあります");
            continue;
        }
        // An image without room is written at -1, -1 with its real size, so that FindHint knows it
        // by its key and Pack leaves it outside next time.
        const int x = region->Valid ? region->X : -1;
        const int y = region->Valid ? region->Y : -1;
        const int alphaType = region->Hint ? region->AlphaType : image->GetAlphaType();
        hint.places.push_back({image->GetFullName(), {x, y, region->Width, region->Height}, alphaType});
    }
    return hint.ToString();
}

void ImageAtlas::SetHint(const std::string& data, const Array<std::string>& excludeFiles) {
    // The old hints must go before Reset, which reserves whatever is still there. Parsing comes
    // after it, so a damaged text leaves an empty atlas without hints.
    hintRegions_.clear();
    hintHeightMap_.clear();
    Reset();
    try {
        const AtlasHint hint = AtlasHint::Parse(data);
        const auto isInside = [&](const Rect& area) {
            // Written as a subtraction because X + Width could overflow. In a picture 1024 wide, X
            // = 1000 passes with a width of 24 but not with 25.
            return area.X >= 0 && area.Y >= 0 && area.Width > 0 && area.Height > 0 &&
                   area.X <= imgAtlas_->Width() - area.Width && area.Y <= imgAtlas_->Height() - area.Height;
        };
        for (const AtlasHint::Place& place : hint.places) {
            // A skipped place is not reserved, and its image is packed like one the layout doesn't
            // know.
            if (IsExcluded(place.name, excludeFiles)) continue;
            if (place.area.X != -1 && !isInside(place.area)) continue;
            const Ref<AtlasRegion> region = MakeRef<AtlasRegion>();
            static_cast<Rect&>(*region) = place.area;
            region->Atlas = this;
            region->Hint = true;
            region->AlphaType = place.alphaType;
            hintRegions_.emplace(HintKey(place.name, place.area.Width, place.area.Height), region);
        }
        hintHeightMap_ = hint.heightMap;
        ReserveHints();
    } catch (const std::exception& error) {
        Swallow(error, "ImageAtlas.SetHint");
    }
}

void ImageAtlas::ReserveHints() {
    // Expects a map without these areas, as after Clear, or they would be entered twice. Taking
    // them keeps other images off places whose own images haven't come yet.
    for (const auto& [_, region] : hintRegions_) {
        if (region->X != -1) map_.Take(*region);
    }
    map_.SetHeightMap(hintHeightMap_);
}

// Images of one name and size get a place each.
Ref<AtlasRegion> ImageAtlas::FindHint(const std::string& name, int width, int height) const {
    const auto [first, last] = hintRegions_.equal_range(HintKey(name, width, height));
    // A place is open while its region has no living image. Equal keys keep the order of the
    // layout, so the first image to come gets the first place, and Leave opens it again.
    const auto found = std::find_if(first, last, [](const auto& entry) { return !entry.second->Image; });
    return found == last ? nullptr : found->second;
}

Ref<Image> ImageAtlas::LoadImageFromAtlas(const std::string& file, const Bytes& data) {
    if (type_ != Types::Load) return nullptr;
    // The data serves only to find the size, which is part of the key; the pixels come from the
    // picture.
    const auto [width, height] = Image::GetAreaSize(data);
    const Ref<AtlasRegion> place = FindHint(file, width, height);
    if (!place || place->X == -1) return nullptr;

    const Ref<Image> image = MakeRef<Image>();
    image->SetName(file);
    image->width_ = width;
    image->height_ = height;
    image->SetAlphaType(place->AlphaType);
    image->imageAtlasId_ = id_;
    // The original never gets an image, so FindHint finds it open again for the next call. Nothing
    // is queued as an arrival, because the pixels are already in the picture.
    image->atlasRegion_ = MakeRef<AtlasRegion>(*place);  // others may be cut from the same place
    image->atlasRegion_->Image = image;
    image->atlasRegion_->Valid = true;
    regions_.push_back(image->atlasRegion_);
    return image;
}

}  // namespace sorel::varnu::ui

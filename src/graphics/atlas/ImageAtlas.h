#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/value/Rect.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "graphics/atlas/AtlasMap.h"
#include "graphics/image/Image.h"

namespace sorel::varnu::ui {

class ImageAtlas;

// The place of one image in an atlas.
struct AtlasRegion : Rect {
    Ptr<ImageAtlas> Atlas;
    Weak<ui::Image> Image;  // null while a layout only keeps the place for it
    bool Valid = false;     // the pixels belong to the atlas
    bool Hint = false;      // a layout prescribes this place, or that the image stays outside
    int AlphaType = 0;      // as the layout says

    bool IsValid() const { return Valid; }
};

// A large picture into which small images are packed, so that drawing them changes the texture less often. An image in
// an atlas keeps its identity; only its own texture is given back. The layout can be written as a text, which puts
// every image back in its place at the next start. UI thread only; the manager is the door for all others.
class ImageAtlas {
public:
    enum class Types { Create, Load };  // packed here, or a ready-made picture with its layout

    // Sides are raised to powers of two.
    static Own<ImageAtlas> CreateImageAtlas(int id, int width, int height, Image::Format format, Image::Filter filter);
    static Own<ImageAtlas> Load(int id, const Ref<Image>& picture, const std::string& hint,
                                const Array<std::string>& excludeFiles);

    // An image that finds no room keeps its texture, and its region isn't valid.
    Ref<AtlasRegion> ImageToAtlas(const Ref<Image>& image);
    void AtlasToImage(Image& image);  // the image leaves and gets a texture of its own again
    void RemoveAtlas(Image& image);   // the image leaves without its pixels
    void RaiseHeightMap() { map_.Raise(); }
    void Reset();       // all images leave, with their pixels as long as the application goes on
    void Compaction();  // packs anew after changes
    void Dispose();

    // The layout as a text. SetHint resets the atlas and prescribes the places of later images, also after another
    // reset. A damaged text prescribes nothing.
    std::string GetHint() const;
    void SetHint(const std::string& data, const Array<std::string>& excludeFiles = {});
    // Out of a ready-made picture; null when it has no such image. The file tells the size.
    Ref<Image> LoadImageFromAtlas(const std::string& file, const Bytes& data);

    const Ref<Image>& GetImage() const {
        if (!arrivals_.empty()) CopyArrivals();
        return imgAtlas_;
    }
    Types GetType() const { return type_; }
    struct Info {
        int totalPixels, usedPixels, fragmentPixels, totalImages, atlasImages;
    };
    Info GetAtlasInfo() const;
    Bytes GetPng(bool trim = false) const;
    void SavePng() const;  // into the folder "atlas", with the layout and the images that found no room

    static void SortForAtlas(Array<Ref<Image>>& images);  // tall ones first

private:
    // An image with its place in the picture, and pixels that go there when somebody looks: most wait for their game.
    struct Arrival {
        Ref<AtlasRegion> region;
        Weak<Image> image;
        Ref<host::Texture2D> pixels;
    };

    ImageAtlas(int id, Types type, const Ref<Image>& picture);
    host::Texture2D& Picture() const;
    void CopyArrivals() const;
    void Pack(const Ref<AtlasRegion>& region);
    Ref<AtlasRegion> FindHint(const std::string& name, int width, int height) const;
    void Leave(const Ref<AtlasRegion>& region);
    void ReserveHints();

    int id_;
    Types type_;
    Ref<Image> imgAtlas_;
    AtlasMap map_;
    mutable std::vector<Arrival> arrivals_;
    std::vector<Ref<AtlasRegion>> regions_;                     // of the images, in the order in which they came
    bool change_ = false;                                       // there may be something to compact
    std::multimap<std::string, Ref<AtlasRegion>> hintRegions_;  // by name and size
    std::vector<AtlasMap::HeightPoint> hintHeightMap_;
};

}  // namespace sorel::varnu::ui

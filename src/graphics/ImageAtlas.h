#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "graphics/Image.h"
#include "graphics/Rectangle.h"

namespace sorel::varnu::ui {

class ImageAtlas;

// The place of one image in an atlas.
struct AtlasRegion {
    Ptr<ImageAtlas> Atlas;  // null for a free space
    Ptr<ui::Image> Image;   // null for a free space and for a place that a hint keeps
    int X = 0;
    int Y = 0;
    int Width = 0;
    int Height = 0;
    Array<host::Color> Pixels;  // only while they move
    bool Valid = false;         // the pixels are in the atlas
    bool Hint = false;
    int AlphaType = 0;

    bool IsValid() const { return Valid; }
    void Dispose();  // detaches the image
};

// A large picture into which small images are packed, with a gap of one pixel around each. An image in an atlas keeps
// its identity; only its own texture is given back. The layout can be written as a text, which puts every image back
// in its place at the next start.
class ImageAtlas {
public:
    enum class Types { Create, Load };  // packed here, or a ready-made picture with its layout text
    struct HeightPoint {
        int X, Y;  // a pixel column and its first free row
    };
    static constexpr int BSP_WIDTH = 32;
    static constexpr int BSP_HEIGHT = 32;
    static constexpr int MARGIN = 1;

    // Sides are raised to powers of two.
    static Own<ImageAtlas> CreateImageAtlas(int id, int width, int height, Image::Format format, Image::Filter filter);
    ~ImageAtlas();

    Ref<AtlasRegion> ImageToAtlas(const Ref<Image>& image);  // its region is valid when there was room
    void AtlasToImage(const Ref<Image>& image);              // gives the image its own texture back
    void AtlasToImages();
    void RemoveAtlas(Image& image);  // its rectangle becomes a free space
    void RaiseHeightMap();
    void Apply();
    void Reset();
    void Compaction();
    void Dispose();

    const Ref<Image>& GetImage() const { return imgAtlas_; }
    Types GetType() const { return type_; }
    bool IsReservedApply() const { return reservedApply_; }
    struct Info {
        int totalPixels, usedPixels, fragmentPixels, totalImages, atlasImages;
    };
    Info GetAtlasInfo() const;
    Bytes GetPng(bool trim = false);
    void SavePng();  // with its layout, for people who look into atlases

    static bool CheckHitRect(int x1, int y1, int w1, int h1, int x2, int y2, int w2, int h2);
    static void SortForAtlas(Array<Ref<Image>>& images);

    // The layout text. SetHint empties the atlas first.
    std::string GetHint();
    void SetHint(const std::string& data, const Array<std::string>& excludeFiles = {});
    void Load(const Ref<Image>& image, const std::string& hint, const Array<std::string>& excludeFiles);
    Ref<Image> LoadImageFromAtlas(const std::string& file, const Bytes& data);  // null when it isn't in here

private:
    ImageAtlas() = default;
    void Pack(const Ref<AtlasRegion>& region);
    Rectangle GetBspRect(int x, int y, int width, int height) const;
    void RegistBSP(const Ref<AtlasRegion>& region);
    void UnregistBSP(const Ref<AtlasRegion>& region);

    int id_ = 0;
    std::vector<Ref<AtlasRegion>> regions_;  // in the order in which the images came
    std::vector<Ref<AtlasRegion>> spaces_;
    Ref<Image> imgAtlas_;
    std::vector<HeightPoint> heightMap_;
    bool change_ = false;
    bool reservedApply_ = false;
    Types type_ = Types::Create;
    std::vector<std::vector<Ref<AtlasRegion>>> bspMap_;  // one list for each grid cell, row by row
    std::unordered_map<std::string, Ref<AtlasRegion>> hintRegions_;
    std::vector<HeightPoint> hintHeightMap_;
};

}  // namespace sorel::varnu::ui

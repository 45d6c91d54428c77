#pragma once

#include <array>

namespace sorel::varnu::ui {

// Where a picture stands, how large and how turned, as an affine transform of whole numbers with 12 fraction bits.
class ImageTransform {
public:
    int x = 0, y = 0;
    float scaleX = 1, scaleY = 1;
    float rotate = 0;  // degrees

    // Offsets that turn and grow with the picture, and a scale that leaves the offsets alone.
    int localX = 0, localY = 0;
    int imageTransX_ = 0, imageTransY_ = 0;
    float imageScaleX_ = 1, imageScaleY_ = 1;

    void Init() { *this = ImageTransform(); }
    void Copy(const ImageTransform& from) { *this = from; }
    void Set(int x, int y, float scaleX, float scaleY, float rotate, int localX = 0, int localY = 0,
             int imageTransX = 0, int imageTransY = 0, float imageScaleX = 1, float imageScaleY = 1);
    void SetPosition(int x, int y);
    void SetScale(float scale) { SetScale(scale, scale); }
    void SetScale(float sx, float sy);
    void SetRotate(float angle) { rotate = angle; }
    void SetLocalOffset(int x, int y);

    // {a, b, tx, d, e, ty}: the picture's point (p, q) goes to (a p + b q + tx, d p + e q + ty).
    std::array<int, 6> GetTransform() const;
    // Where the picture's point (0, 0) goes, in whole units.
    std::array<int, 2> GetPoint() const;
    static std::array<int, 2> GetPoint(int x, int y, float scaleX, float scaleY, float rotate, int localX, int localY);
};

}  // namespace sorel::varnu::ui

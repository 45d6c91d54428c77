/*
 * Turns position, scale, angle and offsets into an affine transform in which 4096 stands for 1.
 * The setters just store values; GetTransform computes the result afresh on each call, and both
 * GetPoint forms rest on it.
 */
#include "graphics/image/ImageTransform.h"

#include "base/math/FastMath.h"
#include "core/Numbers.h"

namespace sorel::varnu::ui {

// Stores all fields, so leaving out the image offset and scale puts them back to 0 and 1.
void ImageTransform::Set(int x, int y, float scaleX, float scaleY, float rotate, int localX, int localY,
                         int imageTransX, int imageTransY, float imageScaleX, float imageScaleY) {
    SetPosition(x, y);
    SetScale(scaleX, scaleY);
    SetRotate(rotate);
    SetLocalOffset(localX, localY);
    imageTransX_ = imageTransX;
    imageTransY_ = imageTransY;
    imageScaleX_ = imageScaleX;
    imageScaleY_ = imageScaleY;
}

void ImageTransform::SetPosition(int newX, int newY) { x = newX, y = newY; }
void ImageTransform::SetScale(float sx, float sy) { scaleX = sx, scaleY = sy; }
void ImageTransform::SetLocalOffset(int newX, int newY) { localX = newX, localY = newY; }

// The image scale applies first, then both offsets, scale, turn and position. With x 10, localX 5,
// scaleX 2, imageScaleX_ 3 and no turn, a is 6 * 4096 and tx is (2 * 5 + 10) * 4096.
std::array<int, 6> ImageTransform::GetTransform() const {
    const float s = FastMath::Sin(rotate), c = FastMath::Cos(rotate);
    const float u = static_cast<float>(imageTransX_), v = static_cast<float>(imageTransY_);
    const float p = static_cast<float>(localX), q = static_cast<float>(localY);
    const float tx = c * scaleX * u + -s * scaleY * v + c * scaleX * p + -s * scaleY * q + static_cast<float>(x);
    const float ty = s * scaleX * u + c * scaleY * v + s * scaleX * p + c * scaleY * q + static_cast<float>(y);
    return {ToInt(c * scaleX * imageScaleX_ * 4096), ToInt(scaleY * s * imageScaleY_ * -4096), ToInt(tx * 4096),
            ToInt(s * scaleX * imageScaleX_ * 4096), ToInt(c * scaleY * imageScaleY_ * 4096),  ToInt(ty * 4096)};
}

std::array<int, 2> ImageTransform::GetPoint() const {
    const std::array<int, 6> transform = GetTransform();
    // The division drops the fraction towards zero: -6144, or -1.5, gives -1.
    return {transform[2] / 4096, transform[5] / 4096};
}

std::array<int, 2> ImageTransform::GetPoint(int x, int y, float scaleX, float scaleY, float rotate, int localX,
                                            int localY) {
    ImageTransform transform;
    transform.Set(x, y, scaleX, scaleY, rotate, localX, localY);
    return transform.GetPoint();
}

}  // namespace sorel::varnu::ui

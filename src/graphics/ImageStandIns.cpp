/*
 * Lets an image hold one host texture: the size is read from it once, and disposal drops the
 * reference and marks the image as disposed.
 */
#include <bit>

#include "base/NotYet.h"
#include "graphics/Image.h"
#include "graphics/ImageAtlas.h"
#include "host/Texture.h"

namespace sorel::varnu::ui {

NOT_YET Image::Image(const Ref<host::Texture>& texture)
    : image_(texture), width_(texture->Width()), height_(texture->Height()), serial_(1) {}
NOT_YET Image::~Image() {}
NOT_YET void Image::Dispose() {
    image_ = nullptr;
    isDisposed_ = true;
}
NOT_YET void Image::CheckUse() {}
NOT_YET void Image::SetStandardResolution(int width, int height) {
    standardWidth_ = width;
    standardHeight_ = height;
}
NOT_YET bool Image::IsAlphaFormat(Format format) { return format == Format::ARGB32 || format == Format::ARGB4444; }
NOT_YET Image::Format Image::GetRenderTextureFormat(Format format) { return format; }
// Values up to 1, zero and negative ones among them, come back unchanged, because the cast would
// make a negative one huge. 5 gives 8, and 8 stays 8.
NOT_YET int Image::GetPowerOf2Value(int value) {
    return value <= 1 ? value : static_cast<int>(std::bit_ceil(static_cast<unsigned>(value)));
}
NOT_YET const Ref<host::Texture>& Image::GetTexture2D() const { return image_; }
NOT_YET int Image::GetAlphaType() { return alphaType_; }
NOT_YET void Image::SetExpiration(bool, int) {}
NOT_YET void Image::UnuseExpirationImages() {}

}  // namespace sorel::varnu::ui

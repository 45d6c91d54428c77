/*
 * Reads and writes image pixels by coordinates that count rows from the top, while the texture
 * counts them from the bottom, so row y is looked up as Height() - 1 - y. Reads ask Find for the
 * place, which may lie in an atlas; writes go to the image's own texture. The array methods share
 * two templates that check the array, move one row at a time and convert the colours; the native
 * forms move a whole block in one call. Without a texture, reads give white or an empty array.
 */
#include <algorithm>

#include "graphics/Graphics.h"
#include "graphics/atlas/ImageAtlas.h"
#include "graphics/image/Image.h"
#include "host/draw/Texture2D.h"
#include "host/threads/UiThread.h"

namespace sorel::varnu::ui {
namespace {

using host::Texture2D;

// Pixels are read where they lie, in the image's own texture or in an atlas, and written to the own one only.
struct Place {
    Ref<Texture2D> texture;  // may be null
    int x;
    int y;
};
// For an image packed at (64, 32), pixel (3, 5) is at (67, 37) in the atlas. Rows still count from
// the top here, so callers flip y with the height of the returned texture.
Place Find(const Image& image, int x, int y) {
    if (const Ptr<const AtlasRegion> region = image.PackedRegion()) {
        return {region->Atlas->GetImage()->GetTexture2D(), x + region->X, y + region->Y};
    }
    return {image.GetTexture2D(), x, y};
}

// The mask drops the sign bits that the right shift brings in: 0x80FF4020 gives red 255, green 64,
// blue 32 and alpha 128.
Texture2D::Pixel ToPixel(int argb) {
    const auto byte = [&](int shift) { return static_cast<uint8_t>(argb >> shift & 0xFF); };
    return {byte(16), byte(8), byte(0), byte(24)};
}

// A block of rows in an array, from its top row down.
struct Block {
    // size is the array length needed, skipped elements included: off 4 and 2 by 3 pixels make 10.
    // Two negative sides would give a positive product, hence the test of both.
    Block(int x, int y, int width, int height, int off)
        : x(x), y(y), width(width), height(height), off(static_cast<size_t>(off)), size(this->off) {
        if (width > 0 && height > 0) size += static_cast<size_t>(width) * static_cast<size_t>(height);
    }

    void Check(size_t length) const {
        // The second test catches a negative off: -1 becomes the largest size_t, and 6 pixels more
        // wrap size round to 5, which an array of 10 would pass.
        if (length < size || length < off)
            ThrowIndexOutOfRange(static_cast<long long>(size) - 1, static_cast<long long>(length));
    }
    // For each row its place in the texture, and that of its first pixel in the array.
    template <class Handle>
    void ForRows(const Texture2D& texture, Handle handle) const {
        if (width < 1) return;
        for (int row = 0; row < height; row++) {
            // In a texture 10 rows high, y 2 and height 3 visit texture rows 7, 6 and 5. With off
            // 4 and width 5, these start at 4, 9 and 14 in the array.
            handle(texture.Height() - 1 - y - row, off + static_cast<size_t>(row) * static_cast<size_t>(width));
        }
    }

    int x, y, width, height;
    // off must stay declared before size, whose initial value is read from it.
    size_t off, size;
};

// Fills and gives back the array; it is empty when the image has no pixels.
template <class T, class Convert>
Array<T> ReadBlock(const Image& image, Block block, Array<T> pixels, Convert convert) {
    return UiThread::Run(
        [&] {
            const Place place = Find(image, block.x, block.y);
            if (!place.texture) return Array<T>();
            block.x = place.x;
            block.y = place.y;
            // A new array gets room for off too, so pixels land at the same index as in one the
            // caller brings. That one keeps its length, and Check throws if it is too short.
            if (pixels.empty()) pixels.Resize(static_cast<int>(block.size));
            block.Check(pixels.size());
            std::vector<host::Color> row(static_cast<size_t>(std::max(block.width, 0)));
            block.ForRows(*place.texture, [&](int y, size_t first) {
                place.texture->GetPixels(block.x, y, block.width, 1, row);
                std::transform(row.begin(), row.end(), pixels.begin() + first, convert);
            });
            // pixels belongs to the enclosing function, so a plain return would copy it.
            return std::move(pixels);
        },
        true);
}

// The row buffer takes the type that the converter returns, which picks the SetPixels overload:
// ToPixel writes Texture2D::Pixel directly, with no step through host::Color.
template <class T, class Convert>
void WriteBlock(const Image& image, const Block& block, const Array<T>& pixels, Convert convert) {
    UiThread::Run(
        [&] {
            const Ref<Texture2D> texture = image.GetTexture2D();
            if (!texture) return;
            block.Check(pixels.size());
            std::vector<std::invoke_result_t<Convert, T>> row(static_cast<size_t>(std::max(block.width, 0)));
            block.ForRows(*texture, [&](int y, size_t first) {
                std::transform(pixels.begin() + first, pixels.begin() + first + row.size(), row.begin(), convert);
                texture->SetPixels(block.x, y, block.width, 1, std::span(std::as_const(row)));
            });
            texture->Apply();
        },
        true);
}

host::Color Same(const host::Color& color) { return color; }

}  // namespace

host::Color Image::GetPixel(int x, int y) const {
    const Place place = Find(*this, x, y);
    if (!place.texture) return {1, 1, 1, 1};
    return place.texture->GetPixel(place.x, place.texture->Height() - 1 - place.y);
}

// x and y stay floats, so places between pixels count. The result is a share of the whole texture:
// packed at (64, 32) in an atlas of 256 by 128, (0, 0) becomes 64 / 256 = 0.25 and (128 - 1 - 32)
// / 128, about 0.74.
host::Color Image::GetPixelBilinear(float x, float y) const {
    const Place place = Find(*this, 0, 0);
    if (!place.texture) return {1, 1, 1, 1};
    const auto width = static_cast<float>(place.texture->Width());
    const auto height = static_cast<float>(place.texture->Height());
    return place.texture->GetPixelBilinear((x + static_cast<float>(place.x)) / width,
                                           (height - 1 - y - static_cast<float>(place.y)) / height);
}

int Image::GetRGBPixel(int x, int y) const { return Graphics::ColorToRgb(GetPixel(x, y)); }
int Image::GetARGBPixel(int x, int y) const { return Graphics::ColorToArgb(GetPixel(x, y)); }
int Image::GetRGBPixelBilinear(float x, float y) const { return Graphics::ColorToRgb(GetPixelBilinear(x, y)); }
int Image::GetARGBPixelBilinear(float x, float y) const { return Graphics::ColorToArgb(GetPixelBilinear(x, y)); }

void Image::SetPixel(int x, int y, const host::Color& color) {
    const Ref<Texture2D> texture = GetTexture2D();
    if (!texture) return;
    texture->SetPixel(x, texture->Height() - 1 - y, color);
    texture->Apply();
}
void Image::SetRGBPixel(int x, int y, int color) { SetPixel(x, y, Graphics::RgbToColor(color)); }
void Image::SetARGBPixel(int x, int y, int color) { SetPixel(x, y, Graphics::ArgbToColor(color)); }

void Image::Clear(int argb) { Clear(0, 0, width_, height_, argb); }
void Image::Clear(int x, int y, int width, int height, int argb) {
    const Ref<Texture2D> texture = GetTexture2D();
    if (!texture || width < 1) return;
    const std::vector<Texture2D::Pixel> row(static_cast<size_t>(width), ToPixel(argb));
    for (int i = 0; i < height; i++) texture->SetPixels(x, texture->Height() - 1 - y - i, width, 1, std::span(row));
    texture->Apply();
}

Array<host::Color> Image::GetPixels(int x, int y, int width, int height, Array<host::Color> pixels, int off) const {
    return ReadBlock(*this, {x, y, width, height, off}, std::move(pixels), Same);
}
Array<int> Image::GetARGBPixels(int x, int y, int width, int height, Array<int> pixels, int off) const {
    return ReadBlock(*this, {x, y, width, height, off}, std::move(pixels), Graphics::ColorToArgb);
}
Array<int> Image::GetRGBPixels(int x, int y, int width, int height, Array<int> pixels, int off) const {
    return ReadBlock(*this, {x, y, width, height, off}, std::move(pixels), Graphics::ColorToRgb);
}
// Keeps the texture's row order, which GetPixels reverses. It starts at the block's lowest row: a
// texture 10 high with y 2 and height 3 gives 5, for texture rows 5 to 7.
Array<host::Color> Image::GetNativePixels(int x, int y, int width, int height) const {
    return UiThread::Run(
        [&] {
            const Place place = Find(*this, x, y);
            if (!place.texture) return Array<host::Color>();
            Array<host::Color> pixels(width * height);
            place.texture->GetPixels(place.x, place.texture->Height() - place.y - height, width, height,
                                     {pixels.data(), pixels.size()});
            return pixels;
        },
        true);
}

void Image::SetPixels(int x, int y, int width, int height, const Array<host::Color>& pixels, int off) {
    WriteBlock(*this, {x, y, width, height, off}, pixels, Same);
}
void Image::SetARGBPixels(int x, int y, int width, int height, const Array<int>& pixels, int off) {
    WriteBlock(*this, {x, y, width, height, off}, pixels, ToPixel);
}
void Image::SetRGBPixels(int x, int y, int width, int height, const Array<int>& pixels, int off) {
    WriteBlock(*this, {x, y, width, height, off}, pixels, [](int rgb) { return ToPixel(rgb | Argb(0xFF000000)); });
}
// Expects the row order of GetNativePixels. The texture's Apply isn't called, so several blocks
// can share one call of Image::Apply.
void Image::SetNativePixels(int x, int y, int width, int height, const Array<host::Color>& pixels) {
    UiThread::Run(
        [&] {
            const Ref<Texture2D> texture = GetTexture2D();
            if (texture) texture->SetPixels(x, texture->Height() - y - height, width, height, pixels);
        },
        true);
}

void Image::Apply() {
    UiThread::Run(
        [&] {
            if (const Ref<Texture2D> texture = GetTexture2D()) texture->Apply();
        },
        true);
}

// Fills the whole texture, whatever width_ and height_ say; Clear(int) covers just that size.
void Image::EraseColor(int argb) {
    UiThread::Run(
        [&] {
            const Ref<Texture2D> texture = GetTexture2D();
            if (!texture) return;
            std::ranges::fill(texture->Pixels(), ToPixel(argb));
            texture->Apply();
        },
        true);
}
void Image::EraseColor(int r, int g, int b, int a) { EraseColor(Graphics::GetColorOfRGB(r, g, b, a)); }

void Image::SetFilterMode(Filter filter) {
    UiThread::Run(
        [&] {
            // Default must be replaced before the cast, which carries over the bare number: the
            // other values have to agree with those of host::Texture::Filter.
            if (filter == Filter::Default) filter = DEFAULT_FILTER;
            if (const Ref<Texture2D> texture = GetTexture2D()) {
                texture->SetFilter(static_cast<host::Texture::Filter>(filter));
            }
        },
        true);
}
void Image::SetWrapMode(bool repeat) {
    UiThread::Run(
        [&] {
            if (const Ref<Texture2D> texture = GetTexture2D()) texture->SetRepeat(repeat);
        },
        true);
}

// Overwrites each pixel's alpha instead of multiplying it, so soft edges and holes are lost.
// alpha_ is kept even without a texture.
void Image::SetAlpha(int alpha) {
    alpha_ = alpha;
    UiThread::Run(
        [&] {
            const Ref<Texture2D> texture = GetTexture2D();
            if (!texture) return;
            const auto byte = static_cast<uint8_t>(std::clamp(alpha, 0, 255));
            for (Texture2D::Pixel& pixel : texture->Pixels()) pixel.a = byte;
            texture->Apply();
            // With alpha 128, for example, opaque and alpha test no longer fit the pixels and
            // become transparent; other types stay.
            if (alpha == 255) {
                alphaType_ = ALPHATYPE_UNKNOWN;
            } else if (alphaType_ == ALPHATYPE_OPAQUE || alphaType_ == ALPHATYPE_ALPHATEST) {
                alphaType_ = ALPHATYPE_TRANSPARENT;
            }
        },
        true);
}

void Image::SetTransparentEnabled(bool enabled) {
    Ref<Texture2D> texture = GetTexture2D();
    if (!texture) return;
    const bool hadAlpha = texture->HasAlpha();
    // A change of format takes a new texture with the pixels copied over. The local variable has
    // to follow, as the loop below must write to the new one.
    if (hadAlpha != enabled) {
        const auto format = enabled ? host::Texture::Format::ARGB32 : host::Texture::Format::RGB24;
        const Ref<Texture2D> other =
            MakeRef<Texture2D>(texture->Width(), texture->Height(), format, texture->GetFilter());
        std::ranges::copy(texture->Pixels(), other->Pixels().begin());
        SetTexture(Ref<host::Texture>(other));
        texture = other;
    }
    if (!enabled) {
        alphaType_ = ALPHATYPE_OPAQUE;
        return;
    }
    const Texture2D::Pixel key = ToPixel(transparentColor_);
    for (Texture2D::Pixel& pixel : texture->Pixels()) {
        if (pixel.r == key.r && pixel.g == key.g && pixel.b == key.b) {
            pixel.a = 0;
        } else if (!hadAlpha) {
            // Coming from a texture without alpha, the other pixels are made solid; where there
            // was alpha, they keep theirs.
            pixel.a = 255;
        }
    }
    texture->Apply();
    if (alphaType_ == ALPHATYPE_OPAQUE) alphaType_ = ALPHATYPE_ALPHATEST;
}

}  // namespace sorel::varnu::ui

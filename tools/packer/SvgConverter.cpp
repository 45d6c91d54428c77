// Drawings are packed as pictures of their width and height in pixels.
#include "host/draw/Texture2D.h"
#include "packer/Picture.h"
#include "packer/SourceError.h"
#include "packer/SvgSource.h"

namespace sorel::packer {

namespace {

constexpr int FINER = 2;  // times the pixels that the rasterizer draws, for smooth edges

// The average of a block of pixels, each counting as much as it covers.
uint32_t Average(const host::Texture2D& drawn, int x, int y) {
    int alpha = 0;
    int red = 0;
    int green = 0;
    int blue = 0;
    for (int i = 0; i < FINER * FINER; i++) {
        const int row = drawn.Height() - 1 - y * FINER - i / FINER;
        const host::Texture2D::Pixel& pixel =
            drawn.Pixels()[static_cast<size_t>(row) * drawn.Width() + x * FINER + i % FINER];
        alpha += pixel.a;
        red += pixel.r * pixel.a;
        green += pixel.g * pixel.a;
        blue += pixel.b * pixel.a;
    }
    if (alpha == 0) return 0;
    const auto channel = [&](int sum) { return static_cast<uint32_t>((sum + alpha / 2) / alpha); };
    const auto whole = static_cast<uint32_t>((alpha + FINER * FINER / 2) / (FINER * FINER));
    return whole << 24 | channel(red) << 16 | channel(green) << 8 | channel(blue);
}

void ConvertSvg(const Source& source, FileMap& files) {
    const std::optional<Drawing> drawing = ReadSvg(source);
    if (!drawing) return;
    const Ref<host::Texture2D> drawn =
        host::Texture2D::DecodeSvg(drawing->svg, drawing->width * FINER, drawing->height * FINER);
    Picture picture(drawing->width, drawing->height);
    for (int y = 0; y < drawing->height; y++) {
        for (int x = 0; x < drawing->width; x++) picture.At(x, y) = Average(*drawn, x, y);
    }
    files[WithEnding(source.name, ".png")] = picture.EncodePng();
}

const Converter SVG(".svg", ConvertSvg, Converter::Cached{});

}  // namespace

}  // namespace sorel::packer

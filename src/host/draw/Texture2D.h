#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "core/Array.h"
#include "core/Ref.h"
#include "host/draw/Color.h"
#include "host/draw/Texture.h"

struct SDL_Surface;

namespace sorel::host {

// A texture whose pixels can be read and changed. Rows count from the bottom. Reading outside gives the nearest edge
// pixel, writing outside does nothing. A change is visible after Apply.
class Texture2D final : public Texture {
public:
    // Eight bits a channel in every format. The alpha of a format without it means nothing here.
    struct Pixel {
        uint8_t r, g, b, a;
        bool operator==(const Pixel&) const = default;
    };

    // Transparent black.
    Texture2D(int width, int height, Format format = Format::ARGB32, Filter filter = Filter::POINT);

    // Decodes PNG, JPEG or GIF. FormatException when it is none of them or damaged.
    static Ref<Texture2D> Decode(std::span<const uint8_t> file, Format format = Format::ARGB32,
                                 Filter filter = Filter::POINT);
    // The same for the program's own pictures, most of which are never shown: a PNG is decoded when its pixels are
    // first needed. Damage in its middle shows only then.
    static Ref<Texture2D> DecodeLater(Bytes file, Filter filter = Filter::POINT);
    static Ref<Texture2D> DecodeSvg(std::string_view file, int width, int height);  // drawn in this size
    Bytes EncodePng() const;

    Color GetPixel(int x, int y) const;
    void SetPixel(int x, int y, const Color& color);
    Color GetPixelBilinear(float u, float v) const;  // (x / width, y / height) is exactly pixel (x, y)

    // A block, row by row from its bottom row. IndexOutOfRangeException when the colours are too few.
    void GetPixels(int x, int y, int width, int height, std::span<Color> colors) const;
    void SetPixels(int x, int y, int width, int height, std::span<const Color> colors);
    void SetPixels(int x, int y, int width, int height, std::span<const Pixel> pixels);

    // All pixels for fast work: pixel (x, y) is number y * Width() + x.
    std::span<const Pixel> Pixels() const;
    std::span<Pixel> Pixels();

    void Apply();
    void ApplyNew(int x, int y, int width, int height);  // a part that nothing drawn so far shows

    void Resize(int width, int height);  // all pixels become transparent black

private:
    Texture2D(Bytes png, int width, int height, Format format, Filter filter);
    void Upload() override;
    void Read(SDL_Surface* from) const;  // of the same size
    template <class T>
    void Write(int x, int y, int width, int height, std::span<const T> from);

    Bytes png_;                          // as long as the pixels are this file's
    mutable std::vector<Pixel> pixels_;  // empty while only the file and the graphics card hold them
    bool changed_ = true;
};

}  // namespace sorel::host

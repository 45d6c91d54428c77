/*
 * Draws text into a plain array of coverage instead of a target, reading the glyphs' alpha from
 * the memory of their pages. Measuring fixes the size, drawing stamps glyph after glyph, and
 * thickening makes a larger copy. Rows count from the top here, but from the bottom in the glyph
 * pages.
 */
#include "host/draw/TextPicture.h"

#include <algorithm>

#include "core/Numbers.h"
#include "core/Text.h"
#include "host/draw/gl/Glyphs.h"

namespace sorel::host {
namespace {

void Cover(TextPicture& picture, int x, int y, uint8_t coverage) {
    if (x < 0 || x >= picture.width || y < 0 || y >= picture.height) return;
    uint8_t& pixel = picture.coverage[static_cast<size_t>(y * picture.width + x)];
    // The larger value wins, so overlapping glyphs or spread pixels don't erase each other.
    pixel = std::max(pixel, coverage);
}

void Stamp(TextPicture& picture, const gl::Glyph& glyph, int pen, int baseline) {
    const std::span<Texture2D::Pixel> page = glyph.page->texture->Pixels();
    for (int y = 0; y < glyph.height; y++) {
        // Turns the rows round: a glyph at y 10 with height 8 is read from row 17 down to row 10.
        const auto row = page.subspan(static_cast<size_t>((glyph.y + glyph.height - 1 - y) * glyph.page->Size()));
        for (int x = 0; x < glyph.width; x++) {
            Cover(picture, pen + glyph.left + x, baseline - glyph.top + y, row[static_cast<size_t>(glyph.x + x)].a);
        }
    }
}

}  // namespace

// A quarter of a line more, for the tails of letters.
TextPicture TextPicture::Measure(std::string_view text, int size) {
    const TextStyle style{.size = size};
    const Vec2 label = style.Measure(text);
    return {ToInt(label.x), ToInt(label.y) + gl::Glyphs::Get(style).Size() / 4};
}

TextPicture TextPicture::Draw(std::string_view text, int size) {
    TextPicture picture = Measure(text, size);
    // New elements are 0, so untouched pixels are uncovered.
    picture.coverage.resize(static_cast<size_t>(picture.width) * static_cast<size_t>(picture.height));
    gl::Glyphs& glyphs = gl::Glyphs::Get({.size = size});
    int pen = 0, baseline = glyphs.Baseline();
    while (!text.empty()) {
        const char32_t character = text::TakeFirst(text);
        const gl::Glyph& glyph = glyphs.Draw(character);
        if (glyph.page) Stamp(picture, glyph, pen, baseline);
        pen = character == U'\n' ? 0 : pen + glyph.advance;
        if (character == U'\n') baseline += glyphs.Size();
    }
    return picture;
}

TextPicture TextPicture::Thicken(int pixels) const {
    // Each covered pixel spreads over a square of reach + 1, which also moves the text to the
    // middle. With 1, a picture of 10 × 5 becomes 12 × 7, and pixel 3, 2 fills 3 to 5 by 2 to 4.
    // Negative values count as 0 and give a copy.
    const int reach = 2 * std::max(pixels, 0);
    TextPicture thick{width + reach, height + reach};
    thick.coverage.resize(static_cast<size_t>(thick.width) * static_cast<size_t>(thick.height));
    for (int i = 0; i < width * height; i++) {
        const uint8_t pixel = coverage[static_cast<size_t>(i)];
        for (int y = 0; y <= reach && pixel != 0; y++) {
            for (int x = 0; x <= reach; x++) Cover(thick, i % width + x, i / width + y, pixel);
        }
    }
    return thick;
}

}  // namespace sorel::host

/*
 * Draws labels by filling one pixel of a Picture for each set bit of a letter's glyph. A letter's
 * place in LETTERS is its index in GLYPHS, so a new one must go into both at the same place.
 */
#include "packer/TinyFont.h"

#include <cctype>

namespace sorel::packer {

namespace {

constexpr std::string_view LETTERS = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ+-:%,./<>^?!*=";

// An octal digit is a row.
constexpr int GLYPHS[LETTERS.size()] = {075557, 026227, 071747, 071717, 055711, 074717, 074757, 071122, 075757, 075717,
                                        025755, 065656, 034443, 065556, 074647, 074644, 034553, 055755, 072227, 011152,
                                        055655, 044447, 057755, 065555, 025552, 065644, 025563, 065655, 034216, 072222,
                                        055557, 055552, 055775, 055255, 055222, 071247, 002720, 000700, 002020, 051245,
                                        000024, 000002, 011244, 013731, 046764, 027700, 061202, 022202, 052725, 007070};

}  // namespace

void TinyFont::Draw(Picture& picture, std::string_view text, int x, int y, uint32_t color) {
    for (const unsigned char letter : text) {
        // Small letters share the capitals. A character without a glyph, such as a space, skips
        // the loop but still moves x on.
        const size_t glyph = LETTERS.find(static_cast<char>(std::toupper(letter)));
        for (int bit = 0; bit < 3 * HEIGHT && glyph != std::string_view::npos; bit++) {
            // Bit 0 is the bottom right pixel; bit 14 gives x + 2 - 2 and y + 4 - 4, the top left.
            if ((GLYPHS[glyph] >> bit & 1) != 0) picture.Fill(x + 2 - bit % 3, y + HEIGHT - 1 - bit / 3, 1, 1, color);
        }
        x += PITCH;
    }
}

}  // namespace sorel::packer

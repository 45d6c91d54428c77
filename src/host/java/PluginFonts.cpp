// Texts as pictures. Numbers cross the bridge big-endian.
#include <bit>

#include "host/draw/TextPicture.h"
#include "host/java/JavaClassTable.h"

namespace sorel::host {
namespace {

Bytes ToBytes(const std::vector<uint32_t>& words) {
    Bytes bytes(static_cast<int>(words.size() * 4));
    int at = 0;
    for (const uint32_t word : words) {
        // The shifts 24, 16, 8 and 0 write the highest byte first on any machine: 0x01020304
        // becomes 01 02 03 04.
        for (int shift = 24; shift >= 0; shift -= 8) bytes[at++] = static_cast<uint8_t>(word >> shift);
    }
    return bytes;
}

// Width, height, then ARGB; nothing for a text without a size.
Bytes Encode(const TextPicture& picture, int color) {
    // Not even a header is sent then, so a reader must look at the length before it reads a width.
    if (picture.coverage.empty()) return {};
    // Unsigned, so that the shift by 24 gives an alpha from 0 to 255 for negative colours too.
    const auto argb = static_cast<uint32_t>(color);
    std::vector<uint32_t> words = {static_cast<uint32_t>(picture.width), static_cast<uint32_t>(picture.height)};
    // Coverage scales the alpha only, and the colour isn't multiplied by it: alpha 128 with
    // coverage 128 gives 128 * 128 / 255 = 64.
    for (const uint8_t coverage : picture.coverage)
        words.push_back((argb >> 24) * coverage / 255 << 24 | (argb & 0xFFFFFF));
    return ToBytes(words);
}

uint32_t FloatBits(int value) { return std::bit_cast<uint32_t>(static_cast<float>(value)); }

}  // namespace

void AddPluginFonts() {
    JavaClassTable("varnu.android.plugin.Utility")
        .Add("makeFontTexture",
             [](const std::string& text, int color, int size) { return Encode(TextPicture::Draw(text, size), color); })
        .Add("makeFontTextureBold",
             [](const std::string& text, int color, int size, int outlineWidth, int /*quality*/) {
                 return Encode(TextPicture::Draw(text, size).Thicken(outlineWidth), color);
             })
        .Add("getFontTextureSize", [](const std::string& text, int size) {
            const TextPicture picture = TextPicture::Measure(text, size);
            // Here the size crosses as floats, so a width of 1 is 3F 80 00 00; Encode writes its
            // width and height as integers.
            return ToBytes({FloatBits(picture.width), FloatBits(picture.height)});
        });
}

}  // namespace sorel::host

#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace sorel::host {

// A text in the built-in font, drawn into memory: how much it covers of each pixel, from the top row down. Its first
// line stands where a label's would.
struct TextPicture {
    int width = 0, height = 0;
    std::vector<uint8_t> coverage;

    static TextPicture Measure(std::string_view text, int size);  // without its pixels
    static TextPicture Draw(std::string_view text, int size);
    TextPicture Thicken(int pixels) const;  // on every side, in a picture that is so much larger
};

}  // namespace sorel::host

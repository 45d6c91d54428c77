#pragma once

#include <cstdint>
#include <string>

#include "host/draw/Color.h"

namespace sorel::java::io {
class InputStream;
class OutputStream;
}  // namespace sorel::java::io

namespace sorel::varnu::type {

// An ARGB colour word that opens into its channels. Where only the word is needed, colours are plain ints.
class Color {
public:
    constexpr Color() = default;
    constexpr Color(int argb) : color_(argb) {}
    constexpr Color(uint32_t argb) : color_(static_cast<int>(argb)) {}
    Color(int r, int g, int b, int a = 255) { Set(r, g, b, a); }
    Color(const host::Color& color);
    void Set(int r, int g, int b, int a = 255);  // each held between 0 and 255

    constexpr operator int() const { return color_; }
    constexpr int GetArgb() const { return color_; }
    host::Color GetColor() const;

    constexpr int A() const { return color_ >> 24 & 0xFF; }
    constexpr int R() const { return color_ >> 16 & 0xFF; }
    constexpr int G() const { return color_ >> 8 & 0xFF; }
    constexpr int B() const { return color_ & 0xFF; }
    constexpr void SetA(int a) { SetByte(24, a); }  // the low 8 bits, for all four
    constexpr void SetR(int r) { SetByte(16, r); }
    constexpr void SetG(int g) { SetByte(8, g); }
    constexpr void SetB(int b) { SetByte(0, b); }

    int GetHashCode() const { return color_; }
    std::string ToString() const;
    void Serialize(java::io::OutputStream& stream) const;
    void Deserialize(java::io::InputStream& stream);

private:
    constexpr void SetByte(int shift, int value) { color_ = (color_ & ~(0xFF << shift)) | (value & 0xFF) << shift; }

    int color_ = 0;
};

}  // namespace sorel::varnu::type

namespace sorel {
using varnu::type::Color;
}

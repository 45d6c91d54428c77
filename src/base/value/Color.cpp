/*
 * Connects the colour word with the host's colour type, with text and with streams.
 */
#include "base/value/Color.h"

#include <fmt/format.h>

#include <algorithm>

#include "codec/StreamUtil.h"
#include "graphics/Graphics.h"

namespace sorel::varnu::type {

Color::Color(const host::Color& color) : color_(ui::Graphics::ColorToArgb(color)) {}
host::Color Color::GetColor() const { return ui::Graphics::ArgbToColor(color_); }

void Color::Set(int r, int g, int b, int a) {
    // The setters keep only the low 8 bits, so without clamping 300 would turn into 44 instead of
    // 255.
    SetA(std::clamp(a, 0, 255));
    SetR(std::clamp(r, 0, 255));
    SetG(std::clamp(g, 0, 255));
    SetB(std::clamp(b, 0, 255));
}

// Alpha is printed first, though Set takes it last.
std::string Color::ToString() const { return fmt::format("ARGB({},{},{},{})", A(), R(), G(), B()); }

void Color::Serialize(java::io::OutputStream& stream) const { StreamUtil::WriteInt(stream, color_); }
void Color::Deserialize(java::io::InputStream& stream) { color_ = StreamUtil::ReadInt(stream); }

}  // namespace sorel::varnu::type

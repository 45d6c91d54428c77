#include <fmt/format.h>

#include "base/value/Size.h"
#include "codec/ByteArrayInputStream.h"
#include "codec/EOFException.h"
#include "codec/StreamUtil.h"
#include "graphics/image/Image.h"
#include "platform/bridge/JavaCall.h"

namespace sorel::varnu::native {
namespace {

// The host draws texts in every mode.
Bytes AskForBytes(const char* method, const auto&... args) {
    return OnUiThread([&] { return host::JavaTable::CallStatic<std::optional<Bytes>>(UTILITY, method, args...); })
        .value_or(Bytes());
}

}  // namespace

Ref<Image> VarnuPlugin::MakeFontTexture(const std::string& text, int color, int size) {
    return MakeFontTexture(AskForBytes("makeFontTexture", text, color, size));
}

Ref<Image> VarnuPlugin::MakeFontTextureBold(const std::string& text, int color, int size, int outlineWidth,
                                            int outlineQuality) {
    return MakeFontTexture(AskForBytes("makeFontTextureBold", text, color, size, outlineWidth, outlineQuality));
}

Ref<Image> VarnuPlugin::MakeFontTexture(const Bytes& data) {
    if (data.empty()) return nullptr;
    ByteArrayInputStream stream(data);
    const int width = StreamUtil::ReadInt(stream);
    const int height = StreamUtil::ReadInt(stream);
    if (width <= 0 || height <= 0) return nullptr;
    if (int64_t{width} * height > stream.Available() / 4) {
        throw EOFException(fmt::format("A font texture of {} × {} pixels is cut off.", width, height));
    }
    Array<int> pixels(width * height);
    for (int& pixel : pixels) pixel = StreamUtil::ReadInt(stream);
    const Ref<Image> image = Image::CreateImage(width, height, Image::Format::ARGB32);
    image->SetARGBPixels(0, 0, width, height, pixels);
    return image;
}

SizeF VarnuPlugin::GetFontTextureSize(const std::string& text, int size) {
    ByteArrayInputStream stream(AskForBytes("getFontTextureSize", text, size));
    if (stream.Available() == 0) return SizeF::Null;
    const float width = StreamUtil::ReadFloat(stream);
    return {width, StreamUtil::ReadFloat(stream)};
}

}  // namespace sorel::varnu::native

/*
 * Finds out about a GIF, PNG or JPEG from its bytes: its kind, its size without decoding it, and
 * where the colour table of a GIF lies. GetFileFormat tells the kind from the first bytes, and the
 * other functions choose by its answer. A size that is cut short throws, while a missing or
 * unreadable colour table is just reported as absent, so that overwriting a palette then changes
 * nothing. DecodeByteArray hands the bytes to the host's decoder.
 */
#include <algorithm>
#include <string_view>

#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "graphics/image/Image.h"
#include "host/draw/Texture2D.h"

namespace sorel::varnu::ui {
namespace {

using std::string_view_literals::operator""sv;

constexpr int BYTES_PER_COLOR = 3;

// The numbers of a file's header. What lies behind the end of the data is a failure.
class Header {
public:
    // Keeps a reference, so the data must outlive the header.
    explicit Header(const Bytes& data) : data_(data) {}

    int Byte(size_t at) const {
        if (at >= data_.size()) throw FormatException("The size of a picture can't be read: its header is cut short.");
        return data_.data()[at];
    }
    // The bytes 01 02 give 258 here and 513 in Little16.
    int Big16(size_t at) const { return Byte(at) << 8 | Byte(at + 1); }
    int Little16(size_t at) const { return Byte(at + 1) << 8 | Byte(at); }
    int Big32(size_t at) const { return Big16(at) << 16 | Big16(at + 2); }

private:
    const Bytes& data_;
};

constexpr int PNG_HEADER = 0x49484452;  // "IHDR"

// Strict, so that nobody can show it another size than the decoder finds.
std::array<int, 2> GetJpegSize(const Header& header) {
    constexpr int HUFFMAN = 0xFFC4, ARITHMETIC = 0xFFCC, FIRST_FRAME = 0xFFC0, LAST_FRAME = 0xFFCF, LAST_BARE = 0xFFDA;
    // Begins behind the two bytes of the file's signature. A segment's length counts its own two
    // bytes but not the marker's, so a segment at 2 of length 16 is followed by one at 20. Each
    // step goes forward, and Header throws at the end of the data, so the loop ends.
    for (size_t position = 2;; position += static_cast<size_t>(2 + header.Big16(position + 2))) {
        while (header.Big16(position) == 0xFFFF) position++;
        const int marker = header.Big16(position);
        // The first two lie within the range of the frame markers but are tables, so they must be
        // passed over before that range is tested.
        if (marker == HUFFMAN || marker == ARITHMETIC || marker > LAST_BARE) continue;
        if (marker < FIRST_FRAME || marker > LAST_FRAME) {
            throw FormatException("The size of a picture can't be read: it has no frame header.");
        }
        // After marker, length and one byte of precision the height comes first, at 5, then the
        // width at 7; the result has the width in front.
        return {header.Big16(position + 7), header.Big16(position + 5)};
    }
}

}  // namespace

// Data shorter than a signature simply doesn't match. An empty result means an unknown kind.
std::string Image::GetFileFormat(const Bytes& data) {
    const std::string_view text(reinterpret_cast<const char*>(data.data()), data.size());
    if (text.starts_with("GIF")) return "gif";
    if (text.starts_with("\x89PNG\r\n\x1A\n"sv)) return "png";
    if (text.starts_with("\xFF\xD8")) return "jpg";
    return {};
}

std::array<int, 2> Image::GetAreaSize(const Bytes& data) {
    const std::string format = GetFileFormat(data);
    const Header header(data);
    // A GIF has its low byte first: 40 01 is 0x0140, a width of 320.
    if (format == "gif") return {header.Little16(6), header.Little16(8)};
    if (format == "png" && header.Big32(12) != PNG_HEADER)
        throw FormatException("A PNG doesn't begin with its header.");
    if (format == "png") return {header.Big32(16), header.Big32(20)};
    if (format == "jpg") return GetJpegSize(header);
    // An unknown kind gives no size instead of a failure.
    return {0, 0};
}

std::optional<Image::PaletteInfo> Image::GetPaletteInfo(const Bytes& data) {
    const std::string format = GetFileFormat(data);
    if (format != "gif") {
        if (format == "png" && Config::DEBUG) Log::Info("getPaletteInfo:PNGは対応していません");
        return {};
    }
    // Unlike Header this gives 0 past the end, which matches none of the marks below, so a file
    // cut short ends the search.
    const auto byte = [&](size_t at) { return at < data.size() ? static_cast<int>(data.data()[at]) : 0; };
    // The low three bits hold an exponent less one: 7 gives 1 << 8 = 256 colours, 0 gives 2.
    const auto colors = [](int packed) { return 1 << ((packed & 7) + 1); };
    constexpr int HAS_TABLE = 0x80;
    if (byte(10) & HAS_TABLE) return PaletteInfo{13, colors(byte(10))};

    // Past the extensions, each of one block, to the first picture.
    size_t position = 13;
    while (byte(position) == 0x21) {
        // The 3 are the mark, the label and the size byte. A block 21 F9 04 with four bytes of
        // data ends after 7, and the zero that closes it makes 8.
        position += static_cast<size_t>(byte(position + 2) + 3);
        if (position < data.size() && byte(position) == 0) position++;
    }
    if (byte(position) != 0x2C || !(byte(position + 9) & HAS_TABLE)) return {};
    // The picture's descriptor takes 10 bytes, the last of which has the flags, and its own table
    // follows.
    return PaletteInfo{static_cast<int>(position) + 10, colors(byte(position + 9))};
}

void Image::OverwritePaletteData(Bytes& image, const Bytes& palette) {
    OverwritePaletteData(image, palette, 0, 0, palette.Length() / BYTES_PER_COLOR);
}
// Offsets and colors count colours, not bytes. The table is changed in place, so the file keeps
// its length.
void Image::OverwritePaletteData(Bytes& image, const Bytes& palette, int imageOffset, int paletteOffset, int colors) {
    const std::optional<PaletteInfo> table = GetPaletteInfo(image);
    if (!table || imageOffset < 0 || paletteOffset < 0) return;
    // The header may promise more colours than the data has left.
    const int tableColors = std::min(table->colors, (image.Length() - table->offset) / BYTES_PER_COLOR);
    // For a palette of 16 colours from 4 on, 12 are left; a table of 256 from 250 on has room for
    // 6, so 6 of 20 wanted colours are copied. An offset past either end makes this zero or
    // negative, and nothing is copied.
    const int count = std::min({colors, palette.Length() / BYTES_PER_COLOR - paletteOffset, tableColors - imageOffset});
    if (count < 1) return;
    std::copy_n(palette.begin() + paletteOffset * BYTES_PER_COLOR, count * BYTES_PER_COLOR,
                image.begin() + table->offset + imageOffset * BYTES_PER_COLOR);
}

// What a file's kind can't show, its texture doesn't have either, whatever was asked for.
Ref<host::Texture2D> Image::DecodeByteArray(const Bytes& data, Format /*format*/, Filter filter) {
    const Format format = GetFileFormat(data) == "jpg" ? Format::RGB24 : Format::ARGB32;
    if (filter == Filter::Default) filter = DEFAULT_FILTER;
    // The casts need both pairs of enums to have the same values.
    return host::Texture2D::Decode(data, static_cast<host::Texture::Format>(format),
                                   static_cast<host::Texture::Filter>(filter));
}

int Image::GetAlphaType(const Bytes& data) {
    const std::string format = GetFileFormat(data);
    // For a PNG the kind alone doesn't tell, so it stays unknown.
    return format == "gif" ? ALPHATYPE_ALPHATEST : format == "jpg" ? ALPHATYPE_OPAQUE : ALPHATYPE_UNKNOWN;
}

// The file may be a list with commas, of which the first name counts: "a.gif,b.gif" gives "a.opt".
std::string Image::GetOptionFile(const std::string& file) {
    const std::string first = file.substr(0, file.find(','));
    const size_t dot = first.rfind('.');
    if (dot == std::string::npos) throw ArgumentException("\"" + file + "\" has no extension.");
    return first.substr(0, dot) + ".opt";
}

}  // namespace sorel::varnu::ui

/*
 * Decodes the first picture of a GIF in one pass from front to back. DecodeGif pulls the header,
 * colour tables and packed data through one Reader, Expand unpacks the data into colour numbers,
 * and RowOrder tells which row each stretch of them belongs to. Reads and checks that fail end in
 * Refuse, which throws, and the texture is only made once they have all passed.
 */
#include "host/draw/Gif.h"

#include <array>
#include <utility>
#include <vector>

#include "core/Exception.h"

namespace sorel::host {
namespace {

using Pixel = Texture2D::Pixel;

constexpr int MAX_SIDE = 8192;  // of the screen, which a few bytes could make as large as they like

[[noreturn]] void Refuse() { throw FormatException("A GIF picture is damaged."); }

// Reads forward only. Each read is tested against what is left before the position moves.
class Reader {
public:
    explicit Reader(std::span<const uint8_t> file) : file_(file) {}

    int Byte() {
        if (position_ >= file_.size()) Refuse();
        return file_[position_++];
    }
    // The low byte comes first: 0x2C 0x01 gives 300. It is read in a statement of its own, since
    // C++ doesn't fix which side of the | would run first.
    int Short() {
        const int low = Byte();
        return Byte() << 8 | low;
    }
    std::span<const uint8_t> Take(size_t count) {
        // The position never passes the end, so this difference can't wrap around, as a sum of
        // position and count could.
        if (count > file_.size() - position_) Refuse();
        position_ += count;
        return file_.subspan(position_ - count, count);
    }
    // Data comes in blocks that begin with their length; an empty one ends it.
    std::vector<uint8_t> Blocks() {
        std::vector<uint8_t> data;
        while (const int length = Byte()) {
            const auto block = Take(static_cast<size_t>(length));
            data.insert(data.end(), block.begin(), block.end());
        }
        return data;
    }

private:
    std::span<const uint8_t> file_;
    size_t position_ = 0;
};

// The table has 256 entries whatever the file gives, so a byte can't point outside it. A picture's
// own table is read over the one of the screen, from entry 0.
struct Colors {
    std::array<Pixel, 256> table{};
    bool isKnown = false;

    void Read(Reader& reader, int flags) {
        if ((flags & 0x80) == 0) return;
        isKnown = true;
        // The low three bits give the size: 0 means 2 colours, 7 means 256.
        for (int i = 0; i < 2 << (flags & 7); i++) {
            const auto rgb = reader.Take(3);
            table[static_cast<size_t>(i)] = {rgb[0], rgb[1], rgb[2], 255};
        }
    }
};

// The codes grow from 3 to 12 bits. Each stands for an earlier string of colours and one more.
std::vector<uint8_t> Expand(const std::vector<uint8_t>& data, int rootBits, size_t count) {
    constexpr int MAX_CODES = 4096;
    // With 2 root bits the codes 0 to 3 are colours, 4 clears, 5 ends, and 6 is the first free
    // one. Codes then start 3 bits wide.
    if (rootBits < 1 || rootBits > 8) Refuse();
    const int clear = 1 << rootBits;
    const int end = clear + 1;
    std::array<uint16_t, MAX_CODES> prefix{};
    std::array<uint8_t, MAX_CODES> last{};
    for (int i = 0; i < clear; i++) last[static_cast<size_t>(i)] = static_cast<uint8_t>(i);

    std::vector<uint8_t> colors;
    std::vector<uint8_t> text;  // of the present code, backwards
    int next = end + 1;
    int bits = rootBits + 1;
    int previous = -1;
    uint8_t first = 0;  // of the previous code's string
    uint32_t buffer = 0;
    int filled = 0;
    // The last string may run past the count, so the result can be longer than asked for, but
    // never shorter.
    for (size_t at = 0; colors.size() < count;) {
        // New bytes go above the bits still waiting, as the lowest bits belong to the next code.
        // At most 11 bits wait when a byte is added, so 32 are plenty.
        for (; filled < bits && at < data.size(); filled += 8) buffer |= static_cast<uint32_t>(data[at++]) << filled;
        if (filled < bits) Refuse();
        int code = static_cast<int>(buffer & ((1U << bits) - 1));
        buffer >>= bits;
        filled -= bits;
        if (code == end) Refuse();
        // The old strings stay in the arrays but can't be reached: the next code has to be a plain
        // colour, and later ones may not exceed next.
        if (code == clear) {
            next = end + 1;
            bits = rootBits + 1;
            previous = -1;
            continue;
        }
        const int read = code;
        text.clear();
        if (previous < 0 ? code > clear : code > next) Refuse();
        // With 2 root bits, the codes 1 and 6 after a clear give the colours 1, then 1 1: code 6
        // is only entered below.
        if (code == next) {  // the one that is being made: it repeats the first colour of the previous one
            text.push_back(first);
            code = previous;
        }
        // Each string's prefix is a smaller code than its own, so the walk ends at a plain colour.
        // It meets the colours last to first, which is why they are copied in reverse.
        for (; code > clear; code = prefix[static_cast<size_t>(code)]) text.push_back(last[static_cast<size_t>(code)]);
        first = last[static_cast<size_t>(code)];
        text.push_back(first);
        colors.insert(colors.end(), text.rbegin(), text.rend());
        // The new string is the previous one and the first colour of this one, so it can't be
        // entered before this code is read. After a clear there is no previous one and nothing is
        // entered.
        if (previous >= 0 && next < MAX_CODES) {
            prefix[static_cast<size_t>(next)] = static_cast<uint16_t>(previous);
            last[static_cast<size_t>(next)] = first;
            // With 2 root bits, entering code 7 makes next 8, and codes become 4 bits wide. A full
            // table stays as it is, at 12 bits, until a clear.
            if (++next == 1 << bits && bits < 12) bits++;
        }
        previous = read;
    }
    return colors;
}

// Interlaced pictures hold every eighth row first, then those between.
std::vector<int> RowOrder(int height, bool isInterlaced) {
    std::vector<int> rows;
    if (!isInterlaced) {
        for (int row = 0; row < height; row++) rows.push_back(row);
        return rows;
    }
    // For 10 rows the passes are 0 8, then 4, then 2 6, then 1 3 5 7 9.
    for (const auto& [start, step] : {std::pair(0, 8), {4, 8}, {2, 4}, {1, 2}}) {
        for (int row = start; row < height; row += step) rows.push_back(row);
    }
    return rows;
}

}  // namespace

Ref<Texture2D> DecodeGif(std::span<const uint8_t> file, Texture::Format format, Texture::Filter filter) {
    Reader reader(file);
    reader.Take(6);
    const int width = reader.Short();
    const int height = reader.Short();
    const int screenFlags = reader.Byte();
    reader.Take(2);
    Colors colors;
    colors.Read(reader, screenFlags);

    int transparent = -1;
    // 0x2C begins a picture and 0x21 an extension; of several control extensions the last one
    // counts.
    for (int kind = reader.Byte(); kind != 0x2C; kind = reader.Byte()) {
        if (kind != 0x21) Refuse();
        const bool isControl = reader.Byte() == 0xF9;
        const std::vector<uint8_t> data = reader.Blocks();
        if (isControl && data.size() >= 4) transparent = data[0] & 1 ? data[3] : -1;
    }
    const int left = reader.Short();
    const int top = reader.Short();
    const int columns = reader.Short();
    const int rows = reader.Short();
    const int flags = reader.Byte();
    colors.Read(reader, flags);
    if (!colors.isKnown || columns == 0 || rows == 0 || left + columns > width || top + rows > height) Refuse();
    // Tested before anything is unpacked, which limits the picture and the texture to 8192 × 8192
    // pixels.
    if (width > MAX_SIDE || height > MAX_SIDE) Refuse();
    // Has to follow both tables, as reading one would put the colour back.
    if (transparent >= 0) colors.table[static_cast<size_t>(transparent)] = {};
    // Read before the call below, because the order in which arguments are evaluated isn't fixed.
    const int rootBits = reader.Byte();
    const std::vector<uint8_t> picture = Expand(reader.Blocks(), rootBits, static_cast<size_t>(columns) * rows);

    Ref<Texture2D> texture = MakeRef<Texture2D>(width, height, format, filter);
    auto color = picture.begin();
    for (const int row : RowOrder(rows, (flags & 0x40) != 0)) {
        // The texture's rows count from the bottom: at height 10 and top 2, the picture's row 0
        // lands in row 7.
        Pixel* pixel = &texture->Pixels()[static_cast<size_t>(height - 1 - top - row) * width + left];
        for (int i = 0; i < columns; i++) *pixel++ = colors.table[*color++];
    }
    return texture;
}

}  // namespace sorel::host

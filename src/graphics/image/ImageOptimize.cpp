/*
 * Reads the file that tells from which pieces a picture is put together, and looks the pieces up
 * for drawing. ReadCells takes the file apart into lists of pieces, one for each block or sprite.
 * PieceTables packs them into a table of bytes, a table of shorts for pieces that don't fit, and
 * an access table whose slots point into these. LoadOptimize stores the result in the image;
 * GetOptimize goes from a block and a pass through the access table to a piece, so both sides must
 * agree on the layout and on the meaning of the highest bit.
 */
#include <algorithm>

#include "codec/ByteArrayInputStream.h"
#include "codec/StreamUtil.h"
#include "graphics/image/Image.h"

namespace sorel::varnu::ui {
namespace {

using Piece = Image::Piece;
using PieceRect = Image::PieceRect;

constexpr int SPRITE_SET = 0xFF;  // in place of a block width

// A slot of the access table is a number in the table of small pieces, or, with its highest bit, in that of the others.
constexpr int NONE = -1;
// Slots are stored as shorts with this bit or as bytes with EXTENDED_BYTE, and GetOptimize takes
// them apart by the same bits.
constexpr int EXTENDED = 1 << 15;
constexpr int EXTENDED_BYTE = 1 << 7;
// One less than the bits allow: 32767 with the highest bit set would be 0xFFFF, which reads back
// as -1, the mark for no piece. In a byte 127 would become 0xFF likewise, so 126 is the last.
constexpr int MAX_INDEX = EXTENDED - 2;
constexpr int MAX_BYTE_INDEX = EXTENDED_BYTE - 2;

int ReadCount(InputStream& stream) {
    const int count = StreamUtil::ReadByte(stream);
    // Has to be caught here, as the count becomes the size of a vector.
    if (count < 0) throw FormatException("An optimisation file has a negative count.");
    return count;
}

std::vector<Piece> ReadPieces(InputStream& stream, int count) {
    std::vector<Piece> pieces(static_cast<size_t>(count));
    for (Piece& piece : pieces) {
        for (int& value : piece) value = StreamUtil::ReadShort(stream);
    }
    return pieces;
}

// OPT_REF is stored as a signed byte and the rest as unsigned ones, which is how GetOptimize reads
// them back. Starting at begin() + 1 relies on OPT_REF being the first value.
bool FitsBytes(const Piece& piece) {
    return piece[Image::OPT_REF] >= -128 && piece[Image::OPT_REF] <= 127 &&
           std::all_of(piece.begin() + 1, piece.end(), [](int value) { return value >= 0 && value <= 255; });
}

// What a file holds: the pieces of each block of the picture, or of each sprite, which also has its rectangle.
struct Cells {
    int blockWidth = -1, blockHeight = -1;  // of sprites: none
    // The grid of blocks. A sprite file has none, and the numbers given to ReadCells stay.
    int columns, rows;
    std::vector<std::vector<Piece>> pieces;
    std::vector<int> rects, extendedRects;
};

void ReadSprite(InputStream& stream, Cells& cells) {
    const int count = ReadCount(stream);
    PieceRect rect;
    for (int& value : rect) value = StreamUtil::ReadUnsignedByte(stream);
    if (rect[Image::OPTSEB_U] == SPRITE_SET) {
        const int index = static_cast<int>(cells.extendedRects.size()) / Image::OPTSEB_END;
        cells.extendedRects.insert(cells.extendedRects.end(), rect.begin(), rect.end());
        rect = {SPRITE_SET, index, 0, 0};
    }
    cells.rects.insert(cells.rects.end(), rect.begin(), rect.end());
    cells.pieces.push_back(ReadPieces(stream, count));
}

Cells ReadCells(InputStream& stream, int columns, int rows) {
    Cells cells{.columns = columns, .rows = rows};
    const int blockWidth = StreamUtil::ReadUnsignedByte(stream);
    // The first byte decides between the two layouts: 0xFF announces sprites, and another value is
    // already the width of a block.
    if (blockWidth == SPRITE_SET) {
        for (int sprites = ReadCount(stream); sprites > 0; sprites--) ReadSprite(stream, cells);
        return cells;
    }
    cells.blockWidth = blockWidth;
    cells.blockHeight = StreamUtil::ReadUnsignedByte(stream);
    cells.columns = ReadCount(stream);
    cells.rows = ReadCount(stream);
    // Blocks come row by row, the order in which GetOptimize counts them: 16 columns and 12 rows
    // make 192 lists, and a list may be empty.
    for (int cell = 0; cell < cells.columns * cells.rows; cell++) {
        cells.pieces.push_back(ReadPieces(stream, ReadCount(stream)));
    }
    return cells;
}

// The pieces packed as an image keeps them: cell by cell, as many slots each as the fullest cell has pieces.
struct PieceTables {
    explicit PieceTables(const std::vector<std::vector<Piece>>& cells);

    // At least 1, even if no cell has a piece.
    size_t passes = 1;
    std::vector<int> access;
    std::vector<int> small, extended;
    bool inBytes;  // the slots fit into bytes
};

PieceTables::PieceTables(const std::vector<std::vector<Piece>>& cells) {
    for (const std::vector<Piece>& pieces : cells) passes = std::max(passes, pieces.size());
    // Cells with 2, 0 and 1 small pieces get 2 slots each: 0, 1, none, none, 2, none. The fixed
    // width lets a slot be computed without an index of the cells.
    access.assign(cells.size() * passes, NONE);
    int highest = 0;
    for (size_t cell = 0; cell < cells.size(); cell++) {
        for (size_t pass = 0; pass < cells[cell].size(); pass++) {
            const Piece& piece = cells[cell][pass];
            const bool fits = FitsBytes(piece);
            std::vector<int>& table = fits ? small : extended;
            // Small and extended pieces are numbered apart, each from 0; the highest bit of the
            // slot tells which table is meant.
            const int index = static_cast<int>(table.size()) / Image::OPT_END;
            if (index > MAX_INDEX) throw FormatException("An optimisation file has too many pieces.");
            table.insert(table.end(), piece.begin(), piece.end());
            access[cell * passes + pass] = fits ? index : index | EXTENDED;
            highest = std::max(highest, index);
        }
    }
    // Known only when all pieces are placed, so the slots are made for shorts first and changed
    // afterwards. The highest number of either table decides.
    inBytes = highest <= MAX_BYTE_INDEX;
    if (!inBytes) return;
    for (int& slot : access) {
        // Moves the mark from bit 15 to bit 7: 32768 + 5 becomes 128 + 5 = 133. NONE must be left
        // out, since -1 has all bits set and would pass for an extended slot.
        if (slot != NONE && slot & EXTENDED) slot = (slot & ~EXTENDED) | EXTENDED_BYTE;
    }
}

template <class T>
Array<T> ToArray(const std::vector<int>& values) {
    Array<T> array(static_cast<int>(values.size()));
    // The cast keeps the low bits: 200 is stored in an int8_t as -56 and becomes 200 again when
    // read as uint8_t.
    std::transform(values.begin(), values.end(), array.begin(), [](int value) { return static_cast<T>(value); });
    return array;
}

}  // namespace

void Image::LoadOptimize(const Bytes& data, const Array<Ref<Image>>* images) {
    ByteArrayInputStream stream(data);
    LoadOptimize(stream, images);
}

void Image::LoadOptimize(InputStream& stream, const Array<Ref<Image>>* images) {
    // A sprite file has no grid, so the current numbers are passed in to be kept. Reading and
    // packing work on locals, and a broken file throws before the image is changed.
    const Cells cells = ReadCells(stream, optimizeWidthNum_, optimizeHeightNum_);
    const PieceTables tables(cells.pieces);
    images_ = images;
    optimizeBlockWidth_ = cells.blockWidth;
    optimizeBlockHeight_ = cells.blockHeight;
    optimizeWidthNum_ = cells.columns;
    optimizeHeightNum_ = cells.rows;
    optimizePass_ = static_cast<int>(tables.passes);
    optimize_ = ToArray<int8_t>(tables.small);
    optimizeEx_ = ToArray<int16_t>(tables.extended);
    // One of the two access arrays is left empty, and by that GetOptimize knows which to use.
    optimizeAccess_ = ToArray<int8_t>(tables.inBytes ? tables.access : std::vector<int>());
    optimizeAccessL_ = ToArray<int16_t>(tables.inBytes ? std::vector<int>() : tables.access);
    optimizeSeb_ = ToArray<int8_t>(cells.rects);
    optimizeSebEx_ = ToArray<int16_t>(cells.extendedRects);
}

std::optional<Piece> Image::GetOptimize(int bx, int by, int passIndex) const {
    // With 3 passes and 10 columns, pass 1 of block (2, 1) is at 1 + 3 * (2 + 1 * 10) = 37. The
    // numbers aren't checked against the grid here.
    const int slot = passIndex + optimizePass_ * (bx + by * optimizeWidthNum_);
    if (!optimizeAccess_.empty()) {
        const int8_t access = optimizeAccess_[slot];
        // The type of access picks the overload, and so the bit that marks the table; it has to
        // stay exactly int8_t here and int16_t below.
        return access == NONE ? std::nullopt : std::optional(GetOptimize(access));
    }
    if (optimizeAccessL_.empty()) return {};
    const int16_t access = optimizeAccessL_[slot];
    return access == NONE ? std::nullopt : std::optional(GetOptimize(access));
}

Piece Image::GetOptimize(int type, int index) const {
    Piece piece;
    for (int i = 0; i < OPT_END; i++) {
        const int place = index * OPT_END + i;
        // Type 1 is the table of shorts, used as it is. In the bytes only OPT_REF keeps its sign.
        piece[static_cast<size_t>(i)] = type == 1      ? optimizeEx_[place]
                                        : i == OPT_REF ? optimize_[place]
                                                       : static_cast<uint8_t>(optimize_[place]);
    }
    return piece;
}
// The byte 133 is -123 as int8_t: bit 7 gives type 1, and the lower seven bits give index 5.
Piece Image::GetOptimize(int8_t access) const { return GetOptimize(access >> 7 & 1, access & (EXTENDED_BYTE - 1)); }
Piece Image::GetOptimize(int16_t access) const { return GetOptimize(access >> 15 & 1, access & (EXTENDED - 1)); }

PieceRect Image::GetOptimizeSeb(int index) const {
    PieceRect rect;
    for (int i = 0; i < OPTSEB_END; i++) {
        rect[static_cast<size_t>(i)] = static_cast<uint8_t>(optimizeSeb_[index * OPTSEB_END + i]);
    }
    // SPRITE_SET as the first value means that the rectangle lies in the table of shorts, under
    // the number in OPTSEB_V.
    if (rect[OPTSEB_U] != SPRITE_SET) return rect;
    const int extended = rect[OPTSEB_V] * OPTSEB_END;
    for (int i = 0; i < OPTSEB_END; i++) rect[static_cast<size_t>(i)] = optimizeSebEx_[extended + i];
    return rect;
}

}  // namespace sorel::varnu::ui

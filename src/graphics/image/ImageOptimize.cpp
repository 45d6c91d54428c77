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
constexpr int EXTENDED = 1 << 15;
constexpr int EXTENDED_BYTE = 1 << 7;
constexpr int MAX_INDEX = EXTENDED - 2;
constexpr int MAX_BYTE_INDEX = EXTENDED_BYTE - 2;

int ReadCount(InputStream& stream) {
    const int count = StreamUtil::ReadByte(stream);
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

bool FitsBytes(const Piece& piece) {
    return piece[Image::OPT_REF] >= -128 && piece[Image::OPT_REF] <= 127 &&
           std::all_of(piece.begin() + 1, piece.end(), [](int value) { return value >= 0 && value <= 255; });
}

template <class T>
Array<T> ToArray(const std::vector<int>& values) {
    Array<T> array(static_cast<int>(values.size()));
    std::transform(values.begin(), values.end(), array.begin(), [](int value) { return static_cast<T>(value); });
    return array;
}

}  // namespace

void Image::LoadOptimize(const Bytes& data, const Array<Ref<Image>>* images) {
    ByteArrayInputStream stream(data);
    LoadOptimize(stream, images);
}

void Image::LoadOptimize(InputStream& stream, const Array<Ref<Image>>* images) {
    std::vector<std::vector<Piece>> cells;
    std::vector<int> rects;
    std::vector<int> extendedRects;
    int blockWidth = StreamUtil::ReadUnsignedByte(stream);
    int blockHeight = -1;
    int columns = optimizeWidthNum_;
    int rows = optimizeHeightNum_;
    if (blockWidth == SPRITE_SET) {
        blockWidth = -1;
        for (int sprites = ReadCount(stream); sprites > 0; sprites--) {
            const int count = ReadCount(stream);
            PieceRect rect;
            for (int& value : rect) value = StreamUtil::ReadUnsignedByte(stream);
            if (rect[OPTSEB_U] == SPRITE_SET) {
                const int index = static_cast<int>(extendedRects.size()) / OPTSEB_END;
                extendedRects.insert(extendedRects.end(), rect.begin(), rect.end());
                rect = {SPRITE_SET, index, 0, 0};
            }
            rects.insert(rects.end(), rect.begin(), rect.end());
            cells.push_back(ReadPieces(stream, count));
        }
    } else {
        blockHeight = StreamUtil::ReadUnsignedByte(stream);
        columns = ReadCount(stream);
        rows = ReadCount(stream);
        for (int cell = 0; cell < columns * rows; cell++) cells.push_back(ReadPieces(stream, ReadCount(stream)));
    }

    size_t passes = 1;
    for (const std::vector<Piece>& pieces : cells) passes = std::max(passes, pieces.size());
    std::vector<int> access(cells.size() * passes, NONE);
    std::vector<int> small;
    std::vector<int> extended;
    int highest = 0;
    for (size_t cell = 0; cell < cells.size(); cell++) {
        for (size_t pass = 0; pass < cells[cell].size(); pass++) {
            const Piece& piece = cells[cell][pass];
            const bool fits = FitsBytes(piece);
            std::vector<int>& table = fits ? small : extended;
            const int index = static_cast<int>(table.size()) / OPT_END;
            if (index > MAX_INDEX) throw FormatException("An optimisation file has too many pieces.");
            table.insert(table.end(), piece.begin(), piece.end());
            access[cell * passes + pass] = fits ? index : index | EXTENDED;
            highest = std::max(highest, index);
        }
    }
    const bool inBytes = highest <= MAX_BYTE_INDEX;
    if (inBytes) {
        for (int& slot : access) {
            if (slot != NONE && slot & EXTENDED) slot = (slot & ~EXTENDED) | EXTENDED_BYTE;
        }
    }

    images_ = images;
    optimizeBlockWidth_ = blockWidth;
    optimizeBlockHeight_ = blockHeight;
    optimizeWidthNum_ = columns;
    optimizeHeightNum_ = rows;
    optimizePass_ = static_cast<int>(passes);
    optimize_ = ToArray<int8_t>(small);
    optimizeEx_ = ToArray<int16_t>(extended);
    optimizeAccess_ = ToArray<int8_t>(inBytes ? access : std::vector<int>());
    optimizeAccessL_ = ToArray<int16_t>(inBytes ? std::vector<int>() : access);
    optimizeSeb_ = ToArray<int8_t>(rects);
    optimizeSebEx_ = ToArray<int16_t>(extendedRects);
}

std::optional<Piece> Image::GetOptimize(int bx, int by, int passIndex) const {
    const int slot = passIndex + optimizePass_ * (bx + by * optimizeWidthNum_);
    if (!optimizeAccess_.empty()) {
        const int8_t access = optimizeAccess_[slot];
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
        piece[static_cast<size_t>(i)] = type == 1      ? optimizeEx_[place]
                                        : i == OPT_REF ? optimize_[place]
                                                       : static_cast<uint8_t>(optimize_[place]);
    }
    return piece;
}
Piece Image::GetOptimize(int8_t access) const { return GetOptimize(access >> 7 & 1, access & (EXTENDED_BYTE - 1)); }
Piece Image::GetOptimize(int16_t access) const { return GetOptimize(access >> 15 & 1, access & (EXTENDED - 1)); }

PieceRect Image::GetOptimizeSeb(int index) const {
    PieceRect rect;
    for (int i = 0; i < OPTSEB_END; i++) {
        rect[static_cast<size_t>(i)] = static_cast<uint8_t>(optimizeSeb_[index * OPTSEB_END + i]);
    }
    if (rect[OPTSEB_U] != SPRITE_SET) return rect;
    const int extended = rect[OPTSEB_V] * OPTSEB_END;
    for (int i = 0; i < OPTSEB_END; i++) rect[static_cast<size_t>(i)] = optimizeSebEx_[extended + i];
    return rect;
}

}  // namespace sorel::varnu::ui

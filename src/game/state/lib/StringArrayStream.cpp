/*
 * Cuts one text into cells and hands them out through a cursor that moves forward until SetStream
 * puts it back to 0. The getters take their cells through Next, so a caller must ask for the
 * fields in the order in which they stand. A cell that can't be converted ends in Fail, which
 * names the cell just taken. Arrays read their count first and then use the single getters for the
 * elements.
 */
#include "game/state/lib/StringArrayStream.h"

#include "base/java/NumberText.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"

namespace sorel::game {

StringArrayStream::StringArrayStream(const std::string& text, const std::string& separator) { Init(text, separator); }

void StringArrayStream::Init(const std::string& text, const std::string& separator) {
    SetStream(StringUtil::Split(text, separator, false, false, false));
}

void StringArrayStream::SetStream(Array<std::string> cells) {
    stream_ = std::move(cells);
    pos_ = 0;
}

void StringArrayStream::Show() const {
    if (!Config::DEBUG) return;
    std::string dump = fmt::format("size={}:", stream_.Length());
    for (int i = 0; i < stream_.Length(); i++) dump += fmt::format("{} [ {} ]", i, stream_[i]);
    Log::Info(dump);
}

void StringArrayStream::Fail(const std::string& what) const {
    // Next has already moved pos_ past the bad cell, so pos_ is its number counted from 1 and pos_
    // - 1 its index. For the third cell pos_ is 3 and the text is stream_[2]. Call this only after
    // a cell has been taken.
    throw FormatException(fmt::format("cell {} (\"{}\") {}", pos_, stream_[pos_ - 1], what));
}

// The reference points into stream_ and holds only until SetStream replaces the cells. When no
// cell is left, pos_ stays as it was.
const std::string& StringArrayStream::Next() {
    if (!IsRead()) throw FormatException(fmt::format("cell {} is missing", pos_ + 1));
    return stream_[pos_++];
}

int64_t StringArrayStream::GetNumber(int bits) {
    const std::string& cell = Next();
    try {
        return numbers::ParseInteger(cell, 10, bits);
    } catch (const Exception&) {
        Fail(fmt::format("is no whole number of {} bits", bits));
    }
}

int StringArrayStream::GetInt() { return static_cast<int>(GetNumber(32)); }
// Parsed as a 32-bit number and then cut down, so 300 gives 44. GetShort parses at 16 bits
// instead.
int8_t StringArrayStream::GetByte() { return static_cast<int8_t>(GetInt()); }
int16_t StringArrayStream::GetShort() { return static_cast<int16_t>(GetNumber(16)); }
int64_t StringArrayStream::GetLong() { return GetNumber(64); }
std::string StringArrayStream::GetString() { return Next(); }

float StringArrayStream::GetFloat() {
    const std::string& cell = Next();
    try {
        return numbers::ParseDecimal<float>(cell);
    } catch (const Exception&) {
        Fail("is no number");
    }
}

int StringArrayStream::CheckCount(int count) const {
    if (count < 0) Fail("is no count");
    // Each counted thing takes at least one cell, so this stops an impossible count before an
    // array of that length is made. With 5 cells and pos_ at 2, the highest count is 3.
    if (count > stream_.Length() - pos_) Fail("counts more cells than follow");
    return count;
}

int StringArrayStream::GetCount() { return CheckCount(GetInt()); }
// A count of -1 becomes 0 here, before CheckCount would reject it.
int StringArrayStream::GetCountOrNone() { return CheckCount(std::max(GetInt(), 0)); }

template <class T, class Read>
Array<T> StringArrayStream::GetElements(int count, Read read) {
    Array<T> array(count);
    for (T& element : array) element = static_cast<T>(std::invoke(read, *this));
    return array;
}

Array<int> StringArrayStream::GetIntArray() { return GetElements<int>(GetCountOrNone(), &StringArrayStream::GetInt); }

Array<int8_t> StringArrayStream::GetByteArray() {
    return GetElements<int8_t>(GetCountOrNone(), &StringArrayStream::GetByte);
}

Array<int16_t> StringArrayStream::GetShortArray() {
    return GetElements<int16_t>(GetCountOrNone(), &StringArrayStream::GetShort);
}

Array<Array<int>> StringArrayStream::GetDoubleArray() {
    // The outer count is followed by each row with its own count: the cells 2, 1, 7, 2, 8, 9 give
    // the rows {7} and {8, 9}.
    Array<Array<int>> rows(GetCountOrNone());
    for (Array<int>& row : rows) row = GetElements<int>(GetCount(), &StringArrayStream::GetInt);
    return rows;
}

Array<Bytes> StringArrayStream::GetByteDoubleArray() {
    Array<Bytes> rows(GetCountOrNone());
    for (Bytes& row : rows) row = GetElements<uint8_t>(GetCount(), &StringArrayStream::GetByte);
    return rows;
}

Array<Array<int16_t>> StringArrayStream::GetShortDoubleArray() {
    Array<Array<int16_t>> rows(GetCountOrNone());
    for (Array<int16_t>& row : rows) row = GetElements<int16_t>(GetCount(), &StringArrayStream::GetShort);
    return rows;
}

Array<std::string> StringArrayStream::GetStringArray() {
    // The pieces get a stream of their own, while this one moves on by a single cell.
    StringArrayStream pieces(StringUtil::Split(Next(), "|"));
    try {
        return pieces.GetElements<std::string>(pieces.GetCountOrNone(), &StringArrayStream::GetString);
    } catch (const FormatException&) {
        // The inner exception counts pieces within the cell. Failing again here reports the number
        // of the cell in this line.
        Fail("is no count followed by that many texts");
    }
}

Array<std::string> StringArrayStream::GetSplit(const std::string& separator) {
    return StringUtil::Split(Next(), separator, true);
}

StringArrayStream StringArrayStream::GetStringArrayStream(const std::string& separator) {
    return StringArrayStream(Next(), separator);
}

}  // namespace sorel::game

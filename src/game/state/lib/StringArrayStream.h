#pragma once

#include <cstdint>
#include <string>
#include "core/Array.h"
#include "game/state/lib/Flag.h"

namespace sorel::game {

// Hands out the cells of one line of a table or a map, in order. A cell that is missing or isn't what is asked for is a
// FormatException that tells its number. Numbers may have blanks around them; texts keep theirs.
class StringArrayStream {
public:
    static constexpr const char* DEF_SPLIT = "\t";

    StringArrayStream() = default;
    explicit StringArrayStream(const std::string& text, const std::string& separator = DEF_SPLIT);
    explicit StringArrayStream(Array<std::string> cells) { SetStream(std::move(cells)); }

    void Init(const std::string& text, const std::string& separator = DEF_SPLIT);
    void SetStream(Array<std::string> cells);
    void Close() { SetStream({}); }
    bool IsRead() const { return pos_ < stream_.Length(); }  // a cell is left
    void Show() const;

    int GetInt();
    int8_t GetByte();  // the low 8 bits of any int: 255 is -1
    Flag GetFlag() { return static_cast<Flag>(GetByte()); }
    int16_t GetShort();
    int64_t GetLong();
    float GetFloat();
    std::string GetString();
    int GetCount();  // of things that follow, each in one cell or more

    // A count, then the elements. A negative count gives an empty array; that of an inner row is an error.
    Array<int> GetIntArray();
    Array<int8_t> GetByteArray();
    Array<int16_t> GetShortArray();
    Array<Array<int>> GetDoubleArray();
    Array<Bytes> GetByteDoubleArray();
    Array<Array<int16_t>> GetShortDoubleArray();

    // Each takes one cell apart.
    Array<std::string> GetStringArray();                        // "2|sea|sky"
    Array<std::string> GetSplit(const std::string& separator);  // trimmed, without empty pieces
    StringArrayStream GetStringArrayStream(const std::string& separator = DEF_SPLIT);

private:
    const std::string& Next();
    int64_t GetNumber(int bits);
    int GetCountOrNone();
    int CheckCount(int count) const;
    template <class T, class Read>
    Array<T> GetElements(int count, Read read);
    [[noreturn]] void Fail(const std::string& what) const;

    Array<std::string> stream_;
    int pos_ = 0;
};

}  // namespace sorel::game

#include "base/java/JString.h"

#include <fmt/format.h>
#include <strings.h>

#include <cmath>
#include <memory>

#include "base/util/Charset.h"
#include "base/util/ShiftJisTable.h"
#include "core/Text.h"

namespace sorel::java::lang {
namespace {

constexpr uint8_t BYTE_ORDER_MARK[] = {0xEF, 0xBB, 0xBF};

std::string_view Characters(std::span<const uint8_t> bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

std::span<const uint8_t> WithoutMark(std::span<const uint8_t> bytes) {
    const bool marked =
        bytes.size() > 2 && std::equal(std::begin(BYTE_ORDER_MARK), std::end(BYTE_ORDER_MARK), bytes.begin());
    return marked ? bytes.subspan(3) : bytes;
}

std::span<const uint8_t> Range(const Bytes& bytes, int offset, int length) {
    if (offset < 0 || length < 0 || offset > bytes.Length() - length) ThrowArgumentOutOfRange(offset, bytes.Length());
    return std::span<const uint8_t>(bytes).subspan(static_cast<size_t>(offset), static_cast<size_t>(length));
}

bool IsShiftJis(const std::string& encoding) { return strcasecmp(encoding.c_str(), "Shift_JIS") == 0; }

bool IsLeadByte(uint8_t byte) { return (byte >= 0x81 && byte <= 0x9F) || (byte >= 0xE0 && byte <= 0xEA); }

// The character of every code, made once from the table's rows.
std::unique_ptr<char16_t[]> MakeShiftJisMap() {
    auto map = std::make_unique<char16_t[]>(0x10000);
    for (char16_t code = 1; code < 0x80; code++) map[code] = code;
    for (const ShiftJisRow& row : SHIFT_JIS_ROWS)
        std::copy(row.characters.begin(), row.characters.end(), &map[row.first]);
    return map;
}

template <class T>
std::string NumberText(T value) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    return fmt::format("{}", value);
}

}  // namespace

std::string JString::New(const Bytes& bytes) { return text::MakeValid(Characters(WithoutMark(bytes))); }

std::string JString::New(const Bytes& bytes, int offset, int length) {
    return text::MakeValid(Characters(Range(bytes, offset, length)));
}

std::string JString::New(const Bytes& bytes, const std::string& encoding) {
    if (IsShiftJis(encoding)) return GetSJIS(bytes, 0, bytes.Length());
    return charset::Decode(WithoutMark(bytes), encoding);
}

std::string JString::New(const Bytes& bytes, int offset, int length, const std::string& encoding) {
    if (IsShiftJis(encoding)) return GetSJIS(bytes, offset, length);
    return charset::Decode(Range(bytes, offset, length), encoding);
}

std::string JString::ValueOf(bool value) { return value ? "True" : "False"; }

std::string JString::ValueOf(char32_t character) { return text::Encode({&character, 1}); }

std::string JString::ValueOf(std::u32string_view characters, int offset, int count) {
    const int length = static_cast<int>(characters.size());
    if (count == -1) count = length - offset;
    if (offset < 0 || count < 0 || offset > length - count) ThrowArgumentOutOfRange(offset, length);
    return text::Encode(characters.substr(static_cast<size_t>(offset), static_cast<size_t>(count)));
}

std::string JString::ValueOf(int value) { return std::to_string(value); }
std::string JString::ValueOf(long value) { return std::to_string(value); }
std::string JString::ValueOf(long long value) { return std::to_string(value); }
std::string JString::ValueOf(float value) { return NumberText(value); }
std::string JString::ValueOf(double value) { return NumberText(value); }

std::string JString::GetSJIS(const Bytes& bytes, int offset, int length) {
    const std::span<const uint8_t> range = Range(bytes, offset, length);
    std::string text;
    text.reserve(range.size() * 3 / 2);
    for (size_t i = 0; i < range.size(); i++) {
        uint16_t code = range[i];
        if (IsLeadByte(range[i])) {
            if (++i == range.size()) ThrowArgumentOutOfRange(length, length);
            code = static_cast<uint16_t>(code << 8 | range[i]);
        }
        text::Append(text, GetUnicode(code));
    }
    return text;
}

char32_t JString::GetUnicode(uint16_t sjis) {
    static const std::unique_ptr<char16_t[]> map = MakeShiftJisMap();
    return map[sjis];
}

}  // namespace sorel::java::lang

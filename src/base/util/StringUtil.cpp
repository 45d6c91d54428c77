/*
 * Fills placeholders, splits and joins texts, pads numbers and finds out the character set of raw
 * bytes. The Split overload with five parameters does the work for the others: placeholder
 * arguments, integer lists and the lines of a file all pass through it. It finds separators first
 * and resolves backslashes afterwards, piece by piece. Functions that take a stream or bytes turn
 * them into text before any splitting.
 */
#include "base/util/StringUtil.h"

#include <fmt/format.h>

#include <algorithm>
#include <regex>

#include "base/java/JInteger.h"
#include "base/java/JString.h"
#include "base/runtime/EngineUtil.h"
#include "codec/StreamUtil.h"
#include "core/Guard.h"
#include "core/Ref.h"
#include "core/Text.h"
#include "storage/JarInflater.h"
#include "text/language/Language.h"

namespace sorel::varnu::util {
namespace {

constexpr char ESCAPE = '\\';

bool HasDoubledSan(const std::string& text, const std::regex& doubledSan) {
    return std::regex_search(text, doubledSan);
}

// Whether an odd number of backslashes stands before the separator, going back no further than the piece's start.
bool IsEscaped(const std::string& text, size_t start, size_t separator) {
    // Backslashes pair up from the left, so only an odd run leaves one for the separator. With a
    // comma as separator, one backslash before it escapes it, while two are an escaped backslash
    // and the comma still splits.
    size_t first = separator;
    while (first > start && text[first - 1] == ESCAPE) first--;
    return (separator - first) % 2 == 1;
}

// Most separators are one byte, which is found faster.
size_t Find(const std::string& text, const std::string& sep, size_t position) {
    return sep.size() == 1 ? text.find(sep[0], position) : text.find(sep, position);
}

size_t Count(const std::string& text, const std::string& sep) {
    if (sep.size() == 1) return static_cast<size_t>(std::count(text.begin(), text.end(), sep[0]));
    size_t count = 0;
    // Matches don't overlap, as in Split's own walk, so the result suits the array that Split
    // allocates.
    for (size_t i = text.find(sep); i != std::string::npos; i = text.find(sep, i + sep.size())) count++;
    return count;
}

}  // namespace

std::string StringUtil::Replace(const std::string& value, const std::string& args) {
    if (args.empty()) return value;
    std::string result = value;
    // Empty arguments are kept, since dropping one would shift the numbers of those behind it.
    const Array<std::string> arguments = Split(args, "\t", false, false, false);
    for (int i = 0; i < arguments.Length(); i++) {
        const std::string argument = Language::TranslateText(arguments[i], false);
        std::string filled = Replace(result, fmt::format("<{}>", i), argument);
        if (SanSanRemove) {
            static const std::regex doubledSan("(さん(</co>)?)さん");
            // Only a doubling that the filling itself made is reduced. If the text or the argument
            // already had one, the expression could not tell it from the new one, so everything
            // stays. "<0>さん" filled with "Aさん" gives "Aさんさん" and then "Aさん"; a closing tag between
            // the two is kept.
            if (!HasDoubledSan(result, doubledSan) && !HasDoubledSan(argument, doubledSan))
                filled = std::regex_replace(filled, doubledSan, "$1");
        }
        result = std::move(filled);
    }
    return result;
}

std::string StringUtil::Replace(const std::string& value, const std::string& oldStr, const std::string& newStr) {
    // An empty oldStr counts as not found; searching for it would match at the same position again
    // and again.
    size_t found = oldStr.empty() ? std::string::npos : value.find(oldStr);
    if (found == std::string::npos) return value;
    std::string result;
    result.reserve(value.size() + newStr.size());
    size_t position = 0;
    for (; found != std::string::npos; found = value.find(oldStr, position)) {
        result.append(value, position, found - position).append(newStr);
        // The search goes on in value behind the match, so an oldStr inside newStr is not replaced
        // again.
        position = found + oldStr.size();
    }
    return result.append(value, position);
}

Array<std::string> StringUtil::Split(const std::string& value, const std::string& sep, bool zeroSkip) {
    return Split(value, sep, true, zeroSkip, false);
}

Array<std::string> StringUtil::Split(const std::string& text, const std::string& sep, bool trim, bool excludeZeroLength,
                                     bool escape) {
    if (text.empty()) return {};
    // When the engine check fails, untrimmed lines keep their "\r". The replacement shortens the
    // text, so the recursion comes to an end.
    if (sep == "\n" && text.find("\r\n") != std::string::npos && EngineUtil::CheckEngineVersion("6000.0.0"))
        return Split(Replace(text, "\r\n", "\n"), sep, trim, excludeZeroLength, escape);

    // Room for the largest possible number of pieces, one more than the separators. Escaped
    // separators and dropped empty pieces leave slots over, which Resize cuts off at the end.
    Array<std::string> pieces(sep.empty() ? 1 : static_cast<int>(Count(text, sep)) + 1);
    int count = 0;
    std::string carry;  // the beginning of a piece that goes on behind an escaped separator
    for (size_t position = 0; position != std::string::npos;) {
        const size_t found = sep.empty() ? std::string::npos : Find(text, sep, position);
        const size_t end = std::min(found, text.size());
        // Becomes npos behind the last piece, which ends the loop. A separator at the very end
        // still leads to one more, empty piece.
        const size_t next = found == std::string::npos ? found : found + sep.size();
        if (escape && next != std::string::npos && IsEscaped(text, position, end)) {
            // Leaves out the one backslash that escaped the separator but keeps the separator:
            // "a\,b,c" puts "a," into carry, and the pieces become "a,b" and "c".
            carry.append(text, position, end - 1 - position).append(sep);
            position = next;
            continue;
        }
        std::string_view piece = std::string_view(text).substr(position, end - position);
        if (escape) {
            carry = Escape(carry.append(piece));
            // The view now points into carry, so carry may be cleared only after the piece has
            // been stored.
            piece = carry;
        }
        if (trim) piece = text::Trim(piece);
        if (!piece.empty() || !excludeZeroLength) pieces[count++] = piece;
        carry.clear();
        position = next;
    }
    pieces.Resize(count);
    return pieces;
}

Array<int> StringUtil::SplitIntegers(const std::string& src, const std::string& sep) {
    // Empty pieces are skipped here: "1,,3" gives two numbers, and 3 is at index 1.
    const Array<std::string> pieces = Split(src, sep, true);
    Array<int> numbers(pieces.Length());
    for (int i = 0; i < pieces.Length(); i++) numbers[i] = JInteger::ParseInt(pieces[i]);
    return numbers;
}

std::string StringUtil::Escape(const std::string& text) {
    std::string result;
    result.reserve(text.size());
    for (size_t i = 0; i < text.size(); i++) {
        if (text[i] != ESCAPE) {
            result += text[i];
            continue;
        }
        // A single backslash at the end of the text is dropped.
        if (++i == text.size()) break;
        if (text[i] == 't') result += '\t';
        if (text[i] == 'n') result += '\n';
        if (text[i] == ESCAPE) result += ESCAPE;
        while (i + 1 < text.size() && (text[i + 1] & 0xC0) == 0x80) i++;  // the rest of a longer character
    }
    return result;
}

std::string StringUtil::Join(const std::string& sep, const Array<std::string>& items) {
    std::string builder;
    Join(builder, sep, items);
    return builder;
}

void StringUtil::Join(std::string& builder, const std::string& sep, const Array<std::string>& items) {
    for (const std::string& item : items) {
        // Text already in the builder is followed by a separator too. Empty items at the start
        // leave no trace, but later ones do: "", "a", "" and "b" with a comma give "a,,b".
        if (!builder.empty()) builder += sep;
        builder += item;
    }
}

std::string StringUtil::Format(int64_t value, int width, char32_t fill, bool left) {
    return FormatString(std::to_string(value), width, fill, left);
}

std::string StringUtil::FormatString(int64_t value, int width, char32_t fill, bool left) {
    return FormatString(std::to_string(value), width, fill, left);
}

std::string StringUtil::FormatString(const std::string& value, int width, char32_t fill, bool left) {
    std::string padding;
    while (static_cast<int>(padding.size()) < width - static_cast<int>(value.size())) text::Append(padding, fill);
    return left ? value + padding : padding + value;
}

std::optional<Array<std::string>> StringUtil::LoadStringArray(JarInflater& jar, const std::string& fileName,
                                                              bool zeroSkip) {
    const Ref<InputStream> stream = jar.GetInputStream(fileName);
    if (!stream) return std::nullopt;
    // Set up only after the null check, because it calls through the stream.
    const Guard close([&] { stream->Close(); });
    return LoadStringArray(*stream, zeroSkip);
}

Array<std::string> StringUtil::LoadStringArray(InputStream& stream, bool zeroSkip) {
    return Split(JString::New(StreamUtil::Read(stream)), "\n", false, zeroSkip, false);
}

std::string StringUtil::ToWideString(const std::string& text) {
    std::string wide;
    // The printable ASCII characters except the space have full-width forms at a fixed distance:
    // "A", 0x41, becomes 0xFF21.
    for (const char32_t c : text::Decode(text)) text::Append(wide, c >= 33 && c <= 126 ? c + 0xFEE0 : c);
    return wide;
}

std::string StringUtil::GetCode(const Bytes& bytes) {
    if (text::IsValid({reinterpret_cast<const char*>(bytes.data()), bytes.size()})) return "UTF-8";
    try {
        // The decoded text is discarded; what matters is whether decoding throws.
        JString::GetSJIS(bytes, 0, bytes.Length());
        return "Shift_JIS";
    } catch (const ArgumentOutOfRangeException&) {
        return "UTF-8";  // damaged UTF-8: no Shift_JIS text ends inside a character
    }
}

std::string StringUtil::GetString(std::string bytes) {
    if (text::IsValid(bytes)) {
        // The byte order mark takes three bytes in UTF-8 and is no part of the text.
        if (bytes.starts_with("\uFEFF")) bytes.erase(0, 3);
        return bytes;
    }
    const Bytes encoded(bytes.begin(), bytes.end());
    return JString::New(encoded, GetCode(encoded));
}

}  // namespace sorel::varnu::util

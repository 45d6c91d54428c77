#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "core/Array.h"

namespace sorel::java::io {
class InputStream;
}

namespace sorel::varnu::util {

class JarInflater;

// The framework's tools for texts: placeholders, splitting, padding, the lines of a file, and the character set of
// bytes. Searches compare bytes, without rules of any language.
class StringUtil {
public:
    // While on, a placeholder filled before "さん" with a text that ends in "さん" keeps one of the two.
    inline static bool SanSanRemove = false;

    // "<0>", "<1>" … become the tab-separated arguments, each translated. One that an earlier argument brings in is
    // filled by a later argument.
    static std::string Replace(const std::string& value, const std::string& args);
    static std::string Replace(const std::string& value, const std::string& oldStr, const std::string& newStr);

    // Pieces trimmed of what is up to U+0020; zeroSkip drops the empty ones. An empty text has no pieces.
    static Array<std::string> Split(const std::string& value, const std::string& sep, bool zeroSkip = false);
    // With escape, a separator after a backslash belongs to the piece, and Escape resolves the others.
    static Array<std::string> Split(const std::string& text, const std::string& sep, bool trim, bool excludeZeroLength,
                                    bool escape);
    static Array<int> SplitIntegers(const std::string& src, const std::string& sep);

    // "\t", "\n" and "\\" become what they stand for; any other character after a backslash is dropped with it.
    static std::string Escape(const std::string& text);

    // No separator is written while the result is still empty.
    static std::string Join(const std::string& sep, const Array<std::string>& items);
    static void Join(std::string& builder, const std::string& sep, const Array<std::string>& items);

    // Fills up to a width that counts UTF-8 bytes: on the left, or behind the text when left-aligned.
    static std::string Format(int64_t value, int width, char32_t fill = ' ', bool left = false);
    static std::string FormatString(int64_t value, int width, char32_t fill = ' ', bool left = false);
    static std::string FormatString(const std::string& value, int width, char32_t fill = ' ', bool left = false);

    // The untrimmed lines of a UTF-8 text; zeroSkip drops the empty ones. Null when the archive lacks the entry.
    static std::optional<Array<std::string>> LoadStringArray(JarInflater& jar, const std::string& fileName,
                                                             bool zeroSkip = false);
    static Array<std::string> LoadStringArray(java::io::InputStream& stream, bool zeroSkip = false);

    static std::string ToWideString(const std::string& text);  // "A1 b" becomes "Ａ１ ｂ"

    // "UTF-8" when the bytes are well-formed UTF-8, else "Shift_JIS"; and the text in the set so found.
    static std::string GetCode(const Bytes& bytes);
    static std::string GetString(const Bytes& bytes) { return GetString(std::string(bytes.begin(), bytes.end())); }
    static std::string GetString(std::string bytes);  // as they came, not yet a text
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::StringUtil;
}

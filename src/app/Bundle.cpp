/*
 * Splits a text into tokens and stores them in pairs as key and value. The constructor calls
 * GetBundleString twice for a pair, handing on the index where the last token ended, until -1
 * tells that the text is used up. The values stay strings and are parsed anew at each call of a
 * number getter.
 */
#include "app/Bundle.h"

#include "base/java/JFloat.h"
#include "base/java/JInteger.h"
#include "base/java/JLong.h"
#include "core/Text.h"

namespace sorel::varnu::ui {
namespace {

bool IsSeparator(char32_t c) { return c == U' ' || c == U',' || c == U'=' || c == U'　'; }

// Only a wrong format or an overflow gives the default. Callers fetch the value before the call,
// so the exception for a missing key passes by these handlers.
template <class Parse>
auto ParseOr(const std::string& value, std::invoke_result_t<Parse, std::string> defaultValue, Parse parse) {
    try {
        return parse(value);
    } catch (const FormatException&) {
        return defaultValue;
    } catch (const OverflowException&) {
        return defaultValue;
    }
}

}  // namespace

Bundle::Bundle(const std::string& data) {
    const std::u32string text = text::Decode(data);
    for (int index = 0; index >= 0;) {
        std::string key, value;
        index = GetBundleString(text, index, key);
        if (index < 0) return;
        index = GetBundleString(text, index, value);
        // A value that ends the text is still stored, though index is -1 by now: in "a=1" the key
        // gives 2 and the value -1. A repeated key keeps its last value.
        data_[key] = value;
    }
}

// Skips leading separators, so several in a row count as one and an empty token needs quotes: in
// "a=,b" the value of a is "b".
int Bundle::GetBundleString(std::u32string_view src, int index, std::string& result) {
    result.clear();
    size_t i = static_cast<size_t>(index);
    while (i < src.size() && IsSeparator(src[i])) i++;
    const bool quoted = i < src.size() && src[i] == U'"';
    if (quoted) i++;
    for (; i < src.size(); i++) {
        const char32_t c = src[i];
        if (quoted ? c == U'"' : IsSeparator(c)) {
            // Steps over the closing quote or separator, so that the next call starts behind it.
            i++;
            break;
        }
        // A backslash vanishes only before a quote or another backslash, inside quotes or not.
        // Before other characters it is kept.
        const bool escape = c == U'\\' && i + 1 < src.size() && (src[i + 1] == U'"' || src[i + 1] == U'\\');
        text::Append(result, escape ? src[++i] : c);
    }
    return i < src.size() ? static_cast<int>(i) : -1;
}

std::vector<std::string> Bundle::Keys() const {
    std::vector<std::string> keys;
    for (const auto& [key, value] : data_) keys.push_back(key);
    return keys;
}

const std::string& Bundle::GetString(const std::string& key) const {
    const auto found = data_.find(key);
    if (found == data_.end()) throw ArgumentException("There is no value for \"" + key + "\".");
    return found->second;
}

std::string Bundle::GetString(const std::string& key, const std::string& defaultValue) const {
    return ContainsKey(key) ? GetString(key) : defaultValue;
}

int Bundle::GetInt(const std::string& key) const { return JInteger::ParseInt(GetString(key)); }
long long Bundle::GetLong(const std::string& key) const { return JLong::ParseLong(GetString(key)); }
float Bundle::GetFloat(const std::string& key) const { return JFloat::ParseFloat(GetString(key)); }

int Bundle::GetInt(const std::string& key, int defaultValue) const {
    return ParseOr(GetString(key), defaultValue, [](const std::string& value) { return JInteger::ParseInt(value); });
}
long long Bundle::GetLong(const std::string& key, long long defaultValue) const {
    return ParseOr(GetString(key), defaultValue,
                   [](const std::string& value) -> long long { return JLong::ParseLong(value); });
}
float Bundle::GetFloat(const std::string& key, float defaultValue) const {
    return ParseOr(GetString(key), defaultValue, [](const std::string& value) { return JFloat::ParseFloat(value); });
}

}  // namespace sorel::varnu::ui

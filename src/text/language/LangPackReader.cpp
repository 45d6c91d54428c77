/*
 * Reads language packs, which are lines of a key and a value parted by a comma. ReadLanguagePack
 * runs a PackReader over the whole pack: header lines go into the LanguageData, and texts into the
 * records that the template holds. The reader remembers the current record between lines, because
 * a line with an empty key adds a further text to it. GetLanguagePackInfo is independent of this
 * and collects only header values, for which it needs no template.
 */
#include "text/language/LangPackReader.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>

#include "base/java/JString.h"
#include "base/java/StringEx.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "core/Text.h"
#include "text/language/LangPackTemplate.h"
#include "text/language/Language.h"
#include "text/language/LanguageChoice.h"
#include "text/language/LanguageData.h"
#include "text/language/PackText.h"

namespace sorel::varnu::util {
namespace {

std::string ToCode(std::string value) {
    // Keeps ASCII letters and hyphens only, so stray quotes and blanks around "ja-JP" disappear.
    std::erase_if(value, [](char c) { return !((c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '-'); });
    return value;
}

// Of "ver 2.10 beta" the "2.10".
std::string FindVersion(const std::string& value) {
    constexpr const char* CHARACTERS = "0123456789.";
    const size_t begin = value.find_first_of(CHARACTERS);
    if (begin == std::string::npos) return value;
    // If the number reaches the end of the value, the search gives npos, and the length is still
    // large enough to take the rest.
    return value.substr(begin, value.find_first_not_of(CHARACTERS, begin) - begin);
}

// The template is const here, but its records are shared through references, and reading a pack
// changes their translations.
class PackReader {
public:
    PackReader(LanguageData& language, const LangPackTemplate& records) : language_(language), template_(records) {}

    void Read(const Bytes& source) {
        record_ = nullptr;
        isPack_ = false;
        for (const std::string& line : SplitLines(JString::New(source))) {
            const size_t comma = line.find(',');
            if (comma == std::string::npos) {
                if (!line.empty()) Log::Info("A line of the language pack has no comma: " + line);
                continue;
            }
            // Only the first comma separates; further ones belong to the value.
            ReadLine(Unquote(line.substr(0, comma)), Unquote(line.substr(comma + 1)));
        }
        if (!isPack_) throw FormatException("This is no language pack.");
    }

private:
    void ReadLine(const std::string& key, const std::string& value) {
        if (key.starts_with('@')) return ReadHeader(key, value);
        if (key.starts_with('#') && !Select(key.substr(1))) return;
        isPack_ = isPack_ || key.starts_with('#');
        // A valid number without a record leaves no current record, so its text and the lines that
        // continue it are ignored.
        if (!record_ || !(key.empty() || key.starts_with('#'))) return;
        // A line with a number starts the translation anew, so a repeated number replaces the
        // earlier texts instead of adding to them.
        if (!key.empty()) record_->To->clear();
        record_->To->push_back(WithTags(value));
    }

    void ReadHeader(const std::string& key, const std::string& value) {
        constexpr std::string_view KEYS[] = {"@author", "@title", "@language", "@scale"};
        isPack_ = isPack_ || std::ranges::find(KEYS, key) != std::end(KEYS);  // "@media" stands in web pages
        if (key == "@author") language_.author = value;
        if (key == "@title") language_.title = value;
        if (key == "@language") language_.code = ToCode(value);
        if (key == "@scale") {
            const std::string percent = value.ends_with('%') ? value.substr(0, value.size() - 1) : value;
            // "80%" and "80" both give 80; a value that is neither "auto" nor a number gives 100.
            language_.scale =
                StringEx::EqualsIgnoreCase(percent, "auto") ? SCALE_AUTO : ToNumber(percent).value_or(100);
        }
    }

    // False for what is no number: the record above stays the current one.
    bool Select(const std::string& text) {
        const std::optional<int> number = ToNumber(text);
        if (!number) return false;
        // A number outside the template's range stops the reading with an exception, while a gap
        // within the range is only skipped below.
        if (*number < 0 || *number >= template_.Limit) {
            throw FormatException(
                fmt::format("The language pack translates record {}, but this game has none.", *number));
        }
        const auto record = template_.Records.find(*number);
        record_ = record == template_.Records.end() ? nullptr : record->second;
        return true;
    }

    // The position tags of the source text hold for its translation too.
    std::string WithTags(std::string value) const {
        const std::string& source = record_->From.front();
        const std::string begin(PositionTag(source));
        const std::string end = source.ends_with("</po>") ? "</po>" : "";
        // Each tag is added only if missing, and a begin tag that stands twice is cut to one. The
        // check for an empty begin tag there is essential: every text starts with an empty string,
        // and the loop would never end.
        if (!value.starts_with(begin)) value.insert(0, begin);
        if (!value.ends_with(end)) value += end;
        while (!begin.empty() && value.starts_with(begin + begin)) value.erase(0, begin.size());
        return StringUtil::Replace(value, "\"\"", "\"");
    }

    LanguageData& language_;
    const LangPackTemplate& template_;
    Ref<LangPackRecord> record_;
    bool isPack_ = false;  // a header line or a record was there: a web page in its place has neither
};

// The list of languages allows blanks around the quotes.
std::string UnquoteField(const std::string& text) {
    const std::string trimmed(text::Trim(text));
    const std::string unquoted = Unquote(trimmed);
    // Blanks are removed only together with quotes. A field without quotes comes back unchanged,
    // with its blanks.
    return unquoted.size() < trimmed.size() ? unquoted : text;
}

}  // namespace

void ReadLanguagePack(LanguageData& language, const LangPackTemplate& records, const Bytes& source) {
    PackReader(language, records).Read(source);
}

// Reads no further than the header: packs are large.
Language::LanguagePackInfo Language::GetLanguagePackInfo(const Bytes& pack) {
    LanguagePackInfo info;
    if (pack.empty()) return info;
    std::string_view rest(reinterpret_cast<const char*>(pack.data()), pack.size());
    // With the byte order mark in front, the first key wouldn't start with "@" and the loop would
    // stop at once.
    if (rest.starts_with("\xEF\xBB\xBF")) rest.remove_prefix(3);
    while (!rest.empty()) {
        // The last line may lack a line break and then reaches to the end of the data.
        const size_t end = std::min(rest.find('\n'), rest.size());
        const std::string line = StringUtil::Replace(text::MakeValid(rest.substr(0, end)), "\r", "");
        rest.remove_prefix(std::min(end + 1, rest.size()));
        const size_t comma = line.find(',');
        if (comma == std::string::npos) break;
        const std::string key = StringEx::ToLowerCase(std::string(text::Trim(UnquoteField(line.substr(0, comma)))));
        // The first line that isn't a header line ends the search, so header lines further down
        // aren't seen.
        if (!key.starts_with('@')) break;
        const std::string value = UnquoteField(line.substr(comma + 1));
        if (key == "@title") info.Title = value;
        if (key == "@language") info.Code = ToCode(value);
        if (key == "@scale") info.Scale = value;
        if (key == "@appli") info.Appli = value;
        if (key == "@version") info.Version = FindVersion(value);
    }
    // A title known for the code takes precedence over the one written in the pack, which serves
    // only as a fallback.
    info.Title = GetTitle(info.Code).value_or(info.Title);
    info.Author = PACK_AUTHOR;
    return info;
}

}  // namespace sorel::varnu::util

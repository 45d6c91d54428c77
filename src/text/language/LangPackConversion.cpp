/*
 * Puts a language pack's translations into the bytes of a data file. ConvertDataFile finds the
 * records and separators by the file's base name, walks through the text line by line, and passes
 * each line that has records to ConvertLine. There the line is cut into segments, the recorded
 * ones are exchanged, and the rest is joined again unchanged. Line breaks within a translation
 * become spaces, so the lines keep their numbers.
 */
#include "text/language/LangPackConversion.h"

#include <fmt/format.h>

#include <algorithm>

#include "base/java/StringEx.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "text/language/Language.h"
#include "text/language/LanguageDraft.h"

namespace sorel::varnu::util {
namespace {

// Of "img/Item.txt" the "item".
std::string BaseName(const std::string& file) {
    const size_t begin = file.rfind('/') + 1;  // 0 when there is no folder
    // Folder and case are lost, so files of the same name in different folders share their records
    // and format.
    return StringEx::ToLowerCase(file.substr(begin, file.rfind('.') - begin));
}

// A separator after a backslash belongs to the text around it.
size_t FindSeparator(const std::string& text, const std::string& separator, size_t from) {
    // With a comma as separator, "a\,b,c" is cut at index 4, not 2. A separator right at from
    // always counts, since what precedes it belongs to the segment before.
    size_t at = text.find(separator, from);
    while (at != std::string::npos && at > from && text[at - 1] == '\\') at = text.find(separator, at + 1);
    return at;
}

// Gives one segment more than there are separators, empty ones included: "a,,b" has three.
// Backslashes are kept, so joining restores the line exactly.
LangPackRecord::Texts Cut(const std::string& line, const std::string& separator) {
    LangPackRecord::Texts segments;
    size_t begin = 0;
    for (size_t end = FindSeparator(line, separator, 0); end != std::string::npos;) {
        segments.push_back(line.substr(begin, end - begin));
        begin = end + separator.size();
        end = FindSeparator(line, separator, begin);
    }
    segments.push_back(line.substr(begin));
    return segments;
}

// A separator within a translation would shift everything behind it.
std::string ToSegment(const std::string& translation, const LangPackFormat& format) {
    std::string text = StringUtil::Replace(translation, format.LineCode, " ");
    // Uses the same search as Cut, so a separator behind a backslash may stay in the translation.
    for (size_t at = 0; (at = FindSeparator(text, format.SegCode, at)) != std::string::npos; at++) {
        text.replace(at, format.SegCode.size(), " ");
    }
    return text;
}

std::string ConvertLine(const std::string& line, const std::vector<LanguageData::RecordPosition>& places,
                        const LangPackFormat& format, const std::string& where) {
    LangPackRecord::Texts segments = Cut(line, format.SegCode);
    // This relies on the places being sorted by segment, as a record may have more or fewer texts
    // than it replaces.
    for (auto place = places.rbegin(); place != places.rend(); ++place) {  // what lies before keeps its number
        const LangPackRecord& record = *place->Record;
        // Without a translation the original segments stay.
        if (record.To->empty()) continue;
        const auto begin = static_cast<size_t>(place->Segment);
        const size_t end = begin + record.From.size();
        if (end > segments.size()) {
            Log::Info(
                fmt::format("{}: record {} of the language pack lies behind the end of the line", where, record.Id));
            continue;
        }
        LangPackRecord::Texts texts;
        for (const std::string& text : *record.To) texts.push_back(ToSegment(text, format));
        const auto first = segments.begin() + static_cast<std::ptrdiff_t>(begin);
        // For segments a, b, c, d and a record at 1 with two source texts and the one translation
        // X, b and c are erased and the line becomes a, X, d.
        segments.insert(segments.erase(first, segments.begin() + static_cast<std::ptrdiff_t>(end)), texts.begin(),
                        texts.end());
    }
    std::string result;
    for (const std::string& segment : segments) result += segment + format.SegCode;
    // Drops the separator behind the last segment. Cut returns at least one segment, so there is
    // always one to drop.
    result.resize(result.size() - format.SegCode.size());
    return result;
}

}  // namespace

Bytes ConvertDataFile(const LanguageData& language, const std::string& file, Bytes data) {
    // A "\r" at the end of the name would make the test for ".txt" fail.
    const std::string name = StringUtil::Replace(file, "\r", "");
    if (!language.HasPack() || !language.formats || !name.ends_with(".txt")) return data;
    const std::string base = BaseName(name);
    const auto lines = language.lines->find(base);
    const auto format = language.formats->find(base);
    if (lines == language.lines->end() || format == language.formats->end()) return data;

    const std::string text = StringUtil::GetString(data);
    const std::string& lineCode = format->second.LineCode;
    std::string result;
    int number = 0;
    // Numbers count from 0 here and from 1 in the log. The last line ends where the text does, so
    // a text that ends with a line code has an empty last line, and the result ends with that code
    // as well.
    for (size_t begin = 0;; number++) {
        const size_t end = std::min(text.find(lineCode, begin), text.size());
        const std::string line = text.substr(begin, end - begin);
        const auto places = lines->second.find(number);
        result += places == lines->second.end()
                      ? line
                      : ConvertLine(line, places->second, format->second, fmt::format("{}:{}", name, number + 1));
        if (end == text.size()) break;
        result += lineCode;
        begin = end + lineCode.size();
    }
    return Bytes(result.begin(), result.end());
}

Bytes Language::ConvertLanguagePack(const std::string& file, Bytes data) {
    // Uses the language now installed; code that prepares another one calls ConvertDataFile with
    // it instead.
    return ConvertDataFile(*LanguageDraft::Current(), file, std::move(data));
}

}  // namespace sorel::varnu::util

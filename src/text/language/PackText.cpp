/*
 * Takes the text of language packs apart into lines, cells and numbers, and puts records and file
 * names together for writing.
 */
#include "text/language/PackText.h"

#include <fmt/format.h>

#include "base/java/JInteger.h"
#include "base/util/StringUtil.h"

namespace sorel::varnu::util {

Array<std::string> SplitLines(const std::string& text) {
    return StringUtil::Split(StringUtil::Replace(text, "\r", ""), "\n", false, false, false);
}

Array<std::string> SplitCells(const std::string& text) { return StringUtil::Split(text, "\t", false, false, false); }

std::string Unquote(const std::string& text) {
    // The size check keeps a lone quote from counting as both the opening and the closing one.
    const bool quoted = text.size() >= 2 && text.front() == '"' && text.back() == '"';
    return quoted ? text.substr(1, text.size() - 2) : text;
}

std::string TrimQuotes(std::string text) {
    // For a text of nothing but quotes the search gives npos, which erases everything; below, npos
    // + 1 wraps to 0, which is valid for the empty text.
    text.erase(0, text.find_first_not_of('"'));
    return text.erase(text.find_last_not_of('"') + 1);
}

std::optional<int> ToNumber(const std::string& text) {
    try {
        return JInteger::ParseInt(text);
    } catch (const Exception&) {
        return std::nullopt;
    }
}

std::string WriteRecordLines(int number, const LangPackRecord::Texts& texts) {
    // Number 7 with the texts a and b gives "#00007","a" and, on the next line, ,"b".
    return fmt::format("\"#{:05}\",\"{}\"", number, fmt::join(texts, "\"\n,\""));
}

std::vector<std::pair<std::string, std::string>> ListPackFiles(const Language::NewPack& pack) {
    if (!pack.copyData) return {{pack.file, pack.orgData}};
    const std::string name = pack.file.substr(0, pack.file.rfind('.'));
    return {{name + "(org).csv", pack.orgData}, {name + "(cpy).csv", *pack.copyData}};
}

}  // namespace sorel::varnu::util

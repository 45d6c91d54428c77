/*
 * Answers for a game in its own Japanese: texts, labels and pack data come back as they were
 * passed, and the setters and cache calls change nothing. Get() alone reads a setting,
 * Config::LANGUAGE. LT() does real work and puts arguments into a text; its other two overloads
 * turn theirs into a string first.
 */
#include <algorithm>
#include <unordered_map>

#include "base/Config.h"
#include "base/NotYet.h"
#include "text/language/Language.h"

namespace sorel::varnu::util {

NOT_YET void Language::Init() {}
NOT_YET int Language::Get() { return Config::LANGUAGE == ENGLISH ? ENGLISH : JAPANESE; }
NOT_YET bool Language::JapanesePackage() { return true; }
NOT_YET std::string Language::GetLanguageCode() { return "ja-JP"; }
NOT_YET std::string Language::GetFolder() { return "Japanese.lproj"; }
NOT_YET Array<std::string> Language::GetLanguagePackFolders() { return {}; }
NOT_YET bool Language::UseResourceLanguage() { return true; }
NOT_YET void Language::SetUseResourceLanguage(bool) {}
NOT_YET bool Language::TranslateEnable() { return true; }
NOT_YET void Language::SetTranslateEnable(bool) {}
NOT_YET void Language::RemoveExpiredTranslateCache() {}
NOT_YET Bytes Language::ConvertLanguagePack(const std::string&, Bytes data) { return data; }

NOT_YET std::string Language::TranslateText(const std::string& text, bool) { return text; }
NOT_YET std::optional<std::string> Language::TranslateConsoleText(const std::string&) { return {}; }
NOT_YET bool Language::IsJapaneseStyleTextLayout() { return Japanese(); }
NOT_YET void Language::ClearCache() {}
NOT_YET std::string Language::TranslateSoftLabel(const std::string& label) { return label; }
// Each distinct text stays in a map for the life of the program, so a second call returns the same
// Ref.
NOT_YET Ref<const std::string> Language::Translated(const std::string& text) {
    static std::unordered_map<std::string, Ref<const std::string>> texts;
    Ref<const std::string>& translated = texts[text];
    if (!translated) translated = MakeRef<const std::string>(TranslateText(text, true));
    return translated;
}
NOT_YET bool Language::IsShortWords() { return Japanese(); }
NOT_YET std::string Language::LT(const std::string& text, long long arg) { return LT(text, std::to_string(arg)); }
NOT_YET std::string Language::LT(const std::string& text, const std::exception& arg) { return LT(text, Describe(arg)); }
// Arguments are separated by tabs and go to the marks by number: "<0> of <1>" with "3\t10" becomes
// "3 of 10". An empty argument string leaves the marks in the text.
NOT_YET std::string Language::LT(const std::string& text, const std::string& arg) {
    std::string result = text;
    for (size_t i = 0, begin = 0; begin <= arg.size() && !arg.empty(); i++) {
        const size_t end = std::min(arg.find('\t', begin), arg.size());
        const std::string mark = "<" + std::to_string(i) + ">";
        // The search goes on behind the inserted value, so a value that contains its own mark
        // can't be filled again without end.
        for (size_t at = result.find(mark); at != std::string::npos; at = result.find(mark, at + end - begin)) {
            result.replace(at, mark.size(), arg, begin, end - begin);
        }
        begin = end + 1;
    }
    return result;
}

}  // namespace sorel::varnu::util

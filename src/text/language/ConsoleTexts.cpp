/*
 * Builds the table that exchanges wording about touching for wording about a controller, or gives
 * null when there is neither a console nor an emulated joystick. Three sources write into one
 * table in turn: the built-in pairs, the language's console file, and the lines of the language
 * archive. A later source overrides an earlier one for the same text, so their order matters.
 */
#include "text/language/ConsoleTexts.h"

#include <regex>

#include "base/java/JString.h"
#include "base/runtime/Config.h"
#include "base/util/StringUtil.h"
#include "core/Text.h"
#include "storage/JarInflater.h"
#include "storage/Storage.h"
#include "text/language/BuiltInTexts.h"
#include "text/language/Language.h"
#include "text/language/LanguageChoice.h"
#include "text/language/PackText.h"

namespace sorel::varnu::util {
namespace {

constexpr BuiltInText BUILTIN_CONSOLE_TABLE[] = {
    {"ここをタッチ", "<btn=0>を押してね"},
    {"Touch here", "Press <btn=0>"},
    {"あなたのIDはこちら(ﾀｯﾁしてね)", "あなたのIDはこちら"},
    {"Your ID (touch to share)", "Your ID"},
    {"画面をスクロールしながら建てる場所を選びます。建物をタッチしながら動かせば細かい調整もできます。",
     "スティックで建てる場所を選びます。"},
    {"Scroll to choose where to build. Touch and drag the building to fine-tune its position.",
     "Use the stick to choose where to build."},
};

// A line with a text, then one with its wording for a controller.
void ReadConsoleFile(TextTable& table, const std::string& code) {
    const std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, false, "console_" + code + ".txt");
    if (!data) return;
    std::optional<std::string> source;
    // An unset source means that the next line is a text, a set one that it is the wording. Blank
    // lines and comments between the two don't break the pair, and a last text without wording is
    // dropped.
    for (const std::string& untrimmed : SplitLines(StringUtil::GetString(*data))) {
        std::string_view line = text::Trim(untrimmed);
        if (line.empty() || line.starts_with("//")) continue;
        line.remove_prefix(PositionTag(line).size());
        if (source) table[*source] = line;
        source = source ? std::nullopt : std::optional(std::string(line));
    }
}

std::string ToBareText(const std::string& field) {
    static const std::regex POSITION_TAG("<po=[a-z]+>|</po>");
    // The quotes go first, while they are still at the ends of the trimmed field; then the
    // position tags within.
    return std::regex_replace(TrimQuotes(std::string(text::Trim(field))), POSITION_TAG, "");
}

// en: "Tap here" => "Press here"
void ReadArchiveTexts(TextTable& table, const std::string& code) {
    const Ref<JarInflater> archive = OpenLanguageArchive();
    const std::optional<Bytes> data = archive ? archive->GetData("cstext.txt") : std::nullopt;
    if (!data) return;
    for (const std::string& line : SplitLines(JString::New(*data))) {
        // Without a colon, npos + 1 is 0 and the whole line is kept.
        const std::string pair = line.substr(line.find(':') + 1);
        // The last arrow divides the pair, so the text on the left may contain "=>" itself, but
        // the wording may not.
        const size_t arrow = pair.rfind("=>");
        if (!line.starts_with(code) || arrow == std::string::npos) continue;
        const std::string wording = ToBareText(pair.substr(arrow + 2));
        // An empty wording leaves what the earlier sources gave.
        if (!wording.empty()) table[ToBareText(pair.substr(0, arrow))] = wording;
    }
}

}  // namespace

Ref<const TextTable> MakeConsoleTextTable(const std::string& fileCode, const std::string& textCode) {
    if (!Config::IsConsole() && !Language::IsJoystickEmulation()) return nullptr;
    const auto table = MakeRef<TextTable>();
    for (const auto& [handheld, console] : BUILTIN_CONSOLE_TABLE) (*table)[handheld] = console;
    ReadConsoleFile(*table, fileCode);
    ReadArchiveTexts(*table, textCode);
    return table;
}

}  // namespace sorel::varnu::util

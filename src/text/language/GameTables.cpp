/*
 * Fills a language's texts and soft-key labels, either from the packaged archive or from rows that
 * the game passes in. The public setters work on a LanguageDraft, and their change takes effect
 * with Install. If the game has registered a method of its own, LoadTranslateTable runs that and
 * doesn't read the archive. While reading, each file goes through the language's pack, and the
 * rows whose translation it changed are remembered in defines.
 */
#include "text/language/GameTables.h"

#include <fmt/format.h>

#include "base/java/JString.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "storage/JarInflater.h"
#include "storage/Storage.h"
#include "text/language/LangPackConversion.h"
#include "text/language/Language.h"
#include "text/language/LanguageDraft.h"
#include "text/language/PackText.h"

namespace sorel::varnu::util {
namespace {

constexpr const char* ARCHIVE = "xls.dat";

// Empty until RegistTranslateTable sets it; passing an empty function goes back to the archive.
std::function<void()> translateTableMethod;

Array<std::string> Lines(const Bytes& data) { return StringUtil::Split(JString::New(data), "\n", false, false, false); }

std::vector<TextRow> ToRows(const Language::TextRows& table) {
    std::vector<TextRow> rows;
    for (const Array<std::string>& cells : table) {
        // Shorter rows are dropped without a message, and cells behind the second are ignored.
        if (cells.Length() >= 2) rows.push_back({cells[0], cells[1]});
    }
    return rows;
}

Ref<const TextTable> MakeTexts(const std::vector<TextRow>& rows, const LanguageData& language) {
    return MakeRef<TextTable>(MakeTextTable(rows, !language.Japanese()));
}

Ref<const TextTable> MakeLabels(const std::vector<TextRow>& rows) {
    const auto labels = MakeRef<TextTable>();
    // Applied to both sides, so "\100" is stored as "¥100" and has to be looked up in that form.
    // The first of equal labels wins.
    const auto withYen = [](const std::string& text) { return StringUtil::Replace(text, "\\", "¥"); };
    for (const auto& [label, translation] : rows) labels->try_emplace(withYen(label), withYen(translation));
    return labels;
}

// The rows of a table. What the pack translates is noted in defines.
std::optional<std::vector<TextRow>> ReadRows(const JarInflater& archive, const std::string& name, bool breaks,
                                             const LanguageData& language, std::unordered_set<std::string>& defines) {
    const std::optional<Bytes> data = archive.GetData(name);
    if (!data) return std::nullopt;
    // Kept next to the converted lines to see which ones the pack changed. They are compared by
    // index, so the conversion must not change the number of lines.
    const Array<std::string> originals = Lines(*data);
    const Array<std::string> lines = language.HasPack() ? Lines(ConvertDataFile(language, name, *data)) : originals;
    std::vector<TextRow> rows;
    for (int i = 0; i < lines.Length(); i++) {
        if (lines[i].empty()) continue;
        // The two characters "\n" become a real line break only after the file was cut into lines;
        // earlier they would tear the row apart.
        const Array<std::string> cells = SplitCells(breaks ? StringUtil::Replace(lines[i], "\\n", "\n") : lines[i]);
        if (cells.Length() < 2) {
            // Empty lines are counted too, so the number is that of the line in the file.
            Log::Info(fmt::format("{}/{}:{}: a row without a tab", ARCHIVE, name, i + 1));
            continue;
        }
        rows.push_back({cells[0], cells[1]});
        // Only a change in the second cell counts. Comparing whole lines first saves splitting the
        // untouched ones. The key noted is the first cell as the pack leaves it.
        if (lines[i] != originals[i] && SplitCells(lines[i])[1] != SplitCells(originals[i])[1])
            defines.insert(cells[0]);
    }
    return rows;
}

}  // namespace

bool ReadGameTables(LanguageData& language) {
    const std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, false, ARCHIVE);
    if (!data) return false;
    JarInflater archive(*data);
    archive.SetUseLanguagePack(false);
    // One new set for both tables. It replaces the old one even when the archive has neither
    // table.
    const auto defines = MakeRef<std::unordered_set<std::string>>();
    if (const auto rows = ReadRows(archive, "softkey.txt", false, language, *defines)) {
        language.softlabelTable = MakeLabels(*rows);
    }
    if (const auto rows = ReadRows(archive, "text.txt", true, language, *defines)) {
        language.textTable = MakeTexts(*rows, language);
    }
    language.defines = defines;
    return true;
}

void RunTranslateTableMethod() {
    if (translateTableMethod) translateTableMethod();
}

void Language::SetTextTable(const TextRows& rows) {
    LanguageDraft draft;
    // The draft tells whether the language is Japanese, on which the making of the table depends.
    draft->textTable = MakeTexts(ToRows(rows), *draft);
    draft.Install();
}

void Language::SetSoftLabelTable(const TextRows& rows) {
    LanguageDraft draft;
    draft->softlabelTable = MakeLabels(ToRows(rows));
    draft.Install();
}

void Language::ClearTextTable() {
    LanguageDraft draft;
    draft->textTable = nullptr;
    draft.Install();
}

void Language::ClearSoftLabelTable() {
    LanguageDraft draft;
    draft->softlabelTable = nullptr;
    draft.Install();
}

void Language::RegistTranslateTable(std::function<void()> method) { translateTableMethod = std::move(method); }

void Language::LoadTranslateTable() {
    // Outside the try block, so what the game's method throws reaches the caller.
    if (translateTableMethod) return translateTableMethod();
    try {
        LanguageDraft draft;
        // Installed only after all was read. An exception skips this, and the language in use
        // stays as it is.
        if (ReadGameTables(*draft)) draft.Install();
    } catch (const std::exception& e) {
        Log::Info(ARCHIVE, e);
    }
}

}  // namespace sorel::varnu::util

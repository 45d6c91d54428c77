// A developer's aid: shows a game that was saved or recorded in one language in another.
#include "text/language/ForceTranslation.h"

#include <algorithm>
#include <regex>
#include <unordered_set>

#include "base/java/JString.h"
#include "base/util/StringUtil.h"
#include "core/Swallow.h"
#include "core/Text.h"
#include "storage/JarInflater.h"
#include "storage/Storage.h"
#include "text/language/LangPackConversion.h"
#include "text/language/Language.h"
#include "text/language/LanguageDraft.h"
#include "text/language/PackText.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::util {

// Patterns are wide, so that they count characters and not bytes.
struct ForceRules {
    // In the order of the file, which counts: each row works on what the rows before it have made
    // of the text.
    std::vector<std::pair<std::wregex, std::string>> rows;
};

namespace {

constexpr int LONGEST_CELL = 127;

// One element for each code point. ApplyForceRules goes back the same way.
std::wstring Widen(const std::string& text) {
    const std::u32string characters = text::Decode(text);
    return {characters.begin(), characters.end()};
}

// Latin here means up to U+00FF, so "é" passes and "ō" doesn't. An empty text passes too.
bool IsLatin(const std::string& text) {
    return std::ranges::all_of(text::Decode(text), [](char32_t c) { return c <= 0xFF; });
}

// The Japanese names of the game's tables, each with what stands in its place in the language.
TextTable PairTableCells(const LanguageData& language) {
    TextTable pairs;
    const std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, false, "xls.dat");
    if (!data) return pairs;
    JarInflater archive(*data);
    // ConvertDataFile below applies the pack of the given language, which may not be the installed
    // one yet, so the archive must not apply a pack itself.
    archive.SetUseLanguagePack(false);
    const Array<std::string> entries = archive.GetFiles();
    const auto has = [&](const std::string& entry) { return std::ranges::find(entries, entry) != entries.end(); };
    std::unordered_set<std::string> seen;
    for (const std::string& entry : entries) {
        const std::string name = entry.substr(entry.rfind('/') + 1);
        const std::string japanese = "japanese.lproj/" + name, english = "english.lproj/" + name;
        // Takes each file name once, though it occurs in both folders, and only if both have it.
        // An entry without a folder equals its own name and is skipped.
        if (name == entry || !seen.insert(name).second || !has(japanese) || !has(english)) continue;
        const Array<std::string> from = SplitCells(JString::New(*archive.GetData(japanese)));
        const Array<std::string> to =
            SplitCells(JString::New(ConvertDataFile(language, name, *archive.GetData(english))));
        // Cells are matched by their place alone, so both files must have the same layout. Surplus
        // cells of the longer one are ignored.
        for (int i = 0; i < std::min(from.Length(), to.Length()); i++) {
            const bool isName = text::Length(from[i]) <= LONGEST_CELL && from[i].find('\n') == std::string::npos;
            // Long cells and cells with line breaks don't count as names. If a name occurs again,
            // the later cell wins.
            if (isName && from[i] != to[i] && !IsLatin(from[i])) pairs[from[i]] = to[i];
        }
    }
    return pairs;
}

// The first field is the pattern and the last the replacement; fields between them are ignored.
// For Japanese only the patterns in Latin letters are kept.
Ref<const ForceRules> ReadRules(const Bytes& file, bool japanese) {
    const auto rules = MakeRef<ForceRules>();
    for (const std::string& line : SplitLines(JString::New(file))) {
        const Array<std::string> fields = SplitCells(line);
        if (line.starts_with("//") || fields.Length() < 2) continue;
        const std::string pattern(text::Trim(fields[0]));
        if (pattern.empty() || (japanese && !IsLatin(pattern))) continue;
        try {
            rules->rows.emplace_back(std::wregex(Widen(pattern)), text::Trim(fields[fields.Length() - 1]));
        } catch (const std::regex_error& e) {
            // A pattern that isn't valid costs only its own row.
            Swallow(e, "force_translation.txt: " + pattern);
        }
    }
    return rules;
}

}  // namespace

void Language::StartForceTranslation() {
    LanguageDraft draft;
    if (!draft->Japanese()) {
        // Works on a copy, as the installed language may share the table. The merge adds only
        // missing keys, so the game's own translations win over the paired cells.
        const auto table = draft->textTable ? MakeRef<TextTable>(*draft->textTable) : MakeRef<TextTable>();
        table->merge(PairTableCells(*draft));
        draft->textTable = table;
    }
    if (const std::optional<Bytes> file = Storage::Read(Storage::MEDIA_RESOURCE, false, "force_translation.txt")) {
        // Without the file, the rules that the draft already has stay.
        draft->forceTranslateTable = ReadRules(*file, draft->Japanese());
    }
    draft->forceTranslateEnable = true;
    draft.Install();
    // Has to follow the install, so that layouts made from the old texts aren't used again.
    ui::TextLayout::ClearCache();
}

std::string ApplyForceRules(const ForceRules& rules, const std::string& text,
                            const std::function<std::string(const std::string&)>& translate) {
    std::wstring result = Widen(text);
    for (const auto& [pattern, replacement] : rules.rows) {
        // The search comes first so that translate runs only for rules that match. The replacement
        // is translated before it is filled in, so a "$1" that survives the translation stands for
        // the pattern's first group.
        if (!std::regex_search(result, pattern)) continue;
        result = std::regex_replace(result, pattern, Widen(translate(replacement)));
    }
    return text::Encode(std::u32string(result.begin(), result.end()));
}

}  // namespace sorel::varnu::util

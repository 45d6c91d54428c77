/*
 * Fills a language's data with the texts of a pack, or with the built-in Japanese or English.
 * LoadLanguagePack() first resets what belongs to the language before, then reads the pack into
 * records and derives the folders, the index of lines and the framework's texts. The game tables
 * are read with or without a pack. The font scale comes last and is measured on the records
 * themselves.
 */
#include "text/language/LanguagePack.h"

#include <algorithm>

#include "base/java/StringEx.h"
#include "base/util/StringUtil.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "text/font/Font.h"
#include "text/language/FrameworkTexts.h"
#include "text/language/GameTables.h"
#include "text/language/LangPackFormula.h"
#include "text/language/LangPackReader.h"
#include "text/language/LangPackTemplate.h"
#include "text/language/Language.h"
#include "text/language/LanguageChoice.h"
#include "text/language/LanguageData.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::util {
namespace {

constexpr const char* TEXT_FILE = "text";
constexpr int LARGEST_SCALE = 1000;  // labels shrink to fit one size at a time, which from millions takes for ever

// Writes a code of two parts in the usual case, ZH-hk as zh-HK, and lists its folders from the
// most specific on: zh-HK, zh-TW, zh. A code with another number of parts keeps its spelling.
void FinishCode(LanguageData& language) {
    const Array<std::string> parts = StringUtil::Split(language.code, "-");
    if (parts.Length() == 2) {
        language.code = StringEx::ToLowerCase(parts[0]) + "-" + StringEx::ToUpperCase(parts[1]);
    }
    if (language.title.empty()) language.title = language.code;
    if (language.code.empty()) return;

    std::vector<std::string> folders = {language.code};
    if (language.code == "zh-SG") folders.emplace_back("zh-CN");
    if (language.code == "zh-HK" || language.code == "zh-MO") folders.emplace_back("zh-TW");
    if (parts.Length() >= 2) folders.push_back(language.code.substr(0, language.code.find('-')));
    language.folders = Array<std::string>(folders.begin(), folders.end());
}

// Turns the records of each file into places by line. A file without translated places gets no
// entry, but the index is set even when it is empty, since HasPack() goes by it.
void MakeLines(LanguageData& language, const LangPackTemplate& records) {
    const auto index = MakeRef<std::unordered_map<std::string, LanguageData::Lines>>();
    for (const auto& [file, list] : records.Files) {
        LanguageData::Lines lines;
        for (const Ref<LangPackRecord>& record : list) {
            if (record->To->empty()) continue;
            for (const auto& [line, segment] : record->Positions) lines[line].push_back({segment, record});
        }
        for (auto& [line, places] : lines) {
            // Stable, so places with the same segment keep the order of the records.
            std::stable_sort(places.begin(), places.end(),
                             [](const auto& a, const auto& b) { return a.Segment < b.Segment; });
        }
        if (!lines.empty()) index->emplace(file, std::move(lines));
    }
    language.lines = index;
}

// How wide the pack's texts may be drawn to be as long as the English ones, in percent.
int MeasureScale(const LangPackTemplate& records) {
    const auto texts = records.Files.find(TEXT_FILE);
    if (texts == records.Files.end()) return 100;
    std::vector<Ref<LangPackRecord>> candidates;
    for (const Ref<LangPackRecord>& record : texts->second) {
        if (record->From.size() > 1 || record->To->size() != 1) continue;
        const int length = text::Length(record->From.front());
        if (length >= 50 && length < 200) candidates.push_back(record);
    }

    // At the scale of the language before, widths would come out a little different.
    const Guard restore([before = ui::Font::GetScale()] { ui::Font::SetScale(before); });
    ui::Font::SetScale(100);
    const ui::Font font;
    const auto width = [&](const std::string& text) { return font.StringWidth(ui::TextLayout::RemoveTag(text)); };
    // Spreads the samples over the whole list and keeps them below 40: 39 candidates are all
    // measured, while 40 give a step of 2 and so 20 samples.
    const size_t step = std::max<size_t>(candidates.size() / 20, 1);
    int sum = 0, count = 0;
    for (size_t i = 0; i < candidates.size(); i += step) {
        sum += Div(width(candidates[i]->From.front()) * 100, width(candidates[i]->To->front()));
        count++;
    }
    const int scale = count == 0 ? 100 : sum / count;
    // An average of 90 stays as it is, 96 or more counts as 100, and 60 is raised to 75.
    return scale >= 96 ? 100 : std::max(scale, 75);
}

// A scale outside 1 to 1000 becomes 100. Thai is then drawn 15 percent smaller, so 100 gives 85;
// this comes after the lower limit of MeasureScale() and may go below it.
int FinishScale(const LanguageData& language, const LangPackTemplate& records) {
    int scale = language.scale == SCALE_AUTO ? MeasureScale(records) : language.scale;
    if (scale <= 0 || scale > LARGEST_SCALE) scale = 100;
    const bool thai = StringEx::ToLowerCase(language.code).starts_with("th");
    return thai ? ToInt(static_cast<float>(scale) * 0.85F) : scale;
}

LangPackTemplate ReadPack(LanguageData& language, const Bytes& data, const std::optional<Bytes>& partialData) {
    LangPackTemplate records = LangPackTemplate::Load("en");
    if (partialData) ReadLanguagePack(language, records, *partialData);
    ReadLanguagePack(language, records, data);
    // Both files fill the same records, so formulas wait until the two are read.
    ResolveFormulas(records.Records);
    return records;
}

}  // namespace

void LoadLanguagePack(LanguageData& language, const std::optional<Bytes>& data,
                      const std::optional<Bytes>& partialData) {
    const bool japanese = data ? language.file == Language::VARNU_JAPANESE : language.Japanese();
    language.author = PACK_AUTHOR;
    language.code = japanese ? "ja-JP" : "en-US";
    language.title = japanese ? "日本語" : "English";
    language.scale = -1;
    language.folders = {};
    language.lines = nullptr;
    language.builtInTextTable = language.builtInSoftlabelTable = nullptr;

    LangPackTemplate records;
    if (data) {
        records = ReadPack(language, *data, partialData);
        FinishCode(language);
        MakeLines(language, records);
        TranslateFramework(language, records);
    }
    // ReadGameTables() stands first in the condition so that it runs without a pack too; its
    // failure is an error only for a pack.
    if (!ReadGameTables(language) && data) throw IOException("Language packs need the packaged file \"xls.dat\".");
    MakeBuiltInMultiLangTable(language);
    if (data) language.scale = FinishScale(language, records);
}

}  // namespace sorel::varnu::util

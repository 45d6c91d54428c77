/*
 * Gathers three texts for the language packs: Japanese records, English records and a format line
 * for each file. The constructor puts in the framework's texts and two translation files first,
 * later calls of Add append further files, and WriteTo stores the result. They share one running
 * number, so the order of the calls decides which numbers a file gets.
 */
#include "packer/tables/Templates.h"

#include <fmt/format.h>

#include <algorithm>
#include <sstream>

#include "text/language/BuiltInTexts.h"
#include "text/language/FrameworkTexts.h"

namespace sorel::packer {

namespace {

constexpr int BLOCK = 2000;

// Add and AddRecord end each line with a break, of which the last is dropped. An empty text has
// none to drop.
Bytes WithoutLastBreak(const std::string& text) { return Bytes(text.begin(), text.end() - (text.empty() ? 0 : 1)); }

}  // namespace

Templates::Templates(const FileMap& translations) {
    AddFramework();
    AddTranslations("softkey", translations);
    AddTranslations("text", translations);
    // With up to 1999 records each, the blocks so far start at 0, 2000 and 4000, so next_ goes
    // from 6000 to 10000. If it is past that already, it stays.
    next_ = std::max(next_, 5 * BLOCK);  // the code's texts grow most
}

void Templates::Add(const std::string& file, const std::vector<StoredTable::Place>& texts) {
    constexpr int LINE_FEED = '\n', TAB = '\t';
    formats_ += fmt::format("{},{},{}\n", file, LINE_FEED, TAB);
    for (const auto& [line, cell, wording] : texts) AddRecord(file, fmt::format("{}-{}", line, cell), wording);
    BeginBlock();
}

void Templates::WriteTo(FileMap& package) const {
    package["Data/language_pack_template_ja.txt"] = WithoutLastBreak(templates_.japanese);
    package["Data/language_pack_template_en.txt"] = WithoutLastBreak(templates_.english);
    package["Data/language_pack_format.txt"] = WithoutLastBreak(formats_);
}

void Templates::AddTranslations(const std::string& file, const FileMap& translations) {
    std::vector<StoredTable::Place> texts;
    if (const auto table = translations.find("English.lproj/" + file + ".txt"); table != translations.end()) {
        std::istringstream lines(std::string(table->second.begin(), table->second.end()));
        int number = 0;
        // Lines without a tab make no record but still count, so a place remains the line's index
        // from 0.
        for (std::string line; std::getline(lines, line); number++) {
            const size_t tab = line.find('\t');
            if (tab == std::string::npos) continue;
            const std::string english = line.substr(tab + 1, line.find('\t', tab + 1) - tab - 1);
            texts.push_back({number, 1, {line.substr(0, tab), english}});
        }
    }
    Add(file, texts);
}

// One record for each Japanese text. It has as many places as rows have that text.
void Templates::AddFramework() {
    using namespace varnu::util;
    std::vector<std::pair<Wording, std::string>> records;
    for (const auto& table : {BUILTIN_TRANSLATE_TABLE, BUILTIN_SOFTLABEL_TABLE}) {
        for (const auto& [japanese, english] : table) {
            const Wording wording = {WithMarkedBreaks(japanese), WithMarkedBreaks(english)};
            const auto known =
                std::ranges::find(records, wording.japanese, [](auto& record) { return record.first.japanese; });
            if (known == records.end()) {
                records.emplace_back(wording, "0-0");
            } else {
                // Each place holds one dash, so their count is the next index: "0-0" becomes
                // "0-0&1-0", then "0-0&1-0&2-0". The English of the first row stays.
                known->second += fmt::format("&{}-0", std::ranges::count(known->second, '-'));
            }
        }
    }
    for (const auto& [wording, places] : records) AddRecord("lib.language", places, wording);
    BeginBlock();
}

// Moves on even from an empty block, 2000 to 4000, so a translation file that is absent doesn't
// shift the numbers after it.
void Templates::BeginBlock() { next_ = (next_ / BLOCK + 1) * BLOCK; }

void Templates::AddRecord(const std::string& file, const std::string& places, const Wording& wording) {
    const std::string head = fmt::format("{},{},{},", next_++, file, places);
    templates_.japanese += head + wording.japanese + "\n";
    templates_.english += head + wording.english + "\n";
}

}  // namespace sorel::packer

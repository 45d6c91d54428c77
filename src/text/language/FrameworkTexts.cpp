/*
 * Supplies the framework's own texts for a language: English from the built-in tables, a loaded
 * pack's wording in its place, and further languages from the multi-language table and the
 * packaged CSV files. TranslateFramework sends each built-in row through PackTexts, which hands
 * out the pack's records and uses them up. MakeBuiltInMultiLangTable picks a column by the
 * language's code, then lets the CSV texts override it. The English tables are built on first use
 * and kept.
 */
#include "text/language/FrameworkTexts.h"

#include <algorithm>
#include <map>
#include <optional>

#include "base/java/JInteger.h"
#include "base/java/StringEx.h"
#include "base/util/StringUtil.h"
#include "core/Swallow.h"
#include "storage/JarInflater.h"
#include "text/language/BuiltInTexts.h"
#include "text/language/ConsoleTexts.h"
#include "text/language/LangPackTemplate.h"
#include "text/language/LanguageData.h"
#include "text/language/PackText.h"

namespace sorel::varnu::util {
namespace {

// Finds the pack's text for a row. Each place of a record serves one row.
class PackTexts {
public:
    // A record may be taken as often as it has positions. The Japanese template supplies the
    // record numbers for each Japanese text, in its own order; if it lacks the framework's file,
    // operator[] gives an empty list and only the English texts can match.
    explicit PackTexts(const std::vector<Ref<LangPackRecord>>& records) {
        for (const Ref<LangPackRecord>& record : records) open_.push_back({record, record->Positions.size()});
        LangPackTemplate japanese = LangPackTemplate::Load("ja");
        for (const Ref<LangPackRecord>& record : japanese.Files[LangPackTemplate::FRAMEWORK_FILE]) {
            numbers_[record->From.front()].push_back(record->Id);
        }
    }

    // Each call uses up one place of a record, so rows must be asked for in a fixed order, once
    // each. A row without a record, or whose record has no translation, gets its English text.
    std::string Take(const BuiltInText& row) {
        const std::string english = WithMarkedBreaks(row[1]);
        const auto entry = Find(WithMarkedBreaks(row[0]), english);
        if (entry == open_.end()) return english;
        const std::string text = entry->record->To->empty() ? english : entry->record->To->front();
        // With 3 places the record goes at its third use; with 0 or 1 at its first. The text is
        // copied before, since erasing invalidates the entry.
        if (entry->uses-- <= 1) open_.erase(entry);
        return text;
    }

private:
    struct Entry {
        Ref<LangPackRecord> record;
        size_t uses;
    };
    using Entries = std::vector<Entry>;

    Entries::iterator Find(const std::string& japanese, const std::string& english) {
        const auto numbers = numbers_.find(japanese);
        auto found = open_.end();
        // A Japanese text that the template doesn't know is looked for by its English. The last
        // translated record with it wins.
        if (numbers == numbers_.end()) {
            for (auto entry = open_.begin(); entry != open_.end(); ++entry) {
                if (entry->record->From.front() == english && !entry->record->To->empty()) found = entry;
            }
            return found;
        }
        // Follows the numbers until one is used up and takes the record before that gap. With 4
        // and 9 both open it is 9, and 4 once 9 is gone.
        for (const int number : numbers->second) {
            const auto next =
                std::find_if(open_.begin(), open_.end(), [=](const Entry& e) { return e.record->Id == number; });
            if (next == open_.end()) break;
            found = next;
        }
        return found;
    }

    Entries open_;
    std::map<std::string, std::vector<int>> numbers_;  // of records, by their Japanese text
};

TextTable MakeLabelTable(const std::vector<TextRow>& rows) {
    TextTable labels;
    // The first of several rows with the same source wins.
    for (const auto& [source, text] : rows) labels.try_emplace(source, text);
    return labels;
}

// A text of each line by its number: "12","text".
std::map<int, std::string> ReadLines(JarInflater& archive, const std::string& entry) {
    std::map<int, std::string> texts;
    // An entry that can't be loaded makes value() throw, so callers check that it exists or catch
    // the exception.
    const Array<std::string> lines = StringUtil::LoadStringArray(archive, entry, true).value();
    for (const std::string& line : lines) {
        // Only the first comma divides, so the text may hold more: 12,"a, b" gives "a, b" for 12.
        // If a number occurs twice, the later line wins.
        const size_t comma = line.find(',');
        if (comma == std::string::npos) throw FormatException("A line of " + entry + " has no comma: " + line);
        texts[JInteger::ParseInt(TrimQuotes(line.substr(0, comma)))] = TrimQuotes(line.substr(comma + 1));
    }
    return texts;
}

// The column of the table, 0 for Japanese.
size_t ColumnOf(const std::string& code, bool japanese) {
    // The narrower Chinese codes must come before the plain "zh", which takes the rest, such as
    // "zh-tw". A code without a column, such as "fr", gets English, or Japanese if the language
    // counts as that.
    if (code.starts_with("ja")) return 0;
    if (code == "en" || code == "en-us") return 1;
    if (code.starts_with("zh-cn") || code.starts_with("zh-sg")) return 2;
    if (code.starts_with("zh")) return 3;
    if (code.starts_with("ko")) return 4;
    if (code.starts_with("th")) return 5;
    return japanese ? 0 : 1;
}

// By column: the language in the name of its console file, and in the lines of the archive's console texts.
constexpr std::pair<const char*, const char*> CONSOLE_CODES[] = {{"ja", "ja"}, {"en", "en"}, {"zh-cn", "sc"},
                                                                 {"zh", "tc"}, {"ko", "ko"}, {"th", "th"}};

}  // namespace

TextTable GetBuiltInLanguagePack(const std::string& code, bool jp) {
    const std::string lower = StringEx::ToLowerCase(code);
    JarInflater archive(JarInflater::FRAMEWORK, "langpack");
    TextTable result;
    // The full code is tried before its first part, and only the first file found is used: "pt-br"
    // looks for "pt-br.csv", then "pt.csv". When neither exists the result is empty.
    for (const std::string& name : {lower == "zh" ? "zh-tw" : lower, lower.substr(0, lower.find('-'))}) {
        if (!archive.Exist(name + ".csv")) continue;
        const std::map<int, std::string> sources = ReadLines(archive, jp ? "ja.csv" : "en.csv");
        for (const auto& [number, text] : ReadLines(archive, name + ".csv")) {
            // The two files are joined by line number. A translation whose number has no source is
            // dropped.
            const auto source = sources.find(number);
            if (source != sources.end()) result[source->second] = text;
        }
        break;
    }
    return result;
}

std::string WithMarkedBreaks(const std::string& text) {
    // "\r\n" goes first; otherwise its "\r" would be left in front of the mark.
    return StringUtil::Replace(StringUtil::Replace(text, "\r\n", "<br>"), "\n", "<br>");
}

const TextTable& EnglishTexts() {
    static const TextTable table = [] {
        std::vector<TextRow> rows;
        for (const auto& [source, text] : BUILTIN_TRANSLATE_TABLE) {
            rows.push_back({WithMarkedBreaks(source), WithMarkedBreaks(text)});
        }
        return MakeTextTable(rows, true);
    }();
    return table;
}

const TextTable& EnglishSoftLabels() {
    static const TextTable table = [] {
        std::vector<TextRow> rows;
        for (const auto& [source, text] : BUILTIN_SOFTLABEL_TABLE) rows.push_back({source, text});
        return MakeLabelTable(rows);
    }();
    return table;
}

void TranslateFramework(LanguageData& language, const LangPackTemplate& records) {
    const auto own = records.Files.find(LangPackTemplate::FRAMEWORK_FILE);
    if (own == records.Files.end()) return;
    // Both loops below draw on the same records, so the texts must come before the labels: a place
    // used up by one is gone for the other.
    PackTexts texts(own->second);
    std::vector<TextRow> rows, labels;
    for (const BuiltInText& row : BUILTIN_TRANSLATE_TABLE) rows.push_back({WithMarkedBreaks(row[0]), texts.Take(row)});
    for (const BuiltInText& row : BUILTIN_SOFTLABEL_TABLE) labels.push_back({row[0], texts.Take(row)});
    language.builtInTextTable = MakeRef<TextTable>(MakeTextTable(rows, true));
    language.builtInSoftlabelTable = MakeRef<TextTable>(MakeLabelTable(labels));
}

void MakeBuiltInMultiLangTable(LanguageData& language) {
    const std::string code = StringEx::ToLowerCase(language.GetCode());
    const size_t column = ColumnOf(code, language.Japanese());
    // Set before the return for column 0, so that Japanese gets its controller wording too.
    language.consoleTextTable = MakeConsoleTextTable(CONSOLE_CODES[column].first, CONSOLE_CODES[column].second);
    language.builtInMultiLangTable = nullptr;
    // The sources are Japanese, so Japanese itself needs no table.
    if (column == 0) return;
    const auto table = MakeRef<TextTable>();
    for (const BuiltInMultiText& row : BUILTIN_MULTI_LANG_TABLE) {
        (*table)[row[0]] = row[column] != nullptr ? row[column] : row[1];
    }
    try {
        // The pack is read completely before its first text is stored, so a failure leaves the
        // table with the built-in column alone.
        for (auto& [source, text] : GetBuiltInLanguagePack(code, true)) (*table)[source] = text;
    } catch (const std::exception& e) {
        Swallow(e, "The framework's own language pack can't be read.");
    }
    language.builtInMultiLangTable = table;
}

}  // namespace sorel::varnu::util

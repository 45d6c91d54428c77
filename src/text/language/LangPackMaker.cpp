// The file that a translator fills in.
#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "base/java/JInteger.h"
#include "base/java/StringEx.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "core/Swallow.h"
#include "host/Preferences.h"
#include "storage/Storage.h"
#include "text/language/BuiltInTexts.h"
#include "text/language/FrameworkTexts.h"
#include "text/language/LangPackTemplate.h"
#include "text/language/Language.h"
#include "text/language/LanguageDraft.h"
#include "text/language/PackText.h"

namespace sorel::varnu::util {
namespace {

// WriteHeader looks these up without regard to case. A code that isn't listed keeps the Japanese
// or English title.
constexpr std::pair<const char*, const char*> EMULATED_TITLES[] = {
    {"zh-CN", "简体字"},         {"zh-TW", "繁體字"},   {"ko-KR", "한국어"},     {"th-TH", "ไทย"},
    {"fr-FR", "フランス語"},     {"de-DE", "ドイツ語"}, {"it-IT", "イタリア語"}, {"es-ES", "スペイント語"},
    {"pt-BR", "ポルトガル語"},   {"ru-RU", "ロシア語"}, {"tr-TR", "トルコ語"},   {"hi-IN", "ヒンディ語"},
    {"id-ID", "インドネシア語"},
};

// Inside a quoted field a quote is written twice; the pack reader turns it back into one.
std::string DoubleQuotes(const std::string& text) { return StringUtil::Replace(text, "\"", "\"\""); }

// The loader puts them back.
std::string RemovePositionTags(std::string text) {
    constexpr std::string_view END = "</po>";
    // Tags can be nested, so this repeats until the size no longer changes. An empty text ends it
    // at once.
    for (size_t before = 0; std::exchange(before, text.size()) != text.size();) {
        if (!text.starts_with("<po=>")) text.erase(0, PositionTag(text).size());
        if (text.ends_with(END)) text.resize(text.size() - END.size());
    }
    return text;
}

bool IsBuiltInManyLanguages(const std::string& text) {
    // The text may have a real line break or the two characters "\n" in its place, so both forms
    // are compared.
    return std::ranges::any_of(BUILTIN_MULTI_LANG_TABLE, [&](const BuiltInMultiText& row) {
        return text == row[0] || text == StringUtil::Replace(row[0], "\n", "\\n");
    });
}

std::string GetEmulatedFooter(const std::string& code) {
    const std::string lower = StringEx::ToLowerCase(code);
    // The two Chinese codes would both be cut to "zh" and need footers of their own. Others keep
    // what stands before the hyphen: "fr-FR" gives "fr".
    return lower == "zh-cn" ? "sc" : lower == "zh-tw" ? "tc" : lower.substr(0, lower.find('-'));
}

// Builds the pack line by line. A translation from the loaded pack goes first, then a built-in
// text for lines of the framework, then the source text itself. Write must run before GetFileName,
// which depends on whether a loaded translation was used, and should run once, as it uses up the
// built-in texts.
class PackMaker {
public:
    explicit PackMaker(bool japanese)
        : language_(LanguageDraft::Current()),
          japanese_(japanese),
          fromPack_(Config::DEBUG && language_->HasPack()),
          emulated_(Config::HOST_EDITOR ? host::Preferences::GetInstance().GetString("LANGUAGE_EMULATION") : "") {
        if (fromPack_) CollectTranslations();
        // Without a loaded pack, a template that isn't Japanese takes the texts of the current
        // language, even if another one is emulated. The emulated language supplies them only in
        // the remaining cases.
        if (!fromPack_ && !japanese) {
            builtIn_ = GetBuiltInLanguagePack(language_->GetCode(), false);
        } else if (!emulated_.empty()) {
            builtIn_ = GetBuiltInLanguagePack(emulated_, japanese);
        }
    }

    std::string Write(int version, const std::string& source) {
        WriteHeader(version);
        for (const std::string& line : SplitLines(source)) {
            if (!line.empty()) WriteLine(LangPackTemplate::CutLine(line));
        }
        return pack_;
    }

    std::string GetFileName(std::optional<std::string> footer) const {
        // The first footer found wins: the given one, the emulated language, "ja", then the code
        // of the language whose pack was used, so "fr-FR" ends as "_fr_FR.csv". A given but empty
        // footer also counts and adds nothing.
        if (!footer && !emulated_.empty()) footer = GetEmulatedFooter(emulated_);
        if (!footer && japanese_) footer = "ja";
        if (!footer && usedPack_ && !StringEx::EqualsIgnoreCase(language_->code, "en-US")) {
            footer = StringUtil::Replace(language_->code, "-", "_");
        }
        std::string name = Config::OUTPUT_CSV_NAME;
        if (footer && !footer->empty()) name += (footer->starts_with('_') ? "" : "_") + *footer;
        // Only ASCII letters, digits and "_" stay in the name. The parameter is unsigned because
        // isalnum isn't defined for negative values.
        std::erase_if(name, [](unsigned char c) { return c >= 0x80 || !(std::isalnum(c) || c == '_'); });
        return name + ".csv";
    }

private:
    void CollectTranslations() {
        for (const auto& [file, lines] : *language_->lines) {
            for (const auto& [line, places] : lines) {
                // A record that stands in several places is stored again under the same Id, which
                // leaves one entry.
                for (const auto& place : places) translations_[place.Record->Id] = *place.Record->To;
            }
        }
    }

    void WriteHeader(int version) {
        std::string title = japanese_ ? "日本語" : "English";
        std::string code = !emulated_.empty() ? emulated_ : japanese_ ? "ja-JP" : "en-US";
        for (const auto& [emulated, name] : EMULATED_TITLES) {
            if (StringEx::EqualsIgnoreCase(emulated_, emulated)) title = name;
        }
        // Starts the pack afresh and ends without a line break, since each later line brings its
        // own in front. Version 205 is written as "2.05".
        pack_ = fmt::format(
            "\"@title\",\"{}\"\n\"@language\",\"{}\"\n\"@scale\",\"auto\"\n\"@appli\",\"{} - Do not change\"\n"
            "\"@version\",\"{}.{:02} - Do not change\"\n\"@author\",\"pemberlow\"",
            fromPack_ ? language_->title : title, fromPack_ ? language_->code : code, Config::PID, version / 100,
            version % 100);
    }

    void WriteLine(const LangPackTemplate::Line& line) {
        // A line without an id continues the record above. If the loaded pack has filled that
        // record, all its texts are already written and the line would repeat them.
        if (line.id.empty() ? filled_ : IsBuiltInManyLanguages(line.text)) return;
        const auto translated = line.id.empty() ? translations_.end() : translations_.find(JInteger::ParseInt(line.id));
        filled_ = translated != translations_.end();
        if (filled_) {
            LangPackRecord::Texts texts = translated->second;
            std::ranges::transform(texts, texts.begin(), DoubleQuotes);
            pack_ += "\n" + WriteRecordLines(translated->first, texts);
            usedPack_ = true;
            return;
        }
        const std::string text = DoubleQuotes(RemovePositionTags(TakeBuiltIn(line)));
        if (text.empty()) return;
        // An empty key field marks a further text of the same record, which is how the readers of
        // packs take it.
        pack_ += line.id.empty() ? "\n,\"" + text + "\"" : "\n" + WriteRecordLines(JInteger::ParseInt(line.id), {text});
    }

    // What the framework has translated itself serves the first line that asks for it.
    std::string TakeBuiltIn(const LangPackTemplate::Line& line) {
        if (line.file != LangPackTemplate::FRAMEWORK_FILE) return line.text;
        // The entry is taken out of the table, so a second line with the same text keeps its
        // source text.
        const auto known = builtIn_.extract(line.text);
        return known ? known.mapped() : line.text;
    }

    // Must stay declared ahead of fromPack_, whose initialiser uses it.
    const Ref<const LanguageData> language_;
    const bool japanese_;
    const bool fromPack_;
    const std::string emulated_;  // the code of the language that a developer's run pretends to have
    std::map<int, LangPackRecord::Texts> translations_;
    TextTable builtIn_;
    std::string pack_;
    bool filled_ = false;  // the loaded pack has supplied all texts of the current record
    bool usedPack_ = false;
};

}  // namespace

Language::NewPack Language::MakeLangPackTemplate(bool japanese, int version, bool separate) {
    // A second file for borrowed texts is made only for a Japanese template with no pack loaded.
    separate = separate && japanese && !LanguageDraft::Current()->HasPack();
    const std::string source = StringUtil::GetString(LangPackTemplate::LoadSource(japanese ? "ja" : "en"));
    PackMaker maker(japanese);
    NewPack pack{.orgData = maker.Write(version, source)};
    // Stored before the optimization, so this copy has the full texts and no derived formulas.
    Storage::Write(Storage::MEDIA_DATAFOLDER, false, "text.txt", StringEx::GetBytes(pack.orgData));

    std::optional<std::string> footer;
    try {
        OptimizedPack optimized = OptimizeLanguagePack(pack.orgData, source, separate);
        // Replaced only after the optimization has succeeded. If it throws outside of debug runs,
        // the full pack is still here and the footer stays unset, so that GetFileName chooses one.
        pack.orgData = std::move(optimized.originalText);
        if (!optimized.copyText.empty()) pack.copyData = std::move(optimized.copyText);
        footer = optimized.fileFooter;
    } catch (const std::exception& e) {
        if (Config::DEBUG) throw;
        Swallow(e, "OptimizeLanguagePack");
    }
    pack.file = maker.GetFileName(footer);
    Log::Info("OUTPUT_NAME    file[" + pack.file + "]");
    return pack;
}

}  // namespace sorel::varnu::util

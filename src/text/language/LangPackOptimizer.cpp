// Takes work off the translator of a new pack.
#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <regex>

#include "base/java/JLocale.h"
#include "base/java/JString.h"
#include "base/java/StringEx.h"
#include "base/runtime/Log.h"
#include "core/Text.h"
#include "storage/JarInflater.h"
#include "storage/Storage.h"
#include "text/language/LangPackTemplate.h"
#include "text/language/Language.h"
#include "text/language/NameElement.h"
#include "text/language/PackText.h"

namespace sorel::varnu::util {
namespace {

using Texts = LangPackRecord::Texts;

struct Record {
    std::string File;
    Texts From, To;
    bool RefOther = false;              // another title has translated it
    // Points into the map that holds this record too. Map nodes don't move when others are added,
    // but a copy of the map would still point into the old one.
    const Record* RefRecord = nullptr;  // what its formula refers to
};
using PackRecords = std::map<int, Record>;

// As they are written: formulas stay formulas, and quotes doubled.
PackRecords ReadLangPackRecords(const std::string& pack) {
    PackRecords records;
    Record* current = nullptr;
    for (const std::string& line : SplitLines(pack)) {
        const size_t comma = line.find(',');
        if (comma == std::string::npos) continue;
        const std::string key = Unquote(line.substr(0, comma));
        // A key that is no record number gives -1. Such a line adds no text and leaves the current
        // record as it is; only an empty key continues it.
        const int number = key.starts_with('#') ? ToNumber(key.substr(1)).value_or(-1) : -1;
        if (number >= 0) current = &records[number];
        if (current != nullptr && (number >= 0 || key.empty())) current->To.push_back(Unquote(line.substr(comma + 1)));
    }
    return records;
}

int CountCharacters(const Texts& texts) {
    int count = 0;
    for (const std::string& text : texts) count += text::Length(text);
    return count;
}

// --- Another title's pack ---

// 2 for the device's own locale, 1 for its language.
int RateLanguage(const std::string& name, const std::string& pack) {
    const size_t key = pack.find("@language");
    if (key == std::string::npos) return 0;
    const size_t comma = pack.find(',', key);
    const size_t end = comma == std::string::npos ? std::string::npos : pack.find_first_of("\r\n", comma);
    // A header line that runs to the end of the file is refused, as is one without a comma.
    if (end == std::string::npos)
        throw FormatException("The @language line of " + name + " in language.dat has no end.");
    const std::string code = TrimQuotes(StringEx::ToLowerCase(pack.substr(comma + 1, end - comma - 1)));
    const std::string locale = StringEx::ToLowerCase(JLocale::GetDefault().ToString());
    // For the locale "fr-FR" a pack with "fr-FR" rates 2 and one with "fr" rates 1. A pack for
    // "fr-CA" rates 0, as only a bare language code matches the language.
    return code == locale ? 2 : code == locale.substr(0, locale.find('-')) ? 1 : 0;
}

struct Folder {
    std::string name;  // with its slash
    std::string pack;  // the best one for the device; may be empty
    int rating = 0;
};

std::vector<Folder> FindFolders(const JarInflater& archive) {
    std::vector<Folder> folders;
    for (const std::string& entry : archive.GetFiles()) {
        const std::string name = entry.substr(0, entry.rfind('/') + 1);
        // Files at the top of the archive belong to no folder.
        if (name.empty()) continue;
        auto folder = std::ranges::find(folders, name, &Folder::name);
        if (folder == folders.end()) folder = folders.insert(folder, {name});
        const int rating = entry.ends_with(".csv") ? RateLanguage(entry, JString::New(*archive.GetData(entry))) : 0;
        // Only a higher rating replaces the pack, so the first of equals stays, and a pack rated 0
        // is never chosen.
        if (rating > folder->rating) *folder = {name, entry, rating};
    }
    return folders;
}

// Where the value of a header's key begins, and its length.
std::optional<std::pair<size_t, size_t>> FindValue(const std::string& pack, const std::string& key) {
    std::smatch match;
    if (!std::regex_search(pack, match, std::regex(key + "\"?,\"?"))) return std::nullopt;
    const auto begin = static_cast<size_t>(match.position() + match.length());
    // The value ends at the next quote or line break, or at the end of the text. In
    // "@title","English" it begins at the E and is 7 long.
    return std::pair(begin, std::min(pack.find_first_of("\"\r\n", begin), pack.size()) - begin);
}

// Shortens a pack while keeping it in written form. The constructor joins each record with its
// source text, DeriveNames replaces repeated names by formulas, Borrow fills in texts from another
// title, and Write splits and numbers the result again.
class Optimizer {
public:
    Optimizer(const std::string& data, const LangPackTemplate& sources) : records_(ReadLangPackRecords(data)) {
        // Everything ahead of the first record line is the header, which TakeHeader changes and
        // Write puts in front again.
        const size_t end = data.find("\n\"#");
        if (end == std::string::npos) throw FormatException("The language pack has no record lines.");
        header_ = data.substr(0, end);
        for (auto& [number, record] : records_) {
            // Counted before anything is changed, as the base for the percentage in the log.
            total_ += CountCharacters(record.To);
            const auto source = sources.Records.find(number);
            // A record that the template doesn't know keeps an empty From, and DeriveNames
            // therefore leaves it alone.
            if (source == sources.Records.end()) continue;
            record.File = source->second->File;
            record.From = source->second->From;
        }
    }

    void DeriveNames() {
        struct First {
            int number;
            std::string footer;
        };
        std::map<std::string, First> firsts;
        // The map runs by rising number, so the record that others refer to has the lowest number
        // of its group and keeps its text. A derived formula thus never points to another derived
        // one, and no circle can arise.
        for (auto& [number, record] : records_) {
            if (record.From.size() != 1 || record.To.size() != 1) continue;
            const NameElement name(std::to_string(number), record.From[0]);
            if (name.Text.empty()) continue;
            const auto [known, isNew] = firsts.try_emplace(name.Text, First{number, name.Footer});
            if (isNew) continue;
            const First& first = known->second;
            saved_ += CountCharacters(record.To);
            // If record 12 has the footer "+1" and this one "+2", the result is
            // "=MID(#00012,1,-2)&'+2'": the translation of 12 without its last two characters,
            // then the new footer. An empty first footer gives "-0", which cuts nothing.
            record.To[0] =
                first.footer.empty() && name.Footer.empty()
                    ? fmt::format("=#{:05}", first.number)
                    : fmt::format("=MID(#{:05},1,-{})&'{}'", first.number, text::Length(first.footer), name.Footer);
            record.RefRecord = &records_.at(first.number);
        }
    }

    void Borrow(const JarInflater& archive, const Folder& folder) {
        // Record numbers differ between titles. Only with the other title's own template can its
        // translations be matched by source text.
        const std::string name = folder.name + "language_pack_template_ja.txt";
        const std::optional<Bytes> source = archive.GetData(name);
        if (!source) throw IOException("language.dat lacks " + name + ".");
        const std::string pack = JString::New(*archive.GetData(folder.pack));
        TakeHeader(pack);
        if (std::smatch match; std::regex_search(folder.pack, match, std::regex("_([a-zA-Z]+)\\.csv$"))) {
            // From "pack_fr.csv" this takes "fr". A name without such an ending leaves the footer
            // as it was.
            footer_ = match[1];
        }
        TakeTexts(LangPackTemplate::Read(*source), ReadLangPackRecords(pack));
    }

    Language::OptimizedPack Write(bool separate) const {
        Language::OptimizedPack pack{footer_, header_, {}};
        for (const auto& [number, record] : records_) {
            // A derived record follows the one it refers to, so that a formula and its source end
            // up in the same text.
            const bool isCopy = separate && (record.RefRecord != nullptr ? *record.RefRecord : record).RefOther;
            (isCopy ? pack.copyText : pack.originalText) += "\n" + WriteRecordLines(number, record.To);
        }
        // The header is added only if there are records, so an empty copy text tells the caller
        // that no second file is needed.
        if (!pack.copyText.empty()) pack.copyText.insert(0, header_);
        Log::Info(fmt::format("言語パックの最適化:{} => {} 文字 (-{}%)", total_, total_ - saved_,
                              total_ == 0 ? 0 : saved_ * 100 / total_));
        return pack;
    }

private:
    void TakeHeader(const std::string& pack) {
        for (const char* key : {"@title", "@language", "@author"}) {
            // Searched anew for each key, because a replacement shifts the positions behind it. A
            // value that the other pack lacks is emptied here, and a key that our header lacks
            // isn't added.
            const auto ours = FindValue(header_, key), theirs = FindValue(pack, key);
            if (ours)
                header_.replace(ours->first, ours->second, theirs ? pack.substr(theirs->first, theirs->second) : "");
        }
    }

    // Their formulas refer to their own numbers, and so are of no use here.
    void TakeTexts(const LangPackTemplate& sources, const PackRecords& pack) {
        // The values point into the given pack and so must not outlive this call.
        std::map<std::pair<std::string, Texts>, const Texts*> known;
        for (const auto& [number, record] : pack) {
            const auto source = sources.Records.find(number);
            const bool hasFormula = std::ranges::any_of(record.To, [](auto& text) { return text.starts_with('='); });
            if (source == sources.Records.end() || hasFormula) continue;
            // When several records have the same file and source texts, the one with the lowest
            // number supplies the translation.
            known.try_emplace({source->second->File, source->second->From}, &record.To);
        }
        for (auto& [number, record] : records_) {
            const auto theirs = known.find({record.File, record.From});
            // Derived records stay formulas; they get the borrowed translation through the record
            // they refer to.
            if (record.RefRecord != nullptr || theirs == known.end()) continue;
            saved_ += CountCharacters(record.To);
            record.RefOther = true;
            record.To = *theirs->second;
        }
    }

    PackRecords records_;
    std::string header_;
    std::optional<std::string> footer_;
    int64_t total_ = 0;  // characters
    int64_t saved_ = 0;
};

}  // namespace

Language::OptimizedPack Language::OptimizeLanguagePack(const std::string& data, const std::string& templateSource,
                                                       bool separate) {
    Optimizer optimizer(data, LangPackTemplate::Read(StringEx::GetBytes(templateSource)));
    // Must come before borrowing, which skips the records that are formulas by then. The other way
    // round, formulas would overwrite borrowed texts.
    optimizer.DeriveNames();
    if (const std::optional<Bytes> languages = Storage::Read(Storage::MEDIA_RESOURCE, false, "language.dat")) {
        const JarInflater archive(*languages);
        // The folders are applied one after another, so where several offer the same text or
        // header value, the last one stands.
        for (const Folder& folder : FindFolders(archive)) {
            if (!folder.pack.empty()) optimizer.Borrow(archive, folder);
        }
    }
    return optimizer.Write(separate);
}

}  // namespace sorel::varnu::util

/*
 * Turns the numbered lists of a folder into the form the program reads, and rejects the ones it
 * couldn't use. FinishLists picks the lists out of the folder's files by name and hands each to
 * FinishList, which parses it with ReadList, checks it against the files beside it, fills the gaps
 * with placeholders and puts the new text in place of the old. The files must be complete by then,
 * as a file that is added later counts as not there.
 */
#include "packer/ListFile.h"

#include <charconv>
#include <optional>

#include "base/java/StringEx.h"
#include "base/util/StringUtil.h"
#include "packer/Converter.h"
#include "packer/Packer.h"
#include "packer/SourceError.h"

namespace sorel::packer {

namespace {

constexpr int MAX_NUMBER = 9999;

// The whole text has to be the number: "12x" stops before its end and gives nothing, as do an
// empty cell, a leading blank and a number too large for an int. "-3" does parse, so ReadList
// checks the range itself.
std::optional<int> ParseNumber(const std::string& text) {
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

}  // namespace

std::map<int, ListItem> ReadList(const std::filesystem::path& source, const Bytes& list) {
    std::map<int, ListItem> items;
    int line = 0;
    for (const std::string& text : StringUtil::Split(std::string(list.begin(), list.end()), "\n")) {
        line++;
        if (text.empty() || text.starts_with('#')) continue;
        const Array<std::string> cells = StringUtil::Split(text, "\t");
        const std::optional<int> number = ParseNumber(cells[0]);
        if (cells.Length() != 2 || !number || *number < 0 || *number > MAX_NUMBER) {
            throw SourceError(source, line, "expected a number, a tab and a file, not \"" + text + "\"");
        }
        // try_emplace keeps the earlier item when the number is taken, so the message can name the
        // line where it stands. Numbers are compared by value: "5" and "05" clash.
        const auto [item, added] = items.try_emplace(*number, ListItem{cells[1], line});
        if (!added) {
            throw SourceError(
                source, line,
                "number " + cells[0] + " stands in line " + std::to_string(item->second.line) + " already");
        }
    }
    return items;
}

namespace {

// For those who wrote down a source: the name of what it is packed as.
std::string PackedName(const std::string& file, const FileMap& files) {
    // For "island.pixels" this tries "island.png", "island.seb" and "island.ogg" and names the
    // first that exists.
    for (const char* ending : {".png", ".seb", ".ogg"}) {
        const std::string packed = WithEnding(file, ending);
        if (files.contains(packed)) return "; \"" + packed + "\" is there";
    }
    return "";
}

void CheckFiles(const std::filesystem::path& source, const std::map<int, ListItem>& items, const FileMap& files) {
    for (const auto& [number, item] : items) {
        const std::string file = item.File();
        const bool isElsewhere = file.starts_with("../");  // another archive brings it
        if (!isElsewhere && !files.contains(file)) {
            throw SourceError(source, item.line,
                              "there is no file \"" + file + "\" beside it" + PackedName(file, files));
        }
    }
}

// What the program would pass over without a word.
void CheckKind(const std::filesystem::path& source, const std::map<int, ListItem>& items) {
    const std::string kind = source.stem();
    const bool inArchive = IsArchive(source.parent_path().filename());
    if (!inArchive && source.extension() == ".inf") {
        throw SourceError(source, 0, "is called " + kind + ".txt in a folder that is no archive");
    }
    if (kind != "snd") return;
    if (inArchive)
        throw SourceError(source, 0, "lists sounds in an archive; they are only played out of plain folders");
    for (const auto& [number, item] : items) {
        if (item.File() != StringEx::ToLowerCase(item.File())) {
            throw SourceError(source, item.line, "the names of sounds are lower case, not \"" + item.File() + "\"");
        }
    }
}

void FinishList(const std::filesystem::path& source, const std::string& placeholder, const FileMap& placeholders,
                FileMap& files) {
    const std::string name = source.filename();
    const std::map<int, ListItem> items = ReadList(source, files[name]);
    CheckFiles(source, items, files);
    CheckKind(source, items);
    std::string text;
    int next = 0;
    for (const auto& [number, item] : items) {
        for (; next < number && !placeholder.empty(); next++) {
            const auto missing = placeholders.find(placeholder);
            if (missing == placeholders.end()) {
                throw SourceError(
                    source, item.line,
                    "number " + std::to_string(next) + " is left out, and there is no " + "placeholder " + placeholder);
            }
            // Inserting does nothing when the folder has a file of that name already, so its own
            // picture wins over the common one.
            files.insert(*missing);
            text += std::to_string(next) + "\t" + placeholder + "\n";
        }
        text += std::to_string(number) + "\t" + item.text + "\n";
        next = number + 1;
    }
    // Each line was given a line break; the last one goes, so that the list doesn't end in an
    // empty line.
    if (!text.empty()) text.pop_back();
    files[name] = Bytes(text.begin(), text.end());
}

}  // namespace

bool IsList(const std::string& name) {
    // The search begins behind the three letters of the kind and passes over digits: "img05.inf"
    // gives 5 and leaves ".inf". Names of three characters or fewer find nothing and are no lists.
    const size_t dot = name.find_first_not_of("0123456789", 3);
    if (dot == std::string::npos || (name.substr(dot) != ".inf" && name.substr(dot) != ".txt")) return false;
    return name.starts_with("img") || name.starts_with("seb") || name.starts_with("snd");
}

void FinishLists(const std::filesystem::path& folder, const FileMap& placeholders, FileMap& files) {
    // A sound that is left out stays silent.
    const std::map<std::string, std::string> kinds = {{"img", "missing.png"}, {"seb", "missing.seb"}, {"snd", ""}};
    // The names are gathered first because FinishList adds placeholders to the same map. IsList
    // admits just the three kinds, so looking up the first three letters can't fail.
    std::vector<std::string> lists;
    for (const auto& [name, data] : files) {
        if (IsList(name)) lists.push_back(name);
    }
    for (const std::string& name : lists) FinishList(folder / name, kinds.at(name.substr(0, 3)), placeholders, files);
}

}  // namespace sorel::packer

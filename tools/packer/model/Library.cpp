/*
 * Reads a model and the files it includes into trees of lines, and answers lookups by kind and
 * name. ReadTree turns indentation into parents and children, Read follows includes and sorts the
 * top lines into pictures and definitions, and Define checks a definition before storing it.
 * Assignments are checked only once everything is read, because a name may be set in one file and
 * read in another. Lines point to the paths in files_, so they must not outlive the library.
 */
#include "packer/model/Library.h"

#include "packer/LineReader.h"
#include "packer/Packer.h"
#include "packer/model/Settings.h"

namespace sorel::packer::model {

namespace {

std::vector<Line> ReadTree(const std::filesystem::path& path, const Bytes& data) {
    const std::string_view text(reinterpret_cast<const char*>(data.data()), data.size());
    Line root;
    // The lines that can still get children, from the root down; its -1 is below any indentation,
    // so it stays. Adding a child may move its siblings in memory, but none of them is open then,
    // as a new line first closes all that are indented as far or farther.
    std::vector<std::pair<int, Line*>> open = {{-1, &root}};  // with their indentation
    int number = 0;
    for (size_t begin = 0, end = 0; begin < text.size(); begin = end + 1) {
        end = std::min(text.find('\n', begin), text.size());
        std::string_view content = text.substr(begin, end - begin);
        content = content.substr(0, content.find('#'));
        Line line{&path, ++number};
        constexpr const char* BLANKS = " \t\r";
        for (size_t at = content.find_first_not_of(BLANKS); at != std::string_view::npos;) {
            const size_t blank = content.find_first_of(BLANKS, at);
            // At the end of the line blank is npos: substr cuts the length, and the next search
            // finds nothing and ends the loop.
            line.words.emplace_back(content.substr(at, blank - at));
            at = content.find_first_not_of(BLANKS, blank);
        }
        // Blank lines and pure comments close no open line, whatever their indentation.
        if (line.words.empty()) continue;
        const int indent = static_cast<int>(content.find_first_not_of(BLANKS));
        while (open.back().first >= indent) open.pop_back();
        open.emplace_back(indent, &open.back().second->children.emplace_back(std::move(line)));
    }
    return std::move(root.children);
}

void CollectReadNames(const Line& line, std::set<std::string>& names) {
    for (const std::string& word : line.words) {
        for (size_t at = word.find('$'); at != std::string::npos; at = word.find('$', at + 1)) {
            names.emplace(NameAt(word, at + 1));
        }
    }
    for (const Line& child : line.children) CollectReadNames(child, names);
}

Ramp ReadRamp(const Line& line) {
    Ramp ramp;
    if (line.words.size() != 2 + ramp.size()) line.Fail("a ramp has six colours");
    const Source source{*line.file};
    for (size_t i = 0; i < ramp.size(); i++) ramp[i] = LineReader(source, line.number, line.words[2 + i]).Color();
    return ramp;
}

void CheckGrid(const Line& line) {
    if (line.children.empty()) line.Fail("there are no rows below it");
    // ReadTree drops lines without words, so the width is at least 1 and the canvas can divide by
    // it.
    const size_t width = line.children[0].words[0].size();
    for (const Line& row : line.children) {
        if (row.words.size() > 1 || !row.children.empty()) row.Fail("a row is one word, and all are indented alike");
        if (row.words[0].size() != width) {
            row.Fail("the row has " + std::to_string(row.words[0].size()) + " pixels, the first has " +
                     std::to_string(width));
        }
        // Other letters of a grid are looked up only when they are drawn.
        if (line.words[0] == "pattern" && row.words[0].find_first_not_of("=-.+") != std::string::npos) {
            row.Fail("a pattern is made of = - . +");
        }
    }
}

}  // namespace

void Line::Fail(const std::string& message) const { throw SourceError(*file, number, message); }

Library::Library(const Source& source) {
    // Normalised, so that one file reached in two ways, as a/../b and as b, is the same in files_.
    Read(source.path.lexically_normal(), source.data, true);
    if (pictures_.empty()) return;  // what it sets may be read by those that include it
    for (const Line& picture : pictures_) CheckAssignments(picture);
    for (const auto& [key, line] : definitions_) {
        // Comparing addresses is enough, because a path stands in files_ once. An included list
        // may set names that this model doesn't read.
        const bool isOwnList = key.first == "list" && line.file == pictures_[0].file;
        if (key.first == "thing" || isOwnList) CheckAssignments(line);
    }
}

void Library::Read(const std::filesystem::path& path, const Bytes& data, bool isOwn) {
    // The path enters files_ before its includes are followed, so files that include each other
    // don't recurse without end. Elements of a set keep their address, which the lines rely on.
    for (Line& line : ReadTree(*files_.insert(path).first, data)) {
        if (line.words.size() < 2) line.Fail("expected a name behind \"" + line.words[0] + "\"");
        CollectReadNames(line, readNames_);
        if (line.words[0] == "include") {
            const std::filesystem::path other = (path.parent_path() / line.words[1]).lexically_normal();
            if (!std::filesystem::exists(other)) line.Fail("there is no file " + other.string());
            if (!files_.contains(other)) Read(other, ReadFile(other), false);
        } else if (line.words[0] != "picture") {
            Define(std::move(line));
        } else if (isOwn) {
            // Pictures of included files are left out, though the names that they read still
            // count.
            pictures_.push_back(std::move(line));
        }
    }
}

void Library::Define(Line line) {
    const std::string kind = line.words[0];
    const std::string name = line.words[1];
    if (kind == "ramp") {
        ramps_[name] = ReadRamp(line);
    } else if (kind == "grid" || kind == "pattern") {
        CheckGrid(line);
    } else if (kind == "letter") {
        // Put reads words 2 and 3 without asking again. Whether the ramp exists shows only there,
        // as its name may depend on the shape.
        const bool hasTone = line.words.size() == 4 && line.words[3].size() == 1;
        if (!hasTone || line.words[3][0] < '0' || line.words[3][0] > '5') line.Fail("a letter is a ramp and a tone");
    } else if (kind != "thing" && kind != "list") {
        line.Fail("expected include, ramp, letter, pattern, grid, list, thing or picture, not \"" + kind + "\"");
    }
    const auto known = definitions_.find({kind, name});
    if (known != definitions_.end()) {
        line.Fail("the " + kind + " " + name + " stands in " + known->second.file->filename().string() + ":" +
                  std::to_string(known->second.number) + " already");
    }
    definitions_.emplace(std::pair(kind, name), std::move(line));
}

// A mistyped option would silently set a name.
void Library::CheckAssignments(const Line& line) const {
    for (const std::string& word : line.words) {
        const std::string key(KeyOf(word));
        if (!key.empty() && !IsOption(key) && !readNames_.contains(key)) {
            line.Fail("\"" + key + "\" is no option, and nothing reads $" + key);
        }
    }
    for (const Line& child : line.children) CheckAssignments(child);
}

const Line& Library::Find(const std::string& kind, const std::string& name, const Line& asking) const {
    const auto found = definitions_.find({kind, name});
    if (found == definitions_.end()) asking.Fail("there is no " + kind + " \"" + name + "\"");
    return found->second;
}

Grid Library::FindGrid(const std::string& kind, const std::string& name, const Line& asking) const {
    Grid grid;
    for (const Line& row : Find(kind, name, asking).children) grid.push_back(row.words[0]);
    return grid;
}

const Ramp* Library::FindRamp(const std::string& name, const Line& asking) const {
    const auto found = ramps_.find(name);
    if (found == ramps_.end()) asking.Fail("there is no ramp \"" + name + "\"");
    // Points into the map, whose entries don't move, so pixels can hold it while the library
    // lives.
    return &found->second;
}

}  // namespace sorel::packer::model

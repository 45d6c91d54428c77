/*
 * Reads the translation files and compares them with the texts in the code. ReadTranslations
 * converts each ".txt" file below a folder and refuses one that translates a Japanese text in two
 * ways. FindUnusedTranslations gathers the quoted texts of the ".cpp" and ".h" files with a small
 * scanner, then reports the rows of "text.txt" that can't be built by joining such texts.
 */
#include "packer/tables/Translations.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <set>
#include <sstream>
#include <utility>

#include "base/util/StringUtil.h"
#include "packer/Packer.h"
#include "packer/SourceError.h"

namespace fs = std::filesystem;

namespace sorel::packer {

namespace {

// The game finds a translation by its Japanese text, so of two different ones it would show only one. Merges leave
// equal lines behind, which do no harm.
void CheckTranslations(const fs::path& path, const Bytes& file) {
    struct First {
        int line;
        std::string english;
    };
    std::map<std::string, First> known;
    std::istringstream lines(std::string(file.begin(), file.end()));
    int number = 1;
    for (std::string line; std::getline(lines, line); number++) {
        if (line.empty()) continue;
        const size_t tab = line.find('\t');
        if (tab == std::string::npos)
            throw SourceError(path, number, "needs a tab between the text and its translation");
        const std::string japanese = line.substr(0, tab), english = line.substr(tab + 1);
        // try_emplace keeps an entry that is there, so this is the earliest line with the text.
        // For a new text it is the line itself, which passes the comparison below.
        const First& first = known.try_emplace(japanese, number, english).first->second;
        if (first.english == english) continue;
        throw SourceError(path, number,
                          fmt::format("line {} translates {} already, as \"{}\". Keep one that suits both places",
                                      first.line, japanese, first.english));
    }
}

// Takes the quoted texts of a source file, as they are written there. Two without anything between them are one, and
// one that holds a list has its parts as well.
void AddTexts(const std::string& code, std::set<std::string>& texts) {
    std::string text;
    const auto add = [&] {
        // Escapes stay as written, so the tab of a list is a backslash and a "t" here. A list of a
        // and b adds a, b and the whole.
        for (const std::string& part : StringUtil::Split(text, "\\t")) texts.insert(part);
        texts.insert(std::exchange(text, {}));
    };
    for (size_t i = 0; i < code.size(); i++) {
        if (code.compare(i, 2, "//") == 0) {
            // A comment leaves the gathered text alone, so quoted parts on both sides of it still
            // join. Without a line feed find gives npos, which i++ would wrap round to 0; min
            // prevents that.
            i = std::min(code.find('\n', i), code.size());
        } else if (code[i] == '\'' && !std::isdigit(static_cast<unsigned char>(code[i - 1]))) {
            // Skips a character literal, since a double quote in it would open a text. The mark in
            // 30'000 follows a digit and doesn't come here.
            for (i++; i < code.size() && code[i] != '\''; i++) i += code[i] == '\\';
        } else if (code[i] == '"') {
            const size_t begin = ++i;
            // A backslash takes the next character with it, so an escaped quote doesn't end the
            // text.
            for (; i < code.size() && code[i] != '"'; i++) i += code[i] == '\\';
            text += code.substr(begin, i - begin);
        } else if (!std::isspace(static_cast<unsigned char>(code[i])) && !text.empty()) {
            add();
        }
    }
    add();
}

std::set<std::string> ReadTexts(const fs::path& code) {
    std::set<std::string> texts;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(code)) {
        if (entry.path().extension() != ".cpp" && entry.path().extension() != ".h") continue;
        const Bytes file = ReadFile(entry.path());
        AddTexts(std::string(file.begin(), file.end()), texts);
    }
    texts.erase("");
    return texts;
}

// The code puts some together, such as what a skill does.
bool IsPutTogether(const std::string& text, const std::set<std::string>& texts) {
    // reached[n] tells whether the first n bytes are a chain of known texts. With "ab" and "c"
    // known, "abc" reaches 2 and then 3, its end. An empty text is reached from the start.
    std::vector<bool> reached(text.size() + 1);
    reached[0] = true;
    for (size_t begin = 0; begin < text.size(); begin++) {
        for (size_t end = begin + 1; reached[begin] && end <= text.size(); end++) {
            if (!reached[end]) reached[end] = texts.contains(text.substr(begin, end - begin));
        }
    }
    return reached.back();
}

}  // namespace

FileMap ReadTranslations(const fs::path& folder) {
    FileMap files;
    if (!fs::exists(folder)) return files;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder)) {
        const fs::path& path = entry.path();
        if (path.extension() != ".txt") continue;
        FileMap converted = Converter::Run({path, path.lexically_relative(folder), ReadFile(path)}, nullptr);
        // Each file is checked by itself, so a text that two files translate differently isn't
        // noticed here.
        for (const auto& [name, file] : converted) CheckTranslations(path, file);
        files.merge(converted);
    }
    return files;
}

std::vector<std::string> FindUnusedTranslations(const fs::path& sources, const fs::path& code) {
    const fs::path path = sources / "Data/xls.dat/English.lproj/text.txt";
    if (!fs::exists(path) || !fs::exists(code)) return {};
    const std::set<std::string> texts = ReadTexts(code);
    std::vector<std::string> unused;
    const Bytes file = ReadFile(path);
    std::istringstream lines(std::string(file.begin(), file.end()));
    int number = 1;
    for (std::string line; std::getline(lines, line); number++) {
        // A line without a tab is taken whole, as find then gives npos.
        const std::string japanese = line.substr(0, line.find('\t'));
        if (line.empty() || IsPutTogether(japanese, texts)) continue;
        unused.push_back(fmt::format("{}:{}: no text of the code is {}", path.string(), number, japanese));
    }
    return unused;
}

}  // namespace sorel::packer

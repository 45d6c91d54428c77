/*
 * Turns the text lines of a package's list into items by number. Read fetches and trims the lines
 * and, with a language pack in use, appends those of the archive's own list whose numbers are
 * still open. The constructor then settles the final numbers, in a first pass that collects the
 * numbers given and a second that hands out the free ones. Line takes a single line apart for
 * both.
 */
#include "storage/ResourceList.h"

#include <algorithm>
#include <set>

#include "base/java/JInteger.h"
#include "base/util/StringUtil.h"
#include "core/Guard.h"
#include "core/Swallow.h"
#include "core/Text.h"
#include "storage/JarInflater.h"
#include "text/language/Language.h"

namespace sorel::varnu::ui {

namespace {

constexpr int NO_NUMBER = -1;
constexpr int MAX_NUMBER = 0xFFFF;

struct Line {
    int number = NO_NUMBER;
    std::string item;

    explicit Line(const std::string& text) : item(text) {
        if (text.find('\t') == std::string::npos) return;
        const Array<std::string> cells = StringUtil::Split(text, "\t");
        // Negative numbers become -1, so "-5", a tab and "a" count as a line without a number.
        // Cells after the second are ignored.
        number = std::max(JInteger::ParseInt(cells[0]), NO_NUMBER);
        item = cells[1];
        // The limit keeps one wrong line from blowing up items, which is as long as the highest
        // number asks for.
        if (number > MAX_NUMBER)
            throw FormatException("A resource list has the number " + cells[0] + ", which is too high.");
    }
};

Array<std::string> ReadLines(util::JarInflater& archive, const std::string& name) {
    Array<std::string> lines = StringUtil::LoadStringArray(archive, name).value_or(Array<std::string>());
    for (std::string& line : lines) line = text::Trim(line);
    return lines;
}

// Numbers as the lines tell them: one without a number follows the line before it.
template <class Use>
void ForEachNumber(const Array<std::string>& lines, Use use) {
    int number = NO_NUMBER;
    for (const std::string& text : lines) {
        if (text.empty()) continue;
        const Line line(text);
        // Starting from -1, a first line without a number gets 0; after a line with 5, the next
        // one without gets 6. Empty lines don't count.
        number = line.number == NO_NUMBER ? number + 1 : line.number;
        use(number, text);
    }
}

void AddUntranslated(util::JarInflater& archive, const std::string& name, Array<std::string>& lines) {
    // With the resource language off, the second ReadLines gets the archive's own list. The guard
    // turns it on again even when that read throws.
    Language::SetUseResourceLanguage(false);
    const Guard restore([] { Language::SetUseResourceLanguage(true); });
    std::set<int> taken;
    ForEachNumber(lines, [&](int number, const std::string&) { taken.insert(number); });
    std::vector<std::string> all(lines.begin(), lines.end());
    ForEachNumber(ReadLines(archive, name), [&](int number, const std::string& line) {
        if (!taken.contains(number)) all.push_back(line);
    });
    lines = Array<std::string>(all.begin(), all.end());
}

}  // namespace

Array<std::string> ResourceList::Read(util::JarInflater& archive, const std::string& name) {
    Array<std::string> lines = ReadLines(archive, name);
    if (lines.empty() || Language::GetLanguagePackFolders().empty()) return lines;
    try {
        AddUntranslated(archive, name, lines);
    } catch (const std::exception& e) {
        // AddUntranslated assigns lines as its last step, so after a failure they are still the
        // complete first list.
        Swallow(e, name);
    }
    return lines;
}

ResourceList::ResourceList(const Array<std::string>& lines) {
    const std::vector<Line> parsed(lines.begin(), lines.end());
    // The -1 keeps the set from being empty, so rbegin is valid for a list without lines too.
    std::set<int> taken = {NO_NUMBER};
    for (const Line& line : parsed) taken.insert(line.number);
    // Long enough for the highest number and for a number for every line: three lines with 10 as
    // the highest give 11 items.
    items.Resize(std::max(lines.Length(), *taken.rbegin() + 1));

    std::vector<int> owners(items.size(), NO_NUMBER);
    int free = 0;
    for (const Line& line : parsed) {
        int number = line.number;
        // Given numbers are all known by now, so "a", "1<tab>b", "c" become 0, 1 and 2. An empty
        // line takes a free number as well.
        if (number == NO_NUMBER) {
            while (taken.contains(free)) free++;
            number = free++;
        }
        int& owner = owners[static_cast<size_t>(number)];
        // owners holds the index of the line that has each number. When two lines claim 3, the
        // earlier one's entry becomes -1 and items[3] is the later one's, so the file isn't loaded
        // twice.
        if (owner != NO_NUMBER) numbers[static_cast<size_t>(owner)] = NO_NUMBER;
        owner = static_cast<int>(numbers.size());
        numbers.push_back(number);
        items[number] = line.item;
    }
}

}  // namespace sorel::varnu::ui

/*
 * Splits a written cell into words and turns them into numbers. Words walks through them with one
 * position, next_, and notes in its cell the chosen verbs and the named rows. The functions after
 * it build Terms, readers that take words from the front and append numbers, and that can be
 * nested to describe a whole column. Bad input ends in Words::Fail, which throws with the line of
 * the last word taken, or the cell's when there was none. Finish gives the cell away, so it has to
 * come last.
 */
#include "packer/tables/Words.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

#include "core/Text.h"
#include "packer/ListFile.h"
#include "packer/Packer.h"
#include "packer/SourceError.h"

namespace sorel::packer {

// There must be at least one piece, since the first gives the cell its line.
Words::Words(World& world, const Row& row, std::string column, const std::vector<Piece>& pieces)
    : world(world), row(row), column_(std::move(column)) {
    cell.line = pieces.front().line;
    for (const auto& [line, text] : pieces) {
        cell.written += text;
        for (size_t begin = 0; (begin = text.find_first_not_of(' ', begin)) != std::string::npos;) {
            size_t end = text.starts_with('>') ? text.size() : std::min(text.find_first_of(" []", begin), text.size());
            // On a bracket the search stops at once, so the word is stretched to that one
            // character: "[reveal old-jetty]" gives "[", "reveal", "old-jetty" and "]".
            end = std::max(end, begin + 1);
            words_.push_back({line, text.substr(begin, end - begin)});
            begin = end;
        }
    }
}

const std::string& Words::Peek() const {
    static const std::string NOTHING;
    return next_ < words_.size() ? words_[next_].text : NOTHING;
}

std::string Words::Take(const std::string& what) {
    // AtEnd also holds before a "]", so a term that lacks a word inside brackets fails here and
    // doesn't swallow the bracket.
    if (AtEnd()) Fail(what + " is missing");
    return words_[next_++].text;
}

bool Words::Accept(const std::string& word) {
    if (Peek() != word) return false;
    next_++;
    return true;
}

void Words::Expect(const std::string& word) {
    if (Accept(word)) return;
    if (next_ == words_.size()) Fail("\"" + word + "\" is missing");
    // Steps past the wrong word first, so that Fail reports the line of that word.
    Fail("expected \"" + word + "\", not \"" + words_[next_++].text + "\"");
}

namespace {

bool HasJapanese(const std::string& text) {
    // Looks for the first bytes of UTF-8 characters: 0xE3 to 0xE9 begin U+3000 to U+9FFF, with
    // kana and common kanji, and 0xEF the full-width forms. Later bytes lie below 0xC0 and never
    // match. A curly quote begins with 0xE2 and passes.
    return std::ranges::any_of(text, [](unsigned char lead) { return (lead >= 0xE3 && lead <= 0xE9) || lead == 0xEF; });
}

}  // namespace

Wording Words::ToWording(const std::string& text) const {
    const size_t middle = text.find(" / ");
    if (middle == std::string::npos || middle != text.rfind(" / "))
        Fail("expected a Japanese text, \" / \" and its English, not \"" + text + "\"");
    const std::string_view view = text;
    Wording wording{std::string(text::Trim(view.substr(0, middle))), std::string(text::Trim(view.substr(middle + 3)))};
    if (wording.japanese.empty() || wording.english.empty()) Fail("a text is empty");
    if (HasJapanese(wording.english)) Fail("the English text has Japanese letters: " + wording.english);
    for (const char* blank : {"<0>", "<1>", "<money>"}) {
        // Compares only whether a blank occurs, not how often.
        if ((wording.japanese.find(blank) == std::string::npos) != (wording.english.find(blank) == std::string::npos))
            Fail(fmt::format("{} stands in only one of the languages", blank));
    }
    return wording;
}

Wording Words::TakeWording() {
    // The wording is the whole cell as written, so all words count as taken and Finish finds none
    // left.
    next_ = words_.size();
    return ToWording(cell.written);
}

Cell Words::Finish() {
    if (next_ < words_.size()) Fail("\"" + words_[next_++].text + "\" is too much here");
    return std::move(cell);
}

void Words::Fail(const std::string& message) const {
    const int line = next_ == 0 ? cell.line : words_[next_ - 1].line;
    throw SourceError(row.file, line, fmt::format("{}, {}: {}", row.name, column_, message));
}

namespace {

int ToNumber(const Words& words, const std::string& word, int least, int most) {
    int number = 0;
    // from_chars stops at the first character that doesn't fit, so end must be checked too: "12a"
    // reads 12 but fails. A plus sign or a number too large for int gives an error.
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    if (error != std::errc() || end != word.data() + word.size()) words.Fail("expected a number, not \"" + word + "\"");
    if (number < least || number > most) words.Fail(fmt::format("{} doesn't lie from {} to {}", number, least, most));
    return number;
}

const Verb& TakeVerb(Words& words, const std::vector<Verb>& verbs) {
    const std::string word = words.Take("a word");
    const auto verb = std::ranges::find(verbs, word, &Verb::word);
    if (verb == verbs.end()) {
        std::string known;
        for (const Verb& other : verbs) known += (known.empty() ? "" : ", ") + other.word;
        words.Fail("\"" + word + "\" is none of: " + known);
    }
    // RowOf takes the last verb for its mention, so this has to happen before the arguments are
    // read.
    words.cell.verbs.push_back(word);
    return *verb;
}

std::vector<Verb> Numbered(const std::vector<std::string>& words) {
    std::vector<Verb> verbs;
    for (const std::string& word : words) verbs.push_back({word, static_cast<int>(verbs.size())});
    return verbs;
}

const std::map<std::string, int>& GetPictures(World& world, const std::string& list) {
    // A list is read once and then kept in the world. A file that doesn't exist leaves an empty
    // map, in which PictureIn finds nothing. If two entries come to the same name, the first keeps
    // its number.
    const auto [pictures, isNew] = world.pictures.try_emplace(list);
    const std::filesystem::path path = world.sources / "Data" / list;
    if (isNew && std::filesystem::exists(path)) {
        for (const auto& [number, item] : ReadList(path, ReadFile(path)))
            pictures->second.try_emplace(WithEnding(item.File(), ""), number);
    }
    return pictures->second;
}

}  // namespace

Term Number(int least, int most) {
    return [=](Words& words, Numbers& out) { out.push_back(ToNumber(words, words.Take("a number"), least, most)); };
}

Term Fixed(int number) {
    return [=](Words&, Numbers& out) { out.push_back(number); };
}

Term Range(int least, int most) {
    return [=](Words& words, Numbers& out) {
        const std::string word = words.Take("a range");
        // The search starts at 1, so a leading minus belongs to the number: "-2-4" gives -2 and 4.
        const size_t dash = word.find('-', 1);
        const int low = ToNumber(words, word.substr(0, dash), least, most);
        const int high = dash == std::string::npos ? low : ToNumber(words, word.substr(dash + 1), least, most);
        if (low > high) words.Fail("the range " + word + " runs backwards");
        out.insert(out.end(), {low, high});
    };
}

Term YesNo(int yes, int no) { return Choice({{"yes", yes}, {"no", no}}); }

Term Choice(std::vector<Verb> verbs) {
    return [verbs = std::move(verbs)](Words& words, Numbers& out) {
        const Verb& verb = TakeVerb(words, verbs);
        // The code stands before the numbers of its arguments: a verb with code 2 and the argument
        // "7" adds 2 and 7.
        out.push_back(verb.code);
        for (const Term& argument : verb.arguments) argument(words, out);
    };
}

Term OneOf(const std::vector<std::string>& words) { return Choice(Numbered(words)); }

Term Bits(std::vector<Verb> verbs) {
    return [verbs = std::move(verbs)](Words& words, Numbers& out) {
        // TakeVerb adds nothing to out, so back() stays this number. Codes 1 and 4 make 5.
        out.push_back(0);
        while (!words.AtEnd()) out.back() |= TakeVerb(words, verbs).code;
    };
}

Term Amounts(std::vector<std::string> names, int least) {
    return [verbs = Numbered(names), amount = Number(least, 30'000)](Words& words, Numbers& out) {
        // Starts with a 0 for each name, so the written order doesn't matter: for the names a, b
        // and c, "c 5 a 30" gives 30, 0 and 5. A name written twice keeps its last amount.
        Numbers amounts(verbs.size());
        while (!words.AtEnd()) {
            const int place = TakeVerb(words, verbs).code;
            Numbers value;
            amount(words, value);
            amounts[static_cast<size_t>(place)] = value.front();
        }
        out.insert(out.end(), amounts.begin(), amounts.end());
    };
}

Term RowOf(std::string table) {
    return [table = std::move(table)](Words& words, Numbers& out) {
        const std::string name = words.Take("a row of " + table + ".table");
        // Relies on the ids of the other tables, which ReadWorld fills before it reads any cell.
        const Row* row = words.world.tables.at(table).Find(name);
        if (row == nullptr) words.Fail(table + ".table has no row \"" + name + "\"");
        words.cell.mentions.push_back({words.cell.verbs.empty() ? "" : words.cell.verbs.back(), table, row->id});
        out.push_back(row->id);
    };
}

Term OrNone(Term term) {
    return [term = std::move(term)](Words& words, Numbers& out) {
        words.Accept("none") ? out.push_back(-1) : term(words, out);
    };
}

Term Optional(Term term) {
    return [term = std::move(term)](Words& words, Numbers& out) {
        if (!words.AtEnd()) term(words, out);
    };
}

// The term has to take a word in each round, or the loop wouldn't end. Fixed alone takes none.
Term Many(Term term) {
    return [term = std::move(term)](Words& words, Numbers& out) {
        while (!words.AtEnd()) term(words, out);
    };
}

Term Sequence(std::vector<Term> terms) {
    return [terms = std::move(terms)](Words& words, Numbers& out) {
        for (const Term& term : terms) term(words, out);
    };
}

Term PictureIn(std::string list) {
    return [list = std::move(list)](Words& words, Numbers& out) {
        const std::string name = words.Take("a picture");
        const std::map<std::string, int>& pictures = GetPictures(words.world, list);
        const auto picture = pictures.find(name);
        if (picture == pictures.end()) words.Fail(list + " lists no file \"" + name + "\"");
        out.push_back(picture->second);
    };
}

}  // namespace sorel::packer

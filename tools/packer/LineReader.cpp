/*
 * Cuts a source into lines and a line into words. ForEachLine drops comments and trailing blanks
 * and hands each line that has something left to its callback as a LineReader. The reader's
 * methods take words from the front of rest_ and skip the blanks after them, so a caller must ask
 * in the order of the line, and End then fails on what is left.
 */
#include "packer/LineReader.h"

#include <algorithm>
#include <charconv>
#include <optional>

namespace sorel::packer {

namespace {

// The whole text must be the number: "12x", "+12" and an empty text give nothing, nor does a
// number too large for T.
template <class T>
std::optional<T> Parse(std::string_view text, int base = 10) {
    T number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, base);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

}  // namespace

// If only blanks are left, the search gives npos, which min turns into the length, so that rest_
// ends up empty.
void LineReader::SkipBlanks() { rest_.remove_prefix(std::min(rest_.find_first_not_of(" \t"), rest_.size())); }

std::string LineReader::Word(const std::string& what) {
    if (AtEnd()) Fail("expected " + what + " at the end of the line");
    const std::string word(rest_.substr(0, rest_.find_first_of(" \t")));
    rest_.remove_prefix(word.size());
    SkipBlanks();
    return word;
}

// Compares with the whole next word, so "in" doesn't accept "into". On a mismatch nothing is
// taken, and the caller can try another word.
bool LineReader::Accept(std::string_view word) {
    if (rest_.substr(0, rest_.find_first_of(" \t")) != word) return false;
    rest_.remove_prefix(word.size());
    SkipBlanks();
    return true;
}

int LineReader::Number(const std::string& what) {
    const std::string word = Word(what);
    const std::optional<int> number = Parse<int>(word);
    if (!number) Fail("expected " + what + ", not \"" + word + "\"");
    return *number;
}

LineReader::Pair LineReader::Numbers(char between, const std::string& what) {
    const std::string word = Word(what);
    // Without the separator, middle is the end of the word. The second part is then empty, and
    // Parse refuses it.
    const size_t middle = std::min(word.find(between), word.size());
    const std::optional<int> first = Parse<int>(std::string_view(word).substr(0, middle));
    const std::optional<int> second = Parse<int>(std::string_view(word).substr(std::min(middle + 1, word.size())));
    if (!first || !second) Fail("expected " + what + ", not \"" + word + "\"");
    return {*first, *second};
}

uint32_t LineReader::Color() {
    const std::string word = Word("a colour (RRGGBB)");
    const std::optional<uint32_t> color = Parse<uint32_t>(word, 16);
    if (!color || (word.size() != 6 && word.size() != 8)) Fail("expected a colour (RRGGBB), not \"" + word + "\"");
    // Six digits are made opaque. With eight, the alpha comes last and is moved to the front:
    // 11223380 becomes 0x80112233.
    return word.size() == 6 ? 0xFF000000 | *color : *color << 24 | *color >> 8;
}

void LineReader::End() const {
    if (!AtEnd()) Fail("\"" + std::string(rest_) + "\" is too much here");
}

void ForEachLine(const Source& source, const std::function<void(LineReader&)>& read) {
    const std::string_view text(reinterpret_cast<const char*>(source.data.data()), source.data.size());
    int line = 0;
    for (size_t begin = 0; begin < text.size();) {
        const size_t end = std::min(text.find('\n', begin), text.size());
        std::string_view content = text.substr(begin, end - begin);
        // A "#" inside a word stays, as only one after a space begins a comment. The loop below
        // also strips the carriage return of a Windows line end.
        content = content.substr(0, content.find(" #"));
        while (!content.empty() && static_cast<unsigned char>(content.back()) <= ' ') content.remove_suffix(1);
        // Counts blank lines and comments too, so that messages give the true line.
        LineReader reader(source, ++line, content);
        if (!reader.AtEnd() && !content.starts_with('#')) read(reader);
        begin = end + 1;
    }
}

}  // namespace sorel::packer

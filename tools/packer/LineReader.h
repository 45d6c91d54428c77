#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "packer/Converter.h"
#include "packer/SourceError.h"

namespace sorel::packer {

// One line of a text source, read word by word. Whatever isn't as expected is a SourceError that names the line.
class LineReader {
public:
    LineReader(const Source& source, int line, std::string_view text) : source_(source), line_(line), rest_(text) {
        SkipBlanks();
    }

    int Line() const { return line_; }
    bool AtEnd() const { return rest_.empty(); }
    std::string_view Rest() const { return rest_; }

    // The next word, up to a blank. What names it in the message when there is none.
    std::string Word(const std::string& what);
    bool Accept(std::string_view word);  // takes the next word if it is this one

    int Number(const std::string& what);
    struct Pair {
        int first, second;
    };
    Pair Numbers(char between, const std::string& what);  // "3,4", "16x16"
    uint32_t Color();                                     // RRGGBB or RRGGBBAA, as 0xAARRGGBB

    void End() const;  // throws when something is left
    [[noreturn]] void Fail(const std::string& message) const { throw SourceError(source_.path, line_, message); }

private:
    void SkipBlanks();

    const Source& source_;
    int line_;
    std::string_view rest_;
};

// Every line that isn't empty. What follows a "#" at its start or behind a blank is for people.
void ForEachLine(const Source& source, const std::function<void(LineReader&)>& read);

}  // namespace sorel::packer

#pragma once

#include <functional>
#include <string>
#include <vector>

#include "packer/tables/TableSource.h"
#include "packer/tables/World.h"

namespace sorel::packer {

// A written cell while it is read, word by word. A bracket is a word; so is a whole line of speech ("> wren: …").
class Words {
public:
    Words(World& world, const Row& row, std::string column, const std::vector<Piece>& pieces);

    bool AtEnd() const { return next_ == words_.size() || Peek() == "]"; }
    const std::string& Peek() const;
    std::string Take(const std::string& what);
    bool Accept(const std::string& word);
    void Expect(const std::string& word);

    // "日本語 / English"
    Wording ToWording(const std::string& text) const;
    Wording TakeWording();

    Cell Finish();  // throws when something is left
    [[noreturn]] void Fail(const std::string& message) const;

    World& world;
    const Row& row;
    Cell cell;

private:
    std::string column_;
    std::vector<Piece> words_;
    size_t next_ = 0;
};

// Reads some words and adds the numbers that they stand for.
using Term = std::function<void(Words&, Numbers&)>;

struct Verb {
    std::string word;
    int code;
    std::vector<Term> arguments = {};
};

Term Number(int least = 0, int most = 9'999'999);
Term Fixed(int number);                                       // reads nothing
Term Range(int least = 0, int most = 9'999'999);              // "2-4" or "3": two numbers
Term YesNo(int yes = 0, int no = 1);                          // the game's flags are 0 for yes
Term Choice(std::vector<Verb> verbs);                         // one of the words with its arguments
Term OneOf(const std::vector<std::string>& words);            // numbered from 0
Term Bits(std::vector<Verb> verbs);                           // any of the words, or none
Term Amounts(std::vector<std::string> names, int least = 0);  // "wood 30 food 5": a number for each name, else 0
Term RowOf(std::string table);
Term OrNone(Term term);    // "none" is -1
Term Optional(Term term);  // at the end of a cell or bracket
Term Many(Term term);
Term Sequence(std::vector<Term> terms);
// The number that a list of an archive ("chip.dat/seb.inf") gives the file of that name.
Term PictureIn(std::string list);

}  // namespace sorel::packer

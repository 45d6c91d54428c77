#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>

namespace sorel::packer::model {

struct Line;

// Up to three numbers, or a word.
struct Value {
    Value() = default;
    Value(double number) : numbers{number}, count(1) {}

    std::array<double, 3> numbers{};
    int count = 0;
    std::string word;

    std::string Text() const;
};

// The $names that a line sees: a chain, in which later ones hide earlier ones. Their texts outlive it.
class Names {
public:
    Names With(std::string_view name, Value value) const;
    const Value* Find(std::string_view name) const;

private:
    struct Link;
    std::shared_ptr<const Link> last_;
};

std::string_view NameAt(std::string_view text, size_t at);  // letters, digits and "_"

// Formulas between commas, such as 4-$hop*.5,sin($t*360); else the word, with its $names replaced.
Value Evaluate(std::string_view text, const Names& names, const Line& line);

}  // namespace sorel::packer::model

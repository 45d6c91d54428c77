/*
 * Turns a text into up to three numbers or a word, with $names looked up in a chain of links.
 * Evaluate first tries Formula::Numbers, a parser with one method for each rank of operator, which
 * reads on past bad text and only marks it unsound. If that fails, Word starts over at the front
 * and gives the text back with its $names replaced. An unset $name or a result that isn't finite
 * fails the line.
 */
#include "packer/model/Value.h"

#include <fmt/format.h>

#include <cctype>
#include <charconv>
#include <optional>

#include "packer/model/Geometry.h"
#include "packer/model/Library.h"

namespace sorel::packer::model {

struct Names::Link {
    std::string_view name;
    Value value;
    std::shared_ptr<const Link> before;
};

// Leaves this chain as it is: the new link points at the old one, so many longer chains can share
// it without seeing each other's names.
Names Names::With(std::string_view name, Value value) const {
    Names longer;
    longer.last_ = std::make_shared<const Link>(name, std::move(value), last_);
    return longer;
}

const Value* Names::Find(std::string_view name) const {
    for (const Link* link = last_.get(); link != nullptr; link = link->before.get()) {
        if (link->name == name) return &link->value;
    }
    return nullptr;
}

// Of several numbers only the first is written. Adding 0.0 turns -0 into 0, and {:g} writes 2.0 as
// 2, so that leaf$i becomes leaf2.
std::string Value::Text() const { return count == 0 ? word : fmt::format("{:g}", numbers[0] + 0.0); }

std::string_view NameAt(std::string_view text, size_t at) {
    size_t end = at;
    while (end < text.size() && (std::isalnum(static_cast<unsigned char>(text[end])) != 0 || text[end] == '_')) end++;
    return text.substr(at, end - at);
}

namespace {

class Formula {
public:
    Formula(std::string_view text, const Names& names, const Line& line) : text_(text), names_(names), line_(line) {}

    std::optional<Value> Numbers() {
        Value value;
        do {
            value.numbers[value.count++] = Comparison();
        } while (value.count < 3 && Accept(","));
        // Any text left over makes it a word, such as the fourth number in 1,2,3,4 or the second
        // sign in 1<2<3.
        return isSound_ && at_ == text_.size() ? std::optional(value) : std::nullopt;
    }

    Value Word() {
        Value value;
        for (at_ = 0; at_ < text_.size();) value.word += Accept("$") ? Name().Text() : std::string(1, text_[at_++]);
        return value;
    }

private:
    bool Accept(std::string_view sign) {
        if (!text_.substr(at_).starts_with(sign)) return false;
        at_ += sign.size();
        return true;
    }

    const Value& Name() {
        const std::string_view name = NameAt(text_, at_);
        at_ += name.size();
        const Value* value = names_.Find(name);
        if (value == nullptr) line_.Fail("$" + std::string(name) + " isn't set here");
        return *value;
    }

    double Comparison() {
        const double left = Sum();
        if (Accept("<")) return left < Sum();
        if (Accept(">")) return left > Sum();
        if (Accept("==")) return std::abs(left - Sum()) < 1e-6;
        return left;
    }

    double Sum() {
        double sum = Product();
        while (true) {
            if (Accept("+")) {
                sum += Product();
            } else if (Accept("-")) {
                sum -= Product();
            } else {
                return sum;
            }
        }
    }

    double Product() {
        double product = Factor();
        while (true) {
            if (Accept("*")) {
                product *= Factor();
            } else if (Accept("/")) {
                product /= Factor();
            } else if (Accept("%")) {
                const double divisor = Factor();
                // Rounds down, so -1%4 gives 3. Without the 1e-9, .3%.1 would give about .1
                // instead of 0, because .3/.1 comes out just below 3.
                product -= std::floor(product / divisor + 1e-9) * divisor;
            } else {
                return product;
            }
        }
    }

    double Factor() {
        if (Accept("-")) return -Factor();
        if (Accept("(")) return Bracket();
        if (Accept("sin(")) return std::sin(Radians(Bracket()));
        if (Accept("cos(")) return std::cos(Radians(Bracket()));
        if (Accept("abs(")) return std::abs(Bracket());
        if (Accept("floor(")) return std::floor(Bracket() + 1e-9);
        if (Accept("$")) {
            const Value& value = Name();
            // A name with three numbers or a word can't be part of a formula, so $size*2 with such
            // a $size ends up as a word.
            isSound_ &= value.count == 1;
            return value.numbers[0];
        }
        const size_t end = std::min(text_.find_first_not_of("0123456789.", at_), text_.size());
        double number = 0;
        // The whole run of digits and dots must be one number: 1.2.3 stops after 1.2, and a letter
        // leaves an empty run, so both are unsound.
        const auto read = std::from_chars(text_.data() + at_, text_.data() + end, number);
        isSound_ &= read.ec == std::errc() && read.ptr == text_.data() + end;
        at_ = end;
        return number;
    }

    double Bracket() {
        const double inside = Comparison();
        isSound_ &= Accept(")");
        return inside;
    }

    std::string_view text_;
    const Names& names_;
    const Line& line_;
    size_t at_ = 0;
    bool isSound_ = true;
};

}  // namespace

Value Evaluate(std::string_view text, const Names& names, const Line& line) {
    // A lone $name passes its value on whole, with all its numbers or its word, where a formula
    // could take only a single number.
    if (const Value* whole = text.starts_with('$') ? names.Find(text.substr(1)) : nullptr) return *whole;
    Formula formula(text, names, line);
    const std::optional<Value> value = formula.Numbers();
    if (!value) return formula.Word();
    for (const double number : value->numbers) {
        if (!std::isfinite(number)) line.Fail(std::string(text) + " divides by 0");
    }
    return *value;
}

}  // namespace sorel::packer::model

#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "packer/model/Geometry.h"
#include "packer/model/Library.h"
#include "packer/model/Value.h"

namespace sorel::packer::model {

bool IsOption(std::string_view key);
std::string_view KeyOf(std::string_view word);  // of "key=value"; empty for other words

// The words of a line: its arguments, options and flags by name, and the $names that it sets.
class Settings {
public:
    // Words without "=" are flags, or fill the arguments in their order.
    Settings(const Line& line, size_t firstWord, std::span<const std::string_view> arguments, const Names& names);

    bool Has(std::string_view key) const { return Find(key) != nullptr; }
    std::string Word(std::string_view key) const { return Get(key).Text(); }
    double Number(std::string_view key, double otherwise) const;

    // One number stands for all.
    Vec Point(std::string_view key) const { return Numbers(key, 3); }
    Vec Point(std::string_view key, const Vec& otherwise) const { return Has(key) ? Point(key) : otherwise; }
    Vec Pair(std::string_view key) const { return Numbers(key, 2); }
    Vec Pair(std::string_view key, const Vec& otherwise) const { return Has(key) ? Pair(key) : otherwise; }

    Names Over(Names names) const;   // what the line sets hides them
    Names Under(Names names) const;  // what the line sets are only defaults

private:
    using Entries = std::vector<std::pair<std::string_view, Value>>;

    const Value* Find(std::string_view key) const;
    const Value& Get(std::string_view key) const;
    Vec Numbers(std::string_view key, int count) const;

    const Line& line_;
    Entries options_, assigned_;
};

}  // namespace sorel::packer::model

/*
 * Sorts the words of one line into options and $names and hands them out by key, checked for how
 * many numbers they hold. The constructor evaluates the values once, against the names from
 * outside, so a word can't use a $name set on its own line. Set names are views into the line's
 * words, so the line must outlive the Settings and the Names made from it.
 */
#include "packer/model/Settings.h"

#include <algorithm>

namespace sorel::packer::model {

namespace {

constexpr std::string_view FLAGS[] = {"both",  "dye",  "cut",   "join",     "bare",  "flat",
                                      "gloss", "flip", "lying", "grounded", "whole", "placeholder"};
constexpr std::string_view OPTIONS[] = {"name", "paint", "at",   "size",  "from",    "to",   "via",  "turn",  "pitch",
                                        "roll", "scale", "top",  "rough", "teeth",   "tone", "ring", "row",   "step",
                                        "if",   "cell",  "foot", "view",  "columns", "rows", "wrap", "nudge", "frames"};

}  // namespace

bool IsOption(std::string_view key) { return std::ranges::find(OPTIONS, key) != std::end(OPTIONS); }

std::string_view KeyOf(std::string_view word) {
    const std::string_view name = NameAt(word, 0);
    return word.substr(name.size()).starts_with('=') ? name : "";
}

Settings::Settings(const Line& line, size_t firstWord, std::span<const std::string_view> arguments, const Names& names)
    : line_(line) {
    // A key=value word uses up no argument: where paint, at and size are expected, "red size=3 0"
    // makes 0 the at. A flag written as cut=1 sets $cut, not the flag.
    for (const std::string_view word : std::span(line.words).subspan(firstWord)) {
        if (const std::string_view key = KeyOf(word); !key.empty()) {
            (IsOption(key) ? options_ : assigned_)
                .emplace_back(key, Evaluate(word.substr(key.size() + 1), names, line));
        } else if (std::ranges::find(FLAGS, word) != std::end(FLAGS)) {
            options_.emplace_back(word, 1);
        } else if (arguments.empty()) {
            line.Fail("\"" + std::string(word) + "\" is too much here");
        } else {
            options_.emplace_back(arguments.front(), Evaluate(word, names, line));
            arguments = arguments.subspan(1);
        }
    }
}

const Value* Settings::Find(std::string_view key) const {
    // The first entry of a key counts, whether it came by name or by place.
    const auto found = std::ranges::find(options_, key, &Entries::value_type::first);
    return found == options_.end() ? nullptr : &found->second;
}

const Value& Settings::Get(std::string_view key) const {
    const Value* value = Find(key);
    // Fail must not return, as the value is read right after it.
    if (value == nullptr) line_.Fail("its " + std::string(key) + " is missing");
    return *value;
}

double Settings::Number(std::string_view key, double otherwise) const {
    return Has(key) ? Numbers(key, 1).x : otherwise;
}

Vec Settings::Numbers(std::string_view key, int count) const {
    const Value& value = Get(key);
    const auto [x, y, z] = value.numbers;
    if (value.count == 1) return {x, x, x};
    if (value.count != count) {
        line_.Fail("its " + std::string(key) + " takes " +
                   (count == 1 ? "one number" : std::to_string(count) + " numbers") +
                   (value.count == 0 ? ", not \"" + value.word + "\"" : ""));
    }
    return {x, y, z};
}

Names Settings::Over(Names names) const {
    for (const auto& [name, value] : assigned_) names = names.With(name, value);
    return names;
}

Names Settings::Under(Names names) const {
    // Names from outside win, and of two equal names on the line the first stays, while in Over
    // the last one does.
    for (const auto& [name, value] : assigned_) {
        if (names.Find(name) == nullptr) names = names.With(name, value);
    }
    return names;
}

}  // namespace sorel::packer::model

#pragma once

#include <array>
#include <charconv>
#include <cstdint>
#include <string_view>

namespace sorel::game {

// The decimal digits of a number without its sign. Numbers are drawn in every frame, so this doesn't allocate.
class Digits {
public:
    explicit Digits(int64_t value) {
        const uint64_t size = value < 0 ? 0 - static_cast<uint64_t>(value) : static_cast<uint64_t>(value);
        count_ = static_cast<int>(std::to_chars(text_.data(), text_.data() + text_.size(), size).ptr - text_.data());
    }

    int Count() const { return count_; }
    std::string_view Text() const { return {text_.data(), static_cast<size_t>(count_)}; }

private:
    std::array<char, 20> text_;
    int count_;
};

}  // namespace sorel::game

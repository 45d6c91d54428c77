#pragma once

#include <utility>

namespace sorel {

// Runs the closing step of something that was opened, at the end of the scope, also when a failure ends it:
//     g.PushMatrix(matrix);
//     const Guard pop([&] { g.PopMatrix(); });
template <class Close>
class [[nodiscard]] Guard {
public:
    explicit Guard(Close close) : close_(std::move(close)) {}
    ~Guard() { close_(); }
    Guard(const Guard&) = delete;
    Guard& operator=(const Guard&) = delete;

private:
    Close close_;
};

}  // namespace sorel

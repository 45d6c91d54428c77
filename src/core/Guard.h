#pragma once

#include <exception>
#include <utility>

namespace sorel {

// Runs the closing step of something that was opened, at the end of the scope, also when a failure ends it:
//     g.PushMatrix(matrix);
//     const Guard pop([&] { g.PopMatrix(); });
// A closing step may fail like any other. When a failure is already on its way, that one goes on.
template <class Close>
class [[nodiscard]] Guard {
public:
    explicit Guard(Close close) : close_(std::move(close)) {}
    ~Guard() noexcept(false) {
        if (std::uncaught_exceptions() == failures_) {
            close_();
        } else {
            try {
                close_();
            } catch (...) {
            }
        }
    }
    Guard(const Guard&) = delete;
    Guard& operator=(const Guard&) = delete;

private:
    Close close_;
    int failures_ = std::uncaught_exceptions();
};

}  // namespace sorel

#pragma once

#include <atomic>

namespace sorel::varnu::util {

// How far some work is, written by the thread that does it and read by the one that shows it.
class Progress {
public:
    int Value() const { return value_; }
    void SetValue(int value) { value_ = value; }

private:
    std::atomic<int> value_ = 0;
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::Progress;
}

#pragma once

#include <functional>

#include "core/Ref.h"

namespace sorel::varnu::ui {

// Runs delegates on the UI thread: now, at a time of the device clock, or after a delay. Any thread may post.
class Handler {
public:
    using Action = std::function<void()>;

    Handler();
    ~Handler();

    bool Post(Action start);  // at once on the UI thread, else in its next pass
    bool PostAtTime(Action start, long long uptimeMillis);
    bool PostDelayed(Action start, long long delayMillis);

private:
    struct Timer;
    std::shared_ptr<Timer> timer_;  // shared with the thread that waits for the earliest post
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::Handler;
}

#include "app/Handler.h"

#include <algorithm>
#include <mutex>
#include <vector>

#include "app/IApplication.h"
#include "base/java/JThread.h"
#include "host/threads/Clock.h"
#include "host/threads/Condition.h"
#include "host/threads/Lock.h"

namespace sorel::varnu::ui {
namespace {

// The device's clock can be set while a post waits.
constexpr int64_t LONGEST_SLEEP = 1000;

}  // namespace

// The posts that wait for their time, and the thread that watches them while there are any.
struct Handler::Timer {
    struct PostData {
        Action start;
        int64_t time;
        bool deviceClock;  // else since the program's start

        int64_t Remaining() const { return time - (deviceClock ? host::Clock::Millis() : host::Clock::SteadyMillis()); }
    };

    static void Add(const std::shared_ptr<Timer>& timer, PostData post) {
        const std::lock_guard hold(timer->lock);
        timer->posts.push_back(std::move(post));
        timer->changed.NotifyAll();
        if (timer->runs) return;
        timer->runs = true;
        JThread([timer] { timer->Run(); }).Start();
    }

    void Run() {
        std::unique_lock hold(lock);
        try {
            for (int64_t next = PostDue(); !posts.empty(); next = PostDue()) changed.Wait(next);
        } catch (...) {
            runs = false;
            throw;
        }
        runs = false;
    }

    // Hands over what is due. Gives the time until the next one is, or until it should look again.
    int64_t PostDue() {
        int64_t next = LONGEST_SLEEP;
        for (size_t i = 0; i < posts.size();) {
            const int64_t remaining = posts[i].Remaining();
            if (remaining > 0) {
                next = std::min(next, remaining);
                i++;
            } else {
                IApplication::RunOnUiThread(std::move(posts[i].start), false);
                posts.erase(posts.begin() + static_cast<std::ptrdiff_t>(i));
            }
        }
        return next;
    }

    host::Lock lock;
    host::Condition changed{lock};
    std::vector<PostData> posts;
    bool runs = false;
};

Handler::Handler() : timer_(std::make_shared<Timer>()) {}

Handler::~Handler() {
    const std::lock_guard hold(timer_->lock);
    timer_->posts.clear();
    timer_->changed.NotifyAll();
}

bool Handler::Post(Action start) {
    IApplication::RunOnUiThread(std::move(start), false);
    return true;
}

bool Handler::PostAtTime(Action start, long long uptimeMillis) {
    Timer::Add(timer_, {std::move(start), uptimeMillis, true});
    return true;
}

bool Handler::PostDelayed(Action start, long long delayMillis) {
    Timer::Add(timer_, {std::move(start), host::Clock::SteadyMillis() + delayMillis, false});
    return true;
}

}  // namespace sorel::varnu::ui

#pragma once

#include <functional>
#include <optional>
#include <type_traits>

namespace sorel::host {

class UiTasks;

// The hand-over of work to the UI thread. While no thread serves tasks, every caller counts as the UI thread.
class UiThread {
public:
    // Runs start on the UI thread and gives its result: at once when called there, else in the next pass. With wait the
    // caller gets the result or the failure; without it gets an empty result at once, and a failure is swallowed.
    template <class Start>
    static std::invoke_result_t<Start&> Run(Start start, bool wait);
    static bool IsCurrent();

    // The calling thread becomes the UI thread, which promises to execute these tasks until it resigns.
    static void Serve(UiTasks& tasks);
    static void Resign(const UiTasks& tasks);

    // Above 0 while this thread keeps the UI thread from going on. Waiting for it then is an InvalidOperationException.
    inline static thread_local int holds = 0;

private:
    static void RunTask(const std::function<void()>& task, bool wait);
};

template <class Start>
std::invoke_result_t<Start&> UiThread::Run(Start start, bool wait) {
    using Result = std::invoke_result_t<Start&>;
    const bool now = wait || IsCurrent();
    if constexpr (std::is_void_v<Result>) {
        if (now) {
            RunTask([&] { start(); }, wait);
        } else {
            RunTask(std::move(start), false);
        }
    } else {
        std::optional<Result> result;
        if (now) {
            RunTask([&] { result.emplace(start()); }, wait);
        } else {
            RunTask([start = std::move(start)]() mutable { start(); }, false);
        }
        return result ? std::move(*result) : Result{};
    }
}

}  // namespace sorel::host

namespace sorel {
using host::UiThread;
}

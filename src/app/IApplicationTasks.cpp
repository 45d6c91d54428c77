/*
 * Decides when and on which thread work runs: tasks put off to the next update, waiting and
 * sleeping, the handlers called after an update, and the thread for asynchronous connections.
 * Waiting on the UI thread keeps serving tasks and laying out surfaces, so other threads that need
 * it aren't blocked. The handler list is replaced rather than altered, which lets a round of calls
 * run without the lock.
 */
#include <algorithm>
#include <mutex>
#include <utility>
#include <vector>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/touch/SurfaceManagerBase.h"
#include "base/java/JThread.h"
#include "base/runtime/Config.h"
#include "core/Guard.h"
#include "host/threads/Clock.h"
#include "host/threads/UiTasks.h"
#include "online/client/VarnuBase.h"

namespace sorel::varnu::ui {
namespace {

constexpr int64_t LAYOUT_MILLIS = 50;  // the surfaces are laid out at least that often during a sleep

struct UpdatedHandlers {
    using List = std::vector<std::pair<const void*, std::function<void()>>>;

    std::mutex mutex;
    std::shared_ptr<const List> list = std::make_shared<List>();  // replaced when it changes
};

UpdatedHandlers& Updated() {
    // Created at first use, so handlers can be added whatever the order in which static objects
    // are set up.
    static UpdatedHandlers handlers;
    return handlers;
}

void LayOutSurfaces() {
    const Ptr<Canvas> canvas = Canvas::GetInstance(false);
    if (canvas && canvas->GetSurfaceManager()) canvas->GetSurfaceManager()->DoAdjustSurfaceLayout();
}

}  // namespace

bool IApplication::RunOnUpdate(std::function<void()> start) {
    // Outside an update the work is queued for ExecuteUpdateMethods. The result tells whether it
    // has already run.
    if (!update_) {
        updateTasks_.push_back(std::move(start));
        return false;
    }
    start();
    return true;
}

void IApplication::ExecuteUpdateMethods() {
    while (!updateTasks_.empty()) {
        const std::function<void()> task = std::move(updateTasks_.front());
        // Removed before it runs, so a task that throws isn't repeated in the next update; the
        // ones behind it stay queued.
        updateTasks_.pop_front();
        task();
    }
}

bool IApplication::Wait(const std::function<bool()>& condition, long long interval, long long timeout) {
    const bool onUi = CheckUiThread();
    const bool outer = isWaiting_;
    const Guard end([&] {
        // A task served during the wait may itself wait. Restoring the former value keeps the flag
        // set until the outermost wait ends.
        if (onUi) isWaiting_ = outer;
    });
    const int64_t start = host::Clock::SteadyMillis();
    while (true) {
        const bool holds = condition();
        // The condition is tested at least once and wins over the timeout. A timeout below 1 means
        // no limit. With 100 and an interval of 30, tests fall at about 0, 30, 60, 90 and 120 ms,
        // and the last one gives up.
        if (holds || (timeout >= 1 && host::Clock::SteadyMillis() - start > timeout)) return holds;
        if (onUi) {
            isWaiting_ = true;
            tasks_->Execute();
            LayOutSurfaces();
            tasks_->WaitForTask(interval);
        } else {
            JThread::Sleep(interval);
        }
    }
}

void IApplication::Sleep(int ms) {
    const int64_t end = host::Clock::SteadyMillis() + ms;
    for (int64_t now = host::Clock::SteadyMillis(); now < end; now = host::Clock::SteadyMillis()) {
        if (CheckUiThread()) LayOutSurfaces();
        // A sleep of 120 ms is cut into about 50, 50 and 20. Unlike Wait, it serves no tasks. Zero
        // or less returns at once.
        JThread::Sleep(std::min(LAYOUT_MILLIS, end - now));
    }
}

void IApplication::AddUpdatedEvent(const void* owner, std::function<void()> handler) {
    const std::lock_guard hold(Updated().mutex);
    for (const auto& [present, _] : *Updated().list) {
        // An owner has one handler, and a second one is ignored.
        if (present == owner) return;
    }
    auto list = std::make_shared<UpdatedHandlers::List>(*Updated().list);
    list->emplace_back(owner, std::move(handler));
    Updated().list = list;
}

void IApplication::RemoveUpdatedEvent(const void* owner) {
    const std::lock_guard hold(Updated().mutex);
    auto list = std::make_shared<UpdatedHandlers::List>(*Updated().list);
    std::erase_if(*list, [&](const auto& entry) { return entry.first == owner; });
    Updated().list = list;
}

void IApplication::RaiseUpdated() {
    std::shared_ptr<const UpdatedHandlers::List> list;
    {
        const std::lock_guard hold(Updated().mutex);
        list = Updated().list;
    }
    // Handlers may add or remove entries while this runs, since they change a new list. The change
    // shows in the next round, so a handler removed now may still be called once.
    for (const auto& [_, handler] : *list) handler();
}

void IApplication::StartAsyncConnectThread() {
    VarnuBase& client = VarnuBase::GetInstance();
    // The exchange comes last, so the flag is only taken when there is something to send, and a
    // thread that already runs turns this call away.
    if (!client.IsLogin() || client.GetAsyncConnectNum() == 0 || asyncConnectRuns_.exchange(true)) return;
    JThread([this, &client] {
        {
            // The flag falls when this block ends, even by an exception, and before the save, so
            // another thread may start by then.
            const Guard end([&] { asyncConnectRuns_ = false; });
            const VarnuBase::ConnectObject withoutDialogs = client.ReadyConnection();
            VarnuBase::ExecuteAsyncConnects();
        }
        RunOnUiThread([&] { client.Save(); }, true);
    }).Start();
}

}  // namespace sorel::varnu::ui

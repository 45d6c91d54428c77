/*
 * Tells the watcher, if there is one, of a failure and then logs it, leaving out an empty label.
 */
#include "core/Swallow.h"

#include <atomic>

#include "base/runtime/Log.h"

namespace sorel {
namespace {

std::atomic<SwallowWatcher> watcher = nullptr;

void Tell(const std::exception& error, const std::string& what) {
    // Read once into a local, so that a watcher removed by another thread can't turn null between
    // test and call.
    if (const SwallowWatcher listening = watcher) listening(error, what);
}

}  // namespace

void Swallow(const std::exception& error, const std::string& what) {
    Tell(error, what);
    if (what.empty()) return Log::Info(error);
    Log::Info(what, error);
}

void SwallowAsError(const std::exception& error, const std::string& what) {
    Tell(error, what);
    if (what.empty()) return Log::Error(error);
    Log::Error(what, error);
}

void WatchSwallowed(SwallowWatcher newWatcher) { watcher = newWatcher; }

}  // namespace sorel

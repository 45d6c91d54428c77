#pragma once

#include <exception>
#include <string>

// Every failure that is caught and not passed on goes through here, so that tests can fail on it:
//     try { … } catch (const std::exception& error) { Swallow(error, "SaveSystem"); }
// What is an ordinary answer (an optional file that is missing, a request without a server) is simply caught.
namespace sorel {

void Swallow(const std::exception& error, const std::string& what = {});         // as Log::Info
void SwallowAsError(const std::exception& error, const std::string& what = {});  // as Log::Error

// Hears of each swallowed failure, on the thread that caught it. Null removes it.
using SwallowWatcher = void (*)(const std::exception& error, const std::string& what);
void WatchSwallowed(SwallowWatcher watcher);

}  // namespace sorel

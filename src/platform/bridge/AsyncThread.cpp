/*
 * Calls a Java method that hands back a worker object, waits until that worker has stopped, and
 * returns its result.
 */
#include "platform/bridge/AsyncThread.h"

#include "app/IApplication.h"
#include "platform/bridge/JavaCall.h"

namespace sorel::varnu::native::util {

std::optional<std::string> AsyncThread::CallStatic(const host::JavaClass& javaClass, const std::string& methodName,
                                                   const host::JavaArguments& args) {
    using Worker = Ref<host::JavaObject>;
    if (!VarnuPlugin::IsDevice()) return std::nullopt;
    const auto worker =
        OnUiThread([&] { return host::JavaTable::Call(javaClass.name + "#" + methodName, args).As<Worker>(); });
    if (!worker) return std::nullopt;
    // Each look at the worker is a UI task of its own, so that thread is free in between. The
    // result is asked for only after the worker has ended.
    const auto ended = [&] { return OnUiThread([&] { return !host::JavaTable::Call<bool>(worker, "isRunning"); }); };
    IApplication::GetCurrentApp()->Wait(ended, 1, 0);
    return OnUiThread([&] { return host::JavaTable::Call<std::optional<std::string>>(worker, "getResult"); });
}

}  // namespace sorel::varnu::native::util

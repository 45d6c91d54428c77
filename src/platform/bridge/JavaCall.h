#pragma once

#include <mutex>
#include <optional>
#include <utility>

#include "host/java/JavaTable.h"
#include "host/threads/UiThread.h"
#include "platform/bridge/VarnuPlugin.h"

// How the operations of VarnuPlugin reach the Java side. It is entered on the UI thread only; any other caller waits.
namespace sorel::varnu::native {

inline const host::JavaClass UTILITY{"varnu.android.plugin.Utility"};
inline const host::JavaClass INTENT{"android.content.Intent"};

using JavaRef = Ref<host::JavaObject>;

inline JavaRef CurrentActivity() { return host::JavaTable::GetStatic<JavaRef>({"host.Player"}, "currentActivity"); }

template <class Body>
auto OnUiThread(Body body) {
    return UiThread::Run(std::move(body), true);
}

// The answer of a method of the utility class, and without a Java side the other one.
template <class T, class... Args>
T Ask(const char* method, const T& withoutJava, const Args&... args) {
    return OnUiThread([&] {
        return VarnuPlugin::IsDevice() ? host::JavaTable::CallStatic<T>(UTILITY, method, args...) : withoutJava;
    });
}

template <class... Args>
void Tell(const char* method, const Args&... args) {
    OnUiThread([&] {
        if (VarnuPlugin::IsDevice()) host::JavaTable::CallStatic(UTILITY, method, args...);
    });
}

// What needs to be asked only once. Any thread reads it afterwards.
template <class T>
class KeptAnswer {
public:
    template <class Question>
    T Get(const Question& ask) {
        if (const std::optional<T> known = Known()) return *known;
        return OnUiThread([&] {
            std::optional<T> answer = Known();
            if (!answer) Set(answer = ask());
            return *answer;
        });
    }
    std::optional<T> Known() const {
        const std::lock_guard hold(mutex_);
        return answer_;
    }
    void Set(std::optional<T> answer) {
        const std::lock_guard hold(mutex_);
        answer_ = std::move(answer);
    }

private:
    mutable std::mutex mutex_;
    std::optional<T> answer_;
};

}  // namespace sorel::varnu::native

/*
 * Answers questions about locale, time zone and memory by calling Java classes on the UI thread,
 * or from built-in values when there is no device. The class handles are shared and bound once, by
 * Init or by the first locale or time zone question. The memory questions don't bind them, so on
 * the device one of those calls has to come first.
 */
#include "base/runtime/JavaPlugin.h"

#include "base/java/JRuntime.h"
#include "base/java/TimeZones.h"
#include "base/runtime/EngineUtil.h"
#include "base/runtime/PluginBase.h"
#include "host/threads/UiThread.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::java::native {
namespace {

using host::JavaClass;
using host::JavaObject;
using host::JavaTable;

// Bound on the device only, and touched on the UI thread only.
struct Classes {
    bool bound = false;
    JavaClass locale, timeZone, runtime;
} classes;

void BindClasses() {
    if (classes.bound) return;
    if (VarnuPlugin::IsDevice()) {
        classes.locale = JavaTable::Bind("java.util.Locale");
        classes.timeZone = JavaTable::Bind("java.util.TimeZone");
        classes.runtime = JavaTable::Bind("java.lang.Runtime");
    }
    // Set last, so a Bind that throws leaves it false and the next question binds again.
    classes.bound = true;
}

int64_t AskMemory(const char* method, int64_t elsewhere) {
    // The lambda may capture by reference because the caller waits here until it has run.
    return UiThread::Run(
        [&] {
            if (!VarnuPlugin::IsDevice()) return elsewhere;
            return JavaTable::Call<int64_t>(JavaTable::CallStatic<Ref<JavaObject>>(classes.runtime, "getRuntime"),
                                            method);
        },
        true);
}

}  // namespace

void JavaPlugin::Init() { UiThread::Run(BindClasses, true); }

Array<std::string> JavaPlugin::GetDefaultLocale() {
    return UiThread::Run(
        [] {
            BindClasses();
            if (!VarnuPlugin::IsDevice()) return Array<std::string>{"ja", "JP"};
            const auto locale = JavaTable::CallStatic<Ref<JavaObject>>(classes.locale, "getDefault");
            return Array<std::string>{JavaTable::Call<std::string>(locale, "getLanguage"),
                                      JavaTable::Call<std::string>(locale, "getCountry")};
        },
        true);
}

std::string JavaPlugin::GetDefaultTimeZone() {
    return UiThread::Run(
        [] {
            BindClasses();
            if (!VarnuPlugin::IsDevice()) return std::string("Asia/Tokyo");
            return JavaTable::Call<std::string>(JavaTable::CallStatic<Ref<JavaObject>>(classes.timeZone, "getDefault"),
                                                "getID");
        },
        true);
}

int JavaPlugin::GetUtcOffset(const std::string& timezone) {
    return UiThread::Run(
        [&] {
            BindClasses();
            // An id that the lookup doesn't find counts as 0, in line with Java, whose getTimeZone
            // answers GMT for an unknown id.
            if (!VarnuPlugin::IsDevice()) return FindUtcOffset(timezone).value_or(0);
            // The raw offset leaves out daylight saving: "Europe/Paris" gives 3600000 in summer
            // too.
            return JavaTable::Call<int>(
                JavaTable::CallStatic<Ref<JavaObject>>(classes.timeZone, "getTimeZone", timezone), "getRawOffset");
        },
        true);
}

int64_t JavaPlugin::FreeMemory() {
    // The second argument is worked out before the thread switch and used only off the device,
    // where free means heap size less used size.
    return AskMemory("freeMemory", EngineUtil::GetManagedHeapSize() - EngineUtil::GetManagedUsedSize());
}

int64_t JavaPlugin::TotalMemory() { return AskMemory("totalMemory", EngineUtil::GetManagedHeapSize()); }

host::JavaValue PluginBase::OnUiThread(const std::function<host::JavaValue()>& call) {
    return UiThread::Run(call, true);
}

}  // namespace sorel::java::native

namespace sorel::java::lang {

int64_t JRuntime::FreeMemory() { return JavaPlugin::FreeMemory(); }
int64_t JRuntime::TotalMemory() { return JavaPlugin::TotalMemory(); }

}  // namespace sorel::java::lang

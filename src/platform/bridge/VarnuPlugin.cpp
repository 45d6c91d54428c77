/*
 * Starts and ends the connection to the Java side and passes parameters and permission answers
 * across it. Init sets up the plugins first, then does the rest in one block on the UI thread.
 * IsDevice decides whether Java is called at all, here and in the Ask and Tell helpers.
 */
#include "platform/bridge/VarnuPlugin.h"

#include "app/IApplication.h"
#include "base/runtime/Config.h"
#include "base/runtime/JavaPlugin.h"
#include "base/runtime/Log.h"
#include "core/Swallow.h"
#include "host/Device.h"
#include "host/java/JavaMessages.h"
#include "platform/ads/AdMobPlugin.h"
#include "platform/bridge/JavaCall.h"

namespace sorel::varnu::native {
namespace {

// The application is looked up when a message arrives, not when the listener is registered, so a
// message goes to whichever one is current then.
void TellApplication(const char* message, void (IApplication::*receive)(const std::string&)) {
    host::JavaMessages::Listen("Application", message, [receive](const std::string& text) {
        ((*IApplication::GetCurrentApp()).*receive)(text);
    });
}

}  // namespace

bool VarnuPlugin::IsDevice() { return Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && !Config::HOST_EDITOR; }

void VarnuPlugin::Init(int language, bool log) {
    java::native::JavaPlugin::Init();
    AdMobPlugin::Init();
    // SetParam enters OnUiThread again from inside this block, so UiThread::Run has to cope with a
    // call that is already on that thread.
    OnUiThread([&] {
        if (IsDevice()) {
            const host::JavaClass config = host::JavaTable::Bind("varnu.android.plugin.Config");
            host::JavaTable::CallStatic(config, "init", language, log);
            // Only a failure to set this field is swallowed, and Init then goes on. An exception
            // from the init call above still reaches the caller.
            try {
                host::JavaTable::SetStatic(config, "CLOCK_RECEIVER_ENABLE", Config::CLOCK_RECEIVER_ENABLE);
            } catch (const std::exception& e) {
                Swallow(e, "The clock receiver can't be switched.");
            }
        }
        // The listeners are registered without a Java side too.
        TellApplication("OnPermit", &IApplication::OnPermit);
        TellApplication("OnNotPermit", &IApplication::OnNotPermit);
        SetParam("ENGINE_VERSION", std::string(host::device::ENGINE_VERSION));
    });
}

void VarnuPlugin::Finish() {
    OnUiThread([] {
        if (IsDevice()) host::JavaTable::CallStatic({"varnu.android.plugin.Config"}, "finish");
    });
}

void VarnuPlugin::SetParam(const std::string& key, const std::string& value) { Tell("setParam", key, value); }
std::string VarnuPlugin::GetParam(const std::string& key) { return Ask("getParam", std::string(), key); }

void VarnuPlugin::LogAndroidOnly(const std::string& text) {
    if (IsDevice() && Config::PRINT) Log::Info(text);
}

}  // namespace sorel::varnu::native

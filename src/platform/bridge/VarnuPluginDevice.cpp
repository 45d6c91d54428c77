#include <algorithm>

#include "base/java/JCalendar.h"
#include "base/java/JSystem.h"
#include "base/java/StringEx.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "host/Device.h"
#include "platform/bridge/JavaCall.h"

namespace sorel::varnu::native {
namespace {

KeptAnswer<int> sdk;
KeptAnswer<std::string> release, model, packageName;
KeptAnswer<bool> isTablet;

template <class T>
T AskBuild(const char* javaClass, const char* field, const T& withoutJava) {
    return VarnuPlugin::IsDevice() ? host::JavaTable::GetStatic<T>({javaClass}, field) : withoutJava;
}

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

}  // namespace

int VarnuPlugin::GetSDK() {
    return sdk.Get([] { return AskBuild("android.os.Build$VERSION", "SDK_INT", 21); });
}

std::string VarnuPlugin::GetRelease() {
    return release.Get([] { return AskBuild<std::string>("android.os.Build$VERSION", "RELEASE", "5.0"); });
}

std::string VarnuPlugin::GetReleaseNumber() {
    std::string number = GetRelease();
    std::erase_if(number, [](char c) { return !IsDigit(c) && c != '.'; });
    return number.empty() ? "7.0" : number;
}

std::string VarnuPlugin::GetModel() {
    return model.Get([] { return AskBuild<std::string>("android.os.Build", "MODEL", "Editor"); });
}

std::string VarnuPlugin::GetPackageName() {
    return packageName.Get([] { return Ask("getPackageName", std::string()); });
}

int VarnuPlugin::GetEngineVersion() {
    int version = 0;
    for (const char c : host::device::ENGINE_VERSION) {
        if (c == '.') continue;
        if (!IsDigit(c)) break;
        version = version * 10 + (c - '0');
    }
    return version;
}

bool VarnuPlugin::IsTablet() {
    return isTablet.Get([] { return Ask("isTablet", false); });
}

std::array<int, 2> VarnuPlugin::GetBatteryInfo() {
    const auto info = Ask("getBatteryInfo", Array<int>(2));
    return {info[0], info[1]};
}

bool VarnuPlugin::IsDeviceSoundStopOnResume() {
    static constexpr const char* MODELS[] = {"SC-56B", "SM-A226B", "SM-A225F", "SM-A225M",
                                             "SCV48",  "SC-41A",   "SM-A415x"};
    static const std::string platform = Config::GetPlatform();
    return std::any_of(std::begin(MODELS), std::end(MODELS),
                       [&](const char* model) { return platform.find(model) != std::string::npos; });
}

bool VarnuPlugin::SupportsDepth24() {
    return OnUiThread([] {
        if (!IsDevice()) return true;
        const host::JavaClass gl{"android.opengl.GLES20"};
        const auto extensions = host::JavaTable::CallStatic<std::string>(
            gl, "glGetString", host::JavaTable::GetStatic<int>(gl, "GL_EXTENSIONS"));
        return StringEx::ToLowerCase(extensions).find("gl_oes_depth24") != std::string::npos;
    });
}

void VarnuPlugin::Vibrator(const std::vector<long long>& pattern) {
    Tell("vibrator", Array<int64_t>(pattern.begin(), pattern.end()));
}

bool VarnuPlugin::SetClockTime(long long time, int precision) {
    const auto trace = [](const char* step) { LogAndroidOnly(std::string("[VarnuPlugin.SetClockTime] ") + step); };
    trace("1");
    OnUiThread([&] {
        trace("[RunOnUiThread] 1-1");
        trace("[RunOnUiThread] 1-2");
        Tell("setClockTime", static_cast<int64_t>(time), precision);
        trace("[RunOnUiThread] 1-3");
    });
    trace("2");
    return IsDevice();
}

long long VarnuPlugin::GetClockTime() {
    return OnUiThread([] {
        return IsDevice() ? host::JavaTable::CallStatic<int64_t>(UTILITY, "getClockTime")
                          : int64_t{JSystem::CurrentTimeMillis()};
    });
}

std::string VarnuPlugin::GetDT(const std::string& dateFormat) {
    const std::string text = JCalendar().GetString(dateFormat);
    if (Config::PRINT) Log::Info("GetDT[" + text + "]");
    return text;
}

std::string VarnuPlugin::GetPF() {
    if (Config::PRINT) Log::Info("GetPF[android]");
    return "android";
}

std::optional<std::string> VarnuPlugin::GetPFUID() {
    if (Config::PRINT) Log::Info("GetPFUID[ (null) ]");
    return std::nullopt;
}

}  // namespace sorel::varnu::native

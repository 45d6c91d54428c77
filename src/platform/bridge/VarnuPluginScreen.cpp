#include <algorithm>

#include "app/IApplication.h"
#include "app/form/FormManagerBase.h"
#include "base/runtime/Config.h"
#include "base/value/Size.h"
#include "core/Numbers.h"
#include "host/draw/Screen.h"
#include "platform/ads/AdMobView.h"
#include "platform/bridge/JavaCall.h"
#include "platform/panel/FepPanel.h"

namespace sorel::varnu::native {
namespace {

KeptAnswer<int> systemBarHeight, statusBarPosition, appWidth, appHeight;

struct ScaleRequest {
    int width, height;        // of the game
    int appWidth, appHeight;  // that it has to fill
    int frame;
    bool operator==(const ScaleRequest&) const = default;
};

// The last answer about the scale.
std::mutex scaleMutex;
ScaleRequest scaleRequest{};
float scaleRatio = 0;
float scaleBase = 0;  // the length that filled the app area

host::Screen& Screen() { return host::Screen::GetInstance(); }

// The device tells its own pixels, and the screen may have only a part of them.
float ResolutionPercent() {
    const Ptr<IApplication> app = IApplication::GetCurrentApp();
    return app ? app->GetResolutionScaleRatio() : 100;
}

int AskPixels(const char* method) {
    const int pixels = host::JavaTable::CallStatic<int>(UTILITY, method);
    return ToInt(ResolutionPercent() * static_cast<float>(pixels) / 100 + 0.01F);
}

// Newer systems leave it to the layout.
bool HasStatusBar() {
    constexpr int LAST_SDK = 25;
    return Config::APPLI_TYPE != Config::APPLITYPE_STEAM &&
           (Config::APPLI_TYPE != Config::APPLITYPE_ANDROID || VarnuPlugin::GetSDK() <= LAST_SDK);
}

int AskAppHeight() {
    constexpr int WHOLE_SCREEN_SDK = 26;
    const bool whole = Config::BUILD_TYPE == Config::BUILDTYPE_SUGO && VarnuPlugin::GetSDK() >= WHOLE_SCREEN_SDK;
    return VarnuPlugin::IsDevice() && !whole ? AskPixels("getAppHeight") : Screen().Height();
}

// The device's keyboard may take a part of the screen, but not of the layout.
int LengthBesidePanel(int& last, int now) {
    if (!FepPanel::Current() || last == 0) last = now;
    return last;
}

float AskScaleRatio(const ScaleRequest& request) {
    if (VarnuPlugin::IsDevice()) {
        const int banner = Config::ADMOB_ENABLE ? ad::AdMobView::GetAdHeight() : 0;
        const float ratio =
            host::JavaTable::CallStatic<float>(UTILITY, "getScaleRatio", request.width, request.height, 0, -banner);
        return ratio * ResolutionPercent() / 100;
    }
    return std::min(static_cast<float>(request.appWidth) * 100 / static_cast<float>(request.width),
                    static_cast<float>(request.appHeight) * 100 / static_cast<float>(request.height));
}

}  // namespace

int VarnuPlugin::GetWidth() {
    static int last = 0;
    return OnUiThread([] { return LengthBesidePanel(last, Screen().Width()); });
}

int VarnuPlugin::GetHeight() {
    static int last = 0;
    return OnUiThread([] { return LengthBesidePanel(last, Screen().Height()); });
}

int VarnuPlugin::GetAppWidth() {
    if (Config::HOST_EDITOR) appWidth.Set(std::nullopt);  // its window changes at any time
    return appWidth.Get([] { return IsDevice() ? AskPixels("getAppWidth") : Screen().Width(); });
}

int VarnuPlugin::GetAppHeight() {
    if (Config::HOST_EDITOR) appHeight.Set(std::nullopt);
    return appHeight.Get(AskAppHeight);
}

void VarnuPlugin::UpdateAppSize() {
    const std::optional<int> width = appWidth.Known();
    const std::optional<int> height = appHeight.Known();
    if (!width || !height || (*width < *height) == (Screen().Width() < Screen().Height())) return;
    appWidth.Set(height);
    appHeight.Set(width);
}

void VarnuPlugin::ResetAppSize() {
    ResetResolution();
    GetAppWidth();
    GetAppHeight();
}

void VarnuPlugin::ResetResolution() {
    appWidth.Set(std::nullopt);
    appHeight.Set(std::nullopt);
}

Size VarnuPlugin::GetSteamScreenSize() {
    return OnUiThread([] {
        const int width = Screen().Width();
        const int height = Screen().Height();
        const int widest = height * 250 / 100;
        if (IApplication::screenLimit_ && width > widest) return Size(widest, height);
        return Size(width, width < height * 100 / 75 ? width * 75 / 100 : height);
    });
}

float VarnuPlugin::GetScaleRatio(int width, int height) {
    const ScaleRequest request{width, height, GetAppWidth(), GetAppHeight(), IApplication::TotalFrames()};
    {
        const std::lock_guard hold(scaleMutex);
        if (scaleRequest == request) return scaleRatio;
    }
    return OnUiThread([&] {
        const auto length = static_cast<float>(Config::LANDSCAPE_GAME ? height : width);
        if (FepPanel::Current() && scaleBase > 0) return length * 100 / scaleBase;
        const float ratio = AskScaleRatio(request);
        const std::lock_guard hold(scaleMutex);
        scaleRequest = request;
        scaleRatio = ratio;
        scaleBase = length * 100 / ratio;
        return ratio;
    });
}

int VarnuPlugin::GetSystemBarHeight() {
    return systemBarHeight.Get([] { return IsDevice() ? AskPixels("getSystemBarHeight") : 0; });
}

int VarnuPlugin::GetStatusBarHeight() {
    constexpr int LAST_ENGINE_WITHOUT = 529;
    if (!HasStatusBar()) return 0;
    return OnUiThread([] {
        if (GetEngineVersion() <= LAST_ENGINE_WITHOUT || !IsDevice()) return 0;
        return std::max(AskPixels("getStatusBarHeight"), 0);
    });
}

int VarnuPlugin::GetStatusBarPosition() {
    if (!HasStatusBar()) return 0;
    return statusBarPosition.Get([] { return Ask("getStatusBarPosition", 0); });
}

bool VarnuPlugin::IsFullscreen() {
    return OnUiThread([] { return Screen().IsFullscreen(); });
}

void VarnuPlugin::Fullscreen(bool enable) {
    if (Config::FULLSCREEN) return;
    OnUiThread([&] {
        Screen().SetFullscreen(enable);
        Tell("fullscreen", enable);
    });
}

std::optional<std::array<int, VarnuPlugin::SAFEAREA_MAX>> VarnuPlugin::GetSafeArea(bool) {
    if (!IsBezelless()) return std::nullopt;
    if (GetWidth() < GetHeight()) return std::array{0, 44, 0, 34};
    return std::array{44, 0, 44, 21};
}

bool VarnuPlugin::IsBezelless() {
    constexpr int EMULATED_PIXELS = 1125 * 2436;
    if (GetModel() == "CPH1851") return true;
    if (!Config::HOST_EDITOR || GetWidth() * GetHeight() != EMULATED_PIXELS) return false;
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    return !forms || !forms->IsCapturing();  // a screenshot shows no notch
}

Alignment VarnuPlugin::GetSensorHousing() {
    if (!IsBezelless()) return Alignment::None;
    if (GetWidth() < GetHeight()) return Alignment::Top;
    if (Config::HOST_EDITOR) return sensorHousingAlignment_;
    return OnUiThread([] {
        return Screen().GetOrientation() == host::Screen::Orientation::LANDSCAPE_LEFT ? Alignment::Left
                                                                                      : Alignment::Right;
    });
}

}  // namespace sorel::varnu::native

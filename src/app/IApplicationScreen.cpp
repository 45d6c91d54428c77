/*
 * Keeps the game's idea of its screen in step with the real one: scale, resolution, size and
 * orientation. SetResolutionScaleRatio only asks for a new resolution; UpdateResolution, called
 * through the frame, adopts the ratio once the screen has really taken the size. Until then, and
 * for some pictures after, IsResolutionChanging holds the drawing back. Sizes come in two kinds:
 * GetWidth and GetHeight follow the current resolution, GetWidth2 and GetHeight2 convert them back
 * to 100 percent.
 */
#include <algorithm>
#include <cmath>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "base/runtime/Config.h"
#include "base/runtime/DisplayMetrics.h"
#include "core/Numbers.h"
#include "host/draw/Screen.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::ui {
namespace {

using Orientation = host::Screen::Orientation;

constexpr int BASE = 240;                // the game's smallest screen
constexpr int LAYOUT_UPDATES = 20;       // the screen may still settle in the first updates
constexpr int SKIPPED_PICTURES = 10;     // after the resolution has changed
constexpr int RESOLUTION_PATIENCE = 60;  // pictures without the size that was asked for

}  // namespace

float IApplication::GetScaleRatio(bool forceAuto) {
    // NaN marks that no ratio is fixed. A fixed one shrinks with the resolution: 200 at 50 percent
    // gives 100.
    if (!forceAuto && !std::isnan(fixedScaleRatio_)) return fixedScaleRatio_ * resolutionScaleRatio_ / 100;
    return VarnuPlugin::GetScaleRatio(BASE, BASE);
}

void IApplication::SetResolutionScaleRatio(float percent) {
    const float target = resolutionScaleMax_ < percent ? resolutionScaleMax_ : percent;
    // A pending change is compared before the current ratio, so asking twice for the same target
    // doesn't start the wait again.
    if (target == (changeResolution_ ? changeResolution_->scaleRatio : resolutionScaleRatio_)) return;
    RunOnUiThread(
        [&] {
            host::Screen& screen = host::Screen::GetInstance();
            const auto scaled = [&](int size) {
                // The current size is taken back to 100 percent and then to the target: 960 at 50
                // percent is 1920 in full and 1440 at 75. The 0.01 lifts a float that falls just
                // short of a whole number.
                return ToInt(static_cast<float>(size) * 100 / resolutionScaleRatio_ * target / 100 + 0.01F);
            };
            changeResolution_ = Resolution{scaled(screen.Width()), scaled(screen.Height()), target, 0};
            screen.SetResolution(changeResolution_->width, changeResolution_->height);
            // The screen may have the wanted size already, and then the change is completed right
            // here.
            UpdateResolution();
        },
        true);
}

// The screen changes its size when the application asked for it, and with the window.
void IApplication::UpdateResolution() {
    VarnuPlugin::UpdateAppSize();
    const host::Screen& screen = host::Screen::GetInstance();
    if (changeResolution_) {
        // Both sides have to match. Until they do, the old ratio stays valid, because it still
        // belongs to the size on the screen.
        if (screen.Width() != changeResolution_->width || screen.Height() != changeResolution_->height) return;
        resolutionScaleRatio_ = changeResolution_->scaleRatio;
        resolutionChangedWait_ = SKIPPED_PICTURES;
        changeResolution_.reset();
    } else if (screen.Width() == DisplayMetrics::WidthPixels() && screen.Height() == DisplayMetrics::HeightPixels()) {
        // Nothing was asked for and the stored metrics still fit, so there is nothing to refresh.
        return;
    }
    DisplayMetrics::Update();
    VarnuPlugin::ResetResolution();
}

// Nothing is drawn meanwhile. A size that the screen never takes is given up.
bool IApplication::IsResolutionChanging() {
    // Calls are counted, not time, so asking from a further place would shorten this wait and the
    // patience below.
    if (resolutionChangedWait_ > 0) {
        resolutionChangedWait_--;
        return true;
    }
    // The 61st call without the size drops the change. The old ratio was never replaced, so
    // nothing has to be undone.
    if (changeResolution_ && ++changeResolution_->frames > RESOLUTION_PATIENCE) changeResolution_.reset();
    return changeResolution_.has_value();
}

// The ratio at which the shorter side has a whole multiple of the smallest screen's pixels.
float IApplication::GetHalfResolutionScaleRatio() {
    const int side = std::min(GetWidth2(), GetHeight2());
    const int hundredths = Div(side * 100, 2 * BASE);
    // Half the full side is measured in smallest screens and rounded up: 1080 gives 225
    // hundredths, so 3, and 720 / 1080 is about 66.7 percent. 960 gives exactly 2 and 50 percent.
    // A side of 200 would give 120, which the limit cuts to 100.
    const int multiple = hundredths / 100 + (hundredths % 100 >= 1 ? 1 : 0);
    return std::min(100.0F, static_cast<float>(multiple * BASE * 100) / static_cast<float>(side));
}

int IApplication::GetWidth() { return VarnuPlugin::GetAppWidth(); }
int IApplication::GetHeight() { return VarnuPlugin::GetAppHeight(); }

// An application width of 540 at 50 percent gives 1080.
int IApplication::GetWidth2() { return ToInt(static_cast<float>(GetWidth()) * 100 / resolutionScaleRatio_ + 0.01F); }
int IApplication::GetHeight2() { return ToInt(static_cast<float>(GetHeight()) * 100 / resolutionScaleRatio_ + 0.01F); }

int IApplication::GetOrientation() const {
    if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) return 1;
    switch (host::Screen::GetInstance().GetOrientation()) {
        case Orientation::LANDSCAPE_RIGHT:
            return 1;
        case Orientation::PORTRAIT_UPSIDE_DOWN:
            return 2;
        case Orientation::LANDSCAPE_LEFT:
            return 3;
        default:
            return 0;
    }
}

void IApplication::SetOrientation(int orientation) {
    // Takes quarter turns as GetOrientation returns them, or degrees: 3 and 270 mean the same.
    // Other codes, such as -1, leave the choice to the device.
    const auto of = [](int code) {
        switch (code) {
            case 0:
                return Orientation::PORTRAIT;
            case 1:
            case 90:
                return Orientation::LANDSCAPE_RIGHT;
            case 2:
            case 180:
                return Orientation::PORTRAIT_UPSIDE_DOWN;
            case 3:
            case 270:
                return Orientation::LANDSCAPE_LEFT;
            default:
                return Orientation::AUTOMATIC;
        }
    };
    host::Screen::GetInstance().SetOrientation(of(orientation));
}

void IApplication::ResetOrientation() { SetOrientation(defaultOrientation_); }

bool IApplication::IsSide() const {
    if (Config::HOST_EDITOR || Config::APPLI_TYPE == Config::APPLITYPE_STEAM) return true;
    const int orientation = GetOrientation();
    return orientation == 1 || orientation == 3;
}

// A window doesn't turn.
bool IApplication::IsAutoOrientation() const { return false; }

// Touches have to be moved where a status bar came or went without the application's doing. Where there is none, the
// window was resized.
void IApplication::WatchScreenSize() {
    const host::Screen& screen = host::Screen::GetInstance();
    const int width = screen.Width();
    const int height = screen.Height();
    const bool fullscreen = Canvas::GetInstance().IsFullscreen();
    // Landscape ends the recording of the portrait height. The last height recorded outside
    // fullscreen is then the measure: with 1840 stored, a portrait height of 1920 means that the
    // status bar has gone.
    if (width >= height) {
        updatePortraitHeight_ = false;
    } else if (updatePortraitHeight_) {
        if (!fullscreen) portraitHeight_ = height;
    } else if (portraitHeight_ > 0 && height > portraitHeight_ && !fullscreen) {
        illegalHiddenStatusBar_ = true;
    }
    if (lastScreenHeight_ == 0) lastScreenHeight_ = height;
    // Only the first 20 updates can switch the touch offset on, and it stays on once set. Later
    // changes of height are left alone here.
    if (height != lastScreenHeight_ && totalFrames_ < LAYOUT_UPDATES) {
        touchOffset_ |= VarnuPlugin::GetStatusBarHeight() > 0;
        lastScreenHeight_ = height;
    }
}

}  // namespace sorel::varnu::ui

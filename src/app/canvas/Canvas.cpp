/*
 * Sets up the one display and answers for its soft keys and its size. Labels pass from a pending
 * set to the shown set, and the back and menu lookups search the shown set for words from two
 * lists kept in lower case. The width comes from the platform bridge; so does the height, unless
 * an aspect ratio has been set, and then it follows from the width.
 */
#include "app/canvas/Canvas.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "app/IApplication.h"
#include "app/canvas/DepthProbe.h"
#include "app/canvas/KeyGroups.h"
#include "app/canvas/WheelPinch.h"
#include "app/form/FormManagerBase.h"
#include "app/joystick/GlyphList.h"
#include "base/java/StringEx.h"
#include "base/runtime/Config.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "host/input/HostKey.h"
#include "platform/bridge/VarnuPlugin.h"
#include "text/font/Font.h"
#include "text/language/Language.h"

namespace sorel::varnu::ui {
namespace {

// Indexed by the position that FindSoftLabel answers, so the order has to follow the label slots
// and a search may cover two at most.
constexpr int SOFT_KEYS[] = {Canvas::KEY_SOFT1, Canvas::KEY_SOFT2};

void Regist(std::vector<std::string>& words, const std::string& label) {
    const std::string word = StringEx::ToLowerCase(label);
    if (std::find(words.begin(), words.end(), word) == words.end()) words.push_back(word);
}

void Unregist(std::vector<std::string>& words, const std::string& label) {
    std::erase(words, StringEx::ToLowerCase(label));
}

}  // namespace

Canvas& Canvas::GetInstance() { return *GetInstance(true); }

// The pointer is set only after the constructor returns, so nothing run by the constructor may ask
// for the instance: with make true that would begin another one.
Ptr<Canvas> Canvas::GetInstance(bool make) {
    static Canvas* canvas = nullptr;
    if (!canvas && make) canvas = new Canvas;
    return canvas;
}

// The words listed here bypass Regist, so they have to be in lower case already.
Canvas::Canvas()
    : defaultFont_(MakeOwn<Font>()),
      backSoftLabels_{"戻る", "back", "中止", "cancel", "ｷｬﾝｾﾙ"},
      menuSoftLabels_{"メニュー", "ﾒﾆｭｰ", "menu"},
      aspectRatio_(std::numeric_limits<float>::quiet_NaN()),
      keyStateSelectToAButton_(Config::USE_FORMEDITOR || Config::FRAMEWORK),
      validKeys_(MakeKeyGroups()),
      onMousePinch_(MakeOwn<WheelPinch>(*this)),
      assignedKeyCodeZL_(host::HostKey::KEYPAD_0),
      assignedKeyCodeZR_(host::HostKey::KEYPAD_0 + 4) {
    const Ptr<IApplication> app = IApplication::GetCurrentApp();
    if (!app) return;  // nor a screen
    if (Config::IsConsole() || Language::IsJoystickEmulation()) joystickButtonDraw_ = MakeOwn<GlyphList>();
    SetScreenCursor(static_cast<float>(GetWidth() / 2), static_cast<float>(GetHeight() / 2));
    UpdateAdMobView();
    app->RunOnUpdate(ProbeDepthBits);
}

Canvas::~Canvas() = default;

void Canvas::SetSoftLabel(const SoftLabel& sk1, const SoftLabel& sk2, const SoftLabel& sk3, const SoftLabel& sk4) {
    softLabel_ = {sk1, sk2, sk3, sk4};
}

// Also shows labels still pending from the overload with four. A type outside 0 to 3 throws
// std::out_of_range, a negative one because the cast makes it huge.
void Canvas::SetSoftLabel(int type, const SoftLabel& label) {
    softLabel_.at(static_cast<size_t>(type)) = label;
    UpdateSoftLabel();
}

void Canvas::UpdateSoftLabel() { showSoftLabel_ = softLabel_; }

void Canvas::RegistBackSoftLabel(const std::string& label) { Regist(backSoftLabels_, label); }
void Canvas::UnregistBackSoftLabel(const std::string& label) { Unregist(backSoftLabels_, label); }
void Canvas::RegistMenuSoftLabel(const std::string& label) { Regist(menuSoftLabels_, label); }
void Canvas::UnregistMenuSoftLabel(const std::string& label) { Unregist(menuSoftLabels_, label); }

// The order of words decides, not that of the keys: with "cancel" on the first key and "back" on
// the second, "back" comes earlier in the list and the answer is 1. The whole label has to match.
// labels must not exceed 4, the size of the array.
int Canvas::FindSoftLabel(const std::vector<std::string>& words, int labels) const {
    std::array<SoftLabel, 4> shown = showSoftLabel_;
    for (SoftLabel& label : shown) {
        if (label) label = StringEx::ToLowerCase(*label);
    }
    for (const std::string& word : words) {
        const auto end = shown.begin() + labels;
        const auto label = std::find(shown.begin(), end, word);
        if (label != end) return static_cast<int>(label - shown.begin());
    }
    return -1;
}

int Canvas::GetShowBackSoftKey() const {
    const int label = FindSoftLabel(backSoftLabels_, 2);
    return label == -1 ? -1 : SOFT_KEYS[label];
}

int Canvas::GetShowMenuSoftKey() const {
    const int label = FindSoftLabel(menuSoftLabels_, 2);
    return label == -1 ? -1 : SOFT_KEYS[label];
}

int Canvas::GetWidth() { return VarnuPlugin::GetWidth(); }

int Canvas::GetHeight() {
    if (std::isnan(aspectRatio_)) return VarnuPlugin::GetHeight();
    // A ratio set from 16 by 9 is 56.25, so a width of 1280 gives 720. The 0.01 makes up for a
    // float result just short of a whole number.
    return ToInt(aspectRatio_ * static_cast<float>(GetWidth()) / 100 + 0.01F);
}

void Canvas::SetAspectRatio(int width, int height) {
    aspectRatio_ = static_cast<float>(height) * 100 / static_cast<float>(width);
}

void Canvas::SetAspectRatio() { aspectRatio_ = std::numeric_limits<float>::quiet_NaN(); }

int Canvas::GetStatusBarHeight() { return VarnuPlugin::GetStatusBarHeight(); }
int Canvas::GetStatusBarPosition() { return VarnuPlugin::GetStatusBarPosition(); }
bool Canvas::IsFullscreen() { return VarnuPlugin::IsFullscreen(); }

// A screenshot sets the screen's mode itself, and gives it back.
void Canvas::Fullscreen(bool enable) {
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    // A call during a capture is dropped, not kept for later.
    if (!forms || !forms->IsCapturing()) VarnuPlugin::Fullscreen(enable);
}

}  // namespace sorel::varnu::ui

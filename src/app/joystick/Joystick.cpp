/*
 * Decides whether button pictures are shown, draws them and answers key checks for buttons.
 * ShowButton draws at once, ShowFadeButton registers a glyph with the canvas, and ShowOnceButton
 * shows a hint until UpdateOnceButtons finds that its form has gone or no longer draws it. The
 * hints live in one list, loaded from the preferences at first use and written back whenever one
 * is added or hidden here.
 */
#include "app/joystick/Joystick.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/FormBase.h"
#include "app/form/FormManagerBase.h"
#include "base/runtime/Config.h"
#include "base/util/StringUtil.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "graphics/Matrix.h"
#include "graphics/Varnulib.h"
#include "host/Preferences.h"
#include "text/language/Language.h"

namespace sorel::varnu::ui {
namespace {

using Buttons = Joystick::Buttons;
using OnceButton = Joystick::OnceButton;

constexpr const char* ONCEBUTTON_PREF_KEY = "@ONCE_BUTTONS2";
constexpr int GLYPH_PERCENT = 34;  // of a glyph's picture, at a scale ratio of 100
constexpr float SHOULDER_DISTANCE = 12;

int KeyOf(Buttons button) { return Canvas::GetJoystickKey(static_cast<int>(button)); }

// A line is "button,key,visible". The key may hold commas itself; a damaged line is dropped.
std::vector<OnceButton> LoadOnceButtons() {
    std::vector<OnceButton> buttons;
    const std::string stored = host::Preferences::GetInstance().GetString(ONCEBUTTON_PREF_KEY);
    for (const std::string& line : StringUtil::Split(stored, "\n", true)) {
        const size_t first = line.find(',');
        const size_t last = line.rfind(',');
        int button = 0;
        // Equal positions mean one comma or none. The line "3,a,b,1" is cut at its first and last
        // comma into button 3, key "a,b" and visible.
        if (first == last || std::from_chars(line.data(), line.data() + first, button).ec != std::errc()) continue;
        buttons.push_back(
            {static_cast<Buttons>(button), line.substr(first + 1, last - first - 1), line.substr(last + 1) == "1"});
    }
    return buttons;
}

// The frame counter moves on before each draw, so a glyph of the last picture is one frame old.
bool WasSeenWithout(const OnceButton& once, FormBase& form) {
    // The form must be in front and not waiting, since otherwise a missing glyph says nothing.
    // Last drawn in frame 100, a hint still counts as present at 101 and as missing from 102.
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    return form.CheckMainWindow() && forms->GetTopForm() == &form && !forms->IsWait() &&
           IApplication::TotalFrames() - once.lastDrawFrame_ > 1;
}

}  // namespace

bool Joystick::IsShown() {
    // The first of the two settings that is on decides alone. With neither, the device in use
    // counts, and on a console an unknown device is taken for a controller.
    if (Config::HOST_EDITOR) return Config::IsConsole() || Language::IsJoystickEmulation();
    if (Config::JOYSTICK_ENABLE) return Config::IsConsole();
    const InputDevices device = Canvas::GetInstance().GetCurrentInputDevice();
    return device == InputDevices::Joystick || (Config::IsConsole() && device == InputDevices::Unknown);
}

void Joystick::ShowButton(Graphics& g, Buttons button, float x, float y, int scaleRatio) {
    if (button == Buttons::None || !IsShown()) return;
    // Whole numbers: a ratio of 100 gives 34 and thus a scale of 0.34; 150 gives 51.
    const int percent = scaleRatio * GLYPH_PERCENT / 100;
    const float scale = static_cast<float>(percent) / 100;
    if (percent != 100) g.PushMatrix(Matrix::Scale(scale, scale, 0, 0));
    const Guard pop([&] {
        if (percent != 100) g.PopMatrix();
    });
    Varnulib::DrawButtons(g, ToInt(x), ToInt(y), static_cast<int>(button), 0, true);
}

void Joystick::ShowFadeButton(Graphics& g, Buttons button, float x, float y, int registerID, int scaleRatio) {
    if (button == Buttons::None || !IsShown()) return;
    Canvas& canvas = Canvas::GetInstance();
    canvas.SetSteamOffsetEnable(false);
    // The canvas gets a place with the origin and the scale in percent worked in: at scale 200, an
    // origin of 30 and an x of 20 give 100.
    canvas.SetJoystickButtonDraw(static_cast<int>(button), ToInt(g.GetScale() * (g.GetOriginFX() + x) / 100),
                                 ToInt(g.GetScale() * (g.GetOriginFY() + y) / 100), registerID, scaleRatio);
    canvas.SetSteamOffsetEnable(true);
}

void Joystick::ShowOnceButton(Graphics& g, Buttons button, float x, float y, const std::string& key, int scaleRatio) {
    if (button == Buttons::None || !IsShown()) return;
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    const Ref<FormBase> form = forms ? forms->GetCurrentForm() : nullptr;
    // The form's type is part of the key, so two types of form may use the same one: "Menu" and
    // "ok" give "Menu_ok".
    const std::string fullKey = (form ? form->GetTypeName() : "") + "_" + key;
    std::vector<OnceButton>& buttons = GetOnceButtons();
    auto once = std::ranges::find_if(
        buttons, [&](const OnceButton& known) { return known.button_ == button && known.key_ == fullKey; });
    if (once == buttons.end()) {
        once = buttons.insert(once, {button, fullKey, true});
        SaveOnceButtons();
    }
    // An entry is tied to the first form that shows it; UpdateOnceButtons leaves entries without a
    // form alone.
    if (!once->hasForm_) once->form_ = form, once->hasForm_ = form != nullptr;
    // A hidden entry stays in the list; were it removed, the next call would add it as new and
    // visible.
    if (!once->visible_) return;
    ShowButton(g, button, x, y, scaleRatio);
    once->lastDrawFrame_ = IApplication::TotalFrames();
}

void Joystick::ShowOnceButtonZLZR(Graphics& g, float x, float y, float width, const std::string& key, int scaleRatio) {
    // Both share the key but differ in the button, so each is an entry of its own. With x 100 and
    // width 50 they stand at 88 and 162.
    ShowOnceButton(g, Buttons::ZL, x - SHOULDER_DISTANCE, y, key, scaleRatio);
    ShowOnceButton(g, Buttons::ZR, x + width + SHOULDER_DISTANCE, y, key, scaleRatio);
}

std::vector<OnceButton>& Joystick::GetOnceButtons() {
    static std::vector<OnceButton> onceButtons = LoadOnceButtons();
    return onceButtons;
}

void Joystick::SaveOnceButtons() {
    std::string text;
    for (const OnceButton& once : GetOnceButtons()) {
        // A key must not hold a line break, since loading splits the text there.
        text += fmt::format("{}{},{},{:d}", text.empty() ? "" : "\n", static_cast<int>(once.button_), once.key_,
                            once.visible_);
    }
    host::Preferences::GetInstance().SetString(ONCEBUTTON_PREF_KEY, text);
    host::Preferences::GetInstance().Save();
}

void Joystick::UpdateOnceButtons() {
    for (OnceButton& once : GetOnceButtons()) {
        if (!once.visible_ || !once.hasForm_) continue;
        const Ref<FormBase> form = once.form_.Lock();
        if (form && form->IsAlive() && !WasSeenWithout(once, *form)) continue;
        // Saved at once, so the hint stays hidden after a restart too, until ResetOnceButtons.
        once.visible_ = false;
        SaveOnceButtons();
    }
}

void Joystick::ResetOnceButtons() {
    host::Preferences::GetInstance().DeleteKey(ONCEBUTTON_PREF_KEY);
    host::Preferences::GetInstance().Save();
    // Both copies have to go: entries left in memory would be written back by the next save.
    GetOnceButtons().clear();
}

bool Joystick::CheckKeyPulse(Buttons button) {
    // None is tested first, so that KeyOf is never asked for it; the two checks below do the same.
    return button != Buttons::None && Canvas::GetInstance().CheckKeyPulse(KeyOf(button));
}

bool Joystick::CheckKeyState(Buttons button) {
    return button != Buttons::None && Canvas::GetInstance().CheckKeyState(KeyOf(button));
}

bool Joystick::CheckKeyRepeat(Buttons button) {
    return button != Buttons::None && Canvas::GetInstance().CheckKeyRepeat(KeyOf(button));
}

}  // namespace sorel::varnu::ui

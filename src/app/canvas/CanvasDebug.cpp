/*
 * Draws the debug overlays, canvas and controller state aligned right and the list of forms
 * aligned left, and answers whether time or game skipping is on. Both overlays pass a lambda to
 * DrawLines, which owns the font and the y position and hands back a function that prints one
 * line. Without Config::DEBUG they draw nothing, and the skip queries are false outside the host
 * editor.
 */
#include <fmt/format.h>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/FormBase.h"
#include "app/form/FormManagerBase.h"
#include "base/runtime/Config.h"
#include "core/Guard.h"
#include "core/Swallow.h"
#include "graphics/Graphics.h"
#include "host/draw/Screen.h"
#include "host/input/Input.h"

namespace sorel::varnu::ui {
namespace {

constexpr int TOP = 112;
constexpr int MARGIN = 8;
constexpr int LINE_GAP = 2;
constexpr int INFO_FONT = 36;
constexpr int BOX_COLOR = Argb(0x80000000);

struct PadRow {
    const char* label;
    int input;
};

// One index stands for both directions here, as the axis value carries the sign.
constexpr PadRow STICKS[] = {{"L-Stick-LR", Canvas::JOYSTICK_INDEX_StickLLeft},
                             {"L-Stick-UD", Canvas::JOYSTICK_INDEX_StickLUp},
                             {"R-Stick-LR", Canvas::JOYSTICK_INDEX_StickRLeft},
                             {"R-Stick-UD", Canvas::JOYSTICK_INDEX_StickRUp}};

constexpr PadRow BUTTONS[] = {
    {"Button A", Canvas::JOYSTICK_INDEX_A},        {"Button B", Canvas::JOYSTICK_INDEX_B},
    {"Button X", Canvas::JOYSTICK_INDEX_X},        {"Button Y", Canvas::JOYSTICK_INDEX_Y},
    {"Button L", Canvas::JOYSTICK_INDEX_L},        {"Button R", Canvas::JOYSTICK_INDEX_R},
    {"Button ZL", Canvas::JOYSTICK_INDEX_ZL},      {"Button ZR", Canvas::JOYSTICK_INDEX_ZR},
    {"Button +", Canvas::JOYSTICK_INDEX_Plus},     {"Button -", Canvas::JOYSTICK_INDEX_Minus},
    {"D-Pad Left", Canvas::JOYSTICK_INDEX_Left},   {"D-Pad Up", Canvas::JOYSTICK_INDEX_Up},
    {"D-Pad Right", Canvas::JOYSTICK_INDEX_Right}, {"D-Pad Down", Canvas::JOYSTICK_INDEX_Down}};

// Calls write with a function that draws the next line.
template <class Write>
void DrawLines(Graphics& g, int x, int y, int fontSize, int anchor, Write write) {
    // Set before any line is drawn, since DrawStringBG measures with the current font.
    g.PushFont(fontSize);
    const Guard pop([&] { g.PopFont(); });
    try {
        write([&](const std::string& text) {
            Canvas::DrawStringBG(g, text, x, y, fontSize, Graphics::WHITE, BOX_COLOR, anchor);
            // y is this function's own copy and moves on from line to line: 112, 150, 188 with a
            // font of 36.
            y += fontSize + LINE_GAP;
        });
    } catch (const std::exception& e) {
        // Lines drawn before the exception stay, and the font is still popped, as the guard lies
        // outside the try.
        Swallow(e, "The debug overlay");
    }
}

}  // namespace

void Canvas::DrawStringBG(Graphics& g, const std::string& text, int x, int y, int fontSize, int textColor, int bgColor,
                          int anchor) {
    const int width = g.StringWidth(text);
    // x is the right edge under ANCHOR_RIGHT: at x = 1912 a text 300 wide gets its box from 1612.
    g.FillRect(anchor & Graphics::ANCHOR_RIGHT ? x - width : x, y + 1, width, fontSize, bgColor);
    g.DrawString(text, x, y, anchor, textColor);
}

void Canvas::DrawDebugInfo(Graphics& g, int dx, int dy) {
    if (!Config::DEBUG) return;
    g.SetColor(Graphics::BLUE);
    // -1 picks the default place; any other dx is the right edge of the text, not its left.
    const int x = dx == -1 ? GetWidth() - MARGIN : dx;
    DrawLines(g, x, dy == -1 ? TOP : dy, INFO_FONT, Graphics::ANCHOR_RIGHT, [&](const auto& line) {
        const host::Screen& screen = host::Screen::GetInstance();
        line(fmt::format("Screen({},{})", screen.Width(), screen.Height()));
        line(fmt::format("Keyboard[{}]", host::Input::GetInstance().Frame().Typed()));
        line(fmt::format("hasJoystick_[{}]", hasJoystick_ ? "True" : "False"));
        // Leaves only the lambda: the three lines above are the whole list then.
        if (!Config::JOYSTICK_ENABLE) return;
        // These readings skip the input guards, so they move even while GetJoystickPress answers
        // false.
        for (const auto& [label, input] : STICKS) line(fmt::format("{}[{:.2f}]", label, GetJoystickAxis(input)));
        for (const auto& [label, input] : BUTTONS)
            line(fmt::format("{}[{}]", label, GetJoystickButton(input) ? "o" : "x"));
    });
}

void Canvas::DrawDebugForm(Graphics& g) {
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    if (!Config::DEBUG || !forms) return;
    g.SetColor(Graphics::WHITE);
    // The ratio is in percent: 300 gives a font of 36.
    const int fontSize = ToInt(IApplication::GetCurrentApp()->GetScaleRatio(false) * 12 / 100);
    DrawLines(g, MARGIN, TOP, fontSize, Graphics::ANCHOR_LEFT, [&](const auto& line) {
        for (int i = 0; i < forms->GetFormsNum(); i++) {
            FormBase& form = *forms->GetForm(i);
            line(fmt::format("{}    SoftKey({},{})", form.ToString(), form.GetLeftSoftLabel().value_or(""),
                             form.GetRightSoftLabel().value_or("")));
        }
    });
}

bool Canvas::IsTimeSkip() { return Config::HOST_EDITOR && timeSkipStart_ != 0; }

bool Canvas::IsGameSkip() const {
    if (!Config::HOST_EDITOR) return false;
    const host::InputSnapshot& input = host::Input::GetInstance().Frame();
    const bool control = input.IsHeld(host::HostKey::LEFT_CONTROL) || input.IsHeld(host::HostKey::RIGHT_CONTROL);
    // The right mouse button is enough alone, while Control counts only with the meta key enabled.
    return onMouseRight_ || (control && IApplication::IsMetaKeyEnable());
}

}  // namespace sorel::varnu::ui

/*
 * Draws the dialog or the text input over a darkened screen and takes the pointer's clicks while
 * doing so. Both layouts place their parts in a centred box; s turns layout units into pixels,
 * while the fonts go by inputScale_. Hit tests use the very boxes that are being drawn, so a click
 * is noticed during drawing, and End may already have changed the mode when Draw returns.
 */
#include <algorithm>

#include "app/IApplication.h"
#include "app/gui/FallbackGui.h"
#include "core/Guard.h"
#include "graphics/Graphics.h"
#include "host/dialogs/Wrap.h"
#include "host/draw/Screen.h"
#include "host/draw/TextStyle.h"
#include "host/input/Input.h"
#include "text/font/Font.h"

namespace sorel::varnu::ui {
namespace {

// In units of the scale.
constexpr float LABEL_H = 45;
constexpr float BUTTON_W = 80;
constexpr float BUTTON_H = 28;
constexpr float INPUTFIELD_W = 200;
constexpr float INPUTFIELD_H = 26;
constexpr float OFFSET = 12;
constexpr float BOX_W = 240;
constexpr float BOX_H = 127;
constexpr float MESSAGE_BOX_H = 160;
constexpr float OFFSET_FRAME = 4;
constexpr float SPACE = 4;
constexpr int CONTROL_FONT = 20;
constexpr int MESSAGE_FONT = 12;

constexpr int SHADE = Argb(0x80000000);
constexpr int BOX = Rgb(0x1A1A1F);
constexpr int CONTROL = Rgb(0x34343C);
constexpr int SELECTED_CONTROL = Rgb(0x55556A);
constexpr int BUTTON_TEXT = Rgb(0xB3B3B3);

constexpr int MIDDLE = Graphics::ANCHOR_MIDDLE;
constexpr int CENTRED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

// The first finger, or the mouse of a desktop host.
struct Pointer {
    // Without a finger or a mouse the point stays left of and above the screen, where it hits no
    // button.
    float x = -1, y = -1, dy = 0;
    bool wentDown = false, wentUp = false;

    Pointer() {
        const host::InputSnapshot& input = host::Input::GetInstance().Frame();
        // The host's y runs the other way from the one used for drawing: at a height of 720, a
        // touch at 700 becomes 20. dy changes its sign for the same reason; for a mouse it stays
        // 0.
        const auto height = static_cast<float>(host::Screen::GetInstance().Height());
        if (!input.Touches().empty()) {
            const host::Touch& touch = input.Touches()[0];
            x = touch.x, y = height - touch.y, dy = -touch.dy;
            wentDown = touch.phase == host::Touch::BEGAN, wentUp = touch.phase == host::Touch::ENDED;
        } else if (host::Input::IsDesktop()) {
            x = input.MouseX(), y = height - input.MouseY();
            wentDown = input.MouseWentDown(0), wentUp = input.MouseWentUp(0);
        }
    }
    bool IsIn(const RectF& box) const { return x >= box.X && x < box.Right() && y >= box.Y && y < box.Bottom(); }
};

// The mark keeps what the player typed, and what is translated already, from being translated.
std::string Literal(std::string_view text) { return std::string(text) + '\b'; }

void Fill(Graphics& g, const RectF& box, int color) { g.FillRect(box.X, box.Y, box.Width, box.Height, color); }

// Darkens the screen and gives the inside of a framed box in its middle.
RectF DrawBox(Graphics& g, float width, float height, float s) {
    const host::Screen& screen = host::Screen::GetInstance();
    const RectF box(static_cast<float>(screen.Width() / 2) - width / 2,
                    static_cast<float>(screen.Height() / 2) - height / 2, width, height);
    g.FillRect(0, 0, screen.Width(), screen.Height(), SHADE);
    g.FillRect(box.X - s, box.Y - s, width + 2 * s, height + 2 * s, Graphics::WHITE);
    Fill(g, box, BOX);
    return box;
}

RectF Centred(const RectF& box, float top, float width, float height) {
    return {box.X + (box.Width - width) / 2, top, width, height};
}

}  // namespace

const std::vector<std::string>& FallbackGui::Lines::Of(Graphics& g, const std::string& text, float boxWidth) {
    // The caller pushes its font first, because the font's height is compared here and its style
    // decides the line breaks.
    if (width == boxWidth && fontSize == g.GetFont().GetHeight()) return lines;
    width = boxWidth;
    fontSize = g.GetFont().GetHeight();
    lines = host::Wrap(text, g.GetFont().GetTextStyle(), width);
    for (std::string& line : lines) line = Literal(line);
    return lines;
}

void FallbackGui::PushFont(Graphics& g, int size) const { g.PushFont(ToInt(inputScale_ * static_cast<float>(size))); }

void FallbackGui::Draw(Graphics& g, float scale) {
    g.BeginState();
    Graphics::PushAutoTextLayout(false);
    const Guard end([&] {
        Graphics::PopAutoTextLayout();
        g.EndState();
    });
    // Any mode but the dialog's takes the second branch, so call this only while one of the two is
    // open.
    guiMode_ == IApplication::GUI_MODE_DIALOG ? DrawDialog(g, scale) : DrawInput(g, scale);
}

void FallbackGui::DrawDialog(Graphics& g, float s) {
    const RectF box = DrawBox(g, (BOX_W + OFFSET_FRAME) * s, MESSAGE_BOX_H * s, s);
    g.FillRect(box.X, box.Y + LABEL_H * s, box.Width, s, Graphics::WHITE);
    DrawTitle(g, {box.X, box.Y, box.Width, LABEL_H * s});
    // In units, the message starts at 4 + 45 + 1 = 50, the 1 being the line under the title. The
    // buttons start at 160 - 32 = 128, which leaves 128 - 4 - 50 = 74 for the message.
    const float messageTop = box.Y + (SPACE + LABEL_H + 1) * s;
    const float buttonsTop = box.Bottom() - (SPACE + BUTTON_H) * s;
    DrawMessage(g, Centred(box, messageTop, INPUTFIELD_W * s, buttonsTop - SPACE * s - messageTop));
    // Two buttons take 2 * 84 = 168 units. Three would need 252, more than the box's 244, so they
    // share the 244 and get narrower.
    const float rowWidth = std::min(box.Width, static_cast<float>(buttons_.size()) * (BUTTON_W + SPACE) * s);
    DrawButtons(g, Centred(box, buttonsTop, rowWidth, BUTTON_H * s), s);
}

void FallbackGui::DrawInput(Graphics& g, float s) {
    const RectF box = DrawBox(g, BOX_W * s, BOX_H * s, s);
    DrawTitle(g, {box.X, box.Y + 5 * s, box.Width, LABEL_H * s});
    DrawField(g, Centred(box, box.Y + (LABEL_H + OFFSET) * s, INPUTFIELD_W * s, INPUTFIELD_H * s), s);
    DrawButtons(g, Centred(box, box.Bottom() - (SPACE + BUTTON_H) * s, box.Width - SPACE * s, BUTTON_H * s), s);
}

void FallbackGui::DrawTitle(Graphics& g, const RectF& box) {
    PushFont(g, guiFontSizeLabel_);
    const std::vector<std::string>& lines = titleLines_.Of(g, inputTitle_, box.Width);
    const auto step = static_cast<float>(g.GetFont().GetHeight());
    // y is the middle of the first line, hence one step less than there are lines. Two lines of
    // height 15 in a box of 45 are centred at 15 and 30.
    float y = box.Y + (box.Height - step * static_cast<float>(lines.size() - 1)) / 2;
    for (const std::string& line : lines) {
        g.DrawString(line, box.X + box.Width / 2, y, CENTRED, Graphics::WHITE);
        y += step;
    }
    g.PopFont();
}

// A long message is scrolled by the wheel or by dragging.
void FallbackGui::DrawMessage(Graphics& g, const RectF& box) {
    PushFont(g, MESSAGE_FONT);
    const std::vector<std::string>& lines = messageLines_.Of(g, field_.Text(), box.Width);
    const float step = static_cast<float>(g.GetFont().GetHeight()) * 1.2F;
    const float height = step * static_cast<float>(lines.size());
    const Pointer pointer;
    // The wheel counts wherever the pointer is, dragging only inside the message. The text follows
    // the finger: moving up gives a negative dy, which raises scroll_.
    scroll_ -= host::Input::GetInstance().Frame().Scroll() * step + (pointer.IsIn(box) ? pointer.dy : 0);
    // The upper limit is the part that doesn't fit; it is 0 for a short message, which therefore
    // never moves.
    scroll_ = std::clamp(scroll_, 0.0F, std::max(0.0F, height - box.Height));
    if (height > box.Height) {
        // The bar repeats the text's proportions: for a box of 74 and a text of 148 it is 37 high,
        // and at the full scroll of 74 it begins at 37, so it ends level with the box.
        const float shown = box.Height / height;
        g.FillRect(box.Right() + inputScale_, box.Y + scroll_ * shown, 2 * inputScale_, box.Height * shown,
                   BUTTON_TEXT);
    }
    g.PushClip(box.X, box.Y, box.Width, box.Height);
    float y = box.Y - scroll_ + step / 2;
    for (const std::string& line : lines) {
        g.DrawString(line, box.X, y, MIDDLE, Graphics::WHITE);
        y += step;
    }
    g.PopClip();
    g.PopFont();
}

// A long text moves to the left, so that the cursor stays in sight.
void FallbackGui::DrawField(Graphics& g, const RectF& box, float s) {
    if (const Pointer pointer; pointer.wentDown && pointer.IsIn(box)) guiSelect_ = FIELD;
    Fill(g, box, guiSelect_ == FIELD ? SELECTED_CONTROL : CONTROL);
    PushFont(g, CONTROL_FONT);
    const float cursor = g.StringWidthF(Literal(field_.BeforeCursor()));
    // With s = 1 and a box of 200, the cursor has 195 units. At 250 the text moves left by 55, so
    // the cursor stands 197 from the box's left edge, just inside the right one.
    const float x = box.X + 2 * s - std::max(0.0F, cursor - (box.Width - 5 * s));
    g.PushClip(box.X, box.Y, box.Width, box.Height);
    g.DrawString(Literal(field_.Shown()), x, box.Y + box.Height / 2, MIDDLE, Graphics::WHITE);
    if (guiSelect_ == FIELD) g.FillRect(x + cursor, box.Y + 2 * s, s, box.Height - 4 * s, Graphics::WHITE);
    g.PopClip();
    g.PopFont();
}

void FallbackGui::DrawButtons(Graphics& g, const RectF& row, float s) {
    const Pointer pointer;
    const float step = row.Width / static_cast<float>(buttons_.size());
    int touched = -1;
    PushFont(g, CONTROL_FONT);
    for (int i = 0; i < static_cast<int>(buttons_.size()); i++) {
        const RectF box(row.X + static_cast<float>(i) * step + SPACE * s / 2, row.Y, step - SPACE * s, row.Height);
        if (pointer.IsIn(box)) touched = i;
        // While a button is held down, it takes the highlight from the one selected by keys. For
        // the text field SelectedButton gives -1, which matches no button.
        const bool selected = i == (pressed_ >= 0 ? pressed_ : SelectedButton());
        Fill(g, box, selected ? SELECTED_CONTROL : CONTROL);
        g.SetColor(selected ? Graphics::WHITE : BUTTON_TEXT);
        g.DrawText(Literal(buttons_[static_cast<size_t>(i)].text), box.X + s, box.Y + box.Height / 2, box.Width - 2 * s,
                   CENTRED);
    }
    g.PopFont();
    // The press is handled before the release, so that both within one frame still make a click.
    if (pointer.wentDown) pressed_ = touched;
    // Letting go ends the press wherever the pointer is, but closes only on the button that was
    // pressed. When press and release both missed the buttons, the two values are equal at -1,
    // hence the last test.
    if (pointer.wentUp && std::exchange(pressed_, -1) == touched && touched >= 0) {
        End(buttons_[static_cast<size_t>(touched)].result);
    }
}

}  // namespace sorel::varnu::ui

/*
 * Lays out, draws and runs a modal box whose outcome is the number of a pressed button. LayOut
 * turns the texts and the screen's size into boxes in pixels, with y counted down from the top;
 * Draw paints from them and the pointer methods test against them. The input methods leave their
 * outcome in pressed_. Run feeds them events until it is set, while a caller that goes without Run
 * shows the panel itself and asks Pressed.
 */
#include "host/dialogs/Panel.h"

#include <SDL.h>

#include <algorithm>
#include <array>

#include "core/Guard.h"
#include "host/dialogs/Wrap.h"
#include "host/draw/HostMaterial.h"
#include "host/draw/LostDisplay.h"
#include "host/draw/Overlay.h"
#include "host/draw/Painter.h"
#include "host/draw/Screen.h"
#include "host/draw/Shader.h"
#include "host/draw/TextStyle.h"
#include "host/draw/Vec3.h"
#include "host/input/HostKey.h"
#include "host/input/Input.h"
#include "host/sound/SoundDevice.h"
#include "host/threads/Clock.h"

namespace sorel::host {
namespace {

constexpr Color SHADE = {0, 0, 0, 0.5f};
constexpr Color PAPER = {0.97f, 0.95f, 0.9f, 1};
constexpr Color INK = {0.2f, 0.18f, 0.16f, 1};
constexpr Color ACCENT = {0.18f, 0.42f, 0.36f, 1};
constexpr Color ACCENT_DARK = {0.12f, 0.3f, 0.26f, 1};
constexpr Color MARK = {0.96f, 0.62f, 0.2f, 1};
constexpr Color MARKED_TEXT = {0.99f, 0.85f, 0.62f, 1};
constexpr Color WHITE = {1, 1, 1, 1};

// At a screen 480 pixels wide.
constexpr float MARGIN = 20;
constexpr float BOX_WIDTH = 400;
constexpr float BUTTON_HEIGHT = 48;
constexpr float MARK_WIDTH = 4;
constexpr float GAP = 12;
constexpr int TITLE_SIZE = 20;
constexpr int TEXT_SIZE = 18;
// In pixels of the screen and not scaled, unlike the sizes above it.
constexpr int SMALLEST_SIZE = 10;

// Takes y from the top, while the painter's corners count from the bottom: on a screen 800 high, y
// = 100 with a height of 50 becomes the span from 650 to 700.
void FillRect(float x, float y, float width, float height, const Color& color) {
    static const Ref<const Shader> shader = MakeRef<Shader>(
        "Panel", Shader::Rules{.vertexColor = true, .blend = Shader::Blend::NORMAL, .depthTest = false});
    const float top = static_cast<float>(Screen::GetInstance().Height()) - y;
    const std::array<Vec3, 4> corners = {
        {{x, top - height, 0}, {x + width, top - height, 0}, {x + width, top, 0}, {x, top, 0}}};
    Painter::GetInstance().SetPass({.shader = shader});
    Painter::GetInstance().DrawQuads(corners, color);
}

// The largest size, up to the style's own, at which the text isn't wider.
int SizeToFit(const std::string& text, TextStyle style, float width) {
    while (style.size > SMALLEST_SIZE && style.Measure(text).x > width) style.size--;
    return style.size;
}

void DrawCentred(const std::string& text, const TextStyle& style, float x, float y, float width, float height) {
    const Vec2 size = style.Measure(text);
    Painter::GetInstance().DrawLabel(text, style, x + (width - size.x) / 2, y + (height - size.y) / 2);
}

// The input method shows its candidates beside the field.
void PlaceCandidates(float x, float y, float width, float height) {
    // Two window points 100 apart are mapped into the picture, and the inverse of that gives SDL
    // the field in window coordinates. If they land 200 pixels apart, scale is 0.5, and a field at
    // x = 60 with left = 0 is reported at 30.
    const Screen& screen = Screen::GetInstance();
    float left = 0, top = 0, right = 100, bottom = 100;
    screen.FromWindow(left, top);
    screen.FromWindow(right, bottom);
    const float scale = 100 / (right - left);
    const float above = static_cast<float>(screen.Height()) - top;
    const SDL_Rect rect = {static_cast<int>((x - left) * scale), static_cast<int>((y - above) * scale),
                           static_cast<int>(width * scale), static_cast<int>(height * scale)};
    SDL_SetTextInputRect(&rect);
}

}  // namespace

Panel::Panel(std::string title, const std::string& message, std::vector<std::string> buttons)
    : title_(std::move(title)), message_(message), buttons_(std::move(buttons)), opened_(Clock::SteadyMillis()) {
    LayOut();
}

// A name is typed anew, and a long text is gone on with.
void Panel::AddField(std::string_view text, int maxLength) {
    constexpr int LONGEST_NAME = 40;
    field_.emplace(text, maxLength);
    field_->Mark(maxLength > 0 && maxLength <= LONGEST_NAME);
    // The field takes room from the message, so everything is placed anew; fieldBox_ is of use
    // only after that.
    LayOut();
    PlaceCandidates(fieldBox_.x, fieldBox_.y, fieldBox_.width, fieldBox_.height);
}

// Sums up the fixed heights first, gives the message what the screen has left, and then places the
// parts from the box's edges. On a screen of 480 by 480 with a title, a message and no field, rest
// is 44 + 88 + 12 = 144, so room is (480 - 40 - 144) / 25.2, which is 11 lines of size 18.
void Panel::LayOut() {
    const auto width = static_cast<float>(Screen::GetInstance().Width());
    const auto height = static_cast<float>(Screen::GetInstance().Height());
    scale_ = std::min(width, height) / 480;
    const auto scaled = [&](float size) { return size * scale_; };

    const float titleHeight = title_.empty() ? 0 : scaled(TITLE_SIZE + 2 * GAP);
    const float fieldHeight = field_ ? scaled(BUTTON_HEIGHT + GAP) : 0;
    const float rest =
        titleHeight + fieldHeight + scaled(BUTTON_HEIGHT + 2 * MARGIN) + (message_.empty() ? 0 : scaled(GAP));
    titleSize_ = static_cast<int>(scaled(TITLE_SIZE));
    // TitleStyle reads titleSize_, so the full size has to be stored first as the starting point.
    titleSize_ = SizeToFit(title_, TitleStyle(), scaled(BOX_WIDTH - MARGIN));
    // A long message gets smaller letters, and what still doesn't fit is left out.
    size_t room = 0;
    for (textSize_ = static_cast<int>(scaled(TEXT_SIZE));; textSize_--) {
        lines_ = message_.empty() ? std::vector<std::string>()
                                  : Wrap(message_, {.size = textSize_}, scaled(BOX_WIDTH - 2 * MARGIN));
        // A screen too low for the rest would give a negative number, which can't be converted to
        // size_t; it counts as no room.
        room = static_cast<size_t>(std::max(0.0f, (height - scaled(2 * MARGIN) - rest) / (textSize_ * 1.4f)));
        if (lines_.size() <= room || textSize_ <= SMALLEST_SIZE) break;
    }
    if (lines_.size() > room) lines_.resize(room);

    box_.width = scaled(BOX_WIDTH);
    box_.height = rest + static_cast<float>(lines_.size()) * textSize_ * 1.4f;
    box_.x = (width - box_.width) / 2;
    box_.y = (height - box_.height) / 2;
    linesTop_ = box_.y + titleHeight + scaled(MARGIN);
    const float buttonTop = box_.y + box_.height - scaled(BUTTON_HEIGHT + MARGIN);
    const float left = box_.x + scaled(MARGIN);
    const float inside = box_.width - scaled(2 * MARGIN);
    fieldBox_ = {left, buttonTop - fieldHeight, inside, scaled(BUTTON_HEIGHT)};
    buttonBoxes_.clear();
    const auto count = static_cast<float>(buttons_.size());
    const float buttonWidth = (inside - (count - 1) * scaled(GAP)) / count;
    buttonSize_ = static_cast<int>(scaled(TEXT_SIZE));
    for (size_t i = 0; i < buttons_.size(); i++) {
        // The size goes on from button to button and can only fall, so the label that needs the
        // smallest letters decides for all of them.
        buttonSize_ = SizeToFit(buttons_[i], {.size = buttonSize_}, buttonWidth - scaled(GAP));
        const float x = left + static_cast<float>(i) * (buttonWidth + scaled(GAP));
        buttonBoxes_.push_back({x, buttonTop, buttonWidth, scaled(BUTTON_HEIGHT)});
    }
}

TextStyle Panel::TitleStyle() const { return {.size = titleSize_, .weight = TextStyle::Weight::BOLD, .color = WHITE}; }

void Panel::Draw() const {
    const Screen& screen = Screen::GetInstance();
    FillRect(0, 0, static_cast<float>(screen.Width()), static_cast<float>(screen.Height()), SHADE);
    FillRect(box_.x, box_.y, box_.width, box_.height, PAPER);
    if (!title_.empty()) {
        const float height = (TITLE_SIZE + 2 * GAP) * scale_;
        FillRect(box_.x, box_.y, box_.width, height, ACCENT);
        DrawCentred(title_, TitleStyle(), box_.x, box_.y, box_.width, height);
    }
    for (size_t i = 0; i < lines_.size(); i++) {
        const float y = linesTop_ + static_cast<float>(i) * textSize_ * 1.4f;
        Painter::GetInstance().DrawLabel(lines_[i], {.size = textSize_, .color = INK}, box_.x + MARGIN * scale_, y);
    }
    if (field_) DrawField();
    for (size_t i = 0; i < buttons_.size(); i++) {
        const Box& box = buttonBoxes_[i];
        if (static_cast<int>(i) == marked_) {
            // Only this edge stays visible, because the button is painted over the middle
            // afterwards.
            const float edge = MARK_WIDTH * scale_;
            FillRect(box.x - edge, box.y - edge, box.width + 2 * edge, box.height + 2 * edge, MARK);
        }
        FillRect(box.x, box.y, box.width, box.height, static_cast<int>(i) == touched_ ? ACCENT_DARK : ACCENT);
        DrawCentred(buttons_[i], {.size = buttonSize_, .color = WHITE}, box.x, box.y, box.width, box.height);
    }
}

void Panel::DrawField() const {
    const Box& box = fieldBox_;
    FillRect(box.x, box.y, box.width, box.height, ACCENT);
    FillRect(box.x + 2, box.y + 2, box.width - 4, box.height - 4, WHITE);

    const TextStyle style{.size = static_cast<int>(TEXT_SIZE * scale_), .color = INK};
    const float padding = 10 * scale_;
    // The cursor's distance from the start of the text, with what is being composed. At scale 1
    // the field shows 360 - 20 = 340 pixels, so a cursor at 400 shifts the text 60 to the left and
    // stands at the right edge.
    const float cursor = style.Measure(field_->BeforeCursor()).x;
    // A text that is too long moves with its cursor.
    const float shift = std::max(0.0f, cursor - (box.width - 2 * padding));
    const float y = (box.height - static_cast<float>(style.size)) / 2;
    if (field_->IsMarked()) {
        // The mark is only set on a fresh field, whose cursor stands at the end, so the width up
        // to the cursor covers all the text that shows.
        FillRect(box.x + padding, box.y + y, cursor - shift, static_cast<float>(style.size), MARKED_TEXT);
    }
    Painter& painter = Painter::GetInstance();
    painter.BeginGroup(static_cast<int>(box.x + 2), static_cast<int>(box.y + 2), static_cast<int>(box.width - 4),
                       static_cast<int>(box.height - 4));
    // Inside the group positions count from its corner, which lies 2 pixels within the field;
    // hence the two subtractions.
    painter.DrawLabel(field_->Shown(), style, padding - 2 - shift, y - 2);
    painter.EndGroup();
    const float composed = style.Measure(field_->BeforeComposed()).x;
    const float left = box.x + padding - shift;
    FillRect(left + cursor, box.y + y, 2, static_cast<float>(style.size), ACCENT);
    // Underlines what is being composed; without that, both widths are equal and the line has no
    // length.
    FillRect(left + composed, box.y + y + static_cast<float>(style.size) + 2, cursor - composed, 2, ACCENT);
}

void Panel::Show() const {
    const Overlay overlay;
    Draw();
}

void Panel::Run() {
    Input& input = Input::GetInstance();
    // The receiver before is put back on every way out, an exception included, so a box can open
    // over a text entry and hand the input back to it.
    InputReceiver* outer = input.SetReceiver(this);
    const Guard end([&] { input.SetReceiver(outer); });
    Screen::GetInstance().Raise();
    while (pressed_ < 0) {
        Show();
        SoundDevice::FeedStreams();
        Clock::Sleep(16);
        // Leaves pressed_ at -1, as the quit below does; the caller has to take that as no answer.
        if (LostDisplay::IsLost()) return;
        SDL_PumpEvents();
        if (SDL_HasEvent(SDL_QUIT)) return;  // the loop takes it from there
        // The window's own events wait for the loop too.
        SDL_Event event;
        while (SDL_PeepEvents(&event, 1, SDL_GETEVENT, SDL_KEYDOWN, SDL_FINGERMOTION) > 0) input.Handle(event);
    }
}

// Then the second half of a double press would close the field before it was seen.
bool Panel::HasJustOpened() const {
    constexpr int DOUBLE_PRESS_MILLIS = 300;
    return field_ && Clock::SteadyMillis() - opened_ < DOUBLE_PRESS_MILLIS;
}

// With a field, Left and Right fall through to it and move its cursor, so only Tab, Up and Down
// change the button. While the input method composes, no key gets through, not even Escape.
void Panel::KeyDown(int key, bool repeated) {
    if (field_ && field_->IsComposing()) return;  // the input method's
    const int count = static_cast<int>(buttons_.size());
    // The key that opened the box may still be held: it doesn't answer it.
    if (key == HostKey::RETURN || key == HostKey::KEYPAD_ENTER) {
        if (!repeated && !HasJustOpened()) pressed_ = marked_;
    } else if (key == HostKey::ESCAPE) {
        if (!repeated) pressed_ = count - 1;
    } else if (key == HostKey::TAB || key == HostKey::DOWN || (key == HostKey::RIGHT && !field_)) {
        marked_ = (marked_ + 1) % count;
    } else if (key == HostKey::UP || (key == HostKey::LEFT && !field_)) {
        // Adding count keeps the remainder from going negative: of three buttons, 0 goes to (0 + 3
        // - 1) % 3 = 2.
        marked_ = (marked_ + count - 1) % count;
    } else if (field_) {
        field_->KeyDown(key);
    }
}

void Panel::Type(std::string_view text) {
    if (field_) field_->Type(text);
}

void Panel::Compose(std::string_view text) {
    if (field_) field_->Compose(text);
}

void Panel::Press(float x, float y) {
    // isHeld_ stays false, so the moves and the release that belong to this press do nothing
    // either.
    if (HasJustOpened()) return;
    if (field_ && fieldBox_.Has(x, y)) field_->Mark(false);
    isHeld_ = true;
    Move(x, y);
}

void Panel::Move(float x, float y) {
    if (!isHeld_) return;
    const auto button =
        std::find_if(buttonBoxes_.begin(), buttonBoxes_.end(), [&](const Box& box) { return box.Has(x, y); });
    // Found anew at each move, so a finger can slide onto another button, or off all of them to
    // press none.
    touched_ = button == buttonBoxes_.end() ? -1 : static_cast<int>(button - buttonBoxes_.begin());
}

// A button counts on release and not on press, by the place that was touched last.
void Panel::Release() {
    if (isHeld_ && touched_ >= 0) pressed_ = touched_;
    isHeld_ = false;
    touched_ = -1;
}

}  // namespace sorel::host

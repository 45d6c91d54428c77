/*
 * Draws the common pieces of the library's windows: frame, title, bars, centred text and buttons,
 * all from one window sprite and in game units. An object stands for one stretch of drawing: it
 * pushes an origin when made and pops it when destroyed, so the drawing belongs within its life.
 * Buttons are put together from a bar and a centred label, and a row of them registers its touch
 * areas too.
 */
#include "platform/forms/LibraryWindow.h"

#include "app/IApplication.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "graphics/Varnulib.h"
#include "graphics/sprite/Seb.h"
#include "platform/forms/DialogForm.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::form {
namespace {

constexpr int FRAME_LAYER = 0;  // the first pieces in the window sprite
constexpr int TITLE_LAYER = 9;
constexpr int BUTTON_HEIGHT = 16;

// The ratio is a percentage: 1080 pixels at a ratio of 300 are 360 units.
int ToGameUnits(float pixels) { return ToInt(pixels * 100 / IApplication::GetCurrentApp()->GetScaleRatio(false)); }

}  // namespace

LibraryWindow::LibraryWindow(Graphics& g)
    : g_(g), screenWidth_(ToGameUnits(g.GetRenderRect()[2])), screenHeight_(ToGameUnits(g.GetRenderRect()[3])) {
    g.PushOrigin(0, 0, false);
}

LibraryWindow::~LibraryWindow() { g_.PopOrigin(); }

// The app's own size, not that of the render rectangle that ScreenWidth and ScreenHeight are taken
// from.
int LibraryWindow::AppWidth() { return ToGameUnits(IApplication::GetCurrentApp()->GetWidth()); }
int LibraryWindow::AppHeight() { return ToGameUnits(IApplication::GetCurrentApp()->GetHeight()); }

// One unit more, for the pixels behind the last whole one.
void LibraryWindow::Darken(int alpha) const {
    g_.FillRect(0, 0, screenWidth_ + 1, screenHeight_ + 1, Graphics::GetColorOfRGB(0, 0, 0, alpha));
}

void LibraryWindow::DrawFrame(int x, int y, int width, int height) const {
    Seb& window = Varnulib::Window();
    // The given rectangle is the inside; the frame reaches BORDER beyond it on each side, which
    // callers have to allow for at the screen's edge.
    window.DrawRectLayer(g_, x - BORDER, y - BORDER, width + 2 * BORDER, height + 2 * BORDER, 0, FRAME_LAYER);
    window.DrawHorizontalLayer(g_, x, y, width, 0, TITLE_LAYER);
}

void LibraryWindow::DrawTitle(const std::string& title, int centerX, int windowTop) const {
    g_.DrawString(title, centerX, windowTop + 5, Graphics::ANCHOR_CENTER, TITLE_COLOR);
}

void LibraryWindow::DrawBar(int x, int y, int width, Bar bar) const {
    // The kind of bar goes to the sprite as a plain number, so the values of Bar must keep
    // matching the sprite.
    Varnulib::Window().DrawHorizontalLayer(g_, x, y, width, bar, 0);
}

void LibraryWindow::DrawCentered(const std::string& text, int x, int y, int width, int height, int color) const {
    TextLayout::Draw(g_, text, x, y, width, height, color, LINE_SPACE,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, false);
}

void LibraryWindow::DrawButton(const std::string& label, int x, int y, int width, bool selected) const {
    DrawBar(x, y, width, selected ? BAR_SELECTED : BAR_PLAIN);
    DrawCentered(label, x, y, width, BUTTON_HEIGHT, selected ? SELECTED_COLOR : TEXT_COLOR);
}

void LibraryWindow::DrawButtonRow(std::span<const std::string> labels, int x, int y, int width, int selected,
                                  int touchId) const {
    using Form = LibraryFormBase;
    const int step = width + DialogForm::BUTTON_PADING;
    const int last = static_cast<int>(labels.size()) - 1;
    for (int i = 0; i <= last; i++) {
        // Here x is where a single button would begin, and the row spreads evenly around it: with
        // a step of 60, three buttons begin at x - 60, x and x + 60, two at x - 30 and x + 30.
        const int left = x - last * step / 2 + step * i;
        DrawButton(labels[static_cast<size_t>(i)], left, y, width, i == selected);
        if (last > 0) {
            Form::AddTouch(touchId, left, y - BUTTON_REACH, width, BUTTON_TOUCH_HEIGHT, Form::VALUE_SELECT | i,
                           nullptr);
        }
    }
    // A single button registers no area of its own, only the id. With no labels last is -1, and
    // nothing is drawn or registered.
    if (last == 0) Form::AddTouch(touchId, nullptr);
}

}  // namespace sorel::varnu::form

#pragma once

#include <span>
#include <string>

#include "core/Argb.h"

namespace sorel::varnu::ui {
class Graphics;
}

namespace sorel::varnu::form {

// The look that the framework's own forms share: a framed window with a title bar, and buttons. While one of these
// lives, the context draws from the corner of the screen.
class [[nodiscard]] LibraryWindow {
public:
    static constexpr int TITLE_COLOR = Argb(0xFFFAFAE1);
    static constexpr int TEXT_COLOR = Argb(0xFF2C150A);
    static constexpr int SELECTED_COLOR = Argb(0xFF30B5EC);
    static constexpr int BORDER = 8;  // of the frame, outside the window
    static constexpr int LINE_SPACE = 6;
    static constexpr int BUTTON_REACH = 12;  // of a touch area above its button
    static constexpr int BUTTON_TOUCH_HEIGHT = 40;
    enum Bar { BAR_PLAIN = 1, BAR_SELECTED = 2, BAR_IN_USE = 3 };  // frames of the window sprite

    explicit LibraryWindow(ui::Graphics& g);
    ~LibraryWindow();
    LibraryWindow(const LibraryWindow&) = delete;
    LibraryWindow& operator=(const LibraryWindow&) = delete;

    // In game units.
    int ScreenWidth() const { return screenWidth_; }
    int ScreenHeight() const { return screenHeight_; }
    static int AppWidth();  // of the whole application, whichever surface is drawn
    static int AppHeight();

    void Darken(int alpha) const;
    void DrawFrame(int x, int y, int width, int height) const;  // with its empty title bar
    void DrawTitle(const std::string& title, int centerX, int windowTop) const;
    void DrawBar(int x, int y, int width, Bar bar) const;
    void DrawCentered(const std::string& text, int x, int y, int width, int height, int color) const;
    void DrawButton(const std::string& label, int x, int y, int width, bool selected) const;
    // Around the place that a single button has. Each is touched as its number, a single one on all of the screen.
    void DrawButtonRow(std::span<const std::string> labels, int x, int y, int width, int selected, int touchId) const;

private:
    ui::Graphics& g_;
    int screenWidth_;
    int screenHeight_;
};

}  // namespace sorel::varnu::form

namespace sorel {
using varnu::form::LibraryWindow;
}

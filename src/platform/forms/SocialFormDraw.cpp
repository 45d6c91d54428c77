/*
 * Draws SocialForm according to its state: the connecting animation on a darkened screen, the
 * menu, or an empty ruled list. The menu registers its touch areas while it is drawn, each with
 * the number of its entry, so they match what is visible. Every change of clip, matrix, font or
 * blend mode is undone by a Guard at the end of its scope, so the order of these blocks decides
 * what a change affects.
 */
#include <algorithm>
#include <array>

#include "app/canvas/Canvas.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/SurfaceManagerBase.h"
#include "app/touch/TouchOption.h"
#include "core/Guard.h"
#include "graphics/Graphics.h"
#include "graphics/Matrix.h"
#include "graphics/Varnulib.h"
#include "graphics/image/Image.h"
#include "platform/forms/LibraryWindow.h"
#include "platform/forms/SocialForm.h"
#include "text/language/FilledText.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::form {
namespace {

constexpr const char* TITLE_SOCIAL_MENU = "Game Center";
// Indexed by the menu enum, so the order must be the same. A label left out at the end would be a
// null pointer.
constexpr std::array<const char*, SocialForm::MENU_MAX> MENUS = {
    "Show Scores",      "Load Scores",        "Send Score",       "Show Achievements",
    "Log Achievements", "Unlock Achievement", "Reset Achievement"};

constexpr int MENU_WIDTH = 152;
// 24 for the title and seven entries of 28 make 24 + 196 = 220. A further entry needs 28 more.
constexpr int MENU_HEIGHT = 220;
constexpr int ENTRY_WIDTH = 150;
constexpr int ENTRY_HEIGHT = 28;
constexpr int RULE_COLOR = Argb(0xFF1E1E1E);

// Ruled, and empty.
void DrawList(Graphics& g, const LibraryWindow& window, const std::string& title, int viewWidth, int viewHeight) {
    constexpr int WIDTH = 224, ROWS = 39, ROW_HEIGHT = 32, BORDER = LibraryWindow::BORDER;
    // Includes the border above and below. In a view 240 high, the window starts at 120 - 120 + 8
    // = 8 and is 224 high.
    const int outerHeight = std::min(viewHeight, 320);
    const int x = viewWidth / 2 - WIDTH / 2;
    const int y = viewHeight / 2 - outerHeight / 2 + BORDER;
    window.DrawFrame(x, y, WIDTH, outerHeight - 2 * BORDER);
    window.DrawTitle(title, viewWidth / 2, y);
    const int top = y + 22;
    // The list ends 2 above the window's lower edge: at 240 it goes from 30 to 230, and the window
    // to 232.
    const int height = outerHeight - 40;
    g.FillRect(x, top, WIDTH, height, LibraryWindow::TITLE_COLOR);
    g.PushClip(x, top, WIDTH, height);
    const Guard pop([&] { g.PopClip(); });
    // 39 rows of 32 reach 1248, while the list is at most 280 high; the clip cuts off the rest.
    for (int row = 0; row < ROWS; row++) g.DrawRect(x, top + ROW_HEIGHT * row, WIDTH - 1, ROW_HEIGHT - 1, RULE_COLOR);
}

// A button of the controller, which can be touched as its key.
void DrawArrow(Graphics& g, int menu, int centerX, int y, int button, int keyId) {
    {
        // The scale ends with this block, so the touch area below is in unscaled units.
        g.PushMatrix(Matrix::Scale(0.3F, 0.3F, 0, 0));
        const Guard pop([&] { g.PopMatrix(); });
        Varnulib::DrawButtons(g, centerX, y + ENTRY_HEIGHT / 2, button, 0, false);
    }
    // A square of 28 around centerX. Its value names the entry and the extended value names the
    // key, so one touch tells both which row is meant and which way to turn it.
    SocialForm::AddTouch(SocialForm::ID_ARROW, centerX - ENTRY_HEIGHT / 2, y, ENTRY_HEIGHT, ENTRY_HEIGHT,
                         SocialForm::VALUE_SELECT | menu,
                         TouchOption::Create()->ExtendValues(SocialForm::VALUE_KEY | keyId));
}

}  // namespace

void SocialForm::Draw(Graphics& g) {
    LibraryFormBase::Draw(g);
    const LibraryWindow window(g);
    // Falls back on the surface being drawn when the form has no view of its own.
    SurfaceBase& view = view_ ? *view_ : *SurfaceManagerBase::CurrentSurface();
    const int width = view.GetGameWidth();
    const int height = view.GetGameHeight();
    if (state_ == STATE_LEADERBOARD_RECV) {
        window.Darken(64);
        Varnulib::DrawConnectingAnim(g, width / 2, height / 2 + 12, false);
    } else if (state_ == STATE_MAINSELECT) {
        DrawMenu(g, window, width / 2 - MENU_WIDTH / 2, height / 2 - MENU_HEIGHT / 2);
    } else {
        DrawList(g, window, *Filled(MENUS.at(static_cast<size_t>(state_ % 3))), width, height);
    }
}

void SocialForm::DrawMenu(Graphics& g, const LibraryWindow& window, int x, int y) {
    window.DrawFrame(x, y, MENU_WIDTH, MENU_HEIGHT);
    window.DrawCentered(*Filled("<0>(<1>)", TITLE_SOCIAL_MENU, IsLogin() ? "ログイン済み" : "未ログイン"), x + 3, y + 4,
                        146, 13, LibraryWindow::TITLE_COLOR);
    // The entries begin below the title part and follow each other without a gap.
    for (int menu = 0; menu < MENU_MAX; menu++) DrawEntry(g, window, menu, x, y + 24 + ENTRY_HEIGHT * menu);
}

void SocialForm::DrawEntry(Graphics& g, const LibraryWindow& window, int menu, int x, int y) {
    const bool selected = menu == select_;
    // Empty for an entry that acts on no row. That decides the font, the text and whether there
    // are arrows.
    const std::string key = GetMenuStringID(menu);
    {
        g.PushBlendMode();
        const Guard pop([&] { g.PopBlendMode(); });
        // Greys the bar of a disabled entry unless it is selected. The label is drawn after the
        // blend mode is restored and keeps its own colour.
        if (!selected && !IsEnabledMenu(menu)) g.SetBlendMode(Graphics::BLEND_LIGHT, Graphics::GRAY);
        window.DrawBar(x + 16, y + 6, 118, selected ? LibraryWindow::BAR_SELECTED : LibraryWindow::BAR_PLAIN);
    }
    {
        // Both branches push a font, so the single pop fits either. The smaller size makes room
        // for the key on a second line in the same height of 20.
        key.empty() ? g.PushFont() : g.PushFont(8);
        const Guard pop([&] { g.PopFont(); });
        const char* const label = MENUS.at(static_cast<size_t>(menu));
        TextLayout::Draw(g, key.empty() ? *Filled(label) : *Filled("<0>\n(<1>)", label, key), x + 20, y + 4, 110, 20,
                         selected ? LibraryWindow::SELECTED_COLOR : LibraryWindow::TEXT_COLOR, 0,
                         Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, false);
    }
    AddTouch(ID_DLGCMD, x, y, ENTRY_WIDTH, ENTRY_HEIGHT, VALUE_SELECT | menu, nullptr);
    // Without a key there is no row to turn to, so the arrows and their touch areas are left out.
    if (key.empty()) return;
    DrawArrow(g, menu, x, y, Canvas::JOYSTICK_INDEX_Left, Canvas::KEYID_LEFT);
    DrawArrow(g, menu, x + ENTRY_WIDTH, y, Canvas::JOYSTICK_INDEX_Right, Canvas::KEYID_RIGHT);
}

void SocialForm::DrawButtonImage(Graphics& g, const Ref<Image>& image, int x, int y, int width, int height,
                                 bool focus) {
    const float scale = focus ? 1.1F : 1;
    // Pushed with or without focus, since the Guard pops in both cases.
    g.PushBlendMode();
    const Guard pop([&] { g.PopBlendMode(); });
    if (focus) g.SetBlendMode(Graphics::BLEND_COLOR, 255, 255, 255, 128);
    // Half of the scaled size is taken off, which keeps the centre in place: a width of 100
    // becomes 110 in focus and starts 55 to the left of x.
    g.DrawScaledImage(image, x - scale * width / 2, y - scale * height / 2, scale * width, scale * height, 0, 0,
                      image->Width(), image->Height());
}

}  // namespace sorel::varnu::form

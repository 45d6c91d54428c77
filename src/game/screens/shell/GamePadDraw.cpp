/*
 * Draws the pad and registers its buttons in the same pass, so what is drawn in a frame is also
 * what can be touched. GamePad::Draw fills the ground around the game view in screen pixels, then
 * changes to pad units and hands over to the drawing for the current mode. In the full and plain
 * modes the origin is moved to the top of the room below the view; in the overlap mode it stays at
 * the canvas's corner and places are counted back from the right and bottom edges. Watch, battery
 * and soft keys are shared helpers that take their place from the mode.
 */
#include <strings.h>

#include <algorithm>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "base/java/JCalendar.h"
#include "base/java/JSystem.h"
#include "base/runtime/Config.h"
#include "core/Guard.h"
#include "core/Swallow.h"
#include "game/MyConfig.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GamePad.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/shell/PadPictures.h"
#include "game/screens/shell/ScreenUnits.h"
#include "game/subscreens/SubForm.h"
#include "platform/ads/AdMobView.h"

namespace sorel::game {
namespace {

using namespace pad;

constexpr int LEFT_KEY_X = 5, RIGHT_KEY_X = 243, KEY_Y = 7;

// The keys that the developer's buttons press.
constexpr int KEY_DEBUG = Canvas::KEY_0, KEY_SKIP = Canvas::KEY_4, KEY_DIALOG = Canvas::KEY_6;
constexpr int KEY_SLOW = Canvas::KEY_ASTERISK;

bool ShowsWebKey() {
    const Canvas::SoftLabel& label = Canvas::GetInstance().GetSoftLabelL();
    const auto is = [&](const char* name) { return strcasecmp(label->c_str(), name) == 0; };
    // The label is tested before the lambda reads it, so a missing label gives false. Case doesn't
    // matter: "Web" and "WEB" both match.
    return label && (is("ｻｲﾄ") || is("site") || is("web"));
}

bool IsCapturing() { return FormManager::GetInstance().IsCapturing(); }
bool ShowsDebugButtons(const GamePad& pad) { return Config::DEBUG && !pad.hideDebugButton_ && !IsCapturing(); }

// The gap to the advert banner, in the pad's units.
int GetAdGap(const GamePad& pad) { return ToInt(MyConfig::PAD_AD_OFF_H * 200 / pad.GetScaleRatio()); }

// The middle of one of several equal cells, and its edges.
struct Cell {
    // Both edges are derived from the unrounded width, so rounding errors don't add up over the
    // cells. Four cells from 0 to 320 give cell 1 the edges 80 and 160 and the middle 120. The
    // added 0.1 keeps a product just below a whole number from losing a pixel.
    Cell(int from, int to, int index, int cells) {
        const float width = static_cast<float>(to - from) / cells;
        left = from + ToInt(width * index + 0.1F);
        right = from + ToInt(width + width * index + 0.1F);
    }
    int Center() const { return (left + right) / 2; }

    int left, right;
};

// x is the right end: all parts are placed to its left. Hours below 10 lose their leading digit
// but minutes keep theirs, as in 9:05.
void DrawWatch(Graphics& g, int x, int y) {
    constexpr int MINUTE_MILLIS = 60'000;
    static JCalendar calendar;
    const int64_t now = JSystem::CurrentTimeMillis();
    // The calendar is renewed only when the minute has changed, not in every frame.
    if (now / MINUTE_MILLIS != calendar.GetTimeInMillis() / MINUTE_MILLIS) calendar = {};  // summer time may have begun
    const int hour = calendar.Get(JCalendar::HOUR_OF_DAY), minute = calendar.Get(JCalendar::MINUTE);
    if (hour >= 10) DrawImage(g, x - 70, y, TEX_0 + hour / 10);
    DrawImage(g, x - 61, y, TEX_0 + hour % 10);
    DrawImage(g, x - 52, y, TEX_COLON);
    DrawImage(g, x - 47, y, TEX_0 + minute / 10);
    DrawImage(g, x - 38, y, TEX_0 + minute % 10);
}

int FindBatteryPicture() {
    constexpr int LEVELS = TEX_BATTERY13 - TEX_BATTERY0 + 1;
    if (IApplication::IsBatteryCharging()) return TEX_BATTERY_CHARGE;
    // With 14 pictures, 50 percent gives number 7. 100 percent would give 14 and is held at the
    // last, 13.
    return TEX_BATTERY0 + std::clamp(IApplication::GetBattery() * LEVELS / 100, 0, LEVELS - 1);
}

// The device is asked every few seconds, not in every frame.
void DrawBattery(Graphics& g, int x, int y) {
    constexpr int SPAN_MILLIS = 5000;
    static int64_t askedIn = -1;
    static int picture = TEX_BATTERY0;
    const int64_t span = JSystem::CurrentTimeMillis() / SPAN_MILLIS;
    // The exchange stores the new span and compares the old one. Starting from -1, the first draw
    // asks at once; later a change of charge or charger can show up to five seconds late.
    if (std::exchange(askedIn, span) != span) picture = FindBatteryPicture();
    DrawImage(g, x, y, picture);
}

void DrawVersion(Graphics& g, GamePad& pad) {
    if (!GamePad::versionVisible_ || (Config::DEBUG && IsCapturing())) return;
    // The point goes behind the first digit: 105 becomes "ver 1.05". The text is built once.
    static const std::string text = "ver " + std::to_string(Config::APPLI_VERSION).insert(1, ".");
    g.SetColor(Graphics::WHITE);
    if (pad.GetMode() == GamePad::MODE_OVERLAP) {
        g.DrawStringBold(text, pad.GetGameWidth() - 40, pad.GetGameHeight() - 60, Rgb(0x2C2E5B),
                         Graphics::ANCHOR_CENTER);
    } else {
        g.DrawString(text, 277, 45, Graphics::ANCHOR_CENTER);
    }
}

// The web key comes with a notice, at a place of its own.
void AddSoftKeys(Graphics& g, int leftX, int rightX, int y, int noticeX, int noticeY) {
    const bool web = ShowsWebKey();
    // The web key takes the place of the left soft key and still presses KEY_SOFT1. Only the id
    // differs, and through it OnTouchEvent finds the long press.
    AddButton(g, leftX, y, web ? GamePad::ID_WEB : GamePad::ID_SOFT1, Canvas::KEY_SOFT1,
              HasSoftLabel(Canvas::SOFT_KEY_1));
    AddButton(g, rightX, y, GamePad::ID_SOFT2, Canvas::KEY_SOFT2, HasSoftLabel(Canvas::SOFT_KEY_2));
    if (web) DrawImage(g, noticeX, noticeY, MyFormBase::Jp() ? TEX_COPYLIGHT : TEX_COPYLIGHT_EN);
}

// In the screen's pixels: what fills the room above and below the view.
void DrawGround(Graphics& g, const GamePad& pad, const GameView& view, int below) {
    const int width = pad.GetWidth();
    if (const int gap = view.GetY() - pad.GetY(); gap > 0) {
        // The picture isn't squeezed below its own height. With a gap of 30 and a picture of 50 it
        // starts at -20, so its lower edge still meets the view.
        const int height = std::max(gap, GetTexture(TEX_BG_HIDE2_TOP).h);
        DrawScaledImage(g, 0, gap - height, width, height, TEX_BG_HIDE2_TOP);
    }
    if (pad.GetMode() == GamePad::MODE_OVERLAP) return;
    const int top = pad.GetHeight() - below;
    // Black goes under the pictures first, starting half a pixel higher, so that no seam shows
    // against the view and the strip left free at the bottom is covered.
    g.FillRect(0, top - 0.5F, width, below + MyConfig::PAD_AD_OFF_H + 2, Graphics::BLACK);
    if (pad.GetMode() == GamePad::MODE_FULL) {
        DrawScaledImage(g, 0, top, width, below - 2 * MyConfig::PAD_AD_OFF_H, TEX_BG_SHOW);
    } else if (below >= 1) {
        // In a low room the picture keeps its height of SIZE_PLAIN and runs over the bottom edge,
        // where the render rectangle cuts it off.
        DrawScaledImage(g, 0, top - 1, width, std::max(below, GamePad::SIZE_PLAIN) + 1, TEX_BG_HIDE2_BOTTOM);
    }
}

// height is the room below the view in pad units. The keys hang from its top, while watch, battery
// and mode switch stand on its bottom.
void DrawFullPad(Graphics& g, GamePad& pad, int height) {
    AddButton(g, 104, 0, GamePad::ID_UP, Canvas::KEY_UP);
    AddButton(g, 106, 107, GamePad::ID_DOWN, Canvas::KEY_DOWN);
    AddButton(g, 79, 27, GamePad::ID_LEFT, Canvas::KEY_LEFT);
    AddButton(g, 186, 25, GamePad::ID_RIGHT, Canvas::KEY_RIGHT);
    AddButton(g, 121, 41, GamePad::ID_SELECT, Canvas::KEY_SELECT);
    if (ShowsDebugButtons(pad)) {
        AddButton(g, LEFT_KEY_X, 80, GamePad::ID_DEBUG, KEY_DEBUG);
        // This holds key 4, with which the island runs 40 steps a frame; with the dialog button's
        // key 6 held as well it runs 100.
        AddButton(g, RIGHT_KEY_X, 110, GamePad::ID_SKIP, KEY_SKIP);
        if (!Config::PTW) AddButton(g, RIGHT_KEY_X, 90, GamePad::ID_DIALOG, KEY_DIALOG);
        if (!Config::PTW) AddButton(g, RIGHT_KEY_X, 64, GamePad::ID_HITTEST);
    }
    AddSoftKeys(g, LEFT_KEY_X, RIGHT_KEY_X, KEY_Y, 15, 48);
    // Keeps the lowest row above the strip that DrawGround leaves free of the pad's picture.
    const int bottom = height - GetAdGap(pad);
    DrawWatch(g, GamePad::DESIGN_WIDTH, bottom - 17);
    DrawBattery(g, 292, bottom - 18);
    AddButton(g, LEFT_KEY_X, bottom - 28, GamePad::ID_PAD_OFF);
}

void AddMiddleKeys(Graphics& g, GamePad& pad, int y) {
    const int width = pad.GetGameWidth(), half = GetTexture(TEX_BUTTON).w / 2;
    const bool third = HasSoftLabel(Canvas::SOFT_KEY_3), fourth = HasSoftLabel(Canvas::SOFT_KEY_4);
    if (pad.strSoftLabelBonus_ && !ShowsWebKey()) {
        AddButton(g, GameView::GetInstance().GetGameWidth() / 2 + 4, y, GamePad::ID_SOFT_BONUS, Canvas::KEY_SOFT3);
    }
    if (third && fourth) {
        // The room is split into four cells, and these keys take the two inner ones because the
        // outer ones belong to the left and right soft keys.
        AddButton(g, Cell(5, width - 5, 1, 4).Center() - half, y, GamePad::ID_SOFT3, Canvas::KEY_SOFT3);
        AddButton(g, Cell(5, width - 5, 2, 4).Center() - half, y, GamePad::ID_SOFT4, Canvas::KEY_SOFT4);
    } else if (third || fourth) {
        // A single middle key is centred under an id of its own, but it presses the key of
        // whichever label exists.
        AddButton(g, width / 2 - half, y, GamePad::ID_SOFTM, third ? Canvas::KEY_SOFT3 : Canvas::KEY_SOFT4);
    }
}

void AddDebugRow(Graphics& g, GamePad& pad, int y) {
    struct Button {
        int page, cell, id, key;
    };
    // Key 0 stands in the rows whose buttons GamePad handles by id. The option button is on both
    // pages in the same cell, so the page can be turned back.
    static constexpr Button BUTTONS[] = {
        {0, 0, GamePad::ID_OPTION, 0},        {0, 1, GamePad::ID_HITTEST, 0},     {0, 2, GamePad::ID_LAYOUT, 0},
        {0, 3, GamePad::ID_DEBUG, KEY_DEBUG}, {0, 4, GamePad::ID_SKIP, KEY_SKIP}, {0, 5, GamePad::ID_SLOW, KEY_SLOW},
        {0, 6, GamePad::ID_HIDE, 0},          {1, 0, GamePad::ID_OPTION, 0},      {1, 1, GamePad::ID_CAPTCHA, 0},
        {1, 2, GamePad::ID_PAUSE, 0},         {1, 4, GamePad::ID_SKIP, KEY_SKIP}, {1, 6, GamePad::ID_PAD_ON, 0},
    };
    const int width = GetTexture(TEX_SBUTTON).w;
    for (const Button& button : BUTTONS) {
        if (button.page != pad.GetOptionPage()) continue;
        const Cell cell(3, pad.GetGameWidth() - 3, button.cell, 7);
        // The first cell keeps to the left edge and the fourth to its cell's right edge; the
        // others are centred.
        const int x = button.cell == 0 ? cell.left : button.cell == 3 ? cell.right - width : cell.Center() - width / 2;
        AddButton(g, x, y, button.id, button.key);
    }
}

bool HasRoomForFullPad(const GamePad& pad) {
    const int square = ToPixels(GameView::DESIGN_SIZE, GameView::GetInstance().GetScaleRatio());
    const int banner = Config::ADMOB_ENABLE ? AdMobView::GetAdHeight() : 0;
    // The game's square at its present scale and the advert, if enabled, are taken from the canvas
    // first. The full pad must fit into what remains.
    return Canvas::GetInstance().GetHeight() - square - banner >= ToPixels(GamePad::SIZE_FULL(), pad.GetScaleRatio());
}

void DrawPlainPad(Graphics& g, GamePad& pad, int height) {
    const int y = Config::DEBUG ? 4 : KEY_Y;
    AddSoftKeys(g, LEFT_KEY_X, RIGHT_KEY_X, y, 15, 48);
    AddMiddleKeys(g, pad, y);
    if (pad.hide_) {
        // Only a touch area is added, with nothing painted. It has to be there, since the button
        // that would clear hide_ isn't drawn while the row is hidden.
        pad.AddTouchComponent(GamePad::ID_HIDE, 0, pad.GetGameHeight() - 94, pad.GetGameWidth(), 35, 0, nullptr);
    } else if (ShowsDebugButtons(pad)) {
        AddDebugRow(g, pad, height - 21);
    } else if (!Config::DEBUG && HasRoomForFullPad(pad)) {
        // The switch to the full pad is offered only where that pad fits. With debug on, the
        // second page of the developer's row has it instead.
        AddButton(g, 122, height - 28 - GetAdGap(pad) / 2, GamePad::ID_PAD_ON);
    }
}

void DrawOverlapPad(Graphics& g, GamePad& pad) {
    const int width = pad.GetGameWidth(), height = pad.GetGameHeight();
    const int rightX = width - 74, y = height - 39;
    const bool small = pad.IsSmallSideView();
    // The frames have the size of the full keys, so they are left out when the soft keys are
    // shrunk.
    if (!small && HasSoftLabel(Canvas::SOFT_KEY_1)) DrawImage(g, 0, height - 46, TEX_SOFT1_FRAME);
    if (!small && HasSoftLabel(Canvas::SOFT_KEY_2)) DrawImage(g, width - 83, height - 46, TEX_SOFT2_FRAME);
    AddSoftKeys(g, 3, rightX, y, small ? 1 : 13, y - (small ? 6 : 20));

    FormManager& forms = FormManager::GetInstance();
    if (Config::DEBUG && !forms.IsPause() && !IsCapturing()) {
        AddButton(g, rightX, height - 69, GamePad::ID_SKIP, KEY_SKIP);
        AddButton(g, rightX, height - 99, GamePad::ID_HITTEST);
    }
    // Here the pad lies over the game's picture, so watch and battery appear only while a form
    // with IsMenu2 is on top.
    if (const Ref<SubForm> top = forms.GetTopForm().As<SubForm>(); top && top->IsMenu2()) {
        DrawWatch(g, width + (small ? 24 : 2), y - (small ? 4 : 19));
        DrawBattery(g, width - 26, height - 59);
    }
}

}  // namespace

// A pad that fails must not stop the game.
void GamePad::Draw(Graphics& g) {
    const Font before = g.GetFont();
    Font::PushLocalizeSetting(false);
    // The guard runs on every way out, also after an exception, so the pushed font setting is
    // popped and the next surface finds the scale, the clipping and the font as they were.
    const Guard restore([&] {
        g.Scale(100);
        g.ClearRenderRect();
        Font::PopLocalizeSetting();
        g.SetFont(before);
    });
    try {
        const GameView& view = GameView::GetInstance();
        // The distance from the view's lower edge to the pad's: a pad from 0 to 800 and a view
        // from 100 to 580 leave 220 pixels.
        const int below = GetY() + GetHeight() - view.GetY() - view.GetHeight();
        // The ground is laid out in pixels and must be drawn before the scale changes to pad
        // units.
        g.Scale(100);
        g.SetRenderRect(GetX(), GetY(), GetWidth(), GetHeight() + 2);
        DrawGround(g, *this, view, below);

        g.Scale(GetScaleRatio());
        g.SetFont(font_);
        const int height = ToUnits(below, GetScaleRatio());
        // After this, y 0 is the top of the room below the view.
        if (mode_ != MODE_OVERLAP) g.SetOrigin(0, GetGameHeight() - height);
        if (mode_ == MODE_FULL) DrawFullPad(g, *this, height);
        if (mode_ == MODE_PLAIN) DrawPlainPad(g, *this, height);
        if (mode_ == MODE_OVERLAP) DrawOverlapPad(g, *this);
        DrawVersion(g, *this);
    } catch (const std::exception& error) {
        Swallow(error, "The pad can't be drawn.");
    }
}

}  // namespace sorel::game

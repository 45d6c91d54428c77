// The settings. Each change holds at once; MyFormBase stores and applies it.
#include "base/runtime/Config.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/shell/ScreenUnits.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/SubScreen.h"

namespace sorel::game {

namespace {

// These double as indices into SETTINGS, so both must keep the same order. CONFIG_END is the
// number of rows, used for wrapping the cursor and for the window's height.
enum : int { CONFIG_QUALITY, CONFIG_SPEED, CONFIG_BGM, CONFIG_SE, CONFIG_ORIENTATION, CONFIG_END };
// Levels run from 0 to 5.
constexpr int LEVELS = 6;
constexpr int FREE_ROTATION = -1;
constexpr int SETTING_HEIGHT = 24;
constexpr int COLOR_HIGHLIGHT = Rgb(0x9FBDFF);
// DrawHelp finds this line by comparing texts and paints it red, so the help must use this
// constant rather than a copy with other wording.
constexpr const char* SOLD_LATER = "ｹﾞｰﾑ中盤に販売されます";

using Help = std::array<std::string, 2>;
const Help WINDOW_HELP = {"ウィンドウの形に合わせて", "縦画面と横画面が切り替わります"};

// An empty choices list is what makes a row a level: Count, the conversions, the drawing and the
// key handling all branch on it.
struct Setting {
    std::string name;
    int kind;                    // of touch value
    int japaneseWidth;           // of the name's bar
    Array<std::string> choices;  // none: a level
    Help help;

    int Count() const { return choices.empty() ? LEVELS : choices.Length(); }
};

// By CONFIG_.
const Array<Setting> SETTINGS = {
    {"画面",
     GameView::VALUE_QUALITY,
     38,
     {"描画優先", "速度優先"},
     {"速度優先にすると一部の演出や", "表示が削除されます"}},
    {"ｽﾋﾟｰﾄﾞ", GameView::VALUE_GAMESPEED, 38, {"高速", "普通"}, {"ゲームの動作速度を変更します", SOLD_LATER}},
    {"BGM", GameView::VALUE_BGM_VOLUME, 56, {}, {"ゲーム中のボリュームを", "設定します"}},
    {"効果音", GameView::VALUE_SE_VOLUME, 56, {}, {"ゲーム中のボリュームを", "設定します"}},
    {"画面回転",
     GameView::VALUE_ORIENTATION,
     50,
     {"自動", "固定"},
     {"本体の向きに合わせて", "画面を回転するか設定します"}},
};

// Applies to the speed row alone, until the system save has the high speed opened.
bool IsLocked(const SubForm& form, int row) {
    return row == CONFIG_SPEED && form.apdat_->sysSave_->ints[SYSSAVEI_OPEN_HIGHSPEED] == 0;
}

// Beside the banner the rotation can't be chosen, and a window takes the shape that the player gives it.
bool FollowsWindow(int row) { return row == CONFIG_ORIENTATION && Config::ADMOB_ENABLE; }

// Quality and speed show their stored 1 as the first choice.
int GetShown(SubForm& form, int row) {
    // The default of 0 is used when nothing is stored. For the rotation, -1 shows as choice 0 and
    // a fixed orientation as choice 1.
    const int stored = form.GetTouchValue(SETTINGS[row].kind, 0);
    if (row == CONFIG_ORIENTATION) return stored == FREE_ROTATION || FollowsWindow(row) ? 0 : 1;
    return SETTINGS[row].choices.empty() ? stored : (stored + 1) % 2;
}

// The reverse of GetShown: for quality and speed, shown 0 is stored as 1 and shown 1 as 0, while a
// level is stored unchanged. Choosing the fixed rotation stores the orientation the app has at
// that moment.
int GetStored(const SubForm& form, int row, int shown) {
    if (row == CONFIG_ORIENTATION) return shown == 0 ? FREE_ROTATION : form.app_->GetOrientation();
    return SETTINGS[row].choices.empty() ? shown : (shown + 1) % 2;
}

// Added to the touch areas of a row's controls, so that touching one also moves the cursor to that
// row.
int RowValue(int row) { return SubForm::Tv(GameView::VALUE_SELECT, row); }

void DrawLevel(SubForm& form, Graphics& g, int row, int left, int right, int y) {
    // The minus and plus areas carry a left or right key instead of a new level, so they need not
    // know the current one or its limits.
    const auto addButton = [&](int id, int x, int width, int key) {
        GameView::AddTouch(g, id, x, y - 6, width, SETTING_HEIGHT, RowValue(row),
                           TouchOption::Create()->ExtendValues(SubForm::Tv(GameView::VALUE_KEY, key)));
    };
    g.SetColor(AppData::COLOR_FONT_BLACK);
    g.DrawString(GetShown(form, row), left + 63, y, Graphics::ANCHOR_RIGHT);
    addButton(GameView::ID_MINUS, left + 40, 55, Canvas::KEYID_LEFT);
    addButton(GameView::ID_PLUS, right - 35, 35 + ReachOf(GameView::DESIGN_SIZE), Canvas::KEYID_RIGHT);
    const Rect track(left + 100, y - 6, right - left - 140, SETTING_HEIGHT);
    // Six levels have five gaps. With a track 50 wide a step is 10, and the levels area starts 5
    // before the track and is 60 wide. The middle of level 0 then falls on the track's left end
    // and that of level 5 on its right end.
    const int step = track.Width / (LEVELS - 1);
    const Rect levels(track.X - step / 2, track.Y, LEVELS * step, track.Height);  // each with its knob in the middle
    for (int level = 0; level < LEVELS; level++) {  // a click beside the knob moves it there
        GameView::AddTouch(g, GameView::ID_KEYDOWN, levels.X + level * step, levels.Y, step, levels.Height,
                           SubForm::Tv(SETTINGS[row].kind, level), TouchOption::Create()->ExtendValues(RowValue(row)));
    }
    // The range for dragging has the graphics origin added by hand, while the touch rectangle
    // itself is given relative to it. It uses the wider levels area, so that a drag and a click
    // agree on where a level lies.
    GameView::AddTouch(g, GameView::ID_TRACKBAR, track.X, track.Y, track.Width, track.Height, SETTINGS[row].kind,
                       TouchOption::Drag(g.GetOriginX() + levels.X, g.GetOriginY() + levels.Y, levels.Width,
                                         levels.Height, LEVELS, 1, TouchOption::FLAG_MAX_PRIORITY)
                           ->ExtendValues(RowValue(row)));
}

void DrawChoices(SubForm& form, Graphics& g, int row, int left, int right, int y) {
    const Setting& setting = SETTINGS[row];
    for (int choice = 0; choice < setting.Count(); choice++) {
        const auto [from, to] = AppData::GetEvenlyDivisionArea(left + 75, right - 15, 2, choice, setting.Count());
        const int center = from + (to - from) / 2;
        // Only the first choice can be locked, which for the speed row is the high speed.
        const bool first = choice == 0, locked = first && IsLocked(form, row);
        // When the screen follows the window, the fixed rotation turns grey, and GetShown keeps
        // the highlight on the first choice.
        const bool grey = locked || (!first && FollowsWindow(row));
        if (choice == GetShown(form, row)) g.FillRect(center - 27, y - 1, 54, 14, COLOR_HIGHLIGHT);
        DrawCentered(g, setting.choices[choice], center, y, 54,
                     grey ? AppData::COLOR_FONT_GRAY : AppData::COLOR_FONT_BLACK);
        // Without a touch area of its own, a locked choice leaves the space to the wider row area
        // from DrawRow.
        if (locked) continue;
        // The first area reaches left to left + 40, where the row's own area ends, and 2 pixels
        // past the choice's right edge. The other starts 2 pixels before its choice and runs out
        // towards the window's side.
        GameView::AddTouch(g, GameView::ID_KEYDOWN, first ? left + 40 : from - 2, y - 6,
                           first ? to - left - 38 : right - from + ReachOf(GameView::DESIGN_SIZE), SETTING_HEIGHT,
                           SubForm::Tv(setting.kind, GetStored(form, row, choice)),
                           TouchOption::Create()->ExtendValues(RowValue(row)));
    }
    // Counts 0 to 3, five frames for each, so the two arrows drift up to 3 pixels apart and jump
    // back every 20 frames.
    const int swing = form.loopCounter_ % 20 / 5;
    DrawCommon(g, left + 68 - swing, y + 6, RESCOM_SEB_SCROLL_ARROW, FRAME_ARROW_LEFT);
    DrawCommon(g, right - 8 + swing, y + 6, RESCOM_SEB_SCROLL_ARROW, FRAME_ARROW_RIGHT);
}

void DrawRow(SubForm& form, Graphics& g, int row, int left, int right, int y) {
    const Setting& setting = SETTINGS[row];
    const bool level = setting.choices.empty();
    if (row == form.select_)
        g.FillRect(left + 9, y - 1, SubForm::Jp() ? setting.japaneseWidth : 56, 14, COLOR_HIGHLIGHT);
    // For a locked row the area stretches 30 pixels past the middle and covers the first choice.
    // Touching that choice selects the row, and the help then shows its line on when it will be
    // sold.
    const int end = IsLocked(form, row) ? (left + right) / 2 + 30 : left + 40;  // a locked choice tells why it is
    const int start = left - ReachOf(120);
    GameView::AddTouch(g, GameView::ID_KEYDOWN, start, y - 6, end - start, SETTING_HEIGHT, RowValue(row));
    DrawTextIn(g, setting.name, left + 10, y, level ? 43 : 49, AppData::COLOR_FONT_BLACK);
    (level ? DrawLevel : DrawChoices)(form, g, row, left, right, y);
}

// Shows the help of the selected row in two lines, 15 pixels apart; a row that follows the window
// gets WINDOW_HELP in place of its own text.
void DrawHelp(Graphics& g, int row, int x, int y, int width) {
    const auto draw = [&](const std::string& text, int lineY) {
        DrawTextIn(g, text, x, lineY, width, text == SOLD_LATER ? Rgb(0xC80000) : AppData::COLOR_FONT_BLACK);
    };
    const Help& help = FollowsWindow(row) ? WINDOW_HELP : SETTINGS[row].help;
    draw(help[0], y);
    draw(help[1], y + 15);
}

// No init function is needed, as the shown values are read anew through GetTouchValue at each
// drawing and each turn.
const SubScreen CONFIG({SubForm::TYPE_CONFIG}, nullptr, &SubForm::ProConfig, &SubForm::DrawConfig);

}  // namespace

bool SubForm::ProConfig() {
    select_ = Wrap(select_ + RepeatY(), CONFIG_END);
    // Turning a locked row is ignored here, which matches the missing touch area in DrawChoices;
    // the cursor can still rest on it.
    if (const int turn = RepeatX(); turn != 0 && !IsLocked(*this, select_)) {
        const Setting& setting = SETTINGS[select_];
        const int next = GetShown(*this, select_) + turn, last = setting.Count() - 1;
        // One step beyond the loudest must not be silence.
        const int shown = setting.choices.empty() ? std::clamp(next, 0, last) : Wrap(next, last + 1);
        SetTouchValue(setting.kind, GetStored(*this, select_, shown));
    }
    if (!IsBack()) return true;
    // Saving waits until the player goes back, not each change. A failure is swallowed so that the
    // screen still closes.
    try {
        apdat_->SaveSystem();
    } catch (const std::exception& error) {
        Swallow(error, "The settings could not be saved");
    }
    return Pop();
}

void SubForm::DrawConfig(Graphics& g) {
    // The height follows the number of rows: 24 * 5 + 67 = 187. A new setting makes the window
    // taller by itself.
    const WindowRect window = DrawWindow(g, 210, SETTING_HEIGHT * CONFIG_END + 67, "設定", 4, 4, 39, WNDFLAG_BOX);
    const int left = window[WNDRET_BOX_LEFT], right = window[WNDRET_BOX_RIGHT];
    for (int row = 0; row < CONFIG_END; row++) {
        DrawRow(*this, g, row, left, right, window[WNDRET_BOX_TOP] + 10 + SETTING_HEIGHT * row);
    }
    // The help lies below the box and follows the cursor, so moving to a row is enough to read
    // about it.
    DrawHelp(g, select_, left + 15, window[WNDRET_BOX_BOTTOM] + 4, right - left - 18);
}

}  // namespace sorel::game

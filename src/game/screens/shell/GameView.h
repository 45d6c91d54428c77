#pragma once

#include <array>
#include <optional>
#include <vector>

#include "app/form/FormBase.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/TouchOption.h"
#include "app/touch/TouchValueAccessor.h"
#include "base/value/Rect.h"
#include "graphics/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "text/font/Font.h"

namespace sorel::varnu::ui {
class Balloon;
}
namespace sorel::varnu::util {
class JarInflater;
}

namespace sorel::game {

class TouchEffect;

// The surface that all forms draw on. While they draw they register touch areas with AddTouch; a touch on one becomes,
// by the area's id, a key of the canvas or a touch value of the top form. An area's value is a key number
// (Canvas::KEYID_…) or a touch value: a kind below, joined with an index by MyFormBase::Tv.
class GameView : public SurfaceBase {
public:
    enum : int {
        ID_TITLEMENU = 0,
        ID_DLGPAGE = 1,   // a page arrow: holds the key of its value
        ID_DLGCMD = 2,    // a dialog's button: writes its value, and clicks select when the finger lifts
        ID_DLGSEL = 3,    // the same, with the two taps of FLAG_MARKER
        ID_KEYCLICK = 4,  // clicks the key of its value (0: select), or writes a touch value
        ID_KEYPRESS = 5,  // holds it, without a pulse
        ID_KEYDOWN = 6,
        ID_KEYUP = 7,
        ID_MAINMENU = 8,
        ID_SUBMENU = 9,
        ID_LIST = 10,
        ID_SLIST = 11,       // a row of a list that scrolls
        ID_VSCROLLBAR = 12,  // its option's args: rows, visible rows, kind of the cursor
        ID_VSCROLLBTN = 13,
        ID_VSCROLLBAR2 = 14,  // framed, for two columns
        ID_VSCROLLBAR3 = 15,  // drawn by the form
        ID_UNMARKER = 16,
        ID_CAMERA = 17,
        ID_ARROW = 18,
        ID_TRACKBAR = 19,
        ID_PLUS = 20,
        ID_MINUS = 21,
        ID_OVER = 22,  // writes its value while the finger is on it
        ID_ARROW_UD = 23,
        ID_ENTER = 24,  // writes its value at every event
        ID_SEL = 25,
        ID_SIDE_KEY = 26,
        ID_SIDE_PAD_OPEN = 27,
        ID_NONE = 28,
        ID_ARROW_PRESS = 29,
        ID_ARROW_UD_PRESS = 30,
        ID_PLUS_PRESS = 31,
        ID_MINUS_PRESS = 32,
        ID_DRUG_SEL = 33,
        ID_HIGH_SCORE = 34,
    };

    enum : int {
        VALUE_KEY = 0x10000,
        VALUE_SELECT = 0x20000,
        VALUE_SELMENU = 0x30000,
        VALUE_SCROLL = 0x40000,
        VALUE_BUILDCATEGORY = 0x50000,
        VALUE_QUALITY = 0x60000,
        VALUE_GAMESPEED = 0x70000,
        VALUE_BGM_VOLUME = 0x80000,
        VALUE_SE_VOLUME = 0x90000,
        VALUE_CURRENCY = 0xA0000,
        VALUE_ORIENTATION = 0xB0000,
        VALUE_1 = 0xC0000,
        VALUE_2 = 0xD0000,
        VALUE_3 = 0xE0000,
        VALUE_4 = 0xF0000,
        VALUE_RESLUT = 0x100000,
        VALUE_SELECT_X = 0x110000,
        VALUE_SELECT_Y = 0x120000,
        VALUE_BATTLE_EDIT_MAP = 0x130000,
        VALUE_FOCUS = 0x140000,
        VALUE_MODE = 0x150000,
        VALUE_SHOP_TAB = 0x160000,
        VALUE_ITEM_TAB = 0x170000,
        VALUE_PICTURE_BOOK = 0x180000,
        VALUE_BATTLE_FOCUS = 0x190000,
        VALUE_BATTLE_INPUT_SELECT = 0x1A0000,
        VALUE_BATTLE_SUB_INPUT = 0x1B0000,
        VALUE_BATTLE_FOCUS_X = 0x1C0000,
        VALUE_BATTLE_FOCUS_Y = 0x1D0000,
        VALUE_BATTLE_FOCUS_XY = 0x1E0000,
        VALUE_BATTLE_TARGET = 0x1F0000,
        VALUE_GAME_MAP_CHANGE_SELECT = 0x200000,
        VALUE_MASTER_EDIT_MAP = 0x210000,
        VALUE_HARD_SELECT = 0x220000,
        VALUE_RESEARCH_NUM_INPUT = 0x230000,
        VALUE_MAIN_MENU_FOCUS = 0x240000,
        VALUE_ENEMY_LIST_FOCUS = 0x250000,
        VALUE_TITLE_AD_OFF = 0x260000,
        VALUE_PRESS_FAQ = 0x270000,
        VALUE_PRESS_INSTALL_BONUS = 0x280000,
        VALUE_PAGE_RIGHT = 0x290000,
        VALUE_PAGE_LEFT = 0x2A0000,
        VALUE_BUILDCATEGORY_RIGHT = 0x2B0000,
        VALUE_BUILDCATEGORY_LEFT = 0x2C0000,
    };

    // The view's own pictures; _L is the larger, pressed form.
    enum : int {
        TEX_LEFT_ARW,
        TEX_RIGHT_ARW,
        TEX_LEFT_ARW_L,
        TEX_RIGHT_ARW_L,
        TEX_MINUS,
        TEX_PLUS,
        TEX_MINUS_L,
        TEX_PLUS_L,
        TEX_MARKER_LEFT,
        TEX_MARKER_CENTER,
        TEX_MARKER_RIGHT,
        TEX_TRACK_BAR,
        TEX_UP_ARW,
        TEX_DOWN_ARW,
        TEX_UP_ARW_L,
        TEX_DOWN_ARW_L,
    };

    static constexpr int DESIGN_SIZE = 240;  // the square that screens are laid out in

    static GameView& GetInstance() { return *Instance(); }
    static const Ref<GameView>& Instance();
    GameView();
    ~GameView() override;

    void Draw(Graphics& g) override;
    void OnTouchEvent(TouchEvent& event) override;
    void EndTouchRegist(Graphics& g) override;
    bool IsGameSurface() override { return true; }
    using SurfaceBase::CanForceRegistTouch;
    bool CanForceRegistTouch(FormBase& form) override;  // a menu below the menu on top
    void RotateClear() override { ClearMarker(); }
    using SurfaceBase::OnKeyDown;
    void OnKeyDown(int) override { ClearMarker(); }

    int GetSideSoftWidth();  // of the soft keys in the lower corners of a wide screen, else 0

    // --- Pictures (GameView.cpp) ---

    static void Load(const varnu::util::JarInflater& jar);
    static RectF GetImageRect(int tex);  // offset and size as it is drawn
    static void DrawImage(Graphics& g, float x, float y, int tex);
    static void DrawScaledImage(Graphics& g, float x, float y, float w, float h, int tex);
    static int GetArrowTexture(int frame, bool pressed);  // for a frame of RESCOM_SEB_SCROLL_ARROW
    // The echo of a tap, with one of these pictures or none (-1).
    TouchEffect& AddEffect(int id, float x, float y, int tex, Ptr<const TouchComponent> area);

    // --- Registering (GameViewAreas.cpp). Null when the form isn't on top. ---

    using Option = const Ref<TouchOption>&;
    static Ptr<TouchComponent> AddTouch(int id, int value = 0, Option opt = {});  // the whole view
    static Ptr<TouchComponent> AddTouch(int id, Option opt) { return AddTouch(id, 0, opt); }
    static Ptr<TouchComponent> AddTouch(Graphics& g, int id, int x, int y, int w, int h, int value = 0,
                                        Option opt = {});
    // Draws that piece of the image, too.
    static Ptr<TouchComponent> AddTouch(Graphics& g, int id, const Ref<Image>& img, int x, int y, int u, int v, int w,
                                        int h, int value = 0, Option opt = {});
    // Around a frame, which isn't drawn; for ID_DLGPAGE, ID_ARROW and ID_ARROW_PRESS the view draws an arrow of its
    // own.
    static Ptr<TouchComponent> AddTouch(Graphics& g, int id, int x, int y, const Ref<Seb>& seb, int frame,
                                        int value = 0, Option opt = {});
    Ptr<TouchComponent> _addTouch(Ptr<Graphics> g, int id, Rect rect, int value, Ref<TouchOption> opt);

    // --- Touch values, of the top form unless another is given (GameViewTouch.cpp) ---

    static void Set(int word, Ptr<const TouchComponent> area);  // also the values that extend the area's
    static void Set(int kind, int index, Ptr<const TouchComponent> area);
    static void Set(TouchValueAccessor& accessor, int word, Ptr<const TouchComponent> area);
    static void Set(TouchValueAccessor& accessor, int kind, int index, Ptr<const TouchComponent> area);
    static int Get(int kind);
    static int Get(TouchValueAccessor& accessor, int kind);
    static int Join(int kind, int index);
    static int GetKey(const TouchComponent& area, int defaultKey);
    static constexpr int KeyBit(int keyId) { return static_cast<int>(1U << (keyId & 31)); }
    static bool LetsGo(const TouchEvent& event) {
        return event.type == TouchEvent::TYPE_LOST || event.type == TouchEvent::TYPE_CANCEL;
    }

    // --- Lists (GameViewLists.cpp) ---

    struct Thumb {
        int top, length;
    };
    enum : int { STEP_UP = 0, STEP_DOWN = 1 };  // the index of an ID_VSCROLLBTN
    enum : int { SCROLL_PLAIN = 0, SCROLL_FRAMED = 1 };
    static std::optional<Thumb> DrawVerticalScroll(Graphics& g, int x, int y, int w, int h, int value, int maximum,
                                                   int largeChange, bool touch, int type);

    // The marker: the row that was tapped once, and is chosen by the next tap.
    static void ClearMarker();
    static bool CheckMarker(long long key) { return GetInstance().markComponentKey_ == key; }
    static bool CheckMarker(int id, int value) { return CheckMarker(TouchComponent::GetKey(id, value)); }
    static bool CheckHitRect(const Rect& a, const Rect& b);  // edges count
    static Rect GetRect(const TouchComponent& area) { return {area.x, area.y, area.width, area.height}; }

    // --- The keys beside the game on a wide screen (GameViewSidePad.cpp) ---

    int GetSidePadX();  // how far windows make way for them
    bool IsSidePadOpen() const { return sideOpenFrame_ >= SIDE_PAD_OPEN_MAX; }

    bool sidePadOpen_ = false;  // the player's choice

private:
    static constexpr long long NO_MARK = -1;
    static constexpr int SIDE_PAD_OPEN_MAX = 5;

    // A marker that is drawn after the forms.
    struct DelayPaint {
        Rect rect;
        float scale;
    };

    struct SideBands;

    static bool IsScrollBar(int id) { return id == ID_VSCROLLBAR || id == ID_VSCROLLBAR2 || id == ID_VSCROLLBAR3; }
    static int GetOfDrawnForm(int kind);

    void DrawForms(Graphics& g);
    void WatchGameSize();

    void DrawControl(Graphics& g, int id, Rect& rect, int value, Option opt);
    void DrawHighlights(Graphics& g, int id, const Rect& rect, int value, const TouchOption& opt);
    Rect GetHitRect(int id, const Rect& rect, int value, Ref<TouchOption>& opt);

    void OnRowTouch(const TouchEvent& event, int key);
    void OnScrollBarTouch(const TouchEvent& event);
    void OnUnmarkerTouch(const TouchEvent& event);

    void DrawScrollBar(Graphics& g, int id, Rect& rect, int value, TouchOption& opt);
    void CompleteList();
    void DrawDelayPaints(Graphics& g);
    void DrawMarker(Graphics& g, Rect rect);
    void DrawClickAgain(Graphics& g, const Rect& row);

    void DrawSidePad(Graphics& g);
    void DrawSideKeys(Graphics& g, const SideBands& bands);
    void OnSideKeyTouch(const TouchEvent& event);

    Font font_;
    std::array<int, 2> drawnSize_{};  // game units
    int loopFrame_ = 0;

    long long markComponentKey_ = NO_MARK, pressedRow_ = NO_MARK;
    int markComponentFrame_ = 0;
    Weak<FormBase> markedForm_;           // below another one the mark is gone
    int thumbTop_ = 0, thumbLength_ = 0;  // of the scroll bar
    Own<varnu::ui::Balloon> clickAgain_;
    bool addScrollMargin_ = false;
    std::vector<DelayPaint> delayPaintBuffer_;

    int sideOpenFrame_ = 0;
    int releasedSideKeys_ = 0;  // key bits whose echo is still to start
};

}  // namespace sorel::game

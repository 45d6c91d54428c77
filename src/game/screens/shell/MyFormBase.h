#pragma once

#include <array>
#include <string>

#include "app/form/FormBase.h"
#include "core/Ref.h"
#include "text/font/TextFormat.h"

namespace sorel::varnu::surface {
class TouchEvent;
}
namespace sorel::varnu::ui {
class Canvas;
class IApplication;
}  // namespace sorel::varnu::ui

namespace sorel::game {

class AppData;
class FormManager;
class GamePad;
class GameView;
class SubForm;

// What every form of the game has: the single objects, counters for blinking, the settings as touch values, texts of
// numbers and money, framed windows, and dialogs. A form's own Init, Update, Draw and Finish call these first.
class MyFormBase : public FormBase {
public:
    static constexpr int TITLE_HEIGHT = 16;
    static constexpr int WNDFLAG_LEFT_ARW = 1;
    static constexpr int WNDFLAG_RIGHT_ARW = 2;
    static constexpr int WNDFLAG_BOX = 4;

    // The body of a window and the box in it, counted from the window's corner.
    enum {
        WNDRET_TOP,
        WNDRET_RIGHT,
        WNDRET_BOTTOM,
        WNDRET_LEFT,
        WNDRET_WIDTH,
        WNDRET_HEIGHT,
        WNDRET_BOX_TOP,
        WNDRET_BOX_RIGHT,
        WNDRET_BOX_BOTTOM,
        WNDRET_BOX_LEFT,
        WNDRET_BOX_WIDTH,
        WNDRET_BOX_HEIGHT,
        WNDRET_BOX_END
    };
    using WindowRect = std::array<int, WNDRET_BOX_END>;

    explicit MyFormBase(int id) : FormBase(id) {}

    bool Init() override;
    bool Update() override;
    void Draw(varnu::ui::Graphics& g) override;
    bool Finish() override;

    // --- Touches ---

    // The settings. A form with kinds of its own (GameView::VALUE_…) passes the others on to these.
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;
    static void SetSoundLevel(int type, int level);  // SoundPlayer::TYPE_…; 0, which is silence, to 5
    static constexpr int Tv(int type, int value) { return type | (value & 0xFFFF); }
    // Sees every touch of the game view first while the form is on top; false uses it up.
    virtual bool OnTouchEvent(varnu::surface::TouchEvent&) { return true; }

    // The next press of select would spend, answer or begin something, and not only lead on; see KeyRest.
    virtual bool SpendsAtOnce() const { return false; }

    // --- Texts (MyFormBaseTexts.cpp) ---

    static std::string LT(const std::string& text);
    static std::string LT(const std::string& text, const std::string& arg);  // arguments separated by tabs
    static std::string LT(const std::string& text, long long arg);
    static std::string Replace(const std::string& text, const std::string& arg);
    static std::string Replace(const std::string& text, const std::string& oldStr, const std::string& newStr);
    static std::string Unit(long long value, bool cs);  // cs: with commas
    static std::string Comma(long long value) { return Unit(value, true); }
    static std::string Format(const std::string& str, int len, char pad = ' ');  // filled on the left to len bytes
    static std::string Format(long long v, int len, char pad = ' ');

    // Money, in the currency of the settings; text is the unit that value counts.
    static std::string YEN(const std::string& text, long long value, bool comma = true);
    static std::string YEN(long long value, bool comma = true) { return YEN("円", value, comma); }
    static std::string YEN(long long value, const std::string& text, bool comma = true) {
        return YEN(text, value, comma);
    }
    static std::string YEN(long long value, const char* text, bool comma = true) {  // would else count as a bool
        return YEN(std::string(text), value, comma);
    }
    static std::string UNI(const std::string& text, long long value, bool comma = true);  // the unit only in Japanese

    static TextFormat LF(const std::string& format) { return TextFormat(format); }  // parses: keep it in a static
    static bool Jp();
    static bool En();
    static constexpr bool Check(int flag, int bit) { return (flag & bit) != 0; }

    // --- Windows and arrows (MyFormBaseWindows.cpp) ---

    // A centred window; the origin is its corner afterwards. With pages the title counts them.
    WindowRect DrawWindow(varnu::ui::Graphics& g, int width, int height, const std::string& title, int sideSpace,
                          int topSpace, int bottomSpace, int flag, int page = 0, int pageMax = -1);
    // A window whose page arrows can be touched.
    void DrawWindow(varnu::ui::Graphics& g, int width, int height, int top, const std::string& title, int page,
                    int pageMax, bool origin);
    static constexpr int GetBoxHeaderY(int boxTop) { return boxTop - 16; }
    static constexpr int GetBoxFooterY(int boxBottom) { return boxBottom + 4; }

    // Pairs of swinging arrows. Those with Press are for a form that repeats them while they are held.
    void AddTouchLR(varnu::ui::Graphics& g, int x, int y, int w);
    void AddTouchLRPress(varnu::ui::Graphics& g, int x, int y, int w);
    void AddTouchUD(varnu::ui::Graphics& g, int x, int y, int h);
    void AddTouchUDPress(varnu::ui::Graphics& g, int x, int y, int h);

    // --- The stack ---

    using FormBase::SetSoftLabel;
    void SetSoftLabel(int left, int right);  // SOFT_…
    bool IsTopForm() const;
    bool Active() const;  // on top, and the application has the focus

    using FormBase::Push;
    bool Push(const std::string& text);                           // a message
    bool Push(const std::string& text, const std::string& cmds);  // with buttons, separated by tabs; kept in dialog_
    bool Push(const std::string& text, const std::string& cmds, int defaultSelect);
    using FormBase::Pop;
    bool Pop(int result);

    // Set by Init.
    Ptr<varnu::ui::IApplication> app_;
    Ptr<AppData> apdat_;
    Ptr<varnu::ui::Canvas> canvas_;
    Ptr<FormManager> formMan_;
    Ptr<GameView> view_;
    Ptr<GamePad> pad_;

    int update_ = 0;
    int draw_ = 0;
    Ref<SubForm> dialog_;  // its owner reads the result and clears it
    int result_ = -1;
};

}  // namespace sorel::game

#pragma once

#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::varnu::ui {
class Graphics;
class Image;
class ResourceManager;
class Seb;
class SoundBase;
}  // namespace sorel::varnu::ui

namespace sorel::R::Library {

// The framework's own pictures: the package "varnulib", each sprite set by its number and its name, and the drawings
// that are made with them. Everything throws a NullReferenceException while the package isn't loaded.
class Varnulib {
public:
    enum {
        BUTTON_LANGUAGE = 0,
        CONNECTING_BG = 1,
        CONNECTING_ANIM = 2,
        BALLOON = 3,
        BUTTON_CANCEL = 4,
        RANKING = 5,
        LINKED = 6,
        UNLINKED = 7,
        SAFEAREA_BG = 8,
        IPHONEX = 9,
        SCREEN_CURSOR = 10,
        BUTTON_MIGRATION = 11,
        DATA_TRANSFER = 12,
        BUTTONS_SWITCH = 13,
        WINDOW = 14,
        PRIVACY_POLICY = 15,
        CURRENCY_POLICY = 16,
        AUTO_SAVE = 17,
        VARNUKUN = 18,
        BUTTONS_PS4 = 19,
        EMOJI = 20,
        NEW = 21,
        STEAM_BG = 22,
        BUTTON_GAMEPAD = 23,
        SPLASH = 24,
        BUTTON_KEYBOARD = 25,
        BUTTON_REVIEW = 26,
        RIGHT_CLICK = 27,
        BUTTON_STORAGE_DELETE = 28,
        BUTTONS_XBOX = 29,
        REVIEW = 30,
    };
    enum { IMG_TOUCH_EFFECT = 25 };
    enum {  // frames of the screen cursor
        SCREEN_CURSOR_WINDOW = 0,
        SCREEN_CURSOR_FINGER = 1,
        SCREEN_CURSOR_VARNUKUN = 2,
        SCREEN_CURSOR_VARNUKUN_PS4 = 3,
    };

    inline static Ref<varnu::ui::ResourceManager> resource;  // set when the application is created
    inline static bool AutoCancelJoystick = true;            // a form is told of each button whose glyph it draws

    static Array<Ref<varnu::ui::Seb>>& seb();
    static Array<Ref<varnu::ui::Image>>& img();
    static Array<Ref<varnu::ui::SoundBase>>& sound();

    static varnu::ui::Seb& ButtonLanguage() { return *seb()[BUTTON_LANGUAGE]; }
    static varnu::ui::Seb& ConnectingBg() { return *seb()[CONNECTING_BG]; }
    static varnu::ui::Seb& ConnectingAnim() { return *seb()[CONNECTING_ANIM]; }
    static varnu::ui::Seb& Balloon() { return *seb()[BALLOON]; }
    static varnu::ui::Seb& ButtonCancel() { return *seb()[BUTTON_CANCEL]; }
    static varnu::ui::Seb& Ranking() { return *seb()[RANKING]; }
    static varnu::ui::Seb& Linked() { return *seb()[LINKED]; }
    static varnu::ui::Seb& Unlinked() { return *seb()[UNLINKED]; }
    static varnu::ui::Seb& SafeareaBg() { return *seb()[SAFEAREA_BG]; }
    static varnu::ui::Seb& IPhoneX() { return *seb()[IPHONEX]; }
    static varnu::ui::Seb& ScreenCursor() { return *seb()[SCREEN_CURSOR]; }
    static varnu::ui::Seb& ButtonMigration() { return *seb()[BUTTON_MIGRATION]; }
    static varnu::ui::Seb& DataTransfer() { return *seb()[DATA_TRANSFER]; }
    static varnu::ui::Seb& ButtonsSwitch() { return *seb()[BUTTONS_SWITCH]; }
    static varnu::ui::Seb& Window() { return *seb()[WINDOW]; }
    static varnu::ui::Seb& PrivacyPolicy() { return *seb()[PRIVACY_POLICY]; }
    static varnu::ui::Seb& CurrencyPolicy() { return *seb()[CURRENCY_POLICY]; }
    static varnu::ui::Seb& AutoSave() { return *seb()[AUTO_SAVE]; }
    static varnu::ui::Seb& Varnukun() { return *seb()[VARNUKUN]; }
    static varnu::ui::Seb& ButtonsPs4() { return *seb()[BUTTONS_PS4]; }
    static varnu::ui::Seb& Emoji() { return *seb()[EMOJI]; }
    static varnu::ui::Seb& NewText() { return *seb()[NEW]; }
    static varnu::ui::Seb& SteamBg() { return *seb()[STEAM_BG]; }
    static varnu::ui::Seb& ButtonGamePad() { return *seb()[BUTTON_GAMEPAD]; }
    static varnu::ui::Seb& Splash() { return *seb()[SPLASH]; }
    static varnu::ui::Seb& ButtonKeyboard() { return *seb()[BUTTON_KEYBOARD]; }
    static varnu::ui::Seb& ButtonReview() { return *seb()[BUTTON_REVIEW]; }
    static varnu::ui::Seb& RightClick() { return *seb()[RIGHT_CLICK]; }
    static varnu::ui::Seb& ButtonStorageDelete() { return *seb()[BUTTON_STORAGE_DELETE]; }
    static varnu::ui::Seb& ButtonsXbox() { return *seb()[BUTTONS_XBOX]; }
    static varnu::ui::Seb& Review() { return *seb()[REVIEW]; }

    // The spinner turns by the clock, whatever the frame rate. Without a position: in the middle of the surface.
    static void DrawConnectingAnim(varnu::ui::Graphics& g, bool bg);
    static void DrawConnectingAnim(varnu::ui::Graphics& g, int x, int y, bool bg);

    // Buttons that open their page. The touch area is part of them.
    static void DrawPrivacyPolicy(varnu::ui::Graphics& g, int x, int y, int anchor) {
        DrawPrivacyPolicy(g, x, y, 3, anchor);
    }
    static void DrawPrivacyPolicy(varnu::ui::Graphics& g, int x, int y, int touchId, int anchor);
    static void DrawCurrencyPolicy(varnu::ui::Graphics& g, int x, int y, int style, int anchor) {
        DrawCurrencyPolicy(g, x, y, style, 3, anchor);
    }
    static void DrawCurrencyPolicy(varnu::ui::Graphics& g, int x, int y, int style, int touchId, int anchor);

    static void SetAutoSavePosition(int x, int y);
    static void DrawAutoSaveAnim(varnu::ui::Graphics& g, bool bg, bool scaling);  // steps on with each call

    // A button of the controller in use.
    static void DrawButtons(varnu::ui::Graphics& g, int x, int y, int buttonFrame, int layer, bool autoKeyReverse,
                            bool force = false);
    static void DrawNewText(varnu::ui::Graphics& g, float x, float y, int frame, float scale);
    static void DrawTouchEffect(varnu::ui::Graphics& g, float x, float y, int frame, int maxFrame);
};

}  // namespace sorel::R::Library

namespace sorel {
using R::Library::Varnulib;
}

#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "app/touch/SurfaceBase.h"
#include "graphics/Graphics.h"
#include "text/font/Font.h"

namespace sorel::varnu::util {
class JarInflater;
}

namespace sorel::game {

// The pad on the screen: soft keys with the top form's labels, direction keys, clock and battery. It covers the whole
// canvas, is designed 320 units wide, and draws only where the game view leaves room. Its touches become keys.
class GamePad : public SurfaceBase {
public:
    enum : int {
        MODE_FULL = 0,     // with direction keys, below the view
        MODE_PLAIN = 1,    // soft keys only
        MODE_OVERLAP = 2,  // no room below: soft keys in the view's lower corners
    };

    enum : int {
        ID_SOFT1,
        ID_SOFT2,
        ID_SOFT3,
        ID_SOFT4,
        ID_SOFTM,  // the third or the fourth, when there is only one of them
        ID_WEB,
        ID_UP,
        ID_DOWN,
        ID_LEFT,
        ID_RIGHT,
        ID_SELECT,
        ID_DEBUG,
        ID_SKIP,
        ID_DIALOG,
        ID_HITTEST,
        ID_SLOW,
        ID_OPTION,
        ID_LAYOUT,
        ID_PAUSE,
        ID_CAPTCHA,
        ID_HIDE,
        ID_PAD_ON,
        ID_PAD_OFF,
        ID_SOFT_BONUS,
    };

    // Pad units.
    static constexpr int DESIGN_WIDTH = 320;
    static constexpr int SIZE_PLAIN = 90;
    static constexpr int SIZE_PLAIN_MIN = 40;
    static constexpr int SOFT_W = 82;
    static int SIZE_FULL();

    static GamePad& GetInstance() { return *Instance(); }
    static const Ref<GamePad>& Instance();
    static void Load(const varnu::util::JarInflater& jar);
    static float GetAutoScaleRatio();  // at which the pad is as wide as the game's square
    GamePad();

    void Draw(Graphics& g) override;
    void OnTouchEvent(TouchEvent& event) override;
    bool IsGameSurface() override { return false; }
    void RotateClear() override {}

    int GetMode() const { return mode_; }
    void SetMode(int mode) { mode_ = mode; }
    bool GetLayoutMode() const { return layoutMode_; }
    int GetOptionPage() const { return optionPage_; }  // of the developer's buttons
    void SetOptionPage(int page) { optionPage_ = page; }

    // The bonus key is there while the right soft key opens the menu.
    void UpdateSoftLabelBonasVisible(const std::optional<std::string>& rightLabel);
    void SetSoftLabelBonasInvisible() { strSoftLabelBonus_.reset(); }

    // Soft keys shrink by this ratio when the room beside the game's square is narrow; 0 when they don't.
    float GetSideViewRatio() const;
    bool IsSmallSideView() const { return GetSideViewRatio() > 0; }
    int GetSideSize() const;

    inline static bool versionVisible_ = true;
    std::optional<std::string> strSoftLabelBonus_;

    // The developer's switches.
    bool visibleTouchRange_ = false;
    bool hide_ = false;
    bool hideDebugButton_ = false;
    static constexpr int optionPageMax_ = 2;

private:
    void OnWebTouch(const TouchEvent& event);
    void OnModeTouch(const TouchEvent& event);
    void OnClick(const TouchComponent& button);

    int mode_ = MODE_PLAIN;
    Font font_;
    int64_t webTouchBegin_ = 0;  // 0 while it isn't held
    int64_t padTouchBegin_ = 0;
    bool layoutMode_ = false;
    int optionPage_ = 0;
};

}  // namespace sorel::game

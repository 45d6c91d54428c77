#pragma once

#include <string>
#include <vector>

#include "core/Ref.h"

namespace sorel::varnu::form {
class FormBase;
}

namespace sorel::varnu::ui {

class Graphics;

// Glyphs: the pictures of controller buttons beside the things that they act on. For the UI thread only.
class Joystick {
public:
    enum class Buttons { None = -1, A = 0, B = 1, X = 2, Y = 3, L = 6, R = 7, ZL = 8, ZR = 9 };

    struct OnceButton {
        Buttons button_;
        std::string key_;  // the form's class, "_" and the caller's key
        bool visible_;
        Weak<form::FormBase> form_;
        bool hasForm_ = false;  // it was shown in this run
        int lastDrawFrame_ = 0;
    };

    inline static bool AutoDisplayAssign = false;  // see FormBase::SetAutoCancelJoystick

    static bool IsShown();  // glyphs are drawn at all

    static void ShowButton(Graphics& g, Buttons button, float x, float y, int scaleRatio);
    // Drawn after the forms, and fainter after each use of the button.
    static void ShowFadeButton(Graphics& g, Buttons button, float x, float y, int registerID, int scaleRatio);
    // Shown until its form is left or is seen without it, and never again, also after a restart.
    static void ShowOnceButton(Graphics& g, Buttons button, float x, float y, const std::string& key, int scaleRatio);
    static void ShowOnceButtonZLZR(Graphics& g, float x, float y, float width, const std::string& key, int scaleRatio);

    static std::vector<OnceButton>& GetOnceButtons();
    static void SaveOnceButtons();
    static void UpdateOnceButtons();  // once a draw, before the forms
    static void ResetOnceButtons();

    static bool CheckKeyPulse(Buttons button);
    static bool CheckKeyState(Buttons button);
    static bool CheckKeyRepeat(Buttons button);
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::Joystick;
}

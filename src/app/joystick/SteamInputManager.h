#pragma once

#include <functional>
#include <string>
#include <utility>

#include "app/joystick/Joystick.h"
#include "core/Ref.h"

namespace sorel::varnu::surface {
class TouchComponent;
class TouchOption;
}  // namespace sorel::varnu::surface

namespace sorel::varnu::ui {

class Graphics;
class Image;

// The desktop edition's controller service, which finds no controller, and the three buttons that it draws there.
class SteamInputManager {
public:
    // An action of the desktop's controller. None is ever pressed.
    class Button {
    public:
        explicit Button(std::string name) : Name(std::move(name)) {}

        std::string Name;
        float X = 0, Y = 0;
        bool State = false;

        bool Pulse() { return std::exchange(pulse_, false); }
        void Update() { X = Y = 0, State = pulse_ = false; }
        explicit operator bool() const { return State; }

        static void CreateVisibility(Image& image);  // turns a picture that is all white black

    private:
        bool pulse_ = false;
    };
    struct Buttons {
        inline static Button Up{"Up"}, Down{"Down"}, Left{"Left"}, Right{"Right"}, SoftL{"L"}, SoftR{"R"},
            TriggerL{"TriggerL"}, TriggerR{"TriggerR"}, Start{"Start"}, Option{"Option"}, Select{"A"}, Back{"B"},
            X{"X"}, Y{"Y"}, StickL{"StickL"}, StickR{"StickR"};
    };

    // The caller's way of registering a touch area. It may answer null.
    using AddTouchDelegate = std::function<Ptr<surface::TouchComponent>(
        Graphics& g, int id, int x, int y, int w, int h, int value, const Ref<surface::TouchOption>& option)>;

    static void Update() {}
    static bool HasController() { return false; }
    static bool IsSteamDeck() { return false; }
    static Ref<Image> GetMouseButtonImage(int button);

    static void ForgetReview();  // its preference is read anew

    // They draw only on the platform x86. The review button is gone for good once it was used.
    static void DrawButton(Graphics& g, int x, int y, int id, const AddTouchDelegate& method);
    static void DrawKeyboardButton(Graphics& g, int x, int y, int id, const AddTouchDelegate& method);
    static void DrawReviewButton(Graphics& g, int x, int y, int anchor, int id, const AddTouchDelegate& method,
                                 Joystick::Buttons button = Joystick::Buttons::None) {
        DrawReviewButton(g, x, y, 1, anchor, id, method, button);
    }
    static void DrawReviewButton(Graphics& g, int x, int y, float scale, int anchor, int id,
                                 const AddTouchDelegate& method, Joystick::Buttons button = Joystick::Buttons::None);
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::SteamInputManager;
}

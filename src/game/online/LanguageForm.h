#pragma once

#include <functional>

#include "app/touch/TouchEvent.h"
#include "graphics/Graphics.h"

namespace sorel::game {

// The choice of a language, and the button that opens it.
class LanguageForm {
public:
    // In the corner that the anchor names. The callback runs after the language has changed.
    static void DrawButton(Graphics& g, std::function<void()> callback, int anchor);
    static bool OnTouchEvent(TouchEvent& event);  // false when the event was the button's
};

}  // namespace sorel::game

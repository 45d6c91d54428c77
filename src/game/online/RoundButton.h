#pragma once

#include "app/touch/TouchEvent.h"
#include "graphics/Graphics.h"
#include "graphics/sprite/Seb.h"

namespace sorel::game {

// The framework's small buttons for the account, the ranking and the migration. Each is known by its touch value; its
// picture is drawn at half size, and lights up and swells under the finger.
class RoundButton {
public:
    // From the corner of the view, with a touch area as large as the picture.
    static void Draw(Graphics& g, Seb& picture, int x, int y, int value);
    static void DrawPicture(Graphics& g, Seb& picture, int x, int y, int value);
    static bool IsMeant(const TouchEvent& event, int value);
};

}  // namespace sorel::game

#pragma once

#include <vector>

namespace sorel::varnu::ui {

class Graphics;

// The pictures of controller buttons that forms have registered. Each release of a button takes a life from its shown
// glyphs, so that they fade away once the player knows them.
class GlyphList {
public:
    static constexpr int JOYSTICK_BUTTON_DRAWLIFE_MAX = 4;

    bool Show(int button, int x, int y, int registerID, int scale);  // true for a glyph that is new
    void HideAll();
    void ReviveAll();
    void Wear(int button);
    void Draw(Graphics& g, float listScale) const;

private:
    struct Glyph {
        int button, registerID;
        bool shown;  // registered in this draw
        int x, y;
        int life;
        int scale;  // percent
    };

    std::vector<Glyph> glyphs_;
};

}  // namespace sorel::varnu::ui

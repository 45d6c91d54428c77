#pragma once

#include <vector>

#include "graphics/Graphics.h"
#include "graphics/sprite/Sprite.h"

namespace sorel::game {

// The picture behind the title's menu, and its intro: the sky fades in, the camera pans down to the island, and the
// player walks in with two monsters. x counts from the left edge of the game's square.
class TitleScene {
public:
    enum : int { STEP_FADE_IN, STEP_WAIT, STEP_PAN, STEP_REST };
    enum : int { FADE_NONE = -1, FADE_IN = 0, FADE_OUT = 1 };  // white fades away, or comes up
    enum : int { OBJTYPE_CHAR = 0, OBJTYPE_ENEMY = 1 };
    static constexpr int FADE_MAX_FRAME = 10;
    static constexpr int PIXEL = 4096;  // what places are counted in

    struct Figure {
        int type;
        int index;  // a monster's kind
        int seb;
        int startX, startY, endX, endY;
        int x = startX, y = startY;
        int frame = 0;
        int steps = 0;  // walked so far
    };

    TitleScene();  // from AppData::resTitle_

    bool IsAtRest() const { return processStep_ == STEP_REST; }
    void ProCloud();
    bool ProIntro();  // false: the next step follows in the same frame
    void SkipIntro();
    void PlayBGM();  // the loop, once the opening tune has ended

    // What lies below the menu, with the origin at the game's square afterwards; then what lies over it.
    void Draw(Graphics& g);
    void DrawOver(Graphics& g) const;

    int processStep_ = STEP_FADE_IN;
    std::vector<Figure> objects_;

private:
    static bool IsWide();
    void AddFigures();
    void CopyLayout();
    void ProPan();
    void ProObject(bool skip);
    void DrawScenery(Graphics& g, int descent, int ratio) const;
    void DrawObject(Graphics& g, int ofy);

    int moveFrame_ = 0;
    int fadeType_ = FADE_IN;
    int fadeFrame_ = 0;
    bool alphaOff_ = !Graphics::CheckAlphaRectEnable();
    std::vector<Sprite> sprite_;   // clouds, far ones first, and last the island
    std::vector<Sprite> sprite2_;  // more clouds for a wide screen
    int orgX_ = 0;
    int logoFrame_ = 0;
    bool intro_ = false;  // the loop was started
};

}  // namespace sorel::game

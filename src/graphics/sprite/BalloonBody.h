#pragma once

#include "core/Ref.h"
#include "graphics/RectangleF.h"

namespace sorel::varnu::ui {

class Graphics;
class Seb;

// What a balloon is drawn on: a box of nine pieces that leave room between them, and a tail. Nothing without pictures.
class BalloonBody {
public:
    static constexpr int TAIL_HEIGHT = 2;  // below the box

    explicit BalloonBody(const Ref<Seb>& seb);

    int Left() const { return left_; }  // the thickness of its edges
    int Right() const { return right_; }
    int Top() const { return top_; }
    int Bottom() const { return bottom_; }

    void Draw(Graphics& g, const RectangleF& box) const;
    void DrawTail(Graphics& g, const RectangleF& box, float x) const;  // where the box is wide enough for it

    // The built-in body with its tail in one piece, when there is a ready-made one that fits.
    bool DrawReadyMade(Graphics& g, const RectangleF& box) const;

private:
    Ref<Seb> seb_;
    int left_ = 0, right_ = 0, top_ = 0, bottom_ = 0;
};

}  // namespace sorel::varnu::ui

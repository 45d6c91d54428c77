/*
 * Draws a balloon's box from ten frames of one animation: four corners, four edges, a middle and a
 * tail. The constructor measures the corners once, and Draw fits the other pieces between them.
 * DrawTail comes after Draw, since the tail overlaps the bottom edge.
 */
#include "graphics/sprite/BalloonBody.h"

#include "graphics/sprite/Balloon.h"
#include "graphics/sprite/Seb.h"

namespace sorel::varnu::ui {
namespace {

enum Frame { TOP_LEFT, TOP, TOP_RIGHT, LEFT, CENTER, RIGHT, BOTTOM_LEFT, BOTTOM, BOTTOM_RIGHT, TAIL };

}  // namespace

BalloonBody::BalloonBody(const Ref<Seb>& seb) : seb_(seb) {
    // Without an animation the four edges stay 0, so they can still be added up.
    if (!seb) return;
    left_ = seb->GetBoundingRect(TOP_LEFT).Width;
    right_ = seb->GetBoundingRect(TOP_RIGHT).Width;
    top_ = seb->GetBoundingRect(TOP_LEFT).Height;
    bottom_ = seb->GetBoundingRect(BOTTOM_LEFT).Height;
}

void BalloonBody::Draw(Graphics& g, const RectangleF& box) const {
    if (!seb_) return;
    const float x = box.left + static_cast<float>(left_);
    const float y = box.top + static_cast<float>(top_);
    const float right = box.right - static_cast<float>(right_);
    const float bottom = box.bottom - static_cast<float>(bottom_);
    const auto corner = [&](float cornerX, float cornerY, int frame) {
        seb_->DrawFrame(g, cornerX, cornerY, seb_->img(), frame);
    };
    const auto tile = [&](float tileX, float tileY, float width, float height, int frame) {
        Balloon::DrawRepeat(g, tileX, tileY, width, height, *seb_, frame);
    };
    corner(box.left, box.top, TOP_LEFT);
    corner(right, box.top, TOP_RIGHT);
    corner(box.left, bottom, BOTTOM_LEFT);
    corner(right, bottom, BOTTOM_RIGHT);
    // A box no wider than its two side edges has nothing between them: with edges of 5 and 5 a
    // width of 10 gives right == x.
    if (right > x) {
        tile(x, box.top, right - x, -1, TOP);
        tile(x, bottom, right - x, -1, BOTTOM);
    }
    if (bottom > y) {
        tile(box.left, y, -1, bottom - y, LEFT);
        tile(right, y, -1, bottom - y, RIGHT);
    }
    if (right > x && bottom > y) tile(x, y, right - x, bottom - y, CENTER);
}

void BalloonBody::DrawTail(Graphics& g, const RectangleF& box, float x) const {
    constexpr float CORNER = 4;
    if (!seb_ || x < box.left + CORNER) return;
    // The tail keeps 4 away from both sides: in a box from 0 to 40 a tail 9 wide is drawn for x
    // from 4 to 27.
    if (x + static_cast<float>(seb_->GetBoundingRect(TAIL).Width) > box.right - CORNER) return;
    seb_->DrawFrame(g, x, box.bottom - CORNER, seb_->img(), TAIL);
}

}  // namespace sorel::varnu::ui

/*
 * Stores what a balloon is laid out with: text, rooms, clip, masks and border. The SetSpace forms
 * all end in the one with two pictures and a BalloonRender2, which resets rooms and callbacks; the
 * others then put in their own. So at most one of the three callbacks is set.
 */
#include "graphics/sprite/Balloon.h"

#include "graphics/sprite/Seb.h"
#include "text/language/Language.h"

namespace sorel::varnu::ui {
namespace {

// A picture 16 wide gets 17, no picture gets 0.
int GetRoom(const Ref<Seb>& seb, int frame) { return seb ? seb->GetBoundingRect(frame).Width + 1 : 0; }

}  // namespace

Balloon::Balloon(const std::string& text, int color) : TextColor(color), Seb(BuiltInSeb()) { SetText(text); }

void Balloon::SetText(const std::string& text) { text_ = Language::LT(text); }

void Balloon::SetSpace(int left, int right, int top, int bottom, BalloonRender render) {
    SetSpace(nullptr, 0, nullptr, 0, top, bottom, std::move(render));
    // Must follow the call above, which sets both widths to 0 for null pictures.
    leftSpace_ = left;
    rightSpace_ = right;
}

void Balloon::SetSpace(int left, int right, int top, int bottom, BalloonRender2 render) {
    SetSpace(nullptr, 0, nullptr, 0, top, bottom, std::move(render));
    leftSpace_ = left;
    rightSpace_ = right;
}

void Balloon::SetSpace(const Ref<varnu::ui::Seb>& leftSeb, int leftFrame, const Ref<varnu::ui::Seb>& rightSeb,
                       int rightFrame, int top, int bottom, BalloonRender render) {
    SetSpace(leftSeb, leftFrame, rightSeb, rightFrame, top, bottom, BalloonRender2());
    // Set last, because the full form clears it.
    render_ = std::move(render);
}

void Balloon::SetSpace(const Ref<varnu::ui::Seb>& leftSeb, int leftFrame, const Ref<varnu::ui::Seb>& rightSeb,
                       int rightFrame, int top, int bottom, BalloonRender2 render) {
    leftSpaceSeb_ = leftSeb;
    leftSpaceSebFrame_ = leftFrame;
    rightSpaceSeb_ = rightSeb;
    rightSpaceSebFrame_ = rightFrame;
    leftSpace_ = GetRoom(leftSeb, leftFrame);
    rightSpace_ = GetRoom(rightSeb, rightFrame);
    topSpace_ = top;
    bottomSpace_ = bottom;
    render_ = nullptr;
    render2_ = std::move(render);
    rightRender_ = nullptr;
}

void Balloon::SetRightSpace(int width, const RightRender& render) {
    SetSpace(0, width, 0, 0);
    rightRender_ = render;
}

// Kept as edges: (10, 20) with size 100 by 50 becomes 10, 20, 110, 70. A new clip replaces the old
// one, while masks add up.
void Balloon::SetClip(float x, float y, float width, float height) { clip_ = RectangleF(x, y, x + width, y + height); }
void Balloon::AddMask(int x, int y, int width, int height) { maskList_.emplace_back(x, y, x + width, y + height); }

// The stored order differs from that of the parameters: top comes before right.
void Balloon::SetBorder(float left, float right, float top, float bottom) { border_ = {left, top, right, bottom}; }

void Balloon::DrawRepeat(Graphics& g, float x, float y, float width, float height, varnu::ui::Seb& seb, int frame) {
    const Sprite sprite = seb.GetSprite(frame, 0);
    if (!sprite) return;
    // Takes the sprite's own offset out of the place: with X at -3, a place of 100 is passed as
    // 103.
    seb.DrawRepeat(g, x - static_cast<float>(sprite.X()), y - static_cast<float>(sprite.Y()), width, height, frame);
}

}  // namespace sorel::varnu::ui

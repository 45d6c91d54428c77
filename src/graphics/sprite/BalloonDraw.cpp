/*
 * Lays out and draws a balloon: a text in a box, with pictures or callbacks beside it. Draw either
 * queues a scaled copy as a render task or draws at once through DrawNow. DrawNow picks the font
 * size, measures the box, moves it inside the border and works out the clip from the masks; then
 * the body is painted, and the contents over it. Matrix, font and clip are pushed in turn and
 * popped by guards in reverse order, so an early return leaves none of them behind.
 */
#include <algorithm>

#include "core/Guard.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "graphics/GraphicsState.h"
#include "graphics/LocalFrame.h"
#include "graphics/Matrix.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Balloon.h"
#include "graphics/sprite/BalloonBody.h"
#include "graphics/sprite/Seb.h"
#include "host/draw/Matrix4.h"
#include "text/font/Font.h"
#include "text/layout/TextBlock.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::ui {
namespace {

constexpr int NORMAL_SIZE = 9;  // of the text that the box is made for
constexpr int SMALLEST_SIZE = 5;
constexpr float AROUND = 200;  // what else may be drawn around it

// A single '<' is enough, so "a<b" counts as markup too. Measuring and drawing both ask here and
// have to agree, or the box wouldn't fit its text.
bool IsMarkup(const std::string& text) { return text.find('<') != std::string::npos; }

int GetWidth(const Font& font, const std::string& text) {
    return IsMarkup(text) ? font.StringWidth2(text) : font.StringWidth(text);
}

// Rectangles that don't meet give an empty one instead of a negative size: 0 to 10 and 20 to 30
// give 20 to 20.
RectangleF Intersect(const RectangleF& a, const RectangleF& b) {
    const float left = std::max(a.left, b.left);
    const float top = std::max(a.top, b.top);
    return {left, top, std::max(left, std::min(a.right, b.right)), std::max(top, std::min(a.bottom, b.bottom))};
}

// Keeps what is drawn off a mask that lies beside the box, or covers one of its sides. False when the mask leaves the
// box no such rest.
bool Spare(const RectangleF& mask, RectangleF& box, RectangleF& drawn) {
    const bool isLeft = mask.right <= box.left, isRight = mask.left >= box.right;
    const bool isAbove = mask.bottom <= box.top, isBelow = mask.top >= box.bottom;
    if (isLeft || isRight || isAbove || isBelow) {
        // A mask beyond a corner, such as left and above at once, needs no cut.
        if (isLeft + isRight + isAbove + isBelow > 1) return true;
        if (isLeft) drawn.left = std::max(drawn.left, mask.right);
        if (isRight) drawn.right = std::min(drawn.right, mask.left);
        if (isAbove) drawn.top = std::max(drawn.top, mask.bottom);
        if (isBelow) drawn.bottom = std::min(drawn.bottom, mask.top);
        return true;
    }
    const bool left = mask.left <= box.left, right = mask.right >= box.right;
    const bool top = mask.top <= box.top, bottom = mask.bottom >= box.bottom;
    // Just three covered sides leave one whole rectangle. A band across the box or a mask over its
    // corner covers two, a mask over everything four, and these fail. In a box from 0 to 100
    // across, a mask from -10 to 30 that also covers top and bottom leaves 30 to 100.
    if (left + right + top + bottom != 3) return false;
    // Plain assignment is enough: the box lies inside what is drawn, and this edge of the mask
    // lies inside the box.
    if (!bottom) box.top = drawn.top = mask.bottom;
    if (!top) box.bottom = drawn.bottom = mask.top;
    if (!right) box.left = drawn.left = mask.right;
    if (!left) box.right = drawn.right = mask.left;
    return true;
}

}  // namespace

void Balloon::Draw(Graphics& g, float x, float y) { Draw(g, x, y, host::Matrix4()); }

void Balloon::Draw(Graphics& g, float x, float y, const host::Matrix4& matrix) {
    if (g.State().render_) {
        Queue(g, x, y);
    } else {
        DrawNow(g, x, y, matrix);
    }
    // Counted after drawing, so callbacks that are run directly get the number before this step.
    // It moves on even when a mask hides the balloon.
    Frame++;
}

void Balloon::Queue(Graphics& g, float x, float y) const {
    const GraphicsState& s = g.State();
    // Measures how much the current transformation enlarges: 60 by 20 becoming 120 by 50 gives
    // factors 2 and 2.5, and the smaller one goes into the copy's scale.
    const RectangleF sample = g.GetTransRect(0, 0, 60, 20);
    const auto [imageX, imageY] = g.GetTransPoint(x, y);
    Image::BalloonRenderTask& task = s.render_->AddBalloonRenderTask();
    task.X = imageX;
    task.Y = imageY;
    task.Offscreen = s.offscreen_ ? Ref<Offscreen>(s.offscreen_->shared_from_this()) : nullptr;
    if (task.Balloon) {
        *task.Balloon = *this;
    } else {
        task.Balloon = MakeRef<Balloon>(*this);
    }
    Balloon& copy = *task.Balloon;
    copy.Scale *= std::min(sample.Width() / 60, sample.Height() / 20);
    // An enabled clip goes before the image's own. With neither, the copy's clip is left alone.
    if (s.clipEnable_) {
        const auto [left, top, width, height] = g.GetClip();
        copy.clip_ = RectangleF(Rectangle(left, top, left + width, top + height));
    } else if (const auto clip = g.GetImageClip()) {
        const auto [left, top, width, height] = *clip;
        copy.SetClip(left, top, width, height);
    }
}

void Balloon::DrawNow(Graphics& g, float x, float y, const host::Matrix4& matrix) {
    const float scale = Scale * scale2_;
    // Border, clip and masks are given outside the balloon's own coordinates, in which (x, y) is
    // the origin and the scale is divided out. If the matrix changes nothing, x is 100 and the
    // scale 2, an edge at 0 becomes -50.
    const auto toOwn = [&, x, y](const RectangleF& rect) {
        const auto across = [&](float value) { return (matrix.Map({value, 0, 0}).x - x) / scale; };
        const auto down = [&](float value) { return (matrix.Map({0, value, 0}).y - y) / scale; };
        return RectangleF(across(rect.left), down(rect.top), across(rect.right), down(rect.bottom));
    };
    g.PushMatrix(Matrix::Scale(scale, scale, 0, 0));
    const Guard popMatrix([&] { g.PopMatrix(); });
    const LocalFrame frame(g, x, y);

    Font font = g.GetFont();
    int size = FontSize;
    font.SetSize(size);
    // Goes down one size at a time until the text fits. At SMALLEST_SIZE it stops, even if the
    // text is still too wide. A WidthMax of 0 or less sets no limit.
    while (WidthMax > 0 && size > SMALLEST_SIZE && static_cast<float>(GetWidth(font, text_)) > scale * WidthMax) {
        font.SetSize(--size);
    }
    // DrawContents takes the line height from the font of g, so the chosen size has to be pushed
    // first.
    g.PushFont(font);
    const Guard popFont([&] { g.PopFont(); });

    const BalloonBody body(Seb);
    const int textWidth = GetWidth(font, text_);
    // The text reaches a little over the side edges. A width of 40 gives 36 here, and DrawContents
    // spreads the other 4 over both sides; 41 gives 38 and leaves 3.
    const int inner = std::max(textWidth - 3, 0) / 2 * 2;
    const int width = inner + body.Left() + body.Right() + leftSpace_ + rightSpace_;
    // Sizes up to NORMAL_SIZE share one height; size 12 adds 3.
    const int height = body.Top() + body.Bottom() + topSpace_ + bottomSpace_ + std::max(size - NORMAL_SIZE, 0);
    const RectangleF border = toOwn(border_);
    const auto w = static_cast<float>(width);
    const auto h = static_cast<float>(height);
    const auto middle = static_cast<float>(-width / 2 - 1);
    // The right limit is applied last, so a box wider than the border sticks out on the left. The
    // bottom limit wins in the same way.
    const float left = ClampMax(ClampMin(middle, border.left), border.right - w);
    const float top = ClampMax(ClampMin(-h - BalloonBody::TAIL_HEIGHT, border.top), border.bottom - h);
    const RectangleF box(left, top, left + w, top + h);

    // What has to stay visible is kept in rest, and the clip in drawn, with room for what reaches
    // outside the box. Masks trim these two, while the layout in box stays as it is.
    RectangleF rest(box.left, box.top, box.right, box.bottom + (isTail_ ? BalloonBody::TAIL_HEIGHT : 0));
    RectangleF drawn(rest.left - AROUND, rest.top - AROUND, rest.right + AROUND, rest.bottom + AROUND);
    if (clip_) {
        drawn = Intersect(drawn, toOwn(*clip_));
        rest = Intersect(rest, drawn);
    }
    for (const Rectangle& mask : maskList_) {
        // A single mask without a usable rest hides the whole balloon, contents included.
        if (!Spare(toOwn(RectangleF(mask)), rest, drawn)) return;
    }
    g.ClipRect(drawn.left, drawn.top, drawn.Width(), drawn.Height(), true);
    const Guard popClip([&] { g.PopClip(); });

    // A ready-made body has its tail in the middle, so it serves only a box that the border hasn't
    // shifted. Otherwise the tail is drawn by itself near the origin, wherever the box went.
    if (!isTail_ || left != middle || !body.DrawReadyMade(g, box)) {
        body.Draw(g, box);
        if (isTail_) body.DrawTail(g, box, -5);
    }
    DrawContents(g, body, box, textWidth - inner, size);
}

void Balloon::DrawContents(Graphics& g, const BalloonBody& body, const RectangleF& box, int overhang, int fontSize) {
    // Half the overhang on each side makes the distance from textLeft to textRight the text's
    // width again.
    const float half = static_cast<float>(overhang) * 0.5F;
    const float textTop = box.top + 4 + static_cast<float>(topSpace_);
    const float textLeft = box.left + static_cast<float>(body.Left() + leftSpace_) - half;
    const float textRight = box.right - static_cast<float>(body.Right() + rightSpace_) + half;
    // A small font is lowered by half of what it lacks: size 7 moves the text down by 1, while
    // pictures and callbacks keep textTop.
    DrawText(g, textLeft, textTop + static_cast<float>(std::max(NORMAL_SIZE - fontSize, 0)) * 0.5F);

    const auto lineHeight = static_cast<float>(g.GetFont().GetHeight());
    const auto drawPicture = [&](const Ref<varnu::ui::Seb>& seb, int frame, float pictureX) {
        if (!seb) return;
        const Rect rect = seb->GetBoundingRect(frame);
        // Taking off the rectangle's corner puts the visible edge, not the frame's origin, at
        // pictureX. A picture 8 high beside a line of 12 starts 2 below textTop.
        seb->Draw(g, pictureX - static_cast<float>(rect.X),
                  textTop - static_cast<float>(rect.Y) + (lineHeight - static_cast<float>(rect.Height)) * 0.5F, frame);
    };
    drawPicture(leftSpaceSeb_, leftSpaceSebFrame_, textLeft - static_cast<float>(leftSpace_));
    drawPicture(rightSpaceSeb_, rightSpaceSebFrame_, textRight + 1);

    const float roomTop = box.top + static_cast<float>(body.Top() - 4);
    const float roomBottom = box.bottom - static_cast<float>(body.Bottom() - 5);
    const RectangleF leftRoom(textLeft - static_cast<float>(leftSpace_), roomTop, textLeft, roomBottom);
    const RectangleF rightRoom(textRight, roomTop, textRight + static_cast<float>(rightSpace_), roomBottom);
    // Only the first callback that is set runs, and only render2_ is told the frame.
    if (render2_) {
        render2_(g, textTop, leftRoom, rightRoom, Frame);
    } else if (render_) {
        render_(g, textTop, leftRoom, rightRoom);
    } else if (rightRender_) {
        rightRender_(g, ToInt(rightRoom.left), ToInt(rightRoom.right));
    }
}

void Balloon::DrawText(Graphics& g, float x, float y) const {
    const bool isMarkup = IsMarkup(text_);
    const auto draw = [&](const std::string& text, float lineY, int color) {
        if (isMarkup) {
            g.DrawString2(text, x, lineY, Graphics::ANCHOR_DEFAULT, color);
        } else {
            g.DrawString(text, x, lineY, Graphics::ANCHOR_DEFAULT, color);
        }
    };
    if (isShadow_) {
        // The old setting is read before the switch and comes back when this block ends, in time
        // for the text itself.
        const Guard show([before = TextLayout::IsPictographVisible()] { TextLayout::SetPictographVisible(before); });
        TextLayout::SetPictographVisible(false);
        // Without color tags the whole text takes the shadow's one color.
        const std::string colorless = isMarkup ? TextLayout::RemoveColorTag(text_) : "";
        const std::string& plain = isMarkup ? colorless : text_;
        draw(plain, y + 0.5F, shadowColor_);
        draw(plain, y + 0.25F, shadowColor_);
    }
    draw(text_, y, TextColor);
}

}  // namespace sorel::varnu::ui

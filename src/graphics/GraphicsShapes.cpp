/*
 * Draws rectangles, lines and triangles in the context's colour. Apart from FillClipRect, a shape
 * lets FoldedPosition adjust its position, updates the clip, transforms the corners and hands them
 * to DrawQuads or DrawTriangles. The calls with a colour set it for their duration and go on to
 * the ones without. DrawLine also remembers its line, so that inside a line graph the next one can
 * be joined to it.
 */
#include <cmath>

#include "app/canvas/Canvas.h"
#include "base/math/VarnuMath.h"
#include "core/Numbers.h"
#include "graphics/FoldedPosition.h"
#include "graphics/Graphics.h"
#include "graphics/GraphicsState.h"
#include "graphics/ShapeDrawing.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Balloon.h"

namespace sorel::varnu::ui {

void Graphics::FillRect(float x, float y, float width, float height) {
    const FoldedPosition position(*this, x, y);
    UpdateGLClip();
    DrawQuads(*this, GetTransRectGL(x, y, width, height), "* FillRect");
}
void Graphics::FillRectPoint(float left, float top, float right, float bottom) {
    FillRect(left, top, right - left, bottom - top);
}
void Graphics::ClearRect(float x, float y, float width, float height) {
    FillRect(x, y, width, height, Canvas::GetInstance().GetBackColor());
}
// Always white, and without the folding and clip update of FillRect.
void Graphics::FillClipRect(float x, float y, float width, float height) {
    DrawQuads(*this, GetTransRectGL(x, y, width, height, false), "* FillClipRect", WHITE);
}

void Graphics::DrawRect(float x, float y, float width, float height) {
    const FoldedPosition position(*this, x, y);
    UpdateGLClip();
    // The frame reaches one past the size: with x 0 and width 10 the outer edge runs from 0 to 11
    // and the inner from 1 to 10.
    const auto o = GetTransRectGL(x, y, width + 1, height + 1);
    const auto i = GetTransRectGL(x + 1, y + 1, width - 1, height - 1);
    // Four quads, each between an outer and an inner edge. They meet along the corners' diagonals,
    // so a translucent colour is not laid twice there.
    const std::array<host::Vec3, 16> sides = {o[0], o[1], i[1], i[0], o[1], o[2], i[2], i[1],
                                              o[2], o[3], i[3], i[2], o[3], o[0], i[0], i[3]};
    DrawQuads(*this, sides, "* DrawRect");
}
void Graphics::DrawRect2(float x, float y, float width, float height) { DrawRect(x, y, width - 1, height - 1); }
void Graphics::DrawRectPoint(float left, float top, float right, float bottom) {
    DrawRect2(left, top, right - left, bottom - top);
}

void Graphics::DrawLine(float x1, float y1, float x2, float y2, float lineWidth) {
    GraphicsState& s = *state_;
    if (lineWidth == 1 && !s.beginLineGraph_ && (x2 == x1 || y2 == y1)) {
        // Both end points count, so 3 to 7 is 5 wide. Inside a line graph this shortcut is
        // skipped, because the join needs lastLine_ and its corners.
        FillRect(x1, y1, x2 - x1 + 1, y2 - y1 + 1);
        return;
    }
    // The sides of the line, at whole distances from it: half of the width to the right of its direction, the rest to
    // the left.
    const float dx = x2 - x1;
    const float dy = y2 - y1;
    const float length = std::sqrt(dx * dx + dy * dy);
    // Unit normal of the line. A line without length gets 0, which avoids the division and leaves
    // a quad without area.
    const float nx = length > 0.00001F ? dy / length : 0;
    const float ny = length > 0.00001F ? -dx / length : 0;
    // Width 3 gives 1 on the right and 2 on the left, so from (0, 0) to (10, 0) the line covers y
    // from 1 to -2.
    const float half = std::trunc(lineWidth * 0.5F);
    const auto beside = [&](float x, float y, float distance) {
        return std::array<float, 2>{x + nx * distance, y + ny * distance};
    };
    const GraphicsState::Line line = {{x1, y1},
                                      {x2, y2},
                                      beside(x1, y1, -half),
                                      beside(x2, y2, -half),
                                      beside(x1, y1, lineWidth - half),
                                      beside(x2, y2, lineWidth - half)};

    // The line above stays in the caller's coordinates so that the next line's begin can be
    // compared with its end; the folding shift is added in corner.
    float x = x1;
    float y = y1;
    const FoldedPosition position(*this, x, y);
    UpdateGLClip();
    const auto corner = [&](const std::array<float, 2>& point) {
        return GetTransPointGL(point[0] + (x - x1), point[1] + (y - y1));
    };
    const std::array quad = {corner(line.beginR), corner(line.endR), corner(line.endL), corner(line.beginL)};
    DrawQuads(*this, quad, "* DrawLine");

    // In a line graph the gap between two lines is filled on the outer side of the bend.
    if (s.beginLineGraph_ && IsRenderGUIMode() && s.lastLine_ && s.lastLine_->end == line.begin) {
        const GraphicsState::Line& last = *s.lastLine_;
        std::array<float, 2> cross;
        const auto meet = [&](const auto& a1, const auto& a2, const auto& b1, const auto& b2) {
            return VarnuMath::CheckHitLine(a1[0], a1[1], a2[0], a2[1], b1[0], b1[1], b2[0], b2[1], &cross);
        };
        // Right sides that cross mean a bend to the right, leaving the gap on the left. At width
        // 3, (0, 0) to (10, 0) and on to (10, 10) cross at (9, 1), and the triangle runs to (12,
        // 0) and (10, -2).
        if (meet(line.beginR, line.endR, last.beginR, last.endR)) {
            DrawTriangles(*this, std::array{corner(cross), corner(line.beginL), corner(last.endL)}, "* DrawLine",
                          s.color_);
        } else if (meet(line.beginL, line.endL, last.beginL, last.endL)) {
            DrawTriangles(*this, std::array{corner(cross), corner(line.beginR), corner(last.endR)}, "* DrawLine",
                          s.color_);
        }
    }
    // Written at the end, because the join above still reads the previous line from this slot.
    s.lastLine_ = line;
}

void Graphics::FillTriangle(float x1, float y1, float x2, float y2, float x3, float y3) {
    // FoldedPosition may move x1 and y1, and the other two corners must shift by the same amount.
    const float firstX = x1;
    const float firstY = y1;
    const FoldedPosition position(*this, x1, y1);
    UpdateGLClip();
    const float moveX = x1 - firstX;
    const float moveY = y1 - firstY;
    const std::array corners = {GetTransPointGL(x1, y1), GetTransPointGL(x2 + moveX, y2 + moveY),
                                GetTransPointGL(x3 + moveX, y3 + moveY)};
    DrawTriangles(*this, corners, "* FillTriangle");
}

void Graphics::MaskBalloon(int x, int y, int width, int height) {
    if (!state_->render_) return;
    for (const Image::BalloonRenderTask& task : state_->render_->balloonRenderTasks_) {
        task.Balloon->AddMask(x, y, width, height);
    }
}

void Graphics::FillRect(float x, float y, float width, float height, int color) {
    // This must be a named object: a temporary would end before the drawing call. The same holds
    // for the other calls with a colour below.
    const InColor colored(*this, color);
    FillRect(x, y, width, height);
}
void Graphics::FillRectPoint(float left, float top, float right, float bottom, int color) {
    const InColor colored(*this, color);
    FillRectPoint(left, top, right, bottom);
}
void Graphics::DrawRect(float x, float y, float width, float height, int color) {
    const InColor colored(*this, color);
    DrawRect(x, y, width, height);
}
void Graphics::DrawRect2(float x, float y, float width, float height, int color) {
    const InColor colored(*this, color);
    DrawRect2(x, y, width, height);
}
void Graphics::DrawRectPoint(float left, float top, float right, float bottom, int color) {
    const InColor colored(*this, color);
    DrawRectPoint(left, top, right, bottom);
}
void Graphics::DrawLine(float x1, float y1, float x2, float y2, float lineWidth, int color) {
    const InColor colored(*this, color);
    DrawLine(x1, y1, x2, y2, lineWidth);
}
void Graphics::FillTriangle(float x1, float y1, float x2, float y2, float x3, float y3, int color) {
    const InColor colored(*this, color);
    FillTriangle(x1, y1, x2, y2, x3, y3);
}

}  // namespace sorel::varnu::ui

/*
 * Draws and fills arcs and rounded rectangles as straight pieces. An arc is split into angle steps
 * whose end points on an ellipse become the corners of lines, quads or triangles, gathered in one
 * shared list and handed over in a single draw call. A rounded rectangle is put together from
 * filled quarter arcs and plain rectangles.
 */
#include <algorithm>
#include <cmath>
#include <vector>

#include "base/math/FastMath.h"
#include "core/Numbers.h"
#include "graphics/FoldedPosition.h"
#include "graphics/Graphics.h"
#include "graphics/ShapeDrawing.h"

namespace sorel::varnu::ui {
namespace {

// Calls draw(from, to) for each straight piece of an arc. The first piece spans up to two steps.
template <class Draw>
void ForEachPiece(float startAngle, float arcAngle, float step, Draw draw) {
    float sweep = std::clamp(arcAngle, -360.0F, 360.0F);
    float start = std::fmod(startAngle, 360.0F);
    if (start < 0) start += 360;
    // A backward arc is turned into a forward one, so the loop only counts up: start 30 with arc
    // -90 runs from -60 to 30.
    if (sweep < 0) {
        start += sweep;
        sweep = -sweep;
    }
    const float end = start + sweep;
    // Borders after the first fall on multiples of step. From 90 to 180 with step 8, next is 8 *
    // 12 + 8 = 104, so the pieces are 90 to 104, 104 to 112 and so on, and the last is cut to 176
    // to 180.
    float next = step * std::trunc((start + step) / step) + step;
    if (next < start) next += step;
    for (float angle = start; angle < end; next += step) {
        const float to = std::min(next, end);
        draw(angle, to);
        angle = to;
    }
}

struct Ellipse {
    float x, y, rx, ry;

    host::Vec3 At(const Graphics& g, float angle) const {
        // y grows downwards, so the sine is subtracted: 0 degrees lies to the right, 90 at the
        // top.
        return g.GetTransPointGL(x + rx * FastMath::Cos(angle), y - ry * FastMath::Sin(angle));
    }
};

std::vector<host::Vec3>& Scratch() {
    // Shared by the arc methods to reuse its memory. The corners must be drawn before the next
    // call, which empties them.
    static std::vector<host::Vec3> corners;
    corners.clear();
    return corners;
}

}  // namespace

void Graphics::DrawArc(float x, float y, float width, float height, float startAngle, float arcAngle, float lineWidth) {
    const FoldedPosition position(*this, x, y);
    UpdateGLClip();
    const Ellipse outer = {x + width / 2, y + height / 2, width / 2, height / 2};
    const Ellipse inner = {outer.x, outer.y, outer.rx - lineWidth, outer.ry - lineWidth};
    // Larger arcs get finer steps: 100 by 100 gives (8 + 1) * 8 + 8 = 80 steps of 4.5 degrees.
    const float step = 360 / static_cast<float>(std::max(8, ToInt(((width + height) * 2 / 50 + 1) * 8 + 8)));
    std::vector<host::Vec3>& corners = Scratch();
    if (lineWidth == 0) {
        ForEachPiece(startAngle, arcAngle, step, [&](float from, float to) {
            corners.insert(corners.end(), {outer.At(*this, from), outer.At(*this, to)});
        });
        DrawThinLines(*this, corners, "* DrawArc");
        return;
    }
    ForEachPiece(startAngle, arcAngle, step, [&](float from, float to) {
        corners.insert(corners.end(),
                       {inner.At(*this, from), inner.At(*this, to), outer.At(*this, to), outer.At(*this, from)});
    });
    DrawQuads(*this, corners, "* DrawArc");
}
void Graphics::DrawArc2(float x, float y, float width, float height, float startAngle, float arcAngle) {
    DrawArc(x, y, width - 1, height - 1, startAngle, arcAngle, 1);
}

void Graphics::FillArc(float x, float y, float width, float height, float startAngle, float arcAngle) {
    const FoldedPosition position(*this, x, y);
    UpdateGLClip();
    const Ellipse ellipse = {x + width / 2, y + height / 2, width / 2, height / 2};
    const host::Vec3 center = GetTransPointGL(ellipse.x, ellipse.y);
    std::vector<host::Vec3>& corners = Scratch();
    ForEachPiece(startAngle, arcAngle, 8, [&](float from, float to) {
        corners.insert(corners.end(), {center, ellipse.At(*this, from), ellipse.At(*this, to)});
    });
    DrawTriangles(*this, corners, "* FillArc");
}
void Graphics::FillArc(float x, float y, float width, float height, float startAngle, float arcAngle, int color) {
    const InColor colored(*this, color);
    FillArc(x, y, width, height, startAngle, arcAngle);
}

void Graphics::FillRoundRect(float x, float y, float width, float height, float r) {
    // The parts meet without overlapping, so a translucent colour is not blended twice. This needs
    // 2 * r to be no more than width and height. For 100 by 40 with r = 10 the strips are 10 by
    // 20, 80 by 40 and 10 by 20.
    const float d = 2 * r;
    FillArc(x, y, d, d, 90, 90);
    FillArc(x + width - d, y, d, d, 0, 90);
    FillArc(x + width - d, y + height - d, d, d, 270, 90);
    FillArc(x, y + height - d, d, d, 180, 90);
    FillRect(x, y + r, r, height - d);
    FillRect(x + r, y, width - d, height);
    FillRect(x + width - r, y + r, r, height - d);
}
void Graphics::FillRoundRect(float x, float y, float width, float height, float r, int color) {
    const InColor colored(*this, color);
    FillRoundRect(x, y, width, height, r);
}

}  // namespace sorel::varnu::ui

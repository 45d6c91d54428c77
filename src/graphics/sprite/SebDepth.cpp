/*
 * Splits the layers of a frame into runs that share one depth and draws them run by run, setting
 * the depth before each. Hidden marker layers in the animation separate the runs and say how deep
 * the next one lies. GetDepthInfo builds the runs once per frame and keeps them in depthInfoList_,
 * only adapting the depths on later calls. RenderAnchor goes through these runs unless it is asked
 * for a single layer, and Render draws one run that the caller hands in.
 */
#include <algorithm>
#include <cmath>

#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "graphics/sprite/Seb.h"

namespace sorel::varnu::ui {

namespace {

void SetBounds(DepthInfo& group, const Array<Sprite>& sprites) {
    int left = INT_MAX, top = INT_MAX, right = INT_MIN, bottom = INT_MIN;
    for (int layer = group.start; layer <= group.GetLast(); layer++) {
        const Sprite& sprite = sprites[layer];
        if (!sprite.IsDrawn()) continue;
        left = std::min(left, sprite.X());
        top = std::min(top, sprite.Y());
        right = std::max(right, sprite.X() + sprite.W());
        bottom = std::max(bottom, sprite.Y() + sprite.H());
    }
    // When no layer of the run is drawn, left is still above right and the group keeps the
    // rectangle it had.
    if (left <= right) group.SetBoundingRect(left, top, right - left + 1, bottom - top + 1);
}

// The run of layers that a depth marker opens.
DepthInfo MarkedGroup(Seb& seb, const Sprite& marker, int scale, int defaultDepth, int ignoreDepth) {
    DepthInfo group(seb);
    // A marker of height 1 gives the depth by its Y, a taller one by its height. With X 4, Y 20, W
    // 10, H 8 and scale 2 the depth is 16 and the foot point is (9, 27). The default depth arrives
    // already scaled.
    const int value = marker.H() == 1 ? marker.Y() : marker.H();
    group.isDefaultDepth = value == ignoreDepth;
    group.depth = group.isDefaultDepth ? defaultDepth : value * scale;
    group.x = marker.X() + marker.W() / 2;
    group.y = marker.Y() + marker.H() - 1;
    group.scale = scale;
    return group;
}

// Markers belong to no run: an image, a marker and two images give the runs 0 to 0 and 2 to 3.
std::vector<DepthInfo> MakeGroups(Seb& seb, int frame, int scale, int defaultDepth, int ignoreDepth) {
    const Array<Sprite> sprites = seb.GetSprites(frame);
    DepthInfo plain(seb);
    plain.isDefaultDepth = true;
    plain.depth = defaultDepth;
    plain.scale = scale;

    std::vector<DepthInfo> groups;
    DepthInfo group = plain;
    const auto close = [&](int end) {
        // Two markers in a row, or one at the very start, leave an empty run, which is dropped.
        if (end > group.start) {
            group.length = end - group.start;
            SetBounds(group, sprites);
            groups.push_back(group);
        }
    };
    for (int layer = 0; layer < sprites.Length(); layer++) {
        const Sprite& sprite = sprites[layer];
        const int tex = sprite ? sprite.TexId() : Seb::TEXID_NONE;
        if (tex == Seb::TEXID_HIDELINE || tex == Seb::TEXID_HIDERECT) {
            close(layer);
            if (tex == Seb::TEXID_HIDELINE) {
                group = plain;
                group.CreateDepthLines(sprite, scale);
            } else {
                group = MarkedGroup(seb, sprite, scale, defaultDepth, ignoreDepth);
            }
            group.start = layer + 1;
        } else if (!sprite.IsDrawn() && layer == group.start) {
            // Only undrawn layers at the head of a run are cut off; later ones stay inside it.
            group.start++;
        }
    }
    close(sprites.Length());
    return groups;
}

}  // namespace

// The result points into the cache, and a later call for the same frame rewrites its depths in
// place. It is null for a frame outside the animation.
Ptr<const std::vector<DepthInfo>> Seb::GetDepthInfo(int frame, int scale, int defaultDepth, int ignoreDepth) {
    frame = GetRemoveFlipFrame(frame);
    if (frame < 0 || frame >= GetMaxFrame()) return nullptr;
    const int usedDefault = (defaultDepth == INT_MAX ? defaultDepth_ : defaultDepth) * scale;

    const auto known = depthInfoList_.find(frame);
    if (known == depthInfoList_.end()) {
        return &depthInfoList_.emplace(frame, MakeGroups(*this, frame, scale, usedDefault, ignoreDepth)).first->second;
    }
    for (DepthInfo& group : known->second) {
        // A depth of 16 stored at scale 2 goes back to 8 and becomes 24 at scale 3.
        group.depth = group.isDefaultDepth ? usedDefault : Div(group.depth, group.scale) * scale;
        group.scale = scale;
    }
    return &known->second;
}

void Seb::Render(Graphics& g, const PointF& pos, float depth, int frame, const DepthInfo& group) {
    const auto x = static_cast<float>(group.x);
    const auto y = static_cast<float>(group.y);
    // The depth is taken at the foot of the run on the ground; pos.H lifts only the drawing.
    g.SetDepth(DepthMethod ? DepthMethod(pos.X + x, pos.Y + y) : depth + static_cast<float>(group.depth));
    for (int layer = group.start; layer <= group.GetLast(); layer++) Draw(g, pos.X, pos.Y - pos.H, frame, layer);
}

void Seb::RenderAnchor(Graphics& g, const PointF& pos, float depth, int anchor) {
    // Must come first, as it may set currentFrame_ back to 0.
    PushThisFrameRender();
    RenderAnchor(g, pos, depth, currentFrame_, -1, anchor);
}

void Seb::RenderAnchor(Graphics& g, const PointF& pos, float depth, int frame, int layer, int anchor) {
    const auto draw = [&](int which) {
        if (anchor == 0) {
            Draw(g, pos.X, pos.Y - pos.H, frame, which);
        } else {
            DrawAnchor(g, pos.X, pos.Y - pos.H, frame, which, anchor);
        }
    };
    // NaN stands for no depth given.
    const float base = std::isnan(depth) ? pos.Y : depth;
    if (layer >= 0) {
        g.SetDepth(base);
        draw(layer);
        return;
    }
    const auto groups = GetDepthInfo(frame);
    if (!groups) return;
    // A given depth becomes a shift against the method's value at pos: 50 where the method says 30
    // moves every run by 20.
    const float offset = DepthMethod && !std::isnan(depth) ? depth - DepthMethod(pos.X, pos.Y) : 0;
    for (const DepthInfo& group : *groups) {
        const auto x = static_cast<float>(group.x);
        const auto y = static_cast<float>(group.y);
        g.SetDepth(DepthMethod ? offset + DepthMethod(pos.X + x, pos.Y + y) : base + static_cast<float>(group.depth));
        for (int which = group.start; which <= group.GetLast(); which++) draw(which);
    }
}

}  // namespace sorel::varnu::ui

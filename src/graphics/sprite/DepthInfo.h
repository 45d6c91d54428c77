#pragma once

#include <cstdint>
#include <vector>

#include "base/value/Rect.h"
#include "core/Ref.h"

namespace sorel::varnu::ui {

class Seb;
class Sprite;

// A run of layers of one frame that are drawn at one depth, so that a part of an animation can stand in front of other
// things and the rest behind them.
class DepthInfo {
public:
    enum { DLINE_X1, DLINE_Y1, DLINE_X2, DLINE_Y2, DLINE_SIZE };

    explicit DepthInfo(Seb& seb) : seb_(&seb) {}

    int depth = 0;
    int x = 0;  // the point that is sorted by
    int y = 0;
    int scale = 1;
    int start = 0;
    int length = 0;
    bool isDefaultDepth = false;
    int64_t bound = 0;            // four numbers of 16 bits: x, y, width, height
    std::vector<int> depthLines;  // DLINE_SIZE numbers each

    int GetLast() const { return start + length - 1; }
    void CreateDepthLines(const Sprite& line, int lineScale);
    void SetBoundingRect(int left, int top, int width, int height);
    Rect GetBoundingRect(int atX, int atY) const;  // mirrored as the animation is

private:
    Ptr<Seb> seb_;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::DepthInfo;
}

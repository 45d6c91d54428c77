/*
 * Packs a run's bounding rectangle into one number, unpacks it mirrored and moved, and turns a
 * line sprite into the segments of its depth lines.
 */
#include "graphics/sprite/DepthInfo.h"

#include "graphics/sprite/Seb.h"
#include "graphics/sprite/SebData.h"

namespace sorel::varnu::ui {

void DepthInfo::CreateDepthLines(const Sprite& line, int lineScale) {
    depthLines.clear();
    // Both offsets start at the sprite's own point, so one sprite gives up to two lines.
    for (const auto& [dx, dy] : {std::pair(line.U(), line.V()), std::pair(line.W(), line.H())}) {
        if (dx == 0 && dy == 0) continue;
        const int points[] = {line.X(), line.Y() * lineScale, line.X() + dx, (line.Y() + dy) * lineScale};
        depthLines.insert(depthLines.end(), std::begin(points), std::end(points));
    }
}

void DepthInfo::SetBoundingRect(int left, int top, int width, int height) {
    bound = 0;
    // The mask keeps a negative value's sign bits off those packed before it. Reading through
    // int16_t restores the sign, so values have to lie between -32768 and 32767.
    for (const int value : {left, top, width, height}) bound = bound << 16 | (value & 0xFFFF);
}

Rect DepthInfo::GetBoundingRect(int atX, int atY) const {
    Rect rect(static_cast<int16_t>(bound >> 48), static_cast<int16_t>(bound >> 32), static_cast<int16_t>(bound >> 16),
              static_cast<int16_t>(bound));
    // Mirrored before the move, while the rectangle still counts from the animation's origin.
    if (seb_->IsFlipHorizontal()) rect.X = SebData::Mirror(rect.X, rect.Width);
    if (seb_->IsFlipVertical()) rect.Y = SebData::Mirror(rect.Y, rect.Height);
    rect.X += atX;
    rect.Y += atY;
    return rect;
}

}  // namespace sorel::varnu::ui

#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "base/value/Rect.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "graphics/sprite/Sprite.h"

namespace sorel::java::io {
class DataInputStream;
}

namespace sorel::varnu::ui {

// What a sprite-animation file holds: for each layer the keyframes, in ascending order. It never changes, and all
// animations made from one file share it. Most keyframes take 8 bytes.
class SebData {
public:
    // A FormatException when it is none, an EOFException when it ends early.
    static Ref<const SebData> Read(const Bytes& data);

    int MaxFrame() const { return maxFrame_; }
    int LayersNum() const { return static_cast<int>(layerHeads_.size()) - 1; }

    // The layer at a frame, interpolated between its keyframes; empty before the first and after the last.
    Sprite GetSprite(int frame, int layer, bool mirrorX, bool mirrorY) const;

    // Around everything that a frame, or the whole animation, draws; not mirrored.
    Rect BoundingRect(int frame) const { return At(boundingRects_, frame); }
    const Rect& BoundingRect() const { return boundingRect_; }

    // The same, unless the file gives rectangles of its own.
    Rect PixelRect(int frame) const {
        return At(pixelBoundingRects_.empty() ? boundingRects_ : pixelBoundingRects_, frame);
    }
    const Rect& PixelRect() const { return pixelBoundingRect_; }

    static int Mirror(int position, int size) { return -(size / 2 * 2) - position; }

private:
    // A small plain record, or the place of a larger one.
    struct Compact {
        int8_t tex, x, y;
        uint8_t u, v, w, h;
        uint8_t flag;
    };
    struct Extended {
        int16_t tex, x, y, u, v, w, h;
        int color;
    };

    // A frame past the end has the last one's; without any frame there is nothing.
    static Rect At(const std::vector<Rect>& rects, int frame);

    void ReadLayer(java::io::DataInputStream& stream, int version);
    void Append(const Sprite& keyframe);
    void MeasureFrames();
    void ReadPixelRects(java::io::DataInputStream& stream);
    Sprite Unpack(size_t keyframe, bool mirrorX, bool mirrorY) const;

    int maxFrame_ = 0;
    std::vector<uint32_t> layerHeads_ = {0};  // one more than there are layers
    std::vector<int16_t> spriteFrames_;
    std::vector<Compact> spriteBuffer_;
    std::vector<Extended> spritesBufferEx_;
    std::vector<Rect> boundingRects_;
    Rect boundingRect_;
    std::vector<Rect> pixelBoundingRects_;
    Rect pixelBoundingRect_;
};

}  // namespace sorel::varnu::ui

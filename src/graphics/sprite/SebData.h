#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "base/Rect.h"
#include "base/Ref.h"
#include "graphics/sprite/Sprite.h"

namespace sorel::java::io {
class InputStream;
}

namespace sorel::varnu::ui {

// What a sprite-animation file holds: for each layer the keyframes, in ascending order. It never changes, and all
// animations made from one file share it. Most keyframes take 8 bytes.
class SebData {
public:
    // A FormatException when it is none, an EOFException when it ends early.
    static Ref<const SebData> Read(java::io::InputStream& stream);

    int MaxFrame() const { return maxFrame_; }
    int LayersNum() const { return static_cast<int>(layerHeads_.size()) - 1; }

    // The layer at a frame, interpolated between its keyframes; empty before the first and after the last.
    Sprite GetSprite(int frame, int layer, bool mirrorX, bool mirrorY) const;

    // Around everything that a frame, or the whole animation, draws; not mirrored.
    const Rect& BoundingRect(int frame) const;  // IndexOutOfRangeException
    const Rect& BoundingRect() const { return boundingRect_; }

    // What the file itself gives for a frame; empty when it gives nothing.
    bool HasPixelRects() const { return !pixelBoundingRects_.empty(); }
    const std::vector<Rect>& PixelRects() const { return pixelBoundingRects_; }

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

    void ReadLayers(java::io::InputStream& stream, int version, int layers);
    void ReadChunks(java::io::InputStream& stream);
    void Append(const Sprite& keyframe);
    void MeasureFrames();
    Sprite Unpack(size_t keyframe, bool mirrorX, bool mirrorY) const;

    int maxFrame_ = 0;
    std::vector<uint32_t> layerHeads_ = {0};  // one more than there are layers
    std::vector<int16_t> spriteFrames_;
    std::vector<Compact> spriteBuffer_;
    std::vector<Extended> spritesBufferEx_;
    std::vector<Rect> boundingRects_;
    Rect boundingRect_;
    std::vector<Rect> pixelBoundingRects_;
};

}  // namespace sorel::varnu::ui

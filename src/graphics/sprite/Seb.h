#pragma once

#include <array>
#include <climits>
#include <functional>
#include <limits>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/value/Point.h"
#include "base/value/Rect.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "graphics/sprite/DepthInfo.h"
#include "graphics/sprite/Sprite.h"

namespace sorel::java::io {
class InputStream;
}

namespace sorel::varnu::ui {

class Graphics;
class Image;
class ResourceManager;
class SebData;

// A sprite animation: frames made of layers, each a piece of a texture image or a shape. Animations are made with
// MakeRef; decoding is free for every thread, all else belongs to the UI thread.
//
// A frame number above 9999 asks for the frame of its remainder by 10000, mirrored: 10003 is frame 3 looking the other
// way. A layer of -1 means all layers.
class Seb {
public:
    using enum Sprite::Field;
    using enum Sprite::Shape;
    // How one axis of a piece fills a length.
    enum WrapModes {
        Repeat,
        Magnify,  // one stretched span, its source cut to the length
        Scale,    // the whole piece, stretched
        Ratio,    // as Magnify, the length being a percentage of the piece
        Clamp     // once, then the last pixel goes on
    };

    using Images = Array<Ref<Image>>;
    using ImageMap = std::unordered_map<int, Ref<Image>>;  // shown in place of the image with that number

    // Read a whole animation: a FormatException when it is none, an EOFException when it ends early.
    explicit Seb(const Bytes& data);
    explicit Seb(java::io::InputStream& stream);
    explicit Seb(const Seb& other);  // shares its pictures; has a frame, a mirroring and an offset of its own
    Seb& operator=(const Seb&) = delete;
    ~Seb();

    void _load(java::io::InputStream& stream);  // in place of what it held; empty when that fails
    void Dispose();                             // no layer and no frame is left

    Ptr<ResourceManager> Resource;  // whose images it shows; whoever sets it outlives the animation or takes it back
    bool Flip = false;              // mirrors each piece where it lies

    const Images& img() const;
    const Ref<Image>& GetImage(int texId) const;  // null without an owner
    const std::string& GetName() const { return name_; }
    void SetName(const std::string& name) { name_ = name; }
    std::string ToString() const;

    static bool IsFlipFrame(int frame) { return frame > 9999; }
    static int GetRemoveFlipFrame(int frame) { return frame % 10000; }
    static int GetFlipFrame(int frame, bool flip) { return frame % 10000 + (flip ? 10000 : 0); }

    // --- What there is to draw (Seb.cpp) ---

    int GetLayersNum() const;
    int GetMaxFrame() const;
    int Length() const { return GetMaxFrame(); }

    // Empty where the layer has nothing at that frame.
    Sprite GetSprite(int frame, int layer) const;
    Sprite Get(int frame, int layer) const { return GetSprite(frame, layer); }
    const Array<Sprite>& GetSprites(int frame) const;  // of all layers, until the next call; UI thread only
    const Array<Sprite>& Get(int frame) const { return GetSprites(frame); }
    bool CheckEmpty(int frame) const;  // nothing can be seen

    // Around all that is drawn: at any frame, at one (the last one when there are fewer), or by one layer.
    Rect GetBRect() const;
    Rect GetBRect(int frame) const;
    Rect GetBRect(int frame, int layer) const;
    Rect GetBoundingRect() const { return GetBRect(); }
    Rect GetBoundingRect(int frame) const { return GetBRect(frame); }
    // The same, unless the file gives rectangles of its own.
    Rect GetPixelRect() const;
    Rect GetPixelRect(int frame) const;

    int GetPixel(int frame, int layer, int x, int y) const;  // ARGB, from the layer's piece
    int GetTextureColor(int frame, int layer) const;         // of its corner; black for a shape

    void SetCacheSize(int size);  // keeps as many decoded pieces of each layer; decoding is then for the UI thread only
    void Reverse(bool horizontal, bool vertical);  // mirrors the whole animation
    bool IsFlipHorizontal() const { return flipHorizontal_; }
    bool IsFlipVertical() const { return flipVertical_; }

    // --- Its own frame (SebFrames.cpp) ---

    int GetCurFrame() const { return currentFrame_; }
    void SetCurFrame(int frame) { currentFrame_ = frame; }
    void Frame();  // one step further

    // With this switch on, what is drawn at its current frame moves on by itself, one step a frame, and starts again
    // after a frame without a draw. Frame then does nothing.
    inline static bool AutoAnimation = false;
    bool PushThisFrameRender();  // true when it wasn't entered for this frame yet
    static void ThisFrameRenderAnimation();
    static void ResetThisFrameRender();

    // --- Depths (SebDepth.cpp) ---

    // The runs of layers that lie at one depth, kept for the next call; null when there is no such frame. Marked
    // depths equal to ignoreDepth become the default one.
    Ptr<const std::vector<DepthInfo>> GetDepthInfo(int frame, int scale = 1, int defaultDepth = INT_MAX,
                                                   int ignoreDepth = INT_MAX);
    static void SetDefaultDepth(int depth) { defaultDepth_ = depth; }
    // The depth of a point of the ground. Without it depths are added to y.
    inline static std::function<float(float, float)> DepthMethod;

    // Each run at its depth. The animation stands at (x, y), or at a point lifted by its height.
    void Render(Graphics& g, float x, float y, int frame) { Render(g, PointF(x, y), NO_DEPTH, frame); }
    void Render(Graphics& g, float x, float y, float depth, int frame) { Render(g, PointF(x, y), depth, frame); }
    void Render(Graphics& g, const PointF& pos, float depth, int frame) { RenderLayer(g, pos, depth, frame, -1); }
    void Render(Graphics& g, const PointF& pos, float depth, int frame, const DepthInfo& group);
    void RenderLayer(Graphics& g, float x, float y, int frame, int layer) {
        RenderLayer(g, PointF(x, y), NO_DEPTH, frame, layer);
    }
    void RenderLayer(Graphics& g, float x, float y, float depth, int frame, int layer) {
        RenderLayer(g, PointF(x, y), depth, frame, layer);
    }
    void RenderLayer(Graphics& g, const PointF& pos, float depth, int frame, int layer) {
        RenderAnchor(g, pos, depth, frame, layer, 0);
    }
    void RenderAnchor(Graphics& g, float x, float y, float depth, int anchor) {
        RenderAnchor(g, PointF(x, y), depth, anchor);
    }
    void RenderAnchor(Graphics& g, float x, float y, float depth, int frame, int layer, int anchor) {
        RenderAnchor(g, PointF(x, y), depth, frame, layer, anchor);
    }
    void RenderAnchor(Graphics& g, const PointF& pos, float depth, int anchor);
    void RenderAnchor(Graphics& g, const PointF& pos, float depth, int frame, int layer, int anchor);

    // --- Drawing (SebDraw.cpp) ---
    // With the owner's images, or with those that are given.

    // At the current frame, which then moves on by itself.
    void Draw(Graphics& g, float x, float y);
    void Draw(Graphics& g, float x, float y, const Images& images, int layer);
    void Draw(Graphics& g, float x, float y, const Images& images, const ImageMap& customImages, int layer);
    void DrawAnchor(Graphics& g, float x, float y, int anchor);

    // At a frame, counted round the animation's length. The anchor places the frame's bounding rectangle.
    void Draw(Graphics& g, float x, float y, int frame, int layer = -1);
    void DrawAnchor(Graphics& g, float x, float y, int frame, int anchor) { DrawAnchor(g, x, y, frame, -1, anchor); }
    void DrawAnchor(Graphics& g, float x, float y, int frame, int layer, int anchor);

    // At exactly that frame; nothing when there is none.
    void DrawFrame(Graphics& g, float x, float y, const Images& images, int frame, int layer = -1);
    void DrawFrame(Graphics& g, float x, float y, const Images& images, const ImageMap& customImages, int frame,
                   int layer = -1);
    void _draw(Graphics& g, float x, float y, const Images& images, int frame, int layer) {
        DrawFrame(g, x, y, images, frame, layer);
    }
    void _draw(Graphics& g, float x, float y, const Images& images, const ImageMap& customImages, int frame,
               int layer) {
        DrawFrame(g, x, y, images, customImages, frame, layer);
    }

    void Draw(Graphics& g, float x, float y, const Images& images, const Sprite& sprite);
    void Draw(Graphics& g, float x, float y, const Images& images, const ImageMap& customImages, const Sprite& sprite);

    void SetOffset(float x, float y) { offset_ = {x, y}; }  // for all that is drawn from now on
    void ClearOffset() { offset_ = {}; }
    std::array<float, 2> GetAnchorPosition(float x, float y, int frame, int anchor) const;
    std::array<float, 2> GetAnchorPositionF(float x, float y, int frame, int anchor) const {
        return GetAnchorPosition(x, y, frame, anchor);
    }

    // --- Filling areas (SebWrap.cpp) ---
    // With one layer, layer 0 where none is given; blends and mirrorings are left out. -1 stands for the piece's own
    // size.

    void DrawRepeat(Graphics& g, float x, float y, float width, float height, int frame) {
        DrawRepeatLayer(g, x, y, width, height, frame, 0);
    }
    void DrawRepeatLayer(Graphics& g, float x, float y, float width, float height, int frame, int layer);
    void DrawRatio(Graphics& g, float x, float y, float widthRatio, float heightRatio, int frame);  // every layer
    void DrawRatioLayer(Graphics& g, float x, float y, float widthRatio, float heightRatio, int frame, int layer);
    void DrawRect(Graphics& g, float x, float y, float width, float height, int frame, WrapModes horizontal,
                  WrapModes vertical) {
        DrawRectLayer(g, x, y, width, height, frame, 0, horizontal, vertical);
    }
    void DrawRectLayer(Graphics& g, float x, float y, float width, float height, int frame, int layer,
                       WrapModes horizontal, WrapModes vertical);

    // --- Bars of three pieces and boxes of nine (SebSlices.cpp) ---
    // The pieces are the frames from head on, or the layers of one frame from headLayer on. Caps whose first one lies
    // left of (above) the origin hang outside the length, else they are part of it. The forms with Rect in their name
    // stretch the pieces to a thickness, -1 being the middle piece's own.

    void DrawHorizontal(Graphics& g, float x, float y, float width, int head);
    void DrawHorizontalLayer(Graphics& g, float x, float y, float width, int frame, int headLayer);
    void DrawHorizontalRect(Graphics& g, float x, float y, float width, float height, int head);
    void DrawHorizontalRectLayer(Graphics& g, float x, float y, float width, float height, int frame, int headLayer);
    void DrawVertical(Graphics& g, float x, float y, float height, int head);
    void DrawVerticalLayer(Graphics& g, float x, float y, float height, int frame, int headLayer);
    void DrawVerticalRect(Graphics& g, float x, float y, float width, float height, int head);
    void DrawVerticalRectLayer(Graphics& g, float x, float y, float width, float height, int frame, int headLayer);
    void DrawRect(Graphics& g, float x, float y, float width, float height, int head);
    void DrawRectLayer(Graphics& g, float x, float y, float width, float height, int frame, int headLayer);

private:
    static constexpr float NO_DEPTH = std::numeric_limits<float>::quiet_NaN();

    Rect Mirrored(Rect rect, bool flipFrame) const;
    const Ref<Image>& FindImage(int texId, const Images& images, const ImageMap* customImages) const;
    void DrawLayers(Graphics& g, float x, float y, const Images& images, const ImageMap* customImages, int frame,
                    int layer);
    void DrawSprite(Graphics& g, float x, float y, const Images& images, const ImageMap* customImages,
                    const Sprite& sprite);

    struct Decoded {
        int frame;  // with its mirroring
        Sprite sprite;
    };
    Sprite Decode(int frame, int layer) const;

    Ref<const SebData> data_;  // never null
    int cacheSize_ = 0;
    mutable std::vector<std::vector<Decoded>> cache_;  // by layer, the last one asked for first
    std::string name_;
    mutable Array<Sprite> sprites_;
    int currentFrame_ = 0;
    bool flipHorizontal_ = false;
    bool flipVertical_ = false;
    std::array<float, 2> offset_{};
    std::unordered_map<int, std::vector<DepthInfo>> depthInfoList_;  // by frame
    bool isThisFrameRender_ = false;
    int lastRenderFrame_ = 0;

    inline static int defaultDepth_ = 0;
    inline static std::vector<Seb*>& thisFrameRenderSebs_ = *new std::vector<Seb*>;  // outlives all animations
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::Seb;
}

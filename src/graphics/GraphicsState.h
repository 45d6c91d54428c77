#pragma once

#include <array>
#include <limits>
#include <vector>

#include "graphics/GLText.h"
#include "graphics/Graphics.h"
#include "graphics/Matrix.h"
#include "graphics/backend/MeshManager.h"

namespace sorel::varnu::ui {

// The rectangle of a clip or of the render area: x, y, width, height.
using Area = std::array<float, 4>;

constexpr float NO_NUMBER = std::numeric_limits<float>::quiet_NaN();

// All that a drawing context holds, for its own source files and for the code that turns it into materials. The
// stacks are plain vectors, which keep their memory when they are emptied.
struct GraphicsState {
    // What is drawn into.
    bool isGUI_ = false;                         // the screen
    Ref<Image> render_;                          // else the target image
    Ptr<varnu::graphics::Offscreen> offscreen_;  // that redraws its dynamic layer with this context
    int width_ = 0;
    int height_ = 0;
    bool dynamic_ = true;  // else a static layer of an offscreen, whose meshes start at the top: their y is negative
    std::vector<Own<varnu::graphics::MeshManager>> meshManList_;
    int meshId_ = 0;

    // Coordinates.
    struct Level {
        Matrix own;
        Matrix base;  // all levels below
    };
    struct LocalCoordinate {
        int begin_;  // the level from which the matrices of the frame start
        int index_;  // the level of the frame's own translation
    };
    std::array<int, 4> renderRect_{};
    float scale_ = 100;
    float originX_ = 0;
    float originY_ = 0;
    std::vector<std::array<float, 2>> originStack_;
    Matrix worldMatrix_;
    Matrix screenMatrix_;
    std::vector<Level> localMatrixStack_;
    std::vector<LocalCoordinate> localCoordinates_;
    std::vector<Matrix> backupWorldMatrix_;
    std::vector<bool> renderMatrixEnable_;

    // Colour and image options.
    int color_ = Graphics::BLACK;
    int flipmode_ = Graphics::FLIP_NONE;
    bool linearFilter_ = true;

    // Clips.
    Area clipRect_{};
    Rectangle clipRegion_;         // the same in whole pixels
    Rectangle clipRegionGL_;       // as the target has it …
    bool isClipRegionGL_ = false;  // … when it is up to date
    bool clipEnable_ = false;
    bool setFigureClip_ = false;     // primitives now write the stencil
    bool useFigureClip_ = false;     // the stencil holds figures
    bool isFigureClipMask_ = false;  // figures cut holes
    Area imageClip_{NO_NUMBER, NO_NUMBER, NO_NUMBER, NO_NUMBER};
    std::optional<RectangleF> culling_;
    std::vector<Area> clipStack_;
    std::vector<bool> clipEnableStack_;
    std::vector<Area> imageClipStack_;
    std::vector<std::optional<RectangleF>> cullingStack_;

    // Modes.
    struct RenderMode {
        int op = Graphics::OP_REPL;
        int srcRatio = 255;
        int dstRatio = 0;
    };
    struct BlendMode {
        int mode = Graphics::BLEND_NONE;
        int color = 0;
    };
    RenderMode renderMode_;
    bool renderIsReplace_ = true;  // draws over the target
    BlendMode blendMode_;
    host::Color blendColor_;
    float depthOffset_ = 0;
    float depthScale_ = 100;
    float setDepthValue_ = 0;
    int cameraDepth_ = 0;
    int renderQueue_ = 0;
    Ref<varnu::graphics::Material> renderForceMaterial_;
    std::vector<RenderMode> renderModeStack_;
    std::vector<BlendMode> blendModeStack_;
    std::vector<float> depthOffsetStack_;
    std::vector<int> renderQueueStack_;
    std::vector<float> imageExpandStack_;

    struct StackState {
        size_t clip, font, renderMode, matrix, blendMode, clipEnable, origin, renderQueue, imageClip, culling,
            imageExpand;
    };
    std::vector<StackState> stackState_;

    // Lines and fills.
    struct Line {
        std::array<float, 2> begin, end;                  // as the caller gave them
        std::array<float, 2> beginR, endR, beginL, endL;  // the corners on its two sides
    };
    struct GravityPoint {
        float x, y;  // in drawing coordinates
        host::Vec3 to;
    };
    bool beginLineGraph_ = false;
    std::optional<Line> lastLine_;
    int beginFillCount_ = 0;
    bool beginFill_ = false;
    bool callDrawBitmap_ = false;  // the corners asked for are an image's
    std::vector<GravityPoint> gravityPoints_;

    // Batching sections of the screen.
    bool glRender_ = false;
    int glRenderCount_ = 0;
    std::vector<Graphics::GLText> glTextList_;
    size_t glTextCount_ = 0;

    // The passes of the last image, for the next draw of the same one in the same state.
    struct RenderCache {
        struct Pass {
            Ref<varnu::graphics::Material> Material;
            Ptr<varnu::graphics::MeshBuilder> Mesh;  // null for what is drawn at once
            host::Color Color;
        };
        bool Empty = true;
        int Image = 0;  // its serial number
        int AlphaType = -1;
        int RenderQueue = 0;
        int Count = 0;
        std::array<Pass, 4> Passes;

        void Reset() { Empty = true; }
    };
    RenderCache renderCache_;

    struct GrayscaleImage {
        int Source;  // its serial number
        Ref<ui::Image> Image;
        int X, Y, Width, Height;
    };
    std::vector<GrayscaleImage> grayscaleImages_;

    // Shared by all contexts.
    inline static float imageExpand_ = Graphics::DefaultImageExpand;
    inline static std::optional<Graphics::StretchArea> stretchArea_;
};

}  // namespace sorel::varnu::ui

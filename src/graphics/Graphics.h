#pragma once

#include <array>
#include <optional>
#include <span>
#include <string>

#include "core/Argb.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "graphics/Rectangle.h"
#include "graphics/RectangleF.h"
#include "host/draw/Color.h"
#include "host/draw/Vec3.h"

namespace sorel::varnu::graphics {
class Material;
class MeshManager;
class MeshRecord;
class Offscreen;
}  // namespace sorel::varnu::graphics

namespace sorel::varnu::ui {

class Font;
class Image;
class Matrix;
class TextFormat;
struct GraphicsState;
struct GraphicsText;

// The drawing context that every draw method receives. One is shared by all painting on the screen and draws at once,
// in call order; those of images and offscreens collect meshes. Drawing coordinates are pixels with y pointing down;
// angles are degrees, counter-clockwise from the positive x axis; colours are ARGB. For the UI thread only.
//
// Pops of empty stacks do nothing.
class Graphics {
public:
    static constexpr int AQUA = Argb(0xFF00FFFF);
    static constexpr int BLACK = Argb(0xFF000000);
    static constexpr int BLUE = Argb(0xFF0000FF);
    static constexpr int FUCHSIA = Argb(0xFFFF00FF);
    static constexpr int GRAY = Argb(0xFF808080);
    static constexpr int GREEN = Argb(0xFF008000);
    static constexpr int LIME = Argb(0xFF00FF00);
    static constexpr int MAROON = Argb(0xFF800000);
    static constexpr int NAVY = Argb(0xFF000080);
    static constexpr int OLIVE = Argb(0xFF808000);
    static constexpr int PURPLE = Argb(0xFF800080);
    static constexpr int RED = Argb(0xFFFF0000);
    static constexpr int SILVER = Argb(0xFFC0C0C0);
    static constexpr int TEAL = Argb(0xFF008080);
    static constexpr int WHITE = Argb(0xFFFFFFFF);
    static constexpr int YELLOW = Argb(0xFFFFFF00);

    enum {
        FLIP_NONE = 0,
        FLIP_HORIZONTAL = 1,
        FLIP_VERTICAL = 2,
        FLIP_ROTATE = 3,
        FLIP_ROTATE_LEFT = 4,
        FLIP_ROTATE_RIGHT = 5
    };
    enum {
        ANCHOR_LEFT = 1,
        ANCHOR_CENTER = 2,
        ANCHOR_RIGHT = 4,
        ANCHOR_TOP = 16,
        ANCHOR_MIDDLE = 32,
        ANCHOR_BOTTOM = 64,
        ANCHOR_DEFAULT = ANCHOR_LEFT | ANCHOR_TOP
    };
    enum { OP_REPL = 0, OP_ADD = 1, OP_SUB = 2 };
    enum { BLEND_NONE = 0, BLEND_COLOR = 1, BLEND_LIGHT = 2, BLEND_GRAYSCALE = 3 };

    static constexpr float DefaultImageExpand = 0.24F;

    struct ARGB {
        int A, R, G, B;
    };
    // Content laid out for widthMax and squeezed into width.
    struct StretchArea {
        int x, width, widthMax;
        float scale;
    };
    struct GLText;     // a text that waits for the end of a batching section
    class RenderPass;  // RenderPass.h

    Graphics();                                                     // the screen
    explicit Graphics(const Ref<Image>& target);                    // an image
    Graphics(varnu::graphics::Offscreen& offscreen, bool dynamic);  // one of the two layers of an offscreen
    virtual ~Graphics();
    Graphics(const Graphics&) = delete;
    Graphics& operator=(const Graphics&) = delete;

    void Init(const Ref<Image>& target);  // null: the screen
    void Init() { ResetRender(); }
    void ResetRender();       // everything back to its start, at the beginning of a paint
    void Dispose(bool keep);  // unless keep is set, gives the meshes back; nothing can be batched afterwards

    static Graphics* GetCurrent() { return current_; }
    bool IsGUI() const;
    bool IsRenderGUIMode() const;  // draws at once: the screen outside a batching section

    // --- Coordinates (GraphicsMatrix.cpp) ---
    // A point goes through the local matrices, the last pushed first, then origin, scale and render rectangle.

    void Scale(float scaleRatio);  // percent
    float GetScale() const;
    void SetOrigin(float x, float y);
    int GetOriginX() const;
    int GetOriginY() const;
    float GetOriginFX() const;
    float GetOriginFY() const;
    void PushOrigin();
    void PushOrigin(float x, float y, bool concat);
    void PopOrigin();

    // In pixels at the scale in force: set it at scale 100, then set the scale. Resets origin and clip.
    void SetRenderRect(int x, int y, int w, int h);
    void ClearRenderRect();
    std::array<float, 4> GetRenderRect() const;  // the clip rectangle: x, y, width, height
    void Screen(int w, int h);                   // darkens the target and centres a render rectangle in it

    void PushMatrix();  // the identity
    void PushMatrix(const Matrix& matrix);
    void PopMatrix();
    void SetMatrix();  // replaces the top matrix, or the world matrix until it is next rebuilt
    void SetMatrix(const Matrix& matrix);
    const Matrix& GetMatrix() const;
    void InsertMatrix(int index, const Matrix& matrix);  // index from 0 to the top level
    void RemoveMatrix(int index);
    void ClearLocalMatrix();
    Matrix GetLocalMatrix() const;
    const Matrix& GetScreenMatrix() const;
    void UpdateWorldMatrix();
    void UpdateScreenMatrix();
    bool CheckLocalMatrix() const;  // a matrix is pushed or a local frame is open
    bool CheckLocalCoordinate() const;

    // Opens a frame whose 0, 0 is at (x, y). The forms with pointers do so only under a local transform, and then set
    // the position to 0.
    void BeginLocalCoordination(float x = 0, float y = 0);
    void BeginLocalCoordination(float* x, float* y = nullptr);
    void BeginLocalCoordination(int* x, int* y = nullptr);
    void EndLocalCoordination();

    // Folds the position of one primitive into a local transform, which then acts about that position. Every call has
    // its EndRenderMatrix.
    bool BeginRenderMatrix(float& x, float& y);
    void EndRenderMatrix();

    // To target pixels; of a rectangle the two corners, not reordered.
    std::array<float, 2> GetTransPoint(float x, float y) const;
    RectangleF GetTransRect(float x, float y, float w, float h) const;
    RectangleF GetTransRect(const RectangleF& rect) const;
    // To mesh coordinates (y up); of a rectangle the corners top-left, top-right, bottom-right, bottom-left.
    host::Vec3 GetTransPointGL(float x, float y) const;
    std::array<host::Vec3, 4> GetTransRectGL(float x, float y, float w, float h, bool transform = true,
                                             const RectangleF* gravityPoints = nullptr);
    std::array<host::Vec3, 4> GetTransRectGL(const RectangleF& rect, const RectangleF* gravityPoints = nullptr);
    // To the coordinates of the host's labels, relative to the clip region.
    std::array<float, 2> GetTransPointGUI(float x, float y) const;
    RectangleF GetTransRectGUI(float x, float y, float w, float h) const;
    RectangleF GetTransRectGUI(const RectangleF& rect) const;

    // --- Colours and anchors (GraphicsColor.cpp) ---

    void SetColor(int argb);
    void SetColor(int r, int g, int b, int a = 255);
    int GetColor() const;
    static int GetColorOfRGB(int r, int g, int b, int a = 255);  // each clamped to 0..255
    static int GetColorOfName(int name) { return name; }
    static ARGB GetColorElements(int color);
    static host::Color ArgbToColor(int argb);
    static host::Color RgbToColor(int rgb);
    static int ColorToArgb(const host::Color& color);
    static int ColorToRgb(const host::Color& color);  // not clamped

    // The top-left corner of a box placed at (x, y) by an anchor.
    static std::array<int, 2> GetAnchorPosition(int x, int y, int w, int h, int anchor);
    static std::array<float, 2> GetAnchorPositionF(float x, float y, float w, float h, int anchor);

    void SetFlipMode(int flipmode);
    void LinearFilter(bool enable);
    bool IsLinearFilter() const;

    // --- Clips (GraphicsClip.cpp) ---

    void SetClip(float x, float y, float w, float h);
    void ClipRect(float x, float y, float w, float h, bool push = false);  // narrows the clip
    void PushClip();
    void PushClip(float x, float y, float w, float h);
    void PopClip();
    void ClearClip();                    // the render rectangle
    std::array<int, 4> GetClip() const;  // x, y, width, height in screen pixels
    bool CheckClip();

    void SetClipEnable(bool enable);
    void PushClipEnable();
    void PushClipEnable(bool enable);
    void PopClipEnable();
    bool IsClipEnable() const;
    bool IsStencil() const { return true; }

    // Shapes and images drawn between begin and end become the clip of what follows. With clear they are all that
    // shows; else they cut, in the mode false, holes into the clip rectangle.
    void SetFigureClipBegin(bool clear);
    void SetFigureClipMode(bool clip);
    void SetFigureClipEnd();
    void ClearFigureClip();

    // Limits images only, in drawing coordinates; NaN leaves an axis open.
    void SetImageClip(float x, float y, float w, float h);
    void PushImageClip();
    void PushImageClip(float x, float y, float w, float h);
    void PopImageClip();
    void ClearImageClip();
    std::optional<std::array<float, 4>> GetImageClip() const;

    // Images outside this rectangle are skipped while there is no local transform.
    void SetCulling(float x, float y, float w, float h);
    void PushCulling();
    void PushCulling(float x, float y, float w, float h);
    void PopCulling();
    void ClearCulling();
    std::optional<RectangleF> GetCulling() const;

    // --- Modes and their stacks (GraphicsModes.cpp) ---

    // Ratios from 0 to 255. OP_ADD with ratios that sum to 255 fades across, with a destination ratio of 255 it adds.
    void SetRenderMode(int op, int srcRatio, int dstRatio);
    void SetRenderMode(int op, int srcRatio);
    void SetRenderMode() { SetRenderMode(OP_REPL, 255, 0); }
    void PushRenderMode();
    void PushRenderMode(int op, int srcRatio, int dstRatio);
    void PopRenderMode();
    int GetRenderModeOperator() const;
    int GetRenderModeSrcRatio() const;
    int GetRenderModeDstRatio() const;
    static bool CheckAlphaRectEnable() { return true; }
    static bool CheckTransparentImageEnable() { return true; }
    bool IsRenderModeEnable() const { return true; }

    // An ArgumentException for a mode that there isn't.
    void SetBlendMode(int mode, int color);
    void SetBlendMode(int mode, int r, int g, int b, int a);
    void PushBlendMode();
    void PushBlendMode(int mode, int color);
    void PushBlendMode(int mode, int r, int g, int b, int a);
    void PopBlendMode();
    int GetBlendMode() const;
    int GetBlendColor() const;

    // Order what is batched into meshes.
    void SetDepth(float depth);
    float GetDepth() const;  // as last given
    void SetDepthOffset(float offset);
    float GetDepthOffset() const;
    void PushDepthOffset();
    void PushDepthOffset(float offset);
    void PopDepthOffset();
    void SetDepthScale(float scale);
    int GetDepthBits() const;
    void SetCameraDepth(int depth);
    int GetCameraDepth() const;
    void SetRenderQueue(int queue);
    int GetRenderQueue() const;
    void PushRenderQueue();
    void PushRenderQueue(int queue);
    void PopRenderQueue();

    // How much wider and higher images are drawn, so that neighbours leave no seam. One value for all contexts.
    static void SetImageExpand(float expand);
    static float GetImageExpand();
    void PushImageExpand();
    void PushImageExpand(float expand);
    void PopImageExpand();

    void BeginStretchArea(int& x, int& width, int widthMin);
    void EndStretchArea();
    bool IsStretchArea() const { return GetStretchArea() != nullptr; }
    static const StretchArea* GetStretchArea();

    void BeginLineGraph();  // consecutive lines are joined
    void EndLineGraph();
    void BeginFill();  // neighbouring images share exact corners
    void EndFill();
    const host::Vec3* GetGravityPoint(float x, float y) const;
    void AddGravityPoint(float x, float y, float toX, float toY);
    void ClearGravityPoints();

    void BeginState();  // remembers the depths of all stacks
    void EndState();    // pops them back

    // --- Shapes in the current colour (GraphicsShapes.cpp, GraphicsArc.cpp) ---
    // The forms with a colour leave the current one as it was.

    void FillRect(float x, float y, float width, float height);
    void FillRect(float x, float y, float width, float height, int color);
    void FillRectPoint(float left, float top, float right, float bottom);
    void FillRectPoint(float left, float top, float right, float bottom, int color);
    virtual void ClearRect(float x, float y, float width, float height);  // in the canvas's background colour
    void FillClipRect(float x, float y, float width, float height);       // white, in target pixels

    // One pixel thin. DrawRect covers width + 1 by height + 1 pixels, the other two exactly their rectangle.
    void DrawRect(float x, float y, float width, float height);
    void DrawRect(float x, float y, float width, float height, int color);
    void DrawRect2(float x, float y, float width, float height);
    void DrawRect2(float x, float y, float width, float height, int color);
    void DrawRectPoint(float left, float top, float right, float bottom);
    void DrawRectPoint(float left, float top, float right, float bottom, int color);

    void DrawLine(float x1, float y1, float x2, float y2, float lineWidth = 1);
    void DrawLine(float x1, float y1, float x2, float y2, float lineWidth, int color);
    void FillTriangle(float x1, float y1, float x2, float y2, float x3, float y3);
    void FillTriangle(float x1, float y1, float x2, float y2, float x3, float y3, int color);

    void DrawArc(float x, float y, float width, float height, float startAngle, float arcAngle, float lineWidth);
    void DrawArc2(float x, float y, float width, float height, float startAngle, float arcAngle);
    void FillArc(float x, float y, float width, float height, float startAngle, float arcAngle);
    void FillArc(float x, float y, float width, float height, float startAngle, float arcAngle, int color);
    void FillRoundRect(float x, float y, float width, float height, float r);
    void FillRoundRect(float x, float y, float width, float height, float r, int color);

    void MaskBalloon(int x, int y, int width, int height);  // a hole in the balloons that wait on the target image

    // --- Polygons and images (GraphicsPolygons.cpp, GraphicsImage.cpp, GraphicsBitmap.cpp) ---

    // An indexed triangle list: x, y, z and, in pixels of the image, u, v of each vertex. Without colours it is white,
    // or, without an image, in the current colour. Under a local transform it turns about the pivot, or else about
    // its top-left vertex.
    void DrawPolygons(const Ref<Image>& image, std::span<const float> verticies, std::span<const float> texCoords,
                      std::span<const int> colors, std::span<const int> indicies,
                      const std::optional<std::array<float, 2>>& pivot = {});

    void DrawImage(const Ref<Image>& image, float x, float y);
    void DrawImage(const Ref<Image>& image, float dx, float dy, int sx, int sy, int width, int height);
    void DrawScaledImage(const Ref<Image>& image, float dx, float dy, float width, float height, int sx, int sy,
                         int swidth, int sheight);
    void DrawImageRepeat(const Ref<Image>& image, float x, float y, int sx, int sy, int width, int height);
    void DrawImageArc(const Ref<Image>& image, float x, float y, float startAngle, float arcAngle);
    void DrawImageArc(const Ref<Image>& image, float x, float y, int sx, int sy, int width, int height,
                      float startAngle, float arcAngle);
    void ImageCheckUse(const Ref<Image>& image);  // loads it when it isn't loaded
    void _drawImage(const Ref<Image>& image, float dx, float dy, float width, float height, int sx, int sy,
                    float swidth, float sheight);
    void _drawBitmap(const Ref<Image>& image, float dx, float dy, float width, float height, float sx, float sy,
                     float swidth, float sheight);

    // --- Passes and batching (GraphicsPass.cpp, GraphicsBatch.cpp) ---

    // The passes that draw a shape, or an image, in the current modes. Valid until the next call.
    std::span<RenderPass> GetRenderPass();
    std::span<RenderPass> GetRenderPass(const host::Color& color);
    std::span<RenderPass> GetRenderPass(const Ref<Image>& image);
    std::span<RenderPass> GetRenderPass(const Ref<Image>& image, const host::Color& color);
    std::span<RenderPass> GetRenderPass(const Ref<Image>& image, std::span<const host::Color> colors);
    void SetMaterial(const Ref<varnu::graphics::Material>& material);  // for everything that follows; null ends it

    void BeginGLRender(bool clipEnable);  // what the screen is given until the end is batched into meshes
    void EndGLRender(bool force);
    bool IsGLRender() const;
    void FlushGLRender(bool meshOnly);
    void GLClear(bool clearDepth, bool clearColor, bool clearStencil, int color = BLACK);  // the whole target
    void UpdateGLClip();  // brings the clip of the target up to date; every primitive calls it first

    static void InitGUIGroup();
    static void EndGUIGroup();
    void UpdateGUIGroup();  // labels are clipped to the clip region and placed relative to it

    void SetCurrentMeshManager(int id);  // makes it when it isn't there
    int GetMeshManagerCount() const;
    Ptr<varnu::graphics::MeshManager> GetMeshManager() const;
    Ptr<varnu::graphics::MeshManager> GetMeshManager(int id) const;  // null for an empty slot
    Ref<varnu::graphics::MeshRecord> BeginMeshRecord();              // notes the pieces that are added until the end
    Ref<varnu::graphics::MeshRecord> EndMeshRecord();

    // --- Text on one line (GraphicsText.cpp) ---
    // Texts are translated when they are drawn. An empty TextFormat changes nothing.

    void DrawString(const std::string& text, float x, float y, int anchor = ANCHOR_DEFAULT);
    void DrawString(const std::string& text, float x, float y, int anchor, int color);
    void DrawString(const TextFormat& format, const std::string& text, float x, float y, int anchor = ANCHOR_DEFAULT);
    void DrawString(const TextFormat& format, const std::string& text, float x, float y, int anchor, int color);
    void DrawString(long long number, float x, float y, int anchor = ANCHOR_DEFAULT);
    void DrawString(const TextFormat& format, long long number, float x, float y, int anchor = ANCHOR_DEFAULT);
    void DrawChars(const Array<char32_t>& data, float x, float y, int off, int len);

    // Marked-up text, over several lines.
    void DrawString2(const std::string& text, float x, float y, int anchor = ANCHOR_DEFAULT);
    void DrawString2(const std::string& text, float x, float y, int anchor, int color);
    void DrawString2(const TextFormat& format, const std::string& text, float x, float y, int anchor = ANCHOR_DEFAULT);
    void DrawString2(const TextFormat& format, const std::string& text, float x, float y, int anchor, int color);

    int StringWidth(const std::string& text);
    int StringWidth(const TextFormat& format, const std::string& text);
    float StringWidthF(const std::string& text);
    float StringWidthF(const TextFormat& format, const std::string& text);

    void SetFont(const Font& font);  // its size is fitted to the drawing scale
    const Font& GetFont() const;
    void PushFont();
    void PushFont(const Font& font);
    void PushFont(int fontSize);  // 0 to 2: a preset
    void PopFont();
    int GetFontSize(int widthMax, const Array<std::string>& strings);      // the largest that fits; -1: the current one
    int BeginReduceFont(int widthMax, const Array<std::string>& strings);  // by how many pixels the font shrank
    void EndReduceFont();

    static void SetLineSpace(int lineSpace);  // not 0: texts with line feeds are laid out
    static int GetLineSpace();
    static void SetAutoTextLayout(bool enable);  // texts with tags are laid out
    static bool IsAutoTextLayout();
    static void PushAutoTextLayout(bool enable);  // for the calling thread
    static bool PopAutoTextLayout();
    static bool PeekAutoTextLayout();

    // --- Outlined, shadowed and boxed text (GraphicsTextEffects.cpp) ---
    // The colour is that of outline or shadow, the text has the current one. The forms with a 2 take marked-up text.

    static void SetOutlineWidth(float width);
    static float GetOutlineWidth();
    static void SetOutlineQuality(int quality);
    static int GetOutlineQuality();

    void DrawStringBold(const std::string& text, float x, float y, int color, int anchor = ANCHOR_DEFAULT);
    void DrawStringBold(const TextFormat& format, const std::string& text, float x, float y, int color,
                        int anchor = ANCHOR_DEFAULT);
    void DrawStringBold2(const std::string& text, float x, float y, int color, int anchor = ANCHOR_DEFAULT);
    void DrawStringBold2(const TextFormat& format, const std::string& text, float x, float y, int color,
                         int anchor = ANCHOR_DEFAULT);
    void DrawStringShadow(const std::string& text, float x, float y, int color, int anchor = ANCHOR_DEFAULT);
    void DrawStringShadow(const TextFormat& format, const std::string& text, float x, float y, int color,
                          int anchor = ANCHOR_DEFAULT);
    void DrawStringShadow2(const std::string& text, float x, float y, int color, int anchor = ANCHOR_DEFAULT);
    void DrawStringShadow2(const TextFormat& format, const std::string& text, float x, float y, int color,
                           int anchor = ANCHOR_DEFAULT);

    // In a box, whose text shrinks to fit; a negative width extends it to the left. All give the width that was used.
    float DrawText(const std::string& text, float x, float y, float width, int anchor);
    float DrawText(const TextFormat& format, const std::string& text, float x, float y, float width, int anchor);
    float DrawTextBold(const std::string& text, float x, float y, float width, int color, int anchor);
    float DrawTextBold(const TextFormat& format, const std::string& text, float x, float y, float width, int color,
                       int anchor);
    float DrawTextShadow(const std::string& text, float x, float y, float width, int color, int anchor);
    float DrawTextShadow(const TextFormat& format, const std::string& text, float x, float y, float width, int color,
                         int anchor);
    float TextWidth(const std::string& text, float width);
    float TextWidth(const TextFormat& format, const std::string& text, float width);

    // --- Texts as pictures that the device draws (GraphicsFontTextures.cpp) ---

    inline static bool DefaultUseFontTexture = false;  // of every context, from its next start on
    void PushFontTexture(bool use);
    void PopFontTexture();
    // In the current font and colour; null when the device draws nothing. Don't keep it beyond the frame.
    Ref<Image> GetFontTexture(const std::string& text);
    Ref<Image> GetFontTextureBold(const std::string& text);  // with its outline
    static void RemoveExpiredFontTextures();                 // runs after every update

    // --- What the drawing code itself shares ---

    inline static Graphics* current_ = nullptr;  // the canvas sets it when a paint begins
    inline static int DepthBits = 24;            // of the screen

    GraphicsState& State() const { return *state_; }  // GraphicsState.h
    GraphicsText& Text() const { return *text_; }     // GraphicsText.h: the font and what else texts need

private:
    // The text state's part of Init, ResetRender and BeginState.
    void InitText();
    void ResetText();
    size_t FontDepth() const;

    Own<GraphicsState> state_;
    Ref<GraphicsText> text_;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::Graphics;
}

#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "core/Ref.h"
#include "host/draw/Matrix4.h"

namespace sorel::varnu::form {
class FormBase;
}
namespace sorel::host {
class Camera;
class RenderTarget;
}  // namespace sorel::host
namespace sorel::varnu::surface {
class TouchComponent;
}
namespace sorel::varnu::ui {
class Graphics;
class Image;
}  // namespace sorel::varnu::ui

namespace sorel::varnu::graphics {

class Material;
class MeshManager;

// A picture that is drawn once a frame, before the screen, and then shown like any other image. Its dynamic layer is
// drawn anew each time; the static one is drawn when needed, kept as meshes, and moved by a transform. Texts, balloons
// and touch areas are not in the picture: they wait on its image and are drawn and registered with it.
//
// Its owner calls Dispose. Calls from other threads run on the UI thread and wait.
class Offscreen : public std::enable_shared_from_this<Offscreen> {
public:
    // The dynamic callback answers whether it drew; with false the picture of the last frame stays. The answer of a
    // static one means nothing.
    using RenderMethod = std::function<bool(ui::Graphics&, Offscreen&)>;
    using MultiRenderMethod = std::function<bool(ui::Graphics&, Offscreen&, int)>;
    struct Layout {
        int width;
        int height;
        int format = -1;  // Image::Format; -1: ARGB32
        int filter = -1;  // Image::Filter
    };
    using GetLayoutMethod = std::function<Layout()>;

    // The layout is asked every frame, in logical pixels; density says how many pixels of the picture one of them has
    // along each side, if the graphics card can. Offscreens are drawn by ascending order. The wheel zooms only while
    // the form on the screen is the layoutOwner of one.
    static Ref<Offscreen> CreateOffscreen(RenderMethod dynamicRender, RenderMethod staticRender, GetLayoutMethod layout,
                                          int order = 0, int density = 1, const form::FormBase* layoutOwner = nullptr);
    ~Offscreen();
    Offscreen(const Offscreen&) = delete;
    Offscreen& operator=(const Offscreen&) = delete;

    void Dispose();
    static void DisposeAll();
    static const std::vector<Offscreen*>& All() { return offscreenList_; }

    // Draws once into an image that has a texture of its own.
    static void Render(const Ref<ui::Image>& image, const RenderMethod& render);
    void Render();  // now, in addition to the frame's turn

    // The picture. Its sides are powers of two of at least 32, so draw it by a source rectangle, and ask for it each
    // time: a new size makes a new image. Null once disposed.
    const Ref<ui::Image>& Image() const { return image_; }
    int Width() const;
    int Height() const;
    int GetWidth() const { return Width(); }
    int GetHeight() const { return Height(); }
    int Density() const { return density_; }
    int UseDensity() const { return useDensity_; }  // what the graphics card allows of it
    static int AdjustDensity(int width, int height, int density);
    bool IsEmpty() const { return isEmpty_; }  // nothing was drawn since it was cleared or made anew

    // True when that made a new image; never while the picture is being drawn.
    bool Resize(int width, int height, int format, int filterMode, bool force);

    // Where the layers are drawn, in logical pixels.
    void SetStaticsTransform(float x, float y, float depth, float scaleX, float scaleY);
    void SetStaticsTransform(const host::Matrix4& matrix);
    void SetMultiStaticsTransform(int id, int x, int y, int depth, float scaleX, float scaleY);
    void SetMultiStaticsTransform(int id, const host::Matrix4& matrix);
    void SetDynamicsTransform(float x, float y, float depth, float scaleX, float scaleY);
    void SetDynamicsTransform(const host::Matrix4& matrix) { dynamicTransform_ = matrix; }
    const host::Matrix4& DynamicsTransform() const { return dynamicTransform_; }

    // The static layer: anew by its callback; changed piece by piece, what is there staying; or one of several parts
    // that have a transform each.
    void RenderStatics();
    void RenderAlterStatics(const RenderMethod& method);
    void RenderMultiStatics(int id, const MultiRenderMethod& method);

    // For the dynamic callback.
    void Clear(int color);  // the whole picture, at once
    void Clear(int r, int g, int b, int a);
    void Flush();  // draws what was collected so far

    // A blurred picture gets softer for some more frames after it was drawn. Its texts, balloons and touch areas go
    // when it is switched on, until it is drawn anew.
    bool Blur() const { return blur_; }
    void SetBlur(bool blur);
    int BlurCount() const { return blurCount_; }
    void SetBlurCount(int count) { blurCount_ = count; }

    static bool IsRendering() { return rendering_; }
    static int GetDepthBits() { return DepthBits; }
    inline static int DepthBits = 24;  // of all offscreen pictures
    static void SetLowDepthScaling(float scale) { lowDepthScaling_ = scale; }
    static float GetLowDepthScaling() { return lowDepthScaling_; }

    bool useLowDepthScaling_ = true;

    RenderMethod DynamicRender;
    RenderMethod StaticRedner;
    GetLayoutMethod GetLayout;
    const form::FormBase* LayoutOwner = nullptr;  // the form that GetLayout belongs to: it is asked for its zoom

private:
    explicit Offscreen(int order);
    void Destroy();
    void UpdateLayout(bool force);
    bool MakeTarget(int width, int height, int format, int filterMode, bool force);
    void PaintStatics(int id, bool alter, const std::function<void(ui::Graphics&)>& paint);

    void Pass();  // OffscreenPass.cpp
    void PrepareStatics();
    bool PaintDynamic();
    void DrawMeshes();
    void KeepPicture() const;
    void UpdateBlur(bool drawn);
    void MoveTasks();

    inline static std::vector<Offscreen*>& offscreenList_ = *new std::vector<Offscreen*>;  // outlives them all
    inline static bool rendering_ = false;
    inline static float lowDepthScaling_ = 1;

    Own<host::Camera> camera_;
    Ref<ui::Image> image_;
    Own<ui::Graphics> graDynamics_;
    Own<ui::Graphics> graStatics_;
    int density_ = 1;
    int useDensity_ = 1;
    bool isEmpty_ = true;
    bool clear_ = true;  // the next pass starts with a transparent picture
    bool dispose_ = false;
    bool isPassing_ = false;
    bool staticRenderd_ = false;
    bool postRenderLock_ = false;  // had its turn in this frame

    std::vector<host::Matrix4> staticTransform_{1};
    host::Matrix4 staticTransformGen_;  // of the parts without one of their own
    host::Matrix4 dynamicTransform_;

    std::vector<Ref<Material>> lastRenderMaterials_;  // of the picture that is shown
    std::vector<Ref<surface::TouchComponent>> touchComponentBuffer_;

    bool blur_ = false;
    bool isBlurring_ = false;
    bool guiSkip_ = false;
    int blurFrame_ = 0;
    int blurCount_ = 2;
    Ref<host::RenderTarget> blurCopy_;  // while it is blurring
};

}  // namespace sorel::varnu::graphics

namespace sorel {
using varnu::graphics::Offscreen;
}

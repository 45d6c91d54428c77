/*
 * Runs the life of an offscreen picture around a camera, whose draw callback starts the pass and
 * whose late update asks for the layout again. MakeTarget replaces the render target, the image
 * that wraps it and the dynamic graphics together, so that they always match. Static parts are
 * painted through PaintStatics and placed by matrices that already contain the density. Creating,
 * resizing, clearing and disposing go through the UI thread, and disposal during a pass puts off
 * the release of the resources.
 */
#include "graphics/backend/Offscreen.h"

#include <algorithm>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/touch/TouchComponent.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "base/runtime/Profiler.h"
#include "core/Guard.h"
#include "graphics/Graphics.h"
#include "graphics/backend/Material.h"
#include "graphics/backend/MeshManager.h"
#include "graphics/image/Image.h"
#include "host/draw/Camera.h"
#include "host/draw/Painter.h"
#include "host/draw/Texture2D.h"
#include "host/threads/UiThread.h"

namespace sorel::varnu::graphics {

namespace {

using host::Matrix4;
using host::Texture;
using ui::IApplication;
using Format = ui::Image::Format;
using Filter = ui::Image::Filter;

// Added to the caller's order, so an offscreen of order 0 gets a camera of order -100.
constexpr int FIRST_ORDER = -100;
constexpr int MIN_SIDE = 32;
constexpr int MAX_SIDE = 8192;

}  // namespace

// The callbacks hold a plain this, which works because the camera belongs to the object. The
// layout is applied without force here, so an unchanged size and format keep the target and its
// picture.
Offscreen::Offscreen(int order) : camera_(MakeOwn<host::Camera>(order + FIRST_ORDER)) {
    camera_->draw = [this] { Pass(); };
    camera_->lateUpdate = [this] {
        UpdateLayout(false);
        postRenderLock_ = false;
    };
}

Offscreen::~Offscreen() { Dispose(); }

Ref<Offscreen> Offscreen::CreateOffscreen(RenderMethod dynamicRender, RenderMethod staticRender, GetLayoutMethod layout,
                                          int order, int density, const form::FormBase* layoutOwner) {
    return UiThread::Run(
        [&] {
            // The constructor is private, so the object is made with new here. The list holds
            // plain pointers and keeps nothing alive; Dispose takes the entry out.
            const Ref<Offscreen> offscreen = std::shared_ptr<Offscreen>(new Offscreen(order));
            offscreenList_.push_back(offscreen.Get());
            offscreen->DynamicRender = std::move(dynamicRender);
            offscreen->StaticRedner = std::move(staticRender);
            offscreen->GetLayout = std::move(layout);
            offscreen->LayoutOwner = layoutOwner;
            offscreen->density_ = offscreen->useDensity_ = std::max(density, 1);
            // Must come before the static graphics are made: the forced layout creates the target
            // and image of the new offscreen.
            offscreen->UpdateLayout(true);
            offscreen->graStatics_ = MakeOwn<ui::Graphics>(*offscreen, false);
            return offscreen;
        },
        true);
}

void Offscreen::Dispose() {
    if (dispose_) return;
    UiThread::Run(
        [&] {
            // Set at once even during a pass, so that later calls see the flag and return, while
            // the callbacks that may be running are kept until the pass has ended.
            dispose_ = true;
            camera_->target = nullptr;
            std::erase(offscreenList_, this);
            if (!isPassing_) Destroy();  // else when the pass is over
        },
        true);
}

void Offscreen::Destroy() {
    DynamicRender = StaticRedner = nullptr;
    GetLayout = nullptr;
    graDynamics_ = nullptr;
    graStatics_ = nullptr;
    blurCopy_ = nullptr;
    lastRenderMaterials_.clear();
    touchComponentBuffer_.clear();
    // Others may still hold a Ref to the image, so its waiting tasks are dropped and it is
    // disposed explicitly instead of just being let go.
    if (image_) {
        image_->textRenderTasks_.Clear();
        image_->balloonRenderTasks_.Clear();
        image_->Dispose();
    }
    image_ = nullptr;
    isEmpty_ = true;
}

// Ends because each Dispose removes its own entry from the list.
void Offscreen::DisposeAll() {
    while (!offscreenList_.empty()) offscreenList_.back()->Dispose();
}

void Offscreen::Render(const Ref<ui::Image>& image, const RenderMethod& render) {
    if (IApplication::IsRendering()) {
        Log::Info("Offscreen#Render:アプリケーションがレンダリング中の為、この関数は実行出来ません。");
    }
    UiThread::Run(
        [&] {
            const Ref<host::Texture2D> texture = image->GetTexture2D().Cast<host::Texture2D>();
            // A temporary offscreen that is not entered in the list and has no layout callback, so
            // its size stays as set by MakeTarget.
            const Ref<Offscreen> offscreen = std::shared_ptr<Offscreen>(new Offscreen(0));
            offscreen->DynamicRender = render;
            offscreen->MakeTarget(texture->Width(), texture->Height(), static_cast<int>(texture->GetFormat()),
                                  static_cast<int>(texture->GetFilter()), true);
            offscreen->Render();
            // The callback receives the offscreen and may dispose it, which leaves the camera
            // without a target.
            if (offscreen->dispose_) return;
            host::RenderTarget& target = *offscreen->camera_->target;
            // The target can be larger than the texture, and the picture lies at its top while
            // rows count from the bottom. With a target 64 high and a texture 50 high, reading
            // starts at row 14.
            target.ReadPixels(0, target.Height() - texture->Height(), texture->Width(), texture->Height(), *texture);
            image->SetAlphaType(ui::Image::ALPHATYPE_UNKNOWN);  // what was known is about the old picture
        },
        true);
}

void Offscreen::Render() {
    UiThread::Run(
        [&] {
            // Lifts the lock of this frame's turn, so that the extra pass can run after the
            // regular one.
            postRenderLock_ = false;
            camera_->Render();
        },
        true);
}

// Needs a live image, so neither this nor Height may be called once the offscreen is disposed.
int Offscreen::Width() const { return image_->Width(); }
int Offscreen::Height() const { return image_->Height(); }

// Lowers the density step by step until the longer side fits. With a limit of 8192, 3000 by 1000
// at density 3 would need 9000, so it becomes 2 with 6000. It stops at 1 even if that is still too
// large.
int Offscreen::AdjustDensity(int width, int height, int density) {
    static const int most = std::min(host::RenderTarget::MaxSize(), MAX_SIDE);
    int fitting = density;
    while (fitting > 1 && std::max(width, height) * fitting > most) fitting--;
    static bool warned = false;
    if (Config::DEBUG && fitting != density && !warned) {
        warned = true;
        Log::Info("オフスクリーンの解像度が最大サイズを超えたため、density が " + std::to_string(density) + " から " +
                  std::to_string(fitting) + " へ低下しました。");
    }
    return fitting;
}

void Offscreen::UpdateLayout(bool force) {
    if (dispose_ || !GetLayout) return;
    const Layout layout = GetLayout();
    // Starts from the requested density, not the last one used, so a smaller layout gets its full
    // density back.
    useDensity_ = AdjustDensity(layout.width, layout.height, density_);
    MakeTarget(useDensity_ * layout.width, useDensity_ * layout.height, layout.format, layout.filter, force);
    // Makes the image report logical sizes: a target 1024 wide at density 2 counts as 512.
    if (useDensity_ > 1) image_->SetStandardResolution(Width() / useDensity_, Height() / useDensity_);
}

// Refused during a pass, since it would replace the target and graphics in use. Where a layout
// callback is set, the next late update applies that layout's size again.
bool Offscreen::Resize(int width, int height, int format, int filterMode, bool force) {
    return UiThread::Run(
        [&] { return !dispose_ && !isPassing_ && MakeTarget(width, height, format, filterMode, force); }, true);
}

// Returns true when a new target was made. A different filter alone is changed in place and keeps
// the picture; a new size, a new format or force replaces everything.
bool Offscreen::MakeTarget(int width, int height, int format, int filterMode, bool force) {
    width = std::max(ui::Image::GetPowerOf2Value(width), MIN_SIDE);
    height = std::max(ui::Image::GetPowerOf2Value(height), MIN_SIDE);
    const auto imageFormat = format == -1 ? Format::ARGB32 : static_cast<Format>(format);
    const auto imageFilter = filterMode == -1 ? ui::Image::DEFAULT_FILTER : static_cast<Filter>(filterMode);
    const auto textureFormat = static_cast<Texture::Format>(ui::Image::GetRenderTextureFormat(imageFormat));
    const auto textureFilter = static_cast<Texture::Filter>(imageFilter);

    host::RenderTarget* old = camera_->target.Get();
    const bool fits = !force && old != nullptr && old->Width() == width && old->Height() == height &&
                      old->GetFormat() == textureFormat;
    if (fits) {
        if (old->GetFilter() != textureFilter) old->SetFilter(textureFilter);
    } else {
        camera_->target = MakeRef<host::RenderTarget>(width, height, textureFormat, textureFilter);
        if (image_) image_->Dispose();
        image_ = MakeRef<ui::Image>(Ref<Texture>(camera_->target));
        image_->SetName("Offscreen");
        graDynamics_ = MakeOwn<ui::Graphics>(*this, true);
        // The static graphics are pointed at the new image rather than made anew. During creation
        // they do not exist yet.
        if (graStatics_) graStatics_->Init(image_);
        isEmpty_ = clear_ = true;
    }
    image_->SetAlphaType(ui::Image::IsAlphaFormat(imageFormat) ? ui::Image::ALPHATYPE_ALPHATEST
                                                               : ui::Image::ALPHATYPE_OPAQUE);
    return !fits;
}

// Turns logical pixels into target units, with y and depth negated: at density 2, x 10, y 20,
// depth 5 give 20, -40, -5. The scale leaves out the density because PaintStatics applies it when
// painting. The matrix is fixed at the call, so it must be set again after the density changes.
void Offscreen::SetStaticsTransform(float x, float y, float depth, float scaleX, float scaleY) {
    const auto density = static_cast<float>(useDensity_);
    SetStaticsTransform(Matrix4::TranslateScale({x * density, -y * density, -depth}, {scaleX, scaleY, 1}));
}

// Overwrites the transforms of all parts, so one meant for a single part has to be set afterwards.
void Offscreen::SetStaticsTransform(const Matrix4& matrix) {
    staticTransformGen_ = matrix;
    std::fill(staticTransform_.begin(), staticTransform_.end(), matrix);
}

void Offscreen::SetMultiStaticsTransform(int id, int x, int y, int depth, float scaleX, float scaleY) {
    const auto place = host::Vec3{static_cast<float>(x * useDensity_), static_cast<float>(-y * useDensity_),
                                  static_cast<float>(-depth)};
    SetMultiStaticsTransform(id, Matrix4::TranslateScale(place, {scaleX, scaleY, 1}));
}

void Offscreen::SetMultiStaticsTransform(int id, const Matrix4& matrix) {
    const auto slot = static_cast<size_t>(id);
    // Parts skipped over get the general transform: with one slot, id 3 grows the list to four and
    // fills 1 and 2 with it. The id must not be negative.
    if (slot >= staticTransform_.size()) staticTransform_.resize(slot + 1, staticTransformGen_);
    staticTransform_[slot] = matrix;
}

void Offscreen::SetDynamicsTransform(float x, float y, float depth, float scaleX, float scaleY) {
    const auto density = static_cast<float>(useDensity_);
    dynamicTransform_ = Matrix4::TranslateScale({x * density, -y * density, -depth}, {scaleX, scaleY, 1});
}

// Painting may happen while other graphics are current, so those are remembered and put back after
// the matching end call. The guard does both when the scope is left.
void Offscreen::PaintStatics(int id, bool alter, const std::function<void(ui::Graphics&)>& paint) {
    ui::Canvas& canvas = ui::Canvas::GetInstance();
    ui::Graphics* const current = ui::Graphics::current_;
    const Ptr<ui::Graphics> g =
        alter ? canvas.BeginAlterStaticRender(graStatics_, id) : canvas.BeginPaint(graStatics_, id);
    const Guard end([&] {
        if (alter) {
            canvas.EndAlterStaticRender(g, id);
        } else {
            canvas.EndPaint(g, id);
        }
        ui::Graphics::current_ = current;
    });
    // Scale takes hundredths, so density 2 is passed as 200.
    if (useDensity_ > 1) g->Scale(static_cast<float>(useDensity_ * 100));
    paint(*g);
}

void Offscreen::RenderStatics() {
    if (!graStatics_ || dispose_) return;
    staticRenderd_ = false;
    if (StaticRedner) {
        // The id -1 stands for the layer as a whole, as opposed to the numbered parts of
        // RenderMultiStatics.
        PaintStatics(-1, false, [&](ui::Graphics& g) { StaticRedner(g, *this); });
    }
    staticRenderd_ = true;
    isEmpty_ = true;
}

void Offscreen::RenderAlterStatics(const RenderMethod& method) {
    if (!graStatics_ || dispose_) return;
    PaintStatics(-1, true, [&](ui::Graphics& g) {
        if (method) method(g, *this);
    });
    isEmpty_ = false;
}

void Offscreen::RenderMultiStatics(int id, const MultiRenderMethod& method) {
    if (!graStatics_ || dispose_) return;
    PaintStatics(id, false, [&](ui::Graphics& g) { method(g, *this, id); });
    isEmpty_ = true;
}

void Offscreen::Clear(int r, int g, int b, int a) { Clear(ui::Graphics::GetColorOfRGB(r, g, b, a)); }

void Offscreen::Clear(int color) {
    if (!image_ || dispose_) return;
    isEmpty_ = true;
    UiThread::Run(
        [&] {
            host::Painter& painter = host::Painter::GetInstance();
            host::Color value = ui::Graphics::ArgbToColor(color);
            // A target without alpha is cleared as fully opaque, whatever alpha the color has.
            if (!camera_->target->HasAlpha()) value.a = 1;
            // Inside a pass the target may be bound already; otherwise it is pushed for the clear
            // and popped again, leaving the painter's target as it was.
            const bool isBound = &painter.Target() == camera_->target.Get();
            if (!isBound) painter.PushTarget(*camera_->target);
            painter.Clear(true, false, false, value);
            if (!isBound) painter.PopTarget();
        },
        true);
}

void Offscreen::Flush() {
    if (!image_ || dispose_) return;
    const auto sample = Profiler::BeginSample("Offscreen.Flush");
    // Only the dynamic layer is drawn, with the transform set at this moment, so a later change of
    // it does not move these pieces.
    graDynamics_->GetMeshManager()->Flush(dynamicTransform_);
}

}  // namespace sorel::varnu::graphics

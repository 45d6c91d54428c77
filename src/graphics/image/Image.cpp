/*
 * Constructs images, classifies their transparency, moves them into and out of atlases and queues
 * tasks that wait on them. An image made from a texture has its pixels at once, while one made
 * from bytes or a file name stores just that source and a size until it is loaded. CreateImage,
 * GetGraphics and SetImageAtlasId do their work through UiThread::Run. The alpha type is found on
 * first demand and then kept in alphaType_.
 */
#include "graphics/image/Image.h"

#include "app/touch/SurfaceBase.h"
#include "app/touch/TouchComponent.h"
#include "app/touch/TouchOption.h"
#include "base/runtime/Config.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "graphics/atlas/ImageAtlas.h"
#include "graphics/atlas/ImageAtlasManager.h"
#include "host/draw/Texture2D.h"
#include "host/threads/UiThread.h"
#include "storage/ResourceManager.h"

namespace sorel::varnu::ui {
namespace {

using host::Texture2D;

constexpr int UNLOADED_SIZE = 240;  // of a file that nobody has looked into

// Alphas from here on can be seen; only the highest one covers.
constexpr int VISIBLE_ALPHA = 3;
constexpr int OPAQUE_ALPHA = 255;

// Behind the contents, with what it held before.
template <class T>
T& AddSlot(FastVector<T>& tasks) {
    tasks.EnsureCapacity(tasks.elementCount + 1);
    return tasks[tasks.elementCount++];
}

int FindAlphaType(const Texture2D& texture) {
    if (!texture.HasAlpha()) return Image::ALPHATYPE_OPAQUE;
    size_t transparent = 0;
    size_t translucent = 0;
    for (const Texture2D::Pixel& pixel : texture.Pixels()) {
        if (pixel.a < VISIBLE_ALPHA) {
            transparent++;
        } else if (pixel.a < OPAQUE_ALPHA) {
            translucent++;
        }
    }
    if (translucent > 0) {
        // Of 10 pixels with 4 at alpha 0, 3 at 128 and 3 at 255, the sum is 7, below 10, so opaque
        // ones exist: OPATRANS. With 6 at 128 and none at 255 the sum is 10: TRANSPARENT.
        const bool hasOpaque = transparent + translucent < texture.Pixels().size();
        return hasOpaque ? Image::ALPHATYPE_OPATRANS : Image::ALPHATYPE_TRANSPARENT;
    }
    return transparent > 0 ? Image::ALPHATYPE_ALPHATEST : Image::ALPHATYPE_OPAQUE;
}

Ref<Texture2D> MakeTexture(int width, int height, Image::Format format, Image::Filter filter) {
    // Both defaults are -1 and must be replaced before the casts, which pass the numbers on
    // unchanged. The format becomes RGB24 here, not DEFAULT_FORMAT.
    if (format == Image::Format::Default) format = Image::Format::RGB24;
    if (filter == Image::Filter::Default) filter = Image::DEFAULT_FILTER;
    return MakeRef<Texture2D>(width, height, static_cast<host::Texture::Format>(format),
                              static_cast<host::Texture::Filter>(filter));
}

}  // namespace

Image::Image(const Ref<host::Texture>& texture) : Image() {
    SetTexture(texture);
    // SetTexture leaves the size alone, so it is copied here; texture must not be null.
    width_ = texture->Width();
    height_ = texture->Height();
}
Image::Image(const Array<int>& rgb, int width, int height, Format format, Filter filter)
    : Image(Ref<host::Texture>(MakeTexture(width, height, format, filter))) {
    SetRGBPixels(0, 0, width, height, rgb);
}
Image::Image(Bytes source) : Image() {
    src_ = std::move(source);
    // Read from src_, because source has been moved from. The pixels stay encoded for now.
    const auto [width, height] = GetAreaSize(src_);
    width_ = width;
    height_ = height;
}
Image::Image(const std::string& file, const std::string& paletteFile) : Image(-1, -1, file, paletteFile) {}
Image::Image(int rsId, int rcId, const std::string& file, const std::string& paletteFile) : Image() {
    rsId_ = rsId;
    rcId_ = rcId;
    file_ = file;
    paletteFile_ = paletteFile;
    width_ = height_ = UNLOADED_SIZE;
}

Ref<Image> Image::CreateImage(int width, int height, Format format, Filter filter) {
    return UiThread::Run(
        [&] {
            const Ref<Image> image = MakeRef<Image>(Ref<host::Texture>(MakeTexture(width, height, format, filter)));
            image->isCreateImage_ = true;
            // No source is stored from which these pixels could be made again, so the image is
            // locked against expiring before it enters the cache.
            image->lockExpiration_ = true;
            image->checkCount_ = Config::checkCount_;
            image->EnterCache();
            return image;
        },
        true);
}

std::string Image::GetFullName() const {
    return Resource && !Resource->GetFolderName().empty() ? Resource->GetFolderName() + "/" + name_ : name_;
}
std::string Image::ToString() const { return "[" + name_ + "] Image"; }

Ref<Texture2D> Image::GetTexture2D() const {
    const Ref<Texture2D> texture = image_.As<Texture2D>();
    if (image_ && !texture) throw InvalidOperationException("Texture2D 以外を引数に呼び出されました");
    return texture;
}

Ref<Graphics> Image::GetGraphics() {
    if (!image_) return nullptr;
    return UiThread::Run([&] { return MakeRef<Graphics>(Ref<Image>(shared_from_this())); }, true);
}

void Image::SetStandardResolution(int width, int height) {
    standardWidth_ = width;
    standardHeight_ = height;
}

Ptr<const AtlasRegion> Image::PackedRegion() const {
    return atlasRegion_ && atlasRegion_->Valid ? atlasRegion_.Get() : nullptr;
}

Image::Result Image::SetImageAtlasId(int id) {
    ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
    if (!atlases.IsEnable()) return Result::Failure;
    return UiThread::Run(
        [&] {
            // The order matters: the image is loaded, taken out of its old atlas, and only then
            // given the new id and packed. The id stays stored even when packing fails; -1 means
            // no atlas and ends here.
            CheckUse();
            const Ref<Image> self = shared_from_this();
            atlases.AtlasToImage(self);
            imageAtlasId_ = id;
            if (id == -1) return Result::Success;
            return image_ ? atlases.ImageToAtlas(id, self) : Result::Failure;
        },
        true);
}

int Image::GetAlphaType() {
    // An alpha for the whole image settles the type without a look at the pixels: 128 gives
    // TRANSPARENT, 0 gives ALPHATEST. This isn't stored, so the pixels' own type counts again once
    // alpha_ is back at 255.
    if (alpha_ < 255) return alpha_ > 0 ? ALPHATYPE_TRANSPARENT : ALPHATYPE_ALPHATEST;
    if (alphaType_ == ALPHATYPE_UNKNOWN && PackedRegion()) PackedRegion()->Atlas->GetImage();  // it may find out
    if (alphaType_ == ALPHATYPE_UNKNOWN) {
        const Ref<Texture2D> texture = GetTexture2D();
        if (!texture) return ALPHATYPE_OPAQUE;  // until the pixels are there to be looked at
        alphaType_ = FindAlphaType(*texture);
    }
    return alphaType_;
}

bool Image::IsAlphaFormat(Format format) { return format != Format::RGB24 && format != Format::RGB565; }
Image::Format Image::GetRenderTextureFormat(Format format) {
    return format == Format::ARGB4444 || format == Format::RGB565 ? format : Format::ARGB32;
}
// Rounds up: 100 gives 128, and 64 stays 64. Values up to 1 come back as they are, and the
// doubling stops at 1 << 30, before an int would overflow.
int Image::GetPowerOf2Value(int value) {
    if (value <= 1) return value;
    int power = 1;
    while (power < value && power < 1 << 30) power *= 2;
    return power;
}

Image::TouchTask::TouchTask(surface::SurfaceBase& surface, const Ref<surface::TouchComponent>& component)
    : Surface(&surface), Component(component) {
    // The ratio is in percent: 10 at a ratio of 150 becomes 15.01 before ToInt. The component's
    // own fields are overwritten, so making a second task from the same component would scale it
    // twice.
    for (int* value : {&component->x, &component->y, &component->width, &component->height}) {
        *value = ToInt(static_cast<float>(*value) * surface.GetScaleRatio() / 100 + 0.01F);
    }
}

// The caller has to set every field, as the slot may still hold an earlier task.
Image::TextRenderTask& Image::AddTextRenderTask() { return AddSlot(textRenderTasks_); }
Image::BalloonRenderTask& Image::AddBalloonRenderTask() { return AddSlot(balloonRenderTasks_); }
void Image::AddTouchTask(TouchTask task) {
    // Counted before the move below, after which task no longer holds the component.
    task.Component->hasCount++;  // until the picture is drawn anew or gone
    if (task.Component->option) task.Component->option->hasCount++;
    touchTasks_.AddElement(std::move(task));
}

}  // namespace sorel::varnu::ui

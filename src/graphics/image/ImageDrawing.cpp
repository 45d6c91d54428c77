/*
 * Records that an image is in use, makes and keeps grey copies of its parts, and replays the touch
 * areas, texts and balloons that wait on it. Use is noted in checkCount_, from which the cache
 * tells an image's age. Grey copies are kept in the graphics state and found by the serial number
 * of their source with the place and size of the part. Waiting tasks have coordinates of the
 * image, which are shifted, and for texts and balloons also scaled, to where the drawn part lies.
 */
#include "graphics/image/ImageDrawing.h"

#include <algorithm>

#include "app/touch/SurfaceBase.h"
#include "app/touch/TouchComponent.h"
#include "app/touch/TouchOption.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "graphics/GraphicsState.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Balloon.h"
#include "host/draw/Matrix4.h"
#include "text/font/GraphicsText.h"
#include "text/font/ShownText.h"

namespace sorel::varnu::ui {
namespace {

using GrayscaleImage = GraphicsState::GrayscaleImage;

// Handed to SetExpiration, so a copy expires when it has gone unused for more than 20 counts.
constexpr int GRAYSCALE_FRAMES = 20;

int Position(float position) { return ToInt(position + 0.1F); }
// At least 1, so that a very thin part still gives a picture with a size.
int Length(float length) { return std::max(ToInt(length + 0.1F), 1); }

Ref<Image> MakeGrayscale(const Image& image, const Image& texture, int x, int y, int width, int height) {
    Array<host::Color> pixels = texture.GetPixels(x, y, width, height);
    // The plain mean of the three colours, so 30, 60 and 90 all become 60. Alpha isn't touched.
    for (host::Color& pixel : pixels) pixel.r = pixel.g = pixel.b = (pixel.r + pixel.g + pixel.b) / 3;
    const Ref<Image> gray = Image::CreateImage(width, height, Image::Format::ARGB32);
    gray->SetPixels(0, 0, width, height, pixels);
    gray->SetExpiration(true, GRAYSCALE_FRAMES);
    // A name without a dot is kept whole, because rfind then gives npos.
    gray->SetName(image.GetName().substr(0, image.GetName().rfind('.')) + "_grayscale");
    return gray;
}

}  // namespace

bool CheckImage(const Ref<Image>& image) {
    if (!image && Config::PRINT) Log::Info("[drawImage] image=null");
    return static_cast<bool>(image);
}

void CountImage(Image& image, float area) {
    if (Config::COUNT_ENABLE) {
        Config::drawImageCount_++;
        Config::drawImageArea_ += ToInt(area);
        // The source's area is added once per count, so this must be asked before checkCount_
        // changes below. An image of 100x50 drawn three times in one count adds 3 to the draws but
        // 5000 just once here.
        if (image.checkCount_ != Config::checkCount_) Config::drawSourceImageArea_ += image.width_ * image.height_;
    }
    image.checkCount_ = Config::checkCount_;
}

// The reference points into the list of copies, so it holds only until the next call that adds or
// erases one; a caller who needs it longer must copy the Ref.
const Ref<Image>& GetGrayscale(Graphics& g, const Ref<Image>& image, Image& texture, float sx, float sy,
                               const RectangleF& source) {
    std::vector<GrayscaleImage>& copies = g.State().grayscaleImages_;
    const int x = Position(sx);
    const int y = Position(sy);
    const int width = Length(source.Width());
    const int height = Length(source.Height());
    const auto found = std::find_if(copies.begin(), copies.end(), [&](const GrayscaleImage& copy) {
        // The serial number stands for the source, so the list doesn't keep that image alive and
        // can't mistake a later one at the same address for it. A copy may have been disposed by
        // the cache meanwhile and is then made anew.
        return copy.Source == image->Serial() && copy.X == x && copy.Y == y && copy.Width == width &&
               copy.Height == height && !copy.Image->IsDisposed();
    });
    if (found != copies.end()) return found->Image;
    // Cleared out only when a copy has to be made, so that a hit costs just the search.
    std::erase_if(copies, [](const GrayscaleImage& copy) { return copy.Image->IsDisposed(); });
    const Ref<Image> gray = MakeGrayscale(*image, texture, Position(source.left), Position(source.top), width, height);
    return copies.emplace_back(GrayscaleImage{image->Serial(), gray, x, y, width, height}).Image;
}

void AddTouchAreas(const Image& image, float dx, float dy, float left, float top) {
    for (const auto& [surface, area] : image.touchTasks_) {
        // The same image may be drawn again while its areas are still on the surface; they aren't
        // added twice.
        if (surface->ExistTouchComponent(*area)) continue;
        // The surface gets an option of its own, apart from the one that goes on waiting with the
        // image.
        const Ref<TouchOption> option = area->option ? MakeRef<TouchOption>(*area->option) : nullptr;
        // An area at x 40 in an image drawn from left 10 to dx 100 lands at 100 + 40 - 10 = 130.
        const Ptr<TouchComponent> shown = surface->AddTouchComponent(
            area->id, ToInt(dx + static_cast<float>(area->x) - left), ToInt(dy + static_cast<float>(area->y) - top),
            area->width, area->height, area->value, option);
        if (!shown) continue;
        shown->SetPaint(area->paintX, area->paintY, area->paintFrame);
        shown->component = area->component;
    }
}

void DrawTasks(Graphics& g, const Image& image, const RectangleF& destination, const RectangleF& source) {
    const bool hasBalloons = image.IsRenderBalloon && !image.balloonRenderTasks_.IsEmpty();
    if (image.textRenderTasks_.IsEmpty() && !hasBalloons) return;
    // The smaller factor keeps the proportions: 100x100 drawn into 200x50 gives min(2, 0.5) = 0.5.
    // The return above also spares an image without tasks this division by the source's size.
    const float scale = std::min(destination.Width() / source.Width(), destination.Height() / source.Height());
    g.ClipRect(destination.left, destination.top, destination.Width(), destination.Height(), true);
    Font::PushLocalizeSetting(false);
    // Runs on an exception too, so the clip and the localize setting can't stay behind.
    const Guard end([&] {
        Font::PopLocalizeSetting();
        g.PopClip();
    });
    const auto x = [&](float imageX) { return destination.left + scale * (imageX - source.left); };
    const auto y = [&](float imageY) { return destination.top + scale * (imageY - source.top); };

    for (const Image::TextRenderTask& task : image.textRenderTasks_) {
        Font font = task.Font;
        font.SetHeight(ToInt(scale * static_cast<float>(task.Font.GetHeight()) + 0.01F));
        g.PushFont(font);
        // The colour is captured by value here, before SetColor replaces it.
        const Guard restore([&, color = g.GetColor()] {
            g.SetColor(color);
            g.PopFont();
        });
        g.SetColor(task.Color);
        const ConvertedTexts converted;
        DrawLabel(g, task.Text, x(task.X), y(task.Y), task.Anchor);
    }
    if (!hasBalloons) return;
    for (const Image::BalloonRenderTask& task : image.balloonRenderTasks_) {
        // From the drawing coordinates of the offscreen to its pixels, moved as its dynamic layer is, and then to here.
        host::Matrix4 matrix = host::Matrix4::TranslateScale({x(0), y(0), 0}, {scale, scale, 1});
        // When the offscreen is gone, the plain placement above is used alone.
        if (const Ref<Offscreen> offscreen = task.Offscreen.Lock()) {
            host::Matrix4 moved = offscreen->DynamicsTransform();
            moved.m[13] = -moved.m[13];  // y points down here
            const auto density = static_cast<float>(offscreen->UseDensity());
            matrix = matrix * moved * host::Matrix4::TranslateScale({0, 0, 0}, {density, density, 1});
        }
        Balloon& balloon = *task.Balloon;
        // Kept because the task's balloon is drawn again with the next draw of the image; without
        // the reset a scale of 2 would grow to 4, then 8.
        const float before = balloon.scale2_;
        balloon.scale2_ *= scale;
        const Guard restore([&] { balloon.scale2_ = before; });
        balloon.Draw(g, x(task.X), y(task.Y), matrix);
    }
}

}  // namespace sorel::varnu::ui

/*
 * Scales pictures in two ways. Image::Resize samples a part of the image's own texture into a new
 * one, then swaps the texture and the stored size. ThreadedScale changes a given texture in place:
 * threads started by ForRows fill an array with the scaled colours, and the texture is touched
 * only after they have ended.
 */
#include <algorithm>
#include <cmath>
#include <functional>
#include <mutex>

#include "base/java/JThread.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "graphics/image/Image.h"
#include "host/draw/Texture2D.h"
#include "host/threads/Condition.h"
#include "host/threads/Lock.h"
#include "host/threads/UiThread.h"
#include "host/threads/WorkerPool.h"

namespace sorel::varnu::ui {
namespace {

using host::Color;
using host::Texture2D;

// Works on all rows, with a thread for each processor: on those from its first up to its second argument.
void ForRows(int height, const std::function<void(int, int)>& work) {
    // Height 10 on 4 processors gives parts of 10 / 4 = 2 rows: threads take 0 to 2, 2 to 4 and 4
    // to 6, and the caller takes 6 to 10, remainder included.
    const int parts = std::clamp(height, 1, host::WorkerPool::ProcessorCount());
    host::Lock lock;
    host::Condition ended(lock);
    int running = 0;
    // The threads use this call's variables by reference, so leaving must wait for them, also when
    // work throws here. Declared after lock, ended and running, it is destroyed before them.
    const Guard wait([&] {
        const std::lock_guard hold(lock);
        while (running > 0) ended.WaitUnbroken();
    });
    for (int part = 0; part < parts - 1; part++) {
        JThread thread([&, part] {
            // Runs however work is left; a thread that didn't count itself out would keep the
            // caller waiting for good.
            const Guard end([&] {
                const std::lock_guard hold(lock);
                running--;
                ended.NotifyAll();
            });
            work(height / parts * part, height / parts * (part + 1));
        });
        // Held over both steps, so that a quick thread can't count down before it has been
        // counted.
        const std::lock_guard hold(lock);
        thread.Start();
        running++;
    }
    work(height / parts * (parts - 1), height);
}

}  // namespace

// The ratio is in percent: 50 turns a width of 640 into 320.
void Image::Resize(float scaleRatio) {
    Resize(ToInt(static_cast<float>(width_) * scaleRatio / 100), ToInt(static_cast<float>(height_) * scaleRatio / 100));
}
void Image::Resize(int width, int height) { Resize(width, height, 0, 0, width_, height_); }

void Image::Resize(int width, int height, int srcX, int srcY, int srcWidth, int srcHeight) {
    if (atlasRegion_) throw InvalidOperationException("アトラス化されています");
    UiThread::Run(
        [&] {
            const Ref<Texture2D> from = GetTexture2D();
            if (!from) return;
            const Ref<Texture2D> to = MakeRef<Texture2D>(width, height, from->GetFormat(), from->GetFilter());
            const auto fullWidth = static_cast<float>(from->Width());
            const auto fullHeight = static_cast<float>(from->Height());
            std::vector<Color> row(static_cast<size_t>(width));
            for (int y = 0; y < height; y++) {
                // y counts from the bottom, down from the image's top. Scaling 8 rows to 4, y 1
                // gives 8 * 3 / 4 = 6, so v is (8 - 6) / 8 = 0.25.
                const int down = srcY + srcHeight * (height - y) / height;
                const float v = static_cast<float>(from->Height() - down) / fullHeight;
                for (int x = 0; x < width; x++) {
                    const float u = static_cast<float>(srcX + x * srcWidth / width) / fullWidth;
                    row[static_cast<size_t>(x)] = from->GetPixelBilinear(u, v);
                }
                to->SetPixels(0, y, width, 1, std::span(std::as_const(row)));
            }
            SetTexture(Ref<host::Texture>(to));
            width_ = width;
            height_ = height;
        },
        true);
}

Color Image::ColorLerpUnclamped(const Color& c1, const Color& c2, float t) {
    const auto lerp = [t](float from, float to) { return from + (to - from) * t; };
    return {lerp(c1.r, c2.r), lerp(c1.g, c2.g), lerp(c1.b, c2.b), lerp(c1.a, c2.a)};
}

void Image::Resize(Texture2D& texture, int newWidth, int newHeight, Filter filter) {
    ThreadedScale(texture, newWidth, newHeight, filter != Filter::Point);
}

void Image::ThreadedScale(Texture2D& texture, int newWidth, int newHeight, bool useBilinear) {
    const int width = texture.Width();
    const int height = texture.Height();
    // Bilinear takes one off to keep the next column and row inside. From 4 columns to 8 the step
    // is 0.375, so the last sourceX is 2.625 and its neighbour is column 3.
    const auto ratio = [&](int from, int to) {
        return useBilinear ? static_cast<float>(from - 1) / static_cast<float>(to)
                           : static_cast<float>(from) / static_cast<float>(to);
    };
    const float ratioX = ratio(width, newWidth);
    const float ratioY = ratio(height, newHeight);
    Array<Color> scaled(newWidth * newHeight);
    ForRows(newHeight, [&](int begin, int end) {
        for (int y = begin; y < end; y++) {
            const float sourceY = static_cast<float>(y) * ratioY;
            const int y0 = ToInt(sourceY);
            for (int x = 0; x < newWidth; x++) {
                const float sourceX = static_cast<float>(x) * ratioX;
                const int x0 = ToInt(sourceX);
                Color& color = scaled.data()[static_cast<size_t>(y) * static_cast<size_t>(newWidth) + x];
                // Final without bilinear; otherwise the first of four corners, needed for top
                // before color is overwritten.
                color = texture.GetPixel(x0, y0);
                if (!useBilinear) continue;
                const float partX = sourceX - static_cast<float>(x0);
                const Color top = ColorLerpUnclamped(color, texture.GetPixel(x0 + 1, y0), partX);
                const Color bottom =
                    ColorLerpUnclamped(texture.GetPixel(x0, y0 + 1), texture.GetPixel(x0 + 1, y0 + 1), partX);
                color = ColorLerpUnclamped(top, bottom, sourceY - static_cast<float>(y0));
            }
        }
    });
    // Has to come after ForRows, because the threads read the old pixels.
    texture.Resize(newWidth, newHeight);
    texture.SetPixels(0, 0, newWidth, newHeight, std::span<const Color>(scaled));
    texture.Apply();
}

}  // namespace sorel::varnu::ui

/*
 * Draws the repeated tile into a target once and hands out that same bar until its size or pixel
 * size changes.
 */
#include "host/draw/Surround.h"

#include "host/Files.h"
#include "host/draw/Painter.h"
#include "host/draw/RenderTarget.h"
#include "host/draw/Texture2D.h"

namespace sorel::host {
namespace {

Ref<Texture2D> LoadTile() {
    const std::optional<Bytes> png = Files::ReadPackaged("surround.png");
    if (!png) return nullptr;
    const Ref<Texture2D> tile = Texture2D::Decode(*png);
    // Bar asks for coordinates beyond 1, which repeat the tile only with this set.
    tile->SetRepeat(true);
    return tile;
}

}  // namespace

Ptr<RenderTarget> Surround::Bar(int width, int height, int pixel) {
    if (bar_ && bar_->Width() == width && bar_->Height() == height && pixel_ == pixel) return bar_;
    // A missing file is remembered as a null tile, so it is looked for only once.
    if (!tile_) tile_ = LoadTile();
    if (!*tile_) return nullptr;
    const Ref<Texture2D>& tile = *tile_;
    pixel_ = pixel;
    bar_ = MakeRef<RenderTarget>(width, height, Texture::Format::RGB24);
    const auto w = static_cast<float>(width), h = static_cast<float>(height);
    Painter& painter = Painter::GetInstance();
    painter.PushTarget(*bar_);
    // 300 columns with a tile of 50 at pixel 2 give 3 repeats.
    painter.DrawTexture(tile, 0, 0, w, h, 0, 0, w / static_cast<float>(tile->Width() * pixel),
                        h / static_cast<float>(tile->Height() * pixel), false);
    painter.PopTarget();
    return bar_;
}

}  // namespace sorel::host

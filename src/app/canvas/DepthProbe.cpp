#include "app/canvas/DepthProbe.h"

#include "base/runtime/Config.h"
#include "core/Guard.h"
#include "graphics/Graphics.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::ui {
namespace {

constexpr int SIZE = 32;

void SetDepthBits(int bits) { Graphics::DepthBits = Offscreen::DepthBits = bits; }

Ref<Image> PlainImage(int color) {
    const Ref<Image> image = Image::CreateImage(SIZE, SIZE, Image::Format::RGB24);
    image->Clear(color);
    return image;
}

}  // namespace

// Red and green pictures lie on each other like tiles, each one row lower. Where two rows have the same colour, the
// depths of their pictures have become one.
void ProbeDepthBits() {
    SetDepthBits(16);
    if (!VarnuPlugin::SupportsDepth24() || Config::LOWDEPTH_TEST) return;
    SetDepthBits(24);

    const Ref<Image> target = PlainImage(Graphics::BLACK);
    const Ref<Image> tiles[] = {PlainImage(Graphics::RED), PlainImage(Graphics::LIME)};
    const Guard dispose([&] {
        for (const Ref<Image>& image : {target, tiles[0], tiles[1]}) image->Dispose();
    });
    Offscreen::Render(target, [&](Graphics& g, Offscreen& offscreen) {
        offscreen.Clear(0, 0, 0, 255);
        for (int row = 0; row < SIZE; row++) g.DrawImage(tiles[row % 2], 0, static_cast<float>(row));
        return true;
    });
    for (int row = 1; row < SIZE; row++) {
        if (target->GetPixel(SIZE / 2, row) == target->GetPixel(SIZE / 2, row - 1)) return SetDepthBits(16);
    }
}

}  // namespace sorel::varnu::ui

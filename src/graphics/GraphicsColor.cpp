/*
 * Converts colours between a packed ARGB int and the host's float channels, works out where a
 * drawing begins for an anchor, and keeps colour, flip mode and filter in the shared state.
 * Separate channels go through GetColorOfRGB, which clamps before packing; ColorToArgb takes the
 * same way after ToByte. The flip mode is only stored here and takes effect when _drawImage reads
 * it.
 */
#include <algorithm>

#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "graphics/GraphicsState.h"

namespace sorel::varnu::ui {
namespace {

// Nothing is masked, so each channel must already lie in 0 to 255: a blue of 256 would set the
// lowest bit of green.
int Pack(int a, int r, int g, int b) {
    return static_cast<int>(static_cast<uint32_t>(a) << 24 | static_cast<uint32_t>(r) << 16 |
                            static_cast<uint32_t>(g) << 8 | static_cast<uint32_t>(b));
}

// The small addition lifts products that float rounding leaves just under a whole number.
int ToByte(float channel) { return ToInt(channel * 255 + 0.001F); }

}  // namespace

void Graphics::SetColor(int argb) { state_->color_ = argb; }
void Graphics::SetColor(int r, int g, int b, int a) { SetColor(GetColorOfRGB(r, g, b, a)); }
int Graphics::GetColor() const { return state_->color_; }

int Graphics::GetColorOfRGB(int r, int g, int b, int a) {
    const auto clamp = [](int channel) { return std::clamp(channel, 0, 255); };
    return Pack(clamp(a), clamp(r), clamp(g), clamp(b));
}

Graphics::ARGB Graphics::GetColorElements(int color) {
    // The mask drops the sign bits of a negative int: 0x80000000 >> 24 gives -128, and 128 after
    // the mask.
    return {color >> 24 & 255, color >> 16 & 255, color >> 8 & 255, color & 255};
}

host::Color Graphics::ArgbToColor(int argb) {
    const auto [a, r, g, b] = GetColorElements(argb);
    return {static_cast<float>(r) / 255, static_cast<float>(g) / 255, static_cast<float>(b) / 255,
            static_cast<float>(a) / 255};
}
host::Color Graphics::RgbToColor(int rgb) { return ArgbToColor(rgb | BLACK); }

int Graphics::ColorToArgb(const host::Color& color) {
    return GetColorOfRGB(ToByte(color.r), ToByte(color.g), ToByte(color.b), ToByte(color.a));
}
int Graphics::ColorToRgb(const host::Color& color) {
    return BLACK | Pack(0, ToByte(color.r), ToByte(color.g), ToByte(color.b));
}

std::array<int, 2> Graphics::GetAnchorPosition(int x, int y, int w, int h, int anchor) {
    // Centre wins when both bits are set; a width of 5 moves x by 2.
    if (anchor & ANCHOR_CENTER) {
        x -= w / 2;
    } else if (anchor & ANCHOR_RIGHT) {
        x -= w;
    }
    if (anchor & ANCHOR_MIDDLE) {
        y -= h / 2;
    } else if (anchor & ANCHOR_BOTTOM) {
        y -= h;
    }
    return {x, y};
}

std::array<float, 2> Graphics::GetAnchorPositionF(float x, float y, float w, float h, int anchor) {
    if (anchor & ANCHOR_CENTER) {
        // The half is made whole so that a whole x stays whole.
        x -= static_cast<float>(ToInt(w / 2));
    } else if (anchor & ANCHOR_RIGHT) {
        x -= w;
    }
    if (anchor & ANCHOR_MIDDLE) {
        y -= static_cast<float>(ToInt(h / 2));
    } else if (anchor & ANCHOR_BOTTOM) {
        y -= h;
    }
    return {x, y};
}

void Graphics::SetFlipMode(int flipmode) { state_->flipmode_ = flipmode; }
void Graphics::LinearFilter(bool enable) { state_->linearFilter_ = enable; }
bool Graphics::IsLinearFilter() const { return state_->linearFilter_; }

}  // namespace sorel::varnu::ui

// From the screenshot of a text in signal colours to its finished picture.
#include <algorithm>
#include <climits>
#include <cmath>

#include "base/math/Graph.h"
#include "platform/forms/GraphicsFontForm.h"

namespace sorel::varnu::form {
namespace {

using host::Color;
using Picture = GraphicsFontForm::Picture;

constexpr Color GROUND = {0, 0, 1, 1};
constexpr Color BODY = {1, 0, 0, 1};
constexpr int SHADOW_DROP = 2;

// Edges are inclusive. The starting values lose every min and max, so the first hit sets all four,
// and with no hit right stays below left.
struct Bounds {
    int left = INT_MAX, top = INT_MAX, right = -1, bottom = -1;
    bool IsEmpty() const { return right < left; }
};

template <class Test>
Bounds FindBounds(const Picture& picture, const Rect& area, Test test) {
    Bounds b;
    for (int y = std::max(area.Y, 0); y < std::min(area.Y + area.Height, picture.height); y++) {
        for (int x = std::max(area.X, 0); x < std::min(area.X + area.Width, picture.width); x++) {
            if (!test(picture.At(x, y))) continue;
            b = {std::min(b.left, x), std::min(b.top, y), std::max(b.right, x), std::max(b.bottom, y)};
        }
    }
    return b;
}

template <class Test>
Bounds FindBounds(const Picture& picture, Test test) {
    return FindBounds(picture, Rect(0, 0, picture.width, picture.height), test);
}

// What the margin reaches outside the picture is ground.
Picture Cut(const Picture& picture, const Bounds& b, int margin) {
    if (b.IsEmpty()) return {};
    // The + 1 is for the inclusive edges: left 10 and right 14 with a margin of 2 make 5 + 4 = 9
    // columns, the first being column 8 of the picture.
    const int width = b.right - b.left + 1 + 2 * margin, height = b.bottom - b.top + 1 + 2 * margin;
    Picture piece{width, height, Array<Color>(width * height)};
    for (int i = 0; i < width * height; i++) {
        const int x = b.left - margin + i % width, y = b.top - margin + i / width;
        piece.pixels[i] = x >= 0 && x < picture.width && y >= 0 && y < picture.height ? picture.At(x, y) : GROUND;
    }
    return piece;
}

// A row or a column: so many pixels, a step apart.
void SmoothLine(Picture& picture, const Picture& kept, int first, int step, int count) {
    std::vector<Color> line;
    for (int i = 0; i < count; i++) line.push_back(picture.pixels[first + i * step]);
    // Marks come from the picture as smoothed so far, new colours from the kept one, so a pixel
    // marked again isn't blurred further.
    const std::vector<bool> marks = GraphicsFontForm::AntiAliasing(line);
    for (int i = 0; i < count; i++) {
        if (!marks[static_cast<size_t>(i)]) continue;
        const int at = first + i * step;
        // AntiAliasing marks neither the first nor the last pixel of a line, so both neighbours
        // lie inside it.
        const Color &a = kept.pixels[at - step], &b = kept.pixels[at], &c = kept.pixels[at + step];
        picture.pixels[at] = {(a.r + b.r + c.r) / 3, (a.g + b.g + c.g) / 3, (a.b + b.b + c.b) / 3, 1};
    }
}

Color Mix(const Color& first, const Color& second, float share, float alpha) {
    const auto mix = [&](float a, float b) { return a * share + b * (1 - share); };
    return {mix(first.r, second.r), mix(first.g, second.g), mix(first.b, second.b), alpha};
}

Color WithAlpha(const Color& color, float alpha) { return {color.r, color.g, color.b, alpha}; }

// Row runs from 0 to rows - 1, which is the length handed to the easing; the least of 1 keeps a
// single row from making it 0.
Color Ease(const Color& from, const Color& to, int rows, int row, int edging) {
    const auto ease = [&](float a, float b) {
        return Graph::Easing(a, b, static_cast<float>(std::max(rows - 1, 1)), static_cast<float>(row),
                             static_cast<float>(edging));
    };
    return {ease(from.r, to.r), ease(from.g, to.g), ease(from.b, to.b), 1};
}

class Painter {
public:
    // Without a pure red pixel the body counts as one row at 0, which keeps the clamp in
    // GetFontColor valid. With fewer than two outline colours inner_ equals outer_.
    Painter(const GraphicsFont::Data& data, const Bounds& body)
        : data_(data),
          top_(body.IsEmpty() ? 0 : body.top),
          rows_(body.IsEmpty() ? 1 : body.bottom - body.top + 1),
          hasInner_(data.OutlineColors.Length() >= 2),
          outer_(data.OutlineColors.empty() ? Color{} : data.OutlineColors[0]),
          inner_(hasInner_ ? data.OutlineColors[1] : outer_) {}

    Color GetShadow(const Color& p) const {
        if (data_.ShadowColor.a <= 0 || p.a <= 0) return {};
        // What isn't blue in an opaque pixel is text: b = 0.25 gives a shadow alpha of 0.75. With
        // an inner outline there is white too, whose blue is also 1, so the pixel's own alpha
        // counts instead.
        return WithAlpha(data_.ShadowColor, p.a == 1 && !hasInner_ ? 1 - p.b : p.a);
    }

    // None for a pixel that is no mixture of signal colours.
    std::optional<Color> Recolor(const Color& p, int y) const {
        const bool hasOutline = outer_.a != 0 || inner_.a != 0;
        if (p.r > p.g && p.a == 1 && (!hasOutline || p.r > p.b)) {
            const Color font = GetFontColor(y);
            // Green is the share of the white outline: (1, 0.25, 0.25) gives a quarter inner_ and
            // three quarters font.
            if (hasInner_) return Mix(inner_, font, p.g, p.a);
            // Over black, red is the font's share. With no outline it fades into blue and becomes
            // the alpha, which is why the test above then lets through more blue than red, as in
            // (0.25, 0, 0.75).
            return hasOutline ? Mix(font, outer_, p.r, p.a) : WithAlpha(font, p.r);
        }
        if (p.r == 0 && p.g == 0 && p.b == 0) return WithAlpha(outer_, p.a);
        // White over black: (0.75, 0.75, 0.75) gives three quarters inner_ and one quarter outer_.
        if (std::abs(p.g - p.r) <= 0.5F && std::abs(p.b - p.r) <= 0.5F) return Mix(inner_, outer_, p.r, p.a);
        // White fading into blue: with an inner outline, (0.25, 0.25, 1) gives inner_ at alpha
        // 0.25.
        if (p.r == p.g && p.r < p.b) return WithAlpha(inner_, hasInner_ ? p.g : 1 - p.b);
        return std::nullopt;
    }

private:
    Color GetFontColor(int y) const {
        const GraphicsFont::Colors& colors = data_.FontColors;
        if (colors.Length() < 2) return colors.empty() ? Color{0, 0, 0, 1} : colors[0];
        const Array<int>& easing = data_.FontColorEasing;
        const auto edging = [&](int half) { return easing.empty() ? 0 : easing[std::min(half, easing.Length() - 1)]; };
        const int row = std::clamp(y - top_, 0, rows_ - 1);
        // Two colours span the whole body, three meet at its middle: 21 rows make an upper part of
        // 10 and a lower one of 11.
        const int upper = colors.Length() == 2 ? rows_ : rows_ / 2;
        return row < upper ? Ease(colors[0], colors[1], upper, row, edging(0))
                           : Ease(colors[1], colors[2], rows_ - upper, row - upper, edging(1));
    }

    const GraphicsFont::Data& data_;
    const int top_, rows_;  // of the text's body
    // Members are initialised in this order, and inner_ is made from hasInner_ and outer_, so it
    // has to stay below both.
    const bool hasInner_;
    const Color outer_, inner_;  // outlines
};

}  // namespace

Picture GraphicsFontForm::CutOutText(const Picture& screen, const Rect& area, int margin) {
    return Cut(screen, FindBounds(screen, area, [](const Color& p) { return p != GROUND; }), margin);
}

bool GraphicsFontForm::CheckPixel(const Color& pixel1, const Color& pixel2, int limit) {
    const float most =
        std::max({std::abs(pixel1.r - pixel2.r), std::abs(pixel1.g - pixel2.g), std::abs(pixel1.b - pixel2.b)});
    // The limit is in steps of 1/255 and exclusive; alpha plays no part.
    return most < static_cast<float>(limit) / 255;
}

// A step is a run of pixels up to its second edge. Where it repeats, the repetitions are marked.
std::vector<bool> GraphicsFontForm::AntiAliasing(const std::vector<Color>& line) {
    // In A A B B A A B B A the step from pixel 0 is 4 long, with its edges after pixels 1 and 3.
    // Pixels 4 to 7 repeat it and are marked; the step itself isn't.
    std::vector<bool> marks(line.size()), alike;
    for (size_t i = 0; i + 1 < line.size(); i++) alike.push_back(CheckPixel(line[i], line[i + 1], 50));
    for (size_t i = 0; i < alike.size(); i++) {
        size_t length = 0;
        for (int edges = 0; edges < 2 && i + length < alike.size(); length++) edges += alike[i + length] ? 0 : 1;
        if (length < 2 || length > 4) continue;
        // Since b + length stays below the line's size, alike, which is one shorter than the line,
        // can be read for the whole step.
        for (size_t b = i + length; b + length < line.size(); b += length) {
            bool repeats = CheckPixel(line[b - length], line[b], 100);
            for (size_t k = 0; k < length; k++) repeats = repeats && alike[b + k] == alike[i + k];
            if (!repeats) break;
            for (size_t k = 0; k < length; k++) marks[b + k] = true;
        }
    }
    return marks;
}

void GraphicsFontForm::Smooth(Picture& picture) {
    const Picture kept = picture;
    for (int pass = 0; pass < 2; pass++) {
        for (int y = 0; y < picture.height; y++) SmoothLine(picture, kept, y * picture.width, 1, picture.width);
        for (int x = 0; x < picture.width; x++) SmoothLine(picture, kept, x, picture.width, picture.height);
    }
}

Picture GraphicsFontForm::Convert(const GraphicsFont::Data& data, Picture picture) {
    for (Color& p : picture.pixels) {
        // Blue mixed with black is the rim of the outer outline: pure ground gets alpha 0, and b =
        // 0.25 becomes black at 0.75. GetShadow and Recolor rely on this alpha, so it comes first.
        if (p.r == 0 && p.g == 0 && p.b > 0 && p.a != 0) p = {0, 0, 0, 1 - p.b};
    }
    const Painter painter(data, FindBounds(picture, [](const Color& p) { return p == BODY; }));
    Picture result = picture;
    for (int y = 0; y < picture.height; y++) {
        for (int x = 0; x < picture.width; x++) {
            // Read from picture, as result already holds finished colours. A shadow that falls
            // below the last row is lost, so the cut-out needs a margin of at least SHADOW_DROP.
            const Color shadow = y >= SHADOW_DROP ? painter.GetShadow(picture.At(x, y - SHADOW_DROP)) : Color{};
            const Color own = painter.Recolor(picture.At(x, y), y).value_or(Color{});
            // Own alpha 0.25 over shadow alpha 0.5 gives a quarter own colour, three quarters
            // shadow, and alpha 0.75.
            result.At(x, y) =
                own.a < 1 && shadow.a > 0 ? Mix(own, shadow, own.a, std::min(own.a + shadow.a, 1.0F)) : own;
        }
    }
    return Cut(result, FindBounds(result, [](const Color& p) { return p.a != 0; }), 0);
}

}  // namespace sorel::varnu::form

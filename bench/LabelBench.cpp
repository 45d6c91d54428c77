/*
 * Times a screen of labels through the drawing context and through the painter alone, and fails a
 * run that allocates after warming up. Both benchmarks hand a drawing function to the same
 * measuring loop, which begins the picture, draws, and reads one pixel back. The direct way strips
 * markup and works out positions beforehand, so its rounds hold bare drawing calls.
 */
#include <benchmark/benchmark.h>

#include <string>
#include <vector>

#include "Allocations.h"
#include "base/runtime/Config.h"
#include "graphics/Graphics.h"
#include "host/draw/Painter.h"
#include "host/draw/RenderTarget.h"
#include "host/draw/TextStyle.h"
#include "host/draw/Texture2D.h"
#include "text/font/Font.h"
#include "text/layout/TextLayout.h"

// What a screen of 60 labels costs, 20 of them outlined and 5 with markup, beside the same lines sent straight to the
// painter. After the first frames nothing is translated, drawn as a glyph or allocated anew.
namespace {

using namespace sorel;
using host::Painter;

constexpr int LABELS = 60, OUTLINED = 20, MARKED = 5;

struct Label {
    std::string text;
    float x, y;
};

// Built at the first call and then shared, so that asking for the labels within a frame allocates
// nothing.
const std::vector<Label>& Labels() {
    static const std::vector<Label> labels = [] {
        std::vector<Label> made;
        for (int i = 0; i < LABELS; i++) {
            // The last label lies at y = 59 * 14 = 826, and x = 240 is the point that the text is
            // centred on.
            made.push_back(
                {"島の住人 " + std::to_string(i) + " が宝箱を見つけました", 240, static_cast<float>(i * 14)});
        }
        return made;
    }();
    return labels;
}

void BeginPicture() { Painter::GetInstance().BeginPicture({0, 0, 0, 1}); }

template <class Frame>
void Measure(benchmark::State& state, Frame frame) {
    host::Texture2D pixel(1, 1);
    const auto whole = [&] {
        BeginPicture();
        frame();
        Painter::GetInstance().Target().ReadPixels(0, 0, 1, 1, pixel);  // waits for the graphics card
    };
    // These rounds fill the caches and buffers, which is why the count of allocations is taken
    // after them and not before.
    for (int i = 0; i < 3; i++) whole();
    const long before = Allocations();
    for (auto _ : state) whole();
    // With 500 rounds and 520 new allocations, made is 20 and the run is reported as an error.
    const long made = Allocations() - before - static_cast<long>(state.iterations());  // reading back asks once
    if (made > 0) state.SkipWithError(("allocates " + std::to_string(made) + " times").c_str());
}

void OnScreen(benchmark::State& state) {
    Config::HOST_EDITOR = false;
    Graphics g;
    Measure(state, [&] {
        Graphics::InitGUIGroup();
        g.ResetRender();
        g.SetColor(Graphics::WHITE);
        for (int i = 0; i < LABELS; i++) {
            const Label& label = Labels()[static_cast<size_t>(i)];
            if (i < OUTLINED) {
                g.DrawStringBold(label.text, label.x, label.y, Graphics::RED, Graphics::ANCHOR_CENTER);
            } else if (i < OUTLINED + MARKED) {
                g.DrawString2(label.text, label.x, label.y, Graphics::ANCHOR_CENTER);
            } else {
                g.DrawString(label.text, label.x, label.y, Graphics::ANCHOR_CENTER);
            }
        }
        Graphics::EndGUIGroup();
    });
}
BENCHMARK(OnScreen)->Name("Labels/ours")->Unit(benchmark::kMicrosecond);

void Straight(benchmark::State& state) {
    const host::TextStyle style = Font().GetTextStyle();
    std::vector<Label> lines = Labels();
    for (Label& line : lines) {
        line.text = TextLayout::RemoveTag(line.text);
        // The painter gets the left edge of a line, so centring is done here: a text 100 wide
        // moves from 240 to 190.
        line.x -= style.Measure(line.text).x / 2;
    }
    Measure(state, [&] {
        for (size_t i = 0; i < LABELS; i++) {
            // An outlined label is stood for by nine copies at one place, which makes 20 * 9 + 40
            // = 220 calls a picture.
            for (int copy = i < OUTLINED ? 9 : 1; copy > 0; copy--) {
                Painter::GetInstance().DrawLabel(lines[i].text, style, lines[i].x, lines[i].y);
            }
        }
    });
}
BENCHMARK(Straight)->Name("Labels/painter")->Unit(benchmark::kMicrosecond);

}  // namespace

/*
 * Fills 3,000 rectangles a picture, once through the drawing context and once as quads handed to
 * the painter with a single material. Both take place and colour from the same function, and
 * MeasurePictures frames and times each picture.
 */
#include <benchmark/benchmark.h>

#include <array>

#include "Pictures.h"
#include "graphics/Graphics.h"
#include "host/draw/HostMaterial.h"
#include "host/draw/Painter.h"

// What the drawing context adds: rectangles in the colours of a busy screen, through the context with its modes,
// passes and materials, and straight to the painter.
namespace {

using namespace sorel;
using host::Painter;

constexpr int SHAPES = 3000, WIDTH = 480, HEIGHT = 854, SIZE = 24;

struct Shape {
    float x, y;
    int color;
};

// Shape 10 lies at x = 370, y = 180, with red 10, green 1, blue 128 and alpha 128. Every fifth
// shape is half transparent, so blending has an effect, and the colour changes from each shape to
// the next.
Shape ShapeOf(int i) {
    return {static_cast<float>(i * 37 % (WIDTH - SIZE)), static_cast<float>(i * 101 % (HEIGHT - SIZE)),
            Graphics::GetColorOfRGB(i % 256, i / 8 % 256, 128, i % 5 == 0 ? 128 : 255)};
}

void Context(benchmark::State& state) {
    Graphics g;
    MeasurePictures(state, [&](Painter&) {
        g.ResetRender();
        for (int i = 0; i < SHAPES; i++) {
            const Shape shape = ShapeOf(i);
            g.FillRect(shape.x, shape.y, SIZE, SIZE, shape.color);
        }
    });
}
BENCHMARK(Context)->Name("Shapes/ours")->Unit(benchmark::kMillisecond);

void Straight(benchmark::State& state) {
    host::HostMaterial material;
    material.shader = MakeRef<const host::Shader>("Bench", host::Shader::Rules());
    MeasurePictures(state, [&](Painter& painter) {
        for (int i = 0; i < SHAPES; i++) {
            const Shape shape = ShapeOf(i);
            // Turns the distance from the top into a height above the bottom edge, as the quad's
            // corners need it: y = 180 becomes 674.
            const float top = HEIGHT - shape.y;
            const std::array<host::Vec3, 4> corners = {{{shape.x, top, 0},
                                                        {shape.x + SIZE, top, 0},
                                                        {shape.x + SIZE, top - SIZE, 0},
                                                        {shape.x, top - SIZE, 0}}};
            painter.SetPass(material);
            painter.DrawQuads(corners, Graphics::ArgbToColor(shape.color));
        }
    });
}
BENCHMARK(Straight)->Name("Shapes/painter")->Unit(benchmark::kMillisecond);

}  // namespace

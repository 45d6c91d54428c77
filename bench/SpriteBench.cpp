/*
 * Draws animated sprites on the screen and into an offscreen picture, each time through the sprite
 * classes and as ready quads given to the painter. A Scene builds the pictures and animations in
 * memory. For the direct way the quads of all frames are taken from the same animations before the
 * timing. One measuring loop warms up, times the frames and limits how often they allocate.
 */
#include <benchmark/benchmark.h>

#include <array>
#include <string>
#include <vector>

#include "Allocations.h"
#include "graphics/Graphics.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "graphics/sprite/SebWriter.h"
#include "host/draw/HostMaterial.h"
#include "host/draw/Painter.h"
#include "host/draw/RenderTarget.h"
#include "host/draw/Texture2D.h"
#include "storage/ResourceManager.h"

// What animations cost over the drawing itself: 2,000 pieces of 400 sprites from 40 pictures, on the screen and in an
// offscreen picture, beside the same pieces sent straight to the painter.
namespace {

using namespace sorel;
using host::Painter;

constexpr int WIDTH = 480, HEIGHT = 854;
constexpr int SPRITES = 400, PICTURES = 40, LAYERS = 5, FRAMES = 8;
constexpr int SHEET = 128, SIZE = 24;

// Each Seb keeps the address of package, so a Scene has to stay where it was built for as long as
// its animations are drawn.
struct Scene {
    Scene() {
        package.img = Array<Ref<Image>>(PICTURES);
        package.seb = Array<Ref<Seb>>(PICTURES);
        for (int i = 0; i < PICTURES; i++) {
            Array<int> pixels(SHEET * SHEET);
            for (int p = 0; p < pixels.Length(); p++) {
                // Coordinates from the centre of a 24 pixel cell, -12 to 11. Pixels less than 12
                // from the centre are coloured, and the corners keep the value the array was
                // created with.
                const int x = p % SHEET % SIZE - SIZE / 2, y = p / SHEET % SIZE - SIZE / 2;
                if (x * x + y * y < SIZE * SIZE / 4)
                    pixels[p] = Graphics::GetColorOfRGB(i * 6, x * 10 + 128, y * 10 + 128);
            }
            package.img[i] = MakeRef<Image>(pixels, SHEET, SHEET, Image::Format::ARGB32);

            SebWriter file;
            file.Head(LAYERS, FRAMES);
            for (int layer = 0; layer < LAYERS; layer++) {
                file.Layer(2);
                // Each layer has one picture at the first frame and one at the last, cut from the
                // upper and the second row of the sheet. Five layers need 5 * 24 = 120 of its 128
                // pixels in width.
                file.Picture(0, i, layer * 10, layer * 5, layer * SIZE, 0, SIZE, SIZE);
                file.Picture(FRAMES - 1, i, layer * 10, 40 - layer * 5, layer * SIZE, SIZE, SIZE, SIZE);
            }
            package.seb[i] = MakeRef<Seb>(file);
            package.seb[i]->Resource = &package;
        }
    }

    // The 64 pixels kept free are the furthest offset of a piece, 40, and its side of 24, so no
    // sprite reaches over the right edge. The same sum holds for the height below.
    static float X(int sprite) { return static_cast<float>(sprite * 37 % (WIDTH - 64)); }
    static float Y(int sprite) { return static_cast<float>(sprite * 101 % (HEIGHT - 64)); }

    void Draw(Graphics& g, int frame) {
        // Neighbouring sprites are one frame apart: at frame 6, sprite 3 shows frame 9 % 8 = 1.
        for (int i = 0; i < SPRITES; i++) package.seb[i % PICTURES]->Draw(g, X(i), Y(i), (frame + i) % FRAMES);
    }

    ResourceManager package;
};

// Counts what a frame allocates once all buffers have their size.
template <class Frame>
void Measure(benchmark::State& state, Frame frame) {
    for (int i = 0; i < 3; i++) frame(i);
    const long before = Allocations();
    int frames = 0;
    for (auto _ : state) frame(frames++);
    // The division rounds down, so 350 allocations in 100 frames count as 3. The timed loop runs
    // at least once, which keeps frames above zero.
    const long each = (Allocations() - before) / frames;
    if (each > 100) state.SkipWithError(("allocates " + std::to_string(each) + " times a frame").c_str());
}

void Wait(host::RenderTarget& target) {
    // Kept between calls, so that the waiting itself does not create a texture in every frame.
    static host::Texture2D pixel(1, 1);
    target.ReadPixels(0, 0, 1, 1, pixel);
}

void Canvas(benchmark::State& state) {
    Scene scene;
    Graphics g;
    Measure(state, [&](int frame) {
        Painter::GetInstance().BeginPicture({0, 0, 0, 1});
        g.ResetRender();
        scene.Draw(g, frame);
        Wait(Painter::GetInstance().Target());
    });
}
BENCHMARK(Canvas)->Name("Sprites/ours")->Unit(benchmark::kMillisecond);

void InOffscreen(benchmark::State& state) {
    Scene scene;
    int frame = 0;
    const Ref<Offscreen> offscreen = Offscreen::CreateOffscreen(
        [&](Graphics& g, Offscreen& picture) {
            picture.Clear(0);
            scene.Draw(g, frame);
            return true;
        },
        {},
        [] {
            return Offscreen::Layout{WIDTH, HEIGHT};
        });
    Measure(state, [&](int now) {
        // The drawing callback holds frame by reference, so the number has to be set before
        // Render.
        frame = now;
        offscreen->Render();
        Wait(*offscreen->Image()->GetImage().Cast<host::RenderTarget>());
    });
    offscreen->Dispose();
}
BENCHMARK(InOffscreen)->Name("OffscreenSprites/ours")->Unit(benchmark::kMillisecond);

// The pieces of all frames, worked out before.
struct Quad {
    int picture;
    std::array<host::Vec3, 4> corners;
    float u, v;
};

// The height is that of the target drawn into, because y is turned to count from its bottom edge.
// A wrong height would shift all quads up or down.
std::vector<std::vector<Quad>> Quads(Scene& scene, float height) {
    std::vector<std::vector<Quad>> frames(FRAMES);
    for (int frame = 0; frame < FRAMES; frame++) {
        for (int i = 0; i < SPRITES; i++) {
            for (const Sprite& sprite : scene.package.seb[i % PICTURES]->GetSprites((frame + i) % FRAMES)) {
                const float x = Scene::X(i) + static_cast<float>(sprite.X());
                const float y = height - Scene::Y(i) - static_cast<float>(sprite.Y());
                // Texture coordinates count from the bottom as well, so v is the lower edge of the
                // piece: V = 0 gives 1 - 24 / 128 = 0.8125, and V = 24 gives 0.625.
                frames[frame].push_back({sprite.TexId(),
                                         {{{x, y, 0}, {x + SIZE, y, 0}, {x + SIZE, y - SIZE, 0}, {x, y - SIZE, 0}}},
                                         static_cast<float>(sprite.U()) / SHEET,
                                         1 - static_cast<float>(sprite.V() + SIZE) / SHEET});
            }
        }
    }
    return frames;
}

void DrawQuads(Scene& scene, const std::vector<Quad>& quads) {
    // Made once and shared by all frames, so that its creation falls into the warm-up.
    static const Ref<const host::Shader> SHADER = [] {
        host::Shader::Rules rules;
        rules.texture = true;
        return MakeRef<const host::Shader>("Bench", rules);
    }();
    Painter& painter = Painter::GetInstance();
    host::HostMaterial material;
    material.shader = SHADER;
    constexpr float PART = static_cast<float>(SIZE) / SHEET;
    for (const Quad& quad : quads) {
        material.texture = scene.package.img[quad.picture]->GetImage();
        painter.SetPass(material);
        painter.DrawQuad(quad.corners, quad.u, quad.v, quad.u + PART, quad.v + PART, {1, 1, 1, 1});
    }
}

void Straight(benchmark::State& state) {
    Scene scene;
    const auto frames = Quads(scene, HEIGHT);
    Measure(state, [&](int frame) {
        Painter::GetInstance().BeginPicture({0, 0, 0, 1});
        // The frame number keeps growing, while the quads repeat after eight frames.
        DrawQuads(scene, frames[frame % FRAMES]);
        Wait(Painter::GetInstance().Target());
    });
}
BENCHMARK(Straight)->Name("Sprites/painter")->Unit(benchmark::kMillisecond);

void StraightIntoTarget(benchmark::State& state) {
    Scene scene;
    host::RenderTarget target(512, 1024);
    // Has to be the height of the target above, not that of the screen.
    const auto frames = Quads(scene, 1024);
    Measure(state, [&](int frame) {
        Painter& painter = Painter::GetInstance();
        // Until PopTarget the painter draws into this target. BeginPicture is not called on this
        // path, so the target is emptied here to remove the frame before.
        painter.PushTarget(target);
        painter.Clear(true, true, true);
        DrawQuads(scene, frames[frame % FRAMES]);
        painter.PopTarget();
        Wait(target);
    });
}
BENCHMARK(StraightIntoTarget)->Name("OffscreenSprites/painter")->Unit(benchmark::kMillisecond);

}  // namespace

/*
 * Draws the same 2,000 small pictures once through the drawing context and once straight with the
 * painter, so that the difference is the context's share. Both take position, texture and
 * mirroring from one function and use images made before the timing. The shared frame loop in
 * MeasurePictures begins each picture and waits for its end.
 */
#include <benchmark/benchmark.h>

#include <array>

#include "Pictures.h"
#include "graphics/Graphics.h"
#include "graphics/image/Image.h"
#include "host/draw/HostMaterial.h"
#include "host/draw/Painter.h"

// What the drawing context adds to a frame of pictures: out of many textures, in runs of the same one, every third
// picture mirrored.
namespace {

using namespace sorel;
using host::Painter;

constexpr int PIECES = 2000, TEXTURES = 40, RUN = 5, SIZE = 24, WIDTH = 480, HEIGHT = 854;

struct Piece {
    float x, y;
    int texture;
    bool mirrored;
};
// Piece 5 lies at x = 185, y = 505, uses texture 7 and is not mirrored. The factor 7 shares no
// divisor with 40, so 40 runs in a row go through all textures, and neighbouring runs differ.
Piece PieceOf(int i) {
    return {static_cast<float>(i * 37 % (WIDTH - SIZE)), static_cast<float>(i * 101 % (HEIGHT - SIZE)),
            i / RUN * 7 % TEXTURES, i % 3 == 0};
}

std::vector<Ref<Image>> MakeImages() {
    std::vector<Ref<Image>> images;
    for (int i = 0; i < TEXTURES; i++) {
        images.push_back(Image::CreateImage(SIZE, SIZE, Image::Format::ARGB32));
        images.back()->EraseColor(i * 6, 255 - i * 6, 128, 128);
    }
    return images;
}

void Context(benchmark::State& state) {
    const std::vector<Ref<Image>> images = MakeImages();
    Graphics g;
    MeasurePictures(state, [&](Painter&) {
        // One context serves all rounds, so each picture starts by resetting what the last one
        // left set.
        g.ResetRender();
        for (int i = 0; i < PIECES; i++) {
            const Piece piece = PieceOf(i);
            g.SetFlipMode(piece.mirrored ? Graphics::FLIP_HORIZONTAL : Graphics::FLIP_NONE);
            g.DrawImage(images[static_cast<size_t>(piece.texture)], piece.x, piece.y, 0, 0, SIZE, SIZE);
        }
    });
}
BENCHMARK(Context)->Name("Images/ours")->Unit(benchmark::kMillisecond);

void Straight(benchmark::State& state) {
    const std::vector<Ref<Image>> images = MakeImages();
    host::HostMaterial material;
    material.shader = MakeRef<const host::Shader>("Bench", host::Shader::Rules{.texture = true, .vertexColor = false});
    MeasurePictures(state, [&](Painter& painter) {
        for (int i = 0; i < PIECES; i++) {
            const Piece piece = PieceOf(i);
            // The quads count y upwards from the bottom edge, the pieces downwards from the top: y
            // = 0 becomes 854.
            const float top = HEIGHT - piece.y;
            const std::array<host::Vec3, 4> corners = {{{piece.x, top, 0},
                                                        {piece.x + SIZE, top, 0},
                                                        {piece.x + SIZE, top - SIZE, 0},
                                                        {piece.x, top - SIZE, 0}}};
            material.texture = images[static_cast<size_t>(piece.texture)]->GetImage();
            // Set again for every piece, even within a run of one texture, because the material
            // may have changed since the last pass.
            painter.SetPass(material);
            // Mirroring swaps the left and right texture coordinates, so u runs from 1 to 0 while
            // the corners stay.
            painter.DrawQuad(corners, piece.mirrored ? 1 : 0, 0, piece.mirrored ? 0 : 1, 1, {1, 1, 1, 1});
        }
    });
}
BENCHMARK(Straight)->Name("Images/painter")->Unit(benchmark::kMillisecond);

}  // namespace

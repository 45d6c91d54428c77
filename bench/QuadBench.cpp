/*
 * Draws 3,000 small blended pictures from 40 textures, with the painter and with SDL's renderer.
 * Places and texture pixels come from the same two functions, so both draw equal content in equal
 * order. Each round ends by reading one pixel back, which makes the time include the work of the
 * graphics card. The SDL side creates its own window and renderer and afterwards makes the
 * painter's context current again.
 */
#include <SDL.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <vector>

#include "Pictures.h"
#include "host/draw/Painter.h"
#include "host/draw/RenderTarget.h"
#include "host/draw/Screen.h"
#include "host/draw/Texture2D.h"

// The heaviest picture that the game draws, once with the painter and once with SDL's own renderer: small pictures with
// soft edges from many textures, in call order.
namespace {

using namespace sorel;
using namespace sorel::host;

constexpr int WIDTH = 480, HEIGHT = 854;
constexpr int PICTURES = 3000, TEXTURES = 40, RUN = 10;  // so 300 changes of texture
constexpr int TEXTURE_SIZE = 256, SIZE = 24;
// The side of a small picture in texture coordinates, 24 / 256 = 0.09375.
constexpr float PART = static_cast<float>(SIZE) / TEXTURE_SIZE;

// Here x and y are pixels on the screen, u and v pixels in the texture.
struct Place {
    int texture, x, y, u, v;
};

// Place 13 uses texture 1, lies at x = 25, y = 483 and is cut out at u = 72, v = 24. The cut
// starts at 216 at most and ends at 240, within the 256 pixels of the texture.
Place PlaceOf(int i) {
    return {i / RUN % TEXTURES, i * 37 % (WIDTH - SIZE), i * 101 % (HEIGHT - SIZE), i % 10 * SIZE, i * 7 % 10 * SIZE};
}

// The texture is a grid of cells of 24 pixels, the same grid that PlaceOf cuts from. Alpha grows
// with the distance to the cell's nearest edge, 0, 60, 120, 180, 240 and then 255, so each cut has
// a soft rim of its own.
Texture2D::Pixel PixelOf(int texture, int x, int y) {
    const int edge = std::min({x % SIZE, y % SIZE, SIZE - 1 - x % SIZE, SIZE - 1 - y % SIZE});
    return {static_cast<uint8_t>(texture * 6), static_cast<uint8_t>(x), static_cast<uint8_t>(y),
            static_cast<uint8_t>(std::min(255, edge * 60))};
}

void Ours(benchmark::State& state) {
    std::vector<Ref<Texture>> textures;
    for (int i = 0; i < TEXTURES; i++) {
        auto texture = MakeRef<Texture2D>(TEXTURE_SIZE, TEXTURE_SIZE);
        for (int y = 0; y < TEXTURE_SIZE; y++) {
            for (int x = 0; x < TEXTURE_SIZE; x++) texture->Pixels()[y * TEXTURE_SIZE + x] = PixelOf(i, x, y);
        }
        textures.push_back(texture);
    }
    MeasurePictures(state, [&](Painter& painter) {
        for (int i = 0; i < PICTURES; i++) {
            const Place place = PlaceOf(i);
            const float u = static_cast<float>(place.u) / TEXTURE_SIZE, v = static_cast<float>(place.v) / TEXTURE_SIZE;
            painter.DrawTexture(textures[place.texture], static_cast<float>(place.x), static_cast<float>(place.y), SIZE,
                                SIZE, u, v, PART, PART, true);
        }
    });
}
BENCHMARK(Ours)->Name("Quads/ours")->Unit(benchmark::kMillisecond);

void Sdl(benchmark::State& state) {
    // SDL's renderer has a context of its own, and the painter's has to come back after it.
    Painter::GetInstance();
    // Both calls return what is current at this moment, so they have to come before
    // SDL_CreateRenderer, which makes another context current.
    SDL_Window* const ourWindow = SDL_GL_GetCurrentWindow();
    const SDL_GLContext ourContext = SDL_GL_GetCurrentContext();
    // SDL reads both hints when the renderer is created. Batching has to be asked for, because
    // naming a driver turns it off by default.
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_Window* window = SDL_CreateWindow("", 0, 0, WIDTH, HEIGHT, SDL_WINDOW_OPENGL);
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
    if (renderer == nullptr) return state.SkipWithError(SDL_GetError());
    std::vector<SDL_Texture*> textures;
    std::vector<Texture2D::Pixel> pixels(TEXTURE_SIZE * TEXTURE_SIZE);
    for (int i = 0; i < TEXTURES; i++) {
        for (int y = 0; y < TEXTURE_SIZE; y++) {
            for (int x = 0; x < TEXTURE_SIZE; x++) pixels[y * TEXTURE_SIZE + x] = PixelOf(i, x, y);
        }
        textures.push_back(
            SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, TEXTURE_SIZE, TEXTURE_SIZE));
        // The last argument is the length of one row in bytes, not the size of the whole picture.
        SDL_UpdateTexture(textures.back(), nullptr, pixels.data(), TEXTURE_SIZE * sizeof(Texture2D::Pixel));
        SDL_SetTextureBlendMode(textures.back(), SDL_BLENDMODE_BLEND);
    }
    for (auto _ : state) {
        SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
        SDL_RenderClear(renderer);
        for (int i = 0; i < PICTURES; i++) {
            const Place place = PlaceOf(i);
            const SDL_Rect from = {place.u, place.v, SIZE, SIZE};
            const SDL_Rect to = {place.x, place.y, SIZE, SIZE};
            SDL_RenderCopy(renderer, textures[place.texture], &from, &to);
        }
        const SDL_Rect corner = {0, 0, 1, 1};
        uint32_t pixel = 0;
        // Reading back sends off the batched copies and waits for them; without it a round could
        // end with its drawing still queued.
        SDL_RenderReadPixels(renderer, &corner, SDL_PIXELFORMAT_RGBA32, &pixel, sizeof pixel);
    }
    // This frees the renderer's textures too, so they are not destroyed one by one. It has to come
    // before the window that it draws into is destroyed.
    SDL_DestroyRenderer(renderer);
    SDL_DestroyWindow(window);
    SDL_GL_MakeCurrent(ourWindow, ourContext);
}
BENCHMARK(Sdl)->Name("Quads/SDL")->Unit(benchmark::kMillisecond);

}  // namespace

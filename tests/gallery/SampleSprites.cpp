/*
 * Builds a small sprite package in memory, so that pages need no picture files. The sheets are
 * computed pixel by pixel, SebWriter writes the animation data that cuts cells out of them, and
 * the constructor joins both in one package. Cell sizes and offsets in the files have to agree
 * with the layout of the sheets.
 */
#include "gallery/SampleSprites.h"

#include <algorithm>
#include <cmath>

#include "graphics/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "graphics/sprite/SebWriter.h"

namespace sorel::gallery {
namespace {

constexpr int CELL = 24;

// How much of a pixel lies inside an ellipse, with a soft edge.
float Inside(float x, float y, float centerX, float centerY, float radiusX, float radiusY) {
    // The distance is 1 on the edge; times the smaller radius it is roughly in pixels. For a
    // circle of radius 11 a point on the edge gives 0.5, and half a pixel further in gives 1.
    const float distance = std::hypot((x - centerX) / radiusX, (y - centerY) / radiusY);
    return std::clamp((1 - distance) * std::min(radiusX, radiusY) + 0.5F, 0.0F, 1.0F);
}

Ref<Image> MakeImage(const Array<int>& argb, int width, int height) {
    const Ref<Image> image = Image::CreateImage(width, height, Image::Format::ARGB32);
    image->SetARGBPixels(0, 0, width, height, argb);
    return image;
}

// Four cells, flatter from one to the next, looking to the right. Then a spark.
Ref<Image> SlimeSheet() {
    Array<int> pixels(CELL * 5 * CELL);
    for (int cell = 0; cell < 5; cell++) {
        const auto flat = static_cast<float>(cell);
        for (int i = 0; i < CELL * CELL; i++) {
            const float x = static_cast<float>(i % CELL) + 0.5F;
            const float y = static_cast<float>(i / CELL) + 0.5F;
            // Cells lie side by side in rows of 120 pixels. For cell 2 and i = 50, which is row 2
            // and column 2, the index is 240 + 48 + 2 = 290.
            int& pixel = pixels[i / CELL * CELL * 5 + cell * CELL + i % CELL];
            if (cell == 4) {
                // The product of both distances is small near either axis, which draws four rays;
                // Inside fades their ends.
                const float ray = 3 / (1 + std::abs(x - 12) * std::abs(y - 12)) * Inside(x, y, 12, 12, 11, 11);
                pixel = Graphics::GetColorOfRGB(255, 240, 160, static_cast<int>(ray * 255));
                continue;
            }
            // The centre rises and falls with the height, so the bottom stays at 23 in each cell:
            // the flattest has height 4.5 and centre 18.5. The body thus changes shape without
            // leaving the ground.
            const float height = 9 - flat * 1.5F;
            const float body = Inside(x, y, 12, 23 - height, 8 + flat, height);
            const float shine = Inside(x, y, 8 - flat / 2, 19 - height * 1.2F, 2.5F, 2);
            const float eye = Inside(x, y, 16, 23 - height * 1.2F, 1.6F, 2);
            const float light = (1.1F - y / 40 + shine * 0.5F) * (1 - eye);
            pixel = Graphics::GetColorOfRGB(static_cast<int>(70 * light), static_cast<int>(190 * light),
                                            static_cast<int>(150 * light), static_cast<int>(body * 255));
        }
    }
    return MakeImage(pixels, CELL * 5, CELL);
}

// Corners of 8 pixels around a middle of 8.
Ref<Image> WindowSheet() {
    constexpr int SIDE = 24;
    Array<int> pixels(SIDE * SIDE);
    for (int i = 0; i < SIDE * SIDE; i++) {
        const int x = i % SIDE;
        const int y = i / SIDE;
        // Zero across the middle, from 7 to 16, and growing towards the borders, so the hypotenuse
        // rounds the corners. The pixel 0, 11 has an edge of 7 and is drawn; the corner 0, 0 has
        // about 9.9 and is skipped.
        const float dx = std::max(std::abs(static_cast<float>(x) - 11.5F) - 4.5F, 0.0F);
        const float dy = std::max(std::abs(static_cast<float>(y) - 11.5F) - 4.5F, 0.0F);
        const float edge = std::hypot(dx, dy);
        if (edge > 7.4F) continue;
        // The dots repeat every 4 pixels, which divides the 8 of the middle, so repeated middles
        // join without a seam.
        const bool dotted = (x + y) % 4 == 0;
        pixels[i] = edge > 5.4F   ? Graphics::GetColorOfRGB(250, 220, 130)
                    : edge > 4.4F ? Graphics::GetColorOfRGB(90, 60, 40)
                    : dotted      ? Graphics::GetColorOfRGB(66, 84, 130)
                                  : Graphics::GetColorOfRGB(50, 66, 110);
    }
    return MakeImage(pixels, SIDE, SIDE);
}

Bytes SlimeFile() {
    SebWriter file;
    file.Head(3, 8);
    // The number must match the entries that follow, here three.
    file.Layer(3);  // the shadow shrinks while the slime is in the air
    for (const auto& [frame, width] : {std::pair(0, 20), std::pair(4, 10), std::pair(7, 18)}) {
        file.Shorts({frame, Seb::TEXID_FRECT, -width / 2, -2}).Bytes({1, 90, 0, 0, 0}).Shorts({width, 4});
    }
    file.Layer(8);
    constexpr int HEIGHT[] = {0, 0, 6, 11, 13, 11, 6, 0};
    // Picks the cell for each frame: flattest in frame 1 before the leap and in frame 7 on
    // landing, tallest at the top. HEIGHT lifts the same frame, so frame 4 draws cell 0 at -24 -
    // 13 = -37. Both lists need eight entries.
    constexpr int SHAPE[] = {2, 3, 1, 0, 0, 0, 1, 3};
    for (int frame = 0; frame < 8; frame++) {
        file.Picture(frame, 0, -CELL / 2, -CELL - HEIGHT[frame], SHAPE[frame] * CELL, 0, CELL, CELL);
    }
    file.Layer(2);
    file.BlendedPicture(2, 0, -6, -34, 4 * CELL, 0, CELL, CELL, 2, 200);
    file.BlendedPicture(6, 0, -14, -46, 4 * CELL, 0, CELL, CELL, 2, 200);
    return file;
}

Bytes WindowFile() {
    SebWriter file;
    file.Head(9, 1);
    for (int i = 0; i < 9; i++) {
        // Each piece goes to the place it has in the sheet: i = 5 is at 16, 8. A layer of its own
        // lets DrawRectLayer treat corners, edges and middle separately.
        const int x = i % 3 * 8;
        const int y = i / 3 * 8;
        file.Layer(1).Picture(0, 1, x, y, x, y, 8, 8);
    }
    return file;
}

}  // namespace

// The order of the images is fixed by the files, which name the slime sheet 0 and the window sheet
// 1; the order of the sprites must fit the SLIME and WINDOW indexes.
SampleSprites::SampleSprites() {
    package.img = {SlimeSheet(), WindowSheet()};
    package.seb = {MakeRef<Seb>(SlimeFile()), MakeRef<Seb>(WindowFile())};
    // Each sprite points back into this object, so the object must stay where it is for as long as
    // its sprites are drawn.
    for (const Ref<Seb>& seb : package.seb) seb->Resource = &package;
}

}  // namespace sorel::gallery

#pragma once

#include <vector>

#include "packer/Picture.h"
#include "packer/model/Rays.h"

namespace sorel::packer::model {

// Turns shapes into pixel art. A pixel is a ramp and a tone from 0 to 5; the colours come last.
class Canvas {
public:
    // The foot is where the origin lies on the canvas; the sun is a direction in camera space.
    Canvas(const Library& library, const std::vector<Shape>& shapes, int width, int height, Vec foot, Vec sun);

    Picture Draw();

private:
    struct Pixel {
        Vec point{0, 0, FAR}, normal;
        int owner = Shape::NONE;
        const Ramp* ramp = nullptr;
        int tone = 0;
        bool shaded = false;
        bool kept = false;  // drawn by hand or patterned, so no speck
    };
    struct Step {
        int x, y;
    };
    static constexpr Step SIDES[] = {{0, 1}, {1, 0}, {-1, 0}, {0, -1}};

    void FindSurfaces(int index);
    void DropNubs();
    void FindShadows();
    void Paint(const Shape& shape, int owner);
    void Colour(const Shape& shape, const Frame& inverse, Pixel& pixel) const;
    void RemoveSpecks();

    void Stamp(int index);
    void Decal(const Shape& shape);
    void Put(const Shape& shape, Pixel& pixel, char letter, int darker = 0) const;
    void DrawLines();

    const Pixel* Beside(const std::vector<Pixel>& pixels, size_t index, Step step) const;  // null outside
    const Shape* Owner(const Pixel& pixel) const { return pixel.owner < 0 ? nullptr : &shapes_[pixel.owner]; }
    static int PatternStep(char sign) { return sign == '=' ? -2 : sign == '-' ? -1 : sign == '+' ? 1 : 0; }

    const Library& library_;
    const std::vector<Shape>& shapes_;
    int width_, height_;
    Vec foot_, sun_;
    std::vector<Pixel> pixels_;
    std::vector<Stretch> stretches_;  // of the last ray
};

}  // namespace sorel::packer::model

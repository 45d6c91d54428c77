#pragma once

#include <vector>

#include "app/form/LibraryFormBase.h"
#include "base/value/Rect.h"
#include "text/font/bitmap/GraphicsFont.h"

namespace sorel::varnu::form {

// A developer's tool: makes the pictures that GraphicsFont waits for. It draws a text in signal colours (red on blue,
// with black and white outlines), takes a screenshot, and gives that the text's own colours.
class GraphicsFontForm : public LibraryFormBase {
public:
    static constexpr const char* TEMP_FILE = "gfont_temp.png";

    struct Picture {
        int width = 0, height = 0;
        Array<host::Color> pixels;  // from the top row down

        host::Color& At(int x, int y) { return pixels[y * width + x]; }
        const host::Color& At(int x, int y) const { return pixels[y * width + x]; }
    };

    GraphicsFontForm() : LibraryFormBase(FORMID_GRAPHICS_FONT) {}

    bool Init() override;
    bool Update() override;
    void Draw(ui::Graphics& g) override;

    // The work on the screenshot (GraphicsFontFormPicture.cpp).
    static Picture CutOutText(const Picture& screen, const Rect& area, int margin);  // empty when there is none
    static void Smooth(Picture& picture);
    static std::vector<bool> AntiAliasing(const std::vector<host::Color>& line);  // which pixels lie on a staircase
    static bool CheckPixel(const host::Color& pixel1, const host::Color& pixel2, int limit);  // they are alike
    static Picture Convert(const GraphicsFont::Data& data, Picture picture);

private:
    void MakePicture(GraphicsFont::Data& data, const Bytes& screenshot) const;

    Rect captureRect_;  // around the text, in game units
    int frame_ = 0;     // updates with the current text
};

}  // namespace sorel::varnu::form

namespace sorel {
using varnu::form::GraphicsFontForm;
}

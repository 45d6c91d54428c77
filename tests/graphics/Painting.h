#pragma once

#include <string>

#include "base/runtime/Config.h"
#include "graphics/Graphics.h"
#include "host/draw/Painter.h"
#include "host/draw/RenderTarget.h"
#include "host/draw/Screen.h"
#include "host/draw/Texture2D.h"

namespace sorel {

// Paints with the screen's context, as a frame does, and shows what came out.
class Painting {
public:
    static constexpr int SIZE = 64;

    explicit Painting(const host::Color& background = {0, 0, 0, 1}) {
        host::Screen::headless = true;
        host::Screen::startWidth = host::Screen::startHeight = SIZE;
        host::Screen::GetInstance();
        Config::HOST_EDITOR = false;
        Config::PRINT = false;
        host::Painter::GetInstance().BeginPicture(background);
        g_ = MakeOwn<Graphics>();
        g_->ResetRender();
    }

    Graphics& G() { return *g_; }

    host::Texture2D::Pixel At(int x, int y) {
        host::Texture2D pixel(1, 1);
        host::Painter::GetInstance().Target().ReadPixels(x, SIZE - 1 - y, 1, 1, pixel);
        return pixel.Pixels()[0];
    }

    // A piece of the picture, a line for each row: # where the red channel is set.
    std::string Rows(int x, int y, int width, int height) {
        std::string rows;
        for (int row = y; row < y + height; row++) {
            rows += '\n';
            for (int column = x; column < x + width; column++) rows += At(column, row).r ? '#' : '.';
        }
        return rows;
    }

private:
    Own<Graphics> g_;
};

}  // namespace sorel

#pragma once

#include <string>

#include "base/Config.h"
#include "graphics/Graphics.h"
#include "host/Painter.h"
#include "host/RenderTarget.h"
#include "host/Screen.h"
#include "host/Texture2D.h"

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
        target_ = MakeRef<host::RenderTarget>(SIZE, SIZE);
        host::Painter::GetInstance().PushTarget(*target_);
        host::Painter::GetInstance().Clear(true, true, true, background);
        g_ = MakeOwn<Graphics>();
        g_->ResetRender();
    }
    ~Painting() { host::Painter::GetInstance().PopTarget(); }

    Graphics& G() { return *g_; }

    host::Texture2D::Pixel At(int x, int y) {
        host::Texture2D pixels(SIZE, SIZE);
        target_->ReadPixels(0, 0, SIZE, SIZE, pixels);
        return pixels.Pixels()[static_cast<size_t>((SIZE - 1 - y) * SIZE + x)];
    }

    // A piece of the picture, a line for each row: # where the red channel is set.
    std::string Rows(int x, int y, int width, int height) {
        host::Texture2D pixels(SIZE, SIZE);
        target_->ReadPixels(0, 0, SIZE, SIZE, pixels);
        std::string rows;
        for (int row = y; row < y + height; row++) {
            rows += '\n';
            for (int column = x; column < x + width; column++) {
                rows += pixels.Pixels()[static_cast<size_t>((SIZE - 1 - row) * SIZE + column)].r ? '#' : '.';
            }
        }
        return rows;
    }

private:
    Ref<host::RenderTarget> target_;
    Own<Graphics> g_;
};

}  // namespace sorel

#include <algorithm>
#include <cmath>

#include "gallery/DrawingPage.h"
#include "graphics/Matrix.h"
#include "graphics/OptionWriter.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"
#include "host/draw/Texture2D.h"

namespace sorel::gallery {
namespace {

constexpr int SIDE = 48;

// A picture with a soft edge, and with something in each corner that tells which way it is turned.
Bytes LanternFile() {
    host::Texture2D picture(SIDE, SIDE);
    for (int y = 0; y < SIDE; y++) {
        for (int x = 0; x < SIDE; x++) {
            const float right = static_cast<float>(x) + 0.5F - SIDE / 2.0F;
            const float up = static_cast<float>(y) + 0.5F - SIDE / 2.0F;
            const float alpha = std::clamp((23 - std::hypot(right, up)) / 9, 0.0F, 1.0F);
            const bool arrow = std::abs(right) < 10 - std::abs(up) && right > -3;
            const bool mark = std::hypot(right + 9, up - 9) < 4;
            host::Color color = {0.95F, 0.5F + up / 80, 0.2F, alpha};
            if (arrow) color = {0.2F, 0.15F, 0.3F, alpha};
            if (mark) color = {1, 1, 1, alpha};
            picture.SetPixel(x, y, color);
        }
    }
    return picture.EncodePng();
}

// Tiles that join: the left half of a brick on one side, the right one on the other.
Ref<Image> MakeFloor() {
    constexpr int TILE = 16;
    const Ref<Image> floor = Image::CreateImage(TILE, TILE);
    floor->Clear(Graphics::GetColorOfRGB(178, 120, 86));
    const int joint = Graphics::GetColorOfRGB(122, 78, 60);
    floor->Clear(0, 7, TILE, 1, joint);
    floor->Clear(0, 15, TILE, 1, joint);
    floor->Clear(4, 0, 1, 7, joint);
    floor->Clear(12, 8, 1, 7, joint);
    return floor;
}

// A lantern on the floor: nine blocks, each with a tile below and a piece of the lantern above.
Ref<Image> MakeAssembled(const Array<Ref<Image>>& images) {
    constexpr int BLOCK = SIDE / 3;
    OptionWriter pieces;
    pieces.Bytes({BLOCK, BLOCK, 3, 3});
    for (int i = 0; i < 9; i++) {
        pieces.Bytes({2}).Piece({0, 0, 0, 0, 0, BLOCK, BLOCK});
        pieces.Piece({-1, 0, 0, i % 3 * BLOCK, i / 3 * BLOCK, BLOCK, BLOCK});
    }
    const Ref<Image> image = MakeRef<Image>(LanternFile());
    image->LoadOptimize(pieces, &images);
    return image;
}

class ImagesPage : public DrawingPage {
public:
    ~ImagesPage() override {
        if (offscreen_) offscreen_->Dispose();
    }

private:
    void Make() {
        lantern_ = MakeRef<Image>(LanternFile());
        floor_ = MakeFloor();
        sources_ = {floor_};
        assembled_ = MakeAssembled(sources_);
        offscreen_ = Offscreen::CreateOffscreen(
            [this](Graphics& g, Offscreen&) {
                g.FillRect(0, 0, 480, 104, Graphics::GetColorOfRGB(31, 41, 51));
                Modes(g, 0);
                return true;
            },
            {},
            [] {
                return Offscreen::Layout{480, 104, static_cast<int>(Image::Format::RGB24)};
            });
    }

    void Draw(Graphics& g) override {
        if (!lantern_) Make();
        Title(g, 12, "A soft edge over a pattern: plain, half as strong, added, subtracted, tinted, grey");
        Modes(g, 30);

        Title(g, 150, "Flipped: not, across, down, both, the two turned ones");
        for (int mode = 0; mode <= Graphics::FLIP_ROTATE_RIGHT; mode++) {
            const float x = 20 + static_cast<float>(mode) * 76;
            g.DrawRect2(x - 1, 173, SIDE + 2, SIDE + 2, Graphics::GRAY);
            g.SetFlipMode(mode);
            g.DrawImage(lantern_, x, 174);
        }
        g.SetFlipMode(Graphics::FLIP_NONE);

        Title(g, 234, "A floor at 300 percent: tile by tile, and as one repeating picture");
        g.Scale(300);
        for (int i = 0; i < 12; i++) {
            g.DrawImage(floor_, 4 + static_cast<float>(i % 4) * 16, 86 + static_cast<float>(i / 4) * 16);
        }
        g.DrawImageRepeat(floor_, 80, 86, 0, 0, 70, 48);
        g.Scale(100);

        Title(g, 414, "Scaled, a part of it, cut by an image clip, turned, as a pie");
        g.DrawScaledImage(lantern_, 12, 440, 96, 96, 0, 0, SIDE, SIDE);
        g.DrawScaledImage(lantern_, 120, 440, 48, 96, 12, 0, 24, SIDE);
        g.PushImageClip(180, 450, 40, 30);
        g.DrawImage(lantern_, 180, 440);
        g.PopImageClip();
        g.PushMatrix(Matrix::Rotate(30, 24, 24));
        g.DrawImage(lantern_, 240, 460);
        g.PopMatrix();
        g.DrawImageArc(lantern_, 310, 440, 90, -230);
        g.DrawImageArc(lantern_, 370, 440, 0, 90);
        g.DrawImageArc(lantern_, 420, 440, 0, 360);

        Title(g, 550, "The first row again, out of an offscreen picture");
        g.DrawImage(offscreen_->Image(), 0, 568, 0, 0, 480, 104);

        Title(g, 686, "Two images, and a third put together from their pieces");
        g.Scale(200);
        g.DrawImage(floor_, 8, 352);
        g.DrawImage(lantern_, 32, 352);
        g.DrawImage(assembled_, 88, 352);
        g.PushMatrix(Matrix::Rotate(20, 24, 24));
        g.DrawImage(assembled_, 160, 352);
        g.PopMatrix();
        g.Scale(100);
    }

    void Modes(Graphics& g, float y) {
        Pattern(g, 12, y, 57, 13);
        y += 28;
        auto place = [x = 20.0F]() mutable { return (x += 74) - 74; };
        g.DrawImage(lantern_, place(), y);
        g.PushRenderMode(Graphics::OP_ADD, 128, 127);
        g.DrawImage(lantern_, place(), y);
        g.PopRenderMode();
        g.PushRenderMode(Graphics::OP_ADD, 255, 255);
        g.DrawImage(lantern_, place(), y);
        g.PopRenderMode();
        g.PushRenderMode(Graphics::OP_SUB, 255, 255);
        g.DrawImage(lantern_, place(), y);
        g.PopRenderMode();
        g.PushBlendMode(Graphics::BLEND_COLOR, 80, 160, 255, 150);
        g.DrawImage(lantern_, place(), y);
        g.PopBlendMode();
        g.PushBlendMode(Graphics::BLEND_GRAYSCALE, 0);
        g.DrawImage(lantern_, place(), y);
        g.PopBlendMode();
    }

    static void Pattern(Graphics& g, float x, float y, int columns, int rows) {
        g.SetColor(70, 110, 110);
        for (int i = 0; i < columns * rows; i++) {
            const int column = i % columns;
            const int row = i / columns;
            if ((column + row) % 2 != 0) continue;
            g.FillRect(x + static_cast<float>(column) * 8, y + static_cast<float>(row) * 8, 8, 8);
        }
    }

    static void Title(Graphics& g, float y, const char* text) { g.DrawString(text, 12, y, 17, Graphics::SILVER); }

    Ref<Image> lantern_;
    Ref<Image> floor_;
    Array<Ref<Image>> sources_;
    Ref<Image> assembled_;
    Ref<Offscreen> offscreen_;
};

const Register PAGE({"images", 4, [] { return MakeOwn<ImagesPage>(); }});

}  // namespace
}  // namespace sorel::gallery

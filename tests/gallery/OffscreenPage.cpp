/*
 * Draws one scene directly and through offscreen pictures, side by side, so that differences show.
 * HostCreate registers the callbacks that fill the pictures, HostUpdate alone advances the shared
 * frame number, and Draw places the results under their titles. A fourth picture moves a static
 * layer of windows behind a slime.
 */
#include "gallery/OffscreenPage.h"

#include <cmath>

#include "gallery/DrawingPage.h"
#include "gallery/SampleSprites.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"

namespace sorel::gallery {
namespace {

constexpr int WIDTH = OffscreenPage::WIDTH, HEIGHT = OffscreenPage::HEIGHT;

// The same calls on the screen and in offscreen pictures: one that is drawn in every frame, one that stops, one of
// twice the density. The last one has a static layer that only moves.
class Pictures : public DrawingPage {
public:
    // The callbacks hold this page and its sprites. This body runs before the members are
    // destroyed, so no picture is left that could call back into them.
    ~Pictures() override { Offscreen::DisposeAll(); }

private:
    void HostCreate() override {
        DrawingPage::HostCreate();
        const auto layout = [] { return Offscreen::Layout{WIDTH, HEIGHT}; };
        const auto scene = [this](Graphics& g, Offscreen&) {
            Scene(g, frame_);
            return true;
        };
        moving_ = Offscreen::CreateOffscreen(scene, {}, layout);
        dense_ = Offscreen::CreateOffscreen(scene, {}, layout, 0, 2);
        frozen_ = Offscreen::CreateOffscreen(
            [this](Graphics& g, Offscreen&) {
                // Returning false leaves the picture as it is, so from frame 9 on it still shows
                // frame 8.
                if (frame_ > 8) return false;
                Scene(g, frame_);
                return true;
            },
            {}, layout);
        map_ = Offscreen::CreateOffscreen(
            [this](Graphics& g, Offscreen& offscreen) {
                offscreen.Clear(Graphics::NAVY);
                // The layer goes 4 to the left in each frame. Its windows are 40 apart, so after
                // 10 frames the pattern looks the same again.
                offscreen.SetStaticsTransform(static_cast<float>(-4 * frame_), -20, -1000, 1, 1);
                sprites_.package.seb[SampleSprites::SLIME]->Draw(g, WIDTH / 2, HEIGHT / 2, frame_);
                return true;
            },
            [this](Graphics& g, Offscreen&) {
                // Ten columns by six rows: i = 23 gives column 3 and row 2, so 120, 80. The last
                // column ends at 392, which is 168 more than the picture's width, enough for 42
                // frames of movement.
                for (int i = 0; i < 60; i++) {
                    sprites_.package.seb[SampleSprites::WINDOW]->DrawRectLayer(
                        g, static_cast<float>(i % 10 * 40), static_cast<float>(i / 10 * 40), 32, 32, 0, 0);
                }
                return true;
            },
            layout);
    }
    void HostUpdate() override { frame_++; }

    void Draw(Graphics& g) override {
        Title(g, 0, "On the screen");
        g.PushOrigin(OffscreenPage::X[0], OffscreenPage::Y[0], false);
        // Cuts the scene at the size that a picture has by itself; without it, slimes near the
        // right edge would stick out here and nowhere else. The clip is popped before the origin,
        // in reverse order.
        g.PushClip(0, 0, WIDTH, HEIGHT);
        Scene(g, frame_);
        g.PopClip();
        g.PopOrigin();
        Show(g, 1, "In an offscreen picture", *moving_);
        Show(g, 2, "Drawn until frame 8", *frozen_);
        Show(g, 3, "With twice the density", *dense_);
        Show(g, 4, "A static layer that moves", *map_);
    }

    static void Title(Graphics& g, int place, const char* text) {
        g.DrawString(text, OffscreenPage::X[place], OffscreenPage::Y[place] - 22, 17, Graphics::SILVER);
    }
    static void Show(Graphics& g, int place, const char* title, Offscreen& offscreen) {
        Title(g, place, title);
        g.DrawImage(offscreen.Image(), OffscreenPage::X[place], OffscreenPage::Y[place], 0, 0, WIDTH, HEIGHT);
    }

    // What moves here depends on the frame number alone, so calls with the same frame give the
    // same scene on each target.
    void Scene(Graphics& g, int frame) {
        Seb& slime = *sprites_.package.seb[SampleSprites::SLIME];
        Seb& window = *sprites_.package.seb[SampleSprites::WINDOW];
        g.FillRect(0, 0, WIDTH, HEIGHT, Graphics::GetColorOfRGB(70, 110, 80));
        for (int i = 0; i < 5; i++) {
            const auto row = static_cast<float>(i);
            g.FillRect(0, 50 + row * 34, WIDTH, 3, Graphics::GetColorOfRGB(90, 130, 90));
            window.DrawRectLayer(g, 20 + row * 36, 20 + row * 24, 30, 40 - row * 4, 0, 0);
            for (int j = 0; j < 6; j++) {
                // Row i moves by i + 1 units a frame and wraps after 200, so x stays from 20 to
                // just under 220. With i = 2, j = 3 and frame = 20 the sum is 214, which wraps to
                // 14 and gives 34.
                const float x = 20 + std::fmod(row * 17 + static_cast<float>(j * 40 + frame * (i + 1)), 200.0F);
                // The remainder keeps to the slime's eight frames, and each second slime is
                // mirrored.
                slime.Draw(g, x, 50 + row * 34, Seb::GetFlipFrame((frame + i + j) % 8, j % 2 == 1));
            }
            g.FillRect(row * 40, 30 + row * 20, 60, 30, Graphics::GetColorOfRGB(255, 255, 255, 60));
        }
        g.SetRenderMode(Graphics::OP_ADD, 100, 155);
        g.FillRect(0, 150, WIDTH, 12, Graphics::GetColorOfRGB(255, 255, 0));
        g.SetRenderMode(Graphics::OP_ADD, 100, 200);
        g.FillRect(0, 166, WIDTH, 12, Graphics::GetColorOfRGB(0, 100, 255));
        // Back to the default mode, or the line below and whatever is drawn later would be added
        // to the picture too.
        g.SetRenderMode();
        g.DrawLine(0, 3, WIDTH, HEIGHT, 3, Graphics::YELLOW);
    }

    SampleSprites sprites_;
    int frame_ = 0;
    Ref<Offscreen> moving_, frozen_, dense_, map_;
};

}  // namespace

const Page OffscreenPage::PAGE = {"offscreen", 20, [] { return MakeOwn<Pictures>(); }};

namespace {

// Statics of one file are initialised from top to bottom, so PAGE has to stay above this line.
const Register REGISTER(OffscreenPage::PAGE);

}  // namespace
}  // namespace sorel::gallery

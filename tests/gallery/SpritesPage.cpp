/*
 * Draws the sprites of a package made in code: every frame of the slime in three ways, the window
 * in several sizes, its middle piece in five wrap modes, and sprites that are anchored, turned or
 * scaled. Titles are written at a scale of 100 and sprites at 200, so Draw switches between the
 * two for each group, and sprite coordinates are half of what they are in the window. The package
 * is kept in the page between frames.
 */
#include "gallery/DrawingPage.h"
#include "gallery/SampleSprites.h"
#include "graphics/Matrix.h"
#include "graphics/sprite/Seb.h"

namespace sorel::gallery {
namespace {

class SpritesPage : public DrawingPage {
    void Draw(Graphics& g) override {
        // Made by the first Draw and kept, since slime and window below are references into it.
        if (!sprites_) sprites_ = MakeOwn<SampleSprites>();
        Seb& slime = *sprites_->package.seb[SampleSprites::SLIME];
        Seb& window = *sprites_->package.seb[SampleSprites::WINDOW];

        g.FillRect(0, 0, 480, 330, Graphics::GetColorOfRGB(70, 90, 80));
        Title(g, 8, "Every frame: plain, mirrored, added to the picture");
        g.Scale(200);
        for (int frame = 0; frame < slime.GetMaxFrame(); frame++) {
            // At twice the size the frames stand 58 apart; the eighth starts at 16 + 7 * 29 = 219,
            // which is 438 in the window.
            const float x = 16 + static_cast<float>(frame) * 29;
            slime.Draw(g, x, 58, frame);
            slime.Draw(g, x, 108, Seb::GetFlipFrame(frame, true));
            g.PushRenderMode(Graphics::OP_ADD, 255, 255);
            slime.Draw(g, x, 158, frame);
            g.PopRenderMode();
        }
        g.Scale(100);

        Title(g, 340, "A window of nine pieces in three sizes");
        g.Scale(200);
        window.DrawRectLayer(g, 8, 184, 16, 16, 0, 0);
        window.DrawRectLayer(g, 36, 184, 60, 36, 0, 0);
        window.DrawRectLayer(g, 108, 184, 120, 61, 0, 0);
        g.Scale(100);

        Title(g, 510, "The middle piece: tiled, cut and stretched, stretched, 250 percent, clamped");
        const Seb::WrapModes modes[] = {Seb::Repeat, Seb::Magnify, Seb::Scale, Seb::Ratio, Seb::Clamp};
        g.Scale(200);
        for (int i = 0; i < 5; i++) {
            // Ratio takes its size as a percentage, the other modes as a length. A length of 36 in
            // steps of 46 leaves a gap of 10.
            const float size = modes[i] == Seb::Ratio ? 250 : 36;
            window.DrawRectLayer(g, static_cast<float>(i) * 46, 264, size, size, 0, 4, modes[i], modes[i]);
        }
        g.Scale(100);

        Title(g, 620, "Anchored to a cross: centre, bottom right; turned and scaled about their origins");
        g.Scale(200);
        // One horizontal and one vertical flag are joined into an anchor. The cross is drawn
        // through the very point that the slime is anchored to, so a wrong offset can be seen at
        // once.
        for (const auto& [x, anchor] : {std::pair(30, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE),
                                        std::pair(80, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM)}) {
            const auto place = static_cast<float>(x);
            slime.DrawAnchor(g, place, 360, 4, anchor);
            g.DrawLine(place - 20, 360, place + 20, 360, 1, Graphics::WHITE);
            g.DrawLine(place, 340, place, 380, 1, Graphics::WHITE);
        }
        g.PushMatrix(Matrix::Rotate(30, 0, 0));
        slime.Draw(g, 130, 380, 4);
        g.PopMatrix();
        g.PushMatrix(Matrix::Scale(1.5F, 1.5F, 0, 0));
        window.DrawRectLayer(g, 170, 340, 40, 30, 0, 0);
        g.PopMatrix();
        g.Scale(100);
    }

    static void Title(Graphics& g, float y, const char* text) { g.DrawString(text, 12, y, 17, Graphics::SILVER); }

    Own<SampleSprites> sprites_;
};

const Register PAGE({"sprites", 2, [] { return MakeOwn<SpritesPage>(); }});

}  // namespace
}  // namespace sorel::gallery

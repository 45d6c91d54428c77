/*
 * Compares eight render modes, one per row, under three blend settings, one per column. Each cell
 * first gets its three stripes in plain drawing, then an opaque and a half-transparent patch with
 * both modes pushed, so the patches show how a mode treats dark, middle and light ground.
 */
#include "gallery/DrawingPage.h"

namespace sorel::gallery {
namespace {

// A patch in each mode over a black, a grey and a white stripe.
class RenderModesPage : public DrawingPage {
    struct Mode {
        const char* name;
        int op, src, dst;
    };

    void Draw(Graphics& g) override {
        static constexpr Mode MODES[] = {
            {"REPL 255", Graphics::OP_REPL, 255, 0},     {"REPL 128", Graphics::OP_REPL, 128, 0},
            {"ADD 128 128", Graphics::OP_ADD, 128, 128}, {"ADD 100 200", Graphics::OP_ADD, 100, 200},
            {"ADD 255 255", Graphics::OP_ADD, 255, 255}, {"SUB 100 155", Graphics::OP_SUB, 100, 155},
            {"SUB 100 200", Graphics::OP_SUB, 100, 200}, {"SUB 255 255", Graphics::OP_SUB, 255, 255},
        };
        // The order matters: the index of a name is also the value passed to PushBlendMode.
        static constexpr const char* BLENDS[] = {"no blending", "BLEND_COLOR", "BLEND_LIGHT"};
        for (int blend = 0; blend < 3; blend++) {
            g.DrawString(BLENDS[blend], 120 + static_cast<float>(blend) * 120, 20, 17, Graphics::SILVER);
        }
        float y = 50;
        for (const Mode& mode : MODES) {
            g.DrawString(mode.name, 12, y + 20, 17, Graphics::SILVER);
            for (int blend = 0; blend < 3; blend++) {
                const float x = 120 + static_cast<float>(blend) * 120;
                g.FillRect(x, y, 36, 80, Graphics::BLACK);
                g.FillRect(x + 36, y, 36, 80, Graphics::GRAY);
                g.FillRect(x + 72, y, 36, 80, Graphics::WHITE);
                // Pushed only after the stripes, which would otherwise be changed as well. Both
                // are popped again in reverse order, so the next cell and the row names start from
                // the plain state.
                g.PushBlendMode(blend, 64, 128, 255, 160);
                g.PushRenderMode(mode.op, mode.src, mode.dst);
                g.FillRect(x, y + 12, 108, 26, Graphics::GetColorOfRGB(255, 160, 64));
                g.FillRect(x, y + 42, 108, 26, Graphics::GetColorOfRGB(255, 160, 64, 128));
                g.PopRenderMode();
                g.PopBlendMode();
            }
            // Cells are 80 high, so 18 stay free between rows; the eighth row starts at 736 and
            // ends at 816.
            y += 98;
        }
    }
};

const Register PAGE({"render-modes", 2, [] { return MakeOwn<RenderModesPage>(); }});

}  // namespace
}  // namespace sorel::gallery

/*
 * Draws the inn's start screen, an animated harbour with the house between two palms, and offers
 * two buttons: one for the list of guests and one for the music. Update counts frames and chooses
 * what the balloon says, and Draw derives the movement from that frame count alone. The scene is
 * painted from back to front, so the order of the calls decides what covers what. The number of
 * guests ties the parts together: it changes the balloon, the lit windows and the mark on the
 * first button.
 */
#include "gallery/inn/HarbourForm.h"

#include <cmath>
#include <tuple>

#include "core/Argb.h"
#include "gallery/inn/GuestsForm.h"
#include "graphics/Varnulib.h"
#include "graphics/sprite/Seb.h"
#include "text/language/Language.h"

namespace sorel::gallery {
namespace {

constexpr int SHORE = 250;

// Adds full opacity to a colour of six digits: 0x8FD8EC becomes 0xFF8FD8EC. Without it the alpha
// would be 0.
int Rgb(int rgb) { return rgb | Argb(0xFF000000); }

}  // namespace

bool HarbourForm::Init() {
    inn_.Play(Inn::BELL);
    return true;
}

bool HarbourForm::Update() {
    frame_++;
    // Set in each frame, so the text is right again as soon as the form returns from the list. The
    // count takes the place of <0>.
    balloon_.SetText(inn_.CountGuests() == 0 ? Language::LT("お客さんが待っていますよ！")
                                             : Language::LT("今夜のお客さんは<0>組です。", inn_.CountGuests()));
    return true;
}

void HarbourForm::Draw(Graphics& g) {
    DrawSea(g);
    DrawPalm(g, 40, 292, 10);
    DrawHouse(g, 128, 290);
    DrawPalm(g, 212, 300, -8);
    Varnulib::Varnukun().Draw(g, 76, 330, frame_ % 40);
    balloon_.Draw(g, 76, 280);

    Inn::DrawWindow(g, 12, 346, 216, 74, "海風亭");
    inn_.DrawButton(g, 1, 24, 384, 94, "お客さん", [this] { Push(MakeRef<GuestsForm>(inn_)); });
    inn_.DrawButton(g, 2, 122, 384, 94, inn_.HasMusic() ? "音楽を止める" : "音楽を流す",
                    [this] { inn_.SetMusic(!inn_.HasMusic()); });
    if (inn_.CountGuests() == 0) Varnulib::DrawNewText(g, 35, 374, frame_ % 16, 0.75F);
}

void HarbourForm::DrawSea(Graphics& g) const {
    g.FillRect(0, 0, Inn::WIDTH, SHORE, Rgb(0x8FD8EC));
    g.FillRect(0, 90, Inn::WIDTH, 60, Rgb(0xA9E3EE));
    g.FillRect(0, 130, Inn::WIDTH, 30, Rgb(0xC9EEEF));
    g.FillArc(172, 26, 40, 40, 0, 360, Inn::SUN);
    for (int i = 0; i < 3; i++) {
        // The clouds move 0.2, 0.3 and 0.4 a frame and start 110 apart. Each wraps from 250 to
        // -50, where a cloud of 46 ends at -4 and so is still out of sight.
        const float x = std::fmod(static_cast<float>(frame_ * (i + 2)) / 10 + static_cast<float>(i) * 110, 300) - 50;
        const float y = 36 + static_cast<float>(i) * 30;
        g.FillRoundRect(x, y, 46, 12, 6, Inn::CREAM);
        g.FillRoundRect(x + 10, y - 7, 22, 16, 8, Inn::CREAM);
    }
    g.FillRect(0, 160, Inn::WIDTH, SHORE - 160, Rgb(0x1F97A6));
    for (int i = 0; i < 24; i++) {
        // Six rows of four waves. Rows come closer to the viewer as they go down, so their waves
        // get longer, and the row in the sine keeps them from swaying in step.
        const auto row = static_cast<float>(i / 4);
        const float drift = 5 * std::sin(static_cast<float>(frame_) / 15 + row);
        // Odd rows are shifted by half a gap: wave 5 is the second in row 1 and stands at 64 + 32
        // = 96 before the drift.
        const float x = static_cast<float>(i % 4 * 64 + i / 4 % 2 * 32) + drift;
        g.FillRoundRect(x, 168 + row * 13, 14 + row * 2, 2, 1, Rgb(0x9BE6DC));
    }
    g.FillArc(-60, SHORE - 28, 360, 120, 0, 360, Rgb(0x9BE6DC));
    // The sand is the same ellipse as the foam but 6 lower, which leaves a pale rim along the
    // water.
    g.FillArc(-60, SHORE - 22, 360, 120, 0, 360, Rgb(0xF3E4BC));
    // The ellipse is widest at SHORE + 38. The rectangle takes over just below that, where the
    // ellipse would draw in again.
    g.FillRect(0, SHORE + 40, Inn::WIDTH, Inn::HEIGHT - SHORE - 40, Rgb(0xF3E4BC));
}

// From the middle of its lower edge.
void HarbourForm::DrawHouse(Graphics& g, float x, float y) const {
    // Walls and roof are each painted twice, dark and then slightly smaller in their colour, which
    // leaves an outline. The roof comes after the walls because it hangs over them.
    g.FillRect(x - 46, y - 58, 92, 58, Rgb(0x7A4524));
    g.FillRect(x - 44, y - 56, 88, 54, Rgb(0xE3BA62));
    g.FillTriangle(x - 58, y - 56, x, y - 100, x + 58, y - 56, Rgb(0x7A4524));
    g.FillTriangle(x - 52, y - 58, x, y - 97, x + 52, y - 58, Rgb(0xE2503F));
    g.FillRect(x - 8, y - 28, 16, 26, Rgb(0x7A4524));
    for (int i = 0; i < 4; i++) {
        // The extra 4 for the last two windows makes room for the door: they start at -38, -18, 6
        // and 26 from the middle, so both halves mirror each other.
        const float left = x - 38 + static_cast<float>(i) * 20 + (i > 1 ? 4.0F : 0.0F);
        g.FillRect(left, y - 48, 12, 12, Rgb(0x2C150A));
        // One window is lit for each guest counted, from the left. There are four, so further
        // guests change nothing here.
        g.FillRect(left + 1, y - 47, 10, 10, i < inn_.CountGuests() ? static_cast<int>(Inn::SUN) : Rgb(0x14697A));
    }
}

void HarbourForm::DrawPalm(Graphics& g, float x, float y, float lean) {
    const float top = y - 56;
    // From here x is the crown, and the foot is x - lean. The first palm stands at 40 with its
    // crown at 50; a negative lean bends it to the left.
    x += lean;
    g.FillTriangle(x - lean - 4, y, x - lean + 4, y, x, top, Rgb(0x7A4524));
    // Each leaf rises and droops. Those behind are darker.
    for (const auto& [reach, rise, color] : {std::tuple(-30.0F, 2.0F, 0x2F7A3A),
                                             {30.0F, 2.0F, 0x2F7A3A},
                                             {-22.0F, 14.0F, 0x6DB84A},
                                             {22.0F, 14.0F, 0x6DB84A},
                                             {-34.0F, 8.0F, 0x4E9A42},
                                             {34.0F, 8.0F, 0x4E9A42}}) {
        // A leaf is two triangles that meet in an upright edge 8 high at its middle. For a reach
        // of 34 and a rise of 8 that edge is 17 out and 8 above the top, and the tip hangs 10
        // below the top.
        const float middle = x + reach / 2;
        const float high = top - rise;
        g.FillTriangle(x, top + 3, middle, high - 4, middle, high + 4, Rgb(color));
        g.FillTriangle(middle, high - 4, middle, high + 4, x + reach, top + 14 - rise / 2, Rgb(color));
    }
    g.FillArc(x - 4, top, 7, 7, 0, 360, Rgb(0x7A4524));
}

}  // namespace sorel::gallery

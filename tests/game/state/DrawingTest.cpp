/*
 * Draws with the game's own helpers on a plain test form and checks single pixels of the screen
 * that results. The picture tests go through Drawn, which wraps a drawing function in a form,
 * makes it the current form, steps the game and takes the picture. The last test needs no game,
 * since it only checks values that Lib returns.
 */
#include <gtest/gtest.h>

#include "Pixels.h"
#include "game/RunningGame.h"
#include "game/ids/ResCom.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {
namespace {

constexpr uint32_t PAPER = 0xFFFF00FF;

// The screen after a drawing on plain paper, a pixel for each unit.
Picture Drawn(RunningGame& game, std::function<void(Graphics&)> draw) {
    // A local class can't use the function's parameters, so the drawing comes in through a member,
    // which must be set before the form is shown.
    struct Sheet : FormBase {
        Sheet() : FormBase(FORMID_DEBUG) {}
        void Draw(Graphics& g) override {
            g.Scale(100);
            g.ClearRenderRect();
            g.FillRect(0, 0, 400, 400, Argb(PAPER));
            draw(g);
        }
        std::function<void(Graphics&)> draw;
    };
    const Ref<Sheet> sheet = MakeRef<Sheet>();
    sheet->draw = std::move(draw);
    FormManager::GetInstance().ChangeCurrentForm(sheet);
    game.Step(3);
    return Picture::OfScreen();
}

// The 4 is the height of a colour band. In 10 rows the bands start at 0, 4 and 8, with 0, 40 and
// 80 percent of 0x6400C8, so y 17 has 0x280050 and the last band is cut to two rows.
TEST(Drawing, GradientsStayInTheirRectangleAndALowOneHasItsFirstColour) {
    RunningGame game;
    const Picture picture = Drawn(game, [](Graphics& g) {
        SubForm::FillRect(g, 10, 10, 5, 10, Rgb(0x000000), Rgb(0x6400C8), 4);
        Lib::FillGradationRectV(g, 20, 10, 5, 10, 0x000000, 0x6400C8, 4, 100, true);
        Lib::FillGradationRectV(g, 30, 10, 5, 3, 0x336699, 0xFFFFFF, 4);
    });
    EXPECT_TRUE(picture.Shows(12, 17, 0xFF280050));
    EXPECT_TRUE(picture.Shows(12, 19, 0xFF5000A0));
    EXPECT_TRUE(picture.Shows(12, 20, PAPER));
    EXPECT_TRUE(picture.Shows(22, 19, 0xFF000000));
    EXPECT_TRUE(picture.Shows(22, 10, 0xFF280050));
    EXPECT_TRUE(picture.Shows(32, 11, 0xFF336699));
}

// Column 16 turns from dark at y 14 to lit at y 15, while column 18 is still dark there, so the
// partly filled bar is lit in its lower part.
TEST(Drawing, AMeterFillsItsBarsFromTheBottom) {
    RunningGame game;
    constexpr uint32_t LIT = 0xFF40FF80, DARK = 0xFF202020;
    const Picture picture = Drawn(game, [](Graphics& g) { AppData::DrawMeter(g, 10, 10, 23, 50, 5, false, 0); });
    EXPECT_TRUE(picture.Shows(14, 12, LIT));
    EXPECT_TRUE(picture.Shows(16, 14, DARK));
    EXPECT_TRUE(picture.Shows(16, 15, LIT));
    EXPECT_TRUE(picture.Shows(18, 15, DARK));
}

// With the red set, the width counts the missing minus: anchored right, the digit of -5 starts one
// cell further left than that of 5, while anchored left both start at the same place.
TEST(Drawing, ANumberKeepsRoomForItsMinusButOnlyASetThatHasOneDrawsIt) {
    RunningGame game;
    AppData& apdat = game.State();
    const auto leftEdge = [&](int seb, int value, int anchor) {
        const Picture picture =
            Drawn(game, [&](Graphics& g) { apdat.DrawNumImage(g, seb, value, 100, 20, 0, anchor); });
        return picture.Bounds({0, 0, 200, 50}).x;
    };
    const int cell = apdat.resCom_->seb[RESCOM_SEB_NUM_RED]->GetSprite(0, 0).W();
    constexpr int RIGHT = Graphics::ANCHOR_RIGHT;
    EXPECT_EQ(leftEdge(RESCOM_SEB_NUM_RED, -5, 0), leftEdge(RESCOM_SEB_NUM_RED, 5, 0));
    EXPECT_EQ(leftEdge(RESCOM_SEB_NUM_RED, -5, RIGHT), leftEdge(RESCOM_SEB_NUM_RED, 5, RIGHT) - cell);
    EXPECT_LT(leftEdge(RESCOM_SEB_NUM_MINI, -5, RIGHT), leftEdge(RESCOM_SEB_NUM_MINI, 5, RIGHT));
}

TEST(Drawing, TagsAreErasedAndAreasAreClipped) {
    EXPECT_EQ(Lib::GetEraseTagStr("a<co=FF0000><0></co>c>d", "b"), "abcd");
    // The second area spans 6 to 16 across and -3 to 2 down, which leaves 4 by 2. One that only
    // touches the edge at 10 gives no area at all.
    EXPECT_EQ(Lib::ClipArea(0, 0, 10, 10, 6, -3, 10, 5), Rect(6, 0, 4, 2));
    EXPECT_EQ(Lib::ClipArea(0, 0, 10, 10, 10, 0, 5, 5), std::nullopt);
}

}  // namespace
}  // namespace sorel::game

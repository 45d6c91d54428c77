/*
 * Tests how the view turns fingers and mouse into keys and touch values. A form registers
 * rectangles while it draws, the view widens them and looks up which one a touch hits, and the
 * form then gets a key pulse or a new value. The Probe form keeps both in maps for the tests to
 * read. Steps have to pass after each change, because areas come from drawing and input is taken
 * up by the running game.
 */
#include "game/screens/shell/GameView.h"

#include <gtest/gtest.h>

#include <map>

#include "game/RunningGame.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/MyFormBase.h"
#include "game/screens/shell/TouchEffectManager.h"
#include "game/subscreens/SubForm.h"
#include "host/input/Input.h"

namespace sorel::game {
namespace {

constexpr int CURSOR = GameView::VALUE_SELECT, FIRST_ROW = GameView::VALUE_SCROLL;

// Registers what a test asks for, and keeps what the view makes of touches.
struct Probe : MyFormBase {
    Probe() : MyFormBase(FORMID_DEBUG) {}

    bool Update() override {
        // Pulses are added up on every update, so a test sees afterwards how often a key came, and
        // not just whether it did.
        for (const int key : {Canvas::KEY_SELECT, Canvas::KEY_LEFT}) pulses[key] += canvas_->CheckKeyPulse(key);
        return true;
    }
    void Draw(Graphics& g) override { areas(g); }
    bool CheckMainWindow() override { return true; }
    // A type that was never set reads as 0, since the map makes the entry.
    int GetTouchValue(int type, int) override { return values[type]; }
    void SetTouchValue(int type, int value) override { values[type] = value; }
    bool OnTouchEvent(TouchEvent&) override { return passesTouches; }

    std::function<void(Graphics&)> areas;
    std::map<int, int> values, pulses;
    bool passesTouches = true;
};

struct GameViewTest : testing::Test {
    // The areas must be in place before the form becomes the current one. The five steps then let
    // it draw, which registers them.
    void Show(std::function<void(Graphics&)> areas) {
        form->areas = std::move(areas);
        FormManager::GetInstance().ChangeCurrentForm(form);
        game.Step(5);
    }

    // 20 rows, of which five are seen from y 60 to 160, and a bar at their right.
    void ShowList(int flag) {
        // This runs anew at each draw and reads the first row then, so the same five places stand
        // for other rows after scrolling. With a first row of 4 the topmost area means row 4.
        Show([this, flag](Graphics& g) {
            for (int i = 0; i < 5; i++) {
                GameView::AddTouch(g, GameView::ID_SLIST, 20, 60 + 20 * i, 150, 20,
                                   MyFormBase::Tv(CURSOR, form->values[FIRST_ROW] + i), TouchOption::Create(flag));
            }
            // The bar gets the number of rows, the number seen, and the value that moves along
            // when it is dragged.
            GameView::AddTouch(g, GameView::ID_VSCROLLBAR, 200, 60, 4, 100, FIRST_ROW,
                               TouchOption::Create({20, 5, CURSOR}));
        });
    }

    void PutFinger(int x, int y) {
        const float scale = view.GetScaleRatio() / 100;
        host::Input& input = host::Input::GetInstance();
        // The first call puts the finger down and later ones move it. Nothing here lifts it, so a
        // test that needs this calls TouchUp itself.
        std::exchange(isDown, true) ? input.TouchMove(0, x * scale, y * scale)
                                    : input.TouchDown(0, x * scale, y * scale);
        game.Step(3);
    }

    std::array<int, 4> AreaOf(int id, int value) { return GameView::GetRect(*view.GetComponent(id, value)).Numbers(); }

    // Declared before the view and the form, because members are made in this order and both need
    // a running game.
    RunningGame game;
    GameView& view = GameView::GetInstance();
    Ref<Probe> form = MakeRef<Probe>();
    bool isDown = false;
};

TEST_F(GameViewTest, NeighboursShareTheirMarginsAndEndAtTheEdges) {
    Show([](Graphics& g) {
        for (const int row : {0, 1}) GameView::AddTouch(g, GameView::ID_LIST, 50, 20 + 20 * row, 100, 20, row);
        for (const int column : {0, 1})
            GameView::AddTouch(g, GameView::ID_DLGSEL, 50 + 10 * column, 100, 10, 4, column);
        // Halves what is registered from here on: 40, 400, 20, 10 becomes 20, 200, 10, 5. The
        // areas above keep their size.
        g.Scale(g.GetScale() / 2);
        GameView::AddTouch(g, GameView::ID_OVER, 40, 400, 20, 10);
    });
    // The numbers are x, y, width and height. The row from y 20 to 40 gains 10 above, and would
    // gain 10 below but for its neighbour, so they part at 40. Sideways both reach the edges of
    // the view, 0 and 240.
    EXPECT_EQ(AreaOf(GameView::ID_LIST, 0), (std::array{0, 10, 240, 30}));
    EXPECT_EQ(AreaOf(GameView::ID_LIST, 1), (std::array{0, 40, 240, 30}));
    // In one row they part sideways, although they overlap less in height.
    EXPECT_EQ(AreaOf(GameView::ID_DLGSEL, 0), (std::array{34, 92, 26, 20}));
    // From x 60 to 70 it gains 16 at the right, which gives 86, and nothing at the left, where its
    // neighbour ends. In height 100 to 104 gains 8 on both sides.
    EXPECT_EQ(AreaOf(GameView::ID_DLGSEL, 1), (std::array{60, 92, 26, 20}));
    EXPECT_EQ(AreaOf(GameView::ID_OVER, 0), (std::array{20, 200, 10, 5}));
    // Once a mouse has moved, the margin of these buttons shrinks to 2: 50 to 60 becomes 48 to 60,
    // still cut at the neighbour, and 100 to 104 becomes 98 to 106.
    host::Input::GetInstance().MouseMove(1, 1);
    game.Step(2);
    EXPECT_EQ(AreaOf(GameView::ID_DLGSEL, 0), (std::array{48, 98, 12, 8})) << "A mouse points to the very place.";
}

TEST_F(GameViewTest, AnAreaIsAKeyOrATouchValue) {
    Show([](Graphics& g) {
        GameView::AddTouch(g, GameView::ID_KEYCLICK, 0, 0, 240, 50);
        GameView::AddTouch(g, GameView::ID_KEYCLICK, 0, 50, 240, 50, MyFormBase::Tv(CURSOR, -1),
                           TouchOption::Create()->ExtendValues(MyFormBase::Tv(FIRST_ROW, 7)));
    });
    game.Tap(100, 75);
    // An area with a value sets it, along with the values it was extended by, and sends no key.
    // The area without one, tapped next, sends Select.
    EXPECT_EQ(form->values[CURSOR], -1);
    EXPECT_EQ(form->values[FIRST_ROW], 7);
    EXPECT_EQ(form->pulses[Canvas::KEY_SELECT], 0);
    game.Tap(100, 25);
    EXPECT_EQ(form->pulses[Canvas::KEY_SELECT], 1);

    // The form is asked first: if it returns false, the view makes no key of the tap.
    form->passesTouches = false;
    game.Tap(100, 25);
    EXPECT_EQ(form->pulses[Canvas::KEY_SELECT], 1);
}

TEST_F(GameViewTest, AnArrowHoldsItsKeyAndLeavesAnEcho) {
    Show([this](Graphics& g) { form->AddTouchLR(g, 60, 100, 120); });
    const std::list<TouchEffect>& echoes = TouchEffectManager::GetInstance().effects;
    PutFinger(50, 108);
    EXPECT_TRUE(Canvas::GetInstance().CheckKeyState(Canvas::KEY_LEFT));
    ASSERT_EQ(echoes.size(), 1U);
    EXPECT_LT(echoes.front().vx_, 0);
    // The finger is still down but has left the arrow, which is enough to let go of the key.
    PutFinger(120, 200);
    EXPECT_FALSE(Canvas::GetInstance().CheckKeyState(Canvas::KEY_LEFT));
    game.Step(4);
    EXPECT_TRUE(echoes.empty());
}

TEST_F(GameViewTest, AFormBelowTheTopOneRegistersNothing) {
    ShowList(0);
    EXPECT_TRUE(view.GetComponentId(GameView::ID_SLIST));
    // The list's form itself is unchanged. Its areas must go merely because another window lies on
    // top, or touches would reach through it.
    form->Push("はい");
    game.Step(10);
    EXPECT_FALSE(view.GetComponentId(GameView::ID_SLIST));
}

TEST_F(GameViewTest, AMarkerRowTakesTwoTaps) {
    ShowList(TouchOption::FLAG_MARKER);
    // Row 1, as (92 - 60) / 20 is 1, and the next tap hits row 2. A tap on another row moves the
    // mark without a key, and only a second one on the marked row selects.
    game.Tap(100, 92);
    game.Tap(100, 112);
    EXPECT_EQ(form->values[CURSOR], 2);
    EXPECT_EQ(form->pulses[Canvas::KEY_SELECT], 0);
    game.SavePicture("marker");
    game.Tap(100, 112);
    EXPECT_EQ(form->pulses[Canvas::KEY_SELECT], 1);

    const auto isMarked = [] { return GameView::CheckMarker(GameView::ID_SLIST, MyFormBase::Tv(CURSOR, 2)); };
    game.Tap(100, 112);
    EXPECT_TRUE(isMarked());
    // Below the list, which ends at y 160. A tap elsewhere takes the mark away, as does an arrow
    // key further down.
    game.Tap(100, 250);
    EXPECT_FALSE(isMarked());
    game.Tap(100, 112);
    game.Press(Keys::Up);
    EXPECT_FALSE(isMarked());
}

TEST_F(GameViewTest, TheBarDragsTheListAndItsCursorUpToTheEnds) {
    ShowList(0);
    form->values[CURSOR] = 2;
    PutFinger(203, 75);
    // 21 / (76 / 15) is a little over 4, so the list moves by 4 rows and the cursor goes from 2 to
    // 6 with it.
    PutFinger(203, 75 + 21);  // a row is 76 / 15 of the track
    EXPECT_EQ(form->values[FIRST_ROW], 4);
    EXPECT_EQ(form->values[CURSOR], 6);
    // The finger is beside and below the bar by now, but goes on dragging it. The first row stops
    // at 20 - 5 = 15, and the cursor keeps its distance of 2.
    PutFinger(230, 280);
    EXPECT_EQ(form->values[FIRST_ROW], 15);
    EXPECT_EQ(form->values[CURSOR], 17);
}

TEST_F(GameViewTest, ADragOverTheListChoosesNothing) {
    ShowList(0);
    PutFinger(100, 152);
    PutFinger(100, 92);
    host::Input::GetInstance().TouchUp(0);
    game.Step(3);
    // The cursor follows the finger from row 4 to row 1, but lifting it sends no key. The tap
    // afterwards finds row 1 already under the cursor and selects at once.
    EXPECT_EQ(form->values[CURSOR], 1);
    EXPECT_EQ(form->pulses[Canvas::KEY_SELECT], 0);
    game.Tap(100, 92);
    EXPECT_EQ(form->pulses[Canvas::KEY_SELECT], 1);
}

TEST_F(GameViewTest, AFingerThatSlidesOffTheLastRowScrollsOn) {
    ShowList(0);
    PutFinger(100, 152);
    PutFinger(100, 200);
    // The finger rests below the list, and the rows go on by themselves up to the last, 19, with
    // 15 to 19 in sight.
    game.Step(30);
    EXPECT_EQ(form->values[CURSOR], 19);
    EXPECT_EQ(form->values[FIRST_ROW], 15);
}

TEST_F(GameViewTest, MoneyIsWrittenInTheChosenCurrency) {
    struct Case {
        int dollars;
        const char* unit;
        long long value;
        const char* text;
    };
    Show([](Graphics&) {});
    for (const Case& c : {Case{0, "G", 1234567, "1,234,567G"}, Case{0, "G", -100, "-100G"},
                          Case{0, "円", -1000, "¥-1,000"}, Case{0, "万円", 15, "¥150k"}, Case{1, "万円", 15, "$1.5k"},
                          Case{1, "万", -5, "$-0.5k"}, Case{1, "円", 12345, "$123"}, Case{1, "G", 12345, "123G"}}) {
        // Calls the base class by name, since Probe's own override would merely put the value into
        // its map, where YEN doesn't look.
        form->MyFormBase::SetTouchValue(GameView::VALUE_CURRENCY, c.dollars);
        // In dollars an amount is divided by 100: 15 of 万円 are 150,000, hence 1,500 or $1.5k, and
        // 12,345 gives 123 without its fraction.
        EXPECT_EQ(MyFormBase::YEN(c.unit, c.value), c.text);
    }
}

}  // namespace
}  // namespace sorel::game

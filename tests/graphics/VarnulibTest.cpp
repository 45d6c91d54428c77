/*
 * Checks the drawing helpers for the built-in sprite sets, then the real package. The fixture
 * replaces each set with one whose frames are single pixels, so the place of a drawn pixel gives
 * away the set and frame that a helper chose. Drawn paints into a fresh picture and lists those
 * places, while a virtual clock makes the animation repeatable. The last test works without the
 * fixture and loads the package itself.
 */
#include "graphics/Varnulib.h"

#include <gtest/gtest.h>

#include "app/canvas/Canvas.h"
#include "base/java/JThread.h"
#include "graphics/Painting.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "graphics/sprite/SebWriter.h"
#include "host/threads/Clock.h"
#include "storage/JarInflater.h"
#include "storage/ResourceManager.h"

namespace sorel {
namespace {

constexpr int FRAMES = 40;

// Each frame of each set is a single pixel, whose column tells the frame and whose row the set.
class BuiltInSets : public testing::Test {
protected:
    BuiltInSets() {
        // Sleeping then moves the clock on by exact amounts, which the spinner's expected angles
        // depend on.
        host::Clock::UseVirtual();
        Varnulib::resource = MakeRef<ResourceManager>();
        for (int set = 0; set <= Varnulib::REVIEW; set++) {
            SebWriter file;
            file.Head(1, FRAMES).Layer(FRAMES);
            for (int frame = 0; frame < FRAMES; frame++) {
                // Frame 5 of set 3 lies at (5, 3). This needs frames and sets to stay below
                // Painting::SIZE, or their pixels would fall outside the scanned picture.
                file.Shape(frame, Seb::TEXID_FRECT, frame, set, 1, 1, {255, 255, 0, 0});
            }
            Varnulib::seb().Resize(set + 1);
            Varnulib::seb()[set] = MakeRef<Seb>(file);
            Varnulib::seb()[set]->Resource = Varnulib::resource;
        }
    }
    // The resource is static and would otherwise outlive the test.
    ~BuiltInSets() override { Varnulib::resource = nullptr; }

    // The places of all pixels that a call draws.
    template <class Draw>
    static std::vector<std::pair<int, int>> Drawn(Draw draw) {
        Painting picture;
        draw(picture.G());
        std::vector<std::pair<int, int>> places;
        for (int y = 0; y < Painting::SIZE; y++) {
            for (int x = 0; x < Painting::SIZE; x++) {
                // The background is black, so a red value above zero means that something was
                // drawn here.
                if (picture.At(x, y).r > 0) places.emplace_back(x, y);
            }
        }
        return places;
    }
};

using Places = std::vector<std::pair<int, int>>;

TEST_F(BuiltInSets, ShowTheButtonsOfTheControllerInUse) {
    // On layer 1 button 18 shows frame 34, 16 further on. Buttons 0 and 1 change places only if
    // both the caller and the canvas ask for it, and with the buttons off nothing is drawn.
    const struct {
        int type, frame, layer;
        bool autoKeyReverse, reversed;
        Places expected;
    } CASES[] = {
        {Canvas::JOYSTICK_BUTTON_SWITCH, 5, 0, false, false, {{5, Varnulib::BUTTONS_SWITCH}}},
        {Canvas::JOYSTICK_BUTTON_PS4, 18, 1, false, false, {{34, Varnulib::BUTTONS_PS4}}},
        {Canvas::JOYSTICK_BUTTON_XBOX, 0, 0, true, true, {{1, Varnulib::BUTTONS_XBOX}}},
        {Canvas::JOYSTICK_BUTTON_XBOX, 1, 0, true, true, {{0, Varnulib::BUTTONS_XBOX}}},
        {Canvas::JOYSTICK_BUTTON_XBOX, 1, 0, false, true, {{1, Varnulib::BUTTONS_XBOX}}},
        {Canvas::JOYSTICK_BUTTON_OFF, 1, 0, false, false, {}},
    };
    Canvas& canvas = Canvas::GetInstance();
    for (const auto& [type, frame, layer, autoKeyReverse, reversed, expected] : CASES) {
        canvas.joystickButtonType_ = type;
        canvas.SetJoystickKeyReverse(reversed);
        const Places drawn = Drawn([&](Graphics& g) { Varnulib::DrawButtons(g, 0, 0, frame, layer, autoKeyReverse); });
        EXPECT_EQ(drawn, expected) << type << ' ' << frame;
    }
}

TEST_F(BuiltInSets, TheSpinnerTurnsByTheClock) {
    const auto spinner = [] { return Drawn([](Graphics& g) { Varnulib::DrawConnectingAnim(g, 30, 30, false); }); };
    // Frame 0 of the set has its pixel in column 0, so drawing at (30, 30) moves it down by the
    // number of the set.
    const Places start = {{30, 30 + Varnulib::CONNECTING_ANIM}};
    EXPECT_EQ(spinner(), start);
    JThread::Sleep(290);
    EXPECT_NE(spinner(), start);
    JThread::Sleep(10);
    // Turned clockwise, the offset downwards becomes one to the left. The extra 1 is there because
    // a pixel fills a cell: the cell from n to n + 1 lands between -n - 1 and -n.
    EXPECT_EQ(spinner(), (Places{{30 - 1 - Varnulib::CONNECTING_ANIM, 30}})) << "a quarter, clockwise";
    JThread::Sleep(900);
    EXPECT_EQ(spinner(), start) << "once round";
    JThread::Sleep(300);
    JThread::Sleep(10500);
    // 290 + 10 + 900 + 300 + 10500 makes 12000 ms since the first drawing.
    EXPECT_EQ(spinner(), start) << "it starts again after a pause";
}

TEST_F(BuiltInSets, TheNewMarkRepeatsItsFrames) {
    // Drawn at x = 1, column 4 means frame 3. Unwrapped, count 35 would have shown in column 36,
    // as the set has 40 frames.
    EXPECT_EQ(Drawn([](Graphics& g) { Varnulib::DrawNewText(g, 1, 0, 35, 1); }), (Places{{4, Varnulib::NEW}}));
    // At scale 2 the single pixel becomes 2 by 2.
    EXPECT_EQ(Drawn([](Graphics& g) { Varnulib::DrawNewText(g, 0, 0, 1, 2); }).size(), 4U);
}

TEST(BuiltInPackage, HasWhatTheProgramAsksFor) {
    ResourceManager package;
    package.Load(JarInflater::FRAMEWORK, "varnulib");
    // Ties the constants to the package: REVIEW has to be the index of its last set. The lookups
    // below rely on this, hence ASSERT.
    ASSERT_EQ(package.seb.Length(), Varnulib::REVIEW + 1);

    const struct {
        int set, frames, layer;
    } ASKED[] = {
        {Varnulib::BALLOON, 10, 0},      {Varnulib::SCREEN_CURSOR, 1, 0},  {Varnulib::SCREEN_CURSOR, 4, 1},
        {Varnulib::SCREEN_CURSOR, 2, 3}, {Varnulib::DATA_TRANSFER, 2, 0},  {Varnulib::BUTTONS_SWITCH, 44, 0},
        {Varnulib::BUTTONS_PS4, 44, 0},  {Varnulib::BUTTONS_XBOX, 44, 0},  {Varnulib::WINDOW, 4, 2},
        {Varnulib::WINDOW, 1, 11},       {Varnulib::PRIVACY_POLICY, 2, 0}, {Varnulib::CURRENCY_POLICY, 4, 0},
        {Varnulib::NEW, 16, 2},          {Varnulib::REVIEW, 1, 15},
    };
    // Tries each frame from 0 up to the given number, on the one layer named.
    for (const auto& [set, frames, layer] : ASKED) {
        for (int frame = 0; frame < frames; frame++) {
            EXPECT_TRUE(package.seb[set]->GetSprite(frame, layer).IsDrawn()) << set << ", " << frame << ", " << layer;
        }
    }
    for (const Ref<Seb>& set : package.seb) EXPECT_FALSE(set->CheckEmpty(0)) << set->GetName();

    ASSERT_EQ(package.img.Length(), 35);
    EXPECT_EQ(package.img[Varnulib::IMG_TOUCH_EFFECT]->GetWidth(), 80);
    for (const Ref<Image>& image : package.img) EXPECT_NE(image->GetName(), "missing.png");
}

}  // namespace
}  // namespace sorel

/*
 * Checks how decorated text becomes a picture: the text is drawn in signal colours, converted to
 * the wanted ones, packaged and found again by name and hash. The first tests give Convert,
 * CutOutText and AntiAliasing small hand-made pixels. The last goes the whole way, from Create in
 * editor mode through the packed data to Draw on the screen.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "Pixels.h"
#include "graphics/image/Image.h"
#include "host/threads/Clock.h"
#include "platform/FormStage.h"
#include "platform/forms/GraphicsFontForm.h"
#include "storage/Sandbox.h"

namespace sorel {
namespace {

using host::Color;
constexpr Color RED = {1, 0, 0, 1}, GREEN = {0, 1, 0, 1}, BLUE = {0, 0, 1, 1}, BLACK = {0, 0, 0, 1},
                WHITE = {1, 1, 1, 1};

TEST(GraphicsFonts, SignalColoursBecomeGradientOutlinesAndShadow) {
    const GraphicsFont::Data data("a.png", "a", 12, 0, "0,255,0|255,255,255", "", "0,0,255", "255,0,0|0,255,0");
    EXPECT_EQ(data.File, "a");
    // Ten rows become seven. Black turns into the first outline colour, red, and white into the
    // second, green. The three red rows are the text and run from green to white, with {0.5, 1,
    // 0.5} halfway. Two rows of blue shadow follow, and the rest of the background is cut off.
    const auto result =
        GraphicsFontForm::Convert(data, {1, 10, {BLUE, BLACK, WHITE, RED, RED, RED, BLUE, BLUE, BLUE, BLUE}});
    const Array<Color> expected = {RED, GREEN, GREEN, {0.5F, 1, 0.5F, 1}, WHITE, BLUE, BLUE};
    EXPECT_TRUE(std::ranges::equal(result.pixels, expected));
    EXPECT_TRUE(GraphicsFontForm::CutOutText({1, 1, {BLUE}}, Rect(-5, -5, 20, 20), 10).pixels.empty());
}

TEST(GraphicsFonts, OnlyStepsThatRepeatAreSmoothed) {
    // The colour changes at entries 1 to 4, and 2 and 3 are marked. In the second row it changes
    // just at 1 and 3, which marks nothing.
    EXPECT_EQ(GraphicsFontForm::AntiAliasing({RED, BLUE, RED, BLUE, RED, RED, RED}),
              (std::vector<bool>{false, false, true, true, false, false, false}));
    EXPECT_EQ(GraphicsFontForm::AntiAliasing({BLUE, RED, RED, BLUE, BLUE, BLUE, BLUE}), std::vector<bool>(7));
}

TEST(GraphicsFonts, AreMadePackagedAndDrawn) {
    const Sandbox sandbox;
    std::filesystem::current_path(host::Files::Root());
    host::Settings::Set("data-sources", sandbox.sources / "Data");
    Config::LANGUAGE = 1;
    Config::LOCALIZE_FONT_SCALE = false;
    FormStage app;
    host::Clock::UseVirtual();
    app.Start();
    app.Run(2);
    const auto look = [](int size) {
        return MakeRef<GraphicsFont::Data>("logo", "国国", size, 1, "255,255,0", "", "", "0,0,0");
    };
    // Editor mode is needed just for the call to Create; the form it opens does its work in the
    // drawn frames after that and then closes itself.
    Config::HOST_EDITOR = true;
    GraphicsFont::Create(look(20), false);
    Config::HOST_EDITOR = false;
    app.Show(8);
    ASSERT_EQ(app.forms.GetTopForm(), app.ground);
    EXPECT_FALSE(std::filesystem::exists(GraphicsFontForm::TEMP_FILE));
    sandbox.Pack();

    // The hash covers the size, so a picture made for 20 isn't used for 21.
    EXPECT_FALSE(GraphicsFont::Search("logo", look(21)->GetHashCode()));
    const Ref<GraphicsFont::Data> packaged = GraphicsFont::Search("logo", look(20)->GetHashCode());
    ASSERT_TRUE(packaged);
    // Two square characters of 20 units at two pixels a unit make 80 pixels.
    EXPECT_NEAR(packaged->image_->Width(), 80, 6);

    int widthMax = -1;
    app.ground->draw = [&](Graphics& g) {
        g.FillRect(0, 0, 240, 427, Graphics::WHITE);
        EXPECT_TRUE(GraphicsFont::Draw(g, "logo", 100, 50, widthMax, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_TOP));
        EXPECT_FALSE(GraphicsFont::Draw(g, "none", 0, 0, -1, 0));
    };
    // The first pass draws at full width. Then widthMax becomes 20 units, which the draw function
    // sees by reference, so the second pass expects 40 pixels. The right edge stays at 100 units,
    // pixel 200.
    for (const int width : {packaged->image_->Width(), 40}) {
        app.Run(2);
        const Picture::Box ink = Picture::OfScreen().Bounds();
        EXPECT_NEAR(ink.x, 200 - width, 2);
        EXPECT_NEAR(ink.y, 100, 2);
        EXPECT_NEAR(ink.width, width, 2);
        widthMax = 20;
    }
}

}  // namespace
}  // namespace sorel

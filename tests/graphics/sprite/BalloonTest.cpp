/*
 * Draws balloons on a small painting and compares the rectangle that they cover. The fixture
 * builds a package of white pieces and sets it as Varnulib::resource, from which the balloons are
 * put together. Covered() reads the result and then begins a new picture, so each drawing is
 * measured alone. The tests vary place, space, scale, borders, masks and width, and end with
 * offscreen pictures and ready-made bodies.
 */
#include "graphics/sprite/Balloon.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "Allocations.h"
#include "graphics/Painting.h"
#include "graphics/Varnulib.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "graphics/sprite/SebWriter.h"
#include "storage/ResourceManager.h"

namespace sorel {
namespace {

constexpr const char* BLANK = "　　　";  // 27 pixels, of which the edges take 3

// Balloons of white pieces, 6 × 6 pixels each.
class Balloons : public testing::Test {
protected:
    Balloons() {
        const Ref<Image> white = MakeRef<Image>(Array<int>(64, Graphics::WHITE), 8, 8, Image::Format::ARGB32);
        package_->img = {white};
        SebWriter file;
        file.Head(1, 10).Layer(10);
        for (int frame = 0; frame < 9; frame++) file.Picture(frame, 0, 0, 0, 0, 0, 6, 6);
        file.Picture(9, 0, 0, 0, 0, 0, 8, 6);
        package_->seb = Array<Ref<Seb>>(Varnulib::BALLOON + 1);
        package_->seb[Varnulib::BALLOON] = MakeRef<Seb>(file);
        package_->seb[Varnulib::BALLOON]->Resource = package_;
        Varnulib::resource = package_;
    }
    ~Balloons() override { Offscreen::DisposeAll(); }

    // The columns and rows that the balloon covers: "left-right top-bottom".
    std::string Covered() {
        const std::string rows = painting_.Rows(0, 0, SIZE, SIZE);
        int left = SIZE, right = 0, top = SIZE, bottom = 0;
        for (int y = 0; y < SIZE; y++) {
            for (int x = 0; x < SIZE; x++) {
                // The text has a line break in front of each row, hence SIZE + 1 characters for a
                // row and 1 more to skip the first break.
                if (rows[static_cast<size_t>(y * (SIZE + 1) + x + 1)] != '#') continue;
                left = std::min(left, x);
                right = std::max(right, x + 1);
                top = std::min(top, y);
                bottom = std::max(bottom, y + 1);
            }
        }
        // Done before the early return, so that an empty result also leaves a new picture behind.
        host::Painter::GetInstance().BeginPicture({0, 0, 0, 1});
        if (right == 0) return "nothing";
        return fmt::format("{}-{} {}-{}", left, right, top, bottom);
    }

    static constexpr int SIZE = Painting::SIZE;

    Ref<ResourceManager> package_ = MakeRef<ResourceManager>();
    Painting painting_;
    // Needs painting_ declared above it, since members are initialized in that order.
    Graphics& g_ = painting_.G();
};

TEST_F(Balloons, PointAtTheirPlace) {
    Balloon balloon(BLANK);
    balloon.Draw(g_, 32, 40);
    EXPECT_EQ(Covered(), "13-49 26-40");
    balloon.SetTail(false);
    // Adds 4 + 6 columns and 3 + 2 rows: 36 × 12 without a tail becomes 46 × 17. At half the scale
    // that is 23 × 9, with the height rounded up.
    balloon.SetSpace(4, 6, 3, 2);
    balloon.Draw(g_, 32, 40);
    EXPECT_EQ(Covered(), "8-54 21-38");
    balloon.Scale = 0.5F;
    balloon.Draw(g_, 32, 40);
    EXPECT_EQ(Covered(), "20-43 30-39");
}

TEST_F(Balloons, StayInsideTheBorders) {
    Balloon balloon(BLANK);
    // The border belongs to the class, not to one balloon. At x = 0 the 36 columns are moved to
    // begin at 2, at x = 64 to end at 62, and at the top the balloon goes below its place.
    Balloon::SetBorder(2, 62, 4, 60);
    for (const auto& [x, y, covered] :
         {std::tuple(0, 40, "2-38 26-38"), std::tuple(64, 40, "26-62 26-38"), std::tuple(32, 2, "13-49 4-18")}) {
        balloon.Draw(g_, static_cast<float>(x), static_cast<float>(y));
        EXPECT_EQ(Covered(), covered);
    }
}

TEST_F(Balloons, SpareMasks) {
    struct Case {
        std::array<int, 4> mask;
        std::string covered;
    };
    for (const auto& [mask, covered] : std::vector<Case>{
             {{0, 0, 64, 30}, "13-49 30-40"},  // its upper part
             {{0, 0, 20, 64}, "20-49 26-40"},  // its left part
             {{20, 30, 4, 4}, "nothing"},      // a hole in it
             {{0, 0, 10, 10}, "13-49 26-40"},  // far away
             {{0, 0, 64, 64}, "nothing"},
         }) {
        Balloon balloon(BLANK);
        // What is left must be one rectangle: a mask over rows 0 to 29 leaves 30 to 40, but a hole
        // in the middle would leave a ring, so nothing is drawn.
        balloon.AddMask(mask[0], mask[1], mask[2], mask[3]);
        balloon.Draw(g_, 32, 40);
        EXPECT_EQ(Covered(), covered);
    }
}

TEST_F(Balloons, ShrinkTheirTexts) {
    Balloon balloon(BLANK);
    // The 27 pixels of text have to fit into 20, so 36 columns become 26; the height stays.
    balloon.WidthMax = 20;
    balloon.Draw(g_, 32, 40);
    EXPECT_EQ(Covered(), "18-44 26-40");
}

TEST_F(Balloons, TakeNoMemoryForASmallPictureBesideTheText) {
    Balloon balloon(BLANK);
    int width = 0;
    const auto draw = [&] {
        balloon.SetRightSpace(18, [&width](Graphics&, int left, int right) { width = right - left; });
        balloon.Draw(g_, 32, 40);
    };
    // The first drawing may allocate what is kept afterwards; the second is the one that counts.
    draw();
    const long before = Allocations();
    draw();
    EXPECT_EQ(Allocations(), before);
    EXPECT_EQ(width, 18);
}

TEST_F(Balloons, WaitOnOffscreenPictures) {
    for (const int density : {1, 2}) {
        const Ref<Offscreen> offscreen = Offscreen::CreateOffscreen(
            [](Graphics& g, Offscreen&) {
                Balloon balloon(BLANK);
                balloon.SetClip(20, 0, 40, 40);
                balloon.Draw(g, 32, 40);
                // Comes after Draw() and still takes effect, so the balloon has to wait until the
                // picture is finished. The clip cuts it at column 20 and the mask at row 30,
                // whatever the density.
                g.MaskBalloon(0, 0, 64, 30);
                return true;
            },
            {},
            [] {
                return Offscreen::Layout{64, 64};
            },
            0, density);
        offscreen->Render();
        host::Painter::GetInstance().BeginPicture({0, 0, 0, 1});
        g_.DrawImage(offscreen->Image(), 0, 0, 0, 0, 64, 64);
        EXPECT_EQ(Covered(), "20-49 30-40") << density;
        g_.DrawImage(offscreen->Image(), 5, 3, 0, 0, 64, 64);
        EXPECT_EQ(Covered(), "25-54 33-43") << density;
        offscreen->Dispose();
    }
}

TEST_F(Balloons, AreDrawnFromReadyMadeBodies) {
    Balloon::MakeTemplate();
    ASSERT_TRUE(Balloon::HasTemplate());
    package_->img[0]->Clear(0);  // only they are left to draw with
    Balloon balloon(BLANK);
    balloon.Draw(g_, 32, 40);
    EXPECT_EQ(Covered(), "13-49 26-40");
    // No ready-made body serves a balloon with an extra row, so the cleared pieces are used and
    // nothing shows.
    balloon.SetSpace(0, 0, 1, 0);
    balloon.Draw(g_, 32, 40);
    EXPECT_EQ(Covered(), "nothing");
}

}  // namespace
}  // namespace sorel

/*
 * Runs offscreens through the real loop and checks the pixels they end up with. Make starts the
 * loop and creates an offscreen from a dynamic and a static callback, Step runs one frame, and At
 * reads a pixel back. What a callback returns decides whether its frame replaces or keeps the
 * picture, and the picture is not cleared between frames unless Clear is called. The last test
 * needs no loop of its own and compares two areas of a gallery page.
 */
#include "graphics/backend/Offscreen.h"

#include <gtest/gtest.h>

#include "Pixels.h"
#include "base/runtime/Log.h"
#include "gallery/OffscreenPage.h"
#include "gallery/Viewer.h"
#include "graphics/Graphics.h"
#include "graphics/backend/MeshManager.h"
#include "graphics/backend/MeshRecord.h"
#include "graphics/image/Image.h"
#include "host/Application.h"
#include "host/Loop.h"
#include "host/draw/RenderTarget.h"
#include "host/draw/Texture2D.h"

namespace sorel {
namespace {

// Written as alpha, red, green, blue. NOTHING is a fully transparent pixel, which a target shows
// where nobody has drawn.
constexpr uint32_t RED = 0xFFFF0000, GREEN = 0xFF00FF00, BLUE = 0xFF0000FF, NOTHING = 0;

// Steps the real loop with one offscreen of 40 × 40 logical pixels and nothing else.
class Offscreens : public testing::Test {
protected:
    ~Offscreens() override {
        // The offscreens go first, while the loop is still started. This also runs when an
        // assertion has ended the test early.
        Offscreen::DisposeAll();
        host::Loop::GetInstance().Finish();
    }

    void Make(Offscreen::RenderMethod dynamicRender, Offscreen::RenderMethod staticRender = {}, int density = 1) {
        host::Loop::GetInstance().Start(application_);
        offscreen_ = Offscreen::CreateOffscreen(
            std::move(dynamicRender), std::move(staticRender),
            [] {
                return Offscreen::Layout{40, 40};
            },
            0, density);
    }
    void Step() { host::Loop::GetInstance().Step(); }
    // Counts in pixels of the target, not in logical ones: at density 2 the logical position (4,
    // 4) is read at (8, 8).
    uint32_t At(int x, int y) { return Picture(*offscreen_->Image()->GetImage().Cast<host::RenderTarget>()).At(x, y); }

    struct Application : host::Application {
    } application_;
    Ref<Offscreen> offscreen_;
};

void Fill(Graphics& g, float x, float y, float width, float height, uint32_t color) {
    g.FillRect(x, y, width, height, static_cast<int>(color));
}

TEST_F(Offscreens, KeepsItsPictureWhileTheCallbackDoesNotDraw) {
    int frame = 0;
    Make([&](Graphics& g, Offscreen&) {
        frame++;
        Fill(g, static_cast<float>(frame), 0, 1, 1, RED);
        // The second frame draws at x = 2 but returns false, so that pixel must not arrive in the
        // picture.
        return frame != 2;
    });
    EXPECT_TRUE(offscreen_->IsEmpty());
    EXPECT_EQ(offscreen_->Width(), 64);
    Step();
    EXPECT_FALSE(offscreen_->IsEmpty());
    EXPECT_EQ(At(1, 0), RED);
    EXPECT_EQ(At(0, 0), NOTHING);
    Step();
    EXPECT_EQ(At(2, 0), NOTHING);
    Step();
    EXPECT_EQ(At(3, 0), RED);
    EXPECT_EQ(At(1, 0), RED) << "nobody cleared it";
}

TEST_F(Offscreens, LogsTheCornersOfWhatItDraws) {
    Make([](Graphics& g, Offscreen&) {
        for (const float x : {1.0F, 10.0F}) Fill(g, x, 2, 3, 4, RED);
        return true;
    });
    Log::StartLogMesh();
    Step();
    const Vector<Log::MeshLog>& corners = Log::EndLogMesh();
    // Two rectangles with four corners each. Corner 4 is therefore the first of the second
    // rectangle, at x = 10.
    EXPECT_EQ(corners.Size(), 8);
    EXPECT_EQ(corners.ElementAt(4).X, 10);
}

TEST_F(Offscreens, DrawsLaterPiecesOverEarlierOnes) {
    Make([&](Graphics& g, Offscreen& offscreen) {
        offscreen.Clear(0, 0, 0, 255);
        for (int row = 0; row < 40; row++) {
            // Each rectangle reaches 40 pixels down from its row and so covers all later rows as
            // well. A row shows its own colour just when each of the 40 overlapping pieces lies in
            // front of the one before.
            Fill(g, 0, static_cast<float>(row), 8, 40, row % 2 == 0 ? RED : GREEN);
        }
        // Translucent over opaque, and over what comes between.
        Fill(g, 20, 0, 8, 8, 0x80FF0000);
        Fill(g, 20, 0, 8, 8, BLUE);
        Fill(g, 20, 0, 4, 8, 0x8000FF00);
        return true;
    });
    Step();
    for (int row = 0; row < 40; row++) EXPECT_EQ(At(4, row), row % 2 == 0 ? RED : GREEN) << row;
    EXPECT_EQ(At(26, 4), BLUE);
    // Green at 0x80 over blue: green gets 128 and blue keeps 255 - 128 = 127, which is 0x7F. At
    // (26, 4) the translucent red lies below the blue and must not show through.
    EXPECT_EQ(At(21, 4), 0xFF00807F);
}

TEST_F(Offscreens, MovesTheStaticLayerWithoutDrawingItAgain) {
    int renders = 0;
    Ref<MeshRecord> piece;
    Make(
        {},
        [&](Graphics& g, Offscreen&) {
            renders++;
            Fill(g, 0, 0, 4, 4, RED);
            piece = g.BeginMeshRecord();
            Fill(g, 10, 0, 4, 4, GREEN);
            g.EndMeshRecord();
            return true;
        },
        2);
    Step();
    EXPECT_EQ(offscreen_->Width(), 128);
    // At density 2 the 4 × 4 square covers pixels 0 to 7, so (8, 8) is the first one outside, and
    // the green square starts at 10 × 2 = 20.
    EXPECT_EQ(At(7, 7), RED);
    EXPECT_EQ(At(8, 8), NOTHING);
    EXPECT_EQ(At(21, 1), GREEN);

    // A shift by (5, 7) is one by (10, 14) in pixels. The deleted green square would now start at
    // (30, 14), which is why (31, 15) is looked at.
    offscreen_->SetStaticsTransform(5, 7, 0, 1, 1);
    piece->Delete();
    // Removes the picture of the first step, which would otherwise remain under the moved layer.
    offscreen_->Clear(0);
    Step();
    EXPECT_EQ(At(9, 14), NOTHING);
    EXPECT_EQ(At(10, 14), RED);
    EXPECT_EQ(At(31, 15), NOTHING);
    EXPECT_EQ(renders, 1);
}

TEST_F(Offscreens, TellsTheCallbackThatTheStaticLayerIsNew) {
    bool isNew = false;
    Ref<Image> image;
    Ref<MeshRecord> piece;
    Make(
        [&](Graphics&, Offscreen& offscreen) {
            // Overwritten in each frame, so the checks below see the value of the latest step.
            isNew = offscreen.IsEmpty();
            return true;
        },
        [&](Graphics& g, Offscreen&) {
            // Made anew at each call, so a repeated static pass does not draw the image that the
            // test has disposed of.
            image = Image::CreateImage(4, 4);
            g.DrawImage(image, 0, 0);
            piece = g.BeginMeshRecord();
            Fill(g, 10, 0, 4, 4, GREEN);
            g.EndMeshRecord();
            return true;
        });
    Step();
    Step();
    EXPECT_FALSE(isNew);
    piece->Delete();
    image->Dispose();
    Step();
    EXPECT_TRUE(isNew);
}

TEST_F(Offscreens, DrawsHigherLayersLastWhateverTheirDepth) {
    Make([&](Graphics& g, Offscreen&) {
        g.GetMeshManager()->SetDepthLayer(1);
        g.SetDepth(0);
        Fill(g, 0, 0, 8, 8, RED);
        g.GetMeshManager()->SetDepthLayer(0);
        // Within one layer the greater depth lies in front: green at 1000 covers blue at 500
        // although blue is drawn later. Red, at depth 0, still wins through its layer.
        g.SetDepth(1000);
        Fill(g, 0, 0, 16, 8, GREEN);
        g.SetDepth(500);
        Fill(g, 0, 0, 32, 8, BLUE);
        return true;
    });
    Step();
    EXPECT_EQ(At(4, 4), RED);
    EXPECT_EQ(At(12, 4), GREEN);
    EXPECT_EQ(At(24, 4), BLUE);
}

TEST_F(Offscreens, TakesTextsAlongAndKeepsThemWithThePicture) {
    bool draws = true;
    Make([&](Graphics&, Offscreen& offscreen) {
        if (draws) offscreen.Image()->textRenderTasks_.Add({"text", 10, 20, 0, 0, {}});
        return draws;
    });
    offscreen_->SetDynamicsTransform(host::Matrix4::Translate(5, -7, 0));
    for (int frame = 0; frame < 3; frame++) {
        Step();
        const auto& texts = offscreen_->Image()->textRenderTasks_;
        ASSERT_EQ(texts.Size(), 1);
        EXPECT_EQ(texts[0].X, 15);
        // The text moves against the y of the matrix: 20 - (-7) = 27, while x is 10 + 5 = 15.
        EXPECT_EQ(texts[0].Y, 27);
        // Frame 1 draws again and must replace the text instead of adding a second one. Frame 2
        // draws nothing and must keep it, without moving it once more.
        draws = frame == 0;
    }
}

TEST_F(Offscreens, GetsSofterForSomeFramesWhenBlurred) {
    bool draws = true;
    Make([&](Graphics& g, Offscreen&) {
        if (draws) Fill(g, 0, 0, 32, 64, RED);
        // True for the first frame and false afterwards, so any later change of the picture comes
        // from the blur alone.
        return std::exchange(draws, false);
    });
    offscreen_->SetBlur(true);
    std::vector<uint32_t> edge;
    for (int frame = 0; frame < 5; frame++) {
        Step();
        // Three pixels inside the right edge of the rectangle, which ends at x = 32. Less alpha or
        // less red both make the value smaller than RED.
        edge.push_back(At(29, 20));
    }
    EXPECT_EQ(At(8, 20), RED);
    EXPECT_EQ(edge[0], RED);
    EXPECT_LT(edge[2], RED);
    // The blur ends with the third frame; after that the picture has to stay as it is.
    EXPECT_EQ(edge[3], edge[2]);
    EXPECT_EQ(edge[4], edge[2]);
}

TEST_F(Offscreens, SurvivesTheEndWithinItsOwnPass) {
    Make([&](Graphics& g, Offscreen& offscreen) {
        offscreen.Dispose();
        // Gives up the test's own reference while the pass is still running, and then draws on.
        offscreen_ = nullptr;
        Fill(g, 0, 0, 8, 8, RED);
        return true;
    });
    Step();
    EXPECT_TRUE(Offscreen::All().empty());
    Step();
}

TEST(OffscreenScene, LooksAsOnTheScreen) {
    using gallery::OffscreenPage;
    const Picture page(gallery::Render(OffscreenPage::PAGE));
    const auto x0 = static_cast<int>(OffscreenPage::X[0]), x1 = static_cast<int>(OffscreenPage::X[1]);
    const auto top = static_cast<int>(OffscreenPage::Y[0]);
    int different = 0;
    for (int y = top; y < top + OffscreenPage::HEIGHT; y++) {
        for (int x = 0; x < OffscreenPage::WIDTH; x++) {
            // Counted instead of checked one by one, so a failure gives a single message with the
            // number of differing pixels.
            if (!page.Shows(x1 + x, y, page.At(x0 + x, y))) different++;
        }
    }
    EXPECT_EQ(different, 0);
}

}  // namespace
}  // namespace sorel

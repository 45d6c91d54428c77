/*
 * Draws short texts into a small picture and checks the box of what they leave against what
 * anchors, measuring, outlines, formats and font reduction promise. Show clears, draws and reads
 * the picture back, and Ink reduces that to its bounds, so a test can compare two drawings with
 * each other instead of with a stored image. The language, font scale and localize setting are
 * global and decide the size, so they are set before drawing.
 */
#include <gtest/gtest.h>

#include "Pixels.h"
#include "graphics/Matrix.h"
#include "graphics/Painting.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"
#include "text/font/Font.h"
#include "text/font/LocalizedFont.h"
#include "text/font/TextContents.h"
#include "text/font/TextFormat.h"
#include "text/language/Language.h"

namespace sorel {
namespace {

constexpr uint32_t BLACK = 0xFF000000, WHITE = 0xFFFFFFFF;

// Draws white texts on black and looks at what they leave.
struct TextDrawing : testing::Test {
    // Has to stay above g, which is bound to its Graphics as the members are built in order.
    Painting painting;
    Graphics& g = painting.G();

    TextDrawing() { g.SetColor(Graphics::WHITE); }

    template <class Draw>
    Picture Show(Draw draw) {
        g.GLClear(false, true, false);
        draw();
        return Picture(host::Painter::GetInstance().Target());
    }
    template <class Draw>
    Picture::Box Ink(Draw draw) {
        return Show(draw).Bounds();
    }
};

// The points lie so that the text always fills the same square in the middle of the picture.
TEST_F(TextDrawing, TouchesItsPointFromNineSides) {
    for (const float scale : {1, 2, 3}) {
        g.Scale(100 * scale);
        const float half = 6 * scale;
        const auto gap = static_cast<int>(half / 4) + 1;  // that a full character leaves around it
        for (int i = 0; i < 9; i++) {
            const int column = i % 3;
            const int row = i / 3;
            // One bit names the column (1, 2, 4 from left to right) and one the row (16, 32, 64
            // from top to bottom). The point moves to the side its anchor names, so the text stays
            // put: at scale 2 half is 12, and the right-hand point lies at (32 + 12) / 2 = 22,
            // which is pixel 44.
            const int anchor = (1 << column) | (16 << row);
            const float x = (32 + half * static_cast<float>(column - 1)) / scale;
            const float y = (32 + half * static_cast<float>(row - 1)) / scale;
            const Picture::Box ink = Ink([&] { g.DrawString("国", x, y, anchor); });
            SCOPED_TRACE(testing::Message() << scale << " times, anchor " << anchor);
            EXPECT_NEAR(ink.x, 32 - half, gap);
            EXPECT_NEAR(ink.y, 32 - half, gap);
            EXPECT_NEAR(ink.x + ink.width, 32 + half, gap);
            EXPECT_NEAR(ink.y + ink.height, 32 + half, gap);
        }
    }
}

TEST_F(TextDrawing, IsAsWideAsMeasured) {
    Config::LANGUAGE = Language::ENGLISH;
    for (const bool smaller : {true, false}) {
        Font::PushLocalizeSetting(smaller);
        const int size = smaller ? 10 : 12;
        EXPECT_EQ(g.StringWidthF("国国国"), 3 * size);
        const Picture::Box plain = Ink([&] { g.DrawString("国国国", 60, 20, Graphics::ANCHOR_RIGHT); });
        EXPECT_NEAR(plain.width, 3 * size, 2);
        EXPECT_NEAR(plain.x + plain.width, 60, 2);
        // Within an outlined text nothing gets smaller once more.
        const Picture::Box bold =
            Ink([&] { g.DrawStringBold("国国国", 60, 20, Graphics::WHITE, Graphics::ANCHOR_RIGHT); });
        // The outline adds one pixel on each side, so the box starts one earlier and grows by two.
        EXPECT_EQ(bold, (Picture::Box{plain.x - 1, plain.y - 1, plain.width + 2, plain.height + 2}));
        EXPECT_EQ(g.GetFont().GetSize(), Font::SIZE_SMALL);
    }
    EXPECT_EQ(g.StringWidthF("a b"), g.StringWidthF("a.b"));
}

TEST_F(TextDrawing, LiesOverItsOutlineAndShadow) {
    // Marks just the pure white pixels. The red of outline and shadow drops out, so equal strings
    // mean that the text on top is untouched.
    const auto white = [](const Picture& picture) {
        std::string rows;
        for (int i = 0; i < Painting::SIZE * Painting::SIZE; i++) {
            rows += picture.At(i % Painting::SIZE, i / Painting::SIZE) == WHITE ? '#' : '.';
        }
        return rows;
    };
    g.PushFont(24);
    const Picture plain = Show([&] { g.DrawString("国", 20, 20); });
    const Picture bold = Show([&] { g.DrawStringBold("国", 20, 20, Graphics::RED); });
    const Picture shadow = Show([&] { g.DrawStringShadow("国", 20, 20, Graphics::RED); });
    EXPECT_EQ(white(plain), white(bold));
    EXPECT_EQ(white(plain), white(shadow));
    const Picture::Box ink = plain.Bounds();
    EXPECT_EQ(bold.Bounds(), (Picture::Box{ink.x - 1, ink.y - 1, ink.width + 2, ink.height + 2}));
    // A shadow lies to the right and below, so only those two edges move.
    EXPECT_EQ(shadow.Bounds(), (Picture::Box{ink.x, ink.y, ink.width + 1, ink.height + 1}));
    EXPECT_EQ(g.GetColor(), Graphics::WHITE);

    g.Scale(150);  // the outline takes two pixels on each side
    // 5.3 times 1.5 is 7.95, between two pixels. Text and outline have to round that alike, or the
    // box would not grow evenly on its four sides.
    const Picture::Box half = Ink([&] { g.DrawString("国", 5.3F, 5.3F); });
    EXPECT_EQ(Ink([&] { g.DrawStringBold("国", 5.3F, 5.3F, Graphics::RED); }),
              (Picture::Box{half.x - 2, half.y - 2, half.width + 4, half.height + 4}));
}

TEST_F(TextDrawing, SaysTheSameInItsOutline) {
    Config::LANGUAGE = Language::ENGLISH;
    g.PushFont(6);
    // The first text stays untranslated because of its \b, the second has tags, a placeholder and
    // a translation. The outline must come to the same words as the plain drawing, or its box
    // would differ by more than the one pixel around.
    for (const char* text : {"\bはい", "<co=0070FF>チケット<0>枚</co><br>入手できました。"}) {
        const Picture::Box plain = Ink([&] { g.DrawString2(text, 5, 20); });
        const Picture::Box bold = Ink([&] { g.DrawStringBold2(text, 5, 20, Graphics::RED); });
        EXPECT_EQ(bold, (Picture::Box{plain.x - 1, plain.y - 1, plain.width + 2, plain.height + 2})) << text;
    }
}

// Font 24, 5 to the right, 2.5 up, and anchor 34 = 2 + 32 for the middle both ways. A text meant
// for 20, 20 therefore lands at 25, 17.5.
const TextFormat FORMAT("24,+5,-2.5,34");

TEST_F(TextDrawing, HasNoFormatInJapanese) {
    Config::LANGUAGE = Language::JAPANESE;
    EXPECT_EQ(Ink([&] { g.DrawString(FORMAT, "国", 20, 20); }), Ink([&] { g.DrawString("国", 20, 20); }));
}

TEST_F(TextDrawing, TakesItsFormatInOtherLanguages) {
    Config::LANGUAGE = Language::ENGLISH;
    const Picture::Box formatted = Ink([&] { g.DrawString(FORMAT, "国", 20, 20); });
    const Picture::Box outlined = Ink([&] { g.DrawStringBold(FORMAT, "国", 20, 20, Graphics::WHITE); });
    // From here on the format's work is redone by hand. The localize setting must be off for that,
    // since the 24 of a format isn't reduced for the language.
    Font::PushLocalizeSetting(false);
    g.PushFont(24);
    EXPECT_EQ(formatted, Ink([&] { g.DrawString("国", 25, 17.5F, 34); }));
    EXPECT_EQ(outlined.width, formatted.width + 2);
}

TEST_F(TextDrawing, IsTheSameInAnOffscreenPicture) {
    // Origin and matrix are popped again at the end, so the scene can be drawn repeatedly and into
    // another Graphics without shifting.
    const auto scene = [](Graphics& to) {
        to.SetColor(Graphics::WHITE);
        to.DrawString("国", 2, 2);
        to.PushOrigin(20, 10, true);
        to.DrawStringBold("国", 30, 30, Graphics::RED, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM);
        to.PushMatrix(Matrix::Scale(2, 1, 0, 0));
        to.DrawString("国", 0, 36, Graphics::ANCHOR_MIDDLE);
        to.PopMatrix();
        to.PopOrigin();
    };
    // Each of the three texts is measured in a region of its own, so that a shift in one can't
    // hide behind the others.
    const auto texts = [&](const Picture& picture) {
        return std::array{picture.Bounds({0, 0, 18, 18}), picture.Bounds({20, 18, 40, 24}),
                          picture.Bounds({18, 42, 40, 20})};
    };
    for (const int percent : {100, 80}) {  // of the language's font scale
        Font::SetScale(percent);
        const auto expected = texts(Show([&] { scene(g); }));
        for (const int density : {1, 2}) {
            const Ref<Offscreen> offscreen =
                Offscreen::CreateOffscreen([&](Graphics& to, Offscreen&) { return scene(to), true; }, {},
                                           [] {
                                               return Offscreen::Layout{64, 64, static_cast<int>(Image::Format::RGB24)};
                                           },
                                           0, density);
            offscreen->Render();
            // The image is drawn back at 64 by 64 for either density, so the boxes must match
            // those of the direct drawing.
            const Picture shown = Show([&] { g.DrawImage(offscreen->Image(), 0, 0, 0, 0, 64, 64); });
            EXPECT_EQ(texts(shown), expected) << percent << " %, density " << density;
            offscreen->Dispose();
        }
    }
}

TEST_F(TextDrawing, ShrinksIntoItsWidth) {
    Config::LANGUAGE = Language::ENGLISH;
    Font::PushLocalizeSetting(false);
    g.PushFont(24);
    // -1 means that the widest text already fits: 2 x 24 is 48. For 47 the answer is 23, as 2 x 23
    // = 46, and a hopeless width of 1 stops at 5.
    EXPECT_EQ(g.GetFontSize(48, {"国", "国国"}), -1);
    EXPECT_EQ(g.GetFontSize(47, {"国", "国国"}), 23);
    EXPECT_EQ(g.GetFontSize(1, {"国"}), 5);
    // Returns by how much the font shrank: 24 - 4 = 20, and two characters of 20 fill the 40. The
    // second EndReduceFont has no Begin to match and must leave the 24 alone.
    EXPECT_EQ(g.BeginReduceFont(40, {"国国"}), 4);
    EXPECT_EQ(g.StringWidth("国国"), 40);
    g.EndReduceFont();
    g.EndReduceFont();
    EXPECT_EQ(g.GetFont().GetHeight(), 24);
    EXPECT_EQ(g.TextWidth("国国", -40), 40);
    EXPECT_EQ(g.TextWidth("国国", 1), 8);

    // Three characters of 24 take 72, so they shrink to 20 each to fit into 60. The smaller text
    // stays centered in its old line, whose middle is 20 + 24 / 2 = 32.
    TextContents text("国国国", Graphics::WHITE, 24);
    text.SetWidthMax(60);
    const Picture::Box ink = Ink([&] { text.Draw(g, 0, 20, Graphics::ANCHOR_DEFAULT); });
    EXPECT_NEAR(ink.width, 60, 3);
    EXPECT_NEAR(ink.y + ink.height / 2, 32, 1);
    text.SetWidthMax(1);
    text.Draw(g, 0, 20, Graphics::ANCHOR_DEFAULT);
}

TEST_F(TextDrawing, WaitsForTheEndOfABatch) {
    g.BeginGLRender(true);
    g.SetColor(Graphics::WHITE);
    g.DrawString("国", 20, 20);
    // Fills the whole picture after the text was drawn, yet the text is seen in the end, because
    // within a batch texts wait until the fills are done.
    g.FillRect(0, 0, 64, 64, static_cast<int>(BLACK));
    g.EndGLRender(false);
    EXPECT_GT(Picture(host::Painter::GetInstance().Target()).Bounds().width, 8);
}

TEST_F(TextDrawing, AFailureLeavesNoSwitchSet) {
    Config::LANGUAGE = Language::ENGLISH;
    Font font;
    try {
        // Reduces 12 to 10 and switches the font's own reduction off meanwhile, so that it isn't
        // applied twice. The destructor restores both, and the exception below checks that it does
        // so during unwinding too.
        const varnu::ui::LocalizedFont smaller(font, TextFormat());
        EXPECT_EQ(font.GetHeight(), 10);
        EXPECT_FALSE(font.IsNeedLocalizeScale());
        throw Exception("while drawing");
    } catch (const Exception&) {
    }
    EXPECT_TRUE(font.IsNeedLocalizeScale());
    EXPECT_EQ(font.GetSize(), Font::SIZE_SMALL);
    EXPECT_EQ(font.GetHeight(), 12);
}

}  // namespace
}  // namespace sorel

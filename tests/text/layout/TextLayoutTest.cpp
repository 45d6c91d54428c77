/*
 * Follows TextLayout from wrapping and paging through shrinking and typing to the pixels of
 * readings, blinking, scrolling and pictures. The fixtures fix the language and a font of 12, and
 * SetText lays out a whole text at once. With its line space of 4 a line begins every 16 pixels,
 * so one line measures 12, two 28 and three 44; the expected heights are built from that.
 */
#include "text/layout/TextLayout.h"

#include <gtest/gtest.h>

#include "app/TestApplication.h"
#include "graphics/Matrix.h"
#include "graphics/Painting.h"
#include "graphics/sprite/Seb.h"
#include "graphics/sprite/SebWriter.h"
#include "host/threads/Clock.h"
#include "storage/ResourceManager.h"
#include "text/language/Language.h"
#include "text/layout/Pictograph.h"
#include "text/layout/TextBlock.h"

namespace sorel {
namespace {

class TextLayoutIn : public testing::Test {
protected:
    explicit TextLayoutIn(int language) {
        Config::LANGUAGE = language;
        Config::PRINT = false;
        font_.SetSize(12);
    }

    // A width or height of -1 leaves that side of the box open. Flush shows the whole text at
    // once; without it the text would be typed frame by frame and measure too little.
    static void SetText(TextLayout& layout, float width, float height, const std::string& text) {
        layout.SetSize(width, height);
        layout.SetLineSpace(4);
        layout.SetText(text);
        layout.Flush();
    }

    Font font_;
};

struct JapaneseTextLayout : TextLayoutIn {
    JapaneseTextLayout() : TextLayoutIn(Language::JAPANESE) {}
};
struct EnglishTextLayout : TextLayoutIn {
    EnglishTextLayout() : TextLayoutIn(Language::ENGLISH) {}
};

TEST_F(JapaneseTextLayout, LinesBreakBetweenCharacters) {
    TextLayout layout;
    // Five characters of 12 fill the 60, かき。 goes to the second line and く to the third. The color
    // tag takes no width and no part in breaking.
    SetText(layout, 60, -1, "あいう<co=FF0000>えお</co>かき。<br>く");
    EXPECT_EQ(layout.GetTextWidth(), 60);
    EXPECT_EQ(layout.GetHeight(), 3 * 12 + 2 * 4);

    // A mark that may hang over the edge doesn't begin a line, and the next character does.
    layout.SetTextFormat(true);
    SetText(layout, 60, -1, "あいうえお。");
    EXPECT_EQ(layout.GetHeight(), 12);
    SetText(layout, 60, -1, "あいうえお。1");
    EXPECT_EQ(layout.GetHeight(), 28);

    SetText(layout, 5, -1, "あい");
    EXPECT_EQ(layout.GetHeight(), 28) << "no empty line above a character that is too wide";
}

TEST_F(JapaneseTextLayout, LinesBreakBetweenPhrasesWhereTheBoxHasRoom) {
    TextLayout::SetPhraseWrap(true);
    TextLayout layout;
    // Ten characters fit into 120. The break before 沈んで leaves 60 in the first line and eight
    // characters, 96, in the second; the closing mark isn't counted.
    SetText(layout, 120, 60, "島はみんな沈んで昼寝中なの。");
    EXPECT_EQ(layout.GetTextWidth(), 96) << "沈んで昼寝中なの";
    SetText(layout, 120, 60, "やあ! いいご縁がありますよ。");
    EXPECT_EQ(layout.GetTextWidth(), 120) << "a sentence that fits on a line has one to itself";
    // Seven characters fit into 84 and two lines into 28. Phrase by phrase a third line would be
    // needed, so the text is broken between characters instead.
    SetText(layout, 84, 28, "島はみんな沈んで昼寝中なの。");
    EXPECT_EQ(layout.GetTextWidth(), 84) << "only broken anywhere does it fit";
    EXPECT_EQ(layout.GetHeight(), 28);
}

TEST_F(JapaneseTextLayout, PagesStartAtTheirFirstLine) {
    TextLayout layout;
    // The box holds six lines, 6 x 12 + 5 x 4 = 92. The page after <ff> thus starts at 6 x 16 =
    // 96, and its single line ends at 108.
    SetText(layout, 120, 100, "あ<ff>い");
    EXPECT_EQ(layout.GetHeight(), 6 * 16 + 12);
    SetText(layout, 120, 100, "1<br>2<br>3<br>4<br>5<br>6<ff>い");
    EXPECT_EQ(layout.GetHeight(), 6 * 16 + 12) << "a full page is followed by the next";
    SetText(layout, 120, 5, "あ<ff>い");
    EXPECT_EQ(layout.GetHeight(), 2 * 16 + 12) << "a box lower than a line has no pages";
}

TEST_F(EnglishTextLayout, LinesBreakBetweenWords) {
    TextLayout layout(false, false);
    const auto width = [&](const std::string& text) { return font_.StringWidthF(text); };
    // width measures at each call, so this has to come before the first SetText for the box and
    // the layout to use the same unreduced font.
    Font::PushLocalizeSetting(false);
    // Wide enough for the start of "two" but not for its end, so the whole word moves down. The
    // space stays with the first line and counts in its width.
    SetText(layout, width("one tw"), -1, "one two");
    EXPECT_FLOAT_EQ(layout.GetTextWidthF(), width("one "));
    EXPECT_EQ(layout.GetHeight(), 28);
    SetText(layout, width("two"), -1, "two one");
    EXPECT_FLOAT_EQ(layout.GetTextWidthF(), width("two"));
    SetText(layout, width("onl"), -1, "only a");
    EXPECT_EQ(layout.GetHeight(), 28) << "a first word that doesn't fit is broken anywhere";
    SetText(layout, width("a only"), -1, "a<br>onlyonly");
    EXPECT_EQ(layout.GetHeight(), 3 * 12 + 2 * 4) << "a long word doesn't leave a line empty";
}

TEST_F(EnglishTextLayout, ShrinksIntoItsBox) {
    const std::string text = "A long <si=24>sentence</si> that needs more room than there is in its small box.";
    TextLayout layout;
    SetText(layout, 100, 40, text);
    EXPECT_LE(layout.GetHeight(), 41);
    // Kept for the end of the test, where the same text must get the same size again after a box
    // that forced it down to 1.
    const int size = layout.GetRenderingFontSize();
    EXPECT_LT(size, layout.GetRenderingRequestFontSize());
    EXPECT_GE(size, 6) << "large words shrink, too";

    SetText(layout, 100, 40, "Short");
    EXPECT_EQ(layout.GetRenderingFontSize(), layout.GetRenderingRequestFontSize());

    SetText(layout, 10, 4, "This fits at no size at all");
    EXPECT_EQ(layout.GetRenderingFontSize(), 1);
    EXPECT_GE(layout.GetRenderingHeight(), layout.GetHeight());
    SetText(layout, 100, 40, text);
    EXPECT_EQ(layout.GetRenderingFontSize(), size);
}

TEST_F(JapaneseTextLayout, TypesByTheClock) {
    host::Clock::UseVirtual();
    TextLayout layout;
    layout.SetText("あいうえおかきくけこ");
    int steps = 1;
    std::vector<int> revealed;
    TestApplication app;
    std::optional<TestSurfaces> surfaces;
    app.create = [&] {
        surfaces.emplace();
        app.forms.Push(MakeRef<TraceForm>("form", [&] {
            // Typing advances with each call of Frame, so two calls in one frame of the
            // application type twice as fast. The width divided by 12 is the number of characters
            // shown: 1, 2, 3 with one step, then 5 and 7 with two.
            for (int i = 0; i < steps; i++) layout.Frame();
            revealed.push_back(layout.StringWidth() / 12);
            return true;
        }));
    };
    app.Start();
    app.Run(1);
    // The count from the first frame is thrown away and the typing starts anew, so that the list
    // begins at 1.
    revealed.clear();
    layout.Reset();
    app.Run(3);
    steps = 2;  // faster
    app.Run(2);
    EXPECT_EQ(revealed, std::vector({1, 2, 3, 5, 7}));
    EXPECT_FALSE(layout.IsEnd());

    layout.SetSpeed(0);
    layout.Flush();
    EXPECT_TRUE(layout.IsEnd());
    // A text that has reached its end must stay there, even when a new speed is set afterwards and
    // more frames pass.
    layout.SetSpeed(1000);
    layout.Flush();
    app.Run(2);
    EXPECT_TRUE(layout.IsEnd());
}

// Whether anything is drawn in a part of the picture.
bool HasInk(Painting& painting, int x, int y, int width, int height) {
    return painting.Rows(x, y, width, height).find('#') != std::string::npos;
}

TEST_F(JapaneseTextLayout, ReadingsAppearWithTheirWords) {
    Painting painting;
    host::Clock::UseVirtual();
    // Each row holds a word and its reading, split by a slash for each character. The row with a
    // bare bar must not keep the one after it from working. The second text below has no ruby tag
    // and finds its reading here, even though a color tag divides the word.
    TextLayout::AddRuby("島|い/い\n|\n国国|い/い");
    for (const char* text : {"<ruby=い/い>国国国</ruby>", "国<co=FFFF00>国</co>"}) {
        TextLayout layout;
        layout.SetRubyEnable(true);
        layout.SetFontSize(24);
        layout.SetColor(Graphics::WHITE);
        layout.SetSize(-1, -1);
        layout.SetLineSpace(8);
        layout.SetSpeed(500);
        layout.SetText(text);
        host::Painter::GetInstance().BeginPicture({0, 0, 0, 1});
        // One frame types the first 国, which covers 4 to 28, so only its part of the reading may
        // be seen. The part over the second, from 28 to 52, has to wait for the Flush.
        layout.Frame();
        layout.Draw(painting.G(), 4, 30);
        EXPECT_TRUE(HasInk(painting, 4, 18, 24, 10));
        EXPECT_FALSE(HasInk(painting, 30, 18, 22, 10)) << "not typed yet";
        layout.Flush();
        layout.Draw(painting.G(), 4, 30);
        EXPECT_TRUE(HasInk(painting, 30, 18, 22, 10));
    }
}

TEST_F(JapaneseTextLayout, BlinksByTheFrame) {
    Painting painting;
    TextLayout layout;
    layout.SetColor(Graphics::WHITE);
    layout.SetText("<bl=2>国</bl>");
    std::string shown;
    for (int frame = 0; frame < 6; frame++) {
        // Comes before Draw, so the first picture is already frame 1. With a period of 2 the text
        // shows in frame 1, is hidden in 2 and 3, shows in 4 and 5 and is hidden in 6.
        layout.Frame();
        host::Painter::GetInstance().BeginPicture({0, 0, 0, 1});
        layout.Draw(painting.G(), 0, 0);
        shown += HasInk(painting, 0, 0, 12, 12) ? '#' : '.';
    }
    EXPECT_EQ(shown, "#..##.");
}

TEST_F(JapaneseTextLayout, ScrolledLinesStayInTheBox) {
    Painting painting;
    TextLayout layout;
    layout.SetColor(Graphics::WHITE);
    SetText(layout, 40, 28, "国<br>国<br>国<br>国");
    // Scrolled by 24, the lines begin at -8, 8, 24 and 40. The box reaches from 16 to 44: the
    // first line is gone, the second keeps its rows from 16 to 20, the third is whole, and the
    // fourth is cut after 44.
    layout.Draw(painting.G(), 4, 16, 24);
    EXPECT_TRUE(HasInk(painting, 4, 16, 12, 4)) << "the lower half of the second line";
    EXPECT_TRUE(HasInk(painting, 4, 24, 12, 12));
    EXPECT_TRUE(HasInk(painting, 4, 40, 12, 4));
    EXPECT_FALSE(HasInk(painting, 0, 0, 64, 16));
    EXPECT_FALSE(HasInk(painting, 0, 44, 64, 20));

    host::Painter::GetInstance().BeginPicture({0, 0, 0, 1});
    SetText(layout, -1, 28, layout.GetText());
    layout.Draw(painting.G(), 4, 16, 24);
    EXPECT_TRUE(HasInk(painting, 4, 24, 12, 12)) << "a box may be open to the right";
}

TEST_F(JapaneseTextLayout, MatricesMoveTheRunsTogether) {
    Painting painting;
    for (const auto& [matrix, size] : {std::pair(Matrix::Scale(2, 2, 0, 0), 24),
                                       std::pair(Matrix::Scale(1, 0.5F, 0, 0), 6)}) {  // never flat characters
        host::Painter::GetInstance().BeginPicture({0, 0, 0, 1});
        painting.G().PushMatrix(matrix);
        // The color tag splits the text into two runs, which must stay side by side under the
        // matrix. At scale 2 they cover 8 to 32 and 32 to 56; with only the height halved, both
        // shrink to 6 by 6.
        TextLayout::Draw(painting.G(), "国<co=FFFF00>国</co>", 8, 8, Graphics::WHITE, 0, false);
        painting.G().PopMatrix();
        EXPECT_TRUE(HasInk(painting, 8, 8, size, size));
        EXPECT_TRUE(HasInk(painting, 8 + size, 8, size, size));
        EXPECT_FALSE(HasInk(painting, 8 + 2 * size, 0, 64 - 8 - 2 * size, 64));
        EXPECT_FALSE(HasInk(painting, 0, 9 + size, 64, 64 - 9 - size));
    }
}

TEST_F(JapaneseTextLayout, PicturesStandBetweenCharacters) {
    Painting painting;
    const Ref<Seb> dot =
        MakeRef<Seb>(SebWriter().Head(1, 1).Layer(1).Shape(0, Seb::TEXID_FRECT, 0, 0, 10, 10, {255, 255, 0, 0}));
    ResourceManager package;
    dot->Resource = &package;
    TextLayout::AddPictograph("dot", dot, 0, 0, 0, 0, 2, 50, false);
    Font large;
    large.SetSize(24);
    // The dot takes 12 between two characters of 24, while an unknown name takes no room and draws
    // nothing.
    EXPECT_EQ(TextLayout::StringWidth(large, "国<pic=dot,x>国"), 24 + 12 + 24);
    EXPECT_EQ(TextLayout::StringWidth(large, "国<pic=none>国"), 48);

    painting.G().PushFont(large);
    // The text is black and leaves no ink, so the rows show the dot alone: ten by ten pixels with
    // its corner at 28, 20, to the right of the 24 that the character takes.
    TextLayout::Draw(painting.G(), "国<pic=dot,,,2>", 0, 20, Graphics::BLACK, 0, false);
    EXPECT_EQ(painting.Rows(27, 19, 12, 12), R"(
............
.##########.
.##########.
.##########.
.##########.
.##########.
.##########.
.##########.
.##########.
.##########.
.##########.
............)");
}

}  // namespace
}  // namespace sorel

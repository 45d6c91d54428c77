/*
 * Draws text into off-screen targets and checks the box of the pixels it fills, and compares what
 * Measure says with fixed sizes. Further tests cover letters the first font lacks, more glyphs
 * than memory holds, and the choice of a font by name. The painter is shared, so each PushTarget
 * needs its PopTarget before the test ends.
 */
#include <gtest/gtest.h>

#include "Pixels.h"
#include "core/Text.h"
#include "host/draw/HostFont.h"
#include "host/draw/Painter.h"
#include "host/draw/RenderTarget.h"
#include "host/draw/TextStyle.h"

namespace sorel::host {
namespace {

TEST(LabelTest, CharactersFillTheirLine) {
    Painter& painter = Painter::GetInstance();
    for (int size : {12, 24, 36}) {
        const TextStyle style = {.size = size, .color = {1, 1, 1, 1}};
        RenderTarget target(100, 100);
        painter.PushTarget(target);
        // The place lies between pixels and has to be rounded, to 20 and 10, as the limits below
        // expect.
        painter.DrawLabel("国", style, 20.4f, 9.6f);
        painter.PopTarget();
        // The gap around a full character is at most an eighth of the line.
        const Picture::Box ink = Picture(target).Bounds();
        // For size 12 the gap is 12 / 8 + 1 = 2: the ink starts between 20 and 22 and ends between
        // 30 and 32.
        const int gap = size / 8 + 1;
        EXPECT_GE(ink.x, 20);
        EXPECT_LE(ink.x, 20 + gap);
        EXPECT_GE(ink.x + ink.width, 20 + size - gap);
        EXPECT_LE(ink.x + ink.width, 20 + size);
        EXPECT_GE(ink.y, 10);
        EXPECT_LE(ink.y, 10 + gap);
        EXPECT_GE(ink.y + ink.height, 10 + size - gap);
        EXPECT_LE(ink.y + ink.height, 10 + size);
    }
}

TEST(LabelTest, MeasuresWhatIsDrawn) {
    const TextStyle style = {.size = 24};
    EXPECT_EQ(style.Measure("国語"), (Vec2{48, 24}));
    // The break at the end opens a third, empty line: 3 × 24 = 72. The widest line counts, 2 × 24
    // = 48.
    EXPECT_EQ(style.Measure("ｱ\n国語\n"), (Vec2{48, 72}));
    // Empty text has no width but keeps the height of one line.
    EXPECT_EQ(style.Measure(""), (Vec2{0, 24}));
    // Sizes are capped at 256.
    EXPECT_EQ((TextStyle{.size = 1000000}.Measure("国")), (Vec2{256, 256}));
}

// What no font has is a box as wide as a Japanese character.
TEST(LabelTest, LettersThatTheFirstFontLacksComeFromTheSecond) {
    const TextStyle style = {.size = 24};
    EXPECT_EQ(style.Measure("\U0010FFFD").x, 24);
    for (const char* letter : {"ğ", "ş", "İ", "ł", "ž", "ő", "ț", "ū", "ї", "ب"}) {
        // Narrower than the box for missing letters, so a font really has the letter.
        EXPECT_LT(style.Measure(letter).x, 24) << letter;
    }
}

TEST(LabelTest, EveryCharacterSurvivesMoreOfThemThanFitInMemory) {
    Painter& painter = Painter::GetInstance();
    RenderTarget target(300, 300);
    painter.PushTarget(target);
    painter.DrawLabel("国", {.size = 256, .color = {1, 1, 1, 1}}, 0, 0);
    // These 250 characters are drawn at x = 1000, beyond the target's 300 pixels. They leave no
    // ink there, but their large glyphs crowd the first one out of memory.
    for (char32_t character = 0x4E00; character < 0x4E00 + 250; character++) {
        std::string text;
        text::Append(text, character);
        painter.DrawLabel(text, {.size = 255, .color = {1, 1, 1, 1}}, 1000, 0);
    }
    const Picture::Box first = Picture(target).Bounds();
    painter.Clear(true, false, false);
    painter.DrawLabel("国", {.size = 256, .color = {1, 1, 1, 1}}, 0, 0);
    // Drawn again after a clear, the character has to fill the same box as before. The width is
    // checked too, since two empty boxes would also be equal.
    EXPECT_EQ(Picture(target).Bounds(), first);
    EXPECT_GT(first.width, 200);
    painter.PopTarget();
}

TEST(LabelTest, FontsGoByLanguage) {
    // The addresses are compared, because the default has to be the built-in font itself and not
    // one like it.
    EXPECT_TRUE(HostFont::Load("Fonts/default") == &HostFont::BuiltIn());
    EXPECT_TRUE(HostFont::Load("Fonts/default-fr") == nullptr);
    EXPECT_EQ(HostFont::Load("Fonts/default-zh")->Name(), "Noto Sans CJK SC");
}

}  // namespace
}  // namespace sorel::host

/*
 * Covers the sizes that fonts arrive at through presets, pixels, the font scale and the reduction
 * for other languages, and how TextFormat and TextContents keep what they are given. The font
 * scale and the language are global, so they are set before the font that is to be measured gets
 * its size.
 */
#include "text/font/Font.h"

#include <gtest/gtest.h>

#include "app/TestApplication.h"
#include "base/java/JThread.h"
#include "base/runtime/Config.h"
#include "graphics/Graphics.h"
#include "text/font/LocalizedFont.h"
#include "text/font/TextContents.h"
#include "text/font/TextFormat.h"
#include "text/language/Language.h"

namespace sorel {
namespace {

// The font takes the scale up before it gets its size, and the global goes back to 100 before the
// height is read, so the result shows what the font itself has kept.
int Height(int size, bool usePreset, int percent = 100) {
    Font font;
    Font::SetScale(percent);
    font.UpdateFontScale();
    font.SetSize(size, usePreset);
    Font::SetScale(100);
    return font.GetHeight();
}

TEST(Font, PresetsAndPixels) {
    EXPECT_EQ(Height(Font::SIZE_LARGE, true), 30);
    EXPECT_EQ(Height(2, false), 2);
    EXPECT_EQ(Height(40, true), 40);
    // 85 percent of the small preset's 12 is 10.2, which ends as 10.
    EXPECT_EQ(Height(Font::SIZE_SMALL, true, 85), 10);
    EXPECT_EQ(Height(-1, true), 12);  // there is no such size
}

TEST(Font, AHeightHoldsWhateverTheFontScale) {
    Config::LANGUAGE = Language::ENGLISH;
    const TextFormat format("24");
    for (const int percent : {70, 85, 100, 130}) {
        Font::SetScale(percent);
        for (int height = 3; height < 60; height++) {
            Font font;
            font.SetHeight(height);
            EXPECT_EQ(font.GetHeight(), height);
            { const varnu::ui::LocalizedFont localized(font, format); }
            // By now a LocalizedFont with a format of 24 has come and gone, and its end must have
            // put the old height back.
            EXPECT_EQ(font.GetHeight(), height);
        }
    }
}

TEST(Font, LongerLanguagesAreSmaller) {
    const auto localized = [](int height) {
        Font font;
        font.SetSize(height, false);
        return font.GetLocalizeScale();
    };
    // The results fit five sixths, rounded: 9 gives 7.5 and so 8, 8 gives 6.67 and so 7.
    EXPECT_EQ(localized(24), 20);
    EXPECT_EQ(localized(12), 10);
    EXPECT_EQ(localized(9), 8);
    EXPECT_EQ(localized(8), 7);
}

TEST(FontThreads, AWorkerMeasuresAsTheUiThreadDoes) {
    TestApplication app;
    app.create = [&] { app.forms.Push(MakeRef<TraceForm>("a")); };
    app.Start();
    std::atomic<float> width = 0;
    JThread([&] {
        Font font;
        font.SetSize(24);
        width = font.StringWidthF("国国");
    }).Start();
    // Frames keep running while the worker measures. A width of 0 means that it isn't done yet,
    // and after 1000 frames the loop gives up, so that a stuck worker fails the check instead of
    // hanging the test.
    for (int i = 0; i < 1000 && width == 0; i++) app.Run(1);
    EXPECT_EQ(width, 48);
}

TEST(TextFormat, ChangesWhatItNames) {
    struct Case {
        const char* format;
        int font;
        float x, y;
        int anchor;
    };
    // The parts are font, x, y and anchor. A sign adds, * and / scale, a bare number replaces, and
    // an empty part changes nothing. An anchor of 64 names only the vertical side, so the 1 in 17
    // = 16 + 1 stays and the result is 65.
    for (const Case& c : {Case{"", -1, 20, 30, 17}, Case{"12,+3.55,-2,34", 12, 23.5F, 28, 34},
                          Case{" , , *1.5 ", -1, 20, 45, 17}, Case{",100,/2,64,5,6", -1, 100, 15, 65}}) {
        const TextFormat format(c.format);
        SCOPED_TRACE(c.format);
        EXPECT_EQ(format.GetFont(), c.font);
        EXPECT_EQ(format.GetX(20), c.x);
        EXPECT_EQ(format.GetY(30), c.y);
        EXPECT_EQ(format.GetAnchor(17), c.anchor);
    }
    EXPECT_THROW(TextFormat(",+"), FormatException);
}

TEST(TextContents, KnowsWhatItWasGiven) {
    TextContents text("A");
    EXPECT_TRUE(text.IsSizeDefault() && text.IsColorDefault() && text.IsStyleDefault());
    text.SetFontSize(14);
    EXPECT_TRUE(!text.IsSizeDefault() && text.IsColorDefault() && text.IsStyleDefault());
    text.SetStyle(TextContents::Styles::Shadow);
    // With no second color given the shadow is black at an alpha of 64; a given one, like the 5
    // below, is kept.
    EXPECT_EQ(text.Color2(), Graphics::GetColorOfRGB(0, 0, 0, 64));
    EXPECT_EQ(TextContents("A", 1, TextContents::Styles::Bold, 5).Color2(), 5);
}

}  // namespace
}  // namespace sorel

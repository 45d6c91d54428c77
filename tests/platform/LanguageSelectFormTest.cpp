/*
 * Checks the panel for choosing a language: keys, taps, its drawing on a low screen, and the
 * address made for a spreadsheet. The fixture opens it through VarnuPlugin and reads the chosen
 * index as text. The languages are empty strings, since just their number shapes the panel.
 */
#include "platform/forms/LanguageSelectForm.h"

#include <gtest/gtest.h>

#include "Pixels.h"
#include "host/draw/Screen.h"
#include "host/threads/Clock.h"
#include "platform/FormStage.h"

namespace sorel {
namespace {

struct LanguagePanel : testing::Test {
    LanguagePanel() {
        host::Clock::UseVirtual();
        app.Start();
        app.Run(11);  // until touches count
        Config::FORM_LANGUAGESELECT = true;
        Config::INTERNET = false;  // only the languages
    }
    void Open(int count, int index) {
        VarnuPlugin::StartLanguagePanel(Array<std::string>(count), index, std::nullopt, 0);
        app.Run(3);
    }
    // The panel must have closed by now. Reading the result also clears it, so a second call gives
    // nothing.
    std::optional<std::string> Answer() {
        EXPECT_EQ(app.forms.GetTopForm(), app.ground);
        return VarnuPlugin::GetLanguagePanelResult().at(0);
    }

    FormStage app;
};

TEST_F(LanguagePanel, KeysGoRoundOneColumnOrTwo) {
    // Up to six languages stand in one column, where LEFT does nothing. Seven stand in two, filled
    // row by row: 6 is alone in the last row, DOWN from it goes on at the top of the other column,
    // 1, and UP from 1 leads back.
    const struct {
        int count, index, key;
        const char* answer;
    } cases[] = {
        {3, 1, Canvas::KEY_LEFT, "1"}, {3, 0, Canvas::KEY_UP, "2"}, {6, 5, Canvas::KEY_DOWN, "0"},
        {7, 6, Canvas::KEY_DOWN, "1"}, {7, 1, Canvas::KEY_UP, "6"}, {7, 6, Canvas::KEY_RIGHT, "0"},
    };
    for (const auto& c : cases) {
        Open(c.count, c.index);
        app.Press(c.key);
        app.Press(Canvas::KEY_SELECT);
        EXPECT_EQ(Answer(), c.answer) << c.count << " from " << c.index;
        EXPECT_EQ(Answer(), std::nullopt);
    }
    Open(3, 1);
    app.Press(Canvas::KEY_SOFT2);
    EXPECT_EQ(Answer(), std::nullopt);
}

TEST_F(LanguagePanel, ATapChoosesItsCell) {
    Open(7, 0);  // 128 high, from 149 down
    // Below a heading of 24 come rows of 26, so this is the middle of the third row. Its right
    // cell is 2 * 2 + 1 = 5.
    app.Tap(180, 149 + 24 + 26 * 2 + 13);
    EXPECT_EQ(Answer(), "5");
}

TEST(LowLanguagePanel, IsDrawnSmallerAndTakesTapsThere) {
    host::Screen::startWidth = 640;
    host::Screen::startHeight = 480;
    FormStage app;
    app.Start();
    Config::INTERNET = false;
    const auto list = MakeRef<LanguageSelectForm>(Array<std::string>(7), 0, std::nullopt);
    app.forms.Push(list);
    app.Run(11);
    constexpr int LEFT = 49, TOP = 86;
    const Picture screen = Picture::OfScreen();
    // Both points lie on the same row because the ground is striped; equal colours there show that
    // the panel doesn't reach this far left.
    EXPECT_EQ(screen.At(2 * (LEFT - 7), 2 * (TOP + 50)), screen.At(0, 2 * (TOP + 50)));
    EXPECT_TRUE(screen.Shows(2 * (LEFT + 222), 2 * (TOP + 90), 0xFFF3E4BC));
    app.Tap(LEFT + 222, TOP + 60);
    EXPECT_EQ(list->GetResults()[0], "5");
}

// Left as it is, the & would start another parameter and the slash another path segment.
TEST_F(LanguagePanel, ASheetsNameCantChangeItsQuery) {
    EXPECT_EQ(LanguageSelectForm::GetSpreadsheetURL("/?", "_ &="),
              "https://sheets.sorel.example/macros/s/%2F%3F/exec?sheetName=_%20%26%3D");
}

}  // namespace
}  // namespace sorel

/*
 * Checks the input panel and the dialog that are drawn inside the window, by keys, by touch and by
 * single pixels. Open shows a fresh panel whose callback writes the answer to result, and the
 * tests then press or tap until it is answered. Dialogs go through StartGUI_Dialog, IsEndGUI and
 * GetGUI_Result, in that order.
 */
#include <gtest/gtest.h>

#include "Pixels.h"
#include "app/OneScreen.h"
#include "app/form/Dialog.h"
#include "platform/bridge/VarnuPlugin.h"
#include "platform/panel/MainPanel.h"

namespace sorel {
namespace {

using host::HostKey;
using varnu::ui::Dialog;

struct DrawnInput : testing::Test {
    OneScreen app{480, 720};
    // Starts with a text that no case expects, because nullopt is itself an answer: that of a
    // cancelled panel.
    std::optional<std::string> result = "not answered";

    DrawnInput() {
        app.configure = [] { Config::GUI_INPUTPANEL = true; };
        app.form->draw = [](Graphics& g) { g.FillRect(0, 0, 480, 720, Rgb(0x40A0C0)); };
        app.Start();
    }
    void Open() {
        app.Run(3);  // the guard after the last one
        const auto panel = MakeRef<zrt::panel::MainPanel>("島の名前", "島", 14, 2, std::nullopt);
        panel->Show(Canvas::GetInstance(), [this](const auto& answer) { result = answer; });
        app.Run(1);
    }
};

TEST_F(DrawnInput, ANameIsTypedInsideTheWindowWhileTheFormsWait) {
    Open();
    // Drops what the forms traced so far, so that the later Take covers just the frames of typing.
    TraceForm::Take();
    app.Input().Type("z ab");
    for (const int key : {int{'z'}, int{HostKey::SPACE}, int{HostKey::LEFT}, int{HostKey::BACKSPACE}}) app.Press(key);
    app.SavePicture("drawn-input");
    // Each part of the form's 0x40A0C0 is halved to 0x205060, so the form still shows, dimmed,
    // around the panel.
    EXPECT_TRUE(Picture::OfScreen().Shows(5, 5, 0xFF205060));
    EXPECT_TRUE(Picture::OfScreen().Shows(5, 360, 0xFF1A1A1F));
    EXPECT_EQ(TraceForm::Take().find("Update"), std::string::npos);
    EXPECT_EQ(result, "not answered");
    app.Press(HostKey::RETURN);
    EXPECT_EQ(result, "島z b\b");
    EXPECT_THROW(VarnuPlugin::ShowFepPanel("", "", 0, "", "", 0), InvalidOperationException);
}

TEST_F(DrawnInput, EndsByKeysAndByTouch) {
    // After DOWN, RETURN cancels, and one RIGHT more leads to the button that accepts. The
    // expected answers alternate, so a result left over from the case before would fail the next.
    const std::pair<std::vector<int>, std::optional<std::string>> CASES[] = {
        {{HostKey::RIGHT, HostKey::RETURN}, "島"},
        {{HostKey::DOWN, HostKey::RETURN}, std::nullopt},
        {{HostKey::DOWN, HostKey::RIGHT, HostKey::RETURN}, "島"},
        {{HostKey::ESCAPE}, std::nullopt},
    };
    for (const auto& [keys, expected] : CASES) {
        Open();
        for (const int key : keys) app.Press(key);
        EXPECT_EQ(result, expected) << keys.size();
    }
    EXPECT_EQ(TraceForm::Take().find("Back"), std::string::npos);
    Open();
    app.Tap(360, 450);
    EXPECT_EQ(result, "島");
}

TEST_F(DrawnInput, ADialogAnswersWithItsSelectedButton) {
    struct Case {
        int type;
        std::optional<std::string> cmds;
        int rights, result;
    };
    // A dialog with its own labels answers with the button's index: one RIGHT from a reaches b,
    // which is 1.
    const Case CASES[] = {{Dialog::DIALOG_INFO, {}, 1, Dialog::BUTTON_OK},
                          {Dialog::DIALOG_YESNO, {}, 3, Dialog::BUTTON_NO},
                          {7, "a,b,c", 1, 1},
                          {Dialog::DIALOG_YESNOCANCEL, {}, 2, Dialog::BUTTON_CANCEL}};
    std::string message;
    for (int i = 0; i < 12; i++) message += "A message that is too long for its box. ";
    for (const Case& c : CASES) {
        app.Run(3);
        app.StartGUI_Dialog(c.type, "Two<br>lines", message, c.cmds);
        for (int i = 0; i < c.rights; i++) app.Press(HostKey::RIGHT);
        app.SavePicture("drawn-dialog");
        EXPECT_FALSE(app.IsEndGUI());
        app.Press(HostKey::RETURN);
        EXPECT_TRUE(app.IsEndGUI());
        EXPECT_EQ(app.GetGUI_Result(), c.result);
    }
}

}  // namespace
}  // namespace sorel

/*
 * Checks that a dialog drawn as a form answers through its function when the player presses a
 * button.
 */
#include "app/form/Dialog.h"

#include <gtest/gtest.h>

#include "app/OneScreen.h"
#include "platform/forms/DialogForm.h"

namespace sorel {
namespace {

using varnu::ui::Dialog;

TEST(Dialog, TheDrawnFormAnswersLater) {
    OneScreen app;
    app.Start();
    Config::GUI_DIALOG = true;
    int answer = 0;
    {
        Dialog dialog(Dialog::DIALOG_YESNO, "Title");
        dialog.SetText("one<br>two\thttp://page.example");
        dialog.SetButtons({{"a", "b"}});
        // The answer comes after the Dialog object is gone, so the function may refer only to what
        // outlives the block.
        dialog.Show([&](int button) { answer = button; });
    }
    app.Run(DialogForm::FRAME_MAX);
    EXPECT_EQ(answer, 0);
    ASSERT_TRUE(Dialog::Current());
    // The first button is chosen at the start; RIGHT moves to the second, which is the no.
    app.Press(host::HostKey::RIGHT);
    app.Press(host::HostKey::RETURN);
    EXPECT_EQ(answer, Dialog::BUTTON_NO);
    EXPECT_FALSE(Dialog::Current());
}

}  // namespace
}  // namespace sorel

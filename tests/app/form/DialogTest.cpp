#include "app/form/Dialog.h"

#include <gtest/gtest.h>

#include "app/TestApplication.h"

namespace sorel {
namespace {

using varnu::ui::Dialog;

TEST(Dialog, TheDrawnFormAnswersLater) {
    std::string shown;
    Dialog::StartForm = [&](int type, const std::string& title, const std::string& message,
                            const std::optional<std::string>& buttons) {
        shown = std::to_string(type) + title + "|" + message + "|" + buttons.value_or("none");
    };
    Config::GUI_DIALOG = true;
    int answer = 0;
    {
        Dialog dialog(Dialog::DIALOG_YESNO, "Title");
        dialog.SetText("one<br>two\thttp://page.example");
        dialog.SetButtons({{"a", "b"}});
        dialog.Show([&](int button) { answer = button; });
    }
    EXPECT_EQ(shown, "3Title|one\ntwo|a,b");
    EXPECT_EQ(answer, 0);
    ASSERT_TRUE(Dialog::Current());
    Dialog::Finish(Dialog::BUTTON_NO);
    EXPECT_EQ(answer, Dialog::BUTTON_NO);
    EXPECT_FALSE(Dialog::Current());
}

}  // namespace
}  // namespace sorel

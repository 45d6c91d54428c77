/*
 * Checks the dialog that the framework draws itself: which button keys and taps choose, and how
 * the answer reaches the caller. A test opens a DialogForm above the plain ground form, sends
 * input through FormStage and reads the outcome. GetResult and IsEnd are static and tell of the
 * dialog opened last, so a test has to finish with one before it opens the next. The last test
 * comes from the other side, with a Dialog shown by a worker thread.
 */
#include "platform/forms/DialogForm.h"

#include <gtest/gtest.h>

#include "app/form/Dialog.h"
#include "base/java/JThread.h"
#include "host/threads/Clock.h"
#include "platform/FormStage.h"
#include "storage/RecordStore.h"

namespace sorel {
namespace {

using varnu::ui::Dialog;

struct DialogForms : testing::Test {
    DialogForms() {
        host::Clock::UseVirtual();
        app.Start();
        app.Run(11);  // until touches count
    }
    Ref<DialogForm> Open(int type, const std::optional<std::string>& cmds = {}, bool vertical = false) {
        const auto form = MakeRef<DialogForm>(type, "title", "message", cmds, vertical);
        app.forms.Push(form);
        app.Run(3);
        return form;
    }

    FormStage app;
};

TEST_F(DialogForms, AnswerWithTheButtonOfTheirType) {
    constexpr int OK = Canvas::KEY_SELECT, LEFT = Canvas::KEY_LEFT, RIGHT = Canvas::KEY_RIGHT;
    // The focus starts on the first button and goes round: in the last case, LEFT twice leads from
    // 0 to 3 to 2. The error and info types have one button, whatever cmds says. A dialog of type
    // 5 answers with the button's index.
    const struct {
        int type;
        std::optional<std::string> cmds;
        std::vector<int> keys;
        int result;
    } cases[] = {
        {Dialog::DIALOG_ERROR, {}, {RIGHT, OK}, Dialog::BUTTON_OK},
        {Dialog::DIALOG_INFO, "a,b", {RIGHT, OK}, Dialog::BUTTON_OK},
        {Dialog::DIALOG_YESNO, {}, {OK}, Dialog::BUTTON_YES},
        {Dialog::DIALOG_YESNO, {}, {RIGHT, Canvas::KEY_DOWN, OK}, Dialog::BUTTON_NO},
        {Dialog::DIALOG_YESNO, {}, {Canvas::KEY_SOFT1, Canvas::KEY_SOFT2}, DialogForm::RESULT_BACK},
        {Dialog::DIALOG_YESNOCANCEL, {}, {LEFT, OK}, Dialog::BUTTON_CANCEL},
        {5, {}, {OK}, 0},
        {5, "a,b,c,d", {LEFT, LEFT, OK}, 2},
    };
    for (const auto& c : cases) {
        const Ref<DialogForm> form = Open(c.type, c.cmds);
        for (const int key : c.keys) {
            // The dialog must still be open before each key, so just the last key of a case may
            // close it.
            EXPECT_EQ(DialogForm::GetResult(), DialogForm::RESULT_OPEN);
            EXPECT_FALSE(DialogForm::IsEnd());
            app.Press(key);
        }
        EXPECT_TRUE(DialogForm::IsEnd());
        EXPECT_EQ(form->result_, c.result) << c.type;
        EXPECT_EQ(DialogForm::GetResult(), c.result);
    }
}

TEST_F(DialogForms, TakeTapsOnTheirButtonsAndASingleOneAnywhere) {
    Open(5);
    app.Tap(3, 3);
    EXPECT_EQ(DialogForm::GetResult(), 0);
    Open(5, "a,b,c");  // 76 high
    app.Tap(3, 3);
    EXPECT_FALSE(DialogForm::IsEnd());
    app.Tap(186, 239);
    EXPECT_EQ(DialogForm::GetResult(), 2);
    // The 42 units more are two further rows of 21. A centred box grows by 21 both ways, so the
    // middle button now lies at the height where the single row was.
    Open(5, "a,b,c", true);  // 118 high
    app.Tap(120, 239);
    EXPECT_EQ(DialogForm::GetResult(), 1);
}

TEST_F(DialogForms, OnlyTheDesktopEditionDeletesTheSavesAtTheTenthZero) {
    RecordStore::Setup();
    const RecordStore store = RecordStore::OpenRecordStore(0);
    store.WriteRecord(1, {1});
    Open(Dialog::DIALOG_INFO);
    // Ten presses under the former application type delete nothing. After the change nine still
    // leave the record, and the tenth removes it.
    for (int i = 0; i < 10; i++) app.Press(Canvas::KEY_0);
    Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
    for (int i = 0; i < 9; i++) app.Press(Canvas::KEY_0);
    EXPECT_TRUE(store.ExistRecord(1));
    app.Press(Canvas::KEY_0);
    EXPECT_FALSE(store.ExistRecord(1));
}

using DialogFormThreads = DialogForms;

TEST_F(DialogFormThreads, AWorkersDialogIsDrawnAndTellsItsAnswer) {
    Config::GUI_DIALOG = true;
    int answer = 0;
    JThread([&] { Dialog(Dialog::DIALOG_YESNO, "title").Show([&](int button) { answer = button; }); }).Start();
    // IsEnd is true until the worker's dialog appears, so this waits for it to open, for 200
    // frames at most. Keys pressed earlier would miss it.
    for (int frame = 0; frame < 200 && DialogForm::IsEnd(); frame++) app.Run(1);
    app.Run(3);
    app.Press(Canvas::KEY_RIGHT);
    app.Press(Canvas::KEY_SELECT);
    EXPECT_EQ(answer, Dialog::BUTTON_NO);
    EXPECT_FALSE(Dialog::Current());
}

}  // namespace
}  // namespace sorel

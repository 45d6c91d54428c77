/*
 * Opens the text panel over a running application and compares the answer that reaches the caller
 * with what was typed. Text comes in by simulated keys, or from answers queued in TextEntry before
 * the panel is shown. A refused text ends in a warning, which the fixture catches at the Java call
 * showDialog, and the panel then opens again until it gets a valid text or none. The panel answers
 * through a delegate, or as the return value of a blocking call on a worker thread, and needs
 * frames from app.Run for both.
 */
#include <gtest/gtest.h>

#include "app/TestApplication.h"
#include "base/java/JThread.h"
#include "host/dialogs/TextEntry.h"
#include "host/input/Input.h"
#include "host/java/JavaTable.h"
#include "host/threads/Clock.h"
#include "platform/panel/MainPanel.h"

namespace sorel {
namespace {

using zrt::panel::MainPanel;

// In mode 2 the panel ends a changed text with this mark. An unchanged text comes back as it was
// given, and in mode 0 the answer carries no mark.
const std::string MARK = "\b";

// A form opens a panel in its first update; warnings are written down.
struct NamePanel : testing::Test {
    TestApplication app;
    Ref<TraceForm> form = MakeRef<TraceForm>("a");
    std::vector<std::string> warnings;
    // Differs from nullopt, which is a real answer: the player gave up.
    std::optional<std::string> result = "not answered";

    NamePanel() {
        host::Clock::UseVirtual();
        app.create = [this] { app.forms.Push(form); };
        app.Start();
        // One frame puts the form to work before a panel is opened over it.
        app.Run(1);
        // Stands in for the warning dialog. The third argument is its text, and the returned 1
        // closes it at once, so no test waits for a button.
        host::JavaTable::Set("varnu.android.plugin.Utility#showDialog", [this](const host::JavaArguments& arguments) {
            warnings.push_back(arguments.at(2).As<std::string>());
            return 1;
        });
    }

    Ref<MainPanel> Open(const std::string& text, int maxLength, int mode = 2) {
        const auto panel = MakeRef<MainPanel>("島の名前", text, maxLength, mode, std::nullopt);
        // With a delegate Show returns at once and the answer arrives during a later frame. The
        // returned reference may be dropped; the panel still answers.
        panel->Show(Canvas::GetInstance(), [this](const auto& answer) { result = answer; });
        return panel;
    }
    void Confirm() {
        app.Run(30);  // it takes no answer at once
        // The key is held for a whole frame, so that the panel's update can see it go down.
        host::Input::GetInstance().KeyDown(host::HostKey::RETURN);
        app.Run(1);
        host::Input::GetInstance().KeyUp(host::HostKey::RETURN);
        app.Run(2);
    }
};

TEST_F(NamePanel, IsTypedInWhileTheFormsWait) {
    Canvas& canvas = Canvas::GetInstance();
    canvas.SetSoftLabel("決定", "戻る", std::nullopt, std::nullopt);
    canvas.UpdateSoftLabel();
    Open("島", 14);
    EXPECT_EQ(canvas.GetSoftLabel(0), "");
    // Empties the trace, so the check below sees just the frames that ran under the open panel.
    TraceForm::Take();
    host::Input::GetInstance().Type("島の/名");
    app.Run(2);
    EXPECT_EQ(TraceForm::Take().find("Update"), std::string::npos);
    Confirm();
    EXPECT_EQ(warnings, std::vector<std::string>{"システムの都合上 / | < > は使えません"});
    EXPECT_EQ(result, "not answered");

    // It is open again with what was typed.
    host::Input& input = host::Input::GetInstance();
    // Typing replaced the given 島, so the field holds 島の/名. Two backspaces at the end leave 島の,
    // and 名前 makes it 島の名前.
    for (const int key : {host::HostKey::END, host::HostKey::BACKSPACE, host::HostKey::BACKSPACE}) {
        input.KeyDown(key);
        app.Run(1);
        input.KeyUp(key);
        app.Run(1);
    }
    input.Type("名前");
    Confirm();
    EXPECT_EQ(result, "島の名前" + MARK);
    EXPECT_EQ(varnu::panel::FepPanel::Current(), nullptr);
    canvas.UpdateSoftLabel();
    EXPECT_EQ(canvas.GetSoftLabel(0), "決定");
    TraceForm::Take();
    app.Run(1);
    EXPECT_NE(TraceForm::Take().find("Update"), std::string::npos);
}

TEST_F(NamePanel, ASpellMayHoldEveryCharacter) {
    const Ref<MainPanel> panel = MakeRef<MainPanel>("秘密の呪文", "", 256, 2, std::nullopt);
    // The entry holds / | < >, which are refused by default, so without this line it would end in
    // a warning.
    panel->SetProhibition({});
    host::TextEntry::Answer("qZ/3|<x>+aB0==");
    panel->Show(Canvas::GetInstance(), [this](const auto& answer) { result = answer; });
    app.Run(2);
    EXPECT_EQ(result, "qZ/3|<x>+aB0==" + MARK);
    EXPECT_TRUE(warnings.empty());
}

TEST_F(NamePanel, ChecksWhatWasTyped) {
    // Under a limit of 10 a wide character counts two: あいうえお makes 10 and passes, one more a makes
    // 11 and fails. Mode 2 names that limit as 5 wide characters, mode 1 as 10 characters. Under a
    // limit of 3 characters are counted, so あいう passes and abcd fails. An unchanged text skips the
    // check, which is why six wide characters pass. In mode 2 a line break becomes a space and
    // outer spaces stay; mode 0 trims them.
    const struct {
        const char* before;
        int maxLength, mode;
        std::optional<std::string> entry;
        std::optional<std::string> result;
        const char* warning;
    } cases[] = {
        {"a\b", 10, 2, "a", "a\b", ""},  // unchanged: as the caller gave it
        {"あいうえおか", 10, 2, "あいうえおか", "あいうえおか", ""},
        {"a", 10, 2, " b\nc ", " b c \b", ""},
        {"a\b", 10, 0, " 12 ", "12", ""},
        {"12\b", 10, 0, "12", "12", ""},
        {"a", 10, 2, std::nullopt, std::nullopt, ""},
        {"a", 10, 2, " \u3000", std::nullopt, "名前を入力して下さい"},
        {"a", 10, 2, "';<", std::nullopt, "システムの都合上 '; は使えません"},
        {"a", 10, 2, "あいうえお", "あいうえお\b", ""},
        {"a", 10, 2, "あいうえおa", std::nullopt, "全角5文字以内にして下さい"},
        {"a", 10, 1, "あいうえおa", std::nullopt, "10文字以内にして下さい"},
        {"a", 3, 2, "あいう", "あいう\b", ""},
        {"a", 3, 2, "abcd", std::nullopt, "3文字以内にして下さい"},
    };
    for (const auto& c : cases) {
        warnings.clear();
        host::TextEntry::Answer(c.entry);
        // After a warning the panel opens again and would wait for ever; this second answer ends
        // it with nullopt.
        if (*c.warning != 0) host::TextEntry::Answer(std::nullopt);  // then the player gives up
        Open(c.before, c.maxLength, c.mode);
        app.Run(4);
        EXPECT_EQ(result, c.result) << c.entry.value_or("back");
        EXPECT_EQ(warnings, *c.warning == 0 ? std::vector<std::string>() : std::vector<std::string>{c.warning});
    }
}

TEST_F(NamePanel, BlocksAWorkerUntilItIsAnswered) {
    host::TextEntry::Answer("a/b");
    host::TextEntry::Answer("ab");
    JThread([this] {
        // This Show has no delegate and holds the worker until the answer is there, while app.Run
        // on the test's thread drives the panel. The slash in a/b costs one warning, then ab is
        // taken.
        result = MakeRef<MainPanel>("島の名前", "", 14, 2, std::nullopt)->Show(Canvas::GetInstance());
    }).Start();
    app.Run(6);
    EXPECT_EQ(result, "ab" + MARK);
    EXPECT_EQ(warnings.size(), 1U);
}

TEST_F(NamePanel, OpensAgainFromItsOwnDelegate) {
    host::TextEntry::Answer("first");
    host::TextEntry::Answer("second");
    const auto panel = MakeRef<MainPanel>("島の名前", "", 14, 2, std::nullopt);
    const std::string name(100, 'n');  // too long to lie in the delegate itself
    panel->Show(Canvas::GetInstance(), [this, name, &panel](const auto& first) {
        // The inner Show sets a new delegate while the old one still runs, yet name and first are
        // read after it. The running delegate must therefore stay alive to its end, and the second
        // answer must come later, or the assignment below would wipe it out.
        panel->Show(Canvas::GetInstance(), [this](const auto& second) { *result += *second; });
        result = name + *first;
    });
    app.Run(4);
    EXPECT_EQ(result, std::string(100, 'n') + "first" + MARK + "second" + MARK);
}

// The window may be closed while somebody is typing: nothing of the panel outlives the application.
TEST_F(NamePanel, MayStayOpenAtTheEnd) {
    const auto panel = MakeRef<MainPanel>("島の名前", "", 14, 2, std::nullopt);
    // The delegate owns a reference to the form, so a panel that is never released would keep the
    // form alive as well.
    panel->Show(Canvas::GetInstance(), [form = form](const auto&) { form->Pop(); });
    app.Terminate();
    host::Loop::GetInstance().Finish();
}

}  // namespace
}  // namespace sorel

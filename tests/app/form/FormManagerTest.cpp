/*
 * Checks the stack of forms: when a form is initialised, updated, finished and told of events, and
 * how the program ends. Tests change the stack from outside or from within a hook, run a frame,
 * and compare the order of hooks in the trace. Changes from outside are carried out in the next
 * frame, so their hooks appear in the string of the next Frame.
 */
#include <gtest/gtest.h>

#include "app/TestApplication.h"
#include "host/dialogs/Dialogs.h"
#include "host/input/Input.h"
#include "host/threads/Clock.h"
#include "online/managers/NotifyManager.h"

namespace sorel {
namespace {

struct FormManager : testing::Test {
    TestApplication app;
    FormManagerBase& forms = app.forms;
    Ref<TraceForm> a = MakeRef<TraceForm>("a");
    Ref<TraceForm> b = MakeRef<TraceForm>("b");

    FormManager() {
        host::Clock::UseVirtual();
        app.create = [this] { forms.Push(a); };
        // No frame is run here, so the Init of "a" belongs to the first Frame of a test.
        app.Start();
    }
    std::string Frame() {
        app.Run(1);
        return TraceForm::Take();
    }
};

TEST_F(FormManager, AFrameUpdatesTheTopFormOnce) {
    EXPECT_EQ(Frame(), "a.Init a.Update");
    EXPECT_EQ(Frame(), "a.Update");
    forms.Push(b);
    EXPECT_EQ(Frame(), "b.Init b.Update");
    EXPECT_EQ(Frame(), "b.Update");
}

TEST_F(FormManager, AnIncompleteUpdateIsCalledAgainInTheSameFrame) {
    int calls = 0;
    // False asks for another call. The fourth returns true and ends the frame's updates.
    a->update = [&] { return ++calls == 4; };
    EXPECT_EQ(Frame(), "a.Init a.Update a.Update a.Update a.Update");
}

TEST_F(FormManager, AFormThatPopsItselfHandsTheFrameToTheOneBelow) {
    forms.Push(b);
    Frame();
    // Finish and the update of the form below follow in the same frame, so no frame passes without
    // an update.
    b->update = [&] { return b->Pop(); };
    EXPECT_EQ(Frame(), "b.Update b.Finish a.Update");
    EXPECT_EQ(forms.GetFormsNum(), 1);
}

TEST_F(FormManager, AChangeToItselfInitialisesAgain) {
    Frame();
    bool change = true;
    // The first call finds change set, clears it and asks for the change. The second returns true
    // at once; without the exchange the form would change to itself forever.
    a->update = [&] { return !std::exchange(change, false) || forms.ChangeCurrentForm(a); };
    EXPECT_EQ(Frame(), "a.Update a.Init a.Update");
}

TEST_F(FormManager, AChangeOutsideOfHooksKeepsAFormThatIsThere) {
    forms.Push(b);
    Frame();
    // "a" lies below and was initialised before, so "b" finishes and "a" goes on without another
    // Init. "b" is gone by then, so changing back to it needs an Init.
    forms.ChangeCurrentForm(a);
    EXPECT_EQ(Frame(), "b.Finish a.Update");
    forms.ChangeCurrentForm(b);
    EXPECT_EQ(Frame(), "a.Finish b.Init b.Update");

    forms.Push(a);
    Frame();
    b->Pop();
    forms.ChangeCurrentForm(b);
    EXPECT_EQ(Frame(), "a.Finish b.Init b.Update") << "one that was leaving begins anew";
}

TEST_F(FormManager, AnIncompleteFinishIsAskedAgainAndDoesNotComeBackToLife) {
    Frame();
    forms.Push(b);
    Frame();
    int calls = 0;
    // Finish is called again until it returns true, and the form stays on the stack until then.
    // Afterwards it gets neither Update nor Finish.
    b->finish = [&] { return ++calls == 3; };
    b->Pop();
    while (forms.GetFormsNum() == 2) Frame();
    EXPECT_EQ(calls, 3);
    EXPECT_EQ(Frame(), "a.Update");
}

TEST_F(FormManager, AFailingFinishFailsOnce) {
    forms.Push(b);
    Frame();
    b->finish = []() -> bool { throw FormatException("broken"); };
    b->Pop();
    // Called directly, so that the exception reaches the test. The form is off the stack in spite
    // of it, and Finish isn't tried again.
    EXPECT_THROW(forms.Execute(), FormatException);
    EXPECT_EQ(TraceForm::Take(), "b.Finish");
    EXPECT_EQ(Frame(), "a.Update");
}

// The order of the stack after a push beside another form.
TEST_F(FormManager, PushesBesideAForm) {
    const Ref<TraceForm> c = MakeRef<TraceForm>("c");
    Frame();
    forms.Push(b);
    // The stack is a, b. With false the form goes right above "a" (a, c, b), with true right below
    // it (c, a, b). A form that is there already moves and isn't doubled.
    forms.Push(a, c, false);
    EXPECT_EQ(forms.GetFormIndex(c), 1);
    forms.Push(a, c, true);
    EXPECT_EQ(forms.GetFormIndex(c), 0);
    a->SetProcessMode(FormManagerBase::MODE_FINISH);
    // "a" is leaving, so "c" goes to the top instead: a, b, c.
    forms.Push(a, c, false);  // who leaves is no place to be
    EXPECT_EQ(forms.GetFormIndex(c), 2);
}

TEST_F(FormManager, MissedUpdatesAreCaughtUp) {
    a->SetFrameRate(true);
    Frame();
    // A frame has 50 ms. 20 ms too many need no second update, 110 ms get one, and 900 ms don't
    // get more than that. After 1100 ms nothing is caught up.
    const std::pair<int, std::string> cases[] = {
        {20, "a.Update"}, {110, "a.Update a.Update"}, {900, "a.Update a.Update"}, {1100, "a.Update"}};
    for (const auto& [late, expected] : cases) {
        // Sleeps on the virtual clock, ahead of the forms' update, so the delay counts in the same
        // frame.
        app.update = [late = late] { host::Clock::Sleep(late); };
        EXPECT_EQ(Frame(), expected) << late;
    }
}

TEST_F(FormManager, FormsHearOfPauseAndOfOneExit) {
    forms.Push(b);
    Frame();
    host::Application& host = app;
    host.HostPause(true);
    // The event goes to all forms from the top down before the first one is suspended; resuming
    // keeps the same order.
    EXPECT_EQ(TraceForm::Take(), "b.Event a.Event b.Suspend a.Suspend");
    host.HostPause(false);
    EXPECT_EQ(TraceForm::Take(), "b.Event a.Event b.Resume a.Resume");
    FormManagerBase::ProcessEvent(AppEventType::Exit);
    // The second exit reaches no form, so they can do their last work on the event without doing
    // it twice.
    FormManagerBase::ProcessEvent(AppEventType::Exit);
    EXPECT_EQ(TraceForm::Take(), "b.Event a.Event");
}

TEST_F(FormManager, FormsHearOfTheEndWhateverFailsBefore) {
    struct Failing : NotifyManager {
        void UpdateValues() override {}
        void DoNotify() override { throw FormatException("broken"); }
        void DoCancel() override {}
    } notifications;
    Frame();
    NotifyManager::instance = &notifications;
    host::Application& host = app;
    // The failure still comes out of HostQuit, but the form has had its event by then.
    EXPECT_THROW(host.HostQuit(), FormatException);
    EXPECT_EQ(TraceForm::Take(), "a.Event");
    // The pointer is static and the object local, so it has to be cleared before the test returns.
    NotifyManager::instance = nullptr;
}

TEST_F(FormManager, AHiddenApplicationUpdatesNothing) {
    Frame();
    host::Application& host = app;
    // Without the focus the form isn't updated, and with it the updates go on without another
    // Init.
    host.HostFocus(false);
    EXPECT_EQ(Frame(), "");
    host.HostFocus(true);
    EXPECT_EQ(Frame(), "a.Update");
}

TEST_F(FormManager, AFailureInAHookEndsTheProgram) {
    Frame();
    a->update = []() -> bool { throw FormatException("broken"); };
    // The answer has to be ready before the frame in which the failure opens its dialog.
    host::Dialogs::Answer({host::Dialogs::OK});
    Frame();
    EXPECT_TRUE(app.IsTermination());
    // The termination is noted in the frame of the failure; the loop quits after one more.
    Frame();
    EXPECT_TRUE(host::Loop::GetInstance().IsQuitting());
}

TEST(Application, EndsWhenItsCreationFails) {
    host::Clock::UseVirtual();
    TestApplication app;
    app.create = [&] {
        // Pushed before the failure, and still it never gets an Init, since the application
        // doesn't go on to update its forms.
        app.forms.Push(MakeRef<TraceForm>("a"));
        throw FormatException("broken");
    };
    host::Dialogs::Answer({host::Dialogs::OK});
    host::Dialogs::ExpectNone();
    app.Start();
    app.Run(2);
    EXPECT_EQ(TraceForm::Take(), "");
    EXPECT_TRUE(host::Loop::GetInstance().IsQuitting());
    EXPECT_EQ(host::Loop::GetInstance().Failures(), 0);
}

TEST_F(FormManager, TheDevicesBackKeyEndsTheProgramAfterAsking) {
    Frame();
    host::Input::GetInstance().KeyDown(host::HostKey::ESCAPE);
    host::Dialogs::Answer({host::Dialogs::YES});
    app.Run(3);
    // The form leaves the back key alone, so the question comes up. After the yes it hears the
    // exit event and is finished.
    EXPECT_EQ(TraceForm::Take(), "a.Back a.Update a.Event a.Finish");
    EXPECT_TRUE(host::Loop::GetInstance().IsQuitting());
}

TEST_F(FormManager, TheBackKeyAsksWhetherToEnd) {
    forms.Push(b);
    Frame();
    // The key goes down from the top form until one takes it, so "a" isn't asked here.
    b->takesBack = true;
    forms.ProcessBackKey();
    EXPECT_EQ(TraceForm::Take(), "b.Back");
    EXPECT_FALSE(forms.CheckShowTerminationDialog());

    b->takesBack = false;
    // With false nobody is asked whether to end, even though no form took the key.
    forms.ProcessBackKey(false);
    EXPECT_EQ(TraceForm::Take(), "b.Back a.Back");
    EXPECT_FALSE(forms.CheckShowTerminationDialog());

    // Answers for two dialogs, used in this order: after the no the forms go on, after the yes
    // they get the exit event and finish in the frame after.
    host::Dialogs::Answer({host::Dialogs::NO, host::Dialogs::YES});
    forms.ProcessBackKey();
    EXPECT_EQ(Frame(), "b.Back a.Back b.Update");
    forms.ProcessBackKey();
    EXPECT_EQ(Frame(), "b.Back a.Back b.Event a.Event");
    EXPECT_EQ(Frame(), "b.Finish a.Finish");
    // A form pushed while the program ends isn't kept, so the stack stays empty and the loop can
    // quit.
    forms.Push(a);
    Frame();
    EXPECT_EQ(forms.GetFormsNum(), 0);
    EXPECT_TRUE(host::Loop::GetInstance().IsQuitting());
}

}  // namespace
}  // namespace sorel

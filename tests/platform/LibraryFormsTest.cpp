/*
 * Drives the library's own forms through a running application: a test pushes a form or starts its
 * manager, runs frames, sends keys and taps, and then asks the form stack what lies on top.
 * Answers are read from the top form, from PlayerPrefs, and from pages, which collects the
 * addresses the application opens. Config and PlayerPrefs are set through static calls, so a test
 * sets what it needs before the form is opened. The second fixture starts an application of its
 * own to watch the splash screen hold back the ground form.
 */
#include "Pixels.h"
#include "Swallowed.h"
#include "app/SplashScreen.h"
#include "graphics/Varnulib.h"
#include "platform/DeviceTest.h"
#include "platform/forms/ControllerForm.h"
#include "platform/forms/GameoverForm.h"
#include "platform/forms/ReviewManager.h"
#include "platform/forms/SplashForm.h"
#include "platform/forms/TrophyManagementForm.h"
#include "platform/social/Trophy.h"
#include "storage/PlayerPrefs.h"

namespace sorel {
namespace {

using varnu::util::Trophy;

using LibraryForms = DeviceTest;

TEST_F(LibraryForms, TheReviewIsAskedForOnceAfterTheWait) {
    Config::URL_REVIEW = "https://store.example/review";
    ReviewManager::Start(3);
    // With a wait of 3 the third call answers true and the fourth is false again, so a caller
    // polling once a frame opens the form a single time.
    EXPECT_EQ((std::array{ReviewManager::Update(), ReviewManager::Update(), ReviewManager::Update(),
                          ReviewManager::Update()}),
              (std::array{false, false, true, false}));
    EXPECT_EQ(PlayerPrefs::GetInt(ReviewManager::PREF_STATE), ReviewManager::STATE_SHOW);
    app.Press(Canvas::KEY_SELECT);
    app.Run(25);
    // The key went in before the 25 frames ran, so an empty list here shows that it was dropped
    // and not kept for later.
    EXPECT_TRUE(pages.empty()) << "A key counted during the fade.";
    app.Tap(5, 5);
    EXPECT_TRUE(pages.empty());
    // Half the game height is where the form takes a tap as a yes; the corner tap before it opened
    // nothing.
    app.Tap(120, app.surfaces->view->GetGameHeight() / 2);
    EXPECT_EQ(pages, std::vector{Config::URL_REVIEW});
    EXPECT_EQ(app.TopId(), FormBase::FORMID_REVIEW);
    app.Tap(5, 5);
    ReviewManager::Initialize();
    ReviewManager::Start(-1);
    app.Run(2);
    EXPECT_EQ(app.forms.GetTopForm(), app.ground);
}

TEST_F(LibraryForms, AReviewThatWasWaitingComesAtOnceAfterARestart) {
    // The stored state alone must bring the form up: Start is not called, so no wait is counted
    // and the first Update answers true.
    PlayerPrefs::SetInt(ReviewManager::PREF_STATE, ReviewManager::STATE_START);
    EXPECT_TRUE(ReviewManager::Update());
    app.Run(25);
    app.Press(Canvas::KEY_SOFT2);
    EXPECT_EQ(app.forms.GetTopForm(), app.ground);
    EXPECT_TRUE(ReviewManager::IsFinish());
}

TEST_F(LibraryForms, TheSplashFormAsksUntilTheDamagedSaveMayGo) {
    const auto next = MakeRef<TraceForm>("next");
    const auto splash = MakeRef<SplashForm>(next);
    app.forms.Push(splash);
    // After 60 frames the form still stands in state 0. One more would take it on to the next
    // form, as the test after this one shows, so the state is forced here.
    app.Run(60);
    EXPECT_EQ(splash->ToString(), "SplashForm:0");
    splash->SetState(SplashForm::STATE_RESTART);
    app.Run(3);
    for (const int key : {Canvas::KEY_RIGHT, Canvas::KEY_SELECT}) app.Press(key);
    app.Run(3);
    EXPECT_EQ(splash->ToString(), "SplashForm:10");
    app.Press(Canvas::KEY_SELECT);
    app.Run(3);
    EXPECT_EQ(splash->ToString(), "SplashForm:6");
    app.Press(Canvas::KEY_SELECT);
    app.Run(4);
    // A count of one together with next on top means that the splash form and whatever lay under
    // it have left the stack.
    EXPECT_EQ(app.forms.GetFormsNum(), 1);
    EXPECT_EQ(app.forms.GetTopForm(), next);
}

TEST_F(LibraryForms, TheSplashFormGoesOnByItself) {
    const auto next = MakeRef<TraceForm>("next");
    const auto splash = MakeRef<SplashForm>(next);
    app.forms.Push(splash);
    app.Run(60);
    EXPECT_EQ(app.forms.GetTopForm(), splash);
    app.Run(1);
    EXPECT_EQ(app.forms.GetTopForm(), next);

    // The same object is pushed a second time, and from the state set by hand it must reach next
    // within four frames instead of 61.
    app.forms.Push(splash);
    app.Run(1);
    splash->SetState(SplashForm::STATE_RESUMECHECK);
    splash->StartCloudCheck();
    app.Run(4);
    EXPECT_EQ(app.forms.GetTopForm(), next);
}

TEST_F(LibraryForms, TheGameOverFormStays) {
    app.forms.Push(MakeRef<GameoverForm>());
    for (const int key : {Canvas::KEY_SELECT, Canvas::KEY_SOFT2}) app.Press(key);
    app.Tap(120, 200);
    EXPECT_EQ(app.TopId(), FormBase::FORMID_GAMEOVER);
}

TEST_F(LibraryForms, TheControllerHelpOpensOnceAndOnlyForTheCursor) {
    Config::JOYSTICK_ENABLE = true;
    Canvas::GetInstance().SetControllerType(Canvas::CONTROLLER_TYPE_SCREENCURSOR);
    ControllerForm::Start();
    ControllerForm::Start();
    app.Run(3);
    EXPECT_EQ(app.TopId(), FormBase::FORMID_CONTROLLER);
    Canvas::GetInstance().SetControllerType(Canvas::CONTROLLER_TYPE_JOYSTICK);
    app.Run(3);
    // Start was called twice. Once the controller type changes, the ground form must be on top, so
    // no second help form may be left above it.
    EXPECT_EQ(app.forms.GetTopForm(), app.ground);
}

TEST_F(LibraryForms, TrophiesAreListedButStayLockedOnAPhone) {
    Trophy::SetData(6);
    EXPECT_EQ(Trophy::LimitNum(), 6);
    EXPECT_TRUE(Trophy::IsUnlock(6));
    Trophy::StartAchievementSystem({"", "FIRST", "SECOND"});
    EXPECT_EQ(Trophy::LimitNum(), 128) << "An empty first slot is the platinum trophy's.";
    EXPECT_EQ(Trophy::GetAchievementIndex("SECOND"), 2);
    EXPECT_EQ(Trophy::GetAchievementIndex(""), -1);

    PlayerPrefs::SetInt("@STEAM_THANKS", 1);
    const auto form = MakeRef<TrophyManagementForm>();
    app.forms.Push(form);
    app.Run(2);
    for (const int key : {Canvas::KEY_DOWN, Canvas::KEY_SELECT}) app.Press(key);
    // The log names the chosen trophy, yet the trophy stays locked: choosing it here is a request
    // without effect.
    EXPECT_NE(form->GetLog().find("[SECOND]"), std::string::npos);
    EXPECT_FALSE(Trophy::IsUnlock(2));
    app.Run(20);
    EXPECT_EQ(form->GetLog(), "");
    // Two steps up from SECOND lies the entry that removes the stored key when it is selected.
    for (const int key : {Canvas::KEY_UP, Canvas::KEY_UP, Canvas::KEY_SELECT}) app.Press(key);
    EXPECT_FALSE(PlayerPrefs::HasKey("@STEAM_THANKS"));
}

struct SplashScreenTest : testing::Test {
    struct Desktop : FormStage {
        void OnConfig() override {
            // The base runs first, so that its settings can't overwrite the two that follow.
            FormStage::OnConfig();
            Config::HOST_EDITOR = true;
            Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
        }
    } app;
    int finished = 0;

    SplashScreenTest() {
        host::Clock::UseVirtual();
        // An unusual rate, so that the failing case can tell a restored value from one that the
        // splash screen set.
        host::Loop::GetInstance().targetFrameRate = 7;
        // The callback is in place before Start, so an early finish would be counted too.
        SplashScreen::OnFinishedMethod = [this] { finished++; };
        app.Start();
    }
};

TEST_F(SplashScreenTest, HoldsTheGameBackForThreeSeconds) {
    app.Run(175);
    // The ground form must get no update in 175 frames and must have one after 190. At 60 frames a
    // second three seconds are 180 frames, between the two.
    EXPECT_EQ(TraceForm::Take().find("Update"), std::string::npos);
    app.Run(15);
    EXPECT_EQ(finished, 1);
    EXPECT_NE(TraceForm::Take().find("ground.Update"), std::string::npos);
}

TEST_F(SplashScreenTest, OneThatFailsLeavesPaintAndFrameRateAsTheyWere) {
    ExpectSwallowed("The splash screen");
    // Taking the resource away after the start makes the splash screen fail in its first frame.
    // The failure was announced above, so it is expected to be swallowed.
    Varnulib::resource = nullptr;
    app.Run(1);
    EXPECT_EQ(host::Loop::GetInstance().targetFrameRate, 7);
    app.Run(2);
    EXPECT_NE(TraceForm::Take().find("ground.Draw"), std::string::npos);
}

}  // namespace
}  // namespace sorel

/*
 * Opens ready-made forms and an advert, each as a gallery page of its own. Staged wraps a script
 * in a page that makes a FormStage and calls the script with a rising frame number. A script opens
 * its screen in frame 1, and where more is needed it changes the state or presses a key in a later
 * frame. The last page has no script and differs by its configuration instead.
 */
#include <fmt/format.h>

#include "base/java/JThread.h"
#include "gallery/Gallery.h"
#include "host/draw/Screen.h"
#include "host/java/JavaTable.h"
#include "platform/FormStage.h"
#include "platform/ads/InterstitialAd.h"
#include "platform/forms/ControllerForm.h"
#include "platform/forms/GameoverForm.h"
#include "platform/forms/ReviewManager.h"
#include "platform/forms/SocialForm.h"
#include "platform/forms/SplashForm.h"
#include "platform/forms/TrophyManagementForm.h"
#include "platform/social/Leaderboard.h"
#include "platform/social/Trophy.h"

// The framework's ready-made screens that the game doesn't open.
namespace sorel::gallery {
namespace {

using varnu::ad::InterstitialAd;

// What the script does in the first frame is open in the second, where it is asked again.
using Script = std::function<void(FormStage& stage, int frame)>;

// The returned page holds copies of its arguments and makes a fresh stage on each call. For a wide
// page the start size of the screen is set inside the factory, not at registration, so that merely
// listing the page doesn't change the static size for the others.
Page Staged(const char* name, int frames, const Script& script, bool wide = false) {
    return {name, frames, [=] {
                if (wide) host::Screen::startWidth = 854, host::Screen::startHeight = 480;
                Own<FormStage> stage = MakeOwn<FormStage>();
                // The counter lives in the lambda, so each stage counts for itself, and it is
                // raised before the call, which makes the first frame 1. The stage is held by
                // reference because it owns this function; an owning pointer would form a cycle.
                stage->update = [script, &stage = *stage, frame = 0]() mutable { script(stage, ++frame); };
                return stage;
            }};
}

void Review(FormStage&, int frame) {
    if (frame == 1) ReviewManager::Start(-1);
}

void Gameover(FormStage& stage, int frame) {
    if (frame == 1) stage.forms.Push(MakeRef<GameoverForm>());
}

void Controller(FormStage&, int frame) {
    if (frame != 1) return;
    Config::JOYSTICK_ENABLE = true;
    Canvas::GetInstance().SetControllerType(Canvas::CONTROLLER_TYPE_SCREENCURSOR);
    ControllerForm::Start();
}

Script Splash(int state) {
    return [state](FormStage& stage, int frame) {
        if (frame == 1) stage.forms.Push(MakeRef<SplashForm>(MakeRef<TraceForm>("next")));
        // The cast relies on the splash form still being on top of the stack in frame 2.
        if (frame == 2) stage.forms.GetTopForm().Cast<SplashForm>()->SetState(state);
    };
}

Script Social(int state) {
    return [state](FormStage& stage, int frame) {
        // The data is set before the form is made, so the form can already find a leaderboard. The
        // tab splits the id from the name.
        if (frame == 1) Leaderboard::SetData({"1\tweekly"}), stage.forms.Push(MakeRef<SocialForm>());
        if (frame == 2) stage.forms.GetTopForm().Cast<SocialForm>()->SetState(state);
    };
}

void Trophies(FormStage& stage, int frame) {
    if (frame == 1) {
        Array<std::string> ids(20);
        // Gives ISLE_00 to ISLE_19; the padding keeps the ids equally long.
        for (int i = 0; i < ids.Length(); i++) ids[i] = fmt::format("ISLE_{:02}", i);
        varnu::util::Trophy::StartAchievementSystem(ids);
        stage.forms.Push(MakeRef<TrophyManagementForm>());
    }
    // Frame 2 is left for the form to open, so that the key reaches it and not the empty stage.
    if (frame == 3) Canvas::GetInstance().KeyClick(Canvas::KEY_SELECT);
}

// An advert that stays in that state.
Script Advert(int state) {
    return [state](FormStage&, int frame) {
        if (frame != 1) return;
        // Replies for the host's Java calls. The start call returns an object of the class
        // "Advert", and that name is the prefix under which the next two replies are entered, so
        // the three must agree. They are set before the thread starts, and getState gives the same
        // state on each call.
        host::JavaTable::Set("varnu.android.plugin.ad.Interstitial#startInterstitialAd",
                             [](const auto&) { return MakeRef<host::JavaObject>("Advert"); });
        host::JavaTable::Set("Advert#getState", [state](const auto&) { return state; });
        host::JavaTable::Set("Advert#show", [](const auto&) { return nullptr; });
        // Load and Show run on their own thread, so a wait for a state that never changes can't
        // hold up the frames.
        JThread([] {
            InterstitialAd advert;
            advert.SetAdUnitId("gallery");
            advert.Load();
            advert.Show();
        }).Start();
    };
}

struct DesktopEdition : FormStage {
    void OnConfig() override {
        // The base configuration comes first; called last, it could overwrite the two settings
        // below.
        FormStage::OnConfig();
        Config::HOST_EDITOR = true;
        Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
    }
};

// The number is the count of frames and must exceed the last frame in which the script acts, such
// as 3 for the trophies.
const Register PAGES[] = {
    Register(Staged("review", 4, Review)),
    Register(Staged("game-over", 3, Gameover)),
    Register(Staged("controller-help", 3, Controller, true)),
    Register(Staged("splash-form", 6, Splash(SplashForm::STATE_AUTOSAVE))),
    Register(Staged("splash-question", 6, Splash(SplashForm::STATE_RESTART))),
    Register(Staged("game-centre", 4, Social(SocialForm::STATE_MAINSELECT))),
    Register(Staged("game-centre-list", 4, Social(SocialForm::STATE_LEADERBOARD))),
    Register(Staged("trophy-management", 6, Trophies, true)),
    Register(Staged("advert-loading", 10, Advert(InterstitialAd::State::Load))),
    Register(Staged("advert-countdown", 10, Advert(InterstitialAd::State::Loaded))),
    Register({"splash-screen", 70, [] { return MakeOwn<DesktopEdition>(); }}),
};

}  // namespace
}  // namespace sorel::gallery

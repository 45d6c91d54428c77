/*
 * Captures the plain dialogs, talks, events, news and popups, then the new-game screens reached
 * from the title. Most windows are created and shown directly with sample text; the title part
 * works with keys, and there each screen must be closed before the next opens.
 */
#include <gtest/gtest.h>

#include "game/ids/ResEvent.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/start/TitleForm.h"
#include "game/state/data/News.h"
#include "game/state/data/Talk.h"
#include "game/state/events/FixEvent.h"
#include "game/walk/Walk.h"

namespace sorel::game {
namespace {

// Searches upwards from 0, so a kind found at rows 4 and 7 gives 4. The loop has no upper bound:
// the kind must occur in the table.
int FirstMessageOf(int kind) {
    int id = 0;
    while (FixEvent::GetMessage(id).kind != kind) id++;
    return id;
}

TEST(Walk, Dialogs) {
    WalkScreens({}, [](Walk& walk) {
        walk.Show("dialog", SubForm::CreatePointCheckDialog(Player::WOOD));
        walk.Show("dialog-question",
                  SubForm::MakeDialog("ハードモード", SubForm::BUTTONSTR_HAI_IIE, SubForm::RESULT_NO));
        // Runs over the numbers between the two constants, so every value in that range has to be
        // a speaker.
        for (int speaker = Talk::TYPE_OPERATOR; speaker <= Talk::TYPE_DORVO; speaker++) {
            walk.Show(fmt::format("talk-{}", speaker), SubForm::MakeTalkForm(speaker, speaker, 0, "Pettaro"), 60);
        }
        // The tab separates two values for the message, the name and the number 3.
        walk.Show("event-good", SubForm::MakeEvent(FirstMessageOf(RESEVENT_SET_GOOD_NEWS), "Pettaro\t3"), 60);
        walk.Show("event-bad", SubForm::MakeEvent(RESEVENT_SET_BAD_NEWS, Language::LT("<0>が足りません"), "Pettaro"));
        walk.Show("news", SubForm::MakeNews(0, ""));
        // Two texts are joined so that the item fills more than one page. This changes the stored
        // news, so it comes after the picture of the plain item.
        walk.State().newsList_[0].text_ += "<br>" + walk.State().newsList_[1].text_;
        walk.Open(SubForm::MakeNews(0, ""));
        walk.Press(Keys::Select);
        walk.Look("news-second-page");
        walk.Close();

        walk.State().AddPopup(Language::LT("<0>Ｇ入手しました", "1,500"), 0);
        walk.StepIsland(40);
        walk.Look("popup");
    });
}

TEST(Walk, NewGame) {
    WalkScreens({.more = &AppData::SaveNextGame}, [](Walk& walk) {
        FormManager::GetInstance().ChangeCurrentForm(walk.State().frmTitle_);
        walk.Step(5);
        walk.Press(Keys::Select);
        for (const bool carryOver : {false, true}) {
            const Ref<SubForm> screen = MakeRef<SubForm>(SubForm::TYPE_NEWGAME);
            // Set before the screen opens, so the one form type gives both variants.
            screen->takeData_ = carryOver;
            walk.Open(screen);
            walk.Look(carryOver ? "new-game-carry-over" : "new-game");
            walk.Press(Keys::Down);
            walk.Look(carryOver ? "new-game-carry-over-companion" : "new-game-companion");
            // Soft2 goes back to the title, which the next turn and the title pictures below rely
            // on.
            walk.Press(Keys::Soft2);
        }
        walk.Look("title");
        walk.Press(Keys::Select);
        walk.Look("title-saves");
    });
}

}  // namespace
}  // namespace sorel::game

// A tamed monster, targetEnemy_, becomes a companion: may it stay, is there room, what is its name.
#include "base/math/Graph.h"
#include "game/MainPanel.h"
#include "game/ids/Events.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResEffect.h"
#include "game/ids/ResEnemy.h"
#include "game/ids/ResEvent.h"
#include "game/ids/ResGame.h"
#include "game/ids/SoftKeys.h"
#include "game/ids/Sounds.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/data/Pieces.h"
#include "game/state/lib/ScopedClip.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/companions/EnemyStateScreen.h"

namespace sorel::game {
namespace {

using namespace companions;

// The first step lasts a single pass, the next two wait for a dialog's answer, and only the last
// one draws anything.
enum : int {
    CAPTURE_EVENT_STEP_FIRST_TALK,
    CAPTURE_EVENT_STEP_FRIEND_CHECK,
    CAPTURE_EVENT_STEP_NAME_CHANGE,
    CAPTURE_EVENT_STEP_EVENT
};

constexpr int OPENING_FRAMES = 20, SKIPPABLE_FRAMES = 14;  // then the message can be read

// Also called again when the player backs out of parting with a companion, so the question can be
// answered anew.
void AskToKeep(SubForm& form) {
    const Ref<SubForm> question = MakeRef<SubForm>(SubForm::TYPE_NEW_FRIEND);
    question->targetEnemy_ = form.targetEnemy_;
    form.PushDialog(question);
    form.processStep_ = CAPTURE_EVENT_STEP_FRIEND_CHECK;
}

void Keep(SubForm& form) {
    Player& player = ThePlayer();
    // With a full box the player must first part with a companion. The step is left at the friend
    // check, so the answer arrives in ActOnAnswer, which then calls Keep again.
    if (player.enemyBox_.Size() >= Player::ENEMY_BOX_MAX) {
        Tell(form, EV_CAPTURE_LIMIT_OVER_TALK);
        form.PushDialog(SubForm::CreateEnemyGoodBay(SubForm::ENEMY_GOOD_BAY_MODE_DIALOG));
        return;
    }
    Enemy& monster = *form.targetEnemy_;
    player.AddEnemyBox(form.targetEnemy_);
    // Any earlier place is given up before the party is searched for a free slot. If there is
    // none, the search gives -1 and the monster stays in the box without a slot.
    monster.RemoveForce();
    if (const int slot = AppData::Search(GetPartySlots(), NOBODY); slot != -1) monster.SetForceID(slot);
    Tell(form, EV_CAPTURE_NAME_CHANGE_TALK, monster.name_);
    form.Push(SubForm::LT("<0>の\n名前を変更しますか", monster.name_), SubForm::BUTTONSTR_HAI_IIE);
    form.processStep_ = CAPTURE_EVENT_STEP_NAME_CHANGE;
}

// Two dialogs answer in the same step and are told apart by their type. Choosing a companion to
// part with, or agreeing to keep the monster, goes on to Keep; cancelling the parting returns to
// the first question; refusing the monster closes the form.
void ActOnAnswer(SubForm& form, const SubForm& answered) {
    if (answered.type_ == SubForm::TYPE_ENEMY_GOOD_BAY) {
        if (answered.result_ == SubForm::RESULT_NONE) return AskToKeep(form);
        // The name is looked up in the box, so this must come before the companion leaves it.
        Tell(form, EV_CAPTURE_NOT_FRIEND, InBox(answered.result_)->name_);
        ThePlayer().GoodBayEnemy(answered.result_);
    } else if (answered.result_ != status::NEW_FRIEND_KEEP) {
        Tell(form, EV_CAPTURE_NOT_FRIEND, form.targetEnemy_->name_);
        form.Pop();
        return;
    }
    Keep(form);
}

void AskName(SubForm& form) {
    constexpr int NAME_LENGTH = 10;
    form.SetSoftLabel(SOFT_NONE, SOFT_NONE);
    // The callback holds the monster only weakly, so that an open panel doesn't keep it alive;
    // hence the check before the name is written. Without an entered name the old one stays.
    const Weak<Enemy> monster = form.targetEnemy_;
    MakeRef<MainPanel>(MainPanel::WithLimit("名前の変更", NAME_LENGTH), monster->name_, NAME_LENGTH)
        ->Show(*form.canvas_, [monster](const std::optional<std::string>& name) {
            if (!monster) return;
            if (name) monster->name_ = *name;
            AppData::GetInstance().frmGame_->refreshTopBar_ = true;
            FormManager::GetInstance().DrawAllForms();
        });
    form.SetSoftlabel();
}

// The monster has its last name only once the panel has closed.
void WriteMessage(SubForm& form) {
    const Enemy& monster = *form.targetEnemy_;
    const std::string joined = SubForm::LT("<0>が仲間になった!", monster.name_);
    // Three outcomes of Keep: a place in front needs one line, a place in reserve two, and a
    // monster without a slot three.
    if (monster.IsMainForce()) {
        form.textAry_ = {joined};
    } else if (monster.IsForce()) {
        form.textAry_ = {joined, "元気に運搬車に入って行った"};
    } else {
        form.textAry_ = {joined, "仲間がいっぱいで", "島に向かいました。"};
    }
}

void MoveIn(SubForm& form) {
    Player& player = ThePlayer();
    form.targetEnemy_->FindSkill();
    player.AddMapEnemy(form.targetEnemy_);
    // Strictly more than FORCE_MAX companions are needed; an equal number doesn't yet set the
    // flag.
    if (player.enemyBox_.Size() > Player::FORCE_MAX) {
        Tell(form, EV_GOOD_BAY_OK);
        player.EventFlagOn(Player::FLAG_GOOD_BAY_OK);
    }
    form.Pop();
}

// The message is rewritten during the opening so that it picks up a name entered in the meantime.
// An early press, say at frame 10, only jumps to frame 20; a press after SKIPPABLE_FRAMES moves
// the monster in and closes the form.
void ProWelcome(SubForm& form) {
    if (form.frame_ <= OPENING_FRAMES) WriteMessage(form);
    SubForm::Count(form.frame_);
    if (!form.IsDecide()) return;
    if (form.frame_ > SKIPPABLE_FRAMES) return MoveIn(form);
    form.frame_ = OPENING_FRAMES;
}

void DrawScene(SubForm& form, Graphics& g) {
    constexpr int GROUND = 101;
    AppData& apdat = *form.apdat_;
    SubForm::DrawRect(g, 19, 34, 179, 79, AppData::COLOR_FONT_GRAY);
    // One pixel inside the frame drawn above, so the scene doesn't paint over its border.
    const ScopedClip clip(g, 20, 35, 178, 78);
    form.resEvent_->DrawSeb(g, 19, 34, RESEVENT_SEB_BACKDROP, FRAME_MEADOW_BACK);
    if (ThePlayer().CheckEnemyTruck()) apdat.resGame_->DrawSeb(g, 62, GROUND, RESGAME_SEB_CART, 0);
    ThePlayer().Draw(g, 82, GROUND, RESBODY_SEB_JOY_JUMP_RIGHT,
                     WrapFrame(*apdat.resBody_, RESBODY_SEB_JOY_JUMP_RIGHT, form.frame_));
    form.targetEnemy_->Draw(g, 135, GROUND, 0, RESENEMY_SEB_WALK_DOWN, PlayMonsterSeb(RESENEMY_SEB_WALK_DOWN));
    const int length = apdat.GetEffectMaxFrame(RESEFFECT_SEB_TAMED);
    // The effect plays in every second cycle. With a length of 40 it would show in frames 0 to 39
    // and pause from 40 to 79.
    if (Div(form.frame_, length) % 2 == 0)
        apdat.DrawEffect(g, 106, 64, RESEFFECT_SEB_TAMED, Mod(form.frame_, length), false);
}

void DrawMessage(SubForm& form, Graphics& g) {
    // The text is uncovered from the top down as the clip grows from 0 to 56 pixels.
    const ScopedClip clip(g, 10, 114, 200, Graph::Easing(0, 56, OPENING_FRAMES, form.frame_, 80));
    // Centres the block: one line starts at 135, three at 121, 136 and 151.
    int y = 142 - 7 * form.textAry_.Length();
    for (const std::string& line : form.textAry_) {
        DrawTextIn(g, line, 12, y, 192, AppData::COLOR_FONT_BLUE, Graphics::ANCHOR_CENTER);
        y += 15;
    }
}

const SubScreen CAPTURE({SubForm::TYPE_CAPTURE_EVENT}, &SubForm::InitBackdrop, &SubForm::ProCaptureEvent,
                        &SubForm::DrawCaptureEvent);

}  // namespace

// Without an answered dialog the waiting steps do nothing, so the form idles until the player has
// replied.
bool SubForm::ProCaptureEvent() {
    SetSoftlabel();
    if (processStep_ == CAPTURE_EVENT_STEP_FIRST_TALK) {
        Tell(*this, EV_CAPTURE_TALK);
        AskToKeep(*this);
    } else if (processStep_ == CAPTURE_EVENT_STEP_EVENT) {
        ProWelcome(*this);
    } else if (const Ref<SubForm> answered = TakeDialog()) {
        if (processStep_ == CAPTURE_EVENT_STEP_FRIEND_CHECK) {
            ActOnAnswer(*this, *answered);
            // ActOnAnswer has already set the next step or closed the form; going on would
            // overwrite that with the welcome.
            return true;
        }
        // Only the naming question can reach this point. Both answers lead to the welcome, and yes
        // opens the name panel on top of it.
        jingle_ = RESSND_SE_LVUP;
        processStep_ = CAPTURE_EVENT_STEP_EVENT;
        if (answered->result_ == RESULT_YES) AskName(*this);
    }
    return true;
}

void SubForm::DrawCaptureEvent(Graphics& g) {
    // Until the welcome there are only talks and dialogs, which appear without this window.
    if (processStep_ != CAPTURE_EVENT_STEP_EVENT) return;
    AddDecideTouch();
    apdat_->DrawWindow(g, 218, 179, WINDOW_OFFSET_Y, "イベント", true);
    apdat_->DrawBox(g, 10, 26, 198, 144);
    DrawScene(*this, g);
    DrawMessage(*this, g);
    DrawNextMark(g, 192, 163);
}

}  // namespace sorel::game

// Each member in turn is given its command.
#include "game/battle/menus/MenuParts.h"
#include "game/ids/Events.h"
#include "game/ids/ResCom.h"
#include "game/ids/Sounds.h"
#include "game/screens/shell/GameView.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {
namespace {

using namespace battle_menu;

// inputChar_ must be below the size of the party. AskNext() can take it past the last member, so
// EndIfAllAsked() comes before the next use.
const Ref<Fighter>& Asked(BattleCommand& menu) { return menu.form_->Party()[menu.inputChar_]; }

bool EndIfAllAsked(BattleCommand& menu) {
    if (menu.inputChar_ < menu.form_->Party().Size()) return false;
    // The answer is written before the menu is popped, for the menu below to read. Going back past
    // the first member leaves result_ at its initial 0, which is INPUT_CANCELLED.
    menu.result_ = BattleCommand::INPUT_COMPLETE;
    return menu.form_->PopBattleCommand();
}

void AskNext(BattleCommand& menu) {
    // inputCommand_ is true for a member who is done with, including one who is dead or can't act.
    // AskPrevious() and ProCheck() clear it when the member is asked again.
    Asked(menu)->inputCommand_ = true;
    menu.inputChar_++;
    menu.processStep_ = BattleCommand::INPUT_STATE_CHECK;
}

void AskPrevious(BattleCommand& menu) {
    for (int i = menu.inputChar_ - 1; i >= 0; i--) {
        // Members who can't act are passed over, as ProCheck() would only send the player forward
        // again. If member 1 can't act, going back from member 2 leads to member 0.
        if (!menu.form_->Party()[i]->ActCheck()) continue;
        menu.inputChar_ = i;
        Asked(menu)->inputCommand_ = false;
        menu.processStep_ = BattleCommand::INPUT_STATE_CHECK;
        return;
    }
    menu.form_->PopBattleCommand();
}

void ProCheck(BattleCommand& menu) {
    menu.form_->SetSoftLabel(SOFT_NONE, SOFT_NONE);
    // This test comes first, since after the last member there is nobody for Asked() to return.
    if (EndIfAllAsked(menu)) return;
    Fighter& member = *Asked(menu);
    if (member.ActCheck()) {
        member.inputCommand_ = false;
        // The cursor starts on the command that this member was given last.
        menu.inputSelect_ = member.mainCommand_;
        menu.processStep_ = BattleCommand::INPUT_STATE_INPUT;
    } else if (member.IsDead()) {
        AskNext(menu);
    } else {
        menu.Notify(member.GetActErrStr(), BattleCommand::INPUT_STATE_ERR);
    }
}

void StartAura(BattleCommand& menu, Fighter& member) {
    menu.processStep_ = BattleCommand::INPUT_STATE_SELECT_AURA;
    if (!member.StartAuraTime()) return;
    menu.form_->apdat_->PlaySe(RESSND_SE_AURA);
    member.AddStartAuraTelop();
}

// The same command as in the last turn starts on the same target or skill.
void ChooseCommand(BattleCommand& menu, Fighter& member) {
    // After an attack, subCommand_ is the index of an enemy, which means nothing to another
    // command. A change of command therefore clears it together with the target.
    if (member.mainCommand_ != menu.inputSelect_) {
        member.mainCommand_ = menu.inputSelect_;
        member.subCommand_ = member.commandTarget_ = 0;
    }
    menu.inputSubSelect_ = member.subCommand_;
    if (member.mainCommand_ == Fighter::COMMAND_ATTACK) {
        const Force& enemies = menu.form_->Enemies();
        // The enemy attacked last time may have died since, so its index is kept only while it
        // lives.
        if (!Fighter::IsLiving(enemies, menu.inputSubSelect_)) menu.inputSubSelect_ = Fighter::FirstLiving(enemies);
        menu.processStep_ = BattleCommand::INPUT_STATE_SELECT_ATTACK;
    } else if (member.mainCommand_ == Fighter::COMMAND_SKILL) {
        // The new menu lies on top of this one, and only the top one is stepped.
        // ProAfterSkillList() therefore first runs when the list has been closed and its result_
        // is set.
        menu.Open(BattleCommand::CreateSkillCommand(Asked(menu), menu.inputChar_));
        menu.processStep_ = BattleCommand::INPUT_STATE_SELECT_SKILL;
    } else {
        // Defence needs no target, so the next step simply goes on to the next member.
        menu.processStep_ = BattleCommand::INPUT_STATE_SELECT_DEFENCE;
    }
}

void ProCommand(BattleCommand& menu) {
    Fighter& member = *Asked(menu);
    menu.FocusMember(menu.inputChar_);
    menu.form_->SetSoftLabel(member.IsAuraMax() ? SOFT_AURA : SOFT_NONE, SOFT_MODORU);
    // While the lesson's CheckEvent() is false and the aura is full, the step ends here and no key
    // is read, so the lesson comes before any command.
    if (FixEvent& lesson = menu.form_->apdat_->eventList_[EV_FIRST_AURA]; member.IsAuraMax() && !lesson.CheckEvent()) {
        lesson.ExeEvent(*member.GetName());
        return;
    }
    menu.inputSelect_ = SubForm::Wrap(menu.inputSelect_ + RepeatY(), Fighter::COMMAND_END);
    if (AppData::IsPushSoftLabel(SOFT_AURA)) {
        StartAura(menu, member);
    } else if (IsDecide() || (menu.inputSelect_ == Fighter::COMMAND_SKILL && RepeatX() > 0)) {
        ChooseCommand(menu, member);
    } else if (IsBack()) {
        AskPrevious(menu);
    }
}

void ProAttackTarget(BattleCommand& menu) {
    Fighter& member = *Asked(menu);
    menu.form_->SetSoftLabel(SOFT_NONE, SOFT_MODORU);
    // An attack on all marks every living enemy, but inputSubSelect_ is still moved and stored as
    // for a single one.
    member.IsAllAttack() ? menu.FocusLiving(ENEMIES) : menu.AddFocus(ENEMIES, menu.inputSubSelect_);
    if (const int move = RepeatAny()) {
        menu.inputSubSelect_ = NextLiving(menu.form_->Enemies(), menu.inputSubSelect_, move);
    } else if (IsDecide()) {
        member.subCommand_ = menu.inputSubSelect_;
        AskNext(menu);
        // After the last member the menu closes in this same step, without waiting for
        // INPUT_STATE_CHECK to notice.
        EndIfAllAsked(menu);
    } else if (IsBack()) {
        menu.processStep_ = BattleCommand::INPUT_STATE_INPUT;
    }
}

void ProAfterSkillList(BattleCommand& menu) {
    // This is the right state if the list was cancelled: the same member chooses again. If a skill
    // was chosen, AskNext() overwrites it.
    menu.processStep_ = BattleCommand::INPUT_STATE_INPUT;
    // The exchange empties command_ while its result is read, so the closed list isn't kept.
    if (std::exchange(menu.command_, nullptr)->result_ != BattleCommand::SKILL_CHOSEN) return;
    AskNext(menu);
    EndIfAllAsked(menu);
}

void ProAura(BattleCommand& menu) {
    menu.form_->SetSoftLabel(SOFT_NONE, SOFT_NONE);  // it can't be taken back
    // The same member is asked again once the line has been shown, with the cursor on attack,
    // since starting the aura doesn't use up its command.
    if (!menu.form_->CheckTelop()) return;
    menu.form_->DeleteTelop();
    menu.inputSelect_ = Fighter::COMMAND_ATTACK;
    menu.processStep_ = BattleCommand::INPUT_STATE_INPUT;
}

void DrawEnemyRows(BattleCommand& menu, Graphics& g, int ofx, int ofy) {
    const Force& enemies = menu.form_->Enemies();
    const bool hitsAll = Asked(menu)->IsAllAttack();
    int y = ofy + FIRST_ROW_Y;
    for (int i = 0; i < enemies.Size(); i++) {
        // The dead take up no row, so row and index can differ. If enemy 0 is dead, enemy 1 stands
        // in the first row, and a touch there still sends 1, its index in the force.
        if (enemies[i]->IsDead()) continue;
        const Rect row(ofx + 84, y, 78, ROW_HEIGHT);
        const bool chosen = hitsAll || i == menu.inputSubSelect_;
        if (chosen) {
            SubForm::FillRect(g, row.X, row.Y, row.Width, row.Height, AppData::COLOR_SELECT_BG);
            DrawCommon(g, ofx + 77, y + 8, RESCOM_SEB_FINGER_R);
        }
        g.SetColor(chosen ? AppData::DEF_COLOR_BLACK : AppData::DEF_COLOR_WHITE);
        g.DrawText(*enemies[i]->GetName(), ofx + 86, y + 2, 74, Graphics::ANCHOR_DEFAULT);
        DrawAilments(g, *enemies[i], true, ofx + 166, y + 2, 70);
        AddFighterTouch(g, *enemies[i], row, SubForm::Tv(GameView::VALUE_BATTLE_SUB_INPUT, i));
        y += ROW_HEIGHT;
    }
    DrawRule(g, ofx + 74, ofy + RULE_Y, 166);
    // The footer describes the enemy under the cursor even when the attack hits all, so
    // inputSubSelect_ must be a valid index here.
    DrawLvInfo(g, ofx + 74, ofy + RULE_Y, 166, *enemies[menu.inputSubSelect_]);
}

}  // namespace

void BattleCommand::InitInput() {
    for (const Ref<Fighter>& member : form_->Party()) member->inputCommand_ = false;
    inputChar_ = inputSelect_ = inputSubSelect_ = 0;
    processStep_ = INPUT_STATE_CHECK;
}

void BattleCommand::ProInput() {
    // Each call runs one state, and a change of state takes effect in the next call. The states
    // that wait for a line or for another menu return until that is over.
    switch (processStep_) {
        case INPUT_STATE_CHECK:
            return ProCheck(*this);
        case INPUT_STATE_ERR:
            if (!form_->CheckTelop()) return;
            form_->DeleteTelop();
            // A member who can't act is passed over like one who has its command, once the reason
            // has been read.
            return AskNext(*this);
        case INPUT_STATE_INPUT:
            return ProCommand(*this);
        case INPUT_STATE_SELECT_ATTACK:
            return ProAttackTarget(*this);
        case INPUT_STATE_SELECT_SKILL:
            return ProAfterSkillList(*this);
        case INPUT_STATE_SELECT_DEFENCE:
            return AskNext(*this);
        case INPUT_STATE_SELECT_AURA:
            return ProAura(*this);
    }
}

void BattleCommand::DrawInput(Graphics& g, int ofx, int ofy) {
    // Between two members there is nothing to choose. inputChar_ may already stand past the last
    // one here, for example when the last member defends.
    if (processStep_ == INPUT_STATE_CHECK) return;
    if (processStep_ == INPUT_STATE_ERR || processStep_ == INPUT_STATE_SELECT_AURA) return DrawNotice(g, *form_);
    // While an enemy is being picked, the rows stay visible with the chosen one marked, but the
    // finger moves to the list of enemies and the question goes away.
    const bool choosing = processStep_ == INPUT_STATE_INPUT;
    for (int i = 0; i < Fighter::COMMAND_END; i++) {
        const Fighter::MenuRow& row = Fighter::command_[i];
        DrawCommandRow(g, *form_,
                       {.index = i,
                        .count = Fighter::COMMAND_END,
                        .name = row.name,
                        .icon = row.icon,
                        .chosen = i == inputSelect_,
                        .finger = choosing,
                        .barWidth = 49,
                        .touchId = GameView::ID_SEL,
                        .touchKind = GameView::VALUE_BATTLE_INPUT_SELECT},
                       ofx, ofy);
    }
    if (processStep_ == INPUT_STATE_SELECT_ATTACK) DrawEnemyRows(*this, g, ofx, ofy);
    if (!choosing) return;
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawText(*Filled("<0>はどうする？", Asked(*this)->model_->name_), ofx + 86, ofy + 31, 148,
               Graphics::ANCHOR_CENTER);
}

}  // namespace sorel::game

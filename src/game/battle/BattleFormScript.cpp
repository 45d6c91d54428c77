// The battle's own script, and the stack of menus that it drives.
#include "game/battle/BattleForm.h"
#include "game/battle/menus/BattleCommand.h"
#include "game/ids/Events.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Group.h"
#include "game/state/data/Motion.h"
#include "game/state/data/Talk.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {
namespace {

// Runs the battle's queue of commands and the menus that some of them open. Script passes a
// command to Run, and its handler answers WAITS to be called again or DONE when it is over.
// Handlers keep their progress in the command's own numbers, so a saved battle can go on in the
// middle of one. The menus lie in command_ with the newest in front; procMode_ tells
// ExecuteCommand which to finish, start or update, and a command that opened a menu lasts until
// none is live.
enum { PHASE = 1 };  // of the commands that open a menu
enum { TO_OPEN, OPEN };

Ref<BattleCommand> MakeMenu(BattleForm& form, int type) {
    const Ref<BattleCommand> menu = MakeRef<BattleCommand>(type);
    // The menu needs its battle before ExecuteCommand calls Init on it.
    menu->form_ = &form;
    return menu;
}

// Opens the menu in the first step, and runs the stack until that is empty.
Outcome RunMenu(BattleForm& form, Command& command, int type) {
    // A later step. The menu pushed in the first one isn't run there; ExecuteCommand gets to it in
    // the next.
    if (command[PHASE] != TO_OPEN) return form.ExecuteCommand() ? WAITS : DONE;
    command[PHASE] = OPEN;
    form.PushBattleCommand(MakeMenu(form, type));
    return WAITS;
}

Outcome InputCommand(BattleForm& form, Command& command) {
    // Automatic battle skips the menu only if it hasn't been opened yet. One that is open runs to
    // its end first.
    if (command[PHASE] != TO_OPEN || !form.autoBattle_) return RunMenu(form, command, BattleCommand::TYPE_MAIN_COMMAND);
    form.SetAutoBattle();
    form.AddCommandChangeState(BattleForm::STATE_ENEMY_THINK);
    return DONE;
}

Outcome ItemEffect(BattleForm& form, Command& command) {
    enum { ITEM = 2, TARGET };
    // Read before RunMenu, which changes the phase.
    const bool opens = command[PHASE] == TO_OPEN;
    const Outcome outcome = RunMenu(form, command, BattleCommand::TYPE_ITEM_EFFECT);
    if (opens) {
        // The menu just pushed is in front. It gets its item and target here, before its Init in
        // the next step.
        form.command_[0]->item_ = &form.apdat_->consList_[command[ITEM]];
        form.command_[0]->target_ = command[TARGET];
        // Inside the test for the first step, so the turn is spent once and not in each step of
        // the menu.
        form.SpendPartyTurn();
    }
    return outcome;
}

Outcome ChangeChar(BattleForm& form, Command& command) {
    // Unlike an item, a change costs the turn when the menus have closed. The friend is chosen
    // again after that, as the party may be another one.
    if (RunMenu(form, command, BattleCommand::TYPE_CHANGE_CHAR) == WAITS) return WAITS;
    form.SpendPartyTurn();
    form.friend_ = form.apdat_->player_->SetEnemyFriend();
    return DONE;
}

Outcome Win(BattleForm& form, Command& command) {
    if (!form.IsExAutoBattle()) return RunMenu(form, command, BattleCommand::TYPE_WIN);
    // The island stands still under that screen, and this battle with it.
    if (command[PHASE] == TO_OPEN) AppData::Push(SubForm::CreateBattleWin(MakeMenu(form, BattleCommand::TYPE_WIN)));
    return DONE;
}

// The surprised start, and then turn round one after the other.
Outcome FirstSurprise(BattleForm& form, Command& command) {
    enum { FRAME = 2, SIDE };
    enum { START, STARE, TURN };
    constexpr int STARE_FRAMES = 10, TURN_INTERVAL = 5;
    // Throws if the number names no side.
    const Force& side = form.force_.at(command[SIDE]);
    int& frame = command[FRAME];
    switch (command[PHASE]) {
        case START:
            for (const Ref<Fighter>& fighter : side) {
                if (!fighter->dead_) fighter->AddCommandEmotion(EMOTION_ICON_IMPACT, STARE_FRAMES);
            }
            break;
        case STARE:
            // The first 10 calls wait and the 11th moves on.
            if (++frame <= STARE_FRAMES) return WAITS;
            break;
        default:
            // One fighter turns every 5 frames: three of them at frames 0, 5 and 10, and the
            // command ends at frame 15. An empty side ends it at once.
            if (frame / TURN_INTERVAL >= side.Size()) return DONE;
            if (frame % TURN_INTERVAL == 0) {
                side[frame / TURN_INTERVAL]->AddCommandMotionToMotion(Motion::TURN, Motion::WAIT);
            }
            frame++;
            return WAITS;
    }
    // START and STARE end here: on to the next phase, with the frame back at 0.
    command[PHASE]++;
    frame = 0;
    return WAITS;
}

// Each of these is heard once in a game.
void RunFirstTimeEvents(const BattleForm& form) {
    const Array<int> BY_TIME_ZONE{EV_FIRST_BATTLE_EARLY_MORNING, EV_FIRST_BATTLE_DAY_TIME, EV_FIRST_BATTLE_EVENING,
                                  EV_FIRST_BATTLE_NIGHT};
    AppData& apdat = *form.apdat_;
    // A time zone outside the list has no event.
    if (AppData::CheckLength(BY_TIME_ZONE, form.timeZone_)) apdat.eventList_[BY_TIME_ZONE[form.timeZone_]].ExeEvent();
    if (apdat.player_->CheckEnemyTruck()) apdat.eventList_[EV_FIRST_TRUCK_BATTLE].ExeEvent();
}

Ref<SubForm> MakeTalk(const BattleForm& form, const Array<int>& line) {
    const int talk = line[Group::TALK_ID], speaker = line[Group::TALK_SPEAKER];
    // A talk with a type of its own is shown without an enemy as its speaker.
    if (form.apdat_->talkList_[talk].GetTalkType() != Talk::TALK_DEFAULT) {
        return SubForm::MakeTalkForm(talk, Talk::TALK_DEFAULT, 0);
    }
    // A speaker of -1 stands for the group's leader. Otherwise it is a place in the group, and the
    // name gets the mark that tells enemies of one kind apart.
    const int kind = speaker == -1 ? form.group_->GetGroupLeader() : form.group_->data_[speaker][Group::MEMBER_ID];
    std::string name = form.apdat_->enemyList_[kind].name_;
    if (speaker != -1) name += form.GetEnemyNumChar(kind, speaker);
    return SubForm::MakeTalkForm(talk, Talk::TYPE_ENEMY, kind, "", name);
}

// One window in each step; the battle stands still below it.
Outcome NextTalk(BattleForm& form, Command& command, const Array<Array<int>>& lines) {
    enum { LINE = 1 };
    if (command[LINE] >= lines.Length()) return DONE;
    // The line number rises as the window opens, so the next step goes on with the following line.
    // A group without lines is done in the first step.
    AppData::Push(MakeTalk(form, lines[command[LINE]++]));
    return WAITS;
}

// After food that the battle threw by itself.
Outcome CheckEndScript(BattleForm& form, const Command& command) {
    enum { FOOD = 1 };
    // The food is taken from the stock, and the captured are removed, only when the living
    // fighters have come to rest.
    if (form.IsLivingFighterBusy()) return WAITS;
    form.RemoveCaptured();
    form.apdat_->consList_[command[FOOD]].Add(-1);
    return DONE;
}

Outcome Run(BattleForm& form, Command& command) {
    switch (command[0]) {
        case BattleForm::SCR_BATTLE_IN:
            return form.ProBattleIn() ? DONE : WAITS;
        case BattleForm::SCR_CHANGE_STATE:
            form.ChangeState(command[1]);
            return DONE;
        case BattleForm::SCR_INPUT_COMMAND:
            return InputCommand(form, command);
        case BattleForm::SCR_ITEM_EFFECT:
            return ItemEffect(form, command);
        case BattleForm::SCR_CHANGE_CHAR:
            return ChangeChar(form, command);
        case BattleForm::SCR_WIN:
            return Win(form, command);
        case BattleForm::SCR_FIRST_SURPRISE:
            return FirstSurprise(form, command);
        case BattleForm::SCR_FIRST_TALK:
            RunFirstTimeEvents(form);
            // A group whose exeEvent_ isn't NO skips its opening lines, but the first-time events
            // run either way.
            return form.group_->exeEvent_ == NO ? NextTalk(form, command, form.group_->talkEvent_) : DONE;
        case BattleForm::SCR_END_TALK:
            return NextTalk(form, command, form.group_->endTalkEvent_);
        case BattleForm::SCR_CHECK_END_SCRIPT:
            return CheckEndScript(form, command);
        default:
            // A number without a handler stops the battle with an exception instead of being
            // passed over.
            throw FormatException(fmt::format("The battle's script holds the unknown command {}.", command[0]));
    }
}

}  // namespace

bool BattleForm::Script() {
    script_.Run([this](Command& command) { return Run(*this, command); });
    // True while commands are left, including one that has just answered WAITS.
    return !script_.IsEmpty();
}

// --- The menus ---

bool BattleForm::PushBattleCommand(Ref<BattleCommand> command) {
    // The new menu covers the others, which stay in the stack and are live again when it has gone.
    command_.InsertElementAt(std::move(command), 0);
    return true;
}

bool BattleForm::PopBattleCommand() {
    // This just marks the menu. ExecuteCommand removes it later, so a menu can close itself in the
    // middle of its own update.
    if (!command_.IsEmpty()) command_[0]->procMode_ = BattleCommand::PROC_FINISH;
    return true;
}

Ref<BattleCommand> BattleForm::GetLiveCommand() const {
    const Ref<BattleCommand>& top = command_.FirstElement();
    // A menu that hasn't been started, or that is finished, isn't live. Only the front one is
    // asked, so it hides those below even then.
    const bool live =
        top && (top->procMode_ == BattleCommand::PROC_UPDATA || top->procMode_ == BattleCommand::PROC_DRAW);
    return live ? top : nullptr;
}

bool BattleForm::SpendsAtOnce() const {
    const Ref<BattleCommand> menu = GetLiveCommand();
    return menu && menu->UsesItemAtOnce();
}

bool BattleForm::ExecuteCommand() {
    // Finished menus go first, so that the one below can be updated in the same step. Counting
    // down keeps the indices still to come valid after a removal. Finish has to leave the stack as
    // it is, because the index is used again right after it.
    for (int i = command_.Size() - 1; i >= 0; i--) {
        if (command_[i]->procMode_ != BattleCommand::PROC_FINISH) continue;
        command_[i]->Finish();
        command_.RemoveElementAt(i);
    }
    for (int i = command_.Size() - 1; i >= 0; i--) {
        // The local reference keeps hold of the menu while its Init runs.
        const Ref<BattleCommand> menu = command_[i];
        if (menu->procMode_ != BattleCommand::PROC_INIT) continue;
        menu->Init();
        menu->procMode_ = BattleCommand::PROC_UPDATA;
    }
    const Ref<BattleCommand> top = GetLiveCommand();
    // This ends the command that opened the menus, as RunMenu turns false into DONE.
    if (!top) return false;
    top->Updata();
    // A menu that closed itself during the update keeps PROC_FINISH and is removed in the next
    // step.
    if (top->procMode_ == BattleCommand::PROC_UPDATA) top->procMode_ = BattleCommand::PROC_DRAW;
    return true;
}

}  // namespace sorel::game

/*
 * Runs one menu or notice of a battle. The type given at construction decides which routines Init,
 * Updata and Draw call, and Enter notes the number of the routine in errFunc_ for ToString.
 * Touches arrive through SetTouchValue, which stores them in fields of the menu. A menu can open
 * another over the same form with Open, and Finish takes back the focus that FocusMember and
 * FocusLiving have set.
 */
#include "game/battle/menus/BattleCommand.h"

#include "game/battle/menus/MenuParts.h"
#include "game/island/player/Player.h"
#include "game/screens/shell/GameView.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {
namespace {

using namespace battle_menu;

// The numbers of a type's routines in errFunc_; -1 where it has none.
struct Routines {
    int init, step, draw;
};
// The rows are indexed by type_, so a new type needs its row at the same place.
const Array<Routines> ROUTINES = {{0, 1, 2},    {3, 4, 5},    {6, 7, 8},   {-1, 9, -1},
                                  {-1, 10, -1}, {11, 12, 13}, {14, 15, -1}};

void Enter(BattleCommand& menu, int Routines::*routine) {
    // The member pointer picks the column. Where a type has no routine, errFunc_ keeps the number
    // of the last one entered.
    if (const int number = ROUTINES[menu.type_].*routine; number != -1) menu.errFunc_ = number;
}

}  // namespace

BattleCommand::BattleCommand(int type) : type_(type) {
    const AppData& apdat = AppData::GetInstance();
    // The player's own battle comes first, the application's is the fallback. Open replaces this
    // choice for the menus it opens.
    form_ = apdat.player_->frmBattle_ ? apdat.player_->frmBattle_.Get() : apdat.frmBattle_.Get();
}

Ref<BattleCommand> BattleCommand::CreateSkillCommand(const Ref<Fighter>& f, int inputChar) {
    const Ref<BattleCommand> menu = MakeRef<BattleCommand>(TYPE_SKILL);
    menu->targetFighter_ = f;
    menu->inputChar_ = inputChar;
    return menu;
}

// Types without a case need no preparation.
void BattleCommand::Init() {
    Enter(*this, &Routines::init);
    switch (type_) {
        case TYPE_MAIN_COMMAND:
            return InitMainCommand();
        case TYPE_ITEM_SELECT:
            return InitSelectItem();
        case TYPE_INPUT:
            return InitInput();
        case TYPE_WIN:
            return InitWin();
        case TYPE_SKILL:
            return InitSkill();
    }
}

bool BattleCommand::Updata() {
    Enter(*this, &Routines::step);
    switch (type_) {
        case TYPE_MAIN_COMMAND:
            ProMainCommand();
            break;
        case TYPE_ITEM_SELECT:
            ProSelectItem();
            break;
        case TYPE_INPUT:
            ProInput();
            break;
        case TYPE_ITEM_EFFECT:
            ProItemEffect();
            break;
        case TYPE_CHANGE_CHAR:
            ProChangeChar();
            break;
        case TYPE_SKILL:
            ProSkill();
            break;
        case TYPE_WIN:
            // The win menu alone can answer false; the others report true whatever their routine
            // did.
            return ProWin();
    }
    return true;
}

void BattleCommand::Draw(Graphics& g, int ofx, int ofy) {
    Enter(*this, &Routines::draw);
    SubForm::Count(draw_);
    g.PushOrigin();
    // Every case returns straight out of the switch, so the guard is what puts the origin back,
    // also when a routine throws.
    const Guard restore([&] { g.PopOrigin(); });
    switch (type_) {
        case TYPE_MAIN_COMMAND:
            return DrawMainCommand(g, ofx, ofy);
        case TYPE_ITEM_SELECT:
            return DrawSelectItem(g, ofx, ofy);
        case TYPE_INPUT:
            return DrawInput(g, ofx, ofy);
        case TYPE_SKILL:
            return DrawSkill(g, ofx, ofy);
        case TYPE_WIN:
            return DrawWin(g);
        default:
            return DrawNotice(g, *form_);
    }
}

void BattleCommand::Finish() {
    focusPoint_.Clear();
    // Closing a skill menu leaves the members raised or lowered as they were.
    if (type_ == TYPE_SKILL) return;
    for (const Ref<Fighter>& member : form_->Party()) member->inputFocusChar_ = Fighter::FOCUS_NONE;
}

bool BattleCommand::SetTouchValue(int type, int value) {
    switch (TouchValueAccessor::Kind(type)) {
        case GameView::VALUE_BATTLE_FOCUS:
            focus_ = value;
            break;
        case GameView::VALUE_BATTLE_INPUT_SELECT:
            inputSelect_ = value;
            // In the input menu a choice also moves the process to the input step, whichever step
            // it was in.
            if (type_ == TYPE_INPUT) processStep_ = INPUT_STATE_INPUT;
            break;
        case GameView::VALUE_BATTLE_SUB_INPUT:
            inputSubSelect_ = value;
            break;
        case GameView::VALUE_BATTLE_FOCUS_X:
            focusX_ = value;
            break;
        case GameView::VALUE_BATTLE_FOCUS_Y:
            focusY_ = value;
            break;
        case GameView::VALUE_BATTLE_FOCUS_XY:
            // The number counts cells in rows of two: 3 is column 1 of row 1, and 4 is column 0 of
            // row 2.
            focusX_ = value % 2;
            focusY_ = value / 2;
            break;
        case GameView::VALUE_PAGE_LEFT:
            TurnListPage(-1);
            break;
        case GameView::VALUE_PAGE_RIGHT:
            TurnListPage(1);
            break;
        case GameView::VALUE_BATTLE_TARGET:
            target_ = value;
            break;
        default:
            // Tells the caller that this kind of value is not for the menu.
            return false;
    }
    return true;
}

std::string BattleCommand::ToString() const { return fmt::format("BattleCommand:{},{}\n", errFunc_, processStep_); }

void BattleCommand::FocusMember(int index) {
    const Force& party = form_->Party();
    // Every member gets a value, so an earlier choice is overwritten. Fighter::Draw turns it into
    // the lift.
    for (int i = 0; i < party.Size(); i++)
        party[i]->inputFocusChar_ = i == index ? Fighter::FOCUS_CHOSEN : Fighter::FOCUS_OTHER;
    AddFocus(PARTY, index);
}

void BattleCommand::FocusLiving(int side) {
    const Force& force = form_->force_.at(side);
    for (int i = 0; i < force.Size(); i++) {
        // The fallen get no focus point, and their inputFocusChar_ stays as it was.
        if (force[i]->IsDead()) continue;
        if (side == PARTY) force[i]->inputFocusChar_ = Fighter::FOCUS_CHOSEN;
        AddFocus(side, i);
    }
}

void BattleCommand::Open(Ref<BattleCommand> menu) {
    // Both menus must work on the same battle, whatever the constructor of the new one found.
    menu->form_ = form_;
    // The menu is moved from here, so the push below has to use command_, which also keeps it
    // within this menu's reach.
    command_ = std::move(menu);
    form_->PushBattleCommand(command_);
}

void BattleCommand::Notify(const std::string& text, int step) {
    // The former text goes first, so the notice does not pile up on it.
    form_->DeleteTelop();
    form_->AddTelop("");
    form_->AddTelop(SubForm::LT(text));
    processStep_ = step;
}

}  // namespace sorel::game

// What the party does with its turn: fight, exchange members, use an item, or flee.
#include <climits>

#include "game/battle/menus/MenuParts.h"
#include "game/island/player/Player.h"
#include "game/screens/shell/GameView.h"
#include "game/state/data/Consumables.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {
namespace {

using namespace battle_menu;

// Kept in dialog_ by ProMainCommand when it asks about escaping, so that ActOnDialog can tell this
// question from another dialog that comes back.
constexpr int ESCAPE_QUESTION = INT_MAX;  // that dialog's humanCharaIndex_

// By COMMAND_.
const Array<Fighter::MenuRow> commandList_ = {
    {"せんとう", FRAME_ICON_FIGHT}, {"いれかえ", FRAME_ICON_CHANGE}, {"どうぐ", FRAME_ICON_ITEM}};

// The change of state is queued before the menu is popped. The callers return right after this, so
// nothing more of the menu's step runs once the turn is over.
void EndTurn(BattleForm& form, int nextState = BattleForm::STATE_ENEMY_THINK) {
    form.AddCommandChangeState(nextState);
    form.PopBattleCommand();
}

// Moves among the reserves alone cost nothing.
bool HasFrontChanged(BattleForm& form) {
    // Two who swapped places in front are found here, by their old and new IDs. A member whose
    // oldForceID_ is FORCE_MAX or more is passed over.
    for (const Ref<Fighter>& member : form.Party()) {
        if (member->oldForceID_ < Player::FORCE_MAX && member->oldForceID_ != member->model_->GetForceID()) return true;
    }
    // Party() is who fights now, while IsMainForce() follows the edit just made. A newcomer is
    // found by not being in Party(). The count finds somebody who left without a replacement: with
    // three in Party() and two still in front, 2 != 3 gives true.
    int inFront = 0;
    for (const Ref<Fighter>& member : form.playerAllForce_) {
        if (!member->model_->IsMainForce()) continue;
        if (!form.Party().Contains(member)) return true;
        inFront++;
    }
    return inFront != form.Party().Size();
}

// True when that ends the step.
bool ActOnDialog(BattleForm& form, const SubForm& dialog) {
    if (dialog.type_ == SubForm::TYPE_BATTLE_EDIT) {
        if (HasFrontChanged(form)) {
            // Queued before EndTurn queues the enemy's turn, so the exchange stands ahead of it
            // among the commands.
            form.AddCommandChangeChar();
            EndTurn(form);
            return true;
        }
        // Only reserves moved, so the turn goes on. The new places become the ones that the next
        // edit is compared with; otherwise this free move would be measured again.
        for (const Ref<Fighter>& member : form.playerAllForce_) member->oldForceID_ = member->model_->GetForceID();
    } else if (dialog.humanCharaIndex_ == ESCAPE_QUESTION) {
        // A "no" queues nothing but still returns true, so the menu stays open and reads no keys
        // in this step.
        if (dialog.result_ == SubForm::RESULT_YES) EndTurn(form, BattleForm::STATE_ESCAPE);
        return true;
    }
    return false;
}

bool ActOnSubMenu(BattleForm& form, const BattleCommand& menu) {
    // A cancelled item choice fails this test and then passes the next one, since its type is not
    // TYPE_INPUT, and so returns false. A completed input fails both and goes straight on to
    // EndTurn.
    if (menu.type_ == BattleCommand::TYPE_ITEM_SELECT && menu.result_ != BattleCommand::ITEM_CANCELLED) {
        form.AddCommandItemEffect(menu.item_->id_, menu.target_);
    } else if (menu.type_ != BattleCommand::TYPE_INPUT || menu.result_ != BattleCommand::INPUT_COMPLETE) {
        return false;
    }
    EndTurn(form);
    return true;
}

// The menu keeps a reference to the dialog, because the answer is read from it later, in
// ProMainCommand.
void OpenDialog(BattleCommand& menu, const Ref<SubForm>& dialog) {
    menu.dialog_ = dialog;
    menu.form_->Push(dialog);
}

void Choose(BattleCommand& menu) {
    // focus_ is a row on the screen, not a COMMAND_ value. When the exchange is not offered, row 1
    // is COMMAND_ITEM, so the row has to be looked up in useCommand_.
    switch (menu.useCommand_[menu.focus_]) {
        case BattleCommand::COMMAND_ATTACK:
            return menu.Open(MakeRef<BattleCommand>(BattleCommand::TYPE_INPUT));
        case BattleCommand::COMMAND_CHANGE:
            return OpenDialog(menu, SubForm::CreateBattleEdit(SubForm::BATTLE_EDIT_MODE_BATTLE));
        case BattleCommand::COMMAND_ITEM:
            return menu.Open(MakeRef<BattleCommand>(BattleCommand::TYPE_ITEM_SELECT));
    }
}

}  // namespace

void BattleCommand::InitMainCommand() {
    useCommand_ = AppData::GetInstance().player_->CheckEnemyTruck()
                      ? Array<int>{COMMAND_ATTACK, COMMAND_CHANGE, COMMAND_ITEM}
                      : Array<int>{COMMAND_ATTACK, COMMAND_ITEM};
}

void BattleCommand::ProMainCommand() {
    // The auto key further down only sets the flag. This branch acts on it from the next step on,
    // ahead of dialogs and keys, and ends the turn.
    if (form_->autoBattle_) {
        form_->SetAutoBattle();
        return EndTurn(*form_);
    }
    // The exchange empties dialog_ at once, so one answer is handled one time, while the local
    // reference keeps the dialog alive during ActOnDialog.
    if (const Ref<SubForm> dialog = std::exchange(dialog_, nullptr); dialog && ActOnDialog(*form_, *dialog)) return;
    if (command_ && ActOnSubMenu(*form_, *command_)) return;
    form_->SetSoftLabel(SOFT_AUTO, SOFT_ESCAPE);
    if (const int move = RepeatY()) {
        focus_ = SubForm::Wrap(focus_ + move, useCommand_.Length());
    } else if (IsDecide()) {
        Choose(*this);
    } else if (AppData::IsPushSoftLabel(SOFT_AUTO)) {
        form_->autoBattle_ = true;
    } else if (AppData::IsPushSoftLabel(SOFT_ESCAPE)) {
        OpenDialog(*this, SubForm::MakeDialog("戦闘から離脱し\n拠点に帰ります", SubForm::BUTTONSTR_HAI_IIE));
        // OpenDialog must have run first, since it is what puts the new dialog into dialog_.
        dialog_->humanCharaIndex_ = ESCAPE_QUESTION;
    }
}

void BattleCommand::DrawMainCommand(Graphics& g, int ofx, int ofy) {
    for (int i = 0; i < useCommand_.Length(); i++) {
        // Goes through useCommand_ as Choose does, so the row shown and the command carried out
        // agree even when the exchange is left out.
        const Fighter::MenuRow& row = commandList_[useCommand_[i]];
        DrawCommandRow(g, *form_,
                       {.index = i,
                        .count = useCommand_.Length(),
                        .name = row.name,
                        .icon = row.icon,
                        .chosen = i == focus_,
                        .finger = true,
                        .barWidth = 51,
                        .touchId = GameView::ID_DLGSEL,
                        .touchKind = GameView::VALUE_BATTLE_FOCUS},
                       ofx, ofy);
    }
}

}  // namespace sorel::game

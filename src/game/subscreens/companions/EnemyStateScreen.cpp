/*
 * Runs three screens that share the same monster pages: the status of a companion, the greeting of
 * a newly tamed monster and the farewell. ProEnemyState picks the handler by type_. In the status
 * and farewell screens, focus_ is a position in list1_, which holds box indices, so removing a
 * companion makes the list stale. Questions and the equipment list open as dialogs, and their
 * answers are taken up in a later frame through TakeDialog.
 */
#include "game/subscreens/companions/EnemyStateScreen.h"

#include "game/ids/Events.h"
#include "game/ids/SoftKeys.h"
#include "game/island/people/Human.h"
#include "game/screens/island/GameForm.h"
#include "game/state/data/Equip.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubScreen.h"

namespace sorel::game {
namespace {

using namespace companions;
using namespace companions::status;

// The two questions number their answers differently, so the mode has to be known before result_
// can be read.
enum : int { ASKS_MASTER_OR_PART = -1, ASKS_YES_OR_NO = 0 };  // mode_ of the farewell's question
enum : int { ANSWER_MASTER, ANSWER_PART };

// True only if the page really changed, so a move of 0 gives false and callers can pass the key
// repeat straight in.
bool TurnPage(SubForm& form, int move) {
    const int before = Page(form);
    Page(form) = SubForm::Wrap(before + move, SubForm::ENEMY_STATE_PAGE_ALL);
    return Page(form) != before;
}

bool Browse(SubForm& form) {
    const int before = form.focus_;
    form.focus_ = SubForm::Wrap(before + form.RepeatX(), form.list1_.Length());
    return form.focus_ != before;
}

void ResetEquipRow(SubForm& form) {
    // On the equipment page the cursor starts on the last row, elsewhere on 0. It depends on the
    // shown companion and page, so it is called after either changes.
    EquipRow(form) = Page(form) == SubForm::ENEMY_STATE_PAGE_EQUIP ? CountEquipRows(form) - 1 : 0;
}

// --- The status ---

void Follow(SubForm& form, const Ref<Human>& monster) {
    form.apdat_->frmGame_->focus_ = monster;
    form.apdat_->frmGame_->cameraMode_ = GameForm::CAMERA_MODE_PURSUIT;
    // Comes last because the form is itself a sub form; nothing may use it afterwards.
    AppData::RemoveAllSubForms();
}

bool OwnsEquipment(AppData& apdat) {
    for (const Equip& piece : apdat.equipList_) {
        if (piece.GetNum() > 0) return true;
    }
    return false;
}

void OpenEquipList(SubForm& form) {
    if (!OwnsEquipment(*form.apdat_)) {
        form.Push("装備できるものがありません");
        return;
    }
    const Ref<SubForm> list = MakeRef<SubForm>(SubForm::TYPE_EQUIP_LIST);
    list->targetEnemy_ = InBox(form.list1_[form.focus_]);
    list->value1_ = EquipRow(form);
    // Remembers whether the row was empty when the list opened. ProEquipPage needs this once the
    // dialog is back, when the row may already be filled.
    AddsPiece(form) = !Shown(form).GetEquip(EquipRow(form));
    form.PushDialog(list);
}

// Past its first and last row lie the neighbouring pages.
void ProEquipPage(SubForm& form) {
    // After adding a piece the cursor goes to the new last row; after an exchange it stays where
    // it was.
    if (form.TakeDialog() && AddsPiece(form)) ResetEquipRow(form);
    form.SetSoftLabel(Shown(form).GetEquip(EquipRow(form)) ? SOFT_HAZUSU : SOFT_NONE, SOFT_MODORU);
    if (const int move = form.RepeatY()) {
        const int row = EquipRow(form) + move;
        // With three rows, going down from row 2 gives 3, which is outside and turns to the next
        // page; going up from row 0 gives -1 and turns back.
        if (row >= 0 && row < CountEquipRows(form)) {
            EquipRow(form) = row;
        } else if (TurnPage(form, move)) {
            EquipRow(form) = 0;
        }
    } else if (form.IsDecide()) {
        OpenEquipList(form);
    } else if (AppData::IsPushSoftLabel(SOFT_HAZUSU)) {
        Shown(form).RemoveEquip(EquipRow(form));
    }
}

void ProStatus(SubForm& form) {
    const bool movesInRows = CanChange(form) && Page(form) == SubForm::ENEMY_STATE_PAGE_EQUIP;
    // Changing the companion or the page ends the frame, so no other input acts on a row that was
    // just reset. On an editable equipment page the vertical keys belong to the rows, and
    // ProEquipPage turns the page itself.
    if (Browse(form) || (!movesInRows && TurnPage(form, form.RepeatY()))) return ResetEquipRow(form);
    if (movesInRows) {
        ProEquipPage(form);
    } else if (Page(form) == SubForm::ENEMY_STATE_PAGE_SKILL) {
        form.SetSoftLabel(SOFT_SYOUSAI, SOFT_MODORU);
        if (AppData::IsPushSoftLabel(SOFT_SYOUSAI)) form.Push(MakeRef<SubForm>(SubForm::TYPE_SKILL_LIST));
    } else {
        form.SetSoftLabel(SOFT_NONE, SOFT_MODORU);
        if (form.IsDecide()) {
            // Follow closes every sub form, so this returns before the check for going back.
            if (const Ref<Human> monster = GetFollowable(form)) return Follow(form, monster);
            if (!CanChange(form) && Page(form) == SubForm::ENEMY_STATE_PAGE_EQUIP) form.Push("戦闘中は変更できません");
        }
    }
    if (form.IsBack()) form.Pop();
}

// --- A tamed monster ---

void ProNewFriend(SubForm& form) {
    form.SetSoftlabel();
    TurnPage(form, form.RepeatY());
    if (const int move = form.RepeatX()) {
        // Left and right move the answer in result_, which stays in the form when the decision
        // closes it.
        form.result_ = SubForm::Wrap(form.result_ + move, NEW_FRIEND_END);
    } else if (form.IsDecide()) {
        form.Pop();
    }
}

// --- The farewell ---

void Part(SubForm& form) {
    const int index = form.list1_[form.focus_];
    // In dialog mode nothing is removed here; the box index is left in result_ for whoever opened
    // the screen.
    if (form.mode_ == SubForm::ENEMY_GOOD_BAY_MODE_DIALOG) {
        form.result_ = index;
        return;
    }
    // The event runs before the removal, since Shown reads the name through an index that the
    // removal makes stale.
    form.apdat_->eventList_[EV_CAPTURE_NOT_FRIEND].ExeEvent(Shown(form).name_);
    ThePlayer().GoodBayEnemy(index);
}

// The companion stays when there is no room for it, or such a master exists already.
void MakeMaster(SubForm& form) {
    Player& player = ThePlayer();
    const int masters = player.GetMasterSize();
    if (masters >= Player::MASTER_MAX_NUM) {
        form.apdat_->eventList_[EV_MASTER_FULL].ExeEvent();
        return;
    }
    const Enemy& companion = Shown(form);
    player.AddMaster(-1, companion.name_, companion.id_, companion.Lv_, companion.personality_,
                     companion.GetParam(Enemy::PARAM_WISE, false));
    // AddMaster's success is judged by the count: only if it grew does the companion leave the
    // box. The new master has been filled from it by then.
    if (player.GetMasterSize() > masters) player.GoodBayEnemy(form.list1_[form.focus_]);
}

// False after a refusal.
bool ActOnFarewell(SubForm& form, const SubForm& question) {
    const bool offersMaster = question.mode_ == ASKS_MASTER_OR_PART;
    // Parting is ANSWER_PART in the question that offers a master, and RESULT_YES in the plain
    // one.
    if (question.result_ == (offersMaster ? int{ANSWER_PART} : int{SubForm::RESULT_YES})) {
        Part(form);
    } else if (offersMaster && question.result_ == ANSWER_MASTER) {
        MakeMaster(form);
    } else {
        // Neither list nor screen changes, so the player can go on browsing. The other branches
        // close the screen, even when MakeMaster kept the companion.
        return false;
    }
    form.list1_ = {};  // its indices have shifted
    return true;
}

void AskFarewell(SubForm& form) {
    const std::string& name = Shown(form).name_;
    if (ThePlayer().CheckEventFlag(Player::FLAG_MASTER_OK)) {
        form.apdat_->eventList_[EV_FIRST_GOOD_BAY].ExeEvent();
        form.Push(SubForm::LT("<0>と\n別れますか", name), "師匠へ\t別れる", ANSWER_MASTER);
        // Set after Push, because dialog_ is the question that Push has just opened.
        form.dialog_->mode_ = ASKS_MASTER_OR_PART;
    } else {
        form.Push(SubForm::LT("<0>と\n本当に別れますか", name), SubForm::BUTTONSTR_HAI_IIE, SubForm::RESULT_NO);
        form.dialog_->mode_ = ASKS_YES_OR_NO;
    }
}

bool ProFarewell(SubForm& form) {
    // Everything below reads the shown companion, so an empty list has to leave first.
    if (form.list1_.empty()) {
        form.Push("別れられる仲間は\n戦闘メンバー以外です");
        return form.Pop();
    }
    // An answer is handled before any keys, so focus_ still points at the companion the question
    // was about.
    if (const Ref<SubForm> question = form.TakeDialog(); question && ActOnFarewell(form, *question)) return form.Pop();
    form.SetSoftlabel();
    TurnPage(form, form.RepeatY());
    Browse(form);
    if (form.IsDecide()) {
        AskFarewell(form);
    } else if (form.IsBack()) {
        form.Pop(SubForm::RESULT_NONE);
    }
    return true;
}

const SubScreen MONSTER_PAGES({SubForm::TYPE_ENEMY_STATE, SubForm::TYPE_NEW_FRIEND, SubForm::TYPE_ENEMY_GOOD_BAY},
                              &SubForm::InitEnemyState, &SubForm::ProEnemyState, &SubForm::DrawEnemyState,
                              {.spends = [](const SubForm& form) { return form.type_ == SubForm::TYPE_NEW_FRIEND; }});

}  // namespace

Ref<Human> status::GetFollowable(SubForm& form) {
    const bool mayFollow = CanChange(form) && (Page(form) == SubForm::ENEMY_STATE_PAGE_STATE ||
                                               Page(form) == SubForm::ENEMY_STATE_PAGE_AREA);
    if (!mayFollow) return nullptr;
    for (const Ref<Human>& monster : form.apdat_->humans_[HUMAN_ENEMY]) {
        // Compares addresses, not kinds: two monsters of the same kind are different companions,
        // and only the one shown may be followed.
        if (monster->enemyModel_.Get() == &Shown(form) && monster->CanBeFollowed()) return monster;
    }
    return nullptr;
}

void SubForm::InitEnemyState() {
    // Only the farewell builds its own list, from those outside the party. The status screen works
    // on the list it was created with.
    if (type_ == TYPE_ENEMY_GOOD_BAY) list1_ = GetStayAtHomes();
    if (type_ == TYPE_NEW_FRIEND) result_ = NEW_FRIEND_KEEP;
    if (type_ == TYPE_ENEMY_STATE) ResetEquipRow(*this);
    InitBackdrop();
}

bool SubForm::ProEnemyState() {
    Count(frame_);
    if (type_ == TYPE_ENEMY_STATE) ProStatus(*this);
    if (type_ == TYPE_NEW_FRIEND) ProNewFriend(*this);
    if (type_ == TYPE_ENEMY_GOOD_BAY) ProFarewell(*this);
    return true;
}

}  // namespace sorel::game

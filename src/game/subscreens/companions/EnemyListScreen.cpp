/*
 * Runs the paged list of companions, which serves four purposes chosen by mode_: looking at a
 * status, equipping a piece, swapping in battle and using an item. InitEnemyList fills list1_ with
 * box indices, and ProEnemyList then dispatches on processStep_. Selection hands over to an item
 * use or an equip check, and input for the list is read only during selection.
 */
#include "game/subscreens/companions/EnemyListScreen.h"

#include "game/ids/SoftKeys.h"
#include "game/state/data/Consumables.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/companions/Equipping.h"

namespace sorel::game {
namespace {

using namespace companions;
using namespace companions::list;

Array<int> ListPartyFirst() {
    std::vector<int> indices;
    std::ranges::copy_if(GetPartySlots(), std::back_inserter(indices), [](int index) { return index != NOBODY; });
    // The slots are asked first, since GetPartySlots may put somebody out of the party who then
    // belongs among those at home.
    std::ranges::copy(GetStayAtHomes(), std::back_inserter(indices));
    return Array<int>(indices.begin(), indices.end());
}

void Choose(SubForm& form, const Enemy& companion) {
    switch (form.mode_) {
        case SubForm::ENEMY_LIST_MODE_STATE:
            // The status screen gets the whole list and a position in it, not a box index: row 2
            // on page 1 is position 7.
            form.PushDialog(
                SubForm::CreateEnemyState(form.list1_, ListPage(form) * ROWS_PER_PAGE + form.select_, false));
            break;
        case SubForm::ENEMY_LIST_MODE_EQUIP:
            if (!ApproveEquip(form, companion, form.equipItem_)) break;
            form.frame_ = 0;
            form.processStep_ = ENEMY_LIST_EQUIP_CHECK;
            break;
        case SubForm::ENEMY_LIST_MODE_BATTLE_EDIT:
            // The caller receives the box ID as the result.
            form.Pop(companion.boxID_);
            break;
        case SubForm::ENEMY_LIST_MODE_USE_ITEM:
            BeginItemUse(form);
            break;
    }
}

void ProCompanionSelect(SubForm& form) {
    form.SetSoftLabel(SOFT_KIRIKAE, SOFT_MODORU);
    ListPage(form) = SubForm::Wrap(ListPage(form) + form.RepeatX(), CountPages(form));
    // The row wraps over all five rows, even on a last page that is partly empty. With 7
    // companions, rows 2 to 4 of the second page hold nobody, so Focused must be tested before a
    // choice.
    form.select_ = SubForm::Wrap(form.select_ + form.RepeatY(), ROWS_PER_PAGE);
    if (AppData::IsPushSoftLabel(SOFT_KIRIKAE)) {
        Column(form) = SubForm::Wrap(Column(form) + 1, ENEMY_LIST_PAGE_END);
    } else if (form.IsBack()) {
        form.Pop(SubForm::RESULT_NONE);
    } else if (form.IsDecide() && Focused(form)) {
        Choose(form, *Focused(form));
    }
}

const SubScreen COMPANIONS({SubForm::TYPE_ENEMY_LIST}, &SubForm::InitEnemyList, &SubForm::ProEnemyList,
                           &SubForm::DrawEnemyList, {.spends = [](const SubForm& form) {
                               return form.mode_ == SubForm::ENEMY_LIST_MODE_USE_ITEM &&
                                      form.processStep_ == ENEMY_LIST_MAIN_SELECT;
                           }});

}  // namespace

void SubForm::InitEnemyList() {
    // A party that fights in the background can't be fed or equipped.
    const bool withoutParty = mode_ == ENEMY_LIST_MODE_BATTLE_EDIT || ThePlayer().frmBattle_;
    list1_ = withoutParty ? GetStayAtHomes() : ListPartyFirst();
    Column(*this) = mode_ == ENEMY_LIST_MODE_EQUIP ? ENEMY_LIST_PAGE_SLOT : ENEMY_LIST_PAGE_HP_MP;
    if (mode_ == ENEMY_LIST_MODE_EQUIP) {
        Kept<Notes>().offer = LT("<co=128,128,128>タッチ｢</co><co=30,30,30><0></co>", equipItem_->name_);
    } else if (mode_ == ENEMY_LIST_MODE_USE_ITEM) {
        Kept<Notes>().offer =
            LT("<co=128,128,128>タッチ｢</co><co=30,30,30><0></co><co=128,128,128>｣使用</co> <co=0,132,255>残</co>",
               consItem_->name_);
    }
}

bool SubForm::ProEnemyList() {
    Count(Ticks(*this));
    if (processStep_ == ENEMY_LIST_MAIN_SELECT) {
        ProCompanionSelect(*this);
    } else if (processStep_ == ENEMY_LIST_USE_ITEM) {
        ProItemUse(*this);
    } else if (ProEquipResult(*this)) {
        // The piece goes on only once ProEquipResult gives true; until then the companion is
        // unchanged.
        Focused(*this)->Equip(equipItem_);
        Pop();
    }
    return true;
}

}  // namespace sorel::game

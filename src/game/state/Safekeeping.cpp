#include "game/state/Safekeeping.h"

#include "app/canvas/Canvas.h"
#include "app/form/Dialog.h"
#include "game/battle/BattleForm.h"
#include "game/battle/exploration/SearchCourse.h"
#include "game/ids/Common.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/companions/EnemyListScreen.h"
#include "game/subscreens/islands/IslandInfo.h"
#include "host/threads/Clock.h"

namespace sorel::game {
namespace {

constexpr int64_t PACKING_INTERVAL = 5000;  // milliseconds; a record of some 30 KB is packed in less than one
constexpr int FRESH_SAVE = 30 * FormManager::FRAME_RATE;

// What the player does in these is done at once, or when it is confirmed.
constexpr int MENUS_AND_LISTS[] = {
    SubForm::TYPE_DIALOG,
    SubForm::TYPE_MAIN_MENU,
    SubForm::TYPE_SYSTEM_MENU,
    SubForm::TYPE_CONFIG,
    SubForm::TYPE_MANUAL,
    SubForm::TYPE_SAVE,
    SubForm::TYPE_BUILD,
    SubForm::TYPE_DEVELOP,
    SubForm::TYPE_ENEMY_MENU,
    SubForm::TYPE_BATTLE_EDIT,
    SubForm::TYPE_ENEMY_LIST,
    SubForm::TYPE_AREA_SELECT,
    SubForm::TYPE_ITEM_LIST,
    SubForm::TYPE_SURVIVAL_LV_UP,
    SubForm::TYPE_ITEM_LIST_USE_ITEM,
    SubForm::TYPE_ITEM_CREATE,
    SubForm::TYPE_BATTLE_EDIT_CHANGE_MENU,
    SubForm::TYPE_PLAY_BONUS,
    SubForm::TYPE_ITEM_LIST_EQUIP_MENU,
    SubForm::TYPE_COMP_EQUIP,
    SubForm::TYPE_ENEMY_STATE,
    SubForm::TYPE_EQUIP_LIST,
    SubForm::TYPE_SKILL_LIST,
    SubForm::TYPE_PICTURE_BOOK,
    SubForm::TYPE_INFO_MENU,
    SubForm::TYPE_GACHA,
    SubForm::TYPE_ISLAND_INFO,
    SubForm::TYPE_ACTION_MENU,
    SubForm::TYPE_ITEM_MENU,
    SubForm::TYPE_ITEM_SHOP,
    SubForm::TYPE_CHIP_INFO,
    SubForm::TYPE_TROPHY,
    SubForm::TYPE_MONEY_TABLE,
    SubForm::TYPE_MY_ISLAND_INFO,
    SubForm::TYPE_REBUILD_PICTURE_BOOK,
    SubForm::TYPE_MASTER_LIST,
    SubForm::TYPE_MASTER_MENU,
    SubForm::TYPE_SHOW_RESERVE_CASKET,
    SubForm::TYPE_SMITH_EQUIP,
    SubForm::TYPE_OPERATIONS,
    SubForm::TYPE_VEHICLE_SELECT,
};

// An investment is paid for before its helicopter leaves, and an item is used up after it has helped.
bool IsHalfDone(const SubForm& window) {
    if (window.type_ == SubForm::TYPE_ISLAND_INFO) return window.processStep_ == IslandInfo::ISLAND_INFO_STEP_GO_ISLAND;
    return window.type_ == SubForm::TYPE_ENEMY_LIST && window.processStep_ == companions::list::ENEMY_LIST_USE_ITEM;
}

bool HasNothingToGive(const SubForm& window) {
    return std::ranges::count(MENUS_AND_LISTS, window.type_) > 0 && !IsHalfDone(window);
}

bool IsPlaying() {
    const Ref<FormBase> bottom = FormManager::GetInstance().GetDownForm();
    return AppData::GetInstance().save_ && bottom &&
           (bottom->GetId() == FORMID_GAME || bottom->GetId() == FORMID_BATTLE);
}

// They change before most windows that give something to the player.
std::array<int, 4> ReadMarks(const AppData& apdat) {
    const Player& player = *apdat.player_;
    return {apdat.frmGame_->state_, player.captureEnemy_.Size(), player.frmBattle_ ? player.frmBattle_->state_ : -1,
            player.searchCourse_ ? player.searchCourse_->script_.HeadCode() : -1};
}

}  // namespace

Safekeeping& Safekeeping::GetInstance() {
    static Safekeeping instance;
    return instance;
}

bool Safekeeping::IsWhole() const {
    const FormManager& forms = FormManager::GetInstance();
    const AppData& apdat = AppData::GetInstance();
    if (!apdat.save_ || forms.GetDownForm() != apdat.frmGame_ || !apdat.frmGame_->IsAlive()) return false;
    const Ref<SearchCourse>& run = apdat.player_->searchCourse_;
    for (int i = 1; i < forms.GetFormsNum(); i++) {
        const Ref<SubForm> window = SubForm::Of(forms.GetForm(i));
        if (!window || !HasNothingToGive(*window)) return false;
        if (run && run->dialog_ == window) return false;  // a load would take this question for a no
    }
    return true;
}

// Whatever the player has done lies before a change of the screen or follows the select key. Between these the island
// only lives on, and may open a window at any time: then these few seconds are lived again.
void Safekeeping::Watch() {
    playedSinceSave_++;
    const bool hasActed =
        std::exchange(isActing_, Canvas::GetInstance().CurrentKeypad().GetKeyPulse(Canvas::KEY_SELECT));
    if (!IsWhole()) {
        top_ = nullptr;  // the next whole moment is a new one
        return;
    }
    AppData& apdat = AppData::GetInstance();
    const Ref<FormBase> top = FormManager::GetInstance().GetTopForm();
    const int64_t now = host::Clock::SteadyMillis();
    const std::array<int, 4> marks = ReadMarks(apdat);
    if (!hasActed && top_ == top && marks_ == marks && now - packedAt_ < PACKING_INTERVAL) return;
    top_ = top;
    marks_ = marks;
    packedAt_ = now;
    try {
        kept_ = PackedGame::OfNow();
    } catch (const std::exception& error) {
        Swallow(error, "The game can't be packed");
    }
}

void Safekeeping::Save() {
    if (!IsPlaying()) return;
    if (IsWhole()) {
        AppData::GetInstance().frmGame_->AutoSave();
    } else if (kept_) {
        const PackedGame moment = *kept_;
        for (const bool automatic : {true, false}) moment.Write(automatic);
    }
}

template <class Write>
void Safekeeping::Try(Write write) {
    try {
        write();
        hasFailed_ = false;
    } catch (const std::exception& error) {
        Swallow(error, "The game can't save itself");
        if (std::exchange(hasFailed_, true)) return;
        varnu::ui::Dialog message(varnu::ui::Dialog::DIALOG_INFO, "確認");
        message.SetText(
            Language::LT("セーブできませんでした。<br>このまま遊べます。島の時計で1時間後に、もう一度セーブします。") +
            "\n\n" + error.what());
        message.Show();
    }
}

void Safekeeping::SaveByClock() {
    Try([this] {
        AppData::GetInstance().frmGame_->AutoSave();
        if (carryOverIsDue_) AppData::GetInstance().SaveNextGame();
        carryOverIsDue_ = false;
    });
}

void Safekeeping::SaveCarryOver() {
    carryOverIsDue_ = true;
    Try([this] {
        AppData::GetInstance().SaveNextGame();
        carryOverIsDue_ = false;
    });
}

// A box would bring the window back to the front. The island tells it when it saves next, which is then soon.
void Safekeeping::SaveUnfocused() {
    if (playedSinceSave_ < FRESH_SAVE) return;
    try {
        Save();
    } catch (const std::exception& error) {
        Swallow(error, "The game can't save itself");
        AppData::GetInstance().frmGame_->autoSave_ = true;
    }
}

}  // namespace sorel::game

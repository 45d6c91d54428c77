// The island's menu and its five sub-menus. An entry that opens a screen closes them all.
#include "base/runtime/Config.h"
#include "game/battle/BattleForm.h"
#include "game/ids/Events.h"
#include "game/ids/SoftKeys.h"
#include "game/island/map/Map.h"
#include "game/island/player/Player.h"
#include "game/online/offerwall/OfferWall.h"
#include "game/online/offerwall/OfferWallForm.h"
#include "game/screens/island/BottomBar.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Survival.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/menus/MenuNotes.h"
#include "game/subscreens/shops/ShopDoors.h"

namespace sorel::game {

namespace {

// Builds the main menu and its sub-menus and carries out the entry the player picks. The Init
// methods fill menus_, mostly from the player's flags and state, and the Pro methods hand a Choose
// function to Offer. Offer lets FrameMenu read the keys and passes the picked id to that function,
// which unfolds a sub-menu, runs an event or opens a screen. ProSystemMenu first looks for the
// answer to its own question. The SubScreen constants tie the form types to these methods.
constexpr int DIALOG_ID_EXIT = 0;

// The entries of the action menu, with the flags that unlock them.
constexpr std::pair<int, int> ACTIONS[] = {
    {SubForm::MENU_RESEARCH, Player::FLAG_RESEARCH_OK},
    {SubForm::MENU_EQUIP_SHOP, Player::FLAG_ITEM_SHOP_OK},
    {SubForm::MENU_GACHA, Player::FLAG_GACHA_OK},
    {SubForm::MENU_GOLD_SHOP, Player::FLAG_GOLD_SHOP_OK},
};

// Its windows end above a screen that is pushed afterwards.
void RunEvent(int id) { AppData::GetInstance().eventList_[id].ExeEvent(); }

// The push goes through the menu itself, so it comes before the menus are removed.
void Open(SubForm& menu, const Ref<FormBase>& screen) {
    menu.Push(screen);
    AppData::RemoveAllMenuForms();
}

void Open(SubForm& menu, int type) { Open(menu, MakeRef<SubForm>(type)); }

// Clears menus_ first, so a second Init doesn't double the entries. A menu whose entries depend on
// flags passes none and calls AddMenu afterwards; entries added before this call would be lost.
void InitSubMenu(SubForm& menu, std::initializer_list<int> entries = {}) {
    menu.menus_.Clear();
    for (const int id : entries) menu.AddMenu(id);
    menu.InitSubMenuNewsBanner();
}

// One step of a sub-menu.
bool Offer(SubForm& menu, void (*choose)(SubForm& menu, int id)) {
    // A pick ends the step at once, since the chosen function may have removed this menu. The
    // label checks and the banner update below are meant for a step without a pick.
    if (const std::optional<int> id = menu.FrameMenu()) {
        choose(menu, *id);
        return true;
    }
    // Every label that is shown can be pressed: these menus inherit "save" from the main menu, or show the site.
    if (AppData::IsPushSoftLabel(SOFT_SAVE)) Open(menu, SubForm::TYPE_SAVE);
    if (AppData::IsPushSoftLabel(SOFT_SITE)) Canvas::OpenBrowser(Config::URL_SITE);
    menu.UpdateSubMenuNewsBanner();
    // FrameMenu may have closed this menu, or the save label may have pushed a screen above it.
    // The labels then belong to another form and are left alone.
    if (menu.IsTopForm()) menu.SetSoftlabel();
    return true;
}

// The ids come from the entries that InitMainMenu added. An id without a case does nothing, and
// the menu stays open.
void ChooseMain(SubForm& menu, int id) {
    // The sub-menu starts 74 to the right of the main menu and 19 lower for each row above the
    // chosen one: row 2 gives y_ + 38. The main menu is not removed, so it stays visible behind
    // and the left key can lead back to it.
    const auto unfold = [&](int type) {
        menu.Push(MakeRef<SubForm>(type, menu.x_ + 74, menu.y_ + 19 * SubForm::mainMenuSelect_));
    };
    switch (id) {
        case SubForm::MENU_SYSTEM:
            return unfold(SubForm::TYPE_SYSTEM_MENU);
        case SubForm::MAIN_MENU_ENEMY:
            return unfold(SubForm::TYPE_ENEMY_MENU);
        case SubForm::MAIN_MENU_ACTION:
            return unfold(SubForm::TYPE_ACTION_MENU);
        case SubForm::MAIN_MENU_ITEM:
            return unfold(SubForm::TYPE_ITEM_MENU);
        case SubForm::MAIN_MENU_INFO:
            return unfold(SubForm::TYPE_INFO_MENU);
        case SubForm::MAIN_MENU_BUILD:
            // The event runs before the push, and no menu is removed here, unlike the entries that
            // go through Open.
            RunEvent(EV_FIRST_BUILD_SELECT);
            menu.Push(MakeRef<SubForm>(SubForm::TYPE_BUILD));
            return;
        case SubForm::MENU_BONUS:
            OfferWallForm::ShowOfferwall();
            AppData::RemoveAllMenuForms();
            return;
    }
}

void ChooseSystem(SubForm& menu, int id) {
    switch (id) {
        case SubForm::MENU_SAVE:
            return Open(menu, SubForm::TYPE_SAVE);
        case SubForm::MENU_CONFIG:
            return Open(menu, SubForm::TYPE_CONFIG);
        case SubForm::MENU_TUTORIAL:
            return Open(menu, SubForm::TYPE_MANUAL);
        case SubForm::MENU_MARKET_HISTORY:
            return Open(menu, CreateMedalHistory());
        case SubForm::MENU_EXIT:
            // The menu must stay below this question, because ProSystemMenu takes the answer on a
            // later step. The id is set through dialog_, so that line has to follow the Push, and
            // it must match the id tested there.
            menu.Push("ゲームを終了します<br>(セーブはされません)", SubForm::BUTTONSTR_HAI_IIE, SubForm::RESULT_NO);
            menu.dialog_->dialogId_ = DIALOG_ID_EXIT;
            return;
    }
}

void ChooseCompanions(SubForm& menu, int id) {
    const Player& player = *menu.apdat_->player_;
    switch (id) {
        case SubForm::MENU_BATTLE_EDIT: {
            // Being on a search map or in a state other than STATE_NORMAL is enough for the search
            // mode. A player at home in another state gets it too.
            const bool away = player.IsCharSearchMap() || player.state_ != Player::STATE_NORMAL;
            return Open(menu, SubForm::CreateBattleEdit(away ? SubForm::BATTLE_EDIT_MODE_SEARCH
                                                             : SubForm::BATTLE_EDIT_MODE_ALL));
        }
        case SubForm::MENU_ENEMY_LIST: {
            const Ref<SubForm> list = MakeRef<SubForm>(SubForm::TYPE_ENEMY_LIST);
            list->mode_ = SubForm::ENEMY_LIST_MODE_STATE;
            RunEvent(EV_FIRST_MENU_SELECT_FRIEND_LIST);
            return Open(menu, list);
        }
        case SubForm::MENU_TEACHER_LIST:
            RunEvent(EV_FIRST_MENU_SELECT_MASTER_LIST);
            return Open(menu, SubForm::CreateMasterList(SubForm::MASTER_LIST_MODE_LIST));
        case SubForm::MENU_GOOD_BYE:
            return Open(menu, SubForm::CreateEnemyGoodBay(SubForm::ENEMY_GOOD_BAY_MODE_DEL));
        case SubForm::MENU_OPERATIONS:
            return Open(menu, SubForm::TYPE_OPERATIONS);
        case SubForm::MENU_BATTLE_IN:
            // The battle already has its form, so it is brought forward instead of a new screen
            // being pushed. InitEnemyMenu offers this entry just while player.frmBattle_ is set.
            BattleForm::TakeToForeground();
            AppData::RemoveAllMenuForms();
            return;
    }
}

// A facility whose building is gone only says so.
void ChooseAction(SubForm& menu, int id) {
    // The buildings are looked up on the home map, whichever map the player stands on.
    const Map& home = *menu.apdat_->player_->GetHomeMap();
    const auto visit = [&](int building, int screen, int missingEvent) {
        for (const Ref<MapChip>& shop : home.menuShop_) {
            // The first building of the right type is enough. This return leaves the lambda, not
            // ChooseAction, so the removal of the menus at the end still follows. When no building
            // matches, the loop runs out and the event for the missing one is run.
            if (shop->GetModel().CheckType(building)) return Open(menu, screen);
        }
        RunEvent(missingEvent);
    };
    if (id == SubForm::MENU_EQUIP_SHOP) {
        visit(ChipModel::TYPE_ITEM_SHOP, SubForm::TYPE_ITEM_SHOP, EV_DESTRUCT_ITEM_SHOP);
    } else if (id == SubForm::MENU_GACHA) {
        visit(ChipModel::TYPE_GACHA_SHOP, SubForm::TYPE_GACHA, EV_DESTRUCT_GACHA_SHOP);
    } else if (id == SubForm::MENU_GOLD_SHOP) {
        visit(ChipModel::TYPE_GOLD_SHOP, SubForm::TYPE_GOLD_SHOP, EV_DESTRUCT_GOLD_SHOP);
    } else if (home.reseachHousePos_.IsEmpty()) {
        // The last two branches take the research entry, the one id of ACTIONS not tested above.
        // Its house is known by a position and not by menuShop_, and an empty position means there
        // is none.
        RunEvent(EV_BREAK_RESEARCH_HOUSE);
    } else {
        RunEvent(EV_FIRST_MENU_SELECT_RESEARCH);
        // A plain Push will do, as the shared last line removes the menus for all branches.
        menu.Push(MakeRef<SubForm>(SubForm::TYPE_DEVELOP));
    }
    AppData::RemoveAllMenuForms();
}

void ChooseItems(SubForm& menu, int id) {
    const Ref<SubForm> list = MakeRef<SubForm>(SubForm::TYPE_ITEM_LIST);
    // All three entries open the same list screen and differ in the tab. The reference writes
    // straight into the form's value1_, which is set before Open pushes the list.
    int& tab = list->value1_;
    if (id == SubForm::MENU_ITEM_SUB_EUIP) {
        tab = SubForm::ITEM_TAB_EQUIP;
        RunEvent(EV_FIRST_MENU_SELECT_EQUIP);
    } else if (id == SubForm::MENU_ITEM_SUB_SURVIVAL) {
        tab = SubForm::ITEM_TAB_SURVIVAL;
        RunEvent(EV_FIRST_MENU_SELECT_SURVIVAL);
        // This second event is run after the survival one, and just for a player for whom
        // GetSurvival finds the carry item.
        if (menu.apdat_->player_->GetSurvival(Survival::TYPE_CARRY)) RunEvent(EV_GET_CARRY_OPEN_MENU);
    } else {
        tab = SubForm::ITEM_TAB_ITEM;
    }
    Open(menu, list);
}

void ChooseInformation(SubForm& menu, int id) {
    static const Array<int> SCREENS = {SubForm::TYPE_MY_ISLAND_INFO, SubForm::TYPE_MONEY_TABLE,
                                       SubForm::TYPE_PICTURE_BOOK, SubForm::TYPE_REBUILD_PICTURE_BOOK,
                                       SubForm::TYPE_TROPHY};
    // The id is turned into an index, so the five MENU_ ids must follow each other in the order of
    // SCREENS. MENU_ISLAND_INFO gives 0 and the id after it gives 1, the money table. A new entry
    // needs its place in both lists.
    Open(menu, SCREENS[id - SubForm::MENU_ISLAND_INFO]);
}

// The party's cards stand above the strip of a trip, where that leaves room for the menu.
int GetPartyY(const SubForm& form) {
    constexpr int HEIGHT = 43, MENU_BOTTOM = 200;
    // If the screen were 300 high, y would be 257. A strip of 40 gives 217, which is at least 200,
    // so the cards are raised. A strip of 60 gives 197, which would run into the menu, so they
    // stay at 257.
    const int y = SubForm::SCREEN_HEIGHT - HEIGHT, raised = y - GetBottomStripHeight(*form.apdat_->player_);
    return raised >= MENU_BOTTOM ? raised : y;
}

// How much the purses hold at most, below the purses themselves, and the party.
void DrawStatus(SubForm& form, Graphics& g) {
    const Player& player = *form.apdat_->player_;
    // The limits keep their distance to the right edge: on a view wider than the design size, the
    // whole group moves right by the difference.
    const int right = SubForm::SCREEN_WIDTH - GameView::DESIGN_SIZE;
    g.PushOrigin(0, 0, false);
    // The origin has to be taken back before DrawMainMenu goes on, because DrawMenu places its
    // planks relative to the origin of the menu.
    const Guard restore([&] { g.PopOrigin(); });
    DrawWindowItem(g, right + 100, 41, RESWINDOW_PURSE_LIMITS);
    for (const auto& [purse, x] : {std::pair{Player::FOOD, 149}, {Player::WOOD, 193}, {Player::GOLD, 238}}) {
        // The x values are right edges, so longer numbers grow to the left.
        DrawNumber(g, RESCOM_SEB_NUM_LIMIT, player.GetResearchPointMax(purse), right + x, 43, Graphics::ANCHOR_RIGHT);
    }
    SubForm::DrawBattleMembar(g, form.view_->GetSideSoftWidth() + 1, GetPartyY(form), Graphics::ANCHOR_LEFT, true);
}

// The methods are given in the order init, step, draw. The sub-menus differ in the first two and
// share DrawSubMenu.
const SubScreen MAIN({SubForm::TYPE_MAIN_MENU}, &SubForm::InitMainMenu, &SubForm::ProMainMenu, &SubForm::DrawMainMenu);
const SubScreen SYSTEM({SubForm::TYPE_SYSTEM_MENU}, &SubForm::InitSystemMenu, &SubForm::ProSystemMenu,
                       &SubForm::DrawSubMenu);
const SubScreen COMPANIONS({SubForm::TYPE_ENEMY_MENU}, &SubForm::InitEnemyMenu, &SubForm::ProEnemyMenu,
                           &SubForm::DrawSubMenu);
const SubScreen ACTION({SubForm::TYPE_ACTION_MENU}, &SubForm::InitActionMenu, &SubForm::ProActionMenu,
                       &SubForm::DrawSubMenu);
const SubScreen ITEMS({SubForm::TYPE_ITEM_MENU}, &SubForm::InitItemMenu, &SubForm::ProItemMenu, &SubForm::DrawSubMenu);
const SubScreen INFORMATION({SubForm::TYPE_INFO_MENU}, &SubForm::InitInfoMenu, &SubForm::ProInfoMenu,
                            &SubForm::DrawSubMenu);

}  // namespace

void SubForm::InitMainMenu() {
    const Player& player = *apdat_->player_;
    // The id is remembered before the list is cleared, because an index may mean another entry
    // afterwards. With the build entry on top, companions are at 1; away from home they are at 0,
    // and the selection follows. A form whose menus_ is still empty gets -1, which matches no
    // entry, so the shared mainMenuSelect_ keeps its index from the menu before.
    const int chosen = mainMenuSelect_ < menus_.Size() ? menus_[mainMenuSelect_] : -1;
    menus_.Clear();
    if (player.IsCurrentMapIsHome()) AddMenu(MAIN_MENU_BUILD);
    AddMenu(MAIN_MENU_ENEMY);
    // InitActionMenu adds its entries by the same table, so an action menu opened from here has at
    // least one.
    if (std::ranges::any_of(ACTIONS, [&](const auto& action) { return player.CheckEventFlag(action.second); })) {
        AddMenu(MAIN_MENU_ACTION);
    }
    for (const int id : {MAIN_MENU_ITEM, MAIN_MENU_INFO, MENU_SYSTEM}) AddMenu(id);
    if (OfferWall::IsAvailable()) AddMenu(MENU_BONUS);
    // The selection stays on its entry when others come or go above it.
    for (int i = 0; i < menus_.Size(); i++) {
        if (menus_[i] == chosen) mainMenuSelect_ = i;
    }
    // Needed when the chosen entry is gone or the list got shorter. Four entries are added without
    // a condition, so the upper bound can't fall below 0.
    mainMenuSelect_ = std::clamp(mainMenuSelect_, 0, menus_.Size() - 1);
}

bool SubForm::ProMainMenu() { return Offer(*this, ChooseMain); }

void SubForm::DrawMainMenu(Graphics& g) {
    // The purse limits and the party disappear as soon as a form covers the menu, and the menu
    // itself is dimmed then.
    if (IsTopForm()) DrawStatus(*this, g);
    DrawMenu(g, MENU_STYLE_MAIN, true, !IsTopForm());
}

void SubForm::InitSystemMenu() {
    InitSubMenu(*this, {MENU_SAVE, MENU_MARKET_HISTORY, MENU_CONFIG, MENU_TUTORIAL, MENU_EXIT});
}

bool SubForm::ProSystemMenu() {
    // The answer is taken before the menu's own step. A yes removes all forms and skips Offer,
    // while a no falls through to the usual step and the menu goes on.
    const Ref<SubForm> question = TakeDialog();
    if (question && question->dialogId_ == DIALOG_ID_EXIT && question->result_ == RESULT_YES) {
        return formMan_->RemoveAllForms();
    }
    return Offer(*this, ChooseSystem);
}

void SubForm::InitEnemyMenu() {
    Player& player = *apdat_->player_;
    // The flag is turned on before it is read below, so the master list shows up the first time
    // this menu opens with a master.
    if (player.GetMasterSize() > 0) player.EventFlagOn(Player::FLAG_MASTER_OK);
    InitSubMenu(*this);
    // Joining the battle and editing the party exclude each other: while there is a battle form,
    // the party entry is left out.
    if (player.frmBattle_) AddMenu(MENU_BATTLE_IN);
    if (player.CheckEventFlag(Player::FLAG_AUTO_BATTLE_OK)) AddMenu(MENU_OPERATIONS);
    if (!player.frmBattle_) AddMenu(MENU_BATTLE_EDIT);
    AddMenu(MENU_ENEMY_LIST);
    if (player.CheckEventFlag(Player::FLAG_MASTER_OK)) AddMenu(MENU_TEACHER_LIST);
    if (player.CheckEventFlag(Player::FLAG_GOOD_BAY_OK)) AddMenu(MENU_GOOD_BYE);
}

bool SubForm::ProEnemyMenu() { return Offer(*this, ChooseCompanions); }

void SubForm::InitActionMenu() {
    InitSubMenu(*this);
    for (const auto& [id, flag] : ACTIONS) {
        if (apdat_->player_->CheckEventFlag(flag)) AddMenu(id);
    }
}

bool SubForm::ProActionMenu() { return Offer(*this, ChooseAction); }

void SubForm::InitItemMenu() { InitSubMenu(*this, {MENU_ITEM_SUB_EUIP, MENU_ITEM_SUB_ITEM, MENU_ITEM_SUB_SURVIVAL}); }

bool SubForm::ProItemMenu() { return Offer(*this, ChooseItems); }

void SubForm::InitInfoMenu() {
    InitSubMenu(*this,
                {MENU_ISLAND_INFO, MENU_INCOME_INFO, MENU_ENEMY_PICTURE_BOOK, MENU_REBUILD_PICTURE_BOOK, MENU_TROPHY});
}

bool SubForm::ProInfoMenu() { return Offer(*this, ChooseInformation); }

}  // namespace sorel::game

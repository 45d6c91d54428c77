/*
 * Sets up the state of a game, both for a new one and as the ground on which a saved one is
 * loaded. InitGameData drops the old game, installs the record, resets the tables and then creates
 * the world map and the player. NewGame goes on to add the first companion and any progress
 * carried over. A failure on the way drops the unfinished game.
 */
#include "base/java/JString.h"
#include "core/Guard.h"
#include "game/battle/BattleForm.h"
#include "game/island/map/WorldMap.h"
#include "game/island/player/Player.h"
#include "game/online/VarnuService.h"
#include "game/screens/island/GameForm.h"
#include "game/state/AppData.h"
#include "game/state/Safekeeping.h"
#include "game/state/SavedTables.h"
#include "storage/JarInflater.h"
#include "storage/RecordStore.h"

namespace sorel::game {
namespace {

constexpr int FIRST_FRIEND_RACIAL_LV = 2;
constexpr int FIRST_FRIEND_EQUIP_SLOTS = 3;

void ResetRows(const auto&... tables) {
    // The tables outlive a single game, so their rows are reset in place and not created again.
    const auto reset = [](const auto& table) {
        for (BaseData& row : table) row.NewGame();
    };
    (reset(tables), ...);
}

Ref<WorldMap> LoadWorldMap() {
    const std::optional<Bytes> text =
        JarInflater(RecordStore::ReadRecord(RS_RESOURCE, RSRES_WORLD_MAP)).GetData("map.map");
    // Without the map no game can start, so this ends the set-up, and the caller's guard cleans
    // up.
    if (!text) throw IOException("The archive \"worldmap.dat\" has no \"map.map\".");
    const auto worldMap = MakeRef<WorldMap>();
    worldMap->UnPack(JString::New(*text));
    return worldMap;
}

// The first companion is of as good a breed as any that lives near the home island: it will grow well.
void TrainFirstFriend(Enemy& monster) {
    monster.SetForceID(0);
    monster.racialLv_ = FIRST_FRIEND_RACIAL_LV;
    // The kind is the shared entry in the book, apart from this one monster. Its best level is
    // raised if needed but never lowered.
    Enemy& kind = monster.GetKind();
    kind.isCapture_ = YES;
    kind.lastFindRacialLv_ = std::max(kind.lastFindRacialLv_, FIRST_FRIEND_RACIAL_LV);

    // A roll of 12 gives 124 percent, which turns a value of 50 into 62. Fractions are cut off.
    const int percent = 100 + 2 * AppData::GetRand(10, 15);
    for (int& value : monster.GetParamPlane()) value = value * percent / 100;
    monster.AdjustParam(monster.Lv_);
    monster.SetAddParam(Enemy::PARAM_WISE, AppData::GetRand(1, monster.racialLv_ * 2 + 2));
    monster.equipMax_ = FIRST_FRIEND_EQUIP_SLOTS;
    monster.LearnSkill(true);
}

}  // namespace

// Also the base onto which ReadGameRecord loads a saved game. The clock starts in month 4 of year
// 1, at 7 in the morning.
Property AppData::MakeGameRecord() {
    Array<int> ints(SAVEI_END);
    ints[SAVEI_YEAR] = 1;
    ints[SAVEI_MONTH] = 4;
    ints[SAVEI_SEC] = 7 * TIME_HOUR;
    ints[SAVEI_CURSOR_X] = 30;
    ints[SAVEI_CURSOR_Y] = 150;
    ints[SAVEI_SAVEDATA_VERSION] = SAVEDATA_VERSION;
    for (const int on : {SAVEI_INIT, SAVEI_QUALITY, SAVEI_TIMEZONE_EFFECT, SAVEI_ADDED_INIT_COIN_LOG}) ints[on] = 1;
    return {Array<Property>(SAVEP_END), ints, Array<int64_t>(SAVEL_END), Array<std::string>(SAVES_END),
            Array<std::optional<Bytes>>(SAVEB_END, Bytes())};
}

void AppData::DropGame() {
    Safekeeping::GetInstance() = {};
    save_ = nullptr;
    // The two forms are replaced by new ones and not by null, so they can be used even without a
    // game. The player, the save and the world map are null from here on.
    frmGame_ = MakeRef<GameForm>();
    frmBattle_ = MakeRef<BattleForm>();
    effect_.Clear();
    popupScriptBuffer_.Clear();
    RemoveAllPopup();
    // ReadHumans appends to these lists, so they have to start empty.
    humans_ = Array<Vector<Ref<Human>>>(HUMAN_END);
    player_ = nullptr;
    worldMap_ = nullptr;
}

// The player comes last: he builds the home map, which must not see the open areas and flags of the game before.
void AppData::InitGameData(Property record, bool newGame) {
    DropGame();
    save_ = MakeOwn<Property>(std::move(record));
    // Follows the drop and comes before anything is loaded, so no row keeps a value from the
    // previous game.
    ResetRows(chipModel_, survivalList_, eventList_, researchList_, consList_, areaList_, equipList_, skillList_,
              courseList_, islandList_, charList_, searchEventList_, groupList_, rebuildList_, enemyList_, trophyList_,
              installList_);
    worldMap_ = LoadWorldMap();
    player_ = newGame ? MakeRef<Player>() : MakeRef<Player>(false);
}

// The first companion must not be null. It is trained before it joins the player's box and the
// map.
void AppData::NewGame(int slot, Ref<Enemy> firstFriend, const std::string& islandName, bool takeData, bool hard) {
    ChooseSlot(slot);
    bool begun = false;
    const Guard dropHalfGame([&] {
        if (!begun) DropGame();
    });
    InitGameData(MakeGameRecord(), true);
    player_->NewGame();
    player_->islandName_ = islandName;
    player_->InitHuman();
    TrainFirstFriend(*firstFriend);
    player_->AddEnemyBox(firstFriend);
    player_->AddMapEnemy(firstFriend);

    // The starting money may already beat the record, in which case the new island takes over the
    // name as well.
    if (GetMoneyHighScore() < player_->GetMoney()) {
        sysSave_->strs[SYSSAVES_MONEY_HIGHSCORE_NAME] = islandName;
        SetMoneyHighScore(player_->GetMoney());
    }
    if (hard) player_->EventFlagOn(Player::FLAG_HARD_MODE);
    // Carrying over needs both the wish and a saved front line. Otherwise the game starts plain,
    // and the service is told so.
    const bool take = takeData && !SystemBlock(SYSSAVEB_MAIN_MEMBAR).empty();
    // Needs the player and the reset tables, and adds to what they already hold.
    if (take) LoadNextGame();
    VarnuService::GetInstance().NewGame(take);
    begun = true;
}

void AppData::ChooseSlot(int slot) {
    // Refused before anything changes, so the slot chosen earlier stays in force.
    if (slot < 0 || slot >= SAVE_SLOTS) ThrowArgumentOutOfRange(slot, SAVE_SLOTS);
    currentSaveSlot_ = sysSave_->ints[SYSSAVEI_CURRENT_SAVE] = slot;
    try {
        SaveSystem();
    } catch (const std::exception& error) {
        Swallow(error, "The chosen slot isn't remembered");  // a full disk keeps nobody from playing
    }
}

}  // namespace sorel::game

/*
 * Sets up a playthrough, keeps its event flags and runs its hourly step. A flag lives in
 * eventFlag_, but one that has a slot in the system record is written to both places and read back
 * from the record, which is how it outlasts a single game. The default constructor lays the
 * starting values over the bare one that serves loading. In OneHourProcess a call home from
 * another island ends the hour at once, so trophies and research get their turn only in the other
 * hours.
 */
#include "game/island/player/Player.h"

#include "base/runtime/ClockTime.h"
#include "base/runtime/Config.h"
#include "game/ids/Events.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/state/AppData.h"
#include "game/state/data/Character.h"
#include "game/state/data/Island.h"
#include "game/state/data/Research.h"
#include "game/state/data/Trophy.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"
#include "graphics/sprite/Seb.h"
#include "storage/ResourceManager.h"
#include "text/language/Language.h"

namespace sorel::game {
namespace {

constexpr int START_MONEY = 50;
constexpr int START_STOCK = 30;
constexpr int HOURS_AWAY = 24;  // then the player is called home from another island

// Where the system record keeps a flag that outlives the game, with 1 for on; -1 for the others.
int GetDeviceSlot(int flag) {
    switch (flag) {
        case Player::FLAG_CAPTURE_EVENT_GROUP:
            return SYSSAVEI_EVENT_CAPTURE;
        case Player::FLAG_HIGH_SPEED:
            return SYSSAVEI_OPEN_HIGHSPEED;
        case Player::FLAG_AUTO_BATTLE_OK:
            return SYSSAVEI_AUTO_BATTLE_OK;
        case Player::FLAG_DEVICE_SPARE:
            return SYSSAVEI_SPARE_FLAG;
        default:
            return -1;
    }
}

bool IsFlag(int index) { return index >= 0 && index < Player::FLAG_END; }

void SetEventFlag(Player& player, int index, bool on) {
    if (!IsFlag(index)) return;
    player.eventFlag_[index] = ToFlag(on);
    if (const int slot = GetDeviceSlot(index); slot != -1) AppData::GetInstance().sysSave_->ints[slot] = on ? 1 : 0;
}

template <class Amount>
Player::Book<Amount> MakeBook() {
    return Player::Book<Amount>(Player::BOOK_ROWS, Array<Array<Amount>>(2, Array<Amount>(2)));
}

void QueueWonTrophies(Player& player) {
    for (Trophy& trophy : AppData::GetInstance().trophyList_) {
        // The zeros are the step and the frame of the announcement, in the order of the
        // TROPHY_EVENT_ places.
        if (trophy.CheckTerm()) player.trophyEvent_.Add(MakeRef<Array<int>>(Array<int>{trophy.id_, 0, 0}));
    }
}

// Stops at the first research that reports true, so the ones behind it in the list are not stepped
// in that call.
bool AdvanceResearch() {
    for (Research& research : AppData::GetInstance().researchList_) {
        if (research.OneHourProcess()) return true;
    }
    return false;
}

}  // namespace

// The argument is not read and only selects this overload. The map slots are made here but stay
// empty, and the purses and books are left unfilled.
Player::Player(bool) : islandName_(Language::LT(defIslandName)), eventFlag_(FLAG_END, YES), map_(MAP_END) {}

Player::Player() : Player(false) {
    for (int flag = 0; flag < FLAG_END; flag++) eventFlag_[flag] = NO;
    for (const int flag : {FLAG_CAPTURE_EVENT_GROUP, FLAG_HIGH_SPEED}) eventFlag_[flag] = ToFlag(CheckEventFlag(flag));

    money_ = START_MONEY;
    researchPoint_ = {START_STOCK, START_STOCK, START_GOLD_NUM};
    moneyTable_ = MakeBook<int64_t>();
    foodPointTable_ = woodPointTable_ = goldPointTable_ = MakeBook<int>();
    AddMoney(MONEY_TYPE_OTHER, 0);  // the start money is a first high score

    const Ptr<Island> home = GetHomeIsland();
    searchIslandIndex_ = home ? home->id_ : 0;
    map_[MAP_HOME] = Map::CreateMap(searchIslandIndex_, true);
}

Player::~Player() = default;

void Player::NewGame() {
    // The constructor sets the medal purse directly, so the step from 0 to 5 medals is logged
    // here.
    AddCoinHistory(ClockTime::GetTime(), COIN_IN_GAME, 0, START_GOLD_NUM, true);
    AppData::GetInstance().save_->ints[SAVEI_ADDED_INIT_COIN_LOG] = 0;
}

bool Player::CheckEventFlag(int index) const {
    if (!IsFlag(index)) return false;
    const int slot = GetDeviceSlot(index);
    return slot == -1 ? eventFlag_[index] == YES : AppData::GetInstance().sysSave_->ints[slot] == 1;
}

void Player::EventFlagOn(int index) { SetEventFlag(*this, index, true); }

void Player::EventFlagOff(int index) {
    if (Config::DEBUG) SetEventFlag(*this, index, false);
}

Array<bool> Player::GetEventFlag() const {
    Array<bool> flags(FLAG_END);
    for (int i = 0; i < FLAG_END; i++) flags[i] = CheckEventFlag(i);
    return flags;
}

bool Player::OneHourProcess() {
    // Counts unbroken hours: leaving the search map, or a state other than STATE_NORMAL, sets it
    // back to 0. From 23 the next such hour makes 24 and calls the player home.
    searchIslandReturnTime_ = IsCharSearchMap() && state_ == STATE_NORMAL ? searchIslandReturnTime_ + 1 : 0;
    if (searchIslandReturnTime_ >= HOURS_AWAY) {
        searchIslandReturnTime_ = 0;
        AppData::GetInstance().eventList_[EV_RETURN_ISLAND_CHECK].ExeEvent();
        return AppData::Push(SubForm::CreateReturnHome(true));
    }
    // Waits for an empty queue, since a trophy still to be announced could otherwise be added a
    // second time.
    if (trophyEvent_.IsEmpty()) QueueWonTrophies(*this);
    return IsReseachOk() && AdvanceResearch();
}

Ptr<Character> Player::GetCharacter() const { return human_->GetCharacter(); }

void Player::Draw(Graphics& g, int x, int y, int seb, int frame) const { GetCharacter()->Draw(g, x, y, seb, frame); }

std::array<int, 2> Player::GetNextLoopFrame(int seb, int frame) {
    constexpr int LOOP_MARK = -99;  // in place of layer 0's picture; its source x is the frame to go back to
    const Seb& animation = *AppData::GetInstance().resBody_->seb[seb];
    // The last frame is held, and this check also keeps the look ahead at frame + 1 within the
    // animation.
    if (frame + 1 >= animation.GetMaxFrame()) return {frame, 1};
    const Sprite mark = animation.GetSprite(frame + 1, 0);
    // With a mark at frame 8 whose U is 3, frame 7 leads to {3, 0} and the mark is skipped.
    if (mark && mark.TexId() == LOOP_MARK) return {mark.U(), 0};
    return {frame + 1, 1};
}

}  // namespace sorel::game

/*
 * Moves the game's clock on and does the work that falls due with a new hour or month.
 * ProgressTime writes straight into the saved year, month and second, and compares them with the
 * old values to see what has changed. An hour may ask for a save and runs the player's hourly
 * work; a month opens fresh books, charges the running costs and lets a homeless monster complain.
 */
#include "game/ids/Common.h"
#include "game/ids/RecordSlots.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/state/AppData.h"
#include "game/state/Safekeeping.h"
#include "game/state/data/Talk.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

namespace {

constexpr int MONTH_SECONDS = TIME_WEEK;  // the clock shows a month as one day
constexpr int MONTHS = 12;
constexpr int AUTO_SAVE_HOURS = 8;
constexpr int ENDING_MONTH = 4;
constexpr int ENDING_HOUR = 7;

void PayRunningCosts(Player& player) {
    int64_t costs = 0;
    for (const Ref<MapChip>& chip : player.GetHomeMap()->AllChips()) {
        // Buildings in hidden areas cost nothing. The sum has 64 bits, and a sum of zero makes no
        // entry in the books.
        if (chip->building_ && !chip->IsAreaHidden()) costs += chip->building_->GetOneMonthCost();
    }
    if (costs > 0) player.AddMoney(Player::MONEY_TYPE_RUNNING, -costs);
}

// The first monster without a home says so, unless a resident has none either.
void ComplainOfNoHouse(AppData& apdat) {
    for (const Ref<Human>& resident : apdat.humans_[HUMAN_RESIDENT]) {
        const bool settled = resident->state_ == Human::STATE_HOME || resident->state_ == Human::STATE_WORK;
        if (settled && !resident->GetHouseChip()) return;
    }
    const Vector<Ref<Human>>& monsters = apdat.humans_[HUMAN_ENEMY];
    for (int i = 0; i < monsters.Size(); i++) {
        const Human& monster = *monsters[i];
        const bool settled = monster.state_ == Human::ENEMY_STATE_HOME || monster.state_ == Human::ENEMY_STATE_WORK;
        if (!settled || monster.GetHouseChip()) continue;
        // One of the lines is drawn at random, and the index tells the event which monster speaks.
        // People in other states were passed over above.
        const int event = FixEvent::noHouseList[AppData::GetRandInt(FixEvent::noHouseList.Length())];
        apdat.eventList_[event].ExeEvent(Talk::TYPE_RESIDENT_ENEMY, i, "");
        return;
    }
}

template <class Amount>
void ClearBook(Player::Book<Amount>& book, int rows, int period) {
    // Just the column of this period is emptied; in each row the other periods keep their amounts.
    for (int row = 0; row < rows; row++) {
        for (Amount& amount : book[row][period]) amount = 0;
    }
}

void BeginPeriod(Player& player, int period) {
    for (auto* book : {&player.foodPointTable_, &player.woodPointTable_, &player.goldPointTable_}) {
        // RESEARCH_ADD_OTHER is itself a row, hence the 1 added, while MONEY_TYPE_END already lies
        // behind the last one.
        ClearBook(*book, Player::RESEARCH_ADD_OTHER + 1, period);
    }
    ClearBook(player.moneyTable_, Player::MONEY_TYPE_END, period);
    player.guestNum_[period] = 0;
}

}  // namespace

void GameForm::ProgressTime(int add) {
    errFunc_ = 10;
    Player& player = *apdat_->player_;
    int& year = apdat_->save_->ints[SAVEI_YEAR];
    int& month = apdat_->save_->ints[SAVEI_MONTH];
    int& second = apdat_->save_->ints[SAVEI_SEC];
    const int oldMonth = month;
    const int oldHour = second / TIME_HOUR;
    // A large step may pass several months. The continue still takes a month's seconds off: two
    // months added in month 12 lead to month 1 and then 2 of the next year.
    for (second += add; second >= MONTH_SECONDS; second -= MONTH_SECONDS) {
        if (++month <= MONTHS) continue;
        month = 1;
        year++;
    }
    const int hour = second / TIME_HOUR;

    // This stays true for the rest of the month, so the flag has to keep the screen from being
    // pushed again.
    const bool timeIsUp = year > Player::GAME_END_YEAR && month == ENDING_MONTH && hour >= ENDING_HOUR;
    if (timeIsUp && !player.CheckEventFlag(Player::FLAG_ENDING)) Push(MakeRef<SubForm>(SubForm::TYPE_CLEARPOINT));

    if (hour != oldHour) {
        // Normally every eighth hour, but after a failed save each new hour tries again.
        if (hour % AUTO_SAVE_HOURS == 0 || Safekeeping::GetInstance().HasFailed()) autoSave_ = true;
        player.OneHourProcess();
    }
    // Also when the hour has opened a screen: a month that isn't closed now never is.
    if (month != oldMonth) {
        BeginPeriod(player, Player::PERIOD_MONTH);
        // The first month opens the year's books too, before the costs are entered.
        if (month == 1) BeginPeriod(player, Player::PERIOD_YEAR);
        PayRunningCosts(player);  // into the new books, or no month would show what it costs
        ComplainOfNoHouse(*apdat_);
    }
}

}  // namespace sorel::game

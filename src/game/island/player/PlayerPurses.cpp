/*
 * Changes the player's money and points and keeps the books about them. A change goes to the
 * balance first and is then entered as income or expense, for the year and for the month. Money
 * may set a new high score; points stay between 0 and a limit for their kind, and a change of gold
 * is also noted in the coin history.
 */
#include <algorithm>
#include <cstdlib>

#include "base/runtime/ClockTime.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"

namespace sorel::game {
namespace {

constexpr int PURSE_MAX = 999;
constexpr int STOCK_WITHOUT_STORES = 50;

template <class Amount>
void Enter(Player::Book<Amount>& book, int row, Amount amount) {
    // A row outside the book is passed over, so the balance can change without an entry.
    if (row < 0 || row >= Player::BOOK_ROWS) return;
    const int side = amount < 0 ? Player::BOOK_EXPENSE : Player::BOOK_INCOME;
    // Both sides hold positive sums: an amount of -30 adds 30 to the expenses of the year and of
    // the month.
    for (const int period : {Player::PERIOD_YEAR, Player::PERIOD_MONTH}) book[row][period][side] += std::abs(amount);
}

}  // namespace

void Player::AddMoney(int type, int64_t amount) {
    money_ += amount;
    AppData& apdat = AppData::GetInstance();
    // Once FLAG_ENDING is set, more money no longer moves the high score.
    if (!CheckEventFlag(FLAG_ENDING) && money_ > apdat.GetMoneyHighScore()) {
        apdat.sysSave_->strs[SYSSAVES_MONEY_HIGHSCORE_NAME] = islandName_;
        apdat.SetMoneyHighScore(money_);
    }
    Enter(moneyTable_, type, amount);
}

// The book gets the whole amount, also what didn't fit into the purse.
void Player::AddResearchPoint(int row, int kind, int amount, int coinSource) {
    const int before = researchPoint_[kind];
    // Added in 64 bits, so the sum can't overflow before it is clamped. With 990 gold, adding 20
    // leaves 999.
    const int after = static_cast<int>(AppData::Clamp(int64_t{before} + amount, 0, GetResearchPointMax(kind)));
    researchPoint_[kind] = after;
    if (kind == GOLD && amount != 0) AddCoinHistory(ClockTime::GetTime(), coinSource, before, after, true);
    if (kind < END)
        Enter(kind == FOOD ? foodPointTable_ : kind == WOOD ? woodPointTable_ : goldPointTable_, row, amount);
}

int Player::GetResearchPointMax(int kind) const {
    switch (kind) {
        case FOOD:
            // The limit starts at 50 and grows with the stores: an addition of 120 makes 170, and
            // from 949 on it stays at 999.
            return std::min(STOCK_WITHOUT_STORES + addFoodPointMax_, PURSE_MAX);
        case WOOD:
            return std::min(STOCK_WITHOUT_STORES + addWoodPointMax_, PURSE_MAX);
        case GOLD:
            return PURSE_MAX;
        default:
            return 100;
    }
}

int Player::GetResearchPointRatio(int kind) const {
    return AppData::GetRatio(GetResearchPoint(kind), GetResearchPointMax(kind));
}

std::string Player::GetPointName(int kind) {
    switch (kind) {
        case FOOD:
            return "食料";
        case WOOD:
            return "木材";
        case GOLD:
            return "ﾒﾀﾞﾙ";
        default:
            return "";
    }
}

void Player::AddCoinHistory(int64_t time, int source, int before, int after, bool front) {
    // A full list gives up its last row, which is the oldest as long as new rows go in at the
    // front.
    if (std::ssize(coinHistory_) >= COIN_HISTORY_MAX_NUM) coinHistory_.pop_back();
    coinHistory_.insert(front ? coinHistory_.begin() : coinHistory_.end(), {time, source, before, after});
}

}  // namespace sorel::game

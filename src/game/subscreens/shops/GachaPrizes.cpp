// What the lottery's capsules hold.
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/subscreens/shops/Gacha.h"

namespace sorel::game::gacha {

namespace {

// Given when no monster has been found yet, when no item turns up, or when the draw throws. It
// needs a row 0 in the list of consumables.
constexpr Prize CONSOLATION{Prize::ITEM, 0};
constexpr int CHEAP_SLOTS_MAX = 3;
constexpr int FILL_ATTEMPTS = 10;

// The weights of the racial levels.
const Array<int> DEAR_RACES = {10, 30, 50, 10, 5};
const Array<int> CHEAP_RACES = {60, 30, 10};

// Gives 0 to 100, which is 101 values, so a limit of n with "less than or equal" passes n + 1 of
// them.
int Percent() { return AppData::GetRandInt(101); }
// The list must not be empty; both callers check that first.
int OneOf(const Vector<int>& ids) { return ids[AppData::GetRandInt(ids.Size())]; }

// The dear course also has the kinds that were passed over on the way to the last one found.
Vector<int> ListMonsters(const AppData& apdat, bool highPrice) {
    Vector<int> ids;
    for (const Enemy& kind : apdat.enemyList_) {
        if (!kind.IsFind()) continue;
        // For the cheap course this runs once and adds the kind itself. For the dear one it starts
        // at the first id not yet listed, which equals the size because ids are filled from 0
        // without gaps. With kinds 2 and 5 found, cheap gives 2 and 5, dear 0 to 5. This relies on
        // enemyList_ being in ascending order of id.
        for (int id = highPrice ? ids.Size() : kind.id_; id <= kind.id_; id++) ids.Add(id);
    }
    return ids;
}

// Kinds that are hard to tame are rare here too. The bound rises with the passes, so the draw always ends.
Prize DrawMonster(const AppData& apdat, bool highPrice) {
    const Vector<int> ids = ListMonsters(apdat, highPrice);
    if (ids.Size() == 0) return CONSOLATION;
    for (int pass = 0;; pass++) {
        // A captureRatio_ of 30 passes for rolls up to 70 at first. One of 120 cannot pass until
        // the bound reaches 120, after 200 passes on the dear course or 2000 on the cheap one.
        const int bound = 100 + pass / (highPrice ? 10 : 100);
        for (int i = 0; i < ids.Size(); i++) {
            const int id = OneOf(ids);
            if (Percent() <= bound - apdat.enemyList_[id].captureRatio_) return {Prize::MONSTER, id};
        }
    }
}

Prize DrawEquip(const AppData& apdat, bool highPrice) {
    Vector<int> ids;
    for (const Equip& piece : apdat.equipList_) {
        // The dear course can give equipment that the player has not found yet; the cheap one is
        // held to found pieces in the lower slots.
        if (highPrice || (piece.find_ == YES && piece.slot_ <= CHEAP_SLOTS_MAX)) ids.Add(piece.id_);
    }
    return {Prize::EQUIP, ids.Size() == 0 ? 0 : OneOf(ids)};
}

Prize DrawItem(const AppData& apdat, bool highPrice) {
    const int rows = apdat.consList_.Length();
    // Makes as many random tries as there are rows, and may hit a row twice. The limit ends the
    // search even if no row qualifies.
    for (int i = 0; i < rows; i++) {
        const Consumables& item = apdat.consList_[AppData::GetRandInt(rows)];
        if (!item.IsNotForSale() && (highPrice || item.shopRank_ >= 0)) return {Prize::ITEM, item.id_};
    }
    return CONSOLATION;
}

int DrawRacialLevel(const Array<int>& weights) {
    while (true) {
        const int level = AppData::GetRandInt(weights.Length());
        // Picks a level evenly, then keeps it with a chance that grows with its weight. The cheap
        // weights 60, 30 and 10 pass for 61, 31 and 11 rolls of 101, so the levels come out at
        // about 59, 30 and 11 percent. The weights need not add up to 100.
        if (weights[level] >= Percent()) return level;
    }
}

int GetHighestLevel(const Player& player) {
    int highest = 1;
    for (const Ref<Enemy>& companion : player.enemyBox_) highest = std::max(highest, companion->Lv_);
    return highest;
}

}  // namespace

const std::string& Prize::Name() const {
    const AppData& apdat = AppData::GetInstance();
    return kind == MONSTER ? apdat.enemyList_[id].name_
           : kind == EQUIP ? apdat.equipList_[id].name_
                           : apdat.consList_[id].name_;
}

Prize ChoiceGachaItem(bool highPrice) {
    const AppData& apdat = AppData::GetInstance();
    try {
        const int lot = Percent();
        // Of the 101 rolls, 0 to 10 give an item, 11 to 30 equipment and the other 70 a monster.
        return lot < 11   ? DrawItem(apdat, highPrice)
               : lot < 31 ? DrawEquip(apdat, highPrice)
                          : DrawMonster(apdat, highPrice);
    } catch (const std::exception& error) {
        Swallow(error, "The lottery's draw");
        return CONSOLATION;
    }
}

void FillCapsules(Vector<Capsule>& capsules, bool highPrice) {
    const int highest = GetHighestLevel(*AppData::GetInstance().player_);
    // A new attempt redraws all capsules, not just one. If the last attempt has no monster either,
    // its prizes stay as they are.
    for (int attempt = 1; attempt <= FILL_ATTEMPTS; attempt++) {
        bool hasMonster = false;
        for (Capsule& capsule : capsules) {
            capsule.prize = ChoiceGachaItem(highPrice);
            if (capsule.prize.kind != Prize::MONSTER) continue;
            capsule.prize.level = std::min(AppData::GetRand(1, highest), Enemy::LV_MAX);
            hasMonster = true;
        }
        if (hasMonster) return;
        Log::DebugLog(fmt::format("モンスター含まれず={}", attempt));
    }
}

void Award(Prize& prize, bool highPrice) {
    AppData& apdat = AppData::GetInstance();
    if (prize.kind == Prize::ITEM) return apdat.consList_[prize.id].Add(1);
    if (prize.kind == Prize::EQUIP) return apdat.equipList_[prize.id].Add(1);
    // Lowers the level in the capsule itself, so the result screen shows the level that the
    // monster joins with. Level 30 becomes 15 on the dear course and 7 on the cheap one; level 3
    // on the cheap one would be 0 and is raised to 1.
    prize.level = std::max(1, prize.level / (highPrice ? 2 : 4));
    const int racialLevel = DrawRacialLevel(highPrice ? DEAR_RACES : CHEAP_RACES);
    apdat.player_->captureEnemy_.Add(apdat.enemyList_[prize.id].GetGachaEnemy(prize.level, racialLevel));
}

}  // namespace sorel::game::gacha

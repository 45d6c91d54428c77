// Who fights, who leaves, what they wear and what they are fed.
#include "game/autoplay/Belongings.h"
#include "game/autoplay/Errands.h"
#include "game/autoplay/Pointing.h"
#include "game/autoplay/Seating.h"
#include "game/autoplay/Strength.h"
#include "game/autoplay/TownPlan.h"
#include "game/island/people/Human.h"

namespace sorel::game::play {
namespace {

// Applies only while each fighter has a pen; a single fighter without one lowers the limit to 0.
constexpr int MOST_WITHOUT_PEN = 2;
constexpr int MOST_MASTERS = 3;

bool IsAtHome() { return Me().state_ == Player::STATE_NORMAL && Me().IsCharHomeMap(); }

// The front row first, then the cart.
MaybeWish WishLineUp() {
    // Finds one monster that sits in the wrong row and wishes to move it; later calls move the
    // others, one at a time. Only the row counts. With rows of three, ranks 0 to 2 belong to row 0
    // and ranks 3 to 5 to row 1, whatever slot they hold within it.
    const Monsters best = BestLineUp();
    const int seats = std::min<int>(Me().GetForceMax(), std::ssize(best));
    // The row a monster ought to sit in, or -1 if its rank is too low for a seat.
    const auto rowOf = [&](const Ref<Enemy>& monster) {
        const int rank = static_cast<int>(std::ranges::find(best, monster) - best.begin());
        return rank < seats ? rank / Player::FORCE_LINE_MAX : -1;
    };
    const Vector<Ref<Enemy>> party = Me().GetForce();
    for (int rank = 0; rank < seats; rank++) {
        const Ref<Enemy> monster = best[rank];
        const int row = rank / Player::FORCE_LINE_MAX;
        if (monster->IsForce() && monster->GetForceID() / Player::FORCE_LINE_MAX == row) continue;
        // Looks for the first slot of the row that is free or held by one who doesn't belong
        // there. The loop needs no upper end: a row has no more rightful members than slots, and
        // this monster, one of them, sits elsewhere, so at least one slot has to turn up.
        for (int slot = row * Player::FORCE_LINE_MAX;; slot++) {
            const int sitter = FindRow(party, [&](const Ref<Enemy>& member) { return member->GetForceID() == slot; });
            if (sitter != -1 && rowOf(party[sitter]) == row) continue;
            return Wish{fmt::format("seats {} in slot {}", Language::LT(monster->name_), slot), 0,
                        [=](Hands& hands) { Seat(hands, *monster, slot); }};
        }
    }
    return std::nullopt;
}

// Leafs through the page until its focus is on the monster, then selects it and answers the
// dialog.
void SayFarewell(Hands& hands, const Ref<Enemy>& monster) {
    constexpr int ANSWER_PART = 1;
    const Ref<SubForm> page =
        OpenScreen(hands, SubForm::MAIN_MENU_ENEMY, SubForm::MENU_GOOD_BYE, SubForm::TYPE_ENEMY_GOOD_BAY);
    PressUntil(hands, page, Keys::Right, [&] { return Me().enemyBox_[page->list1_[page->focus_]] == monster; });
    hands.Press(Keys::Select);
    const bool hasSuchMaster = Any(Me().masterList_, [&](const Ref<Player::Master>& master) {
        return (*master)[Player::MASTER_PARAM_MODEL_ID] == monster->id_;
    });
    // The answer depends on the masters: once FLAG_MASTER_OK is set, ANSWER_PART is given if a
    // master of the same model exists or the list already holds MOST_MASTERS. In all other cases
    // the answer is yes.
    const bool parts = Has(Player::FLAG_MASTER_OK) && (hasSuchMaster || Me().GetMasterSize() >= MOST_MASTERS);
    AnswerDialog(hands, parts ? ANSWER_PART : SubForm::RESULT_YES);
}

// A fighter without a pen hardly heals, and the first to come takes a free one.
MaybeWish WishFarewell() {
    // Counts the monsters without a pen, then takes off one for each empty pen, so the number may
    // drop below zero. Four without a pen and one empty pen leave 3, which is over the limit of 2;
    // a lone homeless fighter and no empty pen leave 1, which is over the fighter's limit of 0.
    int homeless = 0;
    bool fighterIsHomeless = false;
    for (const Ref<Human>& monster : World().humans_[HUMAN_ENEMY]) {
        homeless += !monster->GetHouseChip();
        fighterIsHomeless |= !monster->GetHouseChip() && monster->enemyModel_->IsMainForce();
    }
    for (const Ref<MapChip>& pen : Home().GetHouseChip(ChipModel::TYPE_ENEMY_HOUSE))
        homeless -= pen->building_->IsEmptyHouse();
    if (homeless <= (fighterIsHomeless ? 0 : MOST_WITHOUT_PEN) || !Has(Player::FLAG_GOOD_BAY_OK)) return std::nullopt;
    // As long as another pen can be had and there is a place for it, nobody has to go.
    if (BestModel(ChipModel::TYPE_ENEMY_HOUSE) && TownPlan().PlaceForHome()) return std::nullopt;
    // The last of the line-up is the one to go, even if another is homeless, since its going frees
    // a pen or ends the want of one. If even the last sits in the party, nobody leaves.
    const Ref<Enemy> last = BestLineUp().back();
    if (last->IsForce()) return std::nullopt;
    return Wish{"parts with " + Language::LT(last->name_), 0, [last](Hands& hands) { SayFarewell(hands, last); }};
}

// Considers only pieces that are in stock; those on other monsters are the business of
// WishToTakeBack.
MaybeWish WishToWear() {
    const std::optional<Outfit> outfit = FindBetterOutfit(IsInStock);
    if (!outfit) return std::nullopt;
    return Wish{fmt::format("gives {} to {}", Language::LT(outfit->piece->name_), Language::LT(outfit->wearer->name_)),
                0, [outfit](Hands& hands) { Wear(hands, *outfit->wearer, *outfit->piece, outfit->place); }};
}

// What the shop sells is bought anew, but one who sits behind may wear what can't be bought.
MaybeWish WishToTakeBack() {
    for (const Ref<Enemy>& monster : Me().enemyBox_) {
        if (monster->IsMainForce() || monster->equip_.IsEmpty()) continue;
        // Asks for a better outfit as if the pieces on this monster were the only ones to be had.
        // One useful piece is enough for taking off all of them. Nothing is put on here: that is
        // left to WishToWear, which CareForParty asks first.
        if (!FindBetterOutfit([&](const Equip& piece) { return monster->equip_.Contains(piece.id_); })) continue;
        return Wish{"takes the equipment of " + Language::LT(monster->name_), 0,
                    [monster](Hands& hands) { TakeOffAll(hands, *monster); }};
    }
    return std::nullopt;
}

// One sage is worth more than three who know a little.
bool IsNextToLearn(const Enemy& monster) {
    // Whoever has reached this no longer counts as wiser, or the others would never get their
    // turn. With 99, 60 and 40 in the front row, only the one with 60 may learn; two with 60 each
    // may both.
    constexpr int WISEST = 99;
    const auto wisdom = [](const Enemy& member) { return member.GetParam(Enemy::PARAM_WISE, false); };
    return wisdom(monster) < WISEST && !Any(FrontRow(), [&](const Ref<Enemy>& other) {
               return wisdom(*other) > wisdom(monster) && wisdom(*other) < WISEST;
           });
}

// Tells whether an item of this type would do the monster good now. Neither the stock nor who else
// may want the item is looked at here; WishToFeed sees to that.
bool Needs(const Enemy& monster, const Consumables& item) {
    const bool takesMedicine = Me().IsCharSearchMap() || IsRich();  // at home they heal for nothing
    // The dead are dealt with first and leave at once, so that none of the cases below spends an
    // item on them.
    if (monster.IsDead()) return takesMedicine && item.type_ == Consumables::TYPE_REVIVE;
    const int missing = monster.GetParam(Enemy::PARAM_HP_MAX) - monster.battleHP_;
    switch (item.type_) {
        case Consumables::TYPE_HP_HEAL:
            // More than half of the effect must be put to use: an item that heals 100 is given
            // when 60 are missing, but not when 50 are.
            return takesMedicine && HealthOf(monster) < (IsRich() ? 90 : 70) && missing * 2 > item.effectNum_[0];
        case Consumables::TYPE_MP_HEAL:
            // Below two thirds of the maximum, without fractions: 60 of 100 gives 180 < 200 and is
            // low enough, 67 gives 201 and isn't.
            return IsRich() && 3 * monster.battleMP_ < 2 * monster.GetParam(Enemy::PARAM_MP_MAX);
        case Consumables::TYPE_LV_UP:
            return monster.Lv_ == HighestLevel() && monster.Lv_ < LevelLimit();
        case Consumables::TYPE_SLOT_UP:
            return monster.equipMax_ < Enemy::EQUIP_MAX && monster.Lv_ >= PartyLevel();
        case Consumables::TYPE_PARAM_UP_WISE:
            return !SavesSweets() && IsNextToLearn(monster);
        default:
            // Relies on the types from TYPE_PARAM_UP_HP to TYPE_PARAM_UP_SPD lying side by side in
            // their enumeration. A type outside of that range is never fed.
            return item.type_ >= Consumables::TYPE_PARAM_UP_HP && item.type_ <= Consumables::TYPE_PARAM_UP_SPD &&
                   !SavesSweets() && monster.Lv_ >= PartyLevel();
    }
}

MaybeWish WishToFeed() {
    Monsters front = FrontRow();
    // Another monster comes first each month, so that the same one doesn't always get the items.
    // With three in front, month 4 begins with the second. The 1 keeps an empty row from dividing
    // by zero.
    std::ranges::rotate(front, front.begin() + MonthsBegun() % std::max<int>(std::ssize(front), 1));
    for (const Ref<Enemy>& monster : front) {
        // If several rows would do, the one furthest down the table is taken, as FindItem goes.
        const Ptr<Consumables> item =
            FindItem([&](const Consumables& row) { return row.num_ > 0 && Needs(*monster, row); });
        if (!item) continue;
        return Wish{fmt::format("uses {} on {}", Language::LT(item->name_), Language::LT(monster->name_)), 0,
                    [=](Hands& hands) { UseItem(hands, *item, *monster); }};
    }
    return std::nullopt;
}

// Until there is a shop.
MaybeWish WishToCook() {
    constexpr int BATCH = 2;
    if (Has(Player::FLAG_ITEM_SHOP_OK) || Me().GetResearchPointRatio(Player::FOOD) < 80) return std::nullopt;
    const Ptr<Consumables> item = FindItem([](const Consumables& row) {
        // Cooks two when fewer than two are left, but only if there is enough for four, so that
        // the kitchen keeps as much as it spends.
        return (row.type_ == Consumables::TYPE_CAPTURE || row.type_ == Consumables::TYPE_HP_HEAL) && row.num_ < BATCH &&
               CanMake(row, 2 * BATCH);
    });
    if (!item) return std::nullopt;
    return Wish{"makes " + Language::LT(item->name_), 0, [item](Hands& hands) { MakeItem(hands, *item, BATCH); }};
}

MaybeWish WishMaster() {
    if (Me().GetMasterSize() == 0) return std::nullopt;
    for (const Ref<MapChip>& cell : Home().AllChips()) {
        if (cell->GetModel().type_ != ChipModel::TYPE_DOJO || cell->building_->IsBuild()) continue;
        // The first dojo that gets this far decides: if it has a master, the search ends without a
        // wish.
        if (Me().GetMaster(cell->GetAX(), cell->GetAY())) break;
        return Wish{"appoints a master", 0, [cell](Hands& hands) {
                        ShowMap(hands, Player::MAP_TYPE_HOME);
                        OpenCell(hands, *cell, SubForm::TYPE_MASTER_HOUSE);
                        hands.Press(Keys::Select);
                        Await(hands, SubForm::TYPE_MASTER_LIST);
                        hands.Press(Keys::Select);
                        ChooseEntry(hands, SubForm::TYPE_MASTER_MENU, SubForm::MENU_IS_MASTER);
                    }};
    }
    return std::nullopt;
}

}  // namespace

// Fulfils at most one wish a call, the first that is found, and returns what Fulfil says of it;
// false means that there was nothing to do. The next call looks at everything afresh, as one wish
// may change the grounds for another.
bool CareForParty(Hands& hands) {
    if (Me().frmBattle_ || Me().state_ != Player::STATE_NORMAL) return false;
    // These need the home island. The order matters: a farewell is considered only when WishLineUp
    // has nothing left to move, so the seats already follow the ranking by which WishFarewell
    // picks the last.
    for (const auto wish : {WishLineUp, WishFarewell, WishMaster, WishToCook}) {
        if (const MaybeWish found = IsAtHome() ? wish() : std::nullopt) return Fulfil(hands, *found);
    }
    // These are asked away from home too, which is where Needs allows medicine to those who aren't
    // rich.
    for (const auto wish : {WishToWear, WishToTakeBack, WishToFeed}) {
        if (const MaybeWish found = wish()) return Fulfil(hands, *found);
    }
    return false;
}

}  // namespace sorel::game::play

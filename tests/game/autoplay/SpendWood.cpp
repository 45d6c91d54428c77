// The order in which wood is spent.
#include "game/autoplay/Strength.h"
#include "game/autoplay/TownWishes.h"

namespace sorel::game::play {
namespace {

constexpr int PURSE_MAX = 999;
constexpr int TRIFLE = 8;  // a wish of an eighth of the one that is saved for needn't wait

bool IsNearlyFull(int purse) { return Me().GetResearchPointRatio(purse) >= 90; }

MaybeWish WishFoodStore(const TownPlan& town) {
    // The store should grow with the party: 250 at level 20, and from level 45 on the cap of 499.
    const int enough = std::min(50 + 10 * HighestLevel(), PURSE_MAX / 2);
    const bool needed = IsNearlyFull(Player::FOOD) && Me().GetResearchPointMax(Player::FOOD) < enough;
    return needed ? WishStore(town, Player::FOOD) : std::nullopt;
}

MaybeWish WishWoodStore(const TownPlan& town) {
    const bool needed = IsNearlyFull(Player::WOOD) && Me().GetResearchPointMax(Player::WOOD) < PURSE_MAX;
    return needed ? WishStore(town, Player::WOOD) : std::nullopt;
}

struct Subject {
    MaybeWish (*wish)(const TownPlan&);
    bool waitsForBuilders;  // who else would never get back to their crops
};

// The order is the priority: SpendWood asks from the top and takes the first wish it can pay, so
// moving an entry changes what gets built first.
constexpr Subject BY_URGENCY[] = {
    {WishRebuild, false},   {WishHome, false},           {WishFirstCrops, false},  {WishResearch, false},
    {WishFromStock, false}, {WishWeaponForBoss, false},  {WishFoodStore, true},    {WishMoreForGuests, true},
    {WishWoodStore, true},  {WishBadge, false},          {WishBetterCrops, true},  {WishCheapTool, false},
    {WishComfort, true},    {WishBetterForGuests, true}, {WishThirdCrop, true},    {WishFountain, true},
    {WishOneOfEach, true},  {WishAnyTool, false},        {WishComposition, false}, {WishSweet, false},
};

}  // namespace

bool SpendWood(Hands& hands) {
    const TownPlan town;
    // More building sites than half the residents: with 9 residents, from the fifth site on.
    const bool buildersAreBusy = Home().buildPos_.Size() > World().humans_[HUMAN_RESIDENT].Size() / 2;
    int64_t mostToSpend = Wood();
    for (const Subject& subject : BY_URGENCY) {
        const MaybeWish wish = subject.waitsForBuilders && buildersAreBusy ? std::nullopt : subject.wish(town);
        // What costs more than the store can ever hold is passed over without being saved for, or
        // it would hold up all that follows.
        if (!wish || wish->cost > Me().GetResearchPointMax(Player::WOOD)) continue;
        if (wish->cost <= mostToSpend) return Fulfil(hands, *wish);
        // From here on wood is being saved for this wish. If it costs 80 and there are 50, later
        // ones may cost 10 at most. The limit only shrinks, so a second dear wish can't loosen it.
        mostToSpend = std::min(mostToSpend, wish->cost / TRIFLE);
    }
    return false;
}

}  // namespace sorel::game::play

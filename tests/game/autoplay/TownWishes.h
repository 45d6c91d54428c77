/*
 * Declares functions that each look at a constant TownPlan and answer with at most one wish, or
 * with none when their subject needs nothing. The plan is a snapshot shared between them, so
 * wishes asked of the same plan don't see each other's results.
 */
#pragma once

#include "game/autoplay/Errands.h"
#include "game/autoplay/TownPlan.h"

// What the plain player would build next, by subject.
namespace sorel::game::play {

// TownHomes.cpp
MaybeWish WishRebuild(const TownPlan& town);
MaybeWish WishHome(const TownPlan& town);
MaybeWish WishFirstCrops(const TownPlan& town);
MaybeWish WishBetterCrops(const TownPlan& town);
MaybeWish WishThirdCrop(const TownPlan& town);
MaybeWish WishComfort(const TownPlan& town);
// Player::FOOD asks for a food store, and any other purse for a material store.
MaybeWish WishStore(const TownPlan& town, int purse);

// TownGuests.cpp
MaybeWish WishMoreForGuests(const TownPlan& town);
MaybeWish WishBetterForGuests(const TownPlan& town);
MaybeWish WishFountain(const TownPlan& town);
MaybeWish WishFromStock(const TownPlan& town);
MaybeWish WishOneOfEach(const TownPlan& town);

// Science.cpp
MaybeWish WishResearch(const TownPlan& town);
MaybeWish WishBadge(const TownPlan& town);
MaybeWish WishCheapTool(const TownPlan& town);
MaybeWish WishAnyTool(const TownPlan& town);
MaybeWish WishComposition(const TownPlan& town);
MaybeWish WishWeaponForBoss(const TownPlan& town);
MaybeWish WishSweet(const TownPlan& town);

}  // namespace sorel::game::play

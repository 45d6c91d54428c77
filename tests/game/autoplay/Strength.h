#pragma once

#include <optional>
#include <vector>

#include "game/autoplay/Sight.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"

// How the plain player judges monsters and equipment.
namespace sorel::game::play {

using Monsters = std::vector<Ref<Enemy>>;

Monsters FrontRow();
int PartyLevel();  // the mean of the front row
int HighestLevel();
int LevelLimit();
int HealthOf(const Enemy& monster);  // percent

bool IsRich();       // enough to heal with potions what rest would heal for nothing
bool SavesSweets();  // for the next game

// What it will be worth some levels from now, with the equipment that the shop sells.
double Promise(const Enemy& monster);
int SkillDamage(const Enemy& user, int power);
Monsters BestLineUp();  // all companions, those that should fight first
bool WouldJoinFront(const Enemy& wild);

struct Outfit {
    Ref<Enemy> wearer;
    Ptr<Equip> piece;
    int place;
};
bool IsForMoney(const Equip& piece);  // in the shop, at its rank of today
bool IsOnSale(const Equip& piece);    // for money, and for one slot
inline bool IsInStock(const Equip& piece) { return piece.num_ > 0; }
int Worth(const Equip& piece);
bool BeatsBossAhead(const Equip& weapon);  // in hard mode, where that decides
int CountOwned(const Equip& piece);
Ptr<Equip> FindBestPiece(int type, const std::function<bool(const Equip&)>& isAtHand);
std::optional<Outfit> FindBetterOutfit(const std::function<bool(const Equip&)>& isAtHand);  // the greatest gain

}  // namespace sorel::game::play

/*
 * Puts the player's character, residents and monsters on the home island, and takes monsters off
 * it again. Each newcomer is given the home map and a position and is entered in one of the lists
 * of AppData. InitHuman has to come first, since later arrivals are placed around the character's
 * home cell. A monster gets a vacant monster house if there is one, and is hidden if it joins
 * during a trip. Letting one go also frees its house and its slot in the box.
 */
#include "core/Swallow.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Enemy.h"

namespace sorel::game {
namespace {

constexpr int HERO_CHARACTER = 0;

void PlaceOn(Human& human, const MapChip& chip) {
    human.SetPosition(chip.GetCenter(0, Human::humanMoveOffset_), Human::DIR_DOWN);
}

// Newcomers appear on land near the player's home.
void PlaceNearHome(const Player& player, Human& human) {
    const Map& map = *player.GetHomeMap();
    const int homeX = player.human_->homeX_, homeY = player.human_->homeY_;
    // Cells up to two away from the home are drawn until one exists and isn't water. The limit
    // keeps an island without such a cell from looping forever; the home cell itself is then used,
    // whatever is on it.
    for (int draws = 0; draws < 1000; draws++) {
        const int x = AppData::GetRand(homeX - 2, homeX + 2);
        const int y = AppData::GetRand(homeY - 2, homeY + 2);
        if (const Ref<MapChip>& chip = map.GetAryMapChip(x, y); chip && !chip->IsWater()) return PlaceOn(human, *chip);
    }
    const auto [x, y] = Map::GetCellCenter(homeX, homeY);
    human.SetPosition({x, y + Human::humanMoveOffset_}, Human::DIR_DOWN);
}

void SettleMonster(const Player& player, Human& monster) {
    Map::Chips vacant;
    for (const Ref<MapChip>& house : player.GetHomeMap()->enemyHousePos_) {
        if (house->building_->IsEmptyHouse()) vacant.Add(house);
    }
    // With every house taken the monster moves in nowhere and is placed like a new resident.
    if (vacant.IsEmpty()) return PlaceNearHome(player, monster);
    MapChip& house = *vacant[AppData::GetRandInt(vacant.Size())];
    monster.MoveInto(house);
    PlaceOn(monster, house);
}

// A monster that is tamed into the party on a trip is with the player, and unseen, until they come home.
void JoinTrip(const Player& player, Human& monster) {
    const Human& hero = *player.human_;
    // A character in the middle of a map change counts as away, even while the home map is still
    // the current one.
    const bool onHomeIsland = player.IsCharHomeMap() && hero.mapMoveMode_ == Human::MAP_MOVE_MODE_NONE;
    if ((onHomeIsland && player.state_ != Player::STATE_SEARCH) || !monster.IsPartyMonster()) return;
    monster.hide_ = YES;
    // During a search on the home island the monster waits on the character's own spot. On any
    // other trip it is put at the first wharf and given the state of travelling; without a wharf
    // it stays where SettleMonster placed it.
    if (onHomeIsland) return monster.SetPosition(hero.x_, hero.y_, Human::DIR_DOWN);
    if (const Ref<MapChip> wharf = player.GetHomeMap()->ports_[ChipModel::VEHICLE_PORT_WHARF].FirstElement()) {
        PlaceOn(monster, *wharf);
    }
    monster.ChangeState(Human::ENEMY_STATE_GO_ISLAND);
    monster.processStep_ = 1;
}

void VacateHome(Map& map, const Human& human) {
    const Ref<MapChip>& house = map.GetAryMapChip(human.homeX_, human.homeY_, true);
    // It may have lost this house to another one since.
    if (!house || !house->building_ || house->building_->humanHouseID_ != human.id_) return;
    house->building_->humanHouseID_ = -1;
    map.RebuildCheck(*house);
}

}  // namespace

void Player::InitHuman() {
    // The player lives in the first house of the map. There is no fallback for a map without
    // houses, so the game can't be set up on one.
    const Ref<MapChip> house = GetHomeMap()->housePos_.FirstElement();
    if (!house) throw InvalidOperationException("住居がありません");
    human_ = MakeRef<Human>(Human::TYPE_RESIDENT, HERO_CHARACTER);
    human_->SetMap(GetHomeMap());
    human_->MoveInto(*house);
    human_->SetPosition(house->GetCenter(), Human::DIR_DOWN);
    human_->ChangeState(Human::STATE_HOME);
    AppData::GetInstance().humans_[HUMAN_RESIDENT].Add(human_);
    const auto [x, y] = house->GetCenter();
    SetCursor(MAP_HOME, x, y - GameForm::VIEW_Y);
}

void Player::AddMapResident(int character) {
    const Ref<Human> resident = MakeRef<Human>(Human::TYPE_RESIDENT, character);
    resident->ChangeState(Human::STATE_HOME);
    resident->MoveHPMax();
    resident->SetMap(GetHomeMap());
    // The position comes first, because the house is looked for from there. If no house is found,
    // the resident stays where it was placed, without moving in.
    PlaceNearHome(*this, *resident);
    const auto [x, y] = resident->GetPosition();
    if (const Ref<MapChip> house = GetHomeMap()->GetNearHumanHouse(x, y)) resident->MoveInto(*house);
    AppData::GetInstance().humans_[HUMAN_RESIDENT].Add(resident);
}

void Player::AddMapEnemy(const Ref<Enemy>& enemy) {
    Vector<Ref<Human>>& monsters = AppData::GetInstance().humans_[HUMAN_ENEMY];
    for (const Ref<Human>& other : monsters) {
        // An enemy has at most one monster on the island, so adding it a second time changes
        // nothing.
        if (other->enemyModel_ == enemy) return;
    }
    enemy->work_ = YES;
    const Ref<Human> monster = MakeRef<Human>(Human::TYPE_ENEMY, enemy->boxID_);
    // It is listed before the steps that may fail. After an error it is still on the island,
    // without a home and standing where the player's character is.
    monsters.Add(monster);
    monster->enemyModel_ = enemy;
    monster->ChangeState(Human::ENEMY_STATE_HOME);
    monster->SetMap(GetHomeMap());
    try {
        monster->MoveHPMax();
        SettleMonster(*this, *monster);
        JoinTrip(*this, *monster);
    } catch (const std::exception& error) {
        Swallow(error, "仲間追加エラーデフォルトを設定");
        monster->homeX_ = monster->homeY_ = -1;
        monster->ChangeState(Human::ENEMY_STATE_HOME);
        monster->SetPosition(human_->x_, human_->y_, Human::DIR_DOWN);
    }
}

void Player::GoodBayEnemy(int boxIndex) {
    const Ref<Enemy> enemy = enemyBox_[boxIndex];
    enemy->Goodbay();
    Vector<Ref<Human>>& monsters = AppData::GetInstance().humans_[HUMAN_ENEMY];
    // Going backwards, a removal at i doesn't shift the entries still to be checked. The house is
    // freed first, as that takes the monster's id and home cell.
    for (int i = monsters.Size() - 1; i >= 0; i--) {
        if (monsters[i]->enemyModel_ != enemy) continue;
        VacateHome(*GetHomeMap(), *monsters[i]);
        monsters.RemoveElementAt(i);
    }
    enemyBox_.RemoveElementAt(boxIndex);
}

}  // namespace sorel::game

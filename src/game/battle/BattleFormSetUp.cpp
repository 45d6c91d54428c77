// Who fights: the party's places, the making of the enemies, the first strike.
#include "game/battle/BattleForm.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Group.h"
#include "game/state/data/Motion.h"
#include "game/state/data/RowTools.h"
#include "game/state/data/Stage.h"

namespace sorel::game {
namespace {

// An id of -1 stands for a layer the stage does not have; the null stays in the form's field, and
// the drawing functions skip a null layer. Ids are padded to two digits, so 7 reads img07.inf and
// seb07.inf.
Ref<ResourceManager> LoadLayer(int archive, int id) {
    if (id == -1) return nullptr;
    const auto layer = MakeRef<ResourceManager>(fmt::format("img{:02}.inf", id), fmt::format("seb{:02}.inf", id));
    layer->Load(RS_RESOURCE, archive);
    return layer;
}

// Both lists share the same Fighter objects: playerAllForce_ holds everyone in the force, the
// party only its main members. Sorting comes before the split, so the party takes its places from
// the sorted order.
void LineUpParty(BattleForm& form) {
    for (const Ref<Enemy>& monster : form.apdat_->player_->enemyBox_) {
        if (monster->IsForce()) form.playerAllForce_.Add(MakeRef<Fighter>(Fighter::TYPE_PLAYER, monster, 0, form));
    }
    Enemy::ForceIDSort(form.playerAllForce_);
    Force& party = form.Party();
    for (const Ref<Fighter>& member : form.playerAllForce_) {
        if (member->model_->IsMainForce()) party.Add(member);
    }
    // A place depends on the party's final size, so positions can only be given once all members
    // are in.
    for (int i = 0; i < party.Size(); i++) {
        party[i]->enterBattle_ = YES;
        party[i]->x_ = BattleForm::GetPartyX(i, party.Size());
        party[i]->y_ = BattleForm::PLAYER_BASE_POS - (form.IsExAutoBattle() ? BattleForm::MINI_SCREEN_OFFSET : 0);
    }
}

// A monster of a high rank, and one that is at home in this course, is stronger than its kind.
void Strengthen(Enemy& monster, const Course& course, int areaLv) {
    // With racialLv_ 2, rolls of 12, 13 and -4, a matching attribute and area level 20, this gives
    // 124, then 137, then 137 + 10 - 4 = 143, and a value of 50 becomes 71.
    int percent = monster.racialLv_ * AppData::GetRand(10, 15) + 100;
    if (monster.attribute_ == course.attribute_) percent += AppData::GetRand(10, 15);
    percent += areaLv * 5 / 10 + AppData::GetRand(-10, 10);
    for (int& value : monster.defParam_) value = value * percent / 100;

    // Level 10 in an area of level 9 gives 13; hard mode turns that into 23 + 9 + 11 = 43.
    int paramLv = monster.Lv_ + areaLv / 3;
    if (Fighter::IsHardMode()) paramLv = (paramLv + 10) + areaLv + (paramLv + 10) / 2;
    monster.AdjustParam(paramLv);
}

// For rank 2 and up a second chance may replace the first roll altogether; below that it can only
// raise the result to rank + 1.
int RollEquipSlots(int rank) {
    const int roll = AppData::GetRandInt(101);
    int slots = roll <= 4    ? rank + 2
                : roll <= 14 ? rank - 1
                : roll <= 69 ? rank
                : roll >= 95 ? rank + 1
                             : AppData::GetRand(rank, rank + 1);
    if (rank >= 2) {
        const int chance = rank == 2 ? 25 : rank == 3 ? 50 : rank == 4 ? 70 : 100;
        // Rank 3, once past its 50 percent, gets 2 slots in 70 percent of cases and otherwise 3.
        if (PassesChance(chance)) slots = rank >= 3 && PassesChance(70) ? rank - 1 : rank;
    } else if (slots < rank + 1 && PassesChance(rank == 0 ? 25 : 50)) {
        slots = rank + 1;
    }
    // Rank 0 with a roll of 10 arrives here as -1 and is lifted to 1.
    return std::clamp(slots, 1, Enemy::EQUIP_MAX);
}

// For the picture book.
void NoteMeeting(Enemy& kind, Enemy& monster, Ptr<const Area> area) {
    if (area) {
        monster.captureIsland_ = kind.lastFindIsland_ = area->islandIndex_;
        monster.captureArea_ = kind.lastFindArea_ = area->id_;
    } else {
        kind.otherFind_ = YES;
    }
    // The kind keeps the highest values met, not the latest: after a level 12, meeting a level 9
    // leaves 12.
    kind.lastFindLv_ = std::max(kind.lastFindLv_, monster.Lv_);
    kind.lastFindRacialLv_ = std::max(kind.lastFindRacialLv_, monster.racialLv_);
}

// The order matters: racialLv_ must be set before the strengthening, the added wisdom and the
// slots, which all read it. The level is drawn around the area's and then clamped, so a draw of 0
// in an area of level 1 becomes 1.
Ref<Enemy> MakeWildMonster(Enemy& kind, const Course& course) {
    const Ptr<Area> area = course.GetArea();
    const int areaLv = area ? area->lv_ : course.areaTmpLv_;
    const Ref<Enemy> monster =
        kind.GetInitEnemy(std::clamp(AppData::GetRand(areaLv - 1, areaLv + 1), 1, Enemy::LV_MAX));
    monster->battleGetExp_ = kind.exp_;
    monster->racialLv_ = Enemy::GetRacialLv(areaLv);
    Strengthen(*monster, course, areaLv);
    monster->LearnSkill(false);
    monster->SetAddParam(Enemy::PARAM_WISE, AppData::GetRand(1, monster->racialLv_ * Enemy::RACIAL_WISE_ADD + 2));
    monster->equipMax_ = RollEquipSlots(monster->racialLv_);
    NoteMeeting(kind, *monster, area);
    return monster;
}

void LineUpEnemies(BattleForm& form) {
    Force& enemies = form.Enemies();
    for (const Array<int>& row : form.group_->data_) {
        // A reference into the shared enemy list, so what NoteMeeting records outlasts the battle.
        Enemy& kind = form.apdat_->enemyList_[row[Group::MEMBER_ID]];
        for (int left = AppData::GetRand(row[Group::MEMBER_LOW], row[Group::MEMBER_HIGH]); left > 0; left--) {
            const Ref<Enemy> monster = MakeWildMonster(kind, *form.course_);
            enemies.Add(MakeRef<Fighter>(Fighter::TYPE_ENEMY, monster, form.GetEnemyNumbar(kind.id_), form));
        }
    }
    for (int i = 0; i < enemies.Size(); i++) {
        // Keeps the row centred on 192 with 32 between neighbours: one enemy stands at 192, three
        // at 160, 192 and 224.
        enemies[i]->x_ = 208 - 16 * enemies.Size() + 32 * i;
        enemies[i]->y_ = BattleForm::ENEMY_BASE_POS;
        enemies[i]->z_ = BattleForm::ENEMY_BASE_Z;
    }
}

// Needs both sides lined up, since it turns the living fighters of the surprised side around.
// Groups with an event never get a first strike.
void RollFirstStrike(BattleForm& form) {
    form.firstActionState_ = BattleForm::FIRST_ACTION_STATE_NONE;
    if (form.group_->eventGroup_ != NO || AppData::GetRandInt(100) <= 80) return;
    const bool partyFirst = AppData::GetRandInt(100) <= 50;
    form.firstActionState_ = partyFirst ? BattleForm::FIRST_ACTION_STATE_PLAYER : BattleForm::FIRST_ACTION_STATE_ENEMY;
    for (const Ref<Fighter>& surprised : partyFirst ? form.Enemies() : form.Party()) {
        if (!surprised->dead_) surprised->motion_ = Motion::REVERSE_WAIT;
    }
}

// The first of a kind is A and the third C; from the twenty-sixth on it stays Z.
char Letter(int earlier) { return static_cast<char>(std::min('A' + earlier, int{'Z'})); }

}  // namespace

void BattleForm::LoadResource() {
    resBattle_ = MakeRef<ResourceManager>();
    resBattle_->Load(RS_RESOURCE, RSRES_BATTLE);
    const Stage& stage = apdat_->stageList_[course_->battleBack_];
    resFar_ = LoadLayer(RSRES_BATTLE_FAR, stage.farID_);
    resGround_ = LoadLayer(RSRES_BATTLE_GROUND, stage.groundID_);
    resLeft_ = LoadLayer(RSRES_BATTLE_LEFT, stage.leftID_);
    resNear_ = LoadLayer(RSRES_BATTLE_NEAR, stage.nearID_);
}

void BattleForm::_init() {
    LoadResource();
    // The line-up functions only append, so fighters of an earlier battle would stay in the lists
    // without this.
    for (Force* list : {&Party(), &Enemies(), &playerAllForce_, &process_}) list->Clear();
    enemyNumbar_.Clear();
    LineUpParty(*this);
    LineUpEnemies(*this);
    // Waits until both sides are complete, and goes through playerAllForce_ so that members
    // outside the party get their forces too.
    for (const Force* list : {&playerAllForce_, &Enemies()}) {
        for (const Ref<Fighter>& fighter : *list) fighter->SetForce(Party(), Enemies());
    }
    DeleteTelop();
    friend_ = apdat_->player_->SetEnemyFriend();
    RollFirstStrike(*this);
}

// Counts before it adds, so ids 4, 7, 4 get A, A, B. Each call uses up a letter; ask once for each
// fighter.
char BattleForm::GetEnemyNumbar(int id) {
    int earlier = 0;
    for (const int kind : enemyNumbar_) earlier += kind == id;
    enemyNumbar_.Add(id);
    return Letter(earlier);
}

// Works from the group's rows and records nothing, so it can be called repeatedly. It counts
// earlier rows, not the monsters each row yields.
char BattleForm::GetEnemyNumChar(int id, int row) const {
    int earlier = 0;
    for (int i = 0; i < row; i++) earlier += group_->data_[i][Group::MEMBER_ID] == id;
    return Letter(earlier);
}

}  // namespace sorel::game

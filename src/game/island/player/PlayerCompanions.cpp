/*
 * Manages the box of companions, the party drawn from it, the tools found and the caskets held
 * back. The party is not stored anywhere: GetForce picks and sorts it out of enemyBox_ on each
 * call, and the front line checks build on that, so a changed slot or a death shows at the next
 * call.
 */
#include "game/battle/exploration/SearchCourse.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Survival.h"

namespace sorel::game {
namespace {

bool HasBoxID(const Player& player, int id) {
    for (const Ref<Enemy>& enemy : player.enemyBox_) {
        if (enemy->boxID_ == id) return true;
    }
    return false;
}

bool IsFoundFor(const Survival& tool, int place) { return tool.find_ == YES && tool.searchPlace_ == place; }

}  // namespace

void Player::AddEnemyBox(const Ref<Enemy>& enemy) {
    // Takes the lowest free id, so gaps are filled again: with 0, 1 and 3 in the box the new one
    // gets 2.
    int id = 0;
    while (HasBoxID(*this, id)) id++;
    enemy->boxID_ = id;
    enemyBox_.Add(enemy);
}

Vector<Ref<Enemy>> Player::GetForce() const {
    Vector<Ref<Enemy>> force;
    for (const Ref<Enemy>& enemy : enemyBox_) {
        if (!enemy->IsForce()) continue;
        // Insertion by slot: the place moves left past larger force ids, so 2, 0, 1 comes out as
        // 0, 1, 2, and equal ids keep their box order.
        int place = force.Size();
        while (place > 0 && force[place - 1]->GetForceID() > enemy->GetForceID()) place--;
        force.InsertElementAt(enemy, place);
    }
    return force;
}

bool Player::HasLivingFrontLine() const {
    for (const Ref<Enemy>& member : GetForce()) {
        if (member->IsMainForce() && !member->IsDead()) return true;
    }
    return false;
}

int Player::GetForceMax() const {
    int max = FORCE_MAX;
    for (const Survival& tool : AppData::GetInstance().survivalList_) {
        // Each carrying tool found adds its own bonus to the base of 3, unlike GetSurvival, which
        // stops at the first.
        if (IsFoundFor(tool, Survival::TYPE_CARRY)) max += tool.GetLvData().searchEffect_[0];
    }
    return max;
}

bool Player::CheckEnemyTruck() const { return GetSurvival(Survival::TYPE_CARRY) != nullptr; }

Ptr<Survival> Player::GetSurvival(int place) const {
    for (Survival& tool : AppData::GetInstance().survivalList_) {
        if (IsFoundFor(tool, place)) return &tool;
    }
    return nullptr;
}

// The friend bonus is for a full front line of one element, all of them standing.
bool Player::SetEnemyFriend() {
    // Cleared for the whole box first, so that an early return below leaves no bonus from an
    // earlier line-up.
    for (const Ref<Enemy>& enemy : enemyBox_) enemy->friend_ = NO;
    Vector<Ref<Enemy>> front;
    for (const Ref<Enemy>& enemy : GetForce()) {
        if (!enemy->IsMainForce()) continue;
        front.Add(enemy);
        if (enemy->IsDead() || enemy->attribute_ != front[0]->attribute_) return false;
    }
    if (front.Size() != FORCE_LINE_MAX) return false;
    for (const Ref<Enemy>& enemy : front) enemy->friend_ = YES;
    return true;
}

void Player::AddReserveCasket(int type, Array<int> contents) {
    // The points need a running search course; the casket is kept either way.
    if (searchCourse_) searchCourse_->AddAchievePoint(SearchCourse::ACHIEVE_CASKET);
    reserveCasket_.Add({type, std::move(contents)});
}

}  // namespace sorel::game

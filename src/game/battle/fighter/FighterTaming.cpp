/*
 * Decides by chance whether a monster eats the food it is offered and whether that tames it.
 * FoodEatCheck changes nothing, while CheckCapture carries its progress in captureRatio_ from one
 * call to the next.
 */
#include "game/battle/fighter/Fighter.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Enemy.h"

namespace sorel::game {
namespace {

// The more of its kind the player keeps, the likelier it turns the food down unseen.
bool IsWary(const Enemy& monster) {
    int kept = 0;
    for (const Ref<Enemy>& companion : AppData::GetInstance().player_->enemyBox_) kept += companion->id_ == monster.id_;
    // With three kept and a rate of 10, a roll above 70 refuses; the limit stops at 5.
    return AppData::GetRandInt(101) > std::max(5, 100 - kept * monster.GetKind().captureRatio_);
}

}  // namespace

bool Fighter::Likes(const Consumables& food) const { return model_->attribute_ == food.captureType_; }

bool Fighter::FoodEatCheck(const Consumables& item) const {
    if (IsWary(*model_)) return false;
    const int hp = GetHPPercent();
    const int ailing = CountAilments() * (IsHardMode() ? 5 : 20);
    const int hungryBelow = (Likes(item) ? 120 : 100) - model_->captureRatio_;
    if (hp - ailing > hungryBelow && AppData::GetRandInt(100) > (Likes(item) ? 70 : 30)) return false;
    return hp < AppData::GetRandInt(150);
}

bool Fighter::CheckCapture(const Consumables& item) {
    const int base = 100 - 20 * model_->racialLv_;
    int gain = item.GetEffectNum() * (Likes(item) ? 5 : 1);
    if (captureRatio_ >= base) gain = 2;
    captureRatio_ += gain;
    // At racialLv_ 2 the base is 60, and a ratio past 90 jumps to 120.
    if (captureRatio_ > base * 15 / 10) captureRatio_ = base * 2;
    captureRatio_ += Div(100 - GetHPPercent(), model_->racialLv_ + 1);
    return captureRatio_ >= AppData::GetRandInt(101) - CountAilments() * (IsHardMode() ? 5 : 10);
}

}  // namespace sorel::game

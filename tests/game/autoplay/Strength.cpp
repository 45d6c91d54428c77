/*
 * Puts numbers on monsters and equipment so that they can be compared. Worth rates a piece, and
 * FindBestPiece and FindBetterOutfit search with it. Promise rates a monster as if it had grown
 * and wore the best pieces within reach, and line-up and recruiting rest on that. Nothing is
 * stored here: each call reads the state of the world anew, so answers may change after a
 * purchase, a fight or a new month.
 */
#include "game/autoplay/Strength.h"

#include "game/state/data/Area.h"
#include "game/state/data/Island.h"
#include "game/state/data/Survival.h"

namespace sorel::game::play {
namespace {

constexpr int LEVELS_AHEAD = 10;
constexpr double LOYALTY = 1.3;  // a newcomer has to be that much better, as it begins at level 1
constexpr float LAST_MONTH_FOR_NOVICES = 46;

// Below 70 percent of the highest level: with a best of 20, those under 14.
bool IsNovice(const Enemy& monster) { return monster.Lv_ * 10 < HighestLevel() * 7; }

// Heirlooms are better than all that the shop has for a long time.
bool IsInReach(const Equip& piece) { return IsOnSale(piece) || (IsHard() && piece.find_ == YES); }

// The first enemy placed in the first area that is visible, not yet cleared and not on a
// colosseum's island. Null when there is none.
Ptr<const Enemy> BossAhead() {
    for (const Area& area : World().areaList_) {
        if (area.IsHide() || area.IsClearCourse() || area.GetIsLand()->colosseumFlag_ == YES) continue;
        for (const Array<int>& object : area.eventObj_) {
            if (object[Area::OBJ_KIND] == Area::OBJ_KIND_ENEMY) return &World().enemyList_[object[Area::OBJ_ID]];
        }
    }
    return nullptr;
}

// Members of the front get 1.3 times their promise, novices 1 and the others 1.15, so that places
// don't change hands over small differences. Late in the game a novice outside the front counts
// only its bare level, which is tiny beside a promise and sends it to the end.
double Standing(const Enemy& monster) {
    if (IsNovice(monster) && Months() > LAST_MONTH_FOR_NOVICES && !monster.IsMainForce()) return monster.Lv_;
    return Promise(monster) * (monster.IsMainForce() ? LOYALTY : IsNovice(monster) ? 1 : (1 + LOYALTY) / 2);
}

}  // namespace

Monsters FrontRow() {
    Monsters front;
    for (const Ref<Enemy>& member : Me().GetForce()) {
        if (member->IsMainForce()) front.push_back(member);
    }
    return front;
}

int PartyLevel() {
    int sum = 0;
    for (const Ref<Enemy>& member : FrontRow()) sum += member->Lv_;
    return Div(sum, static_cast<int>(FrontRow().size()));
}

int HighestLevel() {
    int level = 1;
    for (const Ref<Enemy>& monster : Me().enemyBox_) level = std::max(level, monster->Lv_);
    return level;
}

int LevelLimit() {
    const Ptr<Survival> badge = Me().GetSurvival(Survival::TYPE_LV_LIMIT);
    return badge ? badge->GetLvData().searchEffect_[0] : Player::ENEMY_LV_FIRST_LIMIT;
}

// Rounded down, so 0 may still mean a little life.
int HealthOf(const Enemy& monster) { return 100 * monster.battleHP_ / monster.GetParam(Enemy::PARAM_HP_MAX); }

bool IsRich() { return IsHard() && Me().GetMoney() > 3000; }
bool SavesSweets() { return !IsHard() && Months() > LAST_MONTH_FOR_NOVICES - 4; }

// In hard mode wisdom counts twice over, and no defence helps against a skill.
int SkillDamage(const Enemy& user, int power) {
    const int wisdom = user.GetParam(Enemy::PARAM_WISE);
    // With power 30, wisdom 20 and level 10 it is 50 * 110 / 100 = 55, and in hard mode 50 * 240 /
    // 100 = 120.
    return (power + wisdom) * (100 + (IsHard() ? 2 * (user.Lv_ + 3 * wisdom) : user.Lv_)) / 100;
}

double Promise(const Enemy& monster) {
    constexpr int USUAL_SKILL = 30;
    // All are measured at the same level, ten above the best companion, so that a newcomer isn't
    // judged by its low level of today.
    const int level = std::min(HighestLevel() + LEVELS_AHEAD, Enemy::LV_MAX);
    // A copy, as the real monster must not grow from being judged.
    Enemy grown = monster;
    grown.Lv_ = level;
    grown.AdjustParam(level);
    const Ptr<const Equip> weapon = FindBestPiece(Equip::TYPE_WEPON, IsInReach);
    const Ptr<const Equip> guard = FindBestPiece(Equip::TYPE_ACCESSORIES, IsInReach);
    // One slot is for the weapon and the rest take guards: two of them with three slots.
    const int guards = monster.equipMax_ - 1;
    const double attack = grown.GetParam(Enemy::PARAM_ATK_MAX, false) + weapon->GetParam(Equip::PARAM_ATK);
    const double life = grown.GetParam(Enemy::PARAM_HP_MAX, false) + guards * guard->GetParam(Equip::PARAM_HP);
    const double defence = grown.GetParam(Enemy::PARAM_DEF_MAX, false) + guards * guard->GetParam(Equip::PARAM_DEF);
    // Attack times life, raised by defence: at level 30 a defence of 120 gives 1 + 120 / 240 =
    // 1.5. In hard mode the stronger of blow and skill counts.
    return std::max<double>(attack, IsHard() ? SkillDamage(grown, USUAL_SKILL) : 0) * life *
           (1 + defence / (8.0 * level));
}

// One novice in front is enough.
Monsters BestLineUp() {
    std::vector<std::pair<double, Ref<Enemy>>> ranked;
    // Negated so that the best comes first. The sort is stable, so equals keep their order in the
    // box.
    for (const Ref<Enemy>& monster : Me().enemyBox_) ranked.emplace_back(-Standing(*monster), monster);
    std::ranges::stable_sort(ranked, {}, [](const auto& entry) { return entry.first; });
    Monsters lineUp, others;
    for (const auto& [standing, monster] : ranked) {
        const auto isNovice = [](const Ref<Enemy>& other) { return IsNovice(*other); };
        // Only novices who aren't in front already are held back, and also when the present front
        // has one. They aren't lost: those who wait, or come when the line is full, follow behind
        // it in order of standing.
        const bool waits =
            IsNovice(*monster) && !monster->IsMainForce() && (Any(lineUp, isNovice) || Any(FrontRow(), isNovice));
        (waits || std::ssize(lineUp) == Player::FORCE_LINE_MAX ? others : lineUp).push_back(monster);
    }
    lineUp.insert(lineUp.end(), others.begin(), others.end());
    return lineUp;
}

bool WouldJoinFront(const Enemy& wild) {
    if (Months() > LAST_MONTH_FOR_NOVICES) return false;
    const double promise = Promise(wild);
    // Counts the companions that the wild one wouldn't displace. Against a promise of 1000 one
    // with 800 holds its place (1040), one with 700 doesn't (910). It joins if fewer than a full
    // line hold theirs.
    const auto rivals =
        CountIf(Me().enemyBox_, [&](const Ref<Enemy>& own) { return Promise(*own) * LOYALTY > promise; });
    return rivals < Player::FORCE_LINE_MAX;
}

bool IsForMoney(const Equip& piece) {
    return piece.IsBuy() && piece.shopRank_ <= Me().shoppingEquipLv_ &&
           piece.price_[Equip::PRICE_KIND] == Equip::PRICE_MONEY;
}

bool IsOnSale(const Equip& piece) { return IsForMoney(piece) && piece.GetSlotNum() == 1; }

bool BeatsBossAhead(const Equip& weapon) {
    // An attribute of -1 means that the weapon has none. Outside hard mode the boss isn't even
    // looked up.
    const Ptr<const Enemy> boss = IsHard() && weapon.overwriteAttribute_ != -1 ? BossAhead() : nullptr;
    return boss && boss->CheckAttribute(weapon.overwriteAttribute_) == Enemy::COMBI_GOOD;
}

int CountOwned(const Equip& piece) {
    int count = piece.num_;
    for (const Ref<Enemy>& monster : Me().enemyBox_) count += monster->equip_.Contains(piece.id_);
    return count;
}

int Worth(const Equip& piece) {
    constexpr int USUAL_ATTACK = 250;  // without a weapon; all of it counts twice against the right boss
    int attack = piece.GetParam(Equip::PARAM_ATK);
    // The doubling also covers the attack that the wearer brings along, so that is added once: a
    // weapon of 50 counts 2 * 50 + 250 = 350.
    if (BeatsBossAhead(piece)) attack = 2 * attack + USUAL_ATTACK;
    return 7 * attack + 3 * piece.GetParam(Equip::PARAM_DEF) + piece.GetParam(Equip::PARAM_HP);
}

Ptr<Equip> FindBestPiece(int type, const std::function<bool(const Equip&)>& isAtHand) {
    Ptr<Equip> best;
    for (Equip& piece : World().equipList_) {
        // Of equals the first in the list stays. Null when nothing of the type is at hand.
        if (piece.type_ == type && isAtHand(piece) && (!best || Worth(piece) > Worth(*best))) best = &piece;
    }
    return best;
}

std::optional<Outfit> FindBetterOutfit(const std::function<bool(const Equip&)>& isAtHand) {
    std::optional<Outfit> best;
    int greatest = 0;
    const Monsters front = FrontRow();
    for (Equip& piece : World().equipList_) {
        if (piece.GetSlotNum() > 1 || !isAtHand(piece)) continue;
        for (const Ref<Enemy>& wearer : front) {
            // Goes one past the worn pieces, to try a slot that is still empty. There the gain is
            // the whole worth of the new piece.
            for (int place = 0; place <= wearer->equip_.Size(); place++) {
                const Ptr<Equip> worn = wearer->GetEquip(place);
                const int gain = Worth(piece) - (worn ? Worth(*worn) : 0);
                // The gain has to be above 0, so a piece is never swapped for its equal; otherwise
                // the errands could go on exchanging them.
                if (gain <= greatest || wearer->CheckEquip(&piece, place) != Enemy::EQUIP_ERR_NO) continue;
                std::tie(best, greatest) = std::pair(Outfit{wearer, &piece, place}, gain);
            }
        }
    }
    return best;
}

}  // namespace sorel::game::play

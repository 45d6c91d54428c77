/*
 * Plans one round of a battle. First it settles whether a foe is to be caught, then a Council
 * gives each member an order while keeping a forecast of the life left to the foes. Medicine,
 * bait, exchange, flight and automatic fighting are weighed afterwards, as they depend on what the
 * council has already promised. Apart from the forecast it works by reading the fighters, and the
 * results are left in the fields of Tactics.
 */
#include "game/autoplay/Tactics.h"

#include "game/autoplay/Belongings.h"
#include "game/autoplay/Strength.h"
#include "game/state/data/Area.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Course.h"
#include "game/state/data/Group.h"
#include "game/state/data/Skill.h"

namespace sorel::game::play {
namespace {

using Order = Tactics::Order;

constexpr int HURT = 50, NEAR_DEATH = 30;  // percent
constexpr int TIRED_ENOUGH = 60;           // to take bait

int Life(const Fighter& fighter) { return fighter.IsDead() ? 0 : fighter.GetNowParam(Fighter::PARAM_HP); }

int CountLiving(const Force& side) {
    return CountIf(side, [](const Ref<Fighter>& fighter) { return !fighter->IsDead(); });
}

// The share of the whole side, with the fallen as 0: of three with 100 each, one down and two at
// 60 make 40 percent.
int Health(const Force& side) {
    int life = 0, most = 0;
    for (const Ref<Fighter>& fighter : side) {
        life += Life(*fighter);
        most += fighter->GetMaxParam(Fighter::PARAM_HP);
    }
    return Div(100 * life, most);
}

// An index into the party, by percent and not by points. The fallen are left out, and of equals
// the first stays.
int Weakest(const Force& party) {
    int weakest = Fighter::FirstLiving(party);
    for (int i = 0; i < party.Size(); i++) {
        if (!party[i]->IsDead() && party[i]->GetHPPercent() < party[weakest]->GetHPPercent()) weakest = i;
    }
    return weakest;
}

int Fallen(const Force& party) {
    return FindRow(party, [](const Ref<Fighter>& member) { return member->IsDead(); });
}

// What a player learns to expect. Null is the plain attack.
int ExpectDamage(const Fighter& from, const Fighter& to, Ptr<const Skill> skill = nullptr) {
    const Enemy& user = *from.model_;
    int damage = skill ? SkillDamage(user, skill->effectNum_[0]) : from.GetNowParam(Fighter::PARAM_ATK);
    if (from.IsAuraTime()) damage = damage * 16 / 10;
    const int relation = to.model_->CheckAttribute(skill ? skill->attribute_ : user.GetAttackAttribute());
    damage = relation == Enemy::COMBI_GOOD ? damage * 2 : relation == Enemy::COMBI_BAD ? damage / 2 : damage;
    // An attack of 100 becomes 160 with the aura and 320 on a weak foe; a defence of 40 takes off
    // 20. The floor of 1 also keeps IsHarmless from dividing by zero.
    return std::max(damage - (skill && IsHard() ? 0 : to.GetNowParam(Fighter::PARAM_DEF) / 2), 1);
}

bool CanCast(const Fighter& member, const Skill& skill) {
    return member.GetNowParam(Fighter::PARAM_MP) >= skill.useMP_;
}

// The last that it has learnt; -1 without one.
int FindSkill(const Fighter& member, int type) {
    // Backwards, so that the newest skill wins, but an older one is taken when there isn't enough
    // MP for it.
    for (int i = member.model_->skill_.Size() - 1; i >= 0; i--) {
        if (member.GetSkill(i).type_ == type && CanCast(member, member.GetSkill(i))) return i;
    }
    return -1;
}

Ptr<Consumables> FindBait(const Fighter& foe) {
    const auto isBait = [](const Consumables& item) {
        return item.type_ == Consumables::TYPE_CAPTURE && item.num_ > 0;
    };
    // What the foe likes comes first, then any bait in stock. Null when there is none.
    const Ptr<Consumables> liked = FindItem([&](const Consumables& item) { return isBait(item) && foe.Likes(item); });
    return liked ? liked : FindItem(isBait);
}

// A better fighter, a kind for the book, or a worker for an empty pen.
int FindWanted(BattleForm& battle) {
    const Ptr<Area> area = battle.course_->GetArea();
    // A boss is only to be caught when its area is already cleared and the permit is there.
    const bool isRematch = area && area->IsClearCourse() && Has(Player::FLAG_CAPTURE_EVENT_GROUP);
    // Also nobody while the party is below half its health, or when something has already been
    // caught in this battle.
    if ((battle.group_->eventGroup_ == YES && !isRematch) || Health(battle.Party()) < HURT ||
        !battle.captureBox_.IsEmpty())
        return -1;
    const bool hasRoom = Me().enemyBox_.Size() < Home().GetHouseChip(ChipModel::TYPE_ENEMY_HOUSE).Size();
    return FindRow(battle.Enemies(), [&](const Ref<Fighter>& foe) {
        if (foe->IsDead() || !FindBait(*foe)) return false;
        // One who would join the front is worth any bait. The others need bait that they like, and
        // either a free pen or a kind not caught before.
        return WouldJoinFront(*foe->model_) ||
               (foe->Likes(*FindBait(*foe)) && (hasRoom || foe->model_->GetKind().isCapture_ == NO));
    });
}

// Gives the members their orders one after the other, each knowing what those before it will do.
class Council {
public:
    Council(BattleForm& battle, int spared) : party_(battle.Party()), foes_(battle.Enemies()), spared_(spared) {
        // Starts from the real life, and is then lowered by each order.
        for (const Ref<Fighter>& foe : foes_) left_.push_back(Life(*foe));
    }

    // Help goes before blows. Strike finds nothing when all foes but the spared one are expected
    // to be down, or when a blow would hit that one too. Without a spared foe the member then
    // attacks the first living one anyway, as the forecast may be wrong. One who can't act gets an
    // empty order.
    Order Decide(const Fighter& member) {
        if (!member.ActCheck()) return {};
        if (const std::optional<Order> help = Help(member)) return *help;
        if (const std::optional<Order> blow = Strike(member)) return *blow;
        return spared_ == -1 ? Order{Fighter::COMMAND_ATTACK, 0, Fighter::FirstLiving(foes_)} : Tire(member);
    }

    // Read by the constructor and ChooseMedicine, so that no item or exchange repeats what a skill
    // is going to do.
    bool heals = false, revives = false;

private:
    std::optional<Order> Help(const Fighter& member) {
        const int revive = FindSkill(member, Skill::TYPE_REVIVE), heal = FindSkill(member, Skill::TYPE_HEAL);
        // The exchange stands last on purpose: it marks the revival as taken only when this member
        // really can do it, and a second reviver then goes on to other things.
        if (revive != -1 && Fallen(party_) != -1 && !std::exchange(revives, true)) {
            return Order{Fighter::COMMAND_SKILL, revive, Fallen(party_)};
        }
        const Fighter& weakest = *party_[Weakest(party_)];
        if (heal == -1 || weakest.GetHPPercent() >= HURT) return std::nullopt;
        // A heal of an eighth or less isn't worth the turn: with 400 at most it has to give more
        // than 50.
        const bool helps = member.GetSkill(heal).effectNum_[0] * 8 > weakest.GetMaxParam(Fighter::PARAM_HP);
        if (helps && !std::exchange(heals, true)) return Order{Fighter::COMMAND_SKILL, heal, Weakest(party_)};
        return std::nullopt;
    }

    // The share of their life that it takes from the foes, so that those who are nearly down come first.
    double Judge(const Fighter& member, Ptr<const Skill> skill, int target) const {
        double value = 0;
        for (int i = 0; i < foes_.Size(); i++) {
            if (left_[i] <= 0 || !Hits(member, skill, target, i)) continue;
            // A blow that touches the spared foe is worth nothing, however much it does to the
            // others.
            if (i == spared_) return 0;
            // Capped at 1, as more than dead is no gain: 50 on a foe with 40 left counts 1, on one
            // with 200 left 0.25. A blow on all foes adds up its shares.
            value += std::min(1.0, static_cast<double>(ExpectDamage(member, *foes_[i], skill)) / left_[i]);
        }
        // MP has its price: a skill of 10 MP keeps 0.8 of its value, so it has to do clearly more
        // than a plain attack.
        return skill ? value * (0.9 - 0.01 * skill->useMP_) : value;
    }

    static bool Hits(const Fighter& member, Ptr<const Skill> skill, int target, int foe) {
        return foe == target || (skill ? skill->range_ == Skill::RANGE_ALL : member.IsAllAttack());
    }

    std::optional<Order> Strike(const Fighter& member) {
        std::optional<Order> best;
        Ptr<const Skill> bestSkill;
        double highest = 0;
        // Place -1 stands for the plain attack. It is tried first, and as only a higher value
        // replaces the best, it also wins a tie.
        for (int place = -1; place < member.model_->skill_.Size(); place++) {
            const Ptr<const Skill> skill = place == -1 ? nullptr : &member.GetSkill(place);
            if (skill && (skill->type_ != Skill::TYPE_ATTACK || !CanCast(member, *skill))) continue;
            for (int target = 0; target < foes_.Size(); target++) {
                const double value = left_[target] > 0 ? Judge(member, skill, target) : 0;
                if (value <= highest) continue;
                best = Order{skill ? Fighter::COMMAND_SKILL : Fighter::COMMAND_ATTACK, place, target};
                std::tie(bestSkill, highest) = std::pair(skill, value);
            }
        }
        // Lowers the forecast for all who are hit, so that the next member turns to somebody else.
        // Below 0 is fine and counts as down.
        for (int i = 0; best && i < foes_.Size(); i++) {
            if (Hits(member, bestSkill, best->target, i)) left_[i] -= ExpectDamage(member, *foes_[i], bestSkill);
        }
        return best;
    }

    // Only when the wanted one would outlive a critical hit.
    Order Tire(const Fighter& member) {
        const int damage = ExpectDamage(member, *foes_[spared_]);
        // A hit of 40 may become 68. With 100 left it is struck and 60 remain; the next member
        // with the same hit then holds back.
        if (damage * 17 / 10 >= left_[spared_]) return {};
        left_[spared_] -= damage;
        return {Fighter::COMMAND_ATTACK, 0, spared_};
    }

    const Force &party_, &foes_;
    // Index of the foe to be caught, or -1 for none.
    const int spared_;
    // The life that each foe is expected to have after the orders given so far, in the order of
    // foes_.
    std::vector<int> left_;
};

// An item takes the turn of all three.
void ChooseMedicine(Tactics& tactics, BattleForm& battle, const Council& council) {
    const Force& party = battle.Party();
    const Fighter& weakest = *party[Weakest(party)];
    const auto inStock = [](int type) {
        return FindItem([&](const Consumables& item) { return item.type_ == type && item.num_ > 0; });
    };
    const Ptr<Consumables> potion = inStock(Consumables::TYPE_HP_HEAL), salts = inStock(Consumables::TYPE_REVIVE);
    // With so little left to the foes the turn is better spent on finishing them.
    if (Health(battle.Enemies()) < 15) return;
    const Ptr<Consumables> feast = inStock(Consumables::TYPE_HP_ALL_HEAL);
    // Needs at least two living members to be worth it, and more than a fifth of the weakest one's
    // health: above 100 for one with 500.
    if (feast && !council.heals && CountLiving(party) > 1 && Health(party) < HURT &&
        feast->effectNum_[0] * 5 > weakest.GetMaxParam(Fighter::PARAM_HP)) {
        std::tie(tactics.item, tactics.itemTarget) = std::pair(feast, int{Tactics::FOR_ALL});
        return;
    }
    // A single potion has to give back more than a third.
    if (potion && !council.heals && weakest.GetHPPercent() < NEAR_DEATH &&
        potion->effectNum_[0] * 3 > weakest.GetMaxParam(Fighter::PARAM_HP)) {
        std::tie(tactics.item, tactics.itemTarget) = std::pair(potion, Weakest(party));
    } else if (salts && !council.revives && Fallen(party) != -1 && battle.group_->eventGroup_ == YES) {
        std::tie(tactics.item, tactics.itemTarget) = std::pair(salts, Fallen(party));
    }
}

bool ChooseExchange(Tactics& tactics, BattleForm& battle) {
    const int fallen = Fallen(battle.Party());
    const int reserve = FindRow(battle.playerAllForce_, [](const Ref<Fighter>& member) {
        // The substitute has to be above half the mean level of the front: at a mean of 20, from
        // level 11.
        return !member->model_->IsMainForce() && !member->IsDead() && 2 * member->model_->Lv_ > PartyLevel();
    });
    if (fallen == -1 || reserve == -1 || Health(battle.Enemies()) < HURT) return false;
    // The slots are the IDs within the force, not the places in the two lists searched above.
    tactics.fallenSlot = battle.Party()[fallen]->model_->GetForceID();
    tactics.reserveSlot = battle.playerAllForce_[reserve]->model_->GetForceID();
    return true;
}

bool IsHarmless(BattleForm& battle) {
    // Assumes that all foes strike the weakest in each round, and that three blows fall on them in
    // a round. With a threat of 10 and 5 blows to go it is 10 * 2 * 4 = 80, so the least life has
    // to be above 80. A fallen member brings that to 0, and then no battle is harmless.
    int threat = 0, weakest = INT_MAX, blows = 0;
    for (const Ref<Fighter>& member : battle.Party()) weakest = std::min(weakest, Life(*member));
    for (const Ref<Fighter>& foe : battle.Enemies()) {
        threat += ExpectDamage(*foe, *battle.Party()[Weakest(battle.Party())]);
        blows += Life(*foe) / ExpectDamage(*battle.Party()[0], *foe) + 1;
    }
    return threat * (blows / 3 + 1) * 4 < weakest;
}

}  // namespace

Tactics::Tactics(BattleForm& battle) {
    const bool isBoss = battle.group_->eventGroup_ == YES;
    const int wanted = FindWanted(battle);
    Council council(battle, wanted);
    for (const Ref<Fighter>& member : battle.Party()) orders.push_back(council.Decide(*member));
    // Never while somebody is to be caught, as the aura makes blows stronger and could kill the
    // one who is spared.
    usesAura = wanted == -1 && (isBoss || Health(battle.Party()) < HURT);
    ChooseMedicine(*this, battle, council);
    // Bait waits until the wanted one stands alone, and is thrown when it is down to 60 percent or
    // when no member has an attack ordered any more. FindWanted has already made sure that there
    // is bait.
    if (!item && wanted != -1 && CountLiving(battle.Enemies()) == 1) {
        const Fighter& foe = *battle.Enemies()[wanted];
        const bool canTire = Any(orders, [](const Order& order) { return order.command == Fighter::COMMAND_ATTACK; });
        if (foe.GetHPPercent() <= TIRED_ENOUGH || !canTire)
            std::tie(item, itemTarget) = std::pair(FindBait(foe), wanted);
    }
    // The first that fits wins. An item goes before an exchange, and flight and automatic fighting
    // are never chosen against a boss. When none fits, plan isn't touched.
    if (item) {
        plan = ITEM;
    } else if (!council.revives && ChooseExchange(*this, battle)) {
        plan = EXCHANGE;
    } else if (!isBoss && Health(battle.Party()) < 15 && Health(battle.Enemies()) > HURT) {
        plan = FLIGHT;
    } else if (!isBoss && wanted == -1 && IsHarmless(battle)) {
        plan = AUTOMATIC;
    }
}

}  // namespace sorel::game::play

// A plain attack, and what any damage leads to: the count, weakness, the fall.
#include "base/math/Graph.h"
#include "game/battle/BattleForm.h"
#include "game/battle/exploration/SearchCourse.h"
#include "game/battle/fighter/FighterCommands.h"
#include "game/ids/SkillScripts.h"
#include "game/ids/Sounds.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Group.h"
#include "game/state/data/Motion.h"
#include "game/state/data/SkillEffect.h"

namespace sorel::game::fighter_commands {
namespace {

// Hands out a copy, so the entry in skillEffectList_ is not itself the object put into play.
Ref<SkillEffect> CopyEffect(int script) { return AppData::GetInstance().skillEffectList_[script].GetCopy(); }

namespace attack {

// Elements of the command. Announce fills DAMAGE to ON_ALL once, and the later steps read them;
// only FRAMES_LEFT changes after that.
enum { SIDE = 1, TARGET, STEP, DAMAGE, CRITICAL, FRAMES_LEFT, ON_ALL };  // CRITICAL and ON_ALL are Flags
// Held in STEP and passed in this order. A miss in LUNGE ends the command, so LAND is reached only
// after a hit.
enum { ANNOUNCE, WIND_UP, LUNGE, LAND };

bool Is(const Command& command, int flag) { return command[flag] == static_cast<int>(YES); }

// Makes the critical roll once for the whole attack, before any motion starts, and leaves the
// results in the command for Strike and Land. If the target has fallen since the order was given,
// the attack ends here without sound or telop.
Outcome Announce(Fighter& fighter, Command& command) {
    const Force& targets = fighter.GetForce(command[SIDE]);
    if (!Fighter::IsLiving(targets, command[TARGET])) return DONE;
    AppData::GetInstance().PlaySe(command[SIDE] == Fighter::TYPE_PLAYER ? RESSND_SE_ATTACK_ENEMY
                                                                        : RESSND_SE_ATTACK_HERO);
    const int damage = fighter.GetDamage(*targets[command[TARGET]]);
    const bool critical = fighter.CriticalCheck();
    // Final for a single target. An attack on all does not use this amount: Land rolls again for
    // each target.
    command[DAMAGE] = critical ? Fighter::RaiseToCritical(damage) : damage;
    command[CRITICAL] = static_cast<int>(ToFlag(critical));
    command[ON_ALL] = static_cast<int>(ToFlag(fighter.IsAllAttack()));

    // The confusion line takes the place of the critical one, but the critical itself still stands
    // in the command.
    if (fighter.BodyStateCheck(Fighter::BODY_STATE_CONFU)) {
        fighter.form_->AddTelop(fighter.GetActErrStr(Fighter::ERR_ACT_TYPE_CONFU));
    } else if (critical) {
        fighter.form_->AddTelop(*fighter.GetName() + MyFormBase::LT(fighter.model_->GetKind().criticalWord_, ""));
    } else {
        Tell(fighter, "<0>の攻撃");
    }
    command[STEP] = WIND_UP;
    // WIND_UP counts down before it tests, so 10 means nine waiting calls and the motion starts on
    // the tenth.
    command[FRAMES_LEFT] = critical ? 15 : 10;
    return WAITS;
}

// True when it hits.
bool Strike(Fighter& fighter, const Command& command, int index) {
    Fighter& target = *fighter.GetForce(command[SIDE])[index];
    const bool critical = Is(command, CRITICAL);
    // A critical cannot miss: its flag overrules a failed hit roll.
    if (!fighter.HitCheck(target) && !critical) {
        target.Evade();
        return false;
    }
    // Gained per target hit, so an attack on all that hits three fighters adds it three times.
    fighter.AddAuraValue(Fighter::ADD_AURA_TYPE_ATTACK);
    const int script = critical ? int{SKILL_EFF_CRITICAL} : fighter.model_->GetHitEffectSkl();
    PlayEffectOn(*fighter.form_, CopyEffect(script), command[SIDE], index);
    return true;
}

// True when at least one living target is hit. Each one's own result stays in its allHitFlag_
// until Land reads it.
bool StrikeAll(Fighter& fighter, const Command& command) {
    const Force& targets = fighter.GetForce(command[SIDE]);
    bool anyHit = false;
    for (int i = 0; i < targets.Size(); i++) {
        if (targets[i]->dead_) continue;
        // Struck before the || below, which would otherwise skip the remaining targets after the
        // first hit.
        const bool hit = Strike(fighter, command, i);
        targets[i]->allHitFlag_ = ToFlag(hit);
        anyHit = anyHit || hit;
    }
    return anyHit;
}

Outcome Lunge(Fighter& fighter, Command& command) {
    const int motion = fighter.GetMotion();
    // The motion is tested along with the mark, so that the mark of some other motion does not set
    // off the strike.
    if ((motion != Motion::ATTACK && motion != Motion::CRITICAL_ATTACK) || !fighter.IsAtMark()) return WAITS;
    if (!(Is(command, ON_ALL) ? StrikeAll(fighter, command) : Strike(fighter, command, command[TARGET]))) return DONE;
    command[STEP] = LAND;
    return WAITS;
}

// Changes no HP itself. It queues a Damage command on each target that was hit, and that command
// does the counting.
void Land(Fighter& fighter, const Command& command) {
    const bool critical = Is(command, CRITICAL);
    const auto hurt = [&](Fighter& target, int damage) {
        // A critical keeps its own type, so TellDamage adds no line about the attribute, although
        // GetDamage has already reckoned with it.
        const int type =
            critical ? int{Fighter::DAMAGE_CRITICAL} : target.GetDamageType(fighter.model_->GetAttackAttribute());
        target.AddCommandDamage(damage, type);
    };
    const Force& targets = fighter.GetForce(command[SIDE]);
    if (!Is(command, ON_ALL)) return hurt(*targets[command[TARGET]], command[DAMAGE]);
    for (const Ref<Fighter>& target : targets) {
        if (target->dead_ || target->allHitFlag_ == NO) continue;
        const int damage = fighter.GetDamage(*target);
        hurt(*target, critical ? Fighter::RaiseToCritical(damage) : damage);
    }
}

}  // namespace attack

// How far above its feet the damage number stands.
int NumberHeight(const Fighter& fighter) {
    // The caller subtracts the result from y, which grows downwards. With a height of 60 the
    // number stands 50 above an enemy's feet and 40 above a member's; in an ex auto battle it is
    // just the margin.
    const int margin = fighter.IsEnemy() ? 10 : 20;
    return fighter.form_->IsExAutoBattle() ? margin : fighter.GetHeight() - margin;
}

// Shows the number, telops and motion only. The HP is still untouched, and Damage reads it as its
// starting value right after this.
void TellDamage(Fighter& fighter, int damage, int type) {
    const bool critical = type == Fighter::DAMAGE_CRITICAL;
    fighter.form_->AddEffDamageNum(1, damage, ToFlag(critical), ToInt(fighter.x_),
                                   ToInt(fighter.y_) - NumberHeight(fighter));
    if (critical) fighter.form_->AddTelop("<co=255,255,0>クリティカルヒット!!</co>");
    Tell(fighter, type == Fighter::DAMAGE_POISON ? "<0>は毒で<1>のダメージ" : "<0>に<1>のダメージ",
         std::to_string(damage));
    if (type == Fighter::DAMAGE_GOOD_ATTRIBUTE) Tell(fighter, "<co=255,255,0><0>によく効いている</co>");
    if (type == Fighter::DAMAGE_BAD_ATTRIBUTE) Tell(fighter, "<co=28,255,255><0>に効きにくいようだ</co>");
    fighter.SetOverwriteMotion(critical ? Motion::CRITICAL_DAMAGE : Motion::DAMAGE);
}

// For an enemy that is no longer weak weakWord_ is taken back, so that Weakness can tell of it
// again the next time.
void Survive(Fighter& fighter, int damageType) {
    if (fighter.IsEnemy() && fighter.IsWeak()) {
        fighter.AddCommandWeakness();
    } else if (fighter.IsEnemy()) {
        fighter.weakWord_ = NO;
    }
    // Poison stops here: it feeds no aura and ends neither confusion nor sleep, as a blow does.
    if (damageType == Fighter::DAMAGE_POISON) return;
    fighter.AddAuraValue(Fighter::ADD_AURA_TYPE_DAMAGE);
    for (const int state : {Fighter::BODY_STATE_CONFU, Fighter::BODY_STATE_SLEEP}) {
        if (fighter.BodyStateCheck(state)) fighter.Recover(state);
    }
}

// Compares id_ alone, so another enemy in the group with the leader's id_ counts as a boss too.
// The group must also have changeBgm_ set.
bool IsBoss(const Fighter& fighter) {
    const Group& group = *fighter.form_->group_;
    return fighter.IsEnemy() && group.changeBgm_ != NO && fighter.model_->id_ == group.GetGroupLeader();
}

void FlyOff(Fighter& fighter) {
    AppData& apdat = AppData::GetInstance();
    const int x = ToInt(fighter.x_), y = ToInt(fighter.y_), z = ToInt(fighter.z_);
    apdat.PlaySe(RESSND_SE_DEATH);
    fighter.dead_ = fighter.GetNowParam(Fighter::PARAM_HP) < 1;
    // A casket is looked for only with enemies, and an empty result means there is none to give.
    if (const auto treasure = fighter.IsEnemy() ? fighter.GetCasketInfo() : std::nullopt) {
        apdat.player_->AddReserveCasket(Player::CASKET_TYPE_BAG, *treasure);
        fighter.form_->AddEffectGetCasket(x, y + 4, z + 1, 20);
    }
    const int seb = apdat.motionList_[Motion::WAIT].seb_[fighter.type_];
    fighter.form_->AddEffectPopEnemy(fighter.type_, fighter.model_->id_, seb, x, y, z);
}

// Called from the first step of DeadCheck only, so the experience is added once for each fall.
// downMaxLv_ keeps the highest level beaten and never drops.
void CountAsBeaten(const Fighter& enemy) {
    enemy.form_->totalExp_ += enemy.GetExp();
    Enemy& kind = enemy.model_->GetKind();
    kind.downMaxLv_ = std::max(kind.downMaxLv_, enemy.model_->Lv_);
    // There may be no search course, in which case no points are given.
    if (const Ref<SearchCourse>& run = AppData::GetInstance().player_->searchCourse_) {
        run->AddAchievePoint(SearchCourse::ACHIEVE_TAMED);
    }
}

}  // namespace

Outcome Attack(Fighter& fighter, Command& command) {
    using namespace attack;
    switch (command[STEP]) {
        case ANNOUNCE:
            return Announce(fighter, command);
        case WIND_UP:
            if (--command[FRAMES_LEFT] > 0) return WAITS;
            fighter.SetOverwriteMotion(Is(command, CRITICAL) ? Motion::CRITICAL_ATTACK : Motion::ATTACK);
            command[STEP] = LUNGE;
            return WAITS;
        case LUNGE:
            return Lunge(fighter, command);
        default:
            // The damage waits until the form's effects have played out, so the number does not
            // appear over the hit effect.
            if (!fighter.form_->skillEffect_.IsEmpty()) return WAITS;
            Land(fighter, command);
            return DONE;
    }
}

// Tells the damage, pauses, counts the HP down over COUNT_FRAMES, then queues what follows from
// the HP that is left.
Outcome Damage(Fighter& fighter, Command& command) {
    enum { AMOUNT = 1, TYPE, STEP, FRAME, START };  // START: its HP, in hundredths
    enum { TELL, PAUSE, COUNT, AFTERMATH };
    switch (command[STEP]) {
        case TELL:
            TellDamage(fighter, command[AMOUNT], command[TYPE]);
            command[START] = fighter.GetNowParam(Fighter::PARAM_HP) * 100;
            return NextStep(command[STEP], command[FRAME]);
        case PAUSE:
            return ++command[FRAME] < PAUSE_FRAMES ? WAITS : NextStep(command[STEP], command[FRAME]);
        case COUNT: {
            // In hundredths: 30 HP and 12 damage run from 3000 to 1800, which leaves 18. The end
            // may lie below zero when the damage exceeds the HP, hence the <= 0 test in the last
            // step.
            const int end = command[START] - command[AMOUNT] * 100;
            const int hp = Graph::Easing(command[START], end, COUNT_FRAMES, ++command[FRAME], EASE_OUT);
            fighter.SetNowParam(Fighter::PARAM_HP, hp / 100);
            if (command[FRAME] >= COUNT_FRAMES) command[STEP] = AFTERMATH;
            return WAITS;
        }
        default:
            if (fighter.GetNowParam(Fighter::PARAM_HP) <= 0) {
                fighter.AddCommandDeadPopEnemy();
            } else {
                Survive(fighter, command[TYPE]);
            }
            fighter.AddCommandWait(5);
            // Queued for survivors too; DeadCheck ends at once when HP is left.
            fighter.AddCommandDeadCheck();
            fighter.AddCommandWait(5);
            return DONE;
    }
}

Outcome Weakness(Fighter& fighter, Command& command) {
    enum { STEP = 1, FRAME };
    // Told once per spell of weakness, until Survive takes the flag back.
    if (fighter.weakWord_ == YES) return DONE;
    if (command[STEP] == 0) {
        fighter.form_->DeleteTelop();
        Tell(fighter, "<0>は弱ってきた");
        return NextStep(command[STEP], command[FRAME]);
    }
    if (command[FRAME]++ < 20) return WAITS;
    fighter.weakWord_ = YES;
    return DONE;
}

Outcome DeadPopEnemy(Fighter& fighter, Command& command, int thisIndex) {
    enum { STEP = 1 };
    enum { BEGIN, EXPLODE, FLY };
    switch (command[STEP]) {
        case BEGIN:
            // Only a boss passes through EXPLODE, which holds it in place until the form's effects
            // are over.
            command[STEP] = IsBoss(fighter) ? EXPLODE : FLY;
            if (command[STEP] == EXPLODE) {
                PlayEffectOn(*fighter.form_, CopyEffect(SKILL_EFF_BOSS_DOWN), Fighter::TYPE_ENEMY, thisIndex);
            }
            return WAITS;
        case EXPLODE:
            if (fighter.form_->skillEffect_.IsEmpty()) command[STEP] = FLY;
            return WAITS;
        default:
            FlyOff(fighter);
            return DONE_FOR_NOW;
    }
}

Outcome DeadCheck(Fighter& fighter, Command& command) {
    enum { STEP = 1, FRAME };
    if (command[STEP] != 0) return ++command[FRAME] < PAUSE_FRAMES ? WAITS : DONE;
    // Taken from the HP afresh, so a fighter with at least 1 HP leaves here with nothing cleared
    // or told.
    fighter.dead_ = fighter.GetNowParam(Fighter::PARAM_HP) < 1;
    if (!fighter.dead_) return DONE;
    fighter.ClearAilments();
    fighter.auraValue_ = fighter.auraTime_ = 0;
    fighter.form_->DeleteTelop();
    fighter.form_->AddTelop(*fighter.GetName() + fighter.model_->GetKind().deadWord_);
    if (fighter.IsEnemy()) CountAsBeaten(fighter);
    // Moves STEP off 0, so the calls that follow only count the pause and do not repeat the telop
    // or the experience.
    return NextStep(command[STEP], command[FRAME]);
}

}  // namespace sorel::game::fighter_commands

/*
 * Carries out SCR_DOJO, in which a master trains a human's enemyModel_, as a chain of steps stored
 * in the command itself. Each call advances the current step and answers WAITS; the human walks
 * in, trains, walks out, and then shows its experience and perhaps a new level. The experience is
 * rolled once, when training ends, and is granted only after it has been shown.
 */
#include "game/ids/ResEffect.h"
#include "game/ids/ResEnemy.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/people/HumanCommands.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Enemy.h"

namespace sorel::game::humans {
namespace {

// A master teaches best a pupil of its own element and of another personality, and next to nothing to one above it.
int RollExperience(const Enemy& pupil, const Player::Master& master) {
    const int level = master[Player::MASTER_PARAM_LV];
    // Level 10 gives 10 + 5 + 2 = 17. With a wisdom of 50 the base is 34 + 34 = 68; another
    // personality makes it 102, the same element 153, and a roll of 80 leaves 122. Each division
    // drops the fraction, so the order of the factors matters.
    const int strength = level + level / 2 + level / 4;
    const Enemy& kind = AppData::GetInstance().enemyList_[master[Player::MASTER_PARAM_MODEL_ID]];
    int exp = strength * master[Player::MASTER_PARAM_WISE] / 25 + 2 * strength;
    exp = exp * (master[Player::MASTER_PARAM_PERSONALITY] == pupil.personality_ ? 80 : 150) / 100;
    exp = exp * (kind.attribute_ == pupil.attribute_ ? 150 : 80) / 100;
    exp = exp * AppData::GetRand(80, 120) / 100;
    return pupil.Lv_ > level || exp < 1 ? AppData::GetRandInt(2) : exp;
}

void StartStep(Command& command, int step) {
    command[DojoCommand::STEP] = step;
    // Every counting step expects to begin at 0.
    command[DojoCommand::COUNTER] = 0;
}

}  // namespace

Outcome Dojo(Human& human, Command& command) {
    using C = DojoCommand;
    AppData& apdat = AppData::GetInstance();
    const Ref<Player::Master> master = apdat.player_->GetMaster(human.workX_, human.workY_);
    // Tested on each call, so training also breaks off midway when the master is gone.
    if (human.CheckWorkChip() || !master) {
        human.GoHome();
        return DONE;
    }
    const Ref<MapChip> hall = human.GetWorkChip();
    switch (command[C::STEP]) {
        case C::ENTERING:
            if (human.Move(hall->GetCenter())) StartStep(command, C::TRAINING);
            return WAITS;
        case C::TRAINING:
            // A master of level 25 gives (2 + 1) * 50, so 150 calls wait and the next one goes on.
            if (++command[C::COUNTER] <= ((*master)[Player::MASTER_PARAM_LV] / 10 + 1) * 50) return WAITS;
            command[C::EXP] = RollExperience(*human.enemyModel_, *master);
            human.moveHP_ = 0;
            human.dir_ = Human::DIR_UP;
            StartStep(command, C::LEAVING);
            return WAITS;
        case C::LEAVING:
            if (!human.Move(hall->GetCenter(0, Human::humanMoveOffset_))) return WAITS;
            // With no experience there is nothing to show or to grant.
            StartStep(command, command[C::EXP] < 1 ? C::FINISHED : C::SHOWING_EXP);
            return WAITS;
        case C::SHOWING_EXP:
            if (++command[C::COUNTER] <= 2 * apdat.GetEffectMaxFrame(RESEFFECT_SEB_GET_EFFECT) + 30) return WAITS;
            // Set first as the usual way out; a level gained replaces it with LEVEL_UP below.
            StartStep(command, C::FINISHED);
            if (human.enemyModel_->DojoLvup(command[C::EXP])) {
                human.workerSeb_ = RESENEMY_SEB_LVUP;
                human.workerFrame_ = 0;
                StartStep(command, C::LEVEL_UP);
            }
            return WAITS;
        case C::LEVEL_UP:
            human.workerFrame_ = Mod(human.workerFrame_ + 1, human.GetSebFrames(RESENEMY_SEB_LVUP));
            // Waits for frame 0 after more than 20 calls, so the animation stops at the end of a
            // full cycle.
            if (++command[C::COUNTER] <= 20 || human.workerFrame_ != 0) return WAITS;
            human.ClearWorkerSeb();
            command[C::STEP] = C::FINISHED;
            return WAITS;
        default:
            return DONE;
    }
}

}  // namespace sorel::game::humans

/*
 * Runs the small scripts behind skill effects and counts their updates. Started reads a script,
 * copies the effect and pushes the script; after that each call of Updata moves it one step until
 * it returns true.
 */
#include "game/RunningGame.h"
#include "game/battle/BattleForm.h"
#include "game/ids/ResEffect.h"
#include "game/state/data/Lines.h"
#include "game/state/data/SkillEffect.h"

namespace sorel::game {
namespace {

Ref<SkillEffect> Started(const std::string& script) {
    const Ref<SkillEffect> effect = SkillEffect::UnPack(script)->GetCopy();
    effect->PushScript();
    return effect;
}

int UpdatesToTheEnd(SkillEffect& effect) {
    // Counting starts at 1 because the call that returns true is an update as well. The limit ends
    // the loop if a script never finishes.
    int updates = 1;
    while (!effect.Updata() && updates < 1000) updates++;
    return updates;
}

TEST(SkillEffects, ASpriteIsPlayedOnceWhileTheScriptWaits) {
    RunningGame game;
    const Ref<SkillEffect> effect =
        Started(fmt::format("4,\n 4, 0,{},0,0,\n 1, 9,\n 2, 1,3,\n 1, 3\n", +RESEFFECT_SEB_HEAL));
    effect->Updata();
    effect->Updata();
    EXPECT_EQ(BattleForm::flash_, 0);
    effect->Updata();
    EXPECT_EQ(BattleForm::flash_, 2);
    EXPECT_EQ(3 + UpdatesToTheEnd(*effect), game.State().GetEffectMaxFrame(RESEFFECT_SEB_HEAL) + 1);
}

TEST(SkillEffects, MovedSpritesLastTheirWayAndGoOnAfterALoad) {
    RunningGame game;
    for (const char* script : {"1, 8, 2,17,0,10,0,0,9,9", "1, 7, 4,17,10,0,0,9,9", "1, 9, 5,17,10,0,0,5,-9,9,9"}) {
        const Ref<SkillEffect> effect = Started(script);
        effect->SetTarget(1, 2, 3.5F, 4, 5);
        effect->InsertCommandWait(4);
        for (int i = 0; i < 5; i++) effect->Updata();
        SkillEffect loaded;
        LoadInto(loaded, Saved(*effect));
        EXPECT_EQ(loaded.x_, 3.5F);
        // The five updates before the save and those after it must add up to the same 15 for each
        // script, so the load may neither repeat nor skip a step.
        EXPECT_EQ(5 + UpdatesToTheEnd(loaded), 3 + 12) << script;
    }
}

}  // namespace
}  // namespace sorel::game

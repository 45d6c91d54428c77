/*
 * Draws what shows above one inhabitant for the current frame, reading the step and counter fields
 * that the script commands keep. Human::DrawOpt is the way in: it works out the feet point, gives
 * guests at most a sweat drop, and sends the others through DrawCommand, which looks at the
 * command at the head of the script. The harvest signs follow, and the speech balloon is drawn
 * last, so it lies on top. Drawing advances no counter; the one state it changes is a leftover
 * healing balloon, which DrawOpt clears.
 */
#include "base/math/Graph.h"
#include "core/Guard.h"
#include "game/ids/Balloons.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResEffect.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/people/HumanCommands.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Harvest.h"
#include "game/state/data/Survival.h"
#include "graphics/Graphics.h"
#include "storage/ResourceManager.h"

// What floats above an inhabitant: gauges, harvest icons and balloons. x, y is always the point between its feet.
namespace sorel::game {
namespace {

using namespace humans;

// Subtracted from the y of the feet, as a smaller y is higher on the screen.
constexpr int HEAD_HEIGHT = 18;

// Only the upper end is capped: a ratio of 130 draws as 100, a negative one is passed on as it is.
void DrawGauge(Graphics& g, int seb, int x, int y, int ratio) {
    AppData::GetInstance().DrawMater(g, seb, x - 12, y + 4, std::min(ratio, 100));
}

// steps may run on without limit; the Mod turns it into a looping frame, so with six frames step 8
// shows frame 2.
void DrawSweat(Graphics& g, int x, int y, int steps) {
    AppData& apdat = AppData::GetInstance();
    apdat.DrawEffect(g, x + 16, y, RESEFFECT_SEB_SWEAT, Mod(steps, apdat.GetEffectMaxFrame(RESEFFECT_SEB_SWEAT)));
}

// Eased in hundredths, from 0 to 400 over 4 steps, and divided afterwards, so the full shift is 4
// pixels.
int GetIconShift(int steps) { return Graph::Easing(0, 400, 4, steps, EDGING) / 100; }

// COUNTER is the effect's frame while it sparkles and the time of the drop afterwards.
void DrawHarvestFound(Graphics& g, const Command& command, const MapChip& chip, int x, int y) {
    using C = FindHarvestIconCommand;
    AppData& apdat = AppData::GetInstance();
    if (command[C::STEP] == C::SPARKLING) {
        apdat.DrawEffect(g, x - WORK_OFFSET_X, y, RESEFFECT_SEB_KIRAMEKI, command[C::COUNTER], false);
    } else {
        // The icon sinks from 19 to 15 pixels above the feet, which is the height from which
        // DrawHarvestPicked lifts it again.
        chip.GetModel().DrawHarvestIcon(g, command[C::RESERVE], x - 23, y + GetIconShift(command[C::COUNTER]) - 19);
    }
    // FRAMES runs on through both steps, unlike COUNTER, so the spyglass keeps its rhythm: 0 for
    // frames 0 to 7, 1 for frames 8 to 15, then 0 again.
    const int bob = command[C::FRAMES] / 8 % 2;
    apdat.resCom_->DrawSeb(g, x, y - HEAD_HEIGHT + bob, RESCOM_SEB_FEEL_ICON, FRAME_FEEL_SPYGLASS);
}

// Takes the icon from the command, because PlaceAnime clears the building's own as soon as the
// rise begins. The steps before the rise draw nothing.
void DrawHarvestPicked(Graphics& g, const Command& command, const MapChip& chip, int x, int y) {
    using C = PlaceAnimeCommand;
    if (command[C::STEP] == C::ICON_RISES) {
        chip.GetModel().DrawHarvestIcon(g, command[C::ICON], x - 23, y - GetIconShift(command[C::COUNTER]) - 15);
    } else if (command[C::STEP] == C::SPARKLING) {
        AppData::GetInstance().DrawEffect(g, x - 14, y - 15, RESEFFECT_SEB_GET_EFFECT, command[C::COUNTER]);
    }
}

// The cell may have lost its building while the command still stands, hence the check before it is
// used.
void DrawBuilding(Graphics& g, const Command& command, const MapChip& chip, int x, int y) {
    if (command[BuildCommand::STEP] != BuildCommand::BUILDING || !chip.building_) return;
    const Building& site = *chip.building_;
    DrawGauge(g, RESCOM_SEB_DEVELOP_GAUGE, x, y, AppData::GetRatio(site.buildTime_, site.GetBuildTimeMax()));
}

// The gauge fills once for the HP and then shows the MP.
int GetHealedRatio(const Enemy& enemy, const Command& command) {
    using C = HealCommand;
    // For a dead monster the gauge shows the progress of its revival and neither HP nor MP.
    if (enemy.IsDead()) return AppData::GetRatio(command[C::REVIVE], command[C::TARGET]);
    const int maxHP = enemy.GetParam(Enemy::PARAM_HP_MAX);
    // The command counts in hundredths, so dividing by the plain maximum gives a percentage. With
    // a maximum of 50, 2500 shows as 50; at 5000 the HP part equals the maximum and the gauge goes
    // over to the MP.
    if (command[C::HP] / 100 != maxHP) return Div(command[C::HP], maxHP);
    return Div(command[C::MP], enemy.GetParam(Enemy::PARAM_MP_MAX));
}

// The "Zz" shows even over the house in which the monster lies.
void DrawHealing(Graphics& g, const Human& human, const Command& command, int x, int y) {
    // Relies on enemyModel_ being set, so this command belongs in a monster's script only.
    if (command[HealCommand::STEP] != HealCommand::HEALING) return;
    const auto [seb, frame] = human.GetDrawInfo();
    human.enemyModel_->DrawOpt(g, x, y, 0, seb, frame);
    DrawGauge(g, RESCOM_SEB_DEVELOP_GAUGE_RED, x, y, GetHealedRatio(*human.enemyModel_, command));
}

// The gauge shows in every step of the command, the tool's icon only in some. TOOL has to be a
// valid index into survivalList_.
void DrawRepair(Graphics& g, const Command& command, int x, int y) {
    using C = RepairCommand;
    const Survival& tool = AppData::GetInstance().survivalList_[command[C::TOOL]];
    // A range test, so the order of the steps matters: one inserted between these two would show
    // the icon as well. The icon rises from 16 to 26 pixels above the feet.
    if (command[C::STEP] >= C::REPAIRING && command[C::STEP] <= C::SHOWING) {
        tool.DrawIcon(g, x - 24, y - Graph::Easing(0, 10, 10, command[C::COUNTER], EDGING) - 16);
    }
    DrawGauge(g, RESCOM_SEB_DEVELOP_GAUGE, x, y, tool.GetLifeRatio());
}

// In the room of a balloon, whose tail is the origin: the number slides in, then sparkles.
void DrawExperience(Graphics& g, int left, int width, int exp, int steps) {
    AppData& apdat = AppData::GetInstance();
    {
        // The number starts a whole width to the left of its place; the clip hides whatever is
        // still outside the balloon's room.
        g.PushClip(left + 4, -17, width, 12);
        // Pops the clip at the end of the inner block. The sparkle and the sign below it reach
        // above the clipped strip and would be cut off otherwise.
        const Guard pop([&] { g.PopClip(); });
        const int slid = left + Graph::Easing(-width, 0, 10, steps, EDGING);
        apdat.resCom_->DrawSeb(g, slid + 5, -16, RESCOM_SEB_NUM_BLUE, FRAME_NUM_PLUS);
        apdat.DrawNumImage(g, RESCOM_SEB_NUM_BLUE, exp, slid + 14, -17);
    }
    // The sparkle waits for the ten steps of the slide and then changes every second step: step 11
    // gives frame 0, step 12 frame 1. The test for steps <= 10 keeps negative frames out.
    const int frame = (steps - 10) / 2;
    if (steps <= 10 || frame >= apdat.GetEffectMaxFrame(RESEFFECT_SEB_GET_EFFECT)) return;
    const int x = left + width / 8 + 2;
    apdat.DrawEffect(g, x + 16, -17, RESEFFECT_SEB_GET_EFFECT, frame);
    apdat.resCom_->DrawSeb(g, x + 1, -29, RESCOM_SEB_GET, 0);
}

void DrawTraining(Graphics& g, const Command& command, int x, int y) {
    using C = DojoCommand;
    // The curve's parameter ends at 4096. At 204 a step, step 20 gives 4080 and is still drawn,
    // while step 21 gives 4284 and is not.
    constexpr int CURVE_END = 4096;
    const int steps = command[C::COUNTER], exp = command[C::EXP];
    if (command[C::STEP] == C::TRAINING) {
        DrawSweat(g, x, y - 20, steps);
    } else if (command[C::STEP] == C::SHOWING_EXP) {
        // One width sizes the balloon and also sets how far the number slides, so the two have to
        // stay the same.
        const int width = AppData::GetNumWidth(exp) * 10 + 9;
        AppData::DrawBalloonWith(g, BALLOON_KEIKENTI, x, y - HEAD_HEIGHT, width,
                                 [=](Graphics& to, int left, int) { DrawExperience(to, left, width, exp, steps); });
    } else if (const int t = steps * 204; command[C::STEP] == C::LEVEL_UP && t <= CURVE_END) {
        // All three points have an x of 0, so only the second element, the height, is of use.
        const int jump = Graph::Bezier(0, 0, 0, -30, 0, -10, t)[1];
        AppData::GetInstance().resCom_->DrawSeb(g, x - 24, y + jump - 20, RESCOM_SEB_LEVELUP, 0);
    }
}

// Over the shop, not over the carrier.
void DrawDelivery(Graphics& g, const Command& command, const MapChip& shop, int ofX, int ofY) {
    using C = CarryHarvestCommand;
    if (command[C::STEP] != C::SHOWING) return;
    // Harvest and counter are captured as copies, so the lambda doesn't depend on the command.
    const auto drawGoods = [harvest = command[C::HARVEST], steps = command[C::COUNTER]](Graphics& to, int, int right) {
        // The balloon is empty for its first ten steps. StockShop ends the command when the
        // counter passes 40, so the goods show in steps 11 to 40.
        if (steps <= 10) return;
        AppData& apdat = AppData::GetInstance();
        apdat.harvestList_[harvest].DrawCenterIcon(to, right - 28, -4);
        apdat.resCom_->DrawSeb(to, right - 18, -16, RESCOM_SEB_NUM_BLUE, FRAME_NUM_PLUS);
        apdat.DrawNumImage(to, RESCOM_SEB_NUM_BLUE, 1, right - 8, -17);
    };
    // ofX and ofY are the offsets of the map view, to which the shop's own position is added; the
    // carrier's x and y play no part.
    AppData::DrawBalloonWith(g, BALLOON_MEIBUTU, ofX + shop.GetDrawX() + Map::STEP_X, ofY + shop.GetDrawHeightY() - 10,
                             36, drawGoods);
}

// The script must not be empty, as its head is read at once. Commands that are in neither switch
// draw nothing.
void DrawCommand(Graphics& g, const Human& human, int x, int y, int ofX, int ofY) {
    const Command& command = human.script_[0];
    switch (command[0]) {
        case Human::SCR_ENEMY_REST_HEAL:
            return DrawHealing(g, human, command, x, y);
        case Human::SCR_REPAIR_SURVIVAL:
            return DrawRepair(g, command, x, y);
        case Human::SCR_DOJO:
            return DrawTraining(g, command, x, y);
    }
    // The commands above do without a work cell; those below read it, so they draw nothing when it
    // is gone.
    const Ref<MapChip> chip = human.GetWorkChip();
    if (!chip) return;
    switch (command[0]) {
        case Human::SCR_FIND_HARVEST_ICON:
            return DrawHarvestFound(g, command, *chip, x, y);
        case Human::SCR_PLACE_ANIME:
            return DrawHarvestPicked(g, command, *chip, x, y);
        case Human::SCR_BUILD:
            return DrawBuilding(g, command, *chip, x, y);
        case Human::SCR_CARRY_HARVEST:
            return DrawDelivery(g, command, *chip, ofX, ofY);
    }
}

void DrawHarvestSigns(Graphics& g, const Vector<Human::Sign>& signs, int x, int y) {
    using S = HarvestSign;
    ResourceManager& res = *AppData::GetInstance().resCom_;
    // A digit more widens the row by 8 and moves its start 4 to the left, which keeps the middle
    // in place: three signs start at x - 39, four at x - 43.
    int left = x - (4 * signs.Size() + 11) - 16;
    for (int i = 0; i < signs.Size(); i++) {
        const Human::Sign& sign = signs[i];
        // The timers start below zero to stagger the jumps. Sign 2 starts at phase -4 and stands
        // still until its phase reaches 0; past the end of the table it stands still again.
        const int phase = sign[S::TIMER] / S::TIMER_STEP;
        const bool jumps = phase >= 0 && phase < std::ssize(S::TJumpTable);
        const int top = y - sign[S::LINE] * 10 - 12 - (jumps ? S::TJumpTable[phase] : 0);
        // What a sign is follows from its index alone, so the order in which SetHarvestSigns fills
        // the list must match. A digit's value serves directly as its frame.
        if (i == S::ICON) {
            res.DrawSeb(g, left, top - 4, RESCOM_SEB_RESEARCH_POINT_ICON, sign[S::VALUE]);
        } else {
            res.DrawSeb(g, left, top, RESCOM_SEB_NUM4, i == S::PLUS ? FRAME_NUM4_PLUS : sign[S::VALUE]);
        }
        left += i == S::ICON ? 16 : 8;
    }
}

// Taller monsters carry it higher.
void DrawSpeech(Graphics& g, const Human& human, int x, int y) {
    if (human.type_ == Human::TYPE_ENEMY) {
        // The difference in height moves y: were the small size 20 pixels and this monster 32, the
        // balloon would go up by 12.
        y += Enemy::GetSizeHeight(Enemy::SIZE_S, false) - human.enemyModel_->GetSizeHeight(false);
    }
    // Sinks a pixel every four ticks and then springs back: time 13 gives 3, time 16 gives 0.
    AppData::DrawBalloon(g, human.fukidashiNo_, x, y + human.fukidashiTime_ / 4 % 4 - HEAD_HEIGHT);
}

}  // namespace

void Human::DrawOpt(Graphics& g, int ofX, int ofY) {
    // Out of view the clean-up of the balloon below is skipped too and waits until the inhabitant
    // can be seen.
    if (!IsInView()) return;
    const int x = drawX_ + ofX, y = drawY_ + ofY - drawH_ / HEIGHT_UNIT;
    if (type_ == TYPE_GUEST) {
        // The division drops the fraction, so with a maximum of 200 a guest sweats at 61 but not
        // at 62.
        if (moveHP_ * 100 / GetMoveHPMax() <= 30) DrawSweat(g, x, y - HEAD_HEIGHT, loopFrame_);
    } else {
        // The healing balloon has no end of its own when the healing is broken off.
        if (fukidashiNo_ == BALLOON_TIRYOUTYUU && script_.HeadCode() != SCR_ENEMY_REST_HEAL) ClearFukidashi();
        if (!script_.IsEmpty()) DrawCommand(g, *this, x, y, ofX, ofY);
        DrawHarvestSigns(g, workGetEffect_, x, y);
    }
    if (fukidashiNo_ != -1) DrawSpeech(g, *this, x, y);
}

}  // namespace sorel::game

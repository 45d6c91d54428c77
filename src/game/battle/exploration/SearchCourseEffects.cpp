// The short animations on an exploration's strip: how long each kind lasts.
#include "base/math/Graph.h"
#include "game/battle/exploration/SearchCourse.h"
#include "game/battle/exploration/SearchEffects.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResEffect.h"
#include "game/ids/Sounds.h"
#include "game/state/AppData.h"
#include "game/state/data/Course.h"
#include "game/state/data/SearchEvent.h"
#include "game/state/lib/Sparkle.h"

namespace sorel::game {

// The table is indexed by the kind of effect, so its order has to match the EFF_TYPE_ values and a
// new kind needs its entry here. The entry Spot::FRAME stands for a kind that has a place but no
// frame, so its row may end before that field.
bool search::IsWholeEffect(const Array<int>& effect) {
    static const Array<int> LENGTHS = {
        Emotion::LENGTH,      Spot::LENGTH,   Spot::LENGTH,         SmokeEnemy::LENGTH,   FlyingObject::LENGTH,
        Animation::LENGTH,    Points::LENGTH, DugCasket::LENGTH,    OpenedCasket::LENGTH, PlacedEmotion::LENGTH,
        LeapingEnemy::LENGTH, Spot::FRAME,    LiftedCasket::LENGTH, Spot::LENGTH};
    // The tests build on one another: the kind is read only from a row that isn't empty, and
    // looked up only once it is known to fit the table. Longer rows pass, as an opened casket
    // carries a whole info at its end.
    return !effect.empty() && AppData::CheckLength(LENGTHS, effect[EFFECT_KIND]) &&
           effect.Length() >= LENGTHS[effect[EFFECT_KIND]];
}

namespace {

using namespace search;
using Effect = Array<int>;

constexpr int BOUNCE_FRAMES = SearchCourse::TJumpTable.size();

int FramesOf(int seb) { return AppData::GetInstance().GetEffectMaxFrame(seb); }

// Each of these steps an effect, and answers whether it goes on.

bool StepFlyingObject(SearchCourse& run, Effect& effect) {
    // Marks the real object in its event, while the painter draws a flying copy with this field
    // set to 0. Both indexes must therefore stay valid for the whole flight.
    run.event_[effect[FlyingObject::EVENT]].objects[effect[FlyingObject::OBJECT]][SearchEvent::OBJ_SHOW] = 1;
    // The progress is 0 in the first step only, so the sound plays once.
    if (effect[FlyingObject::PROGRESS] == 0) AppData::GetInstance().PlaySe(RESSND_SE_DEATH);
    // A progress beyond the curve's end makes UpdataEffect remove the effect in the same step, so
    // the painter isn't given one.
    return (effect[FlyingObject::PROGRESS] += 146) <= CURVE_END;
}

bool StepDugCasket(Effect& effect) {
    // Below 0 while the smoke still plays. With smoke of 20 frames, frame 27 gives 7, and that
    // starts the sparkling of a casket without a monster; one with a monster ends once JUMP_FRAMES
    // have passed.
    const int sinceSmoke = ++effect[DugCasket::FRAME] - FramesOf(RESEFFECT_SEB_APPEAR_SMOKE);
    if (effect[DugCasket::WITHOUT_ENEMY] == 0) return sinceSmoke <= SearchCourse::JUMP_FRAMES;
    if (sinceSmoke > 6) effect[DugCasket::SPARKLING] = 1;
    return effect[DugCasket::SPARKLING] != 1 || ++effect[DugCasket::SPARKLE_FRAME] < GetSparkleLength();
}

// One with a monster stays until the battle's end clears it.
bool StepOpenedCasket(Effect& effect) {
    effect[OpenedCasket::FRAME]++;
    // The amount is read for points only, since the row of another kind needn't have that field.
    // How long points stay grows with the width of their number.
    return effect[OpenedCasket::KIND] != Course::GET_EVENT_TYPE_POINT ||
           effect[OpenedCasket::FRAME] <= BOUNCE_FRAMES * AppData::GetNumWidth(effect[OpenedCasket::AMOUNT]);
}

// The walker bends over the casket, and then holds it up.
bool StepLiftedCasket(SearchCourse& run, Effect& effect) {
    enum { FRAME_BENT, FRAME_ARMS_UP };
    constexpr int BEND = 10, LIFT = 10;
    // The first nine steps end here with the walker bent. COUNTER goes on rising afterwards, so
    // from the tenth step on this branch is passed by and FRAME does the counting.
    if (++effect[LiftedCasket::COUNTER] < BEND) {
        run.PlayWalker(RESBODY_SEB_OPEN_CHEST_RIGHT);
        return true;
    }
    const int frame = ++effect[LiftedCasket::FRAME];
    // The second use of FRAME, which was set back to 0 when the sparkling began. The 20 extra
    // frames keep the casket up after the sparkle has ended; then the walker is released, and
    // commands waiting for this effect can go on.
    if (effect[LiftedCasket::SPARKLING] != 0) {
        if (frame < GetSparkleLength() + 20) return true;
        run.ResetWalker();
        return false;
    }
    if (frame == 1) {
        run.PlayWalker(RESBODY_SEB_OPEN_CHEST_RIGHT);
        run.playerFrame_ = FRAME_ARMS_UP;
    }
    // Frames 1 to 9 raise the casket towards -17; frame 10 plays the sound and hands over to the
    // sparkling, so this branch runs once.
    if (frame < LIFT) {
        effect[LiftedCasket::Y] = Graph::Easing(0, -17, LIFT, frame, 0);
    } else {
        AppData::GetInstance().PlaySe(RESSND_SE_KIRAN);
        effect[LiftedCasket::SPARKLING] = 1;
        effect[LiftedCasket::FRAME] = 0;
    }
    return true;
}

// Moves one effect on by a step and returns false when UpdataEffect should remove it. Kinds
// without a case, such as the goal flag, stay until DeleteEffect takes them away.
bool Step(SearchCourse& run, Effect& effect) {
    switch (effect[EFFECT_KIND]) {
        case SearchCourse::EFF_TYPE_EMOTION:
            return ++effect[Emotion::FRAME] <= 30;
        case SearchCourse::EFF_TYPE_SMOKE:
            return ++effect[Spot::FRAME] < FramesOf(RESEFFECT_SEB_BIG_SMOKE);
        case SearchCourse::EFF_TYPE_CHANGE_SMOKE:
            return ++effect[Spot::FRAME] < FramesOf(RESEFFECT_SEB_APPEAR_SMOKE);
        case SearchCourse::EFF_TYPE_APPER_SMOKE_ENEMY:
            return ++effect[SmokeEnemy::FRAME] <= FramesOf(RESEFFECT_SEB_APPEAR_SMOKE) + SearchCourse::JUMP_FRAMES;
        case SearchCourse::EFF_TYPE_POP_EVENT_OBJ:
            return StepFlyingObject(run, effect);
        case SearchCourse::EFF_TYPE_EFFECT:
            return ++effect[Animation::FRAME] < FramesOf(effect[Animation::SEB]);
        // Points out of smoke last two BOUNCE_FRAMES longer than those of an opened casket, as
        // DrawPoints holds the number back until the smoke has opened.
        case SearchCourse::EFF_TYPE_GET_POINT:
            return ++effect[Points::FRAME] <= BOUNCE_FRAMES * (AppData::GetNumWidth(effect[Points::AMOUNT]) + 2);
        case SearchCourse::EFF_TYPE_FIND_CASKET:
            return StepDugCasket(effect);
        case SearchCourse::EFF_TYPE_OPEN_CASKET:
            return StepOpenedCasket(effect);
        // Counts down from the number its creator put in, so unlike the others this kind carries
        // its own duration.
        case SearchCourse::EFF_TYPE_EMOTION_2:
            return --effect[PlacedEmotion::STEPS_LEFT] > 0;
        case SearchCourse::EFF_TYPE_APPER_ENEMY:
            return (effect[LeapingEnemy::PROGRESS] += 170) <= CURVE_END;
        case SearchCourse::EFF_TYPE_GET_CASKET:
            return StepLiftedCasket(run, effect);
        case SearchCourse::EFF_TYPE_LV_UP:
            return ++effect[Spot::FRAME] <= GetSparkleLength();
        default:
            return true;
    }
}

}  // namespace

// Copies the object's place as the start of the flight and keeps the two indexes, which aren't
// checked here: the caller must pass an event and an object that exist.
void SearchCourse::AddEffectPopEventObj(int index, int objID) {
    const Array<int>& object = event_[index].objects[objID];
    effect_.Add({EFF_TYPE_POP_EVENT_OBJ, 0, index, objID, object[SearchEvent::OBJ_X], object[SearchEvent::OBJ_Y]});
}

// The number of the flag is stored as it is; StepDugCasket and DrawDugCasket take a 0 in that
// field for a casket with a monster.
void SearchCourse::AddEffectFindCasket(int x, int y, Flag inEnemy) {
    effect_.Add({EFF_TYPE_FIND_CASKET, x, y, 0, 0, 0, static_cast<int>(inEnemy)});
}

// Appends the whole info from KIND onwards, so its first values become the kind, the value and the
// amount. The row's length thus depends on the info: three values make KIND + 3.
void SearchCourse::AddEffectOpenCasket(int x, int y, const Array<int>& info) {
    Effect effect = {EFF_TYPE_OPEN_CASKET, x, y, 0};
    effect.Resize(OpenedCasket::KIND + info.Length());
    std::ranges::copy(info, effect.begin() + OpenedCasket::KIND);
    effect_.Add(std::move(effect));
}

// Goes backwards because removing an effect moves the later ones down; going forwards, the one
// after it would miss its step.
void SearchCourse::UpdataEffect() {
    for (int i = effect_.Size() - 1; i >= 0; i--) {
        if (!Step(*this, effect_[i])) effect_.RemoveElementAt(i);
    }
}

void SearchCourse::DeleteEffect(int type) {
    for (int i = effect_.Size() - 1; i >= 0; i--) {
        if (effect_[i][EFFECT_KIND] == type) effect_.RemoveElementAt(i);
    }
}

int SearchCourse::CheckEffectNum(int type) const {
    int count = 0;
    for (const Effect& effect : effect_) count += effect[EFFECT_KIND] == type;
    return count;
}

// The result points into effect_ itself, so it shouldn't be kept across a change to the list. It
// is null when there is no effect of that type.
Ptr<const Array<int>> SearchCourse::GetFirstEffect(int type) const {
    for (const Effect& effect : effect_) {
        if (effect[EFFECT_KIND] == type) return &effect;
    }
    return nullptr;
}

}  // namespace sorel::game

// Taming. These commands run on the monster at which the food is thrown.
#include "base/math/Graph.h"
#include "game/battle/BattleForm.h"
#include "game/battle/fighter/FighterCommands.h"
#include "game/ids/ResEffect.h"
#include "game/ids/Sounds.h"
#include "game/state/AppData.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Motion.h"

namespace sorel::game::fighter_commands {
namespace {

// The food's x, y and z go to three elements in a row.
void NoteFoodPlace(const Fighter& fighter, Command& command, int first) {
    // The enums of both callers must keep FROM_X, FROM_Y and FROM_Z next to each other in this
    // order.
    command[first] = ToInt(fighter.throwItemX_);
    command[first + 1] = ToInt(fighter.throwItemY_);
    command[first + 2] = ToInt(fighter.throwItemZ_);
}

void RemoveFood(Fighter& fighter) {
    // -1 stands for no food on show.
    fighter.throwItemIndex_ = -1;
    fighter.throwItemEatRatio_ = 0;
}

namespace capture {

// The food's current place lives in the monster's throwItem fields; FROM_X to FROM_Z keep only the
// point of release, from which Fly works out the path.
enum { FOOD = 1, THROWER_SIDE, THROWER, STEP, FRAME, FROM_X, FROM_Y, FROM_Z, LANDED };
enum { PICK_UP, SWING, FLY, SNIFF, EAT, DIGEST, DECIDE };

Fighter& Thrower(const Fighter& fighter, const Command& command) {
    return *fighter.GetForce(command[THROWER_SIDE])[command[THROWER]];
}
const Consumables& Food(const Command& command) { return AppData::GetInstance().consList_[command[FOOD]]; }
// Three quarters of the height above the feet: at y 200 with a height of 40 the hand is at 170.
float HandY(const Fighter& thrower) { return thrower.y_ - 3 * thrower.GetHeight() / 4; }

// Puts the whole food, ratio 100, in the thrower's hand and starts the throwing motion, whose mark
// Swing waits for.
Outcome PickUp(Fighter& fighter, Command& command) {
    Fighter& thrower = Thrower(fighter, command);
    fighter.throwItemIndex_ = command[FOOD];
    fighter.throwItemX_ = thrower.x_;
    fighter.throwItemY_ = HandY(thrower);
    fighter.throwItemZ_ = thrower.z_ - 1;
    fighter.throwItemEatRatio_ = 100;
    AppData::GetInstance().PlaySe(RESSND_SE_DEATH);
    thrower.AddCommandPlayMotion(Motion::ATTACK);
    return NextStep(command[STEP], command[FRAME]);
}

Outcome Swing(Fighter& fighter, Command& command) {
    const Fighter& thrower = Thrower(fighter, command);
    const int scale = thrower.IsEnemy() ? 1 : 2;
    const Sprite body = thrower.GetSprite(Fighter::LAYER_BODY);
    // The food hangs at the middle of the body sprite's lower edge. Sprite offsets count double
    // for a thrower that is no enemy: X -10 and W 24 put the food 4 to the right of x_.
    fighter.throwItemX_ = thrower.x_ + scale * (body.X() + body.W() / 2);
    fighter.throwItemY_ = HandY(thrower) + scale * (body.Y() + body.H());
    if (!thrower.IsAtMark()) return WAITS;
    // Noted after the food has been moved for this frame, so the flight starts exactly where the
    // hand lets go.
    NoteFoodPlace(fighter, command, FROM_X);
    return NextStep(command[STEP], command[FRAME]);
}

// Runs for 30 frames and moves on in the 31st call. Sideways the food heads for a point 4 left of
// the monster over 18 frames, while the depth takes the whole flight.
Outcome Fly(Fighter& fighter, Command& command) {
    constexpr int RISE_FRAMES = 7, ACROSS_FRAMES = 18, FLIGHT_FRAMES = 30;
    const int frame = ++command[FRAME];
    if (frame > FLIGHT_FRAMES) return NextStep(command[STEP], command[FRAME]);

    const int x = ToInt(fighter.x_), y = ToInt(fighter.y_), z = ToInt(fighter.z_);
    fighter.throwItemX_ = Graph::Easing(command[FROM_X], x - 4, ACROSS_FRAMES, frame, EASE_OUT);
    fighter.throwItemZ_ = Graph::Easing(command[FROM_Z], z, FLIGHT_FRAMES, frame, EASE_OUT);
    if (frame < RISE_FRAMES) {
        fighter.throwItemY_ = Graph::Easing(command[FROM_Y], command[FROM_Y] - 50, RISE_FRAMES, frame, EASE_OUT);
    } else {
        // Falls faster each frame, by 0.75 in frame 7, 1.75 in frame 8 and so on. The min stops it
        // at the monster's feet, since y grows downwards.
        fighter.throwItemY_ = std::min(fighter.throwItemY_ + (frame - RISE_FRAMES) + 0.75F, fighter.y_);
    }
    // The food then lies at this height for the rest of the flight, so LANDED keeps the balloon
    // and the dust from starting again each frame.
    if (ToInt(fighter.throwItemY_) == y && command[LANDED] == 0) {
        command[LANDED] = 1;
        fighter.emotionBalloon_ = EMOTION_ICON_HATENA;
        fighter.form_->AddEffect(RESEFFECT_SEB_FOOD_DUST, x, y + 2, z - 1);
    }
    return WAITS;
}

Outcome Sniff(Fighter& fighter, Command& command) {
    if (command[FRAME]++ < 10) return WAITS;
    if (!fighter.FoodEatCheck(Food(command))) {
        // The food is left in place on purpose: NotEat still has to kick it away and removes it
        // itself.
        fighter.AddCommandNotEat(command[FOOD]);
        return DONE;
    }
    fighter.SetOverwriteMotion(Motion::EAT);
    fighter.emotionBalloon_ = fighter.Likes(Food(command)) ? EMOTION_ICON_HEART : EMOTION_ICON_MEAT;
    return NextStep(command[STEP], command[FRAME]);
}

Outcome Eat(Fighter& fighter, Command& command) {
    // The part still uneaten: frame 10 of 40 leaves 75.
    fighter.throwItemEatRatio_ = 100 - Div(fighter.frame_ * 100, fighter.GetSeb().GetMaxFrame());
    // Frame 0 is taken as the end of the eating motion, so frame_ must have left 0 by the first
    // call of this step.
    if (fighter.frame_ != 0) return WAITS;
    RemoveFood(fighter);
    fighter.emotionBalloon_ = -1;
    return NextStep(command[STEP], command[FRAME]);
}

Outcome Digest(Fighter& fighter, Command& command) {
    const int frame = ++command[FRAME];
    // Called with false in the other frames, which makes frames 4 and 8 two separate flashes.
    fighter.model_->SetFlash(frame == 4 || frame == 8);
    if (frame >= 10) command[STEP] = DECIDE;
    return WAITS;
}

// Rolls the capture once. Success queues a wait and CaptureOk, which takes the monster away; after
// a failure it simply stays in the battle.
Outcome Decide(Fighter& fighter, const Command& command) {
    const bool tamed = fighter.CheckCapture(Food(command));
    fighter.form_->AddEffect(tamed ? RESEFFECT_SEB_TAMED : RESEFFECT_SEB_NOT_TAMED, ToInt(fighter.x_),
                             ToInt(fighter.y_) - fighter.GetHeight(), ToInt(fighter.z_));
    if (tamed) {
        AppData::GetInstance().PlaySe(RESSND_SE_LVUP);
        Tell(fighter, "<0>はとても喜んだ!");
        fighter.AddCommandWait(20);
        fighter.AddCommandCaptureOk();
    } else {
        fighter.form_->AddTelop("いまいちだったようだ…");
    }
    RemoveFood(fighter);
    return DONE;
}

}  // namespace capture

// A tamed monster begins anew.
void ResetForNewOwner(Enemy& monster) {
    // The level is set and the old skills are cleared before LearnSkill, which therefore meets a
    // monster at level 1.
    monster.Lv_ = 1;
    monster.exp_ = 0;
    monster.ClearSkill();
    monster.AdjustParam(1);
    monster.LearnSkill(false);
    monster.battleAura_ = 0;
}

}  // namespace

Outcome Capture(Fighter& fighter, Command& command) {
    using namespace capture;
    switch (command[STEP]) {
        case PICK_UP:
            return PickUp(fighter, command);
        case SWING:
            return Swing(fighter, command);
        case FLY:
            return Fly(fighter, command);
        case SNIFF:
            return Sniff(fighter, command);
        case EAT:
            return Eat(fighter, command);
        case DIGEST:
            return Digest(fighter, command);
        default:
            return Decide(fighter, command);
    }
}

// Follows a refusal in Sniff: the monster kicks the food away, and it blinks out. FRAME counts
// calls in BLINK, but in BOUNCE it holds the place on the curve.
Outcome NotEat(Fighter& fighter, Command& command) {
    enum { STEP = 1, FRAME, FROM_X, FROM_Y, FROM_Z, FOOD };
    enum { REFUSE, KICK, BOUNCE, BLINK };
    constexpr int CURVE_END = 4096, CURVE_STEP = 204;
    switch (command[STEP]) {
        case REFUSE:
            fighter.emotionBalloon_ = EMOTION_ICON_BATU;
            fighter.form_->AddTelop("気に入らなかったようだ…");
            fighter.SetOverwriteMotion(Motion::ATTACK);
            return NextStep(command[STEP], command[FRAME]);
        case KICK:
            if (!fighter.IsAtMark()) return WAITS;
            fighter.emotionBalloon_ = -1;
            NoteFoodPlace(fighter, command, FROM_X);
            return NextStep(command[STEP], command[FRAME]);
        case BOUNCE: {
            // 204 a call stays below 4096 for 20 calls, up to 4080. The 21st would overshoot with
            // 4284, so it takes the end point itself.
            const int x = command[FROM_X], y = command[FROM_Y], t = command[FRAME] += CURVE_STEP;
            const auto [foodX, foodY] =
                t < CURVE_END ? Graph::Bezier(x, y, x - 10, y - 20, x - 20, y + 10, t) : std::array{x - 20, y + 10};
            fighter.throwItemX_ = foodX;
            fighter.throwItemY_ = foodY;
            return t < CURVE_END ? WAITS : NextStep(command[STEP], command[FRAME]);
        }
        default:
            // Changes over every three frames: shown in 1 and 2, gone in 3 to 5, shown in 6 to 8.
            // Since throwItemIndex_ is overwritten with -1, the food's number has to be kept in
            // the command.
            fighter.throwItemIndex_ = ++command[FRAME] / 3 % 2 == 0 ? command[FOOD] : -1;
            if (command[FRAME] < 20) return WAITS;
            RemoveFood(fighter);
            return DONE;
    }
}

// Plays the escape motion, drifting away from its mark on, and then hides the monster and puts it
// into captureBox_.
Outcome CaptureOk(Fighter& fighter, Command& command) {
    enum { STEP = 1 };
    BattleForm& form = *fighter.form_;
    if (command[STEP] == 0) {
        form.DeleteTelop();
        fighter.SetOverwriteMotion(Motion::ESCAPE);
        Tell(fighter, "<0>は満足して立ち去った");
        command[STEP] = 1;
        return WAITS;
    }
    const int frames = fighter.GetSeb().GetMaxFrame();
    // With 24 frames the drift goes on to frame 21; from 22 on the monster is held at the last
    // frame, 23, and hidden.
    if (fighter.frame_ < frames - 2) {
        if (!fighter.IsAtMark()) return WAITS;
        fighter.x_ += 0.5F;
        fighter.y_ -= 0.25F;
        fighter.z_ += 0.5F;
        return WAITS;
    }
    fighter.overwriteMotion_ = Motion::ESCAPE;
    fighter.frame_ = frames - 1;
    fighter.hide_ = YES;
    ResetForNewOwner(*fighter.model_);
    for (const Ref<Fighter>& member : fighter.GetMyForce()) {
        // The box needs the Ref that the force holds, so it is looked up there by address.
        if (member == &fighter) form.captureBox_.Add(member);
    }
    return DONE;
}

}  // namespace sorel::game::fighter_commands

#pragma once

#include "core/Array.h"

// The places in the effect records of an exploration, which are saved as they stand. Place 0 holds the EFF_TYPE_.
namespace sorel::game::search {

inline constexpr int EFFECT_KIND = 0;
inline constexpr int CURVE_END = 4096;  // of a progress

// clang-format off
struct Emotion { enum { ICON = 1, UNUSED, FRAME, LENGTH }; };
struct Spot { enum { X = 1, Y, FRAME, LENGTH }; };  // both smokes, the level-up, and without a frame the flag
struct SmokeEnemy { enum { X = 1, Y, FRAME, ENEMY, LENGTH }; };
struct FlyingObject { enum { PROGRESS = 1, EVENT, OBJECT, X, Y, LENGTH }; };
struct Animation { enum { SEB = 1, X, Y, FRAME, LENGTH }; };
struct Points { enum { PURSE = 1, AMOUNT, X, Y, FRAME, LENGTH }; };
struct DugCasket { enum { X = 1, Y, FRAME, SPARKLING, SPARKLE_FRAME, WITHOUT_ENEMY, LENGTH }; };
struct OpenedCasket { enum { X = 1, Y, FRAME, KIND, VALUE, AMOUNT, LENGTH = AMOUNT }; };  // only points have an amount
struct PlacedEmotion { enum { ICON = 1, X, Y, STEPS_LEFT, LENGTH }; };
struct LeapingEnemy { enum { X = 1, Y, PROGRESS, ENEMY, LENGTH }; };
struct LiftedCasket { enum { X = 1, Y, SPARKLING, FRAME, COUNTER, SHOW_TYPE, LENGTH }; };
// clang-format on

bool IsWholeEffect(const Array<int>& effect);  // of a known kind, and as long as that needs

}  // namespace sorel::game::search

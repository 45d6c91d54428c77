#pragma once

#include "game/ids/ResEffect.h"
#include "game/state/AppData.h"

// The sparkle of anything gained. It plays at half speed, and many waits are as long as it is.
namespace sorel::game {

inline constexpr int SPARKLE_WORD_FRAME = 6;  // from then on a word such as "GET" stands in it

inline int GetSparkleLength() { return 2 * AppData::GetInstance().GetEffectMaxFrame(RESEFFECT_SEB_GET_EFFECT); }

// Nothing once it is over.
inline void DrawSparkle(Graphics& g, int x, int y, int frame) {
    AppData::GetInstance().DrawEffect(g, x, y, RESEFFECT_SEB_GET_EFFECT, frame / 2);
}

}  // namespace sorel::game

/*
 * Moves animations on by one frame, wrapping at the end. Without AutoAnimation Frame does it; with
 * it, PushThisFrameRender lists each animation drawn, ThisFrameRenderAnimation advances those
 * listed, and ResetThisFrameRender then empties the list.
 */
#include "app/IApplication.h"
#include "core/Numbers.h"
#include "graphics/sprite/Seb.h"

namespace sorel::varnu::ui {

void Seb::Frame() {
    if (!AutoAnimation && IApplication::commonFramesUpdate_) currentFrame_ = Mod(currentFrame_ + 1, GetMaxFrame());
}

bool Seb::PushThisFrameRender() {
    if (!AutoAnimation || isThisFrameRender_) return false;
    const int now = IApplication::TotalFrames();
    // Not drawn for a whole frame, it starts over: last drawn at 10, again at 12.
    if (now - lastRenderFrame_ > 1) currentFrame_ = 0;
    lastRenderFrame_ = now;
    isThisFrameRender_ = true;
    thisFrameRenderSebs_.push_back(this);
    return true;
}

void Seb::ThisFrameRenderAnimation() {
    if (!AutoAnimation) return;
    for (Seb* seb : thisFrameRenderSebs_) seb->currentFrame_ = Mod(seb->currentFrame_ + 1, seb->GetMaxFrame());
}

void Seb::ResetThisFrameRender() {
    if (!AutoAnimation) return;
    for (Seb* seb : thisFrameRenderSebs_) seb->isThisFrameRender_ = false;
    thisFrameRenderSebs_.clear();
}

}  // namespace sorel::varnu::ui

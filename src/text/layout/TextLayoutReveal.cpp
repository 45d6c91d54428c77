/*
 * Reveals a text bit by bit by the clock. Frame turns the time since beginTime_ into pos_, in
 * thousandths of a character, which the drawing and measuring code reads; Reset starts over, and
 * Flush jumps to the end.
 */
#include <algorithm>

#include "app/IApplication.h"
#include "base/java/JSystem.h"
#include "core/Numbers.h"
#include "text/language/Language.h"
#include "text/layout/TextBlock.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::ui {
namespace {

// Milliseconds in which the speed counts once.
constexpr int STEP = 50;

int Revealed(int length, int speed, long long time) {
    // A speed of 500 reveals 2000 thousandths, or two characters, in 200 ms. The clamp keeps the
    // result between nothing and the whole text.
    return static_cast<int>(std::clamp(speed * time / STEP, 0LL, length * 1000LL));
}

}  // namespace

void TextLayout::Frame() {
    const long long now = JSystem::CurrentTimeMillis();
    if (beginTime_ == 0 || now < beginTime_) beginTime_ = now - STEP;  // the clock can be set back
    const int frame = IApplication::TotalFrames();
    // A second call within one application frame counts as a further step, so calling Frame twice
    // reveals faster.
    if (lastAppFrame_ == frame) timeOffset_ += STEP;
    lastAppFrame_ = frame;
    pos_ = Revealed(length_, speed_, now + timeOffset_ - beginTime_);
    for (TextBlock& block : textBlocks_) {
        if (block.blink > 0) block.blinkCnt = (block.blinkCnt + 1) % (2LL * block.blink);
    }
}

void TextLayout::Reset() {
    pos_ = 0;
    beginTime_ = 0;
    lastAppFrame_ = 0;
    timeOffset_ = 0;
}

void TextLayout::Flush() {
    pos_ = length_ * 1000;
    // Moves the start back far enough for the next Frame to find the text complete: 10 characters
    // at speed 500 take 1000 ms, plus one step.
    beginTime_ = JSystem::CurrentTimeMillis() - Div(length_ * 1000LL * STEP, speed_) - STEP;
}

bool TextLayout::IsEnd() const { return pos_ >= length_ * 1000; }

void TextLayout::SetSpeed(int speed) { speed_ = Language::IsShortWords() ? speed : speed * 3 / 2; }

int TextLayout::GetNextHeight() const {
    const long long now = JSystem::CurrentTimeMillis();
    // Works from the clock without touching pos_. Before the first Frame it assumes one step, just
    // as Frame does.
    int left = Revealed(length_, speed_, beginTime_ == 0 ? STEP : now - beginTime_) / 1000;
    float bottom = 0;
    for (const TextBlock& block : textBlocks_) {
        if (left <= 0) break;
        if (block.kind == TextBlock::Kind::Text) {
            bottom = std::max(bottom, block.y + static_cast<float>(block.font.GetHeight()));
        }
        left -= block.length;
    }
    return ToInt(bottom);
}

}  // namespace sorel::varnu::ui

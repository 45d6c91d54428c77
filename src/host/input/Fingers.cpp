/*
 * Turns finger events that come at any time between frames into one touch per finger and frame.
 * Down, Move and Up queue steps for a finger, and Latch plays them back, with at most one
 * beginning or end in a frame, while the rest waits for the next. A finger stays listed, and its
 * id taken, until the Latch after the one that showed its end.
 */
#include "host/input/Fingers.h"

#include <algorithm>

namespace sorel::host {
namespace {

constexpr size_t MAX_STEPS = 8;  // a finger that taps faster than frames can show misses some

bool IsEnd(Touch::Phase phase) { return phase == Touch::ENDED || phase == Touch::CANCELLED; }

}  // namespace

Fingers::Finger* Fingers::Find(int64_t source) {
    const auto finger =
        std::find_if(fingers_.begin(), fingers_.end(), [&](const Finger& f) { return f.source == source; });
    return finger == fingers_.end() ? nullptr : &*finger;
}

// The lowest id that no listed finger has: with 0 and 2 taken it is 1.
int Fingers::FreeId() const {
    int id = 0;
    while (std::any_of(fingers_.begin(), fingers_.end(), [&](const Finger& f) { return f.touch.id == id; })) id++;
    return id;
}

void Fingers::Down(int64_t source, float x, float y) {
    Finger* finger = Find(source);
    if (finger == nullptr) {
        if (onlyOne && std::any_of(fingers_.begin(), fingers_.end(), [](const Finger& f) { return f.isDown; })) return;
        Touch touch;
        touch.id = FreeId();
        // As long as its beginning hasn't been shown, a finger counts as ended, so CancelAll can
        // drop it without reporting an end that had no beginning.
        touch.phase = Touch::ENDED;
        finger = &fingers_.emplace_back(Finger{source, false, touch, 0, {}});
    }
    // Only beginnings are refused when the queue is long. The end of a press that was taken in is
    // always queued, so no finger is left hanging.
    if (finger->isDown || finger->steps.size() >= MAX_STEPS) return;
    finger->isDown = true;
    finger->steps.push_back({Touch::BEGAN, x, y});
}

void Fingers::Move(int64_t source, float x, float y) {
    Finger* finger = Find(source);
    if (finger == nullptr || !finger->isDown) return;
    // Moves in a row share one step that keeps the latest position, so the queue doesn't grow with
    // them.
    if (finger->steps.empty() || finger->steps.back().phase != Touch::MOVED) finger->steps.push_back({});
    finger->steps.back() = {Touch::MOVED, x, y};
}

void Fingers::Up(int64_t source) {
    Finger* finger = Find(source);
    if (finger == nullptr || !finger->isDown) return;
    finger->isDown = false;
    // The position is not used: Latch leaves an ending finger where it last was.
    finger->steps.push_back({Touch::ENDED, 0, 0});
}

void Fingers::CancelAll() {
    for (Finger& finger : fingers_) {
        finger.isDown = false;
        finger.steps.clear();
        if (!IsEnd(finger.touch.phase)) finger.steps.push_back({Touch::CANCELLED, 0, 0});
    }
}

void Fingers::Latch(int64_t micros, std::vector<Touch>& touches) {
    std::erase_if(fingers_, [](const Finger& f) { return f.steps.empty() && IsEnd(f.touch.phase); });
    bool changed = false;
    for (Finger& finger : fingers_) {
        Touch& touch = finger.touch;
        const float x = touch.x;
        const float y = touch.y;
        // For a queue of began, moved, ended, the first frame shows the beginning. The second
        // takes the move and the end together, and so ends at the moved position.
        touch.phase = Touch::STATIONARY;
        // Moves count together, up to the first beginning or end.
        while (!finger.steps.empty() && touch.phase != Touch::BEGAN && !IsEnd(touch.phase)) {
            const Step& step = finger.steps.front();
            touch.phase = step.phase;
            if (!IsEnd(step.phase)) {
                touch.x = step.x;
                touch.y = step.y;
            }
            finger.steps.pop_front();
        }
        const bool began = touch.phase == Touch::BEGAN;
        touch.dx = began ? 0 : touch.x - x;
        touch.dy = began ? 0 : touch.y - y;
        if (touch.phase == Touch::MOVED && touch.dx == 0 && touch.dy == 0) touch.phase = Touch::STATIONARY;
        // A beginning is timed from the last frame, anything else from the finger's last change.
        // 16000 microseconds give 0.016 seconds.
        touch.dt = static_cast<float>(micros - (began ? frame_ : finger.changed)) / 1e6f;
        if (touch.phase == Touch::STATIONARY) continue;
        finger.changed = micros;
        changed = true;
    }
    frame_ = micros;
    touches.clear();
    for (Finger& finger : fingers_) {
        touches.push_back(finger.touch);
        // A pinch needs all its fingers in one event, also those that rest.
        if (changed && fingers_.size() > 1 && finger.touch.phase == Touch::STATIONARY) {
            // Changes only the copy that is handed out. The finger itself still counts as resting.
            touches.back().phase = Touch::MOVED;
        }
    }
}

}  // namespace sorel::host

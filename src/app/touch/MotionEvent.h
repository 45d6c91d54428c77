#pragma once

#include <cstddef>
#include <utility>
#include <vector>

namespace sorel::varnu::surface {

// What the pointers of the screen did, as the canvas hands it to every surface. Pixels, y pointing down.
class MotionEvent {
public:
    // The second byte of a pointer action tells the fingers: ACTION_POINTER_DOWN | 256 << id for each.
    static constexpr int ACTION_DOWN = 0;
    static constexpr int ACTION_UP = 1;
    static constexpr int ACTION_MOVE = 2;
    static constexpr int ACTION_CANCEL = 3;
    static constexpr int ACTION_OUTSIDE = 4;
    static constexpr int ACTION_POINTER_DOWN = 5;
    static constexpr int ACTION_POINTER_UP = 6;
    static constexpr int ACTION_POINTER_1_DOWN = 5;
    static constexpr int ACTION_POINTER_2_DOWN = 261;
    static constexpr int ACTION_POINTER_3_DOWN = 517;
    static constexpr int ACTION_POINTER_4_DOWN = 773;
    static constexpr int ACTION_POINTER_5_DOWN = 1029;
    static constexpr int ACTION_POINTER_1_UP = 6;
    static constexpr int ACTION_POINTER_2_UP = 262;
    static constexpr int ACTION_POINTER_3_UP = 518;
    static constexpr int ACTION_POINTER_4_UP = 774;
    static constexpr int ACTION_POINTER_5_UP = 1030;

    enum class Source { FINGERS, MOUSE, RIGHT_BUTTON, ZOOM, WHEEL };  // the last two play two fingers

    struct Pointer {
        int id = 0;
        float x = 0, y = 0;
        float dx = 0, dy = 0, dt = 0;  // movement, up being positive, and its seconds; 0 for the mouse
    };

    explicit MotionEvent(int action = ACTION_DOWN, std::vector<Pointer> pointers = {}, Source source = Source::FINGERS)
        : action_(action), pointers_(std::move(pointers)), source_(source) {}

    int GetAction() const { return action_; }
    int GetPointerCount() const { return static_cast<int>(pointers_.size()); }
    int GetPointerId(int index) const { return At(index).id; }
    float GetX(int index = 0) const { return At(index).x; }
    float GetY(int index = 0) const { return At(index).y; }
    float GetDeltaX(int index = 0) const { return At(index).dx; }
    float GetDeltaY(int index = 0) const { return At(index).dy; }
    float GetDeltaTime(int index = 0) const { return At(index).dt; }
    bool IsMousePointer() const { return source_ != Source::FINGERS; }
    bool IsRightClick() const { return source_ == Source::RIGHT_BUTTON; }
    bool IsPlayed() const { return source_ == Source::ZOOM || source_ == Source::WHEEL; }
    Source GetSource() const { return source_; }

private:
    const Pointer& At(int index) const { return pointers_.at(static_cast<size_t>(index)); }

    int action_;
    std::vector<Pointer> pointers_;
    Source source_;
};

}  // namespace sorel::varnu::surface

namespace sorel {
using varnu::surface::MotionEvent;
}

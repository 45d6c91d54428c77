#pragma once

#include <functional>
#include <initializer_list>
#include <limits>
#include <memory>

#include "base/java/FastVector.h"
#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::varnu::surface {

class TouchEvent;

// What a touch area can do besides being clicked. Create takes an option from a pool: it is valid for the frame in
// which it was made, and longer while a finger holds its area. The setters give the option back, so that calls chain:
// TouchOption::Create({total, visible, kind})->Flag(TouchOption::FLAG_SAME_ID)->Keys(Canvas::KEY_SELECT).
class TouchOption : public std::enable_shared_from_this<TouchOption> {
public:
    static constexpr int FLAG_THROUGH = 1;  // lower areas are touched as well
    static constexpr int FLAG_MIN_PRIORITY = 2;
    static constexpr int FLAG_MAX_PRIORITY = 4;
    static constexpr int FLAG_TOP_PRIORITY = 8;
    static constexpr int FLAG_MARKER = 16;  // the first tap marks, the second decides
    static constexpr int FLAG_CANCEL_SCREEN_LIMIT = 32;
    static constexpr int FLAG_CANCEL_COMPONENT = 64;
    static constexpr int FLAG_TOUCH_RECT = 128;
    static constexpr int FLAG_TOUCH_F_RECT = 256;
    static constexpr int FLAG_SCROLL_BAR_ADD_MARGIN = 512;
    static constexpr int FLAG_SAME_ID = 1024;  // only for a press that began on an area of the same id
    static constexpr int FLAG_TOUCH_LIGHT = 2048;
    static constexpr int FLAG_RIGHT_CLICK = 4096;   // the right mouse button touches, too
    static constexpr int FLAG_CANCEL_TOUCH = 8192;  // its events reach nobody

    using OnTouchEventDelegate = std::function<void(TouchEvent&)>;

    static constexpr float UNSET = std::numeric_limits<float>::quiet_NaN();

    TouchOption() = default;
    TouchOption(const TouchOption& other);  // locked, with a hold count of 0
    TouchOption& operator=(const TouchOption&) = delete;

    static Ref<TouchOption> Create();
    static Ref<TouchOption> Create(std::initializer_list<int> args, int flag = 0);
    static Ref<TouchOption> Create(int flag);
    // Dragging reports steps of a grid, or columns and rows of cells.
    static Ref<TouchOption> Drag(float gridX, float gridY, int flag = 0);
    static Ref<TouchOption> Drag(int x, int y, int w, int h, int xcells, int ycells, int flag = 0);
    static void ReleaseAll();  // a new frame: the pool gives out again what is neither held nor locked anew

    Ref<TouchOption> Arg(Array<int> values);
    Ref<TouchOption> Flag(int value);  // replaces
    Ref<TouchOption> DenyFlag(int value);
    Ref<TouchOption> Margin(int left, int right, int top, int bottom);
    Ref<TouchOption> Collision(int bits);  // adds
    Ref<TouchOption> ExtendValues(Array<int> values);
    Ref<TouchOption> ExtendValues(int value);
    Ref<TouchOption> Keys(Array<int> values);
    Ref<TouchOption> Keys(int key);
    Ref<TouchOption> OnTouchEvent(OnTouchEventDelegate method);
    Ref<TouchOption> Button(int button, int x, int y, int anchor, int scale);  // -1: none

    bool Check(int bit) const { return (bit & flag & ~denyFlag) != 0; }
    void Init();
    void Dispose();

    // An empty array means none.
    int flag = 0;
    int denyFlag = 0;
    float dragGridW = 0, dragGridH = 0;
    float dragTop = UNSET, dragBottom = UNSET, dragLeft = UNSET, dragRight = UNSET;
    Array<int> dragCell;  // x, y, width, height, columns, rows; then start and length of a span that counts as one cell
    Array<int> args;      // scroll areas: total, visible, linked kind
    Array<int> margin;    // left, right, top, bottom
    int collisionBits = 0;
    Array<int> extendValues;  // touch values applied together with the area's
    Array<int> keys;
    Array<int> button;  // a controller's button, x, y, anchor, scale
    bool Lock = false;  // in use in this frame
    int hasCount = 0;   // offscreen pictures that keep the area
    OnTouchEventDelegate onTouchEvent;

private:
    inline static FastVector<Ref<TouchOption>> buffer;
    inline static int next_ = 0;  // all before it are in use
};

}  // namespace sorel::varnu::surface

namespace sorel {
using varnu::surface::TouchOption;
}

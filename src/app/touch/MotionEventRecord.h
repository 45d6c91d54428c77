#pragma once

#include "app/touch/MotionEvent.h"

namespace sorel::varnu::surface {

// What a surface keeps of a pointer event. The first pointer's y has the surface's touch offset in it, the others are
// as they came.
struct MotionEventRecord {
    static constexpr int EMPTY = -1;

    int action = EMPTY;
    int x = 0, y = 0;     // the first pointer, in screen pixels
    int touchOffset = 0;  // what was added to its y
    MotionEvent event;

    bool IsEmpty() const { return action == EMPTY; }
    void Clear() { action = EMPTY; }
};

}  // namespace sorel::varnu::surface

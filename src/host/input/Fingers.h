#pragma once

#include <cstdint>
#include <deque>
#include <vector>

#include "host/input/Touch.h"

namespace sorel::host {

// Fingers between two frames. One that went down and up again is seen to begin in one frame and to end in the next.
// Positions are pixels with y pointing up; a source is whatever tells the fingers apart.
class Fingers {
public:
    void Down(int64_t source, float x, float y);
    void Move(int64_t source, float x, float y);
    void Up(int64_t source);
    void CancelAll();

    void Latch(int64_t micros, std::vector<Touch>& touches);

    bool onlyOne = false;  // while a finger is down, others don't count

private:
    struct Step {
        Touch::Phase phase;
        float x, y;
    };
    struct Finger {
        int64_t source;
        bool isDown;  // after all its steps
        Touch touch;
        int64_t changed = 0;
        std::deque<Step> steps;
    };

    Finger* Find(int64_t source);
    int FreeId() const;

    std::vector<Finger> fingers_;
    int64_t frame_ = 0;  // when the last one was
};

}  // namespace sorel::host

#pragma once

#include "core/Ref.h"

namespace sorel::varnu::task {

class Task;

// Splits a task's life into phases. A step names them in their order, each by its length in frames:
//
//     if (phases.Check(10)) Rise(phases.Frame);
//     if (phases.Check(20)) Hover(phases.Frame);
//     finish = phases.IsFinished();
class TaskFrameChecker {
public:
    int Frame = 0;   // within the phase that was named last
    int Length = 0;  // of all phases that were named

    void Init(const Task& task);  // the controller calls it before each step

    // A phase of no length is the one frame at which those before it end.
    bool Check(int length) { return End(length) && (length == 0 || Frame < length); }  // the task is inside the phase
    bool End(int length) {                                                             // it has reached the phase
        Frame = frame_;
        frame_ -= length;
        Length += length;
        return length == 0 ? Frame == 0 : Frame >= 0;
    }
    bool IsFinished() const;
    operator int() const { return Frame; }

private:
    Ptr<const Task> task_;
    int frame_ = 0;  // the task's frame less the phases so far
};

}  // namespace sorel::varnu::task

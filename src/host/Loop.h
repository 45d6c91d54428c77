#pragma once

#include <functional>
#include <memory>

#include "core/Ref.h"

namespace sorel::host {

class Application;

// Runs the frames of an application.
class Loop {
public:
    static Loop& GetInstance();

    // From creation to quit. Gives the exit code of the program.
    int Run(Application& application);
    int Run(Ref<Application> application);  // which the loop lets go of, at the end or when another takes its place

    // Before the next frame the application is left, without a quit call, and the one that is made then is created and
    // started. What the frame's calls are in the middle of is over by then.
    void Replace(std::function<Ref<Application>()> create);

    // The same in steps, for tests and tools.
    void Start(Application& application);
    void Step(int frames = 1);  // draws only the last one's picture; the cameras' targets are drawn in all
    void StepUnseen();          // one frame without its picture, and without those of fleeting targets
    void Finish();

    // Asks to quit, in any call and any number of times. The frame goes on, then the quit call comes.
    void Quit();
    bool IsQuitting() const;

    // Steps something once a frame, after the update, until it answers false.
    void StartRoutine(std::function<bool()> step);

    double Time() const;  // seconds since the start, the same within a frame

    int vsyncCount = 0;        // 0 doesn't wait for the display
    int targetFrameRate = 60;  // -1 is as fast as it goes

    int Failures() const;  // calls of the application that threw, for tests

private:
    Loop();
    ~Loop();

    void RunFrame(bool unseen);

    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace sorel::host

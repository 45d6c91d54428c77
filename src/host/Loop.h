#pragma once

#include <functional>
#include <memory>

namespace sorel::host {

class Application;

// Runs the frames of an application.
class Loop {
public:
    static Loop& GetInstance();

    // From creation to quit. Gives the exit code of the program.
    int Run(Application& application);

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

#pragma once

#include <cstdint>
#include <functional>

#include "core/Ref.h"

namespace sorel::varnu::ui {

// The picture that the desktop edition shows for three seconds before the game. It runs at a frame rate of its own; the
// former one is back once it has finished or is dropped.
class SplashScreen {
public:
    inline static std::function<void()> OnFinishedMethod;

    static Ref<SplashScreen> Start() { return MakeRef<SplashScreen>(); }
    SplashScreen();
    ~SplashScreen();
    SplashScreen(const SplashScreen&) = delete;
    SplashScreen& operator=(const SplashScreen&) = delete;

    void Draw();
    bool IsDisposed() const { return isDisposed_; }

private:
    void Dispose();

    int64_t beginTime_ = 0;  // of the first draw
    int bkVSyncCount_;
    int bkTargetFrameRate_;
    bool isDisposed_ = false;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::SplashScreen;
}

/*
 * Gives tests an application with a single form and short ways to press keys, tap and take a
 * picture. The constructor sets the clock and the screen's size, Start leads through OnConfig and
 * OnCreate, and the input helpers then run the frames in which the input is handled.
 */
#pragma once

#include <cstdlib>
#include <filesystem>

#include "app/TestApplication.h"
#include "host/draw/Screen.h"
#include "host/draw/Texture2D.h"
#include "host/input/Input.h"
#include "host/threads/Clock.h"

namespace sorel {

// An application with one form on one surface, on the virtual clock. Start runs it until it takes touches.
struct OneScreen : TestApplication {
    Ref<TraceForm> form = MakeRef<TraceForm>("a");
    Own<TestSurfaces> surfaces;
    std::function<void()> configure;

    explicit OneScreen(int width = 240, int height = 320) {
        host::Clock::UseVirtual();
        host::Screen::startWidth = width;
        host::Screen::startHeight = height;
    }
    void OnConfig() override {
        TestApplication::OnConfig();
        // Comes after the base class, so what a test sets here wins over the defaults of the
        // tests.
        if (configure) configure();
    }
    void OnCreate() override {
        surfaces = MakeOwn<TestSurfaces>();
        forms.ChangeCurrentForm(form);
    }
    void Start() {
        TestApplication::Start();
        Run(12);
    }

    static host::Input& Input() { return host::Input::GetInstance(); }
    // Down and up get a frame each, so that the key is seen as held in between.
    void Press(int hostKey) {
        Input().KeyDown(hostKey);
        Run(1);
        Input().KeyUp(hostKey);
        Run(1);
    }
    void Tap(float x, float y) {
        Input().TouchDown(0, x, y);
        Run(1);
        Input().TouchUp(0);
        Run(2);
    }
    static void SavePicture(const std::string& name) {
        const char* const folder = std::getenv("SOREL_PICTURES");
        // Without the variable nothing is captured or written.
        if (folder == nullptr) return;
        host::Files::Write(std::filesystem::absolute(folder) / (name + ".png"),
                           host::Screen::GetInstance().Capture()->EncodePng());
    }
};

}  // namespace sorel

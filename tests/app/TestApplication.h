/*
 * Runs a whole application inside a test. The host loop steps frames and calls the hooks of
 * TestApplication, which hand updates and drawing to its form manager. Drawing comes back through
 * a surface that passes the graphics on to the forms, and there TraceForm writes down which of its
 * hooks ran. The trace is one static string shared by all trace forms, so what a test leaves in it
 * shows up in the next Take. Set create before Start, then call Run to step frames.
 */
#pragma once

#include <functional>
#include <string>
#include <utility>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/AppEvent.h"
#include "app/form/FormBase.h"
#include "app/form/FormManagerBase.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/SurfaceManagerBase.h"
#include "base/runtime/Config.h"
#include "codec/Encrypter.h"
#include "graphics/Graphics.h"
#include "host/Files.h"
#include "host/Loop.h"
#include "host/Settings.h"
#include "storage/AssetReader.h"

namespace sorel {

// An application made of forms, run frame by frame.
struct TestApplication : IApplication {
    FormManagerBase forms;
    std::function<void()> create, update;
    bool paints = true;

    // Init runs in the body, when the members exist already. The create function may still be
    // assigned later, as long as the loop hasn't called OnCreate yet.
    explicit TestApplication(std::function<void()> onCreate = {}) : create(std::move(onCreate)) { Init(*this); }

    void Run(int frames) { host::Loop::GetInstance().Step(frames); }
    void Start() { host::Loop::GetInstance().Start(*this); }

    void OnConfig() override {
        // The flags are static and outlive one application, so a value that an earlier test left
        // behind is cleared here. A test that needs one of them has to set it after this hook.
        Config::HOST_EDITOR = Config::DEBUG = Config::PRINT = Config::DEBUG_SLOW = false;
        forms.SetTargetFps(20);
        if (host::Files::PackageFolder().starts_with(host::Files::Root())) return;  // a Sandbox's, with its own key
        Encrypter::SetEncryptionKey(host::Settings::GetKey("record-key"));
        AssetReader::SetSecurity({}, true);
    }
    void OnCreate() override {
        if (create) create();
    }
    void OnUpdate() override {
        // Copied in each update, so that a rate changed through the form manager reaches the loop
        // as well.
        host::Loop::GetInstance().targetFrameRate = forms.GetTargetFps();
        // Runs ahead of the forms, so that what a test changes here already counts for their
        // update in the same frame.
        if (update) update();
        forms.Execute();
    }
    void OnDraw() override {
        // A skip holds for one draw, so it is asked for again before each one.
        if (!paints) forms.DrawSkip();
        forms.OnDraw();
    }
};

// One surface as large as the screen, on which the forms draw.
struct TestSurfaces : SurfaceManagerBase {
    struct GameView : SurfaceBase {
        void Draw(varnu::ui::Graphics& g) override {
            g.Scale(GetScaleRatio());
            FormManagerBase::GetInstance()->Draw(g);
        }
        void OnTouchEvent(TouchEvent&) override {}
        bool IsGameSurface() override { return true; }
        void RotateClear() override {}
    };

    Ref<GameView> view = MakeRef<GameView>();

    TestSurfaces() {
        GetSurfaceList().AddElement(view);
        // The canvas gets the address of this very object, so build it where it is going to stay;
        // a copy would not be the one registered.
        Canvas::GetInstance().SetSurfaceManager(this);
    }
    void AdjustSurfaceLayout() override {
        Canvas& canvas = Canvas::GetInstance();
        view->SetSize(canvas.GetWidth(), canvas.GetHeight());
    }
    void DrawComponents(varnu::ui::Graphics&) override {}
};

// Writes each call of its hooks into a trace: "a.Init a.Update a.Draw".
struct TraceForm : FormBase {
    inline static std::string trace;

    std::string name;
    // An empty function counts as done. One that returns false makes the form manager call the
    // hook again.
    std::function<bool()> update, finish;
    std::function<void(varnu::ui::Graphics&)> draw;
    bool main = true;
    bool takesBack = false;

    explicit TraceForm(std::string formName, std::function<bool()> onUpdate = {})
        : FormBase(1), name(std::move(formName)), update(std::move(onUpdate)) {}

    static std::string Take() { return std::exchange(trace, {}); }
    void Say(const char* hook) { trace += (trace.empty() ? "" : " ") + name + "." + hook; }

    bool Init() override { return Say("Init"), true; }
    // The hook is written down before the function runs, so one that throws still leaves its name
    // in the trace.
    bool Update() override { return Say("Update"), !update || update(); }
    void Draw(varnu::ui::Graphics& g) override {
        Say("Draw");
        if (draw) draw(g);
    }
    bool Finish() override { return Say("Finish"), !finish || finish(); }
    bool Resume() override { return Say("Resume"), true; }
    void Suspend() override { Say("Suspend"); }
    bool ProcessEvent(const AppEvent&) override { return Say("Event"), false; }
    bool ProcessBackKey() override { return Say("Back"), takesBack; }
    bool CheckMainWindow() override { return main; }
};

}  // namespace sorel

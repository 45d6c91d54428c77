#pragma once

#include "app/TestApplication.h"
#include "host/input/Input.h"

namespace sorel {

// A plain main form on one view at the application's scale, for the framework's own forms to lie above.
struct FormStage : TestApplication {
    struct Surfaces : TestSurfaces {
        void AdjustSurfaceLayout() override {
            TestSurfaces::AdjustSurfaceLayout();
            view->SetScaleRatio(IApplication::GetCurrentApp()->GetScaleRatio(false));
        }
    };

    Own<Surfaces> surfaces;
    Ref<TraceForm> ground = MakeRef<TraceForm>("ground");

    // A worker that waits for the UI thread has to end while the application still lives.
    ~FormStage() override {
        host::Thread::AbortAll();
        host::Thread::WaitForAll(5000);
    }

    void OnCreate() override {
        surfaces = MakeOwn<Surfaces>();
        surfaces->AdjustSurfaceLayout();
        ground->draw = [](Graphics& g) {
            g.FillRect(0, 0, 1000, 1000, Graphics::NAVY);
            for (int y = 0; y < 1000; y += 40) g.FillRect(0, y, 1000, 20, Graphics::TEAL);
        };
        forms.Push(ground);
        TestApplication::OnCreate();
    }

    void Show(int frames) {  // draws every one of them
        while (frames-- > 0) Run(1);
    }
    int TopId() { return forms.GetTopForm()->GetId(); }

    // These return when the form has acted on it, and what it opened or closed has done so.
    void Press(int key) {
        Canvas::GetInstance().KeyClick(key);
        Run(4);
    }
    void Tap(int x, int y) {  // game units
        const float scale = GetScaleRatio(false) / 100;
        host::Input::GetInstance().TouchDown(0, x * scale, y * scale);
        Run(2);
        host::Input::GetInstance().TouchUp(0);
        Run(5);
    }
};

}  // namespace sorel

/*
 * Shows a small window with moving dots while a request is under way. As a form of its own it
 * stays until close_ is set, which its next update answers by popping it. Other forms can show it
 * through DrawConnect, which draws and updates one shared instance.
 */
#include "game/online/ConnectForm.h"

#include <climits>

#include "base/java/JThread.h"
#include "game/ids/SoftKeys.h"
#include "game/online/VarnuText.h"
#include "game/state/lib/Package.h"

namespace sorel::game {
namespace {

constexpr int PAUSE_MILLIS = 50;
constexpr int FRAMES_A_DOT = 4;

}  // namespace

bool ConnectForm::Init() {
    MyFormBase::Init();
    // Loaded by the first Init and shared by later ones. The reference is to a heap object that
    // isn't destroyed at exit.
    static Ref<ResourceManager>& resConnect = *new Ref<ResourceManager>;
    if (!resConnect) resConnect = LoadPackage("connect.dat");
    frame_ = 0;
    // The flag belongs to the class, so one left set by an earlier window would close this one at
    // its first update.
    close_ = false;
    SetSoftLabel(SOFT_NONE, SOFT_NONE);
    return true;
}

bool ConnectForm::Update() {
    MyFormBase::Update();
    frame_ = (frame_ + 1) % INT_MAX;
    if (close_) return Pop();
    JThread::Yield();
    JThread::Sleep(PAUSE_MILLIS);
    return true;
}

void ConnectForm::Draw(Graphics& g) {
    static const TextFormat FORMAT = LF(",-20");
    MyFormBase::Draw(g);
    g.SetOrigin(0, 0);
    const Guard reset([&] { g.SetOrigin(0, 0); });
    const WindowRect window = DrawWindow(g, 212, 102, "", 5, 6, 7, WNDFLAG_BOX);
    const int x = window[WNDRET_BOX_LEFT] + window[WNDRET_BOX_WIDTH] / 2 - 19;
    const int y = window[WNDRET_BOX_TOP] + window[WNDRET_BOX_HEIGHT] / 2 - 6;
    // A dot is added every 4 frames, up to three: frame 13 gives 13 / 4 % 4 = 3 dots, and frame 16
    // none. The text is drawn from a fixed left edge, so it doesn't move as the dots grow.
    const std::string text = VarnuText::LT("通信中") + std::string(frame_ / FRAMES_A_DOT % 4, '.');
    g.DrawString(FORMAT, text, x, y, Graphics::ANCHOR_LEFT, Rgb(0x1E1E1E));
}

void ConnectForm::DrawConnect(Graphics& g) {
    static Ref<ConnectForm>& form = *new Ref<ConnectForm>;
    try {
        if (!form) {
            form = MakeRef<ConnectForm>();
            form->Init();
        }
        form->Draw(g);
        form->Update();
    } catch (const std::exception& error) {
        Swallow(error, "The window of a request");
    }
}

}  // namespace sorel::game

/*
 * Passes the application's input and dialog panels on to gui_, which holds their mode, text and
 * result. A panel is started, updated until it is ended with a button's result or cancelled, and
 * then asked for what the user entered or chose. DrawGUI paints the open panel after the game's
 * own drawing.
 */
#include <algorithm>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/Dialog.h"
#include "app/gui/FallbackGui.h"
#include "core/Guard.h"
#include "graphics/Graphics.h"

namespace sorel::varnu::ui {

void IApplication::StartGUI_Input(const std::string& title, const std::string& text, int, const std::string& positive,
                                  const std::string& negative) {
    gui_->StartInput(title, text, positive, negative);
}

void IApplication::StartGUI_Dialog(int type, const std::string& title, const std::string& msg,
                                   const std::optional<std::string>& cmds) {
    gui_->StartDialog(type, title, msg, cmds);
}

bool IApplication::UpdateGUI() { return gui_->Update(); }
void IApplication::EndGUI_DialogButton(int result) { gui_->End(result); }
void IApplication::EndGUI_InputOK() { gui_->End(Dialog::BUTTON_OK); }
void IApplication::EndGUI_InputCancel() { gui_->End(Dialog::BUTTON_CANCEL); }
void IApplication::CancelGUI_Dialog() { gui_->Cancel(); }
int IApplication::GetGUI_Mode() const { return gui_->Mode(); }
std::string IApplication::GetGUI_InputText() const { return gui_->Text(); }
int IApplication::GetGUI_Result() const { return gui_->Result(); }
void IApplication::InitGUI(float scale) { gui_->SetScale(scale); }

void IApplication::DrawGUI() {
    if (IsEndGUI()) return;
    constexpr int SMALLEST_SCREEN = 240;
    // The shorter side sets a whole scale: 1080 pixels give 1080 / 240 = 4, and a side below 240
    // still gives 1. It is worked out for each drawing, so it follows a resized window.
    const auto scale = static_cast<float>(std::max(1, std::min(GetWidth(), GetHeight()) / SMALLEST_SCREEN));
    InitGUI(scale);
    Graphics::InitGUIGroup();
    const Guard endGroup([] { Graphics::EndGUIGroup(); });
    Canvas& canvas = Canvas::GetInstance();
    const Ptr<Graphics> g = canvas.BeginPaint();
    if (!g) return;
    const Guard endPaint([&] { canvas.EndPaint(); });
    gui_->Draw(*g, scale);
}

}  // namespace sorel::varnu::ui

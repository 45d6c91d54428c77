#include <algorithm>

#include "app/IApplication.h"
#include "app/form/Dialog.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "host/dialogs/Dialogs.h"
#include "platform/bridge/JavaCall.h"
#include "platform/bridge/StringUtil.h"
#include "text/language/Language.h"

namespace sorel::varnu::native {
namespace {

// The frames that a dialog holds up aren't caught up afterwards.
void InterruptFrames() {
    if (const Ptr<IApplication> app = IApplication::GetCurrentApp()) app->Deactivate();
}

VarnuPlugin::FepResult AskForEntry(const char* method, const auto&... args) {
    const auto answer = host::JavaTable::CallStatic<std::optional<std::string>>(UTILITY, method, args...);
    util::StringUtil::List items = util::StringUtil::GetStrArray(answer.value_or(""));
    items.resize(2);
    return {items[0], items[1]};
}

}  // namespace

int VarnuPlugin::ShowDialog(int type, const std::string& title, const std::string& msg,
                            const std::optional<std::string>& buttons) {
    return OnUiThread([&] {
        InterruptFrames();
        if (Config::GUI_DIALOG) return -1;
        host::Dialogs::SetJapanese(Language::Japanese());  // the player may have changed it since the start
        return host::JavaTable::CallStatic<int>(UTILITY, "showDialog", type, title, msg, buttons);
    });
}

std::string VarnuPlugin::ImeOnBlock(const std::string& text, int displayMode, int inputMode) {
    return OnUiThread([&] {
        InterruptFrames();
        return host::JavaTable::CallStatic<std::string>(UTILITY, "imeOnBlock", text, displayMode, inputMode);
    });
}

void VarnuPlugin::ShowToast(const std::string& text, int duration) {
    OnUiThread([&] {
        if (IsDevice()) {
            host::JavaTable::CallStatic(UTILITY, "showToast", text, duration);
        } else {
            Log::DebugLog(text);
        }
    });
}

void VarnuPlugin::StartFepPanel(const std::string& title, const std::string& text, int mode,
                                const std::string& positive, const std::string& negative, int maxLength) {
    OnUiThread([&] {
        if (Config::GUI_INPUTPANEL) {
            return IApplication::GetCurrentApp()->StartGUI_Input(title, text, mode, positive, negative);
        }
        host::JavaTable::CallStatic(UTILITY, "startInputPanel", title, text, mode, positive, negative, maxLength);
    });
}

bool VarnuPlugin::IsFepPanelFinish() {
    return OnUiThread([] {
        if (Config::GUI_INPUTPANEL) return IApplication::GetCurrentApp()->IsEndGUI();
        return host::JavaTable::CallStatic<bool>(UTILITY, "isInputPanelFinish");
    });
}

VarnuPlugin::FepResult VarnuPlugin::GetFepPanelResult() {
    return OnUiThread([]() -> FepResult {
        if (!Config::GUI_INPUTPANEL) return AskForEntry("getInputPanelResult");
        const IApplication& app = *IApplication::GetCurrentApp();
        if (app.GetGUI_Result() != ui::Dialog::BUTTON_OK) return {};
        return {app.GetGUI_InputText(), app.GetGUI_InputText()};
    });
}

VarnuPlugin::FepResult VarnuPlugin::ShowFepPanel(const std::string& title, const std::string& text, int mode,
                                                 const std::string& positive, const std::string& negative,
                                                 int maxLength) {
    return OnUiThread([&] {
        InterruptFrames();
        if (Config::GUI_INPUTPANEL) {
            throw InvalidOperationException("Native text input is not available while the drawn input panel is on");
        }
        if (Config::APPLI_TYPE == Config::APPLITYPE_IPHONE && !Config::HOST_EDITOR) return FepResult{text, text};
        return AskForEntry("showInputPanel", title, text, mode, positive, negative, maxLength);
    });
}

}  // namespace sorel::varnu::native

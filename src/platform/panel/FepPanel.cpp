/*
 * Passes a panel's texts to the device's input and turns the answer into a button press. Label,
 * text box and both buttons must be added before Start or Show, which read them all without a
 * check. Show gets its answer at once, while after Start it is Update that fetches it; both end in
 * Finish, which stores the text before ComponentAction reads it.
 */
#include "platform/panel/FepPanel.h"

#include <utility>

#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "core/Text.h"
#include "platform/bridge/VarnuPlugin.h"
#include "platform/panel/Button.h"
#include "platform/panel/Label.h"
#include "platform/panel/TextBox.h"

namespace sorel::varnu::panel {

FepPanel::~FepPanel() = default;

void FepPanel::Add(const Ref<Component>& component) {
    if (const Ref<Label> label = component.As<Label>()) label_ = label;
    if (const Ref<TextBox> text = component.As<TextBox>()) text_ = text;
    if (const Ref<Button> button = component.As<Button>()) (btn1_ ? btn2_ : btn1_) = button;
}

void FepPanel::Start() {
    VarnuPlugin::StartFepPanel(label_->GetText(), text_->GetText(), text_->GetInputMode(), btn1_->GetLabel(),
                               btn2_->GetLabel(), text_->GetMaxLength());
    current_ = shared_from_this();
}

void FepPanel::Show() {
    if (Config::PRINT) Log::Info("Use the non-blocking Show with a finish delegate.");
    Finish(VarnuPlugin::ShowFepPanel(label_->GetText(), text_->GetText(), text_->GetInputMode(), btn1_->GetLabel(),
                                     btn2_->GetLabel(), text_->GetMaxLength()));
}

bool FepPanel::Update() {
    if (!VarnuPlugin::IsFepPanelFinish()) return false;
    // Cleared before Finish, because ComponentAction may call Start again and set it anew;
    // clearing it afterwards would drop the reopened panel. The local reference keeps this panel
    // alive meanwhile.
    const Ref<FepPanel> self = std::exchange(current_, nullptr);
    Finish(VarnuPlugin::GetFepPanelResult());
    return true;
}

void FepPanel::Finish(const std::array<std::optional<std::string>, 2>& result) {
    text_->SetText(result[1].value_or(""));
    ComponentAction(result[0] ? *btn1_ : *btn2_, BUTTON_PRESSED, 0);
}

int FepPanel::GetStringLength(const std::string& text) {
    int length = 0;
    for (const char32_t character : text::Decode(text)) length += IsSimpleChara(character) ? 1 : 2;
    return length;
}

bool FepPanel::IsSimpleChara(char32_t character) {
    return (character >= 0x20 && character <= 0x7E) || (character >= 0xFF61 && character <= 0xFF9F);
}

}  // namespace sorel::varnu::panel

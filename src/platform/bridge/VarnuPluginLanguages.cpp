// The language panel: the device's own, or with FORM_LANGUAGESELECT the drawn list.
#include "app/IApplication.h"
#include "app/form/FormManagerBase.h"
#include "base/runtime/Config.h"
#include "platform/bridge/JavaCall.h"
#include "platform/bridge/StringUtil.h"
#include "platform/forms/LanguageSelectForm.h"
#include "text/language/Language.h"

namespace sorel::varnu::native {
namespace {

Ref<LanguageSelectForm> languageDialog;  // until its answer is taken

}  // namespace

void VarnuPlugin::StartLanguagePanel(const Array<std::string>& languages, int index,
                                     const std::optional<std::string>& customPackLocation, int mode) {
    OnUiThread([&] {
        if (const Ptr<IApplication> app = IApplication::GetCurrentApp()) app->Deactivate();
        if (!Config::FORM_LANGUAGESELECT) return Tell("startLanguagePanel", languages, index, customPackLocation, mode);
        languageDialog = MakeRef<LanguageSelectForm>(languages, index, customPackLocation);
        FormManagerBase::GetInstance()->Push(languageDialog);
    });
    Language::SaveNewLanguage();
}

// The drawn list covers its caller, which can't ask before it has closed.
bool VarnuPlugin::IsLanguagePanelFinish() {
    return Config::FORM_LANGUAGESELECT || Config::BUILD_TYPE == Config::BUILDTYPE_HATCH ||
           Ask("isLanguagePanelFinish", true);
}

VarnuPlugin::LanguageResult VarnuPlugin::GetLanguagePanelResult() {
    if (!Config::FORM_LANGUAGESELECT) {
        return util::StringUtil::GetStrArray(
            Ask<std::optional<std::string>>("getLanguagePanelResult", {}).value_or(""));
    }
    return OnUiThread([] {
        const Ref<LanguageSelectForm> form = std::exchange(languageDialog, nullptr);
        return form ? form->GetResults() : LanguageResult(2);
    });
}

}  // namespace sorel::varnu::native

// The framework's drawn dialog and its list of languages.
#include "app/form/Dialog.h"
#include "gallery/Gallery.h"
#include "platform/FormStage.h"
#include "platform/forms/DialogForm.h"
#include "platform/forms/LanguageSelectForm.h"

namespace sorel::gallery {
namespace {

template <class Make>
Page Showing(const char* name, Make make) {
    return {name, 6, [make] {
                auto page = MakeOwn<FormStage>();
                page->create = [make] { FormManagerBase::GetInstance()->Push(make()); };
                return page;
            }};
}

const Register QUESTION(Showing("dialog-form", [] {
    return MakeRef<DialogForm>(varnu::ui::Dialog::DIALOG_YESNOCANCEL, "A visitor has come",
                               "Three guests ask for a room.<br>Let them <co=d03020>stay</co>?");
}));
const Register CHOICE(Showing("dialog-form-vertical", [] {
    return MakeRef<DialogForm>(5, "Supper", "What shall it be?", "Fish,Fish again,Coconut", true);
}));
const Register LANGUAGES(Showing("language-list", [] {
    return MakeRef<LanguageSelectForm>(
        Array<std::string>{"English", "日本語", "中文(简体)", "한국어", "ไทย", "Français", "हिंदी"}, 1, std::nullopt);
}));

}  // namespace
}  // namespace sorel::gallery

#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/screens/shell/MyFormBase.h"
#include "platform/forms/LanguageSelectForm.h"
#include "text/language/Language.h"

namespace sorel::game {

// The choice of a language, and the button that opens it. The form itself shows nothing: it opens the language panel
// and acts on its answer.
class LanguageForm : public MyFormBase {
public:
    static constexpr int FORMID_LANGUAGE = 908;
    enum Mode { MODE_NORMAL = 0, MODE_RETRY = 1, MODE_NO_CREATION = 2 };  // of the panel; retry: a download has failed
    // Any other is the index of a language.
    enum Answer { ANSWER_DOWNLOAD = LanguageSelectForm::ANSWER_DOWNLOAD, ANSWER_CREATE = -2, ANSWER_PAGE = -3 };

    explicit LanguageForm(Mode mode = MODE_NORMAL) : MyFormBase(FORMID_LANGUAGE), mode_(mode) {}

    // In the corner that the anchor names, or at a point. The callback runs after the language has changed.
    static void DrawButton(Graphics& g, std::function<void()> callback, int anchor);
    static void DrawButton(Graphics& g, int x, int y, std::function<void()> callback);
    static bool OnButtonEvent(TouchEvent& event);  // for the screen's OnTouchEvent; false when it was the button's

    bool Init() override;
    bool Update() override;
    bool CheckMainWindow() override { return false; }

private:
    void OpenPanel();
    void Act(int answer, const std::optional<std::string>& argument);
    void Upload(bool japanese);
    void Download(const std::string& address);
    static void Change(const std::string& file, const std::optional<Bytes>& data);

    inline static std::function<void()> callback_;
    inline static std::optional<std::string> langDownloadUrl_;  // as last typed

    std::vector<Language::PackEntry> languages_;
    Mode mode_;
    bool start_ = false;  // the panel has been opened
};

}  // namespace sorel::game

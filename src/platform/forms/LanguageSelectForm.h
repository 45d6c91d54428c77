#pragma once

#include <atomic>
#include <optional>
#include <string>

#include "app/form/LibraryFormBase.h"
#include "core/Array.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::form {

class DialogForm;
class LibraryWindow;

// The drawn list of languages, in place of the device's own panel. Where there is a server, its last row asks for the
// address of another language pack. In a development build its soft keys also write
// the templates for translators, and fetch a pack from their spreadsheet.
class LanguageSelectForm : public LibraryFormBase {
public:
    static constexpr int FRAME_MAX = 128;
    enum State { STATE_SELECT, STATE_SHEET_SELECT, STATE_LOADING };
    static constexpr const char* HINDI = "हिन्दी";
    static constexpr int ANSWER_DOWNLOAD = -1;  // the second result is the address

    LanguageSelectForm() : LibraryFormBase(FORMID_LANGUAGESELECT) {}
    LanguageSelectForm(Array<std::string> languages, int index, std::optional<std::string> customPackLocation);

    // The index of the chosen language, or a negative answer and what belongs to it, or nulls.
    const VarnuPlugin::LanguageResult& GetResults() const { return results_; }

    bool Init() override;
    bool Update() override;
    void Draw(ui::Graphics& g) override;
    bool Finish() override;
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;
    bool OnTouchEvent(surface::TouchEvent& event) override;

    // For translators (LanguageSelectFormPacks.cpp).
    static std::string GetSpreadsheetURL(const std::string& deploymentId, const std::string& sheetName);
    bool CheckSpreadsheetSetting() const { return !accessID_.empty() && !sheets_.empty(); }
    void LoadLangPack();
    void CreateLangPack() const;

private:
    enum Then { THEN_NOTHING = 0, THEN_GAMEOVER = 39, THEN_LIST = 99 };  // after a dialog

    // One run of the worker, which may outlive the form.
    struct Download {
        std::optional<Bytes> pack;  // none after a failure
        std::string preview;
        std::atomic<bool> isOver = false;  // written last
        std::atomic<bool> isWanted = true;
    };

    void ChangeState(State state);
    void ShowDialog(const std::string& title, const std::string& text, Then then);
    void UpdateList();
    void Choose();
    void AskForAddress();
    void UpdateSheets();
    void UpdateDownload();
    static void Run(Download& download, const std::string& url);

    // LanguageSelectFormDraw.cpp
    void DrawList(ui::Graphics& g, const LibraryWindow& window);
    void DrawSheets(ui::Graphics& g, const LibraryWindow& window);
    void DrawConnecting(const LibraryWindow& window) const;
    void DrawPreview(ui::Graphics& g, const LibraryWindow& window);

    Array<std::string> langs_;  // with the row for another one
    int languages_ = 0;
    int index_ = 0;  // of the language in use
    std::optional<std::string> location_;
    bool draw2rows_ = false;  // two columns
    VarnuPlugin::LanguageResult results_ = VarnuPlugin::LanguageResult(2);
    State state_ = STATE_SELECT;
    int frame_ = 0;

    std::string accessID_;
    Array<std::string> sheets_;
    int sheetSelect_ = 0;
    Ref<DialogForm> dialogForm_;
    Ref<Download> download_;
};

}  // namespace sorel::varnu::form

namespace sorel {
using varnu::form::LanguageSelectForm;
}

#pragma once

#include <optional>
#include <string>

#include "app/form/LibraryFormBase.h"

namespace sorel::varnu::ui {
class Image;
}

namespace sorel::varnu::form {

class DialogForm;
class LibraryWindow;

// A developer's screen for trying out the platform's game centre with the tables of Leaderboard and Achievement.
class SocialForm : public LibraryFormBase {
public:
    enum { STATE_MAINSELECT, STATE_LEADERBOARD, STATE_ACHIEVEMENT, STATE_LEADERBOARD_RECV };
    enum {
        MENU_SHOW_SCORES,
        MENU_LOAD_SCORE,
        MENU_SEND_SCORE,
        MENU_SHOW_ACHIEVEMENTS,
        MENU_LOG_ACHIEVEMENTS,
        MENU_UNLOCK_ACHIEVEMENT,
        MENU_RESET_ACHIEVEMENT,
        MENU_MAX
    };

    SocialForm();

    bool Init() override;
    bool Update() override;
    void Draw(ui::Graphics& g) override;
    bool Finish() override;
    std::string ToString() override { return "SocialForm:" + std::to_string(state_); }

    void SetState(int state);
    void ChangeState(int state) { SetState(state); }

    static bool IsLogin();
    static Ref<DialogForm> MakeInductionDialog();  // tells how to sign in
    bool IsEnabledMenu(int menu) const;
    std::string GetMenuStringID(int menu) const;  // the key that it acts on; empty when there is none

    // Around its centre; the one in focus is larger and lighter.
    static void DrawButtonImage(ui::Graphics& g, const Ref<ui::Image>& image, int x, int y, int width, int height,
                                bool focus);

private:
    void UpdateMenu();
    void Decide();
    void SendRandomScore();
    void Run();  // the ranking's worker

    void DrawMenu(ui::Graphics& g, const LibraryWindow& window, int x, int y);
    void DrawEntry(ui::Graphics& g, const LibraryWindow& window, int menu, int x, int y);

    int state_ = -1;
    std::optional<int> leaderboards_;  // rows of the tables; null without one
    std::optional<int> achievements_;
    int selectLDB_ = 0;
    int selectACV_ = 0;
    Ref<DialogForm> dialogForm_;  // the ranking's answer
};

}  // namespace sorel::varnu::form

namespace sorel {
using varnu::form::SocialForm;
}

#pragma once

#include <string>

#include "game/screens/shell/MyFormBase.h"

namespace sorel::game {

class TitleCorners;
class TitleScene;

// The title: after the scene's intro a menu, and behind it the two save slots, each with a manual and an automatic
// save.
class TitleForm : public MyFormBase {
public:
    enum : int { STATE_MENU = 0, STATE_SAVESLOT = 1 };
    enum : int { MENU_START = 0, MENU_HIGH_SCORE = 1 };
    enum : int { SAVE_AUTO = 0, SAVE_MANUAL = 1 };

    TitleForm();
    ~TitleForm() override;

    bool Init() override;
    bool Update() override;
    void Draw(varnu::ui::Graphics& g) override;
    bool Finish() override;
    bool ProcessBackKey() override;  // the press after one that closed a window is no wish to leave
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;
    bool OnTouchEvent(varnu::surface::TouchEvent& event) override;
    std::string ToString() override;

    void ChangeState(int state);
    void ContinueGame();
    void PlayBGM();                    // starts the loop when the opening tune has ended
    void NewGame(bool take);           // take: with what the last game left
    bool IsEmpty(int saveType) const;  // of the chosen slot

    int state_ = STATE_MENU;
    int selMenu_ = MENU_START;
    int selectSave_ = 0;
    int selectSaveType_ = SAVE_MANUAL;
    int frame_ = 0;
    Ref<SubForm> newGameDialog_;  // one for the whole visit, so that it keeps what was typed
    Ref<SubForm> takeDataDialog_;
    int POUND_PRESS_CNT = 0;
    bool STAR = false;
    Own<TitleScene> scene_;
    Own<TitleCorners> corners_;

private:
    bool UpdateIntro();
    void StartGame();
    void UpdateMenu();
    bool UpdateSaveSlot();
    bool ChooseNewGame();
    void DeleteSave();
    void DrawMenu(varnu::ui::Graphics& g);
    void DrawSaveSlot(varnu::ui::Graphics& g);
    void DrawButtons(varnu::ui::Graphics& g);
};

}  // namespace sorel::game

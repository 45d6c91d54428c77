/*
 * Works the title menu by key presses, on the way into a game and on the way out. EnterGame opens
 * the save slot and takes one of three paths: a second game over the old one, a continued game or
 * a first game. It returns once the island screen is initialised. Both new-game paths share
 * FillInNewGame, and the diary in Hands tells which path is due, so BeginAgain updates it after
 * confirming the form.
 */
#include "game/autoplay/Title.h"

#include "game/autoplay/Screens.h"
#include "game/screens/start/TitleForm.h"
#include "game/screens/start/TitleScene.h"

namespace sorel::game::play {
namespace {

constexpr int ROW_COMPANION = 1, ROW_START = 3;  // of the new game's screen
constexpr int START_HARD = 1;
constexpr int FIRST_COMPANIONS = 3;

void LookAtHighScore(Hands& hands, const Ref<TitleForm>& title) {
    PressUntil(hands, title, Keys::Down, [&] { return title->selMenu_ == TitleForm::MENU_HIGH_SCORE; });
    hands.Press(Keys::Select);
    Await(hands, SubForm::TYPE_HIGH_SCORE);
    // Puts the menu back on its start entry, because OpenSlot presses Select next and would
    // otherwise open the scores again.
    PressUntil(hands, title, Keys::Up, [&] { return title->selMenu_ == TitleForm::MENU_START; });
}

void OpenSlot(Hands& hands) {
    while (!AppData::CheckInstance() || Top() != World().frmTitle_ || !World().frmTitle_->IsAlive()) hands.Wait();
    const Ref<TitleForm> title = World().frmTitle_;
    PressUntil(hands, title, Keys::Select, [&] { return title->scene_->IsAtRest(); });
    // Starts 0, 2 and 4 look at the scores first, while 1 and 3 go straight to the slots.
    if (hands.diary.starts % 2 == 0) LookAtHighScore(hands, title);
    PressUntil(hands, title, Keys::Select, [&] { return title->state_ == TitleForm::STATE_SAVESLOT; });
    hands.Press(Keys::Select);
}

void FillInNewGame(Hands& hands, bool hard) {
    const Ref<SubForm> screen = Await(hands, SubForm::TYPE_NEWGAME);
    const int &row = screen->value1_, &start = screen->value2_;
    PressUntil(hands, screen, Keys::Down, [&] { return row == ROW_COMPANION; });
    // Seed 7 stops at companion 7 % 3 = 1, so a repeated seed makes the same choice.
    PressUntil(hands, screen, Keys::Right,
               [&] { return screen->select_ == hands.sitting.options.seed % FIRST_COMPANIONS; });
    PressUntil(hands, screen, Keys::Down, [&] { return row == ROW_START; });
    if (hard) PressUntil(hands, screen, Keys::Right, [&] { return start == START_HARD; });
    hands.Press(Keys::Select);
}

void BeginAgain(Hands& hands) {
    ChooseEntry(hands, SubForm::TYPE_SAVE_MENU, SubForm::MENU_NEWGAME);
    AnswerDialog(hands, SubForm::RESULT_YES);  // over the old game
    hands.Wait(4);
    AnswerDialog(hands, SubForm::RESULT_YES);  // with what carries over
    if (!Await(hands, SubForm::TYPE_NEWGAME)->takeData_) throw Failure("Nothing is carried over.");
    FillInNewGame(hands, hands.sitting.options.hard);
    // Leaving NEW_GAME_DUE here makes the next EnterGame continue this game instead of beginning
    // yet another.
    hands.diary.chapter = Diary::SECOND_GAME;
    hands.diary.game = {};
}

}  // namespace

void EnterGame(Hands& hands) {
    OpenSlot(hands);
    if (hands.diary.chapter == Diary::NEW_GAME_DUE) {
        BeginAgain(hands);
    } else if (TopType() == SubForm::TYPE_SAVE_MENU) {
        ChooseEntry(hands, SubForm::TYPE_SAVE_MENU, SubForm::MENU_CONTINUE);
    } else {
        FillInNewGame(hands, false);
    }
    while (!HasGame() || !IslandScreen().init_) hands.Wait();
}

void SaveAndQuit(Hands& hands) {
    // Saving has to come first, since confirming the exit ends the program.
    OpenScreen(hands, SubForm::MENU_SYSTEM, SubForm::MENU_SAVE, SubForm::TYPE_SAVE);
    OpenScreen(hands, SubForm::MENU_SYSTEM, SubForm::MENU_EXIT, SubForm::TYPE_DIALOG);
    AnswerDialog(hands, SubForm::RESULT_YES);
    while (!hands.sitting.HasEnded()) hands.Wait();
}

}  // namespace sorel::game::play

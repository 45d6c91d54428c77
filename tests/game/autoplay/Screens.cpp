/*
 * Finds the way through the program's forms by keys while talks, reports and battles get in
 * between. Answer makes one move for whatever is on top; ReturnToIsland and ReturnTo repeat it
 * until the wanted form is ready, and PressUntil calls ReturnTo before each key. Await and the
 * menu functions are built on these. A closed form, a screen that doesn't come or a key without
 * effect throws Interrupted, which gives up the errand, while a program that has ended throws
 * Failure.
 */
#include "game/autoplay/Screens.h"

#include "game/autoplay/Fighting.h"
#include "game/autoplay/Strength.h"
#include "game/battle/BattleForm.h"
#include "game/battle/exploration/SearchCourse.h"
#include "game/ids/SoftKeys.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/state/data/Area.h"
#include "game/state/data/Course.h"

namespace sorel::game::play {
namespace {

constexpr int MOST_PRESSES = 400;
constexpr int FRAMES_TO_APPEAR = 6;

bool IsOpen(const Ref<FormBase>& form) { return FormManager::GetInstance().GetFormIndex(form.Get()) != -1; }

bool IsReady(const Ref<FormBase>& form) {
    if (Top() != form || !form->IsAlive() || !Hands::MayPress()) return false;
    return form != World().frmGame_ || IslandScreen().fadeType_ == GameForm::FADE_NONE;
}

// Searches from the top down, so of two screens of one type the upper one is found. It may lie
// beneath others.
Ref<SubForm> FindScreen(int type) {
    const FormManager& forms = FormManager::GetInstance();
    for (int i = forms.GetFormsNum() - 1; i >= 0; i--) {
        const Ref<SubForm> screen = forms.GetForm(i).As<SubForm>();
        if (screen && screen->type_ == type) return screen;
    }
    return nullptr;
}

// A screen that is new gets a moment to open, with and without pictures, or they would change the game.
bool StudyNewScreen(Hands& hands) {
    constexpr int FRAMES_TO_OPEN = 24;
    const Ref<SubForm> screen = TopScreen();
    if (!screen || hands.diary.screensStudied[screen->type_]) return false;
    // Marked before the waiting, so a screen is studied once per diary even if something covers it
    // meanwhile.
    hands.diary.screensStudied.set(screen->type_);
    for (int frame = 0; frame < FRAMES_TO_OPEN && Top() == screen; frame++) hands.Wait();
    if (Top() == screen) hands.sitting.WantPicture(fmt::format("screen-{:02}", screen->type_));
    hands.Wait(2);
    return true;
}

// Presses one key per call and relies on being called again: from button 0 to button 2 it takes
// two calls with Right and a third with Select.
void ChooseButton(Hands& hands, int button) {
    hands.Press(TopScreen()->select_ == button ? Keys::Select : Keys::Right);
}

// An area that the party has outgrown is better for training once it has been watered.
bool WantsGrowth(const Ref<SubForm>& question) {
    constexpr int OUTGROWN = 6, SPARE_FOOD = 80;  // levels; percent
    const Ref<SearchCourse>& run = Me().searchCourse_;
    // Only the question asked by the current expedition counts. An area of level 10 is outgrown
    // from party level 17 on, not yet at 16.
    return run && run->dialog_ == question && run->course_->GetArea()->lv_ + OUTGROWN < PartyLevel() &&
           Me().GetResearchPointRatio(Player::FOOD) >= SPARE_FOOD;
}

// Unasked for, a question is answered with its last button, which is "no". Abroad the first one is "stay".
void AnswerQuestion(Hands& hands) {
    const Ref<SubForm> question = TopScreen();
    // WantsGrowth reads the player, so HasGame has to come before it; a question may also appear
    // without a game.
    const bool agrees = HasGame() && (FindScreen(SubForm::TYPE_VIEW_CHANGE) || WantsGrowth(question));
    ChooseButton(hands, agrees ? 0 : question->selectButtons_.Length() - 1);
}

int SubMenuOf(int mainEntry) {
    static const std::map<int, int> MENUS = {{SubForm::MAIN_MENU_ENEMY, SubForm::TYPE_ENEMY_MENU},
                                             {SubForm::MAIN_MENU_ACTION, SubForm::TYPE_ACTION_MENU},
                                             {SubForm::MAIN_MENU_ITEM, SubForm::TYPE_ITEM_MENU},
                                             {SubForm::MAIN_MENU_INFO, SubForm::TYPE_INFO_MENU},
                                             {SubForm::MENU_SYSTEM, SubForm::TYPE_SYSTEM_MENU}};
    // An entry without a sub-menu throws std::out_of_range, which isn't an Interrupted, so a new
    // main entry needs its row in the table.
    return MENUS.at(mainEntry);
}

}  // namespace

void Answer(Hands& hands) {
    const Ref<FormBase> top = Top();
    // A sitting runs no more frames after the program's end, so the loops that wait by Answer
    // would otherwise go round forever.
    if (hands.sitting.HasEnded()) throw Failure("The program has ended unasked.");
    if (!top || !top->IsAlive() || IsOnIsland() || !Hands::MayPress()) return hands.Wait();
    if (top == World().frmBattle_) return Fight(hands);
    // The study lets frames pass, after which something else may be on top, so the next call
    // decides afresh.
    if (StudyNewScreen(hands)) return;
    if (TopType() == SubForm::TYPE_DIALOG) return AnswerQuestion(hands);
    if (TopType() == SubForm::TYPE_VEHICLE_SELECT)
        return ChooseButton(hands, TopScreen()->vehicleCommand_.Length() - 1);  // the fastest
    const bool hasBack = AppData::canvas_->GetSoftLabelR() == AppData::softLabels_[SOFT_MODORU];
    if (hasBack && TopType() == SubForm::TYPE_SEARCH_END && !Me().reserveCasket_.IsEmpty() &&
        !hands.diary.screensMet[SubForm::TYPE_SHOW_RESERVE_CASKET]) {
        return hands.Press(Keys::Soft1);  // its details
    }
    // Talks and scenes leave the labels of the screen below them for a frame, and in a list "select" would choose.
    if (hasBack) return hands.Press(Keys::Soft2);
    hands.Wait();
    if (Top() == top && AppData::canvas_->GetSoftLabelR() != AppData::softLabels_[SOFT_MODORU])
        hands.Press(Keys::Select);
}

void ReturnToIsland(Hands& hands) {
    while (!IsReady(World().frmGame_) || IslandScreen().IsBuildState() ||
           IslandScreen().state_ == GameForm::STATE_MAP_SELECT) {
        // Soft2 leaves building or the choice of maps when the island form itself is on top;
        // anything above it is left to Answer.
        IsReady(World().frmGame_) ? hands.Press(Keys::Soft2) : Answer(hands);
    }
}

void ReturnTo(Hands& hands, const Ref<FormBase>& form) {
    while (!IsReady(form)) {
        // Without this check, the loop would go on answering other screens for a form that can't
        // come back.
        if (!IsOpen(form)) throw Interrupted("the screen has closed");
        // A form that is on top but not ready yet is only waited for, since Answer might press the
        // key that closes it.
        Top() == form ? hands.Wait() : Answer(hands);
    }
}

Ref<SubForm> Await(Hands& hands, int type) {
    // The whole stack is searched, so a screen counts as opened even if a talk already lies above
    // it.
    for (int frame = 0; frame < FRAMES_TO_APPEAR && !FindScreen(type); frame++) hands.Wait();
    const Ref<SubForm> screen = FindScreen(type);
    if (!screen) throw Interrupted(fmt::format("screen {} hasn't opened", type));
    ReturnTo(hands, screen);
    hands.Wait();  // its first step may bring a lesson
    ReturnTo(hands, screen);
    if (StudyNewScreen(hands)) ReturnTo(hands, screen);
    return screen;
}

void PressUntil(Hands& hands, const Ref<FormBase>& form, Keys key, const std::function<bool()>& done) {
    for (int presses = 0; !done(); presses++) {
        if (presses == MOST_PRESSES) throw Interrupted("a key has no effect");
        ReturnTo(hands, form);
        // Asked again because ReturnTo may have let time pass and answered other screens. If the
        // effect has come meanwhile, one more key would overshoot.
        if (!done()) hands.Press(key);
    }
}

void MoveInList(Hands& hands, const Ref<SubForm>& list, int row) {
    if (row < 0) throw Interrupted("it isn't listed");
    const int count = list->ary1_.Size();
    // Measures the way down, past the end of the list if need be. In a list of 10, from row 8 to
    // row 1 is 3 down, so Down is pressed; from 8 to 6 would be 8 down, so Up is.
    const bool down = SubForm::Wrap(row - list->select_, count) <= count / 2;
    PressUntil(hands, list, down ? Keys::Down : Keys::Up, [&] { return list->select_ == row; });
    // The last key may have brought something up over the list, and the caller's next key is meant
    // for the list.
    ReturnTo(hands, list);
}

void AnswerDialog(Hands& hands, int button) {
    const Ref<SubForm> dialog = Await(hands, SubForm::TYPE_DIALOG);
    PressUntil(hands, dialog, Keys::Right, [&] { return dialog->select_ == button; });
    hands.Press(Keys::Select);
}

void ChooseEntry(Hands& hands, int menuType, int entry) {
    const Ref<SubForm> menu = Await(hands, menuType);
    hands.Wait(2);
    // The entry's place in the menu tells which area to tap, so the selection needn't be moved
    // there. An entry that isn't in the menu gives -1 and is never tapped.
    const int row = menu->menus_.IndexOf(entry);
    const bool tapped =
        row != -1 && (menuType == SubForm::TYPE_MAIN_MENU
                          ? hands.TapArea(GameView::ID_MAINMENU, SubForm::Tv(GameView::VALUE_MAIN_MENU_FOCUS, row))
                          : hands.TapArea(GameView::ID_SUBMENU, SubForm::Tv(GameView::VALUE_SELECT, row)));
    if (!tapped) throw Interrupted(fmt::format("menu {} has no entry {}", menuType, entry));
}

void OpenMainMenu(Hands& hands, int entry) {
    ReturnToIsland(hands);
    // On the chart the same key first leads back to the island.
    PressUntil(hands, World().frmGame_, Keys::Soft2, [] { return FindScreen(SubForm::TYPE_MAIN_MENU) != nullptr; });
    ChooseEntry(hands, SubForm::TYPE_MAIN_MENU, entry);
}

Ref<SubForm> OpenScreen(Hands& hands, int mainEntry, int entry, int type) {
    OpenMainMenu(hands, mainEntry);
    ChooseEntry(hands, SubMenuOf(mainEntry), entry);
    return Await(hands, type);
}

}  // namespace sorel::game::play

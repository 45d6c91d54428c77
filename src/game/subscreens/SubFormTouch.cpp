/*
 * Turns touch values into fields of the form and back, and registers touch areas. GetTouchValue
 * and SetTouchValue cut a type down to its kind and first ask FieldOf, so that both sides use the
 * same field for a plain kind. Kinds that pack two numbers or depend on the screen come next, and
 * the rest goes to the base class. Touches are offered to the hook of the screen registered for
 * type_. The AddTouch overloads take the small commands that Click, Drug and Drug_sel make.
 */
#include "game/screens/shell/GameView.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/SubScreen.h"

namespace sorel::game {

namespace {

// Keeps the upper 16 bits and drops the lower ones: a type of 0x00120005 has the kind 0x00120000.
constexpr int KIND_BITS = ~0xFFFF;
constexpr int PAIR = 100;     // two numbers in one touch value: hundreds and rest
constexpr int ROW_START = 3;  // of the new game

// The field that a kind of touch value simply stands for.
int* FieldOf(SubForm& form, int kind) {
    switch (kind) {
        case GameView::VALUE_SELECT:
            return &form.select_;
        case GameView::VALUE_SCROLL:
            return &form.scrollValue_;
        case GameView::VALUE_BUILDCATEGORY:
            return &form.buildCategory_;
        case GameView::VALUE_1:
            return &form.value1_;
        case GameView::VALUE_2:
            return &form.value2_;
        case GameView::VALUE_3:
            return &form.value3_;
        case GameView::VALUE_4:
            return &form.value4_;
        case GameView::VALUE_RESLUT:
            return &form.result_;
        case GameView::VALUE_SELECT_X:
            return &form.selectX_;
        case GameView::VALUE_SELECT_Y:
            return &form.selectY_;
        case GameView::VALUE_FOCUS:
            return &form.focus_;
        case GameView::VALUE_MODE:
            return &form.mode_;
        case GameView::VALUE_RESEARCH_NUM_INPUT:
            return &form.researchNumInputLR_;
        case GameView::VALUE_MAIN_MENU_FOCUS:
            // A static member, so all forms share this choice, whereas the other kinds lead to
            // fields of the given form.
            return &SubForm::mainMenuSelect_;
        default:
            return nullptr;
    }
}

Ref<TouchOption> WithMargins(int flag) { return TouchOption::Create(flag)->Margin(20, 20, 10, 10); }

// The flag works differently for the two kinds. With ID_DRUG_SEL a flag of 0 asks for the marker
// and any other value gives margins without flags; with the others 0 adds margins and any other
// value leaves them out.
Ref<TouchOption> OptionOf(const TouchCommand& command) {
    const bool marks = command.kind == GameView::ID_DRUG_SEL && command.flag == 0;
    if (marks) return WithMargins(TouchOption::FLAG_TOUCH_F_RECT | TouchOption::FLAG_MARKER);
    if (command.kind == GameView::ID_DRUG_SEL) return WithMargins(0);
    if (command.flag == 0) return WithMargins(TouchOption::FLAG_TOUCH_F_RECT);
    return TouchOption::Create(TouchOption::FLAG_TOUCH_F_RECT);
}

}  // namespace

int SubForm::GetTouchValue(int type, int index) {
    const int kind = type & KIND_BITS;
    if (const int* field = FieldOf(*this, kind)) return *field;
    switch (kind) {
        case GameView::VALUE_ITEM_TAB:
            return value1_;
        case GameView::VALUE_SHOP_TAB:
            return value2_;
        case GameView::VALUE_HARD_SELECT:
            // The difficulty counts only while the cursor is on its row; on other rows value2_ may
            // mean something else, so -1 stands for no choice.
            return value1_ == ROW_START ? value2_ : -1;
        default:
            // The base class gets the whole type, not the kind, so the lower bits are still there
            // for it.
            return MyFormBase::GetTouchValue(type, index);
    }
}

void SubForm::SetTouchValue(int type, int value) {
    const int kind = type & KIND_BITS;
    if (int* field = FieldOf(*this, kind)) {
        *field = value;
        return;
    }
    switch (kind) {
        case GameView::VALUE_BATTLE_EDIT_MAP:
            // A value of 305 gives value1_ = 3 and value2_ = 5, so the second number must stay
            // below 100.
            value1_ = value / PAIR;
            value2_ = value % PAIR;
            break;
        case GameView::VALUE_PICTURE_BOOK:
        case GameView::VALUE_MASTER_EDIT_MAP:
            // Here the hundreds are the row: 305 gives selectX_ = 5 and selectY_ = 3.
            selectX_ = value % PAIR;
            selectY_ = value / PAIR;
            break;
        case GameView::VALUE_HARD_SELECT:
            // Moves the cursor to the row as well, so that GetTouchValue gives this value back
            // instead of -1.
            value1_ = ROW_START;
            value2_ = value;
            break;
        case GameView::VALUE_SHOP_TAB:
        case GameView::VALUE_ITEM_TAB:
            // Nothing is stored here. GetTouchValue reads the tabs from value1_ and value2_, so a
            // screen with tabs has to update them in its hook. An empty std::function would throw
            // when called, hence the test.
            if (const auto& tab = SubScreen::Of(type_).hooks.tab) tab(*this, value);
            break;
        case GameView::VALUE_ENEMY_LIST_FOCUS:
        case GameView::VALUE_BUILDCATEGORY_RIGHT:  // the building screen's touch hook reads these two
        case GameView::VALUE_BUILDCATEGORY_LEFT:
            // Taken without storing anything, so that the base class is not asked about them.
            break;
        default:
            MyFormBase::SetTouchValue(type, value);
    }
}

bool SubForm::OnTouchEvent(TouchEvent& e) {
    const auto& touch = SubScreen::Of(type_).hooks.touch;
    // Without a hook the answer is true, which lets the touch go on to the view.
    return !touch || touch(*this, e);
}

TouchCommand SubForm::Click() { return {GameView::ID_KEYCLICK, 0, 0}; }
TouchCommand SubForm::Drug(int value, int margin) { return {GameView::ID_DLGSEL, value, margin}; }
TouchCommand SubForm::Drug_sel(int value, int mark) { return {GameView::ID_DRUG_SEL, value, mark}; }

Rect SubForm::AddTouch(Graphics& g, int x, int y, int w, int h, const TouchCommand& command) {
    const int id = command.kind;
    // A command of any other kind registers nothing, yet the caller still gets the rectangle for
    // its layout. The result has no margins in it.
    if (id == GameView::ID_DLGSEL || id == GameView::ID_DRUG_SEL || id == GameView::ID_KEYCLICK) {
        GameView::AddTouch(g, id, x, y, w, h, command.value, OptionOf(command));
    }
    return {x, y, w, h};
}

Rect SubForm::AddTouch(Graphics& g, const Rect& area, const TouchCommand& command) {
    return AddTouch(g, area.X, area.Y, area.Width, area.Height, command);
}

void SubForm::AddDecideTouch() { GameView::AddTouch(GameView::ID_KEYCLICK); }

}  // namespace sorel::game

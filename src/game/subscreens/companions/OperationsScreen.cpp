// The orders for battles that the party fights by itself.
#include "game/battle/fighter/Fighter.h"
#include "game/ids/Events.h"
#include "game/screens/shell/GameView.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/companions/CompanionParts.h"

namespace sorel::game {
namespace {

using namespace companions;

// The question leads to the main rows, and the main rows lead to the styles of the members and
// back. Nothing leads back to the question.
enum : int { OPERATIONS_STEP_DIALOG, OPERATIONS_STEP_MAIN_SELECT, OPERATIONS_STEP_SELECT_OPERATION };
// ROW_END is not a row but the number of rows, for the wrapping in ProMainRows.
enum : int { ROW_STYLES, ROW_CAPTURE, ROW_DONE, ROW_END };

constexpr int SHOWN_MEMBERS = 3;

int& Row(SubForm& form) { return form.value1_; }
// The list is the one that InitOperations stores. It holds references, so a style set through it
// is set in the member itself.
Vector<Ref<Enemy>>& Party(SubForm& form) { return form.ary1_.As<Ref<Enemy>>(); }
bool InMainRows(const SubForm& form) { return form.processStep_ == OPERATIONS_STEP_MAIN_SELECT; }
// The row number is kept while the styles are edited, but no row counts as chosen then. On the
// return the cursor is on ROW_STYLES again.
bool IsOnRow(SubForm& form, int row) { return InMainRows(form) && Row(form) == row; }
bool Captures() { return ThePlayer().autoCapture_ == YES; }

// Without an answer this opens the question; with one it applies it. Only yes goes on to the
// orders. Any other result, also that of a question closed without a choice, turns the automatic
// battle off and closes the screen.
void ProQuestion(SubForm& form) {
    Flag& automatic = ThePlayer().autoBattleMode_;
    const Ref<SubForm> question = form.TakeDialog();
    if (!question) {
        // The question starts on the button that matches the present setting, so confirming it at
        // once changes nothing.
        form.Push("戦闘を仲間にまかせますか", SubForm::BUTTONSTR_HAI_IIE,
                  automatic == YES ? SubForm::RESULT_YES : SubForm::RESULT_NO);
    } else if (question->result_ == SubForm::RESULT_YES) {
        automatic = YES;
        form.apdat_->eventList_[EV_FIRST_SELECT_AUTO_BATTLE].ExeEvent();
        form.processStep_ = OPERATIONS_STEP_MAIN_SELECT;
    } else {
        automatic = NO;
        form.Pop();
    }
}

void ProMainRows(SubForm& form) {
    // The row wraps at both ends: one step down from ROW_DONE gives 3, which becomes ROW_STYLES.
    Row(form) = SubForm::Wrap(Row(form) + form.RepeatY(), ROW_END);
    // There are only two values, so left and right do the same and flip the setting.
    if (Row(form) == ROW_CAPTURE && form.RepeatX() != 0) ThePlayer().autoCapture_ = Captures() ? NO : YES;
    const bool decided = form.IsDecide();
    if (decided && Row(form) == ROW_STYLES) form.processStep_ = OPERATIONS_STEP_SELECT_OPERATION;
    // Leaving by the back key does the same as the last row. The settings were written as they
    // were changed, so there is nothing to confirm or to undo.
    if ((decided && Row(form) == ROW_DONE) || form.IsBack()) form.Pop();
}

// A tap selects and decides at once: only the second one on a member leaves the list.
void ProStyles(SubForm& form) {
    // The selection is noted before ScrollControl can move it. Both the change of style and the
    // memory of the last decision refer to this member.
    const int before = form.select_;
    form.ScrollControl(Party(form).Size(), SHOWN_MEMBERS);
    // A move by scrolling also updates oldSelect_, so a decision on the member reached that way
    // leaves the list at the first press.
    if (form.select_ != before) form.oldSelect_ = form.select_;
    if (form.RepeatX() != 0) {
        int& style = Party(form)[before]->battleAI_;
        // Any style other than attack becomes attack, so a member with some third style joins the
        // pair at the first press.
        style = style == Fighter::ACTION_AI_ATTACK ? Fighter::ACTION_AI_SKILL : Fighter::ACTION_AI_ATTACK;
    } else if (form.IsDecide()) {
        // With select_ at 2 and oldSelect_ still at 0, the first decision stores 2 and stays. The
        // next one finds 2 in oldSelect_ and returns to the main rows.
        if (std::exchange(form.oldSelect_, before) == form.select_) form.processStep_ = OPERATIONS_STEP_MAIN_SELECT;
    } else if (form.IsBack()) {
        form.processStep_ = OPERATIONS_STEP_MAIN_SELECT;
    }
}

// While the styles are edited, only the first row keeps its touch command; the others get an empty
// one.
TouchCommand TouchOf(const SubForm& form, int row) {
    return InMainRows(form) || row == ROW_STYLES ? SubForm::Drug(SubForm::Tv(GameView::VALUE_1, row), 1)
                                                 : TouchCommand();
}

int MainRowColor(const SubForm& form) {
    return InMainRows(form) ? AppData::COLOR_FONT_BLACK : AppData::COLOR_FONT_GRAY;
}

void DrawMainCommand(SubForm& form, Graphics& g, int row, const std::string& text, int y, int color) {
    g.SetColor(color);
    form.DrawCommand(g, text, CENTER_X, y, Graphics::ANCHOR_CENTER, IsOnRow(form, row), IsOnRow(form, row),
                     TouchOf(form, row));
}

void DrawMember(SubForm& form, Graphics& g, int index) {
    enum { ATTACKS, USES_SKILLS };  // in textAry_
    Enemy& member = *Party(form)[index];
    // Rows are counted from the first visible member: index 4 with a scroll value of 2 stands at
    // 44 + 21 * 2 = 86.
    const int y = 44 + 21 * (index - form.scrollValue_);
    const bool selected = !InMainRows(form) && index == form.select_;
    // Members can be tapped only while their styles are edited, so they do not compete with the
    // main rows.
    if (!InMainRows(form))
        GameView::AddTouch(g, GameView::ID_SLIST, 12, y, 198, 20, SubForm::Tv(GameView::VALUE_SELECT, index));
    if (selected) SubForm::FillRect(g, 12, y, 198, 20, AppData::COLOR_COMMAND_BG);
    DrawRowPortrait(g, member, 13, y + 1, selected);
    DrawTextIn(g, member.name_, 35, y + 4, 60, AppData::COLOR_FONT_BLACK);
    DrawTextIn(g, form.textAry_[member.battleAI_ == Fighter::ACTION_AI_ATTACK ? ATTACKS : USES_SKILLS], 121, y + 4, 68,
               AppData::COLOR_FONT_BLACK, Graphics::ANCHOR_CENTER);
    if (selected) form.AddTouchLRPress(g, 114, y, 90);
}

void DrawMembers(SubForm& form, Graphics& g) {
    const int count = Party(form).Size();
    form.apdat_->DrawBox(g, 9, 41, 204, 68);
    SubForm::DrawScroll(g, 216, 41, 68, count, SHOWN_MEMBERS);
    SubForm::FillRect(g, 99, 44, 2, 62, COLOR_DIVIDER);
    // The upper bound stops at the party's size, so a party of two fills two rows and leaves the
    // third blank.
    for (int i = form.scrollValue_; i < std::min(form.scrollValue_ + SHOWN_MEMBERS, count); i++) DrawMember(form, g, i);
}

void DrawCapture(SubForm& form, Graphics& g) {
    form.apdat_->DrawBox(g, 9, 110, 204, 21);
    DrawTextIn(g, "自動捕獲", 22, 115, 100, MainRowColor(form));
    SubForm::FillCommandArea(g, IsOnRow(form, ROW_CAPTURE), 151, 114, 44, 14, false, TouchOf(form, ROW_CAPTURE));
    DrawTextIn(g, Captures() ? "する" : "しない", 153, 115, 40, MainRowColor(form), Graphics::ANCHOR_CENTER);
    if (IsOnRow(form, ROW_CAPTURE)) form.AddTouchLRPress(g, 146, 111, 62);
}

// The order of the tests matters. After the two rows with a text, InMainRows leaves only ROW_DONE,
// which has none; past that point the styles are being edited and select_ names a member. The
// results are literals and stay valid for the caller.
const char* GetHelp(SubForm& form) {
    if (IsOnRow(form, ROW_STYLES)) return "戦闘中の行動方針を決めます";
    if (IsOnRow(form, ROW_CAPTURE)) return Captures() ? "敵が弱っている場合に捕獲します" : "自動捕獲をしません";
    if (InMainRows(form)) return "";
    const int style = Party(form)[form.select_]->battleAI_;
    if (style == Fighter::ACTION_AI_SKILL) return "主に特技を使用します";
    return style == Fighter::ACTION_AI_ATTACK ? "主に通常攻撃をします" : "";
}

const SubScreen ORDERS({SubForm::TYPE_OPERATIONS}, &SubForm::InitOperations, &SubForm::ProOperations,
                       &SubForm::DrawOperations);

}  // namespace

void SubForm::InitOperations() {
    // Japanese joins the two words directly, while the other languages need a space between them.
    const std::string emphasis = (Language::Japanese() ? "" : " ") + LT("重視");
    ary1_ = ThePlayer().GetForce();
    // The order has to match ATTACKS and USES_SKILLS in DrawMember, which picks the text by these
    // indexes.
    textAry_ = {LT("攻撃") + emphasis, LT("特技") + emphasis};
}

bool SubForm::ProOperations() {
    SetSoftlabel();
    switch (processStep_) {
        case OPERATIONS_STEP_DIALOG:
            ProQuestion(*this);
            break;
        case OPERATIONS_STEP_MAIN_SELECT:
            ProMainRows(*this);
            break;
        case OPERATIONS_STEP_SELECT_OPERATION:
            ProStyles(*this);
            break;
    }
    return true;
}

void SubForm::DrawOperations(Graphics& g) {
    // Until the question is answered the window stays undrawn, since a refusal closes the screen
    // without showing it.
    if (processStep_ == OPERATIONS_STEP_DIALOG) return;
    static const std::string TITLE = "おまかせ作戦司令";
    apdat_->DrawWindow(g, WINDOW_WIDTH, WINDOW_HEIGHT, WINDOW_OFFSET_Y, TITLE, true);
    // This row keeps its full colour while the styles are edited, unlike the others, because it is
    // the heading of what is being changed and can still be tapped.
    DrawMainCommand(*this, g, ROW_STYLES, "作戦変更", 26, AppData::COLOR_FONT_BLACK);
    DrawMembers(*this, g);
    DrawCapture(*this, g);
    apdat_->DrawBox(g, 9, 132, 204, 21);
    DrawAcross(g, GetHelp(*this), 137, AppData::COLOR_FONT_BLUE);
    DrawMainCommand(*this, g, ROW_DONE, "決定", 156, MainRowColor(*this));
}

}  // namespace sorel::game

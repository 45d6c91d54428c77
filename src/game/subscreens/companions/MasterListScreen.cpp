// The places of the masters, six on a page, and the menu of one. An empty place takes a secret spell.
#include "game/MainPanel.h"
#include "game/ids/Events.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResEnemy.h"
#include "game/ids/SoftKeys.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/companions/CompanionParts.h"
#include "game/subscreens/companions/SecretSpell.h"

namespace sorel::game {
namespace {

using namespace companions;

// The order follows the menu entries, because ProMasterMenu gets these values by subtracting
// MENU_IS_MASTER from the chosen entry. A change to one order has to be made in the other.
enum : int { CHOSE_APPOINT, CHOSE_SPELL, CHOSE_PART };  // result_ of the menu

// PAGES is a whole division, so MASTER_MAX_NUM has to be a multiple of PER_PAGE for every place to
// lie on a page.
constexpr int COLUMNS = 3, ROWS = 2, PER_PAGE = COLUMNS * ROWS, PAGES = Player::MASTER_MAX_NUM / PER_PAGE;
constexpr int COLUMN_PITCH = 67, ROW_PITCH = 63;

// What the text panel answered. The next step reads it, since only a step may open windows.
struct Typed {
    std::optional<std::string> text;
};

// Places count along the row, then down, then by page: column 2, row 1 on page 1 is 2 + 3 + 6 =
// 11.
int PlaceOf(const SubForm& form, int column, int row) { return column + COLUMNS * row + PER_PAGE * form.page_; }
int CursorPlace(const SubForm& form) { return PlaceOf(form, form.selectX_, form.selectY_); }

void Redraw(SubForm& form) {
    form.SetSoftlabel();
    form.apdat_->frmGame_->refreshTopBar_ = true;
    form.formMan_->DrawAllForms();
}

void ShareSpell(SubForm& form, const Player::Master& master) {
    const auto lt = [](const std::string& text) { return SubForm::LT(text); };
    const SecretSpell spell = SecretSpell::Of(master);
    AppData::CallTwitter(
        lt("秘密の呪文だよ"),
        fmt::format("{}\n▼{} Lv{} {}{}{}", lt("▼秘密の呪文"), lt(KindOf(master).name_), spell.level,
                    lt(Enemy::personalityStr[spell.personality]), lt("(次の行から)\n"), spell.Write()));
    // A desktop has no share sheet that would show it.
    form.Push(SubForm::LT("呪文をコピーしました\n<0>", spell.Write()));
    Redraw(form);
}

// The panel answers through a callback, so this function returns no text itself. The answer waits
// in Typed until ProMasterList takes it.
void AskSpell(SubForm& form) {
    constexpr int SPELL_LENGTH = 256;
    // The callback holds only a weak reference, so the panel does not keep the list alive, and an
    // answer that comes after the list has gone is dropped.
    const Weak<SubForm> asker = SubForm::Of(form.Self());
    const Ref<MainPanel> panel = MakeRef<MainPanel>("秘密の呪文", "", SPELL_LENGTH);
    panel->SetProhibition({});  // spells have slashes
    panel->SetEndMark(false);
    panel->SetItemName("秘密の呪文");
    panel->Show(*form.canvas_, [asker](const std::optional<std::string>& text) {
        if (asker) asker->Kept<Typed>().text = text;
    });
}

// The master goes to the place under the cursor at the time the text is handled; ProMasterList
// asks for a spell only on an empty place. A text that yields no spell adds nobody and brings up a
// message instead.
void CastSpell(SubForm& form, const std::string& text) {
    if (const std::optional<SecretSpell> spell = SecretSpell::Read(text)) {
        ThePlayer().AddMaster(CursorPlace(form), {}, spell->kind, spell->level, spell->personality, spell->wisdom);
    } else {
        form.Push("秘密の呪文がちがいます");
    }
    Redraw(form);
}

// The menu and the yes/no question both come back through TakeDialog. The type is tested first
// because their results overlap: a dialog gives the index of its button, and index 0 would
// otherwise read as CHOSE_APPOINT.
void ActOnChoice(SubForm& form, const SubForm& answered) {
    const Ref<Player::Master> master = ThePlayer().GetMaster(CursorPlace(form));
    if (!master) return;
    const std::string& name = KindOf(*master).name_;
    if (answered.type_ == SubForm::TYPE_DIALOG) {
        if (answered.result_ != SubForm::RESULT_YES) return;
        form.apdat_->eventList_[EV_CAPTURE_NOT_FRIEND].ExeEvent(name);
        ThePlayer().RemoveMaster(CursorPlace(form));
    } else if (answered.result_ == CHOSE_PART) {
        // The question starts on no. Its answer comes back to this function in a later step, where
        // the first branch does the parting.
        form.Push(SubForm::LT("<0>と\n本当に別れますか", name), SubForm::BUTTONSTR_HAI_IIE, SubForm::RESULT_NO);
    } else if (answered.result_ == CHOSE_SPELL) {
        ShareSpell(form, *master);
    } else if (answered.result_ == CHOSE_APPOINT) {
        // The list closes with the place number as its result, which tells its opener which master
        // was chosen.
        form.Pop(CursorPlace(form));
    }
}

// The menu is placed relative to the chosen cell: column 2, row 1 gives x = 67 * 2 + 10 = 144 and
// y = 63 + 92 = 155 below WINDOW_OFFSET_Y.
void OpenMenu(SubForm& form) {
    const Ref<SubForm> menu = MakeRef<SubForm>(SubForm::TYPE_MASTER_MENU, COLUMN_PITCH * form.selectX_ + 10,
                                               SubForm::WINDOW_OFFSET_Y + ROW_PITCH * form.selectY_ + 92);
    // InitMasterMenu decides by mode_ whether to offer the appointment, so the menu has to carry
    // the mode of the list before it is pushed.
    menu->mode_ = form.mode_;
    form.PushDialog(menu);
}

void DrawMasterBox(Graphics& g, int x, int y, bool focus, int place) {
    AppData& apdat = AppData::GetInstance();
    const Rect box(x, y, 59, 57), picture(x + 1, y + 13, 58, 44);
    SubForm::DrawRect(g, box.X, box.Y, box.Width, box.Height, COLOR_CELL);
    SubForm::FillRect(g, x + 1, y + 1, 58, 12, COLOR_FRONT_ROW);
    if (const Ref<Player::Master> master = ThePlayer().GetMaster(place)) {
        // A value of -1 in either coordinate means that there is no home, and the label is left
        // out.
        if ((*master)[Player::MASTER_HOME_X] != -1 && (*master)[Player::MASTER_HOME_Y] != -1) {
            DrawTextIn(g, "道場", x + 2, y + 1, 22, AppData::DEF_COLOR_WHITE);
        }
        DrawCommon(g, x + 27, y + 3, RESCOM_SEB_LEVEL, 0);
        apdat.DrawNumImage(g, RESCOM_SEB_NUM_YELLOW_2, (*master)[Player::MASTER_PARAM_LV], x + 42, y + 2);
        // Only the master under the cursor walks; the others stay on frame 0.
        DrawCropped(g, KindOf(*master), {picture.X, picture.Y, picture.Width, picture.Height - 4},
                    RESENEMY_SEB_WALK_RIGHT, focus ? PlayMonsterSeb(RESENEMY_SEB_WALK_RIGHT) : 0);
    } else {
        SubForm::FillRect(g, picture.X, picture.Y, picture.Width, picture.Height, COLOR_CELL);
        DrawCommon(g, x + 15, y + 29, RESCOM_SEB_FUKIDASHI, FRAME_PLATE_EMPTY);
    }
    // The cursor and the finger are drawn last so that the picture of the cell cannot cover them.
    if (!focus) return;
    DrawCellCursor(g, box);
    DrawCommon(g, x, y + 47, RESCOM_SEB_FINGER_R);
}

void DrawMasterFooter(SubForm& form, Graphics& g) {
    constexpr int Y = 157;
    const Ref<Player::Master> master = ThePlayer().GetMaster(CursorPlace(form));
    if (!master) return DrawAcross(g, "タッチで秘密の呪文の入力", Y, AppData::COLOR_FONT_BLUE);
    DrawTextIn(g, KindOf(*master).name_, 10, Y, 70, AppData::COLOR_FONT_BLUE);
    DrawTextIn(g, "性格", 83, Y, 30, AppData::COLOR_FONT_GRAY, Graphics::ANCHOR_RIGHT);
    DrawTextIn(g, Enemy::personalityStr[(*master)[Player::MASTER_PARAM_PERSONALITY]], 116, Y, 48,
               AppData::COLOR_FONT_BLACK);
    DrawTextIn(g, "賢さ", 168, Y, 26, AppData::COLOR_FONT_GRAY, Graphics::ANCHOR_RIGHT);
    form.apdat_->DrawNumImage(g, RESCOM_SEB_NUM_BLUE, (*master)[Player::MASTER_PARAM_WISE], 197, Y + 1);
}

const SubScreen MASTERS({SubForm::TYPE_MASTER_LIST}, nullptr, &SubForm::ProMasterList, &SubForm::DrawMasterList);
const SubScreen MASTER_MENU({SubForm::TYPE_MASTER_MENU}, &SubForm::InitMasterMenu, &SubForm::ProMasterMenu,
                            &SubForm::DrawCenterMenu);

}  // namespace

// A step handles one thing: a typed spell, else an answered window, else the keys. The cursor
// therefore does not move in a step that still has an answer to apply to its place.
bool SubForm::ProMasterList() {
    SetSoftlabel();
    // The exchange empties the stored answer, so one text is cast once and not again in each
    // following step.
    if (const std::optional<std::string> typed = std::exchange(Kept<Typed>().text, std::nullopt)) {
        CastSpell(*this, *typed);
    } else if (const Ref<SubForm> answered = TakeDialog()) {
        ActOnChoice(*this, *answered);
    } else {
        MoveInGrid(COLUMNS, ROWS, PAGES);
        if (!IsDecide()) return IsBack() ? Pop() : true;
        ThePlayer().GetMaster(CursorPlace(*this)) ? OpenMenu(*this) : AskSpell(*this);
    }
    return true;
}

void SubForm::DrawMasterList(Graphics& g) {
    DrawWindow(g, WINDOW_WIDTH, WINDOW_HEIGHT, WINDOW_OFFSET_Y, "師匠一覧", page_, PAGES, true);
    apdat_->DrawBox(g, 9, 23, 204, 131);
    for (int row = 0; row < ROWS; row++) {
        for (int column = 0; column < COLUMNS; column++) {
            const int x = 14 + COLUMN_PITCH * column, y = 29 + ROW_PITCH * row;
            DrawMasterBox(g, x, y, column == selectX_ && row == selectY_, PlaceOf(*this, column, row));
            // The area spans a full pitch in both directions, so neighbouring cells leave no dead
            // strip between them. Its value packs the cell as column + 100 * row: column 2, row 1
            // is 102.
            GameView::AddTouch(g, GameView::ID_DLGSEL, x - 4, y - 3, COLUMN_PITCH, ROW_PITCH,
                               Tv(GameView::VALUE_MASTER_EDIT_MAP, column + 100 * row));
        }
    }
    DrawMasterFooter(*this, g);
}

void SubForm::InitMasterMenu() {
    // Appointing makes sense only when the list was opened to select a master. The other two
    // entries are there in either mode.
    if (mode_ == MASTER_LIST_MODE_SELECT) AddMenu(MENU_IS_MASTER);
    AddMenu(MENU_PASSWORD);
    AddMenu(MENU_MASTER_GOOD_BAY);
}

bool SubForm::ProMasterMenu() {
    const std::optional<int> entry = FrameMenu();
    if (!entry) return true;
    // The result is stored before the menus are removed, since ActOnChoice reads it from the
    // closed menu. An entry outside the three gives RESULT_NONE, which matches none of its
    // choices.
    result_ = *entry >= MENU_IS_MASTER && *entry <= MENU_MASTER_GOOD_BAY ? *entry - MENU_IS_MASTER : RESULT_NONE;
    return AppData::RemoveAllMenuForms();
}

}  // namespace sorel::game

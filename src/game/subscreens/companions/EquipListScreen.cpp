// The equipment in stock, for one place of the companion targetEnemy_.
#include "game/ids/ResCom.h"
#include "game/ids/Sounds.h"
#include "game/screens/shell/GameView.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/companions/Equipping.h"

namespace sorel::game {
namespace {

using namespace companions;

// Values of processStep_. ProSelect goes on to the result once the piece is approved, and
// ProEquipList puts it on and closes the form when the result is confirmed.
enum : int { EQUIP_LIST_SELECT, EQUIP_LIST_RESULT };

constexpr int SHOWN_PIECES = 6;
constexpr int BAR_X = 111, BAR_Y = 23;

int Place(const SubForm& form) { return form.value1_; }  // in the companion's equip_; its length for a free one
Vector<Ptr<Equip>>& Stock(SubForm& form) { return form.ary1_.As<Ptr<Equip>>(); }
// Needs a stock that is not empty, with select_ inside it; the drawing code reads it on each pass.
Ptr<Equip> Selected(SubForm& form) { return Stock(form)[form.select_]; }

// A piece loses its mark as new only if it has come into view during this visit: InitEquipList
// sets newDelete_ to NO, DrawPiece to YES. What was never scrolled to stays marked.
void ClearNewIfSeen(Equip& piece) {
    if (piece.find_ == YES && piece.newDelete_ == YES) piece.new_ = NO;
}

void ProSelect(SubForm& form) {
    SubForm::Count(Ticks(form));
    form.SetSoftlabel();
    form.ScrollControl(form.ary1_.Size(), SHOWN_PIECES);
    if (form.IsDecide()) {
        // On refusal ApproveEquip has already told the player why, and the step stays as it is, so
        // another piece can be chosen.
        if (!ApproveEquip(form, *form.targetEnemy_, Selected(form), Place(form))) return;
        form.apdat_->PlaySe(RESSND_SE_01);
        // ProEquipResult and the result window count in frame_, so it has to start again at zero
        // for the window to open.
        form.frame_ = 0;
        form.processStep_ = EQUIP_LIST_RESULT;
    } else if (form.IsBack()) {
        for (Equip& piece : form.apdat_->equipList_) ClearNewIfSeen(piece);
        form.Pop();
    }
}

void DrawRefusalTag(Graphics& g, const std::string& text) {
    constexpr int CENTER = 159;
    const int width = g.StringWidth(text) + 11, left = CENTER - width / 2;
    SubForm::DrawRect(g, left, BAR_Y, width - 1, 16, Rgb(0xFEAA61));
    SubForm::FillRect2(g, left + 1, BAR_Y + 1, width - 2, 15, Rgb(0xFEF9F5), Rgb(0xFFDC6E));
    g.DrawString(text, CENTER, BAR_Y + 2, Graphics::ANCHOR_CENTER, COLOR_WARNING);
}

void DrawSlots(SubForm& form, Graphics& g) {
    Enemy& wearer = *form.targetEnemy_;
    DrawTextIn(g, "そうび", 13, 26, 47, Rgb(0x615C37), Graphics::ANCHOR_CENTER);
    SubForm::DrawEquipSlot(g, wearer, BAR_X, BAR_Y, Place(form));
    // The bar above leaves out the piece at Place, and the chosen one blinks in behind the rest,
    // so the player sees the slots as they would be after the change.
    if (IsBlinkOn(Ticks(form))) DrawSlotPreview(g, wearer, Selected(form), BAR_X, BAR_Y, Place(form));
    static const std::string TOO_MANY_WEAPONS = "武器ｵｰﾊﾞｰ";
    const int verdict = wearer.CheckEquip(Selected(form), Place(form));
    if (verdict == Enemy::EQUIP_ERR_SLOT_OVER) DrawRefusalTag(g, "不足");
    if (verdict == Enemy::EQUIP_ERR_WEPON_OVER) DrawRefusalTag(g, TOO_MANY_WEAPONS);
}

void DrawPiece(SubForm& form, Graphics& g, int row) {
    AppData& apdat = *form.apdat_;
    const int y = 56 + 16 * (row - form.scrollValue_);
    const bool choosing = form.processStep_ == EQUIP_LIST_SELECT;
    SubForm::FillCommandArea(g, row == form.select_, 17, y - 8, 189, 15, choosing, {});
    // Without touch areas the selection cannot be moved by a tap on a row while the result window
    // lies on top.
    if (choosing) {
        GameView::AddTouch(g, GameView::ID_SLIST, 17, y - 8, 189, 15, SubForm::Tv(GameView::VALUE_SELECT, row),
                           TouchOption::Create(TouchOption::FLAG_MARKER));
    }
    Equip& piece = *Stock(form)[row];
    piece.newDelete_ = YES;
    piece.DrawIcon(g, 21, y - 9);
    DrawTextIn(g, piece.name_, 41, y - 6, 84, AppData::COLOR_FONT_BLACK);
    apdat.DrawNumStar(g, piece.GetSlotNum(), 136, y);
    apdat.DrawNumImage(g, RESCOM_SEB_NUM_BLUE, piece.GetNum(), 196, y - 5, 0, Graphics::ANCHOR_RIGHT);
    if (piece.new_ == YES) DrawCommon(g, 156, y - 4, RESCOM_SEB_NEW);
}

const SubScreen EQUIPMENT({SubForm::TYPE_EQUIP_LIST}, &SubForm::InitEquipList, &SubForm::ProEquipList,
                          &SubForm::DrawEquipList);

}  // namespace

void SubForm::InitEquipList() {
    auto& stock = ary1_.New<Ptr<Equip>>();
    select_ = 0;
    for (Equip& piece : apdat_->equipList_) {
        piece.newDelete_ = NO;
        if (piece.GetNum() < 1) continue;
        // The size before Add is the index that this piece is about to get, so the list opens on
        // the piece worn at this place. For a free place nothing matches and the first row stays
        // selected.
        if (targetEnemy_->GetEquip(Place(*this)) == &piece) select_ = stock.Size();
        stock.Add(&piece);
    }
}

bool SubForm::ProEquipList() {
    if (processStep_ == EQUIP_LIST_SELECT) {
        ProSelect(*this);
    } else if (ProEquipResult(*this)) {
        // The piece goes on only after the result window, because DrawTaughtSkill compares the
        // piece's skill with what the wearer knows before the change.
        targetEnemy_->ChangeEquip(Selected(*this), Place(*this));
        ClearNewIfSeen(*Selected(*this));
        Pop();
    }
    return true;
}

void SubForm::DrawEquipList(Graphics& g) {
    apdat_->DrawWindow(g, WINDOW_WIDTH, WINDOW_HEIGHT, WINDOW_OFFSET_Y, "そうび一覧", true);
    DrawSlots(*this, g);
    DrawListBox(g);
    // A drag of the bar would change the piece that the result window has shown.
    if (processStep_ == EQUIP_LIST_SELECT) DrawScroll(g, 216, 41, 109, ary1_.Size(), SHOWN_PIECES);
    FillRect(g, 151, 44, 1, 103, COLOR_CELL);
    for (int row = scrollValue_; row < std::min(scrollValue_ + SHOWN_PIECES, ary1_.Size()); row++)
        DrawPiece(*this, g, row);
    DrawHint(g, *Selected(*this)->GetExplain());
    if (processStep_ == EQUIP_LIST_RESULT) DrawEquipResult(g, *Selected(*this), *targetEnemy_, frame_);
}

}  // namespace sorel::game

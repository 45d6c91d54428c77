/*
 * Draws framed windows and the arrows that swing beside them or in them. The first DrawWindow only
 * paints its arrows and returns the measures by which a form lays out its contents; the second one
 * and the AddTouch methods hand their arrows to the game view together with the key each stands
 * for. All of them move with draw_, so they stand still in a form that doesn't call the base Draw.
 */
#include "app/canvas/Canvas.h"
#include "game/ids/ResCom.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/shell/MyFormBase.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"
#include "storage/ResourceManager.h"
#include "text/language/FilledText.h"

namespace sorel::game {
namespace {

// Arrows move outwards by 0 to 3, once a second.
int Swing(int draws) { return draws % 20 / 5; }

// Pages count from 0 inside and from 1 on the screen: page 0 of 3 reads "1/3".
Ref<const std::string> WithPage(const std::string& title, int page, int pageMax) {
    return Filled("<0> <1>/<2>", title, page + 1, pageMax);
}

void AddArrow(Graphics& g, int id, int x, int y, int frame, int key) {
    GameView::AddTouch(g, id, x, y, AppData::GetInstance().resCom_->seb[RESCOM_SEB_SCROLL_ARROW], frame, key);
}

void AddLeftAndRight(Graphics& g, int id, int x, int y, int w, int swing) {
    AddArrow(g, id, x - swing, y + 10, FRAME_ARROW_LEFT, Canvas::KEYID_LEFT);
    AddArrow(g, id, x + w + swing - 2, y + 10, FRAME_ARROW_RIGHT, Canvas::KEYID_RIGHT);
}

void AddUpAndDown(Graphics& g, int id, int x, int y, int h, int swing) {
    AddArrow(g, id, x + 2, y - swing, FRAME_ARROW_UP, Canvas::KEYID_UP);
    AddArrow(g, id, x + 2, y + h + swing, FRAME_ARROW_DOWN, Canvas::KEYID_DOWN);
}

}  // namespace

MyFormBase::WindowRect MyFormBase::DrawWindow(Graphics& g, int width, int height, const std::string& title,
                                              int sideSpace, int topSpace, int bottomSpace, int flag, int page,
                                              int pageMax) {
    if (pageMax >= 2) flag |= WNDFLAG_LEFT_ARW | WNDFLAG_RIGHT_ARW;
    // Here a single page is numbered too, unlike in the other DrawWindow. The Ref from WithPage
    // lives until the call has ended, so its text can be passed by reference.
    apdat_->DrawWindow(g, width + 2, height, 0, pageMax >= 1 ? *WithPage(title, page, pageMax) : title, true);
    if (IsTopForm()) {
        ResourceManager& common = *apdat_->resCom_;
        // With width 200 and a swing of 3 the reach is 103, which puts the arrows at 32 and 203.
        const int reach = width / 2 + Swing(draw_);
        const int y = (SubForm::SCREEN_HEIGHT - height) / 2 + 12;
        if (Check(flag, WNDFLAG_LEFT_ARW)) common.DrawSeb(g, 135 - reach, y, RESCOM_SEB_SCROLL_ARROW, FRAME_ARROW_LEFT);
        if (Check(flag, WNDFLAG_RIGHT_ARW))
            common.DrawSeb(g, 100 + reach, y, RESCOM_SEB_SCROLL_ARROW, FRAME_ARROW_RIGHT);
    }

    WindowRect r;
    r[WNDRET_TOP] = 18;
    r[WNDRET_LEFT] = 0;
    r[WNDRET_RIGHT] = width;
    // Right and bottom are the last pixels inside, hence the 1 added to widths and heights. A
    // height of 100 gives top 18, bottom 102 and a body height of 85.
    r[WNDRET_BOTTOM] = r[WNDRET_TOP] + height - TITLE_HEIGHT;
    r[WNDRET_WIDTH] = width + 1;
    r[WNDRET_HEIGHT] = r[WNDRET_BOTTOM] - r[WNDRET_TOP] + 1;
    r[WNDRET_BOX_LEFT] = sideSpace;
    r[WNDRET_BOX_RIGHT] = width - sideSpace;
    r[WNDRET_BOX_TOP] = r[WNDRET_TOP] + topSpace;
    r[WNDRET_BOX_BOTTOM] = r[WNDRET_BOTTOM] - bottomSpace;
    r[WNDRET_BOX_WIDTH] = r[WNDRET_BOX_RIGHT] - r[WNDRET_BOX_LEFT] + 1;
    r[WNDRET_BOX_HEIGHT] = r[WNDRET_BOX_BOTTOM] - r[WNDRET_BOX_TOP] + 1;
    // The measures of the box are filled in even when no box is drawn.
    if (Check(flag, WNDFLAG_BOX)) {
        apdat_->DrawBoxOrignal(g, r[WNDRET_BOX_LEFT], r[WNDRET_BOX_TOP], r[WNDRET_BOX_RIGHT], r[WNDRET_BOX_BOTTOM]);
    }
    return r;
}

void MyFormBase::DrawWindow(Graphics& g, int width, int height, int top, const std::string& title, int page,
                            int pageMax, bool origin) {
    apdat_->DrawWindow(g, width, height, top, pageMax > 1 ? *WithPage(title, page, pageMax) : title, origin);
    // A window under another one gets no arrows, so they can't be touched through what lies above.
    if (!IsTopForm() || pageMax < 2) return;
    // The inset changes between 10 and 11 every 20 draws: draw 25 gives 11, draw 45 gives 10
    // again.
    const int inset = 10 + draw_ / 20 % 2;
    AddArrow(g, GameView::ID_DLGPAGE, inset, 10, FRAME_PAGE_ARROW_LEFT, Canvas::KEYID_LEFT);
    AddArrow(g, GameView::ID_DLGPAGE, width - inset, 13, FRAME_ARROW_RIGHT, Canvas::KEYID_RIGHT);
}

void MyFormBase::AddTouchLR(Graphics& g, int x, int y, int w) {
    AddLeftAndRight(g, GameView::ID_ARROW, x, y, w, Swing(draw_));
}

// Differs from AddTouchLR in the id alone, so both pairs look and move the same.
void MyFormBase::AddTouchLRPress(Graphics& g, int x, int y, int w) {
    AddLeftAndRight(g, GameView::ID_ARROW_PRESS, x, y, w, Swing(draw_));
}

void MyFormBase::AddTouchUD(Graphics& g, int x, int y, int h) {
    AddUpAndDown(g, GameView::ID_ARROW_UD, x, y, h, Swing(draw_));
}

void MyFormBase::AddTouchUDPress(Graphics& g, int x, int y, int h) {
    AddUpAndDown(g, GameView::ID_ARROW_UD_PRESS, x, y, h, Swing(draw_));
}

}  // namespace sorel::game

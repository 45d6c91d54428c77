// The party's panel above the stage, and the panel of telops and menus below it.
#include "game/battle/BattleForm.h"
#include "game/battle/BattlePaint.h"
#include "game/battle/menus/BattleCommand.h"
#include "game/ids/ResCom.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/state/data/Enemy.h"

namespace sorel::game {
namespace {

using battle_paint::Gradient;

// Draws the panels above and below the stage. The upper one has a cell for each place in the
// party, with name, HP, MP and aura; the lower one shows the live menu, or the telops when there
// is none. DrawUpinfo moves the origin so that its helpers can count from the panel's own corner,
// and they find a cell by CELL_PITCH. AddMemberTouch lays its areas over the same cells without
// that origin, so the two have to change together.
constexpr int PANEL_WIDTH = GameView::DESIGN_SIZE;
// Cell 2 starts at x 158. The frames are drawn from x + 2, which leaves room for the bright line
// between two cells.
constexpr int CELLS = Player::FORCE_LINE_MAX, CELL_PITCH = 79;
constexpr int LINE_BRIGHT = Rgb(0x42C2E2), LINE_MIDDLE = Rgb(0x459CAE), LINE_DARK = Rgb(0x156870);
constexpr int FALLEN_BRIGHT = Rgb(0xCD4F17), FALLEN_MIDDLE = Rgb(0x9B4623), FALLEN_DARK = Rgb(0x671600);
constexpr int GAUGE_FULL = Rgb(0x1AFFAE), GAUGE_LOW = Rgb(0xFB4E16);

constexpr Gradient TOP_GROUND{{255, 1, 2, 5}, {255, 20, 43, 73}, 52};
// Shares its colours with the upper panel, so a change there shows in both.
constexpr Gradient BOTTOM_GROUND{TOP_GROUND.top, TOP_GROUND.bottom, 52, 50};
constexpr Gradient CHOSEN_GROUND{{255, 0, 10, 140}, {255, 30, 30, 255}, 48};
constexpr Gradient FALLEN_GROUND{{255, 3, 3, 2}, {255, 53, 22, 0}, 46};

// At the low quality it is one fill.
void FillGround(Graphics& g, const Gradient& ground, int x, int y, int w, int h) {
    if (AppData::GetInstance().IsTimeEffectEnable()) return ground.Fill(g, x, y, w, h);
    // The flat fill takes the colour at the gradient's far end.
    g.FillRect(x, y, w, h, ground.ColorAt(ground.length));
}

// A tall view has room for the voyage or the exploration that the battle interrupts.
void DrawTripStrip(const BattleForm& form, Graphics& g) {
    const int viewH = form.view_->GetGameHeight();
    // The strip needs more height than the sky and the square stage take up together.
    if (form.IsOverlap() || viewH <= form.GetSkySpace() + GameView::DESIGN_SIZE) return;
    Player& player = *form.apdat_->player_;
    // A voyage is told by its bottom panel being at full height; otherwise the exploration is
    // drawn.
    if (player.sailingBottomHeight_ == Player::BOTTOM_HEIGHT) {
        form.apdat_->frmGame_->DrawSailing(g, 0, -BattleForm::SAILING_STRIP_HEIGHT, true);
    } else {
        player.DrawSearch(g, 0, 0, PANEL_WIDTH, viewH, true);
    }
}

void DrawCellFrames(Graphics& g) {
    FillGround(g, TOP_GROUND, 0, 0, PANEL_WIDTH, BattleForm::TOP_HEIGHT);
    g.DrawRect(0, 0, 239, 51, LINE_BRIGHT);
    g.DrawRect(1, 1, 237, 49, LINE_MIDDLE);
    for (int cell = 0; cell < CELLS; cell++) {
        const int x = CELL_PITCH * cell;
        g.DrawRect(x + 2, 1, 77, 49, LINE_MIDDLE);
        g.DrawRect(x + 3, 2, 75, 47, LINE_DARK);
        // The first cell needs no dividing line, as the panel's own frame is on its left.
        if (cell > 0) g.FillRect(x + 1, 1, 1, 50, LINE_BRIGHT);
    }
}

void DrawChosenCells(const BattleForm& form, Graphics& g) {
    if (form.command_.IsEmpty()) return;
    // The menu on top of the stack says who is in focus. Entries for the enemy side are passed
    // over, since this panel has no cells for them.
    for (const auto& [side, index] : form.command_[0]->focusPoint_) {
        // 76 by 48 is the inside of the LINE_MIDDLE frame, so the dark frame is painted over.
        if (side == Fighter::TYPE_PLAYER) FillGround(g, CHOSEN_GROUND, CELL_PITCH * index + 3, 2, 76, 48);
    }
}

void DrawFallenCell(Graphics& g, int cell) {
    const int x = CELL_PITCH * cell;
    g.DrawRect(x + 2, 0, 77, 51, FALLEN_BRIGHT);
    g.DrawRect(x + 2, 1, 77, 49, FALLEN_MIDDLE);
    g.DrawRect(x + 3, 2, 75, 47, FALLEN_DARK);
    FillGround(g, FALLEN_GROUND, x + 4, 3, 74, 46);
    // The middle cell has a neighbour on both sides, and this frame, from x 80 to 159, covers both
    // dividing lines. An outer cell recolours the panel's own edge instead.
    if (cell == 1) return g.DrawRect(80, 0, 79, 51, FALLEN_BRIGHT);
    const int edge = cell == 0 ? 0 : PANEL_WIDTH - 2;
    g.FillRect(edge, 0, 2, BattleForm::TOP_HEIGHT, FALLEN_BRIGHT);
    g.FillRect(edge + 1, 1, 1, 50, FALLEN_MIDDLE);
}

void DrawValue(const BattleForm& form, Graphics& g, const Fighter& member, int param, int x, int y) {
    constexpr int BAR_WIDTH = 57;
    // MP never turns to the warning colours, however little is left.
    const bool low = param == Fighter::PARAM_HP && member.IsWeak();
    // Counted in hundredths, so that the bar and a small value rise smoothly during the intro. HP
    // 45 of 60 gives 4500 of 6000, which is 75 percent and a bar of 75 * 57 / 100 = 42.
    const int hundredths = form.CountUp(member.GetNowParam(param) * 100);
    const int percent = AppData::GetRatio(hundredths, member.GetMaxParam(param) * 100);
    form.apdat_->DrawNumImage(g, low ? RESCOM_SEB_NUM_LOW_HP : RESCOM_SEB_NUM_BLUE, hundredths / 100, x + 24, y);
    g.FillRect(x + 17, y + 11, BAR_WIDTH, 2, Rgb(0x4D4D4D));
    g.FillRect(x + 17, y + 11, percent * BAR_WIDTH / 100, 2, low ? GAUGE_LOW : GAUGE_FULL);
}

// It fills from below; while the aura burns it blinks and shows the turns left.
void DrawAuraGauge(const BattleForm& form, Graphics& g, const Fighter& member, int x) {
    constexpr int HEIGHT = 47, BOTTOM = 50;
    g.FillRect(x, BOTTOM - HEIGHT, 3, HEIGHT, Graphics::BLACK);
    // The bar shows for 8 frames and is gone for 8, while its black ground stays.
    if (member.IsAuraTime() && form.loopFrame_ / 8 % 2 != 0) return;
    // While the aura burns, the level is the share of AURA_TIME that is left; before that it is
    // auraValue_ itself, taken as a percentage. A level of 50 makes 50 * 47 / 100 = 23 high.
    const int level = member.IsAuraTime() ? member.auraTime_ * 100 / Fighter::AURA_TIME : member.auraValue_;
    const int height = level * HEIGHT / 100;
    const bool hot = member.IsAuraTime() || member.IsAuraMax();
    g.FillRect(x, BOTTOM - height, 3, height, hot ? Rgb(0xF70C00) : Rgb(0x3165AD));
    // The highlight is two lower than the bar, so a bar under 3 has no room for it.
    if (height >= 3) g.FillRect(x, BOTTOM + 1 - height, 2, height - 2, hot ? Rgb(0xFF3F34) : Rgb(0x4085E6));
}

void DrawMember(const BattleForm& form, Graphics& g, const Fighter& member, int cell) {
    const int x = CELL_PITCH * cell;
    const Enemy& monster = *member.model_;
    // Drawn before the name, which has to stand on this ground. A fallen member gets no more than
    // the name.
    if (member.dead_) DrawFallenCell(g, cell);
    TextLayout::Draw(g, monster.name_, x + 16, 5, 58, 12, member.dead_ ? Rgb(0x834216) : Rgb(0xDDE3EA), 6,
                     Graphics::ANCHOR_MIDDLE, false);
    if (member.dead_) return;

    monster.DrawAttribute(g, x + 5, 6);
    // The heart covers the attribute's icon for 20 frames and lets it be seen for the next 20.
    if (monster.friend_ == YES && form.loopFrame_ / 20 % 2 == 0) {
        form.apdat_->resCom_->DrawSeb(g, x + 5, 6, RESCOM_SEB_FRIEND_HEART, FRAME_HEART_OVER);
    }
    g.PushFont(10);
    g.SetColor(Rgb(0x6BA6B2));
    g.DrawString("HP", x + 5, 20);
    g.DrawString("MP", x + 5, 36);
    g.PopFont();
    DrawValue(form, g, member, Fighter::PARAM_HP, x, 19);
    DrawValue(form, g, member, Fighter::PARAM_MP, x, 34);
    DrawAuraGauge(form, g, member, x + 76);
}

// As wide as the view.
void DrawBottomGround(Graphics& g, int y, int width) {
    constexpr int DARK = Rgb(0x0B3E63), LIGHT = Rgb(0x7EC1F1);
    // Takes back the origin's shift, so that the panel begins at the view's left edge and not at
    // the stage's.
    const int left = -g.GetOriginX();
    FillGround(g, BOTTOM_GROUND, left, y + 3, width, 70);
    // One wider on each side, so the upright lines fall outside the view and the panel seems to
    // run on.
    g.DrawRect(left - 1, y, width + 1, 75, DARK);
    g.DrawRect(left, y + 2, width - 1, 71, DARK);
    g.DrawRect(left - 1, y + 1, width + 1, 73, LIGHT);
}

// True when a menu has drawn itself.
bool DrawCommand(BattleForm& form, Graphics& g, int ofx, int ofy) {
    const Ref<BattleCommand> menu = form.GetLiveCommand();
    if (!menu) return false;
    menu->Draw(g, ofx, ofy);
    // ExecuteCommand sets PROC_DRAW after an update, and this hands the menu back. A mode that
    // Draw itself has changed, such as PROC_FINISH, is left alone.
    if (menu->procMode_ == BattleCommand::PROC_DRAW) menu->procMode_ = BattleCommand::PROC_UPDATA;
    return true;
}

}  // namespace

void BattleForm::DrawUpinfo(Graphics& g) {
    // From here on y 0 is the panel's top, which lies above the stage by the height of the sky.
    g.PushOrigin(g.GetOriginX(), g.GetOriginY() - GetSkySpace(), false);
    const Guard restore([&] { g.PopOrigin(); });
    DrawTripStrip(*this, g);
    DrawCellFrames(g);
    DrawChosenCells(*this, g);
    for (int cell = 0; cell < CELLS; cell++) {
        if (cell < Party().Size()) {
            DrawMember(*this, g, *Party()[cell], cell);
        } else {
            // An empty place is darkened over the frames already drawn. The veil goes by equal
            // shares of the panel's width, not by CELL_PITCH.
            battle_paint::Veil(g, Graphics::BLACK, 180, PANEL_WIDTH / CELLS * cell, 0, PANEL_WIDTH / CELLS, TOP_HEIGHT);
        }
    }
}

void BattleForm::AddMemberTouch(Graphics& g, int member, int value) const {
    // Lies over the cell's frame, 77 wide from x + 2. The y is negative because the caller's
    // origin is the stage's corner.
    GameView::AddTouch(g, GameView::ID_DLGSEL, CELL_PITCH * member + 2, -GetSkySpace(), CELL_PITCH - 2, TOP_HEIGHT,
                       value, TouchOption::Create()->Margin(0, 0, 0, 0));  // the next one's may not be chosen
}

void BattleForm::DrawBottomInfo(Graphics& g) {
    const int y = GetLowerEdge() - BOTTOM_HEIGHT;
    DrawBottomGround(g, y, GetFillWidth());
    // A menu takes the place of the telops, as both use the same panel.
    if (!DrawCommand(*this, g, 0, y)) DrawTelop(g);
}

}  // namespace sorel::game

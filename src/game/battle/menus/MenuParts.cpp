/*
 * Reads the keys and draws the parts that several battle menus use. The key helpers turn presses
 * into a move of -1, 0 or 1, which menus add to a cursor or hand to NextLiving to step over the
 * fallen. The drawing helpers keep no state: position and contents come from the caller. Those
 * that can be tapped register their touch areas while drawing, with a value that names the row or
 * fighter.
 */
#include "game/battle/menus/MenuParts.h"

#include "game/ids/ResCom.h"
#include "game/screens/shell/GameView.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game::battle_menu {
namespace {

// When both keys are held, going back wins and the other key is not asked.
int Repeat(int backKey, int onKey) {
    if (AppData::canvas_->CheckKeyRepeat(backKey)) return -1;
    return AppData::canvas_->CheckKeyRepeat(onKey) ? 1 : 0;
}

}  // namespace

bool IsDecide() { return AppData::canvas_->CheckKeyPulse(Canvas::KEY_SELECT); }
int RepeatX() { return Repeat(Canvas::KEY_LEFT, Canvas::KEY_RIGHT); }
int RepeatY() { return Repeat(Canvas::KEY_UP, Canvas::KEY_DOWN); }

// Sideways comes first; up and down are read only when there is no sideways move, so one call
// never gives two steps.
int RepeatAny() {
    const int move = RepeatX();
    return move != 0 ? move : RepeatY();
}

int NextLiving(const Force& side, int index, int move) {
    return SubForm::FindNext(index, move, side.Size(), [&](int next) { return !side[next]->IsDead(); });
}

// With fallen set it looks for the first who is down, otherwise for the first who stands. A 0 can
// also mean that nobody fits, so the caller cannot take it as proof.
int FirstToHelp(const Force& party, bool fallen) {
    for (int i = 0; i < party.Size(); i++) {
        if (party[i]->IsDead() == fallen) return i;
    }
    return 0;
}

void DrawCommandRow(Graphics& g, BattleForm& form, const CommandRow& row, int ofx, int ofy) {
    // Shares the panel's height evenly and puts a row's top 7 above the middle of its share. In a
    // height of 76, two rows would have 38 each and start at 12 and 50. count must not be 0.
    const int pitch = BattleForm::BOTTOM_HEIGHT / row.count;
    const int y = ofy + pitch / 2 - 7 + pitch * row.index;
    // The dividing line belongs to the whole panel, so it is drawn with the first row alone.
    if (row.index == 0) SubForm::FillRect(g, ofx + 73, ofy + 3, 2, 70, COLOR_LINE);
    form.resBattle_->DrawSeb(g, ofx + 4, y, RESBATTLE_MENU_ICON, row.icon);
    if (row.chosen) SubForm::FillRect(g, ofx + 20, y, row.barWidth, ROW_HEIGHT, AppData::COLOR_SELECT_BG);
    g.SetColor(row.chosen ? AppData::DEF_COLOR_BLACK : AppData::DEF_COLOR_WHITE);
    g.DrawText(row.name, ofx + 21, y + 2, row.barWidth - 1, Graphics::ANCHOR_DEFAULT);
    if (row.chosen && row.finger) DrawCommon(g, ofx + 77, y + 8, RESCOM_SEB_FINGER_L);
    // The touch area is the same whether or not the row is chosen, and its value holds the row's
    // index.
    GameView::AddTouch(g, row.touchId, ofx + 4, y, row.barWidth + 16, ROW_HEIGHT, SubForm::Tv(row.touchKind, row.index),
                       TouchOption::Create()->Margin(0, 16, 12, 12));
}

void DrawNotice(Graphics& g, BattleForm& form) {
    form.DrawTelop(g);
    SubForm::AddDecideTouch();
}

void DrawRule(Graphics& g, int x, int y, int width) {
    SubForm::FillRect(g, x, y, width, 1, COLOR_LINE);
    SubForm::FillRect(g, x, y + 1, width, 1, Rgb(0x476C87));
}

// The attribute is known once a monster of that kind has been tamed.
void DrawLvInfo(Graphics& g, int x, int y, int w, const Fighter& f) {
    AppData& apdat = AppData::GetInstance();
    const Enemy& monster = *f.model_;
    const bool known = monster.GetKind().isCapture_ == YES;
    // All places are measured from the middle in sixths of the width. A known attribute moves the
    // middle to the right to make room: a width of 180 gives x + 99 instead of x + 90.
    const int middle = x + w / 2 + (known ? w / 20 : 0), sixth = w / 6;
    const int levelX = middle - sixth - 16;
    if (known) {  // the attributes' own colours are made for paper
        constexpr int ICON_WIDTH = 11, NAME_WIDTH = 24, GAP = 4;
        const Enemy& kind = monster.GetKind();
        // Takes the place further left, so that the icon and name end at least GAP before "LV".
        // With a width of 180 these are x + 13 and x + 14, so x + 13 is used.
        const int left = std::min(middle - 3 * sixth + 4, levelX - GAP - NAME_WIDTH - ICON_WIDTH);
        kind.DrawAttribute(g, left, y + 5);
        g.SetColor(Graphics::WHITE);
        g.DrawText(Enemy::attributeStrList_[kind.attribute_], left + ICON_WIDTH, y + 5, NAME_WIDTH,
                   Graphics::ANCHOR_DEFAULT);
    }
    g.SetColor(AppData::COLOR_FONT_BLUE);
    g.DrawString("LV", levelX, y + 5);
    g.DrawText("ﾗﾝｸ", middle + sixth - (Language::English() ? 32 : 26), y + 5, 28, Graphics::ANCHOR_DEFAULT);
    apdat.DrawNumImage(g, RESCOM_SEB_NUM_YELLOW_2, monster.Lv_, middle - sixth + 2, y + 6);
    for (int i = 0; i < Enemy::RACIAL_MAX_LV; i++) {
        // racialLv_ counts from 0, so its lowest value already lights one star.
        DrawCommon(g, middle + sixth + 2 + 10 * i, y + 10, RESCOM_SEB_STAR,
                   i <= monster.racialLv_ ? FRAME_STAR_LIT : FRAME_STAR_UNLIT);
    }
}

void DrawAilments(Graphics& g, const Fighter& fighter, bool isShort, int x, int y, int width) {
    const Ref<const std::string> ailments = fighter.GetActErrAllName(isShort);
    // Null stands for no text to show, and nothing is drawn.
    if (!ailments) return;
    TextLayout::Draw(g, *ailments, x, y, width, 12, AppData::DEF_COLOR_WHITE, 0, Graphics::ANCHOR_DEFAULT, false);
}

void AddFighterTouch(Graphics& g, const Fighter& fighter, const Rect& row, int value) {
    GameView::AddTouch(g, GameView::ID_DLGSEL, row.X, row.Y, row.Width, row.Height, value);
    // The body's area reaches up from the fighter's position and is centred on it: 40 wide for an
    // enemy, 56 for the party. It is at least 60 high, so a fighter of height 45 can still be hit
    // easily. Both areas send the same value.
    const int half = fighter.IsEnemy() ? 20 : 28, height = std::max(60, fighter.GetHeight());
    GameView::AddTouch(g, GameView::ID_DLGSEL, ToInt(fighter.x_) - half, ToInt(fighter.y_) - height, 2 * half, height,
                       value);
}

}  // namespace sorel::game::battle_menu

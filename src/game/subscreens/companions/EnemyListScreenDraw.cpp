/*
 * Draws the companion list from the state that the list's logic leaves in the form, and registers
 * the touch areas that feed choices back to it. DrawEnemyList works from back to front: window,
 * header, rows, worn equipment, footer, then the effect or result of the current step. Column
 * picks both the heading and what stands beside each name, so DrawHeader and DrawColumn have to
 * agree on it. Rows share RowTop for their position.
 */
#include "base/math/Graph.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResEffect.h"
#include "game/ids/ResWindow.h"
#include "game/screens/shell/GameView.h"
#include "game/state/data/Consumables.h"
#include "game/state/lib/ScopedClip.h"
#include "game/subscreens/companions/EnemyListScreen.h"
#include "game/subscreens/companions/Equipping.h"

namespace sorel::game {
namespace {

using namespace companions;
using namespace companions::list;

// The pitch leaves one pixel between rows that are 20 high. Five rows start at 44, 65, 86, 107 and
// 128.
constexpr int LINE_PITCH = 21;
constexpr std::array COLUMN_CENTERS = {120, 156, 191};

int RowTop(int row) { return 44 + LINE_PITCH * row; }

void DrawSlotBar(SubForm& form, Graphics& g, Enemy& companion, int x, int y, bool focused) {
    SubForm::DrawEquipSlot(g, companion, x, y);
    // In equip mode the focused bar alternates between its present state and a preview with the
    // new piece, 8 ticks each.
    if (focused && form.mode_ == SubForm::ENEMY_LIST_MODE_EQUIP && IsBlinkOn(Ticks(form))) {
        DrawSlotPreview(g, companion, form.equipItem_, x, y);
    }
}

void DrawHeadings(Graphics& g, const std::array<std::string, 3>& headings) {
    for (int i = 0; i < std::ssize(headings); i++) {
        // Each heading is centred in a box 32 wide that begins 15 to the left of its column
        // centre, so it sits above the numbers drawn around the same centre.
        DrawTextIn(g, headings[i], COLUMN_CENTERS[i] - 15, 26, 32, AppData::COLOR_FONT_BLUE, Graphics::ANCHOR_CENTER);
    }
}

void DrawHeader(SubForm& form, Graphics& g) {
    const auto brief = [](int name) { return Enemy::GetParamName(name, true); };
    DrawTextIn(g, "仲間の名前", 25, 26, 74, COLOR_FONT_BROWN);
    switch (Column(form)) {
        case ENEMY_LIST_PAGE_HP_MP:
            return DrawHeadings(g, {"LV", "HP", "MP"});
        case ENEMY_LIST_PAGE_PARAM:
            return DrawHeadings(g, {brief(Enemy::NAME_ATK), brief(Enemy::NAME_DEF), brief(Enemy::NAME_SPD)});
        case ENEMY_LIST_PAGE_SLOT:
            return DrawTextIn(g, "装備スロット", 121, 26, 90, AppData::COLOR_FONT_BLUE);
        case ENEMY_LIST_PAGE_EQUIP:
            // The worn panel covers the column of all rows, so the slot bar of the focused
            // companion moves up into the header. An empty row leaves the header blank here.
            if (const Ref<Enemy> focused = Focused(form)) DrawSlotBar(form, g, *focused, 107, 24, true);
            return;
        default:
            g.PushFont(10);
            DrawTextIn(g, "属性", 116, 27, 40, AppData::COLOR_FONT_BLUE);
            DrawTextIn(g, "性格", 158, 27, 40, AppData::COLOR_FONT_BLUE, Graphics::ANCHOR_CENTER);
            g.PopFont();
    }
}

void DrawVitals(Graphics& g, const Enemy& companion, int top) {
    const int maxHP = companion.GetParam(Enemy::PARAM_HP_MAX), maxMP = companion.GetParam(Enemy::PARAM_MP_MAX);
    DrawLevel(g, companion, COLUMN_CENTERS[0], top + 5);
    // A dead companion shows a plate in place of the HP number, while the bar below is drawn
    // either way.
    if (companion.IsDead()) {
        DrawCommon(g, 143, top + 4, RESCOM_SEB_FUKIDASHI, FRAME_PLATE_HURT);
    } else {
        DrawVital(g, companion.battleHP_, maxHP, 172, top + 5);
    }
    DrawVitalBar(g, companion.battleHP_, maxHP, 143, top + 16, 28);
    DrawVital(g, companion.battleMP_, maxMP, 203, top + 5);
    DrawVitalBar(g, companion.battleMP_, maxMP, 178, top + 16, 28);
}

void DrawStrengths(SubForm& form, Graphics& g, const Enemy& companion, int top) {
    constexpr std::array PARAMS = {Enemy::PARAM_ATK_MAX, Enemy::PARAM_DEF_MAX, Enemy::PARAM_SPD_MAX};
    for (int i = 0; i < std::ssize(PARAMS); i++) {
        form.apdat_->DrawNumImage(g, RESCOM_SEB_NUM_YELLOW_2, companion.GetParam(PARAMS[i]), COLUMN_CENTERS[i], top + 5,
                                  0, Graphics::ANCHOR_CENTER);
    }
}

void DrawColumn(SubForm& form, Graphics& g, Enemy& companion, int row) {
    const int top = RowTop(row);
    // ENEMY_LIST_PAGE_EQUIP has no case on purpose of layout: DrawWornPanel fills that area after
    // all the rows.
    switch (Column(form)) {
        case ENEMY_LIST_PAGE_HP_MP:
            return DrawVitals(g, companion, top);
        case ENEMY_LIST_PAGE_PARAM:
            return DrawStrengths(form, g, companion, top);
        case ENEMY_LIST_PAGE_SLOT:
            return DrawSlotBar(form, g, companion, 104, top + 2, row == form.select_);
        case ENEMY_LIST_PAGE_OTHER:
            companion.DrawFeature(g, 108, top + 4, AppData::COLOR_FONT_BLUE, 32);
            DrawTextIn(g, companion.GetPersonalityStr(), 153, top + 4, 50, AppData::COLOR_FONT_BLACK,
                       Graphics::ANCHOR_CENTER);
    }
}

void DrawRow(SubForm& form, Graphics& g, int row) {
    const int top = RowTop(row);
    const bool focused = row == form.select_, choosing = form.processStep_ == ENEMY_LIST_MAIN_SELECT;
    if (focused) SubForm::FillRect(g, 12, top, 198, 20, AppData::COLOR_COMMAND_BG);
    // Touch areas exist only during selection, so a row can't be picked while an item is used or
    // an equip result is shown. Empty rows get one too, without the marker flag.
    if (choosing) {
        // Where somebody is chosen for something, the first click only marks.
        const bool marks = form.mode_ != SubForm::ENEMY_LIST_MODE_STATE && InRow(form, row);
        const int flag = marks ? TouchOption::FLAG_MARKER : 0;
        GameView::AddTouch(g, GameView::ID_DLGSEL, 12, top, 198, 20, SubForm::Tv(GameView::VALUE_SELECT, row),
                           TouchOption::Create(flag));
    }
    if (const Ref<Enemy> companion = InRow(form, row)) {
        // Only the focused portrait walks. That also keeps the shared walking animation to one
        // step per drawn list.
        DrawRowPortrait(g, *companion, 13, top + 1, focused);
        DrawTextIn(g, companion->name_, 35, top + 4, 62, AppData::COLOR_FONT_BLACK);
        DrawColumn(form, g, *companion, row);
    }
    if (focused && choosing) DrawCommon(g, 9, top + 11, RESCOM_SEB_FINGER_R);
}

// What the focused companion wears lies over the column of all rows.
void DrawWornPanel(SubForm& form, Graphics& g, const Enemy& companion) {
    SubForm::FillRect2(g, 103, 44, 107, 104, AppData::COLOR_COMMAND_BG, Rgb(0xFCFFD5));
    int y = 46;
    // The loop leaves y on the first free line, which the line about adding a piece uses next.
    // With two pieces worn, that is 46 + 2 * 21 = 88.
    for (int i = 0; i < companion.equip_.Size(); i++, y += LINE_PITCH) {
        const Equip& piece = *companion.GetEquip(i);
        piece.DrawIcon(g, 105, y);
        DrawTextIn(g, piece.name_, 123, y + 2, 68, AppData::COLOR_FONT_BLACK);
        form.apdat_->DrawNumStar(g, piece.GetSlotNum(), 198, y + 8);
    }
    if (companion.CheckEquip(form.equipItem_) == Enemy::EQUIP_ERR_NO) {
        DrawTextIn(g, "装備を追加する", 105, y + 2, 102, AppData::COLOR_FONT_GRAY, Graphics::ANCHOR_CENTER);
    }
    // The arrowhead ties the panel to its companion by pointing at the middle of the focused row;
    // for row 2 that is y 96.
    DrawWindowItem(g, 98, RowTop(form.select_) + 10, RESWINDOW_ARROWHEAD, 0);
}

const TextFormat SMALL_ABROAD("10");

// Gives the x behind it.
int DrawMarkedUp(Graphics& g, const std::string& text, int x) {
    // Returning the end of the text lets callers chain text, stars and numbers on one line.
    return x + ToInt(TextLayout::Draw(SMALL_ABROAD, g, text, x, FOOTER_Y, AppData::COLOR_FONT_BLACK,
                                      Graphics::ANCHOR_DEFAULT, false)
                         .Width);
}

// Measures with the same format that DrawMarkedUp draws with; if the two differed, the footers
// would no longer be centred.
int WidthOf(Graphics& g, const std::string& text) { return TextLayout::StringWidth(SMALL_ABROAD, g.GetFont(), text); }

void DrawStock(SubForm& form, Graphics& g, int count, int x) {
    form.apdat_->DrawNumImage(g, RESCOM_SEB_NUM_BLUE, count, x + 3, FOOTER_Y + 1);
}

void DrawEquipFooter(SubForm& form, Graphics& g) {
    constexpr int STAR_WIDTH = 16, STOCK_WIDTH = 16;
    static const std::string TAIL = "<co=128,128,128>｣装備</co> <co=0,132,255>残</co>";
    const Ref<Enemy> focused = Focused(form);
    // An empty row counts as no error, so the offer is shown there instead of a warning.
    const int verdict = focused ? focused->CheckEquip(form.equipItem_) : Enemy::EQUIP_ERR_NO;
    // During the equip check the offer stays, whatever the verdict says.
    if (verdict != Enemy::EQUIP_ERR_NO && form.processStep_ != ENEMY_LIST_EQUIP_CHECK) {
        return DrawAcross(g,
                          verdict == Enemy::EQUIP_ERR_WEPON_OVER ? "武器は二つ装備できません" : "空きｽﾛｯﾄがありません",
                          FOOTER_Y, COLOR_WARNING);
    }
    const std::string& offer = form.Kept<Notes>().offer;
    // The line is measured in full before drawing so that it can be centred. With an offer 80 wide
    // and a tail 50 wide, the total is 162: the offer starts at 30, the star stands at 116, the
    // tail starts at 126 and the count at 179.
    const int x =
        DrawMarkedUp(g, offer, CENTER_X - (WidthOf(g, offer) + STAR_WIDTH + WidthOf(g, TAIL) + STOCK_WIDTH) / 2);
    form.apdat_->DrawNumStar(g, form.equipItem_->GetSlotNum(), x + 6, FOOTER_Y + 6);
    DrawStock(form, g, form.equipItem_->GetNum(), DrawMarkedUp(g, TAIL, x + STAR_WIDTH));
}

void DrawItemFooter(SubForm& form, Graphics& g) {
    // The offer and its stock remain until the sparkles end, because form.text_ is set only when
    // they do.
    if (form.processStep_ != ENEMY_LIST_USE_ITEM || form.tmpStep_ == ITEM_SPARKLES) {
        const std::string& offer = form.Kept<Notes>().offer;
        // Centred on 101 instead of the window's 111, which leaves space for the count behind the
        // text.
        return DrawStock(form, g, form.consItem_->GetNum(), DrawMarkedUp(g, offer, 101 - WidthOf(g, offer) / 2));
    }
    const ScopedClip clip(g, 0, 149, WINDOW_WIDTH, 23);
    // The line slides up from y 175, below the clip that ends at 172, towards 155, the usual
    // footer height. The clip hides the part that hasn't arrived yet.
    DrawAcross(g, form.text_, 175 - Graph::Easing(0, 20, RAISE_FRAMES, form.frame_, 80), AppData::COLOR_FONT_BLUE);
    if (form.tmpStep_ == ITEM_WAITS) DrawGoOnMark(g, form.frame_, 207, 166);
}

void DrawFooter(SubForm& form, Graphics& g) {
    switch (form.mode_) {
        case SubForm::ENEMY_LIST_MODE_STATE:
            return DrawHint(g, "タッチで詳細");
        case SubForm::ENEMY_LIST_MODE_EQUIP:
            return DrawEquipFooter(form, g);
        case SubForm::ENEMY_LIST_MODE_BATTLE_EDIT:
            return DrawHint(g, "タッチで入替えできます");
        case SubForm::ENEMY_LIST_MODE_USE_ITEM:
            return DrawItemFooter(form, g);
    }
}

}  // namespace

void SubForm::DrawEnemyList(Graphics& g) {
    const int pages = CountPages(*this);
    if (pages > 1) {
        DrawWindow(g, WINDOW_WIDTH, WINDOW_HEIGHT, WINDOW_OFFSET_Y, "仲間一覧", ListPage(*this), pages, true);
    } else {
        apdat_->DrawWindow(g, WINDOW_WIDTH, WINDOW_HEIGHT, WINDOW_OFFSET_Y, "仲間一覧", true);
    }
    DrawHeader(*this, g);
    DrawListBox(g);
    FillRect(g, 99, 44, 2, 103, COLOR_DIVIDER);
    for (int row = 0; row < ROWS_PER_PAGE; row++) DrawRow(*this, g, row);
    const Ref<Enemy> focused = Focused(*this);
    // Has to follow the rows, since the panel is painted over their column.
    if (focused && Column(*this) == ENEMY_LIST_PAGE_EQUIP) DrawWornPanel(*this, g, *focused);
    DrawFooter(*this, g);
    if (processStep_ == ENEMY_LIST_USE_ITEM) {
        // x 22 is the middle of the portrait, which starts at 13 and is 19 wide.
        if (tmpStep_ == ITEM_SPARKLES) apdat_->DrawEffect(g, 22, RowTop(select_) + 18, RESEFFECT_SEB_HEAL, frame_);
        // Registered during the whole item use, though ProItemUse reads the decision only while it
        // waits.
        AddDecideTouch();
    } else if (processStep_ == ENEMY_LIST_EQUIP_CHECK) {
        // Somebody is focused here: this step is entered only from a chosen companion, and the
        // page and row don't move until it ends.
        DrawEquipResult(g, *equipItem_, *focused, frame_);
    }
}

}  // namespace sorel::game

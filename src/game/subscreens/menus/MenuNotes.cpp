/*
 * Tells what waits behind a menu entry before it is opened. LeadsToNews decides about the mark for
 * new things by searching the data tables, and DrawMenuNote draws the notes on the battle and on
 * running research. Both read the current state from AppData at each call and keep nothing, so the
 * menus can ask again whenever they draw.
 */
#include "game/subscreens/menus/MenuNotes.h"

#include "game/island/player/Player.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Research.h"
#include "game/state/data/Survival.h"
#include "game/state/data/Trophy.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/research/ResearchParts.h"
#include "game/subscreens/shops/ShopDoors.h"

namespace sorel::game {

namespace {

constexpr int MOST_ICONS = 5;

// A row must be both found and new, and must pass counts if that is given. type_identity_t keeps
// counts out of the deduction, so Row comes from the table alone and a lambda without captures or
// nullptr can be passed.
template <class Row>
bool HasNewRow(const Table<Row>& table, std::type_identity_t<bool (*)(const Row&)> counts = nullptr) {
    for (const Row& row : table) {
        if (row.find_ == YES && row.new_ == YES && (!counts || counts(row))) return true;
    }
    return false;
}

void DrawNoteGround(Graphics& g, int x, int y) {
    g.DrawRect(x + 3, y + 1, 146, 24, Rgb(0x936743));
    g.DrawRect(x + 4, y + 2, 144, 22, Rgb(0x493012));
    g.DrawRect(x + 5, y + 3, 142, 20, Rgb(0xE9AA64));
    DrawCommon(g, x + 6, y + 4, RESCOM_SEB_MENU_NOTE, 0);
}

void DrawBattleNote(Graphics& g, const AppData& apdat, int x, int y) {
    const Player& player = *apdat.player_;
    if (!player.CheckEventFlag(Player::FLAG_AUTO_BATTLE_OK) || player.autoBattleMode_ != YES) return;
    static const std::string JOIN = "戦闘に参加できます", UNDER_WAY = "おまかせ戦闘中です";
    // With the automatic battle on, a battle form means the player can join; without one the text
    // just says that it is under way.
    const std::string& text = player.frmBattle_ ? JOIN : UNDER_WAY;
    DrawNoteGround(g, x, y);
    g.SetColor(COLOR_MENU_TEXT);
    if (apdat.CheckQuality()) {
        g.DrawTextBold(text, x + 15, y + 7, 127, COLOR_MENU_OUTLINE, Graphics::ANCHOR_LEFT);
    } else {
        g.DrawText(text, x + 15, y + 7, 127, Graphics::ANCHOR_LEFT);
    }
}

void DrawResearchNote(Graphics& g, AppData& apdat, int x, int y) {
    int running = 0;
    for (const Research& research : apdat.researchList_) running += research.IsExeNow();
    if (running == 0) return;
    DrawNoteGround(g, x, y);
    // Places are filled from right to left. With 3 running, the icons stand at x + 36, x + 25 and
    // x + 14. With 7, five icons are drawn, but the number beside them still says 7.
    int place = std::min(running, MOST_ICONS);
    for (Research& research : apdat.researchList_) {
        if (!research.IsExeNow() || place == 0) continue;
        apdat.DrawNumResearchIcon(g, research, x + 3 + 11 * place--, y + 6, research.end_ + 1);
    }
    DrawWindowItem(g, x + 80, y + 7, RESWINDOW_UNDER_WAY);
    g.DrawString(Language::LT("<0>件", running), x + 138, y + 8, Graphics::ANCHOR_RIGHT, AppData::COLOR_FONT_BLACK);
}

}  // namespace

bool LeadsToNews(int id) {
    const AppData& apdat = AppData::GetInstance();
    switch (id) {
        case SubForm::MENU_ITEM_SUB_ITEM:
            return HasNewRow(apdat.consList_);
        case SubForm::MENU_ITEM_SUB_EUIP:
            return HasNewRow(apdat.equipList_);
        case SubForm::MENU_ITEM_SUB_SURVIVAL:
            return HasNewRow(apdat.survivalList_);
        case SubForm::MAIN_MENU_ITEM:
            return HasNewRow(apdat.consList_) || HasNewRow(apdat.equipList_) || HasNewRow(apdat.survivalList_);
        case SubForm::MENU_RESEARCH:
            // The flag counts because the action entry asks here too. It may be shown for another
            // facility while research is still locked, and the mark would then lead to nothing.
            return apdat.player_->CheckEventFlag(Player::FLAG_RESEARCH_OK) && HasNewRow(apdat.researchList_, IsListed);
        case SubForm::MENU_EQUIP_SHOP:
            return apdat.player_->CheckEventFlag(Player::FLAG_ITEM_SHOP_OK) && HasNewGoods();
        case SubForm::MAIN_MENU_ACTION:
            return LeadsToNews(SubForm::MENU_EQUIP_SHOP) || LeadsToNews(SubForm::MENU_RESEARCH);
        case SubForm::MAIN_MENU_INFO:
        case SubForm::MENU_TROPHY:
            // A trophy that is marked as new but not yet won gives no mark.
            return HasNewRow(apdat.trophyList_, [](const Trophy& trophy) { return trophy.IsClear(); });
        default:
            return false;
    }
}

void DrawMenuNote(Graphics& g, int id, int x, int y) {
    if (id == SubForm::MAIN_MENU_ENEMY) DrawBattleNote(g, AppData::GetInstance(), x, y);
    if (id == SubForm::MAIN_MENU_ACTION) DrawResearchNote(g, AppData::GetInstance(), x, y);
}

}  // namespace sorel::game

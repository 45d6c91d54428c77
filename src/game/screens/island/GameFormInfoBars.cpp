/*
 * Draws the bar at the bottom of the island screen and the plates over its areas, for the cell or
 * the person that the caller hands in. DrawChipInfo leads to the cell's bar and to the plates,
 * DrawHumanInfo to one of three layouts, for a resident, a guest or a monster. A BottomBar made
 * for the call gives the values extra and missing, by which the room for texts grows or shrinks,
 * and what stands on the right goes through ANCRX. The ground is painted before the texts, as it
 * would cover them otherwise.
 */
#include "core/Guard.h"
#include "game/battle/exploration/SearchCourse.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResGame.h"
#include "game/ids/ResWindow.h"
#include "game/island/map/Building.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/screens/island/BottomBar.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/state/data/Character.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Island.h"
#include "game/subscreens/SubForm.h"
#include "storage/ResourceManager.h"

namespace sorel::game {
namespace {

constexpr int TEXT_Y = BottomBar::TEXT_Y;
// Goes through ANCRX both for a cell's growth and for a guest's stamina, so the two gauges stand
// in the same column.
constexpr int GAUGE_X = 208;

// --- The cell under the cursor ---

// Until the world map opens there is only one island. Gives the width that the name takes.
int DrawIslandLabel(Graphics& g, const BottomBar& bar, const Player& player, int y) {
    std::string name;
    if (player.CheckEventFlag(Player::FLAG_WORLD_MAP_OK))
        name = MyFormBase::LT(player.GetCurrentIsland()->GetName()) + " ";
    // The name takes its own width plus 5, up to a limit that depends on the bar. With missing and
    // extra at 0, a name of 50 pixels takes 55, and one of 90 is held to 72 so that the cell's
    // name behind it keeps its room.
    const int width = std::min(g.StringWidth(name) + 5, 72 - bar.missing + bar.extra);
    if (!name.empty()) bar.DrawText(name, 8, y, width);
    return width;
}

void DrawCellBar(Graphics& g, GameForm& form, const MapChip& cell, int sunk) {
    AppData& data = *form.apdat_;
    const BottomBar bar(g, *form.view_);
    const int y = TEXT_Y + sunk;
    bar.DrawGround(sunk);
    // A bar that is still sunk lets the clicks through to whatever else wants them.
    if (sunk == 0) bar.TakeClicks();
    // Outside English the current size is pushed once more, so that PopFont has its match in every
    // language.
    g.PushFont(MyFormBase::En() ? 10 : g.GetFont().GetSize());
    const Guard pop([&] { g.PopFont(); });

    const int nameX = 8 + DrawIslandLabel(g, bar, *data.player_, y);
    // The room is 112 less missing until extra passes 60, and grows with it from there: an extra
    // of 100 gives 152.
    bar.DrawText(cell.GetName(), nameX, y, std::max(bar.extra, 60) - bar.missing + 52);

    const bool grows = cell.building_ && cell.GetModel().IsHarvest();
    const std::string address =
        MyFormBase::LT("住所") + "  " + std::to_string(cell.GetAX()) + "," + std::to_string(cell.GetAY());
    // The address ends at 228, or at 200 when the gauge needs the place from GAUGE_X on. DrawText
    // gets the left edge of the box, hence the subtraction of the width.
    const int width = bar.extra + (MyFormBase::Jp() ? 64 : 54) - bar.missing;
    bar.DrawText(address, GameForm::ANCRX(grows ? 200 : 228) - width, y, width, Graphics::ANCHOR_RIGHT);
    if (grows) {
        data.DrawMater(g, RESCOM_SEB_DEVELOP_GAUGE, GameForm::ANCRX(GAUGE_X), y + 2,
                       cell.building_->GetWorkProgressRatio());
    }
}

// The player's face, and the chests that were found so far.
void DrawExplorer(Graphics& g, AppData& data, int x, int y) {
    // Needs a course in searchCourse_, which is used here without a test. DrawAreaPlate has made
    // sure of it.
    const Player& player = *data.player_;
    if (player.searchCourse_->IsActive()) {
        data.resCom_->DrawSeb(g, x + 40, y + 34, RESCOM_SEB_POPUP, FRAME_POPUP_FACE_TAB);
        // Cuts a window of 18 by 15 pixels out of the whole walking figure, so that just the part
        // behind it shows in the popup. The clip ends with this block, or the spyglass and the
        // chests would be cut off too.
        g.ClipRect(x + 42, y + 36, 18, 15, true);
        const Guard pop([&] { g.PopClip(); });
        player.Draw(g, x + 52, y + 58, RESBODY_SEB_WALK_RIGHT, 0);
    }
    data.resCom_->DrawSeb(g, x + 66, y + 46, RESCOM_SEB_FEEL_ICON, FRAME_FEEL_SPYGLASS);
    if (player.reserveCasket_.IsEmpty()) return;
    data.resGame_->DrawSeb(g, x + 34, y + 55, RESGAME_SEB_GET_BACK, 0);
    data.resGame_->DrawSeb(g, x + 49, y + 71, RESGAME_SEB_CASKET, 0);
    data.resCom_->DrawSeb(g, x + 59, y + 61, RESCOM_SEB_NUM_YELLOW_2, FRAME_NUM_TIMES);
    data.DrawNumImage(g, RESCOM_SEB_NUM_YELLOW_2, player.reserveCasket_.Size(), x + 77, y + 60, 0,
                      Graphics::ANCHOR_CENTER);
}

void DrawAreaPlate(Graphics& g, AppData& data, const Area& area, int x, int y) {
    data.resGame_->DrawSeb(g, x, y, RESGAME_SEB_AREA_INFO, 0);
    data.DrawNumImage(g, RESCOM_SEB_NUM_YELLOW_2, area.lv_, x + 69, y + 21, 0, Graphics::ANCHOR_CENTER);
    g.DrawString(area.name_, x + 61, y + 4, Graphics::ANCHOR_CENTER, AppData::COLOR_FONT_BLACK);
    // Without a course, or when it belongs to another area, the plate shows just the level and the
    // name.
    const Ref<SearchCourse>& run = data.player_->searchCourse_;
    if (run && area.CheckSearchCourse(run)) DrawExplorer(g, data, x, y);
}

// The plates stand over the zoomed island, but keep their own size.
void DrawAreaPlates(Graphics& g, GameForm& form, const MapChip& cell, int ofX, int ofY) {
    AppData& data = *form.apdat_;
    const int worldX = Div(form.GetGameWidth() * 100, GameForm::VIEW_W);  // percent of the screen's size
    const int worldY = Div(form.GetGameHeight() * 100, GameForm::VIEW_H);
    const Rect plate = data.resGame_->seb[RESGAME_SEB_AREA_INFO]->GetBoundingRect();
    // Keeps the middle of the plate where it would be if the plate were scaled along. At 200
    // percent a plate 100 wide gets (50 - 100) / 2 = -25: with its left edge at 60 in the world it
    // lands at 30 - 25 = 5, and its middle at 55, which is half of 110.
    const int shiftX = (Div(plate.Width * 100, worldX) - plate.Width) / 2;
    const int shiftY = (Div(plate.Height * 100, worldY) - plate.Height) / 2;
    // Above a scale of 100 the plates rise by a tenth of the excess, so 5 at a scale of 150. At
    // 100 and below they stay.
    const int lift = std::max(form.GetScale() - 100, 0) / 10;

    g.PushOrigin(0, 0, false);
    const Guard pop([&] { g.PopOrigin(); });
    for (const Ref<MapChip>& parent : data.player_->GetCurrentMap()->areaParent_) {
        // The text comes from the cell's own area, so the cell must have one. DrawChipInfo tests
        // that first.
        if (parent->areaID_ != cell.areaID_) continue;
        DrawAreaPlate(g, data, *cell.GetArea(), shiftX + Div((parent->GetDrawX() + ofX - 31) * 100, worldX),
                      shiftY + Div((parent->GetDrawHeightY() + ofY - 42 - lift) * 100, worldY));
    }
}

// --- The inhabitant in focus ---

void DrawNumber(Graphics& g, AppData& data, int value, int right) {
    data.DrawNumImage(g, RESCOM_SEB_NUM_YELLOW_2, value, right, TEXT_Y + 1, 0, Graphics::ANCHOR_RIGHT);
}

void DrawResident(Graphics& g, AppData& data, const BottomBar& bar, const Human& human) {
    bar.DrawText(human.GetCharacter()->name_, 6, TEXT_Y, bar.extra - bar.missing + 56);
    const int right = GameForm::ANCRX(230);
    // Laid out from right to left, since the maximum decides where the rest goes. If GetNumWidth
    // gives 3, the slash stands 9 * 3 + 5 = 32 pixels left of the edge, and the current value ends
    // 3 pixels before it.
    const int slash = right - 9 * AppData::GetNumWidth(human.GetMoveHPMax()) - 5;
    DrawNumber(g, data, human.GetMoveHPMax(), right);
    data.resCom_->DrawSeb(g, slash, TEXT_Y + 1, RESCOM_SEB_NUM_YELLOW_2, FRAME_NUM_SLASH);
    DrawNumber(g, data, human.moveHP_, slash - 3);

    // The work value and its label hang on this position, so the whole group moves 11 pixels to
    // the left in English.
    const int stamina = GameForm::ANCRX(MyFormBase::En() ? 138 : 149);
    data.resCom_->DrawSeb(g, stamina, TEXT_Y, RESCOM_SEB_WORK_POW, FRAME_LABEL_STAMINA);
    DrawNumber(g, data, human.GetWorkPow(), stamina - 8);
    data.resCom_->DrawSeb(g, stamina - 59, TEXT_Y, RESCOM_SEB_WORK_POW, FRAME_LABEL_WORK);
}

void DrawGuest(Graphics& g, AppData& data, const Human& human) {
    g.DrawString(human.GetCharacter()->name_, 6, TEXT_Y, Graphics::ANCHOR_DEFAULT, Graphics::WHITE);
    data.resCom_->DrawSeb(g, GameForm::ANCRX(MyFormBase::En() ? 170 : 179), TEXT_Y, RESCOM_SEB_WORK_POW,
                          FRAME_LABEL_STAMINA);
    data.DrawMater(g, RESCOM_SEB_DEVELOP_GAUGE, GameForm::ANCRX(GAUGE_X), TEXT_Y + 2,
                   AppData::GetRatio(human.moveHP_, human.GetMoveHPMax()));
}

void DrawMonster(Graphics& g, AppData& data, const BottomBar& bar, Enemy& monster) {
    constexpr int GAUGE_WIDTH = 31;
    // A monster of the force has its place marker at 6, so the level, the experience and the name
    // begin further right.
    const int x = monster.IsForce() ? 27 : 6;
    if (monster.IsForce()) {
        data.resWindowItem_->DrawSeb(g, 6, 227, RESWINDOW_PARTY_PLACE,
                                     monster.IsMainForce() ? FRAME_PLACE_FRONT : FRAME_PLACE_RESERVE);
    }
    data.resCom_->DrawSeb(g, x, TEXT_Y, RESCOM_SEB_LEVEL, 0);
    data.DrawNumImage(g, RESCOM_SEB_NUM_YELLOW_2, monster.Lv_, x + 15, TEXT_Y - 1, 0, Graphics::ANCHOR_LEFT);

    const int reached = Enemy::GetLvExp(monster.Lv_);
    // Counts from the start of the present level, not from zero. With 100 for this level, 200 for
    // the next and 150 reached, it is 50 percent, and 50 * 31 / 100 fills 15 pixels of the gauge.
    const int percent = AppData::GetRatio(monster.exp_ - reached, Enemy::GetLvExp(monster.Lv_ + 1) - reached);
    g.FillRect(x, 233, GAUGE_WIDTH, 2, Rgb(0x0B6C4A));
    g.FillRect(x, 233, percent * GAUGE_WIDTH / 100, 2, Rgb(0x1AFFAE));
    // What the bar lacks to DESIGN_SIZE is taken from the name: 20 pixels less leave it 40, if
    // extra is 0.
    bar.DrawText(monster.name_, x + 35, TEXT_Y, bar.extra - std::max(GameView::DESIGN_SIZE - bar.width, 0) + 60);
    SubForm::DrawEquipSlot(g, monster, GameForm::ANCRX(x + 99), 221);
}

}  // namespace

void GameForm::DrawChipInfo(Graphics& g, Ptr<MapChip> chip, int ofX, int ofY, bool areaInfo, int barOffset) {
    if (!chip) return;
    // The bar waits until the cell's search has ended, but the plates below don't depend on that.
    if (chip->CheckSearchEnd()) DrawCellBar(g, *this, *chip, barOffset);
    if (areaInfo && chip->GetArea()) DrawAreaPlates(g, *this, *chip, ofX, ofY);
}

void GameForm::DrawHumanInfo(Graphics& g, Ptr<Human> human) {
    if (!human) return;
    const BottomBar bar(g, *view_);
    bar.DrawGround();
    bar.TakeClicks();
    if (human->type_ == HUMAN_RESIDENT) {
        DrawResident(g, *apdat_, bar, *human);
    } else if (human->type_ == HUMAN_GUEST) {
        DrawGuest(g, *apdat_, *human);
    } else {
        // Takes whoever is neither resident nor guest, so every further type must come with an
        // enemyModel_.
        DrawMonster(g, *apdat_, bar, *human->enemyModel_);
    }
}

}  // namespace sorel::game

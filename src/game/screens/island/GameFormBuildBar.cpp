/*
 * Draws the bar at the foot of the island view, which tells about the cell under the cursor or,
 * while building, the price, the refund or what to choose next. DrawBottomChipInfo picks the
 * content by state. In STATE_MAIN the bar slides in and out, with its progress kept in the form's
 * two frame counters; in the building states it stands still and takes the clicks that fall on it.
 * Prices are in wood, and a balloon warns when the player has too little.
 */
#include "base/math/Graph.h"
#include "game/ids/Balloons.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResGame.h"
#include "game/island/map/Building.h"
#include "game/island/map/MapChip.h"
#include "game/island/player/Player.h"
#include "game/screens/island/BottomBar.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Survival.h"
#include "game/subscreens/SubForm.h"
#include "storage/ResourceManager.h"
#include "text/language/FilledText.h"

namespace sorel::game {
namespace {

// Reckons the room for a number before it is drawn, so it has to fit the digits of
// RESCOM_SEB_NUM3.
constexpr int DIGIT_WIDTH = 10;

void DrawPrompt(Graphics& g, const std::string& text) {
    g.DrawString(text, 4, BottomBar::TEXT_Y, Graphics::ANCHOR_DEFAULT, Graphics::WHITE);
}

void DrawWoodIcon(Graphics& g, AppData& data, int x, int y) {
    data.resCom_->DrawSeb(g, x, y, RESCOM_SEB_RESEARCH_POINT_ICON, FRAME_POINT_WOOD);
}

// Having exactly the cost is enough.
bool LacksWood(const AppData& data, int cost) { return data.player_->GetResearchPoint(Player::WOOD) < cost; }

void DrawBuildCost(Graphics& g, AppData& data, const BottomBar& bar, const ChipModel& model) {
    const int cost = model.buildCost_;
    // The 20 is the room for the wood icon. A price of three digits takes 20 + 30 = 50; with a
    // name 60 wide on a bar of 320, both and the gap of 12 make 122, so they run from 99 to 221. A
    // free model passes 0, which drops the gap too.
    const auto [left, right] =
        bar.PutTogether(cost > 0 ? 20 + DIGIT_WIDTH * AppData::GetNumWidth(cost) : 0, model.name_);
    if (cost > 0) {
        DrawWoodIcon(g, data, left + 2, 221);
        data.DrawNumImage(g, RESCOM_SEB_NUM3, cost, left + 20, BottomBar::TEXT_Y, 0, Graphics::ANCHOR_LEFT);
        if (LacksWood(data, cost)) AppData::DrawBalloon(g, BALLOON_HUSOKU, left + 24, 221);
    }
    g.DrawString(model.name_, right, BottomBar::TEXT_Y, Graphics::ANCHOR_RIGHT, Graphics::WHITE);
}

// With the tool for it, half of the wood comes back.
void DrawRefund(Graphics& g, AppData& data, int cost) {
    // Rounded down: a cost of 5 gives back 2, and a cost of 1 gives nothing, so no refund is
    // shown.
    const int refund = cost / 2;
    if (refund < 1 || !data.player_->GetSurvival(Survival::TYPE_RECYCLE)) return;
    data.resCom_->DrawSeb(g, GameForm::ANCRX(203), BottomBar::TEXT_Y, RESCOM_SEB_GET, 0);
    data.DrawNumImage(g, RESCOM_SEB_NUM3, refund, GameForm::ANCRX(199), BottomBar::TEXT_Y, 0, Graphics::ANCHOR_RIGHT);
    // The number ends at 199 and grows to the left, so the icon moves with it. For 25 the digits
    // begin at 179 and the icon stands at 161.
    DrawWoodIcon(g, data, GameForm::ANCRX(181 - DIGIT_WIDTH * AppData::GetNumWidth(refund)), 222);
}

void DrawDemolition(Graphics& g, GameForm& form, Ptr<MapChip> cell) {
    AppData& data = *form.apdat_;
    if (!form.isPlotChosen_) return DrawPrompt(g, *Filled("撤去するものを選択してください"));
    // Once a road's start is set, the refund is for the whole stretch up to the cursor, and the
    // single cell no longer matters.
    if (form.buildRoadStartX_ != -1) {
        DrawPrompt(g, *Filled("どこまで撤去しますか?"));
        return DrawRefund(g, data, form.DestructRoadPrice());
    }
    // Over a cell where this removal isn't possible, the bar stays empty.
    if (!cell || !cell->CheckBuild(data.chipModel_.Find(form.buildNo_))) return;
    DrawPrompt(g, *Filled("『<0>』を撤去", cell->GetModel().name_));
    // What isn't a building can be named for removal, but it shows no refund.
    if (!cell->building_) return;
    if (cell->building_->IsRebuild()) AppData::DrawBalloon(g, BALLOON_KAITIKUSUMU, 32, 221);
    DrawRefund(g, data, cell->building_->GetDestructModel().buildCost_);
}

void DrawRoadCost(Graphics& g, GameForm& form) {
    AppData& data = *form.apdat_;
    if (form.buildRoadStartX_ == -1) {
        return DrawPrompt(g, *Filled("どこから<0>を敷きますか?", data.chipModel_[form.buildNo_].name_));
    }
    const int cost = form.GetBuildRoadPrice();
    // 232 leaves a margin of 8 on a bar of 240. With three digits the number begins at 202 and the
    // icon stands at 184.
    const int right = GameForm::ANCRX(232), left = right - DIGIT_WIDTH * AppData::GetNumWidth(cost);
    DrawPrompt(g, *Filled("どこまで敷きますか?"));
    data.DrawNumImage(g, RESCOM_SEB_NUM3, cost, right, 224, 0, Graphics::ANCHOR_RIGHT);
    DrawWoodIcon(g, data, left - 18, 221);
    if (LacksWood(data, cost)) AppData::DrawBalloon(g, BALLOON_HUSOKU, left - 14, BottomBar::TOP);
}

// The cell's bar comes up with the cursor, and goes down after it. None while it is gone.
std::optional<int> SlideCellBar(GameForm& form) {
    constexpr int SLIDE = 5;
    // Both counters move on with each call, so calling this more than once a frame would make the
    // bar slide faster.
    int& open = form.drawBottomChipInfoOpenFrame_;
    int& close = form.drawBottomChipInfoCloseFrame_;
    // A finger on the map keeps the bar up after the cursor's wait has run out, and so does the
    // short while after it is lifted.
    if (form.cursorHideWait_ > 0 || form.drugPos_ || form.drugEndPos_) {
        close = 0;
        open = std::min(open + 1, SLIDE);
        return Graph::Easing(BottomBar::HEIGHT, 0, SLIDE, open, 80);
    }
    open = 0;
    if (close >= SLIDE) return std::nullopt;
    // Counted up before use, so the steps are 1 to 5. The fifth sinks the bar by its full height,
    // and from the next call on there is none.
    return Graph::Easing(0, BottomBar::HEIGHT, SLIDE, ++close, 80);
}

bool IsMenuOpen(const GameForm& form) {
    // Goes through all open forms, not just the top one, because the menu may lie beneath a screen
    // opened from it.
    for (int i = 0; i < form.formMan_->GetFormsNum(); i++) {
        if (form.formMan_->GetForm(i) == form.menu_) return true;
    }
    return false;
}

}  // namespace

// On a bar of 320, 203 becomes 283, which is 37 from the right end just as on 240. On a narrower
// bar the shift is negative.
int GameForm::ANCRX(int value) { return value + BottomBar::GetWidth(GameView::GetInstance()) - GameView::DESIGN_SIZE; }

void GameForm::DrawDownBar(Graphics& g, int x, int y, int w) {
    const ResourceManager& package = *AppData::GetInstance().resGame_;
    const Sprite bar = package.seb[RESGAME_SEB_BTMBAR]->GetSprite(0, 0);
    // Stretched only sideways; the height stays that of the sprite.
    g.DrawScaledImage(package.GetImage(bar.TexId()), x, y, w, bar.H(), 0, 0, bar.W(), bar.H());
}

void GameForm::DrawBottomChipInfo(Graphics& g, int ofsX, int ofsY, Ptr<MapChip> curChip) {
    if (state_ == STATE_MAIN) {
        // Returns before SlideCellBar, so the slide stands still while the menu is open.
        if (IsMenuOpen(*this)) return;  // there the menu shows the party
        if (const std::optional<int> sunk = SlideCellBar(*this)) DrawChipInfo(g, curChip, ofsX, ofsY, true, *sunk);
        return;
    }
    if (state_ == STATE_MAP_SELECT || state_ == STATE_MAP) return;
    // Moves the origin for all that is drawn below and puts it back when the function ends, so it
    // is made only after the states without this bar have returned.
    const BottomBar bar(g, *view_);
    bar.DrawGround();
    bar.TakeClicks();
    if (state_ == STATE_BUILD) DrawBuildCost(g, *apdat_, bar, apdat_->chipModel_[buildNo_]);
    if (state_ == STATE_DESTRUCT) DrawDemolition(g, *this, curChip);
    if (state_ == STATE_BUILD_ROAD) DrawRoadCost(g, *this);
    if (state_ == STATE_REPLACE) {
        DrawPrompt(g, *Filled(replaceModel_ == -1 ? "交換元を選択してください" : "交換先を選択してください"));
    }
}

}  // namespace sorel::game

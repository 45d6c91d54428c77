// The party as a strip of small cells, for screens of other subjects. The front slots stand at the right.
#include "game/ids/Balloons.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResEnemy.h"
#include "game/ids/ResWindow.h"
#include "game/subscreens/companions/CompanionParts.h"

namespace sorel::game {
namespace {

using namespace companions;

constexpr int COLOR_BACKING = Rgb(0x9EBFDD), COLOR_FRONT = Rgb(0xD0E9F7), COLOR_RESERVE = Rgb(0xFFD3AB);
constexpr int BAND_HEIGHT = 33;
constexpr int GROUP_GAP = 3;  // between the reserve and the front

// The geometry of the strip, computed once so that bands, labels, cells and captions agree. The
// strip is 156 pixels divided among the slots, but a slot gets at least 19: four slots have a
// pitch of 39, ten have 19 and make the strip wider. There must be at least one slot, since the
// pitch divides by their number. The anchor says whether x is the right edge, the centre or the
// left edge.
struct Bar {
    Bar(int slotCount, int x, int y, int anchor)
        : slots(slotCount),
          reserves(std::max(slotCount - Player::FORCE_MAX, 0)),
          pitch(std::max(156 / slotCount, 19)),
          width(slots * pitch + 2 + (reserves > 0 ? GROUP_GAP : 0)),
          left(anchor & Graphics::ANCHOR_RIGHT    ? x - width
               : anchor & Graphics::ANCHOR_CENTER ? x - width / 2
                                                  : x),
          top(y) {}

    int ReserveWidth() const { return reserves * pitch + 2; }
    // The reserve band ends at reserves * pitch + 2 and the front starts at reserves * pitch + 3,
    // so one pixel stays free between them.
    int FrontLeft() const { return reserves > 0 ? left + reserves * pitch + GROUP_GAP : left; }
    int FrontCenter() const { return (FrontLeft() + left + width) / 2; }
    // Slot 0 is the rightmost cell. With four slots, no reserve and a pitch of 39, slot 0 starts
    // at left + 2 + 3 * 39 = left + 119 and slot 3 at left + 2. Front cells move right by the gap;
    // reserve cells lie to the left of it and need no shift.
    Rect Cell(int slot) const {
        const int gap = reserves > 0 && slot < Player::FORCE_MAX ? GROUP_GAP : 0;
        return {left + 2 + (slots - 1 - slot) * pitch + gap, top + 6, pitch - 2, 26};
    }

    // Members are initialised in this order, whatever the constructor lists: width needs slots,
    // reserves and pitch, and left needs width. Moving one can make another read an unset value.
    int slots, reserves, pitch, width, left, top;
};

void DrawBands(Graphics& g, const Bar& bar) {
    if (bar.reserves == 0) return SubForm::FillRect(g, bar.left, bar.top, bar.width, BAND_HEIGHT, COLOR_FRONT);
    const int inside = Player::FORCE_MAX * bar.pitch;
    SubForm::FillRect(g, bar.left, bar.top, bar.ReserveWidth(), BAND_HEIGHT, COLOR_RESERVE);
    // This band is one pixel wider on each side than the next one, which leaves a thin line at
    // both edges of the front.
    SubForm::FillRect(g, bar.FrontLeft(), bar.top, inside + 2, BAND_HEIGHT, Rgb(0xC4D6F5));
    SubForm::FillRect(g, bar.FrontLeft() + 1, bar.top, inside, BAND_HEIGHT, COLOR_FRONT);
}

// The Korean label is taller, and gets a tab.
void DrawBandLabel(Graphics& g, int frame, int centerX, int top, bool backing) {
    const int x = centerX - 9;
    const bool onTab = AppData::IsKO();
    // The tab rises above the strip, beyond the backing that DrawBattleMembar has filled. This
    // adds backing around it, one pixel further out at the top and on both sides.
    if (onTab && backing) SubForm::FillRect(g, x - 1, top - 3, 19, 2, COLOR_BACKING);
    if (onTab) SubForm::FillRect(g, x, top - 2, 17, 10, frame == FRAME_PLACE_FRONT ? COLOR_FRONT : COLOR_RESERVE);
    DrawWindowItem(g, x, onTab ? top - 1 : top + 1, RESWINDOW_PARTY_PLACE, frame);
}

void DrawCell(Graphics& g, const Bar& bar, int slot, int boxIndex) {
    const Rect cell = bar.Cell(slot);
    SubForm::FillRect(g, cell.X, cell.Y, cell.Width, cell.Height,
                      slot < Player::FORCE_MAX ? Rgb(0xFFFFFF) : Rgb(0xB4B4B4));
    // NOBODY is no index into the box, so an empty slot ends here with just its background.
    if (boxIndex == NOBODY) return;
    Enemy& member = *InBox(boxIndex);
    DrawCropped(g, member, cell, RESENEMY_SEB_WALK_RIGHT, 0, member.IsDead() ? 10 : 0);
}

void DrawHealth(Graphics& g, const Enemy& member, int centerX, int y, int width) {
    const int x = centerX - width / 2;
    // The ratio is a percentage of the space inside the frame: a width of 24 at 50 percent fills
    // 22 * 50 / 100 = 11 pixels.
    const int filled = (width - 2) * AppData::GetRatio(member.battleHP_, member.GetParam(Enemy::PARAM_HP_MAX)) / 100;
    SubForm::DrawRect(g, x, y, width - 1, 3, Rgb(0x86724F));
    SubForm::FillRect(g, x + 1, y + 1, width - 2, 2, Rgb(0x483B25));
    // A living member keeps at least one lit pixel even when the division gives 0, so an empty bar
    // means a dead one.
    if (!member.IsDead()) SubForm::FillRect(g, x + 1, y + 1, std::max(filled, 1), 2, Rgb(0x0DF88A));
}

void DrawCaption(Graphics& g, const Bar& bar, int slot, int boxIndex) {
    AppData& apdat = AppData::GetInstance();
    const Rect cell = bar.Cell(slot);
    const int right = cell.X + cell.Width, centerX = cell.X + cell.Width / 2, y = bar.top + BAND_HEIGHT;
    if (boxIndex == NOBODY) {
        // Two dashes take the place of the level, set against the right edge as the digits would
        // be.
        for (const int x : {right - 10, right - 5}) DrawCommon(g, x, y, RESCOM_SEB_NUM_MINI, FRAME_MINI_DASH);
        return;
    }
    const Enemy& member = *InBox(boxIndex);
    if (member.IsDead()) AppData::DrawBalloon(g, BALLOON_OOKEGA, centerX, bar.top + 17);  // over its head
    // The bar takes 64 percent of the pitch: 24 pixels for a pitch of 39, and 12 for the smallest
    // of 19.
    DrawHealth(g, member, centerX, bar.top + 39, 64 * bar.pitch / 100);
    apdat.DrawNumImage(g, RESCOM_SEB_NUM_MINI, member.Lv_, right, y, 0, Graphics::ANCHOR_RIGHT);
}

}  // namespace

void SubForm::DrawBattleMembar(Graphics& g, int x, int y, int anchor, bool search) {
    AppData& apdat = AppData::GetInstance();
    // The array is kept between calls and filled anew in each, so its contents hold only for the
    // current drawing. Each entry is an index into the box or NOBODY.
    static Array<int> slots;
    GetPartySlots(slots);
    const Bar bar(slots.Length(), x, y, anchor);
    if (search) FillRect(g, bar.left - 1, y - 1, bar.width + 2, 44, COLOR_BACKING);
    DrawBands(g, bar);
    for (int slot = bar.slots - 1; slot >= 0; slot--) DrawCell(g, bar, slot, slots[slot]);
    if (bar.reserves > 0) DrawBandLabel(g, FRAME_PLACE_RESERVE, bar.left + bar.ReserveWidth() / 2, y, search);
    DrawBandLabel(g, FRAME_PLACE_FRONT, bar.FrontCenter(), y, search);
    DrawCommon(g, bar.left, y + BAND_HEIGHT, RESCOM_SEB_NUM_MINI, FRAME_MINI_LEVEL);
    // Captions get a pass of their own after all cells and labels, because the balloon of a dead
    // member lies over the cells and would be covered by a neighbour drawn later.
    for (int slot = bar.slots - 1; slot >= 0; slot--) DrawCaption(g, bar, slot, slots[slot]);
    if (apdat.player_->state_ == Player::STATE_SEARCH) {
        DrawWindowItem(g, bar.FrontCenter() - 20, y - 9, RESWINDOW_EXPLORING, 0);
    }
}

void SubForm::DrawParamLv(Graphics& g, int x, int y, int lv) {
    constexpr int STARS = 5, PITCH = 13;
    ResourceManager& res = *AppData::GetInstance().resWindowItem_;
    // Stars shine only when lv is exactly 5. With lv 3, three are plainly lit and two stay unlit;
    // with 0, none is lit.
    const int lit = lv == STARS ? FRAME_LARGE_STAR_SHINING : FRAME_LARGE_STAR_LIT;
    for (int i = 0; i < STARS; i++) {
        res.DrawSeb(g, x + PITCH * i, y, RESWINDOW_LARGE_STAR, FRAME_LARGE_STAR_UNLIT);
        if (i < lv) res.DrawSeb(g, x + PITCH * i, y, RESWINDOW_LARGE_STAR, lit);
    }
}

}  // namespace sorel::game

/*
 * Finds who is in the party and who stays behind, and draws the pieces that several companion
 * screens share, such as portraits, levels, HP and MP bars and cursors. The queries walk the
 * player's box and give indices into it, so a result holds only until the box changes. The drawing
 * helpers keep no state, but PlayMonsterSeb advances an animation that everyone who uses the same
 * seb shares.
 */
#include "game/subscreens/companions/CompanionParts.h"

#include "game/ids/ResCom.h"
#include "game/ids/ResEnemy.h"
#include "game/ids/ResWindow.h"
#include "game/state/events/FixEvent.h"
#include "game/state/lib/ScopedClip.h"

namespace sorel::game::companions {

Array<int> GetPartySlots() {
    Array<int> slots;
    GetPartySlots(slots);
    return slots;
}

// Asking can change the party: a companion whose force ID fails the length check gets RemoveForce
// here. Slots that nobody claims stay NOBODY, and if two companions carry the same ID, the later
// one in the box wins.
void GetPartySlots(Array<int>& slots) {
    slots.Resize(ThePlayer().GetForceMax());
    AppData::ArrayInit(slots, NOBODY);
    for (int i = 0; i < ThePlayer().enemyBox_.Size(); i++) {
        Enemy& companion = *InBox(i);
        if (AppData::CheckLength(slots, companion.GetForceID())) {
            slots[companion.GetForceID()] = i;
        } else {
            companion.RemoveForce();
        }
    }
}

Array<int> GetStayAtHomes() {
    std::vector<int> indices;
    for (int i = 0; i < ThePlayer().enemyBox_.Size(); i++) {
        if (!InBox(i)->IsForce()) indices.push_back(i);
    }
    return Array<int>(indices.begin(), indices.end());
}

void Tell(SubForm& form, int event, const std::string& name) { form.apdat_->eventList_[event].ExeEvent(name); }

int PlayMonsterSeb(int seb) {
    // The animation is shared, so each call moves it on for everybody. Calling this twice in one
    // frame for the same seb would double its speed.
    Seb& animation = *AppData::GetInstance().resEnemy_->seb[seb];
    animation.Frame();
    return animation.GetCurFrame();
}

void DrawAcross(Graphics& g, std::string_view text, int y, int color) {
    constexpr int WIDTH = 196;
    DrawTextIn(g, text, CENTER_X - WIDTH / 2, y, WIDTH, color, Graphics::ANCHOR_CENTER);
}

void DrawListBox(Graphics& g) { AppData::GetInstance().DrawBox(g, 9, 41, 204, 109); }

void DrawCropped(Graphics& g, Enemy& monster, const Rect& area, int seb, int frame, int sunk) {
    const ScopedClip clip(g, area.X, area.Y, area.Width, area.Height);
    // In an area 18 high, a monster 48 high stands at max(16, 40) = 40, so its feet are cut off
    // and its head stays. One 12 high stands at 16, just inside the lower edge.
    const int feet = area.Y + std::max(area.Height - 2, monster.GetSizeHeight(false) * 5 / 6);
    monster.Draw(g, area.X + area.Width / 2, feet + sunk, 0, seb, frame);
}

void DrawFace(Graphics& g, Enemy& monster, const Rect& area, int seb, int frame) {
    // Sinking by the missing sixth puts the feet a full body height below the top: 40 + 8 = 48 for
    // a monster 48 high.
    DrawCropped(g, monster, area, seb, frame, monster.GetSizeHeight(false) / 6);
}

void DrawRowPortrait(Graphics& g, Enemy& monster, int x, int y, bool walking) {
    SubForm::FillRect(g, x, y, 19, 19, Rgb(0xFFCFBA));
    DrawFace(g, monster, {x, y, 18, 18}, RESENEMY_SEB_WALK_DOWN, walking ? PlayMonsterSeb(RESENEMY_SEB_WALK_DOWN) : 0);
    SubForm::DrawRect(g, x, y, 18, 18, AppData::COLOR_COMMAND_BG);
    DrawPartyPlate(g, monster, x + 12, y + 11, FRAME_PLACE_BADGES);
}

void DrawPartyPlate(Graphics& g, const Enemy& monster, int x, int y, int firstFrame) {
    if (!monster.IsForce()) return;
    DrawWindowItem(g, x, y, RESWINDOW_PARTY_PLACE,
                   firstFrame + (monster.IsMainForce() ? FRAME_PLACE_FRONT : FRAME_PLACE_RESERVE));
}

void DrawLevel(Graphics& g, const Enemy& monster, int centerX, int y) {
    AppData& apdat = AppData::GetInstance();
    const bool locked = monster.ChekcLimit();
    // The number moves 7 to the left to make room for the padlock.
    apdat.DrawNumImage(g, RESCOM_SEB_NUM_YELLOW_2, monster.Lv_, centerX - (locked ? 7 : 0), y, 0,
                       Graphics::ANCHOR_CENTER);
    if (locked) DrawCommon(g, centerX + 4, y - 2, RESCOM_SEB_LOCK_MARK, 0);
}

void DrawVital(Graphics& g, int now, int max, int rightX, int y) {
    AppData::GetInstance().DrawNumImage(g, IsLow(now, max) ? RESCOM_SEB_NUM_LOW_HP : RESCOM_SEB_NUM_BLUE, now, rightX,
                                        y, 0, Graphics::ANCHOR_RIGHT);
}

void DrawVitalBar(Graphics& g, int now, int max, int x, int y, int width) {
    SubForm::FillRect(g, x, y, width, 2, Rgb(0x0B6C4A));
    // The division rounds down, so a width of 28 at a ratio of 3 gives 0 and no fill is drawn.
    const int filled = width * AppData::GetRatio(now, max) / 100;
    if (filled > 0) SubForm::FillRect(g, x, y, filled, 2, IsLow(now, max) ? Rgb(0xFB4E16) : Rgb(0x1AFFAE));
}

void DrawCellCursor(Graphics& g, const Rect& cell, int edge, int middle) {
    // Three nested outlines, each one pixel further out on every side; only the second takes the
    // middle colour.
    for (int out = 0; out < 3; out++) {
        SubForm::DrawRect(g, cell.X - out, cell.Y - out, cell.Width + 2 * out, cell.Height + 2 * out,
                          out == 1 ? middle : edge);
    }
}

// Without its outline the pale name is lost on the window.
void DrawGainName(Graphics& g, int name, int x, int y) {
    g.SetColor(Rgb(0x262E78));
    g.DrawText(Enemy::GetParamName(name, false), x, y, 38, Graphics::ANCHOR_DEFAULT);
}

void DrawGoOnMark(Graphics& g, int frame, int x, int y) {
    if (IsBlinkOn(frame)) DrawCommon(g, x, y, RESCOM_SEB_MINI_ARW, FRAME_ARROW_DOWN);
}

}  // namespace sorel::game::companions

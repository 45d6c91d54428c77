/*
 * Supports the putting on of a piece: the check, the result window and the slot bars. A caller
 * asks ApproveEquip first, sets frame_ back to zero, then runs ProEquipResult and DrawEquipResult
 * side by side on that counter until the first returns true. The change itself is left to the
 * caller, so the wearer drawn and questioned here is still the one from before.
 */
#include "game/subscreens/companions/Equipping.h"

#include "base/math/Graph.h"
#include "game/ids/Events.h"
#include "game/ids/ResEnemy.h"
#include "game/ids/ResWindow.h"
#include "game/ids/SoftKeys.h"
#include "game/state/data/Skill.h"
#include "game/state/events/FixEvent.h"
#include "game/state/lib/ScopedClip.h"

namespace sorel::game {
namespace {

constexpr int SLOT_PITCH = 20;
constexpr int RESULT_OPENING_FRAMES = 5;
constexpr int RESULT_WIDTH = 190, RESULT_HEIGHT = 109;

// Gives the x behind them.
int DrawSlots(Graphics& g, int count, int frame, int x, int y) {
    for (int i = 0; i < count; i++, x += SLOT_PITCH) {
        DrawWindowItem(g, x, y, RESWINDOW_EQUIP_SLOT, frame);
    }
    return x;
}

int DrawSlots(Graphics& g, const Equip& piece, int x, int y) {
    return DrawSlots(g, piece.GetSlotNum(), piece.type_ == Equip::TYPE_WEPON ? FRAME_SLOT_WEAPON : FRAME_SLOT_ACCESSORY,
                     x, y);
}

// An offset added to y that shrinks from depth to 0, so a text comes up from below into its place.
int Rise(int depth, int frame) { return Graph::Easing(depth, 0, 10, frame, 80); }

void DrawBonuses(Graphics& g, const Equip& piece, int frame) {
    for (int i = 0; i < std::ssize(companions::GAIN_NAMES); i++) {
        const int x = 23 + 84 * (i % 2), y = 36 + 17 * (i / 2);
        companions::DrawGainName(g, companions::GAIN_NAMES[i], x, y);
        // The index of a name is also the index of the piece's parameter, so GAIN_NAMES must keep
        // the order that GetParam expects.
        const int bonus = piece.GetParam(i);
        if (bonus < 1) continue;
        // Hides the number until it has risen: the fourth starts 40 lower, while the clip ends 14
        // below y, so the later ones show up later.
        const ScopedClip clip(g, x + 40, y - 6, 45, 20);
        g.DrawString(fmt::format("+{}", bonus), x + 42, y + Rise(10 * (i + 1), frame), Graphics::ANCHOR_DEFAULT,
                     AppData::DEF_COLOR_WHITE);
    }
}

void DrawTaughtSkill(Graphics& g, const Equip& piece, const Enemy& wearer, int frame) {
    if (piece.skill_ == -1) return;
    Skill& skill = AppData::GetInstance().skillList_[piece.skill_];
    if (wearer.CheckSkill(&skill)) return;
    const ScopedClip clip(g, 0, 82, RESULT_WIDTH, 24);
    DrawTextIn(g, *Filled("<0>を覚えた", skill.name_), 17, 89 + Rise(60, frame), 156, AppData::DEF_COLOR_WHITE,
               Graphics::ANCHOR_CENTER);
}

}  // namespace

void SubForm::DrawEquipSlot(Graphics& g, Enemy& enemy, int x, int y, int leaveOut) {
    for (int i = 0; i < enemy.equip_.Size(); i++) {
        if (i != leaveOut) x = DrawSlots(g, *enemy.GetEquip(i), x, y);
    }
    DrawSlots(g, enemy.GetEquipEmptySlot(leaveOut), FRAME_SLOT_FREE, x, y);
}

namespace companions {

bool ApproveEquip(SubForm& form, const Enemy& wearer, Ptr<Equip> piece, int replaced) {
    const int verdict = wearer.CheckEquip(piece, replaced);
    if (verdict == Enemy::EQUIP_ERR_SLOT_OVER) form.Push("装備ｽﾛｯﾄが足りません");
    if (verdict == Enemy::EQUIP_ERR_WEPON_OVER) {
        form.Push("武器は二つ装備できません");
        form.apdat_->eventList_[EV_WEPON_OVER].ExeEvent();
    }
    return verdict == Enemy::EQUIP_ERR_NO;
}

bool ProEquipResult(SubForm& form) {
    constexpr int SKIPPABLE_FRAMES = 10, SETTLED_FRAME = 20;
    form.SetSoftLabel(SOFT_NONE, SOFT_NONE);
    SubForm::Count(form.frame_);
    if (!form.IsDecide()) return false;
    // A press in the first ten frames only finishes the animation: at frame 6 it sets 20 and
    // returns false, and the next press, at 21, closes the window.
    if (form.frame_ > SKIPPABLE_FRAMES) return true;
    form.frame_ = SETTLED_FRAME;
    return false;
}

void DrawEquipResult(Graphics& g, const Equip& piece, Enemy& wearer, int frame) {
    const auto [left, top] = SubForm::DrawMoveWindow(g, wearer.name_, SubForm::WINDOW_OFFSET_Y, RESULT_WIDTH,
                                                     RESULT_HEIGHT, frame, RESULT_OPENING_FRAMES, false);
    if (frame <= RESULT_OPENING_FRAMES) return;
    // From here the content counts from 1, and the settled frame 20 becomes 15, past the ten
    // frames given to Rise.
    frame -= RESULT_OPENING_FRAMES;
    g.SetOrigin(left, top);
    wearer.Draw(g, 18, 31, 0, RESENEMY_SEB_WALK_RIGHT, 0);
    DrawTextIn(g, *Filled("<0>を装備した", piece.name_), 37, 19, 146, AppData::DEF_COLOR_WHITE,
               Graphics::ANCHOR_CENTER);
    DrawBonuses(g, piece, frame);
    DrawTaughtSkill(g, piece, wearer, frame);
    DrawGoOnMark(g, frame, 179, 100);
    SubForm::AddDecideTouch();
}

void DrawSlotPreview(Graphics& g, const Enemy& wearer, Ptr<Equip> piece, int x, int y, int replaced) {
    if (wearer.CheckEquip(piece, replaced) != Enemy::EQUIP_ERR_NO) return;
    // The replaced piece is left out of the count, just as DrawEquipSlot leaves it out of the bar:
    // with three other slots taken and x at 111 the preview starts at 171.
    DrawSlots(g, *piece, x + SLOT_PITCH * wearer.GetEquipSlot(replaced), y);
}

}  // namespace companions
}  // namespace sorel::game

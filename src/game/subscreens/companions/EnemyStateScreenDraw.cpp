/*
 * Draws the details of one monster, page by page, for the status list, the question about a newly
 * tamed one and the farewell. SubForm::DrawEnemyState chooses the window by type_, draws a header,
 * then the page that Page() names and last the commands at the foot. The helpers read the form and
 * the monster that Shown() finds. Touch areas are registered while drawing, so what can be tapped
 * follows from that pass, and later areas lie above earlier ones.
 */
#include "game/ids/Balloons.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResEnemy.h"
#include "game/ids/ResEvent.h"
#include "game/ids/ResWindow.h"
#include "game/screens/shell/GameView.h"
#include "game/state/data/Area.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Island.h"
#include "game/state/data/Skill.h"
#include "game/state/lib/ScopedClip.h"
#include "game/subscreens/companions/EnemyStateScreen.h"

namespace sorel::game {
namespace {

using namespace companions;
using namespace companions::status;

constexpr int BLUE = AppData::COLOR_FONT_BLUE, GRAY = AppData::COLOR_FONT_GRAY, BLACK = AppData::COLOR_FONT_BLACK;

// Other languages need more letters than Japanese does.
void DrawSmallAbroad(Graphics& g, const std::string& text, int x, int y, int width, int color,
                     int anchor = Graphics::ANCHOR_DEFAULT) {
    static const TextFormat SMALL("10");
    g.SetColor(color);
    g.DrawText(SMALL, text, x, y, width, anchor);
}

// The stars count from zero: a racialLv_ of 2 lights the stars 0, 1 and 2, three in all, and even
// rank 0 has one. For a new friend the lit ones go out and come back with the blink of frame_; for
// the other types they stay lit.
void DrawRank(SubForm& form, Graphics& g, const Enemy& shown) {
    const bool lit = form.type_ != SubForm::TYPE_NEW_FRIEND || IsBlinkOn(form.frame_);
    DrawTextIn(g, "ﾗﾝｸ", Language::Japanese() ? 122 : 110, 26, 31, BLUE);
    for (int i = 0; i < Enemy::RACIAL_MAX_LV; i++) {
        DrawCommon(g, 148 + 10 * i, 32, RESCOM_SEB_STAR,
                   lit && i <= shown.racialLv_ ? FRAME_STAR_LIT : FRAME_STAR_UNLIT);
    }
}

// --- The state ---

void DrawPicture(SubForm& form, Graphics& g, Enemy& shown) {
    SubForm::DrawRect(g, 14, 44, 76, 55, Rgb(0xCBCBCB));
    // The clip starts one pixel inside the frame, so neither backdrop nor monster paints over its
    // left and top edges. The order below gives the depth: back of the meadow, monster, then the
    // front, which overlaps the monster.
    const ScopedClip clip(g, 15, 45, 75, 54);
    form.resEvent_->DrawSeb(g, 14, 22, RESEVENT_SEB_BACKDROP, FRAME_MEADOW_BACK);
    shown.Draw(g, 53, 93, 0, RESENEMY_SEB_WALK_RIGHT, PlayMonsterSeb(RESENEMY_SEB_WALK_RIGHT));
    form.resEvent_->DrawSeb(g, 14, 22, RESEVENT_SEB_BACKDROP, FRAME_MEADOW_FRONT);
}

void DrawWisdom(Graphics& g, int wisdom) {
    AppData::DrawBalloonWith(g, BALLOON_KASHIKOSA, 52, 60, 18, [wisdom](Graphics& to, int, int right) {
        AppData::GetInstance().DrawNumImage(to, RESCOM_SEB_NUM_BLUE, wisdom, right, -16, 0, Graphics::ANCHOR_RIGHT);
    });
}

void DrawGaugeLabel(Graphics& g, const std::string& label, int y) {
    // The pale copy lies one pixel lower and must come first, or it would cover the blue letters
    // instead of edging them.
    g.DrawString(label, 108, y + 1, Graphics::ANCHOR_DEFAULT, Rgb(0xD1D1D1));
    g.DrawString(label, 108, y, Graphics::ANCHOR_DEFAULT, BLUE);
}

void DrawGauge(SubForm& form, Graphics& g, int now, int max, int barY) {
    const int y = barY - 11;
    DrawVital(g, now, max, 156, y);
    DrawWindowItem(g, 157, y, RESWINDOW_SLASH, FRAME_NUM_SLASH);
    form.apdat_->DrawNumImage(g, RESCOM_SEB_NUM_BLUE, max, 164, y);
    DrawVitalBar(g, now, max, 131, barY, 56);
}

void DrawGauges(SubForm& form, Graphics& g, const Enemy& shown) {
    SubForm::DrawExBox(g, 95, 44, 114, 56);
    DrawGaugeLabel(g, "LV", 48);
    DrawGaugeLabel(g, "HP", 67);
    DrawGaugeLabel(g, "MP", 86);
    DrawLevel(g, shown, 158, 47);
    // exp_ is a running total, so the experience at which this level began is taken off both
    // sides. If the level began at 100 and the next needs 150, a total of 120 means 20 out of 50,
    // or 40 percent.
    const int reached = Enemy::GetLvExp(shown.Lv_);
    const int percent = AppData::GetRatio(shown.exp_ - reached, Enemy::GetLvExp(shown.Lv_ + 1) - reached);
    SubForm::FillRect(g, 131, 58, 56, 2, Rgb(0x0B3E63));
    // Whole pixels only: 40 percent gives 56 * 40 / 100 = 22, and 1 percent rounds down to 0, when
    // no bar is drawn.
    if (const int filled = 56 * percent / 100) SubForm::FillRect(g, 131, 58, filled, 2, Rgb(0x42C2E2));
    DrawGauge(form, g, shown.battleHP_, shown.GetParam(Enemy::PARAM_HP_MAX), 77);
    DrawGauge(form, g, shown.battleMP_, shown.GetParam(Enemy::PARAM_MP_MAX), 95);
}

void DrawTraits(SubForm& form, Graphics& g, const Enemy& shown) {
    struct Trait {
        int name, param;
    };
    // Pairs the id of a name with the id of its value, because the two are looked up by different
    // methods. The order here is the order on the page: ATK and DEF above, SPD and WORK below.
    constexpr std::array<Trait, 4> TRAITS = {{{Enemy::NAME_ATK, Enemy::PARAM_ATK_MAX},
                                              {Enemy::NAME_DEF, Enemy::PARAM_DEF_MAX},
                                              {Enemy::NAME_SPD, Enemy::PARAM_SPD_MAX},
                                              {Enemy::NAME_WORK, Enemy::PARAM_WORK_MAX}}};
    const bool japanese = Language::Japanese();
    SubForm::FillRect2(g, 12, 102, 197, 44, COLOR_DIVIDER, Rgb(0xFFFFFF));
    DrawSmallAbroad(g, "性格", 17, 110, 34, BLUE);
    DrawSmallAbroad(g, shown.GetPersonalityStr(), japanese ? 47 : 54, 110, japanese ? 54 : 48, BLACK);
    DrawSmallAbroad(g, "特徴", 17, 129, 34, BLUE);
    shown.DrawFeature(g, japanese ? 60 : 54, 129, BLUE, 36);
    for (int i = 0; i < std::ssize(TRAITS); i++) {
        const int x = 105 + 53 * (i % 2), y = 111 + 19 * (i / 2);
        DrawSmallAbroad(g, Enemy::GetParamVeryShortName(TRAITS[i].name), x, y - 1, 18, BLUE);
        form.apdat_->DrawNumImage(g, RESCOM_SEB_NUM_YELLOW_2, shown.GetParam(TRAITS[i].param), x + 32, y, 0,
                                  Graphics::ANCHOR_CENTER);
    }
}

void DrawStatePage(SubForm& form, Graphics& g, Enemy& shown) {
    DrawPicture(form, g, shown);
    DrawGauges(form, g, shown);
    DrawTraits(form, g, shown);
    // Last, because the balloon lies over the picture and must not be cut by the picture's clip,
    // which ended with DrawPicture.
    DrawWisdom(g, shown.GetParam(Enemy::PARAM_WISE));
}

// --- The equipment ---

void DrawEquipRow(SubForm& form, Graphics& g, const Enemy& shown, int row) {
    const int y = 47 + 15 * row;
    if (CanChange(form)) {
        const bool focused = row == EquipRow(form);
        GameView::AddTouch(g, GameView::ID_DLGSEL, 14, y - 1, 192, 15, SubForm::Tv(GameView::VALUE_1, row),
                           TouchOption::Create(TouchOption::FLAG_MARKER));
        SubForm::FillCommandArea(g, focused, 14, y - 1, 192, 15, {});
    }
    const Ptr<Equip> piece = shown.GetEquip(row);
    // No piece here means the extra row that CountEquipRows adds while a slot is free, not an
    // error. It must leave before the lines below, which read the piece.
    if (!piece) return DrawAcross(g, "装備を追加する", y, BLACK);
    DrawTextIn(g, *Filled("ｽﾛｯﾄ<0>", row + 1), 22, y, 44, BLUE);
    piece->DrawIcon(g, 68, y - 2);
    DrawTextIn(g, piece->name_, 89, y, 84, BLACK);
    form.apdat_->DrawNumStar(g, piece->GetSlotNum(), 184, y + 6);
}

void DrawFreeSlots(SubForm& form, Graphics& g, int free) {
    constexpr int Y = 133, STAR_WIDTH = 22;
    static const std::string BEFORE = "あと", AFTER = "まで装備できます";
    // The two texts and the 22 pixels for star and number are centred as one line. Widths of 24
    // and 96 make 142 in all, so the line starts 71 left of CENTER_X and the star's part 24 after
    // that.
    const int left = CENTER_X - (g.StringWidth(BEFORE) + STAR_WIDTH + g.StringWidth(AFTER)) / 2;
    const int x = left + g.StringWidth(BEFORE);
    g.DrawString(BEFORE, left, Y, Graphics::ANCHOR_DEFAULT, GRAY);
    DrawCommon(g, x + 8, Y + 6, RESCOM_SEB_STAR, FRAME_STAR_LIT);
    form.apdat_->DrawNumImage(g, RESCOM_SEB_NUM_MINI, free, x + 12, Y + 5);
    g.DrawString(AFTER, x + STAR_WIDTH, Y, Graphics::ANCHOR_DEFAULT, GRAY);
}

void DrawEquipHelp(SubForm& form, Graphics& g, const Enemy& shown) {
    const Ptr<Equip> piece = shown.GetEquip(EquipRow(form));
    // The row for adding has no piece, and a piece may lack an explanation; both cases show the
    // free slots instead, with a single hint. A piece with a text gets the two hints below, for
    // changing it and for taking it off.
    if (!piece || piece->explain_.empty()) {
        DrawFreeSlots(form, g, shown.GetEquipEmptySlot());
        return DrawHint(g, "タッチで装備の変更");
    }
    DrawAcross(g, *piece->GetExplain(), 133, GRAY);
    DrawSmallAbroad(g, "タッチ", 16, FOOTER_Y, 38, GRAY, Graphics::ANCHOR_RIGHT);
    DrawSmallAbroad(g, "装備の変更", 58, FOOTER_Y, 66, BLUE);
    static const std::string LEFT_KEY = "左ｿﾌﾄｷｰ";
    DrawSmallAbroad(g, LEFT_KEY, 128, FOOTER_Y, 45, GRAY, Graphics::ANCHOR_RIGHT);
    DrawSmallAbroad(g, "外す", 177, FOOTER_Y, 38, BLUE);
}

void DrawEquipPage(SubForm& form, Graphics& g, const Enemy& shown) {
    // The line is printed without a look at equip_, so it counts on a new friend wearing nothing;
    // the row of a piece, at y 47, would run into it.
    if (form.type_ == SubForm::TYPE_NEW_FRIEND) DrawAcross(g, "何も装備していません", 51, GRAY);
    for (int row = 0; row < CountEquipRows(form); row++) DrawEquipRow(form, g, shown, row);
    SubForm::FillRect(g, 13, 128, 196, 1, COLOR_RULE);
    // Help goes with the right to change. A status form in another mode gets the warning about
    // battle instead, and the question and the farewell get neither.
    if (CanChange(form)) {
        DrawEquipHelp(form, g, shown);
    } else if (form.type_ == SubForm::TYPE_ENEMY_STATE) {
        DrawAcross(g, "戦闘中は変更できません", FOOTER_Y, COLOR_WARNING);
    }
}

// --- The skills, and where it was tamed ---

void DrawSkillPage(SubForm& form, Graphics& g, const Enemy& shown) {
    constexpr int COLUMN_PITCH = 103, MOST_BELOW_HEADINGS = 10;
    // Ten skills make five rows, the last at 68 + 16 * 4 = 132. From the eleventh on the headings
    // are left out and the rows start at 50, so that the sixth lands at 130.
    const bool crowded = shown.skill_.Size() > MOST_BELOW_HEADINGS;
    if (!crowded) {
        for (const int x : {0, COLUMN_PITCH + 1}) {
            DrawSmallAbroad(g, "名称", x + 26, 48, 38, BLUE);
            DrawSmallAbroad(g, "消費MP", x + 61, 48, 42, BLUE, Graphics::ANCHOR_RIGHT);
        }
        SubForm::FillRect(g, 13, 62, 196, 1, COLOR_RULE);
    }
    if (shown.skill_.IsEmpty()) DrawAcross(g, "何も覚えていません", 98, Rgb(0x7C7C7C));
    for (int i = 0; i < shown.skill_.Size(); i++) {
        const Skill& skill = form.apdat_->skillList_[shown.skill_[i][Enemy::SKILL_ID]];
        const int x = 15 + COLUMN_PITCH * (i % 2), y = (crowded ? 50 : 68) + 16 * (i / 2);
        DrawSmallAbroad(g, skill.name_, x, y, 72, BLACK);
        form.apdat_->DrawNumImage(g, RESCOM_SEB_NUM_BLUE, skill.useMP_, x + 88, y + 1, 0, Graphics::ANCHOR_RIGHT);
    }
    if (form.type_ == SubForm::TYPE_ENEMY_STATE) DrawHint(g, "ﾚﾍﾞﾙｱｯﾌﾟや装備品で特技を覚えます");
}

void DrawAreaPage(SubForm& form, Graphics& g, const Enemy& shown) {
    // Either may be empty, when the ids name nothing in the lists; dashes then stand in for the
    // name.
    const Ptr<Island> island = form.apdat_->islandList_.Find(shown.captureIsland_);
    const Ptr<Area> area = form.apdat_->areaList_.Find(shown.captureArea_);
    DrawTextIn(g, "捕まえた場所", 15, 66, 76, BLUE, Graphics::ANCHOR_CENTER);
    SubForm::FillRect(g, 95, 45, 111, 56, COLOR_DIVIDER);
    DrawTextIn(g, island ? std::string_view(island->GetName()) : "--", 113, 59, 90, GRAY);
    DrawTextIn(g, area ? std::string_view(area->name_) : "--", 113, 76, 90, GRAY);
    SubForm::DrawRect(g, 12, 104, 197, 40, Rgb(0xDDC7C0));
    TextLayout::Draw(g, shown.GetKind().explain_, 16, 107, 190, 34, BLACK, 2,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, false);
}

// --- The commands below the box ---

// The window: who clicks beside it wants something else.
void AddFollowTouch(Graphics& g) {
    GameView& view = GameView::GetInstance();
    GameView::AddTouch(g, GameView::ID_KEYCLICK, (view.GetGameWidth() - WINDOW_WIDTH) / 2,
                       (view.GetGameHeight() - WINDOW_HEIGHT) / 2 + SubForm::WINDOW_OFFSET_Y, WINDOW_WIDTH,
                       WINDOW_HEIGHT);
}

void DrawFarewellCommand(Graphics& g) {
    const Rect box(77, 153, 57, 15);
    SubForm::FillRect(g, box.X, box.Y, box.Width, box.Height, AppData::COLOR_COMMAND_BG);
    DrawWindowItem(g, 81, 168, RESWINDOW_FAREWELL_HAND, 0);
    DrawWindowItem(g, 141, 161, RESWINDOW_ARROWHEAD, 0);
    DrawTextIn(g, "別れる", 90, FOOTER_Y, 41, COLOR_WARNING, Graphics::ANCHOR_CENTER);
    SubForm::AddTouch(g, box, SubForm::Click());
}

// A click too many must not send anybody away, so the first one only marks "let go".
void DrawNewFriendCommand(SubForm& form, Graphics& g, int answer, const std::string& text, int centerX) {
    // result_ serves as the cursor while the question is open: the command whose answer it holds
    // is drawn as the active one.
    const bool active = form.result_ == answer;
    const int value = SubForm::Tv(GameView::VALUE_RESLUT, answer);
    g.SetColor(BLACK);
    form.DrawCommand(g, text, centerX, FOOTER_Y, Graphics::ANCHOR_CENTER, active, active,
                     answer == NEW_FRIEND_RELEASE ? SubForm::Drug_sel(value, 0) : SubForm::Drug(value));
}

void DrawCommands(SubForm& form, Graphics& g) {
    if (form.type_ == SubForm::TYPE_ENEMY_GOOD_BAY) return DrawFarewellCommand(g);
    if (form.type_ == SubForm::TYPE_NEW_FRIEND) {
        DrawNewFriendCommand(form, g, NEW_FRIEND_KEEP, "仲間にする", 75);
        DrawNewFriendCommand(form, g, NEW_FRIEND_RELEASE, "逃がす", 157);
    } else if (GetFollowable(form)) {
        // Asked with the same condition as the touch area in DrawEnemyState, so the text appears
        // only where a tap is taken.
        DrawHint(g, "タッチで追跡します");
    }
}

}  // namespace

void SubForm::DrawEnemyState(Graphics& g) {
    static const std::string TITLE = "仲間のステータス", NEW_FRIEND = "あたらしい仲間";
    if (GetFollowable(*this)) AddFollowTouch(g);  // first, since the arrows and the scroll bar lie above it
    if (type_ == TYPE_NEW_FRIEND) {
        apdat_->DrawWindow(g, WINDOW_WIDTH, WINDOW_HEIGHT, WINDOW_OFFSET_Y, NEW_FRIEND, true);
    } else if (!list1_.empty()) {
        DrawWindow(g, WINDOW_WIDTH, WINDOW_HEIGHT, WINDOW_OFFSET_Y, TITLE, focus_, list1_.Length(), true);
    } else {
        return;
    }
    // Shown reads list1_[focus_] for the types with a list, so an empty list has to leave before
    // this line.
    Enemy& shown = Shown(*this);
    DrawPartyPlate(g, shown, 11, 30);
    DrawTextIn(g, shown.name_, 33, 26, 72, COLOR_FONT_BROWN);
    if (Page(*this) == ENEMY_STATE_PAGE_EQUIP) {
        DrawEquipSlot(g, shown, 111, 23);
    } else {
        DrawRank(*this, g, shown);
    }
    DrawScroll(g, 215, 44, 109, ENEMY_STATE_PAGE_ALL, 1);
    DrawListBox(g);
    switch (Page(*this)) {
        case ENEMY_STATE_PAGE_STATE:
            DrawStatePage(*this, g, shown);
            break;
        case ENEMY_STATE_PAGE_EQUIP:
            DrawEquipPage(*this, g, shown);
            break;
        case ENEMY_STATE_PAGE_SKILL:
            DrawSkillPage(*this, g, shown);
            break;
        default:
            DrawAreaPage(*this, g, shown);
    }
    DrawCommands(*this, g);
}

}  // namespace sorel::game

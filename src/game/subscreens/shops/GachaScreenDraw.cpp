/*
 * Draws the lottery in layers from back to front: window and sign, the stage with capsules and
 * curtain, the clerk, then a caption or the courses. It reads processStep_ and, for the result,
 * tmpStep_ to decide what appears, while positions and visibility come from the capsules that the
 * lottery's steps update. Touch areas are added along with the pictures, so they exist just in the
 * steps that draw them.
 */
#include "game/ids/Balloons.h"
#include "game/ids/ResEnemy.h"
#include "game/ids/ResGame.h"
#include "game/island/player/Player.h"
#include "game/state/data/Client.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/subscreens/companions/CompanionParts.h"
#include "game/subscreens/items/ListParts.h"
#include "game/subscreens/shops/Gacha.h"

namespace sorel::game {

using namespace gacha;

namespace {

constexpr int CLIENT_CLERK = 4;
constexpr int BAR_SIZE = 33;
constexpr Rect STAGE(23, 47, 178, 78);

void DrawSign(AppData& apdat, Graphics& g) {
    DrawWindowItem(g, 7, 21, RESWINDOW_GACHA_SIGN);
    for (const int x : {40, 182}) apdat.resGame_->DrawSeb(g, x, 38, RESGAME_SEB_CASKET, 0);
    DrawCentered(g, "おまかせ人材ｾﾝﾀｰ", LIST_CENTER_X, 26, 120, Rgb(0x582102));
}

void DrawPrize(AppData& apdat, Graphics& g, const Capsule& capsule) {
    const Prize& prize = capsule.prize;
    const int x = capsule.prizeX;
    // The capsule's x is the middle of the prize and FLOOR_Y the ground it stands on, so an icon
    // starts 8 to the left and 16 above.
    if (prize.kind == Prize::ITEM) apdat.consList_[prize.id].DrawIcon(g, x - 8, FLOOR_Y - 16);
    if (prize.kind == Prize::EQUIP) apdat.equipList_[prize.id].DrawIcon(g, x - 8, FLOOR_Y - 16);
    if (prize.kind != Prize::MONSTER) return;
    apdat.enemyList_[prize.id].Draw(g, x, FLOOR_Y, 0, RESENEMY_SEB_WALK_RIGHT, capsule.prizeFrame);
    DrawCommon(g, x - 12, FLOOR_Y - 1, RESCOM_SEB_LEVEL, 0);
    // For the chosen capsule this is the level already lowered by Award; the others show the level
    // they were filled with.
    DrawNumber(g, RESCOM_SEB_NUM2, prize.level, x + 3, FLOOR_Y - 2);
}

void DrawChoiceMarks(SubForm& form, Graphics& g, int x, int y) {
    // Moves the arrows outwards by 1 and back: draw_ from 0 to 11 gives 0, from 12 to 23 gives 1.
    const int swing = form.draw_ / 12 % 2;
    DrawCommon(g, x - 23 - swing, y - 27, RESCOM_SEB_SCROLL_ARROW, FRAME_ARROW_LEFT);
    DrawCommon(g, x + 29 + swing, y - 27, RESCOM_SEB_SCROLL_ARROW, FRAME_ARROW_RIGHT);
    DrawCommon(g, x + 25, y - 16, RESCOM_SEB_FINGER_L);
}

void DrawCapsule(SubForm& form, Graphics& g, int index) {
    const Capsule& capsule = CapsulesOf(form)[index];
    const bool choosing = form.processStep_ == ITEM_SELECT;
    const bool rising = form.processStep_ == RESULT && form.tmpStep_ == CAPSULES_RISE;
    const bool chosen = index == Choice(form);
    // The prize is drawn before its capsule, which then covers it until it rises. prizeShown stays
    // false until the rise begins, so nothing shows while the game waits for the player.
    if (capsule.prizeShown) {
        // During the rise there are two bars: this one stays with the prize on the floor, the one
        // below travels with the capsule.
        if (chosen && rising) DrawSelectionBar(g, Rect(capsule.prizeX - 16, FLOOR_Y - 31, BAR_SIZE, BAR_SIZE));
        DrawPrize(*form.apdat_, g, capsule);
    }
    // An opened capsule is gone, but its prize above has been drawn if it is the chosen one.
    if (capsule.open) return;
    const int x = capsule.homeX, y = capsule.y;
    const Rect bar(x - 16, y - 35, BAR_SIZE, BAR_SIZE);
    if (chosen && (choosing || rising)) DrawSelectionBar(g, bar);
    DrawWindowItem(g, x, y, RESWINDOW_GACHA_CAPSULE);
    if (chosen && choosing) DrawChoiceMarks(form, g, x, y);
    // The areas end with the choosing step. A later tap on a capsule must not move the choice,
    // because its prize has already been awarded.
    if (choosing) SubForm::AddTouch(g, bar, SubForm::Drug(SubForm::Tv(GameView::VALUE_2, index)));
    DrawNumber(g, RESCOM_SEB_NUM3, index + 1, x, y - 23, Graphics::ANCHOR_CENTER);
}

void DrawStage(SubForm& form, Graphics& g) {
    // The border lies one pixel outside the stage, so it has to be drawn before the clip is set.
    g.DrawRect(STAGE.X - 1, STAGE.Y - 1, STAGE.Width + 1, STAGE.Height + 1, Rgb(0xA68932));
    // Lets the capsules vanish at the top. At their final y of 20 they are above the stage, which
    // begins at 47.
    g.SetClip(STAGE.X, STAGE.Y, STAGE.Width, STAGE.Height);
    DrawWindowItem(g, STAGE.X, STAGE.Y, RESWINDOW_GACHA_WALL);
    for (int i = 0; i < CAPSULES; i++) DrawCapsule(form, g, i);
    // Comes after the capsules so that the closed curtain hides them.
    DrawWindowItem(g, STAGE.X, STAGE.Y, RESWINDOW_GACHA_CURTAIN, CurtainFrame(form));
    // The clerk and the captions lie partly or wholly outside the stage and would be cut off if
    // the clip stayed.
    g.ClearClip();
}

void DrawClerk(SubForm& form, Graphics& g) {
    form.apdat_->clientList_[CLIENT_CLERK].Draw(g, 191, 123);
    if (form.processStep_ == COURSE_SELECT) AppData::DrawBalloon(g, BALLOON_IRASSYAI, 190, 106);
    if (form.processStep_ == CURTAIN_OPEN) AppData::DrawBalloon(g, BALLOON_START, 190, 106);
}

void DrawCaption(Graphics& g, std::string_view text) {
    DrawCentered(g, text, LIST_CENTER_X, 132, 192, AppData::COLOR_FONT_GRAY);
}

void DrawCourses(SubForm& form, Graphics& g) {
    static const Array<std::string> NAMES = {"格安コース", "高級コース"};
    static const Array<std::string> PROMISES = {"<0><1>枚で普通の仲間がみつかるかも",
                                                "<0><1>枚でいい仲間がみつかるかも"};
    // The caption follows the marked course: its price, 5 or 12, replaces the second placeholder
    // and the name of the medals the first.
    DrawCaption(g, *Filled(PROMISES[form.select_], Player::GetPointName(Player::GOLD), GACHA_COST.at(form.select_)));
    for (int course = 0; course < COURSE_END; course++) {
        // The two bars start at 15 and 121.
        const Rect bar(15 + 106 * course, 154, 84, LIST_ROW_HEIGHT);
        if (course == form.select_) DrawSelectionBar(g, bar);
        DrawPurseIcon(g, Player::GOLD, bar.X + 2, bar.Y);
        DrawTextIn(g, NAMES[course], bar.X + 18, bar.Y + 2, 64, AppData::COLOR_FONT_BLACK);
        SubForm::AddTouch(g, bar,
                          SubForm::Drug_sel(SubForm::Tv(GameView::VALUE_SELECT, course), 0));  // shows its price
        if (course == form.select_) DrawCommon(g, bar.X + 91, bar.Y + 7, RESCOM_SEB_FINGER_L);
    }
}

void DrawResult(SubForm& form, Graphics& g) {
    // The slide has neither a caption nor a touch area from here.
    if (form.tmpStep_ == PRIZE_SLIDES) return;
    SubForm::AddDecideTouch();
    if (form.tmpStep_ != CAPSULES_RISE) companions::DrawGoOnMark(g, form.draw_, 207, 162);
    // The prize is named in the last step alone; while waiting and during the rise the caption
    // just invites the player to open the capsule.
    if (form.tmpStep_ != PRIZE_SHOWN) return DrawCaption(g, "さぁ、開封してみましょう!");
    DrawCaption(g, *Filled("｢<0>｣を手に入れました", Chosen(form).prize.Name()));
}

}  // namespace

void SubForm::DrawGacha(Graphics& g) {
    DrawListWindow(g, "運試し");
    DrawSign(*apdat_, g);
    DrawListBox(g);
    DrawStage(*this, g);
    DrawClerk(*this, g);
    if (processStep_ == COURSE_SELECT) DrawCourses(*this, g);
    if (processStep_ == ITEM_SELECT) DrawCaption(g, "好きな番号を選んでください");
    if (processStep_ == RESULT) DrawResult(*this, g);
}

}  // namespace sorel::game

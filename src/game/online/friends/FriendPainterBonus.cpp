// The animated screens: the results on their little stage, and the offers that slide in on a band.
#include "base/math/Graph.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResFriend.h"
#include "game/online/friends/FriendPainter.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"
#include "text/language/FilledText.h"

namespace sorel::game {
namespace {

// DrawStage shows one sparks picture for 4 frames, so 16 frames cover pictures 0 to 3.
constexpr int SPARKS_FRAMES = 16;
// The frames of DrawOffer at which the title and then the panel begin to slide in. Each slide
// counts its own frames from there.
constexpr int TITLE_FRAME = 8, PANEL_FRAME = 16;

// Used for the messages that contain a friend's name; the ticket message in DrawResult is centred
// in every language.
int MessageAnchor() { return Language::Japanese() ? Graphics::ANCHOR_LEFT : Graphics::ANCHOR_CENTER; }

// From the left to the middle of the view.
int SlideIn(int width, int frame) { return Graph::Easing(-width, (GameForm::VIEW_W - width) / 2, 8, frame, 80); }

}  // namespace

// Does nothing without a save or at quality 0. The black is blended rather than painted solid, so
// the screen beneath stays visible but dimmer; the two weights add up to 255. Origin and render
// mode are pushed and popped in mirrored order, so the caller's settings survive.
void FriendPainter::Darken() {
    const Own<Property>& save = form_.apdat_->save_;
    if (!save || save->ints[SAVEI_QUALITY] == 0) return;
    g.PushOrigin(0, 0, false);
    g.PushRenderMode(Graphics::OP_ADD, 48, 207);
    g.FillRect(GameForm::VIEW_X, GameForm::VIEW_Y, GameForm::VIEW_W, GameForm::VIEW_H, Graphics::BLACK);
    g.PopRenderMode();
    g.PopOrigin();
}

// The number is centred at a fixed offset from the ticket. getY is separate because the callers
// set the GET picture at different heights: 3 below the ticket's y in DrawResult, 2 below it in
// DrawOfferedBonus.
void FriendPainter::DrawAmount(int amount, int ticketX, int ticketY, int getY) {
    FriendForm::resFriend_->DrawSeb(g, ticketX, ticketY, RESFRIEND_SEB_TICKET);
    DrawNumImage(g, RESFRIEND_SEB_NUM_TICKET, amount, ticketX + 28, ticketY + 3, 0, Graphics::ANCHOR_CENTER);
    Picture(RESFRIEND_SEB_GET, ticketX + 39, getY);
}

// --- The results ---

void FriendPainter::DrawStage(const BoxedWindow& box, int sparksX) {
    // Negative until the jump begins. Until then the assistant is held at frame 0 and no sparks
    // are drawn.
    const int sinceJump = form_.frame_ - FriendForm::JUMP_FRAME;
    Picture(RESFRIEND_SEB_FOUNDATION, box.left + 4, box.top + 6);
    Looping(RESFRIEND_SEB_JUMP_ASSIST01, box.left + 46, box.top + 70, sinceJump < 0 ? 0 : form_.frame_,
            RESFRIEND_SEB_JUMP_ASSIST01);
    // The lower bound matters: integer division would turn -3 to -1 into picture 0 and show sparks
    // too early. Counted from the jump, frames 0 to 3 show picture 0 and frames 12 to 15 show
    // picture 3.
    if (sinceJump >= 0 && sinceJump < SPARKS_FRAMES) {
        Picture(RESFRIEND_SEB_EFFECT00, box.left + sparksX, box.top + 23, sinceJump / 4);
    }
    Picture(RESFRIEND_SEB_EXCLAMATION_MARK00, box.left + 94, box.top + 13);
    GameView::AddTouch(GameView::ID_DLGCMD);
}

// By a row of pixels in each frame.
void FriendPainter::Reveal(const std::string& message, const BoxedWindow& box, int x, int width, int anchor) {
    const int y = box.top + 41;
    // The clip starts at the top of the text and is frame_ pixels high, so at frame 10 the upper
    // ten rows of the message show. The cap keeps it from reaching below DESIGN_SIZE however long
    // the screen stays open.
    g.PushClip(0, y, GameView::DESIGN_SIZE, std::min(GameView::DESIGN_SIZE - y, form_.frame_));
    // Pops the clip on every way out, also when drawing the text throws; otherwise later drawing
    // would stay cut off.
    const Guard pop([&] { g.PopClip(); });
    TextLayout::Draw(g, message, box.left + x, y, width, 30, Graphics::BLACK, 4, anchor, false);
}

// Reads the name through friend_, so the form must have one set for this screen. The blinking
// prompt waits for PLAY_BONUS_END_FRAME, while the footer text is there from the start.
void FriendPainter::DrawApproved() {
    const BoxedWindow box = DrawWindowInPlace(form_, g, {212, 132, 5, 6, 21}, "フレンドの承認");
    DrawStage(box, 46);
    g.DrawString(*Filled("フレンド増加"), box.left + 124, box.top + 19, Graphics::ANCHOR_LEFT, AQUA);
    Reveal(*Filled("<co=0070FF><0>さん</co><br>を承認しました。", form_.friend_->name_.Get()), box, 102, 100,
           MessageAnchor());
    if (form_.frame_ >= FriendForm::PLAY_BONUS_END_FRAME)
        Common(RESCOM_SEB_PUSH_BLINK, box.cornerX - 8, box.cornerY - 8);
    Centered("ｹﾞｰﾑを進めるとﾎﾞｰﾅｽがあるかも", MyFormBase::GetBoxFooterY(box.bottom), Graphics::BLACK);
}

// Serves two results. For play time, value1_ is the number of tickets, shown both in the picture
// and in the message; otherwise the amount is the fixed bonus for one new friend. friend_ is read
// only in that second case, so a play time result needs none.
void FriendPainter::DrawResult() {
    const bool forPlayTime = form_.type_ == FriendForm::TYPE_PLAY_BONUS2;
    Darken();
    const BoxedWindow box = DrawWindowInPlace(form_, g, {214, 118, 6, 4, 7}, "報告");
    DrawStage(box, 22);
    DrawAmount(forPlayTime ? form_.value1_ : data_.PLAY_NEW_FRIEND_BONUS, box.left + 14, box.top + 15, box.top + 18);
    g.DrawString(Small(), *Filled("ﾌﾚﾝﾄﾞﾎﾞｰﾅｽGET"), box.left + 120, box.top + 19, Graphics::ANCHOR_LEFT, AQUA);
    const Ref<const std::string> message =
        forPlayTime ? Filled("<co=0070FF>チケット<0>枚</co><br>入手できました。", form_.value1_)
                    : Filled("<co=0,128,255><0></co>さんが<br>ﾌﾚﾝﾄﾞになりました!", form_.friend_->name_.Get());
    Reveal(*message, box, 88, 120, forPlayTime ? Graphics::ANCHOR_CENTER : MessageAnchor());
    if (form_.frame_ >= FriendForm::PLAY_BONUS2_END_FRAME) {
        Common(RESCOM_SEB_PUSH_BLINK, box.cornerX - 17, box.cornerY - 14);
    }
}

// --- The offers ---

void FriendPainter::DrawOffer() {
    // Capped at the end frame, so the values computed here stop changing once everything stands,
    // while form_.frame_ itself may run on for the looping assistants.
    const int frame = std::min(form_.frame_, FriendForm::PLAY_BONUS_END_FRAME);
    Darken();
    // The band and the slides count from x 0, so only the vertical origin is kept. It is not put
    // back here: whatever is drawn afterwards also counts from x 0.
    g.SetOrigin(0, g.GetOriginY());
    // Halfway between the current origin and DESIGN_SIZE, counted from the origin. With a size of
    // 240 and an origin at 40 this is 100, which is 140 on the screen.
    const int middle = (GameView::DESIGN_SIZE - g.GetOriginY()) / 2;
    // Grows by 13 a frame: 65 at frame 5, then held at 66 from frame 6. At frame 0 the height is 0
    // and DrawBonusObi draws nothing.
    const int height = std::min(13 * frame, 66);
    // Four steps cover the view but for 60 pixels, and the cap ends the growth. For a view 240
    // wide a step is 45, giving 180 at frame 4, 225 at frame 5 and 240 from frame 6.
    const int width = std::min(GameForm::VIEW_W, frame * ((GameForm::VIEW_W - 60) / 4));
    g.PushRenderMode(Graphics::OP_ADD, 192, 63);
    DrawBonusObi(g, 0, middle - height / 2, width, height, Rgb(0xF1B232), Rgb(0xEAD70C), Rgb(0xF6DE0C));
    g.PopRenderMode();
    if (frame >= TITLE_FRAME) DrawOfferTitle(middle);
    if (frame < PANEL_FRAME) return;

    const int x = SlideIn(204, frame - PANEL_FRAME);
    DrawOfferPanel(x, middle);
    DrawOfferedBonus(x, middle);
    // Because frame is capped at this value, it passes only when the end is reached. The buttons,
    // and with them their touch areas, do not exist while the panel is still moving.
    if (frame < FriendForm::PLAY_BONUS_END_FRAME) return;
    // The margins on the facing sides are 10 instead of 20, which keeps the touch areas of the two
    // neighbouring buttons apart.
    DrawButton("受け取る", x + 67, middle + 21, Graphics::WHITE, FriendForm::CHOICE_FIRST, {20, 10, 15, 15});
    DrawButton("また次回", x + 139, middle + 21, Graphics::WHITE, FriendForm::CHOICE_SECOND, {10, 20, 15, 15});
}

void FriendPainter::DrawOfferTitle(int middle) {
    constexpr int WIDTH = 153;
    const int x = SlideIn(WIDTH, form_.frame_ - TITLE_FRAME);
    FillRect3(g, x, middle - 39, WIDTH, 19, Rgb(0xFFD219), Rgb(0xFFE048), Rgb(0xFFFAE2));
    g.SetColor(Graphics::BLACK);
    if (form_.type_ == FriendForm::TYPE_PLAY_BONUS1) {
        // Only the play time offer names its interval, and this longer text takes the small font.
        g.DrawString(Small(), *Filled("ﾌﾚﾝﾄﾞﾎﾞｰﾅｽ(<0>分毎)", data_.PLAY_BONUS_INTERVAL_MINUTE), x + WIDTH / 2,
                     middle - 36, Graphics::ANCHOR_CENTER);
    } else {
        g.DrawString(*Filled("ﾌﾚﾝﾄﾞﾎﾞｰﾅｽ"), x + WIDTH / 2, middle - 36, Graphics::ANCHOR_CENTER);
    }
}

// The assistants talk while it slides, and clap when it stands.
void FriendPainter::DrawOfferPanel(int x, int middle) {
    SubForm::FillRect2(g, x, middle - 16, 204, 54, Rgb(0x07389E), Rgb(0xCED998));
    SubForm::DrawGradation(g, x + 2, middle - 14, 0, 0, 200, 50, 114, 142, 176, 80, 86, 155);
    // The same rectangle as the gradient, 2 pixels inside the 204 by 54 panel, so the assistants
    // cannot paint over its edge.
    g.PushClip(x + 2, middle - 14, 200, 50);
    const Guard pop([&] { g.PopClip(); });
    const bool clap = form_.frame_ >= FriendForm::PLAY_BONUS_END_FRAME;
    // Starts again from 0 when the clapping begins, so that animation opens with its first picture
    // and not in the middle.
    const int frame = form_.frame_ - (clap ? FriendForm::PLAY_BONUS_END_FRAME : 0);
    // Both assistants get the same sprite to count by, rather than each its own, so one loop
    // length governs the pair.
    const int countedBy = clap ? RESFRIEND_SEB_CLAP_ASSIST00R : RESFRIEND_SEB_TALK_ASSIST00R;
    Looping(clap ? RESFRIEND_SEB_CLAP_ASSIST01R : RESFRIEND_SEB_TALK_ASSIST01R, x + 16, middle + 41, frame, countedBy);
    Looping(clap ? RESFRIEND_SEB_CLAP_ASSIST00D : RESFRIEND_SEB_TALK_ASSIST00D, x + 190, middle + 41, frame, countedBy);
}

// The play time offer shows the stored minutes, split into hours and minutes by PlayTime, and the
// amount from GetPlayBonus. The other offer multiplies a fixed bonus by the number of new friends:
// three of them give three times PLAY_NEW_FRIEND_BONUS.
void FriendPainter::DrawOfferedBonus(int x, int middle) {
    const bool forPlayTime = form_.type_ == FriendForm::TYPE_PLAY_BONUS1;
    const int newFriends = data_.newFriendList_.Size();
    const Ref<const std::string> reason =
        forPlayTime ? PlayTime("ﾌﾚﾝﾄﾞから <co=254,233,1><0></co>時間<co=254,233,1><1></co>分 取得",
                               data_.friSave_.ints[FriendData::FRISAVEI_MINUTE_DIFF])
                    : Filled("フレンドが<co=254,233,1><0>人</co>増えました!", newFriends);
    g.DrawString2(forPlayTime ? Small() : varnu::ui::NO_FORMAT, *reason, x + 102, middle - 11, Graphics::ANCHOR_CENTER,
                  Graphics::WHITE);
    const int amount = forPlayTime ? data_.GetPlayBonus() : data_.PLAY_NEW_FRIEND_BONUS * newFriends;
    DrawAmount(amount, x + 59, middle + 2, middle + 4);
    // The note for the maximum belongs to play time alone; the bonus for new friends is not
    // compared with this limit.
    if (forPlayTime && amount >= data_.PLAY_BONUS_MAX) {
        g.DrawString(Small(), "(最大)", x + 133, middle + 5, Graphics::ANCHOR_LEFT, Graphics::WHITE);
    }
}

}  // namespace sorel::game

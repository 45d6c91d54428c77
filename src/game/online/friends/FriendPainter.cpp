/*
 * Paints the friend screens and the card of the random friend. FriendForm::Draw moves the origin
 * to the centred square, then shows either the connecting sign or the screen that FriendPainter
 * picks by type_. While drawing, the painter also registers the touch areas, so what can be
 * touched follows what is on the screen. The values of these areas use the same numbering as
 * select_, which also decides where the finger and the highlight appear. The card needs no form
 * and hands its area back to the caller.
 */
#include "game/online/friends/FriendPainter.h"

#include "game/ids/ResCom.h"
#include "game/ids/ResFriend.h"
#include "game/online/ConnectForm.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"
#include "text/language/FilledText.h"

namespace sorel::game {
namespace {

constexpr int BLACK = Graphics::BLACK, WHITE = Graphics::WHITE;
constexpr int PROMPT = Rgb(0xCFF5FF), NOTE = Rgb(0xB5B5BA);
constexpr int FIELD_X = 36, FIELD_WIDTH = 171, FIELD_HEIGHT = 24;
constexpr std::string_view TIME = "<0>時間<1>分";
constexpr std::string_view NOT_TOLD = "※相手には通知されません※";

// The index must agree with select_: in the list 0 to 4 are rows and 5 and 6 the buttons below;
// elsewhere 0 and 1 are CHOICE_FIRST and CHOICE_SECOND.
int Choice(int index) { return MyFormBase::Tv(GameView::VALUE_SELECT, index); }
// The buttons stand at the thirds of the box, each pushed 16 outwards. In a box 210 wide that is
// 70 - 16 = 54 and 140 + 16 = 156 from its left edge.
int LeftButtonX(const BoxedWindow& box) { return box.left + box.width / 3 - 16; }
int RightButtonX(const BoxedWindow& box) { return box.left + 2 * box.width / 3 + 16; }
int ButtonY(const BoxedWindow& box) { return box.bottom - 19; }

// Sets commas from the end, so the positions still to come do not shift: "1234567" becomes
// "1234,567", then "1,234,567". Three characters or fewer stay as they are.
std::string Grouped(std::string id) {
    for (int at = static_cast<int>(id.size()) - 3; at > 0; at -= 3) id.insert(at, ",");
    return id;
}

}  // namespace

void FriendForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    // Everything after this line uses coordinates of the square. With a game width of 320 and a
    // square of 240, x = 0 lies at 40.
    g.SetOrigin((view_->GetGameWidth() - GameView::DESIGN_SIZE) / 2,
                (view_->GetGameHeight() - GameView::DESIGN_SIZE) / 2);
    // Puts the origin back on every way out, also after an exception, so that later drawing is not
    // shifted.
    const Guard reset([&] { g.SetOrigin(0, 0); });
    try {
        // th_ is set from the start of a request until its answer reaches the UI thread, so the
        // screen itself is not drawn meanwhile.
        th_ ? ConnectForm::DrawConnect(g) : FriendPainter(*this, g).Draw();
    } catch (const std::exception& error) {
        Swallow(error, "type_" + std::to_string(type_));
    }
}

void FriendPainter::Draw() {
    switch (form_.type_) {
        case FriendForm::TYPE_INPUT_NAME:
        case FriendForm::TYPE_RENAME:
            return DrawName();
        case FriendForm::TYPE_FRIEND_LIST:
            return DrawList();
        case FriendForm::TYPE_SEARCH:
            return DrawSearch();
        case FriendForm::TYPE_APPLY:
            return DrawQuestion("承認まで時間がかかります", "申請する", "やめる");
        case FriendForm::TYPE_APPLY_CONFIRM:
            return DrawSent();
        case FriendForm::TYPE_APPROVE:
            return DrawQuestion("反映まで時間がかかります", "承認する", "拒否する");
        case FriendForm::TYPE_APPROVE2:
            return DrawApproved();
        case FriendForm::TYPE_REFUSE:
            // The same screen turns down an application or removes a friend; IsFriend chooses the
            // word on the button.
            return DrawQuestion(NOT_TOLD, form_.friend_->IsFriend() ? "削除する" : "拒否する", "もどる");
        case FriendForm::TYPE_REFUSE2:
            return DrawQuestion(NOT_TOLD, "削除する", "もどる");
        case FriendForm::TYPE_ERROR_MSG:
            return DrawError();
        case FriendForm::TYPE_ABOUT_FRIEND:
            return DrawAbout();
        case FriendForm::TYPE_PLAY_BONUS1:
        case FriendForm::TYPE_NEW_FRIEND_BONUS1:
            return DrawOffer();
        case FriendForm::TYPE_PLAY_BONUS2:
        case FriendForm::TYPE_NEW_FRIEND_BONUS2:
            return DrawResult();
    }
}

// --- What the screens share ---

Ref<const std::string> FriendPainter::Honorific(const Friend& other) { return Filled("<0>さん", other.name_.Get()); }

// Splits minutes for the two places in the text: 135 gives 2 for <0> and 15 for <1>.
Ref<const std::string> FriendPainter::PlayTime(std::string_view text, int minutes) {
    return Filled(text, minutes / 60, minutes % 60);
}

const TextFormat& FriendPainter::Small() {
    // Built at the first call and then kept for the rest of the run.
    static const TextFormat FORMAT = MyFormBase::LF("10,,+1");
    return FORMAT;
}

void FriendPainter::Centered(std::string_view text, int y, int color) {
    g.DrawString(*Filled(text), CENTER, y, Graphics::ANCHOR_CENTER, color);
}

// Wraps the frame at the length of countedBy, which may be another animation than the one drawn.
// With a length of 20, frame 47 shows frame 7.
void FriendPainter::Looping(int seb, int x, int y, int frame, int countedBy) {
    Picture(seb, x, y, Mod(frame, FriendForm::resFriend_->seb[countedBy]->GetMaxFrame()));
}

void FriendPainter::Common(int seb, int x, int y) { form_.apdat_->resCom_->DrawSeb(g, x, y, seb); }

void FriendPainter::AddTouch(const std::array<int, 4>& area, int value, const Margins& margins) {
    const auto [x, y, w, h] = area;
    GameView::AddTouch(g, GameView::ID_DLGSEL, x, y, w, h, value,
                       TouchOption::Create()->Margin(margins.left, margins.right, margins.top, margins.bottom));
}

std::array<int, 4> FriendPainter::DrawCommand(std::string_view text, int x, int y, int color, bool active, bool cursor,
                                              int margin) {
    // The form's DrawCommand paints in the current colour, so it has to be set first.
    g.SetColor(color);
    return form_.DrawCommand(g, *Filled(text), x, y, Graphics::ANCHOR_CENTER, active, margin, cursor);
}

// The buttons under the list count on from its rows.
void FriendPainter::DrawButton(std::string_view text, int x, int y, int color, int choice, const Margins& margins) {
    // On the button row select_ stays at 5 and select2_ tells the buttons apart: 5 + 1 = 6 is the
    // right one. In the dialogs select_ is only 0 or 1, so select2_ does not count there.
    const bool chosen = choice == form_.select_ + (form_.select_ == FriendForm::ROW_BUTTONS ? form_.select2_ : 0);
    AddTouch(DrawCommand(text, x, y, color, chosen, chosen), Choice(choice), margins);
}

FriendForm::Rect FriendForm::DrawCommand(Graphics& g, const std::string& text, int x, int y, bool active, bool cursor) {
    return DrawCommand(g, text, x, y, 0, active, cursor);
}

FriendForm::Rect FriendForm::DrawCommand(Graphics& g, const std::string& text, int x, int y, int anchor, bool active,
                                         bool cursor) {
    // The 1 is the default margin. It must stand behind active: with an int in front of the bool,
    // the call would go to the form with a width.
    return DrawCommand(g, text, x, y, anchor, active, 1, cursor);
}

// Passes the form and its loopCounter_ along, which the static call for the boxed form below does
// without.
FriendForm::Rect FriendForm::DrawCommand(Graphics& g, const std::string& text, int x, int y, int anchor, bool active,
                                         int margin, bool cursor) {
    return apdat_->DrawCommand(g, text, x, y, anchor, active, margin, cursor, this, loopCounter_);
}

// Also takes eight arguments, like the form with a margin. The int in sixth place selects this
// one, a bool there the other. The cursor has no effect here.
FriendForm::Rect FriendForm::DrawCommand(Graphics& g, const std::string& text, int x, int y, int w, int anchor,
                                         bool active, bool /*cursor*/) {
    return AppData::DrawCommandInBox(g, text, x, y, w, anchor, active);
}

// --- The nickname and the search ---

void FriendPainter::DrawPanel() {
    // The panel leaves 12 free on both sides of the 240 square: 12 + 216 + 12. The gradation lies
    // 2 further in on every edge, so the frame stays visible.
    SubForm::FillRect2(g, 12, 60, 216, 128, Rgb(0x9595AB), Rgb(0xCCCEF1));
    SubForm::DrawGradation(g, 14, 62, 0, 0, 212, 124, 1, 125, 255, 107, 220, 255);
}

void FriendPainter::DrawInput(int y, std::string_view hint, const Margins& margins, bool finger) {
    SubForm::FillRect2(g, FIELD_X, y, FIELD_WIDTH, FIELD_HEIGHT, Rgb(0xB8B8B8), WHITE);
    // The hint stands in only while nothing has been typed. Typed text is drawn as it is and does
    // not go through Filled.
    const Ref<const std::string> prompt = form_.text_.empty() ? Filled(hint) : nullptr;
    g.DrawString(prompt ? *prompt : form_.text_, CENTER, y + 6, Graphics::ANCHOR_CENTER, Rgb(0xA6A7B3));
    AddTouch({FIELD_X, y, FIELD_WIDTH, FIELD_HEIGHT}, Choice(FriendForm::CHOICE_FIRST), margins);
    // The finger starts at the right edge of the field, 36 + 171 = 207, and shows only while the
    // field is the current choice.
    if (finger && form_.select_ == FriendForm::CHOICE_FIRST) Common(RESCOM_SEB_FINGER_L, FIELD_X + FIELD_WIDTH, y + 12);
}

void FriendPainter::DrawSubmit(std::string_view text, int margin) {
    const bool chosen = form_.select_ == FriendForm::CHOICE_SECOND;
    // The button is always drawn as active; only the cursor depends on the choice. The name and
    // search screens share it, so its place must suit both.
    AddTouch(DrawCommand(text, CENTER, 163, Rgb(0x464646), true, chosen, margin), Choice(FriendForm::CHOICE_SECOND),
             {40, 40, 10, 20});
}

void FriendPainter::DrawName() {
    // Both nickname screens are drawn here. The first one has an extra line on top and another
    // request; the rest is the same.
    const bool first = form_.type_ == FriendForm::TYPE_INPUT_NAME;
    DrawPanel();
    if (first) Centered("ゲームの前に", 70, Rgb(0xA4A8B2));
    Centered(first ? "あなたのﾆｯｸﾈｰﾑを入力してね" : "新しいﾆｯｸﾈｰﾑを入力してね", 88, PROMPT);
    DrawInput(107, "ここをタッチ", {5, 5, 10, 10}, true);
    Centered("※あとで変更できます※", 137, PROMPT);
    DrawSubmit("OK", 20);
    Picture(RESFRIEND_SEB_OBJ01, 154, 169);
}

void FriendPainter::DrawSearch() {
    constexpr int ID_Y = 85;
    DrawPanel();
    Centered("あなたのIDはこちら(ﾀｯﾁしてね)", 70, PROMPT);
    SubForm::FillRect2(g, FIELD_X, ID_Y, FIELD_WIDTH, FIELD_HEIGHT, Rgb(0x6A6A6A), Rgb(0x989898));
    Centered(Grouped(FriendData::GetFriendID()), ID_Y + 7, WHITE);
    // The ID box uses VALUE_SELECT2, not Choice, so a touch on it is not mistaken for the input
    // field or the button. Its value 1 is the one that asks for the mail.
    AddTouch({FIELD_X, ID_Y, FIELD_WIDTH, FIELD_HEIGHT}, MyFormBase::Tv(FriendForm::VALUE_SELECT2, 1),
             {40, 40, 10, 10});
    Centered("検索はこちら", 116, PROMPT);
    // The finger is left out while another form lies on top of the search.
    DrawInput(131, "ここに入力", {5, 5, 20, 5}, form_.IsTopForm());
    DrawSubmit("検索", 10);
}

// --- The list ---

void FriendPainter::DrawList() {
    const int played = data_.friSave_.ints[FriendData::FRISAVEI_MINUTE_MY];
    const std::string& name = data_.friSave_.strs[FriendData::FRISAVES_FRIEND_NAME].Get();
    // The title shows the player's own nickname and total time; 135 minutes appear as 2 and 15.
    const Ref<const std::string> title = Filled("<0>  <1>時間 <2>分", name, played / 60, played % 60);
    // A single page is passed on as -1 rather than 1. GetPages rounds up, so a FRIEND_MAX of 12
    // would give (12 + 4) / 5 = 3 pages.
    const int pages = form_.GetPages() > 1 ? form_.GetPages() : -1;
    const BoxedWindow box =
        DrawWindowInPlace(form_, g, {224, 224, 11, 2, 21}, *title, MyFormBase::WNDFLAG_BOX, form_.page_, pages);
    g.DrawString(Small(), "前回起動時", box.left + 6, box.top + 5, Graphics::ANCHOR_LEFT, BLACK);
    g.DrawString(Small(), "累計", box.left + 91, box.top + 5, Graphics::ANCHOR_LEFT, Graphics::BLUE);
    g.DrawString(Small(), *PlayTime(TIME, data_.friSave_.ints[FriendData::FRISAVEI_MINUTE_PREVIOUS]), box.right - 5,
                 box.top + 5, Graphics::ANCHOR_RIGHT, Graphics::BLUE);
    for (int row = 0; row < FriendForm::FRIEND_LIST_MAX; row++) DrawRow(box, row);
    const int y = MyFormBase::GetBoxFooterY(box.bottom);
    // These two continue the numbering of the rows, as 5 and 6, whether or not the last page is
    // full.
    DrawButton("ﾌﾚﾝﾄﾞ説明", LeftButtonX(box), y, BLACK, FriendForm::ROW_BUTTONS, BUTTON_MARGINS);
    DrawButton("IDを教える", RightButtonX(box), y, BLACK, FriendForm::ROW_BUTTONS + 1, BUTTON_MARGINS);
}

void FriendPainter::DrawRow(const BoxedWindow& box, int row) {
    constexpr int WIDTH = 196, HEIGHT = 32;
    // Rows are counted over all pages: row 2 of page_ 1 is number 7.
    const int number = form_.page_ * FriendForm::FRIEND_LIST_MAX + row;
    // The last page may be shorter. With a FRIEND_MAX of 12, page_ 2 draws numbers 10 and 11 and
    // leaves the other three rows out, together with their touch areas.
    if (number >= data_.FRIEND_MAX) return;
    const Ref<Friend> other = form_.GetRow(number);
    const int x = box.left + 3, y = box.top + 20 + HEIGHT * row, left = box.left + 10, right = box.right - 10;
    SubForm::FillRect2(g, x, y, WIDTH, HEIGHT, Rgb(0x1F504B), other ? WHITE : Rgb(0x59A799));
    // The value is the row on this page, not the number over all pages; page_ has to be added to
    // find the friend.
    AddTouch({x, y, WIDTH, HEIGHT}, Choice(row), {5, 5, 0, 0});
    // An empty place is still a row to touch and offers the search for a friend.
    if (!other) {
        Centered("フレンドを探す", y + 10, WHITE);
    } else {
        // A friend has one line, set in the middle of the row. An applicant's name moves up to 2
        // to make room for the second line at 18.
        const int nameY = y + (other->IsFriend() ? 10 : 2);
        g.DrawString(Small(), *Honorific(*other), left, nameY, Graphics::ANCHOR_LEFT, BLACK);
        g.DrawString(Small(), *PlayTime(TIME, other->minute_), right, nameY, Graphics::ANCHOR_RIGHT,
                     other->IsFriend() ? Graphics::RED : BLACK);
    }
    if (other && !other->IsFriend()) {
        g.DrawString(Small(), *Filled("から申請があります。"), left, y + 18, Graphics::ANCHOR_LEFT, BLACK);
        // Counts the applications besides the one shown: with four in the list, the row says 3
        // more.
        const int more = data_.applyList_.Size() - 1;
        if (more > 0) g.DrawString(Small(), *Filled("他<0>件", more), right, y + 18, Graphics::ANCHOR_RIGHT, BLACK);
    }
    // The row's finger appears only while the form is active, and not when select_ is on the
    // buttons, since no row has the number 5.
    if (row == form_.select_ && form_.Active()) Common(RESCOM_SEB_FINGER_L, x + WIDTH, y + 14);
}

// --- The small windows ---

BoxedWindow FriendPainter::DrawDialog(std::string_view title) {
    // The box is handed back so that the callers can place their text and buttons relative to it.
    const BoxedWindow box = DrawWindowInPlace(form_, g, {212, 118, 5, 6, 7}, title);
    Picture(RESFRIEND_SEB_EXCLAMATION_MARK00, box.left + 13, box.top + 13);
    Picture(RESFRIEND_SEB_EXCLAMATION_MARK00, box.right - 34, box.top + 13);
    return box;
}

void FriendPainter::DrawQuestion(std::string_view note, std::string_view yes, std::string_view no) {
    // friend_ must be set for every question; it is used without a check. An exception is caught
    // in FriendForm::Draw, a null reference is not.
    const Friend& other = *form_.friend_;
    const BoxedWindow box = DrawDialog("確認");
    // The second question puts one laid-out text of two lines where the name and the play time
    // stand otherwise.
    if (form_.type_ == FriendForm::TYPE_REFUSE2) {
        TextLayout::Draw(g, *Filled("<0>さん\nを削除しますか?", other.name_.Get()), 30, box.top + 11, 180, 28,
                         Rgb(0x373737), 4, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, false);
    } else {
        Centered(*Honorific(other), box.top + 11, BLACK);
        Centered(*PlayTime("ﾌﾟﾚｲ <0>時間<1>分", other.minute_), box.top + 27, BLACK);
    }
    Centered(note, box.top + 46, NOTE);
    // The yes is always on the left as CHOICE_FIRST, which is the value the input side tests for.
    DrawButton(yes, LeftButtonX(box), ButtonY(box), BLACK, FriendForm::CHOICE_FIRST, BUTTON_MARGINS);
    DrawButton(no, RightButtonX(box), ButtonY(box), BLACK, FriendForm::CHOICE_SECOND, BUTTON_MARGINS);
}

// Outside Japanese the two lines change places.
void FriendPainter::DrawSent() {
    // The shifts equal the distance between the lines, 27 - 11 = 16: the name moves from 11 to 27
    // and the sentence from 27 to 11. Changing one line's position means changing the shifts too.
    static const TextFormat DOWN = MyFormBase::LF(",,+16"), UP = MyFormBase::LF(",,-16");
    constexpr int SHIFT = 8;
    const BoxedWindow box = DrawWindowInPlace(form_, g, {232, 118, 4, 6, 7}, "報告");
    g.DrawString(DOWN, *Honorific(*form_.friend_), CENTER, box.top + 11, Graphics::ANCHOR_CENTER, BLACK);
    g.DrawString(UP, *Filled("に申請しました。"), CENTER, box.top + 27, Graphics::ANCHOR_CENTER, BLACK);
    Centered("許可されるまでお待ちください", box.top + 46, NOTE);
    DrawButton("友達に知らせよう", LeftButtonX(box) + SHIFT, ButtonY(box), BLACK, FriendForm::CHOICE_FIRST,
               BUTTON_MARGINS);
    DrawButton("閉じる", RightButtonX(box) + SHIFT, ButtonY(box), BLACK, FriendForm::CHOICE_SECOND, BUTTON_MARGINS);
}

void FriendPainter::DrawError() {
    const BoxedWindow box = DrawDialog("報告");
    // textLay_ holds the main message and must have been made before the first drawing; text_
    // holds the smaller second line.
    form_.textLay_->Draw(g, box.left + 34, box.top + 8);
    g.DrawString(Small(), form_.text_, CENTER, box.top + 61, Graphics::ANCHOR_CENTER, NOTE);
    Common(RESCOM_SEB_PUSH_BLINK, box.cornerX - 11, box.cornerY - 11);
    GameView::AddTouch(GameView::ID_DLGCMD);
}

void FriendPainter::DrawAbout() {
    const BoxedWindow box = DrawWindowInPlace(form_, g, {224, 173, 10, 5, 25}, "フレンドについて");
    form_.textLay_->Draw(g, box.left, box.top);
    // Each pair is a picture and its x. Both run on the form's loopCounter_, but each wraps at its
    // own length, so they need not be equally long.
    for (const auto [seb, x] : {std::array<int, 2>{RESFRIEND_SEB_TALK_ASSIST01R, box.left + 17},
                                std::array<int, 2>{RESFRIEND_SEB_TALK_ASSIST00D, box.right - 17}}) {
        Looping(seb, x, box.bottom - 5, form_.loopCounter_, seb);
    }
    // There is only one command, so it is always drawn as chosen.
    DrawCommand("閉じる", CENTER, MyFormBase::GetBoxFooterY(box.bottom), BLACK, true, true);
    GameView::AddTouch(GameView::ID_DLGCMD, TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
}

// --- The card ---

std::optional<FriendForm::Rect> FriendForm::DrawRandomFriend(Graphics& g, int centerX, int top) {
    enum { STUDENT_RIGHT = 1, STUDENT_LEFT = 2 };
    LoadResource();
    const Ptr<FriendData> data = FriendData::GetInstance();
    const Ref<Friend> pick = data ? data->GetRandomFriend() : nullptr;
    // Without data, a friend to propose or the loaded pictures nothing is drawn, and the empty
    // result tells the caller that there is no area to touch.
    if (!resFriend_ || !pick) return std::nullopt;
    g.SetRenderMode(Graphics::OP_ADD, 200, 55);
    SubForm::DrawGradation(g, centerX - 74, top + 1, 0, 0, 148, 51, 99, 84, 149, 159, 128, 186);
    // The additive mode is meant for the gradation alone; the frame, texts and pictures need the
    // normal one again.
    g.SetRenderMode();
    SubForm::DrawRect(g, centerX - 75, top, 148, 51, Rgb(0x5C3268));
    g.SetColor(WHITE);
    g.DrawString(*FriendPainter::Honorific(*pick), centerX, top + 4, Graphics::ANCHOR_CENTER);
    g.DrawString(*FriendPainter::PlayTime("ﾌﾟﾚｲ <0>時間<1>分", pick->minute_), centerX, top + 20,
                 Graphics::ANCHOR_CENTER);
    g.SetColor(Rgb(0x553210));
    g.DrawStringBold(*Filled("申請してみる"), centerX, top + 37, Rgb(0xFFF6DE), Graphics::ANCHOR_CENTER);
    resFriend_->DrawSeb(g, centerX - 71, top + 50, RESFRIEND_SEB_STUDENT, STUDENT_LEFT);
    resFriend_->DrawSeb(g, centerX + 54, top + 50, RESFRIEND_SEB_STUDENT, STUDENT_RIGHT);
    resFriend_->DrawSeb(g, centerX - 33, top - 11, RESFRIEND_SEB_TRIAL, 0);
    // The area begins at the corner of the frame and is 2 larger each way than its 148 by 51. For
    // a centerX of 120 it runs from 45 to 195.
    return std::array{centerX - 75, top, 150, 53};
}

}  // namespace sorel::game

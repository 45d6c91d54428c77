/*
 * Paints the install-bonus screen from back to front: the ground, the header, the date, the shown
 * game and its bonus bar. Once the day's bonus is paid, a dark veil and a message cover it all.
 * DrawInstallBonus asks IsPassOneDay once per drawing and hands the answer down as pass, which
 * also decides whether the choices get touch areas. The drawing changes one thing in the game
 * data: DrawIcon marks a new game as seen, and FinishInstallBonus acts on that mark when the
 * screen closes.
 */
#include "base/java/JCalendar.h"
#include "game/ids/ResInstall.h"
#include "game/screens/shell/GameView.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/records/InstallBonusScreen.h"

namespace sorel::game {

using namespace install_bonus;

namespace {

constexpr int CENTER = 120;
constexpr int FIRST_TAP_MARKS = 0;

struct BoxColors {
    int outer, inner, top, bottom;
};
constexpr BoxColors GROUND = {Rgb(0x236065), Rgb(0x73D9E6), Rgb(0x76C9E6), Rgb(0x4089E6)};
constexpr BoxColors PANEL = {Rgb(0xD8E0FF), Rgb(0x97BCC0), Rgb(0x468BD6), Rgb(0x304DAC)};
constexpr BoxColors DATE = {Rgb(0xDAE4FF), Rgb(0xB2C6FF), Rgb(0x2C5BAC), Rgb(0x133494)};
constexpr BoxColors MESSAGE = {Rgb(0xDAE4FF), Rgb(0xB2C6FF), Rgb(0x2D5CAD), Rgb(0x133494)};

void DrawInstallBonusBox(Graphics& g, int x, int y, int w, int h, const BoxColors& colors) {
    Lib::DrawGradationBox(g, x, y, w, h, colors.outer, colors.inner, colors.top, colors.bottom, 4);
}

// The letters take their colour from the graphics state and the outline from the argument, so the
// colour must be set first.
void DrawOutlined(Graphics& g, const std::string& text, int x, int y, int color, int outline, int anchor) {
    g.SetColor(color);
    g.DrawStringBold(text, x, y, outline, anchor);
}

// The middle word blinks, ten counts hidden and ten shown. Its width is reserved all the time, so
// the words around it keep their places. The lower line moves down by one pixel in the same
// rhythm.
void DrawSlogan(Graphics& g, int counter) {
    constexpr int Y = 12, OUTLINE = Rgb(0x0292B1);
    static const std::string first = "ゲームを", second = "インストール", third = "して";
    const bool offbeat = counter / 10 % 2 == 1;
    g.PushFont(15);
    // Gives the font back however the function is left.
    const Guard pop([&] { g.PopFont(); });
    // English needs blanks between the pieces, Japanese runs on without them. The last piece gets
    // no gap, or the line would sit off centre.
    const int gap = MyFormBase::En() ? g.StringWidth(" ") : 0;
    const int firstWidth = g.StringWidth(first) + gap, secondWidth = g.StringWidth(second) + gap;
    const int x = CENTER - (firstWidth + secondWidth + g.StringWidth(third)) / 2;
    DrawOutlined(g, first, x, Y, Graphics::WHITE, OUTLINE, Graphics::ANCHOR_LEFT);
    if (offbeat) DrawOutlined(g, second, x + firstWidth, Y, Rgb(0xF1E372), Rgb(0x6D650E), Graphics::ANCHOR_LEFT);
    DrawOutlined(g, third, x + firstWidth + secondWidth, Y, Graphics::WHITE, OUTLINE, Graphics::ANCHOR_LEFT);
    DrawOutlined(g, *Filled("メダルをゲット！！"), CENTER, 32 + offbeat, Rgb(0xF3A587), Rgb(0x7D2B0C),
                 Graphics::ANCHOR_CENTER);
}

void DrawHeader(SubForm& form, Graphics& g) {
    // Only the panel is translucent; the alpha is cleared before the presenters and the text.
    Lib::SetAlpha(g, 96);
    DrawInstallBonusBox(g, 4, 2, 232, 60, PANEL);
    Lib::ClearAlpha(g);
    form.apdat_->resInstallBonus_->DrawSeb(g, 26, 57, RESINSTALL_SEB_PRESENTER_LEFT);
    form.apdat_->resInstallBonus_->DrawSeb(g, 222, 57, RESINSTALL_SEB_PRESENTER_RIGHT);
    // The slogan has counts 0 to 59, the two hints have 60 to 119, and then it starts again.
    if (form.loopCounter_ / 60 % 2 == 0) return DrawSlogan(g, form.loopCounter_);
    g.DrawString(*Filled("まずは無料ゲームで試してみてね!"), CENTER, 18, Graphics::ANCHOR_CENTER, Graphics::WHITE);
    g.DrawString(*Filled("※Google Play版のみ対応※"), CENTER, 35, Graphics::ANCHOR_CENTER, Graphics::WHITE);
}

void DrawDate(SubForm& form, Graphics& g, bool pass) {
    // The game's clock counts seconds, the calendar milliseconds. Its months start at 0, so March
    // comes as 2 and is shown as 3.
    const JCalendar today = form.apdat_->GetCalendar(AppData::GetTimeSec() * 1000);
    const int month = today.Get(JCalendar::MONTH) + 1, day = today.Get(JCalendar::DATE);
    DrawInstallBonusBox(g, 48, 65, 144, 29, DATE);
    DrawCentered(g, *Filled("<0>月<1>日　本日あと<2>回", month, day, pass ? 1 : 0), CENTER, 73, 138, Graphics::WHITE);
}

// The icon must be loaded, as its width is used to centre it; ListGames does that for each game it
// lists. The store choice is highlighted only while pass holds.
void DrawIcon(SubForm& form, Graphics& g, bool pass) {
    Install& game = Shown(form);
    SubForm::FillCommandArea(g, pass && form.select_ == STORE_PAGE, 83, 95, 72, 62, true,
                             SubForm::Drug_sel(SubForm::Tv(GameView::VALUE_SELECT, STORE_PAGE), FIRST_TAP_MARKS));
    g.DrawImage(game.icon_, (GameView::DESIGN_SIZE - game.icon_->Width()) / 2, 96);
    if (game.new_ == YES) {
        // Only noted here. Clearing new_ at once would take the badge away on the next drawing.
        game.newDelete_ = YES;
        DrawCommon(g, 111, 92, RESCOM_SEB_NEW);
    }
    g.DrawString(*Filled(game.isInstall_ == YES ? "ｲﾝｽﾄｰﾙ済" : "ｲﾝｽﾄｰﾙする"), CENTER, 159, Graphics::ANCHOR_CENTER,
                 Graphics::WHITE);
    // The arrows go when the day's bonus is paid, because ProInstallBonus no longer moves the
    // focus then.
    if (pass) form.DrawLRArrow(g, 52, 125, 128);
}

void DrawName(SubForm& form, Graphics& g) {
    const Install& game = Shown(form);
    DrawInstallBonusBox(g, 4, 176, 232, 60, PANEL);
    const char* const text = game.free_ == YES ? "無料　<0>　<1>/<2>" : "有料　<0>　<1>/<2>";
    // The position counts from 1, so focus_ 2 of five games reads 3/5.
    DrawCentered(g, *Filled(text, game.GetAppName(), form.focus_ + 1, Games(form).Size()), CENTER, 190, 224,
                 Graphics::WHITE);
}

// A paid game is tested first, so it reads as received whether or not it is still installed. The
// caller fills in the number of medals.
const char* BonusText(const Install& game) {
    if (game.IsGet()) return "ﾒﾀﾞﾙ <0>枚 獲得済み";
    return game.isInstall_ == YES ? "ﾒﾀﾞﾙ <0>枚 うけとる！" : "ﾒﾀﾞﾙ <0>枚 がもらえる！";
}

// Selected, the bar is filled, red for a bonus that is due and grey for any other. Not selected,
// it gets only a pulsing frame. The text names getNum_ as it stands; that it will be doubled is
// shown by the blinking badge, until the bonus is paid.
void DrawBonusBar(SubForm& form, Graphics& g, bool pass) {
    constexpr int X = 39, Y = 210, WIDTH = 163, HEIGHT = 20;
    const Install& game = Shown(form);
    if (form.select_ == RECEIVE) {
        g.FillRect(X, Y, WIDTH, HEIGHT, IsDue(game) ? Rgb(0xE67A67) : Rgb(0x4B4B4B));
    } else {
        // The angle runs from 0 to 176 in steps of 4 and starts again after 45 counts. Its sine
        // times 96 is the weight of the frame, and the background gets the rest of 255.
        const int pulse = ToInt(Lib::Sin(4 * (form.loopCounter_ % 45)) * 96);
        g.PushRenderMode(Graphics::OP_ADD, pulse, 255 - pulse);
        g.DrawRect2(X, Y, WIDTH, HEIGHT, AppData::COLOR_COMMAND_BG);
        g.PopRenderMode();
    }
    DrawOutlined(g, *Filled(BonusText(game), game.getNum_.Get()), CENTER, 214,
                 IsDue(game) ? Rgb(0xFFF801) : Rgb(0x8D8D8D), Rgb(0x03122B), Graphics::ANCHOR_CENTER);
    // After the day's payment the bar takes no taps, so only the closing touch of
    // DrawComeBackTomorrow remains for it.
    if (pass) {
        SubForm::AddTouch(g, X, Y, WIDTH, HEIGHT,
                          SubForm::Drug_sel(SubForm::Tv(GameView::VALUE_SELECT, RECEIVE), FIRST_TAP_MARKS));
    }
    if (!game.IsGet() && game.IsAddBonus() && form.loopCounter_ / 15 % 2 == 0) {
        form.apdat_->resInstallBonus_->DrawSeb(g, 5, 153, RESINSTALL_SEB_DOUBLE_BONUS);
    }
}

// The veil is measured from an origin of its own and in screen sizes, so it covers more than the
// centred square. The guard brings the old origin back for the boxes that follow.
void FillFullAlpha(Graphics& g) {
    g.PushOrigin(0, 0, false);
    const Guard pop([&] { g.PopOrigin(); });
    Lib::FillAlpha(g, Graphics::BLACK, 0, 0, SubForm::SCREEN_WIDTH, SubForm::SCREEN_HEIGHT);
}

void DrawInstallSelectBox(Graphics& g, std::string_view text, int color, int y) {
    DrawInstallBonusBox(g, 17, y, 206, 29, MESSAGE);
    // The box is 29 high, so 14 below its top is the middle to which the text is anchored.
    g.DrawString(*Filled(text), CENTER, y + 14, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, color);
}

// Has to come last, since the veil darkens everything drawn so far and the messages must stay
// bright above it.
void DrawComeBackTomorrow(Graphics& g) {
    FillFullAlpha(g);
    DrawInstallSelectBox(g, "また明日きてね！", Graphics::WHITE, 109);
    DrawCommon(g, 211, 129, RESCOM_SEB_PUSHBLINK_2);
    DrawInstallSelectBox(g, "日付は明け方ころ変更されるよ", Rgb(0xB0B0B0), 140);
    SubForm::AddDecideTouch();
}

}  // namespace

void SubForm::DrawInstallBonus(Graphics& g) {
    // The same two cases in which ProInstallBonus closes the screen. Shown would have no game to
    // give for an empty list.
    if (AppData::GetTimeSec() == 0 || Games(*this).IsEmpty()) return;
    const bool pass = IsPassOneDay();
    Lib::SetCenterOrigin(g);
    DrawInstallBonusBox(g, 0, 0, GameView::DESIGN_SIZE, GameView::DESIGN_SIZE, GROUND);
    DrawHeader(*this, g);
    DrawDate(*this, g, pass);
    DrawIcon(*this, g, pass);
    DrawName(*this, g);
    DrawBonusBar(*this, g, pass);
    if (!pass) DrawComeBackTomorrow(g);
}

}  // namespace sorel::game

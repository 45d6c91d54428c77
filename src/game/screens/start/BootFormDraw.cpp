/*
 * Draws the loading screen from the counters that the loader and Update keep. Draw centres the
 * game's area in the view, fills the whole view and, in the two states with a text, has LoadBox
 * paint from back to front: sea, signboard, figures, bar and text. The other states show the plain
 * background. The atomics can change while a frame is drawn, so a value that is needed twice is
 * copied first.
 */
#include "core/Argb.h"
#include "game/MyConfig.h"
#include "game/ids/ResLoad.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/start/BootForm.h"
#include "graphics/Graphics.h"
#include "graphics/sprite/Seb.h"
#include "storage/ResourceManager.h"
#include "text/font/Font.h"
#include "text/language/Language.h"

namespace sorel::game {
namespace {

constexpr int WAVE_WIDTH = 40;

struct Cloud {
    int frame, x, y;
};
constexpr Cloud CLOUDS[] = {
    {FRAME_LOAD_LARGE_CLOUD, -16, 77}, {FRAME_LOAD_SMALL_CLOUD, 11, 36},  {FRAME_LOAD_SMALL_CLOUD, 62, 60},
    {FRAME_LOAD_LARGE_CLOUD, 30, 50},  {FRAME_LOAD_LARGE_CLOUD, 166, 79}, {FRAME_LOAD_LARGE_CLOUD, 216, 70},
    {FRAME_LOAD_SMALL_CLOUD, 206, 62}, {FRAME_LOAD_SMALL_CLOUD, 219, 17},
};

// What lies beyond the game's area on one side: half of the surplus.
int Margin(int viewLength) { return (viewLength - MyConfig::GAMESCREEN_WIDTH) / 2; }

// Sky and sea run on to both edges of a wide view.
void DrawSea(Graphics& g, ResourceManager& pictures, int viewWidth, int time) {
    const int wave = Mod(time / 4, pictures.seb[RESLOAD_SEB_WAVE]->GetMaxFrame());
    const int margin = Margin(viewWidth);
    // Rounded up, so that the first tile reaches past the edge. A margin of 50 gives (50 + 39) /
    // 40 = 2 tiles, and drawing starts at -80.
    const int tilesToTheLeft = (margin + WAVE_WIDTH - 1) / WAVE_WIDTH;
    for (int x = -tilesToTheLeft * WAVE_WIDTH; x < viewWidth - margin; x += WAVE_WIDTH) {
        pictures.DrawSeb(g, x, 0, RESLOAD_SEB_WAVE, wave);
    }
    // The clouds sink by one pixel for 18 frames, then rise again for 18.
    const int bob = time / 18 % 2;
    for (const Cloud& cloud : CLOUDS) pictures.DrawSeb(g, cloud.x, cloud.y + bob, RESLOAD_SEB_PARTS, cloud.frame);
}

void DrawProgress(Graphics& g, int done, int all) {
    constexpr int LEFT = 90, TOP = 133, FULL = 64;
    // The caller makes sure that all is at least 1. The smaller of the two counts keeps the bar
    // inside its frame: 10 of 20 steps give 32 pixels, and 25 of 20 still give 64.
    const int width = std::min(done, all) * FULL / all;
    g.FillRect(LEFT, TOP + 1, width, 4, Rgb(0x2F0705));
    int y = TOP;
    for (const int row : {Rgb(0xFF0000), Rgb(0xFF261C), Rgb(0xFF563F), Rgb(0xFF7853)})
        g.FillRect(LEFT, y++, width, 1, row);
}

// As if burnt into the signboard.
void DrawStatus(Graphics& g, const std::string& text, int x) {
    // The light copy goes first and one pixel lower, so it shows just as an edge under the dark
    // letters.
    g.SetColor(Rgb(0xB69768));
    g.DrawString(text, x, 120);
    g.SetColor(Rgb(0x1E1E1E));
    g.DrawString(text, x, 119);
}

}  // namespace

void BootForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    const int left = Margin(view_->GetGameWidth()), top = Margin(view_->GetGameHeight());
    g.SetOrigin(left, top);
    // The origin has moved, so the view's corner is now at minus the margins.
    g.FillRect(-left, -top, view_->GetGameWidth(), view_->GetGameHeight(), Rgb(0x001442));

    const int state = state_;
    if (state == STATE_LOAD) LoadBox(g, StatusText("ｱﾌﾟﾘ起動中"), loadCnt_, loadMax_, 0);
    if (state == STATE_REGIST) {
        const Font usual = g.GetFont();
        Font smaller = usual;
        smaller.SetSize(Language::English() ? 10 : 11);
        g.SetFont(smaller);
        // A count of 0 leaves out the bar, as this step has no measured progress.
        LoadBox(g, StatusText("ﾊﾞｰｼﾞｮﾝﾁｪｯｸ中"), 0, 0, -8);
        g.SetFont(usual);
    }
}

std::string BootForm::StatusText(const std::string& text) const {
    // frame_ runs from 0 to 15: frames 0 to 4 give no dot, 5 to 8 one, 9 to 12 two and 13 to 15
    // three. While the mascot bows there are none.
    const int dots = bowWait_ > 0 ? 0 : (frame_ - 1) / WAIT;
    return Language::LT(text) + std::string(dots, '.');
}

void BootForm::LoadBox(Graphics& g, const std::string& text, int cnt, int num, int fontOff) {
    ResourceManager& pictures = *resLoad_;
    DrawSea(g, pictures, view_->GetGameWidth(), waveFrame_);
    pictures.DrawSeb(g, 72, 108, RESLOAD_SEB_PARTS, FRAME_LOAD_SIGNBOARD);
    pictures.DrawSeb(g, 95, 228, RESLOAD_SEB_PARTS, FRAME_LOAD_PLATE);
    pictures.DrawSeb(g, 227, 142 + waveFrame_ / 8 % 2, RESLOAD_SEB_MAN);
    if (const int bow = bowWait_; bow > 0) {
        // bow falls from 5 to 1, which gives the frames 0, 1, 2, 2, 2: down, and then held.
        pictures.DrawSeb(g, 25, 147, RESLOAD_SEB_VARNU, std::min(BOW_STEPS - bow, 2));
    } else {
        pictures.DrawSeb(g, 25, 147 + waveFrame_ / 4 % 2, RESLOAD_SEB_VARNU, 0);
    }
    if (num >= 1) DrawProgress(g, cnt, num);
    DrawStatus(g, text, 87 + fontOff);
}

}  // namespace sorel::game

// The best ending's score, from the title.
#include "game/ids/ResEvent.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/SubScreen.h"

namespace sorel::game {

namespace {

const SubScreen HIGH_SCORE({SubForm::TYPE_HIGH_SCORE}, &SubForm::InitHighScore, &SubForm::ProHighScore,
                           &SubForm::DrawHighScore);

}  // namespace

void SubForm::InitHighScore() {
    SetEvent(RESEVENT_SET_GOOD_NEWS);
    // The text is made once on opening, so drawing needs no formatting: a score of 12345 reads
    // 12,345pt.
    text_ = Language::LT("<0>pt", AppData::CommaSeparate(apdat_->GetHighScore()));
}

bool SubForm::ProHighScore() {
    SetSoftlabel();
    // Pop is reached only when back was pressed; otherwise the result is true.
    return !IsBack() || Pop();
}

void SubForm::DrawHighScore(Graphics& g) {
    constexpr int LEFT = 30, WIDTH = 180, TEXT_X = 124, TEXT_WIDTH = 168;
    apdat_->DrawWindow(g, 218, 190, WINDOW_OFFSET_Y, "ハイスコア", false);
    // The window is placed before the origin moves; all positions below count from the new origin.
    Lib::SetCenterOrigin(g);
    resEvent_->DrawSeb(g, LEFT, 60, RESEVENT_SEB_BACKDROP, 0);
    int islander = 0;
    for (const int x : {70, 125, 175}) resEvent_->DrawSeb(g, x, 140, RESEVENT_SEB_ISLANDERS, islander++);
    // Painted after the islanders, so it covers what reaches below 140. The orange band then takes
    // its lower half.
    FillRect(g, LEFT, 140, WIDTH, 60, Graphics::WHITE);
    DrawCentered(g, "最高クリアポイント", TEXT_X, 150, TEXT_WIDTH, Graphics::BLACK);
    FillRect(g, LEFT, 170, WIDTH, 30, Rgb(0xFF9F29));
    DrawCentered(g, text_, TEXT_X, 180, TEXT_WIDTH, Graphics::BLACK);
}

}  // namespace sorel::game

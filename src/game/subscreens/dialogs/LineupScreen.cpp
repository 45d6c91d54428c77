// Our other games, one on each page.
#include "game/state/AppData.h"
#include "game/state/data/Lineup.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/SubScreen.h"
#include "text/language/FilledText.h"

namespace sorel::game {

namespace {

// Gives a reference that can be written, so ProLineup stores the new row where DrawLineup reads
// it.
int& ShownRow(SubForm& form) { return form.value1_; }

const SubScreen LINEUP({SubForm::TYPE_LINEUP}, nullptr, &SubForm::ProLineup, &SubForm::DrawLineup);

}  // namespace

bool SubForm::ProLineup() {
    const Table<Lineup>& games = apdat_->lineupList_;
    if (games.Length() == 0) return Pop();
    SetSoftlabel();
    // The list isn't empty here, so the length handed to Wrap is at least 1.
    ShownRow(*this) = Wrap(ShownRow(*this) + RepeatX(), games.Length());
    // Without a decide the window stays open, and on back the result is that of Pop.
    if (!IsDecide()) return !IsBack() || Pop();
    // A decide leaves the window open, whether or not a game is found in the row.
    if (const Ptr<Lineup> game = games.Find(ShownRow(*this))) Canvas::OpenBrowser(game->url_);
    return true;
}

void SubForm::DrawLineup(Graphics& g) {
    constexpr int CENTER_X = 106;
    const Ptr<Lineup> game = apdat_->lineupList_.Find(ShownRow(*this));
    if (!game) return;
    DrawWindow(g, 212, 110, WINDOW_OFFSET_Y, *Filled("オススメ情報"), ShownRow(*this), apdat_->lineupList_.Length(),
               true);
    apdat_->DrawBox(g, 13, 24, 186, 57);
    g.SetColor(AppData::COLOR_FONT_BLACK);
    Lib::DrawString2(g, game->explain_, CENTER_X, 37, Graphics::ANCHOR_CENTER, 10);
    DrawCommand(g, *Filled("サイトへ接続"), CENTER_X, 88, Graphics::ANCHOR_CENTER, true, true, Click());
}

}  // namespace sorel::game

// The summary of this playthrough.
#include "game/ids/ResBody.h"
#include "game/ids/ResEnemy.h"
#include "game/ids/ResGame.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/state/data/Area.h"
#include "game/state/data/Character.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Island.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/islands/IslandWindows.h"

namespace sorel::game {

namespace {

// Finished text, so that drawing needs no counting or formatting.
struct Summary {
    std::string playTime, companions, defeats, captures, islands, areas, residents;
};

// Runs when the screen opens, not in every frame; DrawMyIslandInfo only reads what is kept here.
// The fields must be named in the order in which Summary declares them. Play time is split by 60,
// so 135 reads as 2 hours and 15 minutes, with a tab between the two values for <0> and <1>. The
// player is among the residents and is taken off their number.
void WriteSummary(SubForm& form) {
    const AppData& apdat = *form.apdat_;
    const Player& player = *apdat.player_;
    const auto areas = std::ranges::count(apdat.areaList_, YES, &Area::perfect_);
    form.Kept<Summary>() = {
        .playTime =
            Language::LT("ﾌﾟﾚｲ <0>時間<1>分", fmt::format("{}\t{}", player.playTime_ / 60, player.playTime_ % 60)),
        .companions = fmt::format("{}/{}", apdat.humans_[HUMAN_ENEMY].Size(), Player::ENEMY_BOX_MAX),
        .defeats = Language::LT("<0>回", player.destroyTeam_),
        .captures = Language::LT("<0>回", player.allCaptureNum_),
        .islands = Language::LT("<0>つの島発見", std::ranges::count_if(apdat.islandList_, &Island::IsFindIsland)),
        .areas = areas == 1 ? Language::LT("1ｴﾘｱ制覇") : Language::LT("<0>ｴﾘｱ制覇", areas),  // English has a singular
        .residents = Language::LT("住民<0>人", apdat.humans_[HUMAN_RESIDENT].Size() - 1),
    };
}

// Runs inside the clip of DrawIslandCard: the home map as a backdrop, the player at the left and a
// monster at the right.
void DrawPortrait(AppData& apdat, Graphics& g) {
    apdat.resGame_->DrawSeb(g, 40, 54, RESGAME_SEB_MAPCHANGE, Player::MAP_TYPE_HOME);
    apdat.player_->Draw(g, 29, 92, RESBODY_SEB_TALK_WAIT_RIGHT, 0);
    // Only the first monster is shown. With none, the reference is empty and the player stands
    // alone.
    if (const Ref<Human> monster = apdat.humans_[HUMAN_ENEMY].FirstElement()) {
        monster->enemyModel_->Draw(g, 76, 91, 0, RESENEMY_SEB_WALK_DOWN, 0);
    }
}

void DrawCounts(Graphics& g, const Summary& summary) {
    constexpr int NARROW_RIGHT = 181;
    // English labels need more room: they start at 95 instead of 118, and the two lower values
    // move out to 200 in return. The companions keep to 181 in both layouts.
    const bool wide = SubForm::En();
    const auto draw = [&](const char* label, const std::string& value, int y, int right) {
        DrawTextIn(g, label, wide ? 95 : 118, y, 50, COLOR_FONT_BROWN);
        g.DrawString(value, right, y, Graphics::ANCHOR_RIGHT, AppData::COLOR_FONT_BLACK);
    };
    draw("仲間", summary.companions, 49, NARROW_RIGHT);
    draw("全滅", summary.defeats, 65, wide ? 200 : NARROW_RIGHT);
    draw("確保", summary.captures, 81, wide ? 200 : NARROW_RIGHT);
}

// The first resident is the player.
void DrawResidents(AppData& apdat, Graphics& g, const Summary& summary) {
    const Vector<Ref<Human>>& residents = apdat.humans_[HUMAN_RESIDENT];
    DrawTextIn(g, summary.residents, 11, 155, 48, COLOR_FONT_BROWN);
    // Starts at 1 to pass over the player, in step with the number in WriteSummary. The others
    // stand 13 pixels apart: the first at x = 66, the third at 92.
    for (int i = 1; i < residents.Size(); i++) {
        residents[i]->GetCharacter()->Draw(g, 66 + 13 * (i - 1), 169, RESBODY_SEB_TALK_WAIT, 0);
    }
}

// WriteSummary is handed over as the opening function, so the summary is filled before the first
// draw.
const SubScreen MY_ISLAND({SubForm::TYPE_MY_ISLAND_INFO}, WriteSummary, &SubForm::ProMyIslandInfo,
                          &SubForm::DrawMyIslandInfo);

}  // namespace

bool SubForm::ProMyIslandInfo() {
    // Going back is the only input this screen takes.
    if (IsBack()) return Pop();
    SetSoftlabel();
    return true;
}

void SubForm::DrawMyIslandInfo(Graphics& g) {
    constexpr int CENTER_X = 111, TEXT_WIDTH = 185;
    const Summary& summary = Kept<Summary>();
    apdat_->DrawWindow(g, 223, 174, WINDOW_OFFSET_Y, "島の情報", true);
    DrawTextIn(g, apdat_->player_->GetHomeIsland()->GetName(), 13, 26, 96, COLOR_FONT_BROWN);
    DrawTextIn(g, summary.playTime, 117, 26, 96, AppData::COLOR_FONT_BLUE, Graphics::ANCHOR_RIGHT);
    DrawIslandCard(g, [&] { DrawPortrait(*apdat_, g); });
    DrawCounts(g, summary);
    DrawCentered(g, summary.islands, CENTER_X, 110, TEXT_WIDTH, COLOR_FONT_BROWN);
    DrawCentered(g, summary.areas, CENTER_X, 126, TEXT_WIDTH, COLOR_FONT_BROWN);
    DrawResidents(*apdat_, g, summary);
}

}  // namespace sorel::game

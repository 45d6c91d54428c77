// An island rises from the sea. The island screen below draws the chart; this scene moves the cells and names the
// island.
#include "base/math/Graph.h"
#include "game/ids/ResEffect.h"
#include "game/ids/ResGame.h"
#include "game/ids/Sounds.h"
#include "game/island/map/WorldMap.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/state/data/Island.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/islands/IslandScenes.h"

namespace sorel::game {

namespace {

// The view is switched to the chart between the two fades. The drawing relies on the order:
// everything before the zoom is a fade.
enum {
    FIND_ISLAND_STEP_FADE_IN,
    FIND_ISLAND_STEP_FADE_OUT,
    FIND_ISLAND_ZOOM,
    FIND_ISLAND_OPEN,
    FIND_ISLAND_RISE,
    FIND_ISLAND_TITLE
};

// How far below its true place the island starts to rise, in pixels.
constexpr int SEA_DEPTH = 80;
constexpr std::array shakeListX{-1, 1};
// One swing up and one down. It starts at rest, so a whole number of rounds also ends at rest.
constexpr std::array shakeListY{0, -1, -2, 0, 1, 2};

// The scene moves the chart's own chips by writing their drawing position, so the true place has
// to be kept here to bring them back. The aside position is where the chip goes when the water
// parts.
struct Cell {
    Ref<WorldChip> chip;
    int x, y;  // its true place
    int asideX, asideY;
};

// The initial values are the start of the last step: smoke alone, with the plate still to come.
struct Title {
    int smokeFrame = 0, plateFrame = 0;
    bool smoking = true, plateShown = false;
};

// Readable as cells only after CollectCells has filled the list, so not before the water opens.
Vector<Cell>& Cells(SubForm& form) { return form.ary1_.As<Cell>(); }
GameForm& Chart(SubForm& form) { return *form.apdat_->frmGame_; }

// Both counters restart, because the steps share them and each one counts its updates from 1.
void BeginStep(SubForm& form, int step) {
    form.processStep_ = step;
    form.frame_ = form.fadeFrame_ = 0;
}

// In tenths of a pixel, so that all cells round alike.
int Ease(int from, int to, int length, int frame, int edging) {
    return Graph::Easing(10 * from, 10 * to, length, frame, edging) / 10;
}

void ShowChartAtHome(SubForm& form) {
    AppData& apdat = *form.apdat_;
    const Ref<WorldChip> home = apdat.worldMap_->GetParentChip(*apdat.player_->GetHomeIsland());
    Chart(form).ChangeState(GameForm::STATE_MAP);
    // The cursor starts on the home island, and the glide to the new one sets out from there.
    Chart(form).SetCursor(home->drawX_, home->drawY_, false);
    // Stays set for the whole scene; ShowName takes it back before closing.
    Chart(form).drawExMapFlag_ = true;
    apdat.PlayBgm(RESSND_NONE);
    BeginStep(form, FIND_ISLAND_STEP_FADE_OUT);
}

// Each half of the island's water will slide into the column beside it.
void CollectCells(SubForm& form) {
    const WorldMap& chart = *form.apdat_->worldMap_;
    WorldMap::Chips chips = chart.GetIslandGroup(form.wChip_->islandID_);
    // Least and greatest value over the chips collected so far. It looks at the list itself, so a
    // later call includes the ways added in between. An empty group would leave the two starting
    // values, so the island needs at least one chip.
    const auto span = [&](auto value) {
        int least = INT_MAX, most = INT_MIN;
        for (const Ref<WorldChip>& chip : chips) {
            least = std::min(least, value(*chip));
            most = std::max(most, value(*chip));
        }
        return std::array{least, most};
    };
    // The grid bounds come from the island alone, before ways are added, or each way would widen
    // the area searched for the next.
    const auto [firstColumn, lastColumn] = span(std::mem_fn(&WorldChip::GetAX));
    const auto [firstRow, lastRow] = span(std::mem_fn(&WorldChip::GetAY));
    for (const bool road : {true, false}) {  // ways that cross the water don't belong to it, and still lie hidden there
        for (const Ref<WorldChip>& way : chart.GetRoadChip(road)) {
            const int column = way->GetAX(), row = way->GetAY();
            // Only ways inside the island's rectangle of columns and rows that belong to no
            // island.
            const bool crosses = column >= firstColumn && column <= lastColumn && row >= firstRow && row <= lastRow;
            if (crosses && way->islandID_ == -1) chips.Add(way);
        }
    }
    // Taken in pixels and after the ways have joined, so that the clip below covers them too.
    const auto [left, right] = span(std::mem_fn(&WorldChip::GetDrawX));
    const auto [top, bottom] = span(std::mem_fn(&WorldChip::GetDrawY));
    // Columns 4 to 8 give 6: 4 and 5 go left, 6 to 8 go right. With 4 to 7 it is 5, and the right
    // half gets the larger share.
    const int middle = firstColumn + (lastColumn - firstColumn) / 2;

    Vector<Cell>& cells = form.ary1_.New<Cell>();
    for (const Ref<WorldChip>& chip : chips) {
        // The chips show only inside this rectangle, which makes the sunken island come up from
        // behind its lower edge instead of crossing the sea below. It leaves 18 pixels above the
        // highest chip; the height adds them again, so the lower edge stays one chip height below
        // the lowest position.
        chip->clip_ = std::array{left, top - 18, right - left + WorldMap::CHIP_W, bottom - top + 18 + WorldMap::CHIP_H};
        const int column = chip->GetAX() < middle ? firstColumn - 1 : lastColumn + 1;
        const auto [asideX, asideY] = WorldMap::GetIsometric(column, chip->GetAY());
        cells.Add({chip, chip->drawX_, chip->drawY_, asideX, asideY});
    }
}

void GlideToIsland(SubForm& form) {
    constexpr int LENGTH = 30;
    // Updates 1 to 29 glide. The 30th collects the cells while every chip is still at its true
    // place.
    if (++form.frame_ < LENGTH) return GlideChartTo(*form.wChip_, LENGTH, form.frame_);
    CollectCells(form);
    form.apdat_->PlaySe(RESSND_SE_WAVE);
    BeginStep(form, FIND_ISLAND_OPEN);
}

// Puts the cells back into their own columns and sets their height from the step's counter: 80
// pixels too low at 0, in place at the full length.
void Lift(SubForm& form, int length) {
    for (const Cell& cell : Cells(form)) {
        cell.chip->drawX_ = cell.x;
        cell.chip->drawY_ = Ease(cell.y + SEA_DEPTH, cell.y, length, form.frame_, 0);
    }
}

constexpr int RISE_TIME = 60;

void PartSea(SubForm& form) {
    constexpr int LENGTH = 40;
    Chart(form).shakeX_ = ++form.frame_ % 2;
    if (form.frame_ > LENGTH) {
        // From here on the chips are the island itself, no longer the water that hid it.
        form.wChip_->GetIsland()->hideSea_ = NO;
        BeginStep(form, FIND_ISLAND_RISE);
        // Sinks the cells in the same update, or the island would show for one picture where the
        // parted water had been. BeginStep has to come first, since Lift reads the counter it
        // clears.
        return Lift(form, RISE_TIME);
    }
    for (const Cell& cell : Cells(form)) {
        cell.chip->drawX_ = Ease(cell.x, cell.asideX, LENGTH, form.frame_, SCENE_EDGING);
        cell.chip->drawY_ = Ease(cell.y, cell.asideY, LENGTH, form.frame_, SCENE_EDGING) + 1;
    }
}

void Rise(SubForm& form) {
    constexpr int QUAKE = shakeListY.size();
    // Negative while the island climbs, 0 on the update it arrives, then the time of the tremor.
    const int sinceTop = ++form.frame_ - RISE_TIME;
    Chart(form).shakeX_ = sinceTop < 0 ? shakeListX[form.frame_ % 2] : 0;
    // The tremor takes two rounds of 6 and ends on a twelfth value that is 0 again, so the chart
    // isn't left shifted. On the next update the clips go, and the chips are drawn whole from then
    // on.
    if (sinceTop > 2 * QUAKE) {
        for (const Cell& cell : Cells(form)) cell.chip->clip_.reset();
        return BeginStep(form, FIND_ISLAND_TITLE);
    }
    Lift(form, RISE_TIME);
    if (sinceTop == 0) form.apdat_->PlaySe(RESSND_SE_DESTRUCT);
    // The second round has half the strength. Whole-number division turns its swing into 0, 0, -1,
    // 0, 0, 1.
    if (sinceTop >= 0) Chart(form).shakeY_ = shakeListY[sinceTop % QUAKE] / (sinceTop < QUAKE ? 1 : 2);
}

// The plate comes out of the smoke, or after it when that is short.
void ShowName(SubForm& form) {
    Title& title = form.Kept<Title>();
    if (title.smoking) {
        title.smoking = ++title.smokeFrame < form.apdat_->GetEffectMaxFrame(RESEFFECT_SEB_CHANGE_SMOKE_CENTER);
        // Usually from the 16th frame of smoke. Smoke of 10 frames would bring the plate on the
        // 10th, when it has ended.
        title.plateShown = title.smokeFrame > 15 || !title.smoking;
    }
    // The plate's own counter starts when it appears, so the name stays up for 40 updates however
    // long the smoke took.
    if (!title.plateShown || ++title.plateFrame <= 40) return;
    Chart(form).drawExMapFlag_ = false;
    form.apdat_->player_->UpdataMapInfo();
    form.Pop();
}

void DrawNamePlate(SubForm& form, Graphics& g, int x, int y) {
    constexpr int LAYER_PLATE = 0;  // without the tab for an area's level
    ResourceManager& sprites = *form.apdat_->resGame_;
    sprites.DrawSeb(g, x - 51, y - 55, RESGAME_SEB_AREA_INFO, 0, LAYER_PLATE);
    sprites.DrawSeb(g, x - 35, y - 39, RESGAME_SEB_BOTTOM_ISLAND, 0);
    DrawTextIn(g, form.wChip_->GetIsland()->GetName(), x - 22, y - 51, 88, AppData::COLOR_FONT_BLACK,
               Graphics::ANCHOR_CENTER);
}

const SubScreen FIND_ISLAND({SubForm::TYPE_FIND_ISLAND}, &SubForm::InitFindIsland, &SubForm::ProFindIsland,
                            &SubForm::DrawFindIsland);
// Reserved for a celebration of a fully explored island; nothing opens it.
const SubScreen ALL_CLEAR({SubForm::TYPE_ISLAND_ALL_CLEAR}, &SubForm::InitIslandAllClaer, nullptr, nullptr);

}  // namespace

void SubForm::InitFindIsland() { processStep_ = FIND_ISLAND_STEP_FADE_IN; }

void SubForm::InitIslandAllClaer() { ary1_.New<Cell>(); }

bool SubForm::ProFindIsland() {
    KeepIslandDrawn(*this);
    // The chips, the cursor or the shake change from one update to the next, so the chart's stored
    // picture can't be kept.
    Chart(*this).ResetOffscreen();
    SetSoftlabel();
    switch (processStep_) {
        case FIND_ISLAND_STEP_FADE_IN:
            if (++fadeFrame_ > FADE_FRAMES) ShowChartAtHome(*this);
            break;
        case FIND_ISLAND_STEP_FADE_OUT:
            if (++fadeFrame_ > FADE_FRAMES) BeginStep(*this, FIND_ISLAND_ZOOM);
            break;
        case FIND_ISLAND_ZOOM:
            GlideToIsland(*this);
            break;
        case FIND_ISLAND_OPEN:
            PartSea(*this);
            break;
        case FIND_ISLAND_RISE:
            Rise(*this);
            break;
        default:
            ShowName(*this);
    }
    return true;
}

void SubForm::DrawFindIsland(Graphics& g) {
    if (processStep_ < FIND_ISLAND_ZOOM) return FadeEffect(g, processStep_ == FIND_ISLAND_STEP_FADE_IN, fadeFrame_);
    // During the glide, the parting and the rise the chart shows everything by itself.
    if (processStep_ != FIND_ISLAND_TITLE) return;
    const Title& title = Kept<Title>();
    // Chip positions belong to the chart, so the view offset is added to find the place on the
    // screen.
    const int x = Chart(*this).GetViewOffsetX() + wChip_->drawX_;
    const int y = Chart(*this).GetViewOffsetY() + wChip_->drawY_ + WorldMap::STEP_Y;
    if (title.plateShown) {
        // The plate jumps up and settles 10 pixels above its start. The curve's parameter ends at
        // 4096: frame 20 gives 4080, and from frame 21 on the limit holds the plate still.
        DrawNamePlate(*this, g, x, y + Graph::Bezier(0, 0, 0, -40, 0, -10, std::min(204 * title.plateFrame, 4096))[1]);
    }
    // Over the plate, so that the name comes out from behind the smoke.
    if (title.smoking)
        apdat_->DrawEffect(g, x + WorldMap::STEP_X, y, RESEFFECT_SEB_CHANGE_SMOKE_CENTER, title.smokeFrame);
}

}  // namespace sorel::game

/*
 * Draws the cells in two passes over the range that SetDrawArea works out. DrawOffScreen paints
 * what lies flat: shores, surf and level sand. RegistZSort hands what can overlap, such as walls,
 * ground, fog and harvest icons, to the depth list in AppData through a CellEntry for each cell.
 * Both passes split the cells by water, sand and height, so these tests have to change in step.
 * DrawArea and MapChip::Draw do without the list and paint directly with DrawCell.
 */
#include <algorithm>

#include "game/ids/Common.h"
#include "game/ids/ResChip.h"
#include "game/ids/ResGame.h"
#include "game/island/map/Map.h"
#include "game/island/map/MapTiling.h"
#include "game/island/map/Scatter.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "graphics/Graphics.h"
#include "graphics/sprite/Seb.h"
#include "storage/ResourceManager.h"

namespace sorel::game {

namespace {

// From a cell's drawn y plus its height level.
constexpr int DEPTH_GROUND = 9;
// One more than the ground, so that the bank sorts after the sea of the same cell.
constexpr int DEPTH_RIVER_BANK = 10;
constexpr int DEPTH_MARK = 14;

const ChipModel& Sea() { return AppData::GetInstance().chipModel_[ChipModel::SEA_INDEX]; }
const ChipModel& WallOf(const ChipModel& model) { return AppData::GetInstance().chipModel_[model.heightType_]; }

struct Site {
    int seb, frame;
};

Site SiteOf(const Building& building) {
    if (building.GetModel().CheckType(ChipModel::TYPE_NATURE)) return {RESGAME_SEB_PLANT_SITE, 0};
    return {RESGAME_SEB_CONSTRUCT_SITE, building.GetBuildFrame()};
}

// Soils and dry sand differ from cell to cell.
Site GroundOf(const MapChip& chip) {
    const ChipModel& model = chip.GetModel();
    const bool drySand = model.CheckType(ChipModel::TYPE_BEACH) && chip.GetFrame() == 0;
    const bool soil = model.id_ >= CHIP_MODEL_FIRST_SOIL && model.id_ <= CHIP_MODEL_LAST_SOIL;
    if (!soil && !drySand) return {model.seb_, chip.GetFrame()};
    // The sheet has a row of RESCHIP_SOIL_FRAMES pictures for each soil, and dry sand takes the
    // row after the last soil. If a row held 4 pictures, the third soil with a scatter of 1 would
    // be frame 2 * 4 + 1 = 9.
    const int row = (drySand ? CHIP_MODEL_LAST_SOIL + 1 : model.id_) - CHIP_MODEL_FIRST_SOIL;
    return {RESCHIP_SEB_SOILS, row * RESCHIP_SOIL_FRAMES + Scatter(chip, RESCHIP_SOIL_FRAMES)};
}

// Puts the pictures of one cell into the depth list.
class CellEntry {
public:
    // Members are initialised in the order of their declaration, so height_ has to stay ahead of
    // y_ and depth_. The picture is lifted by its height in pixels, but depth_ starts from the
    // unlifted y and adds only the level, so a raised cell keeps its place among its neighbours.
    CellEntry(const MapChip& chip, int ofX, int ofY)
        : apdat_(AppData::GetInstance()),
          chip_(chip),
          model_(chip.GetModel()),
          height_(chip.GetHeight()),
          x_(chip.GetDrawX() + ofX),
          y_(chip.GetDrawY() + ofY - ChipModel::heightList[height_]),
          depth_(chip.GetDrawY() + ofY + height_) {}

    void AddHighlight() {
        const int seb = chip_.areaParent_ == YES ? RESGAME_SEB_AREA_PARENT_CUR : RESGAME_SEB_AREA_CURSOR;
        // The frame is the sheet's current one, not the cell's, so the cursor pictures of a whole
        // area move in step.
        Add(GOBJTYPE_GAME, model_.id_, DEPTH_MARK, seb, apdat_.resGame_->seb[seb]->GetCurFrame());
    }

    void AddCover() {
        if (height_ != 0) Add(GOBJTYPE_GAME, -1, DEPTH_GROUND, RESGAME_SEB_HIDE_HEIGHT, height_);
        Add(GOBJTYPE_GAME, model_.id_, DEPTH_GROUND, RESGAME_SEB_HIDE_CHIP, Scatter(chip_, RESGAME_HIDE_CHIP_FRAMES));
    }

    // Highway and railway leave the map in a bank of fog, in which their vehicles come and go.
    void AddRouteEnd(const Map& map) {
        if (!model_.CheckType(ChipModel::TYPE_PAVED_ROAD) && !model_.CheckType(ChipModel::TYPE_RAIL_ROAD)) return;
        for (const auto [dx, dy] : {Map::XY{1, 0}, Map::XY{0, 1}, Map::XY{-1, 0}, Map::XY{0, -1}}) {
            if (map.CheckRange(chip_.GetAX() + dx, chip_.GetAY() + dy)) continue;
            // The cell on the opposite side has to be of the same model, which shows that the
            // route runs off the map here. A road that merely follows the edge gets no fog on that
            // side.
            const Ref<MapChip>& before = map.GetAryMapChip(chip_.GetAX() - dx, chip_.GetAY() - dy);
            if (!before || &before->GetModel() != &model_) continue;
            const auto [outX, outY] = Map::GetIsometric(dx, dy);
            // These are quarters of a cell: 3 ahead lies three quarters of a cell out and 7 ahead
            // one and three quarters. For the steps aside, x and y trade places, one halved and
            // the other doubled, because a cell is twice as wide as it is high.
            for (const auto [ahead, aside] : {Map::XY{3, 0}, Map::XY{4, 1}, Map::XY{4, -1}, Map::XY{7, 0}}) {
                const int y = y_ + (outY * ahead + outX * aside / 2) / 4;
                apdat_.InsertGameObject(ZLIST_NORMAL, GOBJTYPE_GAME, -1, y + 2 * Map::CHIP_H, RESGAME_SEB_HIDE_CHIP, 0,
                                        x_ + (outX * ahead - outY * aside * 2) / 4, y);
            }
        }
    }

    void AddWhatStands(const Map& map) {
        const Ptr<const Building> building = chip_.building_;
        // Comes before the return for water and flat sand, so a building on such a cell still gets
        // its icon. Model and icon travel in one id, with the icon added to a multiple of
        // HARVEST_ICON_MODEL.
        if (building && building->harvestIcon_ != -1) {
            apdat_.InsertGameObject(ZLIST_NORMAL, GOBJTYPE_HARVEST_ICON,
                                    model_.id_ * HARVEST_ICON_MODEL + building->harvestIcon_, depth_ + DEPTH_MARK, 0, 0,
                                    x_ + Map::STEP_X, y_ + Map::STEP_Y);
        }
        const bool beach = model_.CheckType(ChipModel::TYPE_BEACH);
        if (MapChip::IsWater(model_) || (beach && height_ == 0)) return;  // they lie in the flat ground

        // Only the neighbours at x + 1 and y + 1 lie in front. When both are at least as high as
        // this cell, they hide its wall and it is left out.
        if (height_ != 0 && (IsLower(map, 1, 0) || IsLower(map, 0, 1))) Add(WallOf(model_), DEPTH_GROUND, height_);
        if (building && building->IsBuild()) {
            const Site site = SiteOf(*building);
            Add(GOBJTYPE_GAME, -1, DEPTH_GROUND, site.seb, site.frame);
        } else if (model_.CheckType(ChipModel::TYPE_RIVER)) {
            Add(Sea(), DEPTH_GROUND, map.seaAddFrame_);
            Add(model_, DEPTH_RIVER_BANK, chip_.GetFrame());
        } else if (!beach) {
            const Site ground = GroundOf(chip_);
            Add(GOBJTYPE_MAPCHIP, model_.id_, DEPTH_GROUND, ground.seb, ground.frame);
        }
    }

private:
    // A missing neighbour counts as lower, so walls show along the front edges of the map.
    bool IsLower(const Map& map, int dx, int dy) const {
        const Ref<MapChip>& front = map.GetAryMapChip(chip_.GetAX() + dx, chip_.GetAY() + dy);
        return !front || front->GetHeight() < height_;
    }
    void Add(const ChipModel& model, int depth, int frame) {
        Add(GOBJTYPE_MAPCHIP, model.id_, depth, model.seb_, frame);
    }
    void Add(int type, int id, int depth, int seb, int frame) {
        apdat_.InsertGameObject(ZLIST_NORMAL, type, id, depth_ + depth, seb, frame, x_, y_);
    }

    AppData& apdat_;
    const MapChip& chip_;
    const ChipModel& model_;
    const int height_, x_, y_, depth_;
};

// Draws a cell at once. Its box lies at x, y before it is lifted.
void DrawCell(Graphics& g, const MapChip& chip, int x, int y, bool covered, bool showSite, int seaFrame) {
    ResourceManager& game = *AppData::GetInstance().resGame_;
    ResourceManager& chips = *AppData::GetInstance().resChip_;
    const ChipModel& model = chip.GetModel();
    const int height = chip.GetHeight();
    y -= ChipModel::heightList[height];
    if (covered) {
        if (height != 0) game.DrawSeb(g, x, y, RESGAME_SEB_HIDE_HEIGHT, height);
        game.DrawSeb(g, x, y, RESGAME_SEB_HIDE_CHIP, Scatter(chip, RESGAME_HIDE_CHIP_FRAMES));
        return;
    }
    // No depth list sorts these pictures, so they have to go from back to front: wall, then site
    // or river water, then ground. The wall doesn't depend on the neighbours here, since Draw
    // shows a cell by itself.
    if (height != 0) chips.DrawSeb(g, x, y, WallOf(model).seb_, height);
    if (showSite && chip.building_ && chip.building_->IsBuild()) {
        const Site site = SiteOf(*chip.building_);
        game.DrawSeb(g, x, y, site.seb, site.frame);
        return;
    }
    if (model.CheckType(ChipModel::TYPE_RIVER)) chips.DrawSeb(g, x, y, Sea().seb_, seaFrame);
    const Site ground = GroundOf(chip);
    chips.DrawSeb(g, x, y, ground.seb, ground.frame);
}

// Null on an island without sand, such as a ship.
Ptr<const ChipModel> FindBeach(const Map& map) {
    for (const Ref<MapChip>& chip : map.AllChips()) {
        if (chip->GetModel().CheckType(ChipModel::TYPE_BEACH)) return &chip->GetModel();
    }
    return nullptr;
}

}  // namespace

// INT_MAX matches no real view, so the next SetDrawArea works out the range afresh. Without this
// it would return early for an unchanged view and keep the range of the old map.
void Map::InitDrawArea() { oldViewArea_.fill(INT_MAX); }

void Map::SetDrawArea(int x, int y, int w, int h) {
    constexpr int MARGIN = 2;  // cells
    if (oldViewArea_ == std::array{x, y, w, h}) return;
    oldViewArea_ = {x, y, w, h};

    // With no cell in view these values survive the loops. The start of the range then lies beyond
    // its end, and the drawing loops run zero times.
    int left = INT_MAX, top = INT_MAX, right = INT_MIN, bottom = INT_MIN;
    for (int row = 0; row < rows_; row++) {
        for (int column = 0; column < columns_; column++) {
            const int dx = GetIsometricX(column, row), dy = GetIsometricY(column, row);
            if (dx < x - CHIP_W || dx > x + w + CHIP_W || dy < y - CHIP_H || dy > y + h + CHIP_H) continue;
            if (!GetAryMapChip(column, row)) continue;
            left = std::min(left, column), right = std::max(right, column);
            top = std::min(top, row), bottom = std::max(bottom, row);
        }
    }
    // Despite their names, viewAreaW_ and viewAreaH_ are ends, not sizes, and the loops stop
    // before them. On a map 40 wide, visible columns 5 to 20 give 3 and 22, so columns 3 to 21 are
    // drawn.
    viewAreaX_ = std::max(left - MARGIN, 0);
    viewAreaY_ = std::max(top - MARGIN, 0);
    viewAreaW_ = std::min(right + MARGIN, columns_);
    viewAreaH_ = std::min(bottom + MARGIN, rows_);
}

void Map::RegistZSort(int ofX, int ofY, Ptr<const MapChip> cursor) const {
    const Ref<FormBase> top = FormManager::GetInstance().GetTopForm();
    // GetArea gives nothing for an area broken open, so that one isn't highlighted, nor is any
    // while another form lies on top.
    const bool highlight = cursor && cursor->GetArea() && top && top->GetId() == FORMID_GAME;
    for (int row = viewAreaY_; row < viewAreaH_; row++) {
        for (int column = viewAreaX_; column < viewAreaW_; column++) {
            const Ref<MapChip>& chip = GetAryMapChip(column, row);
            if (!chip || chip->hide_ == YES) continue;
            CellEntry entry(*chip, ofX, ofY);
            if (highlight && chip->areaID_ == cursor->areaID_) entry.AddHighlight();
            if (chip->IsAreaUnexplored()) {
                entry.AddCover();
            } else {
                entry.AddWhatStands(*this);
                entry.AddRouteEnd(*this);
            }
        }
    }
}

// The open sea already lies under it, and goes on beyond the last cells.
void Map::DrawOffScreen(Graphics& g, int ofX, int ofY) const {
    ResourceManager& chips = *AppData::GetInstance().resChip_;
    std::optional<Ptr<const ChipModel>> beach;  // looked for when the first shore needs it
    for (int row = viewAreaY_; row < viewAreaH_; row++) {
        for (int column = viewAreaX_; column < viewAreaW_; column++) {
            const MapChip& chip = *mapchips_[row][column];
            const int x = GetIsometricX(column, row) + ofX, y = GetIsometricY(column, row) + ofY;
            const bool hidden = chip.hide_ == YES || chip.IsAreaHidden();
            // Where land isn't known yet, or is just being uncovered, the island would end in a straight cut.
            const std::optional<int> border = hidden ? GetBorderBeachFrame(*this, chip) : std::nullopt;
            // There are two kinds of empty here: no value means not searched yet, a null pointer
            // means no sand on this island. So FindBeach runs at most once a call, even when it
            // finds nothing.
            if (border && !beach) beach = FindBeach(*this);
            if (border && *beach) {
                // Frame 0 is dry sand and stands still. The others move with the sea: border frame
                // 8 with a seaAddFrame_ of 2 draws frame 10.
                chips.DrawSeb(g, x, y, (*beach)->seb_, *border + (*border == 0 ? 0 : seaAddFrame_));
            } else if (!hidden && chip.IsAreaUnexplored()) {
                continue;  // fog lies on it
            } else if (hidden || chip.IsWater()) {
                // A hidden cell without a border picture, or on an island without sand, is treated
                // like water whatever its model is.
                const std::optional<int> surf = GetSurfFrame(*this, chip);
                if (surf) chips.DrawSeb(g, x, y, RESCHIP_SEB_SURF, *surf + seaAddFrame_);
            } else {
                const ChipModel& model = chip.GetModel();
                // Takes just the level sand that AddWhatStands leaves out; other explored land
                // comes from the depth list.
                if (chip.GetHeight() != 0 || !model.CheckType(ChipModel::TYPE_BEACH)) continue;
                const Site ground = GroundOf(chip);
                chips.DrawSeb(g, x, y, ground.seb, ground.frame + (chip.GetFrame() == 0 ? 0 : seaAddFrame_));
            }
        }
    }
}

void Map::DrawArea(Graphics& g, const MapChip& par, int ofX, int ofY) const {
    for (const Ref<MapChip>& chip : allChips_) {
        if (chip->areaID_ != par.areaID_ || chip->IsAreaHidden()) continue;
        // The box of par itself lands at ofX, ofY. allChips_ runs row by row, so the neighbours in
        // front, at x + 1 and y + 1, come later and paint over this cell.
        DrawCell(g, *chip, chip->GetDrawX() - par.GetDrawX() + ofX, chip->GetDrawY() - par.GetDrawY() + ofY,
                 chip->IsAreaUnexplored(), true, seaAddFrame_);
    }
}

void MapChip::Draw(Graphics& g, int ofX, int ofY, Flag unLock) const {
    // With showSite false, a building under construction appears as its finished model. Water
    // under a river stays at frame 0.
    DrawCell(g, *this, ofX, ofY, unLock != YES, false, 0);
}

}  // namespace sorel::game

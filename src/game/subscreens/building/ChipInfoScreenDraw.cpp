// The page that tells of a building.
#include "game/ids/ResBody.h"
#include "game/ids/ResEffect.h"
#include "game/ids/ResEnemy.h"
#include "game/island/map/MapChip.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/screens/shell/GameView.h"
#include "game/state/data/Character.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Harvest.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/building/BuildingParts.h"

namespace sorel::game {

namespace {

// Two to a row. Each is also the frame of its label.
constexpr std::array<int, ChipModel::PARAM_END> PARAM_ORDER = {ChipModel::PARAM_CIVILIZATION, ChipModel::PARAM_ENERGY,
                                                               ChipModel::PARAM_SEE, ChipModel::PARAM_AT_HOME};
constexpr int COLOR_FOOD_SLOT = Rgb(0xF6AB6D), COLOR_WOOD_SLOT = Rgb(0x69B8FA), COLOR_EMPTY_SLOT = Rgb(0xD8C0B8);
constexpr int SLOT_SIZE = 15, SLOT_PITCH = 16;
constexpr int MARK_PITCH = 9;
// The commands and the explanation that replaces them share this line.
constexpr int COMMAND_Y = 155;

// A rank as marks: one for each ten, and half of one for five more.
struct Marks {
    // The sign is dropped here, so callers choose plus or minus themselves. Rank 27 gives two
    // whole marks and a half, because 27 / 5 is 5, which is odd; rank 23 gives two and no half,
    // because 23 / 5 is 4.
    explicit Marks(int rank) : whole(std::abs(rank) / 10), half(std::abs(rank) / 5 % 2 == 1) {}
    int whole;
    bool half;
};

// The right side of the header has room for one thing: a dweller comes first, and the harvest
// gauge appears only when nobody lives there. The English label is wider, so it starts further
// left.
void DrawHeader(Graphics& g, const Building& building, Ptr<const Human> dweller) {
    const bool english = SubForm::En();
    DrawTextIn(g, building.GetModel().name_, 22, 25, 68, COLOR_FONT_BROWN);
    if (dweller) {
        DrawTextIn(g, "住民", english ? 94 : 111, 25, english ? 42 : 30, AppData::COLOR_FONT_BLUE);
        DrawTextIn(g, GetDwellerName(*dweller), english ? 138 : 142, 25, 72, COLOR_FONT_BROWN);
    } else if (building.GetModel().IsHarvest()) {
        DrawTextIn(g, "収穫まで", 104, 25, 73, AppData::COLOR_FONT_BLUE, Graphics::ANCHOR_RIGHT);
        AppData::GetInstance().DrawMater(g, RESCOM_SEB_DEVELOP_GAUGE, 178, 27, building.GetWorkProgressRatio());
    }
}

void DrawPortrait(Graphics& g, const ChipModel& model, Ptr<const Human> dweller) {
    DrawPictureFrame(g, 14, 44, 76, 53);
    // The clip keeps the building and its dweller inside the frame drawn just before. It has to be
    // popped at the end, or the rest of the page would be cut to this area as well.
    g.PushClip(16, 46, 73, 50);
    model.Draw(g, 22, 66);
    // The type decides which model to draw from: an enemy is drawn through enemyModel_, anybody
    // else through GetCharacter.
    if (dweller && dweller->type_ == Human::TYPE_ENEMY) {
        dweller->enemyModel_->Draw(g, 28, 85, 0, RESENEMY_SEB_WALK_RIGHT, 0);
    } else if (dweller) {
        dweller->GetCharacter()->Draw(g, 28, 85, RESBODY_SEB_WALK_RIGHT, 0);
    }
    DrawGrade(g, model, 17, 85);
    g.PopClip();
}

void DrawYields(Graphics& g, const ChipModel& model) {
    // Without a harvest the message stands alone, and the frames, slots and icons below are
    // skipped.
    if (!model.IsHarvest()) return DrawCentered(g, "収穫できません", 149, 66, 107, AppData::COLOR_FONT_GRAY);
    constexpr int COLUMNS = 3;
    DrawCentered(g, "獲れるもの", 150, 47, 68, AppData::COLOR_FONT_GRAY);
    for (const int x : {95, 150}) g.DrawRect(x, 59, 53, 35, Rgb(0xDEAB2F));
    int foods = 0, woods = 0;
    for (const Array<int>& entry : model.harvest_) {
        // An entry is a row of numbers; its HARVEST_ID column is the index into harvestList_.
        const Harvest& good = AppData::GetInstance().harvestList_[entry[ChipModel::HARVEST_ID]];
        const bool wood = good.type_ == Harvest::HARVEST_TYPE_WOOD;
        // Foods and woods fill their own frames, so each kind has its own counter, and the
        // increment hands out the place before moving on. The fifth food gets place 4, which is
        // column 1 of row 1: x = 99 + 16 = 115, y = 62 + 16 = 78.
        const int place = (wood ? woods : foods)++;
        const int x = (wood ? 153 : 99) + SLOT_PITCH * (place % COLUMNS), y = 62 + SLOT_PITCH * (place / COLUMNS);
        g.FillRect(x, y, SLOT_SIZE, SLOT_SIZE, wood ? COLOR_WOOD_SLOT : COLOR_FOOD_SLOT);
        good.DrawIcon(g, x, y);
    }
    DrawCommon(g, 98, 46, RESCOM_SEB_RESEARCH_POINT_ICON, FRAME_POINT_FOOD);
    DrawCommon(g, 186, 46, RESCOM_SEB_RESEARCH_POINT_ICON, FRAME_POINT_WOOD);
}

void DrawMoneyRow(Graphics& g, int label, int amount, int y) {
    DrawCommon(g, 100, y, RESCOM_SEB_BUILD_PARAM, label);
    // Zero and negative amounts appear as two dashes with no currency sign.
    if (amount < 1) {
        for (const int x : {168, 177}) DrawCommon(g, x, y + 1, RESCOM_SEB_NUM_BLUE, FRAME_NUM_MINUS);
        return;
    }
    DrawNumber(g, RESCOM_SEB_NUM_BLUE, amount, 185, y + 1, Graphics::ANCHOR_RIGHT);
    DrawCommon(g, 187, y + 1, RESCOM_SEB_NUM_BLUE, FRAME_NUM_MONEY_2);
}

void DrawStock(Graphics& g, AppData& apdat, const Building& building) {
    apdat.resCom_->DrawSebAnchor(g, 125, 81, RESCOM_SEB_BUILD_PARAM, FRAME_PARAM_STOCK, Graphics::ANCHOR_RIGHT);
    for (int i = 0; i < Building::SHOP_HARVEST_MAX; i++) {
        // Every slot is drawn so that the player sees the capacity, but shopHarvest_ is read only
        // for those below its size.
        const bool held = i < building.shopHarvest_.Size();
        const int x = 125 + SLOT_PITCH * i;
        g.FillRect(x, 79, SLOT_SIZE, SLOT_SIZE, held ? COLOR_FOOD_SLOT : COLOR_EMPTY_SLOT);
        if (held) apdat.harvestList_[building.shopHarvest_[i]].DrawIcon(g, x, 79);
    }
}

void DrawIncome(Graphics& g, AppData& apdat, const Building& building) {
    const ChipModel& model = building.GetModel();
    const int price = building.GetGuestPrice();
    const bool sells = price > 0;
    SubForm::DrawExBox(g, 92, 44, 115, 54);
    // The box shows either yields or money. A building whose circleEffect_ is YES gets the money
    // rows whatever it sells; another gets them only if guests pay there and it is no harvest
    // building.
    if (model.circleEffect_ != YES && (!sells || model.IsHarvest())) return DrawYields(g, model);
    // With a price the rows sit at 49 and 65, which leaves the space from 79 down for the stock.
    // Without one they spread out to 57 and 77.
    DrawMoneyRow(g, FRAME_PARAM_PRICE, price, sells ? 49 : 57);
    DrawMoneyRow(g, FRAME_PARAM_UPKEEP, building.GetOneMonthCost(), sells ? 65 : 77);
    if (sells && apdat.player_->CheckEventFlag(Player::FLAG_SHOP_HARVEST_OK)) DrawStock(g, apdat, building);
}

// What the building gives to its neighbours, as plus or minus signs.
void DrawInfluence(Graphics& g, int x, int y, const Building& building, int param) {
    const int rank = building.GetParamRank(param);
    // Rank 25 draws whole signs at x + 38 and x + 47 and the half at x + 56. Rank 0 draws the
    // label alone.
    const Marks marks(rank);
    const int set = rank > 0 ? RESCOM_SEB_NUM_BLUE : RESCOM_SEB_NUM_RED;
    DrawCommon(g, x, y, RESCOM_SEB_BUILD_PARAM, param);
    for (int i = 0; i < marks.whole; i++) {
        DrawCommon(g, x + 38 + MARK_PITCH * i, y + 2, set, rank > 0 ? FRAME_NUM_PLUS : FRAME_NUM_MINUS);
    }
    if (marks.half) {
        // The max keeps a lone half in the second place: rank 5 draws it at x + 47, where it would
        // stand after one whole sign.
        DrawCommon(g, x + 38 + MARK_PITCH * std::max(marks.whole, 1), y + 2, set,
                   rank > 0 ? FRAME_NUM_HALF_PLUS : FRAME_NUM_HALF_MINUS);
    }
}

void DrawRankedParam(Graphics& g, int x, int y, const Building& building, int param) {
    constexpr int GAUGE_WIDTH = 32;
    // The badge frame is the rank in tens, so 34 shows frame 3. Ranks of -10 and below would give
    // a negative frame and are held at 0.
    DrawCommon(g, x + 34, y + 1, RESCOM_SEB_RANK_BADGE, std::max(building.GetParamRank(param) / 10, 0));
    DrawNumber(g, RESCOM_SEB_NUM_PLAIN, building.GetParam(param), x + 81, y + 2, Graphics::ANCHOR_RIGHT);
    g.FillRect(x + 49, y + 10, GAUGE_WIDTH, 2, Rgb(0x282828));
    // The ratio is a percentage of the 32 pixels: 75 fills 24. A negative one leaves the dark bar
    // empty.
    g.FillRect(x + 49, y + 10, std::max(building.GetParamRatio(param), 0) * GAUGE_WIDTH / 100, 2, Rgb(0x00DA9D));
}

void DrawMarkedParam(Graphics& g, int x, int y, const Building& building, int param) {
    const bool comfort = param == ChipModel::PARAM_AT_HOME;
    // Comfort includes what the house heals. RequiredValue in the book of rebuilds adds the same
    // amount, so the two screens can be compared; change them together.
    const int value = building.GetParam(param) + (comfort ? building.GetModel().houseHealPow_ : 0);
    DrawNumber(g, RESCOM_SEB_NUM_PLAIN, value, x + 47, y + 2, Graphics::ANCHOR_RIGHT);
    // A value below 1 is still printed, but gets no marks, whatever its rank.
    if (value < 1) return;
    // Comfort takes its marks from another sheet and sits 4 pixels lower, yet uses the same two
    // frame numbers, so the whole and half frames must match in both sheets.
    const auto draw = [&](int markX, int frame) {
        if (!comfort) return DrawCommon(g, markX, y - 2, RESCOM_SEB_ENERGY_BOLT, frame);
        AppData::GetInstance().resEffect_->DrawSeb(g, markX, y + 2, RESEFFECT_SEB_RATING, frame);
    };
    const Marks marks(building.GetParamRank(param));
    for (int i = 0; i < marks.whole; i++) draw(x + 50 + MARK_PITCH * i, FRAME_BOLT_WHOLE);
    // With two whole marks, at x + 50 and x + 59, the half goes to x + 69. With one or none it
    // goes to x + 59.
    if (marks.half) draw(x + 59 + 10 * std::max(marks.whole - 1, 0), FRAME_BOLT_HALF);
}

void DrawChipParam(Graphics& g, int x, int y, const Building& building, int param) {
    const bool ranked = param == ChipModel::PARAM_CIVILIZATION || param == ChipModel::PARAM_SEE;
    DrawCommon(g, x, y, RESCOM_SEB_BUILD_PARAM, param);
    (ranked ? DrawRankedParam : DrawMarkedParam)(g, x, y, building, param);
}

void DrawParams(Graphics& g, const Building& building) {
    SubForm::DrawExBox(g, 14, 100, 193, 46);
    // The same flag picks the heading or the dividing line here and the layout of all four values
    // in the loop.
    const bool gives = building.GetModel().circleEffect_ != YES;
    if (gives) {
        DrawCentered(g, "周辺への影響", 111, 103, 180, AppData::COLOR_FONT_GRAY);
    } else {
        g.FillRect(104, 101, 1, 44, Rgb(0xE7BA5F));
    }
    for (int i = 0; i < ChipModel::PARAM_END; i++) {
        if (gives) {
            DrawInfluence(g, 23 + 92 * (i % 2), 118 + 14 * (i / 2), building, PARAM_ORDER[i]);
        } else {
            // PARAM_ORDER alternates the two styles, so the left column holds the values with a
            // badge and gauge and the right column those with marks. The last one, i = 3, lands at
            // x = 108, y = 128.
            DrawChipParam(g, 19 + 89 * (i % 2), 108 + 20 * (i / 2), building, PARAM_ORDER[i]);
        }
    }
}

// What is offered here has to agree with what ProInformation does on the decide key, so a change
// to one needs the same change in the other.
void DrawCommands(SubForm& form, Graphics& g, const ChipModel& model) {
    const Facility* facility = FindFacility(model);
    const bool rebuilds = form.ary1_.Size() > 0;
    const auto draw = [&](const std::string& text, int x, bool active, const TouchCommand& touch) {
        g.SetColor(AppData::COLOR_FONT_BLACK);
        form.DrawCommand(g, text, x, COMMAND_Y, Graphics::ANCHOR_CENTER, active, false, touch);
    };
    const auto drawChoice = [&](const std::string& text, int x, int command) {
        // The command number serves twice: it is compared with selectX_ for the highlight, and it
        // is the value that the touch area carries.
        draw(text, x, form.selectX_ == command, SubForm::Drug(SubForm::Tv(GameView::VALUE_SELECT_X, command)));
    };
    if (rebuilds && facility) {
        drawChoice(facility->command, 71, CHIP_COMMAND_FACILITY);
        drawChoice("改築する", 151, CHIP_COMMAND_REBUILD);
    } else if (rebuilds || (facility && IsStaffed(*form.chip_))) {
        // Both cannot hold here, so if there is no rebuild the facility is certain to exist and
        // its command can be read.
        draw(rebuilds ? "改築する" : facility->command, 111, true, SubForm::Click());
    } else {
        DrawCentered(g, model.explain_, 111, COMMAND_Y, 204, COLOR_FONT_BROWN);
        SubForm::AddDecideTouch();  // it only tells, so a click closes it
    }
}

}  // namespace

void SubForm::DrawChipInfo(Graphics& g) {
    // The later steps belong to the rebuild choice, which draws its own page, so nothing of this
    // one may be drawn first.
    if (processStep_ != CHIP_INFO_STEP_INFO) return DrawRebuildChoice(*this, g);
    const Building& building = *chip_->building_;
    // This is null for an empty house; the header and the portrait both test for it.
    const Ref<Human> dweller = building.GetHouseHuman();
    apdat_->DrawWindow(g, 223, 174, WINDOW_OFFSET_Y, "施設情報", true);
    DrawHeader(g, building, dweller);
    apdat_->DrawBox(g, 9, 41, 204, 109);
    DrawPortrait(g, building.GetModel(), dweller);
    DrawIncome(g, *apdat_, building);
    DrawParams(g, building);
    DrawCommands(*this, g, building.GetModel());
}

}  // namespace sorel::game

/*
 * Captures the menus, the placing and removing of buildings, the building windows and the research
 * screens of a small town. All three tests start from the same constant island and then write the
 * state they need straight into the game's records. Most pictures come from a chain of key presses
 * in which each step starts where the last one left the cursor, so steps can't be reordered
 * freely.
 */
#include "game/state/data/Equip.h"
#include "game/state/data/Rebuild.h"
#include "game/state/data/Research.h"
#include "game/subscreens/building/Builder.h"
#include "game/walk/Walk.h"

namespace sorel::game {
namespace {

const PlayedIsland TOWN = {.wood = 40,
                           .medals = 12,
                           .buildings = {{LAB}, {GRILL}, {WELL}, {DOJO}},
                           .residents = {1, 2, 3},
                           .flags = {Player::FLAG_RESEARCH_OK, Player::FLAG_ITEM_SHOP_OK, Player::FLAG_GACHA_OK,
                                     Player::FLAG_GOLD_SHOP_OK, Player::FLAG_MASTER_OK, Player::FLAG_GOOD_BAY_OK,
                                     Player::FLAG_AUTO_BATTLE_OK, Player::FLAG_SHOP_HARVEST_OK}};

// Returns the first cell with this model in AllChips order, so with two huts it is the first one.
// It gives null when there is none, and callers here use the result without a test: the model must
// stand on the home map.
Ref<MapChip> CellOf(Walk& walk, int model) {
    for (const Ref<MapChip>& chip : walk.GetPlayer().GetHomeMap()->AllChips()) {
        if (chip->GetModelID() == model) return chip;
    }
    return nullptr;
}

// The keys go in one after another, then the frames pass, then the picture is taken. An empty list
// makes this a plain wait and look.
void PressAndLook(Walk& walk, std::initializer_list<Keys> keys, const std::string& name, int frames = 5) {
    for (const Keys key : keys) walk.Press(key);
    walk.Step(frames);
    walk.Look(name);
}

// Drops the whole stack of windows at once, for places where a question or a report may have
// others above or below it.
void Leave(Walk& walk) {
    AppData::RemoveAllSubForms();
    walk.Step(2);
}

// A finger holds the building where it stands, then at the view's left edge, where the map scrolls.
void DragBuilding(Walk& walk) {
    const GameForm& island = *walk.State().frmGame_;
    const GameView& view = GameView::GetInstance();
    // The ratio is a percentage. At 200 the scale is 2, so a point 50 units into the view lies 100
    // screen pixels from the view's origin.
    const float scale = view.GetScaleRatio() / 100;
    const auto [x, y] = island.GetCursor();
    const float top = view.GetY() + (y + island.GetViewOffsetY()) * scale;
    host::Input& input = host::Input::GetInstance();
    // Island coordinates become screen ones by adding the view offset, scaling, and adding the
    // view's own position, in that order.
    input.TouchDown(0, view.GetX() + (x + island.GetViewOffsetX()) * scale, top);
    PressAndLook(walk, {}, "placing-held", 2);
    // Only x changes, so the finger slides level to 5 units inside the left edge.
    input.TouchMove(0, view.GetX() + 5 * scale, top);
    PressAndLook(walk, {}, "placing-at-the-edge", 2);
    // Without the release, finger 0 would still be down during the key presses that follow.
    input.TouchUp(0);
    walk.Step(2);
}

TEST(Walk, Menus) {
    WalkScreens(TOWN, [](Walk& walk) {
        walk.GetPlayer().autoBattleMode_ = YES;
        for (int id = 0; id < 3; id++) {
            walk.State().researchList_[id].find_ = YES;
            walk.State().researchList_[id].investPoint_ = 3;
        }
        PressAndLook(walk, {Keys::Soft2}, "menu");
        // One Down per turn moves on from the row used last, so the names must follow the order of
        // the menu's rows. Soft2 goes back from the page to the menu.
        for (const std::string name : {"companions", "actions", "items", "information", "system"}) {
            PressAndLook(walk, {Keys::Down, Keys::Select}, "menu-" + name);
            walk.Press(Keys::Soft2);
        }
        walk.Close();
        walk.Open(MakeRef<SubForm>(SubForm::TYPE_SAVE_MENU, 136, 152), 5);
        walk.Look("menu-slot");
        PressAndLook(walk, {Keys::Up, Keys::Select}, "menu-slot-question");
        // The question lies over the slot menu, so both are removed together.
        Leave(walk);
        walk.Show("save", MakeRef<SubForm>(SubForm::TYPE_SAVE), 5);
        walk.Open(MakeRef<SubForm>(SubForm::TYPE_CONFIG), 5);
        // Down comes before the look, so settings-0 is taken after one move and settings-4 after
        // five.
        for (int row = 0; row < 5; row++) PressAndLook(walk, {Keys::Down}, fmt::format("settings-{}", row), 1);
        walk.Close();
        walk.Open(MakeRef<SubForm>(SubForm::TYPE_MANUAL), 5);
        walk.Look("manual");
        PressAndLook(walk, {Keys::Left}, "manual-about");
        walk.Close();
        // Holds pointers to the records in survivalList_, not copies, so that list must not be
        // resized while the window uses them.
        Vector<Ptr<Survival>> vehicles;
        for (Survival& tool : walk.State().survivalList_) {
            const int type = tool.searchPlace_;
            if (type == Survival::TYPE_MOVE_SEA || type == Survival::TYPE_MOVE_SKY ||
                type == Survival::TYPE_VARNU_MAN) {
                vehicles.Add(&tool);
            }
        }
        walk.Show("vehicles",
                  SubForm::CreateVehicleSelect(Language::LT("<0>に出発します\n移動方法を選択してください", "Cockle"),
                                               vehicles),
                  5);
        walk.Show("exchange", MakeRef<SubForm>()->GetDialogExchangeMoney(250, SubForm::EXCHANGE_MONEY), 5);
    });
}

TEST(Walk, Building) {
    WalkScreens(TOWN, [](Walk& walk) {
        AppData& apdat = walk.State();
        for (Survival& tool : apdat.survivalList_) tool.Find();
        apdat.chipModel_[PEN].num_ = 0;  // the list greys it
        walk.Open(MakeRef<SubForm>(SubForm::TYPE_BUILD), 5);
        walk.Look("build");
        PressAndLook(walk, {Keys::Right, Keys::Right, Keys::Right}, "build-houses");
        PressAndLook(walk, {Keys::Soft1}, "build-details");
        walk.Close();

        GameForm& island = *apdat.frmGame_;
        // This point anchors the rest of the test: the later cursors are set from it by (-60, -30)
        // and (60, 0), and the effect appears on it.
        const auto [x, y] = CellOf(walk, HUT)->GetCenter(-60, 30);
        island.SetCursor(x, y);
        // Potatoes come last on purpose: they are still in hand when DragBuilding picks up the
        // building at the cursor.
        for (const int model : {HUT, POTATOES}) {
            island.BuildMode(model);
            PressAndLook(walk, {}, fmt::format("placing-{}", model));
        }
        DragBuilding(walk);
        island.BuildMode(PATH);
        walk.Step(2);
        // Any open window would take the Select meant for the road, so windows are passed first.
        walk.PassWindows();
        walk.Press(Keys::Select);
        island.SetCursor(x - 60, y - 30);
        PressAndLook(walk, {}, "placing-road");
        island.DestructMode(0);
        PressAndLook(walk, {}, "removing");
        // Leaves the removing mode, which would otherwise still be on in the pictures of the plain
        // island.
        island.ChangeState(GameForm::STATE_MAIN);
        island.SetCursor(x + 60, y);
        apdat.AddSetChipEffect(ChipModel::PARAM_AT_HOME, -10, x, y, 0);
        walk.Step(30);
        // These marks are set after the 30 frames of the effect, so only the five frames of
        // PressAndLook pass before they are captured.
        CellOf(walk, HUT)->building_->rebuildOk_ = YES;
        CellOf(walk, WELL)->building_->downGradeFrame_ = 20;
        PressAndLook(walk, {}, "island-marks");

        for (const int model : {PEN, POTATOES, GRILL, WELL, LAB}) {
            walk.Show(fmt::format("building-{}", model), SubForm::CreateChipInfo(CellOf(walk, model)), 3);
        }
        const Ref<MapChip> home = CellOf(walk, HUT);
        walk.GetPlayer().human_->firstGetHouse_ = YES;
        // The house is made ready for rebuilding with no wait left, so that the first Select in
        // its window can lead to the rebuild screen.
        home->building_->rebuild_ = YES;
        home->building_->rebuildWait_ = 0;
        home->building_->param_ = Building::Params{40, 45, 30, 12};
        walk.Open(SubForm::CreateChipInfo(home), 3);
        walk.Look("building-home");
        PressAndLook(walk, {Keys::Select}, "rebuild");
        PressAndLook(walk, {Keys::Select}, "rebuild-decided", 22);
        walk.Close();

        // Only three recipes are known, which gives the book both known and unknown entries. The
        // first Up lands on an unknown one and the second on one whose recipe can be opened.
        for (const int id : {1, 4, 10}) apdat.rebuildList_[id].find_ = YES;
        walk.Open(MakeRef<SubForm>(SubForm::TYPE_REBUILD_PICTURE_BOOK), 3);
        walk.Look("rebuild-book");
        PressAndLook(walk, {Keys::Up}, "rebuild-book-unknown");
        PressAndLook(walk, {Keys::Up, Keys::Select}, "rebuild-book-recipe");
        PressAndLook(walk, {Keys::Left}, "rebuild-book-values");
        walk.Close();
    });
}

TEST(Walk, Research) {
    WalkScreens(TOWN, [](Walk& walk) {
        Ptr<Research> richest;
        for (Research& research : walk.State().researchList_) {
            research.find_ = YES;
            // Keeps the project with the most stages. The comparison is strict, so with 3, 5 and 5
            // stages the second project wins, and the empty pointer lets the first one in.
            if (!richest || research.info_.Length() > richest->info_.Length()) richest = &research;
        }
        // Projects 1 and 2 get different progress, so the list doesn't show every project in the
        // same state.
        walk.State().researchList_[1].end_ = 1;
        walk.State().researchList_[2].investPoint_ = 30;
        walk.State().researchList_[2].progressPoint_ = 600;
        walk.Open(MakeRef<SubForm>(SubForm::TYPE_DEVELOP), 3);
        walk.Look("research");
        PressAndLook(walk, {Keys::Down, Keys::Select}, "research-project");
        PressAndLook(walk, {Keys::Select, Keys::Right}, "research-amount");
        PressAndLook(walk, {Keys::Select, Keys::Select}, "research-start", 70);
        walk.Close();

        // Stages count from 0, so a project with 4 stages gets 3 here and stands at its last one,
        // which info_[end_] then reaches.
        richest->end_ = richest->info_.Length() - 1;
        richest->investPoint_ = richest->GetCost();
        using Info = Research::ResearchInfo;
        // One reward of each of four kinds replaces the stage's own list, so a single report shows
        // them all. It is in place before the report is created.
        richest->info_[richest->end_].findScript_ = {
            {Info::GET_EQUIP, 1}, {Info::GET_SURVIVAL, 1}, {Info::GET_BUILD, WELL, 2}, {Info::GET_ITEM, 0, 3}};
        const Ref<SubForm> report = SubForm::CreateResearchEnd(richest);
        walk.Open(report, 16);
        walk.Look("research-report");
        // The first press can't depend on the test: the report may be on top already, and a plain
        // while loop would then stop before anything had opened over it. Afterwards Select goes on
        // until the report is on top again.
        do {
            walk.Press(Keys::Select);
        } while (walk.Top() != report);
        PressAndLook(walk, {}, "research-reveal", 45);
        // These frames come on top of the 45 before, so the rewards are taken 165 frames after the
        // report is back on top.
        PressAndLook(walk, {}, "research-rewards", 120);
        Leave(walk);
    });
}

}  // namespace
}  // namespace sorel::game

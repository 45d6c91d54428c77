/*
 * Draws rows of the game's real tables with their own pictures and saves the results as images.
 * Each test hands Show a function that paints on a Sheet, a screen pushed onto the running game;
 * the sheet gives out grid positions until the function has gone through its rows. Apart from the
 * finished drawing and the course strips nothing is compared, so wrong looks have to be found in
 * the saved pictures.
 */
#include "game/RunningGame.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResEnemy.h"
#include "game/screens/shell/MyFormBase.h"
#include "game/state/data/Area.h"
#include "game/state/data/Character.h"
#include "game/state/data/Client.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Harvest.h"
#include "game/state/data/Research.h"
#include "game/state/data/SearchEvent.h"
#include "game/state/data/Survival.h"
#include "game/state/data/Trophy.h"
#include "game/state/data/VehicleModel.h"

namespace sorel::game {
namespace {

// Lays out whatever is drawn on it in a grid, over the whole game view.
class Sheet : public MyFormBase {
public:
    using Paint = std::function<void(Graphics&, Sheet&)>;

    explicit Sheet(Paint paint) : MyFormBase(FORMID_DEBUG), paint_(std::move(paint)) {}

    void Draw(Graphics& g) override {
        g.SetOrigin(0, 0);
        g.FillRect(0, 0, 1000, 1000, Rgb(0x88B868));
        // The game may draw the screen many times, so each drawing starts again at the first cell.
        x_ = y_ = 0;
        paint_(g, *this);
        // Set after the painting, so that Show does not save a picture before a whole sheet is
        // done.
        drawn_ = true;
    }

    // The middle of the next cell's lower edge.
    AppData::XY Next(int side) {
        // A row is 240 wide. With a side of 40 the first cell gives {20, 40}, the sixth {220, 40},
        // and the seventh starts a new row at {20, 80}. A change of side within a row does not
        // move the lower edge, so larger cells may reach into the row above.
        if (x_ + side > 240) x_ = 0;
        if (x_ == 0) y_ += side;
        x_ += side;
        return {x_ - side / 2, y_};
    }

    bool drawn_ = false;

private:
    Paint paint_;
    int x_ = 0;
    int y_ = 0;
};

// A row that names a picture which its package lacks fails here, and not in the hour in which a player meets it.
class RowDrawing : public testing::Test {
protected:
    void Show(const std::string& name, const Sheet::Paint& paint) {
        const Ref<Sheet> sheet = MakeRef<Sheet>(paint);
        AppData::Push(sheet);
        // The limit of 50 steps keeps a sheet that never gets drawn from stopping the run.
        game_.StepUntil([&] { return sheet->drawn_; }, 50);
        game_.SavePicture(name);
    }

    RunningGame game_{PlayedIsland{}};
    AppData& state_ = game_.State();
};

TEST_F(RowDrawing, MonstersAndPeople) {
    Show("rows-monsters", [&](Graphics& g, Sheet& sheet) {
        for (Enemy& kind : state_.enemyList_) {
            const auto [x, y] = sheet.Next(40);
            // The id picks one of four successive animations, so neighbouring kinds are seen
            // walking in different directions.
            kind.Draw(g, x, y, 0, RESENEMY_SEB_WALK_UP + kind.id_ % 4, 0);
        }
    });
    Show("rows-monsters-doubled", [&](Graphics& g, Sheet& sheet) {
        // This switch is shared by all monsters. It has to be turned off again at the end, or
        // later drawings would be doubled too.
        Enemy::scaleDraw_ = true;
        for (const int seb :
             {RESENEMY_SEB_WALK_RIGHT, RESENEMY_SEB_WALK_DOWN, RESENEMY_SEB_MAP_EAT, RESENEMY_SEB_MAP_SLEEP}) {
            const auto [x, y] = sheet.Next(80);
            state_.enemyList_[0].Draw(g, x, y, -4, seb, 5, seb == RESENEMY_SEB_MAP_EAT, true, true);
            // The red mark stands at the position passed to Draw, which shows how far the offset
            // of -4 and the doubling move the picture.
            g.FillRect(x, y, 1, 8, Graphics::RED);
        }
        Enemy::scaleDraw_ = false;
    });
    Show("rows-people", [&](Graphics& g, Sheet& sheet) {
        // One person goes through all animations, then every person is drawn in a single one. That
        // covers both lists without drawing each combination.
        for (int seb = 0; seb <= RESBODY_SEB_PASS; seb++) {
            const auto [x, y] = sheet.Next(26);
            state_.charList_[0].Draw(g, x, y, seb, 0);
        }
        for (const Character& person : state_.charList_) {
            const auto [x, y] = sheet.Next(26);
            person.Draw(g, x, y, RESBODY_SEB_WALK_DOWN, 0);
        }
    });
}

TEST_F(RowDrawing, Icons) {
    Show("rows-icons", [&](Graphics& g, Sheet& sheet) {
        const auto icons = [&](const auto& table, auto draw) {
            for (const auto& row : table) {
                const auto [x, y] = sheet.Next(17);
                // Next gives the middle of the lower edge, while icons are placed by their upper
                // left corner, hence 8 left and 16 up. std::invoke lets the same loop take member
                // functions and the lambda for trophies, which need one more argument.
                std::invoke(draw, row, g, x - 8, y - 16);
            }
        };
        icons(state_.consList_, &Consumables::DrawIcon);
        icons(state_.equipList_, &Equip::DrawIcon);
        icons(state_.survivalList_, &Survival::DrawIcon);
        icons(state_.researchList_, &Research::DrawIcon);
        icons(state_.harvestList_, &Harvest::DrawIcon);
        icons(state_.trophyList_,
              [](const Trophy& trophy, Graphics& on, int x, int y) { trophy.Draw(on, x, y, true); });
    });
}

TEST_F(RowDrawing, WhatStandsOnIslandsAndCourses) {
    Show("rows-vehicles", [&](Graphics& g, Sheet& sheet) {
        for (const VehicleModel& vehicle : state_.vehicleList_) {
            const auto [x, y] = sheet.Next(60);
            vehicle.DrawMain(g, x, y - 10, 4, 0, VehicleModel::ANGLE_DOWN, 0);
            // Each vehicle is drawn in both of its forms side by side, which is why the cells are
            // 60 wide.
            vehicle.DrawMap(g, x + 20, y, 0, 0, VehicleModel::ANGLE_DOWN, -1);
        }
        for (const Client& client : state_.clientList_) {
            const auto [x, y] = sheet.Next(24);
            client.Draw(g, x, y);
        }
    });
    Show("rows-course-objects", [&](Graphics& g, Sheet& sheet) {
        const Course& course = state_.courseList_[0];
        course.GetArea()->AddExp(500);
        for (const SearchEvent& event : state_.searchEventList_) {
            const auto [x, y] = sheet.Next(30);
            for (Array<int>& object : event.GetEventObj(x, y)) {
                object[SearchEvent::OBJ_STATE] = 1;
                // The objects already carry the cell's position from GetEventObj, so the drawing
                // itself gets no further offset.
                SearchEvent::Draw(g, object, 0, 0, course);
            }
        }
    });
    Show("rows-area-objects", [&](Graphics& g, Sheet& sheet) {
        for (const Area& area : state_.areaList_) {
            const auto [x, y] = sheet.Next(40);
            // All objects of an area land on the same spot and cover each other. This still makes
            // each one load and draw its picture.
            for (int i = 0; i < area.eventObj_.Length(); i++) area.DrawObject(g, i, x, y, 1000);
        }
    });
}

TEST_F(RowDrawing, EveryCourseHasItsStrip) {
    for (const Course& course : state_.courseList_) EXPECT_TRUE(course.LoadResource()->seb[0]) << course.name_;
}

}  // namespace
}  // namespace sorel::game

// A game of each released version lies in saves/, as its file was, beside a text that tells what it held. Whoever
// changes what is saved, or a table, meets them here. A row with a new name gets it in these texts too.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>

#include "game/RunningGame.h"
#include "game/battle/BattleForm.h"
#include "game/battle/exploration/SearchCourse.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/people/Vehicle.h"
#include "game/state/data/Character.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Island.h"
#include "game/state/data/VehicleModel.h"
#include "host/Files.h"
#include "storage/RecordStore.h"
#include "storage/Storage.h"

namespace sorel::game {
namespace {

namespace fs = std::filesystem;

// What it holds, by the names that the player reads: a number that means another row is seen here.
std::string Describe(AppData& apdat) {
    // A part that is missing, such as a course or a battle, gives no line rather than an empty
    // one. The order of the parts, the commas and the line ends are all compared, so a change to
    // them needs a change to each stored text.
    const Player& player = *apdat.player_;
    const auto& ints = apdat.save_->ints;
    std::string text = fmt::format("Year {}, month {}, money {}\n", ints[SAVEI_YEAR], ints[SAVEI_MONTH], player.money_);
    for (const int kind : {HUMAN_RESIDENT, HUMAN_GUEST}) {
        for (const Ref<Human>& human : apdat.humans_[kind])
            text += fmt::format("{}: {}\n", kind == HUMAN_GUEST ? "Guest" : "Resident", human->GetCharacter()->name_);
    }
    // Sorted by name, so the order in which the map hands out its cells cannot change the text.
    // Cells without a building are passed over, and models that share a name are counted together.
    std::map<std::string, int> buildings;
    for (const Ref<MapChip>& chip : player.GetHomeMap()->AllChips()) {
        if (chip->building_) buildings[chip->GetModel().name_]++;
    }
    for (const auto& [name, count] : buildings) text += fmt::format("{} {}\n", count, name);
    for (const Ref<Enemy>& friendly : player.enemyBox_) {
        text += fmt::format("Friend: {}, level {}", friendly->name_, friendly->Lv_);
        for (int i = 0; i < friendly->GetEquip().Size(); i++) text += ", " + friendly->GetEquip(i)->name_;
        text += '\n';
    }
    for (const Consumables& item : apdat.consList_) {
        // A table has a row for each kind, owned or not, so rows with a count of zero stay out of
        // the text.
        if (item.num_ > 0) text += fmt::format("Item: {} {}\n", item.num_, item.name_);
    }
    for (const Equip& piece : apdat.equipList_) {
        if (piece.num_ > 0) text += fmt::format("Gear: {} {}\n", piece.num_, piece.name_);
    }
    for (const Ref<Vehicle>& vehicle : player.tourVehicle_)
        text += fmt::format("{} from {}\n", vehicle->GetModel().name_, vehicle->GetIsland().GetName());
    if (player.searchCourse_) text += fmt::format("Exploring: {}\n", player.searchCourse_->GetCourse()->name_);
    if (player.frmBattle_) {
        for (const Ref<Fighter>& foe : player.frmBattle_->Enemies()) text += fmt::format("Foe: {}\n", *foe->GetName());
    }
    return text;
}

// Copies the file over the record that LoadGame(0, false) reads. Each round replaces what the
// round before it left there.
void Put(const fs::path& saved) {
    const std::string place = Storage::GetFolder(Storage::MEDIA_RECORDSTORE) + "/";
    host::Files::Copy(saved, place + RecordStore::GetFileName(RS_SYSTEM, RSSYS_SAVE1));
}

TEST(OlderGames, MeanTheSameAndGoOn) {
    RunningGame game;
    for (const fs::directory_entry& saved : fs::directory_iterator(SOREL_SAVES)) {
        // The texts lie in the same folder as the games and are no saves themselves.
        if (saved.path().extension() == ".txt") continue;
        SCOPED_TRACE(saved.path());
        Put(saved);
        ASSERT_NO_THROW(game.State().LoadGame(0, false));
        // The ending is added to the whole file name, so a game "a.sav" has its text in
        // "a.sav.txt".
        std::ifstream text(saved.path().string() + ".txt");
        // Stream buffer iterators keep blanks and line ends, which the exact comparison needs.
        const std::string held(std::istreambuf_iterator<char>(text), {});
        EXPECT_EQ(Describe(game.State()), held) << "It holds now:\n" << Describe(game.State());
        // The loaded game is written back as the program saves today, and the second comparison
        // then shows whether anything was lost on that way. The steps at the end show that the
        // island also runs with what was loaded.
        game.State().SaveGame(false);
        ASSERT_NO_THROW(game.Continue());
        EXPECT_EQ(Describe(game.State()), held);
        game.StepIsland(100);
    }
}

}  // namespace
}  // namespace sorel::game

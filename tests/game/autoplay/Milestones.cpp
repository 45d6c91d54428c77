/*
 * Measures how fast a game moves and prints that beside the intended pace. While the game runs,
 * NoteMilestones() stores in the diary the month in which each goal is first seen reached, and the
 * longest stretch without anything new. ReportGame() later sets those months against their targets
 * and adds what the loaded game has missed. Both read the state of the current game, while the
 * diary holds what has to outlast a single look.
 */
#include "game/autoplay/Milestones.h"

#include <fmt/ranges.h>

#include "game/autoplay/Sight.h"
#include "game/ids/Events.h"
#include "game/state/data/Area.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Island.h"
#include "game/state/data/Research.h"
#include "game/state/data/Trophy.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubScreen.h"

namespace sorel::game::play {
namespace {

// The areas of the bosses.
enum : int {
    // These are indexes into areaList_, so they have to follow the order of that table.
    NET_LOFTS = 9,
    GIANTS_STUMP = 12,
    SANDGLASS_RUIN = 15,
    SOCK_HOLD = 17,
    THUMB_PEAK = 20,
    LID_CRATER = 26,
    LAMP_ROOM = 29
};
constexpr int SKY_LEVEL_OF_VARNUMAN = 2;
// Puts 5.5 minutes to a month: two minutes are about 0.36 months.
constexpr float TWO_MINUTES = 2 / 5.5F;
constexpr int LONGEST_LULL = 4;

// The check is a plain function pointer. It can take a lambda without captures or an instance of
// the templates below, which turn an area or a flag into a function without arguments.
struct Milestone {
    const char* name;
    float earliest, latest;  // months
    bool (*isReached)();
};

template <int AREA>
bool IsCleared() {
    return World().areaList_[AREA].IsClearCourse();
}

template <int FLAG>
bool IsOn() {
    return Has(FLAG);
}

bool HasSailed() {
    // The island with id 0 is left out, so having arrived there doesn't count as a voyage.
    return std::ranges::any_of(World().islandList_,
                               [](const Island& island) { return island.id_ != 0 && island.firstArrive_ == YES; });
}

bool FliesVarnuman() {
    return std::ranges::any_of(World().islandList_,
                               [](const Island& island) { return island.visitSkyLv_ >= SKY_LEVEL_OF_VARNUMAN; });
}

// The position in this table is also the index into the diary's milestones, so both loops over it
// must keep the same order. The first resident counts from the second entry in the list of
// residents.
const Milestone MILESTONES[] = {
    {"first tamed monster", 0, TWO_MINUTES, [] { return Me().allCaptureNum_ > 0; }},
    {"first resident", 0, TWO_MINUTES, [] { return World().humans_[HUMAN_RESIDENT].Size() > 1; }},
    {"lab", 0, 2, IsOn<Player::FLAG_RESEARCH_OK>},
    {"first voyage", 0, 4, HasSailed},
    {"first guest", 0, 5, [] { return World().eventList_[EV_FIRST_VISIT_GUEST].CheckEvent(); }},
    {"item shop", 0, 5, IsOn<Player::FLAG_ITEM_SHOP_OK>},
    {"Bosun Barrel", 5, 9, IsCleared<NET_LOFTS>},
    {"Mossbell", 10, 15, IsCleared<GIANTS_STUMP>},
    {"Sandglass", 15, 22, IsCleared<SANDGLASS_RUIN>},
    {"Capt. Oddsock", 20, 28, IsCleared<SOCK_HOLD>},
    {"Eiderdown", 28, 37, IsCleared<THUMB_PEAK>},
    {"Old Boiler", 38, 46, IsCleared<LID_CRATER>},
    {"Great Nod", 50, 58, IsCleared<LAMP_ROOM>},
    {"road", 15, 24, IsOn<Player::FLAG_ROAD_OK>},
    {"railway", 28, 36, IsOn<Player::FLAG_RAIL_ROAD_OK>},
    {"Varnuman flies guests", 42, 56, FliesVarnuman},
};
static_assert(std::size(MILESTONES) <= Diary::MOST_MILESTONES);

// It grows with each new area, step of research, building and investment.
int CountNovelties() {
    // The sum has no meaning of its own; it is compared with the sum of the look before. A
    // research project adds one when it is found and one more for each step in end_.
    int count = 0;
    for (const Area& area : World().areaList_) count += !area.IsHide() && area.GetIsLand()->IsFindIsland();
    for (const Research& project : World().researchList_) count += project.IsFind() + project.end_;
    for (const ChipModel& model : World().chipModel_) count += model.find_ == YES;
    for (const Island& island : World().islandList_) count += AppData::Sum(island.investEnventStep_);
    return count;
}

void ReportMilestone(const Milestone& milestone, float month) {
    const std::string target = fmt::format("{:.2g} to {:.2g}", milestone.earliest, milestone.latest);
    // Zero stands for a goal that wasn't reached, which is why NoteMilestones() stores no month
    // below 0.01.
    if (month == 0) return fmt::print("  {:<24}{:>7}   {}\n", milestone.name, "never", target);
    // Both ends of the target belong to it. For 10 to 15, month 9.8 is early, 15.2 is late, and 10
    // or 15 gets no verdict.
    const char* const verdict = month < milestone.earliest ? "early" : month > milestone.latest ? "late" : "";
    fmt::print("  {:<24}{:>7.1f}   {:<12}{}\n", milestone.name, month, target, verdict);
}

void ReportScreens(const Diary& diary) {
    std::string types;
    for (int type = 0; type < SubForm::TYPE_END; type++) {
        // Types without a drawing function are left out, since they have no screen to meet.
        // Registration is checked before Of() is asked for the type.
        const bool hasScreen = SubScreen::IsRegistered(type) && SubScreen::Of(type).draw;
        if (hasScreen && !diary.screensMet[type]) types += fmt::format(" {}", type);
    }
    fmt::print("  sub-screens never met:{}\n", types);
}

void ReportRows(const char* heading, const auto& table, const auto& isMissed) {
    std::vector<std::string> names;
    for (const auto& row : table) {
        if (isMissed(row)) names.push_back(Language::LT(row.name_));
    }
    if (!names.empty()) fmt::print("  {}: {}\n", heading, fmt::join(names, ", "));
}

// What the tables hold and this game never came to.
void ReportMissed() {
    const auto isUnknown = [](const auto& row) { return row.find_ != YES; };
    ReportRows("areas not cleared", World().areaList_, [](const Area& area) { return !area.IsClearCourse(); });
    ReportRows("monsters not met", World().enemyList_, [](const Enemy& kind) { return !kind.IsFind(); });
    ReportRows("research not finished", World().researchList_, [](const Research& project) {
        // A project with 3 of 5 steps done is still listed. Those marked notLvup_ are left out,
        // whatever their step.
        return project.notLvup_ != YES && project.end_ < project.info_.Length();
    });
    // Models without a building cost aren't reported as missed.
    ReportRows("buildings not found", World().chipModel_,
               [&](const ChipModel& model) { return model.buildCost_ > 0 && isUnknown(model); });
    ReportRows("items not found", World().consList_, isUnknown);
    ReportRows("gear not found", World().equipList_, isUnknown);
    ReportRows("trophies not won", World().trophyList_, [](const Trophy& trophy) { return !trophy.IsClear(); });
}

}  // namespace

void NoteMilestones(Diary::Game& game) {
    const float now = std::max(Months(), 0.01F);
    for (size_t i = 0; i < std::size(MILESTONES); i++) {
        // The check runs until it first holds; after that the stored month stays, even if the
        // condition ceases to hold.
        if (game.milestones[i] == 0 && MILESTONES[i].isReached()) game.milestones[i] = now;
    }
    // This comes before lastNovelty is moved, so that the lull ending now is measured in full. It
    // also runs when nothing is new, so a lull that is still going on counts too.
    game.longestLull = std::max(game.longestLull, now - game.lastNovelty);
    // Stores the new count and compares it with the old one in one step. A count that falls is
    // news as well, since the test is for equality.
    if (const int count = CountNovelties(); std::exchange(game.novelties, count) == count) return;
    // With news in month 7.0 and the next in 11.5, the lull is 4.5 months and gets a line; one of
    // exactly 4 doesn't.
    if (now - game.lastNovelty > LONGEST_LULL)
        fmt::print("no news from month {:.1f} to {:.1f}\n", game.lastNovelty, now);
    game.lastNovelty = now;
}

bool IsLastBossBeaten() { return IsCleared<LAMP_ROOM>(); }

void ReportGame(const Diary& diary) {
    const Diary::Game& game = diary.game;
    fmt::print("{} at {}, after {} frames and {} starts of the program\n", IsHard() ? "Hard game" : "Game", Date(),
               diary.frames, diary.starts);
    fmt::print("  {:<24}{:>7}   {}\n", "milestone", "month", "target");
    for (size_t i = 0; i < std::size(MILESTONES); i++) ReportMilestone(MILESTONES[i], game.milestones[i]);
    fmt::print("  {:<24}{:>7.1f}   at most {}\n", "longest without news", game.longestLull, LONGEST_LULL);
    fmt::print("  {:<24}{:>7.1f}   at most 1\n", "longest wait for food", game.longestFoodWait);
    fmt::print("  {:<24}{:>7}   under 10 (of {}, in {} runs)\n", "lost battles", Me().destroyTeam_, game.battles,
               game.runs);
    fmt::print("  {} G, {} guests, {} trophies\n", Me().GetMoney(), Me().allGuestVisitNum_,
               std::ranges::count_if(World().trophyList_, &Trophy::IsClear));
    ReportScreens(diary);
    ReportMissed();
    // A negative score means that there is none to rank, so the report ends here.
    if (game.score < 0) return;
    fmt::print("  score {}, rank {} (target 2 to 4)\n", game.score, SubForm::GetClearPointRank(game.score));
}

}  // namespace sorel::game::play

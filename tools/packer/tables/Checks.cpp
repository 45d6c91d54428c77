/*
 * Holds the tables of the game's world against what the game's code takes for granted: rows that
 * it names by number, loops that must come to an end, and numbers that saves remember. CheckTables
 * runs one check after another over the same World, which none of them changes. A broken rule is
 * reported on the row, table or file at fault, in words for whoever edits the tables. The code
 * after a Fail relies on it not returning.
 */
#include "packer/tables/Checks.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <set>
#include <sstream>

#include "packer/LineReader.h"
#include "packer/Packer.h"

namespace sorel::packer {

namespace {

// Counts the rows of a table that have this word in this column.
long Count(const World& world, const std::string& table, const std::string& column, const std::string& word) {
    return std::ranges::count_if(world[table], [&](const Row& row) { return row.Is(column, word); });
}

// For rules about a table as a whole, where no single row is to blame. The last argument completes
// the sentence "the game needs ...".
void Need(const World& world, const std::string& table, bool holds, const std::string& what) {
    if (!holds) world.tables.at(table).Fail("the game needs " + what);
}

void CheckRowsThatCodeNames(const World& world) {
    // Each count is one more than the highest row number needed: 539 events means rows 0 to 538. A
    // table may have more rows, so this only has to grow when the code names a later one.
    const std::map<std::string, size_t> counts = {
        {"events", 539}, {"encounters", 1}, {"people", 33},    {"clients", 18}, {"vehicles", 8},
        {"research", 3}, {"items", 1},      {"equipment", 1},  {"motions", 13}, {"stages", 14},
        {"effects", 12}, {"islands", 1},    {"buildings", 96}, {"help", 1},     {"notes", 1}};
    for (const auto& [table, count] : counts)
        Need(world, table, world[table].size() >= count, fmt::format("rows up to number {}", count - 1));

    // The counts above come first, so that rows 5 and 7 exist when they are asked for by number.
    Need(world, "vehicles", world.At("vehicles", 5).Is("type", "balloon"), "a balloon as row 5");
    Need(world, "vehicles", world.At("vehicles", 7).Is("type", "mascot"), "the mascot as row 7");
    // Each route needs a vehicle of level 0 of its own; one on another route doesn't make up for
    // it.
    for (const char* route : {"sea", "road", "rail", "sky"}) {
        const auto isFirst = [&](const Row& row) { return row.Is("route", route) && row.Number("level") == 0; };
        Need(world, "vehicles", std::ranges::any_of(world["vehicles"], isFirst), fmt::format("level 0 by {}", route));
    }
    for (const char* kind : {"raise-level", "raise-slots"})
        Need(world, "items", Count(world, "items", "kind", kind) > 0, fmt::format("an item of kind {}", kind));
    Need(world, "monsters", Count(world, "monsters", "first-companion", "yes") >= 2, "two first companions");
    Need(world, "research", Count(world, "research", "repeats", "yes") > 0,
         "a project that repeats: its list must never be empty");
    Need(world, "chart-cells", Count(world, "chart-cells", "sea", "yes") > 0, "a row of sea");
}

// EV_FIRST_TALK = 25 asks for the row "25 first-talk".
void CheckEventConstants(const World& world) {
    std::ifstream header(world.sources / "../src/game/ids/Events.h");
    for (std::string line; std::getline(header, line);) {
        std::istringstream words(line);
        std::string constant, equals;
        size_t number = 0;
        // Takes only lines of the form "EV_NAME = 25", with spaces around the equals sign; a comma
        // after the number does no harm. All other lines of the header are passed over.
        if (!(words >> constant >> equals >> number) || !constant.starts_with("EV_")) continue;
        std::string name = constant.substr(3);
        std::ranges::transform(name, name.begin(), [](char c) { return c == '_' ? '-' : std::tolower(c); });
        // The number is compared with the table's size first, so a constant beyond the last row is
        // reported and not looked up.
        Need(world, "events", number < world["events"].size() && world["events"][number].name == name,
             fmt::format("the row \"{} {}\" for {}", number, name, constant));
    }
}

void CheckEvents(const World& world) {
    // These are row numbers, not names: if such an event gets another number, or the code asks for
    // a further one in this way, the list has to follow.
    const std::set<int> askedAgainAndAgain = {25, 108, 109, 113, 116, 117, 131, 181, 185, 534, 535};
    for (const Row& event : world["events"]) {
        if (event.Is("happens", "always") && !event["when"].lines.empty())
            event.Fail("with a condition it must happen once, or it starts again for ever", "when");
        if (event.Is("happens", "always") && askedAgainAndAgain.contains(event.id))
            event.Fail("must happen once: the code asks for it until it is refused");
        if (event.Is("by", "code") && event.Is("script", "wait"))
            event.Fail("can't wait: the code runs it at once, and the rest would be lost", "script");
    }
    for (const char* verb : {"lay-road", "lay-railway"}) {
        // The set is kept across all events but begins anew for each verb. Several events may lay
        // road on island 2, and rails may lie on island 3; the event that brings a second island
        // for the same verb is the one reported.
        std::set<int> islands;
        for (const Row& event : world["events"]) {
            for (const int island : event["script"].Mentioned("islands", verb)) islands.insert(island);
            if (islands.size() > 1) event.Fail(fmt::format("{} names a second island, but there is one line", verb));
        }
    }
}

void CheckBuildings(const World& world) {
    Need(world, "buildings", Count(world, "buildings", "left-by-demolition", "yes") == 1,
         "exactly one row that is left by a demolition");
    Need(world, "buildings", Count(world, "buildings", "type", "sea") > 0, "a row of type sea");
    const auto isFirstFixture = [](const Row& row) { return row.Is("menu", "fixtures") && row.Number("start") > 0; };
    Need(world, "buildings", std::ranges::count_if(world["buildings"], isFirstFixture) >= 2,
         "two fixtures in the menu at the start");

    // Buildings that somebody lives in: homes and pens, and whatever these can be rebuilt into,
    // directly or by several steps.
    std::set<int> dwellings;
    for (const Row& building : world["buildings"]) {
        if (building.Is("type", "home") || building.Is("type", "pen")) dwellings.insert(building.id);
        // Fails when just one of the two is given: crops without a time to ripen, or a time
        // without crops.
        if (building["crops"].lines.empty() != (building.Number("ripens") == 0))
            building.Fail("\"crops\" and \"ripens\" go together");
        if (!world.At("buildings", building.Number("wall")).Is("type", "wall")) building.Fail("is no wall", "wall");
    }
    // Repeats until a pass adds nothing, because the rebuilds may stand in any order. With home 4
    // and the rebuilds 7 to 9 and 4 to 7, the first pass adds 7, the second adds 9 and the third
    // ends the loop.
    for (size_t known = 0; known != dwellings.size();) {
        known = dwellings.size();
        for (const Row& rebuild : world["rebuilds"]) {
            if (dwellings.contains(rebuild.Number("from"))) dwellings.insert(rebuild.Number("to"));
        }
    }
    for (const int id : dwellings) {
        const Row& dwelling = world.At("buildings", id);
        if (dwelling.Number("heals") < 1) dwelling.Fail("somebody lives here, and never wakes unless it heals");
    }
    for (const Row& crop : world["crops"]) {
        if (crop["yields"].lines.empty()) crop.Fail("yields nothing");
    }
}

// The parts of a tool are its levels, in rising order, and each level's "next" holds what the
// following one costs. The caller says whether the tool is worn by use.
void CheckTool(const Row& tool, bool isWorn) {
    constexpr size_t WHISTLE_LEVELS = 3;
    constexpr int FULL_PURSE = 999;
    if (tool.Is("kind", "calls") && tool.parts.size() > WHISTLE_LEVELS) tool.Fail("the game knows three levels of it");
    for (const Row& level : tool.parts) {
        // The largest number in "next" stands for the whole price, so a level counts as free only
        // if none of them is above 0.
        const int cost = std::ranges::max(level["next"].numbers);
        const Numbers& effect = level["effect"].numbers;
        if (isWorn && level.Number("durability") < 1) level.Fail("is worn by use: it needs a durability");
        // An effect is a single number or a range; a single one is both front and back, and
        // passes.
        if ((tool.Is("kind", "certifies") || tool.Is("kind", "carries")) && effect.front() != effect.back())
            level.Fail("its effect can't be a range: it is drawn anew each time that it is asked");
        // Compares addresses to find the last level, so the loop has to go by reference. Costs of
        // 100, 300 and 0 pass for three levels; 100, 0 and 0 fail at the second, and 100, 300 and
        // 500 at the third.
        if ((cost > 0) == (&level == &tool.parts.back()))
            level.Fail("every level but the last has a next one to pay for");
        if (cost > FULL_PURSE) level.Fail("no purse holds more than 999");
    }
}

void CheckTools(const World& world) {
    // Tools that some encounter's script wears. Those that cook are added in the call below,
    // whether or not a script names them.
    std::set<int> worn;
    for (const Row& encounter : world["encounters"]) {
        for (const char* script : {"first", "then", "else"}) {
            for (const int tool : encounter[script].Mentioned("tools", "wear")) worn.insert(tool);
        }
    }
    for (const Row& tool : world["tools"]) CheckTool(tool, worn.contains(tool.id) || tool.Is("kind", "cooks"));
}

void CheckItems(const World& world) {
    for (const Row& item : world["items"]) {
        for (const char* kind : {"all-hp", "all-mp", "cure-poison", "cure-confusion", "cure-paralysis", "bait"}) {
            if (item.Is("kind", kind) && !item.Is("used", "in-battle"))
                item.Fail("works only in battle: elsewhere it would be used up for nothing", "used");
        }
    }
}

void CheckGroups(const World& world) {
    constexpr int MOST_FOES = 3;
    for (const Row& group : world["groups"]) {
        // Each line of members has its least number at 1 and its most at 2. Lines of 1 to 2 and 0
        // to 1 add up to 1 to 3 and pass; 0 to 1 and 0 to 2 fail, as both could come out as 0 and
        // leave nobody to fight.
        int least = 0, most = 0;
        for (const Numbers& member : group["members"].lines) {
            least += member[1];
            most += member[2];
        }
        if (least < 1 || most > MOST_FOES) group.Fail("a group has one to three members", "members");
    }
}

void CheckCourse(const World& world, const Row& course) {
    constexpr int ROOM_FOR_AN_EVENT = 60;
    // The most events that a walk can have: the upper end of the range, or the number of fixed
    // ones if that is greater. With a range up to 3 but four fixed events, the course needs a
    // length of 240.
    const int events = std::max(course["events"].numbers.back(), static_cast<int>(course["fixed"].lines.size()));
    if (course.Number("length") < events * ROOM_FOR_AN_EVENT)
        course.Fail("needs a length of 60 for each event, or the walker can miss one", "length");
    if (course["foes"].lines.empty()) course.Fail("needs foes: the game would look for one for ever");
    // Both columns name encounters, but the rule about happening once holds for the random ones
    // alone.
    for (const std::string column : {"fixed", "random"}) {
        for (const int id : course[column].Mentioned("encounters")) {
            const Row& encounter = world.At("encounters", id);
            if (column == "random" && encounter.Is("happens", "once"))
                course.Fail(encounter.name + " happens once, so it can only be fixed", column);
            // Looks through all cells of the encounter, since any of its scripts may ask for
            // provisions.
            const bool digs =
                std::ranges::any_of(encounter.cells, [](auto& cell) { return cell.second.Has("provisions"); });
            if (digs && course["provisions"].lines.empty())
                course.Fail(encounter.name + " can be met, but the course has no provisions", column);
        }
    }
}

void CheckPlaces(const World& world) {
    // Encounter 0 serves every ordinary battle, so it has to be able to happen again.
    if (world.At("encounters", 0).Is("happens", "once")) world.At("encounters", 0).Fail("is every ordinary battle");
    for (const Row& encounter : world["encounters"]) {
        if (encounter["shows"].lines.empty()) encounter.Fail("must show something, if only [nothing]");
    }
    for (const Row& course : world["courses"]) CheckCourse(world, course);
    for (const Row& area : world["areas"]) {
        // An area fails if all its courses are hidden, and also if it has none, since none_of
        // holds for an empty list.
        const auto isOpen = [&](int course) { return !world.At("courses", course).Is("hidden"); };
        if (std::ranges::none_of(world.Naming("courses", "area", area), isOpen)) area.Fail("has no open course");
    }
    for (const Row& island : world["islands"]) {
        // Compares two truths, so it catches both a first row that isn't home and a later one that
        // is.
        if (island.Is("home") != (island.id == 0)) island.Fail("the first row is home, and no other");
        if (world.Naming("areas", "island", island).empty()) island.Fail("has no area");
        if (island.Number("achievement") % 5 != 0)
            island.Fail("must be a multiple of 5, or one of its medals is skipped", "achievement");
    }
}

// Saves hold rows by number, and numbers.txt tells which row has which. Tables without a line there are in no save.
void CheckNumbers(const World& world) {
    const std::filesystem::path path = world.sources / "world/numbers.txt";
    // The names that the file lists, by table. It is filled line by line, and used afterwards to
    // find rows that the file lacks.
    std::map<std::string, std::set<std::string>> known;
    ForEachLine({path, path.filename(), ReadFile(path)}, [&](LineReader& line) {
        const std::string table = line.Word("a table");
        const int number = line.Number("a row's number");
        const std::string name = line.Word("a row's name");
        line.End();
        const auto found = world.tables.find(table);
        if (found == world.tables.end()) line.Fail("there is no " + table + ".table");
        const Row* row = found->second.Find(name);
        if (!row)
            line.Fail(
                fmt::format("{}.table has no {}, but saves do. If it has a new name, write that here", table, name));
        // A row inserted or removed higher up shifts all rows below it: if saves know a row as 12
        // and it is now 13, they would read its neighbour in its place.
        if (row->id != number)
            row->Fail(fmt::format("saves know it as number {}, but now it has {}. New rows go to the table's end",
                                  number, row->id));
        known[table].insert(name);
    });
    std::string missing;
    // Only tables with at least one line in the file are compared, so the first line for a table
    // puts all its named rows under this rule. Rows without a name are left out.
    for (const auto& [table, names] : known) {
        for (const Row& row : world[table]) {
            if (!row.name.empty() && !names.contains(row.name))
                missing += fmt::format("\n{} {} {}", table, row.id, row.name);
        }
    }
    if (!missing.empty())
        throw SourceError(path, 0, "saves will know new rows by their number, so add to this file:" + missing);
}

}  // namespace

// The order matters: CheckRowsThatCodeNames makes sure that there is an encounter 0 before
// CheckPlaces asks for it. CheckNumbers goes first, so a shifted row is reported as shifted before
// another check stumbles over it.
void CheckTables(const World& world) {
    CheckNumbers(world);
    CheckRowsThatCodeNames(world);
    CheckEventConstants(world);
    CheckEvents(world);
    CheckBuildings(world);
    CheckTools(world);
    CheckItems(world);
    CheckGroups(world);
    CheckPlaces(world);
}

}  // namespace sorel::packer

// Follows events, research, recipes, caskets and shop ranks from a new game. Dates, money and won battles are taken to
// come by themselves.
#include <algorithm>
#include <functional>
#include <set>

#include "packer/tables/Checks.h"

namespace sorel::packer {

namespace {

// Collects what a player can reach as a growing set of facts. The constructor does all the work,
// and Has then answers from the finished set. No fact is ever taken back and no pass asks for
// something to be missing, so the order of the passes changes only how many rounds are needed, not
// the result. A new rule must keep to this.
class Playthrough {
public:
    explicit Playthrough(const World& world) : world_(world) {
        Note("encounters", 0);  // the ordinary battle of every run
        // Repeats until a whole round adds nothing. SIZE_MAX differs from the size at the start,
        // so the first round always runs.
        for (size_t known = SIZE_MAX; known != facts_.size();) {
            known = facts_.size();
            Travel();
            Explore();
            Research();
            RunEvents();
            Shop();
            Rebuild();
        }
    }

    bool Has(const std::string& table, int id) const { return facts_.contains({table, id}); }

private:
    // Noting a fact twice leaves the set's size as it was, which is what lets the constructor see
    // that a round brought nothing new.
    void Note(const std::string& fact, int id) { facts_.insert({fact, id}); }

    bool HasAny(const std::string& table, const std::string& column, const std::string& word) const {
        return std::ranges::any_of(world_[table],
                                   [&](const Row& row) { return Has(table, row.id) && row.Is(column, word); });
    }

    // What a script or a table of finds hands over. Places and projects are noted by their verb: they need more.
    void Take(const Cell& cell) {
        static const std::set<std::string> GIVEN = {"buildings", "items",      "equipment",
                                                    "events",    "encounters", "groups"};
        for (const auto& [verb, table, id] : cell.mentions) {
            // A given item 5 becomes ("items", 5) and counts as reached at once. An island that a
            // script raises becomes ("raise", 5) instead, and Travel decides whether it can be
            // visited.
            const bool isGiven = GIVEN.contains(table) || verb == "tool" || verb == "joins";
            Note(isGiven ? table : verb, id);
        }
    }

    void Take(const Row& row, std::initializer_list<const char*> columns) {
        for (const char* column : columns) Take(row[column]);
    }

    // The home island is always open. Any other must be raised if it is sunk, charted if it is
    // uncharted, and needs a tool that sails. What an island hands out for achievements or for
    // being cleared counts as soon as the island is reached.
    void Travel() {
        for (const Row& island : world_["islands"]) {
            const bool isThere =
                (!island.Is("sunk") || Has("raise", island.id)) && (!island.Is("uncharted") || Has("chart", island.id));
            if (!island.Is("home") && !(isThere && HasAny("tools", "kind", "sails"))) continue;
            Note("islands", island.id);
            Take(island, {"at-achievement", "at-cleared", "at-sea", "in-the-sky"});
            ForEachOpenInvestment(island, [&](const Cell& steps) { Take(steps); });
        }
    }

    // Passes on the investment steps of those kinds that RunEvents has noted as open for this
    // island. Travel takes what the steps give, and Rank counts the events they start.
    void ForEachOpenInvestment(const Row& island, const std::function<void(const Cell&)>& use) const {
        for (const std::string kind : {"people", "trade", "wealth", "traffic"}) {
            if (Has("invest in " + kind, island.id)) use(island[kind]);
        }
    }

    // An area is reached only through one of its courses, so an area without an open course stays
    // lost. Encounters lead to groups, groups to monsters and monsters to their drops; in this
    // order one round can follow the whole chain.
    void Explore() {
        for (const Row& course : world_["courses"]) {
            const Row& area = world_.At("areas", course.Number("area"));
            if (!Has("islands", area.Number("island")) || (area.Is("hidden") && !Has("reveal", area.id))) continue;
            if (course.Is("hidden") && !Has("open-course", course.id)) continue;
            Note("areas", area.id);
            Note("courses", course.id);
            Take(course, {"fixed", "random", "foes", "by-time", "caskets", "rocks", "trees", "grass"});
        }
        for (const Row& encounter : world_["encounters"]) {
            // Both outcomes are taken, "then" as well as "else", since either may happen in some
            // game.
            if (Has("encounters", encounter.id)) Take(encounter, {"first", "then", "else"});
        }
        for (const Row& group : world_["groups"]) {
            if (!Has("groups", group.id)) continue;
            for (const int monster : group["members"].Mentioned("monsters")) {
                Note("monsters", monster);
                Take(world_.At("monsters", monster)["drops"]);
            }
        }
    }

    // Needs a lab. A project opens through a script or through its plans, and then the yields of
    // all its steps count at once, because time and money are taken to come by themselves.
    void Research() {
        if (!HasAny("buildings", "type", "lab")) return;
        for (const Row& project : world_["research"]) {
            if (!Has("open-research", project.id) && !Has("plans", project.id)) continue;
            Note("research", project.id);
            for (const Row& step : project.parts) Take(step, {"yields", "event"});
        }
    }

    // An event without conditions doesn't start by itself and has to be handed over by something.
    // Conditions that mention no row, such as a mere date, hold at once.
    bool Starts(const Row& event) const {
        const auto holds = [&](const Mention& mention) { return Has(mention.table, mention.id); };
        return !event["when"].lines.empty() && std::ranges::all_of(event["when"].mentions, holds);
    }

    void RunEvents() {
        static const std::vector<std::string> KINDS = {"people", "trade", "wealth", "traffic"};
        constexpr int OPEN_INVESTMENT = 10;
        for (const Row& trophy : world_["trophies"]) Take(trophy["event"]);
        for (const Row& event : world_["events"]) {
            // Only events started by tables have to be handed over or have their conditions met;
            // all others count from the first round.
            if (event.Is("by", "tables") && !Has("events", event.id) && !Starts(event)) continue;
            Note("events", event.id);
            Take(event["script"]);
            for (const Numbers& line : event["script"].lines) {
                // The line {10, 3, 1} opens trade on island 3 and is noted as ("invest in trade",
                // 3). The order of KINDS must match the numbers that scripts store.
                if (line[0] == OPEN_INVESTMENT) Note("invest in " + KINDS[static_cast<size_t>(line[2])], line[1]);
            }
        }
    }

    // An event that happens always raises the rank once for each step of investment that starts it.
    int Rank(const std::string& verb) const {
        // Each test that holds adds 1. Two reached events that happen once and three open steps
        // that start a repeating one give rank 5.
        int rank = 0;
        for (const Row& event : world_["events"])
            rank += Has("events", event.id) && event.Is("happens", "once") && event.Is("script", verb);
        for (const Row& island : world_["islands"]) {
            ForEachOpenInvestment(island, [&](const Cell& steps) {
                for (const int id : steps.Mentioned("events")) {
                    const Row& event = world_.At("events", id);
                    rank += event.Is("happens", "always") && event.Is("script", verb);
                }
            });
        }
        return rank;
    }

    void Shop() {
        const bool hasStore = HasAny("buildings", "type", "store");
        const std::map<std::string, std::string> ranks = {
            {"buildings", "building-rank"}, {"items", "item-rank"}, {"equipment", "equipment-rank"}};
        for (const auto& [table, verb] : ranks) {
            // Without a store the rank is -1, so nothing is sold and only what the player starts
            // with counts. With a store, things of rank 0 are on sale before any raise.
            const int rank = hasStore ? Rank(verb) : -1;
            for (const Row& row : world_[table]) {
                // Not every table has a "start" column, equipment for one, so its presence is
                // tested before it is read. A negative rank means never sold.
                const bool isOwned = row.cells.contains("start") && row.Number("start") > 0;
                if (isOwned || (row.Number("rank") >= 0 && row.Number("rank") <= rank)) Note(table, row.id);
            }
        }
        // Runs after the ranks, so that equipment just put on sale also brings what it becomes.
        for (const Row& equipment : world_["equipment"]) {
            if (Has("equipment", equipment.id)) Take(equipment["becomes"]);
        }
    }

    // Occupations are never noted as facts; one is at hand when a person who has been reached does
    // that job.
    bool CanBeHad(const Mention& need) const {
        if (need.table != "occupations") return Has(need.table, need.id);
        return std::ranges::any_of(world_["people"], [&](const Row& person) {
            return Has("people", person.id) && person.Number("job") == need.id;
        });
    }

    // All three kinds of need must be met. A column that mentions nothing counts as met.
    void Rebuild() {
        for (const Row& recipe : world_["rebuilds"]) {
            const auto isMet = [&](const char* column) {
                return std::ranges::all_of(recipe[column].mentions,
                                           [&](const Mention& need) { return CanBeHad(need); });
            };
            if (isMet("from") && isMet("beside") && isMet("dweller")) Take(recipe["to"]);
        }
    }

    // Only referred to, so the world must outlive the playthrough.
    const World& world_;
    std::set<std::pair<std::string, int>> facts_;  // a table and its row that is reached, or a verb and what it named
};

// Terrain and scenery need no opening: they lie on a map, or the game itself puts them there.
bool IsTerrain(const Row& building, const std::vector<GridMap>& maps) {
    if (building.Is("type", "wall") || building.Is("type", "offshore") || building.Is("left-by-demolition"))
        return true;
    const auto liesOn = [&](const GridMap& map) {
        return std::ranges::count(map.Tiles(), &building, &GridMap::Tile::ground) > 0;
    };
    return building.Number("wood") == 0 && std::ranges::any_of(maps, liesOn);
}

}  // namespace

void CheckReach(const World& world, const std::vector<GridMap>& maps) {
    const Playthrough game(world);
    // Causes come before what follows from them, so that the first complaint is the one to mend.
    for (const std::string table : {"areas", "islands", "courses", "research", "tools", "events", "encounters",
                                    "monsters", "buildings", "items", "equipment"}) {
        std::vector<const Row*> lost;
        for (const Row& row : world[table]) {
            // Rows without a name are passed over, as nothing could refer to them by name.
            if (row.name.empty() || game.Has(table, row.id) || (table == "buildings" && IsTerrain(row, maps))) continue;
            lost.push_back(&row);
        }
        // Puts the lowest level first, so that the complaint names the earliest area that is cut
        // off; areas of equal level keep the order of their rows.
        if (table == "areas") std::ranges::stable_sort(lost, {}, [](const Row* area) { return area->Number("level"); });
        if (!lost.empty())
            lost.front()->Fail("nothing leads to it by events, research, recipes, caskets and shops from a new game");
    }
}

}  // namespace sorel::packer

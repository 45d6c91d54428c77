// The tables of life on the home island.
#include <algorithm>

#include "packer/tables/Schema.h"

namespace sorel::packer {

namespace {

// Shared by what a building gives and what a rebuild needs, so both speak of the same four values
// in the same order. The floor of -30'000 lets either be negative.
Term BuildingValues() { return Amounts({"culture", "comfort", "energy", "sights"}, -30'000); }

Term BuildingType() {
    // OneOf gets words without numbers, unlike a Choice, so a word's place in this list is all
    // that can set its stored number. Put a new word at the end: one put in the middle would shift
    // those after it.
    return OneOf({"nature",   "home",        "hotel",    "farm",        "shop",       "sight",  "path",     "pier",
                  "pen",      "power",       "larder",   "woodpile",    "mine",       "lab",    "wharf",    "heliport",
                  "bus-stop", "station",     "wall",     "beach",       "sea",        "river",  "dojo",     "fixture",
                  "fruit",    "timber",      "field",    "rail",        "paved-road", "agency", "exchange", "store",
                  "bridge",   "pirate-ship", "offshore", "timber-yard", "granary"});
}

// A rule returns text, as if the value had been written in the cell. Wood 10 gives 300 + 400 =
// 700, wood 192 gives 7980, and from wood 193 on the cap of 8000 holds.
std::string BuildTime(const Row& row) { return std::to_string(std::min(300 + 40 * row.Number("wood"), 8000)); }
// Reads the fee, whose column stands above the upkeep: a fee of 150 gives an upkeep of 300, and a
// fee of 0 gives 0.
std::string Upkeep(const Row& row) { return std::to_string(2 * row.Number("fee")); }
// A negative price means no price and must be caught first: -1 / 5 is 0 in whole numbers, which
// would read as a sale for nothing. Other prices lose their remainder, so 99 sells for 19 and 4
// for 0.
std::string SalePrice(const Row& row) { return std::to_string(row.Number("price") < 0 ? -1 : row.Number("price") / 5); }

// Only the body's slot is used: a person is one sheet of whole figures.
Term BodyParts() {
    constexpr size_t SLOTS = 17;
    // The sheet's term is made once, when BodyParts is called, and kept inside the returned one,
    // which then runs it for each cell.
    return [sheet = PictureIn("body.dat/img.inf")](Words& words, Numbers& out) {
        out.push_back(-1);
        sheet(words, out);
        // Fills up with -1 behind the -1 and the sheet's own figures. The size is counted from the
        // start of out, so this term has to be the first to write there.
        out.resize(SLOTS, -1);
    };
}

}  // namespace

Schema Buildings() {
    constexpr int MAX_WALL = 127;
    // Wraps the plain row lookup to add a limit. RowOf leaves the row's number at the end of out,
    // where the check finds it: 127 passes, 128 fails.
    const Term wall = [](Words& words, Numbers& out) {
        RowOf("buildings")(words, out);
        if (out.back() > MAX_WALL) words.Fail("a wall's row must be one of the first 128");
    };
    // StoredTable writes the cells in the order of this list, so moving a column moves the cells
    // behind it, and a Constant holds its place. The nameless column before the fee is worked out
    // from it: a fee of 0 stores 1, 0 and a fee of 150 stores 0, 150, followed by the upkeep.
    return {
        "buildings",
        {
            Text("title"),
            Value("menu", OneOf({"fixtures", "buildings", "nature"})).Or("fixtures"),
            Value("order", Number()).OrId(),
            Value("type", BuildingType()),
            Value("wall", wall).Or("cliff"),
            Value("picture", PictureIn("chip.dat/seb.inf")).OrName(),
            Value("walk", Number(1, 100)).Or("5"),
            Constant(0),
            Value("left-by-demolition", YesNo()).Or("no"),
            Value("allows", Bits({{"building", 1}, {"removal", 2}, {"nothing", 0}})).Or("removal"),
            Value("stands-on", Bits({{"shore", 1}, {"sea", 2}, {"river", 4}, {"land", 8}, {"nothing", 0}})).Or("land"),
            Value("start", Number(0, 99)).Or("0"),
            Value("from-stock", YesNo(1, 0)).Or("no"),
            Value("wood", Number(0, 999)).Or("0"),
            Value("build-time", Number()).OrRule(BuildTime),
            Value("ripens", Number()).Or("0"),
            Value("tool", OrNone(RowOf("tools"))).Or("none"),
            Lines("crops", Sequence({Chance(), RowOf("crops")})),
            List("gives", BuildingValues()).Or(""),
            Value("indoors", YesNo()).Or("no"),
            Value("receives", YesNo()).Or("no"),
            Derived(Cell::NUMBERS, [](const World&, const Row& row) { return Numbers{row.Number("fee") == 0}; }),
            Value("fee", Number()).Or("0"),
            Value("upkeep", Number()).OrRule(Upkeep),
            Value("rank", OrNone(Number(0, 9))).Or("none"),
            Value("price", OrNone(Number(1))).Or("none"),
            Value("sells-for", Number(-1)).OrRule(SalePrice),
            Text("about"),
            Value("heals", Number()).Or("0"),
            Value("work", Number()).Or("0"),
            Value("grade", Number(0, 5)).Or("0"),
            Value("found", RowOf("messages")).Or("new-building"),
        }};
}

Schema Rebuilds() {
    // The numbers stand beside the words because they jump from 1 to 5. Fixed(0) fills the place
    // where the first two kinds have a row, so each kind has the same length: the monster of row 3
    // is 1, 3 and any resident is 5, 0.
    const Term dweller = Choice({{"job", 0, {RowOf("occupations")}},
                                 {"monster", 1, {RowOf("monsters")}},
                                 {"any-resident", 5, {Fixed(0)}},
                                 {"any-monster", 6, {Fixed(0)}}});
    return {"rebuilds",
            {
                Value("from", RowOf("buildings")),
                Value("to", RowOf("buildings")).OrName(),
                List("needs", BuildingValues()).Or(""),
                List("beside", Many(RowOf("buildings"))).Or(""),
                List("dweller", Optional(dweller)).Or(""),
            }};
}

Schema Crops() {
    // Food and wood together are 3, the sum of 1 and 2, and medals follow with 4. A line takes one
    // of these words, so other mixtures need a line of their own.
    const Term purses = Choice({{"food", 1}, {"wood", 2}, {"food+wood", 3}, {"medals", 4}});
    return {"crops",
            {
                Text("title"),
                Icon(),
                Lines("yields", Sequence({purses, Chance(), Range(1, 999)})),
                Value("price", Number()),
                Value("kind", Purse()),
            }};
}

Schema People() {
    // Stamina and work are written once but stored twice, side by side: a stamina of 40 becomes
    // 40, 40. The second cell copies the numbers already read, so the two can't drift apart.
    return {"people",
            {
                Text("title"),
                Value("island", RowOf("islands")),
                Value("known", YesNo()).Or("no"),
                Value("job", RowOf("occupations")),
                List("picture", BodyParts()).OrName(),
                Value("stamina", Number(1)),
                Derived(Cell::NUMBERS, [](const World&, const Row& row) { return row["stamina"].numbers; }),
                Value("work", Number(1)),
                Derived(Cell::NUMBERS, [](const World&, const Row& row) { return row["work"].numbers; }),
            }};
}

// With TEXTS a row still gets its own line, but StoredTable puts no id before it. Only the order
// of the lines ties a title to its occupation.
Schema Occupations() { return {"occupations", {Text("title")}, Schema::TEXTS}; }

Schema Clients() { return {"clients", {Text("title"), Icon()}}; }

Schema Tools() {
    // These numbers have gaps, such as 15 between sickle and water, so they are spelled out. The
    // kinds below have none and depend on their order.
    const Term motion = Choice({{"hammer", 10},
                                {"hatchet", 12},
                                {"shovel", 13},
                                {"sickle", 14},
                                {"water", 16},
                                {"pick", 25},
                                {"sleep", 26},
                                {"cook", 38}});
    const Term kind = OneOf({"cuts", "fells", "breaks", "digs", "shelters", "grows", "cooks", "gathers", "carries",
                             "feeds", "sails", "salvages", "flies", "moves", "certifies", "calls", "soars"});
    // The columns within Parts are filled by the "+" lines under a tool. They are stored as the
    // number of parts, then the four cells of each part in turn, so a tool with three such lines
    // stores 3 and twelve cells.
    return {"tools",
            {
                Text("title"),
                Value("order", Number()).OrId(),
                Icon(),
                Value("motion", OrNone(motion)).Or("none"),
                Value("kind", kind),
                Constant(0),
                Text("about"),
                Parts({
                    List("next", Amounts({"food", "wood", "medals"})).Or(""),
                    Value("durability", OrNone(Number(1))).Or("none"),
                    Lines("at-home", Choice({{"work", 0, {Number(), Fixed(0)}}, {"harvest", 1, {Range()}}})),
                    List("effect", Range()).Or("0"),
                }),
            }};
}

Schema Research() {
    // A building comes with a fixed 1 where an item has its amount: three of item 7 are 2, 7, 3
    // and building 7 is 1, 7, 1. Tools and equipment carry no amount.
    const Term yield = Choice({{"tool", 0, {RowOf("tools")}},
                               {"building", 1, {RowOf("buildings"), Fixed(1)}},
                               {"item", 2, {RowOf("items"), Number(1, 99)}},
                               {"equipment", 3, {RowOf("equipment")}}});
    // What stands outside Parts holds for the whole project. Cost, yields, event and text belong
    // to one "+" line each, so a project with several stages can ask and give something else at
    // each.
    return {"research",
            {
                Text("title"),
                Icon(),
                Constant(0),  // a finished project leaves the list
                Value("repeats", YesNo()).Or("no"),
                Value("dearer-by", Number()).Or("0"),
                Parts({
                    Value("cost", Number(1)),
                    Lines("yields", yield),
                    Value("event", OrNone(RowOf("events"))).Or("none"),
                    Text("about"),
                }),
            }};
}

Schema Vehicles() {
    // Route and type are stored by their place in these lists, so new words belong at the end.
    // Level runs from 0 to 2.
    return {"vehicles",
            {
                Text("title"),
                Value("route", OneOf({"sea", "road", "rail", "sky"})),
                Value("level", Number(0, 2)),
                Value("type", OneOf({"ship", "car", "train", "helicopter", "balloon", "mascot"})),
                Value("picture", PictureIn("vehicle.dat/seb.inf")).OrName(),
            }};
}

}  // namespace sorel::packer

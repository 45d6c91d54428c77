// The tables of places, and of what happens there.
#include "packer/tables/Schema.h"

namespace sorel::packer {

namespace {

// The same four words name the step lists in Islands, in the same order. Change both together, or
// "open-investment" will point at another list than the one meant.
Term Investment() { return OneOf({"people", "trade", "wealth", "traffic"}); }

// ">= 50" is stored as the value, then the comparison.
Term Compared() {
    return [](Words& words, Numbers& out) {
        Sequence({OneOf({">", ">=", "<=", "<", "=", "!="}), Number()})(words, out);
        // Swaps only the last two numbers, so whatever stands before them stays put. For a purse
        // with ">= 50" out ends in purse, comparison, 50 and becomes purse, 50, comparison. This
        // holds as long as both terms of the Sequence add exactly one number.
        std::swap(out.back(), out[out.size() - 2]);
    };
}

Term Condition() {
    // The number beside a word is what gets stored, so the entries may be reordered here but not
    // renumbered. "island-shown" and "hard-mode" take nothing more, while "purse" needs both the
    // purse and a comparison. Months count from 1 to 12, hours from 0 to 23.
    return Choice({{"cleared", 0, {RowOf("areas")}},
                   {"standing-on", 1, {RowOf("islands")}},
                   {"island-shown", 2},
                   {"year", 3, {Number(1)}},
                   {"month", 4, {Number(1, 12)}},
                   {"hour", 5, {Number(0, 23)}},
                   {"money", 6, {Compared()}},
                   {"purse", 7, {Purse(), Compared()}},
                   {"monsters", 8, {Compared()}},
                   {"after", 9, {RowOf("events")}},
                   {"hard-mode", 10},
                   {"level", 11, {Compared()}}});
}

Term Move() {
    const Term area = RowOf("areas"), island = RowOf("islands"), message = RowOf("messages");
    // The message sits inside the optional amount, so it can't be given without one: an entry has
    // neither, the amount alone, or the amount and then the message.
    const Term gain = Optional(Sequence({Number(1, 999), Optional(message)}));
    // The numbers begin at 1 because 0 is taken: Events hands it to Script as TALK. A new move
    // must keep clear of 0 too.
    return Choice({{"wait", 1, {Number(1)}},
                   {"news", 2, {RowOf("news")}},
                   {"reveal", 3, {area}},
                   {"message", 4, {message}},
                   {"open-course", 5, {RowOf("courses")}},
                   {"open-research", 6, {RowOf("research")}},
                   {"make-land", 7, {area}},
                   {"chart", 8, {island}},
                   {"raise", 9, {island}},
                   {"open-investment", 10, {island, Investment()}},
                   {"more-guests", 11, {island, message}},
                   {"more-visits", 12, {island}},
                   {"start-ferry", 13, {island}},
                   {"lay-road", 14, {island}},
                   {"next-bus", 15, {island, message}},
                   {"lay-railway", 16, {island}},
                   {"next-train", 17, {island, message}},
                   {"open-sky", 18, {island, message}},
                   {"next-aircraft", 19, {island, message}},
                   {"equipment-rank", 20},
                   {"item-rank", 21},
                   {"building-rank", 22},
                   {"joins", 23, {message, RowOf("people")}},
                   {"harder", 24, {area, Level()}},
                   {"building", 25, {RowOf("buildings"), gain}},
                   {"item", 26, {RowOf("items"), gain}},
                   {"equipment", 27, {RowOf("equipment"), gain}},
                   {"purse", 28, {Purse(), gain}},
                   {"money", 29, {Number(1), Optional(message)}}});
}

Term StripObject() {
    // Both figures or neither: the Sequence within Optional can't be left half written.
    const Term offset = Optional(Sequence({Number(-99, 99), Number(-99, 99)}));
    // Only some kinds take an offset. For monsters, captives and persons it follows the row, for
    // the caskets it comes directly after the word, and kinds such as "rock" or "camp" accept
    // none.
    return Choice({{"something", 0},
                   {"buried", 1},
                   {"rock", 2},
                   {"tree", 3},
                   {"monster", 4, {RowOf("monsters"), offset}},
                   {"captive", 5, {RowOf("people"), offset}},
                   {"growth-sign", 6},
                   {"red-casket", 7, {offset}},
                   {"camp", 8},
                   {"nothing", 9},
                   {"grass", 10},
                   {"cave", 11},
                   {"vorlett", 12, {offset}},
                   {"person", 13, {RowOf("people"), offset}},
                   {"wooden-casket", 14, {offset}}});
}

Term StripCommand() {
    // What a bag may hold. Items, equipment, buildings and money have the same numbers 1 to 4 as
    // in a casket, but a bag can hold a purse as 0 and no plans.
    const std::vector<Verb> goods = {{"purse", 0, {Purse(), Number(1, 999)}},
                                     {"item", 1, {RowOf("items")}},
                                     {"equipment", 2, {RowOf("equipment")}},
                                     {"building", 3, {RowOf("buildings")}},
                                     {"money", 4, {Number(1)}}};
    // Jumps from 4 to 6 for plans, so the numbers can't be drawn from the order of the words.
    const Term casket = Choice({{"item", 1, {RowOf("items")}},
                                {"equipment", 2, {RowOf("equipment")}},
                                {"building", 3, {RowOf("buildings")}},
                                {"money", 4, {Number(1)}},
                                {"plans", 6, {RowOf("research")}}});
    const Term feeling = OneOf({"tear", "heart", "question", "surprise", "hunger", "cross", "spyglass", "shock"});
    // 26 is left free on purpose, since Encounters gives it to Script as TALK; a new command must
    // not take it. Casket and bag nest a second choice behind their own number: a casket with 50
    // money is 17, 4, 50 and two fixed zeros, a bag with 50 money is 27, 4, 50.
    return Choice({{"feel", 0, {feeling}},
                   {"wait", 1, {Number(1)}},
                   {"hidden-foe", 2},
                   {"provisions", 3},
                   {"open", 4},
                   {"fight", 5, {RowOf("groups")}},
                   {"free", 6},
                   {"joins", 8, {RowOf("messages"), RowOf("people")}},
                   {"event", 9, {RowOf("events")}},
                   {"stop", 10},
                   {"dig", 11},
                   {"smash", 12},
                   {"fell", 13},
                   {"offer-growth", 14},
                   {"fly-off", 16, {Number(0, 9)}},
                   {"casket", 17, {casket, Fixed(0), Fixed(0)}},
                   {"sleep", 19},
                   {"wear", 20, {RowOf("tools"), Number(1)}},
                   {"battle", 21},
                   {"walk-past", 22},
                   {"detour", 23},
                   {"mow", 24},
                   {"achievement", 25},
                   {"bag", 27, {Choice(goods)}}});
}

Column Stored(const std::string& column) {
    // A nameless column that copies the whole cell of another one, its form and texts included. It
    // lets a value be stored elsewhere than it is written, or a second time. The column's name is
    // captured by value because the function outlives this call.
    return {"", {}, [=](const World&, const Row& row) { return row[column]; }};
}

Column Naming(const std::string& table, const std::string& column) {
    // Stores a link from its other end. An area names its island, and the island stores the list
    // of its areas; the naming column itself is Unstored in Areas and Courses. As a LIST, the cell
    // begins with its count.
    return Derived(Cell::LIST, [=](const World& world, const Row& row) { return world.Naming(table, column, row); });
}

}  // namespace

Schema Islands() {
    const Term deed = OneOf({"first-clear", "monster", "casket", "rock", "tree", "grass", "event"});
    // Goals put the chance before the event, while foes put the group before the chance. A
    // Sequence stores its numbers as they are written, so the two orders aren't interchangeable.
    const Term goal = Sequence({Chance(), RowOf("events")});
    const Term step = Sequence({Number(1), RowOf("events")});
    const Term foe = Sequence({RowOf("groups"), Chance()});
    // The four step lists from "people" to "traffic" follow the order of Investment. The voyage
    // level is written once and stored twice, before the foes at sea and again before those in the
    // sky, so both lists share one level.
    return {"islands",
            {
                Text("title"),
                Value("uncharted", YesNo()).Or("no"),
                Value("sunk", YesNo()).Or("yes"),
                Value("home", YesNo()).Or("no"),
                Value("uninhabited", YesNo()).Or("no"),
                Value("ship", YesNo()).Or("no"),
                Value("arena", YesNo()).Or("no"),
                Derived(Cell::NUMBERS, [](const World&, const Row& row) { return Numbers{row.id}; }),  // its map
                Naming("areas", "island"),
                Value("achievement", Number(5)),
                Lines("points", Sequence({deed, Number(1)})),
                Lines("at-achievement", goal),
                Value("client", RowOf("clients")),
                List("guests", Range()).Or("0"),
                List("visits", Range(1)).Or("1-2"),
                Constant(4),
                Lines("people", step),
                Lines("trade", step),
                Lines("wealth", step),
                Lines("traffic", step),
                Lines("at-cleared", goal),
                Value("voyage-level", Level()).Or("1"),
                Lines("at-sea", foe),
                Stored("voyage-level"),
                Lines("in-the-sky", foe),
            }};
}

Schema ChartCells() {
    Schema schema = {"chart-cells", {Text("title"), Value("picture", PictureIn("worldchip.dat/seb.inf")).OrName()}};
    // The flags become the last five columns, in the order of this list, which is also their order
    // in the file. A cell that leaves one out has "no".
    for (const char* flag : {"sea", "port", "road", "rail", "beach"})
        schema.columns.push_back(Value(flag, YesNo()).Or("no"));
    return schema;
}

Schema Areas() {
    const Term place = Sequence({Number(-99, 99), Number(-99, 99)});
    // Person and captive share the number 0, and only the captive's closing zero tells them apart.
    // For row 9 at 3, 4 a person is 0, 3, 4, 9 and a captive 0, 3, 4, 9, 0. Each line is stored
    // behind its own length, so the difference can be seen.
    const Term object = Choice({{"person", 0, {place, RowOf("people")}},
                                {"captive", 0, {place, RowOf("people"), Fixed(0)}},
                                {"client", 1, {place, RowOf("clients")}},
                                {"casket", 2, {place, Fixed(0)}},
                                {"monster", 3, {place, RowOf("monsters")}}});
    // The level is written near the top, where the rule for food reads it, but stored only after
    // the food. That rule divides in whole numbers: level 1 gives 1 food and level 5 gives 1 + 2 =
    // 3. The client is written once and stored twice, after each of the two talks' texts. The
    // island is kept out of the file because Islands stores the list of its areas.
    return {
        "areas",
        {
            Text("title"),
            Value("island", RowOf("islands")).Unstored(),
            Value("level", Level()).Unstored(),
            Value("hidden", YesNo()).Or("yes"),
            Value("becomes-land", YesNo()).Or("no"),
            Value("food", Number()).OrRule([](const Row& row) { return std::to_string(1 + row.Number("level") / 2); }),
            Stored("level"),
            Naming("courses", "area"),
            Text("before"),
            Value("client", RowOf("clients")),
            Text("after"),
            Stored("client"),
            Constant(-1),  // nobody lies in the area when it is cleared: its captive has walked home by then
            Lines("shows", object),
        }};
}

Schema Courses() {
    // Fixed encounters begin with a figure from 0 to 100, random ones with a chance. Otherwise the
    // two lines are alike, and both may end with a level.
    const Term placed = Sequence({Number(0, 100), RowOf("encounters"), Optional(Level())});
    const Term drawn = Sequence({Chance(), RowOf("encounters"), Optional(Level())});
    const Term foe = Sequence({RowOf("groups"), Chance()});
    // The strip falls back on the stage. Its rule hands over the stage's name as written, not its
    // number, because the result is read as a row of "stages" again. The stage itself is stored
    // only after the random encounters, so the strip comes first in the file. The area is left
    // out, since Areas stores the list of its courses.
    return {"courses",
            {
                Text("title"),
                Value("area", RowOf("areas")).OrName().Unstored(),
                Value("hidden", YesNo()).Or("no"),
                Value("attribute", Attribute()),
                Value("stage", RowOf("stages")).Unstored(),
                Value("strip", RowOf("stages")).OrRule([](const Row& row) { return row["stage"].written; }),
                Value("swim", YesNo(1, 0)).Or("no"),
                Value("length", Number(60)),
                Value("dashes", Number(0, 20)).Or("0"),
                List("events", Range(1, 99)),
                List("finds-per-battle", Range(1, 99)).Or("1"),
                Lines("fixed", placed),
                Lines("random", drawn),
                Stored("stage"),
                Lines("foes", foe),
                Lines("by-time", Sequence({OneOf({"dawn", "day", "dusk", "night"}), foe})),
                Lines("provisions", Sequence({Chance(), Purse(), Range(1, 999)})),
                Lines("caskets", Find()),
                Lines("rocks", Find()),
                Lines("trees", Find()),
                Lines("grass", Find()),
            }};
}

Schema Encounters() {
    // The number StripCommand leaves free between "achievement" and "bag". It has to stay
    // different from each command's number, or talk and command would look the same in a script.
    constexpr int TALK = 26;
    const Term tool = RowOf("tools");
    // The three scripts share one set of commands and one number for talk, so a new command in
    // StripCommand is open to all of them at once.
    return {"encounters",
            {
                Value("happens", OneOf({"once", "always"})),
                Lines("shows", StripObject()),
                Script("first", StripCommand(), TALK),
                Lines("needs",
                      Choice({{"dig", 0, {tool}}, {"break", 1, {tool}}, {"grow", 2, {tool}}, {"camp", 3, {tool}}})),
                Script("then", StripCommand(), TALK),
                Script("else", StripCommand(), TALK),
            }};
}

Schema Events() {
    // Move counts from 1, which leaves 0 for talk. Encounters uses another number because its
    // commands already use 0.
    constexpr int TALK = 0;
    // "by" is read and checked but kept out of the stored file, so the cells go from "happens"
    // straight to the conditions.
    return {"events",
            {
                Value("happens", OneOf({"once", "always"})).Or("once"),
                Value("by", OneOf({"tables", "code", "code-queued"})).Or("tables").Unstored(),
                Lines("when", Condition()),
                Script("script", Move(), TALK),
            },
            Schema::ROWS,
            "",
            true};
}

// Nothing is written for this table by hand: both columns copy cells of the rows named by the last
// argument, which StoredTable walks through when a schema isn't written itself.
Schema Talks() { return {"talks", {Stored("speaker"), Stored("pages")}, Schema::ROWS, "talks"}; }

Schema Messages() {
    // The pictures skip 2, so their numbers have to be spelled out.
    return {"messages",
            {Value("picture", Choice({{"cheers", 0}, {"rain", 1}, {"road", 3}, {"railway", 4}})), Text("text")}};
}

Schema Trophies() {
    // Each kind takes exactly one argument, so a trophy for three rescued is 1, 3. Medals stop at
    // 999, while the other plain amounts have only a lower bound of 1.
    const Term condition = Choice({{"tamed", 0, {Number(1)}},
                                   {"rescued", 1, {Number(1)}},
                                   {"money", 2, {Number(1)}},
                                   {"medals", 3, {Number(1, 999)}},
                                   {"attractions", 4, {Number(1)}},
                                   {"trophies", 5, {Number(1)}},
                                   {"beaten", 6, {RowOf("monsters")}},
                                   {"cleared", 7, {RowOf("islands")}},
                                   {"achieved", 8, {RowOf("islands")}},
                                   {"equipment", 9, {Number(1)}},
                                   {"items", 10, {Number(1)}},
                                   {"culture", 11, {Number(1)}},
                                   {"sights", 12, {Number(1)}},
                                   {"perfect", 13, {Number(1)}},
                                   {"foe-level", 14, {Level()}},
                                   {"after", 15, {RowOf("events")}},
                                   {"guests", 16, {Number(1)}}});
    // "for" is a List and not Lines, so a trophy has one condition, stored behind the count of its
    // numbers.
    return {"trophies",
            {
                Text("title"),
                Icon(),
                List("for", condition),
                Text("about"),
                Value("event", RowOf("events")),
                Value("points", Number()),
                Value("known", YesNo()).Or("yes"),
            }};
}

}  // namespace sorel::packer

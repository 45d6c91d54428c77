// The tables of monsters and of what they fight with.
#include <algorithm>
#include <array>

#include "packer/tables/Schema.h"

namespace sorel::packer {

namespace {

// Monsters adds a column for each of these names, and MonsterValues stores their numbers in this
// order. Moving a name therefore changes the stored file.
constexpr std::array MONSTER_VALUES = {"hp", "mp", "attack", "defence", "speed", "work", "stamina"};

// Joins the separately written values into one list, which is stored as a single cell.
Numbers MonsterValues(const World&, const Row& row) {
    Numbers values;
    for (const char* column : MONSTER_VALUES) std::ranges::copy(row[column].numbers, std::back_inserter(values));
    return values;
}

// What a battle's telop puts right behind the monster's name.
Column AfterName(const std::string& name) {
    // Borrows the reader of Text and then changes only the English: "is beaten" gets a space in
    // front, while "'s done for" joins the name directly. The Japanese stays as written.
    return {name, [read = Text(name).read](Words& words) {
                read(words);
                std::string& english = words.cell.texts.front().english;
                if (!english.starts_with('\'')) english.insert(0, " ");
            }};
}

// Each star of a monster lets it learn a level earlier.
Column LearnedWith(int stars) {
    // With 2 stars a skill of level 5 is learned at 3, and one of level 2 at 1, since the level
    // never falls below 1. The cell is a copy, so the monster's own lines stay unchanged for the
    // next column. The level must stay the first number of each line in "learns".
    return {"", {}, [=](const World&, const Row& monster) {
                Cell cell = monster["learns"];
                for (Numbers& line : cell.lines) line.front() = std::max(line.front() - stars, 1);
                return cell;
            }};
}

// The number of a backdrop's lists in that archive, or -1 when it has none.
Column Backdrop(const std::string& layer) {
    // Number 7 looks for img07.inf and 12 for img12.inf; the limit of 99 keeps names to two
    // digits. A list that doesn't exist is no error but turns into -1.
    const Term lists = [=](Words& words, Numbers& out) {
        OrNone(Number(0, 99))(words, out);
        const std::string list = (out.back() < 10 ? "img0" : "img") + std::to_string(out.back()) + ".inf";
        if (!std::filesystem::exists(words.world.sources / "Data" / ("battle_" + layer + ".dat") / list)) out = {-1};
    };
    // A stage that leaves a layer out tries the lists with its own id, so a backdrop named after
    // its stage needs nothing written.
    return Value(layer, lists).OrId();
}

}  // namespace

// A purse needs two numbers for the range of its amount. The other kinds fill these places with
// zeros, so that every find has the same length: chance, kind, which, and two more.
Term Find() {
    return Sequence({Chance(), Choice({{"purse", 0, {Purse(), Range(1, 999)}},
                                       {"item", 1, {RowOf("items"), Fixed(0), Fixed(0)}},
                                       {"equipment", 2, {RowOf("equipment"), Fixed(0), Fixed(0)}},
                                       {"building", 3, {RowOf("buildings"), Fixed(0), Fixed(0)}},
                                       {"money", 4, {Number(1), Fixed(0), Fixed(0)}},
                                       {"ambush", 5, {RowOf("groups"), Fixed(0), Fixed(0)}}})});
}

// The columns stand in stored order. The unstored ones at the end are written in the source but
// serve only the derived columns: the values go into one list, and what a monster learns goes to
// SkillGroups. Its skill group is simply its own id, because that table borrows the monsters'
// rows.
Schema Monsters() {
    Schema schema = {
        "monsters",
        {
            Text("title"),
            Value("first-companion", YesNo()).Or("no"),
            Value("picture", PictureIn("enemy.dat/img.inf")).OrName(),
            Value("size", OneOf({"small", "middle", "large"})),
            Value("attribute", Attribute()),
            Value("wariness", Number(0, 200)),
            Value("experience", Number(1)),
            Value("wisdom", Number(0, 99)),
            Derived(Cell::LIST, MonsterValues),
            Text("about"),
            AfterName("critical"),
            AfterName("beaten"),
            Lines("drops", Find()),
            Derived(Cell::NUMBERS, [](const World&, const Row& row) { return Numbers{row.id}; }),  // its skill group
            Value("role", OneOf({"striker", "guard", "caster", "trickster", "healer", "worker"})),
            List("aura", Range(0, 100)).Or("0-20"),
            Value("growth-spurt", Range(0, 99)).Or("0"),
            Lines("learns", Sequence({Level(), RowOf("skills")})).Unstored(),
        }};
    // Added behind the stored columns and kept out of the file, as MonsterValues already stores
    // these numbers.
    for (const char* column : MONSTER_VALUES) schema.columns.push_back(Value(column, Range(1)).Unstored());
    return schema;
}

// Has no source: its rows are the monsters', so both tables share their ids. After the count come
// five columns, for 0 to 4 stars, each with the skills at earlier levels than the one before.
Schema SkillGroups() {
    constexpr int RACIAL_LEVELS = 5;
    Schema schema = {"skill-groups", {Constant(RACIAL_LEVELS)}, Schema::ROWS, "monsters"};
    for (int stars = 0; stars < RACIAL_LEVELS; stars++) schema.columns.push_back(LearnedWith(stars));
    return schema;
}

// A skill that names no effect uses the one that bears its own name.
Schema Skills() {
    const Term kind = OneOf({"attack", "heal", "revive", "cure-poison", "cure-confusion", "cure-paralysis", "wake",
                             "poison", "confuse", "paralyse", "sleep", "attack-up", "defence-up", "speed-up",
                             "attack-down", "defence-down", "speed-down", "cure-all", "aura-up"});
    return {"skills",
            {
                Text("title"),
                Value("kind", kind),
                Value("on", OneOf({"one", "all"})).Or("one"),
                Value("attribute", Attribute()).Or("plain"),
                List("strength", Range()).Or("0"),
                Value("mp", Number()),
                Value("effect", RowOf("effects")).OrName(),
                Value("hits", Chance()).Or("100"),
                Text("about"),
            }};
}

// Commands carry their numbers explicitly because these have gaps: 2 is not used. A move needs two
// places and a curve three, so lines differ in length, and PackEffects writes the length of each
// before its numbers.
Schema Effects() {
    const Term sprite =
        Choice({{"impact", 4},         {"big-hit", 15},         {"light", 17},         {"claws", 20},
                {"blade", 21},         {"plain-hit", 25},       {"fire-hit", 26},      {"water-hit", 27},
                {"wind-hit", 28},      {"earth-hit", 29},       {"thunder-hit", 30},   {"glitter", 34},
                {"cloud", 35},         {"fire-missile", 36},    {"water-missile", 37}, {"wind-missile", 38},
                {"earth-missile", 39}, {"thunder-missile", 40}, {"arrow-up", 41},      {"arrow-down", 42},
                {"fumes", 43},         {"explosion", 47},       {"sweep", 54}});
    const Term place = Sequence({Number(-240, 240), Number(-240, 240)});
    const Term steps = Number(1, 200);
    return {"effects",
            {Lines("script", Choice({{"play", 0, {sprite, place}},
                                     {"wait", 1, {steps}},
                                     {"flash", 3},
                                     {"move", 4, {sprite, steps, place, place}},
                                     {"curve", 5, {sprite, steps, place, place, place}}}))}};
}

Schema Groups() {
    const Term howMany = [](Words& words, Numbers& out) {
        // A member without a number comes exactly once, as the range 1 to 1. The cast makes both
        // branches void, which the conditional needs.
        words.AtEnd() ? void(out.insert(out.end(), {1, 1})) : Range(0, 3)(words, out);
    };
    return {"groups",
            {
                Value("boss", YesNo()).Or("no"),
                Derived(Cell::NUMBERS, [](const World&, const Row& row) { return row["boss"].numbers; }),  // its music
                Lines("members", Sequence({RowOf("monsters"), howMany})),
                Constant(-1),  // the first member leads
                Constant(0),   // no talks before and after: encounters have them, and only once
                Constant(0),
            }};
}

Schema Stages() { return {"stages", {Backdrop("far"), Backdrop("ground"), Backdrop("near"), Backdrop("left")}}; }

Schema Motions() { return {"motions", {Value("party", Number()), Value("enemy", Number())}}; }

// By default an item is neither owned at the start nor sold, so CheckReach then demands that an
// event, a find, research or a recipe yields it.
Schema Items() {
    const Term kind = OneOf({"hp", "mp", "revive", "cure-poison", "cure-confusion", "cure-paralysis", "bait", "all-hp",
                             "all-mp", "raise-hp", "raise-mp", "raise-attack", "raise-defence", "raise-speed",
                             "raise-wisdom", "raise-level", "raise-slots"});
    return {"items",
            {
                Text("title"),
                Value("used", OneOf({"anywhere", "in-battle", "at-home"})),
                Icon(),
                Value("start", Number(0, 99)).Or("0"),
                Value("rank", OrNone(Number(0, 9))).Or("none"),
                Value("effect", OrNone(RowOf("effects"))).Or("none"),
                Value("kind", kind),
                List("strength", Range()).Or("1"),
                Value("tempts", OrNone(Attribute())).Or("none"),
                Constant(0),
                List("made-of", Amounts({"food", "wood", "medals"})).Or(""),
                Value("price", Number()).Or("0"),
                Text("about"),
            }};
}

// There is no "start" column here, so equipment must be sold, found or made from other equipment.
// CheckReach follows "becomes" from each piece that is reached.
Schema Equipment() {
    // Equipment as material needs a row and a count of 1 to 9, wood only an amount, so the lines
    // of "with" differ in length.
    const Term material = Choice({{"equipment", 0, {RowOf("equipment"), Number(1, 9)}}, {"wood", 1, {Number(1, 999)}}});
    return {"equipment",
            {
                Text("title"),
                Icon(),
                Value("kind", OneOf({"weapon", "accessory"})),
                Value("slots", Number(1, 5)).Or("1"),
                Value("rank", OrNone(Number(0, 9))).Or("none"),
                List("gives", Amounts({"hp", "mp", "attack", "defence", "speed", "work", "wisdom"})).Or(""),
                List("resists", Optional(Sequence({Attribute(), Chance()}))).Or(""),
                Value("critical", Number(0, 100)).Or("0"),
                Value("teaches", OrNone(RowOf("skills"))).Or("none"),
                Value("attribute", OrNone(Attribute())).Or("none"),
                Value("effect", OrNone(RowOf("effects"))).Or("none"),
                Lines("with", material),
                Value("becomes", OrNone(RowOf("equipment"))).Or("none"),
                List("price", Optional(Choice({{"money", 0, {Number(1)}}, {"medals", 1, {Number(1, 999)}}}))).Or(""),
                Text("about"),
                Value("on", OneOf({"one", "all"})).Or("one"),
            }};
}

}  // namespace sorel::packer

/*
 * Makes the columns that tables are described with, and lists all schemas in their order of
 * loading. A written column has a reader that turns words into the cell being filled, while a
 * derived one computes its cell from rows that have been read. The Or functions and Unstored
 * return changed copies, so they can be chained behind any column. Script is the exception to
 * filling only its own cell: its speech also adds rows to the talk table.
 */
#include "packer/tables/Schema.h"

#include "core/Text.h"

namespace sorel::packer {

// A later rule replaces an earlier one, so a caller can still override the default that Lines and
// Script set themselves.
Column Column::OrRule(std::function<std::string(const Row&)> rule) const {
    Column column = *this;
    column.fallback = std::move(rule);
    return column;
}

// The lambda holds its own copy of the text, because the schemas live on long after the argument
// is gone.
Column Column::Or(const std::string& written) const {
    return OrRule([=](const Row&) { return written; });
}

Column Column::OrName() const {
    return OrRule([](const Row& row) { return row.name; });
}

Column Column::OrId() const {
    return OrRule([](const Row& row) { return std::to_string(row.id); });
}

Column Column::Unstored() const {
    Column column = *this;
    column.isStored = false;
    return column;
}

Column Value(const std::string& name, Term term) {
    return {name, [term = std::move(term)](Words& words) { term(words, words.cell.numbers); }};
}

Column List(const std::string& name, Term term) {
    return {name, [term = std::move(term)](Words& words) {
                words.cell.form = Cell::LIST;
                term(words, words.cell.numbers);
            }};
}

namespace {

// The numbers are gathered apart and added only after the closing bracket, so each bracket becomes
// exactly one entry of the cell's lines.
void ReadBracket(Words& words, const Term& term) {
    Numbers line;
    words.Expect("[");
    term(words, line);
    words.Expect("]");
    words.cell.lines.push_back(std::move(line));
}

// A fixed speaker gives one number, a row of a table two: wren is {0}, the person with id 12 is
// {4, 12}. Fixed names win over rows. The map is walked by key, so for a name found in several
// tables clients come before monsters and monsters before people.
Numbers ToSpeaker(const Words& words, const std::string& name) {
    static const std::map<std::string, int> FIXED = {{"wren", 0}, {"hero", 1}, {"vorlett", 2}, {"dorvo", 7}};
    static const std::map<std::string, int> TABLES = {{"clients", 3}, {"people", 4}, {"monsters", 5}};
    if (FIXED.contains(name)) return {FIXED.at(name)};
    for (const auto& [table, kind] : TABLES) {
        if (const Row* row = words.world.tables.at(table).Find(name)) return {kind, row->id};
    }
    words.Fail("\"" + name + "\" can't speak: expected wren, hero, vorlett, a client, a person or a monster");
}

// Lines of one speaker that follow each other are the pages of one talk.
void ReadSpeech(Words& words, int talkCommand) {
    const std::string speech = words.Take("speech");
    const size_t colon = speech.find(':');
    if (colon == std::string::npos) words.Fail("expected \"> speaker: text\"");
    // Skips the leading ">" and ends at the first colon; later colons belong to the text. "> wren:
    // Yes: go" has the speaker "wren".
    const Numbers speaker = ToSpeaker(words, std::string(text::Trim(std::string_view(speech).substr(1, colon - 1))));

    std::vector<Row>& talks = words.world.tables.at("talks").rows;
    // A talk's id is its position in the table, so rows may only be added at the end.
    const int next = static_cast<int>(talks.size());
    std::vector<Numbers>& lines = words.cell.lines;
    // Speech goes on only if the script's last line shows the newest talk and the speaker is the
    // same. A bracket in between, or another speaker, begins a new talk. With 8 talks the newest
    // is 7, so the last line must be {talkCommand, 7}.
    const bool goesOn =
        !lines.empty() && lines.back() == Numbers{talkCommand, next - 1} && talks.back()["speaker"].numbers == speaker;
    if (!goesOn) {
        // The talk takes file, line and name from the row whose script holds it, so that a
        // complaint about it leads to that script.
        Row& talk = talks.emplace_back(Row{words.row.file, words.row.line, next, words.row.name, {}, {}});
        talk.cells["speaker"].form = Cell::LIST;
        talk.cells["speaker"].numbers = speaker;
        talk.cells["pages"].form = Cell::PAGES;
        lines.push_back({talkCommand, next});
    }
    talks.back().cells["pages"].texts.push_back(words.ToWording(speech.substr(colon + 1)));
}

}  // namespace

Column Lines(const std::string& name, Term line) {
    return Column{name,
                  [line = std::move(line)](Words& words) {
                      words.cell.form = Cell::LINES;
                      while (!words.AtEnd()) ReadBracket(words, line);
                  }}
        .Or("");
}

Column Script(const std::string& name, Term line, int talkCommand) {
    return Column{name,
                  [line = std::move(line), talkCommand](Words& words) {
                      words.cell.form = Cell::LINES;
                      // The first character decides: ">" begins speech, and anything else must be
                      // a bracket.
                      while (!words.AtEnd())
                          words.Peek().starts_with('>') ? ReadSpeech(words, talkCommand) : ReadBracket(words, line);
                  }}
        .Or("");
}

Column Text(const std::string& name) {
    return {name, [](Words& words) {
                words.cell.form = Cell::TEXT;
                words.cell.texts = {words.TakeWording()};
            }};
}

Column Icon() {
    constexpr int SHEET_COLUMNS = 10;
    return Value("icon",
                 [](Words& words, Numbers& out) {
                     Number(0, 999)(words, out);
                     // Cell 23 becomes {3, 2}: column 3, row 2. A row that leaves the icon out
                     // uses its own id as the cell.
                     out = {out.front() % SHEET_COLUMNS, out.front() / SHEET_COLUMNS};
                 })
        .OrId();
}

// Has no name and no reader, so nothing is written for it in the source. The function sees the
// whole world and may use other tables as well as its own row.
Column Derived(Cell::Form form, std::function<Numbers(const World&, const Row&)> numbers) {
    return {"", {}, [form, numbers = std::move(numbers)](const World& world, const Row& row) {
                Cell cell;
                cell.form = form;
                cell.numbers = numbers(world, row);
                return cell;
            }};
}

Column Constant(int number) {
    return Derived(Cell::NUMBERS, [=](const World&, const Row&) { return Numbers{number}; });
}

Column Parts(std::vector<Column> columns) { return {"", {}, {}, std::move(columns)}; }

Term Purse() { return OneOf({"food", "wood", "medals"}); }
Term Attribute() { return OneOf({"plain", "fire", "water", "wind", "earth", "thunder"}); }
Term Chance() { return Number(1, 100); }
Term Level() { return Number(1, 99); }

// Built once at the first call, so references to a schema stay valid. The position counts:
// PackWorld lists the first LOADED_TABLES for the game, so a table added among them needs that
// constant raised. A schema that names a table as its last value has no source of its own and
// borrows that table's rows.
const std::vector<Schema>& Schemas() {
    static const std::vector<Schema> schemas = {
        Buildings(),
        Vehicles(),
        People(),
        Tools(),
        Monsters(),
        Stages(),
        Groups(),
        Courses(),
        Motions(),
        Islands(),
        ChartCells(),
        Talks(),
        Events(),
        Messages(),
        {"news", {Text("headline"), Text("text")}},
        Encounters(),
        Skills(),
        Research(),
        Items(),
        Areas(),
        Clients(),
        Equipment(),
        SkillGroups(),
        {"help", {Text("text")}, Schema::ONE_LINE},
        Occupations(),
        Rebuilds(),
        Crops(),
        Trophies(),
        {"lineup", {}, Schema::ROWS, "lineup"},  // other games: we advertise none
        {"notes", {Text("text")}, Schema::ONE_LINE},
        {"install", {}, Schema::ROWS, "install"},
        Effects(),
    };
    return schemas;
}

}  // namespace sorel::packer

// A ".demands" file says what the game's code counts on in the package beside it. It is checked, not packed.
//
//     ids ../../../src/game/ids/ResCom.h RESCOM_SEB_ seb.inf   # the list has each number of that family of names
//     ids ResBilling.h RESBILLING_ seb.inf but 0-1,3           # but for these
//     32,34 loops                                              # animations: a loop mark, its target 3 before the end
//     41 frames 4-                                             # so many frames: 4, 4-8, or 4- for at least 4
//     41,45 marks 1 in 0                                       # so many marked frames in layer 0, after frame 0
//     pictures 1-33 480x252                                    # of this size
//     pictures within 511x511                                  # all of them
//     icons tools.png 16x16 ../../world/tools.table            # a cell is drawn for each row of a table
#include <fmt/format.h>

#include <algorithm>
#include <climits>
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <set>

#include "base/util/StringUtil.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/SebData.h"
#include "packer/LineReader.h"
#include "packer/ListFile.h"
#include "packer/Packer.h"
#include "packer/Picture.h"
#include "packer/SourceError.h"
#include "packer/SpriteFile.h"
#include "packer/tables/TableSource.h"

namespace sorel::packer {

namespace {

using varnu::ui::SebData;

struct Range {
    std::string text;
    int least = 0, most = INT_MAX;

    Range(const LineReader& line, const std::string& word) : text(word) {
        // sscanf sets as much as it finds: "4-8" gives both ends, while "4-" leaves most at
        // INT_MAX. So does "4", which is why the next line closes the range to that one number.
        if (std::sscanf(word.c_str(), "%4d-%4d", &least, &most) < 1) line.Fail("\"" + word + "\" is no number");
        if (word.find('-') == std::string::npos) most = least;
    }

    bool Has(int number) const { return number >= least && number <= most; }
};

// "1-3,7" gives 1, 2, 3 and 7. A range without an end is refused, as the loop would count on to
// INT_MAX.
std::set<int> ReadNumbers(LineReader& line) {
    std::set<int> numbers;
    for (const std::string& word : StringUtil::Split(line.Word("numbers"), ",")) {
        const Range range(line, word);
        if (range.most == INT_MAX) line.Fail("\"" + word + "\" has no end");
        for (int number = range.least; number <= range.most; number++) numbers.insert(number);
    }
    return numbers;
}

// One line of the file. Its first word selects the check, and a line that begins with none of the
// known words is taken for an animation demand, which starts with numbers. The checks take their
// words from line_ as they go, so Check can tell at the end whether any are left over. Both
// members are references, so a Demand must not outlive the line it is made for.
class Demand {
public:
    Demand(const Source& source, LineReader& line) : source_(source), line_(line) {}

    void Check() {
        if (line_.Accept("ids")) {
            CheckIds();
        } else if (line_.Accept("pictures")) {
            CheckPictures();
        } else if (line_.Accept("icons")) {
            CheckIcons();
        } else {
            CheckAnimations();
        }
        line_.End();
    }

private:
    // Looks among the results of the folder's other sources and not on the disk, so a list that a
    // converter makes counts too. This needs source_.beside to be set.
    std::map<int, ListItem> List(const std::string& name) const {
        if (!source_.beside->contains(name)) line_.Fail("there is no list " + name + " beside it");
        return ReadList(source_.path.parent_path() / name, source_.beside->at(name));
    }

    // The content is a reference into source_.beside and lives as long as its entry there. The
    // name is copied, because the list that it comes from ends with this call.
    std::pair<std::string, const Bytes&> File(const std::string& list, int number) const {
        const std::map<int, ListItem> items = List(list);
        if (!items.contains(number)) line_.Fail(list + " lacks number " + std::to_string(number));
        const std::string name = items.at(number).File();
        if (!source_.beside->contains(name)) line_.Fail("no source beside it makes " + name);
        return {name, source_.beside->at(name)};
    }

    // The header is read as text: "NAME = number" on a line of its own.
    void CheckIds() {
        const std::filesystem::path path = (source_.path.parent_path() / line_.Word("a header")).lexically_normal();
        const std::string family = line_.Word("how the names begin");
        const std::string list = line_.Word("a list");
        const std::set<int> spared = line_.Accept("but") ? ReadNumbers(line_) : std::set<int>();
        const std::map<int, ListItem> items = List(list);
        bool isFound = false;
        ForEachLine({path, path.filename(), ReadFile(path)}, [&](LineReader& id) {
            const std::string name = id.Word("a name");
            // Lines of any other form are passed over, so the header may hold whatever else it
            // likes.
            if (!name.starts_with(family) || !id.Accept("=")) return;
            int number = 0;
            // Reads only the leading digits, so the comma in "12," does no harm.
            if (std::sscanf(id.Word("a number").c_str(), "%5d", &number) != 1) return;
            isFound = true;
            // A negative number needs no entry in the list.
            if (number < 0 || items.contains(number) || spared.contains(number)) return;
            // Fails through the header's reader, so the message points to the line of the name and
            // not to the demand.
            id.Fail(name + " is " + std::to_string(number) + ", which " + (source_.path.parent_path() / list).string() +
                    " lacks");
        });
        // Without this, a family that was renamed or misspelt would match nothing and pass.
        if (!isFound) line_.Fail(path.filename().string() + " has no name that begins with " + family);
    }

    void CheckPictures() {
        const bool isLimit = line_.Accept("within");
        std::set<int> numbers = isLimit ? std::set<int>() : ReadNumbers(line_);
        const auto [width, height] = line_.Numbers('x', "a size (16x16)");
        if (isLimit) {
            // "within" names no numbers, so every picture of the list is checked.
            for (const auto& [number, item] : List("img.inf")) numbers.insert(number);
        }
        for (const int number : numbers) {
            const auto [name, data] = File("img.inf", number);
            const auto [w, h] = Image::GetAreaSize(data);
            // As a limit, 511x511 lets a picture of 480x252 pass. As a size, both numbers must be
            // met exactly.
            if (isLimit ? w <= width && h <= height : w == width && h == height) continue;
            line_.Fail(name + " has " + std::to_string(w) + "x" + std::to_string(h) + " pixels");
        }
    }

    // The cells stand ten in a line, and a row has that of its number unless it names another.
    void CheckIcons() {
        constexpr int COLUMNS = 10;
        const std::string name = line_.Word("a picture");
        if (!source_.beside->contains(name)) line_.Fail("no source beside it makes " + name);
        const Picture sheet = Picture::Decode(source_.beside->at(name));
        const auto [width, height] = line_.Numbers('x', "the size of a cell (16x16)");
        const std::filesystem::path table = (source_.path.parent_path() / line_.Word("a table")).lexically_normal();
        int cell = -1;
        for (const WrittenRow& row : ReadTableSource({table, table.filename(), ReadFile(table)})) {
            // A row without a number, marked by -1, follows the one before it: rows with none, 5
            // and none get the cells 0, 5 and 6.
            cell = row.number != -1 ? row.number : cell + 1;
            const auto icon = row.cells.find("icon");
            // An icon of its own changes only where this row looks. The count for the next row
            // goes on from cell.
            const int place = icon == row.cells.end() ? cell : std::atoi(icon->second.front().text.c_str());
            // With cells of 16x16, place 23 is the fourth in the third line: x is 48 and y is 32.
            const int x = place % COLUMNS * width, y = place / COLUMNS * height;
            const Picture piece = sheet.Piece(x, y, width, height);
            // A cell that reaches beyond the sheet counts as empty. Within it, a single pixel
            // other than 0 is enough, since std::identity makes each pixel its own test.
            if (x + width <= sheet.width && y + height <= sheet.height &&
                std::ranges::any_of(piece.pixels, std::identity()))
                continue;
            // Names the row of the table, since that is what lacks its icon.
            throw SourceError(table, row.line,
                              fmt::format("{} has no icon: cell {} of {} is empty", row.name, place, name));
        }
    }

    void CheckAnimations() {
        const std::set<int> numbers = ReadNumbers(line_);
        const std::string what = line_.Word("loops, frames or marks");
        if (what != "loops" && what != "frames" && what != "marks") line_.Fail("expected loops, frames or marks");
        // "loops" takes no count and stands for at least one loop mark.
        const Range range(line_, what == "loops" ? "1-" : line_.Word("how many"));
        // Only marks may name a layer. Loop marks are looked for in layer 0.
        const int layer = what == "marks" && line_.Accept("in") ? line_.Number("a layer") : 0;
        for (const int number : numbers) {
            const auto [name, data] = File("seb.inf", number);
            const Ref<const SebData> seb = SebData::Read(data);
            const int count = what == "frames" ? seb->MaxFrame() : CountMarks(*seb, layer, what == "loops");
            if (!range.Has(count))
                line_.Fail(name + " has " + std::to_string(count) + " " + what + ", not " + range.text);
        }
    }

    // Counts the frames after frame 0 whose sprite in this layer has MARK as its texture. With
    // mustLoop, the sprite's U is read as the frame to go back to, and the mark counts only if
    // that lies at least three before the end: of 10 frames, a target of 7 counts and 8 does not.
    static int CountMarks(const SebData& seb, int layer, bool mustLoop) {
        constexpr int LAST_STROKE = 3;
        int count = 0;
        for (int frame = 1; frame < seb.MaxFrame(); frame++) {
            const Sprite sprite = seb.GetSprite(frame, layer, false, false);
            count += sprite && sprite.TexId() == MARK && (!mustLoop || sprite.U() + LAST_STROKE <= seb.MaxFrame());
        }
        return count;
    }

    const Source& source_;
    LineReader& line_;
};

// The map stays untouched, which is how the file is kept out of the package.
void CheckDemands(const Source& source, FileMap&) {
    ForEachLine(source, [&](LineReader& line) { Demand(source, line).Check(); });
}

// The turn matters, because the checks read source.beside, which holds what the other sources
// became.
const Converter DEMANDS(".demands", CheckDemands, Converter::CHECK);

}  // namespace

}  // namespace sorel::packer

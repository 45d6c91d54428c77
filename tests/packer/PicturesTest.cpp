/*
 * Packs small folders of source files and checks what comes out: pixels drawn from models,
 * sprites, messages about mistakes, demands on a package and the use of the cache. A test writes
 * its sources into a sandbox, packs the whole folder and reads the resulting files or the error.
 * Sources stay in the sandbox until the test ends, so later packs in a test see the earlier ones
 * too; only Error takes its own file away again.
 */
#include <gtest/gtest.h>

#include <atomic>

#include "graphics/sprite/Seb.h"
#include "packer/Cache.h"
#include "packer/Picture.h"
#include "packer/SourceError.h"
#include "storage/Sandbox.h"

namespace sorel::packer {
namespace {

const std::string PALETTE = "ramp red 100000 200000 300000 400000 500000 600000\nletter k red 0\n";

class Pictures : public testing::Test {
protected:
    FileMap Folder(const Cache* cache = nullptr) const { return PackAlone(sandbox.sources, cache); }

    // A digit for each pixel: its tone.
    std::string Tones(const std::string& model) const {
        // Overwrites the model of the call before. The picture must be named "a", as only a.png is
        // read.
        sandbox.Source("a.model", PALETTE + model);
        const Picture picture = Picture::Decode(Folder().at("a.png"));
        std::string tones;
        for (size_t i = 0; i < picture.pixels.size(); i++) {
            if (i > 0 && i % picture.width == 0) tones += ' ';
            // The ramp's colours differ in the upper half of the red byte: 400000 gives 4 and thus
            // tone 3. A pixel of 0 is clear and becomes a dot.
            tones += picture.pixels[i] == 0 ? '.' : static_cast<char>('0' + (picture.pixels[i] >> 20 & 15) - 1);
        }
        return tones;
    }

    // Gives the message without the sandbox's path, or an empty string if the folder could be
    // packed.
    std::string Error(const std::string& name, const std::string& content) const {
        sandbox.Source(name, content);
        std::string message;
        try {
            Folder();
        } catch (const SourceError& e) {
            message = e.Message().substr(sandbox.sources.string().size() + 1);
        }
        // Without this the faulty file would spoil each later pack of the same test.
        std::filesystem::remove(sandbox.sources / name);
        return message;
    }

    const Sandbox sandbox;
};

TEST_F(Pictures, AGroundCellIsTheDiamondThatTiles) {
    std::string diamond;
    for (int y = 0; y < 29; y++) {
        // Each row away from the middle is two pixels narrower on both sides: row 14 fills all 60,
        // row 0 has only 4. Row 15 has 56, so rows 0 and 15 of neighbouring diamonds fill 60
        // together.
        const std::string margin(2 * std::abs(y - 14), '.');
        diamond += (y > 0 ? " " : "") + margin + std::string(60 - 2 * margin.size(), '3') + margin;
    }
    EXPECT_EQ(Tones("picture a view=map cell=60,29 foot=30,14.5\n  box red 0,0,0 30,30,.01 flat"), diamond);
}

TEST_F(Pictures, SolidsAreLinedDyedCutAndStamped) {
    const std::string box = "picture a view=side cell=6,4 foot=3,3\n  box red 0,0,0 4,4,2";
    EXPECT_EQ(Tones(box), ".0000. 033330 033330 .0000.");
    // "bare" leaves out the dark line around the box. The dye covers the right half and lifts its
    // tone from 3 to 5.
    EXPECT_EQ(Tones(box + " bare\n    box red 1,0,0 2,9,9 dye tone=2"), "...... .3355. .3355. ......");
    // The cut begins at height 1, so the lower row stays whole.
    EXPECT_EQ(Tones(box + " bare\n    box red 0,0,1 2,9,9 cut"), "...... .3..3. .3333. ......");
    // The four signs are centred on x -1 and cover columns 0 to 3. The 1 falls outside the box and
    // is dropped, k is tone 0 by its letter, + lifts 3 to 4, and 5 is tone 5.
    EXPECT_EQ(Tones("grid g\n  1k+5\n" + box + " bare\n    stamp g red -1,0,.5"), "...... .3333. .0453. ......");
    // The frames stand side by side, three pixels each. The box is in columns 1, 2 and 0, and cos
    // takes degrees: the tones are 3-2=1, 3+0=3 and, with $t past .5 in the last frame, 3+2-3=2.
    EXPECT_EQ(Tones("picture a view=side cell=3,1 foot=0,1 frames=3\n"
                    "  box red .5+($f+1)%3,0,$f==7 1,1,1 flat tone=-2*cos($f*90)+($t>.5)*-3"),
              ".1...32..");
}

TEST_F(Pictures, AMistakeInAModelIsToldWithItsLine) {
    const auto error = [&](const std::string& lines, const std::string& flag = "") {
        return Error("a.model", PALETTE + "picture a view=side cell=8,8 foot=4,4 " + flag + "\n" + lines);
    };
    // An option can also be a variable for the model, so an unknown name is a mistake only because
    // nothing reads it.
    EXPECT_EQ(error("  ball red 0 4 trun=3"), "a.model:4: \"trun\" is no option, and nothing reads $trun");
    EXPECT_EQ(error("  ball red 0 4 glossy"), "a.model:4: \"glossy\" is too much here");
    EXPECT_EQ(error("  ball rad 0 4"), "a.model:4: there is no ramp \"rad\"");
    EXPECT_EQ(error("  ball red 0,0 4"), "a.model:4: its at takes 3 numbers");
    EXPECT_EQ(error("  ball red 0 $big"), "a.model:4: $big isn't set here");
    EXPECT_EQ(error("  ball red 0 4 dye"), "a.model:4: it must stand below a shape");
    // The line told is that of "thing b", not of either use.
    EXPECT_EQ(error("  use b\nthing b\n  use b"), "a.model:5: it uses itself without end");
    // Whether a figure fits is told with the picture's line, not with that of a shape.
    EXPECT_EQ(error("  ball red 0 7", "whole"), "a.model:3: the figure in row 0, column 0 doesn't fit its cell");
    EXPECT_EQ(error("  ball red 0 9", "grounded"), "a.model:3: the figure in row 0, column 0 doesn't fit its cell");
}

TEST_F(Pictures, SpritesHoldCellsAndCarryMarks) {
    // Six cells in rows of three: cell 5 begins at 16,8.
    sandbox.Source("a.placeholders", "sheet 8x8 FFFFFF cells 6 wrap 3");
    sandbox.Source("img05.txt", "# a remark\n1\tsheet.png");
    sandbox.Source("all.sprites",
                   "pictures img05.txt\n"
                   "sprite work\n"
                   "  0 4 loop 2\n"
                   "  2 0-5 sheet.png cells 8x8 play 1.2,0 hold 2 at 0,0 to 10,-5\n"
                   "  3 1 light 100 at 3,4\n"
                   "sprite run 0 all sheet.png cells 8x8 from 4 hold 3");
    const FileMap files = Folder();
    // The list names no picture for number 0, so the gap is filled and the numbers match the
    // lines.
    EXPECT_EQ(ToText(files.at("img05.txt")), "0\tmissing.png\n1\tsheet.png");
    // From cell 4 on there are two cells left, held for three frames each.
    EXPECT_EQ(Seb(files.at("run.seb")).GetMaxFrame(), 6);

    const Seb work(files.at("work.seb"));
    using Record = std::vector<int>;  // picture, u, v, x, y
    const auto record = [&](int frame, int layer) {
        const Sprite sprite = work.GetSprite(frame, layer);
        return Record{sprite.TexId(), sprite.U(), sprite.V(), sprite.X(), sprite.Y()};
    };
    const Record nothing = {Sprite::TEXID_NONE, 0, 0, 0, 0};
    EXPECT_EQ(record(4, 0), (Record{-99, 2, 0, 0, 0}));
    EXPECT_EQ(record(1, 3), (Record{-100, 200, 0, 3, 4}));
    for (const auto& [frame, layer] : {std::pair(2, 0), {5, 0}, {3, 1}, {2, 3}})
        EXPECT_EQ(record(frame, layer), nothing);
    // "1.2" is row 1, column 2, which begins at 16,8. With two frames for each cell, frames 0 and
    // 1 show it, 2 and 3 show cell 0, and 4 and 5 show it again. The place moves by 2,-1 a frame,
    // from 0,0 to 10,-5 in five steps.
    EXPECT_EQ(record(1, 2), (Record{1, 16, 8, 2, -1}));
    EXPECT_EQ(record(2, 2), (Record{1, 0, 0, 4, -2}));
    EXPECT_EQ(record(5, 2), (Record{1, 16, 8, 10, -5}));

    EXPECT_EQ(Error("b.sprite", "0 3 loop 1\n1 0 fill 2x2 FFFFFF"),
              "b.sprite:2: loop, food and light don't go with blends and shapes");
    // Frames 0 to 6 are seven, one more than the sheet has cells.
    EXPECT_EQ(Error("b.sprite", "pictures img05.txt\n0 0-6 sheet.png cells 8x8"),
              "b.sprite:2: the picture's cells last for 6 frames only");
}

TEST_F(Pictures, APackageMustMeetWhatTheCodeDemands) {
    sandbox.Source("a.dat/a.placeholders", "sheet 8x8 FFFFFF");
    sandbox.Source("a.dat/img.inf", "0\tsheet.png");
    // Number 1 is left out on purpose; the demands below either excuse it or stumble over it.
    sandbox.Source("a.dat/seb.inf", "0\twork.seb\n2\tlate.seb");
    sandbox.Source("a.dat/a.sprites", "sprite work 0 4 loop 2\nsprite late 0 4 loop 3\n1 0 mark");
    sandbox.Source("Ids.h", "enum : int {\n    RES_NONE = -1,\n    RES_WORK = 0,\n    RES_REST = 1,  // idle\n};");
    const auto error = [&](const std::string& demand) { return Error("a.dat/a.demands", demand); };
    // "but 1" excuses RES_REST, which has no entry in seb.inf, and the negative RES_NONE needs
    // none. "4-" means four or more, while a plain 4 means exactly four.
    EXPECT_EQ(error("ids ../Ids.h RES_ seb.inf but 1\n0 loops\n0,2 frames 4-\n2 marks 1 in 0\npictures 0 8x8"), "");
    EXPECT_TRUE(error("ids ../Ids.h RES_ seb.inf").starts_with("Ids.h:4: RES_REST is 1, which "));
    sandbox.Source("a.dat/icons.placeholders", "icons 12x4 FFFFFF");
    sandbox.Source("a.table", "name | icon\nhat |\npan | 2\nsock |");
    EXPECT_EQ(error("icons icons.png 4x4 ../a.table"), "");
    // At 5 pixels a cell the 12 pixels hold only cells 0 and 1 in full, so pan's icon 2 is
    // missing. Rows without an icon number are passed over.
    EXPECT_EQ(error("icons icons.png 5x4 ../a.table"), "a.table:3: pan has no icon: cell 2 of icons.png is empty");
    const std::pair<std::string, std::string> cases[] = {
        {"ids ../Ids.h SEB_ seb.inf", "Ids.h has no name that begins with SEB_"},
        {"0,2 loops", "late.seb has 0 loops, not 1-"},
        {"2 marks 1- in 1", "late.seb has 0 marks, not 1-"},
        {"0 frames 4", "work.seb has 5 frames, not 4"},
        {"0-2 frames 5", "seb.inf lacks number 1"},
        {"pictures within 8x7", "sheet.png has 8x8 pixels"}};
    for (const auto& [demand, message] : cases) EXPECT_EQ(error(demand), "a.dat/a.demands:1: " + message);
}

std::atomic<int> conversions = 0;
// Its result depends on a neighbouring file that the source itself doesn't mention. The cache can
// only notice a change there by following what is read during the conversion.
const Converter SLOW(
    ".slow",
    [](const Source& source, FileMap& files) {
        conversions++;
        files[source.name] = ReadFile(source.path.parent_path() / "other");
    },
    Converter::Cached{});

TEST_F(Pictures, TheCacheFollowsTheContentOfAllThatASourceReads) {
    const std::filesystem::path folder = sandbox.package / "cache";
    const Cache cache(folder);
    sandbox.Source("a.slow", "");
    const auto conversionsFor = [&](const std::string& other) {
        sandbox.Source("other", other);
        // Set back before the pack, so the value returned counts this pack alone.
        conversions = 0;
        EXPECT_EQ(ToText(Folder(&cache).at("a.slow")), other);
        return conversions.load();
    };
    EXPECT_EQ(conversionsFor("\n one"), 1);
    EXPECT_EQ(conversionsFor("two"), 1);
    // The earlier content is found again after another one was packed, so the cache keeps a result
    // for each content and not just the latest.
    EXPECT_EQ(conversionsFor("\n one"), 0);
    // Each entry loses its last byte. "two" was cached before, yet must be converted anew instead
    // of being taken from a damaged entry.
    for (const auto& entry : std::filesystem::directory_iterator(folder)) resize_file(entry, entry.file_size() - 1);
    EXPECT_EQ(conversionsFor("two"), 1);
}

TEST_F(Pictures, PlaceholdersAreCountedAlsoOutOfTheCache) {
    sandbox.Source("Data/a.dat/a.placeholders", "one 8x8 FFFFFF");
    sandbox.Source("Data/a.dat/b.model",
                   "picture two view=side cell=1 foot=0 placeholder\npicture done view=side cell=1 foot=0");
    const Cache cache(sandbox.package / "cache");
    // The first run fills the cache and the second draws on it. Both must report the same waiting
    // pictures, and "done", which isn't marked as a placeholder, is in neither list.
    for (int run = 0; run < 2; run++) {
        std::vector<std::filesystem::path> waiting;
        Pack(sandbox.sources, sandbox.key, &cache, &waiting);
        const std::filesystem::path archive = sandbox.sources / "Data/a.dat";
        EXPECT_EQ(waiting, (std::vector{archive / "one.png", archive / "two.png"}));
    }
}

}  // namespace
}  // namespace sorel::packer

// The packer's tables and maps, tried on copies of the game's own with one thing changed.
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <regex>

#include "base/util/StringUtil.h"
#include "packer/SourceError.h"
#include "packer/tables/PackWorld.h"
#include "packer/tables/Translations.h"
#include "storage/JarInflater.h"
#include "storage/Sandbox.h"

namespace sorel {
namespace {

namespace fs = std::filesystem;

// Each test packs a copy of the game's tables and maps from the sandbox, after changing a line or
// two in it. Change prepares the sources, and Lines reads a file out of the packed result.
class World : public testing::Test {
protected:
    World() {
        // The world is copied because tests write to it. Data is just linked, so a test must not
        // write below it while the link stands.
        fs::copy(fs::path(SOREL_DATA) / "world", sandbox.sources / "world", fs::copy_options::recursive);
        fs::create_directory_symlink(fs::path(SOREL_DATA) / "Data", sandbox.sources / "Data");
    }

    // Replaces the first match in a fresh copy of the file.
    void Change(const std::string& file, const std::string& pattern, const std::string& replacement) {
        // Read from the game's own folder and not from the copy, so each call starts from the
        // original text. Two changes to one file don't add up: the second undoes the first.
        const std::string text = ToText(packer::ReadFile(fs::path(SOREL_DATA) / "world" / file));
        sandbox.Source("world/" + file, std::regex_replace(text, std::regex(pattern), replacement,
                                                           std::regex_constants::format_first_only));
    }

    Array<std::string> Lines(const std::string& archive, const std::string& file, const std::string& end = "\n") {
        // Packs once, on the first call. Changes made after that don't show in the lines, so they
        // have to come before.
        if (package.empty()) package = packer::PackWorld(sandbox.sources);
        return StringUtil::Split(ToText(JarInflater(package.at("Data/" + archive)).GetData(file).value()), end);
    }

    const Sandbox sandbox;
    packer::FileMap package;
};

TEST_F(World, SpeechBecomesTalksAndNamesBecomeNumbers) {
    Change("numbers.txt", "^", "events 540 tried\n");
    // The new row needs more columns than the table has, so it brings its own header, and the old
    // header is put back after it for the rows that follow.
    Change("events.table", "name \\| script", R"(name | happens | when | script
540 tried | once | [money >= 70] [cleared old-jetty]
    > tilly: いち / One
    > tilly: に / Two
    [item biscuit 2]
    > wren: さん / Three
name | script)");
    const Array<std::string> events = Lines("xls.dat", "events.txt");
    const Array<std::string> talks = Lines("xls.dat", "English.lproj/talks.txt");
    const int last = talks.Length() - 1;
    const auto blanks = [](const std::string& line) { return StringUtil::Replace(line, "\t", " "); };
    // The number 540 leaves a gap in the events, which is filled with empty lines so that a line's
    // index stays equal to its number.
    EXPECT_EQ(blanks(events[539]), "539 0 0 0");
    // Cuts off the part in front of the talk's number, which depends on how many talks the game
    // has. It is read here and put into the full comparison below.
    const std::string first = blanks(events[540]).substr(std::string("540 0 2 3 6 70 1 2 0 2 3 2 0 ").size());
    const int talk = std::stoi(first);
    ASSERT_LT(talk, last);
    // The two lines of tilly in a row share one talk. The item comes between them and wren, whose
    // line becomes the next talk, hence talk + 1.
    EXPECT_EQ(blanks(events[540]), fmt::format("540 0 2 3 6 70 1 2 0 2 3 2 0 {} 3 26 10 2 2 0 {}", talk, talk + 1));
    EXPECT_EQ(blanks(talks[talk]), fmt::format("{} 2 4 1 2 One Two", talk));
    // Both languages use the same number for a talk, each with its own text.
    EXPECT_EQ(blanks(Lines("xls.dat", "Japanese.lproj/talks.txt")[talk + 1]), fmt::format("{} 1 0 1 さん", talk + 1));
}

TEST_F(World, MapsHaveALineForEachCell) {
    // The first entry of list.inf names the file of the home map. These files end their lines with
    // a carriage return as well, so the split needs both characters.
    const Array<std::string> home = Lines("map.dat", Lines("map.dat", "list.inf", "\r\n")[0], "\r\n");
    // One line for the size, then 26 * 26 cells, 677 in all.
    ASSERT_EQ(home.Length(), 1 + 26 * 26);
    EXPECT_EQ(home[0], "26,26");
    EXPECT_EQ(home[1 + 12 * 26 + 22], "18,0,2,1");  // the wharf, in the third area
    EXPECT_EQ(Lines("worldmap.dat", "map.map")[0], "0,42,42");
}

TEST_F(World, WhatWouldBreakTheGameIsRefusedWithItsPlace) {
    struct Case {
        // The pattern and the complaint are regular expressions, so brackets and bars that are
        // meant literally need a backslash. The complaint has to match just a part of the message.
        std::string file, pattern, replacement, complaint;
    };
    // Each case breaks one rule. Many are about numbers that saves rely on: a beet put in front of
    // corn would move corn from 1 to 2, so it is refused. Others catch misspelt names, text in the
    // wrong language, and places to which nothing leads. Where a line number is written as \d+,
    // the table may grow without breaking the case.
    const std::vector<Case> cases = {
        {"crops.table", "2-4\\] +\\| 10", "2-4] | 10 | 1", "crops.table:4: 6 cells for 5 columns"},
        {"crops.table", "2-4", "4-2", "crops.table:4: potato, yields: the range 4-2 runs backwards"},
        {"crops.table", "/ Potato", "/ イモ", "crops.table:4: .* the English text has Japanese letters"},
        {"crops.table", "\ncorn", "\n25 corn", "crops.table: no row has number 1"},
        {"crops.table", "\ncorn", "\nbeet | ビート / Beet | food | [food 100 1-2] | 10\ncorn",
         "crops.table:\\d+: corn: saves know it as number 1, but now it has 2"},
        {"trophies.table", "\nall-aboard", "\nfull-ahead", "numbers.txt:\\d+: trophies.table has no all-aboard"},
        {"numbers.txt", "crops 19 prawn\n", "", "numbers.txt: .* add to this file:\ncrops 19 prawn$"},
        {"buildings.table", "walk: 3", "wlak: 3", "buildings.table:\\d+: this table has no column \"wlak\""},
        {"buildings.table", "offshore \\| sea", "offshore | see", "chip.dat/seb.inf lists no file \"see\""},
        {"buildings.table", "\\| store +\\| 50", "| store | 0", "store: somebody lives here"},
        {"events.table", "reveal old-jetty", "reveal old-jety",
         "events.table:\\d+: .* areas.table has no row \"old-jety\""},
        {"events.table", "\\[reveal old-jetty\\]", "[reveal]", "a row of areas.table is missing"},
        {"events.table", "\n31 find-port", "\n31 find-port | [wait 5]", "find-port: can't wait"},
        {"events.table", "\\[hour 8\\]", "[hour 8]\nhappens: always\nscript:", "hint-explore: with a condition"},
        {"events.table", "Master <0> is", "The master is", "<0> stands in only one of the languages"},
        {"tools.table", "wood 50 +\\| 10", "wood 50 | ", "tools.table:\\d+: pot: is worn by use"},
        {"items.table", "used: in-battle", "used: anywhere", "antidote-leaf.* works only in battle"},
        {"groups.table", "\\| \\[sockling\\]", "| [sockling 0-1]", "sockling: a group has one to three members"},
        {"courses.table", "\\| 400 \\| 3", "| 400 | 7", "driftwood-beach: needs a length of 60 for each event"},
        {"courses.table", "\\[10 wooden-casket\\]", "[10 tilly]", "tilly happens once"},
        {"maps/eversummer.map", "B----", "B--~-", "eversummer.map: needs one straight line of paved-road"},
        {"maps/eversummer.map", "aAa", "aaa", "driftwood-beach needs a main cell"},
        {"maps/teacup-arena.map", "\n~~~~~~~~~~~~~  [.]", "\n~:~~~~~~~~~~~  .",
         "teacup-arena.map:\\d+: column 1: a beach with"},
        {"chart.map", "~:p~", "~::~", "chart.map: eversummer needs a port"},
        {"events.table", "\\[reveal giants-stump\\]", "", "areas.table:\\d+: giants-stump: nothing leads to it"},
        {"encounters.table", "casket building lab", "casket money 1", "shell-sands: nothing leads to it"},
        {"research.table", "\\[building hen-house\\]", "", "hen-house: nothing leads to it"},
    };
    for (const auto& [file, pattern, replacement, complaint] : cases) {
        Change(file, pattern, replacement);
        try {
            packer::PackWorld(sandbox.sources);
            // Reached only when the packer took the broken source without complaint.
            ADD_FAILURE() << "accepted, but expected: " << complaint;
        } catch (const packer::SourceError& error) {
            EXPECT_TRUE(std::regex_search(error.what(), std::regex(complaint))) << error.what() << "\n" << complaint;
        }
        // Replaces the empty match at the start with nothing, which writes the original file back
        // before the next case.
        Change(file, "^", "");
    }
}

TEST_F(World, ATextHasOneTranslation) {
    const fs::path data = sandbox.sources / "Data";
    // Removes the link and not the game's folder behind it. Without this step, writing the text
    // below would go through the link into the game's own data.
    fs::remove(data);
    fs::create_directory(data);
    for (const fs::directory_entry& entry : fs::directory_iterator(fs::path(SOREL_DATA) / "Data")) {
        // Everything but xls.dat is linked one by one, so that archive can be made up by the test
        // while the packer still finds the others.
        if (entry.path().filename() != "xls.dat") fs::create_symlink(entry, data / entry.path().filename());
    }
    const auto complaint = [&](const std::string& lines) -> std::string {
        sandbox.Source("Data/xls.dat/English.lproj/text.txt", lines);
        try {
            packer::PackWorld(sandbox.sources);
            return "";
        } catch (const packer::SourceError& error) {
            // The message starts with the path of the file; taking what follows the last slash
            // leaves "text.txt:3: ..." wherever the sandbox lies. An empty result means that the
            // packer accepted the lines.
            return fs::path(error.what()).filename().string();
        }
    };
    EXPECT_EQ(complaint("海\tSea\n空\tSky\n海\tSea\n"), "");
    EXPECT_TRUE(complaint("海\tSea\n\n海\tOcean\n").starts_with("text.txt:3: line 1 translates 海 already"));
    EXPECT_TRUE(complaint("海 Sea\n").starts_with("text.txt:1: needs a tab"));
}

TEST(Translations, ThoseWhoseTextTheCodeNoLongerHasAreNamed) {
    const Sandbox sandbox;
    // Traps for a search in source code: a word that stands only in a comment, a quote as a
    // character that must not open a string, a text split by a tab, and one put together from
    // pieces, with its first half defined after its use.
    sandbox.Source("src/Code.cpp", R"(
        Show("海", "空\t陸", '"');  // not "雲"
        Show(all + "を回復" /* after */);
        const char* all = "全"
                          "体";
    )");
    sandbox.Source("Data/xls.dat/English.lproj/text.txt", "海\tSea\n雲\tCloud\n陸\tLand\n全体を回復\tHeals all\n\n");
    const std::vector<std::string> unused = packer::FindUnusedTranslations(sandbox.sources, sandbox.sources / "src");
    ASSERT_EQ(unused.size(), 1u);
    EXPECT_TRUE(unused[0].ends_with("text.txt:2: no text of the code is 雲")) << unused[0];
}

}  // namespace
}  // namespace sorel

// What translators and developers work with, and the conversion of Hindi.
#include <gtest/gtest.h>

#include "base/util/StringUtil.h"
#include "core/Text.h"
#include "host/Preferences.h"
#include "host/draw/TextStyle.h"
#include "storage/PlayerPrefs.h"
#include "text/SampleLanguages.h"
#include "text/font/Font.h"
#include "text/language/LanguageDraft.h"
#include "text/layout/TextLayout.h"

namespace sorel {
namespace {

// The header expected of a template made from the English texts; the records follow right after
// it.
constexpr const char* HEADER =
    "\"@title\",\"English\"\n\"@language\",\"en-US\"\n\"@scale\",\"auto\"\n\"@appli\",\"25 - Do not change\"\n"
    "\"@version\",\"1.05 - Do not change\"\n\"@author\",\"pemberlow\"\n";

// Packs the sample in Start rather than in SetUp, so that a test can first add or replace source
// files. What is written after Start would miss the archive.
struct LanguageTools : testing::Test {
    void Start() {
        Config::LANGUAGE = Language::ENGLISH;
        AllowSwallowed("language pack can't be read");
        sample.Source("VarnuLibrary/langpack.bytes/en.csv", "0,Yes");
        sample.Source("VarnuLibrary/langpack.bytes/ja.csv", "0,はい");
        sample.Source("VarnuLibrary/langpack.bytes/zh-tw.csv", "0,是");
        sample.Pack();
        Language::Init();
    }
    static bool Load(const std::string& pack) { return Language::SetLanguagePack("my pack", ToBytes(pack), false); }
    // Cuts off the header, up to the first quoted record number. The pack needs at least one
    // record, as substr throws when find comes back empty-handed.
    static std::string Records(const std::string& pack) { return pack.substr(pack.find("\"#")); }

    const SampleLanguages sample;
};

// Tags are stripped, so record 14, which is nothing but tags, disappears; the advertising text of
// record 15 is missing too. A name that repeats an earlier one becomes a formula: "Sword+2" is
// record 12 without its last two characters plus '+2', the second "Axe" is =#00041, and "AxeⅡ"
// takes all of record 41, hence the -0. The plain numbers 12 and 13 stay as they are, although
// they share a beginning.
TEST_F(LanguageTools, ATemplateLeavesOutTagsAndRepeatedNames) {
    sample.Source(
        "Data/language_pack_template_en.txt",
        "12,item,0-1,Sword+1\n13,item,0-2,<po=c><po=b>Say \"hi\"</po>\n,,,and, go\n14,item,1-2,<po=c></po>\n"
        "15,text,0-1,広告読み込み中\n40,item,1-1,Sword+2\n41,item,2-1,Axe\n42,item,3-1,Axe\n43,item,4-1,AxeⅡ\n"
        "44,item,5-1,12\n45,item,6-1,13");
    Start();
    const Language::NewPack pack = Language::MakeLangPackTemplate(false, 105, true);
    EXPECT_EQ(pack.file, "output.csv");
    EXPECT_FALSE(pack.copyData);
    EXPECT_EQ(pack.orgData, std::string(HEADER) + R"("#00012","Sword+1"
"#00013","Say ""hi"""
,"and, go"
"#00040","=MID(#00012,1,-2)&'+2'"
"#00041","Axe"
"#00042","=#00041"
"#00043","=MID(#00041,1,-0)&'Ⅱ'"
"#00044","12"
"#00045","13")");
    // The data folder also gets a text.txt, which has the full "Sword+2" that the template only
    // has as a formula.
    EXPECT_NE(ToText(*Storage::Read(Storage::MEDIA_DATAFOLDER, false, "text.txt")).find("Sword+2"), std::string::npos);
}

// Texts are matched by their Japanese original: 剣 is record 7 in the other title and record 1
// here, so record 1 gets "Épée", and 剣+1 is built from it by formula. Record 8 is a formula over
// there and record 9 a sentence, and their counterparts 3 and 4 stay Japanese in the main file.
// The French locale picks inn_fr.csv over inn_de.csv.
TEST_F(LanguageTools, WhatAnotherTitleHasTranslatedGoesIntoTheCompanion) {
    setenv("LC_ALL", "fr_FR.UTF-8", 1);
    sample.Source("Data/language_pack_template_ja.txt",
                  "1,item,0-1,剣\n2,item,1-1,剣+1\n3,item,2-1,盾\n4,text,0-1,剣です");
    sample.Source("Data/language.dat/inn/language_pack_template_ja.txt",
                  "7,item,5-1,剣\n8,item,6-1,盾\n9,talk,0-1,剣です");
    sample.Source("Data/language.dat/inn/inn_de.csv", "@language,de\n#7,Schwert");
    sample.Source("Data/language.dat/inn/inn_fr.csv", "@title,Français\n@language,fr\n#7,Épée\n#8,=#7\n#9,Une épée");
    Start();
    const Language::NewPack pack = Language::MakeLangPackTemplate(true, 237, true);
    EXPECT_EQ(pack.file, "output_fr.csv");
    EXPECT_TRUE(pack.orgData.starts_with("\"@title\",\"Français\"\n\"@language\",\"fr\"\n")) << pack.orgData;
    EXPECT_EQ(Records(pack.orgData), "\"#00003\",\"盾\"\n\"#00004\",\"剣です\"");
    EXPECT_EQ(pack.copyData, pack.orgData.substr(0, pack.orgData.find("\"#")) +
                                 "\"#00001\",\"Épée\"\n\"#00002\",\"=MID(#00001,1,-0)&'+1'\"");
    // Without the last argument there is no companion.
    EXPECT_FALSE(Language::MakeLangPackTemplate(true, 237).copyData);
}

TEST_F(LanguageTools, ADevelopersTemplateGoesOnFromTheLoadedPackOrAnEmulatedLanguage) {
    Start();
    // In the host's editor the emulated language decides, not the loaded pack. Record 20 comes
    // from row 0 of zh-tw.csv, while record 21 has no row there and keeps its Japanese text.
    Config::HOST_EDITOR = Config::DEBUG = true;
    host::Preferences::GetInstance().SetString("LANGUAGE_EMULATION", "ZH-TW");
    Language::NewPack pack = Language::MakeLangPackTemplate(true, 237);
    EXPECT_EQ(pack.file, "output_tc.csv");
    EXPECT_TRUE(pack.orgData.starts_with("\"@title\",\"繁體字\"\n\"@language\",\"ZH-TW\"\n"));
    EXPECT_EQ(Records(pack.orgData), "\"#00020\",\"是\"\n\"#00021\",\"いいえ\"");

    // Outside the editor the loaded pack is the starting point: record 10 keeps its two French
    // texts with the quotes doubled again, and record 11, which the pack lacks, stays English.
    Config::HOST_EDITOR = false;
    ASSERT_TRUE(Load("@language,fr-FR\n#10,\"L'\"\"épée\"\"\"\n,Tranchante"));
    pack = Language::MakeLangPackTemplate(false, 237);
    EXPECT_EQ(pack.file, "output_fr_FR.csv");
    EXPECT_NE(pack.orgData.find("\"#00010\",\"L'\"\"épée\"\"\"\n,\"Tranchante\"\n\"#00011\",\"Sword +1\""),
              std::string::npos);
    EXPECT_THROW(Language::OptimizeLanguagePack(HEADER, "", false), FormatException);
}

// The first file is read as pairs of lines, touch wording and then controller wording, after
// remarks, blank lines, tags and outer spaces are gone; a last line without a partner is dropped.
// In the second, an arrow inside quotes belongs to the text, so "a=>b" becomes a key. Lines
// without an arrow or a replacement are skipped, and so are those marked sc, as zh-HK takes tc.
TEST_F(LanguageTools, AControllerHasItsOwnWording) {
    sample.Source("Data/console_zh.txt", "// a remark\n<po=c>點一下\n\n 按A \nunpaired");
    sample.Source("Data/language.dat/cstext.txt",
                  "tc: \"<po=c>a=>b</po>\" => \"<po=c>c</po>\"\ntc:no arrow\ntc:d=>\nsc:e=>f");
    Start();
    ASSERT_TRUE(Load("@language,zh-HK"));
    EXPECT_FALSE(varnu::util::LanguageDraft::Current()->consoleTextTable);

    Config::HOST_EDITOR = true;
    host::Preferences::GetInstance().SetString("JOYSTICK_EMULATION", "Joystick");
    // The table is made while a pack loads, so the pack is loaded again once a joystick is
    // emulated.
    ASSERT_TRUE(Load("@language,zh-HK"));
    const varnu::util::TextTable table = *varnu::util::LanguageDraft::Current()->consoleTextTable;
    EXPECT_EQ(table.at("點一下"), "按A");
    EXPECT_EQ(table.at("a=>b"), "c");
    // This pair is in neither of the two files; it comes with the program.
    EXPECT_EQ(table.at("Touch here"), "Press <btn=0>");
    for (const char* absent : {"unpaired", "d", "e"}) EXPECT_FALSE(table.contains(absent)) << absent;
}

// A rule is a pattern and, after the last tab, its replacement; the column between them is
// ignored. The remark and the line without a tab are no rules, and the unclosed bracket is
// reported and skipped. Each match is replaced, so "3年12月" becomes "3y12y". A replacement is
// translated in turn: あい turns into 盾 and that into "Shield". The item names 剣 and 剣 +1 are found
// although they are no rows of text.txt.
TEST_F(LanguageTools, ForceTranslationReachesTheNamesOfTablesAndWhatItsRulesMatch) {
    sample.Source("Data/force_translation.txt", "// ^x\ty\nalone\n([0-9]+)[年月]\tunused\t$1y\n(\tbroken\n^あ.$\t盾");
    ExpectSwallowed("force_translation.txt");
    // The switch and the debug mode are set before Start, so that Init finds them.
    PlayerPrefs::SetString("DEVCMD_FORCE_TRANSLATION", "on");
    Config::DEBUG = true;
    Start();
    EXPECT_EQ(Language::LT("剣 +1"), "Sword +1");
    EXPECT_EQ(Language::LT("\b剣"), "Sword");
    EXPECT_EQ(Language::LT("3年12月"), "3y12y");
    EXPECT_EQ(Language::LT("あい"), "Shield");
    EXPECT_EQ(Language::LT("x alone"), "x alone");
}

TEST_F(LanguageTools, HindiIsPutIntoTheCodesAndTheOrderOfItsFont) {
    Start();
    ASSERT_TRUE(Load("@language,hi-IN"));
    // The code hi-IN leaves the text alone; only the pack with the code hi converts it.
    EXPECT_EQ(Language::UnicodeToChanakya("कि"), "कि");
    ASSERT_TRUE(Load("@language,hi"));
    // The short i is spoken after its letter but drawn before it, so its glyph 00E7 comes first,
    // in स्थि even before the whole cluster. The र of कर्म becomes a mark, 00FC, that moves behind
    // the म it sits on. Text without Hindi, a sign without its letter and a joining sign with
    // nothing to join come back unchanged.
    const std::pair<const char*, const char*> cases[] = {
        {"कि", "\u00E7\u00B7\u00A4"},
        {"कर्म", "\u00B7\u00A4\u00D7\u00FC"},
        {"धर्मों", "\u00CF\u00D7\u00F4\u011A"},
        {"क्या", "\u0136\u00D8\u00E6"},
        {"हिंदी", "\u00E7\u00E3\u00B4\u00CE\u00E8"},
        {"स्थि", "\u00E7\u0113\u00CD"},
        {"<co=ff0000>x 12", "<co=ff0000>x 12"},
        {"\u093F\u0915", "\u093F\u0915"},  // a sign without its letter
        {"\u0915\u094D", "\u0915\u094D"},
    };
    for (const auto& [text, glyphs] : cases) {
        // Asked twice, since a repeated call has to give the same glyphs.
        for (int again = 0; again < 2; again++) EXPECT_EQ(Language::UnicodeToChanakya(text), glyphs) << text;
    }
    const Font font;
    const float converted = font.GetTextStyle().Measure("\u00B7\u00A4\u00D7\u00FC").x;
    // Even with localizing off, both width methods must measure the converted glyphs, or text
    // would be laid out with other widths than it is drawn with.
    Font::PushLocalizeSetting(false);
    EXPECT_EQ(font.StringWidthF("कर्म"), converted);
    EXPECT_EQ(font.StringWidthF2("कर्म"), converted);
    EXPECT_EQ(Language::ExtractAlphabet("क 1!"), "1!");
    EXPECT_FALSE(Language::IsAlphabetInHindi("क म"));
}

}  // namespace
}  // namespace sorel

/*
 * Loads packs from bytes into the small sample game and checks what they do to its tables, drawn
 * texts, language code, folders and font scale. The fixture packs the sample and initialises
 * Language before a test starts, then Load swaps the current pack through SetLanguagePack, whose
 * result tells whether the pack was taken. The language is static state, so the cases of a loop
 * run on what the case before them left behind, and a new pack must replace all of it.
 */
#include <gtest/gtest.h>

#include <random>

#include "Swallowed.h"
#include "text/SampleLanguages.h"
#include "text/font/Font.h"

namespace sorel {
namespace {

// The backslash keeps the tab after it inside the text, so the last row has three segments: 2,
// Shield with its tab and exclamation mark, and Round.
constexpr const char* ITEMS = "0\tSword\tSharp\n1\tSword +1\tSharper\n2\tShield\\\t!\tRound";

// The player's own pack is loaded from its bytes.
bool Load(const std::string& pack) { return Language::SetLanguagePack("my pack", ToBytes(pack), false); }

class LanguagePack : public testing::Test {
protected:
    // The edition and the packed files come before Init, which starts from them.
    void SetUp() override {
        Config::LANGUAGE = Language::ENGLISH;
        sample.Pack();
        Language::Init();
    }
    const SampleLanguages sample;
};

TEST_F(LanguagePack, ChangesTheTablesOfTheGame) {
    ASSERT_EQ(SampleLanguages::ItemTable(), ITEMS);
    // Record 10 covers two segments, so a pack with one text for it leaves row 0 one segment
    // shorter. Record 12 stands at 1-2 and 2-2, so one line changes two rows. A raw tab becomes a
    // space, as it would split the row. In the formulas, MID(#1,1,-5) drops the last five
    // characters of "Épée d'or" and leaves "Épée", to which ' +1' is added; #13 copies that
    // result, and =#200 stays as written because there is no such record. Formulas that refer to
    // each other are dropped and the English stays.
    const struct {
        std::string what, pack, items;
    } cases[] = {
        {"both texts", "#10,Épée\n,Tranchant\n", "0\tÉpée\tTranchant\n1\tSword +1\tSharper\n2\tShield\\\t!\tRound"},
        {"one text for two", "#10,Épée\n", "0\tÉpée\n1\tSword +1\tSharper\n2\tShield\\\t!\tRound"},
        {"two places, commas, quotes", "\"#00012\",\"gros, \"\"rond\"\"\"\r\n",
         "0\tSword\tSharp\n1\tSword +1\tgros, \"rond\"\n2\tShield\\\t!\tgros, \"rond\""},
        {"an escaped tab", "#13,Bouclier\n", "0\tSword\tSharp\n1\tSword +1\tSharper\n2\tBouclier\tRound"},
        {"a tab in the pack", "#11,a\tb\n", "0\tSword\tSharp\n1\ta b\tSharper\n2\tShield\\\t!\tRound"},
        {"a place that is gone", "#14,x\n", ITEMS},
        {"an unknown record and other lines", "#100,x\n,y\nno comma\nother,key\n#x,z\n\n", ITEMS},
        {"formulas", "#1,Épée d'or\n#11,\" =MID(#1,1,-5)&' +1'\"\n#13,= #11\n#12,=#200\n",
         "0\tSword\tSharp\n1\tÉpée +1\t=#200\n2\tÉpée +1\t=#200"},
        {"formulas that wait for each other", "#11,=#13\n#13,=MID(#11,1)\n", ITEMS},
    };
    for (const auto& c : cases) {
        // Lines that match no record are skipped, and the pack still counts as loaded.
        EXPECT_TRUE(Load(c.pack)) << c.what;
        EXPECT_EQ(SampleLanguages::ItemTable(), c.items) << c.what;
    }
    // A name with a star picks a built-in language. The rows then come from the Japanese table,
    // without a trace of the last pack.
    EXPECT_TRUE(Language::SetLanguagePack("*Japanese", {}, false));
    EXPECT_EQ(SampleLanguages::ItemTable(), "0\t剣\t鋭い\n1\t剣 +1\tもっと鋭い\n2\t盾\t丸い");
}

TEST_F(LanguagePack, ChangesWhatIsDrawn) {
    // Record 0 is a row of text.txt and record 20 a text of the library's own table, yet LT finds
    // both.
    Load("#0,Une épée\n#20,Oui\n");
    EXPECT_EQ(Language::LT("剣をください"), "Une épée");
    EXPECT_EQ(Language::LT("はい"), "Oui");
    EXPECT_EQ(Language::LT("いいえ"), "No");  // what the pack lacks stays English
    EXPECT_EQ(Language::TranslateSoftLabel("売る"), "Sell");
    Language::SetLanguagePack("*Japanese", {}, false);
    EXPECT_EQ(Language::LT("剣をください"), "剣をください");
    EXPECT_EQ(Language::LT("はい"), "はい");
    Language::SetLanguagePack("*English", {}, false);
    EXPECT_EQ(Language::LT("剣をください"), "A sword, please");
    EXPECT_EQ(Language::LT("はい"), "Yes");
}

TEST_F(LanguagePack, ItsHeaderTellsCodeFoldersAndScale) {
    // The code's case is mended and the mark at its end cut off, and zh-SG also looks into the
    // folder of zh-CN. A scale of 90% turns short words off for zh-SG, 100 keeps them for fr, and
    // for th-TH the limit lies between 117 and 118.
    const struct {
        std::string pack, code;
        Array<std::string> folders;
        bool shortWords;
    } cases[] = {
        {"#1,x\n", "en-US", {"en-US", "en"}, true},
        {"@language,ZH-sg!\n@scale,90%\n", "zh-SG", {"zh-SG", "zh-CN", "zh"}, false},
        {"@language,\"fr\"\n@scale,100\n", "fr", {"fr"}, true},
        {"@language,th-TH\n@scale,117\n", "th-TH", {"th-TH", "th"}, false},
        {"@language,th-TH\n@scale,118\n", "th-TH", {"th-TH", "th"}, true},
    };
    for (const auto& c : cases) {
        EXPECT_TRUE(Load(c.pack));
        EXPECT_EQ(Language::GetLanguageCode(), c.code);
        EXPECT_EQ(Language::GetLanguagePackFolders(), c.folders);
        EXPECT_EQ(Language::IsShortWords(), c.shortWords) << c.pack;
    }
}

TEST_F(LanguagePack, AScaleThatCannotBeDrawnCountsAsNone) {
    // 1000 is still accepted; 1001, the largest int and a negative number fall back to 100.
    const std::pair<std::string, int> cases[] = {{"2147483647", 100}, {"1001%", 100}, {"1000", 1000}, {"-5", 100}};
    for (const auto& [asked, scale] : cases) {
        EXPECT_TRUE(Load("@scale," + asked + "\n"));
        EXPECT_EQ(Font::GetScale(), scale) << asked;
    }
}

// The pack names no scale, so one is worked out from its texts: record 2 is longer here than in
// English, and the letters shrink to fit.
TEST_F(LanguagePack, LongTextsMakeItsLettersSmaller) {
    const std::string pack = "#2,Il était une fois un forgeron qui vivait sur une toute petite île.\n";
    ASSERT_TRUE(Load(pack));
    const int scale = Font::GetScale();
    EXPECT_GT(scale, 75);
    EXPECT_LT(scale, 96);
    // A scale of 40 comes in between to show that the result depends on the pack and not on the
    // scale before it.
    ASSERT_TRUE(Load("@scale,40\n"));
    ASSERT_TRUE(Load(pack));
    EXPECT_EQ(Font::GetScale(), scale);  // whatever was chosen before
}

TEST_F(LanguagePack, ABrokenOneChangesNothing) {
    ExpectSwallowed("SetLanguagePack");
    ASSERT_TRUE(Load("@language,fr-FR\n#0,Une épée\n#10,Épée\n,Tranchant\n"));
    const std::string items = SampleLanguages::ItemTable();
    // The first pack has a good header and a good record before the bad number 512, so it would
    // show if a pack were applied line by line. In the second, MID starts at 5 in a text of two
    // letters.
    for (const char* broken : {"@language,de-DE\n#0,Ein Schwert\n#512,x\n", "#10,=MID(#1,5)\n#1,ab\n",
                               "#10,=MID(#1,x)\n", "#10,=MID(#1)\n", "<html>\n<p>Please sign in, or else\n"}) {
        EXPECT_FALSE(Load(broken)) << broken;
        EXPECT_EQ(Language::GetLanguageCode(), "fr-FR");
        EXPECT_EQ(Language::GetLanguagePackFolders(), (Array<std::string>{"fr-FR", "fr"}));
        EXPECT_EQ(Language::LT("剣をください"), "Une épée");
        EXPECT_EQ(SampleLanguages::ItemTable(), items);
    }
    // A refused pack leaves a built-in language in place just as it leaves a loaded one.
    Language::SetLanguagePack("*Japanese", {}, false);
    EXPECT_FALSE(Load("#512,x\n"));
    EXPECT_TRUE(Language::Japanese());
}

// Builds 500 packs of 40 random pieces each and ignores whether they load, since only a crash or
// an escaping exception fails here. The fixed seed makes a failure repeatable. The table is read
// after each pack because the texts are put into it only then.
TEST_F(LanguagePack, NoPackEndsTheProgram) {
    const std::string pieces[] = {"#10", "#11", "#12",    "#1", ",",     ",",  "=",    "=", "MID(",
                                  ")",   "&'",  "'",      "\"", "\n",    "\n", "-",    "1", "3",
                                  "@",   "po",  "<po=c>", "\t", "</po>", "剣", "\xFF", "\\"};
    std::mt19937 random(1);
    for (int i = 0; i < 500; i++) {
        std::string pack = "#11,=MID(#10,1)MID(#10,1)\n#10,ab\n";
        for (int j = 0; j < 40; j++) pack += pieces[random() % std::size(pieces)];
        Language::SetLanguagePack("x.csv", ToBytes(pack), false);
        SampleLanguages::ItemTable();
    }
}

}  // namespace
}  // namespace sorel

/*
 * Checks which language the game starts in, given the device's locale, the player's stored choice
 * and the packs that are installed. Languages writes the packs and their settings, SetLocale plays
 * the device, and Language::Init makes the choice, so the first two have to come before it.
 * Restart clears the static fields and initialises again, so whatever is still known afterwards
 * was read back from storage.
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "Swallowed.h"
#include "storage/PlayerPrefs.h"
#include "text/SampleLanguages.h"

namespace sorel {
namespace {

// The two files of one language are named together, the main one first and its companion after the
// comma.
constexpr const char* CHINA = "zh-cn.csv,zh-cn(cpy).csv";

// Both zh-cn files have record 0 and the main one wins; record 1 stands in the companion alone.
// The main file's odd capitals, quotes and spaces must not keep it from being recognised. The
// settings switch German off, so de.csv is installed but not offered. Pack comes last, after all
// sources are written.
struct Languages : SampleLanguages {
    Languages() {
        Source("Data/language.dat/zh-cn(cpy).csv", "@title,简体\n@language,zh-CN\n#0,剑\n#1,盾牌\n");
        Source("Data/language.dat/zh-cn.csv", "\"@Title\",x\n@language,\" zh-CN \"\n#0,请给我一把剑\n");
        Source("Data/language.dat/zh-tw.csv", "@title,繁體\n@language,zh-TW\n#0,請給我一把劍\n");
        Source("Data/language.dat/fr.csv", "@title,Français\n@language,fr-FR\n#0,Une épée\n");
        Source("Data/language.dat/de.csv", "@title,Deutsch\n@language,de\n#0,Ein Schwert\n");
        Source("Data/language.dat/other/fr_fr.csv", "@title,Français 2\n@language,fr-CA\n");
        Source("Data/language.dat/config.inf", "[language settings]\ncode=!de\n");
        Pack();
    }
};

// LC_ALL outranks the other locale variables. It stays set for the whole process, so a test here
// sets its own before Init.
void SetLocale(const std::string& locale) { setenv("LC_ALL", (locale + ".UTF-8").c_str(), 1); }

void Restart() {
    Language::InitStaticFields();
    Language::Init();
}

struct Match {
    std::string locale, file, text;
};
// GoogleTest calls this to show a parameter, which would otherwise appear as raw bytes.
void PrintTo(const Match& match, std::ostream* stream) { *stream << match.locale; }

class LanguageMatch : public testing::TestWithParam<Match> {};

TEST_P(LanguageMatch, ChoosesByTheDevicesLocale) {
    const Languages languages;
    SetLocale(GetParam().locale);
    Language::Init();
    EXPECT_EQ(Language::GetLanguagePackFile(), GetParam().file);
    EXPECT_EQ(Language::LT("剣をください"), GetParam().text);
}

// A region without a pack of its own takes a related one: zh_SG gets zh-CN and zh_MO gets zh-TW.
// For fr_CA the choice is fr.csv, although a pack in the folder other names that very code.
INSTANTIATE_TEST_SUITE_P(Locales, LanguageMatch,
                         testing::Values(Match{"zh_SG", CHINA, "请给我一把剑"},
                                         Match{"zh_MO", "zh-tw.csv", "請給我一把劍"},
                                         Match{"fr_CA", "fr.csv", "Une épée"},
                                         Match{"ja_JP", "*Japanese", "剣をください"},
                                         Match{"de_DE", "*English", "A sword, please"},  // switched off in the settings
                                         Match{"sv_SE", "*English", "A sword, please"}),
                         [](const auto& info) { return info.param.locale; });

TEST(LanguageStart, ThePlayersChoiceStays) {
    const Languages languages;
    SetLocale("zh_SG");
    Language::Init();
    EXPECT_EQ(Language::LT("盾"), "盾牌");  // from the companion
    for (const char* file : {"*English", "fr.csv", "*Japanese"}) {
        // The last argument stores the choice, so it outlives the restart.
        ASSERT_TRUE(Language::SetLanguagePack(file, {}, true));
        Restart();
        EXPECT_EQ(Language::GetLanguagePackFile(), file);
    }
    // Without storing, the pack lasts until the restart, which brings back the choice stored last,
    // *Japanese from the loop.
    ASSERT_TRUE(Language::SetLanguagePack("fr.csv", {}, false));
    Restart();
    EXPECT_EQ(Language::GetLanguagePackFile(), "*Japanese");

    // A stored choice holds for the locale it was made under. With another locale on record it is
    // dropped, and zh_SG decides again.
    PlayerPrefs::SetString("_language_pack_locale", "ja-JP");  // the device spoke another language then
    Restart();
    EXPECT_EQ(Language::GetLanguagePackFile(), CHINA);
}

TEST(LanguageStart, ThePlayersOwnPackIsKept) {
    ExpectSwallowed("record 512");
    const Languages languages;
    SetLocale("en_US");
    Language::Init();
    ASSERT_TRUE(Language::SetLanguagePack("http://packs.example/sv", ToBytes("@language,sv\n#0,Ett svärd\n"), true));
    // The second pack fails on its record number, so neither its bytes nor its location may
    // replace what the first one stored.
    EXPECT_FALSE(Language::SetLanguagePack("http://packs.example/no", ToBytes("#512,x\n"), true));
    Restart();
    EXPECT_EQ(Language::LT("剣をください"), "Ett svärd");
    EXPECT_EQ(Language::GetCustomLanguagePackLocation(), "http://packs.example/sv");
}

TEST(LanguageStart, APackThatIsGoneLeavesTheBuiltInLanguage) {
    ExpectSwallowed("fr.csv isn't installed");
    Languages languages;
    SetLocale("fr_FR");
    Language::Init();
    ASSERT_TRUE(Language::SetLanguagePack("fr.csv", {}, true));
    // The file is deleted and the archive packed again, so the stored choice points to nothing at
    // the next start.
    std::filesystem::remove(languages.sources / "Data/language.dat/fr.csv");
    languages.Pack();
    Restart();
    EXPECT_EQ(Language::GetLanguageCode(), "en-US");
    EXPECT_EQ(Language::LT("剣をください"), "A sword, please");
}

TEST(LanguageStart, TheListHasWhatCanBeChosen) {
    const Languages languages;
    SetLocale("ja_JP");
    Language::Init();
    std::string list;
    // Built-in languages lead the list. German is missing because it is switched off, and the
    // Chinese packs appear under other titles than their files give.
    for (const Language::PackEntry& entry : Language::GetSystemLanguagePackFiles()) list += entry.title + " ";
    EXPECT_EQ(list, "日本語 English Français 中文(简体) 中文(繁體) ");
    EXPECT_TRUE(Language::IsLanguageSwitch());

    // Only the number of the version is kept, and the mark after the code is cut off. The scale
    // stays empty because its line comes after the first record, where the header has ended.
    const Language::LanguagePackInfo info =
        Language::GetLanguagePackInfo(ToBytes(" \"@Title\" , \"Português\" \n@version,ver 2.10 beta\n@language,pt-BR!\n"
                                              "#1,x\n@scale,90\n"));
    EXPECT_EQ(info.Title, "Português");
    EXPECT_EQ(info.Version, "2.10");
    EXPECT_EQ(info.Code, "pt-BR");
    EXPECT_EQ(info.Scale, "");
}

}  // namespace
}  // namespace sorel

// The language files that come with the game.
#include <gtest/gtest.h>

#include <algorithm>

#include "base/util/StringUtil.h"
#include "codec/Encrypter.h"
#include "host/Settings.h"
#include "storage/AssetReader.h"
#include "text/ChinesePack.h"
#include "text/SampleLanguages.h"
#include "text/language/BuiltInTexts.h"
#include "text/language/FrameworkTexts.h"
#include "text/language/LangPackTemplate.h"

namespace sorel {
namespace {

using varnu::util::LangPackTemplate;

// Works on the game's real files instead of a sandbox, so a failure here may come from the data as
// well as from the code.
class ShippedLanguages : public testing::Test {
protected:
    // The record key is set before a test reads its first file. English is the edition, so texts
    // that a pack lacks show up in English.
    void SetUp() override {
        varnu::util::Encrypter::SetEncryptionKey(host::Settings::GetKey("record-key"));
        AssetReader::SetSecurity({}, true);
        Config::LANGUAGE = Language::ENGLISH;
        Config::PRINT = false;
    }
};

// Counts the rows of both built-in tables with this Japanese text. Line breaks are turned into
// marks first, because the templates write them as <br>.
int CountRows(const std::string& japanese) {
    int count = 0;
    for (const auto& table : {varnu::util::BUILTIN_TRANSLATE_TABLE, varnu::util::BUILTIN_SOFTLABEL_TABLE}) {
        count += static_cast<int>(std::count_if(table.begin(), table.end(), [&](const auto& row) {
            return varnu::util::WithMarkedBreaks(row[0]) == japanese;
        }));
    }
    return count;
}

// Both templates must share their numbers, as packs refer to texts by number alone. Texts of the
// library have no table file, so they are checked by count: a record needs as many places as there
// are rows with its Japanese text. Other records are compared with the segments they point to.
TEST_F(ShippedLanguages, TheTemplatesNameTheTextsWhereTheyStand) {
    const JarInflater tables(Storage::Read(Storage::MEDIA_RESOURCE, false, "xls.dat").value());
    const LangPackTemplate english = LangPackTemplate::Load("en"), japanese = LangPackTemplate::Load("ja");
    std::map<std::string, Array<std::string>> files;
    for (const auto& [number, record] : english.Records) {
        ASSERT_TRUE(japanese.Records.contains(number)) << number;
        if (record->File == "lib.language") {
            const std::string& source = japanese.Records.at(number)->From.front();
            EXPECT_EQ(CountRows(source), static_cast<int>(record->Positions.size())) << source;
            continue;
        }
        Array<std::string>& lines = files[record->File];
        // An empty array means that the table hasn't been read yet; it is split once and kept for
        // later records.
        if (lines.Length() == 0)
            lines = StringUtil::Split(ToText(tables.GetData(record->File + ".txt").value()), "\n", false, false, false);
        for (const auto& [line, segment] : record->Positions) {
            const Array<std::string> segments = StringUtil::Split(lines[line], "\t", false, false, false);
            // Further texts of a record stand in the segments after the first: a record at segment
            // 1 with two texts is compared with segments 1 and 2.
            for (size_t i = 0; i < record->From.size(); i++) {
                EXPECT_EQ(segments[segment + static_cast<int>(i)], record->From[i]) << number;
            }
        }
    }
}

TEST_F(ShippedLanguages, EveryPackLoads) {
    Language::Init();
    // Without a lower limit, an empty list would let the loop below pass without checking
    // anything.
    ASSERT_GE(Language::GetSystemLanguagePackFiles().size(), 2u);
    for (const Language::PackEntry& entry : Language::GetSystemLanguagePackFiles()) {
        EXPECT_TRUE(Language::SetLanguagePack(entry.file, {}, false)) << entry.file;
        EXPECT_EQ(Language::GetLanguageCode(), entry.code);
    }
}

// MakeChinesePack takes its numbers from the Japanese template, so this fails if a number no
// longer leads to its text. The pack goes in as bytes and must reach a table, the texts in the
// code and the soft labels.
TEST_F(ShippedLanguages, APackMadeFromTheTemplateReachesTablesCodeAndFramework) {
    Language::Init();
    ASSERT_TRUE(Language::SetLanguagePack("zh-cn.csv", MakeChinesePack(), false));
    const JarInflater tables(Storage::Read(Storage::MEDIA_RESOURCE, false, "xls.dat").value());
    const Array<std::string> islands = StringUtil::Split(ToText(tables.GetData("islands.txt").value()), "\n");
    EXPECT_TRUE(islands[1].starts_with("1\t蛤蜊岛\t1\t0\t")) << islands[1];
    // The pack has no text for this row, so its English name stays.
    EXPECT_TRUE(islands[4].starts_with("4\tThe Odd Sock\t")) << islands[4];
    EXPECT_EQ(Language::TranslateText("冒険スタート"), "出发冒险");
    EXPECT_EQ(Language::TranslateText("エラーが発生しました<br>リトライしますか？"), "发生了错误<br>要重试吗？");
    EXPECT_EQ(Language::TranslateSoftLabel("戻る"), "返回");
}

}  // namespace
}  // namespace sorel

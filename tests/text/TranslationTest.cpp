/*
 * Covers how a text is looked up and replaced: framework and game tables, placeholders and tags,
 * wording for a controller, language codes, names with numbers and the cache of answers. The
 * lookups go through static methods of Language, whose answers depend on Config::LANGUAGE and on
 * installed tables and drafts, so what a test sets has to be in place before it asks.
 */
#include <gtest/gtest.h>

#include <regex>

#include "app/TestApplication.h"
#include "base/runtime/Config.h"
#include "host/input/HostKey.h"
#include "host/input/Input.h"
#include "text/language/BuiltInTexts.h"
#include "text/language/Language.h"
#include "text/language/LanguageDraft.h"
#include "text/language/NameElement.h"
#include "text/language/TranslateCache.h"

namespace sorel {
namespace {

using varnu::util::LanguageDraft;
using varnu::util::TranslateCache;

void Speak(int language) { Config::LANGUAGE = language; }

TEST(Translation, EnglishFromTheFrameworksOwnTable) {
    Speak(Language::ENGLISH);
    const struct {
        // args is one string split at tabs: "3\t45" puts 3 into <0> and 45 into <1>. An empty
        // string leaves the placeholders standing, while the empty first field of "\t45" replaces
        // <0> by nothing, hence the two spaces. A placeholder inside an argument is filled as
        // well, so "<1>\tKen" ends as Ken.
        std::string text, args, translated;
    } cases[] = {
        {"<0>さん", "Ken", "Ken"},
        {"ﾌﾟﾚｲ <0>時間<1>分", "3\t45", "Play time: 3 hr 45 min"},
        {"ﾌﾟﾚｲ <0>時間<1>分", "", "Play time: <0> hr <1> min"},
        {"ﾌﾟﾚｲ <0>時間<1>分", "\t45", "Play time:  hr 45 min"},
        {"<0>さん\nを削除しますか?", "<1>\tKen", "Delete<br>Ken?"},
        {"『<0>』を撤去", "施設の一覧", "Remove \"Facility List\""},  // arguments are translated too
        {"<co=0070FF><0>さん</co><br>を承認しました。", "Ken", "<co=0070FF>Ken</co><br>added."},
        {"<co=0,112,255><0>さん</co><br>を承認しました。", "Ken", "<co=0070FF>Ken</co><br>added."},
        {"はい</co></si>", "", "Yes</co></si>"},
        {"<po=c>はい", "", "<po=c>Yes"},
        {"はい\tいいえ", "", "Yes\tNo"},
        {"ﾒﾆｭｰ", "", "Menu"},
        {"円", "", "¥"},
        {"設定します", "", ""},
        {"電源キーを押さないでください。", "", ""},
        {"\bはい", "", "はい"},
        {"C:\\こんにちは", "", "C:¥こんにちは"},
    };
    // Decimal colors come back as hex (112 is 70), a leading \b is dropped and keeps the rest
    // untranslated, a backslash becomes ¥, and an empty translation hides the text instead of
    // falling back to the Japanese.
    for (const auto& c : cases) EXPECT_EQ(Language::LT(c.text, c.args), c.translated);
    EXPECT_EQ(Language::TranslateText("はい\tいいえ"), "はい\tいいえ");
    EXPECT_EQ(Language::LT("<0>年", 7), "Year 7");

    // Switching translation off silences the tables, but the backslash is still replaced.
    Language::SetTranslateEnable(false);
    EXPECT_EQ(Language::LT("はい\\"), "はい¥");
    EXPECT_EQ(Language::TranslateSoftLabel("戻る"), "戻る");
}

TEST(Translation, JapaneseStaysButForTheGamesOwnTable) {
    Speak(Language::JAPANESE);
    EXPECT_EQ(Language::LT("<0>さん", "健"), "健さん");
    EXPECT_EQ(Language::TranslateSoftLabel("戻る"), "戻る");
    Language::SetTextTable({{"はい", "ええ"}});
    EXPECT_EQ(Language::LT("はい"), "ええ");
}

TEST(Translation, TheGamesTableAnswersInEverySpelling) {
    Speak(Language::ENGLISH);
    // The first of two rows with the same key wins, and a row with a single cell leaves its text
    // as it is. ff3838 and 255,56,56 find the same row, because 56 is 38 in hex; the answer loses
    // its leading <po=c> and gains the missing </co>.
    Language::SetTextTable({{"はい", "Sure"},
                            {"はい", "Never"},
                            {"<co=FF3838>危険", "<po=c><co=FF3838>Danger"},
                            {"１～２", "1 to 2"},
                            {"二行\nの文字", "Two\nlines"},
                            {"no translation"}});
    Language::SetSoftLabelTable({{"戻る", "Return"}});
    const std::pair<std::string, std::string> cases[] = {
        {"はい", "Sure"},
        {"<co=ff3838>危険", "<co=FF3838>Danger</co>"},
        {"<co=255,56,56>危険</co>", "<co=FF3838>Danger</co>"},
        {"１〜２", "1 to 2"},
        {"二行\nの文字", "Two\nlines"},
        {"戻る", "Return"},
        {"no translation", "no translation"},
    };
    for (const auto& [text, translated] : cases) EXPECT_EQ(Language::LT(text), translated);
    Language::ClearTextTable();
    EXPECT_EQ(Language::LT("はい"), "Yes");
}

TEST(Translation, ACodeTellsLanguageAndStyle) {
    Speak(Language::ENGLISH);
    using Languages = Language::Languages;
    // The flags vary on their own: Korean has calendar and spaces without the layout, Arabic
    // spaces and layout without the calendar. A bare zh means Traditional Chinese, an empty code
    // English, and an unlisted language gives Other with the flags of English.
    const struct {
        std::string code;
        Languages language;
        bool calendar, spaces, layout;
    } cases[] = {
        {"ja-JP", Languages::Japanese, true, false, true},
        {"zh-cn", Languages::Chinese, true, false, true},
        {"zh", Languages::TraditionalChinese, true, false, true},
        {"ko", Languages::Korean, true, true, false},
        {"pt-BR", Languages::Portuguese, false, true, false},
        {"ar", Languages::Arabic, false, true, true},
        {"", Languages::English, false, true, false},
        {"sv", Languages::Other, false, true, false},
    };
    for (const auto& c : cases) {
        LanguageDraft draft;
        draft->code = c.code;
        draft.Install();
        EXPECT_EQ(Language::GetLanguage(), c.language) << c.code;
        EXPECT_EQ(Language::IsJapaneseStyleCalendar(), c.calendar) << c.code;
        EXPECT_EQ(Language::IsWakachiStyle(), c.spaces) << c.code;
        EXPECT_EQ(Language::IsJapaneseStyleTextLayout(), c.layout) << c.code;
    }
}

TEST(Translation, NoDraftIsSeenBeforeItIsInstalled) {
    Speak(Language::ENGLISH);
    {
        LanguageDraft draft;
        // Set while the draft is open, this table is gone when the draft ends without Install, so
        // the framework's Yes answers again below.
        Language::SetTextTable({{"はい", "Sure"}});
        EXPECT_EQ(Language::LT("はい"), "Sure");
    }
    EXPECT_EQ(Language::LT("はい"), "Yes");
}

TEST(Translation, AControllerHasAWordingOfItsOwn) {
    TestApplication app([&] { app.forms.Push(MakeRef<TraceForm>("a")); });
    app.Start();
    LanguageDraft draft;
    draft->consoleTextTable =
        MakeRef<varnu::util::TextTable>(varnu::util::TextTable{{"ここをタッチ", "Aを押す"}, {"一<br>二", "三"}});
    draft.Install();
    EXPECT_EQ(Language::LT("ここをタッチ"), "ここをタッチ");
    // The console table stays silent until a controller is used; the three frames give the
    // application time to take the key in.
    host::Input::GetInstance().KeyDown(host::HostKey::PAD_BUTTON_0);
    app.Run(3);
    EXPECT_EQ(Language::LT("ここをタッチ"), "Aを押す");
    // A line feed matches the <br> of the key, and the tags around the text don't hinder the
    // match. Half a key finds nothing.
    EXPECT_EQ(Language::TranslateConsoleText("<po=c>一\n二</po>"), "<po=c>三");
    EXPECT_EQ(Language::TranslateConsoleText("一"), std::nullopt);
}

TEST(Translation, ANameIsSplitFromItsNumber) {
    // Just a number at the end is cut off, along with its plus sign but not the space before it. A
    // Roman numeral counts as a number, and ToString has to give back the whole name.
    const std::pair<std::string, std::string> cases[] = {{"剣 +12", "剣 "}, {"剣Ⅳ", "剣"}, {"120", ""}, {"3級", "3級"}};
    for (const auto& [name, text] : cases) {
        const varnu::util::NameElement element("id", name);
        EXPECT_EQ(element.Text, text);
        EXPECT_EQ(element.ToString(), name);
    }
}

TEST(Translation, WhatNobodyAsksForIsForgotten) {
    TranslateCache cache;
    const TranslateCache::Key used{InputDevices::Touch, false, "a", ""};
    const TranslateCache::Key unused{InputDevices::Touch, false, "a", "b"};
    cache.Set(used, "A", 100);
    cache.Set(unused, "AB", 100);
    EXPECT_FALSE(cache.Get({InputDevices::Joystick, false, "a", ""}, 100));
    // Both entries were set at 100. They may live to an age of 19 and go at 20, but the Get at 119
    // renews the used one, so 120 takes only the other.
    cache.RemoveExpired(119);
    EXPECT_EQ(*cache.Get(used, 119), "A");
    cache.RemoveExpired(120);
    EXPECT_TRUE(cache.Get(used, 120));
    EXPECT_FALSE(cache.Get(unused, 120));
}

// What a translator easily loses.
TEST(Translation, EnglishKeepsThePlaceholders) {
    static const std::regex placeholder("<[0-9]>");
    // A set ignores order and repetition, so a translation may move a placeholder but not lose or
    // invent one.
    const auto find = [](const std::string& text) {
        return std::set<std::string>(std::sregex_token_iterator(text.begin(), text.end(), placeholder), {});
    };
    for (const auto& [japanese, english] : varnu::util::BUILTIN_TRANSLATE_TABLE) {
        EXPECT_EQ(find(japanese), find(english)) << english;
    }
}

}  // namespace
}  // namespace sorel

/*
 * Parses language settings from text and checks which priority and flags come out for a language
 * code. The local Load turns the configuration on and feeds it the text, after which a test either
 * looks up codes through GetLanguageSettings or expects the parser to throw. Defaults depend on
 * the global Config::LANGUAGE, so the tests that look up codes set it first.
 */
#include <gtest/gtest.h>

#include "base/runtime/Config.h"
#include "storage/Sandbox.h"
#include "text/language/LanguageConfig.h"

namespace sorel {
namespace {

LanguageConfig Load(const std::string& text) {
    LanguageConfig config;
    config.enable_ = true;
    config.Load(ToBytes(text));
    return config;
}

// The entries de and zh both ask for priority 5 and get 502 and 501, so the earlier one wins a
// tie. Repeated flag lines add up: zh has disable, then switch, and ends with 5.
TEST(LanguageConfig, TheFirstLanguageOfTheFileIsTheBest) {
    Config::LANGUAGE = -1;
    const LanguageConfig config = Load(
        "; remark\r\n\n[ Config ]\nversion = 3\n"
        "[global settings:ja]\nnonsense\n"
        "[language settings:mu]\ncode = !FR\n"
        "code=de\npriority=5\nflag = Switch | create\n"
        "code=zh\npriority=5\nunknown=1\nflag=disable\nflag=switch\n"
        "[language settings]\nnonsense\n");
    EXPECT_EQ(config.version_, 3);
    // Lookup ignores case and outer spaces and falls back from region to language, so " ZH-hk "
    // finds zh. The code sv isn't in the file and gets the defaults.
    const struct {
        std::string code;
        int priority, flag;
    } cases[] = {
        {"fr", 2, LanguageConfig::Disable},
        {"de-DE", 502, 3},
        {" ZH-hk ", 501, 5},
        {"sv", 0, 3},
    };
    for (const auto& c : cases) {
        const LanguageConfig::Settings settings = config.GetLanguageSettings(c.code);
        EXPECT_EQ(settings.priority_, c.priority) << c.code;
        EXPECT_EQ(settings.flag_, c.flag) << c.code;
    }
}

TEST(LanguageConfig, AMistakeIsNamedByItsLine) {
    for (const char* line : {"flag=switch|\tfoo", "priority=x", "no value"}) {
        try {
            Load(std::string("[language settings]\n\ncode=fr\n") + line + "\n");
            ADD_FAILURE() << line;
        } catch (const FormatException& e) {
            // A tab is shown as a space in the message.
            const std::string shown = std::string(line) == "flag=switch|\tfoo" ? "flag=switch| foo" : line;
            EXPECT_EQ(e.Message(), "Failed to load language setting.\r\n3:" + shown);
        }
    }
    // A priority before the first code belongs to no language, so it is an error as well.
    EXPECT_THROW(Load("[language settings]\npriority=1\n"), FormatException);
}

// Nothing is loaded here, so the result rests on enable_ and the edition alone. With packs, ja-JP
// gets 200 in edition 0, while in edition 1 en-US gets 200 and ja-JP 100.
TEST(LanguageConfig, DefaultsFollowTheEdition) {
    constexpr int DISABLE = LanguageConfig::Disable;
    const struct {
        int edition;
        bool hasPacks;
        std::string code;
        int priority, flag;
    } cases[] = {
        {0, true, "ja-JP", 200, 0}, {0, true, "en-US", 0, DISABLE},  {0, false, "ja-JP", 0, 0},
        {1, true, "en-US", 200, 3}, {1, true, "ja-JP", 100, 3},      {1, true, "fr", 0, 3},
        {1, false, "en-US", 0, 0},  {1, false, "ja-JP", 0, DISABLE}, {5, true, "en-US", 0, 0},
    };
    for (const auto& c : cases) {
        Config::LANGUAGE = c.edition;
        LanguageConfig config;
        config.enable_ = c.hasPacks;
        const LanguageConfig::Settings settings = config.GetLanguageSettings(c.code);
        EXPECT_EQ(settings.priority_, c.priority) << c.edition << c.code;
        EXPECT_EQ(settings.flag_, c.flag) << c.edition << c.code;
    }
}

}  // namespace
}  // namespace sorel

// The way of a language pack to its translator and back.
#include <gtest/gtest.h>

#include "DeviceDialogs.h"
#include "ProgramStart.h"
#include "app/form/AppEvent.h"
#include "base/runtime/Config.h"
#include "base/util/StringUtil.h"
#include "game/RealTime.h"
#include "game/online/LanguageForm.h"
#include "game/online/LanguageTitle.h"
#include "game/online/ServedGame.h"
#include "game/screens/shell/FormManager.h"
#include "game/subscreens/SubForm.h"
#include "host/dialogs/TextEntry.h"
#include "host/java/JavaList.h"
#include "host/java/JavaTable.h"
#include "online/client/VarnuBase.h"
#include "server/scripts/LanguagePacks.h"

namespace sorel::game {
namespace {

using server::LanguagePacks;
using server::TestServer;

// The device's own language panel, which alone offers templates. Without an answer it is cancelled.
struct DevicePanel {
    DevicePanel() {
        Config::FORM_LANGUAGESELECT = false;
        // The call's arguments become one line of text. "English,日本語 0 - 2" means two titles,
        // index 0, no location (the dash) and mode 2.
        host::JavaTable::Set("varnu.android.plugin.Utility#startLanguagePanel", [this](const host::JavaArguments& a) {
            shown = fmt::format("{} {} {} {}", fmt::join(a[0].As<Array<std::string>>(), ","), a[1].As<int>(),
                                a[2].As<std::optional<std::string>>().value_or("-"), a[3].As<int>());
            return host::JavaValue();
        });
        host::JavaTable::Set("varnu.android.plugin.Utility#getLanguagePanelResult", [this](const host::JavaArguments&) {
            // The exchange hands an answer out once and leaves an empty list behind, so a later
            // question without a new Answer reads as a cancel.
            return host::JavaValue(host::WriteJavaList(std::exchange(answer, {})));
        });
    }
    ~DevicePanel() { Config::FORM_LANGUAGESELECT = true; }
    void Answer(RunningGame& game, int code, const std::string& argument) {
        // The answer is laid down before the tap, because the panel may be asked for its result
        // during the steps that the tap makes.
        answer = {std::to_string(code), argument};
        TapLanguageButton(game);
    }

    std::string shown;  // titles, index, location and mode
    std::vector<std::optional<std::string>> answer;
};

// By the last row of the game's own list. Without an address the player leaves the entry.
void AddLanguage(RunningGame& game, const std::optional<std::string>& address) {
    // The list may still be open from an earlier attempt, and then the title's button can't be
    // reached.
    if (game.Top()->GetId() != FormBase::FORMID_LANGUAGESELECT) TapLanguageButton(game);
    // Set ahead of the Select below, which opens the entry that takes this answer.
    host::TextEntry::Answer(address);
    // From the first row a single Up wraps round to the last one.
    game.Press(Keys::Up);
    game.SavePicture("language-add");
    game.Press(Keys::Select);
    game.Step(2);
}

// Swaps whole quoted fields only: "Back" becomes "Retour", while a longer field that merely
// contains the word Back stays as it is. The pack therefore has to put its fields in quotes.
std::string French(std::string pack) {
    for (const auto& [from, to] : {std::pair("English", "Français"), {"en-US", "fr-FR"}, {"Back", "Retour"}}) {
        pack = StringUtil::Replace(pack, fmt::format("\"{}\"", from), fmt::format("\"{}\"", to));
    }
    return pack;
}

struct Browser : FormBase {
    Browser() : FormBase(FORMID_DEBUG) {}
    bool ProcessEvent(const AppEvent& event) override {
        // A later event overwrites the address, so page holds the latest one and stays empty until
        // the first arrives.
        if (event.Type == AppEventType::Browser) page = event.Args.at(0);
        return false;
    }
    std::string page;
};

TEST(LanguagePacksOnline, ATemplateGoesUpAndComesBackAsThePlayersOwnPack) {
    RunOneStart([] {
        TestServer server;
        ServedGame game(server);
        const auto browser = MakeRef<Browser>();
        // The title has to remain the top form here, since WaitForTitleMenu waits until it is.
        FormManager::GetInstance().Push(game.State().frmTitle_, browser, true);
        {
            // The panel lives in a block of its own. Its end switches the game's own list back on,
            // which AddLanguage needs further down.
            DevicePanel panel;
            // The second round asks for the same template when the server already has it.
            for (int again = 0; again < 2; again++) {
                panel.Answer(game, LanguageForm::ANSWER_CREATE, "en");
                WaitForTitleMenu(game);
            }
            EXPECT_EQ(panel.shown, "English,日本語 0 - 2");
        }
        EXPECT_EQ(browser->page, server.Url("/com/cgi/langpack.php?file=Sorel.csv"));
        std::string modes;
        for (const server::Request& request : server.Requests("langpack.php"))
            modes += request["mode"] + request["ver"];
        // Mode and version of each request in a row: the first round checks and then uploads, the
        // second checks, finds the template and sends nothing more.
        EXPECT_EQ(modes, "check237set237check237");

        auto& files = server.State<LanguagePacks>().files;
        // Plays the translator: the uploaded template goes back to the server as a new file, with
        // three of its fields in French.
        files["fr.csv"] = {French(files.at("Sorel.csv").text)};
        game.OnWorker([] { EXPECT_EQ(VarnuBase::ConnectLangPackLib("en-US", "fr-FR").Length(), 1); });
        // This address has a host and a path but no scheme, as a player might type it. The other
        // tests give a full one.
        AddLanguage(game, server.Host() + "/packs/fr.csv");
        game.StepUntil([&] { return Language::GetLanguageCode() == "fr-FR"; });
        game.StepToTitle();
        TapLanguageButton(game);
        game.SavePicture("language-added");
    });
    // This start has no server, so the pack has to come from what the first start stored.
    RunOneStart([] {
        RunningGame game(PlayedIsland{});
        game.StepIsland(5);
        EXPECT_EQ(Language::TranslateSoftLabel("戻る"), "Retour");
    });
}

TEST(LanguagePacksOnline, AFailedDownloadComesBackToTheListUnderItsError) {
    TestServer server;
    ServedGame game(server);
    // One address names a file that the server doesn't have, the other uses a scheme that is no
    // web address. Both must end in the same way.
    for (const std::string& url : {server.Url("/none.csv"), std::string("file:///etc/passwd")}) {
        AddLanguage(game, url);
        game.StepUntil([&] { return game.TopScreen() != nullptr; });
        game.Step(10);
        game.SavePicture("language-download-failed");
        // Closes the error, under which the list is still waiting.
        game.Press(Keys::Select);
        game.Step(3);
        // Opens the entry once more and leaves it, just to see which text it begins with.
        AddLanguage(game, std::nullopt);
        EXPECT_EQ(host::TextEntry::Text(), url) << "to be mended";
        // A failed download must not be remembered as the pack in use.
        EXPECT_FALSE(Language::GetCustomLanguagePackLocation());
        game.Press(Keys::Soft2);
    }
    WaitForTitleMenu(game);
}

// The template is made on the request's worker, from the tables that the frames translate with.
TEST(LanguagePackThreads, UploadAndDownloadRunBesideTheFrames) {
    playInRealTime = true;
    TestServer server;
    ServedGame game(server);
    const auto browser = MakeRef<Browser>();
    FormManager::GetInstance().Push(game.State().frmTitle_, browser, true);
    {
        DevicePanel panel;
        panel.Answer(game, LanguageForm::ANSWER_CREATE, "en");
        // The page opens at the end of the upload. Going on earlier could find no Sorel.csv yet,
        // and files.at throws for a missing name.
        game.StepUntil([&] { return !browser->page.empty(); });
    }

    auto& files = server.State<LanguagePacks>().files;
    files["fr.csv"] = {French(files.at("Sorel.csv").text)};
    AddLanguage(game, server.Url("/packs/fr.csv"));
    game.StepUntil([] { return Language::GetLanguageCode() == "fr-FR"; });
    game.StepToTitle();
    EXPECT_EQ(Language::TranslateSoftLabel("戻る"), "Retour");
}

TEST(LanguageSheetThreads, ADeveloperLoadsATranslatorsSheet) {
    TestServer server;
    // A minimal sheet: its title, its language code and a single text. The space in the file's
    // name has to survive the way into the request.
    server.State<LanguagePacks>().files["ger man.csv"] = {"@title,Deutsch\n@language,de-DE\n#00001,Ja"};
    ServedGame game(server);
    DeviceDialogs dialogs;
    WaitForTitleMenu(game);
    Config::DEBUG = true;
    Config::CSV_ID = "script";
    // Two sheets, parted by the slash. The server has no file for the first, so one run covers
    // both a failure and a success.
    Config::CSV_NAMES = "missing/ger man";
    TapLanguageButton(game);
    // Kept for comparison: another form on top tells that the error has come, and the label of
    // this one tells later that the preview is there.
    const Ref<FormBase> list = game.Top();
    const auto press = [&](std::initializer_list<Keys> keys) {
        for (const Keys key : keys) {
            game.Press(key);
            // Steps after each key, so that a form opened by one key is there to take the next.
            game.Step(3);
        }
    };

    press({Keys::Soft3});
    game.SavePicture("language-sheets");
    press({Keys::Select});
    game.StepUntil([&] { return game.Top() != list; });
    game.Step(2);
    game.SavePicture("language-sheet-failed");
    EXPECT_EQ(dialogs.shown.size(), 1U);

    // The first Select closes the error. Soft3 then opens the sheets again, and Down passes the
    // missing one to reach the second name.
    press({Keys::Select, Keys::Soft3, Keys::Down, Keys::Select});
    game.StepUntil([&] { return list->GetRightSoftLabel() == "戻る"; });
    game.Step(2);
    game.SavePicture("language-sheet-preview");
    press({Keys::Select});
    game.SavePicture("language-sheet-loaded");
    EXPECT_EQ(Language::GetLanguageCode(), "de-DE");
    // With the sheet loaded, a further Select ends the program, so the language code had to be
    // checked before.
    press({Keys::Select});
    game.StepUntil([&] { return game.HasEnded(); });
}

}  // namespace
}  // namespace sorel::game

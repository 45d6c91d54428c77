/*
 * Drives a running game from boot through its screens and checks each picture on the way.
 * WalkScreens repeats a visit for the wanted variants, each with its own window, language and
 * folder. Inside a visit, Open pushes a form, Glimpse and Look save and check it, and Close
 * presses keys until the island is back. The labels drawn in a pictured frame pass through a set
 * shared by the label watcher and Glimpse.
 */
#include "game/walk/Walk.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <set>

#include "ProgramStart.h"
#include "game/KeepPressing.h"
#include "game/ids/SoftKeys.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/start/TitleForm.h"
#include "host/Files.h"
#include "host/Settings.h"
#include "server/TestServer.h"
#include "text/font/GraphicsText.h"

namespace sorel::game {
namespace {

namespace fs = std::filesystem;

struct Variant {
    const char *name, *locale, *width, *height;
};
// SOREL_WALK is matched against any part of these names: "en" picks three of them, "wide" two.
constexpr Variant VARIANTS[] = {
    {"en-upright", "en_US.UTF-8", "480", "854"}, {"en-wide", "en_US.UTF-8", "1280", "720"},
    {"en-low", "en_US.UTF-8", "800", "600"},     {"ja-upright", "ja_JP.UTF-8", "480", "854"},
    {"ja-wide", "ja_JP.UTF-8", "1280", "720"},
};

// Filled while Glimpse draws its frame and emptied by it afterwards. As a set it reports a label
// once, even if it is drawn several times.
std::set<std::string> japaneseLabels;

// Kana, the common ideographs and half-width kana. Marks such as the long-vowel sign ー lie just
// past ヺ and do not count by themselves.
bool IsJapanese(char32_t c) {
    return (c >= U'ぁ' && c <= U'ヺ') || (c >= U'一' && c <= U'鿿') || (c >= U'ｦ' && c <= U'ﾟ');
}

void NoteIfJapanese(const std::string& label) {
    if (std::ranges::any_of(text::Decode(label), IsJapanese)) japaneseLabels.insert(label);
}

bool IsWanted(const Variant& variant) {
    const char* const wanted = std::getenv("SOREL_WALK");
    return wanted == nullptr || std::string_view(variant.name).find(wanted) != std::string_view::npos;
}

}  // namespace

// With a server, the agreement is reset as soon as the system save exists and before the title is
// reached, so the startup still sees the change. Play needs the title on top and alive.
Walk::Walk(const PlayedIsland& island, std::string variant, Network network)
    : RunningGame(AT_BOOT), variant_(std::move(variant)) {
    if (network == WITH_SERVER) {
        StepUntil([&] { return State().sysSave_ != nullptr; });
        State().sysSave_->ints[SYSSAVEI_USER_AGREEMENT] = 0;
    }
    StepUntil([&] { return Top() == State().frmTitle_ && State().frmTitle_->IsAlive(); });
    Play(island);
}

void Walk::Open(const Ref<FormBase>& screen, int frames) {
    FormManager::GetInstance().Push(screen);
    Step(frames);
}

void Walk::Glimpse(const std::string& name) {
    // Set for this one step, so that labels from frames without a picture are not held against it.
    varnu::ui::labelWatcher = NoteIfJapanese;
    Step();
    varnu::ui::labelWatcher = nullptr;
    SavePicture(name + "-" + variant_);
    // Takes the labels out and leaves the set empty for the next picture. In Japanese variants
    // they are collected too, but the expectation holds.
    for (const std::string& label : std::exchange(japaneseLabels, {})) {
        EXPECT_TRUE(Language::Japanese()) << name << " shows \"" << label << "\" in English.";
    }
}

void Walk::Look(const std::string& name) {
    Glimpse(name);
    EXPECT_EQ(FewestAllocations(), 0) << "by \"" << name << "\" in 30 frames that show nothing new";
}

void Walk::Close() {
    // The key is chosen anew at each try, because the screens on the way back may differ in their
    // labels. On the island the test stops before another press could open something there.
    StepUntil([&] {
        const bool goesBack = Top()->GetRightSoftLabel() == AppData::softLabels_[SOFT_MODORU];
        return IsOnIsland() || KeepPressing(*this, goesBack ? Keys::Soft2 : Keys::Select);
    });
    Step();
}

void Walk::Show(const std::string& name, const Ref<FormBase>& screen, int frames) {
    SCOPED_TRACE(name);
    Open(screen, frames);
    // Checked before Look, which would otherwise save a picture of the island under this name.
    EXPECT_FALSE(IsOnIsland()) << "It has closed before its picture was taken.";
    Look(name);
    Close();
}

void SavePicturesBesideTheTests() {
    const fs::path gallery = fs::read_symlink("/proc/self/exe").parent_path() / "gallery" / "game";
    // The final 0 keeps a SOREL_PICTURES that is already set.
    setenv("SOREL_PICTURES", gallery.c_str(), 0);
}

void WalkScreens(const PlayedIsland& island, const std::function<void(Walk&)>& visit, Walk::Network network) {
    SavePicturesBesideTheTests();
    for (const Variant& variant : VARIANTS) {
        if (!IsWanted(variant)) continue;
        SCOPED_TRACE(variant.name);
        const auto start = [&] {
            host::Settings::Set("window-width", variant.width);
            host::Settings::Set("window-height", variant.height);
            RunningGame::locale = variant.locale;
            // Declared before the walk and so destroyed after it: the game never outlives its
            // server.
            std::optional<server::TestServer> server;
            if (network == Walk::WITH_SERVER) server.emplace().Use();
            Walk walk(island, variant.name, network);
            visit(walk);
        };
        RunOneStart(start, fs::path(host::Files::Root()) / variant.name);  // the folder remembers the language
    }
}

}  // namespace sorel::game

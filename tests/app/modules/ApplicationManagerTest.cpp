/*
 * Boots one registered game from another and checks that each keeps its own saves and settings. A
 * Program writes its letter into record 0 and its comings and goings into life, which tells whose
 * storage is open and in which order programs are made and destroyed. Plugins are the way across:
 * the root's is called from the contained game, and the contained game's gives the manager its key
 * and play data.
 */
#include "app/modules/ApplicationManager.h"

#include <gtest/gtest.h>

#include "LogLines.h"
#include "Pixels.h"
#include "app/TestApplication.h"
#include "base/reflect/Register.h"
#include "base/runtime/IllegalFileException.h"
#include "codec/EOFException.h"
#include "graphics/Varnulib.h"
#include "host/threads/Clock.h"
#include "storage/RecordStore.h"
#include "storage/ResourceManager.h"
#include "storage/Sandbox.h"

namespace sorel {
namespace {

using Manager = ApplicationManager;

std::string life;

// The letter makes each program a type of its own, so that Root and Fishing don't share the static
// visits.
template <char NAME>
struct Program : TestApplication {
    inline static Array<int> visits = {0};
    Own<TestSurfaces> surfaces;

    ~Program() override { life += {'~', NAME}; }
    void OnConfig() override {
        TestApplication::OnConfig();
        Config::MULTIPLE_PACKAGE = true;
        Config::SHOW_MEM = NAME == 'F';
        RecordStore::Setup();
    }
    void OnCreate() override {
        life += NAME + std::to_string(++visits[0]);
        RecordStore::WriteRecord(0, 0, {NAME});
        surfaces = MakeOwn<TestSurfaces>();
        const auto form = MakeRef<TraceForm>("a");
        form->draw = [](Graphics& g) { Varnulib::DrawButtons(g, 60, 60, 0, 0, false); };
        forms.Push(form);
    }
};
using Root = Program<'R'>;
using Fishing = Program<'F'>;

struct Bank : IRootPlugin {
    int GetCoin() override { return RecordStore::ReadRecord(0, 0)[0]; }
    bool CheckCoin(int) override { return false; }
    bool UseCoin(int) override { return false; }
};

struct FishingPlugin : IContainerPlugin {
    PlayData GetGamePlayData(const std::vector<std::string>&) override {
        // Goes to the root's plugin and back before ROOT_FOLDER is read, which must then be
        // Fishing's folder again and not the root's.
        Manager::InvokeRootPlugin([](IRootPlugin& root) { return root.CheckCoin(1); });
        return {{"folder", Config::ROOT_FOLDER}};
    }
    SecureByteArray GetEncryptionKey() override { return Bytes{1, 2, 3}; }
};

const auto ROOT = Register<Root>("tests.Root").Base<IApplication>().Constructor();
const auto BANK = Register<Bank>("tests.Bank").Base<IRootPlugin>().Constructor();
// visits is registered here, so a new boot can put it back: Fishing begins with F1 both times,
// while Root registers no field and goes on to R2.
const auto FISHING = Register<Fishing>("fishing.main.Main", "Fishing")
                         .Base<IApplication>()
                         .Constructor()
                         .Field("visits", &Fishing::visits);
const auto PLUGIN = Register<FishingPlugin>("fishing.Plugin", "Fishing").Base<IContainerPlugin>().Constructor();

TEST(ApplicationManager, BootsAContainedGameWithItsOwnSavesAndComesBack) {
    host::Clock::UseVirtual();
    host::Loop& loop = host::Loop::GetInstance();
    Root first;
    first.Start();
    loop.Step(6);
    const Picture::Box glyph = Picture::OfScreen().Bounds();
    EXPECT_THROW(Manager::Boot("../Fishing", BootFlags::Default), Exception);
    EXPECT_THROW(Manager::Boot("Host.Core", BootFlags::Default), Exception);

    first.update = [] { Manager::Boot("Fishing", 7, BootFlags::Default | BootFlags::AdMob); };
    loop.Step(8);
    EXPECT_EQ(Manager::currentAssemblyName(), "Fishing");
    EXPECT_EQ(Manager::BootArg(), 7);
    EXPECT_TRUE(Config::ADMOB_ENABLE);
    EXPECT_FALSE(Config::SHOW_MEM) << "the development switches are the root's";
    EXPECT_EQ(Picture::OfScreen().Bounds(), glyph);
    EXPECT_EQ(RecordStore::ReadRecord(0, 0), Bytes{'F'});
    // Runs on the root's storage: the game itself has just read F from the same record in which
    // GetCoin finds R.
    EXPECT_EQ(Manager::InvokeRootPlugin([](IRootPlugin& root) { return root.GetCoin(); }), 'R');

    Manager::Boot("", BootFlags::Default);
    loop.Step(2);
    EXPECT_TRUE(Manager::IsRootApplication());
    EXPECT_TRUE(HasFlag(Manager::BootFlag(), BootFlags::BackToRoot));
    EXPECT_EQ(Config::ROOT_FOLDER, "");
    Manager::Boot("Fishing", BootFlags::Default);
    loop.Step(2);
    // first is a local that outlives this check, so the one ~R belongs to the second root. Each
    // booted program is destroyed before the next one is created.
    EXPECT_EQ(life, "R1F1~FR2~RF1") << "a game that is booted again starts as at first";
    EXPECT_EQ(loop.Failures(), 0);
}

TEST(ApplicationManager, CarriesAGamesRecordsWithItsKeyAndLeavesTheRootsAlone) {
    const Sandbox sandbox;
    RecordStore::Setup();
    RecordStore::WriteRecord(0, 0, {42});
    EXPECT_EQ(Manager::ReadSystemRecord("Fishing"), (Bytes{0, 0, 0, 0}));
    // Two records, each behind a four-byte length with its highest byte first: record 0 is empty,
    // record 1 holds the single byte 5.
    const Bytes records = {0, 0, 0, 2, 0, 0, 0, 0, 0, 0, 0, 1, 5};
    Manager::WriteSystemRecord("Fishing", records);
    // Record 0 holds a 6, but the length of record 1 breaks off after two of its four bytes.
    // Nothing of it may be kept, so the next line still finds the earlier records.
    EXPECT_THROW(Manager::WriteSystemRecord("Fishing", {0, 0, 0, 2, 0, 0, 0, 1, 6, 0, 0}), EOFException);
    EXPECT_EQ(Manager::ReadSystemRecord("Fishing"), records);
    EXPECT_EQ(RecordStore::OpenRecordStore(0, "Fishing", Bytes{1, 2, 3}).ReadRecord(1), Bytes{5});
    EXPECT_EQ(std::any_cast<std::string>(Manager::GetGamePlayData("Fishing", {})->at("folder")), "Fishing/");

    // The same contents under another key, which Fishing's own doesn't open. Once {9, 8} is
    // registered, even for Diving, they can be read again.
    RecordStore::OpenRecordStore(0, "Fishing", Bytes{9, 8}).WriteRecord(1, {5});
    EXPECT_THROW(Manager::ReadSystemRecord("Fishing"), IllegalFileException);
    Manager::RegisterEncryptionKey("Fishing");
    Manager::RegisterEncryptionKey("Diving", Bytes{9, 8});
    EXPECT_EQ(Manager::ReadSystemRecord("Fishing"), records);
    EXPECT_EQ(Manager::SearchKeyAssembly(Bytes{1, 2, 3}), "Fishing");

    const LogLines log;
    EXPECT_FALSE(Manager::ReadSystemRecord(".."));
    EXPECT_EQ(log.lines.at(0), "[ApplicationManager.GetContainerPlugin] アセンブリ .. の読み込みに失敗しました。");
    EXPECT_EQ(RecordStore::ReadRecord(0, 0), Bytes{42});
}

TEST(Application, LoadsThePackagesOfItsResourceClasses) {
    struct Game : TestApplication {};
    struct Pictures {};
    static Ref<ResourceManager> resource;
    Register<Game>("main.Main", "VarnuLibrary");  // whose module has a package
    Register<Pictures>("R.Framework.Varnulib", "VarnuLibrary").Field("resource", &resource);
    Game app;
    app.Start();
    EXPECT_EQ(resource->seb.Length(), Varnulib::seb().Length());
}

TEST(Application, CopiesAFolderWithAllBelowIt) {
    host::Files::Write("from/a/b.bin", {1});
    IApplication::CopyDirectory("from", "to/deep");
    // A missing source is passed over without an exception, and no target is made for it.
    IApplication::CopyDirectory("missing", "none");
    EXPECT_EQ(host::Files::Read("to/deep/a/b.bin"), Bytes{1});
    EXPECT_FALSE(host::Files::Exists("none"));
}

}  // namespace
}  // namespace sorel

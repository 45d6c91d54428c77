/*
 * Gives the tests the online content that a game meets: news and an application list in the test
 * server's state, a package folder with an extra archive, rows of other games, and an offer
 * service under the test's control. The offer service and the package folder are set globally, so
 * whatever asks for them next gets these. Offers keeps requests as closures in a queue until
 * Answer runs them in order, which lets a test change the balance or the outcome between question
 * and answer.
 */
#include "game/online/Advertising.h"

#include <filesystem>

#include "app/form/AppEvent.h"
#include "codec/Compressor.h"
#include "codec/Encrypter.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/data/Install.h"
#include "host/Files.h"
#include "host/Settings.h"
#include "online/http/Utf8.h"
#include "packer/Picture.h"
#include "server/scripts/Accounts.h"
#include "server/scripts/Adverts.h"
#include "storage/AssetReader.h"

namespace sorel::game {
namespace {

namespace fs = std::filesystem;

struct BrowserWatch : FormBase {
    BrowserWatch() : FormBase(-1) {}
    bool CheckMainWindow() override { return false; }
    bool ProcessEvent(const AppEvent& event) override {
        if (event.Type == AppEventType::Browser) pages->push_back(event.Args.at(0));
        return false;
    }
    // Shared with the caller of WatchBrowser, who holds this list and not the form.
    Ref<std::vector<std::string>> pages = MakeRef<std::vector<std::string>>();
};

}  // namespace

// The rim is 3 pixels wide: at 60 by 60 the inner rectangle starts at (3, 3) and measures 54 by
// 54. Both sizes should be above 6.
Bytes MakePicture(int width, int height, uint32_t color) {
    packer::Picture picture(width, height);
    picture.Fill(0, 0, width, height, 0xFF203040);
    picture.Fill(3, 3, width - 6, height - 6, color);
    return picture.EncodePng();
}

void ServeNews(server::TestServer& server) {
    server::Adverts& adverts = server.State<server::Adverts>();
    // A bar separates the entries and a hash their four fields: picture, text, title, link. The
    // frame has a picture only, so its three other fields are empty.
    adverts.news =
        "one.png#A ferry, a lighthouse and far too many gulls.#Harbour Days#https://news.example/one|"
        "two.png#Grow leeks, win prizes.#Leek League#https://news.example/two|frame.png###";
    for (const auto& [name, color] :
         {std::pair{"one.png", 0xFF3080C0}, {"two.png", 0xFF40A050}, {"frame.png", 0xFFFFF4D0}}) {
        const Bytes picture = MakePicture(436, 140, color);
        adverts.pictures[name].assign(picture.begin(), picture.end());
    }
}

void ServeApplications(server::TestServer& server) {
    server.State<server::Accounts>().appListDate = 1;
    // The first line numbers the columns, and the rows keep that order. The second field is the
    // language, empty for 1 and 2.
    server.State<server::Accounts>().appList =
        "0,1,2,10,11,12\n1,,Harbour Days,game.harbour,0,1\n2,,Leek League,game.leek,0,1\n3,ja,Tea,game.tea,0,1";
}

Bytes MakeLineupList(const std::string& text) { return Compressor::Compress(ToUtf8(text)); }

void PackageLineup(const packer::FileMap& files) {
    const fs::path shipped = host::Files::PackageFolder();
    const fs::path folder = fs::path(host::Files::Root()) / "package-with-lineup";
    // Links left from an earlier run would make create_symlink throw.
    fs::remove_all(folder);
    for (const auto& file : fs::recursive_directory_iterator(shipped)) {
        // A shipped "Data/x" becomes "Data/x" in the new folder. Folders are real and only files
        // are links, so files can be added or taken away here while the shipped folder stays as it
        // is.
        const fs::path link = folder / file.path().lexically_relative(shipped);
        fs::create_directories(link.parent_path());
        if (!file.is_directory()) fs::create_symlink(file, link);
    }
    // Deletes the link, not the shipped file behind it.
    fs::remove(folder / "Data/filelist");
    Bytes archive = packer::WriteArchive(files);
    // Encodes in place, so it has to come before the write.
    Encrypter::Encode(archive, std::span<const uint8_t>(host::Settings::GetKey("record-key")));
    host::Files::Write(folder / "Data/lineup.dat", archive);
    host::Files::SetPackageFolder(folder);
    AssetReader::ForgetFileList();
}

void ListOtherGames(AppData& apdat) {
    PackageLineup({{"gm1.png", MakePicture(60, 60, 0xFF3080C0)}, {"gm2.png", MakePicture(60, 60, 0xFF40A050)}});
    const auto add = [&](int id, int medals, int icon, const std::string& name, const std::string& package) {
        const auto game = MakeRef<Install>();
        game->id_ = id;
        game->getNum_.Set(medals);
        game->gid_ = icon;
        game->appName_ = {name, name};
        game->appID_ = {package, package};
        apdat.installList_.Put(id, game);
    };
    add(0, 10, 1, "Harbour Days", "game.harbour");
    add(1, 20, 2, "Leek League", "game.leek");
    add(2, 30, 2, "Tea", "");
    add(3, 40, 1, "Harbour Nights", "game.nights");
}

Ref<std::vector<std::string>> WatchBrowser(RunningGame& game) {
    const auto watch = MakeRef<BrowserWatch>();
    FormManager::GetInstance().Push(nullptr, watch, true);
    game.Step();
    return watch->pages;
}

class Offers::Wall : public Placement {
public:
    Wall(Offers& offers, const std::string& name) : Placement(name), offers_(offers) {}

    void RequestContent() override {
        // Takes its turn in the queue with balances and spends. Without content the request still
        // succeeds, but no content is reported ready; hasContent counts as it stands when Answer
        // runs.
        offers_.questions_.push_back([this] {
            offers_.listener->HandlePlacementRequestSuccess(*this);
            if (offers_.hasContent) offers_.listener->HandlePlacementContentReady(*this);
        });
    }
    bool IsContentAvailable() override { return offers_.hasContent; }
    void ShowContent() override { offers_.showing = true; }

private:
    Offers& offers_;
};

Ref<Offers> Offers::Install() {
    const auto offers = MakeRef<Offers>();
    instance = offers;
    return offers;
}

void Offers::Answer() {
    // A question leaves the queue only after it has run. If its answer asks something new, that
    // goes to the back and is answered in this same loop.
    for (; !questions_.empty(); questions_.pop_front()) questions_.front()();
}

void Offers::Close() {
    showing = false;
    // Needs a placement: the game must have called CreatePlacement before.
    listener->HandlePlacementContentDismiss(*wall_);
}

void Offers::Connect(const std::string& sdkKey) {
    // Set before the listener hears of it, because IsConnected goes by the key.
    key = sdkKey;
    connectListener->HandleOnConnectSuccess();
}

Ref<Offers::Placement> Offers::CreatePlacement(const std::string& name) { return wall_ = MakeRef<Wall>(*this, name); }

void Offers::GetCurrencyBalance() {
    questions_.push_back([this] { listener->HandleGetCurrencyBalanceResponse("coins", balance); });
}

void Offers::SpendCurrency(int amount) {
    // The amount is fixed when asked, the balance is read when answered. With 5 coins and two
    // spends of 5, the first leaves 0 and the second is refused.
    questions_.push_back([this, amount] {
        if (spendFails || amount > balance) return listener->HandleSpendCurrencyResponseFailure("refused");
        listener->HandleSpendCurrencyResponse("coins", balance -= amount);
    });
}

}  // namespace sorel::game

#pragma once

#include <deque>
#include <string>
#include <vector>

#include "game/RunningGame.h"
#include "host/services/OfferService.h"
#include "packer/ArchiveWriter.h"
#include "server/TestServer.h"

// What the shipped game doesn't have: news, other games, and a service of offers.
namespace sorel::game {

Bytes MakePicture(int width, int height, uint32_t color);  // a PNG with a dark rim

// Two banners, "one.png" and "two.png", and the frame.
void ServeNews(server::TestServer& server);

// The server knows the applications 1 and 2, and 3 in Japanese only.
void ServeApplications(server::TestServer& server);
Bytes MakeLineupList(const std::string& text);
void PackageLineup(const packer::FileMap& files);  // as "lineup.dat", beside the game's own packaged files

void ListOtherGames(AppData& apdat);  // four rows for the install bonus; their icons are packaged

// Notes the pages that the running game opens from now on, as it asks for them.
Ref<std::vector<std::string>> WatchBrowser(RunningGame& game);

// Connects at once. It answers everything else when Answer is called.
class Offers : public host::OfferService {
public:
    static Ref<Offers> Install();  // before the game starts

    void Answer();
    void Close();  // the wall

    int balance = 0;
    bool hasContent = true, spendFails = false, showing = false;
    std::string key, pushKey, token;

private:
    class Wall;

    void Connect(const std::string& sdkKey) override;
    bool IsConnected() override { return !key.empty(); }
    Ref<Placement> CreatePlacement(const std::string& name) override;
    void GetCurrencyBalance() override;
    void SpendCurrency(int amount) override;
    std::string GetPushKey() override { return pushKey; }
    void SetDeviceToken(const std::string& pushToken) override { token = pushToken; }

    std::deque<std::function<void()>> questions_;
    Ref<Placement> wall_;
};

}  // namespace sorel::game

/*
 * Checks how news pictures are loaded, cached and refused, and how the strip below a menu rolls
 * through them and opens their links. ServeNews fills the test server, the game loads the news
 * while it starts, and Loaded sums the outcome up in one line. The cache is a folder in the
 * storage, so tests write to it before a start or use several starts in a row. A news list counts
 * as active only when it was loaded to its end.
 */
#include <gtest/gtest.h>

#include "ProgramStart.h"
#include "Swallowed.h"
#include "game/online/Advertising.h"
#include "game/online/ServedGame.h"
#include "game/online/news/NewsBanner.h"
#include "game/online/news/NewsForm.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/shops/Shopper.h"
#include "online/http/Utf8.h"
#include "server/scripts/Adverts.h"
#include "storage/Storage.h"

namespace sorel::game {
namespace {

using server::Adverts;
using server::TestServer;
using State = NewsBanner::State;

// The pictures that were loaded, and whether links open.
std::string Loaded() {
    std::string names;
    for (const NewsForm::Record& record : NewsForm::GetInstance().GetRecords()) {
        // Records without a picture are left out. "one.png inactive" thus means that the first
        // picture came and a later step failed.
        if (record.image) names += record.imgName + " ";
    }
    return names + (NewsForm::GetInstance().isNewsActive() ? "active" : "inactive");
}

TEST(News, RollBelowAMenuAndOpenTheirLinks) {
    TestServer server;
    ServeNews(server);
    ServedGame game(server);
    EXPECT_EQ(server.Requests("getCommonNews.php").at(0)["gid"], "36");
    game.Play({});
    game.StepIsland(30);
    game.Press(Keys::Soft2);
    game.Step(10);
    const Ref<SubForm> menu = MakeRef<SubForm>(SubForm::TYPE_INFO_MENU);
    game.Top()->Push(menu);
    game.Step(20);
    game.SavePicture("news-banner");
    const NewsBanner& strip = *menu->newsBanner_;
    // Waits for the state to begin and counts the steps until it ends. The picture is taken after
    // ten steps, in the midst of the state, so a shorter state leaves none.
    const auto framesOf = [&](State state) {
        int frames = 0;
        game.StepUntil([&] { return strip.GetState() == state; });
        for (; strip.GetState() == state; frames++) {
            if (frames == 10) game.SavePicture(fmt::format("news-state-{}", static_cast<int>(state)));
            game.Step();
        }
        return frames;
    };
    EXPECT_NEAR(framesOf(State::ScrollingInIntro), 20, 1);  // by the measured frame rate
    EXPECT_NEAR(framesOf(State::ShowingIntro), 91, 5);
    EXPECT_NEAR(framesOf(State::ScrollingInBanner), 20, 1);
    EXPECT_EQ(strip.GetIndex(), 1);

    // The strip lies along the bottom edge, and y is the middle of its height.
    const int center = SubForm::SCREEN_WIDTH / 2, y = SubForm::SCREEN_HEIGHT - strip.GetHeight(false) / 2;
    // The offset grows with the strip's scale: at 150 the tap lands 100 * 150 / 100 = 150 pixels
    // right of the center. A tap on this side rolls to the next banner, one on the left goes back.
    game.Tap(center + 100 * strip.GetScale() / 100, y);
    EXPECT_EQ(strip.GetState(), State::ScrollingInBanner);
    game.Step(25);
    EXPECT_EQ(strip.GetIndex(), 0) << "The frame is no banner.";
    game.Tap(center - 100 * strip.GetScale() / 100, y);
    game.Step(25);
    // Watched only from here on, so the list below must hold exactly the page of the tap in the
    // middle.
    const auto pages = WatchBrowser(game);
    game.Tap(center, y);
    EXPECT_EQ(*pages, std::vector<std::string>{NewsForm::GetInstance().GetUrlList()[1]});
    EXPECT_EQ(pages->at(0), "https://news.example/two");

    Shopper(game).Enter(MakeRef<SubForm>(SubForm::TYPE_ITEM_SHOP));
    game.SavePicture("news-shop");
    game.Tap(center, y);
    EXPECT_EQ(pages->back(), "https://news.example/one");
}

// An earlier version cached what is refused now.
TEST(News, ACachedPictureThatIsRefusedIsFetchedAnew) {
    ExpectSwallowed("The cached picture one.png");
    ExpectSwallowed("The cached picture two.png");
    TestServer server;
    ServeNews(server);
    // One picture is a pixel wider than the limit of 2048 and the other is an empty file. Both
    // must give way to the server's.
    Storage::Write(Storage::MEDIA_DATAFOLDER, false, "news/one.png", MakePicture(2049, 8, 0xFF3080C0));
    Storage::Write(Storage::MEDIA_DATAFOLDER, false, "news/two.png", {});
    const ServedGame game(server);
    EXPECT_EQ(Loaded(), "one.png two.png frame.png active");
    const Bytes cached = *Storage::Read(Storage::MEDIA_DATAFOLDER, false, "news/one.png");
    // The fresh download has to replace the refused file as well, or each start would fetch it
    // again.
    EXPECT_EQ(std::string(cached.begin(), cached.end()), server.State<Adverts>().pictures["one.png"]);
}

TEST(News, ComeFromTheCacheOnlyWhenThereIsAServerWithoutThem) {
    // The order counts: the served start fills the cache that the failing one reads. The first
    // therefore asks for three pictures and the second for none.
    for (const bool served : {true, false}) {
        RunOneStart([&] {
            TestServer server;
            ServeNews(server);
            if (!served) server.Answer("getCommonNews.php", server::Reply::Status(500));
            ServedGame game(server);
            EXPECT_EQ(Loaded(), "one.png two.png frame.png active");
            EXPECT_EQ(server.Requests("getImgData.php").size(), served ? 3 : 0);
        });
    }
    // The cache is still full here, but without a server it must not be used.
    RunOneStart([] {
        const RunningGame game;
        EXPECT_EQ(Loaded(), "inactive");
    });
    RunOneStart([] {
        ExpectSwallowed("The news");
        // The cached list breaks off within its second field, and this server has no news to put
        // in its place.
        Storage::Write(Storage::MEDIA_DATAFOLDER, false, "news/news.bin", ToUtf8("one.png#cut o"));
        TestServer server;
        const ServedGame game(server);
        EXPECT_EQ(Loaded(), "inactive");
    });
}

TEST(News, BadOnesStopNothingAndAreNotCached) {
    ExpectSwallowed("fewer than four");
    ExpectSwallowed("2049 x 8 pixels is refused");
    ExpectSwallowed("The news");
    TestServer server;
    ServeNews(server);
    Adverts& adverts = server.State<Adverts>();
    // The first record has two fields instead of four and spoils the list, although the frame's
    // record after it is complete.
    adverts.news = "one.png#two fields|frame.png###";
    adverts.pictures["text.png"] = "no picture";
    const Bytes large = MakePicture(2049, 8, 0xFF3080C0);
    adverts.pictures["large.png"] = {large.begin(), large.end()};
    ServedGame game(server);
    EXPECT_EQ(Loaded(), "inactive");

    const auto fetch = [&](const std::string& news) {
        adverts.news = news;
        // Loads the news again within the same game, on a worker, as the call waits for the
        // server.
        game.OnWorker([] { NewsForm::GetInstance().GetNewsData(); });
        return Loaded();
    };
    // Loading stops at the first picture that fails: one.png is there, gone.png is not, and the
    // frame behind it is never reached.
    EXPECT_EQ(fetch("one.png###|gone.png###|frame.png###"), "one.png inactive");
    EXPECT_EQ(fetch("two.png###|text.png###|frame.png###"), "two.png inactive");
    EXPECT_EQ(fetch("two.png###|large.png###|frame.png###"), "two.png inactive");
    std::string many = "frame.png###";
    // Makes 31 records, more than are accepted. The list is refused as a whole, before even its
    // first picture is loaded.
    for (int i = 0; i < 30; i++) many = "one.png###|" + many;
    EXPECT_EQ(fetch(many), "inactive");
    // Pictures that loaded well in a list that failed must not be cached either.
    EXPECT_FALSE(Storage::Exists(Storage::MEDIA_DATAFOLDER, "news/"));
    // The server does have a picture under this name, so its absence can only come from the name
    // being refused.
    adverts.pictures["../out.png"] = adverts.pictures["one.png"];
    // Names with a path in them are dropped one by one and don't spoil the rest of the list,
    // unlike the failures above.
    EXPECT_EQ(fetch("../out.png###|/out.png###|a\\b.png###|one.png###|frame.png###"), "one.png frame.png active");
    EXPECT_FALSE(Storage::Exists(Storage::MEDIA_DATAFOLDER, "out.png"));
}

}  // namespace
}  // namespace sorel::game

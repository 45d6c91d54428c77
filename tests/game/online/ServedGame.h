#pragma once

#include <functional>

#include "game/RunningGame.h"
#include "server/TestServer.h"

namespace sorel::game {

// The running game with the test server as all its servers. A request takes no time on the virtual clock, unless
// host::WebRequest::virtualLatencyMillis says so.
//
//     server::TestServer server;
//     server.AnswerOnce("gift.php", server::Reply::Error(98, "first|second"));
//     ServedGame game(server);
//     game.OnWorker([] { VarnuBase::GetInstance().ConnectGift("A"); });
//     EXPECT_EQ(server.Requests("gift.php").at(0)["pw"], "A");
class ServedGame : public RunningGame {
public:
    // On the way to the title the terms count as agreed to. From AT_BOOT on everything is the test's to answer.
    explicit ServedGame(server::TestServer& server, Stop stop = AT_TITLE);

    void StepToTitle();
    void OnWorker(const std::function<void()>& work);  // the game runs on meanwhile; its failure is thrown here
};

}  // namespace sorel::game

#pragma once

#include <gtest/gtest.h>

#include "DeviceDialogs.h"
#include "base/runtime/Config.h"
#include "host/threads/Clock.h"
#include "online/client/VarnuBase.h"
#include "server/TestServer.h"

namespace sorel {

// A server client without a game, whose record is a field.
struct TestClient : VarnuBase {
    TestClient() { instance_ = this; }

    void Save() override {
        const std::lock_guard hold(saving);
        record = Write();
    }
    void SaveAll() override { Save(); }
    void OnInit() override {
        if (onInit) onInit();
    }
    void OnStart() override { OnStartProcess("start"); }
    void OnStartProcess(const std::string& name) override {
        if (onStep) onStep(name);
    }

    std::mutex saving;
    Bytes record;
    std::function<void()> onInit;
    std::function<void(const std::string&)> onStep;
};

// A release build that speaks English, with the test server. There is no application: requests are simply called.
struct ClientTest : testing::Test {
    explicit ClientTest(bool virtualClock = true) {
        if (virtualClock) host::Clock::UseVirtual();
        Config::DEBUG = Config::PRINT = Config::HOST_EDITOR = false;
        Config::HTTPS = true;
        Config::LANGUAGE = 1;
        Config::PID = 36;
        server.Use();
    }

    void Init(VarnuBase& target, const Bytes& record = {}, int level = VarnuBase::NETLEVEL_HIGH) {
        target.Init(237, "development.invalid", server.Host(), record, level);
    }
    void LogIn() {
        Init(client);
        client.ConnectLogin(true, false);
        server.ForgetRequests();
    }

    server::TestServer server;
    DeviceDialogs dialogs;
    TestClient client;
};

}  // namespace sorel

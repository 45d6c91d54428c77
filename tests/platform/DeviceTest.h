#pragma once

#include <gtest/gtest.h>

#include <map>

#include "host/java/JavaTable.h"
#include "host/threads/Clock.h"
#include "platform/FormStage.h"

namespace sorel {

// A running application on a device whose answers the test decides.
struct DeviceTest : testing::Test {
    inline static const std::string UTILITY = "varnu.android.plugin.Utility#";

    FormStage app;
    std::vector<std::string> pages;                                 // opened in the browser
    std::map<std::string, std::vector<host::JavaArguments>> calls;  // of the methods that the test answers

    explicit DeviceTest(bool start = true) {
        host::Clock::UseVirtual();
        if (start) Start();
    }

    void Start() {
        app.Start();
        app.forms.Push(app.ground, MakeRef<BrowserWatch>(pages), true);
        app.Run(11);  // until touches count
    }

    void Answer(const std::string& method, const host::JavaValue& value = {}) {
        host::JavaTable::Set(method, [=, this](const host::JavaArguments& arguments) {
            calls[method].push_back(arguments);
            return value;
        });
    }

private:
    struct BrowserWatch : FormBase {
        std::vector<std::string>& pages;

        explicit BrowserWatch(std::vector<std::string>& opened) : FormBase(2), pages(opened) {}
        bool ProcessEvent(const AppEvent& event) override {
            if (event.Type == AppEventType::Browser) pages.push_back(event.Args.at(0));
            return false;
        }
    };
};

}  // namespace sorel

#pragma once

#include <deque>
#include <string>
#include <vector>

#include "host/dialogs/Dialogs.h"
#include "host/java/JavaTable.h"

namespace sorel {

// Notes the device's message boxes and answers them: with the next of the answers, else with the button that refuses.
struct DeviceDialogs {
    DeviceDialogs() {
        host::JavaTable::Set("varnu.android.plugin.Utility#showDialog", [this](const host::JavaArguments& arguments) {
            using host::Dialogs;
            shown.push_back(arguments[1].As<std::string>() + ": " + arguments[2].As<std::string>());
            const int type = arguments[0].As<int>();
            int answer = type == Dialogs::YES_NO_CANCEL ? Dialogs::CANCEL
                         : type == Dialogs::YES_NO      ? Dialogs::NO
                                                        : Dialogs::OK;
            if (!answers.empty()) {
                answer = answers.front();
                answers.pop_front();
            }
            return host::JavaValue(answer);
        });
    }
    DeviceDialogs(const DeviceDialogs&) = delete;

    std::vector<std::string> shown;  // "title: text"
    std::deque<int> answers;         // host::Dialogs' buttons
};

}  // namespace sorel

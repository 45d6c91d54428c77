#pragma once

#include <string>

#include "core/Ref.h"
#include "game/online/install/BonusItem.h"

namespace sorel::game {

// The exchange of the install bonus with the companion application.
class IbHelper {
public:
    // From 0 on the codes are the companion application's.
    enum : int {
        RESPONSE_RESULT_OK = 0,
        RESPONSE_RESULT_USER_CANCELED = 1,
        RESPONSE_RESULT_ERROR = 2,
        RESPONSE_RESULT_BONUS_ALREADY_RECEIVED = 3,
        IBHELPER_BAD_RESPONSE = -1,
        IBHELPER_ACTIVITY_NOT_FOUND_EXCEPTION = -2,  // it isn't installed
        IBHELPER_USER_CANCELLED = -3,
        IBHELPER_UNKNOWN_INSTALL_BONUS_RESPONSE = -4,
        IBHELPER_UNKNOWN_ERROR = -5,
    };

    struct IbResult {
        bool IsSuccess() const { return response_ == RESPONSE_RESULT_OK; }

        int response_;
        std::string message_;
        Ref<BonusItem> bonus_;  // may come with a failure too
    };

    static IbResult LaunchBonusFlow(const std::string& data, int requestCode);  // on a worker: waits for the answer
};

}  // namespace sorel::game

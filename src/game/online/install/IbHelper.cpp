/*
 * Passes the packed data on, waits for the answer and turns it into a code, a message and perhaps
 * a bonus.
 */
#include "game/online/install/IbHelper.h"

#include "base/java/JInteger.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::game {

IbHelper::IbResult IbHelper::LaunchBonusFlow(const std::string& data, int requestCode) {
    const VarnuPlugin::BonusAnswer answer = VarnuPlugin::LaunchBonusFlow(data, requestCode);
    IbResult result = {JInteger::ParseInt(answer[VarnuPlugin::BONUS_RESPONSE].value_or("")),
                       answer[VarnuPlugin::BONUS_MESSAGE].value_or("")};
    try {
        // Read whatever the code says; without packed data bonus_ stays null.
        if (const auto& packed = answer[VarnuPlugin::BONUS_INFORMATION]) result.bonus_ = MakeRef<BonusItem>(*packed);
    } catch (const std::exception& error) {
        // Replaces the whole result, so an unreadable bonus leaves bonus_ null.
        result = {IBHELPER_BAD_RESPONSE, "Failed to read install bonus data."};
        Swallow(error, result.message_);
    }
    return result;
}

}  // namespace sorel::game

/*
 * Packs the product id, a number and, for the ranking, the score list into bytes and launches the
 * companion application with them. GetInstance gives the object made last.
 */
#include "online/managers/LobiManager.h"

#include "base/java/JLocale.h"
#include "base/runtime/Config.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/IntentUtil.h"
#include "codec/StreamUtil.h"
#include "core/Swallow.h"
#include "online/client/VarnuBase.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::system::lobi {

LobiManager::LobiManager() : country_(JLocale::GetDefault().GetCountry()) { instance_ = this; }

LobiManager::~LobiManager() {
    // Destroying an older object after a newer one was made must leave the newer one registered.
    if (instance_ == this) instance_ = nullptr;
}

bool LobiManager::IsEnabled() { return IsGlobal() || country_.Get() == "JP"; }

Bytes LobiManager::WriteSendData(int type, int64_t number) {
    ByteArrayOutputStream os;
    StreamUtil::WriteInt(os, Config::PID);
    StreamUtil::WriteLong(os, number);
    if (type == TYPE_RANKING) StreamUtil::WriteArray(os, GetScoreList(), sizeof(int32_t));
    return os.ToByteArray();
}

void LobiManager::Open(int type, int number) {
    if (!IsEnabled()) return;
    try {
        // Saving stands inside the try and before the launch: if it throws, the companion
        // application isn't opened.
        VarnuBase::GetInstance().SaveAll();
        VarnuPlugin::LaunchLobi(util::IntentUtil::PackSendData(WriteSendData(type, number)).Get(), type, number);
    } catch (const std::exception& e) {
        Swallow(e, "LobiManager: Open Lobi failed.");
    }
}

}  // namespace sorel::varnu::system::lobi

/*
 * Gives access to the current client and keeps its switches for offline mode, due saves and play.
 */
#include "online/client/VarnuBase.h"

#include "app/replay/ActionReplay.h"
#include "base/runtime/Config.h"
#include "host/web/Network.h"
#include "online/managers/NotifyManager.h"

namespace sorel::varnu::system {
namespace {

class VarnuDummy : public VarnuBase {
    void Save() override {}
    void SaveAll() override {}
};

}  // namespace

VarnuBase::~VarnuBase() {
    // A client that is no longer the current one must not clear its successor.
    if (instance_ == this) instance_ = nullptr;
}

VarnuBase& VarnuBase::GetInstance() {
    if (VarnuBase* const client = instance_) return *client;
    // Never deleted, and not entered in instance_, so Exists stays false.
    static VarnuDummy& dummy = *new VarnuDummy;
    return dummy;
}

bool VarnuBase::CheckNetwork() { return host::Network::IsReachable(); }

bool VarnuBase::IsDebugLike() { return Config::DEBUG || ActionReplay::IsOn(); }

void VarnuBase::SetOfflineMode(bool offline) {
    OfflineMode = offline;
    IsUpdateAppList = IsUpdateLineup = !offline;
}

void VarnuBase::SetReserveSave(bool all) {
    const std::lock_guard hold(mutex_);
    // A due full save is not lowered: 2 with a request for 1 stays 2.
    reserveSave = std::max<int>(reserveSave, all ? 2 : 1);
}

void VarnuBase::SetGameState(bool playing) {
    // Only a change of state goes on to the notifications.
    if (isPlaying_.exchange(playing) == playing || !NotifyManager::instance) return;
    if (playing) {
        NotifyManager::instance->DoCancel();
    } else {
        NotifyManager::instance->DoNotify();
    }
}

}  // namespace sorel::varnu::system

#include "game/online/VarnuService.h"

#include "game/state/AppData.h"

namespace sorel::game {

VarnuService& VarnuService::GetInstance() {
    static VarnuService& service = *new VarnuService;  // workers may outlive the program's end
    return service;
}

void VarnuService::Save() { AppData::GetInstance().SaveSystem(); }

void VarnuService::SaveAll() {
    IApplication::RunOnUiThread(
        [] {
            AppData& apdat = AppData::GetInstance();
            if (apdat.save_) {
                apdat.SaveGame(true);
                apdat.SaveGame(false);
            }
            apdat.SaveSystem();
        },
        true);
}

void VarnuService::OnWrite(OutputStream& os) {
    StreamUtil::Write(os, Bytes(), true);                 // reserved
    StreamUtil::Write(os, std::optional<Bytes>(), true);  // the lineup's
}

void VarnuService::OnWriteGame(OutputStream& os) { StreamUtil::Write(os, Bytes(), true); }  // reserved

}  // namespace sorel::game

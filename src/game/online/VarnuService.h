#pragma once

#include "online/client/VarnuBase.h"

namespace sorel::game {

// The game's client of the makers' server, and the hub of its online services: it runs their share of the start and
// keeps their blocks in the system record.
class VarnuService : public VarnuBase {
public:
    enum : int {
        FLAG_INSTALL_BONUS_SYSTEM_SAVE_DATA = 1,  // the system record has that block; older ones may not
        FLAG_MIGRATION_SYSTEM_SAVE_DATA = 2,
        FLAG_INSTALL_BONUS_GAME_SAVE_DATA = 1 << 21,
    };

    static VarnuService& GetInstance();

    // The components that listen to the device's services, for as long as the application runs.
    static void AddComponents();
    static void QuitComponents();

    void Save() override;
    void SaveAll() override;
    bool CheckAppliVersion();  // true when the server has a newer one; it blocks

private:
    VarnuService();

    void OnInit() override;
    void OnStart() override;
    void OnLoad(InputStream& in) override;
    void OnWrite(OutputStream& os) override;
    void OnLoadGame(InputStream& in) override;
    void OnWriteGame(OutputStream& os) override;
};

}  // namespace sorel::game

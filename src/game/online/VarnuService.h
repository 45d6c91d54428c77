#pragma once

#include "online/client/VarnuBase.h"

namespace sorel::game {

// The game's client of the makers' server.
class VarnuService : public VarnuBase {
public:
    static VarnuService& GetInstance();

    void Save() override;
    void SaveAll() override;

private:
    VarnuService() { instance_ = this; }

    void OnWrite(OutputStream& os) override;
    void OnWriteGame(OutputStream& os) override;
};

}  // namespace sorel::game

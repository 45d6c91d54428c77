#pragma once

#include <cstdint>

#include "codec/SecureString.h"
#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::varnu::system::lobi {

// Opens the companion application's community, its chat or its ranking, and hands it the player's scores. A game that
// offers it derives from this and makes one.
class LobiManager {
public:
    enum { TYPE_CHAT, TYPE_RANKING };

    LobiManager();
    virtual ~LobiManager();
    LobiManager(const LobiManager&) = delete;
    LobiManager& operator=(const LobiManager&) = delete;

    static Ptr<LobiManager> GetInstance() { return instance_; }  // null in a game without one

    virtual Array<Array<int64_t>> GetScoreList() = 0;
    virtual bool IsGlobal() = 0;  // else it is offered in Japan only

    bool IsEnabled();
    Bytes WriteSendData(int type, int64_t number);
    void Open(int type, int number);  // saves the game first; a failure is only logged

private:
    inline static Ptr<LobiManager> instance_;

    SecureString country_;
};

}  // namespace sorel::varnu::system::lobi

namespace sorel {
using varnu::system::lobi::LobiManager;
}

#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "codec/StreamUtil.h"
#include "core/Array.h"

namespace sorel::game {

// What the companion application knows of one of the makers' applications. The game only keeps it and sends it back.
struct GameAppliState {
    static constexpr int FLAG_INSTALL_VCP_RECEIVED = 1;
    using List = std::vector<GameAppliState>;

    static void WriteList(OutputStream& os, const List& list);
    static List ReadList(InputStream& in);

    int gid_ = 0;
    int flag_ = 0;
};

// A bonus that the companion application has granted.
class BonusItem {
public:
    explicit BonusItem(const Bytes& record);
    explicit BonusItem(const std::string& packed);  // throws when it can't be read

    int GetGid() const { return gid_; }
    int GetBonusValue() const { return bonusValue_; }
    int64_t GetReceivedTimeMillis() const { return receivedTimeMillis_; }
    int GetState() const { return state_; }
    int GetInstallDataGid() const { return installDataGid_; }
    const GameAppliState::List& GetGameAppliStateList() const { return gameAppliStateList_; }
    void ClampBonusValue(int max) { bonusValue_ = std::min(bonusValue_, max); }

private:
    int gid_;
    int bonusValue_;
    int64_t receivedTimeMillis_;
    int state_;
    int installDataGid_;
    GameAppliState::List gameAppliStateList_;
};

}  // namespace sorel::game

#pragma once

#include <cstdint>
#include <span>
#include <string>

#include "core/Array.h"

namespace sorel::game {

// The game's client of the makers' server, as far as the start and the saves use it.
class VarnuService {
public:
    enum : int { NETLEVEL_LOW = 0, NETLEVEL_MIDDLE = 1, NETLEVEL_HIGH = 2 };
    struct CoinLogEntry {
        int64_t time, change;
    };

    static VarnuService& GetInstance();
    static void SetOfflineMode(bool offline);

    void Init(int version, const std::string& devHost, const std::string& pubHost, const Bytes& data, int networkLevel);
    bool IsInit() const;
    static std::string DescribeUserId();  // for the developer's display: "None" without a server client
    void Start();                         // on the boot form's loader

    // Its blocks in the system record and in a game record.
    Bytes Write();
    void NewGame(bool take);
    void LoadGame(const Bytes& data);
    Bytes WriteGame();

    void SendCoinLog(std::span<const CoinLogEntry> log, bool async);
};

}  // namespace sorel::game

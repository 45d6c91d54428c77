#pragma once

#include "game/state/data/BaseData.h"

namespace sorel::game {

// Somebody who speaks in area texts and events, but lives on no island.
class Client : public BaseData {
public:
    static Ref<Client> UnPack(const std::string& line);

    void Draw(Graphics& g, int x, int y) const;

    std::string name_;
    int u_ = 0;
    int v_ = 0;
};

}  // namespace sorel::game

#pragma once

#include <map>
#include <string>

namespace sorel::server {

// Five other players, and how each stands to whoever plays here.
struct Players {
    enum Relation { STRANGER = 0, APPLIES = 1, ASKED = 2, FRIEND = 3 };
    struct Player {
        std::string name;
        int minutes;
        Relation relation;
    };
    std::map<std::string, Player> byId = {{"300001", {"Marlo", 125, FRIEND}},
                                          {"300002", {"Pia, R&D", 1310, FRIEND}},
                                          {"300003", {"Tamsin", 48, APPLIES}},
                                          {"300004", {"Odo", 7, APPLIES}},
                                          {"1234567", {"Wren", 600, STRANGER}}};
    std::string ownName, ownMinutes;
};

// The players' shared table, by friend id and number. Values lie as they came, texts without their quotes.
struct GameData {
    using Key = std::pair<int, int>;
    using Row = std::map<std::string, std::string>;
    std::map<Key, Row> rows = {{{300001, 0}, {{"v0", "40"}, {"s0", "Marlo"}}},
                               {{300002, 0}, {{"v0", "900"}, {"s0", "Pia's"}}},
                               {{300003, 0}, {{"v0", "12"}, {"s0", "Tamsin"}}},
                               {{300004, 0}, {{"v0", "1"}, {"s0", "Odo"}}},
                               {{1234567, 0}, {{"v0", "300"}, {"s0", "Wren"}}}};
};

}  // namespace sorel::server

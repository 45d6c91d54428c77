#pragma once

#include <map>
#include <string>

namespace sorel::server {

// What the support desk keeps. Each upload is offered again at once, under the same inquiry code.
struct Support {
    static constexpr const char* FILE = "TEST01.bin";

    std::string info;
    std::map<std::string, std::string> files;
};

// Saves on their way to another device, by data code.
struct Migrations {
    enum State { NONE = -1, STARTED = 0, COMPLETED = 1 };
    struct Move {
        std::string data;
        State state = STARTED;
    };
    std::map<std::string, Move> moves;
    std::map<std::string, std::string> codeOfUser;  // left with a linked account
};

// The account server: who has signed in with which key.
struct Links {
    std::map<std::string, std::string> userOfKey;
};

}  // namespace sorel::server

#pragma once

#include "game/online/friends/FriendData.h"

namespace sorel::game {

// The friends of this game, whose bonus is paid in medals.
class MyFriend : public FriendData {
public:
    static MyFriend& GetInstance();

    void PlayBonus(int value) override;

private:
    MyFriend();
};

}  // namespace sorel::game

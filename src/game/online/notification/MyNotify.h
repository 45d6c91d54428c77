#pragma once

#include "online/managers/NotifyManager.h"

namespace sorel::game {

// The game schedules no notifications of its own, and has no use for the values that arrive with others.
class MyNotify : public NotifyManager {
public:
    static MyNotify& GetInstance();

private:
    MyNotify();

    void OnReceiveValue() override { ClearValues(); }
};

}  // namespace sorel::game

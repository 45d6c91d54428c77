#pragma once

#include "game/online/migration/Migration.h"

namespace sorel::game {

// This game's migration, whose notice is left with the key "cancel".
class MyMigration : public Migration {
public:
    static Migration& GetInstance() {
        if (!instance_) instance_ = new MyMigration;
        return *instance_;
    }

    void Init() override { CANCEL_SOFT_KEY = SOFT_CANCEL; }
};

}  // namespace sorel::game

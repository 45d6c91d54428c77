#pragma once

#include "app/TestApplication.h"
#include "storage/RecordStore.h"

namespace sorel {

// With the start-up that the game does: it can save.
struct StartedApplication : TestApplication {
    using TestApplication::TestApplication;

    void OnConfig() override {
        TestApplication::OnConfig();
        RecordStore::Setup();
    }
};

}  // namespace sorel

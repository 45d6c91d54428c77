#pragma once

#include "app/TestApplication.h"
#include "codec/Encrypter.h"
#include "host/Settings.h"
#include "storage/AssetReader.h"
#include "storage/RecordStore.h"

namespace sorel {

// With the start-up that the game does: it can read the packaged archives, and save.
struct StartedApplication : TestApplication {
    using TestApplication::TestApplication;

    void OnConfig() override {
        TestApplication::OnConfig();
        Encrypter::SetEncryptionKey(host::Settings::GetKey("record-key"));
        AssetReader::SetSecurity({}, true);
        RecordStore::Setup();
    }
};

}  // namespace sorel

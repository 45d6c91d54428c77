/*
 * Answers a failed write by disposing of one resource package at a time and flushing the stream
 * again after each.
 */
#include "game/state/RecordStoreResume.h"

#include "codec/DataOutputStream.h"
#include "game/state/AppData.h"

namespace sorel::game {

bool RecordStoreResume::OnWriteRecordError(java::io::DataOutputStream& stream, const std::exception&) {
    const AppData& apdat = AppData::GetInstance();
    bool failed = false;
    int step = 0;
    for (const Ref<ResourceManager>& package : {apdat.resGame_, apdat.resCom_}) {
        Log::Info(fmt::format("書き込み失敗:step-{}", step++));
        if (!package) continue;
        package->Dispose();
        try {
            stream.Flush();
            // The first flush that works ends the loop, so a package whose turn hasn't come stays
            // loaded.
            return true;
        } catch (const std::exception& error) {
            Swallow(error, "The record still can't be written");
            failed = true;
        }
    }
    return !failed;
}

}  // namespace sorel::game

#pragma once

#include "storage/RecordStoreListener.h"

namespace sorel::game {

// For a record store whose writes can fail for lack of memory: frees the large packages, one after the other, and tries
// again. Nothing loads them anew. The store of this platform never asks.
class RecordStoreResume : public RecordStoreListener {
public:
    bool OnWriteRecordError(java::io::DataOutputStream& stream, const std::exception& error) override;
};

}  // namespace sorel::game

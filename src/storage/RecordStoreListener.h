#pragma once

#include <exception>

namespace sorel::java::io {
class DataOutputStream;
}

namespace sorel::varnu::io {

class RecordStoreListener {
public:
    virtual ~RecordStoreListener() = default;

    // True when the failed write was dealt with.
    virtual bool OnWriteRecordError(java::io::DataOutputStream& stream, const std::exception& error) = 0;
};

}  // namespace sorel::varnu::io

namespace sorel {
using varnu::io::RecordStoreListener;
}

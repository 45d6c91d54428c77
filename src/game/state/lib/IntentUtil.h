#pragma once

#include <string>

#include "codec/SecureString.h"
#include "core/Array.h"

namespace sorel::game {

// Packs bytes into a text for another application, as the framework's IntentUtil does and with its key, but with the
// checksum's lowest byte first: neither reads what the other has packed.
class IntentUtil {
public:
    static SecureString PackSendData(const Bytes& sendData);
    static Bytes UnpackReceivedData(const std::string& receivedData);  // a damaged text is a FormatException

    static Bytes AddCrcTo(const Bytes& data);
    static Bytes RemoveCrcFrom(const Bytes& data);
    static SecureString EncodeSendData(Bytes& data);  // leaves the data scrambled
    static Bytes DecodeReceivedData(const std::string& receivedData);
};

}  // namespace sorel::game

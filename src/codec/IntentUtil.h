#pragma once

#include <string>

#include "core/Array.h"

namespace sorel::varnu::util {

class SecureString;

// Packs bytes into a text for another application and unpacks such a text: compressed, checksummed, scrambled with the
// packing key of the settings, in Base64.
class IntentUtil {
public:
    static SecureString PackSendData(const Bytes& sendData);
    // A text that was damaged, or packed with another key, is a FormatException.
    static Bytes UnpackReceivedData(const std::string& receivedData);

    static Bytes AddCrcTo(const Bytes& data);
    static Bytes RemoveCrcFrom(const Bytes& data);
    static SecureString EncodeSendData(Bytes& data);  // leaves the data scrambled
    static Bytes DecodeReceivedData(const std::string& receivedData);
};

}  // namespace sorel::varnu::util

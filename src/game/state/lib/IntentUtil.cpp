/*
 * Compresses bytes, puts a checksum on them and encodes them as text, and undoes these steps in
 * reverse order. The framework does the coding; only the checksum's byte order is changed here.
 */
#include "game/state/lib/IntentUtil.h"

#include "codec/CRC64.h"
#include "codec/Compressor.h"
#include "codec/IntentUtil.h"

namespace sorel::game {
namespace {

using Framework = varnu::util::IntentUtil;

// Reversing is its own inverse, so packing and unpacking share this. Data shorter than a checksum
// passes unchanged.
Bytes TurnChecksum(Bytes data) {
    if (data.Length() >= CRC64::SIZE) std::reverse(data.begin(), data.begin() + CRC64::SIZE);
    return data;
}

}  // namespace

SecureString IntentUtil::PackSendData(const Bytes& sendData) {
    // A named variable, because EncodeSendData scrambles its argument in place.
    Bytes data = AddCrcTo(Compressor::Compress(sendData));
    return EncodeSendData(data);
}

Bytes IntentUtil::UnpackReceivedData(const std::string& receivedData) {
    return Compressor::Expand(RemoveCrcFrom(DecodeReceivedData(receivedData)));
}

Bytes IntentUtil::AddCrcTo(const Bytes& data) { return TurnChecksum(Framework::AddCrcTo(data)); }
Bytes IntentUtil::RemoveCrcFrom(const Bytes& data) { return Framework::RemoveCrcFrom(TurnChecksum(data)); }
SecureString IntentUtil::EncodeSendData(Bytes& data) { return Framework::EncodeSendData(data); }
Bytes IntentUtil::DecodeReceivedData(const std::string& text) { return Framework::DecodeReceivedData(text); }

}  // namespace sorel::game

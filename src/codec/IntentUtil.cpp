#include "codec/IntentUtil.h"

#include "codec/Base64.h"
#include "codec/CRC64.h"
#include "codec/Compressor.h"
#include "codec/EncodeUtil.h"
#include "codec/Encrypter.h"
#include "codec/SecureString.h"
#include "host/Settings.h"

namespace sorel::varnu::util {
namespace {

void Scramble(Bytes& data) { Encrypter::Encode(data, host::Settings::GetKey("packing-key")); }

}  // namespace

SecureString IntentUtil::PackSendData(const Bytes& sendData) {
    Bytes data = AddCrcTo(Compressor::Compress(sendData));
    return EncodeSendData(data);
}

Bytes IntentUtil::UnpackReceivedData(const std::string& receivedData) {
    return Compressor::Expand(RemoveCrcFrom(DecodeReceivedData(receivedData)));
}

Bytes IntentUtil::AddCrcTo(const Bytes& data) {
    Bytes result(CRC64::SIZE + data.Length());
    EncodeUtil::LongToByteAry(CRC64::GetValue(data), result, true);
    std::copy(data.begin(), data.end(), result.begin() + CRC64::SIZE);
    return result;
}

Bytes IntentUtil::RemoveCrcFrom(const Bytes& data) {
    if (data.Length() < CRC64::SIZE) throw FormatException("Packed data is shorter than its checksum.");
    const Bytes rest(data.begin() + CRC64::SIZE, data.end());
    if (EncodeUtil::ByteAryToLong(data, true) != CRC64::GetValue(rest))
        throw FormatException("Packed data is damaged, or was packed with another key.");
    return rest;
}

SecureString IntentUtil::EncodeSendData(Bytes& data) {
    Scramble(data);
    return Base64::Encode(data);
}

Bytes IntentUtil::DecodeReceivedData(const std::string& receivedData) {
    std::optional<Bytes> data = Base64::Decode(receivedData);
    if (!data) throw FormatException("Packed data is no Base64.");
    Scramble(*data);
    return *std::move(data);
}

}  // namespace sorel::varnu::util

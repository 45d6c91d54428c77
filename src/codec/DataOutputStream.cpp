#include "codec/DataOutputStream.h"

#include <fmt/format.h>

#include "base/runtime/Config.h"
#include "codec/StreamUtil.h"

namespace sorel::java::io {

void DataOutputStream::WriteBoolean(bool value) { StreamUtil::WriteBoolean(*this, value); }
void DataOutputStream::WriteByte(int value) { StreamUtil::WriteByte(*this, value); }
void DataOutputStream::WriteShort(int value) { StreamUtil::WriteShort(*this, value); }
void DataOutputStream::WriteInt(int value) { StreamUtil::WriteInt(*this, value); }
void DataOutputStream::WriteLong(int64_t value) { StreamUtil::WriteLong(*this, value); }
void DataOutputStream::WriteFloat(float value) { StreamUtil::WriteFloat(*this, value); }
void DataOutputStream::WriteDouble(double value) { StreamUtil::WriteDouble(*this, value); }

void DataOutputStream::WriteUTF(const std::string& text) {
    if (text.size() > 0xFFFF)
        throw ArgumentException(fmt::format("A text of {} bytes is too long for its 16-bit length.", text.size()));
    if (Config::SAVEDATA_LOCALIZE) StreamUtil::WriteTranslate(text);
    WriteShort(static_cast<int>(text.size()));
    Write(std::span(reinterpret_cast<const uint8_t*>(text.data()), text.size()));
}

}  // namespace sorel::java::io

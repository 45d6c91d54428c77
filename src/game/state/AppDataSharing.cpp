#include "base/runtime/Config.h"
#include "codec/Base64.h"
#include "codec/CRC64.h"
#include "codec/Compressor.h"
#include "codec/EncodeUtil.h"
#include "codec/Encrypter.h"
#include "game/AppPlugin.h"
#include "game/state/AppData.h"
#include "host/Settings.h"

namespace sorel::game {
namespace {

// The key has to be the same for all players, or their codes don't work for each other.
void Scramble(Bytes& frame) { Encrypter::Encode(frame, host::Settings::GetKey("transfer-key")); }

}  // namespace

std::string AppData::PasswordEncode(const Bytes& src) {
    const Bytes packed = Compressor::Compress(src);
    Bytes frame(CRC64::SIZE + packed.Length());
    std::ranges::copy(EncodeUtil::LongToByteAry(CRC64::GetValue(packed), true), frame.begin());
    std::ranges::copy(packed, frame.begin() + CRC64::SIZE);
    Scramble(frame);
    return Base64::Encode(frame);
}

// A packed byte holds eight at most, so the length of the code limits what it expands to.
Bytes AppData::PassworDecode(const std::string& src) {
    Bytes frame = Base64::Decode(src).value_or(Bytes());
    if (frame.Length() < CRC64::SIZE) throw FormatException("A transfer code is too short, or has foreign characters.");
    Scramble(frame);
    const Bytes packed(std::span<const uint8_t>(frame).subspan(CRC64::SIZE));
    const int64_t checksum = CRC64::GetValue(packed);
    if (checksum != EncodeUtil::ByteAryToLong(frame, false) && checksum != EncodeUtil::ByteAryToLong(frame, true)) {
        throw FormatException("A transfer code doesn't fit its checksum.");
    }
    return Compressor::Expand(packed);
}

bool AppData::CallTwitter(const std::string& title, const std::string& text) {
    AppPlugin::LaunchMailer(
        title,
        fmt::format("{}\n{}?gid={}&lh={}\n\n{}", Language::LT("「ソレル」はこちらから無料でダウンロードできます"),
                    host::Settings::Get("application-server"), Config::PID, Language::Japanese() ? "ja" : "en", text));
    return true;
}

}  // namespace sorel::game

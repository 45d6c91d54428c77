#include "codec/MD5.h"

#include "codec/Digest.h"

namespace sorel::varnu::util {

std::string MD5::GetValue(std::span<const uint8_t> bytes) { return Digest::Md5(bytes); }

}  // namespace sorel::varnu::util

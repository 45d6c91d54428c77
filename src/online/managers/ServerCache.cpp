#include "online/managers/ServerCache.h"

#include <fmt/format.h>

namespace sorel::varnu::system {

Ref<Image> ServerCache::LoadPicture(const Bytes& file) {
    const auto [width, height] = Image::GetAreaSize(file);
    if (std::min(width, height) < 1 || std::max(width, height) > LARGEST_SIDE) {
        throw FormatException(fmt::format("A server's picture of {} x {} pixels is refused.", width, height));
    }
    return Image::Load(file);
}

}  // namespace sorel::varnu::system

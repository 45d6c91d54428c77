/*
 * Measures a picture before decoding it, and turns a cached file that is missing or unusable into
 * null.
 */
#include "online/managers/ServerCache.h"

#include <fmt/format.h>

#include "core/Swallow.h"

namespace sorel::varnu::system {

Ref<Image> ServerCache::LoadPicture(const Bytes& file) {
    const auto [width, height] = Image::GetAreaSize(file);
    // A side of exactly 2048 still passes; 0 or 2049 throws before Image::Load decodes the file.
    if (std::min(width, height) < 1 || std::max(width, height) > LARGEST_SIDE) {
        throw FormatException(fmt::format("A server's picture of {} x {} pixels is refused.", width, height));
    }
    return Image::Load(file);
}

Ref<Image> ServerCache::LoadCachedPicture(const std::string& key) const {
    try {
        const std::optional<Bytes> file = GetPreferences(key);
        return file ? LoadPicture(*file) : nullptr;
    } catch (const std::exception& error) {
        Swallow(error, "The cached picture " + key);
        return nullptr;
    }
}

}  // namespace sorel::varnu::system

#pragma once

#include <algorithm>
#include <optional>
#include <string>

#include "graphics/image/Image.h"
#include "storage/Storage.h"

namespace sorel::varnu::system {

// A folder of the data folder, in which a service keeps what its server has sent.
class ServerCache {
public:
    constexpr explicit ServerCache(const char* folder) : folder_(folder) {}

    // File names come from the server's lists: one that could lead out of the folder must not be used.
    static bool IsSafeKey(const std::string& key) {
        const auto isOdd = [](unsigned char c) { return c < ' ' || c == 0x7F || c == '\\'; };
        return !key.empty() && key[0] != '/' && key.find("..") == std::string::npos && std::ranges::none_of(key, isOdd);
    }

    // Fetched just now or from the cache. One that would take a lot of memory is refused before it is decoded.
    static constexpr int LARGEST_SIDE = 2048;
    static Ref<Image> LoadPicture(const Bytes& file);
    // Null when it isn't there, or can't be used: then it is to be fetched anew.
    Ref<Image> LoadCachedPicture(const std::string& key) const;

    void PutPreferences(const std::string& key, const Bytes& data) const {
        Storage::Write(Storage::MEDIA_DATAFOLDER, false, folder_ + key, data);
    }
    std::optional<Bytes> GetPreferences(const std::string& key) const {
        return Storage::Read(Storage::MEDIA_DATAFOLDER, false, folder_ + key);
    }
    bool ExistPreferences(const std::string& key) const {
        return Storage::Exists(Storage::MEDIA_DATAFOLDER, folder_ + key);
    }

private:
    const char* folder_;  // ends in "/"
};

}  // namespace sorel::varnu::system

namespace sorel {
using varnu::system::ServerCache;
}

#pragma once

#include <mutex>
#include <string>
#include <string_view>
#include <unordered_map>

#include "app/canvas/InputDevices.h"
#include "core/Ref.h"

namespace sorel::varnu::util {

// The latest translations, so that a text that is drawn in every frame is translated once. For all threads.
class TranslateCache {
public:
    struct Key {
        InputDevices device;  // may change the wording
        bool tabCheck;
        std::string_view source;
        std::string_view args;

        bool operator==(const Key&) const = default;
    };

    Ref<const std::string> Get(const Key& key, int frame);  // null when it isn't known
    Ref<const std::string> Set(const Key& key, std::string result, int frame);
    void RemoveExpired(int frame);  // what nobody asked for in the last 19 frames
    void Clear();

private:
    struct Entry {
        std::string source, args;
        Ref<const std::string> result;
        int frame;
    };
    struct Hash {
        size_t operator()(const Key& key) const;
    };

    std::mutex mutex_;
    std::unordered_map<Key, Own<Entry>, Hash> entries_;  // the keys look into their entries
};

}  // namespace sorel::varnu::util

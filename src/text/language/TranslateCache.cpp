/*
 * Keeps finished translations by their source, arguments, device and tab check. Get renews the
 * frame of an entry, and RemoveExpired drops those that have gone unused for too long. One mutex
 * guards the map in all methods.
 */
#include "text/language/TranslateCache.h"

namespace sorel::varnu::util {
namespace {

constexpr int LIFE = 19;  // frames without use

}  // namespace

size_t TranslateCache::Hash::operator()(const Key& key) const {
    const std::hash<std::string_view> hash;
    return hash(key.source) * 31 + hash(key.args) * 7 + static_cast<size_t>(key.device) * 2 + (key.tabCheck ? 1 : 0);
}

Ref<const std::string> TranslateCache::Get(const Key& key, int frame) {
    const std::lock_guard lock(mutex_);
    const auto entry = entries_.find(key);
    if (entry == entries_.end()) return nullptr;
    entry->second->frame = frame;
    return entry->second->result;
}

Ref<const std::string> TranslateCache::Set(const Key& key, std::string result, int frame) {
    const auto text = MakeRef<const std::string>(std::move(result));
    Own<Entry> entry = MakeOwn<Entry>(Entry{std::string(key.source), std::string(key.args), text, frame});
    // The map's key must view the strings of the entry, which stay in place when its owner moves,
    // and not those of the caller, which may be gone later.
    const Key own{key.device, key.tabCheck, entry->source, entry->args};
    const std::lock_guard lock(mutex_);
    // If another thread has entered the same key meanwhile, its entry stays and this one is
    // dropped; the caller still gets its own text.
    entries_.try_emplace(own, std::move(entry));
    return text;
}

void TranslateCache::RemoveExpired(int frame) {
    const std::lock_guard lock(mutex_);
    // An entry last used in frame 10 stays through frame 29 and goes in frame 30.
    std::erase_if(entries_, [=](const auto& entry) { return frame - entry.second->frame > LIFE; });
}

void TranslateCache::Clear() {
    const std::lock_guard lock(mutex_);
    entries_.clear();
}

}  // namespace sorel::varnu::util

/*
 * Keeps the language in use behind a mutex and, for each thread, a chain of drafts that Current()
 * asks first, so that a draft is seen by its own thread alone until Install() passes it outward.
 */
#include "text/language/LanguageDraft.h"

#include <mutex>
#include <utility>

#include "text/language/TranslateCache.h"

namespace sorel::varnu::util {
namespace {

std::mutex mutex;

Ref<const LanguageData>& InUse() {
    static Ref<const LanguageData> data = MakeRef<LanguageData>();
    return data;
}

thread_local LanguageDraft* innermost = nullptr;

}  // namespace

LanguageDraft::LanguageDraft() : outer_(innermost), data_(MakeRef<LanguageData>(*Current())) {
    data_->cache = MakeRef<TranslateCache>();
    innermost = this;
}

LanguageDraft::~LanguageDraft() { innermost = outer_; }

void LanguageDraft::Install() {
    // The draft may still change: it keeps a copy of its own.
    const Ref<LanguageData> installed = std::exchange(data_, MakeRef<LanguageData>(*data_));
    installed->cache = MakeRef<TranslateCache>();
    if (outer_ != nullptr) {
        *outer_->data_ = *installed;
        return;
    }
    // Declared before the lock, so this reference to the replaced language is dropped only after
    // the mutex is free again.
    Ref<const LanguageData> old = installed;
    const std::lock_guard lock(mutex);
    std::swap(InUse(), old);
}

Ref<const LanguageData> LanguageDraft::Current() {
    if (innermost != nullptr) return innermost->data_;
    const std::lock_guard lock(mutex);
    return InUse();
}

}  // namespace sorel::varnu::util

#pragma once

#include "core/Ref.h"
#include "text/language/LanguageData.h"

namespace sorel::varnu::util {

// A language in the making, beginning as a copy of the current one. Until it is installed only the thread that makes it
// speaks it: this thread reads files and measures texts in it, while all others go on in the old one. A draft that goes
// away uninstalled has changed nothing.
//
//     LanguageDraft draft;
//     draft->translate = false;
//     draft.Install();
//
// A draft within another one is installed into that one. Drafts are for the UI thread.
class LanguageDraft {
public:
    LanguageDraft();
    ~LanguageDraft();
    LanguageDraft(const LanguageDraft&) = delete;
    LanguageDraft& operator=(const LanguageDraft&) = delete;

    LanguageData& operator*() const { return *data_; }
    LanguageData* operator->() const { return data_.Get(); }
    void Install();

    // The language that the calling thread speaks.
    static Ref<const LanguageData> Current();

private:
    LanguageDraft* outer_;
    Ref<LanguageData> data_;
};

}  // namespace sorel::varnu::util

#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/Array.h"

namespace sorel::varnu::util {

// The settings file of the installed languages: which may be chosen, and in which order they are listed. What it leaves
// out follows from the build's language.
class LanguageConfig {
public:
    enum Flag : int { Switch = 1, Create = 2, Disable = 4, Empty = 255 };  // Empty: not set

    struct Settings {
        std::string code_;  // lower case
        int priority_;      // higher is listed first; -1: not set
        int flag_;

        Settings(const std::string& code, int priority, int flag);
        bool Check(Flag flag) const { return (flag_ & flag) != 0; }
    };

    int version_ = 0;
    int flag_ = Empty;                // of the global section
    std::vector<Settings> settings_;  // in file order
    bool switchable_ = false;         // some language may be chosen
    bool creatable_ = false;
    bool enable_ = false;  // there are language packs at all

    void Load(const std::optional<Bytes>& src);
    Settings GetLanguageSettings(const std::string& code) const;
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::LanguageConfig;
}

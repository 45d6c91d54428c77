#pragma once

#include <optional>
#include <string>

#include "core/Array.h"

namespace sorel::game {

// Leaves a migration's data code with the player's linked account, and fetches it there. Both block. Without a link, or
// after a failure, they answer false or null.
class VarnuAccountConnect {
public:
    static VarnuAccountConnect& GetInstance();

    bool SendVarnuAccountMigData(const std::string& passward) const;
    std::optional<Array<std::string>> GetVarnuAccountMigData() const;  // three texts
};

}  // namespace sorel::game

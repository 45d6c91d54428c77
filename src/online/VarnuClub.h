#pragma once

#include <string>

namespace sorel::varnu::system {

// Who the makers' companion application is, with which install bonuses are exchanged.
class VarnuClub {
public:
    static constexpr const char* APP_NAME = "ヴァルヌクラブ";

    static std::string PACKAGE_NAME();
    static std::string CLASS_NAME() { return PACKAGE_NAME() + ".Main"; }
    static std::string LOBI_CLASS_NAME() { return PACKAGE_NAME() + ".LobiMain"; }
    static std::string SITE_URL();  // its guide, in the player's language

    static bool FinishActivity();  // false when it wasn't open
};

}  // namespace sorel::varnu::system

#pragma once

#include <string>

namespace sorel::varnu::system::appli {

// One of the makers' applications.
struct GameAppli {
    static constexpr int NOT_RELEASED = -1;

    int Pid = 0;
    std::string Language;  // "ja" or "en"; empty for all
    std::string Name;
    std::string AndPkg;
    int AndPrice = 0;
    int AndDate = NOT_RELEASED;
    std::string IOSPkg;
    std::string IOSId;
    int IOSPrice = 0;
    int IOSDate = NOT_RELEASED;

    bool IsReleaseAndroid() const { return AndDate != NOT_RELEASED; }
    bool IsReleaseIOS() const { return IOSDate != NOT_RELEASED; }
};

}  // namespace sorel::varnu::system::appli

namespace sorel {
using varnu::system::appli::GameAppli;
}

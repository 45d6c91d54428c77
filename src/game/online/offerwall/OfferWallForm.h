#pragma once

namespace sorel::game {

// The offer wall, and the window that turns its rewards into medals.
class OfferWallForm {
public:
    static void ShowOfferwall();   // unless it is open
    static bool AcquireBalance();  // true when it opened that window
};

}  // namespace sorel::game

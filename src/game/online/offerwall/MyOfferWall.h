/*
 * Sets up the offer wall with its key from the settings and a single placement, and shares one
 * instance of it.
 */
#pragma once

#include "game/online/offerwall/OfferWall.h"
#include "host/Settings.h"

namespace sorel::game {

// The game's offer wall. It has no movies.
class MyOfferWall : public OfferWall {
public:
    static constexpr const char* OFFEREALL_NAME = "GetFreeCoin";

    MyOfferWall() : OfferWall(host::Settings::Get("offer-wall-key"), OFFEREALL_NAME, true) {}

    static MyOfferWall& GetInstance() { return *Instance(); }
    static const Ref<MyOfferWall>& Instance() {
        // The Ref is never deleted, so the wall lives until the process ends.
        static const Ref<MyOfferWall>& wall = *new Ref<MyOfferWall>(MakeRef<MyOfferWall>());
        return wall;
    }
};

}  // namespace sorel::game

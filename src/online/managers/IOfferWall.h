#pragma once

#include "core/Ref.h"

namespace sorel::varnu::system::offerwall::ui {

// The offer wall, as far as the server client drives it.
class IOfferWall {
public:
    virtual ~IOfferWall() = default;

    virtual void CallBalance() = 0;

    inline static Ptr<IOfferWall> component;  // the application's, if it has one; UI thread only
};

}  // namespace sorel::varnu::system::offerwall::ui

namespace sorel {
using varnu::system::offerwall::ui::IOfferWall;
}

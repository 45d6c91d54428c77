#pragma once

#include "core/Ref.h"
#include "storage/ResourceManager.h"

namespace sorel::gallery {

// A small package that is made in code: a slime that hops over eight frames, its shadow and a spark that shines over
// it, and the nine pieces of a window.
struct SampleSprites {
    enum { SLIME, WINDOW };

    SampleSprites();

    ResourceManager package;
};

}  // namespace sorel::gallery

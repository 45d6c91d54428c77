#pragma once

#include <string>

#include "graphics/image/Image.h"
#include "storage/ResourceManager.h"

namespace sorel::game {

// An image with a count of its life, and the packages whose images may give up their pictures while they aren't drawn.
class LifeImage : public Image {
public:
    static void AddLifeImage(const ResourceManager& package);  // a debug build lets them expire at once
    static void AllUnuseImage();                               // from now on all that were added expire

    int life_ = 0;
};

}  // namespace sorel::game

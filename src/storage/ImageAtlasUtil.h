#pragma once

#include <string>
#include <vector>

#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::varnu::ui {
class Image;
}

namespace sorel::varnu::util {

// An archive of record store 1 and the side of the atlases that its images go into; below 0 for none.
struct AtlasArchive {
    int rsId;
    int atlasSize;

    bool operator==(const AtlasArchive&) const = default;
};

// Keeps the layouts of the image atlases from one start to the next, so that the images needn't be packed again.
class ImageAtlasUtil {
public:
    // Reads what Save wrote. False when it can't be read or was made for other archives or sizes; the next Save is for
    // those of the list in any case.
    static bool Load(const Bytes& dat, const std::vector<AtlasArchive>& list);

    // Whether the layouts find all their images among the given ones, whose names differ.
    static bool Check(const std::vector<Ref<ui::Image>>& imgs);

    // Creates the atlases of the layouts. False when there are none, or they can't be created.
    static bool SetHint();

    // The atlas into which the layouts put an image of that full name; -1 for none.
    static int GetAtlasIndex(const std::string& name);

    static Bytes Save();  // the layouts of the atlases that now exist
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::AtlasArchive;
using varnu::util::ImageAtlasUtil;
}  // namespace sorel

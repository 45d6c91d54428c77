#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "packer/Picture.h"

namespace sorel::packer {

class Cache;

// Enlarged and labelled: the pictures that a source makes, or the animations of a folder, each with the frames that
// differ and a red dot on its origin. With names, only those whose name begins like one of them.
Picture DrawContactSheet(const std::filesystem::path& source, const std::vector<std::string>& names, int zoom,
                         const Cache* cache);

}  // namespace sorel::packer

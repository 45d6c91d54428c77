#pragma once

#include <filesystem>

#include "packer/ArchiveWriter.h"

namespace sorel::packer {

// What the folder "world" of the sources becomes, by its path in the package and not yet enciphered: the tables
// (together with what lies in "Data/xls.dat"), the maps, the battle effects and the templates of language packs.
// Nothing when there is no such folder. Throws a SourceError for what can't be read, and for what would hang or break
// the game.
FileMap PackWorld(const std::filesystem::path& sources);

}  // namespace sorel::packer

#pragma once

#include <filesystem>

#include "packer/ArchiveWriter.h"

namespace sorel::packer {

// The lists of a package say which number each picture, animation and sound has: a number, a tab, the file and its
// options, one item a line; empty lines and lines that begin with "#" are for people. Checks the lists among the files
// and makes them ready for the program. A picture or animation that a list leaves out is drawn as the placeholder of
// its kind, "missing.png" or "missing.seb", since asking for a number that isn't there fails. The folder is where the
// lists' sources lie.
void FinishLists(const std::filesystem::path& folder, const FileMap& placeholders, FileMap& files);

}  // namespace sorel::packer

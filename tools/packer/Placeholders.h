#pragma once

#include <string>
#include <vector>

#include "packer/ArchiveWriter.h"

namespace sorel::packer {

// A converter says that one of its pictures waits for an artist. The mark lies among its files, so that it is cached
// with them, and the packer takes it out.
void MarkPlaceholder(const std::string& name, FileMap& files);
std::vector<std::string> TakePlaceholderMarks(FileMap& files);

}  // namespace sorel::packer

#pragma once

#include <map>
#include <string>

#include "core/Array.h"

namespace sorel::packer {

// Files by name, in the order in which they are packed.
using FileMap = std::map<std::string, Bytes>;

// A resource archive of these files, as JarInflater reads it.
Bytes WriteArchive(const FileMap& files);

}  // namespace sorel::packer

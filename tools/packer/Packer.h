#pragma once

#include <filesystem>

#include "packer/ArchiveWriter.h"

namespace sorel::packer {

// The packaged files of a tree of sources, by their path. A folder whose name ends in ".dat" or ".bytes" becomes an
// archive of that name; all other folders stay folders. Files at the top aren't packaged, nor is the folder
// "placeholder": it has what stands for missing pictures and animations. Archives at the top of "Data", and their
// variants for a screen or a language, are enciphered with the key, and "Data/filelist" names all that lies in "Data".
// Throws a SourceError for what is wrong with a source.
FileMap Pack(const std::filesystem::path& sources, const Bytes& key);

// Makes a folder hold exactly these files and touches only what differs; how many it changed. Throws a SourceError
// when that would delete files of a folder that is no package.
int WriteFolder(const std::filesystem::path& folder, const FileMap& files);

// Whether a folder of that name becomes an archive.
bool IsArchive(const std::string& name);

Bytes ReadFile(const std::filesystem::path& path);

}  // namespace sorel::packer

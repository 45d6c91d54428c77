#pragma once

#include <filesystem>
#include <vector>

#include "packer/ArchiveWriter.h"

namespace sorel::packer {

class Cache;

// The packaged files of a tree of sources, by their path. A folder whose name ends in ".dat" or ".bytes" becomes an
// archive of that name; all other folders stay folders. Files at the top aren't packaged, nor is the folder
// "placeholder": it has what stands for missing pictures and animations. Archives at the top of "Data", and their
// variants for a screen or a language, are enciphered with the key, and "Data/filelist" names all that lies in "Data".
// Throws a SourceError for what is wrong with a source. The pictures that still wait for an artist are told as well.
FileMap Pack(const std::filesystem::path& sources, const Bytes& key, const Cache* cache = nullptr,
             std::vector<std::filesystem::path>* placeholders = nullptr);

// The files of one archive or folder, to look at. What its lists leave out is empty.
FileMap PackAlone(const std::filesystem::path& folder, const Cache* cache);

// Makes a folder hold exactly these files and touches only what differs; how many it changed. Throws a SourceError
// when that would delete files of a folder that is no package.
int WriteFolder(const std::filesystem::path& folder, const FileMap& files);

// Whether a folder of that name becomes an archive.
bool IsArchive(const std::string& name);

Bytes ReadFile(const std::filesystem::path& path);

}  // namespace sorel::packer

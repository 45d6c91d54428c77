#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "packer/Converter.h"

namespace sorel::packer {

// The translations of the texts that stand in the code, by their path below the folder. Throws a SourceError for two
// different ones of one text.
FileMap ReadTranslations(const std::filesystem::path& folder);

// Says of each row of "text.txt" whose text the code no longer has, where it is. Nothing without the code's folder.
std::vector<std::string> FindUnusedTranslations(const std::filesystem::path& sources,
                                                const std::filesystem::path& code);

}  // namespace sorel::packer

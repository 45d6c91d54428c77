#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "packer/Converter.h"

namespace sorel::packer {

// What slow converters made before, found by content: the source, the files that it read, and the converter's code.
// Several checkouts and packers may share one folder. What can't be stored or read back is just made again.
class Cache {
public:
    explicit Cache(std::filesystem::path folder) : folder_(std::move(folder)) {}

    static std::filesystem::path UserFolder();  // empty for a user without a home

    FileMap Convert(const Source& source, const std::string& codeFolder, const packer::Convert& convert) const;
    void DropUnused() const;  // what nobody has asked for in a month

    static void NoteRead(const std::filesystem::path& file);  // ReadFile tells what the running converter reads

private:
    std::optional<FileMap> Load(const std::string& key) const;
    void Store(const std::string& key, const FileMap& files) const;

    std::filesystem::path folder_;
};

}  // namespace sorel::packer

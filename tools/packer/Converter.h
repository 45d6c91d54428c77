#pragma once

#include <filesystem>
#include <functional>
#include <string>

#include "packer/ArchiveWriter.h"

namespace sorel::packer {

class Cache;

// A file that a person wrote or drew.
struct Source {
    std::filesystem::path path;  // for messages, and for what lies beside it
    std::string name;            // within its archive or folder
    Bytes data;
    const FileMap* beside = nullptr;  // what the other sources of the folder became, for those that come last
};

// Turns a source into the files that the program reads, and adds them. Throws a SourceError for what is wrong with it.
using Convert = std::function<void(const Source& source, FileMap& files)>;

// Registers the converter of a kind of source by the ending of its name. Sources without one are packed as they are.
//
//     const Converter SPRITES(".sprite", [](const Source& source, FileMap& files) { … }, Converter::LAST);
struct Converter {
    enum Turn { FIRST, LAST, CHECK };

    // A slow converter's results are cached. It must read other files only through ReadFile, on the thread that called
    // it, and its code must lie at the top of tools/packer or in the folder that is named here.
    struct Cached {
        std::string codeFolder;
    };

    Converter(const std::string& ending, Convert convert, Turn turn = FIRST);
    Converter(const std::string& ending, Convert convert, Cached cached);

    static Turn GetTurn(const std::filesystem::path& path);
    static FileMap Run(const Source& source, const Cache* cache);  // on any thread
};

// The name with another ending.
std::string WithEnding(const std::string& name, const std::string& ending);

}  // namespace sorel::packer

/*
 * Gives a test its own folder of source files and packs them into the folder from which the game
 * reads its packaged files. Constructing a Sandbox empties the sources and sets the key and the
 * settings for the whole process, so it has to come before anything that reads packaged files.
 * After that the order is Source for each file, then Pack, then loading.
 */
#pragma once

#include <filesystem>
#include <fstream>
#include <string>

#include "Swallowed.h"
#include "base/runtime/Config.h"
#include "codec/Encrypter.h"
#include "core/Array.h"
#include "host/Files.h"
#include "packer/Packer.h"
#include "storage/AssetReader.h"

namespace sorel {

inline Bytes ToBytes(const std::string& text) { return Bytes(text.begin(), text.end()); }
inline std::string ToText(const Bytes& bytes) { return std::string(bytes.begin(), bytes.end()); }

// Packaged files that the test packs from sources, and the settings of the game.
class Sandbox {
public:
    // The same key packs the files and is given to Encrypter; with two different keys the game
    // couldn't read what was packed.
    const Bytes key = ToBytes("a key for tests");
    const std::filesystem::path sources = std::filesystem::path(host::Files::Root()) / "sources";
    const std::filesystem::path package = std::filesystem::path(host::Files::Root()) / "package";

    Sandbox() {
        // Sources left by an earlier test would otherwise be packed again. Where a test has put a
        // symbolic link here, the link is removed and not the folder it points to.
        std::filesystem::remove_all(sources);
        std::filesystem::create_directories(sources);
        host::Files::SetPackageFolder(package);
        varnu::util::Encrypter::SetEncryptionKey(key);
        AssetReader::SetSecurity({}, true);
        Config::HOST_EDITOR = false;
        Config::DEBUG = false;
        Config::PRINT = false;
        AllowSwallowed("No resource assmbly.");  // the framework's own archives aren't packed here
    }

    void Source(const std::string& name, const std::string& content) const {
        std::filesystem::create_directories((sources / name).parent_path());
        // Binary mode keeps line ends and packed data byte for byte on every platform.
        std::ofstream(sources / name, std::ios::binary) << content;
    }
    int Pack() const { return packer::WriteFolder(package, packer::Pack(sources, key)); }
};

}  // namespace sorel

#pragma once

#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>

#include "base/Array.h"
#include "base/Config.h"
#include "codec/Encrypter.h"
#include "host/Files.h"
#include "packer/Packer.h"
#include "storage/AssetReader.h"

namespace sorel {

inline Bytes ToBytes(const std::string& text) { return Bytes(text.begin(), text.end()); }
inline std::string ToText(const Bytes& bytes) { return std::string(bytes.begin(), bytes.end()); }

// A device of its own: an empty data folder, and packaged files that the test packs from sources.
class Sandbox {
public:
    const Bytes key = ToBytes("a key for tests");
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("sorel-" + std::to_string(getpid()));
    const std::filesystem::path sources = folder / "sources";

    Sandbox() {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(sources);
        host::Files::SetRoot(folder / "root");
        host::Files::SetPackageFolder(folder / "package");
        varnu::util::Encrypter::SetEncryptionKey(key);
        AssetReader::SetSecurity({}, true);
        Config::HOST_EDITOR = false;
        Config::DEBUG = false;
        Config::PRINT = false;
    }
    ~Sandbox() { std::filesystem::remove_all(folder); }

    void Source(const std::string& name, const std::string& content) const {
        std::filesystem::create_directories((sources / name).parent_path());
        std::ofstream(sources / name, std::ios::binary) << content;
    }
    int Pack() const { return packer::WriteFolder(folder / "package", packer::Pack(sources, key)); }
};

}  // namespace sorel

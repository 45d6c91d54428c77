// packer SOURCES PACKAGE: packs the tree of sources into the folder that the program reads.
// packer --list ARCHIVE…: the names and sizes of what archives hold.
// packer --unpack ARCHIVE FOLDER: the files themselves.
#include <cstdio>
#include <filesystem>
#include <string>
#include <vector>

#include "codec/Encrypter.h"
#include "host/Settings.h"
#include "packer/Packer.h"
#include "packer/SourceError.h"
#include "storage/JarInflater.h"

using namespace sorel;

namespace {

Bytes RecordKey() { return host::Settings::GetKey("record-key"); }

JarInflater Open(const std::string& file) {
    Bytes data = packer::ReadFile(file);
    try {
        return JarInflater(data);
    } catch (const Exception&) {
        varnu::util::Encrypter::Decode(data, RecordKey());
    }
    try {
        return JarInflater(std::move(data));
    } catch (const Exception&) {
        throw packer::SourceError(file, 0, "is no archive, or was packed with another key");
    }
}

void List(const std::string& file) {
    const JarInflater archive = Open(file);
    std::printf("%s\n", file.c_str());
    for (const std::string& name : archive.GetFiles()) std::printf("%10lld  %s\n", archive.GetSize(name), name.c_str());
}

void Unpack(const std::string& file, const std::string& folder) {
    if (std::filesystem::exists(folder)) throw Exception(folder + " exists already");
    const JarInflater archive = Open(file);
    packer::FileMap files;
    for (const std::string& name : archive.GetFiles()) files[name] = archive.GetData(name).value();
    packer::WriteFolder(folder, files);
}

}  // namespace

int main(int count, char** texts) {
    const std::vector<std::string> arguments(texts + 1, texts + count);
    try {
        if (arguments.size() >= 2 && arguments[0] == "--list") {
            for (size_t i = 1; i < arguments.size(); i++) List(arguments[i]);
        } else if (arguments.size() == 3 && arguments[0] == "--unpack") {
            Unpack(arguments[1], arguments[2]);
        } else if (arguments.size() == 2) {
            const packer::FileMap files = packer::Pack(arguments[0], RecordKey());
            const int changes = packer::WriteFolder(arguments[1], files);
            std::printf("%zu files packed, %d changed\n", files.size(), changes);
        } else {
            std::fprintf(stderr, "packer SOURCES PACKAGE\npacker --list ARCHIVE...\npacker --unpack ARCHIVE FOLDER\n");
            return 2;
        }
        return 0;
    } catch (const std::exception& e) {
        std::fprintf(stderr, "%s\n", e.what());
        return 1;
    }
}

// packer SOURCES PACKAGE: packs the tree of sources into the folder that the program reads.
// packer --placeholders SOURCES: the pictures that still wait for an artist.
// packer --sheet SOURCE PICTURE.png [ZOOM] [NAME…]: a contact sheet of a source's pictures or an archive's sprites.
// packer --list ARCHIVE…: the names and sizes of what archives hold.
// packer --unpack ARCHIVE FOLDER: the files themselves.
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "codec/Encrypter.h"
#include "host/Settings.h"
#include "packer/Cache.h"
#include "packer/ContactSheet.h"
#include "packer/Packer.h"
#include "packer/SourceError.h"
#include "packer/tables/Translations.h"
#include "storage/JarInflater.h"

using namespace sorel;

namespace {

// Packing and opening must use the same key, so both get it here.
Bytes RecordKey() { return host::Settings::GetKey("record-key"); }

// Takes plain and encrypted archives alike: it tries the bytes as they are, and only if that fails
// decodes them in place and tries again.
JarInflater Open(const std::string& file) {
    Bytes data = packer::ReadFile(file);
    try {
        // Not moved, as the data is still needed if this attempt fails.
        return JarInflater(data);
    } catch (const Exception&) {
        varnu::util::Encrypter::Decode(data, RecordKey());
    }
    try {
        return JarInflater(std::move(data));
    } catch (const Exception&) {
        // A wrong key and a file of another kind both show only as a second failure, so the
        // message names both.
        throw packer::SourceError(file, 0, "is no archive, or was packed with another key");
    }
}

void List(const std::string& file) {
    const JarInflater archive = Open(file);
    std::printf("%s\n", file.c_str());
    for (const std::string& name : archive.GetFiles()) std::printf("%10lld  %s\n", archive.GetSize(name), name.c_str());
}

void Unpack(const std::string& file, const std::string& folder) {
    // Refused before anything is read, so that unpacked files don't mix with those of an existing
    // folder.
    if (std::filesystem::exists(folder)) throw Exception(folder + " exists already");
    const JarInflater archive = Open(file);
    packer::FileMap files;
    // All files are gathered in memory first; if one can't be read, the folder isn't written.
    for (const std::string& name : archive.GetFiles()) files[name] = archive.GetData(name).value();
    packer::WriteFolder(folder, files);
}

// Null if there is no user folder, and callers must expect that. Otherwise all calls share the one
// cache.
const packer::Cache* UserCache() {
    static const packer::Cache cache(packer::Cache::UserFolder());
    return packer::Cache::UserFolder().empty() ? nullptr : &cache;
}

void Pack(const std::string& sources, const std::string& package) {
    std::vector<std::filesystem::path> placeholders;
    // Everything is packed before the package is touched, so an error in a source leaves the old
    // package as it was.
    const packer::FileMap files = packer::Pack(sources, RecordKey(), UserCache(), &placeholders);
    const int changes = packer::WriteFolder(package, files);
    if (UserCache() != nullptr) UserCache()->DropUnused();
    // The program's code is looked for beside the sources: for "game/sources" in "game/src".
    // Unused translations are only reported and don't change the exit code.
    for (const std::string& row :
         packer::FindUnusedTranslations(sources, std::filesystem::path(sources).parent_path() / "src")) {
        std::fprintf(stderr, "%s\n", row.c_str());
    }
    std::printf("%zu files packed, %d changed, %zu placeholders\n", files.size(), changes, placeholders.size());
}

void ListPlaceholders(const std::string& sources) {
    std::vector<std::filesystem::path> placeholders;
    // Goes through the whole packing just to fill the list; the packed files are dropped and no
    // package is written.
    packer::Pack(sources, RecordKey(), UserCache(), &placeholders);
    for (const std::filesystem::path& path : placeholders) std::printf("%s\n", path.c_str());
}

// The names are taken by value because a leading zoom is removed from them.
void DrawSheet(const std::string& source, const std::string& file, std::vector<std::string> names) {
    constexpr int MAX_ZOOM = 16;
    int zoom = 3;
    // A first name of digits alone is the zoom: "20" is cut to 16 and "0" raised to 1, while "4x"
    // stays a name. A picture whose name is a number must therefore come after a zoom.
    if (!names.empty() && names[0].find_first_not_of("0123456789") == std::string::npos) {
        zoom = std::clamp(std::atoi(names[0].c_str()), 1, MAX_ZOOM);
        names.erase(names.begin());
    }
    const Bytes png = packer::DrawContactSheet(source, names, zoom, UserCache()).EncodePng();
    std::ofstream stream(file, std::ios::binary);
    stream.write(reinterpret_cast<const char*>(png.data()), png.Length());
    // Closed before the check, because buffered bytes may fail only when they are written out. The
    // check also catches a file that couldn't be opened.
    stream.close();
    if (!stream) throw packer::SourceError(file, 0, "can't be written");
}

}  // namespace

// Exits with 0 after success, 1 after an error in the work and 2 after a call that fits no form.
int main(int count, char** texts) {
    const std::vector<std::string> arguments(texts + 1, texts + count);
    try {
        if (arguments.size() >= 2 && arguments[0] == "--list") {
            for (size_t i = 1; i < arguments.size(); i++) List(arguments[i]);
        } else if (arguments.size() == 3 && arguments[0] == "--unpack") {
            Unpack(arguments[1], arguments[2]);
        } else if (arguments.size() >= 3 && arguments[0] == "--sheet") {
            DrawSheet(arguments[1], arguments[2], {arguments.begin() + 3, arguments.end()});
        } else if (arguments.size() == 2 && arguments[0] == "--placeholders") {
            ListPlaceholders(arguments[1]);
        } else if (arguments.size() == 2) {
            // Must stay behind the options: "--placeholders SOURCES" has two arguments as well and
            // would be taken for a source and a package.
            Pack(arguments[0], arguments[1]);
        } else {
            std::fprintf(stderr,
                         "packer SOURCES PACKAGE\npacker --placeholders SOURCES\n"
                         "packer --sheet SOURCE PICTURE.png [ZOOM] [NAME...]\n"
                         "packer --list ARCHIVE...\npacker --unpack ARCHIVE FOLDER\n");
            return 2;
        }
        return 0;
    } catch (const std::exception& e) {
        std::fprintf(stderr, "%s\n", e.what());
        return 1;
    }
}

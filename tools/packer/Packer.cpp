/*
 * Builds the package from a tree of sources and brings a folder on disk in line with it.
 * TreePacker converts the sources that need no neighbours in parallel, then walks the folders from
 * the inside out, turning some into archives and prefixing the files of the others with the
 * folder's name. Pack runs it for the placeholders and then for the whole tree, adds the world,
 * enciphers, writes the file list and drops what isn't packaged. WriteFolder then compares the
 * result with what lies on disk.
 */
#include "packer/Packer.h"

#include <algorithm>
#include <fstream>
#include <set>
#include <vector>

#include "codec/Encrypter.h"
#include "packer/Cache.h"
#include "packer/ListFile.h"
#include "packer/Parallel.h"
#include "packer/Placeholders.h"
#include "packer/SourceError.h"
#include "packer/tables/PackWorld.h"

namespace fs = std::filesystem;

namespace sorel::packer {

bool IsArchive(const std::string& name) { return name.ends_with(".dat") || name.ends_with(".bytes"); }

Bytes ReadFile(const fs::path& path) {
    Cache::NoteRead(path);
    std::ifstream stream(path, std::ios::binary);
    if (!stream) throw SourceError(path, 0, "can't be read");
    Bytes data(static_cast<int>(fs::file_size(path)));
    stream.read(reinterpret_cast<char*>(data.data()), data.Length());
    return data;
}

namespace {

constexpr const char* FILE_LIST = "Data/filelist";

// What editors and file managers leave behind.
bool IsStray(const std::string& name) { return name.starts_with('.') || name.ends_with('~'); }

// The program deciphers the archives that it asks for without a folder. It may find a variant for the screen or the
// language then, which lies in one.
bool IsEnciphered(const fs::path& file) {
    // An archive without folders passes too, since all_of is true for an empty path. So "a.dat"
    // and "drawable-x/a.dat" are enciphered, "sub/a.dat" isn't.
    const fs::path folders = file.parent_path();
    return IsArchive(file) && std::all_of(folders.begin(), folders.end(), [](const fs::path& folder) {
               return folder.string().starts_with("drawable-") || folder.extension() == ".lproj";
           });
}

// PackTree may be called again on the same object: each call converts its tree afresh, while the
// placeholder paths add up.
class TreePacker {
public:
    explicit TreePacker(const Cache* cache) : cache_(cache) {}

    FileMap PackTree(const fs::path& folder) {
        ConvertFirstTurn(folder);
        return PackFolder(folder);
    }

    FileMap missing;  // what stands for the numbers that a list leaves out
    std::vector<fs::path> placeholders;

private:
    void ConvertFirstTurn(const fs::path& tree) {
        std::vector<fs::path> paths;
        for (auto entry = fs::recursive_directory_iterator(tree); entry != end(entry); ++entry) {
            if (IsStray(entry->path().filename())) {
                // Keeps the walk out of stray folders, which PackFolder skips as well.
                entry.disable_recursion_pending();
            } else if (!entry->is_directory() && Converter::GetTurn(*entry) == Converter::FIRST) {
                // Makes an empty entry for each path before the threads start. The workers then
                // only look up and fill their own entry, and the map itself doesn't change under
                // them.
                converted_[paths.emplace_back(*entry)];
            }
        }
        // Directories are listed in no certain order. As ForEachInParallel throws the failure with
        // the lowest number, sorting makes it the same source that is reported at each run.
        std::ranges::sort(paths);
        ForEachInParallel(paths.size(), [&](size_t i) { converted_.at(paths[i]) = Convert(paths[i], nullptr); });
    }

    FileMap Convert(const fs::path& path, const FileMap* beside) const {
        return Converter::Run({path, path.filename(), ReadFile(path), beside}, cache_);
    }

    FileMap PackFolder(const fs::path& folder) {
        // The set sorts by turn and then by path, so a source that Convert handles here can see in
        // "files" what the ones before it made.
        std::set<std::pair<Converter::Turn, fs::path>> sources;
        for (const fs::directory_entry& entry : fs::directory_iterator(folder)) {
            sources.emplace(Converter::GetTurn(entry.path()), entry.path());
        }

        FileMap files;
        for (const auto& [turn, path] : sources) {
            const std::string name = path.filename();
            if (IsStray(name)) continue;
            if (!fs::is_directory(path)) {
                // The results of the first turn are moved out, not copied; both walks start from
                // the same folder, so their paths match as keys.
                Add(path, turn == Converter::FIRST ? std::move(converted_[path]) : Convert(path, &files), files);
                continue;
            }
            FileMap inner = PackFolder(path);
            if (IsArchive(name)) {
                files[name] = WriteArchive(inner);
            } else {
                for (auto& [file, data] : inner) files[name + "/" + file] = std::move(data);
            }
        }
        // Comes after the loop, when all files of the folder are known, and before the caller
        // packs them into an archive, so that the archive gets the finished lists.
        FinishLists(folder, missing, files);
        return files;
    }

    // Two sources that make the same name are an error; otherwise the later one would silently
    // replace the earlier, as when "island.pixels" stands beside another source of "island.png".
    void Add(const fs::path& source, FileMap results, FileMap& files) {
        for (const std::string& name : TakePlaceholderMarks(results))
            placeholders.push_back(source.parent_path() / name);
        for (auto& [name, data] : results) {
            if (files.contains(name))
                throw SourceError(source, 0, "makes \"" + name + "\", which another file makes too");
            files[name] = std::move(data);
        }
    }

    const Cache* cache_;
    std::map<fs::path, FileMap> converted_;
};

}  // namespace

FileMap PackAlone(const fs::path& folder, const Cache* cache) {
    TreePacker packer(cache);
    // Empty files stand in as placeholders, so that gaps in a list don't make FinishList throw.
    packer.missing = {{"missing.png", {}}, {"missing.seb", {}}};
    return packer.PackTree(folder);
}

FileMap Pack(const fs::path& sources, const Bytes& key, const Cache* cache, std::vector<fs::path>* placeholders) {
    if (!fs::is_directory(sources)) throw SourceError(sources, 0, "is no folder of sources");
    const std::string data = "Data/";
    TreePacker packer(cache);
    // While the placeholders themselves are packed, "missing" is still empty, so a picture list
    // among them may have no gaps. Without this folder the same holds for all picture and
    // animation lists.
    if (fs::exists(sources / "placeholder")) packer.missing = packer.PackTree(sources / "placeholder");

    FileMap files = packer.PackTree(sources);
    if (placeholders != nullptr) *placeholders = std::move(packer.placeholders);
    for (auto& [name, archive] : PackWorld(sources)) files[name] = std::move(archive);
    std::string list;
    // Names are listed relative to "Data", one a line: "Data/sub/a.dat" becomes "sub/a.dat".
    // IsEnciphered needs that shorter name too, as "Data" itself would count as a folder.
    for (auto& [name, content] : files) {
        if (!name.starts_with(data)) continue;
        const std::string file = name.substr(data.size());
        if (IsEnciphered(file)) varnu::util::Encrypter::Encode(content, key);
        list += file + "\n";
    }
    files[FILE_LIST] = Bytes(list.begin(), list.end());
    // At the top, "notes.txt" goes while "icon.png" and archives stay. The folders "placeholder"
    // and "world" go only now, after their contents have been used.
    std::erase_if(files, [](const auto& file) {
        // Beside the archives lie remarks, and the window's own pictures.
        const bool isRemark =
            file.first.find('/') == std::string::npos && !IsArchive(file.first) && !file.first.ends_with(".png");
        return isRemark || file.first.starts_with("placeholder/") || file.first.starts_with("world/");
    });
    return files;
}

int WriteFolder(const fs::path& folder, const FileMap& files) {
    fs::create_directories(folder);
    const bool isPackage = fs::exists(folder / FILE_LIST);
    // All stale files are gathered before the first is removed. A foreign file thus stops the run
    // with nothing deleted, and the directory isn't changed while it is walked. A new or empty
    // folder has none and passes without a file list. Folders that become empty stay.
    std::vector<fs::path> stale;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder)) {
        const fs::path& path = entry.path();
        if (entry.is_directory() || files.contains(path.lexically_relative(folder))) continue;
        if (!isPackage) throw SourceError(path, 0, "would be deleted, though it wasn't packed; is the folder right?");
        stale.push_back(path);
    }
    int changes = static_cast<int>(stale.size());
    for (const fs::path& path : stale) fs::remove(path);
    for (const auto& [name, data] : files) {
        const fs::path path = folder / name;
        if (fs::exists(path) && ReadFile(path) == data) continue;
        fs::create_directories(path.parent_path());
        std::ofstream stream(path, std::ios::binary);
        stream.write(reinterpret_cast<const char*>(data.data()), static_cast<std::streamsize>(data.size()));
        // Closing flushes what is still buffered, so a full disk may only show here; the check has
        // to come after it.
        stream.close();
        if (!stream) throw SourceError(path, 0, "can't be written");
        changes++;
    }
    return changes;
}

}  // namespace sorel::packer

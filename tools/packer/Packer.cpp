#include "packer/Packer.h"

#include <fstream>
#include <set>

#include "codec/Encrypter.h"
#include "packer/Converter.h"
#include "packer/ListFile.h"
#include "packer/SourceError.h"

namespace fs = std::filesystem;

namespace sorel::packer {

Bytes ReadFile(const fs::path& path) {
    std::ifstream stream(path, std::ios::binary);
    if (!stream) throw SourceError(path, 0, "can't be read");
    Bytes data(static_cast<int>(fs::file_size(path)));
    stream.read(reinterpret_cast<char*>(data.data()), data.Length());
    return data;
}

namespace {

bool IsArchive(const std::string& name) { return name.ends_with(".dat") || name.ends_with(".bytes"); }

// What editors and file managers leave behind.
bool IsStray(const std::string& name) { return name.starts_with('.') || name.ends_with('~'); }

FileMap PackFolder(const fs::path& folder, const FileMap& placeholders) {
    std::set<std::pair<Converter::Turn, fs::path>> sources;
    for (const fs::directory_entry& entry : fs::directory_iterator(folder)) {
        sources.emplace(Converter::GetTurn(entry.path()), entry.path());
    }

    FileMap files;
    for (const auto& [turn, path] : sources) {
        const std::string name = path.filename();
        if (IsStray(name)) continue;
        if (!fs::is_directory(path)) {
            Converter::Run({path, name, ReadFile(path), &files}, files);
            continue;
        }
        FileMap inner = PackFolder(path, placeholders);
        if (IsArchive(name)) {
            files[name] = WriteArchive(inner);
        } else {
            for (auto& [file, data] : inner) files[name + "/" + file] = std::move(data);
        }
    }
    FinishLists(folder, placeholders, files);
    return files;
}

}  // namespace

FileMap Pack(const fs::path& sources, const Bytes& key) {
    const std::string data = "Data/";
    const fs::path placeholder = sources / "placeholder";
    const FileMap placeholders = fs::exists(placeholder) ? PackFolder(placeholder, {}) : FileMap();

    FileMap files = PackFolder(sources, placeholders);
    std::string list;
    for (auto& [name, content] : files) {
        if (!name.starts_with(data)) continue;
        const std::string file = name.substr(data.size());
        if (IsArchive(file) && file.find('/') == std::string::npos) varnu::util::Encrypter::Encode(content, key);
        list += file + "\n";
    }
    files[data + "filelist"] = Bytes(list.begin(), list.end());
    std::erase_if(files, [](const auto& file) {
        const bool isRemark = file.first.find('/') == std::string::npos && !IsArchive(file.first);
        return isRemark || file.first.starts_with("placeholder/");
    });
    return files;
}

int WriteFolder(const fs::path& folder, const FileMap& files) {
    int changes = 0;
    fs::create_directories(folder);
    std::set<fs::path> stale;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder)) {
        if (!entry.is_directory()) stale.insert(entry.path());
    }
    for (const auto& [name, data] : files) {
        const fs::path path = folder / name;
        if (stale.erase(path) > 0 && ReadFile(path) == data) continue;
        fs::create_directories(path.parent_path());
        std::ofstream stream(path, std::ios::binary);
        stream.write(reinterpret_cast<const char*>(data.data()), static_cast<std::streamsize>(data.size()));
        stream.close();
        if (!stream) throw SourceError(path, 0, "can't be written");
        changes++;
    }
    for (const fs::path& path : stale) fs::remove(path);
    return changes + static_cast<int>(stale.size());
}

}  // namespace sorel::packer

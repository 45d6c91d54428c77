/*
 * Finds stored results in two steps: a source's key leads to the names of the files it read, and
 * these names with their present content lead to the result. If either step misses, Convert runs
 * the converter while NoteRead gathers the paths that it reads, and then stores both entries. Load
 * renews the time of an entry that it finds, and DropUnused goes by that time.
 */
#include "packer/Cache.h"

#include <unistd.h>

#include <cstdlib>
#include <fstream>
#include <sstream>

#include "codec/MD5.h"
#include "core/Guard.h"
#include "packer/Packer.h"

namespace fs = std::filesystem;

namespace sorel::packer {

namespace {

// A line for each source file of the packer: its digest and its path. The build writes it.
constexpr const char* CODE =
#include "packer-code.inc"
    ;

constexpr auto KEPT_UNUSED = std::chrono::days(30);

// Null except while Convert runs a converter on this thread, so that other reads leave no trace
// and converters on several threads don't mix theirs.
thread_local FileMap* readFiles = nullptr;  // by their path; the names alone count

std::string Digest(std::string_view text) {
    return MD5::GetValue({reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}
std::string Digest(const Bytes& data) { return MD5::GetValue({data.data(), data.size()}); }

std::string CodeOf(const std::string& folder) {
    std::istringstream lines(CODE);
    std::string code;
    for (std::string line; std::getline(lines, line);) {
        // A line without a slash is a file at the top of the packer. The space before the folder
        // ties the match to the start of the path, so a folder of that name further down doesn't
        // count.
        if (line.find('/') == std::string::npos || line.find(" " + folder + "/") != std::string::npos) code += line;
    }
    return code;
}

std::string ResultKey(std::string sourceKey, const fs::path& folder, const FileMap& read) {
    for (const auto& [name, nothing] : read) {
        // A file that isn't there adds just its name, so creating or deleting it changes the key
        // as an edit does.
        sourceKey += name + (fs::is_regular_file(folder / name) ? Digest(ReadFile(folder / name)) : "");
    }
    return Digest(sourceKey);
}

}  // namespace

fs::path Cache::UserFolder() {
    const char* caches = std::getenv("XDG_CACHE_HOME");
    // The XDG rules have a relative path here ignored, so HOME decides then.
    if (caches != nullptr && *caches == '/') return fs::path(caches) / "sorel-packer";
    const char* home = std::getenv("HOME");
    return home != nullptr ? fs::path(home) / ".cache/sorel-packer" : fs::path();
}

void Cache::NoteRead(const fs::path& file) {
    if (readFiles != nullptr) (*readFiles)[file];
}

// A source's key finds the names of the files that it read; with their content it finds the result.
FileMap Cache::Convert(const Source& source, const std::string& codeFolder, const packer::Convert& convert) const {
    const fs::path folder = source.path.parent_path().lexically_normal();
    const std::string key = Digest(CodeOf(codeFolder) + source.name + Digest(source.data));
    if (const std::optional<FileMap> read = Load(key)) {
        // The names may be known while the result is not, for instance after one of the files read
        // was edited. Then the converter runs again.
        if (std::optional<FileMap> result = Load(ResultKey(key, folder, *read))) return std::move(*result);
    }

    FileMap result, paths, read;
    const fs::file_time_type start = fs::file_time_type::clock::now();
    {
        readFiles = &paths;
        // The pointer must not outlive paths, a local of this call, even when the converter
        // throws.
        const Guard stop([] { readFiles = nullptr; });
        convert(source, result);
    }
    // Relative to the source's folder, so that checkouts in different places come to the same key.
    for (const auto& [path, nothing] : paths) read[fs::path(path).lexically_normal().lexically_relative(folder)];
    const std::string resultKey = ResultKey(key, folder, read);
    for (const auto& [path, nothing] : paths) {
        if (fs::last_write_time(path) > start) return result;  // edited meanwhile, so the key isn't this result's
    }
    Store(resultKey, result);
    Store(key, read);
    return result;
}

// An entry is the number of its files, then for each its size, its name and its content.
std::optional<FileMap> Cache::Load(const std::string& key) const {
    std::error_code error;
    const uintmax_t length = fs::file_size(folder_ / key, error);
    std::ifstream stream(folder_ / key, std::ios::binary);
    size_t count = 0;
    if (error || !(stream >> count)) return std::nullopt;
    FileMap files;
    for (size_t size = 0; count > 0; count--) {
        std::string name;
        // A size beyond that of the whole entry shows damage and is turned down before memory is
        // taken for it. The ignored character is the blank between size and name.
        if (!(stream >> size) || size > length || !std::getline(stream.ignore(), name)) return std::nullopt;
        Bytes& data = files[name] = Bytes(static_cast<int>(size));
        if (!stream.read(reinterpret_cast<char*>(data.data()), data.Length())) return std::nullopt;
    }
    fs::last_write_time(folder_ / key, fs::file_time_type::clock::now(), error);
    return files;
}

void Cache::Store(const std::string& key, const FileMap& files) const {
    std::error_code error;
    fs::create_directories(folder_, error);
    // Written under a name of its own and renamed when complete, so that a reader doesn't meet
    // half an entry and threads don't write into each other's drafts.
    const fs::path draft = folder_ / (key + "." + std::to_string(gettid()));
    std::ofstream stream(draft, std::ios::binary);
    stream << files.size();
    for (const auto& [name, data] : files) {
        // One file "a.seb" that holds "hello" is stored as "1", a new line, "5 a.seb", a new line
        // and the five bytes.
        stream << '\n' << data.size() << ' ' << name << '\n';
        stream.write(reinterpret_cast<const char*>(data.data()), data.Length());
    }
    stream.close();
    // Closing flushes the stream, so only now does its state tell of a full disk. A draft that
    // failed stays behind until DropUnused finds it old enough.
    if (stream) fs::rename(draft, folder_ / key, error);
}

void Cache::DropUnused() const {
    std::error_code error;
    const fs::file_time_type limit = fs::file_time_type::clock::now() - KEPT_UNUSED;
    for (const fs::directory_entry& entry : fs::directory_iterator(folder_, error)) {
        // When the time can't be read, the call returns the earliest one there is, which would
        // pass for old without the look at the error.
        if (entry.last_write_time(error) < limit && !error) fs::remove(entry, error);
    }
}

}  // namespace sorel::packer

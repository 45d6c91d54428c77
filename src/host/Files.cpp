/*
 * Resolves relative paths against one root folder and turns system errors into exceptions. A write
 * goes to a temporary file beside its target, is flushed, and is then renamed over it, so readers
 * meet the old content or the new. The root and package folders are looked up on first use and
 * then kept for the whole process, so SetRoot and SetPackageFolder belong before the first access.
 */
#include "host/Files.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <pwd.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <cstdlib>
#include <cstring>
#include <filesystem>

#include "core/Guard.h"

namespace sorel::host {
namespace {

namespace fs = std::filesystem;

// Ends the name of a file that isn't whole yet.
constexpr std::string_view UNFINISHED = ".part";

// Must match the names that Write makes: "~", the target's name, six random characters and the
// ending.
bool IsUnfinished(const fs::path& path) {
    const std::string name = path.filename().string();
    return name.starts_with('~') && name.ends_with(UNFINISHED);
}

// What a process that was killed left behind. A fresh one may be another program's, which is still writing.
bool RemoveLeftovers() {
    std::error_code error;
    const auto yesterday = fs::file_time_type::clock::now() - std::chrono::hours(24);
    for (fs::recursive_directory_iterator it(Files::Root(), error), end; !error && it != end; it.increment(error)) {
        // An error in here is overwritten by the increment, so one stubborn file doesn't stop the
        // sweep; only a failure to walk on does.
        if (IsUnfinished(it->path()) && it->last_write_time(error) < yesterday) fs::remove(it->path(), error);
    }
    return true;
}

// Empty until the folder is known. The string is never destroyed, so it still works while other
// statics are torn down at exit.
std::string& RootSlot() {
    static std::string& root = *new std::string;
    return root;
}

std::string& PackageSlot() {
    static std::string& folder = *new std::string;
    return folder;
}

std::string FindRoot() {
    // A relative value is passed over, for it would depend on the folder the program was started
    // in.
    if (const char* data = std::getenv("XDG_DATA_HOME"); data != nullptr && *data == '/') {
        return std::string(data) + "/sorel";
    }
    return Files::Home() + "/.local/share/sorel";
}

// An absolute path replaces the root, as the path's / operator does.
fs::path Resolve(const std::string& path) { return fs::path(Files::Root()) / path; }

// Takes the error as a value because the formatting in here could change errno.
[[noreturn]] void Fail(const char* action, const fs::path& path, int error) {
    const std::string text = fmt::format("{} {}: {}", action, path.string(), std::strerror(error));
    if (error == EACCES || error == EPERM || error == EROFS) throw AccessDeniedException(text);
    throw IOException(text);
}

void Check(const char* action, const fs::path& path, const std::error_code& error) {
    if (error) Fail(action, path, error.value());
}

std::optional<Bytes> ReadFile(const fs::path& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) {
        // ENOTDIR means that a plain file stands where the path needs a folder, so the file can't
        // exist either.
        if (errno == ENOENT || errno == ENOTDIR) return std::nullopt;
        Fail("Reading", path, errno);
    }
    const Guard close([&] { ::close(file); });
    struct stat info;
    if (fstat(file, &info) != 0) Fail("Reading", path, errno);
    // Opening a folder for reading succeeds, so it has to be told apart here.
    if (S_ISDIR(info.st_mode)) return std::nullopt;
    Bytes data(static_cast<int>(info.st_size));
    size_t done = 0;
    while (done < data.size()) {
        const ssize_t count = read(file, data.data() + done, data.size() - done);
        if (count < 0 && errno != EINTR) Fail("Reading", path, errno);
        // The file became shorter since fstat; the Resize below drops the unread rest.
        if (count == 0) break;
        if (count > 0) done += static_cast<size_t>(count);
    }
    data.Resize(static_cast<int>(done));
    return data;
}

void WriteAll(int file, const fs::path& path, const Bytes& data) {
    for (size_t done = 0; done < data.size();) {
        // A write may take only part of the data, and a signal may interrupt it, so the loop goes
        // on from what was done.
        const ssize_t count = write(file, data.data() + done, data.size() - done);
        if (count < 0 && errno != EINTR) Fail("Writing", path, errno);
        if (count > 0) done += static_cast<size_t>(count);
    }
    // Has to come before the rename, or after a power cut the new name could stand for content
    // that never reached the disk.
    if (fsync(file) != 0) Fail("Writing", path, errno);
}

// Until then the new name of a file can still be lost.
void FlushFolder(const fs::path& folder) {
    const int file = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (file < 0) return;
    fsync(file);
    close(file);
}

}  // namespace

std::optional<Bytes> Files::Read(const std::string& path) { return ReadFile(Resolve(path)); }

void Files::Write(const std::string& path, const Bytes& data) {
    const fs::path target = Resolve(path);
    std::error_code error;
    fs::create_directories(target.parent_path(), error);
    Check("Making the folder of", target, error);

    // Runs once per process, at the first write, and sweeps the root that is set at that moment.
    [[maybe_unused]] static const bool cleaned = RemoveLeftovers();
    // In the target's own folder, since a rename can't cross file systems.
    std::string name = (target.parent_path() / "~").string() + target.filename().string() + "XXXXXX";
    name += UNFINISHED;
    // Fills in the X characters within name and needs the length of the ending to find them. The
    // file is made readable and writable for its owner only, and the target takes that over.
    const int file = mkostemps(name.data(), static_cast<int>(UNFINISHED.size()), O_CLOEXEC);
    if (file < 0) Fail("Writing", target, errno);
    bool renamed = false;
    // Removes the temporary file when anything below throws. After the rename its name is gone and
    // there is nothing to remove.
    const Guard removeRest([&] {
        if (!renamed) unlink(name.c_str());
    });
    {
        const Guard close([&] { ::close(file); });
        WriteAll(file, target, data);
    }
    if (rename(name.c_str(), target.c_str()) != 0) Fail("Writing", target, errno);
    renamed = true;
    FlushFolder(target.parent_path());
}

bool Files::Exists(const std::string& path) {
    std::error_code error;
    return fs::exists(Resolve(path), error);
}

bool Files::IsFolder(const std::string& path) {
    std::error_code error;
    return fs::is_directory(Resolve(path), error);
}

int64_t Files::Size(const std::string& path) {
    std::error_code error;
    const auto size = fs::file_size(Resolve(path), error);
    // Any failure gives -1, not just a missing file.
    return error ? -1 : static_cast<int64_t>(size);
}

void Files::CreateFolder(const std::string& path) {
    std::error_code error;
    fs::create_directories(Resolve(path), error);
    Check("Making the folder", Resolve(path), error);
}

void Files::Copy(const std::string& from, const std::string& to) {
    const std::optional<Bytes> data = Read(from);
    // Read also gives none for a folder, so copying one with this call fails as if it were
    // missing.
    if (!data) Fail("Copying", Resolve(from), ENOENT);
    Write(to, *data);
}

void Files::CopyFolder(const std::string& from, const std::string& to) {
    CreateFolder(to);
    std::error_code error;
    // Merges into the target: files of the same name are overwritten, others there stay. It
    // bypasses Write, so a stop midway leaves a part of the files copied.
    fs::copy(Resolve(from), Resolve(to), fs::copy_options::recursive | fs::copy_options::overwrite_existing, error);
    Check("Copying", Resolve(from), error);
}

void Files::Delete(const std::string& path) {
    std::error_code error;
    // A path that doesn't exist counts as deleted and is no error.
    fs::remove_all(Resolve(path), error);
    Check("Deleting", Resolve(path), error);
}

std::vector<std::string> Files::List(const std::string& folder) {
    const fs::path root = Resolve(folder);
    std::vector<std::string> files;
    std::error_code error;
    // A missing folder, or a plain file, gives an empty list and no exception.
    if (!fs::is_directory(root, error)) return files;
    fs::recursive_directory_iterator it(root, error);
    Check("Listing", root, error);
    while (it != fs::recursive_directory_iterator()) {
        const std::string name = it->path().lexically_relative(root).string();
        if (it->is_regular_file(error) && !IsUnfinished(it->path())) files.push_back(name);
        it.increment(error);
        Check("Listing", root, error);
    }
    // The file system gives its entries in no fixed order.
    std::sort(files.begin(), files.end());
    return files;
}

std::string Files::DataPath() { return Root() + "/data/data/sorel/files"; }
std::string Files::TemporaryPath() { return Root() + "/data/data/sorel/cache"; }

std::optional<Bytes> Files::ReadPackaged(const std::string& name) { return ReadFile(fs::path(PackageFolder()) / name); }

std::string Files::Root() {
    if (RootSlot().empty()) RootSlot() = FindRoot();
    return RootSlot();
}

// Made absolute at once, so a later change of the working folder doesn't move the root.
void Files::SetRoot(const std::string& folder) { RootSlot() = fs::absolute(folder).lexically_normal().string(); }

bool Files::LockRoot() {
    std::error_code ignored;  // a folder that can't be made holds no saves; the first write tells the player
    fs::create_directories(Root(), ignored);
    // The lock is on the folder itself, which works on a read-only disk too. It goes with the process.
    const int folder = open(Root().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    // Only a lock held elsewhere gives false; any other failure lets the program run. The
    // descriptor stays open because closing it would release the lock, and a second call in the
    // same process would find the folder taken.
    return folder < 0 || flock(folder, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

// A launcher may start the game without HOME. The last folder is at least still there after a reboot.
std::string Files::Home() {
    if (const char* home = std::getenv("HOME"); home != nullptr && *home == '/') return home;
    const passwd* account = getpwuid(getuid());
    // The account may have no entry, as can happen in a container.
    return account != nullptr && *account->pw_dir == '/' ? account->pw_dir : "/var/tmp";
}

std::string Files::PackageFolder() {
    // Found beside the program's own binary, wherever it was started from: /opt/sorel/game gives
    // /opt/sorel/package.
    if (PackageSlot().empty()) PackageSlot() = (fs::read_symlink("/proc/self/exe").parent_path() / "package").string();
    return PackageSlot();
}

void Files::SetPackageFolder(const std::string& folder) { PackageSlot() = fs::absolute(folder).string(); }

}  // namespace sorel::host

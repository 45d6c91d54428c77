#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/Array.h"

namespace sorel::host {

// The device refuses access to a file.
struct AccessDeniedException : IOException {
    using IOException::IOException;
};

// The file system as the device gives it. Relative paths start at the root folder, never at the folder that the
// program was started in. Where access is refused a call throws an AccessDeniedException, else an IOException.
class Files {
public:
    static std::optional<Bytes> Read(const std::string& path);  // none when there is no such file
    // The file is replaced whole or not at all, whenever the program or the machine stops. Makes missing folders.
    static void Write(const std::string& path, const Bytes& data);
    static bool Exists(const std::string& path);
    static bool IsFolder(const std::string& path);
    static int64_t Size(const std::string& path);  // -1 when there is no such file
    static void CreateFolder(const std::string& path);
    static void Copy(const std::string& from, const std::string& to);
    static void CopyFolder(const std::string& from, const std::string& to);  // with everything in it
    static void Delete(const std::string& path);                             // a folder with everything in it
    // Every file below the folder, relative to it and in order. Files that are still being written are left out.
    static std::vector<std::string> List(const std::string& folder);

    // The application's own folders, absolute and in the device's form: …/data/data/<name>/files.
    static std::string DataPath();
    static std::string TemporaryPath();

    // What is packaged with the program, read-only. The name is tried as it stands.
    static std::optional<Bytes> ReadPackaged(const std::string& name);

    // The user's data folder unless set; a test sets a folder of its own.
    static std::string Root();
    static void SetRoot(const std::string& folder);
    static bool LockRoot();     // for as long as this program runs; false when another one has it
    static std::string Home();  // of the person who plays
    static std::string PackageFolder();
    static void SetPackageFolder(const std::string& folder);
};

}  // namespace sorel::host

#pragma once

#include <optional>
#include <string>

#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::varnu::io {

// The system's only door to files: a handle on one storage medium. Names are relative to the medium's folder and stay
// inside it; a name that leads out of it, or names the folder itself, throws an ArgumentException. Access that the
// system refuses throws a NotPermitException with a text for the player. A missing file is no failure.
class Storage {
public:
    enum : int {
        MEDIA_MEMORY = 0,       // not provided
        MEDIA_DATAFOLDER = 1,   // what the system writes for itself
        MEDIA_HEAP = 2,         // byte arrays by name, for the life of the process
        MEDIA_RESOURCE = 3,     // packaged files, read-only
        MEDIA_RECORDSTORE = 4,  // record files
    };
    enum : int { ACCESS_UIM = 1, ACCESS_PLATFORM = 2, ACCESS_SERIES = 4 };
    enum : int { SHARE_APPLICATION = 8, SHARE_CONTENTS_PROVIDER = 16 };

    static void Setup(int access, int share, const std::string& root);

    // Null for a medium that isn't provided. Security has no effect. The assembly name puts the handle into the folder
    // of that application.
    static Ref<Storage> Open(int media, bool security, const std::string& assemblyName = {});

    // The folder of medium 1 or 4, without an application's own folder; empty for the others.
    static std::string GetFolder(int media);

    // One call each on a handle of its own.
    static std::optional<Bytes> Read(int media, bool security, const std::string& filename);
    static void Write(int media, bool security, const std::string& filename, const Bytes& data);
    static bool Exists(int media, const std::string& filename);
    static void Delete(int media, const std::string& filename);

    // Whether a name has at most eight characters and three after its last point.
    static bool _filenameCheck(const std::string& filename);

    Storage(std::string folder, int media);

    std::optional<Bytes> Read(const std::string& filename) const;

    // Replaces the file whole: after a crash or on a full disk the old content is still there. A name that ends in "/"
    // only makes that folder.
    void Write(const std::string& filename, const Bytes& data) const;

    // A name that ends in "/" means a folder; deleting it deletes everything in it.
    bool Exists(const std::string& filename) const;
    void Delete(const std::string& filename) const;

    int GetSize(const std::string& filename) const;  // -1 when there is no such file

    // Every file of the medium, those of subfolders included, relative to its folder. Empty on read-only media.
    Array<std::string> GetFiles() const;

    void Close();

    int Media() const { return media_; }
    const std::string& Folder() const { return folder_; }

private:
    std::string folder_;
    int media_;
};

}  // namespace sorel::varnu::io

namespace sorel {
using varnu::io::Storage;
}

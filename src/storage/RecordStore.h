#pragma once

#include <optional>
#include <string>

#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::varnu::io {

class RecordMedium;
class RecordStoreListener;

// Numbered binary records in numbered stores, one enciphered and checksummed file a record. Store 0 holds the saves.
// Store 1 is read-only: its records are the packaged archives of the list given with SetResourceFiles.
class RecordStore {
public:
    // Opens the medium anew. Needed whenever Config::ROOT_FOLDER changes; stores opened before keep theirs.
    static bool Setup();
    static bool CreateRecordStore() { return Setup(); }

    // An assembly name opens the records of that application, a key replaces the system's own.
    static RecordStore OpenRecordStore(int rsId);
    static RecordStore OpenRecordStore(int rsId, const std::string& assemblyName,
                                       std::optional<Bytes> encryptionKey = {});
    explicit RecordStore(int rsId);

    // One past the highest record number.
    int GetNumRecords() const;
    bool ExistRecord(int rcId) const;

    // The number of the new record; -1 on store 1.
    int AddRecord(int size) const;
    int AddRecord(const Bytes& data) const;

    // Replaces the record whole; a failed write leaves the old one. Failures of the medium pass to the caller.
    void WriteRecord(int rcId, const Bytes& data) const;

    // A missing or empty record is an empty array. Throws an IllegalFileException when the record is damaged or was
    // written with another key.
    Bytes ReadRecord(int rcId) const;

    void RemoveLastRecord() const;
    void RemoveAllRecord() const;       // of all stores that share the folder
    int GetRecordSize(int rcId) const;  // of the file; -1 when there is none
    void CloseRecordStore() const {}
    void Dispose() const {}

    int GetSizeAvailable() const { return 1048576; }
    int GetCapacity() const { return 1048576; }
    int GetSize() const { return 0; }
    int GetRecordInfoSize() const { return 33; }
    int GetDataWriteSize(int size) const { return size + 9; }

    static void WriteRecord(int rsId, int rcId, const Bytes& data);
    static Bytes ReadRecord(int rsId, int rcId);

    static std::string GetFileName(int rsId, int rcId);
    static void SetListener(Ptr<RecordStoreListener> listener);
    static Ptr<RecordStoreListener> GetListener();

    // The archives of store 1, by record number. An empty name is a gap, and opening it an ArgumentException.
    static void SetResourceFiles(const Array<std::string>& files);
    static void RegistResource(int id, const std::string& file);
    static int CreateResource(const std::string& file);
    static std::string GetResourceFile(int id);

    // Records may live in the device's native preferences instead of files; nothing switches that on. What an older
    // installation left there is moved to files at every start.
    static void SetPreferenceMode(bool use);
    static void PreferencesToFile();
    static void FileToPreferences();

    // One copy of a record, as it is stored.
    static bool IsSupportsBackup();
    static std::string GetBackupFileName(int rsId, int rcId);
    static bool Backup(int rsId, int rcId);
    static bool Restore(int rsId, int rcId);
    static bool ExistBackup(int rsId, int rcId);
    Bytes ReadBackup(int rcId) const;  // as ReadRecord

    // All records of store 0 in one piece, but for the excluded numbers.
    static Bytes ReadAllRecords(const Array<int>& exclude, bool compress);
    static void WriteAllRecords(const Bytes& data);  // writes none of them when the data is damaged

private:
    RecordStore(int rsId, Ref<RecordMedium> medium, std::optional<Bytes> encryptionKey);
    Bytes ReadFile(const std::string& name) const;

    int rsId_;
    Ref<RecordMedium> medium_;
    std::optional<Bytes> encryptionKey_;
};

}  // namespace sorel::varnu::io

namespace sorel {
using varnu::io::RecordStore;
}

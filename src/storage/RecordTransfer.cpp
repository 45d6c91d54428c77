// Moving, copying and exporting whole records.
#include "base/runtime/Config.h"
#include "base/runtime/IllegalFileException.h"
#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/Compressor.h"
#include "codec/StreamUtil.h"
#include "core/Swallow.h"
#include "platform/bridge/VarnuPlugin.h"
#include "storage/RecordMedium.h"
#include "storage/RecordStore.h"
#include "storage/Storage.h"

namespace sorel::varnu::io {

namespace {

// Record numbers of a store run from 0 to 999. WriteAllRecords uses this as its upper limit, and
// PreferencesToFile takes numbers apart by the same 1000.
constexpr int MAX_RECORDS = 1000;  // of a store

Ref<Storage> RecordFolder() { return Storage::Open(Storage::MEDIA_RECORDSTORE, true); }

// Moves every record that the other side lacks, unless there are only a few keys at all.
void MoveRecords(const Array<std::string>& names, const std::function<void(const std::string&)>& move) {
    if (names.Length() < 4) return;
    for (const std::string& name : names) {
        // A name without a record number belongs to something else and stays where it is.
        if (!RecordMedium::Number(name)) continue;
        // Each record has its own try, so one that fails is logged and the rest are still moved.
        try {
            move(name);
        } catch (const std::exception& e) {
            SwallowAsError(e, "The record " + name + " could not be moved.");
        }
    }
}

}  // namespace

void RecordStore::SetPreferenceMode(bool use) {
    // The request counts only on Android outside the editor. Elsewhere the flag ends up false even
    // when use is true, and the records stay in files.
    RecordMedium::UsePreference = use && Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && !Config::HOST_EDITOR;
}

void RecordStore::PreferencesToFile() {
    if (RecordMedium::UsePreference) return;
    const std::vector<std::string> keys = VarnuPlugin::GetPreferenceKeys();
    const Ref<Storage> folder = RecordFolder();
    MoveRecords(Array<std::string>(keys.begin(), keys.end()), [&](const std::string& key) {
        const std::optional<Bytes> data = VarnuPlugin::GetPreference(key);
        // The optional can be read unchecked, because MoveRecords has already skipped the keys
        // without a number.
        const int number = *RecordMedium::Number(key);
        // The number holds store and record together: 2005 becomes record 5 of store 2.
        const std::string name = RecordMedium::Name(number / 1000, number % 1000);
        // A file that exists wins over the preference.
        if (data && !data->empty() && !folder->Exists(name)) folder->Write(name, *data);
        // The key goes even when nothing was written, because the file was there or the value was
        // empty. When Write throws, this line isn't reached, and the record waits in the
        // preferences for another try.
        VarnuPlugin::RemovePreference(key);
    });
}

void RecordStore::FileToPreferences() {
    if (!RecordMedium::UsePreference) return;
    const Ref<Storage> folder = RecordFolder();
    MoveRecords(folder->GetFiles(), [&](const std::string& name) {
        const std::optional<Bytes> data = folder->Read(name);
        if (data && !data->empty() && !VarnuPlugin::GetPreference(name)) VarnuPlugin::PutPreference(name, *data);
        // As in the other direction, the source goes last, so a failed put leaves the file in
        // place.
        folder->Delete(name);
    });
}

bool RecordStore::IsSupportsBackup() {
    return !RecordMedium::UsePreference &&
           (Config::APPLI_TYPE == Config::APPLITYPE_ANDROID || Config::APPLI_TYPE == Config::APPLITYPE_IPHONE);
}

std::string RecordStore::GetBackupFileName(int rsId, int rcId) {
    std::string name = GetFileName(rsId, rcId);
    // The suffix goes before the last point: "a.bin" becomes "a_backup.bin". Without a point rfind
    // gives npos, which min turns into the length, so the suffix lands at the end.
    return name.insert(std::min(name.rfind('.'), name.size()), "_backup");
}

bool RecordStore::Backup(int rsId, int rcId) {
    if (!IsSupportsBackup()) return false;
    const Ref<Storage> folder = RecordFolder();
    const std::optional<Bytes> data = folder->Read(GetFileName(rsId, rcId));
    // An empty or missing record must not replace an earlier backup.
    if (!data || data->empty()) return false;
    folder->Write(GetBackupFileName(rsId, rcId), *data);
    return true;
}

bool RecordStore::Restore(int rsId, int rcId) {
    if (!ExistBackup(rsId, rcId)) return false;
    const Ref<Storage> folder = RecordFolder();
    const std::string backup = GetBackupFileName(rsId, rcId);
    const std::optional<Bytes> data = folder->Read(backup);
    if (!data || data->empty()) return false;
    folder->Write(GetFileName(rsId, rcId), *data);
    // Restoring uses the backup up, so a second call returns false until Backup has run again. It
    // is deleted only after the write, so a write that throws leaves it there.
    folder->Delete(backup);
    return true;
}

bool RecordStore::ExistBackup(int rsId, int rcId) {
    return IsSupportsBackup() && RecordFolder()->Exists(GetBackupFileName(rsId, rcId));
}

Bytes RecordStore::ReadAllRecords(const Array<int>& exclude, bool compress) {
    const RecordStore store = OpenRecordStore(0);
    ByteArrayOutputStream body;
    for (int i = 0, count = store.GetNumRecords(); i < count; i++) {
        if (std::find(exclude.begin(), exclude.end(), i) != exclude.end()) continue;
        StreamUtil::WriteInt(body, i);
        // A missing record goes in as an empty one. A damaged one makes ReadRecord throw, which
        // ends the whole export.
        StreamUtil::Write(body, store.ReadRecord(i), true);
    }
    ByteArrayOutputStream result;
    // The flag stands before the body and is never compressed itself, since WriteAllRecords needs
    // it to decide whether to expand the rest.
    StreamUtil::WriteByte(result, compress ? 1 : 0);
    result.Write(compress ? Compressor::Compress(body.ToByteArray()) : body.ToByteArray());
    return result.ToByteArray();
}

void RecordStore::WriteAllRecords(const Bytes& data) {
    if (data.empty()) throw IllegalFileException("There are no records in empty data.");
    Bytes body(std::span<const uint8_t>(data).subspan(1));
    // Any flag but 1 means a plain body.
    if (data[0] == 1) body = Compressor::Expand(body);

    std::vector<std::pair<int, Bytes>> records;  // all are read before the first is written
    ByteArrayInputStream stream(body);
    while (stream.Available() > 0) {
        const int rcId = StreamUtil::ReadInt(stream);
        // The range is checked before anything is written, so a wild number can't make the loop
        // below create records without end.
        if (rcId < 0 || rcId >= MAX_RECORDS) throw IllegalFileException("There is no record " + std::to_string(rcId));
        records.emplace_back(rcId, StreamUtil::Read(stream, true).value_or(Bytes()));
    }
    const RecordStore store = OpenRecordStore(0);
    // Records up to the wanted number are created empty first: with two records in the store and
    // number 5 to write, 2 to 5 are added. Records that the data doesn't name keep their content,
    // and of two entries with the same number the later one stays.
    for (const auto& [rcId, record] : records) {
        while (store.GetNumRecords() <= rcId) store.AddRecord(0);
        store.WriteRecord(rcId, record);
    }
}

}  // namespace sorel::varnu::io

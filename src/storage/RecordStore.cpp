#include "storage/RecordStore.h"

#include <algorithm>
#include <mutex>

#include "app/form/Dialog.h"
#include "base/runtime/Config.h"
#include "base/runtime/IllegalFileException.h"
#include "codec/ByteArrayInputStream.h"
#include "codec/CRC64.h"
#include "codec/EncodeUtil.h"
#include "codec/Encrypter.h"
#include "codec/StreamUtil.h"
#include "storage/RecordMedium.h"
#include "storage/Storage.h"

namespace sorel::varnu::io {

namespace {

Ref<RecordMedium> rootMedium;
Ptr<RecordStoreListener> writeErrorListener;

std::mutex resourceFilesMutex;
std::optional<Array<std::string>> resourceFiles;  // the archives of store 1

bool IsMapped(int rsId) {
    const std::lock_guard lock(resourceFilesMutex);
    return rsId == 1 && resourceFiles;
}

Ref<RecordMedium> OpenMedium(const std::string& assemblyName) {
    return MakeRef<RecordMedium>(Storage::Open(Storage::MEDIA_RECORDSTORE, true, assemblyName));
}

void Encipher(Bytes& content, const std::optional<Bytes>& key) {
    if (key) {
        Encrypter::Encode(content, *key);
    } else {
        Encrypter::Encode(content);
    }
}

void StoreTestData(const Bytes& save) {
    const RecordMedium medium(
        MakeRef<Storage>(Storage::GetFolder(Storage::MEDIA_RECORDSTORE), Storage::MEDIA_RECORDSTORE));
    ByteArrayInputStream stream(std::span<const uint8_t>(save).subspan(4));
    for (int i = StreamUtil::ReadInt(stream); i > 0; i--) {
        const std::string name = StreamUtil::ReadString(stream).value_or("");
        medium.Write(name, StreamUtil::Read(stream, true).value_or(Bytes()));
    }
}

// A development build may start from packaged saves.
void OfferTestData() {
    static bool offered = false;
    if (offered) return;
    offered = true;
    constexpr std::string_view MARK = "TEST";
    const std::optional<Bytes> save = Storage::Read(Storage::MEDIA_RESOURCE, true, "save.bin");
    if (!save || save->size() < MARK.size() || !std::equal(MARK.begin(), MARK.end(), save->begin())) return;

    ui::Dialog dialog(ui::Dialog::DIALOG_YESNO, "確認");
    dialog.SetText("テストデータを使いますか？");
    dialog.Show([save](int answer) {
        if (answer == ui::Dialog::BUTTON_YES) StoreTestData(*save);
    });
}

}  // namespace

bool RecordStore::Setup() {
    rootMedium = OpenMedium("");
    return true;
}

RecordStore::RecordStore(int rsId) : RecordStore(rsId, rootMedium, std::nullopt) {}
RecordStore::RecordStore(int rsId, Ref<RecordMedium> medium, std::optional<Bytes> encryptionKey)
    : rsId_(rsId), medium_(std::move(medium)), encryptionKey_(std::move(encryptionKey)) {}

RecordStore RecordStore::OpenRecordStore(int rsId) {
    const RecordStore store(rsId);
    if (Config::DEBUG && !Config::HOST_EDITOR && rsId == 0 && store.GetNumRecords() == 0) OfferTestData();
    return store;
}

RecordStore RecordStore::OpenRecordStore(int rsId, const std::string& assemblyName,
                                         std::optional<Bytes> encryptionKey) {
    return {rsId, assemblyName.empty() ? rootMedium : OpenMedium(assemblyName), std::move(encryptionKey)};
}

int RecordStore::GetNumRecords() const {
    if (IsMapped(rsId_)) return 0;
    const char store = std::to_string(rsId_).front();
    int count = 0;
    for (const std::string& name : medium_->Names()) {
        const std::optional<int> number = RecordMedium::Number(name);
        if (number && name.front() == store) count = std::max(count, *number % 1000 + 1);
    }
    return count;
}

bool RecordStore::ExistRecord(int rcId) const { return IsMapped(rsId_) || medium_->Exists(GetFileName(rsId_, rcId)); }

int RecordStore::AddRecord(int) const {
    if (IsMapped(rsId_)) return -1;
    const int rcId = GetNumRecords();
    medium_->Write(GetFileName(rsId_, rcId), {});
    return rcId;
}

int RecordStore::AddRecord(const Bytes& data) const {
    const int rcId = AddRecord(0);
    if (rcId >= 0) WriteRecord(rcId, data);
    return rcId;
}

void RecordStore::WriteRecord(int rcId, const Bytes& data) const {
    if (IsMapped(rsId_)) return;
    Bytes content = EncodeUtil::LongToByteAry(CRC64::GetValue(data), true);
    content.Resize(CRC64::SIZE + data.Length());
    std::copy(data.begin(), data.end(), content.begin() + CRC64::SIZE);
    Encipher(content, encryptionKey_);
    medium_->Write(GetFileName(rsId_, rcId), content);
}

Bytes RecordStore::ReadRecord(int rcId) const {
    const std::string name = GetFileName(rsId_, rcId);
    if (IsMapped(rsId_)) {
        std::optional<Bytes> archive = Storage::Read(Storage::MEDIA_RESOURCE, true, name);
        if (!archive) throw IOException("The packaged archive \"" + name + "\" is missing.");
        return std::move(*archive);
    }
    return ReadFile(name);
}

Bytes RecordStore::ReadBackup(int rcId) const { return ReadFile(GetBackupFileName(rsId_, rcId)); }

Bytes RecordStore::ReadFile(const std::string& name) const {
    Bytes content = medium_->Read(name).value_or(Bytes());
    if (content.empty()) return content;

    Encipher(content, encryptionKey_);
    const std::span<const uint8_t> payload =
        std::span<const uint8_t>(content).subspan(std::min<size_t>(CRC64::SIZE, content.size()));
    if (content.Length() < CRC64::SIZE || EncodeUtil::ByteAryToLong(content, true) != CRC64::GetValue(payload)) {
        throw IllegalFileException("The record \"" + name + "\" is damaged or was written with another key.");
    }
    return Bytes(payload);
}

void RecordStore::RemoveLastRecord() const {
    const int count = GetNumRecords();
    if (count > 0) medium_->Delete(GetFileName(rsId_, count - 1));
}

// The first record, which may list the others, goes first: cut short, this leaves none that is listed and doesn't load.
void RecordStore::RemoveAllRecord() const {
    if (IsMapped(rsId_)) return;
    for (const std::string& name : medium_->Names()) medium_->Delete(name);
}

int RecordStore::GetRecordSize(int rcId) const { return IsMapped(rsId_) ? 0 : medium_->Size(GetFileName(rsId_, rcId)); }

void RecordStore::WriteRecord(int rsId, int rcId, const Bytes& data) { OpenRecordStore(rsId).WriteRecord(rcId, data); }
Bytes RecordStore::ReadRecord(int rsId, int rcId) { return OpenRecordStore(rsId).ReadRecord(rcId); }

std::string RecordStore::GetFileName(int rsId, int rcId) {
    if (IsMapped(rsId)) {
        const std::string file = GetResourceFile(rcId);
        if (file.empty()) throw ArgumentException("There is no archive " + std::to_string(rcId) + " in store 1.");
        return file.ends_with(".dat") ? file : file + ".dat";
    }
    return RecordMedium::Name(rsId, rcId);
}

void RecordStore::SetListener(Ptr<RecordStoreListener> listener) { writeErrorListener = listener; }
Ptr<RecordStoreListener> RecordStore::GetListener() { return writeErrorListener; }

void RecordStore::SetResourceFiles(const Array<std::string>& files) {
    const std::lock_guard lock(resourceFilesMutex);
    resourceFiles = files;
}

void RecordStore::RegistResource(int id, const std::string& file) {
    const std::lock_guard lock(resourceFilesMutex);
    if (!resourceFiles) resourceFiles.emplace();
    if (id >= resourceFiles->Length()) resourceFiles->Resize(id + 1);
    (*resourceFiles)[id] = file;
}

int RecordStore::CreateResource(const std::string& file) {
    int id = 0;
    {
        const std::lock_guard lock(resourceFilesMutex);
        if (resourceFiles) id = resourceFiles->Length();
    }
    RegistResource(id, file);
    return id;
}

std::string RecordStore::GetResourceFile(int id) {
    const std::lock_guard lock(resourceFilesMutex);
    return resourceFiles && id >= 0 && id < resourceFiles->Length() ? (*resourceFiles)[id] : std::string();
}

}  // namespace sorel::varnu::io

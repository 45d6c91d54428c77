// The support form's worker.
#include "base/java/JThread.h"
#include "base/runtime/Config.h"
#include "base/runtime/IllegalFileException.h"
#include "codec/ByteListOutputStream.h"
#include "game/online/support/SpForm.h"
#include "game/state/ErrorPage.h"
#include "online/client/VarnuBase.h"
#include "online/http/Utf8.h"
#include "online/support/SupportDesk.h"
#include "storage/RecordStore.h"
#include "storage/ScratchPad.h"

namespace sorel::game {
namespace {

constexpr int START_MILLIS = 100;

// "e" when the first slot has no game that can be read.
std::string SaveVersion() {
    try {
        return std::to_string(AppData::ReadGameRecord(0, false).ints[SAVEI_SAVEDATA_VERSION]);
    } catch (const std::exception&) {
        return "e";
    }
}

std::string MakeInformation() {
    const AppData& apdat = AppData::GetInstance();
    // Without a system record a newly made one stands in, so that the fields below can be read
    // either way.
    const Property system = apdat.sysSave_ ? *apdat.sysSave_ : AppData::MakeSystemRecord();
    return fmt::format(
        "dev={0}\nver={1}\nerr={2}\npkg={3}\nver{1},{4}\nerr={2}\nuserId={5}\nislandName1={6}\nislandName2={7}\n",
        apdat.platform_, APPLI_VERSION, system.strs[SYSSAVES_ERROR], IApplication::GetCurrentApp()->GetPackageName(),
        SaveVersion(), VarnuBase::GetInstance().GetUserId(), system.strs[SYSSAVES_SAVE1_NAME],
        system.strs[SYSSAVES_SAVE2_NAME]);
}

// Several records with the same damage leave a single note, as the text is searched for it first.
void NoteFailedRead(std::string& information, const std::exception& error) {
    const std::string note = "\nfailed-read[" + Describe(error) + "]";
    if (information.find(note) == std::string::npos) information += note;
}

void WriteScratchPad(OutputStream& os, int pad) {
    StreamUtil::Write(os, ScratchPad::ReadByteArray(pad, 0, ScratchPad::GetSPSize(pad)), true);
}

// A damaged record is what support is asked about most: it mustn't keep the others from being sent.
void WriteAllRecords(OutputStream& os, std::string& information) {
    const RecordStore store = RecordStore::OpenRecordStore(RS_SYSTEM);
    for (int id = 0, count = store.GetNumRecords(); id < count; id++) {
        // Stays unset for a damaged record, which is still written in its turn, so that the
        // records after it keep their places. Other exceptions end the transfer.
        std::optional<Bytes> record;
        try {
            record = store.ReadRecord(id);
        } catch (const IllegalFileException& damage) {
            NoteFailedRead(information, damage);
        }
        StreamUtil::Write(os, record, true);
    }
}

// In place of a slot that can't be read, everything is sent.
void WriteContainer(OutputStream& os, int kind, std::string& information) {
    Bytes slot;
    // The slot is read before anything is written, because a failure changes the kind, and the
    // header has to name the kind that really follows.
    try {
        if (kind >= SaveContainer::KIND_SAVE) {
            const int id = GameRecordId(SaveContainer::SlotOf(kind), SaveContainer::IsAutomatic(kind));
            slot = RecordStore::ReadRecord(RS_SYSTEM, id);
        }
    } catch (const std::exception& error) {
        NoteFailedRead(information, error);
        kind = SaveContainer::KIND_ALL;
    }
    os.Write(ToUtf8(SaveContainer::MARK));
    for (const int byte : {int{SaveContainer::VERSION}, Config::APPLI_TYPE, kind}) os.Write(byte);
    if (kind >= SaveContainer::KIND_SAVE) {
        StreamUtil::Write(os, slot, true);
    } else if (kind == SaveContainer::KIND_SCRATCH_PADS) {
        for (const int pad : {0, 1}) WriteScratchPad(os, pad);
    } else if (Config::APPLI_TYPE == Config::APPLITYPE_DOCOMO) {
        WriteScratchPad(os, 0);
    } else {
        WriteAllRecords(os, information);
    }
}

// Returns nothing instead of throwing. Run then counts the transfer as done, and EndReceive
// reports the bad file; a retry would only load the same bytes again.
std::optional<ReceivedSave> TryToLoad(const Bytes& file) {
    try {
        return ReceivedSave::FromSupport(file);
    } catch (const std::exception& error) {
        Swallow(error, "The received save doesn't load");
        return std::nullopt;
    }
}

}  // namespace

void SpForm::Run() {
    // Declared first and therefore run last: once th_ is false, succeed_ and the results are final
    // and the form may read them.
    const Guard ended([&] { th_ = false; });
    JThread::Sleep(START_MILLIS);
    try {
        state_ == STATE_RECV ? Receive() : Send();
        succeed_ = true;
    } catch (const std::exception& error) {
        Swallow(error, "The support transfer");
        succeed_ = false;
    }
}

void SpForm::Send() {
    // After a failure task_ still holds the pieces that weren't sent, so a retry goes on with the
    // one that failed. EndTask runs only after Post has returned.
    if (!task_) MakeSendDataTask();
    const std::string url = fmt::format("{}&ver={}", VarnuBase::URL_SP(), APPLI_VERSION);
    for (; !task_->empty(); EndTask()) {
        const Task& part = task_->front();
        ErrorPage::Post(url, part.file, std::to_string(part.position), date_, part.data);
    }
}

void SpForm::MakeSendDataTask() {
    // Runs on the UI thread, since it reads the game's shared state, and the worker waits for the
    // text.
    std::string information = UiThread::Run(MakeInformation, true);
    ByteListOutputStream container;
    WriteContainer(container, commands_.at(send_).id, information);

    // Built after the container, because WriteContainer may have added notes on failed reads to
    // the information.
    std::deque<Task> parts = {{.file = "info", .data = ToUtf8(information + "\n")}};
    // With the default partSize, 12,000,000 bytes become pieces of 5,120,000, 5,120,000 and
    // 1,760,000 bytes, numbered 0, 1 and 2.
    for (int start = 0; start < container.Size(); start += partSize) {
        const int length = std::min(partSize, container.Size() - start);
        parts.push_back({.file = "save", .position = start / partSize, .data = container.ToByteArray(start, length)});
    }
    SetTasks(std::move(parts));
}

// A file stays on the server until it is stored here, and for good when it doesn't load.
void SpForm::Receive() {
    const SupportDesk desk(APPLI_VERSION, recvDataId_);
    // A retry skips this and keeps the bytes already in recv_. If every chunk had arrived, it goes
    // straight on to loading.
    if (!task_) {
        recv_ = Bytes(desk.AskSize());
        std::deque<Task> chunks;
        // Here the position is an offset in bytes, not a piece number as in a send. A size of 0
        // makes no chunks and leaves recv_ empty.
        for (int position = 0; position < recv_.Length(); position += partSize) {
            chunks.push_back({.position = position, .length = std::min(partSize, recv_.Length() - position)});
        }
        SetTasks(std::move(chunks));
    }
    for (; !task_->empty(); EndTask()) desk.Fetch(recv_, task_->front().position, task_->front().length);
    received_ = recv_.empty() ? std::nullopt : TryToLoad(recv_);
    // Has to finish before the delete below, or the only copy could be lost. It runs on the UI
    // thread.
    if (received_) UiThread::Run([&] { received_->Write(); }, true);
    // No delete without a code, nor when bytes arrived that don't load.
    if (recvDataId_.empty() || (!received_ && !recv_.empty())) return;
    try {
        desk.Delete();
    } catch (const std::exception& error) {
        // Only logged: a failed delete must not turn a finished receive into a failed one.
        Log::Info("The support server keeps its copy", error);
    }
}

void SpForm::SetTasks(std::deque<Task> tasks) {
    // Counted before the move empties the parameter.
    taskMax_ = static_cast<int>(tasks.size());
    task_ = std::move(tasks);
}

void SpForm::EndTask() {
    task_->pop_front();
    // Three tasks give 33, 66 and 100. taskMax_ can't be 0 here, as a task has just been taken
    // off.
    percent_ = (taskMax_ - static_cast<int>(task_->size())) * 100 / taskMax_;
}

}  // namespace sorel::game

/*
 * Takes one run of the application through recording or playing. Create picks the mode from the
 * stored switches, Init loads the replay and swaps the record files, and Start puts the mode in
 * force. Push and Pop then move frames through two queues until Finish writes the recording and
 * brings the records back. The backup file is written before a swap and deleted after the return,
 * so Restore can undo a swap even in the next run.
 */
#include "app/replay/ActionReplay.h"

#include <atomic>
#include <utility>

#include "app/form/Dialog.h"
#include "app/form/FormBase.h"
#include "app/replay/ReplayFile.h"
#include "base/runtime/Config.h"
#include "core/Guard.h"
#include "host/Device.h"
#include "host/Files.h"
#include "host/Preferences.h"
#include "storage/Storage.h"

namespace sorel::varnu::ui {
namespace {

using host::Files;
using Modes = ActionReplay::Modes;

constexpr const char* RECORD_SWITCH = "DEVCMD_REPLAY_RECORD";
const std::string FOLDER = "Assets/Resources/Replay";
const std::string BACKUP = "saves-before-replay.bin";  // a replay without frames

std::atomic<Modes> reserveMode_ = Modes::None;  // workers ask both
std::atomic<Modes> mode_ = Modes::None;
std::deque<MouseFrame> records_;
std::deque<MouseFrame> replay_;
std::optional<std::deque<MouseFrame>> oldReplay_;  // held back until the game itself begins
bool oldVersion_ = false;
bool captureEnable_ = false;

host::Preferences& Switches() { return host::Preferences::GetInstance(); }

std::string PlayedFile() { return FOLDER + "/" + Switches().GetString("DEVCMD_REPLAY_PLAY") + ".bin"; }

std::string RecordPath(const std::string& name) { return Storage::GetFolder(Storage::MEDIA_RECORDSTORE) + "/" + name; }

// Without the folders of contained games.
std::vector<std::string> RecordNames() {
    std::vector<std::string> names = Files::List(Storage::GetFolder(Storage::MEDIA_RECORDSTORE));
    std::erase_if(names, [](const std::string& name) { return !ReplayFile::IsPlainName(name); });
    return names;
}

std::vector<ReplayFile::File> ReadRecords() {
    std::vector<ReplayFile::File> files;
    // A file that can't be read makes value() throw, so Load stops before it writes an incomplete
    // backup.
    for (const std::string& name : RecordNames()) files.push_back({name, Files::Read(RecordPath(name)).value()});
    return files;
}

void ReplaceRecords(const std::vector<ReplayFile::File>& files) {
    // Deleting comes first, so that records missing from the new set don't remain among it.
    for (const std::string& name : RecordNames()) Files::Delete(RecordPath(name));
    for (const auto& [name, content] : files) Files::Write(RecordPath(name), content);
}

bool IsNamed(FormBase& form, const char* word) { return form.GetTypeName().find(word) != std::string::npos; }

}  // namespace

Modes ActionReplay::Mode() { return reserveMode_; }
Modes ActionReplay::ActiveMode() { return mode_; }
bool ActionReplay::IsCaptureEnable() { return captureEnable_; }

void ActionReplay::Create() {
    const bool records = Switches().GetString(RECORD_SWITCH) == "on";
    // Recording wins when both switches are set; Init then still loads the replay to be played.
    reserveMode_ = records ? Modes::Record : CheckReplayFile() ? Modes::Play : Modes::None;
}

bool ActionReplay::CheckReplayFile() {
    return !Switches().GetString("DEVCMD_REPLAY_PLAY").empty() && Files::Exists(PlayedFile());
}

void ActionReplay::Init() {
    Restore();                                             // the last replay may have crashed
    if (!Config::HOST_EDITOR) reserveMode_ = Modes::None;  // it would only keep the game from saving
    if (!IsOn()) return;
    Config::SHOW_DEBUG = Config::SHOW_FPS = Config::SHOW_MEM = Config::DEBUG = false;
    // This happens in Record mode too: the replay's records become the starting state of the new
    // recording.
    if (CheckReplayFile()) Load(Files::Read(PlayedFile()).value());
    captureEnable_ = Switches().GetString("DEVCMD_REPLAY_CAPTURE") == "on";
    if (oldVersion_) {
        // With replay_ emptied, Pop yields nothing until Start hands the old frames over.
        oldReplay_ = std::exchange(replay_, {});
    } else if (Mode() == Modes::Record) {
        // Of a replay in the present format, a recording keeps just the records, not the frames.
        replay_.clear();
    }
}

void ActionReplay::Load(const Bytes& data) {
    // Reading comes before any change because it throws on damaged data.
    ReplayFile replay = ReplayFile::Read(data);
    // Must precede the new backup: on a second Load the records in place belong to the earlier
    // replay, and saving those would overwrite the player's.
    Restore();
    replay_ = std::move(replay.frames);
    oldVersion_ = replay.isOld;
    if (oldVersion_) return;
    Files::Write(BACKUP, ReplayFile{.files = ReadRecords()}.ToBytes());
    ReplaceRecords(replay.files);
}

void ActionReplay::Restore() {
    const std::optional<Bytes> backup = Files::Read(BACKUP);
    if (!backup) return;
    ReplaceRecords(ReplayFile::Read(*backup).files);
    // Deleted last, so that an interrupted return can be repeated from the same backup. Without a
    // backup Restore does nothing.
    Files::Delete(BACKUP);
}

void ActionReplay::Start(FormBase& form) {
    if (IsNamed(form, "Boot")) return;
    // On the title form the mode is already in force but the old frames still wait. The exchange
    // hands them over just once, so later forms don't start the replay again.
    if (oldReplay_ && !IsNamed(form, "Title")) replay_ = *std::exchange(oldReplay_, std::nullopt);
    mode_ = Mode();
}

// Recording while an old replay plays converts it.
void ActionReplay::Push(bool capture) {
    // The front frame is copied, not removed; that is Pop's part. Both have to go in step, or the
    // converted recording would repeat or skip frames.
    records_.push_back(oldVersion_ && !replay_.empty() ? replay_.front() : MouseFrame::Live(capture));
}

std::optional<MouseFrame> ActionReplay::Pop() {
    if (replay_.empty()) return std::nullopt;
    const MouseFrame frame = replay_.front();
    replay_.pop_front();
    return frame;
}

// For an old replay an empty queue may only mean that Start hasn't released the frames yet.
// Otherwise only playing ends the run, as a recording has no frames to run out of.
bool ActionReplay::HasEnded() { return oldVersion_ ? !oldReplay_ : mode_ == Modes::Play; }

// The records are read at the time of the call, so they are those of the beginning only if nothing
// was saved since.
Bytes ActionReplay::Save() { return ReplayFile{records_, ReadRecords()}.ToBytes(); }

void ActionReplay::Finish() {
    // Runs on every way out, also after playing or when Save throws. Save needs the run's records,
    // so they mustn't be replaced before it is done. Without the switch the next start doesn't
    // record again.
    const Guard restore([] {
        Switches().DeleteKey(RECORD_SWITCH);
        Restore();
    });
    if (mode_ != Modes::Record) return;
    Files::Write(FOLDER + "/default.bin", Save());
    Dialog dialog(Dialog::DIALOG_YESNO, "ﾒｯｾｰｼﾞ");
    dialog.SetText("リプレイが記録されました。\nフォルダを開きますか？");
    if (dialog.Show() == Dialog::BUTTON_YES) host::device::OpenFolder(Files::Root() + "/" + FOLDER);
}

}  // namespace sorel::varnu::ui

// Data to and from the makers' support, for an application without a support form of its own.
#include <fmt/format.h>

#include <algorithm>

#include "base/java/JLocale.h"
#include "base/java/URLEncoder.h"
#include "base/runtime/Config.h"
#include "base/value/Progress.h"
#include "core/Text.h"
#include "host/Settings.h"
#include "online/client/VarnuBase.h"
#include "online/http/Http.h"
#include "online/http/Utf8.h"
#include "online/support/SupportDesk.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::system {
namespace {

// The most data one request carries, in both directions: 1,048,576 bytes.
constexpr int PART_SIZE = 1 << 20;

// Progress is optional, total must not be 0. The 64-bit product matters: 30 parts of 1 << 20 bytes
// times 100 is 3,145,728,000, more than an int holds.
void Tell(Ptr<Progress> progress, int64_t done, int64_t total) {
    if (progress) progress->SetValue(static_cast<int>(done * 100 / total));
}

// Drops control characters, the mark that ends typed text among them. The space in front sets the
// name off from the time stamp, and a name that is blank after trimming adds nothing.
std::string NameSuffix(std::string name) {
    std::erase_if(name, [](char c) { return c == '\b' || c == '\r' || c == '\n' || c == '\t'; });
    name = text::Trim(name);
    return name.empty() ? "" : URLEncoder::Encode(" " + name);
}

std::string DeviceModel() {
    if (Config::HOST_EDITOR) return "Editor";
    return Config::APPLI_TYPE == Config::APPLITYPE_ANDROID ? VarnuPlugin::GetModel() : "iOS";
}

}  // namespace

std::string VarnuBase::URL_SP() {
    return fmt::format("{}{}/{}?pid={}", host::Settings::GetServer("support-server"),
                       host::Settings::Get("support-folder"), IsDebugLike() ? "save_debug.php" : "save.php",
                       Config::PID);
}

// The facts about the device come first as part "info", then the data in pieces called "save",
// numbered from 0. Data of two and a half times PART_SIZE gives "info" 0 and "save" 0, 1 and 2;
// empty data gives only "info".
std::vector<VarnuBase::SpTask> VarnuBase::MakeSendDataTask(const Bytes& data,
                                                           const std::optional<std::string>& infomation,
                                                           const std::exception_ptr& error) {
    std::string info = fmt::format("dev={}[{}]\nver={}\n", Config::GetPlatform(), DeviceModel(), Config::APPLI_VERSION);
    if (GetInstance().CheckUserId()) info += "userid=" + GetInstance().GetUserId() + "\n";
    info += "locale=" + JLocale::GetDefault().ToString() + "\n";
    // The line end is added where it is missing, so that "error=" begins a line of its own.
    if (infomation) info += *infomation + (infomation->ends_with('\n') ? "" : "\n");
    if (error) info += "error=" + SupportDesk::Report(error);

    std::vector<SpTask> parts = {{ToUtf8(info), "info", 0}};
    for (int start = 0; start < data.Length(); start += PART_SIZE) {
        const int end = std::min(start + PART_SIZE, data.Length());
        parts.push_back({Bytes(data.begin() + start, data.begin() + end), "save", start / PART_SIZE});
    }
    return parts;
}

// Sends the parts in order, one request each, and stops at the first that throws; the parts before
// it have been sent by then. The label is made once, so all parts of one sending carry the same
// time stamp and name.
void VarnuBase::SpOut(Ptr<Progress> progress, const Bytes& data, const std::string& name,
                      const std::optional<std::string>& infomation, const std::exception_ptr& error) {
    Tell(progress, 0, 1);
    const std::string label = "(" + SupportDesk::TimeStamp() + ")" + NameSuffix(name);
    const std::string package = VarnuPlugin::GetPackageName();
    const std::string url =
        fmt::format("{}&ver={}{}&pkg={}", URL_SP(), Config::APPLI_VERSION, error ? "&err=1" : "", package);
    const std::vector<SpTask> parts =
        MakeSendDataTask(data, "pkg=" + package + (infomation ? "\n" + *infomation : ""), error);
    int sent = 0;
    for (const SpTask& part : parts) {
        // Goes to Http directly with a readable query: MakeUrl, with its scramble and user id, has
        // no part in this.
        Http::Connect(fmt::format("{}&file={}&index={}&name={}", url, part.File, part.Position, label), part.Data,
                      true);
        Tell(progress, ++sent, std::ssize(parts));
    }
}

// Asks for the size first, then fills a buffer of that size piece by piece. An unknown file gives
// empty bytes instead of an exception; every other refusal goes on to the caller.
Bytes VarnuBase::SpIn(Ptr<Progress> progress, const std::string& code) {
    Tell(progress, 0, 1);
    const SupportDesk desk(Config::APPLI_VERSION, code);
    Bytes file;
    try {
        file.Resize(desk.AskSize());
    } catch (const SupportDesk::Refusal& refusal) {
        if (refusal.code == SupportDesk::Refusal::NO_SUCH_FILE) return {};
        throw;
    }
    for (int position = 0; position < file.Length(); position += PART_SIZE) {
        // The last piece is whatever remains, so Fetch never gets a range beyond the buffer.
        const int length = std::min(PART_SIZE, file.Length() - position);
        desk.Fetch(file, position, length);
        Tell(progress, position + length, file.Length());
    }
    // Deleting comes after the last piece, so a download that broke off can be repeated with the
    // same code. Debug builds keep the file.
    if (!Config::DEBUG && !code.empty()) desk.Delete();
    return file;
}

}  // namespace sorel::varnu::system

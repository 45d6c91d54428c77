// The way of a pack to its translators and back.
#include <fmt/format.h>

#include <algorithm>
#include <filesystem>

#include "app/form/Dialog.h"
#include "base/java/JCalendar.h"
#include "base/java/JThread.h"
#include "base/java/StringEx.h"
#include "base/java/URLEncoder.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "core/Swallow.h"
#include "host/Device.h"
#include "host/Files.h"
#include "host/Settings.h"
#include "online/http/Http.h"
#include "platform/forms/LanguageSelectForm.h"
#include "text/language/PackText.h"

namespace sorel::varnu::form {
namespace {

constexpr int PREVIEW_LINES = 12;

// The languages that are translated from Japanese, and what takes the place of "_ja" in their files' names.
constexpr std::pair<const char*, const char*> FROM_JAPANESE[] = {
    {"日本語", "_ja"}, {"中文(简体)", "_SC"}, {"中文(繁體)", "_TC"}, {"한국어", "_ko"}};

std::string MakePreview(const Bytes& pack) {
    const Array<std::string> lines = StringUtil::Split(StringUtil::GetString(pack), "\n", false, false, false);
    // A pack shorter than the limit is shown whole; without the min the range would run past its
    // end.
    return fmt::format("{}", fmt::join(lines.begin(), lines.begin() + std::min(lines.Length(), PREVIEW_LINES), "\n"));
}

// A blank in a path isn't a plus.
std::string Encode(const std::string& value) { return StringUtil::Replace(URLEncoder::Encode(value), "+", "%20"); }

}  // namespace

// Both values are encoded, since a sheet's name may hold blanks or letters that a URL can't. A
// real plus is already %2B when Encode replaces the pluses, so only blanks are affected.
std::string LanguageSelectForm::GetSpreadsheetURL(const std::string& deploymentId, const std::string& sheetName) {
    return fmt::format("https://{}/macros/s/{}/exec?sheetName={}", host::Settings::Get("spreadsheet-server"),
                       Encode(deploymentId), Encode(sheetName));
}

void LanguageSelectForm::LoadLangPack() {
    // Each run gets a fresh object, so the results of an earlier one can't show up in it.
    download_ = MakeRef<Download>();
    const std::string url = GetSpreadsheetURL(accessID_, sheets_[sheetSelect_ % sheets_.Length()]);
    // The thread takes its own reference and a copy of the URL, and nothing of the form, which may
    // be gone before the answer comes.
    JThread([download = download_, url] { Run(*download, url); }).Start();
}

void LanguageSelectForm::Run(Download& download, const std::string& url) {
    try {
        const Chunks blocks = Http::Connect(url, std::nullopt, false, false);
        // A pack is expected as exactly one block. Any other number is thrown into the catch
        // below, so it ends like a failed connection.
        if (blocks.Length() != 1) {
            const std::string what =
                fmt::format("受信データの数が違います( receiveBytes_.Length={} )", blocks.Length());
            Log::Info(what);
            throw IOException(what);
        }
        // The preview is made first: if that throws, pack stays empty and the form sees a failure.
        download.preview = MakePreview(blocks[0]);
        download.pack = blocks[0];
    } catch (const std::exception& e) {
        ui::Dialog dialog(ui::Dialog::DIALOG_ERROR, "ｴﾗｰ");
        dialog.SetText(LT("エラーが発生しました。") + (Config::DEBUG ? "\n" + Describe(e) : ""));
        if (download.isWanted) dialog.Show();
    }
    // Reached after success and after a caught error alike. It has to stay last, because the form
    // reads pack and preview as soon as it sees this flag.
    download.isOver = true;
}

void LanguageSelectForm::CreateLangPack() const {
    // Goes by the language in use, not by the selected row. For a name outside the table base is
    // the end pointer, so it may be used only when japanese is true.
    const auto* base =
        std::ranges::find_if(FROM_JAPANESE, [&](const auto& row) { return langs_[index_] == row.first; });
    const bool japanese = base != std::end(FROM_JAPANESE);
    const JCalendar today;
    // Year and month in one number: 2000 and a month value of 5 give 200005.
    const int version = today.Get(JCalendar::YEAR) * 100 + today.Get(JCalendar::MONTH);
    Language::NewPack pack = Language::MakeLangPackTemplate(japanese, version, true);
    if (japanese) pack.file = StringUtil::Replace(pack.file, "_ja", base->second);

    // Relative to the working directory. Normalising keeps the slash at the end, which the joining
    // with the file names below depends on.
    const std::string folder = std::filesystem::absolute("../../Localize/").lexically_normal();
    Log::Info("outputCSV[" + folder + "]");
    for (const auto& [name, text] : util::ListPackFiles(pack)) {
        host::Files::Write(folder + name, StringEx::GetBytes(StringUtil::Replace(text, "\n", "\r\n")));
    }
    // The files are written by now, so a folder that can't be opened doesn't spoil the export.
    try {
        host::device::OpenFolder(folder);
    } catch (const IOException& e) {
        Swallow(e, "Showing the exported templates");
    }
}

}  // namespace sorel::varnu::form

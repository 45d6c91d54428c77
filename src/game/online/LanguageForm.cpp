/*
 * Takes the player's choice of a language from the panel to an installed pack. Update opens the
 * panel on its first call and polls it on later ones; Act then turns the answer into a change of
 * pack, an upload of the template or a download. Both transfers run in an HttpForm, whose first
 * method works on a worker and leaves its findings in the result for the second. This form pops
 * itself right after Act, so the methods it hands over capture values and no pointer to it.
 */
#include "game/online/LanguageForm.h"

#include "base/java/JInteger.h"
#include "base/java/StringEx.h"
#include "codec/CRC64.h"
#include "game/ids/Common.h"
#include "game/online/HttpForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/subscreens/SubForm.h"
#include "host/Settings.h"
#include "online/client/VarnuBase.h"
#include "online/http/Http.h"
#include "platform/bridge/VarnuPlugin.h"
#include "storage/Storage.h"
#include "text/language/LanguageChoice.h"
#include "text/language/PackText.h"

namespace sorel::game {
namespace {

using Result = HttpForm::ResultData;

constexpr const char* ORG_FILE = "orgFile";  // in a request's result
constexpr const char* COPY_FILE = "copyFile";
constexpr const char* PACK = "pack";

// None when the pack's location or its file is missing. A damaged pack also counts as none, so
// that the panel still opens with the other languages. The entry's file is the location, which is
// what Act compares and passes on. Title "A" by author "B" is listed as "A@B", and without an
// author as "A".
std::optional<Language::PackEntry> FindCustomPack() {
    try {
        const std::optional<std::string> location = Language::GetCustomLanguagePackLocation();
        const std::optional<Bytes> pack =
            Storage::Read(Storage::MEDIA_DATAFOLDER, false, varnu::util::CUSTOM_LANG_FILE);
        if (!location || !pack) return std::nullopt;
        const Language::LanguagePackInfo info = Language::GetLanguagePackInfo(*pack);
        return Language::PackEntry{info.Title + (info.Author.empty() ? "" : "@" + info.Author), *location, info.Code};
    } catch (const std::exception& e) {
        Swallow(e, "The player's own language pack");
        return std::nullopt;
    }
}

// The server says which files it hasn't got yet.
void UploadTemplate(bool japanese, Result& result) {
    const auto files = varnu::util::ListPackFiles(Language::MakeLangPackTemplate(japanese, APPLI_VERSION, true));
    for (const auto& [name, text] : files) {
        // The cast cuts the checksum to an int. The check and the upload must send the same cut
        // value.
        const auto hash = static_cast<int>(varnu::util::CRC64::GetValue(StringEx::GetBytes(text)));
        if (VarnuBase::ConnectLangPackCheck(name, APPLI_VERSION, hash)) {
            VarnuBase::ConnectLangPackSet(name, APPLI_VERSION, hash, text);
        }
        // A name is kept whether or not its text had to be sent, because the page needs it either
        // way. The first file becomes ORG_FILE and the second COPY_FILE; a further one would
        // replace the second, since Add overwrites.
        result.Add(result.HasKey(ORG_FILE) ? COPY_FILE : ORG_FILE, name);
    }
}

void OpenTemplatePage(HttpForm&, Result& result) {
    // The first name is required, as value() throws without it; the copy's may be missing.
    VarnuBase::ConnectLangPackWeb(result.Get<std::string>(ORG_FILE).value(), result.Get<std::string>(COPY_FILE));
}

// The player has typed the address: no other scheme may read this machine's files.
Bytes DownloadPack(const std::string& url) {
    // The lower-case copy serves the test alone. The request uses the address as typed, because
    // the case of a path can matter.
    const std::string lower = StringEx::ToLowerCase(url);
    if (!lower.starts_with("http://") && !lower.starts_with("https://")) {
        throw ArgumentException("A language pack's address begins with http:// or https://.");
    }
    return Http::Connect(url, std::nullopt, false);
}

}  // namespace

bool LanguageForm::Init() {
    // A retry keeps its mode even where a language can't be created.
    if (mode_ == MODE_NORMAL && !Language::IsLanguageCreate()) mode_ = MODE_NO_CREATION;
    return MyFormBase::Init();
}

bool LanguageForm::Update() {
    MyFormBase::Update();
    // The exchange returns the old flag and sets it in one step, so the panel opens once and is
    // polled from the next update on.
    if (!std::exchange(start_, true)) {
        OpenPanel();
    } else if (VarnuPlugin::IsLanguagePanelFinish()) {
        VarnuPlugin::LanguageResult result = VarnuPlugin::GetLanguagePanelResult();
        // Makes both indexes valid however short the answer is. The added entries are empty, and
        // without a first one the form just closes.
        result.resize(2);
        if (result[0]) Act(JInteger::ParseInt(*result[0]), result[1]);
        Pop();
    }
    return true;
}

// The order of languages_ is a contract: the panel gets the titles in this order and answers with
// an index that Act looks up here. The player's own pack comes last, and if the current pack isn't
// listed, the first entry is marked.
void LanguageForm::OpenPanel() {
    languages_ = Language::GetSystemLanguagePackFiles();
    if (const std::optional<Language::PackEntry> custom = FindCustomPack()) languages_.push_back(*custom);
    Array<std::string> titles(static_cast<int>(languages_.size()));
    int index = 0;
    for (int i = 0; const Language::PackEntry& language : languages_) {
        if (language.file == Language::GetLanguagePackFile()) index = i;
        titles[i++] = language.title;
    }
    // An address typed earlier wins over the installed pack's, so a retry shows what has just
    // failed.
    if (!langDownloadUrl_) langDownloadUrl_ = Language::GetCustomLanguagePackLocation();
    VarnuPlugin::StartLanguagePanel(titles, index, langDownloadUrl_, mode_);
}

void LanguageForm::Act(int answer, const std::optional<std::string>& argument) {
    if (answer == ANSWER_CREATE) return Upload(argument == "ja");
    if (answer == ANSWER_DOWNLOAD) return Download(argument.value_or(""));
    // There is no return here: the answer is -3, so the range check below ends the call.
    if (answer == ANSWER_PAGE) Canvas::OpenBrowser(host::Settings::Get("language-page"));
    if (answer < 0 || answer >= std::ssize(languages_)) return;
    const std::string& file = languages_[static_cast<size_t>(answer)].file;
    // Choosing the language in use changes nothing, and the callback doesn't run.
    if (file != Language::GetLanguagePackFile()) Change(file, std::nullopt);
}

// Data comes with a downloaded pack; a listed one is named by its file alone. It is static because
// a download calls it after the form that asked has been popped.
void LanguageForm::Change(const std::string& file, const std::optional<Bytes>& data) {
    if (Language::SetLanguagePack(file, data, true) && callback_) callback_();
}

void LanguageForm::Upload(bool japanese) {
    Push(MakeRef<HttpForm>([japanese](HttpForm&, Result& result) { UploadTemplate(japanese, result); },
                           OpenTemplatePage));
}

void LanguageForm::Download(const std::string& address) {
    const std::string url = (address.find("://") == std::string::npos ? "https://" : "") + address;
    langDownloadUrl_ = url;
    const auto fetch = [url](HttpForm&, Result& result) { result.Add(PACK, DownloadPack(url)); };
    const auto install = [url](HttpForm&, Result& result) {
        if (result.Succeed) return Change(url, result.Get<Bytes>(PACK));
        FormManager::GetInstance().Push(MakeRef<LanguageForm>(MODE_RETRY));
        FormManager::GetInstance().Push(SubForm::MakeDialog(result.Error));
    };
    const auto request = MakeRef<HttpForm>(fetch, install);
    // Without this the HttpForm would show the error itself, and install could not reopen the
    // panel.
    request->ProcessError = false;
    Push(request);
}

}  // namespace sorel::game

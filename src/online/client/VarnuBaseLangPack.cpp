// Language packs on the common server, where translators fetch their templates.
#include "app/canvas/Canvas.h"
#include "base/java/JInteger.h"
#include "base/java/JLocale.h"
#include "base/java/JString.h"
#include "base/java/StringEx.h"
#include "base/util/StringUtil.h"
#include "online/client/VarnuBase.h"

namespace sorel::varnu::system {
namespace {

std::string GetScript() { return VarnuBase::GetInstance().GetCommonServer() + "com/cgi/langpack.php"; }

std::string MakeScript(const char* mode) { return GetScript() + "?mode=" + mode; }

std::string MakeScript(const char* mode, const std::string& file, int ver, int hash) {
    return MakeScript(mode) + VarnuBase::MakeQuery("file", file) + VarnuBase::MakeQuery("ver", ver) +
           VarnuBase::MakeQuery("hash", hash);
}

// Offline nothing is sent, which for these requests is a failure.
template <class Reply>
Reply Sent(std::optional<Reply> reply) {
    if (!reply) throw IOException("Language packs need the server, and the game is offline.");
    return std::move(*reply);
}

std::string WithoutBlanks(const std::string& name) {
    return StringUtil::Replace(StringUtil::Replace(name, " ", ""), "\u3000", "");
}

}  // namespace

bool VarnuBase::ConnectLangPackCheck(const std::string& file, int ver, int hash) {
    return JInteger::ParseInt(JString::New(Sent(Connect(MakeScript("check", file, ver, hash))))) == 1;
}

void VarnuBase::ConnectLangPackSet(const std::string& file, int ver, int hash, const std::string& data) {
    Connect(MakeScript("set", file, ver, hash), Body(StringEx::GetBytes(data)));
}

void VarnuBase::ConnectLangPackWeb(const std::string& file, const std::optional<std::string>& copyFile) {
    Canvas::OpenBrowser(GetScript() + "?file=" + WithoutBlanks(file) +
                        (copyFile ? "&file2=" + WithoutBlanks(*copyFile) : ""));
}

Chunks VarnuBase::ConnectLangPackLib() { return ConnectLangPackLib("", JLocale::GetDefault().ToString()); }

Chunks VarnuBase::ConnectLangPackLib(const std::string& fromLang, const std::string& toLang) {
    return Sent(Connect(MakeScript("lib") + MakeQuery("from", fromLang) + MakeQuery("lang", toLang), true));
}

}  // namespace sorel::varnu::system

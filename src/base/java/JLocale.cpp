#include "base/java/JLocale.h"

#include <mutex>
#include <optional>

#include "base/runtime/Config.h"
#include "base/runtime/JavaPlugin.h"
#include "base/util/StringUtil.h"
#include "host/Preferences.h"

namespace sorel::java::util {
namespace {

JLocale FindDefault() {
    const std::string emulated =
        Config::HOST_EDITOR ? host::Preferences::GetInstance().GetString("LANGUAGE_EMULATION") : std::string();
    const Array<std::string> parts =
        emulated.empty() ? JavaPlugin::GetDefaultLocale() : StringUtil::Split(emulated, "-");
    return JLocale(parts[0], parts[1]);
}

}  // namespace

const JLocale JLocale::CANADA("en", "CA");
const JLocale JLocale::CANADA_FRENCH("fr", "CA");
const JLocale JLocale::CHINA("zh", "CN");
const JLocale JLocale::CHINESE("zh");
const JLocale JLocale::ENGLISH("en");
const JLocale JLocale::FRANCE("fr", "FR");
const JLocale JLocale::FRENCH("fr");
const JLocale JLocale::GERMAN("de");
const JLocale JLocale::GERMANY("de", "DE");
const JLocale JLocale::ITALIAN("it");
const JLocale JLocale::ITALY("it", "IT");
const JLocale JLocale::JAPAN("ja", "JP");
const JLocale JLocale::JAPANESE("ja");
const JLocale JLocale::KOREA("ko", "KR");
const JLocale JLocale::KOREAN("ko");
const JLocale JLocale::PRC("zh", "CN");
const JLocale JLocale::ROOT("");
const JLocale JLocale::SIMPLIFIED_CHINESE("zh", "CN");
const JLocale JLocale::TAIWAN("zh", "TW");
const JLocale JLocale::TRADITIONAL_CHINESE("zh", "TW");
const JLocale JLocale::UK("en", "GB");
const JLocale JLocale::US("en", "US");

JLocale::JLocale(std::string language, std::string country)
    : language_(std::move(language)), country_(std::move(country)) {}

const JLocale& JLocale::GetDefault() {
    static std::mutex mutex;
    static std::optional<JLocale> locale;
    {
        const std::lock_guard lock(mutex);
        if (locale) return *locale;
    }
    JLocale found = FindDefault();  // a worker waits for the UI thread here, which may be asking too
    const std::lock_guard lock(mutex);
    if (!locale) locale = std::move(found);
    return *locale;
}

std::string JLocale::ToString() const { return country_.empty() ? language_ : language_ + "-" + country_; }

}  // namespace sorel::java::util

/*
 * Answers Java's Locale with a language and a country from the environment, read anew at each
 * getDefault.
 */
#include <algorithm>
#include <cstdlib>

#include "host/java/JavaClassTable.h"

namespace sorel::host {
namespace {

constexpr const char* LOCALE = "java.util.Locale";

struct LocaleObject : JavaObject {
    LocaleObject(std::string l, std::string c) : JavaObject(LOCALE), language(std::move(l)), country(std::move(c)) {}
    std::string language, country;
};

// The desktop's, written like en_US.UTF-8; English where it has none, as every program speaks there.
Ref<LocaleObject> FindDefault() {
    // The first variable that isn't empty decides: "C" there ends the search with English, even if
    // a later one names a language.
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(variable);
        if (value == nullptr || *value == '\0') continue;
        const std::string full = value;
        const std::string locale = full.substr(0, full.find_first_of(".@"));
        if (locale == "C" || locale == "POSIX") break;
        // "en_US" is split at 2 into "en" and "US". "de" has no line, so both limits give its
        // size, 2, and the country is empty; substr from 3 would throw.
        const size_t line = std::min(locale.find('_'), locale.size());
        return MakeRef<LocaleObject>(locale.substr(0, line), locale.substr(std::min(line + 1, locale.size())));
    }
    return MakeRef<LocaleObject>("en", "US");
}

}  // namespace

void AddLocale() {
    JavaClassTable(LOCALE)
        .Add("getDefault", [] { return FindDefault(); })
        .Add("getLanguage", [](const Ref<LocaleObject>& locale) { return locale->language; })
        .Add("getCountry", [](const Ref<LocaleObject>& locale) { return locale->country; });
}

}  // namespace sorel::host

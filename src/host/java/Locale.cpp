#include <cstdlib>

#include "host/java/JavaClassTable.h"

namespace sorel::host {
namespace {

constexpr const char* NAME = "java.util.Locale";

struct LocaleObject : JavaObject {
    LocaleObject(std::string l, std::string c) : JavaObject(NAME), language(std::move(l)), country(std::move(c)) {}
    std::string language, country;
};

// The desktop's, written like en_US.UTF-8; Japanese where it has none.
Ref<LocaleObject> FindDefault() {
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(variable);
        if (value == nullptr || *value == '\0') continue;
        const std::string locale(value, std::string_view(value).find_first_of(".@") == std::string_view::npos
                                            ? std::string_view(value).size()
                                            : std::string_view(value).find_first_of(".@"));
        if (locale == "C" || locale == "POSIX") break;
        const size_t line = locale.find('_');
        return MakeRef<LocaleObject>(locale.substr(0, line),
                                     line == std::string::npos ? std::string() : locale.substr(line + 1));
    }
    return MakeRef<LocaleObject>("ja", "JP");
}

}  // namespace

void AddLocale() {
    JavaClassTable(NAME)
        .Add("getDefault", [] { return FindDefault(); })
        .Add("getLanguage", [](const Ref<LocaleObject>& locale) { return locale->language; })
        .Add("getCountry", [](const Ref<LocaleObject>& locale) { return locale->country; });
}

}  // namespace sorel::host

#pragma once

#include <string>

namespace sorel::java::util {

// A language and a country, either possibly empty.
class JLocale {
public:
    static const JLocale CANADA, CANADA_FRENCH, CHINA, CHINESE, ENGLISH, FRANCE, FRENCH, GERMAN, GERMANY, ITALIAN,
        ITALY, JAPAN, JAPANESE, KOREA, KOREAN, PRC, ROOT, SIMPLIFIED_CHINESE, TAIWAN, TRADITIONAL_CHINESE, UK, US;

    explicit JLocale(std::string language, std::string country = {});

    static const JLocale& GetDefault();  // the device's, asked once

    const std::string& GetLanguage() const { return language_; }
    const std::string& GetCountry() const { return country_; }
    std::string ToString() const;  // such as ja-JP or en
    bool Equals(const JLocale& other) const { return *this == other; }
    bool operator==(const JLocale& other) const = default;

private:
    std::string language_;
    std::string country_;
};

}  // namespace sorel::java::util

namespace sorel {
using java::util::JLocale;
}

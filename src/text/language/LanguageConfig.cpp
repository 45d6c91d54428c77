/*
 * Reads the sectioned text that says which languages can be switched to or created, and answers
 * for a single code. Load feeds the trimmed lines to a Reader, which remembers the current section
 * and fills the settings, the global flag and the version. GetLanguageSettings then looks for the
 * code's own entry, or for that of its base language, and fills what is still open from the global
 * flag and the defaults of the build. Those defaults depend on whether packs are enabled and, in a
 * build for several languages, on the language in use, so the same code can get different answers
 * over time.
 */
#include "text/language/LanguageConfig.h"

#include <fmt/format.h>

#include <regex>

#include "base/java/JInteger.h"
#include "base/java/StringEx.h"
#include "base/runtime/Config.h"
#include "base/util/StringUtil.h"
#include "core/Text.h"
#include "text/language/Language.h"

namespace sorel::varnu::util {
namespace {

constexpr int UNSET = -1;
// A priority of 2 in the file becomes 200, to which Load adds a small bonus by position.
constexpr int PRIORITY_STEP = 100;  // leaves room for the order in the file
constexpr int CHOOSABLE = LanguageConfig::Switch | LanguageConfig::Create;

std::string Lower(std::string_view text) { return StringEx::ToLowerCase(std::string(text::Trim(text))); }

// Which sections are meant for this build: for Japanese, English or several languages.
const char* BuildGroup() { return Config::LANGUAGE == 0 ? "ja" : Config::LANGUAGE == 1 ? "en" : "mu"; }

int ReadInt(const std::string& value) { return value.empty() ? UNSET : JInteger::ParseInt(value); }

// Words joined by "|" add up: "switch|create" gives both bits. An empty value gives Empty, which
// lets the global flag or a default step in, whereas 0 is a decision for no flag. An unknown word
// throws, and Load adds the line to the message.
int ReadFlag(const std::string& value) {
    if (value.empty()) return LanguageConfig::Empty;
    int flag = 0;
    for (const std::string& piece : StringUtil::Split(value, "|", true)) {
        const std::string name = Lower(piece);
        if (name == "switch") {
            flag |= LanguageConfig::Switch;
        } else if (name == "create") {
            flag |= LanguageConfig::Create;
        } else if (name == "disable") {
            flag |= LanguageConfig::Disable;
        } else {
            throw FormatException("\"" + name + "\" is no flag.");
        }
    }
    return flag;
}

// One Reader serves one Load, because the section and the two "has" flags carry over from line to
// line. Lines before the first header fall into OTHER and are ignored.
class Reader {
public:
    explicit Reader(LanguageConfig& config) : config_(config) {}

    void ReadLine(const std::string& line) {
        // ReadHeader switches the section as a side effect, so it must run before the test for
        // OTHER; the other way round, a skipped section could never be left. The test for ";"
        // comes earlier still, so a header that is commented out opens nothing.
        if (line.empty() || line[0] == ';' || ReadHeader(line) || section_ == Section::OTHER) return;
        static const std::regex pattern(R"(([a-z0-9]+)\s*=\s*(.*))", std::regex::icase);
        std::smatch match;
        if (!std::regex_search(line, match, pattern)) throw FormatException("A line needs a key and a value.");
        const std::string key = Lower(match.str(1));
        const std::string value(text::Trim(match.str(2)));
        // Unknown keys pass without an error; only a line without a key and "=" throws, and only
        // in a section that is read.
        if (section_ == Section::CONFIG && key == "version") config_.version_ = ReadInt(value);
        if (section_ == Section::GLOBAL && key == "flag") config_.flag_ = ReadFlag(value);
        if (section_ == Section::LANGUAGE) ReadLanguage(key, value);
    }

private:
    enum class Section { OTHER, CONFIG, GLOBAL, LANGUAGE };

    // False means that the line is no known header; ReadLine then takes it as an ordinary line of
    // the current section.
    bool ReadHeader(const std::string& line) {
        static const std::regex config(R"(\[\s*config\s*\])", std::regex::icase);
        // One character may stand between the title and the group, as in "[Global Settings:en]".
        static const std::regex global(R"(\[\s*global\s*settings\s*.?(ja|en|mu)?\s*\])", std::regex::icase);
        static const std::regex language(R"(\[\s*language\s*settings\s*.?(ja|en|mu)?\s*\])", std::regex::icase);
        std::smatch match;
        if (std::regex_search(line, config)) {
            section_ = Section::CONFIG;
        } else if (std::regex_search(line, match, global)) {
            section_ = Applies(match.str(1), hasGlobal_) ? Section::GLOBAL : Section::OTHER;
        } else if (std::regex_search(line, match, language)) {
            section_ = Applies(match.str(1), hasLanguage_) ? Section::LANGUAGE : Section::OTHER;
        } else {
            return false;
        }
        return true;
    }

    // A section without a group stands in where none for this build came before.
    static bool Applies(const std::string& group, bool& hasOne) {
        // In a "mu" build, a plain [language settings] after [language settings:mu] is skipped; in
        // the reverse order both are read. A section for another group doesn't count as one for
        // this build.
        const bool applies = group.empty() ? !hasOne : Lower(group) == BuildGroup();
        hasOne |= applies;
        return applies;
    }

    // Each "code" starts a new entry, and the "priority" and "flag" lines after it belong to that
    // entry until the next "code".
    void ReadLanguage(const std::string& key, const std::string& value) {
        if (key == "code") {
            // "!fr" is the code "fr" with the flag Disable.
            const bool disabled = value.find('!') != std::string::npos;
            config_.settings_.emplace_back(StringUtil::Replace(value, "!", ""), UNSET,
                                           disabled ? LanguageConfig::Disable : LanguageConfig::Empty);
            return;
        }
        if (key != "priority" && key != "flag") return;
        if (config_.settings_.empty()) throw FormatException("There is no code before this line.");
        LanguageConfig::Settings& settings = config_.settings_.back();
        if (key == "priority") {
            settings.priority_ = ReadInt(value) * PRIORITY_STEP;
        } else if (settings.flag_ == LanguageConfig::Empty) {
            settings.flag_ = ReadFlag(value);
        } else {
            settings.flag_ |= ReadFlag(value);
        }
    }

    LanguageConfig& config_;
    Section section_ = Section::OTHER;
    bool hasGlobal_ = false, hasLanguage_ = false;
};

struct Defaults {
    int priority;
    int flag;
};

// What holds for a base language where the file decides nothing. With packs in a build for several
// languages that shows Japanese, "ja" gets 200, "en" 100 and "fr" 0, and all can be switched to
// and created. Without packs only the displayed language stays enabled. A build for Japanese alone
// disables all the others, with or without packs.
Defaults GetDefaults(const std::string& base, bool hasPacks) {
    const bool japanese = base == "ja";
    const bool english = base == "en";
    if (Config::LANGUAGE == 0 || (Config::LANGUAGE == UNSET && !Config::LANG_EN_ENABLE)) {
        if (!japanese) return {0, LanguageConfig::Disable};
        return hasPacks ? Defaults{200, LanguageConfig::Empty} : Defaults{0, 0};
    }
    if (Config::LANGUAGE == 1) {
        if (!hasPacks) return {0, english ? 0 : LanguageConfig::Disable};
        return {english ? 200 : japanese ? 100 : 0, CHOOSABLE};
    }
    // Leaves both open; GetLanguageSettings then turns them into 0.
    if (Config::LANGUAGE != UNSET) return {UNSET, LanguageConfig::Empty};
    const bool displayed = Language::Japanese() ? japanese : english;
    if (!hasPacks) return displayed ? Defaults{200, 0} : Defaults{0, LanguageConfig::Disable};
    return {displayed ? 200 : japanese || english ? 100 : 0, CHOOSABLE};
}

}  // namespace

// The code is trimmed and lowered here, so the lookup can compare codes with a plain ==.
LanguageConfig::Settings::Settings(const std::string& code, int priority, int flag)
    : code_(Lower(code)), priority_(priority), flag_(flag) {}

void LanguageConfig::Load(const std::optional<Bytes>& src) {
    // Without a source the present settings stay; with one, the entries and the global flag are
    // replaced.
    if (!src) return;
    settings_.clear();
    flag_ = Empty;
    Reader reader(*this);
    int number = 0;
    for (const std::string& line : StringUtil::Split(StringUtil::GetString(*src), "\n", false, true, false)) {
        number++;
        const std::string trimmed(text::Trim(line));
        try {
            reader.ReadLine(trimmed);
        } catch (const Exception&) {
            // The first bad line ends the loading. The original exception goes along as the cause.
            throw FormatException(fmt::format("Failed to load language setting.\r\n{}:{}", number,
                                              StringUtil::Replace(trimmed, "\t", " ")),
                                  std::current_exception());
        }
    }
    // Earlier entries win among equal priorities: three entries with priority 2 end up with 203,
    // 202 and 201.
    int bonus = static_cast<int>(settings_.size());
    for (Settings& settings : settings_) settings.priority_ += bonus--;
}

LanguageConfig::Settings LanguageConfig::GetLanguageSettings(const std::string& code) const {
    Settings result(code, UNSET, Empty);
    // "zh-cn" has the base "zh"; a code without "-" is its own base.
    const std::string base = result.code_.substr(0, result.code_.find('-'));
    const Settings* found = nullptr;
    for (const Settings& settings : settings_) {
        // An exact match beats the base wherever it stands: for "fr-fr", the entries "fr",
        // "fr-fr", "fr" yield the middle one. Among equal codes the last wins.
        if (settings.code_ == result.code_ || (settings.code_ == base && (!found || found->code_ == base))) {
            found = &settings;
        }
    }
    // Copies the code as well, so "fr-ca" answered by the entry "fr" comes back with the code
    // "fr".
    if (found != nullptr) result = *found;
    // The flag is settled in this order: the entry, the global flag, the default of the build, and
    // at last 0.
    if (result.flag_ == Empty) result.flag_ = flag_;

    const Defaults defaults = GetDefaults(base, enable_);
    // A code without an entry gets its priority here. The defaults go by the base, so "en-gb" is
    // treated as English.
    if (result.priority_ == UNSET) result.priority_ = defaults.priority;
    if (result.flag_ == Empty) result.flag_ = defaults.flag;
    if (result.priority_ == UNSET) result.priority_ = 0;
    if (result.flag_ == Empty) result.flag_ = 0;
    return result;
}

}  // namespace sorel::varnu::util

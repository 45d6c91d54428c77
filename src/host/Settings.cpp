#include "host/Settings.h"

#include <fmt/format.h>

#include <charconv>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <map>
#include <mutex>

#include "core/Text.h"
#include "host/Files.h"

namespace sorel::host {
namespace {

struct Default {
    const char* name;
    const char* value;
};

constexpr Default DEFAULTS[] = {
    // Empty: as the player left it, and most of the desktop at first.
    {"window-width", ""},
    {"window-height", ""},
    // 1: the mouse is read as a mouse, as the desktop edition does, and not as a finger.
    {"desktop-host", "0"},
    // Its last word, ja or en, decides the edition.
    {"package-name", "game.sorel.en"},

    // Whoever changes a key can't read what was written with the old one.
    {"record-key",  // saves and packaged archives
     "3475fa67f9639a909a4e9c23d64010554a90c799afd95b85832a"
     "e7aae908056378e5b93a5b91fb301b1d2bab2861b2ff39c4502d"},
    {"packing-key",  // what is exchanged with other applications
     "9edf4f56a4f12c031e5d942a90d7b3be43b498bfa67e"
     "ef6bd7d45309a5bd511f47ff87faefff81b940146002"},
    {"transfer-key", "397756e6673d"},  // transfer codes
    {"query-key", "b80df5"},           // requests to the game server
    {"literal-key", "b79e6a1a"},
    {"post-end-mark", "1397706053"},  // the number that ends the body of a request
    {"plugin-key", ""},               // for the game's Java side

    {"banner-advert", "sorel-banner"},  // the units of the advertising account
    {"boot-advert", "sorel-boot"},
    {"offer-wall-key", "Rw2eLk-Mv7HcQp3ZtNa9SfUj6XbDy1GoVh4KmE8rWu5PzLcA0TnBq2JsYiFd"},
    {"analytics-property", "sorel"},
    {"club-package", "game.sorel.club"},  // the companion application, and what its community screens answer to
    {"club-chat-action", "game.sorel.club.CHAT"},
    {"club-ranking-action", "game.sorel.club.RANKING"},
    {"club-version-extra", "data_version"},
    {"club-data-extra", "data"},
    {"club-cloud-server", "https://cloud.sorel.example"},

    // For developers.
    {"data-sources", "data/Data"},                   // where tools write what is to be packaged
    {"spreadsheet-server", "sheets.sorel.example"},  // hands out the translators' sheets as language packs

    // Without a game server the game plays offline and sends nothing to any of the others. Its form is "host:port".
    {"game-server", ""},
    {"game-server-development", ""},  // empty: the same
    // Empty: the game server is these, too.
    {"common-server", ""},
    {"common-server-development", ""},
    {"coin-log-server", ""},
    {"news-server", ""},
    {"news-server-development", ""},
    {"save-server", ""},
    {"save-server-development", ""},
    {"support-server", ""},

    {"support-folder", "Rb5vNq2w"},
    {"trusted-certificate", ""},  // a file of certificates that count besides the machine's own
    {"replaced-hosts", ""},       // "old=new, old=new": hosts that have another name under https
    {"rental-domain", ""},        // a debug build warns of a game server below it
    {"application-server", "http://apps.sorel.example"},
    {"account-server", "http://account.sorel.example"},
    {"account-server-development", "http://account-dev.sorel.example"},
    {"notification-server", "http://notification.sorel.example"},
    {"notification-server-development", "http://service-dev.sorel.example"},
    {"community-site", "http://www.sorel.example/"},
    {"package-folder", "packages"},
    {"campaign-page", "http://www.sorel.example/campaign/"},
    {"campaign-page-staging", "http://staging.sorel.example/campaign/"},
    {"language-page", "http://www.sorel.example/languages/"},
    {"store-page", "http://www.sorel.example/store/"},
    {"store-server", "http://store.sorel.example"},
    {"iphone-store-server", "https://phone-store.sorel.example"},
};

constexpr int SMALLEST_WINDOW = 240;
constexpr int LARGEST_WINDOW = 8192;
constexpr std::string_view BYTE_ORDER_MARK = "\xEF\xBB\xBF";

using Values = std::map<std::string, std::string>;

std::string& Slot(Values& values, const std::string& name) {
    const auto value = values.find(name);
    if (value == values.end()) throw ArgumentException("There is no setting \"" + name + "\".");
    return value->second;
}

void Read(Values& values, const std::string& file) {
    std::ifstream stream(file);
    if (!stream) throw IOException("The settings file " + file + " can't be read.");
    int number = 0;
    for (std::string text; std::getline(stream, text);) {
        if (++number == 1 && text.starts_with(BYTE_ORDER_MARK)) text.erase(0, BYTE_ORDER_MARK.size());
        const std::string_view line = text::Trim(text);
        if (line.empty() || line[0] == '#') continue;
        const size_t equals = line.find('=');
        const std::string name(text::Trim(line.substr(0, equals)));
        const auto value = values.find(name);
        if (equals == std::string::npos || value == values.end()) {
            throw FormatException(fmt::format("{}:{}: \"{}\" is no setting.", file, number, name));
        }
        value->second = text::Trim(line.substr(equals + 1));
    }
}

Values MakeDefaults() {
    Values values;
    for (const Default& setting : DEFAULTS) values[setting.name] = setting.value;
    return values;
}

Values MakeValues() {
    Values values = MakeDefaults();
    const std::string beside = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "settings";
    for (const std::string& file : {beside, Settings::UserFile()}) {
        if (std::error_code ignored; std::filesystem::exists(file, ignored)) Read(values, file);
    }
    return values;
}

std::mutex mutex;

Values& Known() {
    static Values& values = *new Values;
    return values;
}

Values& All() {
    if (Known().empty()) Known() = MakeValues();
    return Known();
}

}  // namespace

std::string Settings::Get(const std::string& name) {
    const std::lock_guard lock(mutex);
    return Slot(All(), name);
}

int Settings::GetInt(const std::string& name) {
    const std::string value = Get(name);
    int number = 0;
    const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number);
    if (error != std::errc() || end != value.data() + value.size()) {
        throw FormatException(fmt::format("The setting {} = \"{}\" is no number.", name, value));
    }
    return number;
}

Bytes Settings::GetKey(const std::string& name) {
    const std::string value = Get(name);
    Bytes key(static_cast<int>(value.size() / 2));
    for (int i = 0; i < key.Length(); i++) {
        const char* digits = value.data() + 2 * i;
        if (std::from_chars(digits, digits + 2, key[i], 16).ptr != digits + 2) key = {};
    }
    if (key.empty() || value.size() % 2 != 0) {
        throw FormatException(fmt::format("The setting {} needs pairs of hexadecimal digits.", name));
    }
    return key;
}

std::string Settings::GetServer(const std::string& name, bool development) {
    const auto firstOf = [](const std::string& first, const std::string& second) {
        const std::string value = Get(first);
        return value.empty() ? Get(second) : value;
    };
    std::string server = development ? firstOf(name + "-development", "game-server-development") : "";
    if (server.empty()) server = firstOf(name, "game-server");
    if (server.empty()) return "";
    return (server.find("://") == std::string::npos ? "https://" : "") + server + (server.ends_with('/') ? "" : "/");
}

std::string Settings::UserFile() {
    const char* const folder = std::getenv("XDG_CONFIG_HOME");
    if (folder != nullptr && *folder == '/') return std::string(folder) + "/sorel/settings";
    return Files::Home() + "/.config/sorel/settings";
}

void Settings::Check() {
    for (const char* side : {"window-width", "window-height"}) {
        if (Get(side).empty() || (GetInt(side) >= SMALLEST_WINDOW && GetInt(side) <= LARGEST_WINDOW)) continue;
        throw FormatException(
            fmt::format("The setting {} = {} has to be {} to {}.", side, Get(side), SMALLEST_WINDOW, LARGEST_WINDOW));
    }
    for (const char* key : {"record-key", "packing-key", "transfer-key", "query-key", "literal-key"}) GetKey(key);
    GetInt("post-end-mark");
}

void Settings::Set(const std::string& name, const std::string& value) {
    const std::lock_guard lock(mutex);
    Slot(All(), name) = value;
}

void Settings::UseDefaults() {
    const std::lock_guard lock(mutex);
    Known() = MakeDefaults();
}

void Settings::Load(const std::string& file) {
    const std::lock_guard lock(mutex);
    Read(All(), file);
}

}  // namespace sorel::host

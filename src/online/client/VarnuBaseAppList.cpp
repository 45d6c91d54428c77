// The list of the makers' applications: a date stamp and a table of text, whose first line names each column's field.
#include <algorithm>

#include "base/java/JInteger.h"
#include "base/java/JLong.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "codec/ByteArrayInputStream.h"
#include "codec/Encrypter.h"
#include "codec/SecureString.h"
#include "codec/StreamUtil.h"
#include "core/Swallow.h"
#include "online/client/VarnuBase.h"
#include "storage/Storage.h"
#include "text/language/Language.h"

namespace sorel::varnu::system {
namespace {

// This copy is read from the program's resources as it lies there, while the fetched one is kept
// in the data folder in encoded form, so the two files can't be exchanged for one another.
constexpr const char* PACKAGED_LIST = "applist.txt";
constexpr const char* FETCHED_LIST = "app/list.bin";

// The numbers are part of the table's format: its first line consists of them, so renumbering an
// entry would attach it to another column. FIELDS is the size of the lookup array, and a field's
// number has to stay below it.
enum Field {
    PID = 0,
    LANGUAGE = 1,
    NAME = 2,
    AND_PKG = 10,
    AND_PRICE = 11,
    AND_DATE = 12,
    IOS_ID = 20,
    IOS_PRICE = 21,
    IOS_DATE = 22,
    IOS_PKG = 23,
    FIELDS = 50
};
// A field without a column falls back to an empty text, the number 0 or NOT_RELEASED, so a table
// may leave columns out.
constexpr int ABSENT = -1;

// Turns a line into an entry by way of the column lookup: with the first line "0,2,10",
// columns[NAME] is 1, and the name is the second value of the line. A line must have a value for
// every column that the first line announces.
GameAppli ParseAppli(const std::string& line, const Array<int>& columns) {
    // Nothing in LoadAppList catches this, so one bad line discards the whole table and the caller
    // keeps the list it had.
    if (line.empty()) throw FormatException("The list of applications has an empty line.");
    const Array<std::string> values = StringUtil::Split(line, ",");
    const auto text = [&](Field field) { return columns[field] == ABSENT ? "" : values[columns[field]]; };
    const auto number = [&](Field field) { return columns[field] == ABSENT ? 0 : JInteger::ParseInt(text(field)); };
    const auto date = [&](Field field) {
        if (columns[field] == ABSENT) return GameAppli::NOT_RELEASED;
        const int64_t stamp = JLong::ParseLong(text(field));
        // A stamp below the NOT_RELEASED marker is taken as 0 and isn't passed on as a number
        // under the marker.
        return stamp < GameAppli::NOT_RELEASED ? 0 : static_cast<int>(stamp);
    };
    return {.Pid = number(PID),
            .Language = SecureString(text(LANGUAGE)).ToLowerCase(),
            .Name = text(NAME),
            .AndPkg = text(AND_PKG),
            .AndPrice = number(AND_PRICE),
            .AndDate = date(AND_DATE),
            .IOSPkg = text(IOS_PKG),
            .IOSId = text(IOS_ID),
            .IOSPrice = number(IOS_PRICE),
            .IOSDate = date(IOS_DATE)};
}

// An entry without a language suits both. The plain comparison works because ParseAppli has put
// the language into lower case.
bool IsInOurLanguage(const GameAppli& appli) {
    return appli.Language.empty() || appli.Language == (Language::Japanese() ? "ja" : "en");
}

bool IsReleasedHere(const GameAppli& appli) {
    switch (Config::APPLI_TYPE) {
        case Config::APPLITYPE_ANDROID:
            return appli.IsReleaseAndroid();
        case Config::APPLITYPE_IPHONE:
            return appli.IsReleaseIOS();
        default:
            // The table has release columns for Android and iOS alone. On Steam no entry counts as
            // released, and for the remaining types every entry does.
            return Config::APPLI_TYPE != Config::APPLITYPE_STEAM;
    }
}

}  // namespace

// The stream holds the date as an int and then the table as one string. The date is set before the
// table is parsed, so after an exception it mustn't be used.
Array<GameAppli> VarnuBase::LoadAppList(const Bytes& data, int& date) {
    date = -1;
    if (data.empty()) return {};
    ByteArrayInputStream stream(data);
    date = StreamUtil::ReadInt(stream);
    const Array<std::string> lines = StringUtil::Split(StreamUtil::ReadString(stream).value_or(""), "\n");
    Array<int> columns(FIELDS, ABSENT);
    int column = 0;
    // Maps a field's number to its position in the line; numbers that don't occur keep ABSENT.
    for (const std::string& field : StringUtil::Split(lines[0], ",")) columns[JInteger::ParseInt(field)] = column++;
    Array<GameAppli> list(lines.Length() - 1);
    for (int i = 0; i < list.Length(); i++) list[i] = ParseAppli(lines[i + 1], columns);
    return list;
}

// Tries the packaged list first and then the fetched one, and the newer date wins. The try block
// lies inside the loop, so a damaged file doesn't keep the other from being loaded.
void VarnuBase::LoadAppList() {
    for (const bool fetched : {false, true}) {
        const char* const file = fetched ? FETCHED_LIST : PACKAGED_LIST;
        try {
            std::optional<Bytes> data =
                Storage::Read(fetched ? Storage::MEDIA_DATAFOLDER : Storage::MEDIA_RESOURCE, fetched, file);
            if (!data) continue;
            // UpdateAppList makes the same call before it writes the file; reading relies on the
            // second pass undoing the first.
            if (fetched) Encrypter::Encode(*data);
            int date = 0;
            Array<GameAppli> list = LoadAppList(*data, date);
            const std::lock_guard hold(mutex_);
            // With equal dates the list already in memory stays. List and date are replaced under
            // one lock, so that they belong together.
            if (date <= appListDate_) continue;
            appList_ = std::move(list);
            appListDate_ = date;
        } catch (const std::exception& error) {
            Swallow(error, file);
        }
    }
}

// Sends the date of the list at hand. An empty reply is turned into nullopt, so UpdateAppList
// leaves the list and the file as they are.
std::optional<Bytes> VarnuBase::ConnectAppList(int localFileDate) {
    if (!IsUpdateAppList) return std::nullopt;
    std::optional<Bytes> reply =
        Connect(GetCommonServer() + "com/cgi/appli.php?mode=update&date=" + std::to_string(localFileDate));
    return reply && !reply->empty() ? reply : std::nullopt;
}

void VarnuBase::UpdateAppList() {
    std::optional<Bytes> data;
    try {
        data = ConnectAppList(Locked(appListDate_));
    } catch (const std::exception& error) {
        Log::Info("The list of applications", error);
    }
    if (!data) return;
    try {
        int date = 0;
        // The reply is parsed before anything is stored: if that throws, the list, the date and
        // the file all remain unchanged.
        Store(appList_, LoadAppList(*data, date));
        Store(appListDate_, date);
        // This changes the data in place, so it has to come after the parsing and before the
        // writing.
        Encrypter::Encode(*data);
        Storage::Write(Storage::MEDIA_DATAFOLDER, true, FETCHED_LIST, *data);
    } catch (const std::exception& error) {
        Swallow(error, "The server's list of applications");
    }
}

Array<GameAppli> VarnuBase::GetAppList(bool languageOnly, bool releaseOnly) {
    // The files are read at the first use, and again at later calls for as long as the list is
    // empty.
    if (Locked(appList_).empty()) LoadAppList();
    std::vector<GameAppli> kept;
    for (GameAppli& appli : Locked(appList_)) {
        if ((languageOnly && !IsInOurLanguage(appli)) || (releaseOnly && !IsReleasedHere(appli))) continue;
        // Moving the entries out relies on Locked handing out a copy and not the shared list.
        kept.push_back(std::move(appli));
    }
    return Array<GameAppli>(kept.begin(), kept.end());
}

}  // namespace sorel::varnu::system

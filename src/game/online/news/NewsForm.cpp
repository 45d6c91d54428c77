/*
 * Loads the news at the boot: the list from the server, or from the cache when none arrives, then
 * the picture of each record. LoadNews works on local records and writes to the cache only after
 * the pictures have come, so a broken load leaves the cached list as it was. GetNewsData catches
 * what it throws and moves the result into the form on the UI thread, where the getters read it.
 */
#include "game/online/news/NewsForm.h"

#include "base/java/JString.h"
#include "base/runtime/Config.h"
#include "base/util/StringUtil.h"
#include "host/Settings.h"
#include "online/client/VarnuBase.h"
#include "online/http/Http.h"
#include "online/managers/ServerCache.h"

namespace sorel::game {
namespace {

using Records = std::vector<NewsForm::Record>;

constexpr ServerCache CACHE("news/");
constexpr const char* FILE_NAME = "news.bin";
constexpr int PLATFORM_ANDROID = 0;
constexpr int MOST_NEWS = 30;  // a picture may take 16 MB

// The paths are appended as they are, so the setting must end with whatever has to stand before
// "com/".
std::string Domain() { return host::Settings::GetServer("news-server", Config::DEBUG); }

// A code such as pt-BR is sent as ptBR.
std::string GetLangCodeByNews() { return StringUtil::Replace(Language::GetLanguageCode(), "-", ""); }

// Empty when there is none.
Bytes GetNewsDataFrmSrv() {
    try {
        return VarnuBase::Connect(fmt::format("{}com/cgi/getCommonNews.php?lang={}&platform={}&gid={}", Domain(),
                                              GetLangCodeByNews(), PLATFORM_ANDROID, Config::PID))
            .value_or(Bytes());
    } catch (const std::exception& error) {
        Log::Info("サーバ取得に失敗したため、端末からお知らせ情報を復帰します。", error);
        return {};
    }
}

Bytes GetImgDataFrmSrv(const std::string& imgName) {
    try {
        return Http::Connect(Domain() + "com/news/android/res/getImgData.php?img=" + imgName, std::nullopt, false);
    } catch (const std::exception& error) {
        Log::Info("バナー画像の取得に失敗しました。", error);
        return {};
    }
}

// "picture#introduction#caption#link|…"
Records ParseList(const Bytes& list) {
    enum { IMG_NAME, INTRO, BNR_INTRO, URL, FIELDS };
    const Array<std::string> lines = StringUtil::Split(java::lang::JString::New(list), "|");
    // Refused before a picture is fetched: 30 of 16 MB come to 480 MB already.
    if (lines.Length() > MOST_NEWS) throw FormatException(fmt::format("A list of {} news is refused.", lines.Length()));
    Records records;
    for (const std::string& line : lines) {
        const Array<std::string> fields = StringUtil::Split(line, "#", false, false, false);
        if (fields.Length() < FIELDS) throw FormatException("A record of the news has fewer than four fields.");
        // The name becomes a cache key and part of a request. A rejected one costs only its own
        // record, while a record with too few fields discards the whole list.
        if (!ServerCache::IsSafeKey(fields[IMG_NAME])) continue;
        records.push_back({fields[IMG_NAME], fields[INTRO], fields[BNR_INTRO], fields[URL]});
    }
    return records;
}

// False when the news are incomplete. Only complete ones are cached, and the list last.
bool LoadNews(Records& records) {
    if (VarnuBase::OfflineMode) return false;  // what an earlier server has sent is none of today's news
    const Bytes fresh = GetNewsDataFrmSrv();
    const Bytes list = fresh.empty() ? CACHE.GetPreferences(FILE_NAME).value_or(Bytes()) : fresh;
    if (list.empty()) {
        Log::Info("表示できるお知らせ情報がありません。");
        return false;
    }
    records = ParseList(list);
    std::map<std::string, Bytes> fetched;
    for (NewsForm::Record& record : records) {
        record.image = CACHE.LoadCachedPicture(record.imgName);
        if (record.image) continue;
        const Bytes& picture = fetched[record.imgName] = GetImgDataFrmSrv(record.imgName);
        if (picture.empty()) return false;
        record.image = ServerCache::LoadPicture(picture);
    }
    if (fresh.empty()) return true;
    // The pictures go first, so that a break in between can't leave a new list without its
    // pictures.
    for (const auto& [name, picture] : fetched) CACHE.PutPreferences(name, picture);
    CACHE.PutPreferences(FILE_NAME, fresh);
    return true;
}

}  // namespace

NewsForm& NewsForm::GetInstance() {
    static NewsForm& news = *new NewsForm;
    return news;
}

void NewsForm::GetNewsData() {
    Records records;
    bool complete = false;
    try {
        complete = LoadNews(records);
    } catch (const std::exception& error) {
        Swallow(error, "The news");
    }
    // The job uses the locals by reference, so it must have run before this function returns.
    // After an exception active_ becomes false, whatever records were filled.
    IApplication::RunOnUiThread(
        [&] {
            records_ = std::move(records);
            active_ = complete;
        },
        true);
}

}  // namespace sorel::game

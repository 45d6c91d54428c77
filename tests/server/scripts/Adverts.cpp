/*
 * Serves the news, its pictures and the lineup from the Adverts that a test fills through State.
 * News and lineup share one store of pictures, but a missing one is a 404 for the news and an
 * empty OK for the lineup.
 */
#include "server/scripts/Adverts.h"

#include "server/TestServer.h"

namespace sorel::server {
namespace {

Reply News(const Request&, TestServer& server) {
    const std::string& news = server.State<Adverts>().news;
    return news.empty() ? Reply::Ok() : Reply::Ok(news);
}

Reply NewsPicture(const Request& request, TestServer& server) {
    const auto& pictures = server.State<Adverts>().pictures;
    const auto picture = pictures.find(request["img"]);
    return picture == pictures.end() ? Reply::Status(404) : Reply::Raw(picture->second);
}

Reply Lineup(const Request& request, TestServer& server) {
    const Adverts& adverts = server.State<Adverts>();
    // Marks are compared as texts, so "10" comes before "9". A missing time is "" and older than
    // any mark that is set. A list that is up to date goes on to the pictures, where a request
    // without "files" normally ends in the empty OK.
    if (request["mode"] == "list" && request["time"] < adverts.lineupMark) {
        return Reply::Chunks({adverts.lineup, adverts.lineupMark});
    }
    const auto picture = adverts.pictures.find(request["files"]);
    return picture == adverts.pictures.end() ? Reply::Ok("") : Reply::Chunks({picture->second});
}

const Script SCRIPTS[] = {
    {COMMON_SCRIPTS + "getCommonNews.php", Script::SCRAMBLED, News},
    {"/com/news/android/res/getImgData.php", Script::RAW, NewsPicture},
    {COMMON_SCRIPTS + "lineup.php", Script::SCRAMBLED, Lineup},
    {"/android/notification/cgi/notification.php", Script::RAW,
     [](const Request&, TestServer&) { return Reply::Ok(); }},
};

}  // namespace
}  // namespace sorel::server

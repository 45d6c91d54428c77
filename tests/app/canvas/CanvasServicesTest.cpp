/*
 * Checks which addresses the canvas opens and how it completes them, by reading the log that it
 * writes.
 */
#include <gtest/gtest.h>

#include "app/canvas/Canvas.h"
#include "base/runtime/Config.h"
#include "host/draw/Screen.h"
#include "text/language/Language.h"

namespace sorel {
namespace {

TEST(CanvasServices, PagesOpenInThePlayersLanguage) {
    host::Screen::headless = true;
    // The page opened is visible in the log alone, and that is written while PRINT is on.
    Config::PRINT = true;
    const std::string language = "_lh=" + Language::GetLanguageCode();
    // The language goes in before the last #, after ? or, where there is a query already, after &.
    // From a market link the id is kept and the rest of its query dropped.
    const std::pair<std::string, std::string> CASES[] = {
        {"http://a.example/b#c#d", "http://a.example/b#c?" + language + "#d"},
        {"http://a.example/b?c=d", "http://a.example/b?c=d&" + language},
        {"market://details?id=a.b_c&d", "http://store.sorel.example/store/apps/details?id=a.b_c&referrer="},
    };
    for (const auto& [url, page] : CASES) {
        testing::internal::CaptureStderr();
        EXPECT_TRUE(Canvas::OpenBrowser(url));
        const std::string log = testing::internal::GetCapturedStderr();
        EXPECT_NE(log.find("[OpenURL] " + page), std::string::npos) << log;
    }
    for (const char* url : {"file:///etc/passwd", "market://other", "--help", ""}) {
        EXPECT_FALSE(Canvas::OpenBrowser(url)) << url;
    }
}

}  // namespace
}  // namespace sorel

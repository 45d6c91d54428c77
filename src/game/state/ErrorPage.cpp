/*
 * Paints an error page with the state of a save transfer, and builds the address to which pieces
 * of a file are posted. Draw opens a frame of the canvas and lets Paint fill it. Painting also
 * reads the select key, which moves sendState_ from waiting to running; the sending itself isn't
 * started here.
 */
#include "game/state/ErrorPage.h"

#include "base/java/URLEncoder.h"
#include "game/MyConfig.h"
#include "game/screens/shell/GameView.h"
#include "online/http/Http.h"

namespace sorel::game {

namespace {

void DrawLine(Graphics& g, const std::string& text, int y, int color = Graphics::WHITE) {
    g.DrawString(text, GameView::DESIGN_SIZE / 2, y, Graphics::ANCHOR_CENTER, color);
}

void DrawError(Graphics& g, const std::string& err, bool copy) {
    g.DrawRect(1, 1, 237, 147, Graphics::WHITE);
    g.DrawRect(1, 150, 237, 88, Graphics::WHITE);
    DrawLine(g, "【エラー情報】", 5);
    TextLayout::Draw(g, err, 5, 20, 230, 100, Graphics::WHITE, 2, 0, false);
    if (copy) DrawLine(g, "[＊]キーでコピー出来ます", 133, Rgb(0x00FFFF));
}

}  // namespace

void ErrorPage::Draw(const std::optional<std::string>& err, bool copy) {
    Canvas& canvas = Canvas::GetInstance();
    const Ptr<Graphics> g = canvas.BeginPaint();
    // Ends the frame on every way out, also when there is no Graphics or Paint throws.
    const Guard end([&] { canvas.EndPaint(); });
    if (g) Paint(*g, err, copy);
}

void ErrorPage::Paint(Graphics& g, const std::optional<std::string>& err, bool copy) {
    GameView& view = GameView::GetInstance();
    g.FillRect(0, 0, view.GetGameWidth(), view.GetGameHeight(), Rgb(0x000040));
    if (err) DrawError(g, *err, copy);
    // With an error, the status goes into the lower of the two boxes that DrawError draws, which
    // begins at 150.
    const int statusY = err ? 186 : 106;
    if (sendState_ == SEND_RUNNING) {
        DrawLine(g, "セーブデータの送信中...", statusY);
        DrawLine(g, "電源キーを押さないでください。", statusY + 16);
    } else if (sendState_ == SEND_WAITING) {
        DrawLine(g, "決定キーを押すと送信を開始します。", statusY);
        // The key is checked after the waiting text is drawn, so the running text appears with the
        // next Paint.
        if (Canvas::GetInstance().CheckKeyPulse(Canvas::KEY_SELECT)) sendState_ = SEND_RUNNING;
    }
}

std::string ErrorPage::GetPostUrl(const std::string& url, const std::string& file, const std::string& index,
                                  const std::string& date) {
    // The address must have a query already, since the first addition begins with "&". For file f,
    // index 2 and date d it adds "&file=f&index=2&date=(d)&" and then the host constant. The
    // brackets stay outside the encoding.
    return fmt::format("{}&file={}&index={}&date=({})&{}", url, URLEncoder::Encode(file), URLEncoder::Encode(index),
                       URLEncoder::Encode(date), MyConfig::URL_NEW_HOST);
}

void ErrorPage::Post(const std::string& url, const std::string& file, const std::string& index, const std::string& date,
                     const Bytes& data) {
    Http::Connect(GetPostUrl(url, file, index, date), data, true);
}

}  // namespace sorel::game

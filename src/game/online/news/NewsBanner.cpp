/*
 * Moves the news strip through its four states: a banner rests, its introduction slides in and
 * rests, then the next banner slides in. Update runs one step of the current state; keys are read
 * only at rest, so a slide runs to its end. The slides count their updates in recommendFrame_ and
 * leave offsets for the drawing, and recommend_ changes only when a banner has fully arrived.
 */
#include "game/online/news/NewsBanner.h"

#include "base/math/Graph.h"
#include "base/runtime/Config.h"
#include "game/online/news/NewsForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"

namespace sorel::game {
namespace {

// Four and a half seconds. A slide takes one.
int RestUpdates(int fps) { return fps * 100 / 20 * 90 / 100; }

}  // namespace

NewsBanner::NewsBanner(int drawingScale) : NewsBanner(KeyConfig(), drawingScale, OptionFlags::None) {}

NewsBanner::NewsBanner(KeyConfig keyConfig, int drawingScale, int flag)
    : keyConfig_(keyConfig), drawingScale_(drawingScale), flag_(flag) {
    textlayout_.SetLineSpace(2);
    textlayout_.SetAnchor(Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    textlayout_.SetColor(Rgb(0x1E1E1E));
    textlayout_.SetSize(168, 49);
    textlayout_.SetFontSize(Language::Japanese() ? 9 : 10);

    const std::span<const NewsForm::Record> records = NewsForm::GetInstance().GetRecords();
    // The last record is no news: its image is the frame for the introductions, so back() needs at
    // least one record. News without an image is left out, and the list may stay empty.
    if (records.empty()) return;
    sozaiImg_ = records.back().image;
    for (const NewsForm::Record& news : records.first(records.size() - 1)) {
        if (news.image) recommendList_.push_back({news.image, news.bnrIntro, news.intro, news.url});
    }
}

bool NewsBanner::Visible() const {
    GameView& view = GameView::GetInstance();
    return view.GetGameHeight() > view.GetGameWidth() && (Config::ADMOB_ENABLE || !HasFlag(OptionFlags::HideIfAdOff));
}

// A view that is nearly square has less room below its menus.
int NewsBanner::GetScale() const {
    GameView& view = GameView::GetInstance();
    // At 240 by 320 both products are 960, so a scale of 80 becomes 64; at 240 by 400 it is 960
    // against 1200, and 80 stays.
    return view.GetGameWidth() * 4 >= view.GetGameHeight() * 3 ? drawingScale_ * 80 / 100 : drawingScale_;
}

int NewsBanner::GetIncoming() const {
    const int count = static_cast<int>(recommendList_.size());
    // Going back adds count - 1 instead of taking 1 away, which keeps the sum from turning
    // negative: from 0 of 3 banners it gives 2. The list must not be empty, which Update checks
    // first.
    return (recommend_ + (recommendType_ == RECOMMEND_TYPE_NEXT ? 1 : count - 1)) % count;
}

void NewsBanner::Update() {
    if (recommendList_.empty() || !Visible()) return;
    const int fps = FormManager::GetInstance().GetFps();
    if (state_ == State::ScrollingInIntro) {
        SlideIntro(fps);
    } else if (state_ == State::ScrollingInBanner) {
        SlideBanner(fps);
    } else if (!ReadKeys()) {
        Rest(fps);
    }
}

// False when none of the strip's keys was pressed.
bool NewsBanner::ReadKeys() {
    Canvas& canvas = Canvas::GetInstance();
    const bool next = canvas.CheckKeyRepeat(GameView::KeyBit(keyConfig_.ScrollNext));
    if (next || canvas.CheckKeyRepeat(GameView::KeyBit(keyConfig_.ScrollPrev))) {
        recommendType_ = next ? RECOMMEND_TYPE_NEXT : RECOMMEND_TYPE_PREV;
        // This also works while an introduction is showing, which is then left early.
        state_ = State::ScrollingInBanner;
        canvas.ClearKeyBuffer();
        return true;
    }
    if (!canvas.CheckKeyPulse(GameView::KeyBit(keyConfig_.OpenBrowser))) return false;
    if (NewsForm::GetInstance().isNewsActive()) Canvas::OpenBrowser(recommendList_[recommend_].Url);
    return true;
}

void NewsBanner::Rest(int fps) {
    // At 20 updates a second RestUpdates gives 20 * 100 / 20 * 90 / 100 = 90, so the 91st update
    // at rest moves on.
    if (++autoBannerScroll_ <= RestUpdates(fps)) return;
    autoBannerScroll_ = 0;
    // A key may have left the direction at "previous"; the strip by itself goes forward.
    recommendType_ = RECOMMEND_TYPE_NEXT;
    if (state_ == State::ShowingIntro) {
        state_ = State::ScrollingInBanner;
        return;
    }
    state_ = State::ScrollingInIntro;
    // Starts a full width of 218 to the side, so that a draw before the first step of the slide
    // doesn't show the text in place.
    introScrollX_ = Banner::Width;
    textlayout_.SetText(recommendList_[recommend_].Intro);
    textlayout_.Flush();
}

void NewsBanner::SlideIntro(int fps) {
    introScrollX_ = Graph::Easing(Banner::Width, 0, fps, ++recommendFrame_, 80);
    if (recommendFrame_ < fps) return;
    recommendFrame_ = 0;
    state_ = State::ShowingIntro;
}

void NewsBanner::SlideBanner(int fps) {
    const int way = recommendType_ == RECOMMEND_TYPE_PREV ? Banner::Width : -Banner::Width;
    recommendFrame_++;
    // Both banners cover the same way, -218 for the next and 218 for the previous one, but with
    // different easing.
    recommendScrollX_ = Graph::Easing(0, way, fps, recommendFrame_, 50);
    recommendScrollX2_ = Graph::Easing(0, way, fps, recommendFrame_, -100);
    if (recommendFrame_ < fps) return;
    // The new index and the zeroed offsets belong in the same update: either one alone would make
    // the picture jump. The rest counter starts anew too, as a key may have cut the last rest
    // short.
    recommend_ = GetIncoming();
    recommendFrame_ = recommendScrollX_ = recommendScrollX2_ = autoBannerScroll_ = 0;
    state_ = State::ShowingBanner;
}

}  // namespace sorel::game

/*
 * Draws the news strip and notes where it can be touched. Draw paints the background at the normal
 * scale, then the banner at the strip's own scale, and fills touchCommands_ while the strip rests.
 * Those areas are registered at once, or by AddTouchManually when the option asks for it, so that
 * call needs a Draw before it. Both paths set up the same origin and scale, because the areas are
 * kept in the strip's scaled coordinates.
 */
#include "base/runtime/Config.h"
#include "game/online/news/NewsBanner.h"
#include "game/screens/shell/GameView.h"

namespace sorel::game {
namespace {

constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

// From the view's corner. A failure costs the strip, not its screen.
template <class Draw>
void FromCorner(Graphics& g, Draw draw) {
    g.PushOrigin(0, 0, false);
    // Declared outside the try, so the origin is restored after a failure too, once the guards
    // inside draw have undone their own changes.
    const Guard pop([&] { g.PopOrigin(); });
    try {
        draw();
    } catch (const std::exception& error) {
        SwallowAsError(error, "The news strip");
    }
}

// The strip's own scale, until the result is destroyed.
auto Shrink(Graphics& g, int scale) {
    const float before = g.GetScale();
    g.Scale(ToInt(GameView::GetInstance().GetScaleRatio()) * scale / 100);
    return Guard([&g, before] { g.Scale(before); });
}

void DrawAdMark(Graphics& g, int left, int top) {
    g.FillRect(left + 2, top, 16, 8, Graphics::BLACK);
    g.PushFont(5);
    const Guard pop([&] { g.PopFont(); });
    g.DrawString("Ad", left + 10, top + 4, CENTERED, Rgb(0xFFD685));
}

}  // namespace

void NewsBanner::Draw(Graphics& g, int x, int y, int anchor, bool drawBg) {
    // Cleared before the early returns, so a strip that is hidden, moving or failed leaves no
    // touch area from an earlier frame.
    touchCommands_.clear();
    // A game without a server keeps no room for news that can't come.
    if (!Visible() || (recommendList_.empty() && !Config::INTERNET)) return;
    FromCorner(g, [&] {
        if (drawBg) DrawBackground(g, y, anchor);
        if (recommendList_.empty()) return;
        const int scale = GetScale();
        // The position is converted into the strip's units and moved down by 2 normal ones: at a
        // scale of 50, an x of 120 becomes 240, and 200 / 50 = 4 strip units are 2 normal ones.
        const auto [left, top] = Graphics::GetAnchorPosition(x * 100 / scale, y * 100 / scale + 200 / scale,
                                                             Banner::Width, Banner::Height, anchor);
        const auto shrunk = Shrink(g, scale);
        DrawStrip(g, left, top);
        if (IsResting()) KeepTouches(left, top);
        if (!HasFlag(OptionFlags::AddTouchManually)) AddTouches(g);
    });
}

void NewsBanner::DrawBackground(Graphics& g, int y, int anchor) const {
    const int height = GetHeight(false);
    const int top = Graphics::GetAnchorPosition(0, y, 0, height, anchor)[1];
    // The 2 extra rows match the 2 by which Draw moves the strip down.
    g.FillRect(0, top, GameView::GetInstance().GetGameWidth(), height + 2, Argb(0x80000000));
}

void NewsBanner::DrawStrip(Graphics& g, int left, int top) {
    g.PushClip(left, top, Banner::Width, Banner::Height);
    g.PushFont(8);
    const Guard pop([&] {
        g.PopFont();
        g.PopClip();
    });
    const Banner& current = recommendList_[recommend_];
    const int width = current.Image->Width(), height = current.Image->Height();
    const auto drawPicture = [&](const Ref<Image>& picture, int x) {
        g.DrawScaledImage(picture, x, top, Banner::Width, height / 2, 0, 0, width, height);
    };
    const auto drawCaption = [&](const Banner& banner, int x) {
        g.DrawString(banner.BnrIntro, x + Banner::Width / 2, top + height / 2 - 8, CENTERED, Graphics::WHITE);
    };

    drawPicture(current.Image, left - recommendScrollX2_);
    if (state_ == State::ScrollingInBanner) {
        const Banner& incoming = recommendList_[GetIncoming()];
        // At a recommendScrollX_ of 0 the incoming banner lies one full width outside the strip,
        // to the right for RECOMMEND_TYPE_NEXT and otherwise to the left, where the clip hides it.
        const int x = left + recommendScrollX_ + (recommendType_ == RECOMMEND_TYPE_NEXT ? 1 : -1) * Banner::Width;
        drawPicture(incoming.Image, x);
        drawCaption(incoming, x);
        return;
    }
    drawCaption(current, left);
    if (state_ != State::ShowingBanner && sozaiImg_) {
        drawPicture(sozaiImg_, left + introScrollX_);
        textlayout_.Draw(g, left + introScrollX_ + 24, top + 3);
    }
    DrawAdMark(g, left, top);
}

void NewsBanner::KeepTouches(int left, int top) {
    constexpr int ARROW = 30, ARROW_Y = 20;
    int banner = TouchOption::FLAG_MIN_PRIORITY;
    int arrows = HasFlag(OptionFlags::TouchMinPriority) ? banner : TouchOption::FLAG_MAX_PRIORITY;
    // Checked last, so it overrides TouchMinPriority. Without either option the arrows, which lie
    // inside the banner's area, get a different priority from the banner.
    if (HasFlag(OptionFlags::TouchTopPriority)) banner = arrows = TouchOption::FLAG_TOP_PRIORITY;
    touchCommands_ = {
        {GameView::ID_KEYCLICK, left, top, Banner::Width, Banner::Height, keyConfig_.OpenBrowser, banner},
        {GameView::ID_KEYPRESS, left, top + ARROW_Y, ARROW, ARROW, keyConfig_.ScrollPrev, arrows},
        {GameView::ID_KEYPRESS, left + Banner::Width - ARROW, top + ARROW_Y, ARROW, ARROW, keyConfig_.ScrollNext,
         arrows},
    };
}

void NewsBanner::AddTouches(Graphics& g) const {
    for (const TouchCommand& area : touchCommands_) {
        GameView::AddTouch(g, area.ID, area.X, area.Y, area.W, area.H, area.Value,
                           TouchOption::Create(area.Flag)->Margin(0, 0, 0, 0));
    }
}

void NewsBanner::AddTouchManually(Graphics& g) {
    // The strip may have been hidden or begun to scroll since Draw kept the areas, so both are
    // checked again.
    if (!HasFlag(OptionFlags::AddTouchManually) || touchCommands_.empty() || !Visible() || !IsResting()) return;
    FromCorner(g, [&] {
        const auto shrunk = Shrink(g, GetScale());
        AddTouches(g);
    });
}

}  // namespace sorel::game

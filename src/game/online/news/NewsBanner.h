#pragma once

#include <string>
#include <vector>

#include "graphics/Graphics.h"
#include "text/layout/TextLayout.h"

namespace sorel::game {

// The strip of news below a menu or the shop: a banner, then its introduction, then the next banner. It is shown in an
// upright view only. Its screen updates and draws it.
class NewsBanner {
public:
    struct KeyConfig {
        int ScrollNext = 28, ScrollPrev = 29, OpenBrowser = 30;  // key numbers that no real key has
    };
    struct OptionFlags {
        enum : int { None = 0, HideIfAdOff = 1, TouchTopPriority = 2, TouchMinPriority = 4, AddTouchManually = 8 };
    };
    enum class State { ShowingBanner, ScrollingInIntro, ShowingIntro, ScrollingInBanner };
    static constexpr int DEFAULT_SCALE = 80;

    NewsBanner(KeyConfig keyConfig, int drawingScale, int flag);
    explicit NewsBanner(int drawingScale = DEFAULT_SCALE);

    void Update();
    void Draw(Graphics& g, int x, int y, int anchor, bool drawBg);
    void AddTouchManually(Graphics& g);  // after the screen's own areas, for a strip with that flag

    bool Visible() const;
    bool HasFlag(int flag) const { return (flag_ & flag) != 0; }
    int GetScale() const;  // percent
    int GetHeight(bool containsBg) const { return GetScale() * (Banner::Height + (containsBg ? 2 : 0)) / 100; }
    State GetState() const { return state_; }
    int GetIndex() const { return recommend_; }

private:
    struct Banner {
        static constexpr int Width = 218, Height = 70;

        Ref<varnu::ui::Image> Image;  // twice as large as it is drawn
        std::string BnrIntro, Intro, Url;
    };
    struct TouchCommand {
        int ID, X, Y, W, H, Value;
        int Flag;  // of its TouchOption
    };
    enum Direction { RECOMMEND_TYPE_PREV = 1, RECOMMEND_TYPE_NEXT = 2 };

    bool IsResting() const { return state_ == State::ShowingBanner || state_ == State::ShowingIntro; }
    int GetIncoming() const;
    bool ReadKeys();
    void Rest(int fps);
    void SlideIntro(int fps);
    void SlideBanner(int fps);

    // NewsBannerDraw.cpp
    void DrawBackground(Graphics& g, int y, int anchor) const;
    void DrawStrip(Graphics& g, int left, int top);
    void KeepTouches(int left, int top);
    void AddTouches(Graphics& g) const;

    KeyConfig keyConfig_;
    int drawingScale_;
    int flag_;
    Ref<varnu::ui::Image> sozaiImg_;  // the frame of an introduction; null when it didn't load
    std::vector<Banner> recommendList_;
    std::vector<TouchCommand> touchCommands_;  // of the last draw
    TextLayout textlayout_{true, false};

    State state_ = State::ShowingBanner;
    int recommend_ = 0;       // the current banner
    int recommendFrame_ = 0;  // of the running slide
    Direction recommendType_ = RECOMMEND_TYPE_NEXT;
    int recommendScrollX_ = 0, recommendScrollX2_ = 0;  // of the incoming and the outgoing banner
    int introScrollX_ = 0;
    int autoBannerScroll_ = 0;  // updates at rest
};

}  // namespace sorel::game

#pragma once

#include <cstdint>

#include "app/touch/SurfaceBase.h"
#include "base/java/JRandom.h"
#include "graphics/Graphics.h"
#include "graphics/image/Image.h"

namespace sorel::game {

// The strip at the bottom of the screen. It starts the device's advert, and shows the pictures of banner.dat until one
// runs. The friend banner comes first; a site banner opens the web site.
class GameBanner : public SurfaceBase {
public:
    enum : int { NO_BANNER = -1, FRIEND_BANNER = 0, FIRST_SITE_BANNER = 2, BANNER_END = 7 };

    static GameBanner& GetInstance() { return *Instance(); }
    static const Ref<GameBanner>& Instance();
    GameBanner();

    void Draw(Graphics& g) override;
    void OnTouchEvent(TouchEvent& event) override;
    bool IsGameSurface() override { return false; }
    void RotateClear() override {}

    bool Visible() const;
    void Load();  // another picture
    void Unload();

    int current_ = NO_BANNER;
    bool useAdmob_ = true;

private:
    void DrawPicture(Graphics& g);

    Ref<Image> image_;
    std::optional<int64_t> currentBeginTime_;  // of the last Load
    int64_t showBeginTime_;
    JRandom random_;
};

}  // namespace sorel::game

/*
 * Shows a strip that changes its picture from time to time until a device advert takes over. Draw
 * drives everything: it starts the advert after a delay, calls Load when a picture is due and
 * registers the touch area with the picture's number, which OnTouchEvent reads back. current_,
 * image_ and currentBeginTime_ change together in Load and Unload.
 */
#include "game/screens/shell/GameBanner.h"

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "base/java/JSystem.h"
#include "base/runtime/Config.h"
#include "core/Swallow.h"
#include "platform/ads/AdMobView.h"
#include "storage/JarInflater.h"
#include "storage/Storage.h"

namespace sorel::game {
namespace {

constexpr int ADVERT_DELAY_MILLIS = 10'000;
constexpr int PICTURE_MILLIS = 20'000;
constexpr int ID_BANNER = 0;

std::string GetFileName(int banner) {
    if (banner == GameBanner::FRIEND_BANNER) return "friend_banner_00.png";
    // Site banners are numbered from 1 in the archive: banner 2 is site_banner_1.png and banner 6
    // is site_banner_5.png.
    return "site_banner_" + std::to_string(banner - GameBanner::FIRST_SITE_BANNER + 1) + ".png";
}

// What may follow the banner that is shown.
std::vector<int> GetCandidates(const JarInflater& jar, int shown) {
    std::vector<int> candidates;
    const auto consider = [&](int banner) {
        if (banner != shown && jar.Exist(GetFileName(banner))) candidates.push_back(banner);
    };
    consider(GameBanner::FRIEND_BANNER);
    // With nothing shown yet only the friend banner qualifies, which is why it comes first.
    if (shown == GameBanner::NO_BANNER) return candidates;
    for (int banner = GameBanner::FIRST_SITE_BANNER; banner < GameBanner::BANNER_END; banner++) consider(banner);
    return candidates;
}

}  // namespace

const Ref<GameBanner>& GameBanner::Instance() {
    static const Ref<GameBanner>* const instance = new Ref<GameBanner>(MakeRef<GameBanner>());
    return *instance;
}

GameBanner::GameBanner() : showBeginTime_(JSystem::CurrentTimeMillis()) {}

bool GameBanner::Visible() const {
    const Ref<AdMobView>& advert = Canvas::GetInstance().GetAdMobView();
    // False when the strip begins below the bottom of the screen, or once the advert has loaded.
    return GetY() < IApplication::GetCurrentApp()->GetHeight() && !(advert && advert->IsLoad());
}

void GameBanner::Draw(Graphics& g) {
    if (!Visible()) return Unload();
    const int64_t now = JSystem::CurrentTimeMillis();
    const Ref<AdMobView>& advert = Canvas::GetInstance().GetAdMobView();
    // The delay counts from the construction of the banner, not from the first time it is visible.
    if (advert && useAdmob_ && !advert->IsStart() && now - showBeginTime_ >= ADVERT_DELAY_MILLIS) advert->Start();
    const bool isDue = !currentBeginTime_ || now - *currentBeginTime_ > PICTURE_MILLIS;
    // Once the advert has started no new picture is loaded. The current one stays until the advert
    // has loaded, and then the strip is unloaded.
    if (isDue && !(advert && advert->IsStart())) Load();

    g.FillRect(GetX(), GetY(), GetWidth(), GetHeight(), Graphics::BLACK);
    if (image_) DrawPicture(g);
}

void GameBanner::DrawPicture(Graphics& g) {
    // The picture fills the strip's height and keeps its proportions: 320 x 50 in a strip 100 high
    // becomes 640 wide. The cast prevents an integer division.
    const float width = static_cast<float>(GetHeight()) / image_->GetHeight() * image_->GetWidth();
    const float x = (GetWidth() - width) / 2;
    if (!CheckFirstTouch(ID_BANNER)) g.SetRenderMode(Graphics::OP_ADD, 240, 15);
    g.DrawScaledImage(image_, x, GetY(), width, GetHeight(), 0, 0, image_->GetWidth(), image_->GetHeight());
    g.SetRenderMode();
    // The picture is drawn at screen coordinates, but the touch area starts from the strip's own
    // left edge, hence the subtraction.
    AddTouchComponent(ID_BANNER, ToInt(x) - GetX(), 0, ToInt(width), GetHeight(), current_, nullptr);
}

// With no other picture the shown one stays. Also an attempt that fails counts for the time of a picture.
void GameBanner::Load() {
    try {
        const std::optional<Bytes> archive = Storage::Read(Storage::MEDIA_RESOURCE, false, "banner.dat");
        if (archive) {
            const JarInflater jar(*archive);
            const std::vector<int> candidates = GetCandidates(jar, current_);
            if (!candidates.empty()) {
                // The remainder is taken before abs, so abs can't meet the smallest int. With 3
                // candidates, -7 gives -1 and then index 1.
                const int next = candidates.at(std::abs(random_.NextInt() % static_cast<int>(candidates.size())));
                // Unload resets current_, so the next banner has to be chosen before it.
                Unload();
                image_ = Image::Load(jar.GetData(GetFileName(next)).value());
                current_ = next;
            }
        }
    } catch (const std::exception& error) {
        Swallow(error, "banner.dat can't be read.");
        Unload();
    }
    // Set after Unload has cleared it, or a failing archive would be read again in every frame.
    currentBeginTime_ = JSystem::CurrentTimeMillis();
}

void GameBanner::Unload() {
    if (image_) image_->Dispose();
    image_ = nullptr;
    current_ = NO_BANNER;
    currentBeginTime_.reset();
}

void GameBanner::OnTouchEvent(TouchEvent& event) {
    if (event.type == TouchEvent::TYPE_CLICK && event.component->value >= FIRST_SITE_BANNER) {
        Canvas::OpenBrowser(Config::URL_SITE);
    }
}

}  // namespace sorel::game

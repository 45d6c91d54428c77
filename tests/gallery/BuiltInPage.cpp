#include <fmt/format.h>
#include <algorithm>

#include "gallery/DrawingPage.h"
#include "graphics/Image.h"
#include "graphics/Matrix.h"
#include "graphics/Varnulib.h"
#include "graphics/sprite/Balloon.h"
#include "graphics/sprite/Seb.h"
#include "storage/JarInflater.h"
#include "storage/ResourceManager.h"

namespace sorel::gallery {
namespace {

constexpr int PAPER = static_cast<int>(0xFF96BEAA);
constexpr int INK = static_cast<int>(0xFF2C150A);

// A page with the framework's own pictures.
class BuiltInPage : public DrawingPage {
protected:
    void Draw(Graphics& g) final {
        if (!Varnulib::resource) {
            Varnulib::resource = MakeRef<ResourceManager>();
            Varnulib::resource->Load(JarInflater::FRAMEWORK, "varnulib");
        }
        g.FillRect(0, 0, 480, 854, PAPER);
        DrawPictures(g);
    }
    virtual void DrawPictures(Graphics& g) = 0;

    // Things of any size, line by line, each with its number and made to fit its place.
    void Begin() { x_ = 4, y_ = 4; }
    template <class Draw>
    void Place(Graphics& g, const std::string& label, int width, int height, int place, const Draw& draw) {
        const float scale =
            std::min(1.0F, static_cast<float>(place) / static_cast<float>(std::max({width, height, 1})));
        const float shown = std::max(static_cast<float>(width) * scale, 12.0F);
        const float labelWidth = label.empty() ? 0.0F : 14.0F;
        if (x_ + labelWidth + shown > 476) NextLine();
        g.PushFont(9);
        g.DrawString(label, x_, y_, 17, INK);
        g.PopFont();
        x_ += labelWidth;
        g.PushMatrix(Matrix::Scale(scale, scale, 0, 0));
        draw(x_, y_, scale);
        g.PopMatrix();
        x_ += shown + 3;
        lineHeight_ = std::max(lineHeight_, static_cast<float>(height) * scale);
    }
    void NextLine() {
        x_ = 4;
        y_ += lineHeight_ + 5;
        lineHeight_ = 0;
    }

private:
    float x_ = 0;
    float y_ = 0;
    float lineHeight_ = 0;
};

class SetsPage : public BuiltInPage {
    void DrawPictures(Graphics& g) override {
        Begin();
        for (int number = 0; number < Varnulib::seb().Length(); number++) {
            Seb& set = *Varnulib::seb()[number];
            // The layers of these are pictures of their own.
            const bool isSplit = number == Varnulib::SCREEN_CURSOR || number == Varnulib::REVIEW;
            std::string label = std::to_string(number);
            for (int layer = isSplit ? 0 : -1; layer < (isSplit ? set.GetLayersNum() : 0); layer++) {
                for (int frame = 0; frame < set.GetMaxFrame(); frame++) {
                    const Rect rect = isSplit ? set.GetBRect(frame, layer) : set.GetBRect(frame);
                    if (rect.Width == 0 || (frame > 0 && IsSame(set, frame))) continue;
                    Place(g, label, rect.Width, rect.Height, set.GetMaxFrame() == 44 ? 26 : 60,
                          [&](float x, float y, float scale) {
                              set.Draw(g, x - static_cast<float>(rect.X) * scale,
                                       y - static_cast<float>(rect.Y) * scale, frame, layer);
                          });
                    label.clear();
                }
            }
        }
    }

    // Whether a frame looks like the one before it.
    static bool IsSame(const Seb& set, int frame) {
        for (int layer = 0; layer < set.GetLayersNum(); layer++) {
            Sprite before = set.GetSprite(frame - 1, layer);
            const Sprite now = set.GetSprite(frame, layer);
            if (before.IsEmpty() != now.IsEmpty()) return false;
            for (int field = Sprite::SP_TEX_ID; !now.IsEmpty() && field < Sprite::SP_END; field++) {
                if (before[field] != now[field]) return false;
            }
        }
        return true;
    }
};

class ImagesPage : public BuiltInPage {
    void DrawPictures(Graphics& g) override {
        Begin();
        for (int number = 0; number < Varnulib::img().Length(); number++) {
            const Ref<Image>& image = Varnulib::img()[number];
            const int width = image->standardWidth_ > 0 ? image->standardWidth_ : image->GetWidth();
            const int height = image->standardHeight_ > 0 ? image->standardHeight_ : image->GetHeight();
            Place(g, std::to_string(number), width, height, 100,
                  [&](float x, float y, float) { g.DrawImage(image, x, y); });
        }
    }
};

// How the pictures meet in the game.
class ScenePage : public BuiltInPage {
    void DrawPictures(Graphics& g) override {
        g.Scale(200);
        DrawDialog(g, 20, 20);
        g.Scale(100);
    }

    static void DrawDialog(Graphics& g, float x, float y) {
        Seb& window = Varnulib::Window();
        window.DrawRectLayer(g, x - 8, y - 8, 216, 126, 0, 0);
        window.DrawHorizontalLayer(g, x, y, 200, 0, 9);
        g.DrawString("A visitor has come", x + 100, y + 5, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP,
                     Graphics::GetColorOfRGB(250, 250, 225));
        g.DrawString("Three guests ask for a room.", x + 8, y + 31, 17, INK);
        g.DrawString("Do you let them in?", x + 8, y + 46, 17, INK);
        for (int i = 0; i < 2; i++) {
            const float left = x + 4 + static_cast<float>(i) * 99;
            window.DrawHorizontalLayer(g, left, y + 90, 93, i == 0 ? 2 : 1, 0);
            g.DrawString(i == 0 ? "Welcome" : "Not now", left + 46, y + 92,
                         Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP,
                         i == 0 ? Graphics::GetColorOfRGB(48, 181, 236) : INK);
        }
        window.DrawHorizontalLayer(g, x + 20, y + 66, 97, 3, 0);
        g.DrawString("In use", x + 68, y + 70, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP, INK);
    }
};

const Register SETS({"built-in-sets", 2, [] { return MakeOwn<SetsPage>(); }});
const Register IMAGES({"built-in-images", 2, [] { return MakeOwn<ImagesPage>(); }});
const Register SCENE({"built-in-scene", 2, [] { return MakeOwn<ScenePage>(); }});

}  // namespace
}  // namespace sorel::gallery

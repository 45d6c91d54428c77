/*
 * Shows the same 150 gems three times, so that a fault in packing them into an atlas stands out.
 * One batch keeps its own textures, one is packed now, and one is placed in a second atlas by the
 * layout read from the first. The first Draw makes them all; each frame then shows both atlases
 * with their figures and below them the three batches in equal rows.
 */
#include <fmt/format.h>

#include "base/java/JRandom.h"
#include "gallery/DrawingPage.h"
#include "graphics/atlas/ImageAtlas.h"
#include "graphics/atlas/ImageAtlasManager.h"
#include "host/draw/Texture2D.h"

namespace sorel::gallery {
namespace {

constexpr int SIDE = 256;
constexpr int COUNT = 150;

// Gems of many sizes and colours, each with its frame, so that a lost or cut pixel shows.
Array<Ref<Image>> MakeGems() {
    // The fixed seed gives each call the same sizes, colours and names. Without that neither the
    // layout nor the comparison by eye would fit.
    JRandom random(7);
    Array<Ref<Image>> gems(COUNT);
    for (int i = 0; i < COUNT; i++) {
        const int width = 8 + random.NextInt(26);
        const int height = 8 + random.NextInt(20);
        const int color = Graphics::GetColorOfRGB(80 + random.NextInt(170), 80 + random.NextInt(170), 130);
        gems[i] = Image::CreateImage(width, height, Image::Format::ARGB32);
        gems[i]->SetName(fmt::format("gem{}.png", i));
        gems[i]->Clear(color);
        gems[i]->Clear(1, 1, width - 2, height - 2, Graphics::GetColorOfRGB(40, 30, 60));
        for (int y = 2; y < height - 2; y++) {
            // The inset grows away from the middle and makes a diamond. For 20 by 20, row 10 has
            // inset 2 and is 16 wide, while row 2 has 2 + 15 * 14 / 40 = 7 and is 6 wide.
            const int inset = 2 + std::abs(2 * y - height + 1) * (width - 6) / (2 * height);
            gems[i]->Clear(inset, y, width - 2 * inset, 1, color);
        }
        gems[i]->imageAtlasId_ = 0;
    }
    return gems;
}

class AtlasPage : public DrawingPage {
    void Make() {
        ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
        loose_ = MakeGems();
        first_ = MakeGems();
        // The batch refers to the same images as first_, so those drawn later are the packed ones.
        Array<Ref<Image>> batch = first_;
        atlases.ImageToAtlas(0, SIDE, batch, "");

        // What the next start does.
        const std::string layout = atlases.GetAtlas(0)->GetHint();
        atlases.CreateImageAtlas(1, SIDE, SIDE);
        atlases.GetAtlas(1)->SetHint(layout);
        second_ = MakeGems();
        for (const Ref<Image>& gem : second_) gem->SetImageAtlasId(1);
    }

    void Draw(Graphics& g) override {
        // Also tells whether Make has run, so the atlases are built just once.
        if (loose_.empty()) Make();
        const ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
        for (int id = 0; id < 2; id++) {
            const varnu::ui::ImageAtlas& atlas = *atlases.GetAtlas(id);
            const auto info = atlas.GetAtlasInfo();
            const float x = 12 + static_cast<float>(id) * 232;
            Title(g, x, 12, id == 0 ? "Packed now" : "Put back by its layout");
            Title(g, x, 30,
                  fmt::format("{} of {} images, {} % used", info.atlasImages, info.totalImages,
                              info.usedPixels * 100 / info.totalPixels));
            g.FillRect(x, 54, 224, 224, Graphics::GetColorOfRGB(20, 26, 33));
            g.DrawScaledImage(atlas.GetImage(), x, 54, 224, 224, 0, 0, SIDE, SIDE);
        }
        Title(g, 12, 292, "Drawn with textures of their own, out of the first atlas, out of the second");
        Rows(g, 314, loose_);
        Rows(g, 494, first_);
        Rows(g, 674, second_);
    }

    // As many as there is room for.
    static void Rows(Graphics& g, float y, const Array<Ref<Image>>& gems) {
        const float end = y + 160;
        float x = 12;
        for (const Ref<Image>& gem : gems) {
            if (x + static_cast<float>(gem->Width()) > 468) {
                x = 12;
                y += 29;
                if (y > end) return;
            }
            g.DrawImage(gem, x, y);
            x += static_cast<float>(gem->Width()) + 2;
        }
    }

    static void Title(Graphics& g, float x, float y, const std::string& text) {
        g.DrawString(text, x, y, 17, Graphics::SILVER);
    }

    Array<Ref<Image>> loose_;
    Array<Ref<Image>> first_;
    Array<Ref<Image>> second_;
};

const Register PAGE({"atlas", 4, [] { return MakeOwn<AtlasPage>(); }});

}  // namespace
}  // namespace sorel::gallery

/*
 * Times how 700 images get their places in one atlas, either by a layout recorded beforehand or by
 * packing. A first, untimed placement checks that all of them fit and yields the layout. Each
 * round then empties the atlas and places the same images in the same order.
 */
#include <benchmark/benchmark.h>

#include "base/java/JRandom.h"
#include "graphics/atlas/ImageAtlas.h"
#include "graphics/atlas/ImageAtlasManager.h"

// What a layout saves at the start of the program: the images of an island go into their atlas by it, or are packed.
namespace {

using namespace sorel;

constexpr int SIDE = 1024, COUNT = 700;

void Measure(benchmark::State& state, bool byLayout) {
    ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
    JRandom random(1);
    Array<Ref<Image>> images(COUNT);
    for (int i = 0; i < COUNT; i++) {
        // Sides run from 12 to 51 pixels, so the images cover about two thirds of the 1024 by 1024
        // atlas.
        images[i] = Image::CreateImage(12 + random.NextInt(40), 12 + random.NextInt(40), Image::Format::ARGB32);
        images[i]->SetName(std::to_string(i));
        images[i]->imageAtlasId_ = 0;
    }
    varnu::ui::ImageAtlas::SortForAtlas(images);
    atlases.CreateImageAtlas(0, SIDE, SIDE);
    const auto place = [&] {
        for (const Ref<Image>& image : images) image->SetImageAtlasId(0);
    };
    place();
    varnu::ui::ImageAtlas& atlas = *atlases.GetAtlas(0);
    if (atlas.GetAtlasInfo().atlasImages < COUNT) state.SkipWithError("The atlas is too small.");
    const std::string layout = atlas.GetHint();
    for (auto _ : state) {
        // Emptying the atlas is common to both ways and stays out of the time. Setting the layout
        // counts, since it is part of that way's cost.
        state.PauseTiming();
        atlas.Reset();
        state.ResumeTiming();
        if (byLayout) atlas.SetHint(layout);
        place();
    }
    atlases.Dispose();
}

void ByLayout(benchmark::State& state) { Measure(state, true); }
BENCHMARK(ByLayout)->Name("Atlas/ours")->Unit(benchmark::kMillisecond);

void Packed(benchmark::State& state) { Measure(state, false); }
BENCHMARK(Packed)->Name("Atlas/packed anew")->Unit(benchmark::kMillisecond);

}  // namespace

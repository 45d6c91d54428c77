/*
 * Checks how images move into shared atlases and back without losing pixels. Make gives each image
 * pixels computed from its name, and IsIntact computes them again, so overwriting or a wrong
 * region shows up wherever the image currently lives. Where tells the place in the atlas. The
 * tests go through the one ImageAtlasManager and cover packing, compaction, batches, stored
 * layouts, ready-made pictures and the files written for inspection.
 */
#include "graphics/atlas/ImageAtlas.h"

#include <gtest/gtest.h>

#include "Swallowed.h"
#include "core/Argb.h"
#include "graphics/Painting.h"
#include "graphics/atlas/ImageAtlasManager.h"
#include "storage/Storage.h"

namespace sorel {
namespace {

using varnu::ui::AtlasRegion;
using varnu::ui::ImageAtlas;
using Result = Image::Result;

ImageAtlasManager& Atlases() { return ImageAtlasManager::GetInstance(); }

// Each pixel has a colour of its own, and each name another picture.
Array<int> Colors(const std::string& name, int width, int height) {
    Array<int> colors(width * height);
    // Half transparent, with the first letter of the name in the red byte and the index in the
    // lower 16 bits. The pixels of one image therefore stay distinct up to 65536 of them.
    for (int i = 0; i < colors.Length(); i++) colors[i] = 0x80000000 | (name[0] << 16) | i;
    return colors;
}
Ref<Image> Make(const std::string& name, int width, int height) {
    const Ref<Image> image = Image::CreateImage(width, height, Image::Format::ARGB32);
    image->SetARGBPixels(0, 0, width, height, Colors(name, width, height));
    // IsIntact derives the expected colours from this name, so a renamed image would no longer
    // count as intact.
    image->SetName(name);
    return image;
}
bool IsIntact(const Image& image) {
    const int width = image.Width();
    const int height = image.Height();
    return image.GetARGBPixels(0, 0, width, height) == Colors(image.GetName(), width, height);
}
std::string Where(const Image& image) {
    const Ptr<const AtlasRegion> region = image.PackedRegion();
    return region ? std::to_string(region->X) + "," + std::to_string(region->Y) : "outside";
}

TEST(ImageAtlas, ImagesKeepTheirPixelsOnTheirWayInAndOut) {
    const Ref<Image> a = Make("a", 10, 20);
    const Ref<Image> b = Make("b", 30, 20);
    const Ref<Image> plain = Image::CreateImage(4, 4, Image::Format::RGB24);
    for (const Ref<Image>& image : {a, b, plain}) EXPECT_EQ(image->SetImageAtlasId(0), Result::Success);
    EXPECT_EQ(a->GetImage(), nullptr) << "its own texture is given back";
    EXPECT_EQ(a->GetAlphaType(), Image::ALPHATYPE_TRANSPARENT) << "though nobody has looked at the atlas yet";
    EXPECT_TRUE(IsIntact(*a));
    EXPECT_EQ(plain->GetARGBPixel(3, 3), Argb(0xFF000000)) << "without alpha it covers";
    // An image that finds no room gives Over, whereas the switched-off manager at the end gives
    // Failure.
    EXPECT_EQ(Make("c", 513, 1)->SetImageAtlasId(0), Result::Over);
    EXPECT_EQ(a->SetImageAtlasId(3), Result::Success) << "from one atlas into another";
    EXPECT_TRUE(IsIntact(*a));

    // -1 takes the image out of its atlas and leaves it with its pixels.
    EXPECT_EQ(b->SetImageAtlasId(-1), Result::Success);
    EXPECT_EQ(Where(*b), "outside");
    EXPECT_TRUE(IsIntact(*b));
    Atlases().Dispose();
    // Disposing of the atlases hands the images that were still inside a texture of their own
    // again.
    EXPECT_TRUE(b->GetImage() && a->GetImage() && IsIntact(*a));
    Atlases().SetEnable(false);
    EXPECT_EQ(a->SetImageAtlasId(0), Result::Failure);
}

TEST(ImageAtlas, DrawsAnImageAsBefore) {
    Painting painting;
    const Ref<Image> image = Image::CreateImage(3, 3, Image::Format::ARGB32);
    image->SetARGBPixels(0, 0, 3, 3, {-1, 0, -1, 0, -1, 0, -1, -1, 0});
    // Takes the corner first, so the image has to be drawn from somewhere else in the atlas. The
    // empty border in the expected rows shows that nothing of the neighbour comes along.
    Make("neighbour", 20, 20)->SetImageAtlasId(0);
    image->SetImageAtlasId(0);
    painting.G().DrawImage(image, 2, 2);
    EXPECT_EQ(painting.Rows(1, 1, 5, 5), "\n.....\n.#.#.\n..#..\n.##..\n.....");
}

TEST(ImageAtlas, WhatIsGoneMakesRoom) {
    Atlases().CreateImageAtlas(0, 32, 32);
    // Each image fills the whole atlas and is released at the end of its statement, so the next
    // one fits only if that area is given back.
    for (int i = 0; i < 3; i++) EXPECT_EQ(Make("a", 32, 32)->SetImageAtlasId(0), Result::Success) << "nobody kept it";
    Atlases().CreateImageAtlas(0, 64, 64);
    const Ref<Image> a = Make("a", 40, 20);
    const Ref<Image> b = Make("b", 20, 20);
    const Ref<Image> c = Make("c", 64, 32);
    for (const Ref<Image>& image : {a, b}) image->SetImageAtlasId(0);
    // a and b occupy rows 0 to 19, so c starts at row 21 and ends at 53, within the 64.
    EXPECT_EQ(c->SetImageAtlasId(0), Result::Success);
    a->Dispose();
    EXPECT_EQ(Where(*b), "41,0");
    // Freeing a did not move b. Compaction packs anew: c with its 32 rows comes to the top, and b
    // follows at row 33 after a free one.
    Atlases().Compaction(0);
    EXPECT_EQ(Where(*c) + " " + Where(*b), "0,0 0,33") << "tall ones first";
    EXPECT_TRUE(IsIntact(*b) && IsIntact(*c));
}

TEST(ImageAtlas, ABatchGoesOnInTheNextAtlas) {
    Array<Ref<Image>> images;
    for (const char* name : {"a", "b", "c", "d"}) {
        images.Resize(images.Length() + 1);
        // The length has already grown, so the heights are 21, 22, 23 and 24.
        images[images.Length() - 1] = Make(name, 60, 20 + images.Length());
        images[images.Length() - 1]->imageAtlasId_ = 4;  // as the lists of packages say
    }
    const Array<Ref<Image>> made = images;
    Atlases().ImageToAtlas(4, 2, 64, images, "");
    // The tallest goes first: d takes rows 0 to 23 and c rows 25 to 47. b would need rows 49 to 70
    // of 64, so it moves on to atlas 5.
    EXPECT_EQ(Where(*made[3]) + " " + Where(*made[2]), "0,0 0,25");
    EXPECT_EQ(made[1]->ImageAtlasId(), 5);
    for (const Ref<Image>& image : made) EXPECT_TRUE(image->PackedRegion() && IsIntact(*image));

    images = {Make("e", 60, 60), Make("f", 60, 60), Make("g", 60, 60)};
    Atlases().ImageToAtlas(6, 2, 64, images, "");
    // Two atlases of 64 by 64 hold one of these images each, and the third stays outside.
    EXPECT_EQ(Where(*images[1]) + " " + Where(*images[2]), "0,0 outside");
}

TEST(ImageAtlas, ALayoutPutsEveryImageBackInItsPlace) {
    Atlases().CreateImageAtlas(0, 64, 64);
    // Two images share name and size, so the layout has to tell apart two entries that look alike.
    const Ref<Image> images[] = {Make("a", 20, 10), Make("b", 10, 30), Make("b", 10, 30), Make("c", 30, 20)};
    std::string before;
    for (const Ref<Image>& image : images) {
        image->SetImageAtlasId(0);
        before += Where(*image) + " ";
    }
    // Only a temporary, unlike big below, which is still alive when the layout is taken and is
    // recorded as staying outside.
    EXPECT_EQ(Make("z", 64, 64)->SetImageAtlasId(0), Result::Over);
    const Ref<Image> big = Make("x", 64, 64);
    big->SetImageAtlasId(0);
    ImageAtlas& atlas = *Atlases().GetAtlas(0);
    const std::string hint = atlas.GetHint();

    // Setting the layout empties the atlas, so every image has to be added again.
    atlas.SetHint(hint);
    EXPECT_TRUE(IsIntact(*images[0]) && images[0]->GetImage()) << "it leaves with its pixels";
    const Ref<Image> stranger = Make("s", 20, 10);
    // The layout does not know this image. It may take room, but not a place that is meant for one
    // of the others.
    EXPECT_EQ(stranger->SetImageAtlasId(0), Result::Success);
    std::string after;
    for (const int i : {3, 1, 2, 0}) images[i]->SetImageAtlasId(0);
    for (const Ref<Image>& image : images) after += Where(*image) + " ";
    EXPECT_EQ(after, before) << "whatever the order";
    // Before the layout the same kind of image gave Over. Now staying outside is what the layout
    // asks for, hence Success.
    EXPECT_EQ(big->SetImageAtlasId(0), Result::Success) << "the layout says that it stays outside";
    EXPECT_EQ(Where(*big), "outside");

    // While an image is away, its place waits.
    images[3]->SetImageAtlasId(-1);
    // One row lower than the 30 by 20 image that has just left, so it would fit into the gap. If
    // it were put there, the return of images[3] would destroy the pixels of one of them.
    const Ref<Image> guest = Make("g", 30, 19);
    guest->SetImageAtlasId(0);
    images[3]->SetImageAtlasId(0);
    for (const Ref<Image>& image : images) EXPECT_TRUE(IsIntact(*image));
    EXPECT_TRUE(IsIntact(*guest) && IsIntact(*stranger));
}

TEST(ImageAtlas, ALayoutIsReadWithCare) {
    ExpectSwallowed("ImageAtlas.SetHint");
    Config::PRINT = false;
    const std::string flat = "2\n0,0\n1,0\n";
    // A usable line puts the image at 30,40, with or without its last number. Anything else has to
    // end at 0,0, where an empty atlas places it anyway. In the line that leads outside, 60 + 9 =
    // 69 exceeds 64; in another, the 4O ends in a letter.
    const struct {
        std::string hint;
        const char* place;
    } CASES[] = {
        {flat + "1\na,30,40,9,9", "30,40"}, {flat + "1\na,30,40,9,9,3\n", "30,40"},
        {flat + "1\na,30,40,8,9,3", "0,0"},                                      // of another size
        {flat + "1\na,60,40,9,9,3", "0,0"},                                      // leads outside
        {flat + "1\na,-2,40,9,9,3", "0,0"}, {flat + "2\na,30,40,9,9,3", "0,0"},  // a line is missing
        {flat + "1\na,30,4O,9,9,3", "0,0"}, {"2\n0,0\n-7,0\n0", "0,0"},
        {"2147483647\n0,0", "0,0"},         {"", "0,0"},
    };
    for (const auto& [hint, place] : CASES) {
        // A new atlas for each case, so that no earlier layout or image influences the place.
        Atlases().CreateImageAtlas(0, 64, 64);
        Atlases().GetAtlas(0)->SetHint(hint);
        const Ref<Image> image = Make("a", 9, 9);
        image->SetImageAtlasId(0);
        EXPECT_EQ(Where(*image), place) << hint;
        Atlases().Dispose();
    }
}

TEST(ImageAtlas, ImagesAreCutFromAReadyMadePicture) {
    const Bytes file = host::Texture2D(20, 10).EncodePng();
    const Ref<Image> picture = Make("a", 64, 64);
    // Each line gives name, x, y, width and height. The last argument excludes b, and c is listed
    // as 9 by 9 while the file measures 20 by 10.
    Atlases().LoadImageAtlas(1, picture, "0\n3\nimg/a.png,8,4,20,10,2\nimg/b.png,0,0,20,10,0\nc.png,0,0,9,9,0", {"b"});
    EXPECT_TRUE(Atlases().IsLoadAtlas());
    EXPECT_EQ(Atlases().LoadImageFromAtlas("img/b.png", file), nullptr) << "left out";
    EXPECT_EQ(Atlases().LoadImageFromAtlas("c.png", file), nullptr) << "of another size";

    const auto cut = [&] { return Atlases().LoadImageFromAtlas("img/a.png", file); };
    // The second round shows that an image can be cut again after an earlier one has been disposed
    // of.
    for (int i = 0; i < 2; i++) {
        const Ref<Image> image = cut();
        const Ref<Image> twin = cut();
        ASSERT_TRUE(image && twin);
        EXPECT_EQ(image->Width(), 20);
        EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_TRANSPARENT);
        // The region starts at (8, 4), so pixel (1, 0) of the image is (9, 4) of the picture. The
        // pixels come from there and not from the blank file.
        EXPECT_EQ(image->GetARGBPixel(1, 0), picture->GetARGBPixel(9, 4));
        image->Dispose();
        // The twin must survive the disposal of the first image, although both were cut from the
        // same region.
        EXPECT_EQ(twin->GetARGBPixel(1, 0), picture->GetARGBPixel(9, 4));
    }
}

TEST(ImageAtlas, CanBeLookedAt) {
    Atlases().CreateImageAtlas(2, 64, 64);
    // Two of the same name and size end up in the list of repeated ones. The large one finds no
    // room beside them and is listed as over.
    const Ref<Image> images[] = {Make("a.png", 20, 10), Make("a.png", 20, 10), Make("large.png", 64, 64)};
    for (const Ref<Image>& image : images) image->SetImageAtlasId(2);
    Atlases().SavePng();
    const auto read = [](const std::string& ending) {
        // A file that was not written reads as empty bytes, so the comparison fails instead of the
        // access.
        return Storage::Read(Storage::MEDIA_DATAFOLDER, false, "atlas/ImageAtlas2" + ending).value_or(Bytes());
    };
    // Only the used area is saved: 20 + 1 + 20 = 41 columns and 10 rows. The check picture has the
    // full size of the atlas.
    EXPECT_EQ(Image::GetAreaSize(read(".png")), (std::array{41, 10}));
    EXPECT_EQ(Image::GetAreaSize(read("_check.png")), (std::array{64, 64}));
    const Bytes over = read("_over.txt");
    EXPECT_EQ(std::string(over.begin(), over.end()), "large.png");
    const Bytes repeated = read("_重複.txt");
    EXPECT_EQ(std::string(repeated.begin(), repeated.end()), "a.png (20x10)\n");
}

}  // namespace
}  // namespace sorel

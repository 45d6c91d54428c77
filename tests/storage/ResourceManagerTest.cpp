/*
 * Packs small archives in memory, loads them into a ResourceManager and checks its lists of
 * images, animations and sounds. What a drawing does is judged by reading single pixels back from
 * a painting. The fixture holds a default set of files; a test changes entries of it first and
 * then calls Load, which packs the set as it is at that moment. Further tests load from a record
 * of packed files and from a plain folder, both of which go through the sandbox.
 */
#include "storage/ResourceManager.h"

#include <gtest/gtest.h>

#include "Swallowed.h"
#include "graphics/Painting.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "graphics/sprite/SebWriter.h"
#include "storage/JarInflater.h"
#include "storage/RecordStore.h"
#include "storage/Sandbox.h"
#include "storage/SoundBase.h"

namespace sorel {
namespace {

// A square covers the columns 0 to 7 from where it is drawn, so the tests look at both of its
// edges and at the column next to each.
constexpr int SIDE = 8;

Bytes Square(const host::Color& color) {
    host::Texture2D picture(SIDE, SIDE);
    for (int i = 0; i < SIDE * SIDE; i++) picture.SetPixel(i % SIDE, i / SIDE, color);
    return picture.EncodePng();
}

// Two frames, each one picture, the second 10 to the right.
Bytes TwoSquares() {
    return SebWriter().Head(1, 2).Layer(2).Picture(0, 0, 0, 0, 0, 0, SIDE, SIDE).Picture(1, 1, 10, 0, 0, 0, SIDE, SIDE);
}

// By default image 0 is red and image 1 blue, while the animations have the numbers 0 and 2, which
// leaves a gap at 1.
struct ResourceManagerTest : testing::Test {
    Painting painting;  // of 64 by 64 pixels
    const Sandbox sandbox;
    packer::FileMap files = {{"red.png", Square({1, 0, 0, 1})},
                             {"blue.png", Square({0, 0, 1, 1})},
                             {"squares.seb", TwoSquares()},
                             {"img.inf", ToBytes("0\tred.png\n1\tblue.png")},
                             {"seb.inf", ToBytes("0\tsquares.seb\n2\tsquares.seb,u")}};
    ResourceManager package;

    void Load() { package.Load(packer::WriteArchive(files)); }
    // Gives one letter for each column, read in row 4, which lies inside a square drawn at y 0. A
    // dot stands for a pixel with neither red nor blue.
    std::string Colors(std::initializer_list<int> columns) {
        std::string colors;
        for (const int x : columns) {
            const host::Texture2D::Pixel pixel = painting.At(x, 4);
            colors += pixel.r ? 'r' : pixel.b ? 'b' : '.';
        }
        return colors;
    }
};

TEST_F(ResourceManagerTest, ListsGiveTheNumbersAndOptions) {
    ExpectSwallowed("missing.png");
    ExpectSwallowed("tune.mid");
    // red.png claims 5, so the two lines without a number get 0 and 1. The list is then six long,
    // and place 1 stays null because missing.png isn't in the archive.
    files["img.inf"] = ToBytes("5\tred.png, bin, q-3, 16x24\nblue.png,e4x4,565\nmissing.png\n");
    files["snd.inf"] = ToBytes("tune.xyz\ntune.mid");
    Load();
    ASSERT_EQ(package.img.Length(), 6);
    EXPECT_EQ(package.img[0]->GetName(), "blue.png");
    EXPECT_EQ(package.img[0]->standardWidth_, 0);
    EXPECT_EQ(package.img[1], nullptr);
    EXPECT_EQ(package.img[5]->renderQueue_, -3);
    EXPECT_EQ(package.img[5]->standardHeight_, 24);
    EXPECT_TRUE(package.img[5]->useBin_);
    EXPECT_EQ(package.img[5]->Resource, &package);
    EXPECT_EQ(package.sound.Length(), 2);
    EXPECT_EQ(package.GetProgNow(), 8);
    EXPECT_EQ(package.GetProgLevel(), 100);

    ResourceManager other;
    // Unlike a missing picture, an option that can't be read as a number ends the load with an
    // exception.
    files["img.inf"] = ToBytes("red.png,q+x");
    EXPECT_THROW(other.Load(packer::WriteArchive(files)), FormatException);
}

TEST_F(ResourceManagerTest, AListPutsImagesIntoAtlases) {
    files["img.inf"] = ToBytes("0\tred.png,@\n1\tblue.png,@3");
    Load();
    EXPECT_EQ(package.img[1]->ImageAtlasId(), 3);
    EXPECT_TRUE(package.img[0]->PackedRegion() && package.img[1]->PackedRegion());
    package.DrawSeb(painting.G(), 0, 0, 0, 0);
    package.DrawSeb(painting.G(), 20, 0, 0, 1);
    // Frame 1 puts its picture 10 to the right, so drawing at 20 fills the columns 30 to 37. The
    // result must equal that of images outside an atlas.
    EXPECT_EQ(Colors({0, 7, 8, 29, 30, 37, 38}), "rr..bb.");
}

TEST_F(ResourceManagerTest, DrawsAnimationsByTheirNumber) {
    Load();
    ASSERT_EQ(package.seb.Length(), 3);
    package.DrawSeb(painting.G(), 0, 0, 0, 0);
    package.DrawSeb(painting.G(), 20, 0, 0, 3);  // counted round: frame 1
    EXPECT_EQ(Colors({0, 7, 8, 29, 30, 37, 38}), "rr..bb.");

    package.DrawSebAnchor(painting.G(), 60, 4, 0, 1, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
    // Anchored at its right edge, the 8 wide picture ends before column 60 and fills 52 to 59. The
    // offset of 10 inside the frame plays no part here.
    EXPECT_EQ(Colors({51, 52, 59, 60}), ".bb.");

    package.CustomImages()[0] = package.img[1];
    package.DrawSeb(painting.G(), 40, 0, 0, 0);
    // Frame 0 would show the red image 0; the custom image at that index replaces it with the blue
    // one.
    EXPECT_EQ(Colors({40, 47}), "bb");
    EXPECT_EQ(package.GetImage(0), package.img[1]);
    // Number 1 is the gap in seb.inf, so there is no animation to draw.
    EXPECT_THROW(package.DrawSeb(painting.G(), 0, 0, 1), NullReferenceException);
}

TEST_F(ResourceManagerTest, ASecondArchiveBringsWhatTheListsLeaveToIt) {
    // A path that leads out of the archive leaves its place null until a later archive brings a
    // file of that name.
    files["img.inf"] = ToBytes("0\t../other/red.png\n1\tblue.png");
    Load();
    EXPECT_EQ(package.img[0], nullptr);
    // Held here so that the same object can be compared after the second load and asked for its
    // state after Dispose.
    const Ref<Image> blue = package.img[1];
    package.Load(packer::WriteArchive({{"red.png", Square({1, 0, 0, 1})}}));
    // The second archive has no lists of its own: it fills the empty place 0 and keeps the images
    // that are already there.
    EXPECT_EQ(package.img[1], blue);
    package.DrawSeb(painting.G(), 0, 0, 0, 0);
    EXPECT_EQ(Colors({0}), "r");
    // Two loads into one manager still make one entry in All, and Dispose takes it out.
    EXPECT_EQ(ResourceManager::All().Length(), 1);
    package.Dispose();
    EXPECT_TRUE(blue->IsDisposed());
    EXPECT_TRUE(ResourceManager::All().empty());
}

TEST_F(ResourceManagerTest, ImagesOfARecordAreDecodedWhenTheyAreDrawn) {
    files["seb.inf"] = ToBytes("0\tsquares.seb");
    for (const auto& [name, data] : files) sandbox.Source("Data/game.dat/" + name, ToText(data));
    sandbox.Pack();
    RecordStore::Setup();
    RecordStore::SetResourceFiles({"", "game"});
    package.Load(1, 1);
    // Loading a record creates the image object without its pixels; the first drawing decodes
    // them.
    EXPECT_EQ(package.img[0]->GetImage(), nullptr);
    package.DrawSeb(painting.G(), 0, 0, 0, 0);
    EXPECT_EQ(Colors({0, 7, 8}), "rr.");

    // Keeping this reference also keeps the address in use, so a newly opened archive can't happen
    // to compare equal to the old one.
    const Ref<JarInflater> archive = ResourceManager::OpenJarCache(1, 1);
    for (int i = 0; i < 100; i++) ResourceManager::CloseJarCache();
    EXPECT_NE(ResourceManager::OpenJarCache(1, 1), archive);
    package.DisposeJarImages();
    package.UseAllImages();
    // After the pixels were dropped, UseAllImages brings them back without any drawing.
    EXPECT_NE(package.img[1]->GetImage(), nullptr);
}

TEST_F(ResourceManagerTest, PicturesLoadFromAPlainFolder) {
    sandbox.Source("Data/plain/red.png", ToText(files["red.png"]));
    // In a plain folder the list is called img.txt, where an archive has img.inf.
    sandbox.Source("Data/plain/img.txt", "0\tred.png\n");
    sandbox.Pack();
    package.Load(std::string("plain/"));
    ASSERT_EQ(package.img.Length(), 1);
    EXPECT_EQ(package.img[0]->GetWidth(), SIDE);
}

}  // namespace
}  // namespace sorel

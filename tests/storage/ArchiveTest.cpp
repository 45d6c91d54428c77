/*
 * Tests JarInflater, the reader of archives, on archives that WriteArchive builds in memory and on
 * folders that a Sandbox packs. The tests go from listing and lookup through variants of a name to
 * damaged bytes. The last two look at which source answers when a folder, an archive or a
 * replacing file holds the same name.
 */
#include <gtest/gtest.h>

#include <random>

#include "codec/EOFException.h"
#include "codec/EncodeUtil.h"
#include "packer/ArchiveWriter.h"
#include "storage/JarFormatException.h"
#include "storage/JarInflater.h"
#include "storage/Sandbox.h"

namespace sorel {
namespace {

// The name with capitals is listed in lower case, and the empty file has to come back as present
// without bytes, not as missing.
const packer::FileMap FILES = {{"Map/Island.map", ToBytes("grass")}, {"empty", {}}, {"scr.inf", ToBytes("a\tb")}};

TEST(Archive, ListsAndReturnsWhatWasPacked) {
    const Sandbox sandbox;
    const JarInflater archive(packer::WriteArchive(FILES));
    EXPECT_EQ(archive.GetFiles(), (Array<std::string>{"map/island.map", "empty", "scr.inf"}));
    for (const auto& [name, data] : FILES) {
        EXPECT_EQ(archive.GetData(name), data);
        EXPECT_EQ(archive.GetSize(name), data.Length());
    }
    // A leading blank and the case of the letters don't matter, but the folder belongs to the
    // name.
    EXPECT_TRUE(archive.Exist(" MAP/ISLAND.MAP"));
    EXPECT_FALSE(archive.Exist("island.map"));
    EXPECT_EQ(archive.GetData("island.map"), std::nullopt);
    EXPECT_TRUE(JarInflater(packer::WriteArchive({})).GetFiles().empty());
}

TEST(Archive, TheBestVariantOfAnEntryAnswers) {
    const Sandbox sandbox;
    const JarInflater archive(packer::WriteArchive({{"img/a.png", ToBytes("plain")},
                                                    {"img/Japanese.lproj/a.png", ToBytes("Japanese")},
                                                    {"img/drawable-mdpi/a.png", ToBytes("medium")},
                                                    {"b.png", ToBytes("plain")},
                                                    {"Japanese.lproj/b.png", ToBytes("Japanese")}}));
    // The mdpi variant wins over the Japanese one, and the Japanese one over the plain one.
    EXPECT_EQ(archive.GetData("img/a.png"), ToBytes("medium"));
    // The file is found although it is a .png, so the extension asked for does not decide.
    EXPECT_EQ(archive.GetData("b.gif"), ToBytes("Japanese"));
}

TEST(Archive, CutOffOrAlteredItFailsAndNothingElse) {
    const Sandbox sandbox;
    const Bytes whole = packer::WriteArchive(FILES);
    for (int length = 0; length < whole.Length(); length++) {
        Bytes part = whole;
        part.Resize(length);
        EXPECT_THROW(JarInflater{part}, EOFException) << length;
    }
    // The length is still right here, so the error is one of format and not an early end.
    Bytes negative = whole;
    negative[8] = 0xFF;
    EXPECT_THROW(JarInflater{negative}, JarFormatException);

    // The fixed seed gives the same 5000 alterations in each run. An altered archive may still be
    // readable; a crash or an exception of another family fails the test.
    std::mt19937 random(1);
    for (int i = 0; i < 5000; i++) {
        Bytes altered = whole;
        altered[static_cast<int>(random() % altered.size())] = static_cast<uint8_t>(random());
        try {
            const JarInflater archive(altered);
            for (const std::string& name : archive.GetFiles()) archive.GetData(name);
        } catch (const Exception&) {
        }
    }
}

TEST(Archive, AFolderAnswersBeforeTheArchiveOfItsName) {
    const Sandbox sandbox;
    sandbox.Source("Data/img/scr.txt", "single");
    sandbox.Source("Data/img.dat/scr.txt", "packed");
    sandbox.Source("Data/img.dat/other.txt", "packed");
    sandbox.Pack();
    const JarInflater folder("img");
    EXPECT_EQ(folder.GetDirectory(), "img/");
    EXPECT_EQ(folder.GetData("scr.inf"), ToBytes("single"));
    // GetData goes on to img.dat for what the folder lacks, whereas Exist looks in the folder
    // alone.
    EXPECT_EQ(folder.GetData("other.txt"), ToBytes("packed"));
    EXPECT_FALSE(folder.Exist("other.txt"));
}

TEST(Archive, AModuleHasArchivesOfItsOwnAndFilesThatReplaceTheirEntries) {
    const Sandbox sandbox;
    sandbox.Source("VarnuLibrary/pictures.bytes/a.txt", "built in");
    sandbox.Source("VarnuLibrary/pictures.bytes/b.txt", "built in");
    // Only b.txt has a replacement, so a.txt shows that the archive still answers for the rest.
    sandbox.Source("lib/pictures/b.txt", "replaced");
    sandbox.Pack();
    const JarInflater archive(JarInflater::FRAMEWORK, "pictures");
    EXPECT_EQ(archive.GetData("a.txt"), ToBytes("built in"));
    EXPECT_EQ(archive.GetData("b.txt"), ToBytes("replaced"));
    EXPECT_THROW(JarInflater(JarInflater::FRAMEWORK, "nothing"), IOException);
}

}  // namespace
}  // namespace sorel

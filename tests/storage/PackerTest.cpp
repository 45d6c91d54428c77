#include "packer/Packer.h"

#include <gtest/gtest.h>

#include "packer/SourceError.h"
#include "storage/JarInflater.h"
#include "storage/Sandbox.h"

namespace sorel {
namespace {

TEST(Packer, PacksWhatTheProgramReads) {
    const Sandbox sandbox;
    sandbox.Source("Data/xls.dat/text.txt", "\xEF\xBB\xBFひとつ\tone\r\nふたつ\ttwo\r\n");
    sandbox.Source("Data/sound/a.ogg", "sound");
    sandbox.Source("Data/.hidden", "x");
    EXPECT_EQ(sandbox.Pack(), 3);
    EXPECT_EQ(sandbox.Pack(), 0);

    const std::optional<Bytes> archive = AssetReader::GetData("xls.dat");
    EXPECT_EQ(JarInflater(archive.value()).GetData("text.txt"), ToBytes("ひとつ\tone\nふたつ\ttwo"));
    EXPECT_NE(packer::ReadFile(sandbox.package / "Data/xls.dat"), archive);
    EXPECT_EQ(AssetReader::GetData("sound/a.ogg"), ToBytes("sound"));
    EXPECT_TRUE(AssetReader::Exist("sound/a.ogg"));
    EXPECT_FALSE(AssetReader::Exist("sound/b.ogg"));

    std::filesystem::remove(sandbox.sources / "Data/sound/a.ogg");
    EXPECT_EQ(sandbox.Pack(), 2);
    EXPECT_EQ(AssetReader::GetData("sound/a.ogg"), std::nullopt);
}

TEST(Packer, ANumberThatAListLeavesOutGetsAPlaceholder) {
    const Sandbox sandbox;
    sandbox.Source("placeholder/missing.png", "?");
    sandbox.Source("Data/game.dat/a.png", "a");
    sandbox.Source("Data/game.dat/img.inf", "# pictures\n\n2\ta.png, bin\n");
    sandbox.Pack();
    const JarInflater archive(AssetReader::GetData("game.dat").value());
    EXPECT_EQ(archive.GetData("img.inf"), ToBytes("0\tmissing.png\n1\tmissing.png\n2\ta.png, bin"));
    EXPECT_EQ(archive.GetData("missing.png"), ToBytes("?"));
    EXPECT_FALSE(std::filesystem::exists(sandbox.package / "placeholder"));
}

TEST(Packer, TellsWhatIsWrongWithFileAndLine) {
    const Sandbox sandbox;
    const auto error = [&](const std::string& name, const std::string& content) {
        sandbox.Source(name, content);
        std::string message;
        try {
            sandbox.Pack();
        } catch (const packer::SourceError& e) {
            message = e.Message();
        }
        std::filesystem::remove(sandbox.sources / name);
        const std::string folder = sandbox.sources.string() + "/";
        return message.starts_with(folder) ? message.substr(folder.size()) : message;
    };
    sandbox.Source("Data/a.dat/a.png", "a");
    const std::string list = "Data/a.dat/img.inf";
    EXPECT_EQ(error(list, "0\ta.png\n\n0\ta.png"), list + ":3: number 0 stands in line 1 already");
    EXPECT_EQ(error(list, "0\tb.png"), list + ":1: there is no file \"b.png\" beside it");
    EXPECT_EQ(error(list, "0\ta.png\na.png"), list + ":2: expected a number, a tab and a file, not \"a.png\"");
    EXPECT_EQ(error(list, "1\ta.png"), list + ":1: number 0 is left out, and there is no placeholder missing.png");
    EXPECT_EQ(error("Data/t.txt", "good\n\xFFyes"), "Data/t.txt:2: is no UTF-8");
    EXPECT_EQ(error("Data/s.wav", "noise"), "Data/s.wav: is no WAV file with 16-bit samples in one or two channels");
}

}  // namespace
}  // namespace sorel

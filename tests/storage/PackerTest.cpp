/*
 * Tests the packer, which turns a tree of sources into the package that the program reads. The
 * tests write sources into a Sandbox, call Pack and look at the outcome, partly with the program's
 * own readers and partly as plain files. After copying and cleaning come the files made from
 * descriptions, namely pictures, sprites and sounds, and at the end the messages for faulty
 * sources.
 */
#include "packer/Packer.h"

#include <gtest/gtest.h>

#include "core/Argb.h"
#include "graphics/sprite/Seb.h"
#include "host/draw/Texture2D.h"
#include "host/sound/SoundClip.h"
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
    sandbox.Source("Data/drawable-xhdpi/fine.dat/a.txt", "fine");
    // xls.dat, a.ogg and fine.dat make three, and the packer counts one more, as it does for the
    // single t.txt further down. The hidden file adds nothing. A second call finds nothing changed
    // and returns 0.
    EXPECT_EQ(sandbox.Pack(), 4);
    EXPECT_EQ(sandbox.Pack(), 0);

    const std::optional<Bytes> archive = AssetReader::GetData("xls.dat");
    // The byte order mark, the carriage returns and the last line break do not reach the archive.
    EXPECT_EQ(JarInflater(archive.value()).GetData("text.txt"), ToBytes("ひとつ\tone\nふたつ\ttwo"));
    // The file on disk differs from what AssetReader returns, so the reader undoes a change that
    // the packer made.
    EXPECT_NE(packer::ReadFile(sandbox.package / "Data/xls.dat"), archive);
    // The folder drawable-xhdpi is not part of the name that is asked for.
    EXPECT_EQ(JarInflater(AssetReader::GetData("fine.dat").value()).GetData("a.txt"), ToBytes("fine"));
    EXPECT_EQ(AssetReader::GetData("sound/a.ogg"), ToBytes("sound"));
    EXPECT_TRUE(AssetReader::Exist("sound/a.ogg"));
    EXPECT_FALSE(AssetReader::Exist("sound/b.ogg"));

    std::filesystem::remove(sandbox.sources / "Data/sound/a.ogg");
    // The deleted sound and the one that is counted besides make 2.
    EXPECT_EQ(sandbox.Pack(), 2);
    EXPECT_EQ(AssetReader::GetData("sound/a.ogg"), std::nullopt);
}

TEST(Packer, KeepsTheWindowsIconButNoRemarks) {
    const Sandbox sandbox;
    sandbox.Source("icon.png", "icon");
    sandbox.Source("README.md", "remark");
    sandbox.Pack();
    EXPECT_EQ(packer::ReadFile(sandbox.package / "icon.png"), ToBytes("icon"));
    EXPECT_FALSE(std::filesystem::exists(sandbox.package / "README.md"));
}

TEST(Packer, DeletesOnlyWhatWasPacked) {
    const Sandbox sandbox;
    sandbox.Source("Data/t.txt", "t");
    std::filesystem::create_directories(sandbox.package);
    // The stream is a temporary that closes at the end of this statement, so the text is on disk
    // before Pack runs.
    std::ofstream(sandbox.package / "letter") << "precious";
    // A package folder with a file the packer did not write is refused as a whole instead of being
    // cleared; once that file is gone, the same call succeeds.
    EXPECT_THROW(sandbox.Pack(), packer::SourceError);
    EXPECT_TRUE(std::filesystem::exists(sandbox.package / "letter"));
    std::filesystem::remove(sandbox.package / "letter");
    EXPECT_EQ(sandbox.Pack(), 2);
}

TEST(Packer, ANumberThatAListLeavesOutGetsAPlaceholder) {
    const Sandbox sandbox;
    sandbox.Source("placeholder/missing.png", "?");
    sandbox.Source("Data/game.dat/a.png", "a");
    sandbox.Source("Data/game.dat/img.inf", "# pictures\n\n2\ta.png, bin\n");
    sandbox.Pack();
    const JarInflater archive(AssetReader::GetData("game.dat").value());
    // The list names number 2 alone, so 0 and 1 are filled in. The remark and the blank line are
    // dropped, and what follows the file name is kept.
    EXPECT_EQ(archive.GetData("img.inf"), ToBytes("0\tmissing.png\n1\tmissing.png\n2\ta.png, bin"));
    // The placeholder is copied into the archive that needs it, while its own folder stays out of
    // the package.
    EXPECT_EQ(archive.GetData("missing.png"), ToBytes("?"));
    EXPECT_FALSE(std::filesystem::exists(sandbox.package / "placeholder"));
}

// A picture that is not in the archive makes value() throw, which fails the test at once.
Ref<host::Texture2D> Picture(const JarInflater& archive, const std::string& name) {
    return host::Texture2D::Decode(archive.GetData(name).value());
}

TEST(Packer, DrawsPictures) {
    const Sandbox sandbox;
    sandbox.Source("Data/a.dat/all.colors", "k = 102030  # dark\n");
    // The colour k has six digits and is opaque; the last two of w are its alpha, 0x80 = 128.
    sandbox.Source("Data/a.dat/text.pixels", "colors all.colors\nw = FFFFFF80\n\nkw\n.k\nat 2,1\nkk\n");
    sandbox.Source("Data/a.dat/drawing.svg",
                   "<svg width='20' height='10'><defs><rect id='r' width='5' height='10'/></defs>"
                   "<use href='#r' fill='#f00'/><use href='#r' x='10' fill='#00f' fill-opacity='0.5'/></svg>");
    sandbox.Source("Data/a.dat/gradient.svg",
                   "<svg width='40' height='4'><defs><linearGradient id='g' x1='0' x2='1'>"
                   "<stop offset='0' stop-color='#000'/><stop offset='1' stop-color='#f00'/></linearGradient></defs>"
                   "<rect x='20' width='20' height='4' fill='url(#g)'/></svg>");
    sandbox.Pack();
    const JarInflater archive(AssetReader::GetData("a.dat").value());

    const Ref<host::Texture2D> text = Picture(archive, "text.png");
    using Pixel = host::Texture2D::Pixel;
    const Pixel dark = {0x10, 0x20, 0x30, 255};
    // The rows "kw" and ".k" fill columns 0 and 1, and "at 2,1" sets "kk" into columns 2 and 3 of
    // the lower row, which widens the picture to 4. So the bottom row is clear and three times
    // dark, the top row dark, white and twice clear.
    const std::vector<Pixel> pixels = {{}, dark, dark, dark, dark, {255, 255, 255, 128}, {}, {}};  // from the bottom
    ASSERT_EQ(text->Width(), 4);
    EXPECT_EQ(std::vector<Pixel>(text->Pixels().begin(), text->Pixels().end()), pixels);

    const Ref<host::Texture2D> drawing = Picture(archive, "drawing.png");
    ASSERT_EQ(drawing->Width(), 20);
    ASSERT_EQ(drawing->Height(), 10);
    // An index below the width 20 is a column. Red covers 0 to 4, column 7 lies in the gap, and
    // blue covers 10 to 14 with half of 255 as its alpha.
    EXPECT_EQ(drawing->Pixels()[2], (Pixel{255, 0, 0, 255}));
    EXPECT_EQ(drawing->Pixels()[7].a, 0);
    EXPECT_EQ(drawing->Pixels()[12].b, 255);
    EXPECT_NEAR(drawing->Pixels()[12].a, 128, 1);
    // The gradient spans the shape, columns 20 to 39, so column 30 is its middle with about half
    // of 255. Spread over the whole picture it would be near 191.
    EXPECT_NEAR(Picture(archive, "gradient.png")->Pixels()[30].r, 128, 10);
}

TEST(Packer, WritesSprites) {
    const Sandbox sandbox;
    sandbox.Source("placeholder/missing.png", "?");
    sandbox.Source("Data/a.dat/sheet.svg", "<svg width='32' height='32'/>");
    sandbox.Source("Data/a.dat/img.inf", "2\tsheet.png,bi,16x16");  // so its pixels count by halves
    // A line gives the layer first and then its frames, whereas record takes the frame first.
    sandbox.Source("Data/a.dat/a.sprite",
                   "0 0-3 sheet.png cells 8x8 at -4,-8 flip x\n"
                   "2 0   sheet.png 8,0 4x4 add 100\n"
                   "2 2-3 sheet.png at 10,-20\n"
                   "2 4   nothing\n"
                   "3 1   fill 4x5 01020380 at 6,7");
    sandbox.Pack();
    const Seb seb(JarInflater(AssetReader::GetData("a.dat").value()).GetData("a.seb").value());
    using Record = std::vector<int>;  // picture, u, v, w, h, x, y, flip, blend, colour
    const auto record = [&](int frame, int layer) {
        const Sprite sprite = seb.GetSprite(frame, layer);
        // An empty record stands for a layer that has no sprite in that frame.
        return sprite.IsEmpty() ? Record()
                                : Record{sprite.TexId(), sprite.U(), sprite.V(),        sprite.W(),     sprite.H(),
                                         sprite.X(),     sprite.Y(), sprite.ReverseU(), sprite.Blend(), sprite.Color()};
    };
    // The highest frame in the source is 4 and the highest layer 3; the counts are one more. Layer
    // 1 has no line and is counted all the same.
    EXPECT_EQ(seb.GetMaxFrame(), 5);
    EXPECT_EQ(seb.GetLayersNum(), 4);
    EXPECT_EQ(record(0, 0), (Record{2, 0, 0, 8, 8, -4, -8, 1, 0, -1}));
    // The sheet counts as 16x16, which makes two cells of 8x8 in a row, so frame 3 takes the cell
    // at 8,8. The colour -1 has all bits set, which is opaque white.
    EXPECT_EQ(record(3, 0), (Record{2, 8, 8, 8, 8, -4, -8, 1, 0, -1}));
    EXPECT_EQ(record(4, 0), Record());
    EXPECT_EQ(record(0, 1), Record());
    // Frame 1 has no line of its own. It keeps the picture of frame 0 and stands halfway between
    // 0,0 and 10,-20. The 100 behind "add" becomes the alpha 0x64.
    EXPECT_EQ(record(1, 2), (Record{2, 8, 0, 4, 4, 5, -10, 0, 2, 0x64FFFFFF}));
    EXPECT_EQ(record(3, 2), (Record{2, 0, 0, 16, 16, 10, -20, 0, 0, -1}));
    // A "nothing" in the source is still a sprite, one without a picture, unlike frame 4 of layer
    // 0, where the layer has simply ended.
    EXPECT_EQ(record(4, 2)[0], Sprite::TEXID_NONE);
    // The source writes the alpha last, 01020380, and the sprite holds it first.
    EXPECT_EQ(record(1, 3), (Record{Sprite::TEXID_FRECT, 0, 0, 4, 5, 6, 7, 0, 1, Argb(0x80010203)}));
}

TEST(Packer, MakesSoundsOutOfNotes) {
    const Sandbox sandbox;
    // A beat of half a second; the short one rings on, the other joins its beginning.
    sandbox.Source("Data/sound/once.notes", "tempo 120\nvoice whistle 50\nA4:3 | - # one beat");
    sandbox.Source("Data/sound/again.notes", "tempo 120\nrepeats\nvoice bell 50\nF#5:4 A4:4\nvoice hum 50\nC2:2");
    sandbox.Pack();
    // A step is a quarter of a beat, 0.125 s at tempo 120, so A4:3 lasts 0.375 s and rings for
    // another 0.08 s. The rest after it does not lengthen the clip to the full half second.
    EXPECT_NEAR(host::SoundClip::Load("Data/sound/once")->Seconds(), 0.375 + 0.08, 0.01);
    // The bell has 4 + 4 steps, which is 1 s, and the shorter hum of 2 steps changes nothing.
    EXPECT_NEAR(host::SoundClip::Load("Data/sound/again")->Seconds(), 1, 0.01);
}

TEST(Packer, TellsWhatIsWrongWithFileAndLine) {
    const Sandbox sandbox;
    // Writes one source, packs, and returns the message without the path of the sources, or an
    // empty text if packing went well. The source is deleted again, so that the next case meets
    // its own mistake alone; files written without this helper stay.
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
    EXPECT_EQ(error(list, "0\ta.svg"), list + ":1: there is no file \"a.svg\" beside it; \"a.png\" is there");
    EXPECT_EQ(error(list, "0\ta.png\na.png"), list + ":2: expected a number, a tab and a file, not \"a.png\"");
    // This sandbox has no placeholder folder, so the gap that was filled in the earlier test is an
    // error here.
    EXPECT_EQ(error(list, "1\ta.png"), list + ":1: number 0 is left out, and there is no placeholder missing.png");
    sandbox.Source("Data/sound/A.ogg", "a");
    EXPECT_EQ(error("Data/sound/snd.inf", "0\tA.ogg"),
              "Data/sound/snd.inf: is called snd.txt in a folder that is no archive");
    EXPECT_EQ(error("Data/sound/snd.txt", "0\tA.ogg"),
              "Data/sound/snd.txt:1: the names of sounds are lower case, not \"A.ogg\"");
    EXPECT_EQ(error("Data/a.pixels", "k = 000000\nkk\nk"),
              "Data/a.pixels:3: the row has 1 pixels, the ones above have 2");
    EXPECT_EQ(error("Data/a.pixels", ".kk."), "Data/a.pixels:1: no colour is given for \"k\"");
    EXPECT_EQ(error("Data/a.svg", "<svg width='4' height='4'>\n<text/></svg>"), "Data/a.svg:2: <text> can't be drawn");
    // The place of the message is that of the closing tag, and the text names the line where the
    // open element began.
    EXPECT_EQ(error("Data/a.svg", "<svg width='4' height='4'>\n<g><path d='M0 0'>\n</g></svg>"),
              "Data/a.svg:3: </g> ends the <path> of line 2");
    // The group contains a reference to itself, so drawing it would never come to an end.
    EXPECT_EQ(error("Data/a.svg", "<svg width='4' height='4'><g id='a'>\n<use href='#a'/></g></svg>"),
              "Data/a.svg:2: the shape uses itself");
    // The first line has taken frame 0, so a second line for it comes too late. Leaving frames out
    // is allowed, as layer 2 does in the sprite test.
    EXPECT_EQ(error("Data/a.sprite", "0 0 fill 4x4 FFFFFF\n0 0 nothing"),
              "Data/a.sprite:2: layer 0 has come to frame 1");
    EXPECT_EQ(error("Data/a.sprite", "0 0 b.png"), "Data/a.sprite:1: no source beside it makes a picture \"b.png\"");
    // The escape ends before the y, which is no hex digit, so the second line begins with the
    // single byte 0xFF.
    EXPECT_EQ(error("Data/t.txt", "good\n\xFFyes"), "Data/t.txt:2: is no UTF-8");
    EXPECT_EQ(error("Data/s.notes", "tempo 90\nA4"), "Data/s.notes:2: expected a voice before its notes");
    EXPECT_EQ(error("Data/s.notes", "voice flute 9\nA4 H4"), "Data/s.notes:2: \"H4\" is no note (C4, F#5)");
    // A bar has four steps here: A4:4 fills the first, and A4:3 leaves the second one short.
    EXPECT_EQ(error("Data/s.notes", "bar 4\nvoice harp 9\nA4:4 | A4:3 |"),
              "Data/s.notes:3: bar 2 of the voice ends after 3 steps");
    EXPECT_EQ(error("Data/s.wav", "noise"), "Data/s.wav: is no WAV file with 16-bit samples in one or two channels");
}

}  // namespace
}  // namespace sorel

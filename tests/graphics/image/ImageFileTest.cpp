/*
 * Checks what Image reads from the bytes of files without drawing anything. The first tests take
 * kind, size, alpha type and palette from the headers of small PNG, GIF and JPEG files built by
 * hand or encoded on the spot. The others write option files with OptionWriter, load them with
 * LoadOptimize and ask for the pieces by cell and slot, or by sprite number.
 */
#include <gtest/gtest.h>

#include "codec/EOFException.h"
#include "core/Exception.h"
#include "graphics/OptionWriter.h"
#include "graphics/image/Image.h"
#include "host/draw/Texture2D.h"

namespace sorel {
namespace {

using Size = std::array<int, 2>;

const Bytes PNG = host::Texture2D(300, 2).EncodePng();
// The size is little-endian: 0x012C is 300 and 0x00C8 is 200. The flag 0x80 announces a table of
// two colours, whose six bytes, 1 to 6, begin at offset 13.
const Bytes GIF = {'G', 'I', 'F', '8', '9', 'a', 0x2C, 0x01, 0xC8, 0x00, 0x80, 0, 0, 1, 2, 3, 4, 5, 6};

// A JPEG's start, an application segment of that length, and a frame header of 300 × 200.
Bytes Jpeg(uint8_t length, uint8_t marker) {
    Bytes file = {0xFF, 0xD8, 0xFF, 0xE0, 0, length};
    // The length counts its own two bytes but not the marker before them, so with 16 the frame
    // header begins at byte 20. It holds the height before the width, high byte first.
    const int frame = 4 + length;
    file.Resize(frame + 9);
    const Bytes header = {0xFF, marker, 0, 17, 8, 0, 200, 0x01, 0x2C};
    std::copy(header.begin(), header.end(), file.begin() + frame);
    return file;
}

TEST(ImageFile, TellsKindAndSizeByTheHeader) {
    // The JPEGs differ in frame marker and in segment length, so the header has to be found by
    // following the lengths. A wrong last byte in the signature, or no bytes at all, give an empty
    // format and a size of 0 × 0.
    const struct {
        Bytes file;
        std::string format;
        Size size;
        int alphaType;
    } CASES[] = {
        {PNG, "png", {300, 2}, Image::ALPHATYPE_UNKNOWN},
        {GIF, "gif", {300, 200}, Image::ALPHATYPE_ALPHATEST},
        {Jpeg(16, 0xC0), "jpg", {300, 200}, Image::ALPHATYPE_OPAQUE},
        {Jpeg(40, 0xC2), "jpg", {300, 200}, Image::ALPHATYPE_OPAQUE},
        {Jpeg(16, 0xC9), "jpg", {300, 200}, Image::ALPHATYPE_OPAQUE},
        {{0x89, 'P', 'N', 'G', 13, 10, 26, 11}, "", {0, 0}, Image::ALPHATYPE_UNKNOWN},
        {{}, "", {0, 0}, Image::ALPHATYPE_UNKNOWN},
    };
    for (const auto& [file, format, size, alphaType] : CASES) {
        EXPECT_EQ(Image::GetFileFormat(file), format);
        EXPECT_EQ(Image::GetAreaSize(file), size) << format;
        EXPECT_EQ(Image::GetAlphaType(file), alphaType) << format;
    }
    // Once the signature is known, a size that cannot be read throws instead of giving 0 × 0.
    EXPECT_THROW(Image::GetAreaSize({'G', 'I', 'F', '8'}), FormatException);
    EXPECT_THROW(Image::GetAreaSize(Jpeg(16, 0xC4)), FormatException) << "there is no frame header";
    EXPECT_THROW(Image::GetAreaSize(Jpeg(16, 0xD0)), FormatException) << "a decoder passes it by without a length";
    Bytes png = PNG;
    // Eight bytes of signature and four of length come first, so this is the first letter of the
    // first chunk's name.
    png[12] = 'j';
    EXPECT_THROW(Image::GetAreaSize(png), FormatException) << "a decoder finds the header behind that";
}

TEST(ImageFile, PalettesReplaceTheColoursOfAGif) {
    Bytes gif = GIF;
    // Nine bytes meet a table of six: the last three are dropped and the file keeps its length.
    Image::OverwritePaletteData(gif, {9, 8, 7, 6, 5, 4, 3, 2, 1});
    EXPECT_EQ(gif, (Bytes{'G', 'I', 'F', '8', '9', 'a', 0x2C, 0x01, 0xC8, 0x00, 0x80, 0, 0, 9, 8, 7, 6, 5, 4}));
    // Starts at index 1, so the second colour lands at 13 + 3 = 16 while the first one keeps its
    // 9.
    Image::OverwritePaletteData(gif, {1, 1, 1, 2, 2, 2}, 1, 1, 5);
    EXPECT_EQ(gif[13], 9);
    EXPECT_EQ(gif[16], 2);

    // No global table, an extension, then a picture with a table of its own.
    Bytes local = {'G', 'I', 'F', '8', '9', 'a', 1, 0, 1, 0, 0, 0, 0, 0x21, 0xF9, 4, 0, 0, 0, 0, 0};
    const Bytes picture = {0x2C, 0, 0, 0, 0, 1, 0, 1, 0, 0x87};
    const Bytes joined = [&] {
        Bytes all = local;
        all.Resize(local.Length() + picture.Length());
        std::copy(picture.begin(), picture.end(), all.begin() + local.Length());
        return all;
    }();
    const std::optional<Image::PaletteInfo> info = Image::GetPaletteInfo(joined);
    ASSERT_TRUE(info);
    // The 21 bytes of local and the 10 of the picture's descriptor put the table at 31. The low
    // three bits of 0x87 are 7, which means 2 to the power of 8 colours. The flags are enough; the
    // colours themselves are not in the data.
    EXPECT_EQ(info->offset, local.Length() + 10);
    EXPECT_EQ(info->colors, 256);
    EXPECT_FALSE(Image::GetPaletteInfo(local));
    EXPECT_FALSE(Image::GetPaletteInfo(PNG));
}

TEST(ImageFile, NamesItsOptionFile) {
    EXPECT_EQ(Image::GetOptionFile("map/back.png,24"), "map/back.opt");
    // The cut is made at the dot even if it stands in a folder name. Without any dot there is no
    // name to give.
    EXPECT_EQ(Image::GetOptionFile("a.b/c"), "a.opt");
    EXPECT_THROW(Image::GetOptionFile("back"), ArgumentException);
}

TEST(ImageFile, AGridIsMadeOfPieces) {
    const Image::Piece own = {-1, 0, 0, 10, 20, 16, 16};
    const Image::Piece far = {0, 0, 0, 300, 0, 8, 8};
    const Image::Piece other = {200, 1, 2, 3, 4, 5, 6};
    const Ref<Image> image = MakeRef<Image>();
    // Blocks of 16 × 12, two columns, one row, and the number of pieces before each cell. The
    // greatest of these numbers, 2, becomes optimizePass_, and the first cell has no piece for its
    // second slot.
    image->LoadOptimize(OptionWriter().Bytes({16, 12, 2, 1, 1}).Piece(own).Bytes({2}).Piece(far).Piece(other), nullptr);
    EXPECT_TRUE(image->HasOptimize());
    EXPECT_EQ(image->optimizePass_, 2);
    EXPECT_EQ(image->optimizeBlockHeight_, 12);
    EXPECT_EQ(image->GetOptimize(0, 0, 0), own);
    EXPECT_EQ(image->GetOptimize(0, 0, 1), std::nullopt);
    EXPECT_EQ(image->GetOptimize(1, 0, 0), far);
    EXPECT_EQ(image->GetOptimize(1, 0, 1), other);

    // A damaged file leaves what was there.
    EXPECT_THROW(image->LoadOptimize(OptionWriter().Bytes({8, 8, 1, 1, 1, 0}), nullptr), EOFException);
    EXPECT_THROW(image->LoadOptimize(OptionWriter().Bytes({8, 8, 1, 0x80}), nullptr), FormatException);
    EXPECT_EQ(image->GetOptimize(0, 0, 0), own);
}

TEST(ImageFile, ManyPiecesKeepTheirPlaces) {
    for (const int count : {127, 128}) {
        OptionWriter file;
        file.Bytes({8, 8, 127, 2});
        for (int cell = 0; cell < 127 * 2; cell++) {
            file.Bytes({cell < count ? 2 : 0});
            // Both pieces of a cell have the same place and differ in their source x, 0 and 999,
            // so swapped slots would show.
            if (cell < count) file.Piece({-1, cell, 0, 0, 0, 8, 8}).Piece({-1, cell, 0, 999, 0, 8, 8});
        }
        const Ref<Image> image = MakeRef<Image>();
        image->LoadOptimize(file, nullptr);
        for (int cell = 0; cell < 127 * 2; cell++) {
            const auto small = image->GetOptimize(cell % 127, cell / 127, 0);
            const auto large = image->GetOptimize(cell % 127, cell / 127, 1);
            ASSERT_EQ(small.has_value(), cell < count) << cell;
            // Cells without pieces end here, as the values below may not be read from an empty
            // optional.
            if (!small) continue;
            ASSERT_EQ((*small)[Image::OPT_X], cell);
            ASSERT_EQ((*large)[Image::OPT_X], cell);
            ASSERT_EQ((*large)[Image::OPT_SRCX], 999);
        }
        // 127 cells with two pieces each make 254, which a byte can still number; 128 cells make
        // 256, which it cannot.
        EXPECT_EQ(image->optimizeAccess_.empty(), count == 128) << "a byte for each slot while that is enough";
    }
}

TEST(ImageFile, SpritesAreKnownByTheirRectangles) {
    const Image::Piece piece = {-1, 0, 0, 0, 0, 20, 20};
    const Ref<Image> image = MakeRef<Image>();
    // 0xFF in the first place selects sprites, here two. Each has its number of pieces, its
    // rectangle and then the pieces. Values of 200 and 255 show that the rectangle is read as
    // unsigned bytes.
    image->LoadOptimize(
        OptionWriter().Bytes({0xFF, 2, 1, 200, 10, 20, 20}).Piece(piece).Bytes({1, 255, 10, 20, 30}).Piece(piece),
        nullptr);
    EXPECT_EQ(image->GetOptimizeSeb(0), (Image::PieceRect{200, 10, 20, 20}));
    EXPECT_EQ(image->GetOptimizeSeb(1), (Image::PieceRect{255, 10, 20, 30}));
    // For sprites the first argument is the number of the sprite, and the row is 0.
    EXPECT_EQ(image->GetOptimize(1, 0, 0), piece);
}

}  // namespace
}  // namespace sorel

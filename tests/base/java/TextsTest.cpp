/*
 * Checks the helpers that turn bytes, numbers and URLs into text and back. The conversions are
 * stateless, so most tests are tables of input and expected output run through one loop. Text is
 * held as UTF-8, while indexes and lengths count whole characters. Refused input must end in the
 * right type of exception, because format, overflow and range errors are told apart.
 */
#include <gtest/gtest.h>

#include "base/java/JByte.h"
#include "base/java/JCharacter.h"
#include "base/java/JFloat.h"
#include "base/java/JInteger.h"
#include "base/java/JLong.h"
#include "base/java/JMath.h"
#include "base/java/JString.h"
#include "base/java/JTool.h"
#include "base/java/StringEx.h"
#include "base/java/URLDecoder.h"
#include "base/java/URLEncoder.h"
#include "base/util/StringUtil.h"

namespace sorel {
namespace {

TEST(Texts, BytesBecomeText) {
    using namespace std::string_literals;
    // A byte order mark is dropped, and a bad UTF-8 byte becomes U+FFFD. In Shift_JIS an unknown
    // byte becomes a NUL instead: 0xED isn't taken as a lead byte, so the 0x40 after it is read by
    // itself as @. Texts with a NUL need the s suffix, or they would end there.
    const struct {
        Bytes bytes;
        std::string encoding, text;
    } cases[] = {
        {{0xEF, 0xBB, 0xBF, 0x41}, "UTF-8", "A"},
        {{0xEF, 0xBB, 0xBF}, "UTF-8", ""},
        {{0x61, 0xFF, 0x62}, "UTF-8", "a\uFFFDb"},
        {{0x61, 0x00, 0x62}, "UTF-8", "a\0b"s},
        {{0x82, 0xA0, 0x41, 0xB1, 0x87, 0x9C}, "shift_jis", "あAｱ∪"},
        {{0x81, 0x5F, 0x81, 0x60, 0x81, 0x7C, 0x5C, 0x7E}, "Shift_JIS", "＼～－\\~"},
        {{0x80, 0xA0, 0xFD, 0xED, 0x40}, "Shift_JIS", "\0\0\0\0@"s},
        {{0x42, 0x30, 0x3D, 0xD8, 0x00, 0xDE}, "UTF-16LE", "あ😀"},
    };
    for (const auto& c : cases) EXPECT_EQ(JString::New(c.bytes, c.encoding), c.text);
    EXPECT_EQ(JString::New({0x41, 0x41, 0x82, 0xA0, 0x41}, 2, 2, "Shift_JIS"), "あ");
    // 0x88 opens a two-byte character whose second byte is missing.
    EXPECT_THROW(JString::New({0x88}, "Shift_JIS"), ArgumentOutOfRangeException);
    EXPECT_THROW(JString::New({0x88}, 0, 2), ArgumentOutOfRangeException);
    EXPECT_THROW(JString::New({0x88}, "no-such"), ArgumentException);
}

// The platform's own tables of the code page are a second source for ours.
TEST(Texts, EveryShiftJisCodeIsKnown) {
    int known = 0;
    for (int code = 0x8140; code <= 0xEAFF; code++) {
        const int lead = code >> 8;
        // 0xA0 to 0xDF don't lead a pair; half-width katakana such as 0xB1 are single bytes.
        if (lead > 0x9F && lead < 0xE0) continue;
        const char32_t character = JString::GetUnicode(static_cast<uint16_t>(code));
        if (character == 0) continue;
        known++;
        const Bytes bytes{static_cast<uint8_t>(lead), static_cast<uint8_t>(code)};
        ASSERT_EQ(JString::ValueOf(character), JString::New(bytes, "CP932")) << std::hex << code;
    }
    // Unknown codes are skipped above, so only this count notices an entry that went missing.
    EXPECT_EQ(known, 6962);
}

TEST(Texts, CharacterSetOfBytes) {
    // UTF-8 is tried first and is also the answer when neither set fits. A genuine U+FFFD in the
    // input must not be mistaken for a failed reading.
    const struct {
        Bytes bytes;
        std::string code, text;
    } cases[] = {
        {{}, "UTF-8", ""},
        {StringEx::GetBytes("日本"), "UTF-8", "日本"},
        {StringEx::GetBytes("a\uFFFDb"), "UTF-8", "a\uFFFDb"},
        {{0xEF, 0xBB, 0xBF}, "UTF-8", ""},
        {{0x93, 0xFA, 0x96, 0x7B}, "Shift_JIS", "日本"},
        {{0x41, 0x93}, "UTF-8", "A\uFFFD"},  // ends inside a character in both sets
    };
    for (const auto& c : cases) {
        EXPECT_EQ(StringUtil::GetCode(c.bytes), c.code) << c.text;
        EXPECT_EQ(StringUtil::GetString(c.bytes), c.text);
    }
}

TEST(Texts, IndexesCountCharacters) {
    const std::string text = "日x本😀日";
    EXPECT_EQ(StringEx::Length(text), 5);
    EXPECT_EQ(StringEx::CharAt(text, 3), U'😀');
    EXPECT_EQ(StringEx::SubstringJ(text, 1, 4), "x本😀");
    EXPECT_EQ(StringEx::SubstringJ(text, 4), "日");
    EXPECT_EQ(StringEx::IndexOf(text, U'日', 1), 4);
    // The search runs backwards from index 3, so the 日 at index 4 is out of reach.
    EXPECT_EQ(StringEx::LastIndexOf(text, U'日', 3), 0);
    EXPECT_EQ(StringEx::IndexOf(text, U'月'), -1);
    EXPECT_TRUE(StringEx::StartsWith(text, "本😀", 2));
    EXPECT_FALSE(StringEx::StartsWith(text, "日日", 4));
    EXPECT_TRUE(StringEx::StartsWith(text, "", 10));
    EXPECT_TRUE(StringEx::EqualsIgnoreCase("Éa", "éA"));
    EXPECT_THROW(StringEx::SubstringJ(text, 3, 2), ArgumentOutOfRangeException);
    EXPECT_THROW(StringEx::CharAt(text, 5), ArgumentOutOfRangeException);
    EXPECT_TRUE(JCharacter::IsDigit(U'７') && !JCharacter::IsDigit(U'七'));
}

TEST(Texts, NumbersAreRead) {
    EXPECT_EQ(JInteger::ParseInt(" -12\n"), -12);
    // Without a sign, hexadecimal digits give the bits of the number, so 32 set bits are -1.
    EXPECT_EQ(JInteger::ParseInt("ffffffff", 16), -1);
    EXPECT_EQ(JInteger::ParseInt("-2147483648", 8), JInteger::MIN_VALUE);
    EXPECT_EQ(JByte::ParseByte("ff", 16), -1);
    EXPECT_EQ(JLong::ParseLong("-9223372036854775808"), JLong::MIN_VALUE);
    // The full-width zero is refused here, although JCharacter::IsDigit accepts such digits.
    for (const char* text : {"", " ", "1 2", "--1", "1.0", "０"})
        EXPECT_THROW(JInteger::ParseInt(text), FormatException) << text;
    for (const char* text : {"-1", "0x1", " 1"}) EXPECT_THROW(JInteger::ParseInt(text, 16), FormatException) << text;
    EXPECT_THROW(JInteger::ParseInt("2147483648"), OverflowException);
    EXPECT_THROW(JLong::ParseLong("99999999999999999999"), OverflowException);
    EXPECT_THROW(JByte::ParseByte("100", 16), OverflowException);

    // Commas may group the digits before the point, but not those after it, and the minus may
    // stand at the end. A number too small for a float becomes 0 without an error.
    const std::pair<const char*, float> floats[] = {{" 1,000.5 ", 1000.5f},
                                                    {"2-", -2},
                                                    {"-.5", -0.5f},
                                                    {"3.", 3},
                                                    {"0.0000000000000000000000000000000000000000000001", 0}};
    for (const auto& [text, value] : floats) EXPECT_EQ(JFloat::ParseFloat(text), value) << text;
    for (const char* text : {"", ".", "1e3", "-1-", "1.2.3", "1.2,3", "nan"})
        EXPECT_THROW(JFloat::ParseFloat(text), FormatException) << text;
}

TEST(Texts, NumbersAreWritten) {
    EXPECT_EQ(JInteger::ToString(-255, 16), "-ff");
    // The magnitude of MIN_VALUE doesn't fit an int, so it can't be found by negating the number
    // as an int.
    EXPECT_EQ(JInteger::ToString(JInteger::MIN_VALUE, 16), "-80000000");
    EXPECT_EQ(JInteger::ToHexString(-1), "ffffffff");
    EXPECT_EQ(JInteger::ToOctalString(-1), "37777777777");
    EXPECT_EQ(JString::ValueOf(true), "True");
    EXPECT_EQ(JString::ValueOf(0.1f) + " " + JString::ValueOf(2.0) + " " + JString::ValueOf(-5L), "0.1 2 -5");
    // The lower bound is 10 and the upper one 0; the lower one wins.
    EXPECT_EQ(JMath::Clamp(5, 10, 0), 10);
    EXPECT_EQ(JMath::Abs(JInteger::MIN_VALUE), JInteger::MIN_VALUE);
    const auto rows = JTool::MakeArray<Array<Array<int>>>({2, 3});
    EXPECT_EQ(rows, (Array<Array<int>>{{0, 0, 0}, {0, 0, 0}}));
}

TEST(Texts, UrlsKeepEveryCharacter) {
    // Only * - . _ stay as they are and a space becomes a plus. Even letters and digits are
    // escaped.
    EXPECT_EQ(URLEncoder::Encode(" *-._a0/あ"), "+*-._%61%30%2F%E3%81%82");
    EXPECT_EQ(URLEncoder::Encode("😀"), "%F0%9F%98%80");
    EXPECT_EQ(URLDecoder::Decode("a+%2B%e3%81%82😀"), "a +あ😀");
    // A blank may stand for either digit: both " 9" and "9 " are read as 9, a tab.
    EXPECT_EQ(URLDecoder::Decode("% 9%9 "), "\t\t");
    EXPECT_THROW(URLDecoder::Decode("a%4"), FormatException);
    EXPECT_THROW(URLDecoder::Decode("%zz"), FormatException);
    EXPECT_THROW(URLEncoder::Encode("a", "no-such"), ArgumentException);
}

}  // namespace
}  // namespace sorel

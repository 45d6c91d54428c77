/*
 * Holds the boxed numbers, XString and the property bags to fixed results for wrapping, comparing,
 * null and storage. Many cases stand in tables of a result and the wanted value, walked by one
 * loop. The bag test goes further: it makes the same content in two kinds, demands equal bytes,
 * and then lets the kinds load what another wrote.
 */
#include <gtest/gtest.h>

#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/SecureProperty.h"
#include "codec/StreamUtil.h"
#include "codec/XProperty.h"

namespace sorel {
namespace {

static_assert(std::is_convertible_v<XShort, XLong> && std::is_convertible_v<XInt, XFloat> &&
              std::is_convertible_v<XFloat, XDouble>);
// Narrowing has to be written out, as in XInt(XDouble(-2.7)) below; these checks already fail at
// compile time.
static_assert(!std::is_convertible_v<XLong, XInt> && !std::is_convertible_v<XDouble, XInt>);

TEST(XNumber, WrapsConvertsComparesAndHashes) {
    // Everything fits an int64_t, truth values too. Integers wrap: 40000 in a short is 40000 -
    // 65536 = -25536. A double too large for an int stops at the highest one, yet infinity gives
    // the lowest. Shorts compare by difference, 5 - 8 = -3, ints by sign. NaN equals itself and
    // sorts below -infinity. The long's hash is its high half xor its low one, 3 ^ 1 = 2.
    const struct {
        int64_t got, wanted;
    } cases[] = {
        {XByte(static_cast<int8_t>(200)), -56},
        {++XShort(32767), -32768},
        {++XInt(INT32_MAX), INT32_MIN},
        {XInt(XDouble(-2.7)), -2},
        {XInt(XDouble(NAN)), 0},
        {XInt(XDouble(INFINITY)), INT32_MIN},
        {XInt(XDouble(1e20)), INT32_MAX},
        {XShort(XFloat(40000)), -25536},
        {XShort(5).CompareTo(8), -3},
        {XInt(5).CompareTo(XInt(8)), -1},
        {XFloat(NAN).CompareTo(-INFINITY), -1},
        {XFloat(NAN).Equals(XFloat(NAN)), true},
        {XInt(5).Equals(XLong(5)), false},
        {XByte(-2).GetHashCode(), 0x1FE},
        {XShort(0x1234).GetHashCode(), 0x12341234},
        {XLong(0x300000001).GetHashCode(), 2},
        {XDouble(-0.0).GetHashCode(), 0},
        {XFloat(NAN).GetHashCode(), 0x7F800000},
    };
    for (const auto& c : cases) EXPECT_EQ(c.got, c.wanted) << &c - cases;
    // Equals across kinds is merely false, but an order between them is refused.
    EXPECT_THROW(XInt(5).CompareTo(XLong(5)), ArgumentException);
    // The space in the format stands where a minus would, and here it parts the two numbers.
    EXPECT_EQ(XByte(-7).ToString() + XDouble(1.5).ToString(" .2f"), "-7 1.50");
}

TEST(XNumber, ArraysKeepTheirShape) {
    const Array<std::optional<Array<int>>> plain = {Array<int>{1, 0}, std::nullopt, Array<int>()};
    const Array<std::optional<Array<XInt>>> holders = XInt::ToArray(plain);
    EXPECT_EQ(XInt::ToArray(holders), plain);

    // The target has room for two from index 1. Both are copied before the third throws, and the 9
    // shows that index 0 was left alone.
    Array<int> copied(3, 9);
    EXPECT_THROW(Arraycopy(*holders[0], 0, copied, 1, 3), IndexOutOfRangeException);
    EXPECT_EQ(copied, (Array<int>{9, 1, 0}));
}

// The brackets make empty pieces visible.
std::string Joined(const Array<XString>& pieces) {
    std::string text;
    for (const XString& piece : pieces) text += "[" + piece.ToString() + "]";
    return text;
}

TEST(XString, MakesTexts) {
    const XString text = "aあcdef";
    // SubstringJ takes start and end, Substring start and count: (1, 4) gives three characters in
    // one and four in the other. Replace goes from the left without overlap, so "aaa" becomes
    // "ba". Null adds nothing to a sum. Dropped empty pieces don't count towards Split's limit, so
    // the second piece is all of "b,c".
    const struct {
        XString got;
        const char* wanted;
    } cases[] = {
        {text.SubstringJ(1, 4), "あcd"},
        {text.Substring(1, 4), "あcde"},
        {text.Insert(2, "--"), "aあ--cdef"},
        {text.Remove(1, 2) + text.Remove(1), "adefa"},
        {XString("aaaXa").Replace("aa", "b").Replace('X', U'島'), "ba島a"},
        {text.PadLeft(8, '.').PadRight(9).PadLeft(2), "..aあcdef "},
        {XString("　 a b\n").Trim() + XString("xxx").Trim(U"x"), "a b"},
        {XString("été").ToUpper(), "ÉTÉ"},
        {XString("e\u0301").Normalize(), "\u00E9"},
        {XString("ｶﾞ").Normalize(text::Normalization::KC), "ガ"},
        {XString() + XString('x', 3), "xxx"},
        {XString::ValueOf(Bytes{0xEF, 0xBB, 0xBF, 0x41}), "\uFEFFA"},
        {XString::ValueOf(true) + XString::ValueOf(12) + XString::ValueOf(nullptr) + XString::ValueOf("!"),
         "True12null!"},
        {Joined(XString("a,,b;").Split(U",;")), "[a][][b][]"},
        {Joined(XString(",a,,b,c").Split(U",", 2, XString::DROP_EMPTY)), "[a][b,c]"},
    };
    for (const auto& c : cases) EXPECT_EQ(c.got.ToString(), c.wanted);
    EXPECT_THROW(text.Substring(3, 4), ArgumentOutOfRangeException);
    EXPECT_THROW(text.CharAt(6), ArgumentOutOfRangeException);
}

TEST(XString, SearchesAndCompares) {
    // By index: 島 0, a 1, b 2, c 3, A 4, b 5, c 6. A match must lie wholly inside the range: "bc"
    // at 2 needs index 3, which a count of 3 from 0 leaves out. Searching back from 5 likewise
    // misses the "bc" at 5 and finds 2.
    const XString text = "島abcAbc";
    const struct {
        int got, wanted;
    } cases[] = {
        {text.IndexOf('b', 3), 5},
        {text.IndexOf("bc", 0, 3), -1},
        {text.IndexOf("ab", 2, XString::REST, XString::IGNORE_CASE), 4},
        {text.LastIndexOf("bc"), 5},
        {text.LastIndexOf("bc", 5), 2},
        {text.LastIndexOfAny(U"島a", 4, 3), -1},
        {text.StartsWith("cA", 3), true},
        {text.StartsWith("", 100), true},
        {text.EndsWith("ABC", XString::IGNORE_CASE), true},
        {text.EndsWith("ABC"), false},
        {XString("a").CompareTo("B"), -1},
        {XString("A").CompareTo("a"), 1},
    };
    for (const auto& c : cases) EXPECT_EQ(c.got, c.wanted) << &c - cases;
}

TEST(XString, IsAReferenceThatMayBeNull) {
    XString text = "a";
    // The first element shares its text with the variable, so Set changes both; the clone keeps
    // "a".
    const Array<XString> texts = {text, XString(), text.Clone()};
    text.Set("b");
    EXPECT_TRUE(texts[1] == XString() && texts[1] != XString(""));
    EXPECT_THROW(texts[1].Length(), NullReferenceException);
    EXPECT_THROW(text.Contains(texts[1]), ArgumentException);

    ByteArrayOutputStream out;
    StreamUtil::WriteArray(out, texts, 1);
    StreamUtil::WriteString(out, texts[1]);
    ByteArrayInputStream in(out.ToByteArray());
    EXPECT_EQ(XString::ToArray(*StreamUtil::ReadArray<XString>(in, 1)),
              (Array<XString::Plain>{"b", std::nullopt, "a"}));
    EXPECT_EQ(StreamUtil::ReadInt(in), -1);
}

template <class Bag>
void ExpectLoadsAndWrites(const Bytes& stored) {
    Bag bag;
    bag.Load(stored);
    EXPECT_EQ(bag.pros[0].ints[0], 7);
    EXPECT_EQ(bag.ToByteArray(), stored);

    Bag shorter;
    // Arrays set beforehand keep their length: of the stored 1, 2, 3 just two are taken.
    shorter.SetData(Array<int>{0, 0});
    shorter.Load(stored);
    EXPECT_EQ(shorter.ToProperty().ints, (Array<int>{1, 2}));
}

TEST(XProperty, EachKindOfBagLoadsTheOthersBytes) {
    Property child;
    child.ints = Array<int>{7};
    const XProperty bag(Array<XProperty>{child}, Array<XInt>{1, 2, 3}, Array<XLong>{-5'000'000'000},
                        Array<XString>{"島"}, Array<std::optional<Bytes>>{Bytes{9}, std::nullopt});
    const Property plain(Array<Property>{child}, Array<int>{1, 2, 3}, Array<int64_t>{-5'000'000'000},
                         Array<std::string>{"島"}, bag.bins);
    // Equal bytes are what lets one kind load another's store.
    EXPECT_EQ(bag.ToByteArray(), plain.ToByteArray());
    ExpectLoadsAndWrites<Property>(bag.ToByteArray());
    ExpectLoadsAndWrites<SecureProperty>(bag.ToByteArray());
    ExpectLoadsAndWrites<XProperty>(SecureProperty(plain).ToByteArray());
}

}  // namespace
}  // namespace sorel

#include <gtest/gtest.h>

#include "codec/Property.h"
#include "codec/SecureByteArray.h"
#include "codec/SecureNumber.h"
#include "codec/SecureProperty.h"
#include "codec/SecureString.h"

namespace sorel {
namespace {

TEST(Secure, NumbersWrapAtTheirWidth) {
    SecureByte small = 127;
    SecureLong large = std::numeric_limits<int64_t>::max();
    EXPECT_EQ(++small, -128);
    EXPECT_EQ(++large, std::numeric_limits<int64_t>::min());
    EXPECT_EQ(SecureChar('A').ToString(), "65");
    const SecureLong copy = large;
    // The copy holds its own value, so assigning to the original leaves it alone.
    large = 5;
    EXPECT_NE(copy, large);
    // The low 32 bits of this number are all zero, so the result shows that the upper half goes
    // into the hash.
    EXPECT_EQ(copy.GetHashCode(), std::numeric_limits<int>::min());
}

TEST(Secure, TextsCountCharacters) {
    const SecureString text = "aかbか";
    EXPECT_EQ(text.Substring(1), "かbか");
    EXPECT_EQ(text.Substring(1, 2), "かb");
    // The second argument is an end here but a length in Substring, so the same numbers give one
    // character instead of two.
    EXPECT_EQ(text.SubstringJ(1, 2), "か");
    EXPECT_EQ(text.IndexOf("か", 2), 3);
    EXPECT_EQ(text.IndexOf("x"), -1);
    EXPECT_EQ(text.Replace(U'か', U'x') + "!", "axbx!");
    EXPECT_TRUE(text.RegionMatches(true, 0, "Aか", 0, 2));
    // A region that runs past the end of a text throws rather than returning false.
    EXPECT_THROW(text.RegionMatches(true, 0, "Aか", 0, 3), ArgumentOutOfRangeException);
    EXPECT_EQ(SecureString::ValueOf(true), "True");
    EXPECT_EQ(SecureString("  a b\t").Trim(), "a b");
    EXPECT_EQ(SecureString("abab").GetHashCode(), 0);
    // Bytes are counted in UTF-8: 1 + 3 + 1 + 3.
    EXPECT_EQ(SecureByteArray(text.GetBytes()).Get().Length(), 8);
    Array<char32_t> characters(3, U'-');
    // Copies the characters from 1 up to but not including 3, starting at index 1 of the target,
    // so the first dash stays.
    text.GetChars(1, 3, characters, 1);
    EXPECT_EQ(std::u32string(characters.begin(), characters.end()), U"-かb");
}

TEST(Secure, BagsShareTheFormOfPlainOnes) {
    Property child;
    child.SetData(Array<int>{7});
    const Property plain({Array<Property>{child}}, {Array<int>{1, 2, 3}}, {Array<int64_t>{-1}},
                         {Array<std::string>{"名"}}, {Array<std::optional<Bytes>>{Bytes{9}, std::nullopt}});
    const Bytes stored = plain.ToByteArray();

    SecureProperty bag;
    bag.Load(stored);
    EXPECT_EQ(bag.ToByteArray(), stored);
    EXPECT_EQ(bag.pros[0].ints[0], 7);
    EXPECT_EQ(bag.strs[0], "名");

    // Sections that are there keep their length, and a damaged record changes nothing.
    SecureProperty save(Property({}, {Array<int>{0, 0}}, {}, {}, {}));
    save.Load(stored);
    EXPECT_EQ(save.Size(SecureProperty::TYPE_INT), 2);
    EXPECT_EQ(save.ints[1], 2);
    save.ints[0] = 50;
    Bytes damaged = stored;
    damaged.Resize(stored.Length() - 1);
    // The ints lie well before the missing last byte, so a load that wrote as it read would
    // already have replaced the 50.
    EXPECT_THROW(save.Load(damaged), EndOfStreamException);
    EXPECT_EQ(save.ints[0], 50);
}

}  // namespace
}  // namespace sorel

/*
 * Holds the basic types to their promises: following null throws, numbers never trap, texts count
 * characters and not bytes, and vectors check their bounds. The tests are independent of each
 * other and share just the small Animal and Bird types, which serve the pointer checks.
 */
#include <gtest/gtest.h>

#include <limits>

#include "base/java/FastVector.h"
#include "base/java/VList.h"
#include "core/Numbers.h"
#include "core/Ref.h"
#include "core/Text.h"

namespace sorel {
namespace {

// The virtual destructor makes the type polymorphic, so a Bird can be told from a plain Animal at
// run time.
struct Animal {
    virtual ~Animal() = default;
    int legs = 4;
};
struct Bird : Animal {};

TEST(Vocabulary, FollowingNullThrows) {
    EXPECT_THROW(Ref<Animal>()->legs++, NullReferenceException);
    EXPECT_THROW((*Own<Animal>()).legs++, NullReferenceException);
    EXPECT_THROW(Ptr<Animal>()->legs++, NullReferenceException);
    Weak<Animal> weak;
    {
        // The one strong reference; when the block ends the animal goes, and the weak pointer
        // outside must notice.
        const Ref<Animal> animal = MakeRef<Bird>();
        weak = animal;
        EXPECT_EQ(weak->legs, 4);
        EXPECT_TRUE(animal.As<Bird>());
    }
    EXPECT_THROW(weak->legs++, NullReferenceException);
    EXPECT_THROW(MakeRef<Animal>().Cast<Bird>(), InvalidCastException);
}

TEST(Vocabulary, ExceptionsSayWhatAndWhere) {
    try {
        try {
            Array<int>(3)[3] = 1;
        } catch (const std::exception&) {
            // Taken inside the handler, where the inner exception is still current; ToString adds
            // it in brackets.
            throw FormatException("outer", std::current_exception());
        }
    } catch (const Exception& e) {
        EXPECT_EQ(e.ToString(), "FormatException: outer (IndexOutOfRangeException: Index 3 is outside an array of 3.)");
        EXPECT_NE(e.StackTrace().find("at main"), std::string::npos);
    }
}

TEST(Vocabulary, NumbersWrapAndNeverTrap) {
    const int lowest = std::numeric_limits<int>::min();
    EXPECT_EQ(Div(7, 0), 0);
    // Together these keep a == Div(a, b) * b + Mod(a, b) even for b = 0: 0 * 0 + 7.
    EXPECT_EQ(Mod(7, 0), 7);
    // The true quotient, 2147483648, doesn't fit an int, so it wraps back to the lowest.
    EXPECT_EQ(Div(lowest, -1), lowest);
    EXPECT_EQ(Mod(lowest, -1), 0);
    EXPECT_EQ(ToInt(-2.9), -2);
    EXPECT_EQ(ToInt(1e20), std::numeric_limits<int>::max());
    EXPECT_EQ(ToInt(-1e20), lowest);
    EXPECT_EQ(ToInt(std::numeric_limits<double>::quiet_NaN()), 0);
    EXPECT_EQ(ToLong(1e30), std::numeric_limits<long long>::max());
}

TEST(Vocabulary, TextsAreCountedByCharacter) {
    // Four characters in 1 + 3 + 4 + 1 = 9 bytes. Substring takes start and end, so (1, 3) gives
    // two of them.
    const std::string mixed = "aあ😀b";
    EXPECT_EQ(text::Length(mixed), 4);
    EXPECT_EQ(text::At(mixed, 2), U'😀');
    EXPECT_EQ(text::Substring(mixed, 1, 3), "あ😀");
    EXPECT_EQ(text::Last(mixed, 2), "😀b");
    EXPECT_EQ(text::Encode(text::Decode(mixed)), mixed);
    EXPECT_THROW(text::At(mixed, 4), ArgumentOutOfRangeException);
    EXPECT_THROW(text::Substring(mixed, 3, 5), ArgumentOutOfRangeException);
    EXPECT_TRUE(text::IsValid(text::MakeValid("a\xE3\x81")));
}

TEST(Vocabulary, VectorChecksAndNoticesChanges) {
    Vector<int> list;
    for (int i = 0; i < 5; i++) list.Add(i);
    EXPECT_EQ(list.Capacity(), 8);
    EXPECT_EQ(Vector<int>().FirstElement(), 0);
    EXPECT_THROW(VList<int>().FirstElement(), ArgumentOutOfRangeException);
    EXPECT_THROW(list.ElementAt(5), ArgumentOutOfRangeException);
    EXPECT_THROW(list.ElementAt(-1), ArgumentOutOfRangeException);
    EXPECT_THROW(
        for (int i
             : list) {
            // The removal itself succeeds, as the last element afterwards shows; the loop throws
            // when it tries to go on.
            if (i == 4) list.RemoveElement(4);
        },
        InvalidOperationException);
    EXPECT_EQ(list.LastElement(), 3);
    EXPECT_EQ(list.IndexOf(3), 3);
}

TEST(Vocabulary, FastVectorKeepsItsPool) {
    FastVector<int> list;
    for (int i = 1; i <= 3; i++) list.Add(i);
    list.RemoveAllElementsKeep();
    EXPECT_TRUE(list.begin() == list.end());
    // The size is 0, but the old values still lie in the pool, and SetSize(3) brings them back.
    EXPECT_EQ(list.ElementAt(2), 3);
    list.SetSize(3);
    list.RemoveElementAt(0);
    int sum = 0;
    for (const int i : list) sum += i;
    EXPECT_EQ(sum, 5);
    // Unlike Vector, this one may grow during a loop, which also visits what was added and so ends
    // at 100.
    for (const int i : list) {
        if (list.Size() < 100) list.Add(i);
    }
    EXPECT_EQ(list.Size(), 100);
    // The bound checked is the capacity and not the size.
    EXPECT_THROW(list.ElementAt(list.Capacity()), IndexOutOfRangeException);
}

}  // namespace
}  // namespace sorel

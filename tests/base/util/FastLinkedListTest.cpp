/*
 * Checks the links of the list in both directions and the reuse of its nodes. Removed nodes go to
 * a reserve and are handed out again, so a kept node pointer may later stand for another element.
 */
#include "base/util/FastLinkedList.h"

#include <gtest/gtest.h>

#include "Allocations.h"

namespace sorel {
namespace {

// Forwards, then backwards.
std::string Walk(const FastLinkedList<char>& list) {
    // Reading both ways finds a node whose Next and Previous do not agree.
    std::string text;
    for (auto node = list.First; node; node = node->Next) text += node->Value;
    text += ' ';
    for (auto node = list.Last; node; node = node->Previous) text += node->Value;
    return text;
}

TEST(FastLinkedList, LinksBothWays) {
    FastLinkedList<char> list;
    // On an empty list this does nothing.
    list.RemoveLast();
    // Null as neighbour means the outside: AddAfter then appends at the end and AddBefore puts the
    // value in front.
    const auto c = list.AddAfter(nullptr, 'c');
    list.AddAfter(c, 'e');
    const auto a = list.AddBefore(c, 'a');
    list.AddBefore(c, 'b');
    list.AddAfter(c, 'd');
    const auto otherA = list.AddAfter(nullptr, 'a');
    list.AddBefore(nullptr, '_');
    EXPECT_EQ(Walk(list), "_abcdea aedcba_");
    EXPECT_TRUE(list.Find('a') == a && list.FindLast('a') == otherA && !list.Find('z'));

    list.RemoveFirst();
    list.RemoveLast();
    list.Remove(c);
    // A node that has already left the list is refused, so it cannot be unlinked twice.
    EXPECT_THROW(list.Remove(c), InvalidOperationException);
    EXPECT_EQ(Walk(list), "abde edba");
    EXPECT_EQ(list.Count(), 4);
    // The node removed last is the first to be used again.
    EXPECT_TRUE(list.AddFirst('x') == c);
}

TEST(FastLinkedList, AllocatesNothingOnceWarm) {
    FastLinkedList<int> list;
    for (int i = 0; i < 200; i++) list.AddLast(i);
    const long before = Allocations();
    for (int round = 0; round < 4; round++) {
        // Even rounds empty the list with Clear, odd ones node by node; both must keep the 200
        // nodes for the refill.
        if (round % 2 == 0) list.Clear();
        while (list.First) list.RemoveFirst();
        for (int i = 0; i < 200; i++) list.AddFirst(i);
    }
    EXPECT_EQ(Allocations(), before);
    EXPECT_EQ(list.Count(), 200);
}

}  // namespace
}  // namespace sorel

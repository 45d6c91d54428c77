#pragma once

#include <vector>

#include "core/Ref.h"

namespace sorel::varnu::util {

template <class T>
struct FastLinkedListNode {
    T Value{};
    Ptr<FastLinkedListNode> Next;
    Ptr<FastLinkedListNode> Previous;
};

// A doubly linked list whose nodes come from its own pool: once that is warm, nothing allocates. A node is good until
// it is removed or the list is cleared; then it is handed out again.
template <class T>
class FastLinkedList {
public:
    using Node = FastLinkedListNode<T>;

    Ptr<Node> First;
    Ptr<Node> Last;

    FastLinkedList() { Grow(FIRST_POOL); }
    FastLinkedList(const FastLinkedList&) = delete;
    FastLinkedList& operator=(const FastLinkedList&) = delete;

    int Count() const { return static_cast<int>(bufIndex_ - invalidList_.size()); }
    void Clear() {
        bufIndex_ = 0;
        invalidList_.clear();
        First = Last = nullptr;
    }

    Ptr<Node> AddFirst(T value) { return Add(std::move(value), nullptr, First); }
    Ptr<Node> AddLast(T value) { return Add(std::move(value), Last, nullptr); }
    Ptr<Node> AddAfter(Ptr<Node> node, T value) {  // after null is at the tail
        return First && node ? Add(std::move(value), node, node->Next) : AddLast(std::move(value));
    }
    Ptr<Node> AddBefore(Ptr<Node> node, T value) {  // before null is at the head
        return First && node ? Add(std::move(value), node->Previous, node) : AddFirst(std::move(value));
    }

    // The node keeps its value and its links, so a walk can go on from it.
    void Remove(Ptr<Node> node) {
        if (!node) return;
        if (LinkAfter(node->Previous) != node) throw InvalidOperationException("The node isn't in the list.");
        LinkAfter(node->Previous) = node->Next;
        LinkBefore(node->Next) = node->Previous;
        invalidList_.push_back(node);
    }
    void RemoveFirst() { Remove(First); }
    void RemoveLast() { Remove(Last); }

    Ptr<Node> Find(const T& value) const { return Find(value, First, &Node::Next); }
    Ptr<Node> FindLast(const T& value) const { return Find(value, Last, &Node::Previous); }

private:
    static constexpr size_t FIRST_POOL = 10;
    static constexpr size_t EXPAND = 50;

    static Ptr<Node> Find(const T& value, Ptr<Node> node, Ptr<Node> Node::*direction) {
        while (node && !(node->Value == value)) node = (*node).*direction;
        return node;
    }

    Ptr<Node>& LinkAfter(Ptr<Node> node) { return node ? node->Next : First; }
    Ptr<Node>& LinkBefore(Ptr<Node> node) { return node ? node->Previous : Last; }

    Ptr<Node> Add(T value, Ptr<Node> previous, Ptr<Node> next) {
        const Ptr<Node> node = Take();
        *node = {std::move(value), next, previous};
        return LinkAfter(previous) = LinkBefore(next) = node;
    }

    Ptr<Node> Take() {
        if (invalidList_.empty()) {
            if (bufIndex_ == buf_.size()) Grow(EXPAND);
            return buf_[bufIndex_++];
        }
        const Ptr<Node> node = invalidList_.back();
        invalidList_.pop_back();
        return node;
    }

    void Grow(size_t count) {
        while (count-- > 0) buf_.push_back(MakeOwn<Node>());
        invalidList_.reserve(buf_.capacity());
    }

    std::vector<Own<Node>> buf_;          // the pool
    size_t bufIndex_ = 0;                 // its first node that wasn't handed out since the last Clear
    std::vector<Ptr<Node>> invalidList_;  // removed nodes, which are used first
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::FastLinkedList;
using varnu::util::FastLinkedListNode;
}  // namespace sorel

#pragma once

#include <algorithm>
#include <vector>

namespace sorel::game {

// The nodes that wait in a route search, ordered by their hcost_. Where a node goes among equal ones decides between
// routes of equal cost, so this is no heap. It keeps its memory from search to search.
template <class Node>
class RouteQueue {
public:
    void Start(Node& first) {
        nodes_.assign(1, &first);
        head_ = 0;
    }
    bool IsEmpty() const { return head_ == nodes_.size(); }
    Node& Take() { return *nodes_[head_++]; }

    // Behind the last node that is not dearer.
    void Insert(Node& node) {
        size_t place = nodes_.size();
        nodes_.push_back(&node);
        Node** nodes = nodes_.data();
        for (; place > head_ && nodes[place - 1]->hcost_ > node.hcost_; place--) nodes[place] = nodes[place - 1];
        nodes[place] = &node;
    }

    // A waiting node has become cheaper: it goes ahead of the first one that is not cheaper still.
    void MoveForward(Node& node) {
        Node** const end = nodes_.data() + nodes_.size();
        Node** const place =
            std::find_if(nodes_.data() + head_, end, [&](Node* n) { return n->hcost_ >= node.hcost_; });
        Node** const old = std::find(place, end, &node);
        std::rotate(place, old, old + 1);
    }

private:
    std::vector<Node*> nodes_;
    size_t head_ = 0;
};

}  // namespace sorel::game

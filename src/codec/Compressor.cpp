/*
 * Packs bytes with a Huffman code and unpacks them again. Compress weighs the byte values, joins
 * them into a tree, writes that tree while collecting the codes, and then writes the code of each
 * input byte. Expand reads the tree back, builds a look-up table from it and decodes until the
 * stated number of bits is used up. Writer and reader must agree on the bit order and on the marks
 * between the nodes, so a change to one side needs the same change on the other.
 */
#include "codec/Compressor.h"

#include <fmt/format.h>

#include <array>
#include <cstring>
#include <limits>
#include <vector>

#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "codec/EncodeUtil.h"
#include "host/threads/Clock.h"

// The compressed form: the number of bits (32 bits, big-endian), then the bits, the lowest of a byte first. They hold
// the tree and then the code of each byte: 0 for left and 1 for right, from the root down.

namespace sorel::varnu::util {
namespace {

constexpr int MAX_NODES = 511;  // 256 leaves and what joins them
// Limits the recursion of ReadTree on damaged data. A full tree of 256 leaves reaches depth 255 at
// most, so valid data passes.
constexpr int MAX_DEPTH = 256;
constexpr int NONE = -1;

struct Node {
    // Children are indices into Tree::nodes, which stay right when the vector grows and moves its
    // elements.
    int left = NONE;
    int right = NONE;
    uint8_t value = 0;
    int64_t weight = 0;

    // The left child decides alone, because a tree that was read may have an inner node without a
    // right one.
    bool IsLeaf() const { return left == NONE; }
};

struct Tree {
    std::vector<Node> nodes;
    int root = 0;

    int Add(const Node& node) {
        if (nodes.size() == MAX_NODES) throw FormatException("A code tree has more leaves than there are bytes.");
        nodes.push_back(node);
        return static_cast<int>(nodes.size()) - 1;
    }
};

struct Code {
    // 64 bits are plenty: long codes need weights that grow like the Fibonacci numbers, and 2^31
    // bytes of input lead to none of 50 bits.
    uint64_t bits = 0;  // the first one lowest
    int length = 0;
};

class BitWriter {
public:
    explicit BitWriter(size_t expectedBytes) { bytes_.reserve(expectedBytes); }

    // Up to 7 bits wait from the call before, so count may be 57 at most. Bits above count must be
    // 0, or they would mix with what is written next.
    void Write(uint64_t bits, int count) {
        pending_ |= bits << pendingCount_;
        pendingCount_ += count;
        written_ += count;
        for (; pendingCount_ >= 8; pendingCount_ -= 8, pending_ >>= 8) bytes_.push_back(static_cast<uint8_t>(pending_));
    }
    // The number of bits and the bits.
    Bytes Finish() {
        // The count goes into 32 bits; written_ is wider so that it can pass the limit and be
        // caught here.
        if (written_ > std::numeric_limits<int>::max())
            throw ArgumentException("The data is too long to be compressed.");
        // The last byte is filled up with zeros. The count in front keeps them from being decoded
        // as codes.
        if (pendingCount_ > 0) bytes_.push_back(static_cast<uint8_t>(pending_));
        const Bytes size = EncodeUtil::IntToByteAry(static_cast<int>(written_), true);
        bytes_.insert(bytes_.begin(), size.begin(), size.end());
        return Bytes(std::span<const uint8_t>(bytes_));
    }

private:
    std::vector<uint8_t> bytes_;
    uint64_t pending_ = 0;
    int pendingCount_ = 0;
    int64_t written_ = 0;
};

class BitReader {
public:
    explicit BitReader(std::span<const uint8_t> bytes) : bytes_(bytes) {}

    int64_t Position() const { return position_; }
    int Read() {
        const int64_t bit = position_;
        // Moving first makes the end check come before the access, so a read behind the end throws
        // instead of touching bytes_.
        Skip(1);
        return bytes_[static_cast<size_t>(bit / 8)] >> bit % 8 & 1;
    }
    uint8_t ReadByte() {
        int value = 0;
        for (int i = 0; i < 8; i++) value |= Read() << i;
        return static_cast<uint8_t>(value);
    }
    // The next bits without taking them; zeros behind the end.
    uint32_t Peek(int count) const {
        // At position 13 this is byte 1, and the 5 bits already taken are shifted out at the end.
        // Of the 32 bits loaded at most 7 are lost that way, which leaves enough for a count of up
        // to 25.
        const auto first = static_cast<size_t>(position_ / 8);
        uint32_t bits = 0;
        if (first + sizeof bits <= bytes_.size()) {
            std::memcpy(&bits, &bytes_[first], sizeof bits);
        } else {
            // Near the end the bytes are put together singly, the first one lowest, as the copy
            // above does on a little-endian machine.
            for (size_t i = first; i < bytes_.size(); i++) bits |= uint32_t{bytes_[i]} << 8 * (i - first);
        }
        return bits >> position_ % 8 & ((1u << count) - 1);
    }
    void Skip(int count) {
        position_ += count;
        // Standing exactly at the end is allowed. Since Peek makes up zeros there, this check is
        // what stops a code made from them.
        if (position_ > static_cast<int64_t>(bytes_.size()) * 8)
            throw FormatException("Compressed data ends in the middle.");
    }

private:
    std::span<const uint8_t> bytes_;
    int64_t position_ = 0;
};

// Which of two equally rare nodes is joined first decides the bytes that come out: always the later one.
Tree BuildTree(std::span<const uint8_t> data) {
    std::array<int64_t, 256> weights{};
    for (const uint8_t byte : data) weights[byte]++;

    Tree tree;
    std::vector<int> open;
    // Going through the values in ascending order gives the leaves a fixed order, on which the
    // choice between equal weights rests.
    for (int value = 0; value < 256; value++) {
        const int64_t weight = weights[static_cast<size_t>(value)];
        if (weight > 0) open.push_back(tree.Add({.value = static_cast<uint8_t>(value), .weight = weight}));
    }
    // A lone leaf as root would have a code of no bits. Standing on both sides of a root, it gets
    // the code 0: three equal bytes take 20 bits for the tree and 3 for the data.
    if (open.size() == 1) {
        tree.root = tree.Add({.left = open[0], .right = open[0]});
        return tree;
    }
    while (open.size() > 1) {
        const auto weightAt = [&](size_t i) { return tree.nodes[static_cast<size_t>(open[i])].weight; };
        size_t lowest = weightAt(1) <= weightAt(0) ? 1 : 0;
        size_t second = 1 - lowest;
        // Finds the two lightest in one pass; "<=" lets a later node win a tie. For the weights 3,
        // 1, 1, 2 the lowest ends at position 2 and the second at 1, so position 1 goes left and 2
        // goes right.
        for (size_t i = 2; i < open.size(); i++) {
            if (weightAt(i) <= weightAt(lowest)) {
                second = lowest;
                lowest = i;
            } else if (weightAt(i) <= weightAt(second)) {
                second = i;
            }
        }
        const int joined =
            tree.Add({.left = open[second], .right = open[lowest], .weight = weightAt(lowest) + weightAt(second)});
        // The higher position goes first, as erasing the lower one would shift it.
        open.erase(open.begin() + static_cast<std::ptrdiff_t>(std::max(lowest, second)));
        open.erase(open.begin() + static_cast<std::ptrdiff_t>(std::min(lowest, second)));
        // At the end of the list the joined node counts as the latest in the next round's ties.
        open.push_back(joined);
    }
    // There is a node left because Compress turns empty data away before it gets here.
    tree.root = open[0];
    return tree;
}

// Writes the tree and notes the code of every leaf on the way. The first code of a leaf that stands twice holds.
void WriteTree(const Tree& tree, int index, Code code, BitWriter& bits, std::array<Code, 256>& codes) {
    const Node& node = tree.nodes[static_cast<size_t>(index)];
    if (node.IsLeaf()) {
        // A leaf is a 1 and then the 8 bits of its value, lowest first.
        bits.Write(1 | node.value << 1, 9);
        // Length 0 means not yet noted, which works because the root is an inner node and every
        // leaf therefore has at least one bit.
        if (codes[node.value].length == 0) codes[node.value] = code;
        return;
    }
    // This 0 says that the node is an inner one; the 0 after the left subtree says that a right
    // one follows.
    bits.Write(0, 1);
    WriteTree(tree, node.left, {code.bits, code.length + 1}, bits, codes);
    bits.Write(0, 1);
    // The new step goes above the earlier ones: right, left, right gives binary 101 with length 3.
    WriteTree(tree, node.right, {code.bits | uint64_t{1} << code.length, code.length + 1}, bits, codes);
}

int ReadTree(Tree& tree, BitReader& bits, int depth) {
    if (depth > MAX_DEPTH) throw FormatException("A code tree is too deep.");
    // Keep the index and not a reference: the calls below add nodes, which can move the vector's
    // elements.
    const int index = tree.Add({});
    if (bits.Read() == 1) {
        tree.nodes[static_cast<size_t>(index)].value = bits.ReadByte();
        return index;
    }
    const int left = ReadTree(tree, bits, depth + 1);
    // A 1 here means no right child. WriteTree doesn't write that, but it is accepted when read,
    // and only a code that leads there fails.
    const int right = bits.Read() == 0 ? ReadTree(tree, bits, depth + 1) : NONE;
    tree.nodes[static_cast<size_t>(index)].left = left;
    tree.nodes[static_cast<size_t>(index)].right = right;
    return index;
}

class Decoder {
public:
    // Keeps a reference, so the tree must outlive the decoder and stay unchanged.
    explicit Decoder(const Tree& tree) : tree_(tree) { Fill(tree.root, 0, 0); }

    uint8_t Next(BitReader& bits) const {
        // One look-up settles a code of up to PEEK bits. For a longer one all PEEK bits are taken,
        // and Descend goes on bit by bit from the node they lead to.
        const Step step = steps_[bits.Peek(PEEK)];
        bits.Skip(step.length);
        return step.node == FOUND ? step.value : Descend(bits, step.node);
    }

private:
    static constexpr int PEEK = 10;  // bits looked up at once
    static constexpr int FOUND = -2;
    struct Step {
        // 16 bits are enough, as an index stays below MAX_NODES.
        int16_t node;  // where the code goes on, if it isn't FOUND
        uint8_t length;
        uint8_t value;
    };

    uint8_t Descend(BitReader& bits, int index) const {
        // Also reached with NONE straight from the table, when the code runs into a missing child;
        // the loop is then skipped and the exception follows.
        while (index != NONE) {
            const Node& node = tree_.nodes[static_cast<size_t>(index)];
            if (node.IsLeaf()) return node.value;
            index = bits.Read() == 0 ? node.left : node.right;
        }
        throw FormatException("Compressed data holds a code that its tree lacks.");
    }

    void Fill(int index, uint32_t code, int length) {
        const Node node = index == NONE ? Node() : tree_.nodes[static_cast<size_t>(index)];
        // Follows both branches until a leaf, a missing child or the depth of PEEK, so that
        // together the ends cover every entry of steps_.
        if (index != NONE && !node.IsLeaf() && length < PEEK) {
            Fill(node.left, code, length + 1);
            Fill(node.right, code | 1u << length, length + 1);
            return;
        }
        const bool found = index != NONE && node.IsLeaf();
        const Step step{static_cast<int16_t>(found ? FOUND : index), static_cast<uint8_t>(length), node.value};
        // The bits above a short code can be anything, so each combination gets the same step:
        // code 1 of length 2 fills the entries 1, 5, 9 and so on up to 1021.
        for (uint32_t bits = code; bits < steps_.size(); bits += 1u << length) steps_[bits] = step;
    }

    const Tree& tree_;
    std::array<Step, 1 << PEEK> steps_;
};

void LogTime(const char* label, int64_t since) {
    // Microseconds become whole milliseconds, rounded down.
    if (Config::PRINT && Config::LOG_COMPRESS)
        Log::Info(label + std::to_string((host::Clock::Micros() - since) / 1000));
}

}  // namespace

Bytes Compressor::Compress(const Bytes& data) {
    if (data.empty()) return data;
    const int64_t start = host::Clock::Micros();
    const Tree tree = BuildTree(data);
    LogTime("符号化時間=", start);

    const int64_t coding = host::Clock::Micros();
    BitWriter bits(data.size());
    std::array<Code, 256> codes;
    // Must come before the loop, which needs the codes that are collected here, and puts the tree
    // ahead of the data as Expand expects it.
    WriteTree(tree, tree.root, {}, bits, codes);
    for (const uint8_t byte : data) bits.Write(codes[byte].bits, codes[byte].length);
    LogTime("圧縮時間=", coding);
    return bits.Finish();
}

Bytes Compressor::Expand(const Bytes& data) {
    if (data.empty()) return data;
    const int64_t start = host::Clock::Micros();
    if (data.Length() < 4) throw FormatException("Compressed data is shorter than its own length.");
    // Counts the bits of the tree and the codes but not these 4 bytes, just as the reader's
    // position starts behind them. If it claims more bits than there are, Skip throws.
    const int64_t end = EncodeUtil::ByteAryToInt(data, true);
    BitReader bits(std::span<const uint8_t>(data).subspan(4));
    Tree tree;
    tree.root = ReadTree(tree, bits, 0);
    // Its only symbol would take no bits, and the data would never end.
    if (tree.nodes[static_cast<size_t>(tree.root)].IsLeaf()) throw FormatException("A code tree has only one node.");

    const Decoder decoder(tree);
    std::vector<uint8_t> expanded;
    // Only a first guess; the vector grows as needed, since the expanded size isn't stored.
    expanded.reserve(data.size());
    while (bits.Position() < end) expanded.push_back(decoder.Next(bits));
    LogTime("解凍時間=", start);
    return Bytes(std::span<const uint8_t>(expanded));
}

}  // namespace sorel::varnu::util

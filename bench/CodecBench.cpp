/*
 * Times the codec for saves against plain counterparts, all on the same generated bag. For
 * expanding, the bag is turned into bytes and compressed once, and each round decodes that result,
 * with the codec or with a tree of nodes. For writing and reading, the bag's own byte format
 * stands beside standard streams. The input is prepared before the timed loop, so that a round
 * holds one direction of the work.
 */
#include <benchmark/benchmark.h>

#include <memory>
#include <sstream>
#include <vector>

#include "base/runtime/Config.h"
#include "codec/Compressor.h"
#include "codec/Property.h"

namespace sorel {
namespace {

// A bag of 2 MB like a save: blocks of records, and numbers and texts beside them.
Property MakeSave() {
    // As bare values this is 240,000 bytes of ints, 240,000 of longs, 420,000 of texts at 21 bytes
    // each in UTF-8, and 1,000,000 for the ten blocks filled below.
    Property save({}, Array<int>(60000), Array<int64_t>(30000), Array<std::string>(20000, "ヤシの木のいす"),
                  Array<std::optional<Bytes>>(10));
    for (int i = 0; i < save.ints.Length(); i++) save.ints[i] = i * i;
    for (int i = 0; i < save.bins.Length(); i++) {
        save.bins[i] = Bytes(100000);
        // The step depends on k, so three of every seven bytes are written: k goes 0, 1, 3, 7, 8,
        // 10, 14. The others keep the value the block was created with, which leaves the
        // repetition that a compressor needs.
        for (int k = 0; k < 100000; k += 1 + k % 7) (*save.bins[i])[k] = static_cast<uint8_t>(i * k >> 3);
    }
    return save;
}

void Expand(benchmark::State& state) {
    Config::PRINT = false;
    const Bytes data = Compressor::Compress(MakeSave().ToByteArray());
    for (auto _ : state) benchmark::DoNotOptimize(Compressor::Expand(data));
}
BENCHMARK(Expand)->Name("Expand/ours")->Unit(benchmark::kMillisecond);

// The same decoding with nodes and a vector of bits.
void ExpandPlain(benchmark::State& state) {
    Config::PRINT = false;
    const Bytes data = Compressor::Compress(MakeSave().ToByteArray());
    // An inner node has both children and a leaf has none, so testing left alone tells them apart.
    // The value counts in leaves.
    struct Node {
        std::unique_ptr<Node> left, right;
        uint8_t value = 0;
    };
    for (auto _ : state) {
        std::vector<bool> bits;
        // The first four bytes are not part of the bit stream. Within a byte the lowest bit comes
        // first: 6 gives 0, 1, 1, 0, 0, 0, 0, 0.
        for (int i = 4; i < data.Length(); i++) {
            for (int bit = 0; bit < 8; bit++) bits.push_back(data[i] >> bit & 1);
        }
        size_t at = 0;
        // Reads the tree from the root down. A 1 is a leaf followed by its eight bits, lowest
        // first; a 0 is an inner node with its left subtree, one bit that is skipped, and its
        // right subtree. Two leaves under a root thus take 1 + 9 + 1 + 9 = 20 bits. The lambda
        // gets itself as an argument because it cannot name itself.
        const auto read = [&](const auto& self) -> std::unique_ptr<Node> {
            auto node = std::make_unique<Node>();
            if (bits[at++]) {
                for (int bit = 0; bit < 8; bit++) node->value |= static_cast<uint8_t>(bits[at++] << bit);
                return node;
            }
            node->left = self(self);
            at++;
            node->right = self(self);
            return node;
        };
        const std::unique_ptr<Node> root = read(read);
        // A value is begun while at least eight bits remain: of 80 bits, end is 73 and the last
        // possible start is 72.
        const size_t end = bits.size() - 7;
        std::vector<uint8_t> expanded;
        while (at < end) {
            const Node* node = root.get();
            while (node->left && at < bits.size()) node = bits[at++] ? node->right.get() : node->left.get();
            expanded.push_back(node->value);
        }
        benchmark::DoNotOptimize(expanded);
    }
}
BENCHMARK(ExpandPlain)->Name("Expand/plain")->Unit(benchmark::kMillisecond);

void WriteBag(benchmark::State& state) {
    const Property save = MakeSave();
    for (auto _ : state) benchmark::DoNotOptimize(save.ToByteArray());
}
BENCHMARK(WriteBag)->Name("WriteBag/ours")->Unit(benchmark::kMillisecond);

void ReadBag(benchmark::State& state) {
    const Bytes data = MakeSave().ToByteArray();
    for (auto _ : state) {
        // A new bag in each round, so that loading does not find the arrays of the round before.
        Property save;
        save.Load(data);
        benchmark::DoNotOptimize(save);
    }
}
BENCHMARK(ReadBag)->Name("ReadBag/ours")->Unit(benchmark::kMillisecond);

// The same values through the standard streams, in the machine's own byte order.
template <class T>
void Put(std::ostream& os, T value) {
    // Copies the value as it lies in memory, so T has to be a plain type such as int, not a
    // string.
    os.write(reinterpret_cast<const char*>(&value), sizeof value);
}
template <class T>
T Get(std::istream& is) {
    T value;
    is.read(reinterpret_cast<char*>(&value), sizeof value);
    return value;
}

// Each array is its length followed by its values, and each text or block has a length of its own
// in front. ReadStream takes everything back in the same order and with the same widths; a change
// here needs the same change there.
std::string WriteWithStreams(const Property& save) {
    std::ostringstream os;
    Put(os, save.ints.Length());
    for (const int value : save.ints) Put(os, value);
    Put(os, save.lngs.Length());
    for (const int64_t value : save.lngs) Put(os, value);
    Put(os, save.strs.Length());
    for (const std::string& text : save.strs) {
        Put(os, static_cast<int>(text.size()));
        os.write(text.data(), static_cast<std::streamsize>(text.size()));
    }
    Put(os, save.bins.Length());
    for (const std::optional<Bytes>& block : save.bins) {
        // Every block must hold a value, as MakeSave sees to; an empty optional has no form in
        // this format.
        Put(os, block->Length());
        os.write(reinterpret_cast<const char*>(block->data()), block->Length());
    }
    return os.str();
}

void WriteStream(benchmark::State& state) {
    const Property save = MakeSave();
    for (auto _ : state) benchmark::DoNotOptimize(WriteWithStreams(save));
}
BENCHMARK(WriteStream)->Name("WriteBag/ostringstream")->Unit(benchmark::kMillisecond);

void ReadStream(benchmark::State& state) {
    const std::string data = WriteWithStreams(MakeSave());
    for (auto _ : state) {
        std::istringstream is(data);
        // The lengths steer the reading, so each array is sized first and then filled before the
        // next length can be read.
        std::vector<int> ints(static_cast<size_t>(Get<int>(is)));
        for (int& value : ints) value = Get<int>(is);
        std::vector<int64_t> longs(static_cast<size_t>(Get<int>(is)));
        for (int64_t& value : longs) value = Get<int64_t>(is);
        std::vector<std::string> texts(static_cast<size_t>(Get<int>(is)));
        for (std::string& text : texts) {
            text.resize(static_cast<size_t>(Get<int>(is)));
            is.read(text.data(), static_cast<std::streamsize>(text.size()));
        }
        std::vector<std::vector<char>> blocks(static_cast<size_t>(Get<int>(is)));
        for (std::vector<char>& block : blocks) {
            block.resize(static_cast<size_t>(Get<int>(is)));
            is.read(block.data(), static_cast<std::streamsize>(block.size()));
        }
        benchmark::DoNotOptimize(blocks);
        benchmark::DoNotOptimize(texts);
        benchmark::DoNotOptimize(longs);
        benchmark::DoNotOptimize(ints);
    }
}
BENCHMARK(ReadStream)->Name("ReadBag/istringstream")->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace sorel

/*
 * Feeds the decoders for JSON, stored objects, compressed data and Shift_JIS with bytes grown from
 * well-formed seeds. Each callback decodes its input and checks a property that must hold for
 * whatever is accepted, such as a stable round trip or a size limit.
 */
#include "stage/base/text16.h"
#include "stage/data/codecs.h"
#include "stage/data/serial.h"
#include "tests/support/fuzz.h"

using namespace stage;
using stage::testing::bytesOf;
using stage::testing::fuzz;

namespace {

std::string_view textOf(const Bytes& bytes) {
    // A view without a copy, valid only as long as the bytes are.
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

struct Leaf {
    int number = 0;
    std::string text;
    Bytes raw;
};
FIELDS(Leaf, number, text, raw)

struct Tree {
    std::vector<Tree> children;
    std::vector<std::shared_ptr<Leaf>> leaves;
    std::shared_ptr<Tree> shared;
    std::optional<Leaf> leaf;
    double real = 0;
    Value loose;
};
FIELDS(Tree, children, leaves, shared, leaf, real, loose)

} // namespace

TEST(Fuzz, Json) {
    fuzz({bytesOf(
              R"({"status":200,"data":{"rows":[{"id":"7","name":"\u708e\ud83d\ude00","none":null}, -1.5e3, true]}})"),
          bytesOf(R"([[[[[]]]], {"0":{"0":[]}}, "\\\"", 18446744073709551615, 1e-400])")},
         [](const Bytes& bytes) {
             const Value value = parseJson(textOf(bytes));
             ASSERT_EQ(parseJson(writeJson(value)), value);
         });
}

TEST(Fuzz, StoredObjects) {
    Tree tree;
    const auto leaf = std::make_shared<Leaf>(Leaf{-5, "leaf", {1, 2, 3}});
    tree.leaves = {leaf, nullptr, leaf};
    tree.leaf = *leaf;
    tree.loose = {{"a", Value::list({1, 2.5, "x"})}};
    // Both children are copies of the tree as it stands here, and all of them share one leaf. The
    // shared tree is copied next and then reached by two paths, still without a cycle.
    tree.children = {tree, tree};
    tree.shared = std::make_shared<Tree>(tree);
    tree.children.front().shared = tree.shared;
    const Bytes good = serial::write(tree);
    fuzz({good, serial::write(tree.loose)}, [](const Bytes& bytes) {
        (void)serial::read<Value>(bytes);
        const auto read = serial::read<std::shared_ptr<Tree>>(bytes);
        if (read) (void)serial::write(read->loose);
        // Damage can tie a knot, which is for the owner to undo.
        std::vector<std::shared_ptr<Tree>> open = {read};
        // Trees that point at each other through shared would never be freed. Each pointer is
        // taken out before it is followed, so a tree met again yields null there and the loop ends
        // even on a cycle.
        while (!open.empty()) {
            const auto next = std::move(open.back());
            open.pop_back();
            if (!next) continue;
            open.push_back(std::exchange(next->shared, nullptr));
            for (Tree& child : next->children) open.push_back(std::exchange(child.shared, nullptr));
        }
    });
}

TEST(Fuzz, Codecs) {
    Bytes data;
    // Starts with runs (i = 0 to 9 all give 0) and later jumps by up to about 100 a step, so the
    // seed has both repeats and changing bytes.
    for (int i = 0; i < 5000; ++i) data.push_back(static_cast<std::uint8_t>(i * i / 100));
    fuzz(
        {deflate(data), deflate(Bytes(300'000))},
        [](const Bytes& bytes) { ASSERT_LE(inflate(bytes, 300'000).size(), 300'000u); }, 1);
    fuzz(
        {deflate(data, Deflate::Raw)},
        [](const Bytes& bytes) { ASSERT_LE(inflate(bytes, 5000, Deflate::Raw).size(), 5000u); }, 1);
}

TEST(Fuzz, ShiftJis) {
    // Some two-byte characters here end in 0x5C, which alone would be a backslash.
    fuzz(
        {bytesOf("unit/\x89\x8A\x95\x5C_1.png"), bytesOf("\xB1\x87\x40\xFB\xFC/\x83\x5C")},
        [](const Bytes& bytes) {
            const std::string text = fromShiftJis(textOf(bytes));
            ASSERT_EQ(validUtf8(text), text);
            // Checked after the UTF-8 test, so text with replacements has to be valid as well.
            // Throwing treats the input as refused.
            if (text.find("\uFFFD") != text.npos) throw DataError("replaced, as it should be");
        },
        1);
}

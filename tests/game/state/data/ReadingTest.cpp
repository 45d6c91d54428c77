/*
 * Checks how the text tables are read, from single cells up to whole tables. StringArrayStream
 * hands out the cells of one line in order, and TableReader turns the lines of an archived file
 * into rows by id or in order. The error tests compare whole messages, because these have to lead
 * to the table, line and cell at fault.
 */
#include "game/state/data/Client.h"
#include "game/state/data/Lines.h"
#include "game/state/data/TableReader.h"
#include "game/state/lib/StringArrayStream.h"
#include "packer/ArchiveWriter.h"
#include "storage/JarInflater.h"

namespace sorel::game {
namespace {

TEST(Cells, AreHandedOutInOrderAsTheirKinds) {
    StringArrayStream cells(" 12 \t\t a \t200\t-129\t1,000.5\t-1\t2\t3\t1\t2\t3\t1\t7\t1\t1\t-1\t2| sea |sky|more");
    EXPECT_EQ(cells.GetInt(), 12);
    EXPECT_EQ(cells.GetString(), "");
    EXPECT_EQ(cells.GetString(), " a ");
    // Bytes wrap around instead of failing: 200 - 256 = -56, and -129 + 256 = 127.
    EXPECT_EQ(cells.GetByte(), -56);
    EXPECT_EQ(cells.GetByte(), 127);
    EXPECT_EQ(cells.GetFloat(), 1000.5F);
    // A count of -1 gives an empty list. In the next one 2 counts the lists, and each has its own
    // count: 3 for 1, 2, 3 and 1 for 7.
    EXPECT_TRUE(cells.GetIntArray().empty());
    EXPECT_EQ(cells.GetDoubleArray(), (Array<Array<int>>{{1, 2, 3}, {7}}));
    EXPECT_EQ(cells.GetByteDoubleArray()[0][0], 255);
    // Here the count and its texts share one cell. Texts lose their outer spaces, unlike the plain
    // cell " a ", and those beyond the count are left out.
    EXPECT_EQ(cells.GetStringArray(), (Array<std::string>{"sea", "sky"}));
    EXPECT_FALSE(cells.IsRead());
}

TEST(Cells, ABadOneIsToldByItsNumber) {
    const auto failure = [](const char* line, auto read) {
        StringArrayStream cells(Line(line));
        return FailureOf([&] { std::invoke(read, cells); });
    };
    EXPECT_EQ(failure("", &StringArrayStream::GetString), "cell 1 is missing");
    EXPECT_EQ(failure("2 1 x", &StringArrayStream::GetIntArray), "cell 3 (\"x\") is no whole number of 32 bits");
    EXPECT_EQ(failure("40000", &StringArrayStream::GetShort), "cell 1 (\"40000\") is no whole number of 16 bits");
    EXPECT_EQ(failure("3 1 2", &StringArrayStream::GetIntArray), "cell 1 (\"3\") counts more cells than follow");
    EXPECT_EQ(failure("1 -1", &StringArrayStream::GetDoubleArray), "cell 2 (\"-1\") is no count");
    EXPECT_EQ(failure("2|a", &StringArrayStream::GetStringArray),
              "cell 1 (\"2|a\") is no count followed by that many texts");
}

TableReader FileOf(const std::string& text) {
    // The archive ends with this function, so the reader has to take the file's contents while it
    // is being built.
    JarInflater archive(packer::WriteArchive({{"client.txt", Bytes(text.begin(), text.end())}}));
    return {archive, "client.txt"};
}

TEST(Tables, RowsStandAtTheirIdsAndGapsAreSkipped) {
    const Table<Client> table = FileOf(Line("\xEF\xBB\xBF"
                                            "5 e 0 0\n\n0 a 0 0\n2 b 0 0\n2 c 0 0\n"))
                                    .ById<Client>();
    std::string names;
    for (const Client& client : table) names += client.name_;
    // Rows come out by id and not by line, and of the two rows with id 2 the later one stays. The
    // highest id, 5, makes the length 6.
    EXPECT_EQ(names, "ace");
    EXPECT_EQ(table.Length(), 6);
    EXPECT_FALSE(table.Find(1) || table.Find(-1) || table.Find(6));
    EXPECT_EQ(FailureOf([&] { table[3]; }), "The table client.txt has no row 3.");
}

TEST(Tables, ABadCellIsToldWithTableAndLine) {
    EXPECT_EQ(FailureOf([] { FileOf(Line("0 a 0 0\n\n1 b 0 O\n")).InOrder<Client>(); }),
              "client.txt, line 3: cell 4 (\"O\") is no whole number of 32 bits");
}

}  // namespace
}  // namespace sorel::game

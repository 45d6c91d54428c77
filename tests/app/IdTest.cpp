/*
 * Tests how an Id prints itself and comes back after being stored, and how references are written
 * as numbers. For the latter the application gets a control that turns a pointer into the index of
 * its row and back.
 */
#include <gtest/gtest.h>

#include "app/CommonControl.h"
#include "app/TestApplication.h"
#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"

namespace sorel {
namespace {

TEST(Id, KnowsItsNameAndKeepsItWhenStored) {
    const Id& exit = CommonControl::EVT_EXIT;
    EXPECT_EQ(exit.ToString(), "CommonControl.EVT_EXIT(4)");
    EXPECT_EQ(Id::Empty.ToString(), "Unknown(-1)");
    EXPECT_EQ(Id::Empty.Key(), "");

    ByteArrayOutputStream out;
    exit.Serialize(out);
    ByteArrayInputStream in(out.ToByteArray());
    Id read;
    read.Deserialize(in);
    EXPECT_EQ(read.ToString(), exit.ToString());
    EXPECT_TRUE(read == exit && read == 4 && read == Id(4));
}

TEST(Id, ReferencesAreStoredAsTheCommonControlsNumbers) {
    // Static, because the local class below can't use the function's automatic variables.
    static Array<int> rows(3);
    struct RowControl : CommonControl {
        int ToId(const std::any& obj) override {
            return static_cast<int>(std::any_cast<Ptr<int>>(obj).Get() - rows.data());
        }
        std::any FromId(int id, const std::type_info&) override { return Ptr<int>(&rows[id]); }
    };
    TestApplication app;
    app.Start();
    app.SetCommonControl(MakeOwn<RowControl>());
    ByteArrayOutputStream out;
    for (const Ptr<int> row : {Ptr<int>(&rows[2]), Ptr<int>(), Ptr<int>(&rows[0])}) WriteId(out, row);
    // Row 2, null and row 0: four bytes each, the highest first, with -1 for null.
    EXPECT_EQ(out.ToByteArray(), (Bytes{0, 0, 0, 2, 0xFF, 0xFF, 0xFF, 0xFF, 0, 0, 0, 0}));
    ByteArrayInputStream in(out.ToByteArray());
    EXPECT_TRUE(ReadId<Ptr<int>>(in) == &rows[2]);
    EXPECT_TRUE(ReadId<Ptr<int>>(in) == nullptr);
    // The number 0 is left to read, but the control makes a Ptr<int> of it, which isn't the type
    // asked for.
    EXPECT_THROW(ReadId<Ref<Id>>(in), InvalidCastException);
}

}  // namespace
}  // namespace sorel

#include <gtest/gtest.h>

#include "app/CommonControl.h"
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

}  // namespace
}  // namespace sorel

/*
 * Checks that bytes packed into text come back unchanged, and that a text with any single
 * character altered is refused with a FormatException.
 */
#include "codec/IntentUtil.h"

#include <gtest/gtest.h>

#include "base/runtime/Config.h"
#include "codec/SecureString.h"

namespace sorel {
namespace {

using varnu::util::IntentUtil;

TEST(IntentUtil, OnlyWhatWasPackedIsUnpacked) {
    Config::PRINT = false;
    EXPECT_EQ(IntentUtil::PackSendData({}).Length(), 12);
    EXPECT_EQ(IntentUtil::UnpackReceivedData(IntentUtil::PackSendData({})), Bytes());

    const Bytes data{1, 2, 3, 3, 3, 0, 255};
    const std::string packed = IntentUtil::PackSendData(data);
    EXPECT_EQ(IntentUtil::UnpackReceivedData(packed), data);
    for (size_t i = 0; i < packed.size(); i++) {
        std::string damaged = packed;
        // The replacement always differs from what was there, so each round damages exactly one
        // character.
        damaged[i] = damaged[i] == 'A' ? 'B' : 'A';
        EXPECT_THROW(IntentUtil::UnpackReceivedData(damaged), FormatException) << i;
    }
    // This is shorter than the 12 characters that even empty data takes.
    EXPECT_THROW(IntentUtil::UnpackReceivedData("AAAA"), FormatException);
}

}  // namespace
}  // namespace sorel

/*
 * Tests file access on the real file system: writes cut off by a kill, relative and full paths,
 * answers for missing files, and refused access. Paths without a leading slash lie under
 * Files::Root(), which is why the tests add the root themselves where they call chmod.
 */
#include <gtest/gtest.h>

#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "host/Files.h"

namespace sorel::host {
namespace {

TEST(Files, AKillAtAnyMomentLeavesTheOldOrTheNewFileWhole) {
    // Each content repeats one byte value, so a file that is cut short or mixes both equals
    // neither.
    const Bytes contents[] = {Bytes(300'000, 1), Bytes(300'000, 2)};
    // An old file has to be there first, since the child may be killed before it finishes a single
    // write.
    Files::Write("saves/000", contents[0]);
    for (int i = 0; i < 40; i++) {
        const pid_t child = fork();
        if (child == 0) {
            // The loop has no end, so the child can't run on into the rest of the test.
            for (int n = 0;; n++) Files::Write("saves/000", contents[n % 2]);
        }
        // The delay grows from 200 to 6947 microseconds, so the kills hit different moments of a
        // write.
        usleep(static_cast<useconds_t>(200 + i * 173));
        kill(child, SIGKILL);
        // Waits until the child is really gone; only then is the file read.
        waitpid(child, nullptr, 0);
        const std::optional<Bytes> data = Files::Read("saves/000");
        ASSERT_TRUE(data && (*data == contents[0] || *data == contents[1]));
    }
    EXPECT_EQ(Files::List("saves"), std::vector<std::string>{"000"});
}

TEST(Files, RelativePathsLieUnderTheRootAndMissingOnesAreNoFailure) {
    EXPECT_EQ(Files::DataPath(), Files::Root() + "/data/data/sorel/files");
    Files::Write("data/data/sorel/rs/b/1", {1, 2, 3});
    Files::Write("data/data/sorel/rs/a", {});
    EXPECT_EQ(Files::Read(Files::Root() + "/data/data/sorel/rs/b/1"), (Bytes{1, 2, 3}));
    EXPECT_EQ(Files::List("data/data/sorel/rs"), (std::vector<std::string>{"a", "b/1"}));
    EXPECT_EQ(Files::Size("data/data/sorel/rs/b/1"), 3);
    EXPECT_TRUE(Files::IsFolder("data/data/sorel/rs/b"));
    Files::Delete("data/data/sorel/rs/b");
    EXPECT_FALSE(Files::Exists("data/data/sorel/rs/b/1"));
    // Deleting what is already gone must not throw.
    Files::Delete("data/data/sorel/rs/b");
    EXPECT_EQ(Files::Read("nothing/here"), std::nullopt);
    EXPECT_EQ(Files::Read("data"), std::nullopt);
    EXPECT_EQ(Files::Size("nothing"), -1);
    EXPECT_TRUE(Files::List("nothing").empty());
    EXPECT_EQ(Files::ReadPackaged("nothing"), std::nullopt);
}

TEST(Files, RefusedAccessIsAFailureOfItsOwnAndKeepsTheFile) {
    Files::Write("closed/file", {1});
    chmod((Files::Root() + "/closed").c_str(), 0500);
    const uid_t user = geteuid();
    // Root becomes user 65534 until the write has been tried; another user sets its own id, which
    // changes nothing.
    ASSERT_EQ(seteuid(user == 0 ? 65534 : user), 0);  // nothing is refused to root
    EXPECT_THROW(Files::Write("closed/file", {2}), AccessDeniedException);
    ASSERT_EQ(seteuid(user), 0);
    chmod((Files::Root() + "/closed").c_str(), 0700);
    EXPECT_EQ(Files::Read("closed/file"), Bytes{1});
    // A plain file stands where the path needs a folder, which is another failure than refused
    // access.
    EXPECT_THROW(Files::Write("closed/file/below", {2}), IOException);
}

}  // namespace
}  // namespace sorel::host

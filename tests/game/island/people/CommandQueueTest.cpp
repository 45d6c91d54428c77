/*
 * Checks how the queue runs, keeps and removes commands. The commands here hold one number each,
 * so plain lists describe the queue before and after, and the handler's Outcome decides whether
 * its command goes and whether the run continues.
 */
#include "game/state/lib/CommandQueue.h"

#include <gtest/gtest.h>

#include <vector>

namespace sorel::game {
namespace {

using Codes = std::vector<int>;

CommandQueue QueueOf(const Codes& codes) {
    CommandQueue queue;
    for (const int code : codes) queue.Add({code});
    return queue;
}

Codes CodesOf(const CommandQueue& queue) {
    Codes codes;
    for (int i = 0; i < queue.Size(); i++) codes.push_back(queue[i][0]);
    return codes;
}

TEST(CommandQueue, RunsThroughFinishedCommandsUntilOneWaitsOrEndsTheStep) {
    CommandQueue queue = QueueOf({DONE, DONE, DONE_FOR_NOW, DONE, WAITS, DONE});
    const auto answerTheCode = [](Command& command) { return static_cast<Outcome>(command[0]); };
    queue.Run(answerTheCode);
    // The first run removes three commands and ends with DONE_FOR_NOW; the second removes one and
    // stops at WAITS, which stays in front.
    EXPECT_EQ(CodesOf(queue), (Codes{DONE, WAITS, DONE}));
    queue.Run(answerTheCode);
    EXPECT_EQ(CodesOf(queue), (Codes{WAITS, DONE}));
}

TEST(CommandQueue, RemovesTheCommandThatRanWhateverItsHandlerDidToTheQueue) {
    struct Case {
        const char* name;
        void (*change)(CommandQueue&);
        Outcome outcome;
        Codes left;
    };
    // In the last case the new {1} must survive: what goes is the very command that ran, not its
    // equal or whatever stands first.
    const Case cases[] = {
        {"adds", [](CommandQueue& q) { q.Add({7}), q.Add({8}); }, DONE_FOR_NOW, {7, 8, 2}},
        {"inserts and stays", [](CommandQueue& q) { q.InsertFirst({7}); }, WAITS, {7, 1, 2}},
        {"inserts and ends", [](CommandQueue& q) { q.InsertFirst({7}); }, DONE_FOR_NOW, {7, 2}},
        {"replaces all by its like", [](CommandQueue& q) { q.Clear(), q.Add({1}), q.Add({8}); }, DONE_FOR_NOW, {1, 8}},
    };
    for (const Case& c : cases) {
        CommandQueue queue = QueueOf({1, 2});
        queue.Run([&](Command& command) {
            c.change(queue);
            // Read after the change, because the command must outlast a queue that was cleared or
            // has grown.
            EXPECT_EQ(command[0], 1) << c.name;
            return c.outcome;
        });
        EXPECT_EQ(CodesOf(queue), c.left) << c.name;
    }
}

TEST(CommandQueue, KeepsAFailedCommandAndAppendsAgain) {
    CommandQueue queue = QueueOf({1, 2});
    // Index 5 lies outside the command, so the handler throws before it gives an outcome, and
    // nothing is removed.
    EXPECT_THROW(queue.Run([](Command& command) { return command[5] ? DONE : WAITS; }), IndexOutOfRangeException);
    queue.Add({3});
    EXPECT_EQ(CodesOf(queue), (Codes{1, 2, 3}));
}

}  // namespace
}  // namespace sorel::game

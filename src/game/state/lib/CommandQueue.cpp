/*
 * Stores the commands of a script and recycles their memory. Add and InsertFirst fill a command
 * from the spares or a new one, and Reuse takes it back once nobody else holds it. Commands need
 * at least one element, since Search and HeadCode read element 0 unchecked.
 */
#include "game/state/lib/CommandQueue.h"

#include <algorithm>

#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "codec/StreamUtil.h"
#include "game/state/lib/Lib.h"

namespace sorel::game {
namespace {

// One store per thread, so that it needs no lock.
thread_local std::vector<Ref<Command>> spares;

Ref<Command> MakeCommand(std::span<const int> elements) {
    constexpr int USUAL_LENGTH = 10;
    Ref<Command> command;
    if (spares.empty()) {
        command = MakeRef<Command>(USUAL_LENGTH);
    } else {
        command = std::move(spares.back());
        spares.pop_back();
    }
    command->Resize(static_cast<int>(elements.size()));
    std::ranges::copy(elements, command->begin());
    return command;
}

}  // namespace

void CommandQueue::Reuse(Ref<Command> command) {
    // If a handler clears the queue, Run still holds the running command. The count is then above
    // 1, and its elements aren't overwritten while the handler reads them.
    if (command.Shared().use_count() == 1) spares.push_back(std::move(command));
}

void CommandQueue::Add(std::span<const int> command) {
    // With the index at 1, two added commands land at 1 and 2. The bound keeps the place within
    // the queue if it has become shorter.
    const int position = insertScriptIndex_ < 0 ? Size() : std::min(insertScriptIndex_++, Size());
    commands_.InsertElementAt(MakeCommand(command), position);
}

void CommandQueue::InsertFirst(std::initializer_list<int> command) {
    commands_.InsertElementAt(MakeCommand({command.begin(), command.size()}), 0);
}

void CommandQueue::Clear() {
    for (Ref<Command>& command : commands_) Reuse(std::move(command));
    commands_.Clear();
    // The running head is gone as well, so what the handler adds next starts at 0 instead of
    // behind it.
    if (insertScriptIndex_ != APPEND) insertScriptIndex_ = 0;
}

int CommandQueue::Search(int code) const {
    for (int i = 0; i < Size(); i++) {
        if ((*this)[i][0] == code) return i;
    }
    return -1;
}

void CommandQueue::Save(OutputStream& os) const {
    StreamUtil::WriteInt(os, Size());
    for (const Ref<Command>& command : commands_) Lib::WriteIntArray(os, *command);
}

void CommandQueue::Load(InputStream& is) {
    commands_.Clear();
    for (int left = Lib::ReadCount(is); left > 0; left--) {
        const Command command = Lib::ReadIntArray(is);
        if (!command.empty()) commands_.Add(MakeCommand(command));  // a null one could never run
    }
}

void CommandQueue::LogFailure(const Command& command) {
    if (!Config::PRINT) return;
    std::string elements;
    for (const int element : command) elements += (elements.empty() ? "" : ",") + std::to_string(element);
    Log::Info("script=" + elements);
}

}  // namespace sorel::game

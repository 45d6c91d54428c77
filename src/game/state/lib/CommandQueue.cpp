#include "game/state/lib/CommandQueue.h"

#include <algorithm>

#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "codec/StreamUtil.h"
#include "game/state/lib/Lib.h"

namespace sorel::game {

void CommandQueue::Add(Command command) {
    const int position = insertScriptIndex_ < 0 ? Size() : std::min(insertScriptIndex_++, Size());
    commands_.InsertElementAt(MakeRef<Command>(std::move(command)), position);
}

void CommandQueue::InsertFirst(Command command) { commands_.InsertElementAt(MakeRef<Command>(std::move(command)), 0); }

void CommandQueue::Clear() {
    commands_.Clear();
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
        Command command = Lib::ReadIntArray(is);
        if (!command.empty()) commands_.Add(MakeRef<Command>(std::move(command)));  // a null one could never run
    }
}

void CommandQueue::LogFailure(const Command& command) {
    if (!Config::PRINT) return;
    std::string elements;
    for (const int element : command) elements += (elements.empty() ? "" : ",") + std::to_string(element);
    Log::Info("script=" + elements);
}

}  // namespace sorel::game

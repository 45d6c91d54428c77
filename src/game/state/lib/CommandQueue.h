#pragma once

#include <initializer_list>
#include <span>

#include "base/java/Vector.h"
#include "codec/InputStream.h"
#include "codec/OutputStream.h"
#include "core/Array.h"
#include "core/Guard.h"
#include "core/Ref.h"

namespace sorel::game {

// Element 0 is the owner's SCR_ code, the rest are arguments and counters. All of a command's progress lies in its own
// elements, so a saved script goes on where it stopped.
using Command = Array<int>;

// What a handler answers.
enum Outcome {
    DONE,         // the command is removed, and the next one runs in the same step
    WAITS,        // it stays, and the step ends
    DONE_FOR_NOW  // it is removed, and the step ends
};

// The script of an inhabitant, a vehicle, a fighter, an exploration run or a battle. Commands that have run give their
// memory to the next ones: in a full town somebody makes a plan in every step.
class CommandQueue {
public:
    static constexpr int APPEND = -1;

    // Where Add puts the next command. While a handler runs it points behind the head, so that what the handler adds
    // comes next, in the order of adding.
    int insertScriptIndex_ = APPEND;

    void Add(std::span<const int> command);
    void Add(std::initializer_list<int> command) { Add(std::span(command.begin(), command.size())); }
    // Even in front of a running command, which goes on afterwards.
    void InsertFirst(std::initializer_list<int> command);
    void Clear();

    bool IsEmpty() const { return commands_.IsEmpty(); }
    int Size() const { return commands_.Size(); }
    Command& operator[](int index) const { return *commands_[index]; }
    Ref<Command> Head() const { return commands_.FirstElement(); }  // null when empty
    int HeadCode() const { return IsEmpty() ? -1 : (*this)[0][0]; }
    int Search(int code) const;  // the position of the first such command, or -1
    void RemoveAt(int index) { commands_.RemoveElementAt(index); }

    // The count and the commands. Owners that store insertScriptIndex_ write it themselves.
    void Save(OutputStream& os) const;
    void Load(InputStream& is);

    // One step: gives the head to `Outcome handler(Command&)` until one waits or none is left. A handler may add,
    // insert and clear. A command that fails stays in its place.
    template <class Handler>
    void Run(Handler&& handler) {
        const Guard append([this] { insertScriptIndex_ = APPEND; });
        while (Ref<Command> running = Head()) {
            insertScriptIndex_ = 1;
            Outcome outcome;
            try {
                outcome = handler(*running);
            } catch (const std::exception&) {
                LogFailure(*running);
                throw;
            }
            if (outcome != WAITS) commands_.RemoveElement(running);
            Reuse(std::move(running));
            if (outcome != DONE) return;
        }
    }

private:
    static void Reuse(Ref<Command> command);  // unless somebody still has it
    static void LogFailure(const Command& command);

    Vector<Ref<Command>> commands_;
};

}  // namespace sorel::game

#pragma once

#include <string>

#include "base/java/Vector.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "game/state/lib/Flag.h"

namespace sorel::java::io {
class InputStream;
class OutputStream;
}  // namespace sorel::java::io
namespace sorel::varnu::ui {
class Graphics;
}
namespace sorel {
using java::io::InputStream;
using java::io::OutputStream;
using varnu::ui::Graphics;
}  // namespace sorel

namespace sorel::game {

class AppData;

// A row of a data table. It has columns, which UnPack reads from the table's line and which never change, and may have
// a state in each game. Save writes that state without names or lengths, so Load must read the same fields in order.
class BaseData {
public:
    virtual ~BaseData() = default;

    virtual bool CheckTerm() { return false; }
    virtual void NewGame() {}
    virtual void Save(OutputStream&) const {}
    virtual void Load(InputStream&) {}

    int GetTiming() const { return 0; }
    bool CheckNotFind() const { return false; }

    int id_ = -1;

protected:
    // Asks for the game state only when it is followed, so tables can be read and checked without starting the game.
    struct GameState {
        AppData* operator->() const;
        AppData& operator*() const { return *operator->(); }
    };
    static constexpr GameState apdat_{};
};

}  // namespace sorel::game

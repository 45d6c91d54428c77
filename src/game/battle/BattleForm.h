#pragma once

#include "codec/InputStream.h"
#include "codec/OutputStream.h"
#include "game/ids/Common.h"
#include "game/screens/shell/MyFormBase.h"

namespace sorel::game {

// A battle: on the whole screen, or in the background of the island.
class BattleForm : public MyFormBase {
public:
    BattleForm() : MyFormBase(FORMID_BATTLE) {}

    bool _updata();  // one step
    void Save(OutputStream& os) const;
    void Load(InputStream& is);

    inline static int flash_ = 0;  // frames for which the stage is white
};

}  // namespace sorel::game

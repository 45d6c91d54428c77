#pragma once

#include "core/Ref.h"

namespace sorel::varnu::ui {

// The recorder that saves in the background, as far as the form manager drives it. There may be none.
class SaveRecorderBase {
public:
    virtual ~SaveRecorderBase() = default;

    inline static Ptr<SaveRecorderBase> instance_;

    virtual void Lock() = 0;               // waits while another thread holds it; counted
    virtual void Unlock(bool forced) = 0;  // forced: releases every level and performs the reserved saves
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::SaveRecorderBase;
}

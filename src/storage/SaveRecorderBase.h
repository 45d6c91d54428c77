#pragma once

#include "core/Ref.h"

namespace sorel::varnu::ui {

// The recorder that saves in the background, as far as the form manager drives it. There may be none.
class SaveRecorderBase {
public:
    SaveRecorderBase() { objectInstance_ = this; }
    virtual ~SaveRecorderBase() {
        if (objectInstance_ == this) objectInstance_ = nullptr;
    }
    SaveRecorderBase(const SaveRecorderBase&) = delete;
    SaveRecorderBase& operator=(const SaveRecorderBase&) = delete;

    static Ptr<SaveRecorderBase> GetInstance() { return objectInstance_; }  // the one that was made last

    virtual void Lock() = 0;               // waits while another thread holds it; counted
    virtual void Unlock(bool forced) = 0;  // forced: releases every level and performs the reserved saves

private:
    inline static Ptr<SaveRecorderBase> objectInstance_;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::SaveRecorderBase;
}

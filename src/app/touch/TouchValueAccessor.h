#pragma once

namespace sorel::varnu::surface {

// Touch values are how touch areas and forms exchange selections. One word holds a kind in its upper 16 bits and a
// signed number in the lower ones; a kind alone is written as a multiple of 0x10000.
class TouchValueAccessor {
public:
    virtual ~TouchValueAccessor() = default;

    virtual int GetTouchValue(int type, int index) = 0;
    virtual void SetTouchValue(int type, int value) = 0;

    static constexpr int Kind(int word) { return static_cast<int>(static_cast<unsigned>(word) & 0xFFFF0000u); }
    static constexpr int Number(int word) { return static_cast<short>(word & 0xFFFF); }
};

}  // namespace sorel::varnu::surface

namespace sorel {
using varnu::surface::TouchValueAccessor;
}

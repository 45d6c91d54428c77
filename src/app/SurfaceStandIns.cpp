/*
 * Gives the surface base classes their plain behaviour: sizes converted by the scale ratio, and
 * drawing and touch registration passed on to each surface in list order. Touch components and
 * event hooks do nothing here.
 */
#include "app/SurfaceBase.h"
#include "app/SurfaceManagerBase.h"
#include "base/Guard.h"
#include "base/NotYet.h"
#include "base/Numbers.h"
#include "base/TypeName.h"

namespace sorel::varnu::surface {

NOT_YET SurfaceBase::SurfaceBase() : multiTouchEnable_(true) {}
NOT_YET SurfaceBase::~SurfaceBase() {}
NOT_YET const std::string& SurfaceBase::GetTypeName() {
    // Named on first use and then kept. A call from this base's constructor would fix the wrong
    // name, as typeid doesn't see the derived class yet.
    if (typeName_.empty()) typeName_ = TypeName(typeid(*this));
    return typeName_;
}
// scaleRatio_ is a percentage: a width of 480 at 200 gives 240. The 0.01 offsets a quotient that
// float rounding leaves just under a whole number.
NOT_YET int SurfaceBase::GetGameWidth() { return ToInt(static_cast<float>(width_) * 100 / scaleRatio_ + 0.01F); }
NOT_YET int SurfaceBase::GetGameHeight() { return ToInt(static_cast<float>(height_) * 100 / scaleRatio_ + 0.01F); }
NOT_YET void SurfaceBase::OnDraw(ui::Graphics& g) { Draw(g); }
NOT_YET bool SurfaceBase::registTouch() const { return registTouch_; }
NOT_YET bool SurfaceBase::CanForceRegistTouch() { return false; }
NOT_YET Ptr<TouchComponent> SurfaceBase::AddTouchComponent(int, int, int, int, int, int, const Ref<TouchOption>&) {
    return nullptr;
}
NOT_YET void SurfaceBase::RegistTouchEventHook(const Ref<form::FormBase>&, OnTouchEventDelegate) {}
NOT_YET void SurfaceBase::UnregistTouchEventHook(const form::FormBase&) {}

NOT_YET SurfaceManagerBase::~SurfaceManagerBase() {}
NOT_YET void SurfaceManagerBase::DoAdjustSurfaceLayout() { AdjustSurfaceLayout(); }
NOT_YET void SurfaceManagerBase::ClearTouchComponent() {}
NOT_YET void SurfaceManagerBase::BeginTouchRegist(ui::Graphics&) {
    for (const Ref<SurfaceBase>& surface : surfaceList_) surface->SetTouchRegistEnable(true);
}
NOT_YET void SurfaceManagerBase::EndTouchRegist(ui::Graphics&) {
    for (const Ref<SurfaceBase>& surface : surfaceList_) surface->SetTouchRegistEnable(false);
}
NOT_YET void SurfaceManagerBase::Draw(ui::Graphics& g) {
    for (const Ref<SurfaceBase>& surface : surfaceList_) {
        currentSurface_ = surface;
        // Ends the surface's turn also when OnDraw throws, so that no finished surface stays
        // current.
        const Guard end([] { currentSurface_ = nullptr; });
        surface->OnDraw(g);
    }
}
NOT_YET void SurfaceManagerBase::DrawComponents(ui::Graphics&) {}
NOT_YET void SurfaceManagerBase::DoEvents() {}

}  // namespace sorel::varnu::surface

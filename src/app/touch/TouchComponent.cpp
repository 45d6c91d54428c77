/*
 * Copies, resets and ranks touch areas. The copy gets its own option, so it outlives the frame's
 * pool, and the ranking decides which area SurfaceManagerBase asks first.
 */
#include "app/touch/TouchComponent.h"

#include "app/touch/TouchOption.h"

namespace sorel::varnu::surface {

TouchComponent& TouchComponent::operator=(const TouchComponent& other) {
    surface_ = other.surface_;
    id = other.id;
    x = other.x;
    y = other.y;
    width = other.width;
    height = other.height;
    value = other.value;
    // A pooled option is given out again in a later frame; sharing it would change the copy behind
    // its owner's back.
    option = other.option ? MakeRef<TouchOption>(*other.option) : nullptr;
    paintX = other.paintX;
    paintY = other.paintY;
    paintFrame = other.paintFrame;
    isLock = true;
    hasCount = 0;
    component = other.component;
    form_ = other.form_;
    isForms_ = other.isForms_;
    return *this;
}

void TouchComponent::Init() {
    *this = TouchComponent();
    // The assignment above marks its target as in use, so the mark has to be removed afterwards.
    isLock = false;
}

bool TouchComponent::Check(int bit) const { return option && option->Check(bit); }

int TouchComponent::GetPriority() const {
    const int flag = option ? option->flag : 0;
    // The highest flag wins: an area with both TOP and MIN gets 3. The flags are read directly, so
    // denyFlag has no influence here, unlike in Check.
    if (flag & TouchOption::FLAG_TOP_PRIORITY) return 3;
    if (flag & TouchOption::FLAG_MAX_PRIORITY) return 2;
    if (flag & TouchOption::FLAG_MIN_PRIORITY) return 0;
    // An unflagged area kept by an offscreen picture ranks below even those with
    // FLAG_MIN_PRIORITY.
    return hasCount >= 1 ? -10 : 1;
}

// They are a few dozen and nearly in order.
void TouchComponent::SortByPriority(std::vector<Ptr<TouchComponent>>& areas) {
    for (size_t i = 1; i < areas.size(); i++) {
        const Ptr<TouchComponent> area = areas[i];
        const int priority = area->GetPriority();
        size_t place = i;
        // Only strictly higher priorities move up, which keeps equal ones in order: 1, 3, 1, 0
        // becomes 0, 1, 1, 3.
        for (; place > 0 && areas[place - 1]->GetPriority() > priority; place--) areas[place] = areas[place - 1];
        areas[place] = area;
    }
}

}  // namespace sorel::varnu::surface

#include "graphics/component/UIComponent.h"

#include <gtest/gtest.h>

namespace sorel {
namespace {

struct Button : UIComponent {
    using UIComponent::UIComponent;
};

TEST(UIComponent, FindsItsOwnChildrenByClassAndName) {
    UIComponent window("window");
    const Ref<UIComponent> panel = window.AddComponent(MakeRef<UIComponent>("panel"));
    const Ref<Button> yes = window.AddComponent(MakeRef<Button>("yes"), UIComponent::DisplayModes::Float, 2);
    const Ref<Button> no = window.AddComponent(MakeRef<Button>("no"));
    panel->AddComponent(MakeRef<Button>("inner"));

    EXPECT_EQ(yes->Parent, &window);
    EXPECT_EQ(yes->Layer, 2);
    EXPECT_EQ(window.GetComponent<Button>(), yes);
    EXPECT_EQ(window.GetComponent<Button>("no"), no);
    EXPECT_FALSE(window.GetComponent<Button>("inner"));
    EXPECT_EQ(window.GetComponents<Button>(), (Array<Ref<Button>>{yes, no}));
}

}  // namespace
}  // namespace sorel

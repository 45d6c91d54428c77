/*
 * Checks two things: where a form looks for a component by name or type, and how a library form
 * splits packed touch numbers into calls of an accessor.
 */
#include <gtest/gtest.h>

#include "app/TestApplication.h"
#include "app/form/LibraryFormBase.h"
#include "app/touch/TouchOption.h"

namespace sorel {
namespace {

TEST(FormBase, FindsItsOwnComponentsBeforeFloatingOnes) {
    using Modes = UIComponent::DisplayModes;
    struct Button : UIComponent {
        using UIComponent::UIComponent;
    };
    TestApplication app;
    const auto low = MakeRef<TraceForm>("low");
    const auto middle = MakeRef<TraceForm>("middle");
    const auto top = MakeRef<TraceForm>("top");
    // The last one pushed is on top, so "low" and "middle" lie below the form that is asked.
    for (const auto& form : {low, middle, top}) app.forms.Push(form);
    const Ref<UIComponent> hidden = low->AddComponent(MakeRef<Button>("x"));
    const Ref<UIComponent> floating = middle->AddComponent(MakeRef<Button>("x"), Modes::Float, 0);
    // Both buttons are called "x". The top form has none of its own and finds the floating one,
    // while the one on "low" isn't floating and stays hidden from it.
    EXPECT_TRUE(top->GetComponent("x") == floating);
    EXPECT_TRUE(low->GetComponent("x") == hidden);
    EXPECT_TRUE(top->GetComponent<Button>() == floating);
    // A search by type wants the exact type: a Button doesn't answer for its base.
    EXPECT_FALSE(top->GetComponent(typeid(UIComponent)));
    const Ref<UIComponent> own = top->AddComponent(MakeRef<Button>("y"));
    EXPECT_TRUE(top->GetComponent<Button>() == own);
    // Its own and the floating one; the hidden one isn't counted.
    EXPECT_EQ(top->GetComponents<Button>().Length(), 2);
}

TEST(LibraryFormBase, DecodesTouchValues) {
    // The kind goes into the upper 16 bits and the value into the lower. A kind that is shifted
    // already stays as it is, and -1 is cut to 0xFFFF so that it can't spill into the kind.
    EXPECT_EQ(LibraryFormBase::Join(2, 5), 0x20005);
    EXPECT_EQ(LibraryFormBase::Join(0x20000, 5), 0x20005);
    EXPECT_EQ(LibraryFormBase::Join(2, -1), 0x2FFFF);

    struct Accessor : TouchValueAccessor {
        std::string trace;
        int GetTouchValue(int, int) override { return 0; }
        void SetTouchValue(int type, int value) override {
            trace += std::to_string(type >> 16) + "=" + std::to_string(value) + " ";
        }
    } accessor;
    TouchComponent area;
    area.option = MakeRef<TouchOption>();
    // The first is kind 3 with 0xFFFF, which is read back as -1; the second is kind 5 with the
    // value 1. They are set after the touch's own value.
    area.option->extendValues = {0x3FFFF, 0x50001};
    LibraryFormBase form(1);
    form.Set(&accessor, 0x20007, &area);
    form.Set(&accessor, 7, &area);  // no kind: only what the option adds
    EXPECT_EQ(accessor.trace, "2=7 3=-1 5=1 3=-1 5=1 ");
}

}  // namespace
}  // namespace sorel

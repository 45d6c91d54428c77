#pragma once

#include <functional>
#include <initializer_list>

namespace sorel::varnu::ui {
class Graphics;
}
namespace sorel::varnu::surface {
class TouchEvent;
}

namespace sorel::game {

class SubForm;

// What SubForm does for some of its types. A screen registers itself with one constant at the end of its file:
//     const SubScreen TROPHIES({SubForm::TYPE_TROPHY}, &SubForm::InitTrophy, &SubForm::ProTrophy,
//     &SubForm::DrawTrophy);
// Each function is a member of SubForm, a function of the file that takes the form, or nullptr.
class SubScreen {
public:
    using Action = std::function<void(SubForm&)>;
    using Step = std::function<bool(SubForm&)>;  // false: again within this frame
    using Paint = std::function<void(SubForm&, varnu::ui::Graphics&)>;

    // What few screens need: SubScreen(…, {.finish = &SubForm::FinishTerms}).
    struct Hooks {
        Action finish;                                                     // the form is popped
        std::function<bool(SubForm&, varnu::surface::TouchEvent&)> touch;  // before the view; false consumes the touch
        std::function<void(SubForm&, int)> tab;                            // VALUE_SHOP_TAB or VALUE_ITEM_TAB is set
        Action work;                                                       // on the thread that StartWorker starts
        std::function<bool(const SubForm&)> spends;                        // at once, by the next press of select
    };

    SubScreen(std::initializer_list<int> types, Action init, Step step, Paint draw, Hooks hooks = {});
    SubScreen(const SubScreen&) = delete;
    SubScreen& operator=(const SubScreen&) = delete;

    static bool IsRegistered(int type);
    static const SubScreen& Of(int type);

    const Action init;
    const Step step;
    const Paint draw;
    const Hooks hooks;

private:
    static const SubScreen& Missing();  // for a type that no file registers
};

}  // namespace sorel::game

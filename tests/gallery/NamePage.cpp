/*
 * Draws an island with its name and regularly opens a panel that asks for a new one. The form
 * counts its updates, shows the panel on each twentieth, and takes the answer in a callback, which
 * the next Draw then shows.
 */
#include "app/TestApplication.h"
#include "core/Argb.h"
#include "gallery/Gallery.h"
#include "platform/panel/MainPanel.h"

namespace sorel::gallery {
namespace {

// An island that asks for its name, again and again. A name with a "/" is refused with a message.
class IslandForm : public FormBase {
public:
    IslandForm() : FormBase(1) {}

    bool Update() override {
        // The counter is raised first, so the first panel comes with update 20, not at once, and
        // the next with update 40.
        if (++updates_ % PAUSE == 0) {
            // The current name is passed in, so each panel starts from the last answer.
            MakeRef<zrt::panel::MainPanel>("島の名前", name_, 12, 2, std::nullopt)
                ->Show(Canvas::GetInstance(), [this](const std::optional<std::string>& name) {
                    // An empty result leaves the old name standing. The callback holds this form
                    // by plain pointer, so the form must live until the panel has answered.
                    if (name) name_ = *name;
                });
        }
        return true;
    }
    void Draw(Graphics& g) override {
        g.Scale(IApplication::GetCurrentApp()->GetScaleRatio(false));
        g.FillRect(0, 0, 240, 427, Argb(0xFF2060A0));
        g.FillArc(20, 30, 200, 100, 0, 360, Argb(0xFF70A040));
        g.DrawString(name_, 120, 75, Graphics::ANCHOR_CENTER, Graphics::WHITE);
    }

private:
    static constexpr int PAUSE = 20;  // updates

    std::string name_ = "ソレル島";
    int updates_ = 0;
};

class NamePage : public TestApplication {
public:
    void OnCreate() override {
        surfaces_ = MakeOwn<TestSurfaces>();
        forms.Push(MakeRef<IslandForm>());
    }

private:
    Own<TestSurfaces> surfaces_;
};

const Register PAGE({"name-panel", 24, [] { return MakeOwn<NamePage>(); }});

}  // namespace
}  // namespace sorel::gallery

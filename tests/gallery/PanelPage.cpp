#include "gallery/DrawingPage.h"
#include "host/dialogs/Panel.h"

namespace sorel::gallery {
namespace {

// What the device shows by itself: a message box, then a text entry with a text that is too long for it.
class PanelPage : public DrawingPage {
public:
    explicit PanelPage(bool entry) : entry_(entry) {}

private:
    void Draw(Graphics& g) override {
        for (int i = 0; i < 12; i++) {
            g.FillRect(0, static_cast<float>(i) * 72, 480, 36, Graphics::TEAL);
        }
        if (entry_) {
            host::Panel panel("島の名前を入力して下さい。あとで変えられます。", "", {"決定", "戻る"});
            panel.AddField("とても長い名前のとても小さな島 Sorel と", 0);
            panel.Compose("なかまたち");
            panel.Draw();
        } else {
            host::Panel panel(
                "確認",
                "ゲームを終了しますか？保存していない記録は失われます。\n\nA long English sentence keeps its "
                "words whole where the lines break.",
                {"はい", "今後は表示しないでください"});
            const float middle = 320;
            panel.Press(middle, 510);
            panel.Draw();
        }
    }

    bool entry_;
};

const Register MESSAGE({"message-box", 1, [] { return MakeOwn<PanelPage>(false); }});
const Register ENTRY({"text-entry", 1, [] { return MakeOwn<PanelPage>(true); }});

}  // namespace
}  // namespace sorel::gallery

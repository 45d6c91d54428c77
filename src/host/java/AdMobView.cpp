#include "host/draw/Screen.h"
#include "host/java/JavaClassTable.h"

namespace sorel::host {

// There are no adverts here. The strip for them shows pictures of its own as long as none has started.
void AddAdMobView() {
    static constexpr const char* NAME = "varnu.android.plugin.ad.AdMobView";
    using View = Ref<JavaObject>;
    JavaClassTable(NAME)
        .Add("createAdMobView", [](int, const std::string&, bool, int) { return MakeRef<JavaObject>(NAME); })
        .Add("removeAdMobView", [] {})
        .Add("start", [](const View&) {})
        .Add("isStart", [](const View&) { return false; })
        .Add("isLoad", [](const View&) { return false; })
        .Add("getAdHeight", [](const View&) { return static_cast<int>(50 * Screen::GetInstance().Density()); });
}

}  // namespace sorel::host

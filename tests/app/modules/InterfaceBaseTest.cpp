/*
 * Checks how a settings file reaches the fields and properties of a registered interface. Plain
 * fields are just set, while those with an attribute are also handed to a property or accessor,
 * either in OnCreate or in the frames after it. trace shows what was called and in which order.
 */
#include "app/modules/InterfaceBase.h"

#include <gtest/gtest.h>

#include "LogLines.h"
#include "app/TestApplication.h"
#include "base/reflect/Register.h"
#include "base/value/Rect.h"
#include "storage/Sandbox.h"

namespace sorel {
namespace {

using Attribute = varnu::behaviour::VarnuFrameworkFieldAttribute;

struct VarnuTideInterface : InterfaceBase<VarnuTideInterface> {
    int speed_ = 0, height_ = 3, lost_ = 0;
    std::string name_;
    RectF bay_;
    std::string trace;

    int GetSpeed() const { return speed_; }
    // Leaves speed_ alone and notes the call, so that trace tells when the value was handed over.
    void SetSpeed(int speed) { trace += "speed " + std::to_string(speed) + ";"; }
    void OnInitFieldAccessor() override {
        Add("name_", nullptr, [this](const std::any& name) { trace += std::any_cast<std::string>(name); });
    }
};
using Tide = VarnuTideInterface;

// speed_ belongs to the property Speed and name_ to the accessor added under its name. lost_ has
// neither, which is what the logged line reports.
const auto TIDE = Register<Tide>("varnu.framework.VarnuTideInterface")
                      .Field("speed_", &Tide::speed_, Attribute{.OnCreate = true})
                      .NonPublic()
                      .Field("name_", &Tide::name_, Attribute())
                      .Field("lost_", &Tide::lost_, Attribute())
                      .Field("height_", &Tide::height_)
                      .Field("bay_", &Tide::bay_)
                      .Property("Speed", &Tide::GetSpeed, &Tide::SetSpeed);

TEST(InterfaceBase, SettingsReachTheirFieldsAndProperties) {
    const Sandbox sandbox;
    // Blank lines and loose spaces don't matter, and name_ is split at its first = and keeps a=b.
    // The value that isn't a number leaves height_ at 3, and the lines after it still count.
    host::Files::Write(sandbox.package / "SerializedObjects/VarnuTideInterface",
                       ToBytes("height_ = high\n speed_ = 12\r\n\nname_= a=b\nbay_ = (x:1, y:2.5, width:3, height:4)"));
    ExpectSwallowed("high");
    EXPECT_FALSE(Tide::Exist());
    EXPECT_EQ(Tide::Instantiate().name, "Tide");
    EXPECT_EQ(Tide::Instantiate().components.size(), 1);
    const Ref<Tide> tide = Tide::GetInstance();

    TestApplication app([&] { app.forms.Push(MakeRef<TraceForm>("a")); });
    app.Start();
    tide->OnCreate();
    EXPECT_EQ(tide->trace, "speed 12;");
    EXPECT_EQ(tide->height_, 3);
    EXPECT_EQ(tide->bay_, RectF(1, 2.5F, 3, 4));
    const LogLines log;
    app.Run(2);
    EXPECT_EQ(tide->trace, "speed 12;a=b");
    EXPECT_EQ(log.lines.at(0), "プロパティ「Lost」が見つかりません");
}

}  // namespace
}  // namespace sorel

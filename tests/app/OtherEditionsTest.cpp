/*
 * Checks behaviour that depends on the configuration: background, key mapping, storage folders and
 * a dialog that blocks its thread. Most of the tests start a OneScreen and change static settings,
 * registered classes or preferences before or after that, depending on when the application reads
 * them.
 */
#include <gtest/gtest.h>

#include "Pixels.h"
#include "app/OneScreen.h"
#include "app/joystick/XboxManager.h"
#include "base/java/JThread.h"
#include "base/reflect/Register.h"
#include "host/Preferences.h"
#include "host/java/JavaTable.h"
#include "platform/forms/DialogForm.h"
#include "storage/Storage.h"

namespace sorel {
namespace {

using host::HostKey;

// Tells whether a host key arrives as the given key. The pulse has to be read before the release
// and its frame, which also leaves the key up for the next call.
bool Pulses(OneScreen& app, int hostKey, Keys key) {
    app.Input().KeyDown(hostKey);
    app.Run(1);
    const bool pulse = Canvas::GetInstance().CheckKeyPulse(key);
    app.Input().KeyUp(hostKey);
    app.Run(1);
    return pulse;
}

TEST(OtherEditions, TheDesktopHasABackground) {
    OneScreen app;
    app.Start();
    EXPECT_EQ(Picture::OfScreen().At(200, 300), 0xFF000000);
    Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
    app.Run(1);
    EXPECT_NE(Picture::OfScreen().At(200, 300), 0xFF000000);
}

TEST(OtherEditions, TheFormEditorsFormsKeepTheDigits) {
    struct Random {};
    struct SubFormEx : FormBase {
        SubFormEx() : FormBase(1) {}
    };
    struct Edited : SubFormEx {};
    Register<Random>("MyFormEditor.Random");
    // Registered under a form's name with SubFormEx as its base. With such a form on top the digit
    // no longer arrives as Num5, while the arrow key still does.
    Register<Edited>("form.Edited").Base<SubFormEx>();
    OneScreen app;
    app.Start();
    EXPECT_TRUE(Pulses(app, '5', Keys::Num5));
    app.forms.Push(MakeRef<Edited>());
    app.Run(1);
    EXPECT_FALSE(Pulses(app, '5', Keys::Num5));
    EXPECT_TRUE(Pulses(app, HostKey::UP, Keys::Up));
}

TEST(OtherEditions, InThePaintModeControlIsTheSoftKey) {
    host::Preferences::GetInstance().SetString("DEVCMD_PAINTMODE", "on");
    OneScreen app;
    // Set through the hook because it has to come after the base class's own OnConfig.
    app.configure = [] { Config::HOST_EDITOR = true; };
    app.Start();
    EXPECT_FALSE(Pulses(app, HostKey::LEFT_SHIFT, Keys::Soft1));
    EXPECT_TRUE(Pulses(app, HostKey::LEFT_CONTROL, Keys::Soft1));
}

TEST(OtherEditions, ASecondUserOfTheDeviceHasOtherFolders) {
    Config::HOST_EDITOR = false;
    Config::MULTI_USER_ENABLE = true;
    EXPECT_TRUE(Storage::GetFolder(Storage::MEDIA_RECORDSTORE).starts_with("data/data/"));
    // With a serial number of 11 the folder moves from data/data/ to data/user/11/.
    host::JavaTable::Set("android.os.UserManager#getSerialNumberForUser",
                         [](const host::JavaArguments&) { return host::JavaValue(int64_t{11}); });
    EXPECT_TRUE(Storage::GetFolder(Storage::MEDIA_RECORDSTORE).starts_with("data/user/11/"));
}

TEST(OtherEditions, AConsolesStartWaitsForItsErrorDialog) {
    OneScreen app;
    app.Start();
    bool retried = false;
    // The comma sets the flag once ShowErrorDialog has returned, so it shows how long the thread
    // was blocked. It is still unset 12 frames after the key went down and set 20 frames later.
    JThread([&] { XboxManager::ShowErrorDialog("Sign-in", 255), retried = true; }).Start();
    app.Run(40);
    EXPECT_TRUE(app.forms.GetTopForm().As<DialogForm>());
    app.Press(HostKey::RETURN);
    app.Run(10);
    EXPECT_FALSE(retried);
    app.Run(20);
    EXPECT_TRUE(retried);
}

}  // namespace
}  // namespace sorel

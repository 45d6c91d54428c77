/*
 * Answers the utility class's questions about permissions, other applications and a companion,
 * with fixed values and without asking the system. One table goes through three functions, while
 * the companion's flow gets a class of its own. Only requestPermission sets something going: its
 * answer comes later, as a message.
 */
#include "host/java/JavaClassTable.h"
#include "host/java/JavaList.h"
#include "host/java/JavaMessages.h"

namespace sorel::host {
namespace {

using Text = std::optional<std::string>;  // may be null

// Everything is allowed.
void AddPermissions(JavaClassTable& table) {
    table.Add("hasPermission", [](const std::string&) { return true; })
        .Add("requestPermission", [](const std::string& name) { JavaMessages::Send("Application", "OnPermit", name); })
        .Add("checkPermissionConfirmAfter", [](const std::string&) { return false; })
        .Add("showDetailsSettings", [] {})
        .Add("launchSetting", [] {});
}

// No other application has started this one, and none is installed.
void AddApplications(JavaClassTable& table) {
    for (const char* part : {"getIntentAction", "getIntentPackage", "getIntentScheme", "getIntentExtras"}) {
        // Null, not an empty text: a caller has to read it as an optional, since As<std::string>
        // throws on null.
        table.Add(part, [] { return Text(); });
    }
    // The advertising id counts as ended without having been started, so a caller that polls goes
    // on at once and gets an empty text.
    table.Add("hasIntent", [] { return false; })
        .Add("setEmptyIntent", [] {})
        .Add("setResult", [](int, const std::string&) {})
        .Add("launchApplication", [](const std::string&, const std::string&) { return false; })
        .Add("getLaunchArguments", [] { return std::string(); })
        .Add("isInstalledApplication", [](const std::string&) { return false; })
        .Add("installedApplicationList", [] { return std::string(); })
        .Add("startAdvertisingId", [] {})
        .Add("checkAdvertisingId", [] { return 0; })  // ended
        .Add("getAdvertisingId", [] { return std::string(); });
}

// The companion application isn't there: its flow ends at once, and its tables can be neither read nor written.
void AddCompanion(JavaClassTable& table) {
    static constexpr const char* FLOW = "varnu.android.plugin.BonusFlow";
    // An object made by launchBonusFlowAsync carries this class name, and by it JavaTable::Call
    // finds these two functions.
    JavaClassTable(FLOW)
        .Add("isRunning", [](const Ref<JavaObject>&) { return false; })
        .Add("getResult", [](const Ref<JavaObject>&) {
            // Gives "-2","","" with the quotes; a null would leave nothing between its commas.
            return WriteJavaList({"-2", "", ""});
        });
    // Writing to a table throws, while SelectSQL answers null. The lambdas below hold copies of
    // this one, as they stay in the table after this function has returned.
    const auto refuse = [](const std::string& name) { throw JavaException("There is no table " + name + "."); };
    using Arguments = Array<std::string>;
    table.Add("closeVarnuClub", [] { return false; })
        .Add("launchBonusFlowAsync", [](const std::string&, int) { return MakeRef<JavaObject>(FLOW); })
        .Add("SelectSQL", [](const std::string&, const Text&, const Text&) { return JavaValue(); })
        .Add("InsertSQL", [refuse](const std::string& name, const Bytes&) { refuse(name); })
        .Add("UpdateSQL",
             [refuse](const std::string& name, const Bytes&, const Text&, const Arguments&) { refuse(name); })
        .Add("DeleteSQL", [refuse](const std::string& name, const Text&, const Arguments&) { refuse(name); });
}

}  // namespace

// What the utility class knows of the system and of other applications.
void AddPluginApplications() {
    // AddPluginFonts and AddPluginUtility fill the same class, so a method's name must differ from
    // theirs: one key holds one function.
    JavaClassTable table("varnu.android.plugin.Utility");
    AddPermissions(table);
    AddApplications(table);
    AddCompanion(table);
}

}  // namespace sorel::host

/*
 * Gives Java the means to describe a request to another application: intents, addresses and files.
 * The setters only store what they get in the Intent object, and nothing is sent from here. The
 * stored fields take effect when the intent, wrapped in a chooser, is passed to startActivity,
 * which looks at the target and its extras.
 */
#include "host/java/Intent.h"

#include "host/java/JavaClassTable.h"

namespace sorel::host {
namespace {

constexpr const char* URI = "android.net.Uri";
constexpr const char* FILE_CLASS = "java.io.File";

// The chooser refers to the same intent instead of copying it, and its own extras stay empty.
// Readers have to look for the shared text in the target.
Ref<Intent> CreateChooser(const Ref<Intent>& target) {
    const auto chooser = MakeRef<Intent>();
    chooser->action = "android.intent.action.CHOOSER";
    chooser->target = target;
    return chooser;
}

// Addresses and files are both a JavaText and differ only in the class name, which decides whose
// methods they answer to.
void AddAddresses() {
    JavaClassTable(URI).Add("parse", [](const std::string& url) { return MakeRef<JavaText>(URI, url); });
    JavaClassTable(FILE_CLASS).Add("new", [](const std::string& path) { return MakeRef<JavaText>(FILE_CLASS, path); });
    JavaClassTable("android.support.v4.content.FileProvider")
        .Add("getUriForFile", [](const Ref<JavaObject>&, const std::string& authority, const Ref<JavaText>& file) {
            return MakeRef<JavaText>(URI, "content://" + authority + file->text);
        });
}

}  // namespace

// Of the two calls for flags, setFlags replaces and addFlags joins: 0x8000 set and 0x10000000
// added make 0x10008000.
void AddIntent() {
    using Self = const Ref<Intent>&;
    using Text = const std::string&;
    JavaClassTable(Intent::CLASS)
        .Add("ACTION_MAIN", [] { return std::string("android.intent.action.MAIN"); })
        .Add("FLAG_GRANT_READ_URI_PERMISSION", [] { return 0x1; })
        .Add("FLAG_ACTIVITY_CLEAR_TASK", [] { return 0x8000; })
        .Add("FLAG_ACTIVITY_NEW_TASK", [] { return 0x10000000; })
        .Add("new", [] { return MakeRef<Intent>(); })
        .Add("createChooser", [](Self target, Text) { return CreateChooser(target); })
        .Add("setAction", [](Self intent, Text action) { intent->action = action; })
        .Add("setType", [](Self intent, Text type) { intent->type = type; })
        .Add("setPackage", [](Self intent, Text package) { intent->package = package; })
        .Add("setClassName",
             [](Self intent, Text package, Text activity) {
                 intent->package = package;
                 intent->activity = activity;
             })
        .Add("setFlags", [](Self intent, int flags) { intent->flags = flags; })
        .Add("addFlags", [](Self intent, int flags) { intent->flags |= flags; });
    // An extra may be of any type.
    JavaTable::Set(std::string(Intent::CLASS) + "#putExtra", [](const JavaArguments& arguments) {
        // Registered without JavaClassTable, whose Add would tie the value to one C++ type. So the
        // arguments are taken apart by hand: the intent, the key, and the value as it came. A key
        // used twice keeps the later value.
        arguments.at(0).As<Ref<JavaObject>>().Cast<Intent>()->extras[arguments.at(1).As<std::string>()] =
            arguments.at(2);
        return JavaValue();
    });
    AddAddresses();
}

}  // namespace sorel::host

/*
 * Passes each call on to a static Java method by its name through PluginBase::CallStatic: the
 * start and the finish go to one class, the mailer to the other.
 */
#include "game/AppPlugin.h"

#include "base/runtime/PluginBase.h"

namespace sorel::game {
namespace {

using java::native::PluginBase;

const host::JavaClass CONFIG{"plugin.Config"};
const host::JavaClass UTILITY{"plugin.Utility"};

}  // namespace

void AppPlugin::Init(int language, bool log, const std::string& key) {
    PluginBase::CallStatic(CONFIG, "init", language, log, key);
}

void AppPlugin::Finish() { PluginBase::CallStatic(CONFIG, "finish"); }

void AppPlugin::LaunchMailer(const std::string& subject, const std::string& text) {
    PluginBase::CallStatic(UTILITY, "launchMailer", subject, text);
}

}  // namespace sorel::game

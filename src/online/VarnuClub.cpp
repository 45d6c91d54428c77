/*
 * Supplies the companion's package name from the settings and its site by language: Japanese gets
 * "/club/", every other language "/en/club/".
 */
#include "online/VarnuClub.h"

#include "base/runtime/Config.h"
#include "host/Settings.h"
#include "platform/bridge/VarnuPlugin.h"
#include "text/language/Language.h"

namespace sorel::varnu::system {

std::string VarnuClub::PACKAGE_NAME() { return host::Settings::Get("club-package"); }
std::string VarnuClub::SITE_URL() { return Config::VARNU_SITE + (Language::Japanese() ? "/club/" : "/en/club/"); }
bool VarnuClub::FinishActivity() { return VarnuPlugin::CloseVarnuClub(); }

}  // namespace sorel::varnu::system

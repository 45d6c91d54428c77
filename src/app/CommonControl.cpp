/*
 * Numbers the common events and hands them to the control of the current application. DoEvent
 * looks that control up on each call, so an application must exist by then; the base class ignores
 * what it hears.
 */
#include "app/CommonControl.h"

#include "app/IApplication.h"

namespace sorel::varnu::ui {

const Id CommonControl::EVT_HIDDEN = RegistId("EVT_HIDDEN");
const Id CommonControl::EVT_SLEEP = RegistId("EVT_SLEEP");
const Id CommonControl::EVT_BROWSER = RegistId("EVT_BROWSER");
const Id CommonControl::EVT_EXIT = RegistId("EVT_EXIT");
const Id CommonControl::EVT_RESUME = RegistId("EVT_RESUME");

Id CommonControl::RegistId(const std::string& name) {
    // The first caller gets 1, the next 2. Being local, the counter is ready even for constants
    // set up before main.
    static int last = 0;
    return Id(++last, "varnu.ui.CommonControl", name);
}

void CommonControl::DoEvent(const Id& evtId, int value, const Params& param) { Current().OnEvent(evtId, value, param); }

void CommonControl::OnEvent(const Id&, int, const Params&) {}

int CommonControl::ToId(const std::any&) { return -1; }
std::any CommonControl::FromId(int, const std::type_info&) { return {}; }

CommonControl& CommonControl::Current() { return IApplication::GetCurrentApp()->GetCommonControl(); }

}  // namespace sorel::varnu::ui

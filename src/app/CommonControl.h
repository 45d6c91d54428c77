#pragma once

#include <any>
#include <map>
#include <string>

#include "app/Id.h"

namespace sorel::varnu::ui {

// The application's common event hub. An application that wants to hear the events derives from it.
class CommonControl {
public:
    using Params = std::map<std::string, std::any>;

    static const Id EVT_HIDDEN, EVT_SLEEP, EVT_BROWSER, EVT_EXIT, EVT_RESUME;

    virtual ~CommonControl() = default;

    static Id RegistId(const std::string& name);  // the next free number, declared by this class
    static void DoEvent(const Id& evtId, int value, const Params& param = {});

    virtual void OnEvent(const Id& evtId, int value, const Params& param);
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::CommonControl;
}

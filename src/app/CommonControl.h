#pragma once

#include <any>
#include <map>
#include <string>

#include "app/Id.h"
#include "codec/StreamUtil.h"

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

    // The numbers under which records store references to objects. This class knows none: -1, and an empty value.
    virtual int ToId(const std::any& obj);
    virtual std::any FromId(int id, const std::type_info& type);

    static CommonControl& Current();  // the application's
};

// A reference (Ref, Ptr) as the number that the application's common control has for it; -1 for null.
template <class T>
void WriteId(OutputStream& os, const T& data) {
    StreamUtil::WriteInt(os, data == nullptr ? -1 : CommonControl::Current().ToId(data));
}

template <class T>
T ReadId(InputStream& stream) {
    const int id = StreamUtil::ReadInt(stream);
    const std::any object = id == -1 ? std::any() : CommonControl::Current().FromId(id, typeid(T));
    if (!object.has_value()) return T{};
    if (object.type() != typeid(T)) throw InvalidCastException("The id " + std::to_string(id) + " is of another type.");
    return std::any_cast<T>(object);
}

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::CommonControl;
using varnu::ui::ReadId;
using varnu::ui::WriteId;
}  // namespace sorel

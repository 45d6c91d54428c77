/*
 * Builds, prints and stores an Id: for the type ui.CommonControl, the name EVT_EXIT and the number
 * 4, the key is "ui.CommonControl.4" and the printed form "CommonControl.EVT_EXIT(4)".
 */
#include "app/Id.h"

#include "codec/StreamUtil.h"

namespace sorel::varnu::ui {

const Id Id::Empty;

Id::Id(int value, std::string type, std::string name) : value_(value), type_(std::move(type)), name_(std::move(name)) {
    // The number -1 leaves the key empty, and without a type the key is the bare number.
    if (value_ != -1) key_ = (type_.empty() ? "" : type_ + ".") + std::to_string(value_);
}

std::string Id::ToString() const {
    const size_t dot = type_.rfind('.');
    const std::string owner = dot == std::string::npos ? "" : type_.substr(dot + 1) + ".";
    return owner + name_ + "(" + std::to_string(value_) + ")";
}

void Id::Serialize(java::io::OutputStream& stream) const {
    StreamUtil::WriteString(stream, name_);
    StreamUtil::WriteString(stream, type_);
    StreamUtil::WriteString(stream, key_);
    StreamUtil::WriteInt(stream, value_);
}

void Id::Deserialize(java::io::InputStream& stream) {
    // The order has to match Serialize, because the stream carries no field names.
    name_ = StreamUtil::ReadString(stream).value_or("");
    type_ = StreamUtil::ReadString(stream).value_or("");
    key_ = StreamUtil::ReadString(stream).value_or("");
    value_ = StreamUtil::ReadInt(stream);
}

}  // namespace sorel::varnu::ui

#pragma once

#include "codec/HolderProperty.h"
#include "codec/Property.h"
#include "codec/XNumber.h"
#include "codec/XString.h"

namespace sorel::varnu::secure {

// A property bag of X holders, which changes from and to a plain one by itself. A copy shares its text holders.
class XProperty : public util::HolderProperty<XProperty, XInt, XLong, XString> {
public:
    using HolderProperty::HolderProperty;

    operator Property() const { return ToProperty(); }
};

}  // namespace sorel::varnu::secure

namespace sorel {
using varnu::secure::XProperty;
}

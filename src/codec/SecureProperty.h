#pragma once

#include "codec/HolderProperty.h"
#include "codec/SecureNumber.h"
#include "codec/SecureString.h"

namespace sorel::varnu::util {

// A property bag whose numbers and texts are secure ones.
class SecureProperty : public HolderProperty<SecureProperty, SecureInt, SecureLong, SecureString> {
public:
    using HolderProperty::HolderProperty;
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::SecureProperty;
}

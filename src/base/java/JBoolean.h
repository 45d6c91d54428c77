#pragma once

#include "base/java/Boxed.h"

namespace sorel::java::lang {

class JBoolean : public Boxed<bool> {
public:
    using Boxed::Boxed;
    bool BooleanValue() const { return value_; }
};

}  // namespace sorel::java::lang

namespace sorel {
using java::lang::JBoolean;
}

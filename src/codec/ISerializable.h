#pragma once

namespace sorel::java::io {
class InputStream;
class OutputStream;
}  // namespace sorel::java::io

namespace sorel::varnu::util {

// A record that writes its fields to a stream and reads them back in the same order. Small values have the two
// operations without being one of these.
class ISerializable {
public:
    virtual ~ISerializable() = default;
    virtual void Serialize(java::io::OutputStream& stream) const = 0;
    virtual void Deserialize(java::io::InputStream& stream) = 0;
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::ISerializable;
}

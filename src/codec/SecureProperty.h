#pragma once

#include "codec/PropertyBase.h"
#include "codec/SecureNumber.h"
#include "codec/SecureString.h"

namespace sorel::varnu::util {

// A property bag whose numbers and texts are secure ones. It has the stored form of a Property, and loads as one does.
class SecureProperty : public PropertyBase {
public:
    Section<SecureProperty> pros;
    Section<SecureInt> ints;
    Section<SecureLong> lngs;
    Section<SecureString> strs;

    SecureProperty() = default;
    SecureProperty(const Property& plain);

    // Data that ends early is an EOFException, other damage a FormatException; the bag then stays as it was.
    void Load(const Bytes& data);
    void Load(java::io::InputStream& stream);

    Bytes ToByteArray() const override;
    void ToByteArray(java::io::OutputStream& stream) const;
    Property ToProperty() const override;

    int Size(int type) const { return SizeOf(*this, type); }  // 0 for an absent section and an unknown type
    void DisposeBin();                                        // empties the byte blocks; the section keeps its length
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::SecureProperty;
}

/*
 * Turns a bag of secure values into a plain Property and back, and leaves the stored form to
 * Property. Loading goes out to a plain copy, reads into that and comes back; saving only goes
 * out.
 */
#include "codec/SecureProperty.h"

#include "codec/Property.h"

namespace sorel::varnu::util {
namespace {

// An absent section stays absent and a present, empty one stays present, as only assigning an
// Array sets the flag.
template <class To, class From>
Section<To> Convert(const Section<From>& from) {
    Section<To> to;
    if (from.present) to = Array<To>(from.begin(), from.end());
    return to;
}

}  // namespace

SecureProperty::SecureProperty(const Property& plain)
    : pros(Convert<SecureProperty>(plain.pros)),
      ints(Convert<SecureInt>(plain.ints)),
      lngs(Convert<SecureLong>(plain.lngs)),
      strs(Convert<SecureString>(plain.strs)) {
    // The base class declares bins, so it can't stand in the initializer list.
    bins = plain.bins;
}

Property SecureProperty::ToProperty() const {
    Section<Property> children;
    if (pros.present) {
        // Makes the section present, even with no children, and gives it the slots that the loop
        // fills recursively.
        children = Array<Property>(pros.Length());
        for (int i = 0; i < pros.Length(); i++) children[i] = pros[i].ToProperty();
    }
    return Property(std::move(children), Convert<int>(ints), Convert<int64_t>(lngs), Convert<std::string>(strs), bins);
}

void SecureProperty::Load(const Bytes& data) {
    // Starts from the current values because Property keeps those that the data lacks. If loading
    // throws, this bag stays as it was.
    Property plain = ToProperty();
    plain.Load(data);
    *this = plain;
}
void SecureProperty::Load(java::io::InputStream& stream) {
    Property plain = ToProperty();
    plain.Load(stream);
    *this = plain;
}

Bytes SecureProperty::ToByteArray() const { return ToProperty().ToByteArray(); }
void SecureProperty::ToByteArray(java::io::OutputStream& stream) const { ToProperty().ToByteArray(stream); }

void SecureProperty::DisposeBin() {
    // Null blocks become empty ones too.
    for (std::optional<Bytes>& block : bins) block = Bytes();
}

}  // namespace sorel::varnu::util

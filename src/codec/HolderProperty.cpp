#include "codec/HolderProperty.h"

#include "codec/Property.h"
#include "codec/SecureProperty.h"
#include "codec/XProperty.h"

namespace sorel::varnu::util {
namespace {

template <class To, class From>
Section<To> Convert(const Section<From>& from) {
    if (!from.present) return {};
    Array<To> to(from.Length());
    for (int i = 0; i < from.Length(); i++) {
        if constexpr (std::is_same_v<From, XString>) {
            to[i] = from[i].Get().value_or("");
        } else if constexpr (std::is_same_v<To, Property>) {
            to[i] = from[i].ToProperty();
        } else {
            to[i] = from[i];
        }
    }
    return to;
}

}  // namespace

template <class Bag, class Int, class Long, class Text>
HolderProperty<Bag, Int, Long, Text>::HolderProperty(const Property& plain)
    : HolderProperty(Convert<Bag>(plain.pros), plain.ints, plain.lngs, plain.strs, plain.bins) {}

template <class Bag, class Int, class Long, class Text>
HolderProperty<Bag, Int, Long, Text>::HolderProperty(Section<Bag> pros, Section<Int> ints, Section<Long> lngs,
                                                     Section<Text> strs, Section<std::optional<Bytes>> bins)
    : pros(std::move(pros)), ints(std::move(ints)), lngs(std::move(lngs)), strs(std::move(strs)) {
    this->bins = std::move(bins);
}

template <class Bag, class Int, class Long, class Text>
HolderProperty<Bag, Int, Long, Text>::HolderProperty(Section<Bag> pros, const Section<int>& ints,
                                                     const Section<int64_t>& lngs, const Section<std::string>& strs,
                                                     Section<std::optional<Bytes>> bins)
    : HolderProperty(std::move(pros), Convert<Int>(ints), Convert<Long>(lngs), Convert<Text>(strs), std::move(bins)) {}

template <class Bag, class Int, class Long, class Text>
void HolderProperty<Bag, Int, Long, Text>::SetData(const Section<Property>& items) {
    pros = Convert<Bag>(items);
}

template <class Bag, class Int, class Long, class Text>
void HolderProperty<Bag, Int, Long, Text>::SetData(const Section<int>& items) {
    ints = Convert<Int>(items);
}

template <class Bag, class Int, class Long, class Text>
void HolderProperty<Bag, Int, Long, Text>::SetData(const Section<int64_t>& items) {
    lngs = Convert<Long>(items);
}

template <class Bag, class Int, class Long, class Text>
void HolderProperty<Bag, Int, Long, Text>::SetData(const Section<std::string>& items) {
    strs = Convert<Text>(items);
}

template <class Bag, class Int, class Long, class Text>
template <class Source>
void HolderProperty<Bag, Int, Long, Text>::LoadAsPlain(void (Property::*load)(Source&), Source& source) {
    Property plain = ToProperty();
    (plain.*load)(source);
    *this = plain;
}

template <class Bag, class Int, class Long, class Text>
void HolderProperty<Bag, Int, Long, Text>::Load(const Bytes& data) {
    LoadAsPlain<const Bytes>(&Property::Load, data);
}

template <class Bag, class Int, class Long, class Text>
void HolderProperty<Bag, Int, Long, Text>::Load(java::io::InputStream& stream) {
    LoadAsPlain<java::io::InputStream>(&Property::Load, stream);
}

template <class Bag, class Int, class Long, class Text>
void HolderProperty<Bag, Int, Long, Text>::Load_iOS_OLD(const Bytes& data) {
    LoadAsPlain<const Bytes>(&Property::Load_iOS_OLD, data);
}

template <class Bag, class Int, class Long, class Text>
void HolderProperty<Bag, Int, Long, Text>::Load_iOS_OLD(java::io::InputStream& stream) {
    LoadAsPlain<java::io::InputStream>(&Property::Load_iOS_OLD, stream);
}

template <class Bag, class Int, class Long, class Text>
Bytes HolderProperty<Bag, Int, Long, Text>::ToByteArray() const {
    return ToProperty().ToByteArray();
}

template <class Bag, class Int, class Long, class Text>
void HolderProperty<Bag, Int, Long, Text>::ToByteArray(java::io::OutputStream& stream) const {
    ToProperty().ToByteArray(stream);
}

template <class Bag, class Int, class Long, class Text>
Property HolderProperty<Bag, Int, Long, Text>::ToProperty() const {
    return Property(Convert<Property>(pros), Convert<int>(ints), Convert<int64_t>(lngs), Convert<std::string>(strs),
                    bins);
}

template <class Bag, class Int, class Long, class Text>
Property HolderProperty<Bag, Int, Long, Text>::Get() const {
    return ToProperty();
}

template <class Bag, class Int, class Long, class Text>
void HolderProperty<Bag, Int, Long, Text>::DisposeBin() {
    for (std::optional<Bytes>& block : bins) block = Bytes();
}

template class HolderProperty<SecureProperty, SecureInt, SecureLong, SecureString>;
template class HolderProperty<XProperty, XInt, XLong, XString>;

}  // namespace sorel::varnu::util

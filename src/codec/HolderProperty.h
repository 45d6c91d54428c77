#pragma once

#include <string>

#include "codec/PropertyBase.h"

namespace sorel::varnu::util {

// A property bag whose numbers and texts lie in holders: a SecureProperty or an XProperty. It has the stored form of a
// Property, and loads as one does.
template <class Bag, class Int, class Long, class Text>
class HolderProperty : public PropertyBase {
public:
    Section<Bag> pros;
    Section<Int> ints;
    Section<Long> lngs;
    Section<Text> strs;

    HolderProperty() = default;
    HolderProperty(const Property& plain);
    HolderProperty(Section<Bag> pros, Section<Int> ints, Section<Long> lngs, Section<Text> strs,
                   Section<std::optional<Bytes>> bins);
    HolderProperty(Section<Bag> pros, const Section<int>& ints, const Section<int64_t>& lngs,
                   const Section<std::string>& strs, Section<std::optional<Bytes>> bins);

    void SetData(Section<Bag> items) { pros = std::move(items); }
    void SetData(Section<Int> items) { ints = std::move(items); }
    void SetData(Section<Long> items) { lngs = std::move(items); }
    void SetData(Section<Text> items) { strs = std::move(items); }
    void SetData(Section<std::optional<Bytes>> items) { bins = std::move(items); }
    void SetData(const Section<Property>& items);
    void SetData(const Section<int>& items);
    void SetData(const Section<int64_t>& items);
    void SetData(const Section<std::string>& items);

    // Data that ends early is an EOFException, other damage a FormatException; the bag then stays as it was.
    void Load(const Bytes& data);
    void Load(java::io::InputStream& stream);
    void Load_iOS_OLD(const Bytes& data);
    void Load_iOS_OLD(java::io::InputStream& stream);

    // A text holder that is null counts as the empty text.
    Bytes ToByteArray() const override;
    void ToByteArray(java::io::OutputStream& stream) const;
    Property ToProperty() const override;
    Property Get() const;

    int Size(int type) const { return SizeOf(*this, type); }  // 0 for an absent section and an unknown type
    void DisposeBin();                                        // empties the byte blocks; the section keeps its length

private:
    template <class Source>
    void LoadAsPlain(void (Property::*load)(Source&), Source& source);
};

}  // namespace sorel::varnu::util

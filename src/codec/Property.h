#pragma once

#include <string>

#include "codec/PropertyBase.h"

namespace sorel::varnu::util {

// A property bag of plain values. It is a value itself: copying it copies everything inside.
//
// Loading keeps the length of sections that are present: what is stored beyond it is dropped, what is missing keeps
// its value. A section that is present and empty therefore takes nothing; load into a fresh bag to get everything.
class Property : public PropertyBase {
public:
    Section<Property> pros;
    Section<int> ints;
    Section<int64_t> lngs;
    Section<std::string> strs;

    Property() = default;
    Property(Section<Property> pros, Section<int> ints, Section<int64_t> lngs, Section<std::string> strs,
             Section<std::optional<Bytes>> bins);

    void SetData(Section<int> items) { ints = std::move(items); }
    void SetData(Section<int64_t> items) { lngs = std::move(items); }
    void SetData(Section<std::string> items) { strs = std::move(items); }
    void SetData(Section<std::optional<Bytes>> items) { bins = std::move(items); }
    void SetData(Section<Property> items) { pros = std::move(items); }

    // Data that ends early is an EOFException, other damage a FormatException or, for a length below 0, an
    // OverflowException. What was read until then stays.
    void Load(const Bytes& data);
    void Load(java::io::InputStream& stream);
    // The data of an older build, which may end before its last sections.
    void Load_iOS_OLD(const Bytes& data);
    void Load_iOS_OLD(java::io::InputStream& stream);

    Bytes ToByteArray() const override;
    void ToByteArray(java::io::OutputStream& stream) const;
    Property ToProperty() const override { return *this; }

    int Size(int type) const { return SizeOf(*this, type); }  // 0 for an absent section and an unknown type
    void DisposeBin();                                        // empties the byte blocks; the section keeps its length

private:
    void Load(java::io::InputStream& stream, int depth, bool mayEndEarly);
    void Read(java::io::InputStream& stream, int type, int size, int depth);
    void Write(java::io::OutputStream& stream, int type) const;
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::Property;
}

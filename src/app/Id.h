#pragma once

#include <string>

namespace sorel::java::io {
class InputStream;
class OutputStream;
}  // namespace sorel::java::io

namespace sorel::varnu::ui {

// A number that knows the class that declared it and its own name there, so that it prints as
// "CommonControl.EVT_EXIT(4)". Ids compare by their number alone; -1 means empty.
class Id {
public:
    static const Id Empty;

    explicit Id(int value = -1, std::string type = {}, std::string name = "Unknown");
    virtual ~Id() = default;

    int Value() const { return value_; }
    const std::string& Type() const { return type_; }  // the declaring class with its namespaces, or empty
    const std::string& Key() const { return key_; }    // "<Type>.<Value>", or empty for -1
    const std::string& Name() const { return name_; }

    operator int() const { return value_; }
    bool operator==(const Id& other) const { return value_ == other.value_; }
    bool operator==(int value) const { return value_ == value; }

    virtual std::string ToString() const;
    virtual void Serialize(java::io::OutputStream& stream) const;
    virtual void Deserialize(java::io::InputStream& stream);

private:
    int value_;
    std::string type_;
    std::string key_;
    std::string name_;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::Id;
}

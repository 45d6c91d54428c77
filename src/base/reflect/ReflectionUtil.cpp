/*
 * Resolves names to registered classes and members, then reads, writes or calls them with values
 * in std::any. A class name is split into assembly and type, HostModuleOf turns the assembly into
 * a module, and members are searched along the type's lineage. Failure travels as an Exception,
 * and Read and SetValue build on that to go from a field to a property of the same name.
 */
#include "base/reflect/ReflectionUtil.h"

#include <algorithm>

#include "base/reflect/HostClasses.h"
#include "core/Text.h"

namespace sorel::varnu::util {
namespace {

template <class Member>
using Found = ReflectionUtil::Found<Member>;

struct QualifiedName {
    std::string assembly, type;
};

// "[Sorel] harbour.Boat" gives "Sorel" and "harbour.Boat"; "harbour.Boat" gives "harbour" and the
// whole name, since the type keeps its prefix.
QualifiedName Split(const std::string& typeName) {
    const size_t close = typeName.find(']');
    if (typeName.starts_with('[') && close != std::string::npos) {
        return {typeName.substr(1, close - 1), std::string(text::Trim(std::string_view(typeName).substr(close + 1)))};
    }
    const size_t point = typeName.find('.');
    if (point == std::string::npos) throw ArgumentException("\"" + typeName + "\" is no full name of a class.");
    return {typeName.substr(0, point), typeName};
}

template <class Member, class Fits>
Found<Member> FindMember(const Type& type, const std::deque<Member> Type::*members, const std::string& name,
                         const char* failure, Fits fits) {
    // Being the outer loop, this makes a static member of any class in the lineage win over an
    // object's member of the class asked. Among equals the first registered is taken.
    for (const bool isStatic : {true, false}) {
        for (const Ptr<const Type>& owner : type.Lineage()) {
            for (const Member& member : (*owner).*members) {
                if (member.isPublic && member.isStatic == isStatic && member.name == name && fits(member)) {
                    return {*owner, member};
                }
            }
        }
    }
    throw Exception(failure + type.fullName + "." + name);
}

constexpr auto ANY = [](const MemberInfo&) { return true; };

template <class Member>
void* ObjectFor(const Found<Member>& found, const Instance& target) {
    if (found.member.isStatic) return nullptr;
    if (target.address == nullptr) throw InvalidOperationException(found.member.name + " needs an object.");
    // The stored functions cast the bare address to the declaring class, so it has to be converted
    // to that class first; a base needn't begin where the object does.
    return target.As(found.owner);
}

template <class Member>
void Write(const Found<Member>& found, const Instance& target, const std::any& value) {
    if (!found.member.set) throw InvalidOperationException(found.member.name + " can't be set.");
    found.member.set(ObjectFor(found, target), value);
}

// A literal stands for a text.
std::any Plain(const std::any& value) {
    // Needed because values must match a member's type exactly, and a literal put into std::any is
    // a const char*, not a std::string.
    const auto* const literal = std::any_cast<const char*>(&value);
    return literal != nullptr ? std::string(*literal) : value;
}

}  // namespace

Assembly& ReflectionUtil::GetAssembly(const std::string& typeName) {
    const QualifiedName name = Split(typeName);
    const std::string module = HostModuleOf(name.assembly, name.type);
    const Ptr<Assembly> assembly = Assembly::Find(module);
    if (!assembly) throw Exception("DLLが見つかりません:" + module);
    return *assembly;
}

const Type& ReflectionUtil::GetType(const std::string& typeName) {
    const Assembly& assembly = GetAssembly(typeName);
    // Finds nested classes by turning points into plus signs from the right: "harbour.Boat.Deck",
    // then "harbour.Boat+Deck", then "harbour+Boat+Deck". Once no point is left the search fails.
    for (std::string name = Split(typeName).type;; name[name.rfind('.')] = '+') {
        if (const Ptr<const Type> type = assembly.GetType(name)) return *type;
        if (name.find('.') == std::string::npos) throw Exception("クラスが見つかりません:" + Split(typeName).type);
    }
}

Found<FieldInfo> ReflectionUtil::GetField(const Type& type, const std::string& name) {
    return FindMember<FieldInfo>(type, &Type::fields, name, "フィールド名が見つかりません:", ANY);
}

Found<PropertyInfo> ReflectionUtil::GetProperty(const Type& type, const std::string& name) {
    return FindMember<PropertyInfo>(type, &Type::properties, name, "プロパティ名が見つかりません:", ANY);
}

Found<MethodInfo> ReflectionUtil::GetMethod(const Type& type, const std::string& name, const Arguments& arguments) {
    const auto accepts = [&](const MethodInfo& method) {
        const auto typeOf = [](const std::any& value) { return std::type_index(Plain(value).type()); };
        // Count and types have to match exactly, without conversions: an int doesn't fit a
        // parameter of type double. An empty value has the type void and fits none.
        return !arguments || std::ranges::equal(method.parameters, *arguments, {}, {}, typeOf);
    };
    // "Sail(int)" is looked up as "Sail"; what stands in the parentheses doesn't choose the
    // overload, the arguments do.
    return FindMember<MethodInfo>(type, &Type::methods, name.substr(0, name.rfind('(')),
                                  "メソッド名が見つかりません:", accepts);
}

std::any ReflectionUtil::Read(const Target& target, const std::string& name, const std::type_info& wanted) {
    try {
        const Found<FieldInfo> field = GetField(*target.type, name);
        // A field of another type than the one wanted isn't an error here; control falls through
        // to the property.
        if (field.member.kind->type == wanted) return field.member.get(ObjectFor(field, target));
    } catch (const Exception&) {
        // The property answers, or fails in its place.
    }
    const Found<PropertyInfo> property = GetProperty(*target.type, name);
    return property.member.get(ObjectFor(property, target));
}

void ReflectionUtil::SetValue(const Target& target, const std::string& name, const std::any& value) {
    // The try spans the write too, so a field that is read-only or of another type also leads to
    // the property. If that fails as well, the caller sees the property's exception.
    try {
        Write(GetField(*target.type, name), target, Plain(value));
    } catch (const Exception&) {
        Write(GetProperty(*target.type, name), target, Plain(value));
    }
}

std::any ReflectionUtil::Call(const Target& target, const std::string& name, const Arguments& arguments) {
    const Found<MethodInfo> method = GetMethod(*target.type, name, arguments);
    // Without arguments the first method of that name is taken whatever its parameters, and then
    // called with an empty list, which it refuses if it has any.
    MethodInfo::Arguments values = arguments.value_or(MethodInfo::Arguments());
    std::ranges::transform(values, values.begin(), Plain);
    return method.member.invoke(ObjectFor(method, target), values);
}

std::any ReflectionUtil::GetEnum(const std::string& typeName, int value) {
    const Type& type = GetType(typeName);
    if (!type.toEnum) throw ArgumentException(type.fullName + " is no enumeration.");
    return type.toEnum(value);
}

}  // namespace sorel::varnu::util

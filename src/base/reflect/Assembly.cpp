/*
 * Keeps the registered classes, grouped by assembly, and answers questions about them by type or
 * by name. Bases are stored as type ids and looked up through Type::Find at each question, so a
 * base may be registered after its derived class, or not at all. The registry takes no lock, so
 * all adding has to be over before threads read it.
 */
#include "base/reflect/Assembly.h"

#include <algorithm>

#include "core/TypeName.h"

namespace sorel::varnu::util {
namespace {

// Made at the first call, since classes enter before main.
std::deque<Assembly>& Assemblies() {
    // The registry is never destroyed, so it can still be used while other statics are torn down.
    // A deque that grows at its end keeps its elements in place, which keeps references to
    // assemblies valid.
    static auto& assemblies = *new std::deque<Assembly>{Assembly(Assembly::GAME)};
    return assemblies;
}

}  // namespace

Ptr<Type> Type::Find(const std::type_info& id) {
    for (Assembly& assembly : Assemblies()) {
        for (Type& type : assembly.types_) {
            if (type.id == id) return &type;
        }
    }
    return nullptr;
}

bool Type::IsOrDerivesFrom(const std::type_info& id, const std::string& className) {
    const Ptr<Type> type = Find(id);
    const auto matches = [&](const Base& base) { return IsOrDerivesFrom(*base.type, className); };
    // The names are compared without the registry first, so a class that isn't registered still
    // matches its own name.
    return TypeName(id) == className || (type && std::ranges::any_of(type->bases, matches));
}

// "harbour.Boat+Sail" gives "Sail". Without a separator, npos + 1 wraps to 0 and the whole name
// stays.
std::string Type::Name() const { return fullName.substr(fullName.find_last_of(".+") + 1); }

std::vector<Ptr<const Type>> Type::Lineage() const {
    std::vector<Ptr<const Type>> types = {this};
    // The list grows while it is walked, so it is read by index; push_back may move the elements.
    // A base reached by two ways is listed twice.
    for (size_t i = 0; i < types.size(); i++) {
        for (const Base& base : types[i]->bases) {
            if (const Ptr<Type> type = Find(*base.type)) types.push_back(type);
        }
    }
    return types;
}

bool Type::IsA(const std::type_info& wanted) const {
    return id == wanted || std::ranges::any_of(bases, [&](const Base& base) {
               return *base.type == wanted || (Find(*base.type) && Find(*base.type)->IsA(wanted));
           });
}

void* Type::Cast(void* object, const std::type_info& wanted) const {
    if (id == wanted) return object;
    for (const Base& base : bases) {
        if (*base.type == wanted) return base.cast(object);
        const Ptr<Type> type = Find(*base.type);
        // The address is converted one base at a time, because a base may lie at an offset within
        // the object.
        if (type && type->IsA(wanted)) return type->Cast(base.cast(object), wanted);
    }
    return nullptr;
}

const Type& Instance::Registered(const std::type_info& id) {
    const Ptr<Type> type = Type::Find(id);
    if (!type) throw ArgumentException("クラスが見つかりません:" + TypeName(id));
    return *type;
}

Ptr<Assembly> Assembly::Find(const std::string& name) {
    const auto found = std::ranges::find(Assemblies(), name, &Assembly::name_);
    return found == Assemblies().end() ? nullptr : &*found;
}

Assembly& Assembly::Get(const std::string& name) {
    const Ptr<Assembly> known = Find(name);
    return known ? *known : Assemblies().emplace_back(name);
}

Ptr<const Type> Assembly::GetType(const std::string& fullName) const {
    const auto found = std::ranges::find(types_, fullName, &Type::fullName);
    return found == types_.end() ? nullptr : &*found;
}

Type& Assembly::Add(const std::type_info& id, const std::string& fullName) {
    // A full name is unique only within its assembly; another assembly may have the same one.
    if (GetType(fullName)) throw ArgumentException(name_ + " has a class " + fullName + " already.");
    return types_.emplace_back(Type{id, *this, fullName});
}

}  // namespace sorel::varnu::util

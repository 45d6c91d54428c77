/*
 * Places services on scene objects and fills their registered fields from text. Instantiate finds
 * or creates the object and attaches the component; OnCreate and Start then load the settings and
 * push fields that have an attribute on to properties or accessors. The reflected fields link the
 * steps: ApplySetting writes them and InitField reads them, so the settings have to be loaded
 * before InitField runs. Bad text throws, and LoadSerializedObjects catches that line by line.
 */
#include "app/modules/InterfaceBase.h"

#include <algorithm>
#include <cctype>
#include <regex>

#include "base/java/JDouble.h"
#include "base/java/JFloat.h"
#include "base/java/JInteger.h"
#include "base/java/JLong.h"
#include "base/java/StringEx.h"
#include "base/reflect/Assembly.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "base/value/Rect.h"
#include "core/Swallow.h"
#include "core/Text.h"
#include "core/TypeName.h"
#include "graphics/Graphics.h"
#include "host/Files.h"
#include "host/draw/Vec2.h"

namespace sorel::varnu::behaviour {
namespace {

using host::Scene;
using util::FieldInfo;
using util::Instance;
using util::PropertyInfo;
using util::Type;

// Visits the members of an object, those of its bases too, until visit answers true.
template <class Member, class Visit>
bool AnyMember(const Instance& object, const std::deque<Member> Type::*members, Visit visit) {
    for (const Ptr<const Type>& type : object.type->Lineage()) {
        for (const Member& member : (*type).*members) {
            // The pointer passed along is the object seen as the type that declares the member,
            // not as its most derived class.
            if (!member.isStatic && visit(member, object.As(*type))) return true;
        }
    }
    return false;
}

// Case doesn't matter, so "TRUE" passes, while "1" or "yes" throws.
bool ParseBoolean(const std::string& text) {
    const std::string word = StringEx::ToLowerCase(text);
    if (word != "true" && word != "false") throw FormatException("\"" + text + "\" is neither True nor False.");
    return word == "true";
}

// The labels must be in lower case and in the order x, y, width, height, with anything but a line
// break between the parts: "(x:1, y:2, width:30, height:40)" gives 1, 2, 30 and 40. A sign isn't
// matched, so "x:-5" throws.
RectF ParseRectangle(const std::string& text) {
    static const std::regex PATTERN(
        R"(x\s*:\s*([0-9.]+).*y\s*:\s*([0-9.]+).*width\s*:\s*([0-9.]+).*height\s*:\s*([0-9.]+))");
    std::smatch match;
    if (!std::regex_search(text, match, PATTERN)) throw FormatException("\"" + text + "\" is no rectangle.");
    const auto number = [&](size_t group) { return JFloat::ParseFloat(match[group]); };
    return {number(1), number(2), number(3), number(4)};
}

// Empty for a type that settings leave alone.
std::any Parse(std::type_index type, const std::string& text) {
    if (type == typeid(int)) return JInteger::ParseInt(text);
    if (type == typeid(int64_t)) return JLong::ParseLong(text);
    // Where int64_t is long, long long is a type of its own, and an any can only be read back as
    // exactly the type it holds, hence the cast.
    if (type == typeid(long long)) return static_cast<long long>(JLong::ParseLong(text));
    if (type == typeid(float)) return JFloat::ParseFloat(text);
    if (type == typeid(double)) return JDouble::ParseDouble(text);
    if (type == typeid(bool)) return ParseBoolean(text);
    if (type == typeid(std::string)) return text;
    if (type == typeid(RectF)) return ParseRectangle(text);
    if (type == typeid(host::Color)) return Graphics::ArgbToColor(JInteger::ParseInt(text));
    // These types throw, so the line ends up in Swallow. Other unknown types reach the empty any
    // below, and ApplySetting passes over them silently.
    if (type == typeid(host::Vec2) || type == typeid(host::Vec3) || type == typeid(Ptr<host::SceneObject>)) {
        throw NotSupportedException("un suppoerted type");
    }
    return {};
}

std::string PropertyName(std::string field) {
    // Only one underscore goes: "speed__" becomes "Speed_".
    if (field.ends_with('_')) field.pop_back();
    // toupper is undefined for negative values, which a plain char can have, so the character is
    // made unsigned first.
    field[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(field[0])));
    return field;
}

}  // namespace

std::string Service::NameOf(const std::type_info& type) {
    static const std::regex PATTERN("Varnu([a-zA-Z0-9]+)Interface");
    const std::string name = TypeName(type);
    std::smatch match;
    // A class outside the pattern keeps its whole type name. Instantiate, Exist and GetInstance
    // must all use this same name to meet at one object.
    return std::regex_search(name, match, PATTERN) ? match[1] : name;
}

host::SceneObject& Service::Instantiate(const std::type_info& type, const std::function<Ref<Service>()>& create) {
    Ptr<host::SceneObject> parent;
    // The parent matters only for an object created below; one found in the scene stays where it
    // is.
    if (Type::Find(type) && Type::Find(type)->fullName.find("framework") != std::string::npos) {
        parent = Scene::Find(FRAMEWORK_OBJECT);
        if (!parent) parent = &Scene::Create(FRAMEWORK_OBJECT);
    }
    const Ptr<host::SceneObject> found = Scene::Find(NameOf(type));
    host::SceneObject& object = found ? *found : Scene::Create(NameOf(type), parent);
    // An object with any component counts as finished, so a repeated call neither runs create nor
    // adds a second service.
    if (!object.components.empty()) return object;
    const Ref<Service> service = create();
    Scene::AddComponent(object, service);
    // Only a service put on an object that was already in the scene is loaded here; otherwise
    // loading is left to OnCreate and Start.
    if (found) service->LoadSerializedObjects();
    return object;
}

void Service::OnCreate() {
    // The flag is set before Init runs, so a second call does nothing even if the first one threw.
    // Start reads it to learn whether OnCreate has run.
    if (std::exchange(initialized_, true)) return;
    if (!Config::HOST_EDITOR) LoadSerializedObjects();
    Init();
}

void Service::Start() {
    // After OnCreate nothing is loaded here, since a second load would overwrite fields changed in
    // the meantime. The fields marked for OnCreate were Init's share; this pass pushes the others.
    if (!initialized_) LoadSerializedObjects();
    InitField(false);
}

void Service::LoadSerializedObjects() {
    // typeid of the object itself gives the derived class, so each service class has its own file.
    const std::string name = "SerializedObjects/" + TypeName(typeid(*this));
    const auto logFailure = [&](const auto& step) {
        try {
            step();
        } catch (const std::exception& e) {
            Swallow(e, name);
        }
    };
    // The wrapper is used twice: around the whole load, and around each line, so that one bad line
    // doesn't keep the following ones from being applied. A missing file is no failure.
    logFailure([&] {
        const std::optional<Bytes> file = host::Files::ReadPackaged(name);
        if (!file) return;
        for (const std::string& line : StringUtil::Split(StringUtil::GetString(*file), "\n", true)) {
            logFailure([&] { ApplySetting(line); });
        }
    });
}

void Service::ApplySetting(const std::string& line) {
    // Only the first "=" divides the line, so "path = a=b" sets the field "path" to "a=b".
    const size_t equals = line.find('=');
    const std::string name(text::Trim(line.substr(0, equals)));
    const auto apply = [&](const FieldInfo& field, void* object) {
        if (field.name != name || !field.set) return false;
        const std::any value = Parse(field.kind->type, std::string(text::Trim(line.substr(equals + 1))));
        if (value.has_value()) field.set(object, value);
        // True also for a type that Parse leaves alone, or the line would be reported as setting
        // no field.
        return true;
    };
    // The missing "=" has to be tested first: npos + 1 is 0, and the whole line would be taken for
    // the value.
    if (equals == std::string::npos || !AnyMember<FieldInfo>(this, &Type::fields, apply)) {
        throw FormatException("\"" + line + "\" sets no field.");
    }
}

void Service::InitField(bool onCreate) {
    const std::vector<VarnuFrameworkFieldAccessor>& accessors = GetFieldAccessor();
    AnyMember<FieldInfo>(this, &Type::fields, [&](const FieldInfo& field, void* holder) {
        // This visitor always answers false, because true would end the walk and leave the
        // remaining fields without their push.
        if (!field.attribute || field.attribute->OnCreate != onCreate) return false;
        const std::string name = PropertyName(field.name);
        const auto push = [&](const PropertyInfo& property, void* object) {
            if (property.name == name) property.set(object, field.get(holder));
            return property.name == name;
        };
        if (AnyMember<PropertyInfo>(this, &Type::properties, push)) return false;
        // The search runs from the back, so of two accessors added for one field the later wins.
        // It compares the field's own name, "speed_", not the property's "Speed".
        const auto accessor =
            std::ranges::find(accessors.rbegin(), accessors.rend(), field.name, &VarnuFrameworkFieldAccessor::Name);
        if (accessor == accessors.rend()) {
            Log::Error("プロパティ「" + name + "」が見つかりません");
        } else if (accessor->SetMethod) {
            accessor->SetMethod(field.get(holder));
        }
        return false;
    });
}

const std::vector<VarnuFrameworkFieldAccessor>& Service::GetFieldAccessor() {
    // The list is built anew at each call; without clearing, OnInitFieldAccessor would add its
    // accessors again. References to earlier elements end here.
    fieldAccessors_.clear();
    OnInitFieldAccessor();
    return fieldAccessors_;
}

void Service::Add(const std::string& fieldName, std::function<std::any()> get,
                  std::function<void(const std::any&)> set) {
    fieldAccessors_.push_back({fieldName, std::move(get), std::move(set)});
}

}  // namespace sorel::varnu::behaviour

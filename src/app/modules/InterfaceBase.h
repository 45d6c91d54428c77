#pragma once

#include <any>
#include <functional>
#include <string>
#include <typeinfo>
#include <vector>

#include "host/Scene.h"

namespace sorel::varnu::behaviour {

struct VarnuFrameworkFieldAccessor {
    std::string Name;  // of a field
    std::function<std::any()> GetMethod;
    std::function<void(const std::any&)> SetMethod;
};

// A service that lives in the scene. It takes its registered fields from the packaged text "SerializedObjects/Class",
// lines of "name = value", and hands those with an attribute on: "speed_" to the property "Speed", else to an accessor.
class Service : public host::Behaviour {
public:
    static constexpr const char* FRAMEWORK_OBJECT = "VarnuFramework";  // its children are created with the application

    void OnCreate() override;
    void Start() override;
    virtual void Init() { InitField(true); }

    void LoadSerializedObjects();
    void InitField(bool onCreate);
    const std::vector<VarnuFrameworkFieldAccessor>& GetFieldAccessor();

protected:
    virtual void OnInitFieldAccessor() {}  // calls Add
    void Add(const std::string& fieldName, std::function<std::any()> get, std::function<void(const std::any&)> set);

    static std::string NameOf(const std::type_info& type);
    static host::SceneObject& Instantiate(const std::type_info& type, const std::function<Ref<Service>()>& create);

private:
    void ApplySetting(const std::string& line);

    bool initialized_ = false;
    std::vector<VarnuFrameworkFieldAccessor> fieldAccessors_;
};

// The one service of the class T, which derives from it and is registered (base/reflect/Register.h).
template <class T>
class InterfaceBase : public Service {
public:
    static std::string Name() { return NameOf(typeid(T)); }  // of its object: "Sound" for VarnuSoundInterface
    static host::SceneObject& Instantiate() { return Service::Instantiate(typeid(T), MakeRef<T>); }
    static bool Exist() { return host::Scene::Find(Name()) != nullptr; }

    static Ref<T> GetInstance() {
        if (!Exist()) return nullptr;
        for (const Ref<host::Behaviour>& component : host::Scene::Find(Name())->components) {
            if (const Ref<T> service = component.As<T>()) return service;
        }
        return nullptr;
    }
};

}  // namespace sorel::varnu::behaviour

namespace sorel {
using varnu::behaviour::InterfaceBase;
}

#pragma once

#include <string>
#include <vector>

#include "core/Ref.h"

namespace sorel::host {

// What is attached to an object of the scene.
class Behaviour {
public:
    virtual ~Behaviour() = default;

    virtual void OnCreate() {}  // the application calls it on the framework's services while it is created
    virtual void Start() {}     // once, before the first update after it was attached
};

struct SceneObject {
    std::string name;
    Ptr<SceneObject> parent;
    std::vector<Ref<Behaviour>> components;
};

// Named objects that live as long as the program. For the UI thread only.
class Scene {
public:
    static Ptr<SceneObject> Find(const std::string& name);  // the first of that name, or null
    static SceneObject& Create(const std::string& name, Ptr<SceneObject> parent = nullptr);
    static std::vector<Ptr<SceneObject>> Children(const SceneObject& parent);  // as they were made
    static void AddComponent(SceneObject& object, const Ref<Behaviour>& component);

    static void StartComponents();  // for the loop
};

}  // namespace sorel::host

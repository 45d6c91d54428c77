/*
 * Holds the program's named objects and a queue of components that wait for their start.
 * AddComponent puts a component on its object and in the queue, which the loop empties through
 * StartComponents before each update.
 */
#include "host/Scene.h"

#include <deque>

namespace sorel::host {
namespace {

struct State {
    // A deque, since adding at its end leaves the pointers to earlier objects valid.
    std::deque<SceneObject> objects;
    std::deque<Ref<Behaviour>> unstarted;
};

State& TheScene() {
    static State& state = *new State;
    return state;
}

}  // namespace

Ptr<SceneObject> Scene::Find(const std::string& name) {
    for (SceneObject& object : TheScene().objects) {
        if (object.name == name) return &object;
    }
    return nullptr;
}

SceneObject& Scene::Create(const std::string& name, Ptr<SceneObject> parent) {
    return TheScene().objects.emplace_back(SceneObject{name, parent});
}

std::vector<Ptr<SceneObject>> Scene::Children(const SceneObject& parent) {
    std::vector<Ptr<SceneObject>> children;
    for (SceneObject& object : TheScene().objects) {
        if (object.parent == &parent) children.push_back(&object);
    }
    return children;
}

void Scene::AddComponent(SceneObject& object, const Ref<Behaviour>& component) {
    object.components.push_back(component);
    TheScene().unstarted.push_back(component);
}

void Scene::StartComponents() {
    for (std::deque<Ref<Behaviour>>& unstarted = TheScene().unstarted; !unstarted.empty();) {
        const Ref<Behaviour> component = std::move(unstarted.front());
        // Taken out before its start, so a component that throws isn't started twice; those behind
        // it wait for the next call. One attached during a start still gets its turn in this loop.
        unstarted.pop_front();
        component->Start();
    }
}

}  // namespace sorel::host

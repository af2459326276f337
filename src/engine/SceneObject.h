#pragma once

#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/Component.h"
#include "engine/Transform.h"

namespace engine {

enum class Inactive : bool { Skip, Include };
enum class KeepPlace : bool { InParent, InWorld };

// A thing in the world: a name, a place, the components that make it what it is, and its children. An object
// lives in its parent and is made by it; the scenes are the children of the world's root.
//
// It is active in the hierarchy while it and all above it are switched on; only then its components run.
class SceneObject final : public Object {
 public:
  std::string name;
  // The place within the parent.
  Transform place;

  // For createChild().
  SceneObject(World& world, SceneObject* parent, std::string name);
  ~SceneObject() override;

  World& world() const { return m_world; }
  SceneObject* parent() const { return m_parent; }
  const std::vector<Ref<SceneObject>>& children() const { return m_children; }
  // Those that are switched on themselves, whatever is above them.
  std::vector<SceneObject*> activeChildren() const;
  const std::vector<Ref<Component>>& components() const { return m_components; }
  // How often a component has come or gone: for who keeps what it has found among them.
  uint32_t componentChanges() const { return m_componentChanges; }

  SceneObject& createChild(std::string name);
  // Makes it the last child of `parent`, which must not stand below it.
  void setParent(SceneObject& parent, KeepPlace keep = KeepPlace::InParent);
  size_t siblingIndex() const;
  // An index past the end makes it the last.
  void setSiblingIndex(size_t index);

  Transform worldPlace() const;
  void setWorldPlace(const Transform& place);
  Vector3 worldPosition() const { return worldPlace().position; }
  void setWorldPosition(Vector3 position);

  bool activeSelf() const { return m_active; }
  bool activeInHierarchy() const;
  void setActive(bool active);

  // Destroys the object, its components and all below it. Observers read null as soon as this returns; the
  // memory stays until the end of the frame, so an object may destroy itself in any of its calls.
  void destroy();

  template <class T, class... Args>
  T& add(Args&&... args) {
    Ref<T> component = make<T>(std::forward<Args>(args)...);
    adopt(component);
    return *component;
  }

  // The first component that is a T, which may also be an interface, or null.
  template <class T>
  T* find() const;
  // Looks at this object first, then further and further up, whether active or not.
  template <class T>
  T* findAbove() const;
  // Looks at this object first, then at all below it, as a reader goes through a table of contents.
  template <class T>
  T* findBelow(Inactive inactive = Inactive::Skip) const;
  template <class T>
  std::vector<T*> findAllBelow(Inactive inactive = Inactive::Skip) const;
  // The object at a path of names like "panel/title", or null.
  SceneObject* child(std::string_view path) const;

 private:
  friend class Component;

  void adopt(Ref<Component> component);
  Ref<SceneObject> takeFromParent();
  // Lets the components here and below begin or cease to run, after the state above them has changed.
  void follow();
  void callDestroyed();
  void markTreeDestroyed();
  template <class T>
  void collectBelow(Inactive inactive, std::vector<T*>& found) const;

  World& m_world;
  SceneObject* m_parent;
  std::vector<Ref<SceneObject>> m_children;
  std::vector<Ref<Component>> m_components;
  uint32_t m_componentChanges = 0;
  bool m_active = true;
  bool m_ending = false;
};

// For parts that a screen may do without.
inline void setActive(const Weak<SceneObject>& part, bool active) {
  if (part) part->setActive(active);
}

// Asked for many thousands of times in each frame: where nothing can be derived from T, no cast has to look
// further.
template <class T>
T* componentAs(Component* component) {
  if constexpr (std::is_final_v<T> && std::is_base_of_v<Component, T>) {
    const Component& one = *component;
    return typeid(one) == typeid(T) ? static_cast<T*>(component) : nullptr;
  } else {
    return dynamic_cast<T*>(component);
  }
}

template <class T>
T* SceneObject::find() const {
  for (const Ref<Component>& component : m_components) {
    if (T* found = componentAs<T>(component.get())) return found;
  }
  return nullptr;
}

template <class T>
T* SceneObject::findAbove() const {
  for (const SceneObject* object = this; object; object = object->m_parent) {
    if (T* found = object->find<T>()) return found;
  }
  return nullptr;
}

template <class T>
T* SceneObject::findBelow(Inactive inactive) const {
  if (!m_active && inactive == Inactive::Skip) return nullptr;
  if (T* found = find<T>()) return found;
  for (const Ref<SceneObject>& child : m_children) {
    if (T* found = child->findBelow<T>(inactive)) return found;
  }
  return nullptr;
}

template <class T>
std::vector<T*> SceneObject::findAllBelow(Inactive inactive) const {
  std::vector<T*> found;
  collectBelow(inactive, found);
  return found;
}

template <class T>
void SceneObject::collectBelow(Inactive inactive, std::vector<T*>& found) const {
  if (!m_active && inactive == Inactive::Skip) return;
  for (const Ref<Component>& component : m_components) {
    if (T* match = componentAs<T>(component.get())) found.push_back(match);
  }
  for (const Ref<SceneObject>& child : m_children) child->collectBelow(inactive, found);
}

}  // namespace engine

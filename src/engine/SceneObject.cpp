/*
 * Keeps the tree of scene objects, in which a parent owns its children by Ref and a child points
 * back with a plain pointer. Switching, moving and destroying an object all lead to follow(),
 * which walks down the tree and lets the components adjust to the state above them. Moving and
 * destroying both detach the object through takeFromParent(), which hands its Ref on to the next
 * owner.
 */
#include "engine/SceneObject.h"

#include <algorithm>
#include <cstddef>
#include <memory_resource>
#include <stdexcept>

#include "engine/World.h"

namespace engine {

SceneObject::SceneObject(World& world, SceneObject* parent, std::string name)
    : name(std::move(name)), m_world(world), m_parent(parent) {}

// Children and components may outlive this object through Refs held elsewhere, so their plain back
// pointers are cleared.
SceneObject::~SceneObject() {
  for (const Ref<SceneObject>& child : m_children) child->m_parent = nullptr;
  for (const Ref<Component>& component : m_components) component->m_object = nullptr;
}

SceneObject& SceneObject::createChild(std::string name) {
  m_children.push_back(make<SceneObject>(m_world, this, std::move(name)));
  return *m_children.back();
}

void SceneObject::setParent(SceneObject& parent, KeepPlace keep) {
  if (destroyed()) return;
  // The walk starts at `parent` itself, so an object can't become its own child either.
  for (const SceneObject* above = &parent; above; above = above->m_parent) {
    if (above == this) throw std::logic_error("'" + name + "' can't be put below itself");
  }
  // Read before the move, because afterwards worldPlace() would reckon with the new parent.
  const Transform inWorld = worldPlace();
  parent.m_children.push_back(takeFromParent());
  m_parent = &parent;
  if (keep == KeepPlace::InWorld) setWorldPlace(inWorld);
  // One that is switched off itself has nothing running, wherever it stands.
  if (m_active) follow();
}

std::vector<SceneObject*> SceneObject::activeChildren() const {
  std::vector<SceneObject*> active;
  for (const Ref<SceneObject>& child : m_children) {
    if (child->m_active) active.push_back(child.get());
  }
  return active;
}

size_t SceneObject::siblingIndex() const {
  if (!m_parent) return 0;
  const auto& siblings = m_parent->m_children;
  return std::find(siblings.begin(), siblings.end(), this) - siblings.begin();
}

void SceneObject::setSiblingIndex(size_t index) {
  if (!m_parent) return;
  SceneObject& parent = *m_parent;
  const Ref<SceneObject> self = takeFromParent();
  // The index counts without the object itself: with A, B, C, moving A to 1 leaves B, C and gives
  // B, A, C. An index of 9 is cut to 2, the end.
  parent.m_children.insert(parent.m_children.begin() + std::min(index, parent.m_children.size()), self);
  m_parent = &parent;
}

Transform SceneObject::worldPlace() const { return m_parent ? m_parent->worldPlace() * place : place; }

void SceneObject::setWorldPlace(const Transform& inWorld) {
  place = m_parent ? m_parent->worldPlace().toInner(inWorld) : inWorld;
}

void SceneObject::setWorldPosition(Vector3 position) {
  Transform inWorld = worldPlace();
  inWorld.position = position;
  setWorldPlace(inWorld);
}

bool SceneObject::activeInHierarchy() const {
  return m_active && !m_ending && (!m_parent || m_parent->activeInHierarchy());
}

void SceneObject::setActive(bool active) {
  if (active == m_active) return;
  m_active = active;
  follow();
}

// The order matters. m_ending stops a second call and makes activeInHierarchy() false for the
// whole tree, so follow() comes next; the components get their last call while observers can still
// reach them; only then is the tree marked and handed to the world.
void SceneObject::destroy() {
  if (m_ending) return;
  m_ending = true;
  follow();
  callDestroyed();
  // One of them may have destroyed what this object stood in.
  if (destroyed()) return;
  markTreeDestroyed();
  m_world.bury(takeFromParent());
}

SceneObject* SceneObject::child(std::string_view path) const {
  const size_t slash = path.find('/');
  for (const Ref<SceneObject>& child : m_children) {
    if (child->name != path.substr(0, slash)) continue;
    // "panel/title" looks for "title" in the first child called "panel". That child alone decides:
    // a later sibling of the same name isn't tried.
    return slash == path.npos ? child.get() : child->child(path.substr(slash + 1));
  }
  return nullptr;
}

void SceneObject::adopt(Ref<Component> component) {
  component->m_object = this;
  m_components.push_back(component);
  ++m_componentChanges;
  component->follow();
}

Ref<SceneObject> SceneObject::takeFromParent() {
  // Taken before the erase, which may drop the last other Ref and would then free this object in
  // the middle of the call.
  const Ref<SceneObject> self(this);
  if (m_parent) std::erase(m_parent->m_children, self);
  m_parent = nullptr;
  return self;
}

// The calls that these make may add, move and destroy components and children, so they walk copies. What is
// added meanwhile follows on its own. Pooled objects come and go all the time: a copy takes no memory but the
// stack's, unless it is a long one.
template <class T>
class CopyToWalk {
 public:
  explicit CopyToWalk(const std::vector<Ref<T>>& list) : m_copy(list.begin(), list.end(), &m_memory) {}

  auto begin() const { return m_copy.begin(); }
  auto end() const { return m_copy.end(); }

 private:
  // Room for 16 Refs; a longer list makes m_memory turn to the heap. The order of the members
  // counts: m_copy uses m_memory, which uses m_stack, so m_copy must be built last and go first.
  std::byte m_stack[16 * sizeof(Ref<T>)];
  std::pmr::monotonic_buffer_resource m_memory{m_stack, sizeof m_stack};
  const std::pmr::vector<Ref<T>> m_copy;
};

void SceneObject::follow() {
  for (const Ref<Component>& component : CopyToWalk(m_components)) component->follow();
  for (const Ref<SceneObject>& child : CopyToWalk(m_children)) child->follow();
}

void SceneObject::callDestroyed() {
  for (const Ref<Component>& component : CopyToWalk(m_components)) component->callDestroyed();
  for (const Ref<SceneObject>& child : CopyToWalk(m_children)) {
    if (child->m_parent == this) child->callDestroyed();  // one that was moved away lives on
  }
}

// Sets destroyed() on everything below as well. That is how destroy() notices, after its calls,
// that one of them has destroyed an object further up.
void SceneObject::markTreeDestroyed() {
  markDestroyed();
  for (const Ref<Component>& component : m_components) component->markDestroyed();
  for (const Ref<SceneObject>& child : m_children) child->markTreeDestroyed();
}

}  // namespace engine

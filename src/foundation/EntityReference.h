#pragma once

#include <algorithm>
#include <vector>

#include "engine/entities/Entity.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Refers to one entity until that is destroyed.
template <class TEntity>
class EntityReference : public Object {
 public:
  explicit EntityReference(TEntity* entity = nullptr) { setValue(entity); }
  ~EntityReference() override { watch(nullptr); }
  EntityReference(const EntityReference&) = delete;

  // With the previous and the new entity.
  Event<EntityReference&, TEntity*, TEntity*> onReferenceChanged;
  // The entity was destroyed; comes before the change to none.
  Event<EntityReference&, TEntity&> onReferenceLost;

  TEntity* value() const { return m_entity.get(); }
  void setValue(TEntity* entity) {
    TEntity* const previous = value();
    if (entity == previous) return;
    watch(entity);
    onReferenceChanged.raise(*this, previous, entity);
  }
  // Lets go of the entity and of all listeners without telling them.
  void reset() {
    watch(nullptr);
    onReferenceChanged.clear();
    onReferenceLost.clear();
  }

 private:
  void watch(TEntity* entity) {
    if (m_entity) m_entity->onDestroyed.remove(*this);
    m_entity = entity;
    if (!entity) return;
    entity->onDestroyed.add(*this, [this](Entity& destroyed) {
      auto& lost = static_cast<TEntity&>(destroyed);
      if (m_entity != &lost) return;
      const Weak<EntityReference> self(this);  // a listener may end its owner, too
      watch(nullptr);
      onReferenceLost.raise(*this, lost);
      if (self) onReferenceChanged.raise(*this, &lost, nullptr);
    });
  }

  Weak<TEntity> m_entity;
};

// A list of entities that drops those that are destroyed. An entity may stand in it more than once.
template <class TEntity>
class EntityReferenceList : public Object {
 public:
  EntityReferenceList() = default;
  ~EntityReferenceList() override { Clear(); }
  EntityReferenceList(const EntityReferenceList&) = delete;

  // An entity that stood in the list was destroyed.
  Event<TEntity&> onReferenceLost;

  // A copy: who walks it may change the list.
  std::vector<TEntity*> entities() const {
    std::vector<TEntity*> entities;
    for (const Weak<TEntity>& entity : m_list) entities.push_back(entity.get());
    return entities;
  }
  size_t count() const { return m_list.size(); }
  bool Contains(const TEntity& entity) const { return IndexOf(entity) >= 0; }
  // -1 for an entity that is not in the list.
  int32_t IndexOf(const TEntity& entity) const {
    const auto found = std::find(m_list.begin(), m_list.end(), &entity);
    return found == m_list.end() ? -1 : int32_t(found - m_list.begin());
  }

  void Add(TEntity& entity) { Insert(m_list.size(), entity); }
  // An index past the end makes it the last.
  void Insert(size_t index, TEntity& entity) {
    if (!Contains(entity)) {
      entity.onDestroyed.add(*this, [this](Entity& destroyed) {
        auto& lost = static_cast<TEntity&>(destroyed);
        lost.onDestroyed.remove(*this);
        std::erase(m_list, &lost);
        onReferenceLost.raise(lost);
      });
    }
    m_list.insert(m_list.begin() + ptrdiff_t(std::min(index, m_list.size())), Weak<TEntity>(&entity));
  }
  void AddRange(const std::vector<TEntity*>& entities) {
    for (TEntity* entity : entities) Add(*entity);
  }
  // Removes the first occurrence; false when there is none.
  bool Remove(TEntity& entity) {
    const int32_t index = IndexOf(entity);
    if (index >= 0) RemoveAt(size_t(index));
    return index >= 0;
  }
  void RemoveAt(size_t index) {
    TEntity& entity = *m_list.at(index);
    m_list.erase(m_list.begin() + ptrdiff_t(index));
    if (!Contains(entity)) entity.onDestroyed.remove(*this);
  }
  void Clear() {
    for (const Weak<TEntity>& entity : std::exchange(m_list, {})) {
      if (entity) entity->onDestroyed.remove(*this);
    }
  }
  // In place of all that it holds.
  void setEntities(const std::vector<TEntity*>& entities) {
    Clear();
    AddRange(entities);
  }

 private:
  std::vector<Weak<TEntity>> m_list;
};

// A component that is emptied when its entity loses it, before it is used again.
struct IResettableComponent {
  virtual ~IResettableComponent() = default;
  virtual void Reset() = 0;
};

// The base of components that point at one other entity.
template <class TEntity>
class AbstractEntityComponent : public IResettableComponent {
 public:
  TEntity* entity() const { return m_entity.value(); }
  void setEntity(TEntity* entity) { m_entity.setValue(entity); }

  void Reset() final {
    m_entity.reset();
    OnReset();
  }

 protected:
  virtual void OnReset() {}

  EntityReference<TEntity> m_entity;
};

// The base of components that hold a set of other entities, in the order in which they were added.
template <class TEntity>
class AbstractEntityCollectionComponent {
 public:
  virtual ~AbstractEntityCollectionComponent() = default;

  std::vector<TEntity*> entities() const { return m_list.entities(); }
  size_t count() const { return m_list.count(); }
  bool Contains(const TEntity& entity) const { return m_list.Contains(entity); }

  // False for an entity that it holds already.
  virtual bool AddEntity(TEntity& entity) {
    if (Contains(entity)) return false;
    m_list.Add(entity);
    return true;
  }
  virtual bool RemoveEntity(TEntity& entity) { return m_list.Remove(entity); }
  void AddEntities(const std::vector<TEntity*>& entities) {
    for (TEntity* entity : entities) AddEntity(*entity);
  }
  void Clear() { m_list.Clear(); }
  // In place of all that it holds.
  void setEntities(const std::vector<TEntity*>& entities) {
    Clear();
    AddEntities(entities);
  }

 private:
  EntityReferenceList<TEntity> m_list;
};

}  // namespace mirrowen

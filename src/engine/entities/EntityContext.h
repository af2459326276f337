#pragma once

// The world of the board: entities that are what their components make them, groups that know at any time
// which entities carry what, and systems that work on them frame by frame.
//
//   struct GridPosition { Vector2Int cell; };  // any class can be a component,
//   struct Dead {};                            // one without members is a flag
//
//   class GameEntity : public EntityWith<struct GridPosition, struct Dead> {};
//
//   EntityContext<GameEntity> game;
//   GameEntity& item = game.CreateEntity();
//   item.add<GridPosition>(Vector2Int{2, 3});
//
// Entities live like scene objects: their context owns them, handles read null as soon as they are destroyed,
// and until the end of the frame a destroyed one can still be looked at. It has no components.

#include <array>
#include <unordered_map>
#include <vector>

#include "engine/entities/EntityGroup.h"

namespace engine {

// The part of a context that needs no type.
class EntityContextBase : public Object {
 public:
  EntityContextBase();
  ~EntityContextBase() override;
  EntityContextBase(const EntityContextBase&) = delete;

  size_t count() const { return m_entities.size(); }
  void DestroyAllEntities();
  // Frees the destroyed entities that nobody holds. Belongs between two frames.
  void endFrame() { m_destroyed.clear(); }

 protected:
  void adopt(Ref<Entity> entity);
  Entity* find(int32_t creationIndex) const;
  GroupBase* findGroup(const EntityMatcher& matcher) const;
  void addGroup(Ref<GroupBase> group);
  virtual void raiseWillBeDestroyed(Entity& entity) = 0;

  std::vector<Ref<Entity>> m_entities;
  ComponentListeners m_changeListeners;

 private:
  friend class Entity;
  struct News;
  struct Telling;

  void exchange(Entity& entity, size_t index, std::unique_ptr<AnyComponent> component);
  void tell(Entity& entity, size_t index, const ComponentChange& change);
  void finishTelling(const Entity& entity);
  void destroy(Entity& entity);

  int32_t m_created = 0;
  std::vector<Ref<Entity>> m_destroyed;
  std::vector<Ref<GroupBase>> m_groups;
  std::array<std::vector<GroupBase*>, maxComponents> m_groupsNaming;
  Telling* m_telling = nullptr;
  std::vector<News> m_spareNews;
};

template <class E>
class EntityContext : public EntityContextBase {
 public:
  Event<E&> onEntityCreated;
  // The entity still has all its components.
  Event<E&> onEntityWillBeDestroyed;
  // Any component of any entity, after the groups have told of it.
  const ComponentEvent<E> onComponentChanged{m_changeListeners};

  E& CreateEntity() {
    Ref<E> entity = make<E>();
    adopt(entity);
    onEntityCreated.raise(*entity);
    return *entity;
  }
  std::vector<E*> GetEntities() const { return copyAs<E>(m_entities); }
  // By its creationIndex(); null once it is destroyed.
  E* GetEntityWithId(int32_t id) const { return static_cast<E*>(find(id)); }
  // Equal matchers share a group.
  Group<E>& GetGroup(const Matcher<E>& matcher) {
    if (GroupBase* known = findGroup(matcher)) return static_cast<Group<E>&>(*known);
    const Ref<Group<E>> group = make<Group<E>>(matcher);
    addGroup(group);
    return *group;
  }

 private:
  void raiseWillBeDestroyed(Entity& entity) override {
    onEntityWillBeDestroyed.raise(static_cast<E&>(entity));
  }
};

// Finds entities by a value of a component: EntityIndex<GameEntity, &IdComponent::value>.
template <class E, auto member>
class EntityIndex;
template <class E, class C, class Key, Key C::*member>
class EntityIndex<E, member> : public Object {
 public:
  explicit EntityIndex(EntityContext<E>& context) {
    const Group<E>& group = context.GetGroup(Matcher<E>().template AllOf<C>());
    for (E* entity : group.GetEntities()) m_entities[entity->template get<C>().*member] = entity;
    group.onEntityAdded.add(*this, [this](E& entity, const ComponentChange& change) {
      m_entities[change.current<C>()->*member] = &entity;
    });
    group.onEntityRemoved.add(*this, [this](E& entity, const ComponentChange& change) {
      const auto found = m_entities.find(change.previous<C>()->*member);
      if (found != m_entities.end() && found->second == &entity) m_entities.erase(found);
    });
  }
  EntityIndex(const EntityIndex&) = delete;

  // The last that took the value, or null.
  E* find(const Key& key) const {
    const auto found = m_entities.find(key);
    return found == m_entities.end() ? nullptr : found->second;
  }

 private:
  std::unordered_map<Key, E*> m_entities;
};

}  // namespace engine

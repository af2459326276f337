/*
 * Carries out changes to entities: swaps a component, brings the groups that name it up to date,
 * then tells the listeners. put, remove, tellAgain and destroy first call finishTelling, so that
 * news still outstanding about the same entity goes out before the next change. Each tell() queues
 * its news in a Telling on the stack, and those in progress form a chain from m_telling outward.
 * Destruction takes the same path, removing components one by one until no group holds the entity.
 */
#include "engine/entities/EntityContext.h"

#include <stdexcept>
#include <string>

#include "engine/Console.h"
#include "engine/TypeName.h"

namespace engine {

// ---- Entities

void Entity::put(size_t index, std::unique_ptr<AnyComponent> component) {
  // Listeners run in here and may destroy the entity, so m_enabled is read only afterwards. A
  // disabled entity drops the component and nobody hears of it.
  m_context->finishTelling(*this);
  if (m_enabled) m_context->exchange(*this, index, std::move(component));
}

void Entity::remove(size_t index) {
  m_context->finishTelling(*this);
  if (m_enabled && has(index)) m_context->exchange(*this, index, nullptr);
}

void Entity::tellAgain(size_t index) {
  m_context->finishTelling(*this);
  // The same pointer on both sides makes isReplaced() true, so a group that holds the entity tells
  // its removed and its added listeners.
  if (m_enabled && has(index)) m_context->tell(*this, index, {component(index), component(index)});
}

void Entity::Destroy() { m_context->destroy(*this); }

void Entity::refuse(const char* reason, const std::type_info& component) const {
  throw std::logic_error("Entity " + std::to_string(m_creationIndex) + " " + reason + " " +
                         typeName(component));
}

// ---- Contexts

// Who is to hear of a change is settled when it is made.
struct EntityContextBase::News {
  // A Ref, since the listener may be taken off its list before its turn comes.
  Ref<ComponentListener> listener;
  ComponentChange change;
  bool told = false;
};

// The news of one change, while they are told.
struct EntityContextBase::Telling {
  Telling(EntityContextBase& context, Entity& entity)
      : context(context), entity(entity), outer(context.m_telling), news(std::move(context.m_spareNews)) {
    // The constructor took over the spare buffer to reuse its memory. A nested Telling finds it
    // moved away and starts with an empty one.
    context.m_telling = this;
  }
  ~Telling() {
    context.m_telling = outer;
    news.clear();
    context.m_spareNews = std::move(news);
  }

  void add(const ComponentListeners& listeners, const ComponentChange& change) {
    for (const Ref<ComponentListener>& listener : listeners) news.push_back({listener, change});
  }
  void finish() {
    for (News& one : news) {
      // Marked before the call: if the listener changes this entity again, the nested finish()
      // passes over it and tells the rest, which this loop then finds told.
      if (std::exchange(one.told, true) || !one.listener->owner) continue;
      Console::guard([&] { one.listener->hear(entity, one.change); });
    }
  }

  EntityContextBase& context;
  Entity& entity;
  Telling* const outer;
  std::vector<News> news;
};

// Defined here because the vector of News needs the complete type.
EntityContextBase::EntityContextBase() = default;
EntityContextBase::~EntityContextBase() = default;

void EntityContextBase::adopt(Ref<Entity> entity) {
  entity->m_context = this;
  // Indices only rise and entities are appended, which keeps m_entities sorted for find().
  entity->m_creationIndex = m_created++;
  m_entities.push_back(std::move(entity));
}

Entity* EntityContextBase::find(int32_t creationIndex) const {
  // They stand in the order in which they were created.
  const auto found = std::ranges::lower_bound(
      m_entities, creationIndex, {}, [](const Ref<Entity>& entity) { return entity->creationIndex(); });
  return found != m_entities.end() && (*found)->creationIndex() == creationIndex ? found->get() : nullptr;
}

GroupBase* EntityContextBase::findGroup(const EntityMatcher& matcher) const {
  for (const Ref<GroupBase>& group : m_groups) {
    if (group->matcher == matcher) return group.get();
  }
  return nullptr;
}

void EntityContextBase::addGroup(Ref<GroupBase> group) {
  const EntityMatcher& matcher = group->matcher;
  // Nothing would tell when an entity without components comes.
  if (matcher.all.none() && matcher.any.none()) throw std::logic_error("A group needs a component");
  const ComponentSet named = matcher.all | matcher.any | matcher.none;
  for (size_t i = 0; i < maxComponents; ++i) {
    if (named[i]) m_groupsNaming[i].push_back(group.get());
  }
  // Entities that fit already are entered without telling anybody.
  for (const Ref<Entity>& entity : m_entities) {
    if (matcher.matches(*entity)) group->m_entities.push_back(entity.get());
  }
  m_groups.push_back(std::move(group));
}

void EntityContextBase::exchange(Entity& entity, size_t index, std::unique_ptr<AnyComponent> component) {
  // From here the parameter owns the previous component, which keeps it readable until tell()
  // returns.
  entity.m_components[index].swap(component);
  tell(entity, index, {component.get(), entity.component(index)});
  // The previous component ends here: everybody has seen it.
}

void EntityContextBase::tell(Entity& entity, size_t index, const ComponentChange& change) {
  const ComponentSet before = entity.m_has;
  entity.m_has[index] = entity.component(index) != nullptr;

  // All groups are up to date before anybody hears of it.
  Telling telling(*this, entity);
  for (GroupBase* group : m_groupsNaming[index]) {
    std::vector<Entity*>& members = group->m_entities;
    const bool was = group->matcher.matches(before);
    const bool is = group->matcher.matches(entity);
    // With AllOf A and NoneOf B, adding B to an entity that has A makes was true and is false: it
    // leaves, and the removed listeners get a change whose current side is B.
    if (was && !is) members.erase(std::find(members.begin(), members.end(), &entity));
    if (is && !was) members.push_back(&entity);
    if (was && (!is || change.isReplaced())) telling.add(group->m_removedListeners, change);
    if (is && (!was || change.isReplaced())) telling.add(group->m_addedListeners, change);
  }
  telling.add(m_changeListeners, change);
  telling.finish();
}

// Called before an entity changes: whoever has not yet heard of its last change hears of it now. So everybody
// hears of all changes, in their order, and of components that are still there.
void EntityContextBase::finishTelling(const Entity& entity) {
  for (Telling* telling = m_telling; telling; telling = telling->outer) {
    if (&telling->entity == &entity) telling->finish();
  }
}

void EntityContextBase::destroy(Entity& entity) {
  if (std::exchange(entity.m_ending, true)) return;
  finishTelling(entity);
  Console::guard([&] { raiseWillBeDestroyed(entity); });
  Console::guard([&] { entity.onDestroyed.raise(entity); });
  entity.m_enabled = false;
  for (size_t i = 0; i < maxComponents; ++i) {
    // A group can gain the entity for a moment here: with NoneOf B and AllOf A, it comes when B
    // goes first and leaves when A follows.
    if (entity.has(i)) exchange(entity, i, nullptr);
  }
  entity.markDestroyed();
  // Looked up only now, as listeners may have created or destroyed other entities.
  const auto found = std::find(m_entities.begin(), m_entities.end(), &entity);
  m_destroyed.push_back(std::move(*found));
  m_entities.erase(found);
}

void EntityContextBase::DestroyAllEntities() {
  // Walks a copy, because Destroy() erases from m_entities.
  for (const Ref<Entity>& entity : std::vector(m_entities)) entity->Destroy();
}

}  // namespace engine

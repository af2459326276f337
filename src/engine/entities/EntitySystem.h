#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/entities/EntityContext.h"

namespace engine {

enum class GroupEvent { Added, Removed, AddedOrRemoved };

// Remembers the entities that came to groups or left them, each once, until it is cleared. It holds them: one
// that was destroyed meanwhile is still among them.
template <class E>
class Collector : public Object {
 public:
  Collector() = default;
  Collector(const Collector&) = delete;

  void watch(const Group<E>& group, GroupEvent event = GroupEvent::Added) {
    const auto hear = [this](E& entity, const ComponentChange&) {
      if (m_active) collect(entity);
    };
    if (event != GroupEvent::Removed) group.onEntityAdded.add(*this, hear);
    if (event != GroupEvent::Added) group.onEntityRemoved.add(*this, hear);
  }
  void setActive(bool active) { m_active = active; }

  void collect(E& entity) {
    if (std::find(m_entities.begin(), m_entities.end(), &entity) == m_entities.end()) {
      m_entities.emplace_back(&entity);
    }
  }
  const std::vector<Ref<E>>& entities() const { return m_entities; }
  std::vector<Ref<E>> take() { return std::exchange(m_entities, {}); }
  void clear() { m_entities.clear(); }

 private:
  bool m_active = true;
  std::vector<Ref<E>> m_entities;
};

// A rule of the game. In a frame all systems execute, then all clean up, each time in the order in which they
// were added.
class System : public Object {
 public:
  virtual void Initialize() {}
  virtual void TearDown() {}
  // A board is shown from now on, or none any more.
  virtual void Activate() {}
  virtual void Deactivate() {}

  virtual void Execute() {}
  virtual void Cleanup() {}
};

// Systems that go through everything together.
class SystemGroup : public System {
 public:
  template <class S, class... Args>
  SystemGroup& Add(Args&&... args) {
    m_systems.push_back(make<S>(std::forward<Args>(args)...));
    return *this;
  }

  SystemGroup& Add(Ref<System> system) {
    m_systems.push_back(std::move(system));
    return *this;
  }

  void Initialize() override { each(&System::Initialize); }
  void TearDown() override { each(&System::TearDown); }
  void Activate() override { each(&System::Activate); }
  void Deactivate() override { each(&System::Deactivate); }
  void Execute() override { each(&System::Execute); }
  void Cleanup() override { each(&System::Cleanup); }

 private:
  void each(void (System::*pass)()) {
    for (const Ref<System>& system : m_systems) (system.get()->*pass)();
  }

  std::vector<Ref<System>> m_systems;
};

// A system that handles the entities to which something has happened. Its constructor tells the collector
// what to watch.
template <class E>
class ReactiveSystem : public System {
 public:
  void Activate() final {
    m_emptyExecution = false;
    m_collector.setActive(true);
    OnActivate();
  }
  void Deactivate() final {
    m_collector.setActive(false);
    OnDeactivate();
    m_collector.clear();
  }

  void Execute() final {
    if (m_collector.entities().empty() && !m_emptyExecution) return;
    // Held until the end of the run: each can be looked at whatever becomes of it. What is collected
    // meanwhile waits for the next frame.
    const std::vector<Ref<E>> collected = m_collector.take();
    std::vector<E*> entities;
    for (const Ref<E>& entity : collected) {
      if (Filter(*entity)) entities.push_back(entity.get());
    }
    if (m_emptyExecution || !entities.empty()) Execute(entities);
    m_emptyExecution = false;
  }

  // Handles them in the next run as if they had been collected.
  void EnqueueItemsForExecution(const std::vector<E*>& entities) {
    for (E* entity : entities) m_collector.collect(*entity);
  }
  // The next run comes even if it has nothing to handle.
  void ScheduleEmptyExecution() { m_emptyExecution = true; }

 protected:
  // Whether an entity is still to be handled. It may have changed or ended since it was collected.
  virtual bool Filter(E& entity) = 0;
  virtual void Execute(const std::vector<E*>& entities) = 0;
  virtual void OnActivate() {}
  virtual void OnDeactivate() {}

  Collector<E> m_collector;

 private:
  bool m_emptyExecution = false;
};

}  // namespace engine

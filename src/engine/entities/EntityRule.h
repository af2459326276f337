#pragma once

// Most rules of the game keep nothing in mind. Such a rule is a function, which makes its system of what it
// waits for and of what then happens:
//
//   // What has no health left is dead.
//   Ref<System> OutOfHealthDeathSystem(Contexts& contexts) {
//     return rule(contexts.game(), GameMatcher().AllOf<HealthComponent>(), [](GameEntity& item) { … });
//   }
//
// What happens is told of one entity at a time, or of all of them when it takes a `const std::vector<E*>&`.

#include <type_traits>

#include "engine/entities/EntitySystem.h"

namespace engine {

template <class E, class F>
void applyTo(const std::vector<E*>& entities, const F& apply) {
  if constexpr (std::is_invocable_v<const F&, const std::vector<E*>&>) {
    apply(entities);
  } else {
    for (E* entity : entities) apply(*entity);
  }
}

template <class E>
struct RuleCause {
  Matcher<E> matcher;
  GroupEvent event = GroupEvent::Added;
};
template <class E>
using RuleCauses = std::vector<RuleCause<E>>;

// Once a frame, for those to which a cause has happened and for which `holds` is still true.
template <class E, class Holds, class F>
Ref<System> rule(EntityContext<E>& context,
                 const std::type_identity_t<RuleCauses<E>>& causes,
                 Holds holds,
                 F apply) {
  class Rule final : public ReactiveSystem<E> {
   public:
    Rule(Holds holds, F apply) : m_holds(std::move(holds)), m_apply(std::move(apply)) {}
    using ReactiveSystem<E>::m_collector;

   private:
    bool Filter(E& entity) override { return m_holds(entity); }
    void Execute(const std::vector<E*>& entities) override { applyTo(entities, m_apply); }

    const Holds m_holds;
    const F m_apply;
  };
  const auto system = make<Rule>(std::move(holds), std::move(apply));
  for (const RuleCause<E>& cause : causes) {
    system->m_collector.watch(context.GetGroup(cause.matcher), cause.event);
  }
  return system;
}

// The same whatever has become of them since.
template <class E, class F>
Ref<System> rule(EntityContext<E>& context, const std::type_identity_t<RuleCauses<E>>& causes, F apply) {
  return rule(
      context, causes, [](const E&) { return true; }, std::move(apply));
}

template <class E, class Holds, class F>
Ref<System> rule(EntityContext<E>& context, const Matcher<E>& came, Holds holds, F apply) {
  return rule(context, RuleCauses<E>{{came}}, std::move(holds), std::move(apply));
}

// Once a frame, for those that have come to fit and still do.
template <class E, class F>
Ref<System> rule(EntityContext<E>& context, const Matcher<E>& fits, F apply) {
  return rule(
      context,
      RuleCauses<E>{{fits}},
      [fits](const E& entity) { return fits.matches(entity); },
      std::move(apply));
}

// In every frame, for all that fit.
template <class E, class F>
Ref<System> everyFrame(EntityContext<E>& context, const Matcher<E>& fits, F apply) {
  class EveryFrame final : public System {
   public:
    EveryFrame(const Group<E>& group, F apply) : m_group(group), m_apply(std::move(apply)) {}
    void Execute() override {
      if (m_group.count() > 0) applyTo(m_group.GetEntities(), m_apply);
    }

   private:
    const Group<E>& m_group;
    const F m_apply;
  };
  return make<EveryFrame>(context.GetGroup(fits), std::move(apply));
}

// The same when all systems have executed.
template <class E, class F>
Ref<System> cleanup(EntityContext<E>& context, const Matcher<E>& fits, F apply) {
  class Cleaning final : public System {
   public:
    Cleaning(const Group<E>& group, F apply) : m_group(group), m_apply(std::move(apply)) {}
    void Cleanup() override {
      if (m_group.count() > 0) applyTo(m_group.GetEntities(), m_apply);
    }

   private:
    const Group<E>& m_group;
    const F m_apply;
  };
  return make<Cleaning>(context.GetGroup(fits), std::move(apply));
}

}  // namespace engine

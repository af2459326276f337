#pragma once

#include <map>

#include "content/data/settings/InjectedInterfaceDefinition.h"
#include "engine/Event.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// An object that content wants in a named place of the screen, for as long as it is enabled.
class UIIdentifiedContentItem final : public Object {
 public:
  UIIdentifiedContentItem(Ref<InjectedInterfaceObjectDefinition> definition, Object& owner)
      : objectDefinition(std::move(definition)), m_owner(&owner) {}

  const Ref<InjectedInterfaceObjectDefinition> objectDefinition;
  Event<UIIdentifiedContentItem&> onEnabledChanged;

  // Who wants it, such as a live event; null once that is gone.
  Object* owner() const { return m_owner.get(); }
  bool IsEnabled() const { return m_isEnabled; }
  void SetEnabled(bool enabled);
  // What to load for it.
  Guid asset() const;

 private:
  const Weak<Object> m_owner;
  bool m_isEnabled = false;
};

// Lets live events put objects of their own on the game's screens: an event's score beside what earns it. A
// screen marks its places with a UIIdentifiedContainer; an event says what goes where, and when.
class InterfaceInjectionManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;
  using Definitions = std::vector<Ref<InjectedInterfaceDefinition>>;
  using Items = std::vector<Ref<UIIdentifiedContentItem>>;

  // There are new items for the place.
  Event<const Guid&> onInjectionChanged;

  void Initialize() override;
  void UnsubscribeFromEvents() override { onInjectionChanged.clear(); }
  void Destroy() override;

  // A definition that is there already is left as it is.
  void AddMapping(const Definitions& contents, Object& owner);
  void RemoveMapping(const Definitions& contents);
  // By the guid of its UIContainerIdentifier.
  Items GetPossibleContent(const Guid& place) const;

  void EvaluateConditions();

 private:
  struct Mapping {
    Ref<InjectedInterfaceDefinition> definition;
    Items items;
  };
  static void evaluate(const Mapping& mapping);

  std::vector<Mapping> m_mappings;
};

}  // namespace mirrowen

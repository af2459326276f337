#pragma once

#include "content/data/store/StorePlacements.h"
#include "engine/Event.h"
#include "save/records/player/StorePlacementStateRecords.h"
#include "store/framework/StoreActiveItem.h"

namespace mirrowen {

class PlacementFeatureRefreshCycle;
enum class SeenType : int32_t;

// A place where the store shows products: a section of the bank, a popup, the edge of the screen; or a moment
// at which it may. There is one for each row of content. It holds no products: they name the placements that
// they are shown in.
class AbstractStorePlacement : public StoreActiveItemWithState<StorePlacementStateDTO> {
 public:
  ~AbstractStorePlacement() override;

  // What is saved of it.
  Event<> onChange;

  const AbstractStorePlacementDefinition& Definition() const { return *m_definition; }
  const std::string& id() const override { return m_definition->id(); }
  const Guid& guid() const override { return m_definition->guid(); }
  AbstractStoreActivationControl& ActivationControl() const override { return *m_activationControl; }

  StoreProducts GetProducts() const override;
  // With those of all placements inside it; what is shown in several comes once for each.
  StoreProducts GetProductsRecursive() const;
  // The highest priority first.
  std::vector<Ref<AbstractStorePlacement>> GetChildren() const;
  void AddChild(AbstractStorePlacement& placement);
  int32_t Priority() const;
  // This one, and those whose products it shows as well.
  std::vector<const AbstractStorePlacementDefinition*> ShownPlacements() const;
  // Null for one that is never filled anew.
  PlacementFeatureRefreshCycle* RefreshCycle() const;

  // With all placements inside it. Nothing while it isn't active.
  void RegisterSeen(SeenType type);
  DateTime DateSeen() const { return m_state ? m_state->m_dateSeen : DateTime(); }
  // Since it became active.
  bool IsSeen() const { return IsActive() && DateSeen() >= DateActivated(); }
  // Every second while it is active.
  void Evaluate();

  Ref<StorePlacementStateDTO> ToDto();
  void FromDto(const Ref<StorePlacementStateDTO>& state);

 protected:
  explicit AbstractStorePlacement(AbstractStorePlacementDefinition& definition);

 private:
  const Ref<AbstractStorePlacementDefinition> m_definition;
  std::vector<Weak<AbstractStorePlacement>> m_children;
  Ref<PlacementFeatureRefreshCycle> m_refreshCycle;
  Ref<AbstractStoreActivationControl> m_activationControl;
};

// One that is seen. The class of its row says whether that is a section, a popup or something else.
class PresenceStorePlacement final : public AbstractStorePlacement {
 public:
  explicit PresenceStorePlacement(PresencePlacementDefinition& definition)
      : AbstractStorePlacement(definition) {}
};

// A moment. Whoever knows that it has come invokes it.
class TriggerStorePlacement final : public AbstractStorePlacement {
 public:
  explicit TriggerStorePlacement(TriggerPlacementDefinition& definition)
      : AbstractStorePlacement(definition) {}

  // Before Invoke returns the store has made the offers that wait for it, and shown their popups. One that is
  // invoked within another is heard, but makes no offers of its own.
  Event<TriggerStorePlacement&, const Object*> onInvoke;
  void Invoke(const Object* data = nullptr);
  // The one that is being invoked, or null.
  static const TriggerStorePlacement* Invoked() { return s_invoked; }

 private:
  static inline const TriggerStorePlacement* s_invoked = nullptr;
};

}  // namespace mirrowen

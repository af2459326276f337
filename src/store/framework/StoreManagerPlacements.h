#pragma once

#include "store/framework/StoreManagerActiveComponent.h"
#include "store/framework/StorePlacement.h"

namespace mirrowen {

// Every placement of the content. When a trigger placement is invoked, the offers that wait for it are made.
class StoreManagerPlacements final : public StoreManagerActiveComponent, public Object {
 public:
  using StoreManagerActiveComponent::StoreManagerActiveComponent;

  void Initialize();
  void Load(const std::vector<Ref<StorePlacementStateDTO>>& states);
  void StartupEvaluation() { evaluateAtStart(); }
  void UpdateItems();
  std::vector<Ref<StorePlacementStateDTO>> GetAllStateDtos() const;

  std::vector<Ref<AbstractStorePlacement>> GetAllItems() const { return items<AbstractStorePlacement>(); }
  // Null when there is none.
  AbstractStorePlacement* GetPlacement(const std::string& id) const;
  AbstractStorePlacement* GetPlacement(const AbstractStorePlacementDefinition& definition) const;
  // For its owner: at once where nothing stands in the way, else as soon as its control allows it.
  void ActivateOrStartEvaluatingItem(AbstractStorePlacement& placement);
  void DeactivateItem(AbstractStorePlacement& placement);
  void InvokeTriggerPlacement(const std::string& id, const Object* data);

 private:
  void onInvoked(TriggerStorePlacement& placement, const Object* data);
  void activate(AbstractStoreActiveItem& placement) override;
  void deactivate(AbstractStoreActiveItem& placement) override;
};

}  // namespace mirrowen

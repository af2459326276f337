#pragma once

#include "store/framework/StoreManagerActiveComponent.h"
#include "store/framework/StorePresentationRule.h"

namespace mirrowen {

// Every presentation rule of the content. Who wants one before the store has started gets it in the store's
// first frame.
class StoreManagerPresentationRules final : public StoreManagerActiveComponent, public Object {
 public:
  using StoreManagerActiveComponent::EvaluateTrigger;
  using StoreManagerActiveComponent::StoreManagerActiveComponent;

  void Initialize();
  void Load(const std::vector<Ref<StorePresentationRuleStateDTO>>& states);
  void StartupEvaluation();
  void UpdateItems() { EvaluateConditions(); }
  void Destroy();
  // Of those that are active.
  std::vector<Ref<StorePresentationRuleStateDTO>> GetAllStateDto() const;

  // One that content doesn't have, in place of the one with the same guid.
  StorePresentationRule& AddDynamicRule(StorePresentationRuleDefinition& definition);
  std::vector<Ref<StorePresentationRule>> GetAllItems() const { return items<StorePresentationRule>(); }

  // Null when there is none.
  StorePresentationRule* GetItem(const Guid& guid) const {
    return static_cast<StorePresentationRule*>(find(guid));
  }
  StorePresentationRule* GetItem(const std::string& id) const {
    return static_cast<StorePresentationRule*>(find(id));
  }
  // For its owner: at once where nothing stands in the way, else as soon as its control allows it.
  void ActivateOrStartEvaluatingItem(StorePresentationRule& rule);
  void DeactivateItem(StorePresentationRule& rule);

  bool HasPendingRulesToActivate() const { return !m_pendingActivationRules.empty(); }
  void ActivatePendingRules();
  // A rule without anything on offer is over.
  void CheckAfterEvaluation(StorePresentationRule& rule);

 private:
  void add(StorePresentationRuleDefinition& definition);
  void activateNow(StorePresentationRule& rule);
  void activate(AbstractStoreActiveItem& rule) override;
  void deactivate(AbstractStoreActiveItem& rule) override;

  bool m_startupEvaluationProcessed = false;
  std::vector<Ref<StorePresentationRule>> m_pendingActivationRules;
};

}  // namespace mirrowen

#pragma once

#include "content/data/store/PresentationRuleDefinitions.h"
#include "engine/Event.h"
#include "save/records/player/StorePlacementStateRecords.h"
#include "store/framework/ActivationControl.h"
#include "store/framework/StoreHierarchyProductList.h"

namespace mirrowen {

// Products that come and go together, as their control decides. An event, or whoever else owns the rule, may
// give it a context: how long the offers last, and how they look.
class StorePresentationRule final : public StoreActiveItemWithState<StorePresentationRuleStateDTO> {
 public:
  explicit StorePresentationRule(StorePresentationRuleDefinition& definition);

  // One of its products has changed.
  Event<StorePresentationRule&> onChange;

  const StorePresentationRuleDefinition& Definition() const { return *m_definition; }
  const std::string& id() const override { return m_definition->id(); }
  const Guid& guid() const override { return m_definition->guid(); }
  StoreProducts GetProducts() const override { return m_productList.GetProducts(); }
  StoreProducts GetProductsRecursive() const { return m_productList.GetProductsRecursive(); }
  AbstractStoreActivationControl& ActivationControl() const override { return *m_activationControl; }
  bool RegisterAutomatic() const override { return m_definition->m_registeredAutomatically; }
  void OnProductChange(AbstractStoreProduct&) override { onChange.raise(*this); }

  // Null for none. The instance id is that of the live event that the rule ends with.
  void SetTargetContext(Object* context, const std::string& eventInstanceId);
  // Null while it has none, or one without an end. A rule that follows an event of its own, whoever owns it,
  // goes by the last run that is over.
  const IStoreDurationContext* DurationContext() const;

  // Content has changed since its products were chosen.
  bool PendingStructureChange() const { return m_state && m_state->m_stateChecksum != m_checksum; }
  void SetStructureKnown() { m_state->m_stateChecksum = m_checksum; }

  Ref<StorePresentationRuleStateDTO> ToDto();
  void FromDto(const Ref<StorePresentationRuleStateDTO>& state);
  const std::string& LiveOpInstanceId() const { return m_liveOpInstanceId; }
  void Destroy();

 protected:
  Ref<StorePresentationRuleStateDTO> CreateNewState() const override;
  void OnDeactivate() override;

 private:
  const Ref<StorePresentationRuleDefinition> m_definition;
  StoreHierarchyProductList m_productList{*this};
  std::string m_checksum;
  Ref<AbstractStoreActivationControl> m_activationControl;
  Weak<Object> m_targetContext;
  std::string m_liveOpInstanceId;
};

}  // namespace mirrowen

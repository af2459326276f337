/*
 * Holds a group of products under one activation control and carries their state to and from the
 * save. The product list is built from content first, and FromDto then lays the saved state over
 * it. A checksum of the content is kept beside the one in the state, and PendingStructureChange
 * compares the two.
 */
#include "store/framework/StorePresentationRule.h"

#include "content/framework/SkinReferences.h"
#include "save/records/player/StoreProductStateRecords.h"
#include "store/framework/AbstractStoreProduct.h"
#include "store/framework/StoreConstructors.h"
#include "store/framework/StoreHierarchyUtil.h"

namespace mirrowen {

StorePresentationRule::StorePresentationRule(StorePresentationRuleDefinition& definition)
    : m_definition(&definition),
      m_activationControl(StoreConstructors::MakeActivationControl(definition.m_activation.get(), *this)) {
  m_productList.ProcessProducts(definition.GetChildProducts());
  m_checksum = StoreHierarchyUtil::CreateProductChecksum(*this);
}

void StorePresentationRule::SetTargetContext(Object* context, const std::string& eventInstanceId) {
  m_targetContext = context;
  m_liveOpInstanceId = eventInstanceId;
  // A null context, or one without skins, leaves the products with the skin context that they
  // have.
  const auto* skins = dynamic_cast<const ISkinContextProvider*>(context);
  if (!skins) return;
  for (const Ref<AbstractStoreProduct>& product : GetProductsRecursive()) {
    product->SetSkinContext(skins->GetSkinContext());
    product->RegisterChange();
  }
}

const IStoreDurationContext* StorePresentationRule::DurationContext() const {
  return DurationContextOf(m_activationControl->DateRange(), m_targetContext.get());
}

Ref<StorePresentationRuleStateDTO> StorePresentationRule::CreateNewState() const {
  auto state = make<StorePresentationRuleStateDTO>();
  state->m_PresentationRuleDefinitionId = CmsId(*m_definition);
  // A new state starts with the current checksum, so it has no structure change pending.
  state->m_stateChecksum = m_checksum;
  return state;
}

void StorePresentationRule::OnDeactivate() {
  // The rule's own deactivation date has to be in the state by now, as its products take it over.
  // Those already inactive keep theirs.
  for (const Ref<AbstractStoreProduct>& product : GetProductsRecursive()) {
    if (product->IsActive()) product->Deactivate(m_state->m_dateDeactivated);
  }
}

Ref<StorePresentationRuleStateDTO> StorePresentationRule::ToDto() {
  if (!m_state) return nullptr;
  m_state->m_productStates = m_productList.ToDto();
  m_state->m_LiveOpInstanceId = m_liveOpInstanceId;
  return m_state;
}

void StorePresentationRule::FromDto(const Ref<StorePresentationRuleStateDTO>& state) {
  m_state = state;
  m_liveOpInstanceId = state->m_LiveOpInstanceId;
  if (state->m_InstanceId.empty()) state->m_InstanceId = Guid::unique();
  if (state->m_stateChecksum.empty()) {
    // Worked out from the saved state rather than copied from m_checksum, so a difference from
    // today's content still shows as pending.
    state->m_stateChecksum = StoreHierarchyUtil::CreateStateChecksum(*state);
  }
  m_productList.LoadFromDto(state->m_productStates);
}

void StorePresentationRule::Destroy() {
  m_productList.Destroy();
  markDestroyed();
}

}  // namespace mirrowen

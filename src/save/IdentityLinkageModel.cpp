/*
 * Copies the linkage state and the provider type unchanged between the model's fields and its save
 * record.
 */
#include "save/IdentityLinkageModel.h"

namespace mirrowen {

void IdentityLinkageModel::SaveSelf(IdentityLinkageDto& dto) {
  dto.m_linkageState = state;
  dto.m_providerType = providerType;
}

void IdentityLinkageModel::LoadSelf(const IdentityLinkageDto& dto) {
  state = dto.m_linkageState;
  providerType = dto.m_providerType;
}

}  // namespace mirrowen

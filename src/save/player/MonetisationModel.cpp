#include "save/player/MonetisationModel.h"

#include "save/records/player/MonetisationModelDto.h"
#include "save/records/player/PlayerModelDto.h"

namespace mirrowen {

void MonetisationModel::SetPresentationRuleStates(PresentationRuleStates states) {
  m_presentationRuleStates = std::move(states);
  RegisterChange();
}

void MonetisationModel::SetPlacementStates(PlacementStates states) {
  m_placementStates = std::move(states);
  RegisterChange();
}

void MonetisationModel::SaveToDto(PlayerModelDto& dto) {
  dto.m_monetisation = make<MonetisationModelDto>();
  dto.m_monetisation->m_presentationRuleStates = m_presentationRuleStates;
  dto.m_monetisation->m_placementStates = m_placementStates;
}

void MonetisationModel::LoadFromDto(const PlayerModelDto& dto) {
  const Ref<MonetisationModelDto> saved =
      dto.m_monetisation ? dto.m_monetisation : make<MonetisationModelDto>();
  m_presentationRuleStates = saved->m_presentationRuleStates;
  m_placementStates = saved->m_placementStates;
}

}  // namespace mirrowen

#include "save/player/MonetisationModel.h"

#include <algorithm>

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

bool MonetisationModel::IsTransactionGranted(const std::string& id) const {
  return std::ranges::count(m_grantedTransactions, id) > 0;
}

void MonetisationModel::AddGrantedTransaction(const std::string& id) {
  constexpr size_t Kept = 100;
  if (m_grantedTransactions.size() >= Kept) m_grantedTransactions.erase(m_grantedTransactions.begin());
  m_grantedTransactions.push_back(id);
  RegisterChange();
}

void MonetisationModel::ForgetGrantedTransaction(const std::string& id) {
  if (std::erase(m_grantedTransactions, id) > 0) RegisterChange();
}

void MonetisationModel::SaveToDto(PlayerModelDto& dto) {
  dto.m_monetisation = make<MonetisationModelDto>();
  dto.m_monetisation->m_presentationRuleStates = m_presentationRuleStates;
  dto.m_monetisation->m_placementStates = m_placementStates;
  dto.m_monetisation->m_grantedTransactions = m_grantedTransactions;
}

void MonetisationModel::LoadFromDto(const PlayerModelDto& dto) {
  const Ref<MonetisationModelDto> saved =
      dto.m_monetisation ? dto.m_monetisation : make<MonetisationModelDto>();
  m_presentationRuleStates = saved->m_presentationRuleStates;
  m_placementStates = saved->m_placementStates;
  m_grantedTransactions = saved->m_grantedTransactions;
}

}  // namespace mirrowen

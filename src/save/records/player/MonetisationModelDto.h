/*
 * Groups what the store saves for a player: the states of presentation rules and placements, and
 * the transactions already granted.
 */
#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

class MonetisationRegistryDto;
class StorePlacementStateDTO;
class StorePresentationRuleStateDTO;

class MonetisationModelDto : public VeskItem {
 public:
  // Deprecated in the field list, unlike the other three members.
  Ref<MonetisationRegistryDto> m_registry;
  std::vector<Ref<StorePresentationRuleStateDTO>> m_presentationRuleStates;
  std::vector<Ref<StorePlacementStateDTO>> m_placementStates;
  std::vector<std::string> m_grantedTransactions;
  MIRROWEN_RECORD(MonetisationModelDto, VeskItem)
};

}  // namespace mirrowen

#include "save/player/PendingMetaRewardModel.h"

#include <algorithm>

#include "save/records/player/PlayerModelDto.h"

namespace mirrowen {

void PendingMetaRewardModel::AddPendingReward(const Ref<PendingMetaRewardItemDto>& item) {
  m_itemsList.push_back(item);
  onItemAdded.raise(*item);
  RegisterChange();
}

void PendingMetaRewardModel::SetRewardAsClaimed(const PendingMetaRewardItemDto& item) {
  const auto found =
      std::ranges::find_if(m_itemsList, [&](const auto& known) { return known.get() == &item; });
  if (found != m_itemsList.end()) m_itemsList.erase(found);
  RegisterChange();
}

void PendingMetaRewardModel::SaveToDto(PlayerModelDto& dto) {
  dto.m_pendingMetaRewards = make<PendingMetaRewardsDto>();
  dto.m_pendingMetaRewards->m_items = m_itemsList;
}

void PendingMetaRewardModel::LoadFromDto(const PlayerModelDto& dto) {
  m_itemsList.clear();
  if (dto.m_pendingMetaRewards) m_itemsList = dto.m_pendingMetaRewards->m_items;
  std::erase(m_itemsList, nullptr);
}

}  // namespace mirrowen

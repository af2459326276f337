#include "save/registry/LiveOpsRegistryModel.h"

#include <algorithm>
#include <iterator>

#include "save/records/economy/LiveOpResultRecords.h"
#include "save/records/economy/LiveOpsSaveRootRecords.h"
#include "save/records/player/RegistrySaveRecords.h"

namespace mirrowen {

void LiveOpsRegistryModel::AddLiveOpEventResult(const Ref<AbstractLiveOpResultDto>& result) {
  if (const auto* known = GetLiveOpEventResult(result->m_liveOpId, result->m_occurrenceId)) {
    std::erase(m_liveOpResults, known);
  }
  m_liveOpResults.push_back(result);
  RegisterChange();
}

std::vector<Ref<AbstractLiveOpResultDto>> LiveOpsRegistryModel::GetLiveOpEventResults(
    const CmsId& liveOpId) const {
  std::vector<Ref<AbstractLiveOpResultDto>> results;
  std::ranges::copy_if(
      m_liveOpResults, std::back_inserter(results), [&](const auto& r) { return r->m_liveOpId == liveOpId; });
  return results;
}

AbstractLiveOpResultDto* LiveOpsRegistryModel::GetLiveOpEventResult(const CmsId& liveOpId,
                                                                    const std::string& occurrenceId) const {
  for (const auto& result : m_liveOpResults) {
    if (result->m_liveOpId == liveOpId && result->m_occurrenceId == occurrenceId) return result.get();
  }
  return nullptr;
}

AbstractLiveOpResultDto* LiveOpsRegistryModel::GetLatestLiveOpEventResult(const CmsId& liveOpId,
                                                                          const CmsId& themeId) const {
  for (auto result = m_liveOpResults.rbegin(); result != m_liveOpResults.rend(); ++result) {
    const bool hasTheme = !themeId.IsValid() || (*result)->m_themeId == themeId;
    if ((*result)->m_liveOpId == liveOpId && hasTheme) return result->get();
  }
  return nullptr;
}

AbstractLiveOpResultDto* LiveOpsRegistryModel::GetLiveOpEventLegacyResult(const CmsId& scheduleId,
                                                                          int32_t trackingId) const {
  for (const auto& result : m_liveOpResults) {
    if (result->m_legacyScheduleId == scheduleId && result->m_trackingId == trackingId) return result.get();
  }
  return nullptr;
}

std::vector<Ref<LiveOpsPersistentDataDto>> LiveOpsRegistryModel::GetPersistentData() const {
  std::vector<Ref<LiveOpsPersistentDataDto>> known;
  std::ranges::copy_if(m_persistentData, std::back_inserter(known), [](const auto& data) {
    return data && data->m_eventId.IsValid();
  });
  return known;
}

void LiveOpsRegistryModel::Reset() {
  m_liveOpResults.clear();
  m_persistentData.clear();
}

void LiveOpsRegistryModel::SaveToDto(RegistryModelDto& dto) {
  dto.m_liveOps = make<LiveOpsRegistryModelDto>();
  dto.m_liveOps->m_eventResults = m_liveOpResults;
  dto.m_liveOps->m_persistentEventData = m_persistentData;
}

void LiveOpsRegistryModel::LoadFromDto(const RegistryModelDto& dto) {
  Reset();
  if (!dto.m_liveOps) return;
  m_persistentData = dto.m_liveOps->m_persistentEventData;
  // Without these two nobody can find a result.
  std::ranges::copy_if(dto.m_liveOps->m_eventResults, std::back_inserter(m_liveOpResults), [](const auto& r) {
    return r && r->m_liveOpId.IsValid() && r->m_eventDefinitionId.IsValid();
  });
}

}  // namespace mirrowen

/*
 * Looks up, adds and prunes the stored results of live events. Lookups walk the one saved list
 * from front to back, except the search for the latest, which walks it backwards; this works
 * because a new result goes to the end. A result is identified by its live op id and occurrence id
 * together, and adding one replaces the entry with the same pair. Pointers handed out do not own
 * their result, so they should not be kept across such a replacement.
 */
#include "save/registry/LiveOpsRegistryModel.h"

#include <algorithm>
#include <iterator>

namespace mirrowen {

void LiveOpsRegistryModel::AddLiveOpEventResult(const Ref<AbstractLiveOpResultDto>& result) {
  if (const auto* known = GetLiveOpEventResult(result->m_liveOpId, result->m_occurrenceId)) {
    // The old entry is removed rather than overwritten, so the replacement moves to the end and
    // counts as the latest.
    std::erase(m_record->m_eventResults, known);
  }
  edit().m_eventResults.push_back(result);
}

std::vector<Ref<AbstractLiveOpResultDto>> LiveOpsRegistryModel::GetLiveOpEventResults(
    const CmsId& liveOpId) const {
  std::vector<Ref<AbstractLiveOpResultDto>> results;
  std::ranges::copy_if(GetLiveOpResults(), std::back_inserter(results), [&](const auto& result) {
    return result->m_liveOpId == liveOpId;
  });
  return results;
}

AbstractLiveOpResultDto* LiveOpsRegistryModel::GetLiveOpEventResult(const CmsId& liveOpId,
                                                                    const std::string& occurrenceId) const {
  for (const auto& result : GetLiveOpResults()) {
    if (result->m_liveOpId == liveOpId && result->m_occurrenceId == occurrenceId) return result.get();
  }
  return nullptr;
}

AbstractLiveOpResultDto* LiveOpsRegistryModel::GetLatestLiveOpEventResult(const CmsId& liveOpId,
                                                                          const CmsId& themeId) const {
  for (auto result = GetLiveOpResults().rbegin(); result != GetLiveOpResults().rend(); ++result) {
    const bool hasTheme = !themeId.IsValid() || (*result)->m_themeId == themeId;
    if ((*result)->m_liveOpId == liveOpId && hasTheme) return result->get();
  }
  return nullptr;
}

AbstractLiveOpResultDto* LiveOpsRegistryModel::GetLiveOpEventLegacyResult(const CmsId& scheduleId,
                                                                          int32_t trackingId) const {
  for (const auto& result : GetLiveOpResults()) {
    if (result->m_legacyScheduleId == scheduleId && result->m_trackingId == trackingId) return result.get();
  }
  return nullptr;
}

std::vector<Ref<LiveOpsPersistentDataDto>> LiveOpsRegistryModel::GetPersistentData() const {
  std::vector<Ref<LiveOpsPersistentDataDto>> known;
  std::ranges::copy_if(saved().m_persistentEventData, std::back_inserter(known), [](const auto& data) {
    // Filters only the copy; entries without a valid event id stay in the record.
    return data->m_eventId.IsValid();
  });
  return known;
}

// Without these two nobody can find a result.
void LiveOpsRegistryModel::mend(LiveOpsRegistryModelDto& record) {
  // One invalid id of the two is enough to drop an entry.
  std::erase_if(record.m_eventResults, [](const auto& result) {
    return !result->m_liveOpId.IsValid() || !result->m_eventDefinitionId.IsValid();
  });
}

}  // namespace mirrowen

/*
 * Removes repeated entries from the live op data of a registry save. The 0.45.0 step merges the
 * persistent data by event id and then keeps the first of the results that agree in all the fields
 * isSameResult compares. Both lists are built anew and then put in place of the old ones, which
 * drops null entries as well.
 */
#include <algorithm>

#include "foundation/CollectionUtil.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "save/records/economy/LiveOpsSaveRootRecords.h"
#include "save/records/player/PendingMetaRewardRecords.h"
#include "save/records/player/RegistrySaveRecords.h"
#include "save/upgrades/SaveUpgrade.h"

namespace mirrowen {

// Two invalid ids count as the same, so results that both lack an id can still match.
static bool isSameId(const CmsId& a, const CmsId& b) { return a == b || (!a.IsValid() && !b.IsValid()); }

// Compares what tells one run of an event from another, not what the player achieved in it:
// m_milestoneReached, for one, is not looked at.
static bool isSameResult(const AbstractLiveOpResultDto& a, const AbstractLiveOpResultDto& b) {
  return a.m_deprecated_eventId == b.m_deprecated_eventId &&
         a.m_deprecated_definitionId == b.m_deprecated_definitionId &&
         a.m_deprecated_scheduleId == b.m_deprecated_scheduleId && isSameId(a.m_liveOpId, b.m_liveOpId) &&
         isSameId(a.m_themeId, b.m_themeId) && isSameId(a.m_eventDefinitionId, b.m_eventDefinitionId) &&
         isSameId(a.m_legacyScheduleId, b.m_legacyScheduleId) && a.m_startTime == b.m_startTime &&
         a.m_endTime == b.m_endTime && a.m_trackingId == b.m_trackingId &&
         a.m_occurrenceId == b.m_occurrenceId && a.m_scheduleTemplateId == b.m_scheduleTemplateId;
}

// One entry for each family of events, with all that was seen of it.
static std::vector<Ref<LiveOpsPersistentDataDto>> joined(
    const std::vector<Ref<LiveOpsPersistentDataDto>>& all) {
  std::vector<Ref<LiveOpsPersistentDataDto>> kept;
  for (const auto& data : all) {
    if (!data) continue;
    // Without a valid id there is no telling which event the entry belongs to, so it is kept as it
    // is and not merged.
    if (!data->m_eventId.IsValid()) {
      kept.push_back(data);
      continue;
    }
    auto known = std::ranges::find_if(kept, [&](const auto& k) { return k->m_eventId == data->m_eventId; });
    if (known == kept.end()) {
      // The iterator is taken from insert, because growing the list can invalidate the earlier
      // one. The new entry gets cutscene data at once, so the code below can use it unchecked.
      known = kept.insert(kept.end(), make<LiveOpsPersistentDataDto>());
      (*known)->m_eventId = data->m_eventId;
      (*known)->m_cutsceneData = make<LiveOpCutsceneDataDto>();
    }
    if (!data->m_cutsceneData) continue;
    auto& viewed = (*known)->m_cutsceneData->m_viewedCutscenes;
    // Entries for one event with the cutscenes {a} and {a, b} end as a single entry with {a, b},
    // in the order in which they were first met.
    for (const std::string& cutscene : data->m_cutsceneData->m_viewedCutscenes) {
      if (!contains(viewed, cutscene)) viewed.push_back(cutscene);
    }
  }
  return kept;
}

// A former version could note the same event more than once.
static void RegistryModelUpgrade_0_45_0(RegistryModelDto& registry) {
  if (!registry.m_liveOps) return;
  registry.m_liveOps->m_persistentEventData = joined(registry.m_liveOps->m_persistentEventData);
  std::vector<Ref<AbstractLiveOpResultDto>> kept;
  for (const auto& result : registry.m_liveOps->m_eventResults) {
    const auto isSame = [&](const auto& other) { return isSameResult(*other, *result); };
    // The null check has to come first, since isSame dereferences the result. The kept ones are
    // never null for the same reason.
    if (result && std::ranges::none_of(kept, isSame)) kept.push_back(result);
  }
  registry.m_liveOps->m_eventResults = std::move(kept);
}

void registerRegistryUpgrades() {
  static constexpr SaveUpgrade<RegistryModelDto> upgrades[] = {{"0.45.0", RegistryModelUpgrade_0_45_0}};
  registerUpgrades(upgrades);
}

}  // namespace mirrowen

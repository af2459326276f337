#pragma once

#include "content/framework/CmsId.h"
#include "save/KeptSubModel.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "save/records/economy/LiveOpsSaveRootRecords.h"
#include "save/records/player/RegistrySaveRecords.h"

namespace mirrowen {

// How past live events ended, and what each family of events keeps from one run to the next.
class LiveOpsRegistryModel final : public KeptSubModel<&RegistryModelDto::m_liveOps> {
 public:
  // In place of the result that the same run of the event has already.
  void AddLiveOpEventResult(const Ref<AbstractLiveOpResultDto>& result);
  // The oldest first.
  const std::vector<Ref<AbstractLiveOpResultDto>>& GetLiveOpResults() const { return saved().m_eventResults; }
  std::vector<Ref<AbstractLiveOpResultDto>> GetLiveOpEventResults(const CmsId& liveOpId) const;
  // Null where there is none.
  AbstractLiveOpResultDto* GetLiveOpEventResult(const CmsId& liveOpId, const std::string& occurrenceId) const;
  // An invalid theme stands for any.
  AbstractLiveOpResultDto* GetLatestLiveOpEventResult(const CmsId& liveOpId, const CmsId& themeId = {}) const;
  AbstractLiveOpResultDto* GetLiveOpEventLegacyResult(const CmsId& scheduleId, int32_t trackingId) const;

  // Only those of a known event.
  std::vector<Ref<LiveOpsPersistentDataDto>> GetPersistentData() const;
  // Saved with the next change.
  void SetPersistentData(std::vector<Ref<LiveOpsPersistentDataDto>> data) {
    m_record->m_persistentEventData = std::move(data);
  }

 private:
  void mend(LiveOpsRegistryModelDto& record) override;
};

}  // namespace mirrowen

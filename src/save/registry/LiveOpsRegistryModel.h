#pragma once

#include "content/framework/CmsId.h"
#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

class AbstractLiveOpResultDto;
class LiveOpsPersistentDataDto;
class RegistryModelDto;

// How past live events ended, and what each family of events keeps from one run to the next.
class LiveOpsRegistryModel final : public AbstractPersistentSubModel<RegistryModelDto> {
 public:
  // In place of the result that the same run of the event has already.
  void AddLiveOpEventResult(const Ref<AbstractLiveOpResultDto>& result);
  // The oldest first.
  const std::vector<Ref<AbstractLiveOpResultDto>>& GetLiveOpResults() const { return m_liveOpResults; }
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
    m_persistentData = std::move(data);
  }

  void Reset() override;
  void SaveToDto(RegistryModelDto& dto) override;
  void LoadFromDto(const RegistryModelDto& dto) override;

 private:
  std::vector<Ref<AbstractLiveOpResultDto>> m_liveOpResults;
  std::vector<Ref<LiveOpsPersistentDataDto>> m_persistentData;
};

}  // namespace mirrowen

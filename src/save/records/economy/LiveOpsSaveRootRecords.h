#pragma once

#include "content/framework/CmsId.h"
#include "content/framework/VeskItem.h"

namespace mirrowen {

class AbstractLiveOpResultDto;
class LiveOpCutsceneDataDto;
class LiveOpEventDto;
class LiveOpExecutionRecord;
class LiveOpsPersistentDataDto;

// The running events. What outlasts an event lives in the registry save; older saves had it here.
class LiveOpsModelDto : public VeskItem {
 public:
  std::vector<Ref<LiveOpEventDto>> m_activeEvents;
  std::vector<Ref<LiveOpExecutionRecord>> m_executedEvents;
  bool m_hasSeenTutorial = false;
  std::vector<Ref<AbstractLiveOpResultDto>> m_eventResults;
  std::vector<Ref<LiveOpsPersistentDataDto>> m_persistentEventData;
  MIRROWEN_RECORD(LiveOpsModelDto, VeskItem)
};

// What one family of events keeps from one run to the next.
class LiveOpsPersistentDataDto : public VeskItem {
 public:
  CmsId m_eventId;
  Ref<LiveOpCutsceneDataDto> m_cutsceneData;
  MIRROWEN_RECORD(LiveOpsPersistentDataDto, VeskItem)
};

}  // namespace mirrowen

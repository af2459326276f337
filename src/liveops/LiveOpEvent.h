#pragma once

#include <memory>
#include <string>

#include "content/data/liveops/IContentGateProvider.h"
#include "content/data/liveops/INotificationSource.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "liveops/AbstractLiveOpPhase.h"
#include "liveops/ILiveOpEvent.h"
#include "liveops/LiveOpScheduleOccurrence.h"
#include "liveops/features/FeatureProcessorWrapper.h"

namespace mirrowen {

class LiveOpEventBoard;
class LiveOpEventDto;

// A run of an event that its content describes, on one of the dates for which it was delivered. It owns its
// phases, its features and its board, and is what saves them.
class LiveOpEvent final : public Object,
                          public ILiveOpEvent,
                          public IContentGateProvider,
                          public INotificationSource,
                          public IScheduledObject {
 public:
  LiveOpEvent(Ref<LiveOpScheduleOccurrence> occurrence, Ref<LiveOpEventDefinition> definition);
  ~LiveOpEvent() override;

  Event<> onAllLogicFinished;

  const LiveOpEventDefinition& eventDefinition() const override { return *m_eventDefinition; }
  LiveOpScheduleOccurrence& schedule() const { return *m_schedule; }
  std::string instanceId() const override { return m_instanceId; }
  // Makes it a new run, of which nobody has heard.
  void SetNewRun(const Guid& session);

  DateTime GetStartDate() const override { return m_schedule->StartTime(); }
  DateTime GetEndDate() const override { return m_schedule->EndTime(); }
  DateTime StartTime() const override { return GetStartDate(); }
  DateTime EndTime() const override { return GetEndDate(); }
  DateTime GetTimerDate() const override;
  std::string NotificationSourceId() const override { return m_schedule->NotificationSourceId(); }

  const std::vector<Ref<AbstractLiveOpPhase>>& phases() const { return m_phases; }
  std::vector<ILiveOpPhase*> GetAllPhases() const override;
  AbstractLiveOpPhase* GetCurrentPhase() const override { return m_currentPhase; }
  // Null after the last one.
  AbstractLiveOpPhase* GetNextPhase() const;
  void SetPhase(AbstractLiveOpPhase& phase);

  FeatureProcessorWrapper& features() const { return *m_featureProcessors; }
  // Makes them anew, by the conditions that hold now. They go on from where they were.
  void Reinitialise();
  int32_t GetBreadcrumbNotifications() const override;
  bool isEndOfContentEvent() const override { return m_schedule->ContentGate() >= 0; }
  // The story waits where it was when the event began.
  bool HasStoryContentGateDefined() const override { return m_schedule->ContentGate() > 0; }
  int StoryContentGate() const override { return m_schedule->ContentGate(); }
  IBoardOwner* board() const override;
  // The board, with the game's other boards.
  void CreateBoard();

  // Something is to be shown, or is being shown.
  bool HasPendingAction() const { return m_currentPhase && m_currentPhase->actionControl.HasPendingAction(); }
  bool IsProcessingAction() const { return m_currentPhase && m_currentPhase->HasCurrentAction(); }

  // What other screens show of it comes and goes with it.
  void Activate();
  void Deactivate();
  void OnEventEnd();
  // How it ended for the player; null when he never began to play it.
  Ref<AbstractLiveOpResultDto> GetResult() const;

  Ref<LiveOpEventDto> ToDto() const;
  void FromDto(const LiveOpEventDto& record);

 protected:
  std::vector<Object*> featureObjects() const override;

 private:
  void makeFeatures();

  const Ref<LiveOpScheduleOccurrence> m_schedule;
  const Ref<LiveOpEventDefinition> m_eventDefinition;
  std::string m_instanceId;
  Guid m_startSession;
  Ref<LiveOpEventBoard> m_board;
  std::vector<Ref<AbstractLiveOpPhase>> m_phases;
  AbstractLiveOpPhase* m_currentPhase = nullptr;
  Ref<FeatureProcessorWrapper> m_featureProcessors;
};

}  // namespace mirrowen

#pragma once

#include "content/data/liveops/TrackerFeatureDefinitions.h"
#include "liveops/ILiveOpGoal.h"
#include "liveops/features/AbstractLiveOpFeature.h"
#include "meta/hud/FeedbackCells.h"

namespace mirrowen {

// Tells the player how far he is with each score, in a small note wherever he is just then.
class FeedbackCellLiveOpFeature final : public LiveOpFeature<FeedbackCellLiveOpFeatureDefiniiton>,
                                        public IFeedbackCellNotifier {
 public:
  using LiveOpFeature::LiveOpFeature;

  void Initialize() override;
  void Activate() override;

  // What the player works on: after the last of the event's goals, those of its bonus bank. Or null.
  ILiveOpGoal* goal() const;
  Guid GetCellTemplate() const override;

 private:
  std::vector<ILiveOpFeatureGoalProvider*> m_goalProviders;
};

}  // namespace mirrowen

#pragma once

#include <optional>

#include "liveops/screens/LiveOpPhasePopups.h"
#include "liveops/screens/LiveOpView.h"
#include "meta/map/PrizePreview.h"

namespace mirrowen {

// "2.4B": in thousands of millions.
std::string ConvertGoalTotalToShorthand(int64_t total);

// How far all players together are. Their light rises in a mask as high as its upper anchor says, and a sign
// beside it tells of the milestone that comes next.
class LiveOpCommunityGoalProgressBar final : public LiveOpView {
 public:
  static const ComponentType Type;

  // As it was at that moment, whatever has come since.
  void SetForcedScore(int64_t score);

  Weak<RectTransform> m_barFillRectMask, m_currentGoalRectTransform;
  // Glows where the light ends, until it has reached the top.
  Weak<SceneObject> m_barFillEdge;
  float m_currentProgressMinYPos = 0, m_currentProgressMaxYPos = 0;
  Weak<Label> m_currentGoalText, m_currentProgressText, m_totalGoalText;
  // What the player gave himself; or, until the goal is done, what all have given and what they need for the
  // next milestone: "1200000/2000000".
  Weak<Label> m_progressText1;
  bool m_showRequiredGoalTargetAmount = false;

 protected:
  void Refresh() override;

 private:
  std::string GetGoalProgressString() const;

  std::optional<int64_t> m_forcedScore;
};

// While the event is on: the light, the player's own goals, and ways to take part in more than points.
class CommunityGoalRunningPopup final : public AbstractLiveOpPhasePopup {
 public:
  static const ComponentType Type;

  void OnMissionButton();
  // Shows the last milestone's prize for the town in its place.
  void OnCommunityInfoButton();
  void OnShareYourStoryButton();
  void OnOpenActionToolkitButton();

  Weak<SceneObject> m_shareYourStoryBreadcrumb, m_actionToolkitBreadcrumb;
  // There for who has something to see, or somebody to write to.
  Weak<SceneObject> m_communityInfoButton, m_shareYourStoryButton;

 protected:
  void OnInitialise() override;
  void DoShow() override;

 private:
  const Ref<PrizePreview> m_preview = make<PrizePreview>();
};

// Another milestone is reached.
class CommunityGoalMilestonePopup final : public AbstractLiveOpPhasePopup {
 public:
  static const ComponentType Type;
  Weak<LiveOpCommunityGoalProgressBar> m_communityGoalProgressBar;
  Weak<Label> m_funFactText;

 protected:
  void OnInitialise() override;
  Visit visit() const override { return {"com_milestone"}; }
};

// Something worth knowing comes with it, where it doesn't stand there already.
class CommunityGoalFunFactPopup final : public AbstractLiveOpPhasePopup {
 public:
  static const ComponentType Type;
  Weak<Label> m_funFactText;

 protected:
  void OnInitialise() override;
  Visit visit() const override { return {"fun"}; }
};

// What the event is for, how far everybody has brought it, and where to read more.
class CommunityGoalMissionPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;
  void OpenUrl();

  // One of them is shown, as there is such a page or not.
  Weak<SceneObject> m_openButton, m_doneButton;

 protected:
  void DoShow() override;
};

}  // namespace mirrowen

#pragma once

#include <optional>

#include "foundation/EventDispatcher.h"
#include "foundation/IManager.h"
#include "meta/IProgressionManager.h"
#include "meta/story/ExperienceProgressionTimeline.h"
#include "meta/story/StoryProgressionTimeline.h"
#include "state/progression/ProgressionEvaluator.h"

namespace mirrowen {

class CustomerConfig;

// Where the player stands, for analytics.
struct ProgressionValues {
  int32_t gameDay = 0, task = 0, level = 0, openTasks = 0;
  float xpPercentToNextLevel = 0;
};

// On the meta game's bus: a step was taken, or the player stands somewhere else.
struct ProgressionChangedEvent : IEvent {
  Weak<ProgressionTimeline> timeline;
  Weak<ProgressionNode> node;
};

// There, too: something that a timeline has brought along never holds again for this player.
struct ProgressionResponderDisabledEvent : IEvent {};

// The player's progress: the story and the levels. Keeps both saved, and lets conditions about them look
// again.
class ProgressionManager final : public IManager, public IProgressionManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override;
  void UnsubscribeFromEvents() override;
  void Destroy() override;

  // Both are there from Initialize to Destroy.
  ExperienceProgressionTimeline* playerLevel() const { return m_playerLevel.get(); }
  StoryProgressionTimeline* storyProgressionPath() const { return m_story.get(); }

  // Of both timelines.
  Event<ProgressionTimeline&, ProgressionNode*> onChange;
  Event<ProgressionTimeline&, ProgressionResponder&, ProgressionNode&, ProgressionStep> onResponderActivated;
  Event<ProgressionTimeline&, ProgressionResponder&, ProgressionNode&, ProgressionStep>
      onResponderDeactivated;

  void EvaluateAll();
  // From 0.
  std::optional<int32_t> TryGetCurrentPlayerLevel() const;
  ProgressionValues GetProgressionValues() const;
  // Who visits the town now.
  CustomerConfig* GetActiveCustomerConfig() const;

  // The package of assets that the story needs for the current day, or with `advance` for where the next step
  // leads; INT32_MAX for none.
  int32_t CalculatePackageIndexOfStory(bool advance) const;
  int32_t CalculateRequiredPackageIndex() const { return CalculatePackageIndexOfStory(false); }
  // False when the next step has to wait for a package; the player was asked to fetch it.
  bool RequireStoryAssets() const;

  // For support and repairs: "3.2".
  void ForceProgressionToAddress(std::string requestedAddress);

  const ProgressionNode* currentPlayerLevel() const override;
  const ProgressionNode* currentStoryNode() const override;
  const ProgressionNode* GetStoryNodeFromAddress(const std::string& address) const override;

 private:
  void load();
  void saveLevel();
  void saveStory();

  Ref<ProgressionEvaluator> m_evaluator;
  Ref<ExperienceProgressionTimeline> m_playerLevel;
  Ref<StoryProgressionTimeline> m_story;
};

}  // namespace mirrowen

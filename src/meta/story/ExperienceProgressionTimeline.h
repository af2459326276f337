#pragma once

#include "content/data/orders/PlayerLevels.h"
#include "content/data/rewards/RewardItem.h"
#include "state/progression/ProgressionPath.h"

namespace mirrowen {

// A level of the player.
class ExperienceProgressionNode : public ProgressionNode {
 public:
  int32_t playerLevel() const { return index + 1; }  // from 1
  // What completes it; nothing does behind the last level.
  int32_t experience() const;
  Rewards rewardItems() const;
  int32_t concurrentOrders() const;
  PlayerLevelProceduralOrderMode proceduralOrders() const;

 private:
  const PlayerLevelDefinition* level() const;
};

class ExperienceProgressionEndNode final : public ExperienceProgressionNode {
 public:
  bool isEndOfPath() const override { return true; }
};

// The player's way through the levels. A level starts when its rewards were given, and completes when the
// game says that there is enough experience.
class ExperienceProgressionPath final : public ProgressionPath {
 public:
  ExperienceProgressionPath();

  ExperienceProgressionNode* currentNode() const override {
    return static_cast<ExperienceProgressionNode*>(ProgressionPath::currentNode());
  }
  // Before an evaluation: the index of the level where the player stands, from 0.
  void SetProgression(int32_t level, ProgressionStep step, std::vector<Guid> disabledResponders);

 protected:
  bool canBeAutomatic(ProgressionStep step, const ProgressionNode&) const override {
    return step == ProgressionStep::Unlocked;
  }
  ProgressionNode* savedNode() const override;
  ProgressionStep savedStep() const override { return m_step; }
  void onMoved(ProgressionNode& node) override;
  void onStepTaken(ProgressionStep step, ProgressionNode&) override { m_step = step; }

 private:
  int32_t m_level = 0;
  ProgressionStep m_step = ProgressionStep::Unlocked;
};

class ExperienceProgressionTimeline final : public ProgressionTimeline {
 public:
  explicit ExperienceProgressionTimeline(Ref<const ProgressionFrameworkItemIndex> types)
      : ProgressionTimeline(make<ExperienceProgressionPath>(), std::move(types)) {}

  ExperienceProgressionPath& path() const {
    return static_cast<ExperienceProgressionPath&>(ProgressionTimeline::path());
  }

 protected:
  const IProgressionTimelineDefinition& GetDefinition() const override;
};

void addExperienceNodes(ProgressionFrameworkItemIndex& types);

}  // namespace mirrowen

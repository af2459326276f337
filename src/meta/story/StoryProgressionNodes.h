#pragma once

#include "content/data/rewards/RewardItem.h"
#include "content/data/story/StoryProgression.h"
#include "state/progression/ProgressionNode.h"
#include "state/progression/StoryProgressionNodeAddress.h"

namespace mirrowen {

class GoalIntroProgressionNode;
class GoalOutroProgressionNode;
class GoalProgressionNode;
class MapUpgradeDefinition;
class MapUpgradeOption;
class ProgressionFrameworkItemIndex;

// A node of the story: a day, or something of a day.
class AbstractStoryProgressionNode : public ProgressionNode {
 public:
  std::string title() const;
  Rewards rewardItems() const;
  CutsceneDefinition* cutscene() const;
  VeskAssetReferenceWrapper* icon() const;
  virtual int32_t coinCost() const;
  // Waits for another node, which may be a level.
  virtual bool isBlocked() const;
  // What the player has for it. Coins that still fly to their counter don't count yet.
  bool isAffordable() const;
  // Of its price, "17/40". Empty for what costs nothing.
  std::string savings() const;

  // What the node is called within its parent: "3", "Intro".
  virtual std::string saveId() const = 0;
  virtual StoryProgressionNodeAddress address() const;
  std::string ToString() const override { return address().ToString(); }
  // The day that it belongs to, from 1; -1 for none.
  virtual int32_t gameDay() const;

 protected:
  // Null for nodes that no content stands behind.
  const IStoryProgressionDefinition* story() const;
};

// The nodes that are counted: days, and the tasks of a day.
class NumberedStoryNode : public AbstractStoryProgressionNode {
 public:
  std::string saveId() const override { return std::to_string(number); }
  int32_t number = 0;  // from 1
};

// A day. Its tasks are its children, between an intro and an outro where it has them.
class GoalProgressionNode final : public NumberedStoryNode {
 public:
  int32_t gameDay() const override { return number; }
  // Null where the day has none.
  GoalIntroProgressionNode* GetIntroNode() const;
  GoalOutroProgressionNode* GetOutroNode() const;
  bool hasIntro() const { return GetIntroNode(); }
  bool hasOutro() const { return GetOutroNode(); }
  std::vector<ProgressionResponderDefinition*> responderDefinitions() const override;
};

// A task, or how a day begins or ends. Its cutscene may let the player decorate a place in town: the upgrade.
class IGoalChildNode : public NumberedStoryNode {
 public:
  GoalProgressionNode* parent() const;
  CharacterDefinition* referenceCharacter() const;
  MapObjectDefinition* referenceObject() const;
  MapUpgradeDefinition* upgrade() const;
  MapUpgradeOption* upgradeVariant() const;

 protected:
  // What it costs while no more days follow.
  int32_t costOfFinalDay() const;
};

class GoalIntroProgressionNode final : public IGoalChildNode {
 public:
  std::string saveId() const override { return "Intro"; }
};

class TaskProgressionNode final : public IGoalChildNode {
 public:
  int32_t coinCost() const override { return costOfFinalDay(); }
};

class GoalOutroProgressionNode final : public IGoalChildNode {
 public:
  std::string saveId() const override { return "Outro"; }
  int32_t coinCost() const override { return costOfFinalDay(); }
};

// Behind the last day. The player has come there, and nothing is left to do.
class StoryEndProgressionNode final : public NumberedStoryNode {
 public:
  bool isEndOfPath() const override { return true; }
  ProgressionStep allCompletedSteps() const override;
  ProgressionStep completedStep() const override { return ProgressionStep::Unlocked; }
  bool isBlocked() const override { return true; }
  int32_t gameDay() const override { return number; }
};

// Where the player waits for a day that may not be played yet.
class StoryGateProgressionNode final : public AbstractStoryProgressionNode {
 public:
  void SetGateProxy(AbstractStoryProgressionNode& node);
  AbstractStoryProgressionNode* proxyNode() const { return m_proxyNode.get(); }

  bool isEndOfPath() const override { return true; }
  std::string saveId() const override;
  StoryProgressionNodeAddress address() const override;
  int32_t gameDay() const override;

 private:
  Weak<AbstractStoryProgressionNode> m_proxyNode;
};

void addStoryNodes(ProgressionFrameworkItemIndex& types);

}  // namespace mirrowen

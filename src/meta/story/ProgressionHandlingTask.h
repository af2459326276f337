#pragma once

#include <functional>
#include <vector>

#include "foundation/ExecutionQueue.h"
#include "foundation/InjectionContext.h"
#include "foundation/ModuleTask.h"
#include "meta/MetaUpdateFSM.h"

namespace mirrowen {

class ExperienceProgressionNode;
class IGoalChildNode;
class LoadQueue;
class MergerRewardUISequenceQueue;
class ProgressionNode;
class ProgressionTaskState;

// What progress makes happen, one thing after the other. While it holds anything, the game is busy with it.
class ProgressionHandlingQueue final : public ExecutionQueue {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;
};

// Turns progress into what the player sees and gets: carries out the tasks of the story, grants the rewards
// of levels, celebrates them, and lets responders do their work.
class ProgressionHandlingTask final : public IModuleTask,
                                      public IInitialiseTask,
                                      public ISecondaryConstructTask,
                                      public IMetaUpdateTask,
                                      public IExitTask {
 public:
  void Initialise() override;
  void SecondaryConstruct() override;
  void Update() override;
  void Exit() override;

 private:
  void runQueue();
  // At once when nothing is going on.
  void afterQueue(std::function<void()> call);

  void playOpeningScenes();
  void goOn();
  void cacheStoryIcons();
  void startCurrentTask();
  void startNode(IGoalChildNode& node, const Ref<MergerRewardUISequenceQueue>& pendingRewards);
  void onTaskComplete(ProgressionTaskState& state);

  void checkLevel();
  void startLevel(ExperienceProgressionNode& level);
  void levelUp();

  Ref<ProgressionHandlingQueue> m_queue;
  std::vector<std::function<void()>> m_afterQueue;
  bool m_isStartWanted = false;
  // The icons of the day's tasks are there before the player asks for them.
  Ref<LoadQueue> m_iconCacheLoadQueue;
  Weak<const ProgressionNode> m_iconCachedDay;
  Weak<ProgressionNode> m_lastLevelUpNode;  // its level-up is on the way
};

}  // namespace mirrowen

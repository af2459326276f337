/*
 * Tells whether this build of the game knows how to play a piece of content. A table pairs each
 * family of records with the check that belongs to it, and the question goes to the code that
 * would later run the content. So the answer follows what is registered there, with no second list
 * to keep up to date.
 */
#include "shell/PlayedContent.h"

#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/liveops/LiveOpFeatureDefinitions.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/quests/GameplayTrackerDefinitions.h"
#include "content/data/rewards/RewardItem.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/data/tutorials/TutorialCommands.h"
#include "content/data/tutorials/TutorialConditions.h"
#include "content/data/tutorials/TutorialTriggers.h"
#include "economy/RewardsManager.h"
#include "liveops/features/FeatureProcessorWrapper.h"
#include "liveops/phases/LiveOpPhases.h"
#include "meta/cutscenes/CutsceneCommandRunner.h"
#include "meta/quests/GameplayTracker.h"
#include "meta/tutorials/TutorialObjectHandler.h"
#include "meta/tutorials/TutorialProcessors.h"
#include "meta/tutorials/TutorialTriggers.h"
#include "shell/LogicManagers.h"
#include "store/framework/StoreConstructors.h"

namespace mirrowen {

// Asks a RewardsManager of its own, filled by addRewards at the first call and kept until the
// program ends. It therefore works before the managers of the meta game exist. The cast holds only
// because the table sends nothing but RewardItem records here.
static bool isGranted(const VeskItem& reward) {
  static const Ref<const RewardsManager> rewards = [] {
    const auto manager = make<RewardsManager>();
    addRewards(*manager);
    return manager;
  }();
  return rewards->Knows(static_cast<const RewardItem&>(reward));
}

// A new family of content takes a line here.
static const struct {
  const RecordType* family;
  bool (*plays)(const VeskItem& content);
} players[] = {
    {&TutorialCommand::Record, IsTutorialCommandPlayed},
    {&TutorialCondition::Record, IsTutorialConditionPlayed},
    {&TutorialObject::Record, IsTutorialObjectPlayed},
    {&TutorialTriggerDefinition::Record, TutorialTriggers::IsPlayed},
    {&CutsceneTemplateCommand::Record, CutsceneCommandRunner::Plays},
    {&AbstractLiveOpFeatureDefinition::Record, FeatureProcessorWrapper::Plays},
    {&AbstractLiveOpPhaseDefinition::Record, IsPhasePlayed},
    {&AbstractTrackerDefinition::Record, IsTrackerPlayed},
    {&AbstractStoreProductDefinition::Record, StoreConstructors::PlaysProduct},
    {&RewardItem::Record, isGranted},
};

bool IsPlayed(const VeskItem& content) {
  // The first family that fits decides, and later rows are not asked. A reward that belongs to
  // none of the nine rows before it ends up at isGranted.
  for (const auto& [family, plays] : players) {
    if (content.recordType().isA(*family)) return plays(content);
  }
  // Content of a family without a row counts as played, so a new family goes unchecked until it
  // has its line in the table.
  return true;
}

}  // namespace mirrowen

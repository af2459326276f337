#pragma once

#include <map>
#include <string>

#include "content/data/tutorials/TutorialConditions.h"
#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

class TutorialCommand;
class TutorialObject;
class TutorialTriggerDefinition;

// A tutorial is a list of steps. A step names things of the game, acts on them for as long as it runs
// (commands) and ends when its conditions hold.
class TutorialStep : public VeskItem {
 public:
  std::vector<Ref<TutorialObject>> m_objects;  // known to the later steps too
  std::vector<Ref<TutorialCommand>> m_commands;
  std::vector<Ref<TutorialCondition>> m_condition;
  TutorialLogicType m_conditionLogic = TutorialLogicType::And;
  MIRROWEN_RECORD(TutorialStep, VeskItem)
};

class AbstractTutorialDefinition : public VeskTableItem {
 public:
  std::vector<Ref<TutorialStep>> m_steps;
  MIRROWEN_RECORD(AbstractTutorialDefinition, VeskTableItem)

 protected:
  AbstractTutorialDefinition() = default;
};

// Runs on the board until the player touches it; nobody keeps that it ran.
class HintDefinition : public AbstractTutorialDefinition {
  MIRROWEN_RECORD(HintDefinition, AbstractTutorialDefinition)
};

// What players have completed is kept under such a row, so that a tutorial can be replaced by another.
class TutorialIdentifier : public VeskTableItem {
  MIRROWEN_RECORD(TutorialIdentifier, VeskTableItem)
};

// Runs once for each player, when all of its triggers hold. One without any waits until other code asks for
// it.
class TutorialDefinition : public AbstractTutorialDefinition {
 public:
  VeskItemReference<TutorialIdentifier> m_identifier;
  std::vector<Ref<TutorialTriggerDefinition>> m_triggers;
  bool m_requireNoPopups = true;
  bool m_canRunOverLiveOps = true;
  // What follows. It begins by its own triggers, and nothing waits for it.
  VeskItemReference<TutorialDefinition> m_nextTutorial;

  // Put in place of "[key]" in the texts. Live events add theirs when they offer the tutorial; not stored.
  std::map<std::string, std::string> m_stringReplacements;
  MIRROWEN_RECORD(TutorialDefinition, AbstractTutorialDefinition)
};

extern const IVeskUnion AbstractTutorialDefinitionInheritance;

// The marker and its pace for TutorialCommandAnimateAcrossGridTiles where the command has none of its own.
class TutorialCommandAnimateAcrossGridTilesDefaultSetting : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_template;
  float m_timePerTile = 0;  // in seconds, as the others
  float m_startDelay = 0;
  float m_endDelay = 0;
  float m_restartDelay = 1;
  MIRROWEN_RECORD(TutorialCommandAnimateAcrossGridTilesDefaultSetting, VeskItem)
};

class TutorialConfiguration : public VeskItem {
 public:
  // Wait for their triggers from the start.
  std::vector<VeskItemReference<TutorialDefinition>> m_defaultTutorials;
  Ref<TutorialCommandAnimateAcrossGridTilesDefaultSetting> m_defaultAnimateAcrossTiles;
  MIRROWEN_RECORD(TutorialConfiguration, VeskItem)
};

// Tutorials for moments of the game. No content holds such a record and nothing reads one.
class AbstractTutorialMappingDefinition : public VeskItem {
  MIRROWEN_RECORD(AbstractTutorialMappingDefinition, VeskItem)

 protected:
  AbstractTutorialMappingDefinition() = default;
};

class TutorialMappingDefinition : public AbstractTutorialMappingDefinition {
 public:
  VeskItemReference<TutorialDefinition> m_Intro;
  VeskItemReference<TutorialDefinition> m_SecondCustomer;
  VeskItemReference<TutorialDefinition> m_OutOfEnergy;
  VeskItemReference<TutorialDefinition> m_FirstGeneratorReward;
  VeskItemReference<TutorialDefinition> m_TaskReady;
  VeskItemReference<TutorialDefinition> m_BubbleItems;
  VeskItemReference<TutorialDefinition> m_Chests;
  VeskItemReference<TutorialDefinition> m_Storage;
  VeskItemReference<TutorialDefinition> m_DrinkTray;
  VeskItemReference<TutorialDefinition> m_Recipe;
  VeskItemReference<TutorialDefinition> m_StoreIntroduction;
  VeskItemReference<TutorialDefinition> m_AdsIntroduction;
  MIRROWEN_RECORD(TutorialMappingDefinition, AbstractTutorialMappingDefinition)
};

extern const IVeskUnion AbstractTutorialMappingDefinitionInheritance;

}  // namespace mirrowen

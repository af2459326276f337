/*
 * Holds the records that set up tutorials for the whole game. TutorialConfiguration is the entry:
 * it refers to the tutorials by row and holds one setting with the default marker and pace for
 * animations across tiles. The mapping record stands apart from it and is reached through its own
 * abstract base and union.
 */
#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class TutorialDefinition;

// Declared ahead because TutorialConfiguration holds a Ref to it and stands before its definition.
class TutorialCommandAnimateAcrossGridTilesDefaultSetting;

// DRAFT
class AbstractTutorialMappingDefinition : public VeskItem {
  MIRROWEN_RECORD(AbstractTutorialMappingDefinition, VeskItem)
};

class TutorialConfiguration : public VeskItem {
 public:
  std::vector<VeskItemReference<TutorialDefinition>> m_defaultTutorials;
  Ref<TutorialCommandAnimateAcrossGridTilesDefaultSetting> m_defaultAnimateAcrossTiles;
  MIRROWEN_RECORD(TutorialConfiguration, VeskItem)
};

class TutorialCommandAnimateAcrossGridTilesDefaultSetting : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_template;
  // In seconds, like the three delays.
  float m_timePerTile = 0;
  float m_startDelay = 0;
  float m_endDelay = 0;
  // The one time here that does not start at 0.
  float m_restartDelay = 1.0f;
  MIRROWEN_RECORD(TutorialCommandAnimateAcrossGridTilesDefaultSetting, VeskItem)
};

class TutorialMappingDefinition : public AbstractTutorialMappingDefinition {
 public:
  int32_t m_OutOfEnergy = 0;  // DRAFT 
  int32_t m_FirstGeneratorReward = 0;  // DRAFT 
  int32_t m_TaskReady = 0;  // DRAFT 
  int32_t m_BubbleItems = 0;  // DRAFT 
  int32_t m_Chests = 0;  // DRAFT 
  int32_t m_Storage = 0;  // DRAFT 
  int32_t m_Intro = 0;  // DRAFT 
  int32_t m_DrinkTray = 0;  // DRAFT 
  int32_t m_SecondCustomer = 0;  // DRAFT 
  int32_t m_StoreIntroduction = 0;  // DRAFT 
  int32_t m_AdsIntroduction = 0;  // DRAFT 
  int32_t m_Recipe = 0;  // DRAFT 
  MIRROWEN_RECORD(TutorialMappingDefinition, AbstractTutorialMappingDefinition)
};

extern const IVeskUnion AbstractTutorialMappingDefinitionInheritance;

}  // namespace mirrowen

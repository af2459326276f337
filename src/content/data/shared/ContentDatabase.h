#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class ContentDatabase : public VeskTableItem {
 public:
  int32_t m_storyProgression = 0;        // DRAFT
  int32_t m_storyRespondersData = 0;     // DRAFT
  int32_t m_levelRespondersData = 0;     // DRAFT
  int32_t m_config = 0;                  // DRAFT
  int32_t m_mapCharacters = 0;           // DRAFT
  int32_t m_dynamicCharacterConfig = 0;  // DRAFT
  int32_t m_customerConfig = 0;          // DRAFT
  int32_t m_criticConfig = 0;            // DRAFT
  int32_t m_cutscenes = 0;               // DRAFT
  int32_t m_cutsceneTemplates = 0;       // DRAFT
  int32_t m_chats = 0;                   // DRAFT
  int32_t m_chatConfig = 0;              // DRAFT
  int32_t m_timelineAnimations = 0;      // DRAFT
  int32_t m_tutorialConfiguration = 0;   // DRAFT
  int32_t m_tutorialIdentifiers = 0;     // DRAFT
  int32_t m_tutorials = 0;               // DRAFT
  int32_t m_shopItems = 0;               // DRAFT
  int32_t m_entrypoints = 0;             // DRAFT
  int32_t m_deeplinks = 0;               // DRAFT
  int32_t m_rewards = 0;                 // DRAFT
  int32_t m_audio = 0;                   // DRAFT
  int32_t m_colorConfigs = 0;            // DRAFT
  int32_t m_genericCustomer = 0;         // DRAFT
  MIRROWEN_RECORD(ContentDatabase, VeskTableItem)
};

class MapDatabase : public VeskTableItem {
 public:
  int32_t m_mapSections = 0;        // DRAFT
  int32_t m_mapAreas = 0;           // DRAFT
  int32_t m_mapScenes = 0;          // DRAFT
  int32_t m_mapUpgrades = 0;        // DRAFT
  int32_t m_upgradeIcons = 0;       // DRAFT
  int32_t m_mapObjects = 0;         // DRAFT
  int32_t m_materialOverrides = 0;  // DRAFT
  int32_t m_spriteAtlases = 0;      // DRAFT
  int32_t m_toolConfig = 0;         // DRAFT
  int32_t m_upgradeIconConfig = 0;  // DRAFT
  MIRROWEN_RECORD(MapDatabase, VeskTableItem)
};

}  // namespace mirrowen

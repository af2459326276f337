#pragma once

#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/settings/HapticSettings.h"
#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

class ChatDefinition;
class MapAreaDefinition;
class MapSceneObjectDefinition;
class MapUpgradeDefinition;
class MapUpgradeOption;
class ShopItemDefinitionUpgradeOption;

// The commands that bring in the rest of the game: chats, screens, the map, sound and film. Each comes with
// its config.

class CutsceneTemplateCommandChat : public CutsceneTemplateCommand {
  MIRROWEN_RECORD(CutsceneTemplateCommandChat, CutsceneTemplateCommand)
};

class CutsceneCommandConfigChat : public CutsceneCommandConfig {
 public:
  VeskItemReference<ChatDefinition> m_chat;
  MIRROWEN_RECORD(CutsceneCommandConfigChat, CutsceneCommandConfig)
};

class CutsceneCommandConfigUITemplateOverride : public CutsceneCommandConfig {
 public:
  Ref<VeskAssetReferenceWrapper> m_uiTemplateOverride;
  MIRROWEN_RECORD(CutsceneCommandConfigUITemplateOverride, CutsceneCommandConfig)
};

// Shows something over the cutscene.
class CutsceneTemplateCommandUITemplate : public CutsceneTemplateCommand {
 public:
  Ref<VeskAssetReferenceWrapper> m_uiTemplate;
  bool m_addOnBottom = false;  // below what is shown already

  // What to show: with a config its template, even when it has none.
  VeskAssetReferenceWrapper* GetTemplateReference(
      const CutsceneCommandConfigUITemplateOverride* config) const {
    return config ? config->m_uiTemplateOverride.get() : m_uiTemplate.get();
  }
  MIRROWEN_RECORD(CutsceneTemplateCommandUITemplate, CutsceneTemplateCommand)
};

// Carries out a map upgrade. The player chooses the option where there are several.
class CutsceneTemplateCommandUpgrade : public CutsceneTemplateCommand {
  MIRROWEN_RECORD(CutsceneTemplateCommandUpgrade, CutsceneTemplateCommand)
};

class CutsceneCommandConfigUpgrade : public CutsceneCommandConfig {
 public:
  VeskItemReference<MapUpgradeDefinition> m_upgrade;
  MIRROWEN_RECORD(CutsceneCommandConfigUpgrade, CutsceneCommandConfig)
};

// Shows or hides what the player chose in this cutscene.
class CutsceneTemplateCommandSetUpgradeVisible : public CutsceneTemplateCommand {
 public:
  bool m_visible = false;
  MIRROWEN_RECORD(CutsceneTemplateCommandSetUpgradeVisible, CutsceneTemplateCommand)
};

class CutsceneTemplateCommandSetCustomersVisible : public CutsceneTemplateCommand {
 public:
  bool m_visible = false;
  MIRROWEN_RECORD(CutsceneTemplateCommandSetCustomersVisible, CutsceneTemplateCommand)
};

// Unlocks an area, or locks it again; players see it happen.
class CutsceneTemplateCommandAreaUnlock : public CutsceneTemplateCommand {
 public:
  bool m_setLocked = false;
  MIRROWEN_RECORD(CutsceneTemplateCommandAreaUnlock, CutsceneTemplateCommand)
};

class CutsceneCommandConfigAreaUnlock : public CutsceneCommandConfig {
 public:
  VeskItemReference<MapAreaDefinition> m_mapArea;
  MIRROWEN_RECORD(CutsceneCommandConfigAreaUnlock, CutsceneCommandConfig)
};

class CutsceneTemplateCommandIgnoreUpgrade : public CutsceneTemplateCommand {
  MIRROWEN_RECORD(CutsceneTemplateCommandIgnoreUpgrade, CutsceneTemplateCommand)
};

class CutsceneCommandConfigIgnoreUpgrade : public CutsceneCommandConfig {
 public:
  VeskItemReference<MapUpgradeDefinition> m_upgrade;
  MIRROWEN_RECORD(CutsceneCommandConfigIgnoreUpgrade, CutsceneCommandConfig)
};

// Gives an upgrade another option for good, without asking the player.
class CutsceneTemplateCommandChangeUpgradeVariant : public CutsceneTemplateCommand {
  MIRROWEN_RECORD(CutsceneTemplateCommandChangeUpgradeVariant, CutsceneTemplateCommand)
};

class CutsceneCommandChangeUpgradeVariant : public CutsceneCommandConfig {
 public:
  VeskItemReference<MapUpgradeDefinition> m_upgrade;
  int32_t m_variantIndex = 0;
  MIRROWEN_RECORD(CutsceneCommandChangeUpgradeVariant, CutsceneCommandConfig)
};

// The same, with the option that a shop item stands for.
class CutsceneTemplateCommandShopItemUpgradeVariant : public CutsceneTemplateCommand {
  MIRROWEN_RECORD(CutsceneTemplateCommandShopItemUpgradeVariant, CutsceneTemplateCommand)
};

class CutsceneCommandConfigShopItemUpgradeVariant : public CutsceneCommandConfig {
 public:
  VeskItemReference<ShopItemDefinitionUpgradeOption> m_shopItemUpgradeVariant;

  // Null when the item or its upgrade is missing.
  MapUpgradeOption* GetMapUpgradeOption() const;
  MIRROWEN_RECORD(CutsceneCommandConfigShopItemUpgradeVariant, CutsceneCommandConfig)
};

class CutsceneTemplateCommandPlaySound : public CutsceneTemplateCommand {
 public:
  Ref<VeskAssetReferenceWrapper> m_audioClip;
  float m_volume = 1;
  float m_pitch = 1;
  MIRROWEN_RECORD(CutsceneTemplateCommandPlaySound, CutsceneTemplateCommand)
};

class CutsceneTemplateCommandVideo : public CutsceneTemplateCommand {
 public:
  Ref<VeskAssetReferenceWrapper> m_template;  // the player
  std::string m_backupPath;                   // of a film to play when there is no clip
  bool m_introAnalytics = false;              // report how much of it was watched
  Ref<VeskAssetReferenceWrapper> m_videoClip;
  MIRROWEN_RECORD(CutsceneTemplateCommandVideo, CutsceneTemplateCommand)
};

class CutsceneTemplateCommandHapticFeedback : public CutsceneTemplateCommand {
  MIRROWEN_RECORD(CutsceneTemplateCommandHapticFeedback, CutsceneTemplateCommand)
};

class CutsceneCommandConfigHapticFeedback : public CutsceneCommandConfig {
 public:
  HapticType m_type = HapticType::None;
  MIRROWEN_RECORD(CutsceneCommandConfigHapticFeedback, CutsceneCommandConfig)
};

class CutsceneTemplateCommandPlayTimeline : public CutsceneTemplateCommand {
  MIRROWEN_RECORD(CutsceneTemplateCommandPlayTimeline, CutsceneTemplateCommand)
};

class CutsceneCommandConfigPlayTimeline : public CutsceneCommandConfig {
 public:
  VeskItemReference<MapSceneObjectDefinition> m_timelineObject;
  MIRROWEN_RECORD(CutsceneCommandConfigPlayTimeline, CutsceneCommandConfig)
};

class CutsceneTemplateCommandEnableSceneObject : public CutsceneTemplateCommand {
  MIRROWEN_RECORD(CutsceneTemplateCommandEnableSceneObject, CutsceneTemplateCommand)
};

class CutsceneCommandConfigEnableSceneObject : public CutsceneCommandConfig {
 public:
  VeskItemReference<MapSceneObjectDefinition> m_sceneObject;
  bool m_enable = false;
  MIRROWEN_RECORD(CutsceneCommandConfigEnableSceneObject, CutsceneCommandConfig)
};

}  // namespace mirrowen

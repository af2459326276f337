/*
 * Lists the numbered fields of the commands that reach outside the stage, and of their configs,
 * and finds the upgrade option behind a shop item. A command holds what is the same wherever it is
 * used, such as a sound's clip and volume, while the config names the chat, area, upgrade or scene
 * object. The lookup at the end starts from a config and follows references, so it stores nothing.
 */
#include "content/data/cutscenes/CutsceneWorldCommands.h"

#include "content/data/cutscenes/ChatContent.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Empty, since the chat itself comes from the config below.
MIRROWEN_FIELDS(CutsceneTemplateCommandChat)

MIRROWEN_FIELDS(CutsceneCommandConfigChat, FIELD(1, m_chat))

MIRROWEN_FIELDS(CutsceneCommandConfigUITemplateOverride, FIELD(1, m_uiTemplateOverride))

MIRROWEN_FIELDS(CutsceneTemplateCommandUITemplate, FIELD(1, m_uiTemplate), FIELD(2, m_addOnBottom))

MIRROWEN_FIELDS(CutsceneTemplateCommandUpgrade)

MIRROWEN_FIELDS(CutsceneCommandConfigUpgrade, FIELD(1, m_upgrade))

MIRROWEN_FIELDS(CutsceneTemplateCommandSetUpgradeVisible, FIELD(1, m_visible))

MIRROWEN_FIELDS(CutsceneTemplateCommandSetCustomersVisible, FIELD(1, m_visible))

MIRROWEN_FIELDS(CutsceneTemplateCommandAreaUnlock, FIELD(1, m_setLocked))

MIRROWEN_FIELDS(CutsceneCommandConfigAreaUnlock, FIELD(1, m_mapArea))

MIRROWEN_FIELDS(CutsceneTemplateCommandIgnoreUpgrade)

MIRROWEN_FIELDS(CutsceneCommandConfigIgnoreUpgrade, FIELD(1, m_upgrade))

MIRROWEN_FIELDS(CutsceneTemplateCommandChangeUpgradeVariant)

MIRROWEN_FIELDS(CutsceneCommandChangeUpgradeVariant, FIELD(1, m_upgrade), FIELD(2, m_variantIndex))

MIRROWEN_FIELDS(CutsceneTemplateCommandShopItemUpgradeVariant)

MIRROWEN_FIELDS(CutsceneCommandConfigShopItemUpgradeVariant, FIELD(1, m_shopItemUpgradeVariant))

MIRROWEN_FIELDS(CutsceneTemplateCommandPlaySound,
                FIELD(1, m_audioClip),
                FIELD(2, m_volume),
                FIELD(3, m_pitch))

MIRROWEN_FIELDS(CutsceneTemplateCommandVideo,
                FIELD(1, m_template),
                FIELD(2, m_backupPath),
                FIELD(3, m_introAnalytics),
                FIELD(4, m_videoClip))

MIRROWEN_FIELDS(CutsceneTemplateCommandHapticFeedback)

MIRROWEN_FIELDS(CutsceneCommandConfigHapticFeedback, FIELD(1, m_type))

MIRROWEN_FIELDS(CutsceneTemplateCommandPlayTimeline)

MIRROWEN_FIELDS(CutsceneCommandConfigPlayTimeline, FIELD(1, m_timelineObject))

MIRROWEN_FIELDS(CutsceneTemplateCommandEnableSceneObject)

MIRROWEN_FIELDS(CutsceneCommandConfigEnableSceneObject, FIELD(1, m_sceneObject), FIELD(2, m_enable))

MapUpgradeOption* CutsceneCommandConfigShopItemUpgradeVariant::GetMapUpgradeOption() const {
  // The config names a shop item and not an upgrade, so the way goes from the item to its upgrade
  // and from there to the option.
  const ShopItemDefinitionUpgradeOption* item = m_shopItemUpgradeVariant.value();
  // The item is tested before its upgrade is read. A missing item gives a null upgrade, so the
  // next line needs only one test.
  const MapUpgradeDefinition* upgrade = item ? item->m_upgrade.value() : nullptr;
  // A non-null upgrade means that the item was there too, so its index can be read here. The range
  // of the index is left to GetOptionAtIndex.
  return upgrade ? upgrade->GetOptionAtIndex(item->m_optionIndex) : nullptr;
}

}  // namespace mirrowen

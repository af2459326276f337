#include "content/data/shared/ContentDatabase.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(ContentDatabase,
                FIELD(1, m_storyProgression),
                FIELD(2, m_storyRespondersData),
                FIELD(3, m_levelRespondersData),
                FIELD(4, m_config),
                FIELD(9, m_mapCharacters),
                FIELD(24, m_dynamicCharacterConfig),
                FIELD(10, m_customerConfig),
                FIELD(19, m_criticConfig),
                FIELD(11, m_cutscenes),
                FIELD(12, m_cutsceneTemplates),
                FIELD(13, m_chats),
                FIELD(14, m_chatConfig),
                FIELD(28, m_timelineAnimations),
                FIELD(17, m_tutorialConfiguration),
                FIELD(18, m_tutorialIdentifiers),
                FIELD(15, m_tutorials),
                FIELD(16, m_shopItems),
                FIELD(20, m_entrypoints),
                FIELD(21, m_deeplinks),
                FIELD(22, m_rewards),
                FIELD(25, m_audio),
                FIELD(26, m_colorConfigs),
                FIELD(27, m_genericCustomer))

MIRROWEN_FIELDS(MapDatabase,
                FIELD(1, m_mapSections),
                FIELD(2, m_mapAreas),
                FIELD(3, m_mapScenes),
                FIELD(4, m_mapUpgrades),
                FIELD(10, m_upgradeIcons),
                FIELD(5, m_mapObjects),
                FIELD(8, m_materialOverrides),
                FIELD(6, m_spriteAtlases),
                FIELD(7, m_toolConfig),
                FIELD(9, m_upgradeIconConfig))

}  // namespace mirrowen

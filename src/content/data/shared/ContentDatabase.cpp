/*
 * Builds the story content database: the constructor creates its tables, and the field list ties
 * tables and single configuration objects to their numbers. Tables come from addTable, a call on
 * the base class, which works in the initialiser list because the base is constructed first. The
 * two responder tables are created as hidden. The configuration objects and the generic customer
 * are not set by the constructor. Adding a table takes a member in the header, an addTable line
 * and a field entry. The many includes supply the row types, which the header only
 * forward-declares.
 */
#include "content/data/shared/ContentDatabase.h"

#include "content/data/cutscenes/ChatContent.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/map/CharacterDefinitions.h"
#include "content/data/map/CustomerConfiguration.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/shared/AudioDefinitions.h"
#include "content/data/shared/EntrypointDefinitions.h"
#include "content/data/shared/RecolorConfig.h"
#include "content/data/story/ProgressionResponders.h"
#include "content/data/story/StoryProgression.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The numbers are out of order and have gaps, so check the whole list before choosing one for a
// new field. An entry with .of names the union of kinds that its rows may have. Some entries share
// a union: story and level responders use the same one, and so do cutscenes and timeline
// animations, although those two tables have different row types.
MIRROWEN_FIELDS(ContentDatabase,
                FIELD(1, m_storyProgression).of(ProgressionDataDefinitionInheritance),
                FIELD(2, m_storyRespondersData).of(ProgressionResponderDefinitionInheritance),
                FIELD(3, m_levelRespondersData).of(ProgressionResponderDefinitionInheritance),
                FIELD(4, m_config),
                FIELD(9, m_mapCharacters),
                FIELD(24, m_dynamicCharacterConfig),
                FIELD(10, m_customerConfig),
                FIELD(19, m_criticConfig),
                FIELD(11, m_cutscenes).of(PlayableAnimationDefinitionInheritance),
                FIELD(12, m_cutsceneTemplates),
                FIELD(13, m_chats),
                FIELD(14, m_chatConfig),
                FIELD(28, m_timelineAnimations).of(PlayableAnimationDefinitionInheritance),
                FIELD(17, m_tutorialConfiguration),
                FIELD(18, m_tutorialIdentifiers),
                FIELD(15, m_tutorials).of(AbstractTutorialDefinitionInheritance),
                FIELD(16, m_shopItems).of(ShopItemDefinitionInheritance),
                FIELD(20, m_entrypoints),
                FIELD(21, m_deeplinks),
                FIELD(22, m_rewards),
                FIELD(25, m_audio).of(AbstractAudioDefinitionInheritance),
                FIELD(26, m_colorConfigs),
                FIELD(27, m_genericCustomer))

ContentDatabase::ContentDatabase(std::string id)
    : VeskDatabase(std::move(id)),
      m_storyProgression(addTable<StoryProgressionDataDefinition>("storyProgression")),
      m_storyRespondersData(
          addTable<ProgressionResponderDefinition>("storyRespondersData", TableVisibility::Hidden)),
      m_levelRespondersData(
          addTable<ProgressionResponderDefinition>("levelRespondersData", TableVisibility::Hidden)),
      m_mapCharacters(addTable<CharacterDefinition>("mapCharacters")),
      m_dynamicCharacterConfig(addTable<DynamicMapCharacterConfig>("dynamicCharacterConfig")),
      m_cutscenes(addTable<CutsceneDefinition>("cutscenes")),
      m_cutsceneTemplates(addTable<CutsceneTemplateDefinition>("cutsceneTemplates")),
      m_chats(addTable<ChatDefinition>("chats")),
      m_timelineAnimations(addTable<TimelineAnimationDefinition>("timelineAnimations")),
      m_tutorialIdentifiers(addTable<TutorialIdentifier>("tutorialIdentifiers")),
      m_tutorials(addTable<AbstractTutorialDefinition>("tutorials")),
      m_shopItems(addTable<ShopItemDefinition>("shopItems")),
      m_entrypoints(addTable<EntrypointDefinition>("entrypoints")),
      m_deeplinks(addTable<DeeplinkDefinition>("deeplinks")),
      m_rewards(addTable<RewardDefinition>("rewards")),
      m_audio(addTable<AbstractAudioDefinition>("audio")),
      m_colorConfigs(addTable<RecolorConfig>("colorConfigs")) {}

}  // namespace mirrowen

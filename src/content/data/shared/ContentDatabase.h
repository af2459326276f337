/*
 * Declares the database that holds the story content as a set of typed tables plus a few single
 * configuration objects. The tables are created with the database and stay the same objects for
 * its lifetime, while the configuration objects can be replaced.
 */
#pragma once

#include "content/framework/VeskDatabase.h"

namespace mirrowen {

// Forward declarations spare users of this header the definitions of every row type. Code that
// reads a row has to include that type's own header.
class AbstractAudioDefinition;
class AbstractTutorialDefinition;
class CharacterDefinition;
class ChatConfig;
class ChatDefinition;
class CriticConfig;
class CustomerConfig;
class CutsceneDefinition;
class CutsceneTemplateDefinition;
class DeeplinkDefinition;
class DynamicMapCharacterConfig;
class EntrypointDefinition;
class GenericCustomerDefinition;
class ProgressionConfig;
class ProgressionResponderDefinition;
class RecolorConfig;
class RewardDefinition;
class ShopItemDefinition;
class StoryProgressionDataDefinition;
class TimelineAnimationDefinition;
class TutorialConfiguration;
class TutorialIdentifier;

// The story and all that goes with it: who takes part, cutscenes, chats, tutorials, rewards and decorations.
class ContentDatabase : public VeskDatabase {
 public:
  // Explicit, so that a string does not turn into a database unnoticed.
  explicit ContentDatabase(std::string id = "ContentDatabase");

  // A const reference has to be set in the constructor's initialiser list. Members are initialised
  // in the order they are declared here, whatever order that list has, so keep the two alike.
  const Ref<VeskTable<StoryProgressionDataDefinition>> m_storyProgression;
  const Ref<VeskTable<ProgressionResponderDefinition>> m_storyRespondersData;
  const Ref<VeskTable<ProgressionResponderDefinition>> m_levelRespondersData;
  // A single object rather than a table; not const, since the constructor does not set it.
  Ref<ProgressionConfig> m_config;
  const Ref<VeskTable<CharacterDefinition>> m_mapCharacters;
  const Ref<VeskTable<DynamicMapCharacterConfig>> m_dynamicCharacterConfig;
  Ref<CustomerConfig> m_customerConfig;
  Ref<CriticConfig> m_criticConfig;
  const Ref<VeskTable<CutsceneDefinition>> m_cutscenes;
  const Ref<VeskTable<CutsceneTemplateDefinition>> m_cutsceneTemplates;
  const Ref<VeskTable<ChatDefinition>> m_chats;
  Ref<ChatConfig> m_chatConfig;
  const Ref<VeskTable<TimelineAnimationDefinition>> m_timelineAnimations;
  Ref<TutorialConfiguration> m_tutorialConfiguration;
  const Ref<VeskTable<TutorialIdentifier>> m_tutorialIdentifiers;
  const Ref<VeskTable<AbstractTutorialDefinition>> m_tutorials;
  const Ref<VeskTable<ShopItemDefinition>> m_shopItems;
  const Ref<VeskTable<EntrypointDefinition>> m_entrypoints;
  const Ref<VeskTable<DeeplinkDefinition>> m_deeplinks;
  const Ref<VeskTable<RewardDefinition>> m_rewards;
  const Ref<VeskTable<AbstractAudioDefinition>> m_audio;
  const Ref<VeskTable<RecolorConfig>> m_colorConfigs;
  Ref<GenericCustomerDefinition> m_genericCustomer;
  MIRROWEN_RECORD(ContentDatabase, VeskDatabase)
};

}  // namespace mirrowen

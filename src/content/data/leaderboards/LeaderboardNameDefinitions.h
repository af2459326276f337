#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class LeaderboardGeneratedNameSection;

// Where the opponents of a leaderboard get their names from.
class AbstractLeaderboardNameDefinition : public VeskTableItem {
  MIRROWEN_RECORD(AbstractLeaderboardNameDefinition, VeskTableItem)

 protected:
  AbstractLeaderboardNameDefinition() = default;
};

// One name of a list.
class LeaderboardRandomizedNameDefinition : public AbstractLeaderboardNameDefinition {
 public:
  std::vector<std::string> m_nameOptions;
  MIRROWEN_RECORD(LeaderboardRandomizedNameDefinition, AbstractLeaderboardNameDefinition)
};

// A name put together from sections, with a prefix and a suffix where they fit.
class LeaderboardGeneratedNameDefinition : public AbstractLeaderboardNameDefinition {
 public:
  int32_t m_maxLength = 0;  // in UTF-16 units; below 1 there is no limit
  std::vector<Ref<LeaderboardGeneratedNameSection>> m_prefix;
  std::vector<Ref<LeaderboardGeneratedNameSection>> m_sections;
  std::vector<Ref<LeaderboardGeneratedNameSection>> m_suffix;
  MIRROWEN_RECORD(LeaderboardGeneratedNameDefinition, AbstractLeaderboardNameDefinition)
};

extern const IVeskUnion AbstractLeaderboardNameDefinitionInheritance;

class LeaderboardGeneratedNameElement : public VeskItem {
 public:
  int32_t m_weight = 0;
  VeskItemReference<AbstractLeaderboardNameDefinition> m_nameProvider;
  MIRROWEN_RECORD(LeaderboardGeneratedNameElement, VeskItem)
};

// Changes the letters of a section's text, by chance.
class AbstractNameGenerationPostProcessor : public VeskItem {
 public:
  float m_chance = 0;
  MIRROWEN_RECORD(AbstractNameGenerationPostProcessor, VeskItem)

 protected:
  AbstractNameGenerationPostProcessor() = default;
};

class NameGenerationCapitalisationProcessor : public AbstractNameGenerationPostProcessor {
 public:
  int32_t m_normalWeight = 0;
  int32_t m_uppercaseWeight = 0;
  int32_t m_lowercaseWeight = 0;
  int32_t m_randomCaseWeight = 0;
  MIRROWEN_RECORD(NameGenerationCapitalisationProcessor, AbstractNameGenerationPostProcessor)
};

// Puts digits in place of letters that look alike.
class NameGenerationDigitsProcessor : public AbstractNameGenerationPostProcessor {
 public:
  float m_chanceA = 0;
  float m_chanceE = 0;
  float m_chanceO = 0;
  float m_chanceT = 0;
  float m_chanceS5 = 0;
  float m_chanceSD = 0;
  MIRROWEN_RECORD(NameGenerationDigitsProcessor, AbstractNameGenerationPostProcessor)
};

extern const IVeskUnion AbstractNameGenerationPostProcessorInheritance;

// One of its elements, by weight, when the section contributes at all.
class LeaderboardGeneratedNameSection : public VeskItem {
 public:
  float m_chance = 0;
  std::vector<Ref<LeaderboardGeneratedNameElement>> m_elements;
  std::vector<Ref<AbstractNameGenerationPostProcessor>> m_processors;
  MIRROWEN_RECORD(LeaderboardGeneratedNameSection, VeskItem)
};

}  // namespace mirrowen

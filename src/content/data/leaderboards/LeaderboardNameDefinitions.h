#pragma once

#include "content/framework/VeskItemReference.h"
#include "engine/Random.h"

namespace mirrowen {

class LeaderboardGeneratedNameSection;

// Names the opponents of one leaderboard: what one of them got as a prefix or a suffix is not offered to the
// next.
struct LeaderboardNameGenerationScope {
  Random& random;
  std::vector<std::string> usedPrefixes;
  std::vector<std::string> usedSuffixes;
  int depth = 0;  // of definitions that name each other
};

// Where the opponents of a leaderboard get their names from.
class AbstractLeaderboardNameDefinition : public VeskTableItem {
 public:
  // None of the excluded names, where there is a choice. May be empty.
  virtual std::string GenerateName(LeaderboardNameGenerationScope& scope,
                                   const std::vector<std::string>& exclusion) const = 0;
  MIRROWEN_RECORD(AbstractLeaderboardNameDefinition, VeskTableItem)
};

// One name of a list.
class LeaderboardRandomizedNameDefinition : public AbstractLeaderboardNameDefinition {
 public:
  std::vector<std::string> m_nameOptions;

  std::string GenerateName(LeaderboardNameGenerationScope& scope,
                           const std::vector<std::string>& exclusion) const override;
  MIRROWEN_RECORD(LeaderboardRandomizedNameDefinition, AbstractLeaderboardNameDefinition)
};

// A name put together from sections, with a prefix and a suffix where they fit. Sections take their texts
// from other name definitions.
class LeaderboardGeneratedNameDefinition : public AbstractLeaderboardNameDefinition {
 public:
  int32_t m_maxLength = 0;  // in UTF-16 units; below 1 there is no limit
  std::vector<Ref<LeaderboardGeneratedNameSection>> m_prefix;
  std::vector<Ref<LeaderboardGeneratedNameSection>> m_sections;
  std::vector<Ref<LeaderboardGeneratedNameSection>> m_suffix;

  std::string GenerateName(LeaderboardNameGenerationScope& scope,
                           const std::vector<std::string>& exclusion) const override;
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

  virtual std::string Process(const std::string& input, Random& random) const = 0;
  MIRROWEN_RECORD(AbstractNameGenerationPostProcessor, VeskItem)
};

class NameGenerationCapitalisationProcessor : public AbstractNameGenerationPostProcessor {
 public:
  int32_t m_normalWeight = 0;
  int32_t m_uppercaseWeight = 0;
  int32_t m_lowercaseWeight = 0;
  int32_t m_randomCaseWeight = 0;

  std::string Process(const std::string& input, Random& random) const override;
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
  float m_chanceSD = 0;  // a dollar sign, where an s did not become a 5

  std::string Process(const std::string& input, Random& random) const override;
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

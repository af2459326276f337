/*
 * Declares the data from which opponents' names are made. A definition either offers a list of
 * names or has prefix, middle and suffix sections; a section holds weighted elements and
 * processors, and an element refers back to a name definition. Definitions can therefore nest,
 * even in a circle, and code that follows the references has to limit the depth.
 */
#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractLeaderboardNameDefinition;
class AbstractNameGenerationPostProcessor;
class LeaderboardGeneratedNameElement;
// This class and the element class are used below before they are defined.
class LeaderboardGeneratedNameSection;

// DRAFT
class AbstractNameGenerationPostProcessor : public VeskItem {
  MIRROWEN_RECORD(AbstractNameGenerationPostProcessor, VeskItem)
};

// DRAFT
class AbstractLeaderboardNameDefinition : public VeskTableItem {
  MIRROWEN_RECORD(AbstractLeaderboardNameDefinition, VeskTableItem)
};

class LeaderboardRandomizedNameDefinition : public AbstractLeaderboardNameDefinition {
 public:
  std::vector<std::string> m_nameOptions;
  MIRROWEN_RECORD(LeaderboardRandomizedNameDefinition, AbstractLeaderboardNameDefinition)
};

class LeaderboardGeneratedNameDefinition : public AbstractLeaderboardNameDefinition {
 public:
  std::vector<Ref<LeaderboardGeneratedNameSection>> m_sections;
  std::vector<Ref<LeaderboardGeneratedNameSection>> m_prefix;
  std::vector<Ref<LeaderboardGeneratedNameSection>> m_suffix;
  // At the default of 0 the length of a name has no limit.
  int32_t m_maxLength = 0;
  MIRROWEN_RECORD(LeaderboardGeneratedNameDefinition, AbstractLeaderboardNameDefinition)
};

class LeaderboardGeneratedNameSection : public VeskItem {
 public:
  float m_chance = 0;
  std::vector<Ref<LeaderboardGeneratedNameElement>> m_elements;
  std::vector<Ref<AbstractNameGenerationPostProcessor>> m_processors;
  MIRROWEN_RECORD(LeaderboardGeneratedNameSection, VeskItem)
};

class LeaderboardGeneratedNameElement : public VeskItem {
 public:
  int32_t m_weight = 0;
  VeskItemReference<AbstractLeaderboardNameDefinition> m_nameProvider;
  MIRROWEN_RECORD(LeaderboardGeneratedNameElement, VeskItem)
};

extern const IVeskUnion AbstractNameGenerationPostProcessorInheritance;

extern const IVeskUnion AbstractLeaderboardNameDefinitionInheritance;

}  // namespace mirrowen

/*
 * Content records for features and their tutorials. A feature is a table row that is off by
 * default, with conditions for its start and its end, and it can name another feature as its
 * parent.
 */
#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class DataCondition;
class KeyValueProperty;
class TutorialDefinition;
class TutorialIdentifier;

class FeatureDefinition;

class FeatureDefinition : public VeskTableItem {
 public:
  bool m_enabled = false;
  std::vector<Ref<DataCondition>> m_startConditions;
  std::vector<Ref<DataCondition>> m_endConditions;
  std::vector<Ref<KeyValueProperty>> m_keyValueProperties;
  // Refers to a row of this same type, so features can form a chain of parents.
  VeskItemReference<FeatureDefinition> m_parentFeature;
  MIRROWEN_RECORD(FeatureDefinition, VeskTableItem)
};

class FeatureTutorial : public VeskItem {
 public:
  std::vector<VeskItemReference<TutorialDefinition>> m_tutorials;
  std::vector<VeskItemReference<TutorialIdentifier>> m_idsToReset;
  MIRROWEN_RECORD(FeatureTutorial, VeskItem)
};

extern const IVeskUnion FeatureDefinitionInheritance;

}  // namespace mirrowen

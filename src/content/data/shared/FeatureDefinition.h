#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class DataCondition;
class IVeskUnion;
class KeyValueProperty;
class TutorialDefinition;
class TutorialIdentifier;

// A feature of the game that content switches on and off, with settings that the feature's code reads by key.
// The row id is the feature's name ("Ads-AllAds").
class FeatureDefinition : public VeskTableItem {
 public:
  bool m_enabled = false;
  VeskItemReference<FeatureDefinition> m_parentFeature;  // on only while that one is
  std::vector<Ref<DataCondition>> m_startConditions;     // all must hold
  std::vector<Ref<DataCondition>> m_endConditions;       // off once all hold
  std::vector<Ref<KeyValueProperty>> m_keyValueProperties;
  MIRROWEN_RECORD(FeatureDefinition, VeskTableItem)
};

extern const IVeskUnion FeatureDefinitionInheritance;

// Tutorials that are offered while a feature runs, and those that players may see again with it.
class FeatureTutorial : public VeskItem {
 public:
  std::vector<VeskItemReference<TutorialDefinition>> m_tutorials;
  std::vector<VeskItemReference<TutorialIdentifier>> m_idsToReset;
  MIRROWEN_RECORD(FeatureTutorial, VeskItem)
};

}  // namespace mirrowen

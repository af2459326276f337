#pragma once

#include "content/data/settings/KeyValueProperty.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class DataCondition;
class IVeskUnion;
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

  // The first property with that key, or null.
  const KeyValueProperty* TryGetKeyValueProperty(std::string_view key) const;
  // The default when there is no such property, or one of another type.
  template <class T>
  T GetKeyValue(std::string_view key, const T& defaultValue) const {
    const KeyValueProperty* property = TryGetKeyValueProperty(key);
    if (!property) return defaultValue;
    const KeyValueProperty::Value value = property->GetValue();
    if (const T* typed = std::get_if<T>(&value)) return *typed;
    logWrongType(key, KeyValueProperty::Value(defaultValue), value);
    return defaultValue;
  }
  MIRROWEN_RECORD(FeatureDefinition, VeskTableItem)

 private:
  void logWrongType(std::string_view key,
                    const KeyValueProperty::Value& asked,
                    const KeyValueProperty::Value& held) const;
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

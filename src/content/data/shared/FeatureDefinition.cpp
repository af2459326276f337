/*
 * Registers features with the content framework and supports their settings lookup. GetKeyValue in
 * the header finds a property through TryGetKeyValueProperty and, when its type differs from the
 * one asked for, calls logWrongType before it falls back to the default.
 */
#include "content/data/shared/FeatureDefinition.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/framework/Fields.h"
#include "foundation/Log.h"

namespace mirrowen {

MIRROWEN_FIELDS(FeatureDefinition,
                FIELD(1, m_enabled),
                FIELD(8, m_parentFeature),
                FIELD(2, m_startConditions).of(DataConditionInheritance),
                FIELD(4, m_endConditions).of(DataConditionInheritance),
                FIELD(6, m_keyValueProperties).of(KeyValuePropertyInheritance))

MIRROWEN_UNION(FeatureDefinitionInheritance, {&FeatureDefinition::Record, 0})

MIRROWEN_FIELDS(FeatureTutorial, FIELD(0, m_tutorials), FIELD(1, m_idsToReset))

const KeyValueProperty* FeatureDefinition::TryGetKeyValueProperty(std::string_view key) const {
  for (const Ref<KeyValueProperty>& property : m_keyValueProperties) {
    // Null entries are skipped. The pointer refers to an object held by the list, so it should not
    // be kept beyond the feature.
    if (property && property->m_key == key) return property.get();
  }
  return nullptr;
}

// Only the types of the two values matter here; the template wraps its default in a Value so that
// its type can be named.
void FeatureDefinition::logWrongType(std::string_view key,
                                     const KeyValueProperty::Value& asked,
                                     const KeyValueProperty::Value& held) const {
  // Indexed by the variant's index, so the order must match the alternatives of
  // KeyValueProperty::Value, and a new alternative needs a name here.
  static const char* const names[] = {"String", "Boolean", "Single", "Int32", "TimeSpan", "DateTime"};
  Log::Error("Feature Definition (" + id() + ") Key Value Error. Trying to fetch property " +
             std::string(key) + " as " + names[asked.index()] + ", but it's defined as " +
             names[held.index()] + ". Returning default value.");
}

}  // namespace mirrowen

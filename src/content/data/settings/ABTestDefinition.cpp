/*
 * Binds the fields of an A/B test and its variants, and offers two ways to settle on a variant:
 * one that the content forces, or a draw by weight. The two do not call each other, so the caller
 * decides which applies and also which variants are eligible for the draw.
 */
#include "content/data/settings/ABTestDefinition.h"

#include "content/data/conditions/DataCondition.h"
#include "content/framework/Fields.h"
#include "foundation/Log.h"
#include "foundation/RandomNumberGenerator.h"

namespace mirrowen {

MIRROWEN_FIELDS(ABTestDefinition,
                FIELD(1, m_assignmentEnabled),
                FIELD(2, m_startConditions).of(DataConditionInheritance),
                FIELD(4, m_endConditions).of(DataConditionInheritance),
                FIELD(6, m_variantList).of(AbstractABTestVariantDefinitionInheritance),
                FIELD(8, m_trackingStartConditions).of(DataConditionInheritance))

MIRROWEN_FIELDS(AbstractABTestVariantDefinition,
                FIELD(5, m_forcedResolvedVariant),
                FIELD(0, m_weight),
                FIELD(1, m_conditions).of(DataConditionInheritance),
                FIELD(3, m_trackingStartConditions).of(DataConditionInheritance))

const std::string ABTestControlConfiguration::c_controlVariantId = "control";

MIRROWEN_FIELDS(ABTestControlConfiguration)

MIRROWEN_FIELDS(ABTestVariantConfiguration, FIELD(1, m_variantId))

MIRROWEN_UNION(AbstractABTestVariantDefinitionInheritance,
               {&AbstractABTestVariantDefinition::Record, 0},
               {&ABTestControlConfiguration::Record, 1},
               {&ABTestVariantConfiguration::Record, 2})

AbstractABTestVariantDefinition* ABTestDefinition::GetForcedResolvedVariant() const {
  // The flag is separate from the pointer because null is a valid result: without it, a test with
  // no forced variant would search its list on each call. Changes to the variants after the first
  // call are not noticed.
  if (!m_hasCachedResolvedVariant) {
    for (const Ref<AbstractABTestVariantDefinition>& variant : m_variantList) {
      if (!variant || !variant->m_forcedResolvedVariant) continue;
      // The first forced variant in list order wins; each further one is logged and ignored.
      if (m_cachedResolvedVariant) {
        Log::Error("AB Test " + m_Id + " has two forced variants. Please check AB config.");
      } else {
        m_cachedResolvedVariant = variant;
      }
    }
    m_hasCachedResolvedVariant = true;
  }
  return m_cachedResolvedVariant.get();
}

AbstractABTestVariantDefinition* ABTestDefinition::DrawVariant(
    const std::vector<AbstractABTestVariantDefinition*>& eligible, RandomNumberGenerator& random) {
  std::vector<int32_t> weights;
  // Reads each entry without a check, so the eligible list must hold no null. Weights keep its
  // order, which lets the drawn index point back into it.
  for (const AbstractABTestVariantDefinition* variant : eligible) weights.push_back(variant->m_weight);
  const int32_t index = random.GetWeighted(weights);
  // A negative index means that nothing was drawn, and the caller gets null.
  return index < 0 ? nullptr : eligible[size_t(index)];
}

}  // namespace mirrowen

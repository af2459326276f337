#pragma once

#include "content/framework/VeskTableItem.h"

namespace mirrowen {

class AbstractABTestVariantDefinition;
class DataCondition;
class RandomNumberGenerator;

// An experiment: each player gets one variant for good, and the variant changes content or is asked for by
// conditions. The row's id is the name under which the assignment is saved and reported.
class ABTestDefinition : public VeskTableItem {
 public:
  // The variant that everyone gets without a draw, or null. Found at the first call and kept.
  AbstractABTestVariantDefinition* GetForcedResolvedVariant() const;
  // Whether players without an assignment may get one.
  bool CanAssign() const { return m_assignmentEnabled || GetForcedResolvedVariant(); }
  // Draws one of these variants by weight; null when none has a weight above 0.
  static AbstractABTestVariantDefinition* DrawVariant(
      const std::vector<AbstractABTestVariantDefinition*>& eligible, RandomNumberGenerator& random);

  bool m_assignmentEnabled = false;
  // Players are assigned while all start conditions hold and not all end conditions do.
  std::vector<Ref<DataCondition>> m_startConditions;
  std::vector<Ref<DataCondition>> m_endConditions;
  std::vector<Ref<AbstractABTestVariantDefinition>> m_variantList;
  // A variant is reported once these hold; its own take their place when it has some.
  std::vector<Ref<DataCondition>> m_trackingStartConditions;
  MIRROWEN_RECORD(ABTestDefinition, VeskTableItem)

 private:
  mutable Ref<AbstractABTestVariantDefinition> m_cachedResolvedVariant;
  mutable bool m_hasCachedResolvedVariant = false;
};

class AbstractABTestVariantDefinition : public VeskItem {
 public:
  virtual const std::string& GetVariantId() const = 0;

  bool m_forcedResolvedVariant = false;
  int32_t m_weight = 0;
  std::vector<Ref<DataCondition>> m_conditions;
  std::vector<Ref<DataCondition>> m_trackingStartConditions;
  MIRROWEN_RECORD(AbstractABTestVariantDefinition, VeskItem)

 protected:
  AbstractABTestVariantDefinition() = default;
};

// The players for whom nothing changes.
class ABTestControlConfiguration : public AbstractABTestVariantDefinition {
 public:
  static const std::string c_controlVariantId;
  const std::string& GetVariantId() const override { return c_controlVariantId; }
  MIRROWEN_RECORD(ABTestControlConfiguration, AbstractABTestVariantDefinition)
};

class ABTestVariantConfiguration : public AbstractABTestVariantDefinition {
 public:
  const std::string& GetVariantId() const override { return m_variantId; }

  std::string m_variantId;
  MIRROWEN_RECORD(ABTestVariantConfiguration, AbstractABTestVariantDefinition)
};

extern const IVeskUnion AbstractABTestVariantDefinitionInheritance;

}  // namespace mirrowen

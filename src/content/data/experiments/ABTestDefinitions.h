/*
 * Records for a variant with an id and a weight, and for a derived one that adds entities and
 * their replacements.
 */
#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class GameEntityDefinition;

// Declared ahead because ABTestVariantEntity holds references to it before the class itself
// follows.
class ABTestVariantEntityReplacement;

class ABTestVariant : public VeskItem {
 public:
  std::string m_variantId;
  float m_weight = 0;
  MIRROWEN_RECORD(ABTestVariant, VeskItem)
};

class ABTestVariantEntity : public ABTestVariant {
 public:
  std::vector<VeskItemReference<GameEntityDefinition>> m_entityDefinitions;
  std::vector<Ref<ABTestVariantEntityReplacement>> m_entityReplacements;
  MIRROWEN_RECORD(ABTestVariantEntity, ABTestVariant)
};

class ABTestVariantEntityReplacement : public VeskItem {
 public:
  VeskItemReference<GameEntityDefinition> m_entityDefinition;
  VeskItemReference<GameEntityDefinition> m_replacementDefinition;
  MIRROWEN_RECORD(ABTestVariantEntityReplacement, VeskItem)
};

extern const IVeskUnion ABTestVariantInheritance;

}  // namespace mirrowen

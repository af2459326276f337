/*
 * Records for a test and its variants. A variant has an id and a weight, and derived kinds add an
 * integer, a flag or entities to it. The test holds them in one list through their base class.
 */
#pragma once

#include "content/framework/VeskItemReference.h"

// An older form of A/B tests, which no database holds. Its format stays a promise; the tests that run are
// those of the settings.

namespace mirrowen {

class GameEntityDefinition;

class ABTestVariant : public VeskItem {
 public:
  std::string m_variantId;
  float m_weight = 0;
  MIRROWEN_RECORD(ABTestVariant, VeskItem)
};

class ABTestVariantInt : public ABTestVariant {
 public:
  int32_t m_intValue = 0;
  MIRROWEN_RECORD(ABTestVariantInt, ABTestVariant)
};

class ABTestVariantBool : public ABTestVariant {
 public:
  bool m_boolValue = false;
  MIRROWEN_RECORD(ABTestVariantBool, ABTestVariant)
};

// One pair: an entity and the one that replaces it.
class ABTestVariantEntityReplacement : public VeskItem {
 public:
  VeskItemReference<GameEntityDefinition> m_entityDefinition;
  VeskItemReference<GameEntityDefinition> m_replacementDefinition;
  MIRROWEN_RECORD(ABTestVariantEntityReplacement, VeskItem)
};

class ABTestVariantEntity : public ABTestVariant {
 public:
  // These name entities defined elsewhere, while the replacements below are records held by the
  // variant.
  std::vector<VeskItemReference<GameEntityDefinition>> m_entityDefinitions;
  std::vector<Ref<ABTestVariantEntityReplacement>> m_entityReplacements;
  MIRROWEN_RECORD(ABTestVariantEntity, ABTestVariant)
};

// Defined in the .cpp; a new kind of variant needs its own number there.
extern const IVeskUnion ABTestVariantInheritance;

namespace experiments {

class ABTestDefinition : public VeskTableItem {
 public:
  std::vector<Ref<ABTestVariant>> m_variants;
  bool m_active = false;
  bool m_newUsersOnly = false;
  bool m_committed = false;
  // A place in m_variants, counted from 0.
  int32_t m_committedIndex = 0;
  MIRROWEN_RECORD(ABTestDefinition, VeskTableItem)
};

}  // namespace experiments
}  // namespace mirrowen

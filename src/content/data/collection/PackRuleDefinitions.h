/*
 * Lays out the data of the rules that shape packs. They form two branches under a common base:
 * guarantees, which carry a limit on waiting and name what has to turn up, and rules within one
 * pack, which look at the cards already in it. The base holds the packs concerned, so both
 * branches are narrowed down in the same way.
 */
#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class PackDefinition;
class RarityDefinition;
class RoomDefinition;


class AbstractPackRuleDefinition : public VeskItem {
 public:
  // Leaving this empty makes the rule cover all packs, not none.
  std::vector<VeskItemReference<PackDefinition>> m_applicablePacks;
  MIRROWEN_RECORD(AbstractPackRuleDefinition, VeskItem)
};

// DRAFT
class AbstractIntraPackRuleDefinition : public AbstractPackRuleDefinition {
  MIRROWEN_RECORD(AbstractIntraPackRuleDefinition, AbstractPackRuleDefinition)
};

class AbstractCardGuaranteeRuleDefinition : public AbstractPackRuleDefinition {
 public:
  // Measured in packs that went by without the wanted card, including packs not opened yet.
  int32_t m_maximumWaitPackCount = 100;
  MIRROWEN_RECORD(AbstractCardGuaranteeRuleDefinition, AbstractPackRuleDefinition)
};

class CardRarityGuaranteeRuleDefinition : public AbstractCardGuaranteeRuleDefinition {
 public:
  VeskItemReference<RarityDefinition> m_rarityToGuarantee;
  MIRROWEN_RECORD(CardRarityGuaranteeRuleDefinition, AbstractCardGuaranteeRuleDefinition)
};

class CardRoomGuaranteeRuleDefinition : public AbstractCardGuaranteeRuleDefinition {
 public:
  VeskItemReference<RoomDefinition> m_roomToGuarantee;
  MIRROWEN_RECORD(CardRoomGuaranteeRuleDefinition, AbstractCardGuaranteeRuleDefinition)
};

class DuplicateCardIntraPackRuleDefinition : public AbstractIntraPackRuleDefinition {
 public:
  int32_t m_maxOfSameCard = 3;
  MIRROWEN_RECORD(DuplicateCardIntraPackRuleDefinition, AbstractIntraPackRuleDefinition)
};

extern const IVeskUnion AbstractPackRuleDefinitionInheritance;

}  // namespace mirrowen

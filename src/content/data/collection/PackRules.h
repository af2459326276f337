#pragma once

#include "content/data/collection/PackDefinitions.h"

namespace mirrowen {

// What packs and their rules ask about the cards of a player. Packs that are drawn and wait to be opened
// count.
class ICardCollection {
 public:
  virtual bool IsRoomAvailable(const RoomDefinition& room) const = 0;
  virtual int32_t GetCollectedCardCount(const CardDefinition& card) const = 0;
  virtual int32_t GetPendingCardCount(const CardDefinition& card) const = 0;  // in waiting packs
  virtual std::vector<CardDefinition*> GetUncollectedCards() const = 0;
  virtual int32_t GetPackOpenCountSinceRarityIncludingUnopenedPacks(const RarityDefinition& rarity) const = 0;
  virtual int32_t GetPackOpenCountSinceRoomIncludingUnopenedPacks(const RoomDefinition& room) const = 0;
  virtual int32_t GetPackOpenCountSinceNewCardIncludingUnopenedPacks() const = 0;

 protected:
  ~ICardCollection() = default;
};

// Shapes what a pack may hold, for the packs that it names or for all.
class AbstractPackRuleDefinition : public VeskItem {
 public:
  std::vector<VeskItemReference<PackDefinition>> m_applicablePacks;

  virtual bool DoesRuleApplyToPack(const ICardCollection& collection, const PackDefinition& pack) const;
  // Whether the source can give a card that the rule accepts, as far as content says.
  virtual bool CanSourceSatisfyRule(const ICardCollection& collection,
                                    const AbstractPoolSource* source) const = 0;
  // `packCards` are those already in the pack.
  virtual bool DoesCardSatisfyRule(const ICardCollection& collection,
                                   const std::vector<CardDefinition*>& packCards,
                                   const CardDefinition& card) const = 0;
  virtual std::string GetLogDescription() const = 0;
  MIRROWEN_RECORD(AbstractPackRuleDefinition, VeskItem)

 protected:
  AbstractPackRuleDefinition() = default;
};

// Puts a certain card into the pack when the player has gone without one for too many packs.
class AbstractCardGuaranteeRuleDefinition : public AbstractPackRuleDefinition {
 public:
  int32_t m_maximumWaitPackCount = 100;

  // What a further card is drawn from when none of the pack's own sources can give one.
  virtual std::vector<Ref<AbstractPoolSource>> CreatePoolSourceFallback(
      const ICardCollection& collection) const = 0;
  MIRROWEN_RECORD(AbstractCardGuaranteeRuleDefinition, AbstractPackRuleDefinition)

 protected:
  AbstractCardGuaranteeRuleDefinition() = default;
};

class CardRarityGuaranteeRuleDefinition : public AbstractCardGuaranteeRuleDefinition {
 public:
  VeskItemReference<RarityDefinition> m_rarityToGuarantee;

  bool DoesRuleApplyToPack(const ICardCollection& collection, const PackDefinition& pack) const override;
  bool CanSourceSatisfyRule(const ICardCollection& collection,
                            const AbstractPoolSource* source) const override;
  bool DoesCardSatisfyRule(const ICardCollection& collection,
                           const std::vector<CardDefinition*>& packCards,
                           const CardDefinition& card) const override;
  std::vector<Ref<AbstractPoolSource>> CreatePoolSourceFallback(
      const ICardCollection& collection) const override;
  std::string GetLogDescription() const override;
  MIRROWEN_RECORD(CardRarityGuaranteeRuleDefinition, AbstractCardGuaranteeRuleDefinition)
};

class CardRoomGuaranteeRuleDefinition : public AbstractCardGuaranteeRuleDefinition {
 public:
  VeskItemReference<RoomDefinition> m_roomToGuarantee;

  bool DoesRuleApplyToPack(const ICardCollection& collection, const PackDefinition& pack) const override;
  bool CanSourceSatisfyRule(const ICardCollection& collection,
                            const AbstractPoolSource* source) const override;
  bool DoesCardSatisfyRule(const ICardCollection& collection,
                           const std::vector<CardDefinition*>& packCards,
                           const CardDefinition& card) const override;
  std::vector<Ref<AbstractPoolSource>> CreatePoolSourceFallback(
      const ICardCollection& collection) const override;
  std::string GetLogDescription() const override;
  MIRROWEN_RECORD(CardRoomGuaranteeRuleDefinition, AbstractCardGuaranteeRuleDefinition)
};

// A card that the player has never had.
class CardUnseenGuaranteeRuleDefinition : public AbstractCardGuaranteeRuleDefinition {
 public:
  bool DoesRuleApplyToPack(const ICardCollection& collection, const PackDefinition& pack) const override;
  bool CanSourceSatisfyRule(const ICardCollection& collection,
                            const AbstractPoolSource* source) const override;
  bool DoesCardSatisfyRule(const ICardCollection& collection,
                           const std::vector<CardDefinition*>& packCards,
                           const CardDefinition& card) const override;
  std::vector<Ref<AbstractPoolSource>> CreatePoolSourceFallback(
      const ICardCollection& collection) const override;
  std::string GetLogDescription() const override;
  MIRROWEN_RECORD(CardUnseenGuaranteeRuleDefinition, AbstractCardGuaranteeRuleDefinition)
};

class AbstractIntraPackRuleDefinition : public AbstractPackRuleDefinition {
  MIRROWEN_RECORD(AbstractIntraPackRuleDefinition, AbstractPackRuleDefinition)

 protected:
  AbstractIntraPackRuleDefinition() = default;
};

// No more than so many copies of one card in a pack.
class DuplicateCardIntraPackRuleDefinition : public AbstractIntraPackRuleDefinition {
 public:
  int32_t m_maxOfSameCard = 3;

  bool CanSourceSatisfyRule(const ICardCollection&, const AbstractPoolSource*) const override { return true; }
  bool DoesCardSatisfyRule(const ICardCollection& collection,
                           const std::vector<CardDefinition*>& packCards,
                           const CardDefinition& card) const override;
  std::string GetLogDescription() const override;
  MIRROWEN_RECORD(DuplicateCardIntraPackRuleDefinition, AbstractIntraPackRuleDefinition)
};

extern const IVeskUnion AbstractPackRuleDefinitionInheritance;

}  // namespace mirrowen

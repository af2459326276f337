#pragma once

#include "content/data/collection/CardDefinitions.h"

namespace mirrowen {

class ColorPalette;
class IVeskUnion;

// Cards to draw from, one of several in a drop. A source with twice the weight is chosen twice as often.
class AbstractPoolSource : public VeskItem {
 public:
  int32_t m_weight = 1;

  int64_t weight() const { return m_weight > 0 ? m_weight : 0; }
  virtual std::string GetLogInfo() const = 0;
  MIRROWEN_RECORD(AbstractPoolSource, VeskItem)

 protected:
  AbstractPoolSource() = default;
};

class CardPoolSource : public AbstractPoolSource {
 public:
  VeskItemReference<CardDefinition> m_card;

  std::string GetLogInfo() const override;
  MIRROWEN_RECORD(CardPoolSource, AbstractPoolSource)
};

// How often each card of a rarity is drawn from a room.
class RoomRarityWeight : public VeskItem {
 public:
  VeskItemReference<RarityDefinition> m_rarity;
  int32_t m_weight = 1;
  MIRROWEN_RECORD(RoomRarityWeight, VeskItem)
};

// The cards of a room, as far as their rarity has a weight.
class RoomPoolSource : public AbstractPoolSource {
 public:
  VeskItemReference<RoomDefinition> m_room;
  std::vector<Ref<RoomRarityWeight>> m_roomRarityWeights;

  std::string GetLogInfo() const override;
  MIRROWEN_RECORD(RoomPoolSource, AbstractPoolSource)
};

// All cards of a rarity alike.
class RarityPoolSource : public AbstractPoolSource {
 public:
  VeskItemReference<RarityDefinition> m_rarity;

  std::string GetLogInfo() const override;
  MIRROWEN_RECORD(RarityPoolSource, AbstractPoolSource)
};

extern const IVeskUnion AbstractPoolSourceInheritance;

// Some of a pack's cards, all drawn from the same sources.
class CardDropDefinition : public VeskItem {
 public:
  int32_t m_numberOfCards = 1;
  std::vector<Ref<AbstractPoolSource>> m_cardPool;

  int64_t GetInternalTotalWeight() const;
  MIRROWEN_RECORD(CardDropDefinition, VeskItem)
};

class PackDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_uiTemplate;
  VeskItemReference<RarityDefinition> m_uiRarity;  // the stars shown on it
  Ref<ColorPalette> m_colourPalette;
  std::vector<Ref<CardDropDefinition>> m_packContents;  // drawn in this order

  // Without what the pack rules may add.
  int64_t GetTotalCardCount() const;
  MIRROWEN_RECORD(PackDefinition, VeskTableItem)
};

}  // namespace mirrowen

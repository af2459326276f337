#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Math.h"

namespace mirrowen {

class CardDefinition;
class ColorPalette;
class RarityDefinition;
class RoomDefinition;
class RoomRarityWeight;

class CardDropDefinition;

class AbstractPoolSource : public VeskItem {
 public:
  int32_t m_weight = 1;
  MIRROWEN_RECORD(AbstractPoolSource, VeskItem)
};

class CardPoolSource : public AbstractPoolSource {
 public:
  VeskItemReference<CardDefinition> m_card;
  MIRROWEN_RECORD(CardPoolSource, AbstractPoolSource)
};

class RoomPoolSource : public AbstractPoolSource {
 public:
  VeskItemReference<RoomDefinition> m_room;
  std::vector<Ref<RoomRarityWeight>> m_roomRarityWeights;
  MIRROWEN_RECORD(RoomPoolSource, AbstractPoolSource)
};

class RarityPoolSource : public AbstractPoolSource {
 public:
  VeskItemReference<RarityDefinition> m_rarity;
  MIRROWEN_RECORD(RarityPoolSource, AbstractPoolSource)
};

class CardDropDefinition : public VeskItem {
 public:
  int32_t m_numberOfCards = 1;
  MIRROWEN_RECORD(CardDropDefinition, VeskItem)
};

class PackDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_uiTemplate;
  std::vector<Ref<CardDropDefinition>> m_packContents;
  Ref<ColorPalette> m_colourPalette;
  VeskItemReference<RarityDefinition> m_uiRarity;
  MIRROWEN_RECORD(PackDefinition, VeskTableItem)
};

extern const IVeskUnion AbstractPoolSourceInheritance;

}  // namespace mirrowen

/*
 * Holds the data of collectible cards and of what groups them. A card points to one rarity and one
 * room, and nothing in this header leads back from a room or rarity to its cards, so the link is
 * followed from the card. Rooms carry their texts and reward steps directly, while weights for
 * drawing from a room are separate items that refer to a rarity.
 */
#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskDatabase.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Math.h"

namespace mirrowen {

class CollectionFeatureConfigDefinition;
class DataCondition;
class PackDefinition;

class CardDefinition;
class RarityDefinition;
class RoomDefinition;
class RoomText;
class RoomTotalCardReward;

class CardDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_cardTemplate;
  VeskItemReference<RarityDefinition> m_rarity;
  VeskItemReference<RoomDefinition> m_room;
  // Concerns copies of this one card, unlike m_cardTotalRequired, which concerns copies of a
  // room's cards taken together.
  int32_t m_prestigeThreshold = 5;
  std::string m_storyTask;
  MIRROWEN_RECORD(CardDefinition, VeskTableItem)
};

class RarityDefinition : public VeskTableItem {
 public:
  // Also the draw weight of a missing card in the fallback of CardUnseenGuaranteeRuleDefinition,
  // so a new value changes odds as well as points.
  int32_t m_duplicatePointValue = 0;
  int32_t m_duplicatePointCost = 0;
  int32_t m_uiStarCount = 0;
  Color m_progressBarColour;  // DRAFT absent: all zero
  Color m_progressBarAnimColour;  // DRAFT absent: all zero
  MIRROWEN_RECORD(RarityDefinition, VeskTableItem)
};

class RoomDefinition : public VeskTableItem {
 public:
  std::vector<Ref<DataCondition>> m_unlockConditions;
  Ref<VeskAssetReferenceWrapper> m_roomIconAlbum;
  LocString m_roomName;
  Ref<VeskAssetReferenceWrapper> m_roomIconCard;
  std::vector<Ref<RoomText>> m_roomTexts;
  std::vector<Ref<RoomTotalCardReward>> m_cardTotalRewards;
  Ref<VeskAssetReferenceWrapper> m_roomIconMilestone;
  MIRROWEN_RECORD(RoomDefinition, VeskTableItem)
};

class RoomRarityWeight : public VeskItem {
 public:
  VeskItemReference<RarityDefinition> m_rarity;
  // Counts for each card and not for the rarity as a whole. With equal weights, a rarity with four
  // cards in the room comes up twice as often as one with two.
  int32_t m_weight = 1;
  MIRROWEN_RECORD(RoomRarityWeight, VeskItem)
};

class RoomText : public VeskItem {
 public:
  std::string m_storyTask;
  LocString m_text;
  MIRROWEN_RECORD(RoomText, VeskItem)
};

class RoomTotalCardReward : public VeskItem {
 public:
  int32_t m_cardTotalRequired = 20;
  MIRROWEN_RECORD(RoomTotalCardReward, VeskItem)
};

class CollectionDatabase : public VeskDatabase {
 public:
  Ref<CardDefinition> m_cards;
  Ref<RarityDefinition> m_rarities;
  Ref<RoomDefinition> m_rooms;
  Ref<PackDefinition> m_packs;
  Ref<CollectionFeatureConfigDefinition> m_configs;
  VeskItemReference<CollectionFeatureConfigDefinition> m_config;
  MIRROWEN_RECORD(CollectionDatabase, VeskDatabase)
};

}  // namespace mirrowen

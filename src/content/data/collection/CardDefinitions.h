#pragma once

#include <optional>

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "engine/Math.h"

namespace mirrowen {

class CardDefinition;
class DataCondition;
class RewardItem;
class RoomDefinition;

// Cards are collected in rooms, the albums of the collection. A card with enough copies turns gold, and
// copies beyond that pay points.

class RarityDefinition : public VeskTableItem {
 public:
  int32_t m_uiStarCount = 0;
  int32_t m_duplicatePointValue = 0;  // points for each copy of a card that is gold
  int32_t m_duplicatePointCost = 0;   // points for each copy that is missing, to prestige a card early
  Color m_progressBarColour;
  Color m_progressBarAnimColour;

  // Every card of this rarity, in the order of the table.
  const std::vector<Ref<CardDefinition>>& rarityCards() const;
  void CmsClearCache() override { m_cardCache.reset(); }
  mutable std::optional<std::vector<Ref<CardDefinition>>> m_cardCache;
  MIRROWEN_RECORD(RarityDefinition, VeskTableItem)
};

class CardDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_cardTemplate;
  std::string m_storyTask;  // the address of a story node, "goal.task"; sorts the cards in their album
  VeskItemReference<RarityDefinition> m_rarity;
  VeskItemReference<RoomDefinition> m_room;
  int32_t m_prestigeThreshold = 5;  // copies
  MIRROWEN_RECORD(CardDefinition, VeskTableItem)
};

// A piece of the room's story, shown between the cards.
class RoomText : public VeskItem {
 public:
  std::string m_storyTask;  // as for cards
  LocString m_text;
  MIRROWEN_RECORD(RoomText, VeskItem)
};

// What players get for all copies together that they have of a room's cards.
class RoomTotalCardReward : public VeskItem {
 public:
  int32_t m_cardTotalRequired = 20;
  std::vector<Ref<RewardItem>> m_reward;
  MIRROWEN_RECORD(RoomTotalCardReward, VeskItem)
};

class RoomDefinition : public VeskTableItem {
 public:
  std::vector<Ref<DataCondition>> m_unlockConditions;
  Ref<VeskAssetReferenceWrapper> m_roomIconAlbum;
  Ref<VeskAssetReferenceWrapper> m_roomIconCard;
  Ref<VeskAssetReferenceWrapper> m_roomIconMilestone;
  LocString m_roomName;
  std::vector<Ref<RewardItem>> m_completeReward;  // for every card
  std::vector<Ref<RewardItem>> m_prestigeReward;  // for every card prestiged
  // Rising; players' saves know them by their place.
  std::vector<Ref<RoomTotalCardReward>> m_cardTotalRewards;
  std::vector<Ref<RoomText>> m_roomTexts;

  // Every card of this room, in the order of the table.
  const std::vector<Ref<CardDefinition>>& roomCards() const;
  void CmsClearCache() override { m_cardCache.reset(); }
  mutable std::optional<std::vector<Ref<CardDefinition>>> m_cardCache;
  MIRROWEN_RECORD(RoomDefinition, VeskTableItem)
};

}  // namespace mirrowen

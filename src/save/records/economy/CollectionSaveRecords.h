/*
 * Keeps the player's cards, rooms and the history of how cards were awarded. Cards, rooms and
 * packs name their content by CmsId, so only the player's own state is stored beside it. The
 * history mixes its entries under one base type, and code can ask each of them whether its reward
 * was acknowledged without knowing its kind.
 */
#pragma once

#include "content/framework/CmsId.h"
#include "content/framework/VeskItem.h"
#include "engine/Time.h"

namespace mirrowen {

class AbstractCollectionHistoryDto;
class CollectionCardDto;
class CollectionRoomDto;

class CollectionModelDto : public VeskItem {
 public:
  std::vector<Ref<CollectionCardDto>> m_collectionCards;
  std::vector<Ref<AbstractCollectionHistoryDto>> m_collectionHistory;
  std::vector<Ref<CollectionRoomDto>> m_collectionRooms;
  // Starts at -1, so a fresh record can be told from one whose count is 0.
  int32_t m_numberOfPacksSinceNewCard = -1;
  MIRROWEN_RECORD(CollectionModelDto, VeskItem)
};

class CollectionCardDto : public VeskItem {
 public:
  CmsId m_cardDefinition;
  int32_t m_numCollected = 0;
  bool m_isPrestiged = false;
  bool m_hasSeenInAlbum = false;
  MIRROWEN_RECORD(CollectionCardDto, VeskItem)
};

class CollectionRoomDto : public VeskItem {
 public:
  CmsId m_roomDefinition;
  bool m_unlockAcknowledged = false;
  bool m_completeAcknowledged = false;
  bool m_prestigeAcknowledged = false;
  int32_t m_cardCountAtHighestCardTotalRewardCollected = 0;
  MIRROWEN_RECORD(CollectionRoomDto, VeskItem)
};

class AbstractCollectionHistoryDto : public VeskItem {
 public:
  std::string m_guid;
  std::vector<CmsId> m_cards;
  DateTime m_awardTime;
  std::string m_modelStateHash;

  // An entry counts as acknowledged unless its type says otherwise: a prestige purchase inherits
  // true, while a pack returns its saved flag, which starts as false. A new kind of entry whose
  // reward can still be open has to override this.
  virtual bool IsRewardAcknowledged() const { return true; }
  MIRROWEN_RECORD(AbstractCollectionHistoryDto, VeskItem)

 protected:
  AbstractCollectionHistoryDto() = default;
};

// An opened pack. The seed draws the same cards again.
class PackCollectionHistoryDto : public AbstractCollectionHistoryDto {
 public:
  CmsId m_pack;
  bool m_rewardAcknowledged = false;
  int64_t m_randomSeed = 0;
  std::string m_trackingContext;

  bool IsRewardAcknowledged() const override { return m_rewardAcknowledged; }
  MIRROWEN_RECORD(PackCollectionHistoryDto, AbstractCollectionHistoryDto)
};

class PrestigePurchaseCollectionHistoryDto : public AbstractCollectionHistoryDto {
 public:
  int32_t m_price = 0;
  MIRROWEN_RECORD(PrestigePurchaseCollectionHistoryDto, AbstractCollectionHistoryDto)
};

extern const IVeskUnion AbstractCollectionHistoryDtoInheritance;

}  // namespace mirrowen

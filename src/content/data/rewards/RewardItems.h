#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/data/rewards/RewardItem.h"
#include "content/framework/SkinReferences.h"
#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

class CutsceneDefinition;
class LiveOpCutsceneId;
class LiveOpShopItemId;
class MapAreaDefinition;
class RewardModifierDefinition;
class SeasonPassGoalConfirmationPopupData;
class ShopItemDefinition;
class TimerDefinition;

// Grants nothing and nothing reads it; old content may hold it.
class RewardItemFood : public RewardItem {
  MIRROWEN_RECORD(RewardItemFood, RewardItem)
};

// Only shown, as the timer's length.
class RewardItemTimer : public RewardItem {
 public:
  VeskItemReference<TimerDefinition> m_timer;
  MIRROWEN_RECORD(RewardItemTimer, RewardItem)
};

// Only shown, as the area's id.
class RewardMapArea : public RewardItem {
 public:
  VeskItemReference<MapAreaDefinition> m_area;
  MIRROWEN_RECORD(RewardMapArea, RewardItem)
};

// A decoration of the map. One that names an id takes the decoration that the running event has under it.
class RewardItemShopItem : public RewardItem {
 public:
  VeskItemReference<ShopItemDefinition> m_shopItem;
  VeskItemReference<LiveOpShopItemId> m_shopItemId;

  bool AttemptToApplyAnyCustomDataToReward(const LiveOpItemDefinitionsComponent& data) override;
  std::string GetDescriptiveString() const override;
  std::string GetShortDescriptiveString() const override;
  MIRROWEN_RECORD(RewardItemShopItem, RewardItem)
};

// A cutscene that plays when all popups have closed; not listed among the contents of an offer. One that
// names an id takes the cutscene that the running event has under it.
class RewardItemCutscene : public RewardItem {
 public:
  VeskItemReference<CutsceneDefinition> m_cutscene;
  Ref<VeskAssetReferenceWrapper> m_icon;
  VeskItemReference<LiveOpCutsceneId> m_cutsceneRewardId;
  Ref<SeasonPassGoalConfirmationPopupData> m_confirmationPopupData;  // from the event, not stored

  bool AttemptToApplyAnyCustomDataToReward(const LiveOpItemDefinitionsComponent& data) override;
  std::string GetDescriptiveString() const override;
  std::string GetShortDescriptiveString() const override;
  MIRROWEN_RECORD(RewardItemCutscene, RewardItem)
};

// Board items: each unit of the amount puts one set of them into the queue of a board.
class RewardItemGameEntity : public RewardItem, public IRewardBoardSource {
 public:
  std::vector<Ref<LevelLayoutItem>> m_items;

  // Not stored.
  std::string m_boardId;
  Weak<RewardModifierDefinition> m_rewardModifierSource;  // what added this reward to a grant

  const std::string& BoardId() const override { return m_boardId; }
  void setBoardId(const std::string& id) override { m_boardId = id; }
  bool AttemptToApplyAnyCustomDataToReward(const LiveOpItemDefinitionsComponent& data) override;
  std::string GetDescriptiveString() const override;
  std::string GetShortDescriptiveString() const override;
  MIRROWEN_RECORD(RewardItemGameEntity, RewardItem)
};

// The board item that the story customer asks for at the moment, at the given level of its merge path (0 is
// the first). Which one that is, the board finds out when it receives the reward; with no such customer it
// takes the fallback.
class RewardItemStoryCustomerItem : public RewardItem, public IRewardBoardSource {
 public:
  int32_t m_itemLevel = 0;
  std::vector<Ref<LevelLayoutItem>> m_fallbackItem;

  const std::string& BoardId() const override;
  MIRROWEN_RECORD(RewardItemStoryCustomerItem, RewardItem)
};

// Buys the next storage slot of the default board with the currency.
class RewardItemStorage : public RewardItem, public IRewardBoardSource {
 public:
  CurrencyId m_currency = CurrencyId::None;

  const std::string& BoardId() const override;
  MIRROWEN_RECORD(RewardItemStorage, RewardItem)
};

// Only shown: a picture that flies to an order, an event or another target with a row.
class RewardItemGenericAsset : public RewardItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_icon;
  SkinAssetReference m_skinIcon;  // wins over m_icon where the skin has it
  VeskItemReference<VeskTableItem> m_flyTarget;
  MIRROWEN_RECORD(RewardItemGenericAsset, RewardItem)
};

// Progress of an event's goals, whatever currency it counts in.
class RewardItemLiveOpPoints : public RewardItem {
 public:
  std::string m_LiveOpId;  // as CmsId::parse reads it
  MIRROWEN_RECORD(RewardItemLiveOpPoints, RewardItem)
};

// The next three unlock a part of the running season pass.
class RewardItemSeasonPremiumPass : public RewardItem {
  MIRROWEN_RECORD(RewardItemSeasonPremiumPass, RewardItem)
};

class RewardItemSeasonPremiumPassPlus : public RewardItem {
  MIRROWEN_RECORD(RewardItemSeasonPremiumPassPlus, RewardItem)
};

class RewardItemSeasonExtraStorage : public RewardItem {
  MIRROWEN_RECORD(RewardItemSeasonExtraStorage, RewardItem)
};

// Pays out the whole tip jar, whatever the amount says.
class RewardItemTipJar : public RewardItem {
  MIRROWEN_RECORD(RewardItemTipJar, RewardItem)
};

}  // namespace mirrowen

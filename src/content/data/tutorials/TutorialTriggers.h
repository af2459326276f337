#pragma once

#include "content/data/conditions/ConditionComparison.h"
#include "content/data/currency/CurrencyAmount.h"
#include "content/data/rewards/RewardItem.h"
#include "content/data/tutorials/TutorialObjects.h"

namespace mirrowen {

class AbstractStoreProductDefinition;
class BoardDefinition;
class CustomerOrderDefinition;
class FeatureDefinition;
class GameEntityDefinition;
class LiveOpEventId;
class ShopItemDefinition;

// A situation that asks for a tutorial; each class says which.
class TutorialTriggerDefinition : public VeskItem {
  MIRROWEN_RECORD(TutorialTriggerDefinition, VeskItem)

 protected:
  TutorialTriggerDefinition() = default;
};

// All of these items lie on the open board, which has that many free tiles.
class BoardItemTutorialTriggerDefinition : public TutorialTriggerDefinition {
 public:
  std::vector<VeskItemReference<GameEntityDefinition>> m_targets;
  int32_t m_requiredBoardSpaces = 0;
  bool m_ignoreBlockedStatus = false;  // items that can't be selected count too
  MIRROWEN_RECORD(BoardItemTutorialTriggerDefinition, TutorialTriggerDefinition)
};

// The customer waits at the open board.
class CustomerOrderStartedTutorialTriggerDefinition : public TutorialTriggerDefinition {
 public:
  VeskItemReference<CustomerOrderDefinition> m_customer;
  MIRROWEN_RECORD(CustomerOrderStartedTutorialTriggerDefinition, TutorialTriggerDefinition)
};

enum class DeeplinkTriggerType : int32_t {
  TaskReady = 0,
  CallACustomer = 1,
};

// The open board shows that shortcut.
class DeeplinkTutorialTriggerDefinition : public TutorialTriggerDefinition {
 public:
  DeeplinkTriggerType m_type = DeeplinkTriggerType::TaskReady;
  MIRROWEN_RECORD(DeeplinkTutorialTriggerDefinition, TutorialTriggerDefinition)
};

// The map's HUD shows the button of what the row names. The tutorial then belongs to it: to the live event,
// say.
class EntrypointTutorialTriggerDefinition : public TutorialTriggerDefinition {
 public:
  VeskItemReference<VeskTableItem> m_referenceObject;
  MIRROWEN_RECORD(EntrypointTutorialTriggerDefinition, TutorialTriggerDefinition)
};

class FeatureTutorialTriggerDefinition : public TutorialTriggerDefinition {
 public:
  VeskItemReference<FeatureDefinition> m_feature;
  bool m_featureActive = true;  // the state to wait for
  MIRROWEN_RECORD(FeatureTutorialTriggerDefinition, TutorialTriggerDefinition)
};

// All of these generators recharge on the open board.
class GeneratorCooldownTutorialTriggerDefinition : public TutorialTriggerDefinition {
 public:
  std::vector<VeskItemReference<GameEntityDefinition>> m_targets;
  bool m_checkForBuffer = false;  // only the charging of their buffer counts
  bool m_waitForHint = false;     // look when the board gives a hint, not when it opens
  MIRROWEN_RECORD(GeneratorCooldownTutorialTriggerDefinition, TutorialTriggerDefinition)
};

// The event's board was not opened for that many sessions.
class LiveOpBoardNotSeenTutorialTriggerDefinition : public TutorialTriggerDefinition {
 public:
  VeskItemReference<LiveOpEventId> m_eventId;
  int32_t m_sessionCount = 0;
  MIRROWEN_RECORD(LiveOpBoardNotSeenTutorialTriggerDefinition, TutorialTriggerDefinition)
};

class CurrencyTutorialTriggerDefinition : public TutorialTriggerDefinition {
 public:
  CurrencyId m_currency = CurrencyId::None;  // None: what the customers of the open board pay with
  ConditionComparison m_logic = ConditionComparison::Equals;
  float m_value = 0;
  MIRROWEN_RECORD(CurrencyTutorialTriggerDefinition, TutorialTriggerDefinition)
};

// The next items in the queue beside the board are of that kind.
class QueuedItemTutorialTriggerDefinition : public TutorialTriggerDefinition {
 public:
  VeskItemReference<GameEntityDefinition> m_target;
  int32_t m_minCount = 1;  // how many of them
  MIRROWEN_RECORD(QueuedItemTutorialTriggerDefinition, TutorialTriggerDefinition)
};

// The store offers that product for watching an ad.
class AdsTutorialTriggerDefinition : public TutorialTriggerDefinition {
 public:
  VeskItemReference<AbstractStoreProductDefinition> m_productRef;
  MIRROWEN_RECORD(AdsTutorialTriggerDefinition, TutorialTriggerDefinition)
};

// The open board shows the event's shortcut.
class LiveOpDeeplinkTutorialTriggerDefinition : public TutorialTriggerDefinition {
 public:
  VeskItemReference<LiveOpEventId> m_eventId;
  MIRROWEN_RECORD(LiveOpDeeplinkTutorialTriggerDefinition, TutorialTriggerDefinition)
};

// An order can be served, on that board or on any.
class CustomerOrderReadyTutorialTriggerDefinition : public TutorialTriggerDefinition {
 public:
  VeskItemReference<BoardDefinition> m_boardDef;
  MIRROWEN_RECORD(CustomerOrderReadyTutorialTriggerDefinition, TutorialTriggerDefinition)
};

class HasShopItemTriggerDefinition : public TutorialTriggerDefinition {
 public:
  VeskItemReference<ShopItemDefinition> m_shopItem;
  bool m_requiresMultipleVariants = false;  // instead: its map upgrade offers a choice
  bool m_negate = false;
  MIRROWEN_RECORD(HasShopItemTriggerDefinition, TutorialTriggerDefinition)
};

class BoardOpenTriggerDefinition : public TutorialTriggerDefinition {
 public:
  bool m_negate = false;
  VeskItemReference<BoardDefinition> m_boardDefinition;
  MIRROWEN_RECORD(BoardOpenTriggerDefinition, TutorialTriggerDefinition)
};

// What the row names has a customer at the open board.
class BoardHasCustomerTriggerDefinition : public TutorialTriggerDefinition {
 public:
  VeskItemReference<VeskTableItem> m_referenceObject;
  MIRROWEN_RECORD(BoardHasCustomerTriggerDefinition, TutorialTriggerDefinition)
};

// An order that pays from that source can be served.
class OrderReadyTutorialTriggerDefinition : public TutorialTriggerDefinition {
 public:
  RewardSource m_rewardSource = RewardSource::AllRewards;
  MIRROWEN_RECORD(OrderReadyTutorialTriggerDefinition, TutorialTriggerDefinition)
};

class TutorialIsCompletedTriggerDefinition : public TutorialTriggerDefinition {
 public:
  VeskItemReference<VeskTableItem> m_referenceObject;
  MIRROWEN_RECORD(TutorialIsCompletedTriggerDefinition, TutorialTriggerDefinition)
};

class SocialProfileActiveTriggerDefinition : public TutorialTriggerDefinition {
 public:
  bool m_negateLogic = false;
  MIRROWEN_RECORD(SocialProfileActiveTriggerDefinition, TutorialTriggerDefinition)
};

// A popup whose name contains the text is open.
class PopupOpenTriggerDefinition : public TutorialTriggerDefinition {
 public:
  std::string m_popupName;
  bool m_popupMustBeOnTop = false;
  // Nothing reads these two: popups of all layers are watched.
  bool m_shouldUseNonPopupLayer = false;
  TutorialUILayer m_uiLayer = TutorialUILayer::Background;
  MIRROWEN_RECORD(PopupOpenTriggerDefinition, TutorialTriggerDefinition)
};

// A goal of the event is reached and its reward not collected.
class LiveOpRewardReadyTriggerDefinition : public TutorialTriggerDefinition {
 public:
  VeskItemReference<LiveOpEventId> m_eventId;
  MIRROWEN_RECORD(LiveOpRewardReadyTriggerDefinition, TutorialTriggerDefinition)
};

// The store is ready to sell.
class StoreInitialisedTriggerDefinition : public TutorialTriggerDefinition {
  MIRROWEN_RECORD(StoreInitialisedTriggerDefinition, TutorialTriggerDefinition)
};

// That board is open and has no free tile.
class BoardFullTriggerDefinition : public TutorialTriggerDefinition {
 public:
  VeskItemReference<BoardDefinition> m_boardDef;
  int32_t m_playerLevel = 0;  // the least
  MIRROWEN_RECORD(BoardFullTriggerDefinition, TutorialTriggerDefinition)
};

// The main board's storage holds that many items.
class StorageItemTriggerDefinition : public TutorialTriggerDefinition {
 public:
  int32_t m_itemsInStorage = 0;
  int32_t m_playerLevel = 0;  // the least
  MIRROWEN_RECORD(StorageItemTriggerDefinition, TutorialTriggerDefinition)
};

// The player has a card more than once.
class CollectionSameCardTwiceTriggerDefinition : public TutorialTriggerDefinition {
  MIRROWEN_RECORD(CollectionSameCardTwiceTriggerDefinition, TutorialTriggerDefinition)
};

// One of these upgrades offers a choice.
class MapMultipleUpgradeUnlockTriggerDefinition : public TutorialTriggerDefinition {
 public:
  std::vector<VeskItemReference<MapUpgradeDefinition>> m_potentialUpgrades;
  MIRROWEN_RECORD(MapMultipleUpgradeUnlockTriggerDefinition, TutorialTriggerDefinition)
};

extern const IVeskUnion TutorialTriggerDefinitionInheritance;

}  // namespace mirrowen

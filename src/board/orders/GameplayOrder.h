#pragma once

#include <string>
#include <vector>

#include "content/data/currency/CurrencyAmount.h"
#include "content/data/rewards/IRewardContainer.h"
#include "content/data/rewards/RewardItem.h"
#include "engine/Event.h"
#include "engine/Time.h"
#include "foundation/LockRefCounter.h"

namespace mirrowen {

class CoreCustomerDefinition;
class CustomerOrderDefinition;
class GameEntityDefinition;
class GameEntityDto;
class GameEntityRewardDto;
class GameplayOrderDto;
class GameplayOrderSlot;

// One item that an order asks for. The board's rules tell where the player has it.
struct EntityGameplayOrderItem final : Object {
  explicit EntityGameplayOrderItem(GameEntityDefinition& item);

  Weak<GameEntityDefinition> gameEntityDefinition;
  bool isOnBoard = false;
  bool isInStorage = false;  // and not on the board
};

// A customer who wants items of a board, and pays for them once. The order stays in its slot after it is
// completed, until another one comes.
class GameplayOrder : public Object, public IRewardContainer, public IItemEffortProvider {
 public:
  // Whatever there is to be seen of the order has changed.
  Event<GameplayOrder&> onUpdate;

  std::string orderId;  // of this one order
  int32_t sortIndex = -1;
  Weak<CoreCustomerDefinition> customerDefinition;
  Weak<GameplayOrderSlot> orderSlot;

  bool isCompleted() const { return m_isCompleted; }
  // Only for the orders manager.
  void SetCompleted();
  // The player has all that is wanted, on the board or in the storage.
  bool isOrderReady() const { return m_isOrderReady; }
  void SetIsOrderReady(bool ready);

  // Held for as long as it is to be seen how the order is served. Meanwhile no new customers come.
  void Retain(Object& owner);
  void Release(Object& owner);
  int32_t retainCount() const { return m_lockRefCounter.retainCount(); }

  // An item that is wanted twice is there twice.
  const std::vector<Ref<EntityGameplayOrderItem>>& GetOrderItems() const { return m_items; }
  // Without those that content lost.
  std::vector<GameEntityDefinition*> GetCollectedGameEntityDefinitions() const;
  bool CollectsEntityItem(const GameEntityDefinition& item) const;
  // Those on the board.
  int32_t GetNumberOfItemsReady() const;

  // What the order pays now, with all modifiers.
  const Rewards& GetPlayerRewardItems() const {
    return m_overwriteRewards.empty() ? m_rewards : m_overwriteRewards;
  }
  // Without coins and gems, which the story pays as items on the board.
  Rewards GetRewardsBesideMoney() const;
  RewardSource GetRewardSource() const override { return RewardSource::Inherit; }
  Rewards GetRawRewards() const override { return m_rewards; }
  void SetOverwriteRewards(Rewards rewards) override { m_overwriteRewards = std::move(rewards); }

  float GetEnergyEffort() const override;
  float GetCooldownEffort() const override;
  float GetTotalEffort() const override;

  // As it is saved.
  Ref<GameplayOrderDto> ToDto() const;

 protected:
  GameplayOrder();
  void setContent(const std::vector<GameEntityDefinition*>& items, Rewards rewards);
  // With what only orders of that kind have.
  virtual Ref<GameplayOrderDto> makeDto() const = 0;

 private:
  template <class F>
  float sumOfEfforts(F effortOf) const;

  std::vector<Ref<EntityGameplayOrderItem>> m_items;
  Rewards m_rewards, m_overwriteRewards;
  bool m_isCompleted = false, m_isOrderReady = false;
  LockRefCounter m_lockRefCounter;
};

// An order that is written in content.
class PredefinedGameplayOrder : public GameplayOrder {
 public:
  // Pays in that currency, and with the definition's additional rewards.
  PredefinedGameplayOrder(CustomerOrderDefinition& definition, CurrencyId currency);

  const Weak<CustomerOrderDefinition> definition;
  // The player's level whose list the order came from, and its place there.
  int32_t level = -1, index = -1;
  // By which it is remembered that the order was served. Empty for one that stands directly in a list.
  const std::string& identifier() const { return m_identifier; }

 protected:
  Ref<GameplayOrderDto> makeDto() const override;

 private:
  std::string m_identifier;
};

// A customer with a part in the story. Pending until the player takes the order.
class PredefinedNarrativeGameplayOrder final : public PredefinedGameplayOrder {
 public:
  using PredefinedGameplayOrder::PredefinedGameplayOrder;

  bool isPending = true;
  RewardSource GetRewardSource() const override { return RewardSource::StoryCustomer; }
  // What the player is given along with the order.
  const Rewards& GetStartItems() const;

 protected:
  Ref<GameplayOrderDto> makeDto() const override;
};

// What orders that are made up pay: the sum of what their items are worth.
int32_t PriceOf(const std::vector<GameEntityDefinition*>& items);

// An order that was made up.
class ProceduralGameplayOrder : public GameplayOrder {
 public:
  // It pays what its items are worth, or another amount.
  explicit ProceduralGameplayOrder(const std::vector<GameEntityDefinition*>& targets,
                                   CurrencyId currency = CurrencyId::Coins)
      : ProceduralGameplayOrder(targets, currency, PriceOf(targets)) {}
  ProceduralGameplayOrder(const std::vector<GameEntityDefinition*>& targets,
                          CurrencyId currency,
                          int32_t pay);

  RewardSource GetRewardSource() const override { return RewardSource::ProceduralCustomer; }

 protected:
  Ref<GameplayOrderDto> makeDto() const override;
  std::vector<Ref<GameEntityDto>> makeItemDtos() const;
};

// The order of a customer who doesn't wait for ever.
class TimedProceduralGameplayOrder final : public ProceduralGameplayOrder,
                                           public ITimedCustomerRewardContainer {
 public:
  TimedProceduralGameplayOrder(const std::vector<GameEntityDefinition*>& targets,
                               DateTime startTime,
                               TimeSpan duration)
      : ProceduralGameplayOrder(targets), startTime(startTime), orderDuration(duration) {}

  DateTime startTime;
  TimeSpan orderDuration;
  // False for one that was there when the game started.
  bool orderNewlyCreated = true;
  // What a modifier drew for this customer from a pool of rewards; null before.
  Ref<GameEntityRewardDto> rewardPoolItem;

  bool timedOut() const { return m_timedOut; }
  void SetTimedOut();
  bool lowOnTime() const { return m_lowOnTime; }
  void SetLowOnTime();

  RewardSource GetRewardSource() const override { return RewardSource::TimedCustomer; }
  Ref<RewardItemGameEntity> GetRewardPoolItem() const override;
  void SetPersistentRewardPoolItem(RewardItemGameEntity& item) override;

 protected:
  Ref<GameplayOrderDto> makeDto() const override;

 private:
  bool m_timedOut = false, m_lowOnTime = false;
};

}  // namespace mirrowen

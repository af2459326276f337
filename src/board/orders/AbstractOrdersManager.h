#pragma once

#include <optional>
#include <string>
#include <vector>

#include "board/managers/AbstractBoardManagerComponent.h"
#include "board/orders/GameplayOrderSlot.h"
#include "economy/RewardModifierManager.h"

namespace mirrowen {

enum class OrderSlotDifficulty : int32_t;
enum class PlayerLevelProceduralOrderMode : int32_t;

class AbstractOrderSettings;
class AbstractOrderSolver;
class GameplayMergePathDefinition;
class IOrderDataProvider;
class ITimedOrderManager;
class MergePath;
class NarrativeOrderManager;
class TimedProceduralOrderScheduleMappingItem;

// Looks after one kind of customers, with a slot of their own.
class ISubOrderManager : public Object {
 public:
  // Before the saved orders are put into their slots.
  virtual void OnLoadModel(OrdersModel& model) = 0;
  // May add orders to those that are saved.
  virtual void OnRegisterChange(OrdersModel& model, std::vector<Ref<GameplayOrderDto>>& activeOrders) = 0;
  virtual void OnDestroy() {}
  // Every second while customers can come.
  virtual void OnEvaluate() {}
  virtual void OnStoreInitialised() {}
  virtual void OnCompleteOrder(GameplayOrder&) {}
  // Those in use.
  virtual std::vector<GameplayOrderSlot*> GetSlots() const = 0;
};

// The customers of one board. It puts orders into slots, pays for those that are served, and answers for all
// of them; how orders are made up, and for which slots, is up to the board's order settings and its solver.
class AbstractOrdersManager : public AbstractBoardManagerComponent,
                              public IRewardModifierProvider,
                              public IRewardContainerProvider {
 public:
  AbstractOrdersManager();
  ~AbstractOrdersManager() override;

  // Null on a board that can't have such customers.
  NarrativeOrderManager* narrativeOrderManager() const;
  ITimedOrderManager* timedOrderManager() const { return m_timedOrderManager.get(); }
  virtual CallACustomerOrderSlot* callACustomerSlot() const { return nullptr; }
  virtual AbstractOrderSolver& solver() const = 0;
  AbstractOrderSettings* settings() const;
  // Null before the board comes.
  IBoardManager* boardManager() const { return m_manager; }
  // Null without an owner.
  IOrderDataProvider* dataProvider() const;

  std::vector<GameplayOrderSlot*> GetAllSlots() const;
  // Also by the ids that slots had in older saves.
  GameplayOrderSlot* GetSlotById(const std::string& id) const;
  std::vector<Ref<GameplayOrder>> GetCurrentActiveOrders() const;
  bool IsAnyOrderReady() const;
  // Completed or not, or still waiting for the player.
  GameplayOrder* GetOrderByDefinition(const CustomerOrderDefinition& definition) const;
  bool HasGoalForItem(const GameEntityDefinition& item) const { return !GetAllOrdersForItem(item).empty(); }
  std::vector<GameplayOrder*> GetAllOrdersForItem(const GameEntityDefinition& item) const;
  // Of the items that an order of that difficulty wants, the path of the one whose bubble costs most. Null
  // for none.
  GameplayMergePathDefinition* GetHardestRequiredMergePathForOrderDifficulty(
      OrderSlotDifficulty difficulty) const;
  // It is still to be seen how an order is served.
  bool HasRetainedOrders();

  int32_t GetCurrentActiveOrderLimit() const;
  PlayerLevelProceduralOrderMode GetCurrentProceduralOrdersMode() const;
  // The order that comes next of those written for the player's level; null when all of them have come.
  CustomerOrderDefinition* GetNextPredefinedOrder();

  // False, with an error in the log, for an order that can't come now.
  bool AddActiveOrder(const Ref<GameplayOrder>& order, GameplayOrderSlot& slot);
  // Who brings an order that comes, or waits to.
  void chooseCustomers(GameplayOrder& order, const IOrderDataProvider& data) const;
  // Pays the player. False when the order is none that can be completed; nothing has happened then.
  bool CompleteOrder(GameplayOrder& order);
  // The player's level has changed, or something else that brings story customers.
  void RefreshOrderProgression();
  void OnStoreInitialised();
  void EvaluateSubModels();
  void RegisterChange();

  std::vector<RewardModifierDefinition*> GetRewardModifiers() const override;
  std::vector<IRewardContainer*> GetRewardContainers() const override;
  RewardSource GetRewardSource() const override { return RewardSource::Inherit; }
  Rewards GetRawRewards() const override { return {}; }
  void SetOverwriteRewards(Rewards) override {}

 protected:
  void OnInitialize() override;
  void OnDestroy() override;

  // The slots that are not those of a sub-manager.
  virtual std::vector<GameplayOrderSlot*> ownSlots() const = 0;
  virtual void load(OrdersModel&) {}
  virtual void save(OrdersModel&) {}
  virtual void onCompleted(GameplayOrder&) {}
  virtual std::optional<OrderSlotDifficulty> difficultyOf(const GameplayOrderSlot& slot) const = 0;
  // For analytics: what made the order up, and how hard it should be.
  struct OrderOrigin {
    std::string reason, rewardId;
  };
  virtual OrderOrigin originOf(const GameplayOrder& order) const;

  Ref<NarrativeOrderManager> m_narrativeOrderManager;
  Ref<ITimedOrderManager> m_timedOrderManager;

 private:
  std::vector<ISubOrderManager*> subManagers() const;
  void loadOrders(OrdersModel& model);
  void saveCooldowns(OrdersModel& model) const;
  void loadCooldowns(const OrdersModel& model) const;
  Ref<GameplayOrder> createOrder(GameplayOrderDto& dto) const;
  Ref<GameplayOrder> createPredefinedOrder(const PredefinedGameplayOrderDto& dto) const;
  Ref<GameplayOrder> createProceduralOrder(const ProceduralGameplayOrderDto& dto) const;
  void startLevel();
  bool startPredefinedOrder(PredefinedGameplayOrder& order);
  void place(const Ref<GameplayOrder>& order, GameplayOrderSlot& slot);
  // Somebody who neither is here, nor waits to come, nor has just left, if there are enough. Null for nobody.
  CoreCustomerDefinition* findCustomer(const GameplayOrder& order, const IOrderDataProvider& data) const;

  PlayerLevelOrderProgressDto m_levelOrderProgress;
  std::vector<Ref<GameplayOrder>> m_recentlyCompletedOrders;
};

// Timed customers, who leave when they have to wait too long.
class ITimedOrderManager : public ISubOrderManager {
 public:
  // Null before the first of them, and perhaps not enabled.
  virtual GameplayTimedProceduralOrderSlot* timedSlot() const = 0;
  // By which they come now. Null before the first.
  virtual TimedProceduralOrderScheduleMappingItem* currentTimedOrderSchedule() const = 0;
  virtual void TimeoutOrder(GameplayOrder& order) = 0;
  // What they pay on top.
  virtual std::vector<RewardModifierDefinition*> GetRewardModifiers() const = 0;

  // For testers: what they order from, if they can; the next one comes at once; the pause after a schedule is
  // over; all begins anew.
  Weak<MergePath> timedCustomerMergePathOverride;
  virtual void ResetTimedCustomerSlotCooldown() = 0;
  virtual void CancelTimedCustomerScheduleCooldown() = 0;
  virtual void ResetTimedCustomerSchedules() = 0;
};

// Decides which customer comes next, and with which order.
class AbstractOrderSolver : public Object {
 public:
  // Every second: fills free slots.
  virtual void Evaluate() = 0;
  // False when nobody came.
  virtual bool CreateCallACustomerOrder() { return false; }

 protected:
  // Brings the next of the orders written for the player's level. False when nobody came.
  static bool HandlePredefinedOrders(AbstractOrdersManager& orders, GameplayOrderSlot& slot);
};

}  // namespace mirrowen

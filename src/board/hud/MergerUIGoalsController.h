#pragma once

#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

#include "board/entities/PlayerMoveEntity.h"
#include "board/hud/MergerUIGoalsCustomerItem.h"
#include "engine/canvas/Stage.h"

namespace mirrowen {

class AbstractOrdersManager;
class CoreCustomerDefinition;
class CoreDeeplinkController;
class CustomerRowScroll;
class ILiveOpEvent;
struct OrderCompletedEvent;
struct OrderTimedOutEvent;

// The customers of a board, side by side, and the shortcuts among them. Those who can be served stand first.
// The row can be dragged by what stands beside it, too. Whatever happens to the orders is only noted down;
// once a frame the bar catches up with all of it.
class MergerUIGoalsController final : public AnimatedLayerElement, public DragListener {
 public:
  static const ComponentType Type;

  TemplateOf<MergerUIGoalsCustomerItem> m_customerGoalTemplate, m_timedCustomerGoalTemplate;
  Weak<ScrollView> m_goalItemsScrollRect;
  Weak<CustomerRowScroll> m_row;  // beside it
  Weak<SceneObject> m_customerItemsContainer;
  // Seen while no customer can come at all.
  Weak<SceneObject> m_customerAlertContainer;
  Weak<CoreDeeplinkController> m_deeplinkController;

  CoreDeeplinkController* deeplinkController() const;
  const std::unordered_map<GameplayOrder*, MergerUIGoalsCustomerItem*>& itemsByOrder() const {
    return m_itemsByOrder;
  }
  bool HasAnyActiveCustomer() const { return GetFirstActiveCustomer() != nullptr; }
  // All null when there is none.
  template <class Order = GameplayOrder>
  MergerUIGoalsCustomerItem* GetFirstActiveCustomer() const {
    return findCustomer([](const GameplayOrder& order) {
      if constexpr (std::is_same_v<Order, GameplayOrder>) return !order.isCompleted();
      return !order.isCompleted() && dynamic_cast<const Order*>(&order) != nullptr;
    });
  }
  MergerUIGoalsCustomerItem* GetFirstReadyCustomer() const;
  MergerUIGoalsCustomerItem* GetCallACustomer() const;
  MergerUIGoalsCustomerItem* GetCustomerForOrder(const GameplayOrder& order) const;
  MergerUIGoalsCustomerItem* GetCustomerForOrder(const CoreCustomerDefinition& customer) const;
  // Where an order, a customer or a live event stands.
  AbstractMergerUIGoalsItem* GetGoalItemForObject(const Object* reference) const;

  void SetQueuedOrdersUpdate() { m_hasQueuedOrdersUpdate = true; }
  // A finger that goes on to the next customer may come too late for a green button.
  bool HasJustServed() const;
  // Items on the board have begun or ceased to be what somebody wants.
  void SetOrderTargetUpdate() { m_hasQueuedOrderTargetRewardRefresh = true; }

  // The player wants the next item that waits beside the board.
  void AttemptQueuedItemPlacement();

  // Null scrolls to the start. Whoever is in sight already stays where they are.
  void ScrollToTarget(AbstractMergerUIGoalsItem* item, float delay, float duration);
  // The player looks for it: for a moment the row follows it, and nobody else who comes, leaves or is ready.
  void ScrollToOrder(const GameplayOrder& order);
  // From 0, the start, to 1.
  void ScrollToValue(float value);

  void dragBegin(const Pointer& pointer) override;
  void drag(const Pointer& pointer) override;
  void dragEnd(const Pointer& pointer) override;

 protected:
  void DoShow() override;
  void DoHide() override;
  void onDestroyed() override;
  void update() override;

 private:
  template <class Test>
  MergerUIGoalsCustomerItem* findCustomer(Test test) const {
    for (const Weak<MergerUIGoalsCustomerItem>& item : m_customerItems) {
      if (item && item->gameplayOrder() && test(*item->gameplayOrder())) return item.get();
    }
    return nullptr;
  }
  AbstractOrdersManager* orders() const;

  void CheckForCustomerAlert();
  void PopulateItemsWithGoals();
  // `place` is that of the order among all.
  MergerUIGoalsCustomerItem* makeCustomer(const Ref<GameplayOrder>& order, size_t place);
  const CoreCustomerDefinition* GetFinalCoreCustomer(const GameplayOrder& order, size_t place) const;
  void SortCustomers();
  bool seesReadyCustomer() const;
  // Of its own accord.
  void moveOnTo(AbstractMergerUIGoalsItem* item);

  void listen();
  // Adds the shortcuts of features that are on.
  void CheckForNewDeeplinks();
  void removeOldEvents();
  // Its shortcut comes and goes with it.
  void OnEventChange(ILiveOpEvent& event);
  void onOrderCompleted(const OrderCompletedEvent& event);
  void onOrderTimedOut(const OrderTimedOutEvent& event);
  void onCustomerInvoked(AbstractMergerUIGoalsItem& item);

  std::unordered_map<GameplayOrder*, MergerUIGoalsCustomerItem*> m_itemsByOrder;
  std::vector<Weak<MergerUIGoalsCustomerItem>> m_customerItems;
  std::vector<Weak<GameplayOrder>> m_lastSortReadyOrders;
  bool m_hasQueuedOrdersUpdate = false, m_hasQueuedSort = false, m_hasQueuedOrderTargetRewardRefresh = false;
  bool m_criticsCome = false;
  Weak<const GameplayOrder> m_sought;
  double m_soughtUntil = 0, m_servedUntil = 0;
  Object m_changes;  // in whose name it listens while it is shown
};

}  // namespace mirrowen

/*
 * Finds what stands in the running game for a row of the content, such as an event, an order, a
 * product or a button. FindContextObject tries the row against a chain of functions, and the first
 * that knows its class decides. FindElement and FindEntryPoint build on that and look for the part
 * of the screen whose target is the very same object, so identity matters and not equality.
 * Nothing is kept between calls, because orders and popups come and go, and null can simply mean
 * that it isn't there now.
 */
#include "meta/tutorials/TutorialObjectReferenceUtil.h"

#include "board/hud/CoreDeeplinkController.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/managers/IBoardManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/liveops/LiveOpSchedules.h"
#include "content/data/orders/CallACustomerSettings.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/OrderSlots.h"
#include "content/data/settings/DailyQuestSettings.h"
#include "content/data/shared/EntrypointDefinitions.h"
#include "content/data/shared/FeatureDefinition.h"
#include "content/data/shops/TipJarDefinition.h"
#include "content/data/store/IProductListBuilder.h"
#include "content/data/store/StorePlacements.h"
#include "content/data/store/StoreProductDefinition.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "meta/collection/CollectionManager.h"
#include "meta/hud/MetaHudController.h"
#include "meta/quests/DailyQuestManager.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/tipjar/TipJarManager.h"
#include "meta/tutorials/TutorialTriggers.h"
#include "state/features/GameFeature.h"
#include "store/IBank.h"
#include "store/IStoreProduct.h"
#include "ui/effects/FlyTargets.h"
#include "ui/effects/UIFlyTargetComponent.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/framework/UIContext.h"
#include "ui/widgets/TutorialMarkers.h"

namespace mirrowen {
namespace {

using Util = TutorialObjectReferenceUtil;

// The board manager must exist, but it may have no orders, so the callers test the result.
const AbstractOrdersManager* orders() { return Injection::Need<IBoardManager>().orders(); }

const Object* orderOf(const CustomerOrderDefinition& order) {
  return orders() ? orders()->GetOrderByDefinition(order) : nullptr;
}

// Gives the order that is in the slot at this moment, so the same row can lead to another order
// later.
const Object* orderInSlot(const CustomerOrderSlotDefinition& place) {
  const GameplayOrderSlot* slot = orders() ? orders()->GetSlotById(place.id()) : nullptr;
  return slot ? slot->order() : nullptr;
}

// Content rows are compared by address. If several orders belong to the customer, the first in the
// list is taken.
const Object* orderOfCustomer(const CoreCustomerDefinition& customer) {
  if (!orders()) return nullptr;
  for (const Ref<GameplayOrder>& order : orders()->GetCurrentActiveOrders()) {
    if (order->customerDefinition == &customer) return order.get();
  }
  return nullptr;
}

// The cast goes from the event's interface over to Object, the type in which targets are compared.
// Null stays null.
const Object* eventOfFamily(const LiveOpEventId& family) {
  return dynamic_cast<const Object*>(RunningEvent(&family));
}

// Wants exactly this event, where a family accepts the one that runs for it.
const Object* eventOf(const LiveOpEventDefinition& wanted) {
  for (const ILiveOpEvent* event : RunningEvents()) {
    if (&event->eventDefinition() == &wanted) return dynamic_cast<const Object*>(event);
  }
  return nullptr;
}

// A schedule stands for the event that it names, and one without an event gives null.
const Object* eventOfSchedule(const AbstractLiveOpScheduleDefinition& schedule) {
  return schedule.m_eventDefinition.value() ? eventOf(*schedule.m_eventDefinition.value()) : nullptr;
}

// Its button over the town stands for the feature.
const Object* buttonOf(const FeatureDefinition& feature) {
  // Each of these features has its button named in its own settings, which may not be there yet.
  // The result is the content row of the button, and other features give null.
  if (feature.id() == GameFeature::Store_TipJar)
    return TipJarManager::definition() ? TipJarManager::definition()->m_tipJarEntrypoint.value() : nullptr;
  if (feature.id() == GameFeature::CollectionFeature)
    return CollectionManager::config() ? CollectionManager::config()->m_entrypoint.value() : nullptr;
  if (feature.id() == GameFeature::Meta_DailyQuests)
    return DailyQuestManager::settings() ? DailyQuestManager::settings()->m_entrypoint.value() : nullptr;
  return nullptr;
}

// Of a choice, the first that is there.
const Object* productOf(const AbstractStoreProductDefinition& product) {
  // A choice may contain further choices, so this calls itself and goes depth first. A choice
  // isn't looked up in the bank itself: when none of its children is found, the result is null.
  if (const auto* choice = dynamic_cast<const IProductListBuilder*>(&product)) {
    for (const AbstractStoreProductDefinition* child : choice->GetChildProducts()) {
      const Object* found = child ? productOf(*child) : nullptr;
      if (found) return found;
    }
    return nullptr;
  }
  const auto* bank = Injection::Get<IBank>();
  return bank ? dynamic_cast<const Object*>(bank->GetProduct(product)) : nullptr;
}

// A placement has no object of its own, so the product that is on the screen in it is taken, from
// the first context that matches. Nothing is found before the shop has been opened.
const Object* productIn(const AbstractStorePlacementDefinition& place) {
  for (const UIContext* context : Injection::Need<OstrelUIController>().object().findAllBelow<UIContext>()) {
    const auto* product = dynamic_cast<const IStoreProduct*>(context->Target());
    if (product && product->IsShownIn(place)) return context->Target();
  }
  return nullptr;
}

// What waits for the main board is caught by a sign that comes into sight for it. Other boards have none.
const Object* signOf(const BoardDefinition& board) {
  const auto* rewards = Injection::Get<MergerUIRewardController>();
  return rewards && board.id() == "default" ? rewards->core.get() : nullptr;
}

// F takes the class of content that it knows; what derives from that counts, too.
template <class Row>
bool find(const VeskTableItem& row, const Object* (*of)(const Row&), const Object*& found) {
  // The return value says that the class is known, not that something was found. A known row with
  // nothing running gives true and a null result, and this ends the chain.
  const auto* known = dynamic_cast<const Row*>(&row);
  if (known) found = of(*known);
  return known;
}

}  // namespace

const Object* Util::FindContextObject(const VeskTableItem* row) {
  const Object* found = nullptr;
  // The order decides for a row that fits several classes. An order that isn't running gives null
  // here without a line in the log. Boards are the exception: one without a sign isn't accepted,
  // and goes on to the error below. A null row returns null at once.
  if (!row || find(*row, buttonOf, found) || find(*row, eventOf, found) ||
      find(*row, eventOfSchedule, found) || find(*row, eventOfFamily, found) || find(*row, orderOf, found) ||
      find(*row, orderInSlot, found) || find(*row, orderOfCustomer, found) || find(*row, productOf, found) ||
      find(*row, productIn, found) || (find(*row, signOf, found) && found)) {
    return found;
  }
  // These stand for themselves.
  if (dynamic_cast<const EntrypointDefinition*>(row) || dynamic_cast<const DeeplinkDefinition*>(row) ||
      dynamic_cast<const CallACustomerSettings*>(row)) {
    return row;
  }
  // Reached by rows that nothing above has accepted. The row can't be null any more, so its type
  // can be read.
  Log::Error("TutorialObjectReferenceUtil tried to resolve for a unsupported type " +
             std::string(row->recordType().name) + ". Ask a dev if we can support this type.");
  return nullptr;
}

SceneObject* Util::FindElement(const VeskTableItem& row) {
  // An object that is marked with the row itself goes first, and spares the search for a target.
  if (SceneObject* shown = VeskIdentifiedSceneObject::Find(row)) return shown;
  const Object* target = FindContextObject(&row);
  if (!target) return nullptr;
  // A target that is itself a part of the scene needs no search for something that shows it.
  if (const auto* component = dynamic_cast<const Component*>(target)) return &component->object();
  const MergerUIGoalsController* customers = TutorialTriggers::Customers();
  const CoreDeeplinkController* shortcuts = customers ? customers->deeplinkController() : nullptr;
  const DeeplinkPlaceholder* shortcut = shortcuts ? shortcuts->GetByTarget(*target) : nullptr;
  // A shortcut may have no item yet, and then the open contexts are still searched.
  if (shortcut && shortcut->deeplinkItem()) return &shortcut->deeplinkItem()->object();
  // What came last lies in front.
  SceneObject* found = nullptr;
  for (const UIContext* context : Injection::Need<OstrelUIController>().object().findAllBelow<UIContext>()) {
    // There is no early exit, so a later match replaces an earlier one. With two popups about the
    // same event, the second is returned.
    if (context->Target() == target) found = &context->object();
  }
  return found;
}

// Null when the row leads to nothing, when the controller isn't there, or when it has no button
// for the target. Callers may rely on the controller once they have got a button.
EntrypointPlaceholder* Util::FindEntryPoint(const VeskTableItem* row) {
  const auto& hud = Injection::Need<MetaHudController>();
  const Object* target = FindContextObject(row);
  return target && hud.entryPointController() ? hud.entryPointController()->GetByTarget(*target) : nullptr;
}

}  // namespace mirrowen

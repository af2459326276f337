/*
 * Takes story orders through three stages: pending, started and completed.
 * CheckForNewNarrativeOrders fills the pending list from the board's content, using canBegin to
 * refuse orders that already are in one of the stages. StartOrder and OnCompleteOrder keep two
 * lists of ids, and completing moves an id from the first to the second and then looks for new
 * customers. The id lists go into the saved model, while pending orders live in memory alone.
 * Taking an order off the pending list and marking its id as started are separate calls.
 */
#include "board/orders/NarrativeOrderManager.h"

#include <algorithm>

#include "board/GameEvents.h"
#include "board/managers/IBoardOwner.h"
#include "board/orders/OrderEvents.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/OrderSettings.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"
#include "state/conditions/DataConditionalResolver.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

PredefinedNarrativeGameplayOrder* NarrativeOrderManager::GetActiveStoryCustomer() const {
  return dynamic_cast<PredefinedNarrativeGameplayOrder*>(m_narrativeSlot->order());
}

// ---- Customers who wait for the player

std::vector<Ref<GameplayOrder>> NarrativeOrderManager::GetCurrentPendingOrders() const {
  // The elements change to the base type, so this is a new vector; changing it leaves the pending
  // list as it was.
  return {m_pendingNarrativeOrders.begin(), m_pendingNarrativeOrders.end()};
}

PredefinedNarrativeGameplayOrder* NarrativeOrderManager::GetPendingOrderByDefinition(
    const CustomerOrderDefinition& definition) const {
  // Definitions are compared by address, so an equal copy of a definition would not be found.
  const auto found = std::ranges::find_if(
      m_pendingNarrativeOrders, [&](const auto& order) { return order->definition == &definition; });
  return found == m_pendingNarrativeOrders.end() ? nullptr : found->get();
}

// This doesn't mark the id as started. Until StartOrder is called for it, canBegin may accept the
// same definition again and bring the customer back.
void NarrativeOrderManager::RemovePendingOrder(GameplayOrder& order) {
  if (!dynamic_cast<const PredefinedNarrativeGameplayOrder*>(&order)) {
    return Log::Error("Not a narrative order");
  }
  std::erase_if(m_pendingNarrativeOrders, [&](const auto& pending) { return pending.get() == &order; });
  tellMeta(PendingOrdersChangedEvent(m_parent));
}

bool NarrativeOrderManager::canBegin(StoryCustomerOrderDefinition& definition) const {
  // Both tests keep an order from being offered twice: the first covers started and completed ids,
  // the second those that still wait. An order that asks for nothing can't begin.
  if (IsIdentifiedOrderStarted(definition.id()) || GetPendingOrderByDefinition(definition) ||
      definition.GetEntities().empty())
    return false;
  if (!DataConditionalResolver::Instance().ResolveNotEmpty(
          definition.m_startConditions, ResolveLogic::All, ResolveOptions::OptionalServerTime))
    return false;
  if (IsMissingAssets(definition))
    Log::Message("Story order " + definition.id() + " requires package download.");
  // Assets come last, so they are required just for orders that pass all the other tests.
  return RequireAssets(definition);
}

void NarrativeOrderManager::CheckForNewNarrativeOrders() {
  const AbstractOrderSettings* settings = m_parent.settings();
  const IOrderDataProvider* data = m_parent.dataProvider();
  if (!settings || !settings->m_enableNarrativeOrders || !data) return;
  // The loop does nothing to the list but append, so comparing sizes is enough to tell whether
  // someone new came.
  const size_t before = m_pendingNarrativeOrders.size();
  for (CustomerOrderDefinition* definition : data->Narrative_GetAllOrders()) {
    auto* story = dynamic_cast<StoryCustomerOrderDefinition*>(definition);
    if (!story || !canBegin(*story)) continue;
    m_pendingNarrativeOrders.push_back(
        make<PredefinedNarrativeGameplayOrder>(*story, data->GetDefaultRewardCurrency()));
    m_parent.chooseCustomers(*m_pendingNarrativeOrders.back(), *data);
  }
  // However many orders were added, the change is registered and told once, after the whole batch.
  if (m_pendingNarrativeOrders.size() == before) return;
  m_parent.RegisterChange();  // others may have left the counter to them
  tellMeta(PendingOrdersChangedEvent(m_parent));
}

// ---- What is remembered

bool NarrativeOrderManager::IsIdentifiedOrderStarted(const std::string& id) const {
  if (id.empty()) {
    Log::Error("Trying to check if a null identified order is started!");
    return false;
  }
  // Completing takes the id out of the started list, so both lists must be asked.
  return contains(m_startedOrders, id) || IsIdentifiedOrderCompleted(id);
}

bool NarrativeOrderManager::IsIdentifiedOrderCompleted(const std::string& id) const {
  if (id.empty()) {
    Log::Error("Trying to check if a null identified order is completed!");
    return false;
  }
  return contains(m_completedOrders, id);
}

void NarrativeOrderManager::StartOrder(const std::string& id) {
  if (id.empty()) return;
  // This looks at both lists, which keeps an id from being listed twice or started again after its
  // completion.
  if (IsIdentifiedOrderStarted(id)) {
    return Log::Error("Cannot start order with id=" + id + " as it was already started or completed.");
  }
  m_startedOrders.push_back(id);
}

void NarrativeOrderManager::OnCompleteOrder(GameplayOrder& order) {
  const auto* predefined = dynamic_cast<const PredefinedGameplayOrder*>(&order);
  if (!predefined || predefined->identifier().empty()) return;
  const std::string& id = predefined->identifier();
  // An id that was never started is logged, but still gets marked as completed below.
  if (std::erase(m_startedOrders, id) == 0)
    Log::Error("Order with id = " + id + " is not tracked as started.");
  if (IsIdentifiedOrderCompleted(id)) {
    Log::Error("Order with id = " + id + " is already marked as complete.");
  } else {
    m_completedOrders.push_back(id);
  }
  // The id must be in the completed list by now, or canBegin could offer the order that was just
  // finished once more.
  CheckForNewNarrativeOrders();
}

void NarrativeOrderManager::OnLoadModel(OrdersModel& model) {
  m_startedOrders = model.identifiedOrdersProgress()->m_startedOrders;
  m_completedOrders = model.identifiedOrdersProgress()->m_completedOrders;
}

// Orders that are pending are found again by their conditions.
void NarrativeOrderManager::OnRegisterChange(OrdersModel& model, std::vector<Ref<GameplayOrderDto>>&) {
  // A new object with copies of both lists, so that later starts and completions don't reach into
  // a model that was already written.
  const auto progress = make<IdentifiedOrdersProgressDto>();
  progress->m_startedOrders = m_startedOrders;
  progress->m_completedOrders = m_completedOrders;
  model.setIdentifiedOrdersProgress(progress);
}

}  // namespace mirrowen

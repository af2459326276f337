/*
 * Compares what each item's control allows with whether the item is active, and has the derived
 * class activate or deactivate it where the two differ. Three passes share one routine: at the
 * start all controls are asked, later only those with trigger conditions or those with placement
 * reactions. An entry's isEvaluated flag decides whether the passes look at it at all.
 */
#include "store/framework/StoreManagerActiveComponent.h"

#include <algorithm>

#include "foundation/Log.h"
#include "store/framework/ActivationControl.h"

namespace mirrowen {

bool StoreManagerActiveComponent::registerItem(const Ref<AbstractStoreActiveItem>& item) {
  const bool isIdTaken = find(item->id());
  if (isIdTaken || find(item->guid())) {
    Log::Error("Item with id=" + (isIdTaken ? item->id() : item->guid().toString()) + " already registered ");
    return false;
  }
  m_items.push_back({item});
  return true;
}

void StoreManagerActiveComponent::unregisterItem(const AbstractStoreActiveItem& item) {
  std::erase_if(m_items, [&item](const Entry& entry) { return entry.item == &item; });
}

AbstractStoreActiveItem* StoreManagerActiveComponent::find(const std::string& id) const {
  for (const Entry& entry : m_items) {
    if (entry.item->id() == id) return entry.item.get();
  }
  return nullptr;
}

AbstractStoreActiveItem* StoreManagerActiveComponent::find(const Guid& guid) const {
  for (const Entry& entry : m_items) {
    if (entry.item->guid() == guid) return entry.item.get();
  }
  return nullptr;
}

void StoreManagerActiveComponent::StartEvaluationOfDisqualifiedItem(const AbstractStoreActiveItem& item) {
  const auto known = std::ranges::find(m_items, &item, [](const Entry& entry) { return entry.item.get(); });
  if (known == m_items.end())
    return Log::Error("Trying to start evaluation of an item that is not known to the bank");
  // Only the flag changes here; the item is activated by a later pass, once its control is ready
  // and allows it.
  known->isEvaluated = true;
}

void StoreManagerActiveComponent::leaveToOwner(const AbstractStoreActiveItem& item) {
  for (Entry& entry : m_items) {
    if (entry.item == &item && !item.RegisterAutomatic()) entry.isEvaluated = false;
  }
}

template <class F>
void StoreManagerActiveComponent::evaluate(F concerns) {
  // Walks a copy, since activate and deactivate may end up adding or removing entries. The copied
  // Refs keep the items alive, and a flag changed midway counts from the next pass.
  for (const Entry& entry : std::vector(m_items)) {
    AbstractStoreActivationControl& control = entry.item->ActivationControl();
    if (!entry.isEvaluated || !concerns(control) || !control.ReadyToEvaluate()) continue;
    const bool canBeActive = control.CanBeActive();
    if (canBeActive == entry.item->IsActive()) continue;
    canBeActive ? activate(*entry.item) : deactivate(*entry.item);
  }
}

// What is active already may still end.
void StoreManagerActiveComponent::evaluateAtStart() {
  for (Entry& entry : m_items) {
    const AbstractStoreActiveItem& item = *entry.item;
    // Replaces the true that registerItem gave each entry. A rule restored as active is looked at
    // even if it isn't automatic, or no pass here would end it.
    entry.isEvaluated =
        item.IsActive() || (item.RegisterAutomatic() && !item.ActivationControl().IsDisqualified());
  }
  evaluate([](const AbstractStoreActivationControl&) { return true; });
}

void StoreManagerActiveComponent::EvaluateConditions() {
  evaluate([](const AbstractStoreActivationControl& control) { return control.HasTriggerConditions(); });
}

void StoreManagerActiveComponent::EvaluateTrigger() {
  evaluate(
      [](const AbstractStoreActivationControl& control) { return control.HasTriggerPlacementReactions(); });
}

}  // namespace mirrowen

/*
 * Gives a placement its behaviour from the features in its content row: priority, proxied
 * placements and refresh cycle. Products are looked up through the StoreManager on each call,
 * while children are held weakly and walked recursively for products and for being seen. The saved
 * state belongs to the base item; FromDto brings it in and ToDto hands out that same object with
 * the cycle's state added. A trigger also marks itself as the one being invoked while its
 * listeners run.
 */
#include "store/framework/StorePlacement.h"

#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "state/TimeUtil.h"
#include "state/conditions/ConditionContextObject.h"
#include "store/TriggerPlacementInvocation.h"
#include "store/framework/AbstractStoreProduct.h"
#include "store/framework/ActivationControl.h"
#include "store/framework/PlacementFeatureRefreshCycle.h"
#include "store/framework/StoreConstructors.h"
#include "store/framework/StoreManager.h"

namespace mirrowen {

// The first match in the order of the row wins. Null means that the row has none, which callers
// take as priority 0, no cycle or no proxy.
template <class T>
static const T* featureOf(const AbstractStorePlacementDefinition& definition) {
  for (const auto& feature : definition.m_Features) {
    if (const T* wanted = dynamic_cast<const T*>(feature.get())) return wanted;
  }
  return nullptr;
}

// The control is handed this object while it is still being built, so a virtual call made from
// there would not reach a derived class.
AbstractStorePlacement::AbstractStorePlacement(AbstractStorePlacementDefinition& definition)
    : m_definition(&definition),
      m_activationControl(StoreConstructors::MakeActivationControl(definition.m_activation.get(), *this)) {
  if (const auto* cycle = featureOf<RefreshCyclePlacementFeatureDefinition>(definition)) {
    m_refreshCycle = make<PlacementFeatureRefreshCycle>(*cycle, *this);
  }
}

AbstractStorePlacement::~AbstractStorePlacement() = default;

StoreProducts AbstractStorePlacement::GetProducts() const {
  return Injection::Need<StoreManager>().Products.GetProductsForPlacement(*this);
}

StoreProducts AbstractStorePlacement::GetProductsRecursive() const {
  StoreProducts all = GetProducts();
  for (const auto& child : GetChildren()) {
    const StoreProducts inside = child->GetProductsRecursive();
    all.insert(all.end(), inside.begin(), inside.end());
  }
  return all;
}

std::vector<Ref<AbstractStorePlacement>> AbstractStorePlacement::GetChildren() const {
  std::vector<Ref<AbstractStorePlacement>> children;
  // Children that are gone are passed over. The others are locked, so they stay alive while the
  // caller holds the list.
  for (const auto& child : m_children) {
    if (child) children.push_back(child.lock());
  }
  std::ranges::stable_sort(children,
                           [](const auto& a, const auto& b) { return a->Priority() > b->Priority(); });
  return children;
}

void AbstractStorePlacement::AddChild(AbstractStorePlacement& placement) { m_children.push_back(&placement); }

int32_t AbstractStorePlacement::Priority() const {
  const auto* feature = featureOf<SortPiorityPlacementFeatureDefinition>(*m_definition);
  return feature ? feature->m_priority : 0;
}

// Goes one step only: the proxies of a proxied placement are not followed.
std::vector<const AbstractStorePlacementDefinition*> AbstractStorePlacement::ShownPlacements() const {
  std::vector<const AbstractStorePlacementDefinition*> shown{m_definition.get()};
  if (const auto* proxy = featureOf<ProductProxyPlacementFeatureDefinition>(*m_definition)) {
    for (const auto* other : ExtractValues(proxy->m_placements)) {
      if (other) shown.push_back(other);
    }
  }
  return shown;
}

// An inactive child stops the walk there, so nothing below it is marked either. Children raise
// their onChange before the parent does.
void AbstractStorePlacement::RegisterSeen(SeenType type) {
  if (!IsActive()) return;
  m_state->m_dateSeen = TimeUtil::now();
  for (const auto& child : GetChildren()) child->RegisterSeen(type);
  onChange.raise();
}

PlacementFeatureRefreshCycle* AbstractStorePlacement::RefreshCycle() const { return m_refreshCycle.get(); }

void AbstractStorePlacement::Evaluate() {
  // Clearing the date makes the placement count as unseen again for any later activation date.
  if (isOfFastClock(DateSeen())) m_state->m_dateSeen = {};
  if (m_refreshCycle) m_refreshCycle->Update();
}

Ref<StorePlacementStateDTO> AbstractStorePlacement::ToDto() {
  if (!m_state) return nullptr;
  m_state->m_placementId = id();
  if (m_refreshCycle) m_state->m_featureState = {m_refreshCycle->state()};
  return m_state;
}

void AbstractStorePlacement::FromDto(const Ref<StorePlacementStateDTO>& state) {
  m_state = state;
  if (!m_refreshCycle) return;
  Ref<RefreshCyclePlacementFeatureDefinitionStateDTO> saved;
  for (const auto& feature : state->m_featureState) {
    if (auto* cycle = dynamic_cast<RefreshCyclePlacementFeatureDefinitionStateDTO*>(feature.get())) {
      saved = Ref(cycle);
    }
  }
  // Called with null when no cycle state was saved, so the cycle is loaded either way.
  m_refreshCycle->load(saved);
}

void TriggerStorePlacement::Invoke(const Object* data) {
  if (s_invoked) {
    Log::Error("Stacking trigger placement invokes. Current scope: " + s_invoked->id() +
               ", Attempted: " + id() + ". Aborting");
    // Listeners are still told, but s_invoked and the invocation context remain those of the outer
    // trigger.
    return onInvoke.raise(*this, data);
  }
  struct Invoking {
    explicit Invoking(const TriggerStorePlacement& placement) { s_invoked = &placement; }
    ~Invoking() { s_invoked = nullptr; }
  };
  // The destructor clears s_invoked even if a listener throws. Being declared first, it does so
  // after the context has been taken down.
  const Invoking invoking(*this);
  TriggerPlacementInvocation invocation{data};
  const ConditionContextObject<TriggerPlacementInvocation> context(invocation);
  onInvoke.raise(*this, data);
}

}  // namespace mirrowen

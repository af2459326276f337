/*
 * Builds the placements from content, links them into a tree and keeps their activity and saved
 * state. Each placement's onChange leads to the store's RegisterChange, and a trigger placement's
 * onInvoke leads to onInvoked. There the rules are evaluated first, then the products that wait
 * for this trigger, and then the features of the products active in the placement get to react.
 * Initialize has to run before Load, which looks placements up by id.
 */
#include "store/framework/StoreManagerPlacements.h"

#include "content/CMSService.h"
#include "content/data/store/MonetisationDatabase.h"
#include "content/data/store/StoreProductFeatures.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"
#include "save/records/player/MonetisationRegistryRecords.h"
#include "state/TimeUtil.h"
#include "store/framework/ProductFeatures.h"
#include "store/framework/StoreConstructors.h"
#include "store/framework/StoreManager.h"

namespace mirrowen {

static const AbstractStorePlacementDefinition* parentOf(const AbstractStorePlacementDefinition& placement) {
  const auto* presence = dynamic_cast<const PresencePlacementDefinition*>(&placement);
  return presence ? presence->m_ParentPlacement.value() : nullptr;
}

// Follows the parents upwards from inner, itself included. The list of visited placements ends the
// walk when the parents form a ring without outer: with A in B and B in A, asking whether A is
// inside C visits A and B, meets A again and gives false.
static bool isInside(const AbstractStorePlacementDefinition& inner,
                     const AbstractStorePlacementDefinition& outer) {
  std::vector<const AbstractStorePlacementDefinition*> way;
  for (const auto* at = &inner; at && !contains(way, at); at = parentOf(*at)) {
    if (at == &outer) return true;
    way.push_back(at);
  }
  return false;
}

void StoreManagerPlacements::Initialize() {
  for (AbstractStorePlacementDefinition& definition : *CMS::monetisation()->m_placements) {
    const Ref<AbstractStorePlacement> placement = StoreConstructors::MakePlacement(definition);
    if (!placement || !registerItem(placement)) continue;
    placement->onChange.add(*this, [this] { m_store.RegisterChange(); });
    if (auto* trigger = dynamic_cast<TriggerStorePlacement*>(placement.get())) {
      trigger->onInvoke.add(
          *this, [this](TriggerStorePlacement& invoked, const Object* data) { onInvoked(invoked, data); });
    }
  }
  // Parents are linked in a second round, as a parent may stand after its child in content and
  // GetPlacement finds only what is registered.
  for (const auto& placement : items<AbstractStorePlacement>()) {
    for (const auto* shown : placement->ShownPlacements())
      if (!GetPlacement(*shown)) Log::Error("Unable to find placement " + shown->id());
    const auto* above = parentOf(placement->Definition());
    AbstractStorePlacement* parent = above ? GetPlacement(*above) : nullptr;
    // The check starts from the parent: for A in B and B in A both links are refused, so the tree
    // stays free of rings.
    if (parent && isInside(*above, placement->Definition())) {
      Log::Error("The placement " + placement->id() + " can't be inside itself");
    } else if (parent) {
      parent->AddChild(*placement);
    }
  }
}

void StoreManagerPlacements::Load(const std::vector<Ref<StorePlacementStateDTO>>& states) {
  for (const auto& state : states) {
    // A null state, or one whose id no placement has, is passed over without a message.
    if (AbstractStorePlacement* placement = state ? GetPlacement(state->m_placementId) : nullptr) {
      placement->FromDto(state);
    }
  }
}

void StoreManagerPlacements::UpdateItems() {
  EvaluateConditions();
  for (const auto& placement : items<AbstractStorePlacement>()) {
    if (placement->IsActive()) placement->Evaluate();
  }
}

std::vector<Ref<StorePlacementStateDTO>> StoreManagerPlacements::GetAllStateDtos() const {
  std::vector<Ref<StorePlacementStateDTO>> states;
  for (const auto& placement : items<AbstractStorePlacement>()) {
    if (auto state = placement->ToDto()) states.push_back(std::move(state));
  }
  return states;
}

AbstractStorePlacement* StoreManagerPlacements::GetPlacement(const std::string& id) const {
  return static_cast<AbstractStorePlacement*>(find(id));
}

AbstractStorePlacement* StoreManagerPlacements::GetPlacement(
    const AbstractStorePlacementDefinition& definition) const {
  return static_cast<AbstractStorePlacement*>(find(definition.guid()));
}

void StoreManagerPlacements::InvokeTriggerPlacement(const std::string& id, const Object* data) {
  AbstractStorePlacement* placement = GetPlacement(id);
  auto* trigger = dynamic_cast<TriggerStorePlacement*>(placement);
  if (!placement) {
    Log::Error("Store Placement with id=" + id + " doesn't exist");
  } else if (!trigger) {
    Log::Error("Store Placement with id=" + id + " is not a Trigger Placement.");
  } else {
    trigger->Invoke(data);
  }
}

// First the rules, so that what they offer can show its popup at the same moment.
void StoreManagerPlacements::onInvoked(TriggerStorePlacement& placement, const Object* data) {
  m_store.PresentationRules.EvaluateTrigger();
  std::vector<AbstractStoreProduct*> evaluated;
  for (const auto& product : m_store.Products.GetProductsForPlacement(placement)) {
    if (!product->Parent() || !product->Parent()->IsActive()) continue;
    auto* root = GetParentWithFeature<ReEvaluateOnTriggerFeatureDefinition>(product.get());
    // Several products can lead to the same root, which is evaluated once: with three products
    // under one root, the first adds it to the list and the other two are skipped.
    if (!root || contains(evaluated, root)) continue;
    const auto* feature = root->GetFeatureDefinition<ReEvaluateOnTriggerFeatureDefinition>();
    // The root may wait for another trigger than this one, even though its product is shown here.
    if (feature->m_placement.value() != &placement.Definition()) continue;
    evaluated.push_back(root);
    m_store.Evaluator.Evaluate(*root, {.IsShowEvaluation = true});
  }
  // Asked for only now, so that products activated by the evaluations above can be included.
  for (const auto& product : m_store.Products.GetActiveProductsForPlacement(placement)) {
    for (const auto& feature : std::vector(product->GetFeatures())) feature->OnTriggerInvoke(placement, data);
  }
  placement.RegisterSeen(SeenType::BankCell);
}

void StoreManagerPlacements::ActivateOrStartEvaluatingItem(AbstractStorePlacement& placement) {
  if (placement.IsActive()) return;
  // Activates without asking CanBeActive. For other controls only the evaluation is switched on,
  // and the next fitting pass decides.
  if (placement.ActivationControl().ActivatesOnRequest()) {
    activate(placement);
  } else {
    StartEvaluationOfDisqualifiedItem(placement);
  }
}

void StoreManagerPlacements::DeactivateItem(AbstractStorePlacement& placement) {
  if (placement.IsActive()) deactivate(placement);
}

void StoreManagerPlacements::activate(AbstractStoreActiveItem& placement) {
  placement.Activate(TimeUtil::now());
  m_store.RegisterChange();
}

void StoreManagerPlacements::deactivate(AbstractStoreActiveItem& placement) {
  placement.Deactivate(TimeUtil::now());
  m_store.RegisterChange();
}

}  // namespace mirrowen

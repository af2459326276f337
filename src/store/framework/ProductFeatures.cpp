/*
 * Gives store products their optional behaviour: limited stock, an end date, start conditions,
 * popups and a board item chosen at run time. The product calls a feature's hooks on updates,
 * purchases, refreshes and triggers, and the feature answers by changing its own state,
 * deactivating the product or showing a popup. What must outlast a session goes through ToDto and
 * FromDto, where each feature picks its own state out of a mixed list by type. Features also look
 * at each other through the product: the offer id leaves the end of an offer to the stock feature
 * when there is one.
 */
#include "store/framework/ProductFeatures.h"

#include <set>

#include "content/CMSService.h"
#include "content/data/conditions/DataCondition.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/store/ActivationControls.h"
#include "content/data/store/MonetisationDatabase.h"
#include "content/data/store/StoreSettings.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "save/records/player/StoreProductStateRecords.h"
#include "state/TimeUtil.h"
#include "state/conditions/DataConditionalResolver.h"
#include "state/features/FeatureModel.h"
#include "store/StorePlacementId.h"
#include "store/framework/AbstractStoreProduct.h"
#include "store/framework/ActivationControl.h"
#include "store/framework/CompositeProducts.h"
#include "store/framework/StorePlacement.h"
#include "store/framework/StorePresentationRule.h"
#include "store/screens/ProductPopup.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

// The first state of the type wins, and null means there is none. The result is the object from
// the list, not a copy.
template <class T>
static Ref<T> findState(AbstractStoreProductFeature::States states) {
  for (const auto& state : states) {
    if (auto* own = dynamic_cast<T*>(state.get())) return Ref<T>(own);
  }
  return nullptr;
}

ProductFeatureStock::ProductFeatureStock(const StockStoreProductFeatureDefinition& definition,
                                         AbstractStoreProduct& product)
    : AbstractStoreProductFeature(product),
      m_definition(&definition),
      m_state(make<StockProductFeatureStateDTO>()) {}

int32_t ProductFeatureStock::UsedStock() const { return m_state->m_usedStock; }

void ProductFeatureStock::Restock() {
  // The product has to be told of the change, as the feature only alters its own state.
  m_state->m_usedStock = 0;
  m_product.RegisterChange();
}

void ProductFeatureStock::OnRefresh() {
  // Without this setting, used stock stays used when the placement gets new goods.
  if (m_definition->m_restockOnPlacementRefresh) Restock();
}

void ProductFeatureStock::OnPurchaseSuccessful() {
  // Counted first, so that HasStock below already takes this purchase into account. The other way
  // round, the product would stay active after its last piece was sold.
  ++m_state->m_usedStock;
  m_product.RegisterChange();
  if (m_definition->m_deactivateWhenNoStock && !HasStock()) m_product.Deactivate(TimeUtil::now());
}

// Hands out the live state, so later purchases show up in it as well.
Ref<AbstractStoreProductFeatureStateDTO> ProductFeatureStock::ToDto() const { return m_state; }

void ProductFeatureStock::FromDto(States states) {
  m_state = findState<StockProductFeatureStateDTO>(states);
  // Products saved without a stock state start with a new one. The other methods use m_state
  // without a check, so it must not stay null.
  if (!m_state) m_state = make<StockProductFeatureStateDTO>();
}

ProductFeatureDuration::ProductFeatureDuration(const DurationStoreProductFeatureDefinition& definition,
                                               AbstractStoreProduct& product)
    : AbstractStoreProductFeature(product), m_definition(&definition) {}

// The first date that is known counts: the end of the activation range, then that of the duration
// context, then activation plus duration. DateTime::min() stands for no date in the first two.
// With neither, an offer activated at 10:00 for two hours ends at 12:00.
DateTime ProductFeatureDuration::GetEndDate() const {
  if (const StorePresentationRule* rule = m_product.PresentationRule()) {
    const IStoreDurationContext* context = rule->DurationContext();
    const AbstractActivationControlDateRange* range = rule->ActivationControl().DateRange();
    if (range && IsReadyToEvaluate(*range, *rule)) {
      if (const DateTime end = range->GetEndDate(context); end != DateTime::min()) return end;
    }
    if (context && context->GetEndDate() != DateTime::min()) return context->GetEndDate();
  }
  return m_product.DateActivated() + m_definition->m_duration;
}

TimeSpan ProductFeatureDuration::GetRemainingTime() const {
  // An inactive product has no time left, and an end in the past gives zero, not a negative span.
  return m_product.IsActive() ? std::max(GetEndDate() - TimeUtil::now(), TimeSpan()) : TimeSpan();
}

// Only the server's time ends an offer: whoever sets the device's clock forward must not lose it.
void ProductFeatureDuration::OnUpdate() {
  DateTime now;
  // Nothing ends while the server's time isn't known. A duration of zero or less switches the
  // ending off too, even if the range or context has an end date.
  if (m_definition->m_displayOnly || m_definition->m_duration <= TimeSpan() ||
      !TimeUtil::GetCurrentTime(now)) {
    return;
  }
  const StorePresentationRule* rule = m_product.PresentationRule();
  const auto* range = rule ? rule->ActivationControl().DateRange() : nullptr;
  // Until the range can be evaluated, GetEndDate would fall back to another date and might end the
  // offer too early, so this waits for a later update.
  if (range && !IsReadyToEvaluate(*range, *rule)) return;
  if (GetEndDate() <= now) m_product.Deactivate(now);
}

ProductFeatureOfferId::ProductFeatureOfferId(const OfferIdProductFeatureDefinition& definition,
                                             AbstractStoreProduct& product)
    : AbstractStoreProductFeature(product), m_definition(&definition) {}

void ProductFeatureOfferId::OnPurchaseSuccessful() {
  // Without a stock feature one purchase ends the offer. With one, ProductFeatureStock decides, so
  // an offer with several pieces can be bought again.
  if (!m_product.GetFeature<ProductFeatureStock>()) m_product.Deactivate(TimeUtil::now());
}

ProductFeatureConditionalAvailability::ProductFeatureConditionalAvailability(
    const ConditionalAvailabilityProductFeatureDefinition& definition, AbstractStoreProduct& product)
    : AbstractStoreProductFeature(product), m_definition(&definition) {}

bool ProductFeatureConditionalAvailability::IsProductAvailableToActivate() const {
  // All start conditions have to hold, not just one.
  return DataConditionalResolver::Instance().Resolve(m_definition->m_startConditions, ResolveLogic::All);
}

ProductFeaturePopup::ProductFeaturePopup(const PopupStoreProductFeatureDefinition& definition,
                                         AbstractStoreProduct& product)
    : AbstractStoreProductFeature(product), m_definition(&definition) {
  // Only reports mistakes in the content, and drops no row. OnTriggerInvoke takes the first row
  // that matches, so the conditions of a second row for the same placement have no effect.
  std::set<const Object*> known;
  for (const auto& row : definition.m_placements) {
    const Object* placement = row ? row->m_placement.value() : nullptr;
    if (!placement) {
      Log::Error("ProductFeaturePopup placement config has a null placement. Product: " + product.id());
    } else if (!known.insert(placement).second) {
      Log::Error("ProductFeaturePopup has duplicate placements. Product: " + product.id());
    }
  }
}

static Guid popupOf(const SkinAssetReference& popup) { return assetGuid(Ref(popup.AssetWrapper())); }

void ProductFeaturePopup::ShowPopup() {
  // The trigger may reach a product that isn't running, and such a product must not be advertised.
  if (!m_product.IsActive()) return;
  // The popup is given up for this time, not queued: it takes another call to show it once the
  // assets are there.
  if (!RequireAssets(m_product.Definition())) {
    Log::MessageRelease("Product " + m_product.id() +
                        " requires download to show its popup. Downloading asap...");
    return;
  }
  auto parameters = make<PopupParameters>();
  // Tells the popup which product it is about.
  parameters->UIContextTarget = Ref<Object>(&m_product);
  Injection::Need<MoravelUIPopupController>().ShowPopup(popupOf(m_definition->m_popup), parameters);
}

// So that the morning doesn't begin with a queue of offers.
static bool isEnoughForThisMorning(const PopupControllerScope* scope) {
  const auto& settings = CMS::monetisation()->m_morningTriggerSettings;
  // With a limit of 2, the third popup is held back. A limit of 0 holds back all of them, and a
  // negative one, like missing settings or no current scope, means no limit.
  return scope && settings && settings->m_morningTriggerMaxPopups >= 0 &&
         int32_t(scope->GetShownPopups().size()) >= settings->m_morningTriggerMaxPopups;
}

void ProductFeaturePopup::OnTriggerInvoke(const TriggerStorePlacement& placement, const Object*) {
  // Rows are matched by the identity of the placement definition. A trigger that has no row here
  // is ignored.
  const auto row = std::ranges::find_if(m_definition->m_placements, [&](const auto& r) {
    return r && r->m_placement.value() == &placement.Definition();
  });
  if (row == m_definition->m_placements.end()) return;
  // The player may have found it in the shop before.
  if (!HasAnythingLeft(m_product)) return;
  // The limit holds for the morning trigger alone; other triggers show their popups however many
  // there were before.
  if (placement.id() == StorePlacementId::Trigger_Welcome_Morning &&
      isEnoughForThisMorning(PopupControllerScope::Current())) {
    return;
  }
  // These are the conditions of the matching row, so one product can have different ones for each
  // placement.
  if (DataConditionalResolver::Instance().Resolve((*row)->m_startConditions, ResolveLogic::All)) ShowPopup();
}

ProductFeaturePopupTrigger::ProductFeaturePopupTrigger(
    const PopupTriggerStoreProductFeatureDefinition& definition, AbstractStoreProduct& product)
    : AbstractStoreProductFeature(product), m_definition(&definition) {}

void ProductFeaturePopupTrigger::OnTriggerInvoke(const TriggerStorePlacement& placement, const Object*) {
  // A matching placement is enough here: unlike ProductFeaturePopup, this method asks for no
  // conditions, stock or assets of its own.
  if (m_definition->m_placement.value() != &placement.Definition()) return;
  auto& popups = Injection::Need<MoravelUIPopupController>();
  auto parameters = make<PopupParameters>();
  parameters->UIContextTarget = Ref<Object>(&m_product);
  popups.ShowPopup(popupOf(m_definition->m_popup), parameters);
}

Ref<AbstractStoreProductFeatureStateDTO> DynamicBoardItemProductFeature::ToDto() const {
  // Before an item has been chosen there is nothing to save.
  if (!gameEntity) return nullptr;
  auto state = make<DynamicBoardItemProductFeatureStateDTO>();
  // Only the item's id is saved, and FromDto looks the item up again in the content.
  state->m_boardItemId = CmsId(*gameEntity);
  return state;
}

void DynamicBoardItemProductFeature::FromDto(States states) {
  // Without a saved state gameEntity keeps the value it has.
  if (const auto state = findState<DynamicBoardItemProductFeatureStateDTO>(states)) {
    gameEntity = CMS::gameplay()->m_gameEntities->GetById(state->m_boardItemId);
  }
}

}  // namespace mirrowen

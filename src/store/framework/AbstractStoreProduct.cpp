/*
 * Keeps one product of the store alive: what content defines about it, the features and child
 * products made from that, and a state that can be saved. There is no state until Activate makes
 * one or FromDto brings one, and its dates alone decide whether the product is active, was active
 * or was seen. Purchases, refreshes and updates are passed on to the features. Changes of state go
 * through RegisterChange, first to the parent and then to listeners. ToDto and FromDto carry the
 * state with that of children and features.
 */
#include "store/framework/AbstractStoreProduct.h"

#include "content/data/localisation/InPlaceLocalisableText.h"
#include "content/data/store/IProductListBuilder.h"
#include "content/data/store/StorePlacements.h"
#include "content/data/store/StoreProductFeatures.h"
#include "engine/TypeName.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "save/records/player/MonetisationRegistryRecords.h"
#include "save/records/player/StoreProductStateRecords.h"
#include "state/TimeUtil.h"
#include "store/framework/ProductFeatures.h"
#include "store/framework/StoreConstructors.h"
#include "store/framework/StoreHierarchyUtil.h"
#include "store/framework/StoreManager.h"
#include "store/framework/StorePlacement.h"
#include "store/framework/StorePresentationRule.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

AbstractStoreProduct::AbstractStoreProduct(AbstractStoreProductDefinition& definition,
                                           IStoreActiveItem* parent)
    : m_definition(&definition),
      m_parent(parent),
      m_guid(StoreHierarchyUtil::CreateItemGuid(parent, definition)),
      m_id(m_guid.toString() + ":" + definition.id()) {
  for (const auto& feature : definition.GetFeatures()) {
    // Not every definition needs a feature at runtime; where none is made, it is left out.
    if (Ref<AbstractStoreProductFeature> made = StoreConstructors::MakeProductFeature(*feature, *this)) {
      m_features.push_back(std::move(made));
    }
  }
  const auto* builder = dynamic_cast<const IProductListBuilder*>(&definition);
  addChildren(builder ? builder->GetChildProducts() : std::vector<AbstractStoreProductDefinition*>());
}

AbstractStoreProduct::~AbstractStoreProduct() = default;

void AbstractStoreProduct::addChildren(const std::vector<AbstractStoreProductDefinition*>& definitions) {
  m_productList.ProcessProducts(definitions);
  // Taken from the product itself, so it has to be made anew whenever children were added.
  // Activate copies it into the state.
  m_checksum = StoreHierarchyUtil::CreateProductChecksum(*this);
}

// A reference to a translated text goes before one written in place; with neither the name is
// empty.
std::string AbstractStoreProduct::DisplayName() const {
  if (m_definition->m_displayName.hasReference()) return Loc::Translate(m_definition->m_displayName);
  const auto& inPlace = m_definition->m_displayNameLocalisedInPlace;
  return inPlace ? Loc::Translate(*inPlace) : "";
}

AbstractStoreProduct* AbstractStoreProduct::ParentProduct() const {
  return dynamic_cast<AbstractStoreProduct*>(Parent());
}

// Climbs to the topmost item and looks only at that one. It is null without a parent, or if the
// top is something else.
StorePresentationRule* AbstractStoreProduct::PresentationRule() const {
  IStoreActiveItem* item = Parent();
  while (item && item->Parent()) item = item->Parent();
  return dynamic_cast<StorePresentationRule*>(item);
}

// Only the order of the two dates counts. Activated at 10:00 and deactivated at 12:00 means it was
// active; with equal dates it neither is nor was.
bool AbstractStoreProduct::IsActive() const {
  return m_state && m_state->m_dateDeactivated < m_state->m_dateActivated;
}

bool AbstractStoreProduct::WasActive() const {
  return m_state && m_state->m_dateDeactivated > m_state->m_dateActivated;
}

bool AbstractStoreProduct::IsSeen() const {
  // Seen at 9:00 and activated at 10:00 is not seen: only a look since this activation counts.
  return IsActive() && m_state->m_dateSeen >= m_state->m_dateActivated;
}

DateTime AbstractStoreProduct::DateActivated() const {
  return m_state ? m_state->m_dateActivated : DateTime();
}

DateTime AbstractStoreProduct::DateDeactivated() const {
  return m_state ? m_state->m_dateDeactivated : DateTime();
}

DateTime AbstractStoreProduct::DatePurchased() const {
  return m_state ? m_state->m_datePurchased : DateTime();
}

// Without a duration feature this is an empty span, so that value alone doesn't tell an expired
// offer from an unlimited one.
TimeSpan AbstractStoreProduct::GetTimeRemaining() const {
  const auto* duration = GetFeature<ProductFeatureDuration>();
  return duration ? duration->GetRemainingTime() : TimeSpan();
}

bool AbstractStoreProduct::IsProductAvailable() const {
  // One feature that objects is enough; a product without features is available.
  return std::ranges::all_of(m_features,
                             [](const auto& feature) { return feature->IsProductAvailableToActivate(); });
}

void AbstractStoreProduct::SetBreakingException(const std::string& what) {
  // The first exception stays, and later ones are neither kept nor logged. Nothing here takes it
  // back, so the product remains hidden as long as this object lives.
  if (m_breakingException) return;
  m_breakingException = what;
  Log::Error(m_id + " Has been hidden due to a breaking exception.\n" + what);
  Injection::Need<StoreManager>().RegisterChange();
}

bool AbstractStoreProduct::IsVisible() const {
  return !m_breakingException &&
         std::ranges::all_of(m_features, [](const auto& feature) { return feature->IsVisible(); });
}

std::optional<StoreStock> AbstractStoreProduct::stock() const {
  const auto* feature = GetFeature<ProductFeatureStock>();
  // No value means that stock plays no part, which is different from having run out.
  if (!feature) return std::nullopt;
  return StoreStock{.maxStock = feature->MaxStock(), .hasStock = feature->HasStock()};
}

int32_t AbstractStoreProduct::SortPriority() const {
  const auto* feature = GetFeatureDefinition<SortPriorityFeatureProductDefinition>();
  return feature ? feature->m_priority : 0;
}

bool AbstractStoreProduct::IsShownIn(const AbstractStorePlacementDefinition& place) const {
  const AbstractStorePlacement* placement = Injection::Need<StoreManager>().Placements.GetPlacement(place);
  return placement && HasPlacementFeature(*placement);
}

Ref<StoreProductStateDTO> AbstractStoreProduct::CreateNewState() const {
  return make<StoreProductStateDTO>();
}

void AbstractStoreProduct::Activate(DateTime now) {
  // A new state each time: the dates of an earlier purchase or look are gone, and features start
  // from nothing. Listeners are told last, when all of it is in place.
  m_state = CreateNewState();
  m_state->m_productDefinitionId = CmsId(*m_definition);
  m_state->m_stateGuid = m_guid;
  m_state->m_stateId = m_id;
  m_state->m_stateChecksum = m_checksum;
  m_state->m_dateActivated = now;
  for (const auto& feature : m_features) feature->FromDto({});
  RegisterChange();
}

void AbstractStoreProduct::Deactivate(DateTime now) {
  if (!m_state) return;
  // Worked out from the start as well as from now, since IsActive and WasActive compare just these
  // two dates.
  m_state->m_dateDeactivated = deactivationTime(m_state->m_dateActivated, now);
  RegisterChange();
}

void AbstractStoreProduct::RegisterSeen(SeenType type) {
  if (!m_state) return;
  m_state->m_dateSeen = TimeUtil::now();
  Injection::Need<StoreManager>().Registry.RegisterSeen(*this, type);
  RegisterChange();
}

void AbstractStoreProduct::OnPurchase() {
  const Ref<AbstractStoreProduct> self(this);  // it may be the end of the offer
  if (m_state) m_state->m_datePurchased = TimeUtil::now();
  // Goes through a copy, because a feature may change the list while it reacts, which would break
  // the loop. Listeners hear of the purchase after all features have dealt with it.
  for (const auto& feature : std::vector(m_features)) feature->OnPurchaseSuccessful();
  onProductPurchased.tell(*this);
}

void AbstractStoreProduct::Refresh() {
  for (const auto& feature : std::vector(m_features)) feature->OnRefresh();
}

void AbstractStoreProduct::Update() {
  if (isOfFastClock(DateActivated())) {
    // The activation is moved to the present, and the change is told like any other.
    m_state->m_dateActivated = TimeUtil::now();
    RegisterChange();
  }
  for (const auto& feature : std::vector(m_features)) {
    // Asked before each feature, as the one before may have ended the offer; the rest are then not
    // updated.
    if (!IsActive()) return;
    feature->OnUpdate();
  }
}

void AbstractStoreProduct::RegisterChange() {
  // The parent or a listener may let go of the product, so it is held until both were told.
  const Ref<AbstractStoreProduct> self(this);
  if (m_parent) m_parent->OnProductChange(*this);
  onStateChanged.tell();
}

void AbstractStoreProduct::AddFeature(Ref<AbstractStoreProductFeature> feature) {
  // Compares the exact type: a feature and one derived from it can both be there.
  const auto isSame = [&](const auto& known) { return typeid(*known) == typeid(*feature); };
  if (std::ranges::any_of(m_features, isSame))
    return Log::Error("Feature of type " + typeName(typeid(*feature)) + " is already added to product " +
                      m_id);
  m_features.push_back(std::move(feature));
}

using Placements = std::vector<const AbstractStorePlacementDefinition*>;

// Three kinds of features name placements, one each or a list for popups; any other kind gives an
// empty list. A single placement may be null, which featuresIn checks.
static Placements placementsOf(const AbstractStoreProductFeatureDefinition& feature) {
  if (const auto* single = dynamic_cast<const AbstractPlacementStoreProductFeatureDefinition*>(&feature)) {
    return {single->m_placement.value()};
  }
  if (const auto* trigger =
          dynamic_cast<const AbstractTriggerPlacementStoreProductFeatureDefinition*>(&feature)) {
    return {trigger->m_placement.value()};
  }
  Placements placements;
  if (const auto* popup = dynamic_cast<const PopupStoreProductFeatureDefinition*>(&feature)) {
    for (const auto& row : popup->m_placements) {
      if (row) placements.push_back(row->m_placement.value());
    }
  }
  return placements;
}

// Looks at the features in the definition, not at those made at runtime. A popup with two shown
// placements is still listed once. The pointers belong to the definition.
std::vector<const AbstractStoreProductFeatureDefinition*> AbstractStoreProduct::featuresIn(
    const AbstractStorePlacement& placement) const {
  const Placements shown = placement.ShownPlacements();
  const auto isShown = [&](const auto* place) { return place && contains(shown, place); };
  std::vector<const AbstractStoreProductFeatureDefinition*> features;
  for (const auto& feature : m_definition->GetFeatures()) {
    if (std::ranges::any_of(placementsOf(*feature), isShown)) features.push_back(feature.get());
  }
  return features;
}

bool AbstractStoreProduct::HasPlacementFeature(const AbstractStorePlacement& placement) const {
  return !featuresIn(placement).empty();
}

const SectionCellProductFeatureDefinition* AbstractStoreProduct::GetSectionCell(
    const AbstractStorePlacement& placement) const {
  return GetPlacementFeature<SectionCellProductFeatureDefinition>(placement);
}

Ref<StoreProductStateDTO> AbstractStoreProduct::ToDto() {
  // Without a state nothing is saved, and children and features aren't asked either.
  if (!m_state) return nullptr;
  m_state->m_dynamicProduct = IsDynamicProduct;
  m_state->m_childProducts = m_productList.ToDto();
  // The state is the live one and not a copy, so without this each save would add the features'
  // states once more.
  m_state->m_featureState.clear();
  for (const auto& feature : m_features) {
    if (Ref<AbstractStoreProductFeatureStateDTO> state = feature->ToDto()) {
      m_state->m_featureState.push_back(std::move(state));
    }
  }
  return m_state;
}

// Takes over the given state itself, not a copy. Null resets the product, and its children and
// features are told so too. Unlike Activate, it tells neither parent nor listeners.
void AbstractStoreProduct::FromDto(const Ref<StoreProductStateDTO>& state) {
  m_state = state;
  // Only a state saved without a checksum gets one here, made from its own content; an existing
  // one is kept.
  if (m_state && m_state->m_stateChecksum.empty()) {
    m_state->m_stateChecksum = StoreHierarchyUtil::CreateStateChecksum(*m_state);
  }
  m_productList.LoadFromDto(state ? state->m_childProducts : std::vector<Ref<StoreProductStateDTO>>());
  for (const auto& feature : m_features) {
    if (state) {
      feature->FromDto(state->m_featureState);
    } else {
      feature->FromDto({});
    }
  }
}

// The children go first, while this product isn't marked yet.
void AbstractStoreProduct::Destroy() {
  m_productList.Destroy();
  markDestroyed();
}

}  // namespace mirrowen

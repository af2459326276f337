/*
 * Decides from dates, conditions, triggers and products whether a placement or rule may be active
 * at this moment. For controls with triggers the question depends on the owner's present state:
 * while it is off, what could start it is tested, and once it is on, what could end it. Dates that
 * count from an event need a duration context, which is looked up first and handed to the range.
 * Apart from the mark that an offer is new, no answer is kept between calls, so a change in the
 * game shows the next time.
 */
#include "store/framework/ActivationControl.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/store/PresentationRuleDefinitions.h"
#include "content/data/store/StoreOfferId.h"
#include "content/data/store/StorePlacements.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "save/registry/RegistryModel.h"
#include "state/TimeUtil.h"
#include "state/conditions/DataConditionalResolver.h"
#include "store/framework/AbstractStoreProduct.h"
#include "store/framework/StoreManager.h"
#include "store/framework/StorePlacement.h"
#include "store/framework/StorePresentationRule.h"

namespace mirrowen {

// A range tied to an event ignores the owner and counts from the latest result of that event, with
// an empty theme id when content names no theme. Without an event there is nothing to count from,
// hence null. A null range falls to the owner, since a cast of null gives null.
const IStoreDurationContext* DurationContextOf(const AbstractActivationControlDateRange* range,
                                               const Object* owner) {
  const auto* run = dynamic_cast<const ActivationControlRelativeLiveOpDateRange*>(range);
  if (!run) return dynamic_cast<const IStoreDurationContext*>(owner);
  const LiveOpEventId* event = run->m_LiveOpId.value();
  const LiveOpThemeId* theme = run->m_ThemeId.value();
  if (!event) return nullptr;
  return Injection::Need<RegistryModel>().liveOps.GetLatestLiveOpEventResult(CmsId(*event),
                                                                             theme ? CmsId(*theme) : CmsId());
}

// A rule brings its own context. Other items have no owner to pass on, so for them only a range
// that names an event can yield one.
static const IStoreDurationContext* contextOf(const AbstractActivationControlDateRange& range,
                                              const AbstractStoreActiveItem& item) {
  const auto* rule = dynamic_cast<const StorePresentationRule*>(&item);
  return rule ? rule->DurationContext() : DurationContextOf(&range, nullptr);
}

// Only relative ranges can be unready; other kinds pass even when there is no context.
bool IsReadyToEvaluate(const AbstractActivationControlDateRange& range,
                       const AbstractStoreActiveItem& owner) {
  return !dynamic_cast<const ActivationControlRelativeDateRange*>(&range) || contextOf(range, owner);
}

bool AbstractStoreActivationControl::HasAnyActiveProducts() const {
  return std::ranges::any_of(m_owner.GetProducts(), [](const auto& product) { return product->IsActive(); });
}

// An item without a range counts as within its dates.
bool AbstractStoreActivationControl::isInDateRange() const {
  return !DateRange() || DateRange()->IsDateValid(contextOf(*DateRange(), m_owner), TimeUtil::now());
}

static bool holds(const std::vector<Ref<DataCondition>>& conditions) {
  return DataConditionalResolver::Instance().Resolve(conditions, ResolveLogic::All);
}

static bool holdsAndIsNotEmpty(const std::vector<Ref<DataCondition>>& conditions) {
  return DataConditionalResolver::Instance().ResolveNotEmpty(conditions, ResolveLogic::All);
}

using Triggers = std::vector<Ref<StorePresentationRuleTrigger>>;

// A placement trigger fires only while that very placement is the invoked one, compared by the
// address of its definition, and its conditions must hold too. Other triggers rest on their
// conditions alone.
static bool isTriggered(const StorePresentationRuleTrigger& trigger) {
  if (const auto* moment = dynamic_cast<const StoreTriggerPlacementPresentationRuleTrigger*>(&trigger)) {
    const TriggerStorePlacement* invoked = TriggerStorePlacement::Invoked();
    return invoked && &invoked->Definition() == moment->m_triggerPlacement.value() &&
           holds(trigger.m_conditions);
  }
  return holdsAndIsNotEmpty(trigger.m_conditions);
}

// One trigger is enough. Null entries are skipped, and an empty list gives false, so a caller that
// takes no triggers as consent must check for that itself.
static bool anyTriggered(const Triggers& triggers) {
  return std::ranges::any_of(triggers, [](const auto& trigger) { return trigger && isTriggered(*trigger); });
}

template <class T>
static bool hasKind(const Triggers& triggers) {
  // Looks at the type alone and tests no conditions; a null entry fails the cast.
  return std::ranges::any_of(triggers, [](const auto& trigger) { return dynamic_cast<T*>(trigger.get()); });
}

static void tellEmpty(const AbstractStoreActiveItem& owner) {
  Log::MessageRelease("Disabling " + owner.id() + " due to no active products");
}

bool ConditionalActivationControl::IsDisqualified() const {
  return holdsAndIsNotEmpty(m_definition->m_disqualifyConditions);
}

bool ConditionalActivationControl::CanBeActive() {
  return isInDateRange() && holds(m_definition->m_conditions);
}

bool ConditionalActivationControl::ReadyToEvaluate() const {
  return !DateRange() || IsReadyToEvaluate(*DateRange(), m_owner);
}

// A rule that nothing else ends.
bool TriggerActivationControl::endsWithItsProducts() const {
  // Null entries are no triggers: a list of nothing else still leaves the rule to end with its
  // products.
  const auto isThere = [](const auto& trigger) { return bool(trigger); };
  return !dynamic_cast<const AbstractStorePlacement*>(&m_owner) &&
         std::ranges::none_of(m_definition->m_deactivateTriggers, isThere);
}

bool TriggerActivationControl::IsDisqualified() const {
  return holdsAndIsNotEmpty(m_definition->m_disqualifyConditions);
}

// Disqualifying conditions matter only before the start; they don't end a running item. With two
// activate triggers, either one can start it within its dates.
bool TriggerActivationControl::CanBeActive() {
  if (!m_owner.IsActive()) {
    return !IsDisqualified() && isInDateRange() &&
           (m_definition->m_activateTriggers.empty() || anyTriggered(m_definition->m_activateTriggers));
  }
  if (endsWithItsProducts() && !HasAnyActiveProducts()) {
    tellEmpty(m_owner);
    return false;
  }
  return !anyTriggered(m_definition->m_deactivateTriggers) && isInDateRange();
}

// Only the list that could change the present state matters, so the answer may differ after each
// switch.
bool TriggerActivationControl::HasTriggerConditions() const {
  return hasKind<StoreConditionPresentationRuleTrigger>(
      m_owner.IsActive() ? m_definition->m_deactivateTriggers : m_definition->m_activateTriggers);
}

bool TriggerActivationControl::HasTriggerPlacementReactions() const {
  return hasKind<StoreTriggerPlacementPresentationRuleTrigger>(
      m_owner.IsActive() ? m_definition->m_deactivateTriggers : m_definition->m_activateTriggers);
}

// An offer that was found to be new stays so until it is made: to be seen is not to be over.
bool UniqueOfferActivationControl::IsDisqualified() const {
  const StoreOfferId* offer = m_definition->m_offerId.value();
  // An offer without an id has no record to look up, so it isn't held back.
  if (m_isKnownToBeNew || !offer) return false;
  const auto& store = Injection::Need<StoreManager>();
  const StoreRegistryObjectReport report = store.GetOfferReport(offer);
  // Only a positive finding is kept. With activeTimes at 1 the mark stays false, the offer is
  // disqualified, and the next call asks the store again.
  m_isKnownToBeNew = !report.isActive && report.totals.activeTimes == 0;
  return !m_isKnownToBeNew;
}

bool UniqueOfferActivationControl::CanBeActive() {
  if (m_owner.IsActive()) {
    // A range that can be evaluated decides alone, whatever the state of the products. Otherwise
    // the offer lasts as long as one of its products is active.
    if (DateRange() && IsReadyToEvaluate(*DateRange(), m_owner)) return isInDateRange();
    if (HasAnyActiveProducts()) return true;
    tellEmpty(m_owner);
    return false;
  }
  if (IsDisqualified() || !isInDateRange()) return false;
  if (m_definition->m_activateTriggers.empty()) return true;
  if (!anyTriggered(m_definition->m_activateTriggers)) return false;
  // The offer is about to start, so the mark goes and the next check reads the store's records
  // anew.
  m_isKnownToBeNew = false;
  return true;
}

// A running offer ends by its dates or its products, so triggers count only before the start.
bool UniqueOfferActivationControl::HasTriggerConditions() const {
  return !m_owner.IsActive() &&
         hasKind<StoreConditionPresentationRuleTrigger>(m_definition->m_activateTriggers);
}

bool UniqueOfferActivationControl::HasTriggerPlacementReactions() const {
  return !m_owner.IsActive() &&
         hasKind<StoreTriggerPlacementPresentationRuleTrigger>(m_definition->m_activateTriggers);
}

}  // namespace mirrowen

/*
 * Decides when presentation rules go on and off, and keeps the list of active products in step
 * with them. A rule that its control allows first goes into m_pendingActivationRules, unless a
 * trigger was invoked or its owner asked directly, and ActivatePendingRules hands it to
 * activateNow. That evaluates the rule's products before the rule itself becomes active.
 * Afterwards a change of the rule outside an evaluation leads to CheckAfterEvaluation, which can
 * end it.
 */
#include "store/framework/StoreManagerPresentationRules.h"

#include "content/CMSService.h"
#include "content/data/store/MonetisationDatabase.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/ILiveOpsManager.h"
#include "state/TimeUtil.h"
#include "store/framework/AbstractStoreProduct.h"
#include "store/framework/StoreManager.h"
#include "store/framework/StorePlacement.h"

namespace mirrowen {

void StoreManagerPresentationRules::Initialize() {
  for (AbstractStorePresentationRuleDefinition& definition : *CMS::monetisation()->m_presentationRules) {
    if (auto* row = dynamic_cast<StorePresentationRuleDefinition*>(&definition)) add(*row);
  }
}

void StoreManagerPresentationRules::add(StorePresentationRuleDefinition& definition) {
  const auto rule = make<StorePresentationRule>(definition);
  if (!registerItem(rule)) return;
  m_store.Products.RegisterProducts(rule->GetProductsRecursive());
  rule->onChange.add(*this, [this](StorePresentationRule& changed) {
    // During an evaluation the products may be half changed, so a change raised then doesn't set
    // off the check.
    if (!m_store.Evaluator.isRunning()) CheckAfterEvaluation(changed);
  });
}

StorePresentationRule& StoreManagerPresentationRules::AddDynamicRule(
    StorePresentationRuleDefinition& definition) {
  // The Ref keeps the former rule alive after unregisterItem lets go of it. Deactivation has to
  // come before the products are unregistered, because it runs UpdateProductsState, which would
  // register them again.
  if (const Ref<StorePresentationRule> former(GetItem(definition.guid())); former) {
    DeactivateItem(*former);
    m_store.Products.UnregisterProducts(former->GetProductsRecursive());
    unregisterItem(*former);
  }
  add(definition);
  return *GetItem(definition.guid());
}

void StoreManagerPresentationRules::Load(const std::vector<Ref<StorePresentationRuleStateDTO>>& states) {
  for (const auto& state : states) {
    StorePresentationRule* rule = state ? GetItem(state->m_PresentationRuleDefinitionId.m_Guid) : nullptr;
    if (!rule) continue;
    rule->FromDto(state);
    if (!rule->IsActive()) continue;
    // A rule that is active from the save must not wait for activation too, or activateNow would
    // log an error for it.
    std::erase(m_pendingActivationRules, rule);
    m_store.Products.UpdateProductsState(rule->GetProductsRecursive());
  }
}

static bool isEventOver(const std::string& instanceId) {
  const auto* events = Injection::Get<ILiveOpsManager>();
  // While the events aren't loaded, an event that isn't found proves nothing, so the rule is kept.
  return !instanceId.empty() && events && events->areEventsLoaded() &&
         !events->GetRunningEventByInstanceId(instanceId);
}

void StoreManagerPresentationRules::StartupEvaluation() {
  for (const auto& rule : items<StorePresentationRule>()) {
    if (!rule->IsActive()) continue;
    const bool hasProduct = std::ranges::any_of(rule->GetProductsRecursive(),
                                                [](const auto& product) { return product->IsActive(); });
    // A restored rule keeps its products as they are, unless its structure has changed or none of
    // them is active; then it is evaluated as if new.
    if (rule->PendingStructureChange() || !hasProduct) {
      m_store.Evaluator.Evaluate(
          *rule, {.IsInitialEvaluation = true, .IsStructureEvaluation = rule->PendingStructureChange()});
      rule->SetStructureKnown();
      m_store.RegisterChange();
    }
    if (isEventOver(rule->LiveOpInstanceId())) {
      Log::MessageRelease("Emergency deactivating presentation rule " + rule->id() +
                          " since the live op instance that activated it is no longer running");
      DeactivateItem(*rule);
    }
  }
  evaluateAtStart();
  // Set last: what evaluateAtStart wants to activate is queued until ActivatePendingRules is
  // called.
  m_startupEvaluationProcessed = true;
}

void StoreManagerPresentationRules::Destroy() {
  m_pendingActivationRules.clear();
  for (const auto& rule : items<StorePresentationRule>()) rule->Destroy();
}

std::vector<Ref<StorePresentationRuleStateDTO>> StoreManagerPresentationRules::GetAllStateDto() const {
  std::vector<Ref<StorePresentationRuleStateDTO>> states;
  for (const auto& rule : items<StorePresentationRule>()) {
    if (rule->IsActive()) states.push_back(rule->ToDto());
  }
  return states;
}

void StoreManagerPresentationRules::ActivateOrStartEvaluatingItem(StorePresentationRule& rule) {
  if (rule.IsActive()) return;
  if (rule.ActivationControl().ActivatesOnRequest()) {
    activateNow(rule);
  } else {
    StartEvaluationOfDisqualifiedItem(rule);
  }
}

void StoreManagerPresentationRules::DeactivateItem(StorePresentationRule& rule) {
  // Done for an inactive rule as well, so that a queued activation is cancelled and a rule that
  // isn't automatic waits for its owner again.
  std::erase(m_pendingActivationRules, &rule);
  leaveToOwner(rule);
  if (!rule.IsActive()) return;
  rule.Deactivate(TimeUtil::now());
  m_store.Products.UpdateProductsState(rule.GetProductsRecursive());
  m_store.RegisterChange();
}

void StoreManagerPresentationRules::deactivate(AbstractStoreActiveItem& rule) {
  DeactivateItem(static_cast<StorePresentationRule&>(rule));
}

// Whoever invoked a placement waits for the offer.
void StoreManagerPresentationRules::activate(AbstractStoreActiveItem& item) {
  auto& rule = static_cast<StorePresentationRule&>(item);
  if (TriggerStorePlacement::Invoked()) {
    activateNow(rule);
  } else if (!contains(m_pendingActivationRules, Ref(&rule))) {
    m_pendingActivationRules.push_back(Ref(&rule));
  }
}

void StoreManagerPresentationRules::ActivatePendingRules() {
  // Emptying the list first lets activateNow queue rules again without disturbing this loop.
  for (const auto& rule : std::exchange(m_pendingActivationRules, {})) activateNow(*rule);
}

void StoreManagerPresentationRules::activateNow(StorePresentationRule& rule) {
  if (rule.IsActive()) return Log::Error("Presentation Rule already active " + rule.id());
  if (!m_startupEvaluationProcessed) {
    if (!contains(m_pendingActivationRules, Ref(&rule))) m_pendingActivationRules.push_back(Ref(&rule));
    return;
  }
  // When this yields no products the rule stays inactive, and a later pass may try it again.
  const bool hasProducts = m_store.Evaluator.Evaluate(rule, {.IsInitialEvaluation = true});
  // What is always there is never asked again: it waits for its products.
  if (!hasProducts && !dynamic_cast<StaticActivationControl*>(&rule.ActivationControl())) return;
  rule.Activate(TimeUtil::now());
  m_store.RegisterChange();
}

void StoreManagerPresentationRules::CheckAfterEvaluation(StorePresentationRule& rule) {
  if (!rule.IsActive()) return;
  AbstractStoreActivationControl& control = rule.ActivationControl();
  const bool hasProducts = m_store.Products.UpdateProductsState(rule.GetProductsRecursive());
  // A control that isn't ready has no say here, so the rule then stays as long as one product is
  // active.
  if (!hasProducts || (control.ReadyToEvaluate() && !control.CanBeActive())) DeactivateItem(rule);
}

}  // namespace mirrowen

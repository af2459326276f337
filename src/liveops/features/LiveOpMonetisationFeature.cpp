/*
 * Puts the event's placements and presentation rules on offer through the bank at activation, and
 * withdraws the same lists when the event ends. Without a bank both steps do nothing. Each rule is
 * activated together with this object, which answers for dates and skin out of the event.
 */
#include "liveops/features/LiveOpMonetisationFeature.h"

#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/store/PresentationRuleDefinitions.h"
#include "content/data/store/StorePlacements.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/LiveOpEvent.h"
#include "store/IBank.h"

namespace mirrowen {

// What is on offer already stays as it is.
void LiveOpMonetisationFeature::Activate() {
  auto* bank = Injection::Get<IBank>();
  if (!bank) return;
  // Set on the first activation that finds a bank. Later ones still ask the bank for each entry,
  // since the call is made as an argument of check, but they don't log missing content again.
  const bool isKnown = std::exchange(m_hasReported, true);
  const auto check = [this, isKnown](bool isThere, const char* what, const VeskTableItem& row) {
    if (isThere || isKnown) return;
    Log::Error("LiveOpMonetisationFeature: " + m_event.eventDefinition().m_Id + " has defined a " + what +
               " with " + row.id() + " and cannot be found in the store manager. Skipping");
  };
  for (const auto* placement : ExtractValues(definition().m_placements)) {
    if (placement) check(bank->ActivatePlacement(*placement), "Placement", *placement);
  }
  for (const auto* rule : ExtractValues(definition().m_presentationRules)) {
    if (rule)
      check(bank->ActivatePresentationRule(*rule, this, m_event.instanceId()), "presentation rule", *rule);
  }
  // Comes after both loops, so that the placements and rules are already activated when the offers
  // are evaluated.
  if (definition().m_forceEvaluateOnActivate) bank->EvaluateOffers();
}

void LiveOpMonetisationFeature::OnEventEnded() {
  auto* bank = Injection::Get<IBank>();
  if (!bank) return;
  for (const auto* placement : ExtractValues(definition().m_placements)) {
    if (placement) bank->DeactivatePlacement(*placement);
  }
  for (const auto* rule : ExtractValues(definition().m_presentationRules)) {
    if (rule) bank->DeactivatePresentationRule(*rule);
  }
}

DateTime LiveOpMonetisationFeature::GetStartDate() const { return m_event.GetStartDate(); }
DateTime LiveOpMonetisationFeature::GetEndDate() const { return m_event.GetEndDate(); }

ISkinnedVeskObject* LiveOpMonetisationFeature::GetSkinContext() const {
  return const_cast<LiveOpEventDefinition*>(&m_event.eventDefinition());
}

}  // namespace mirrowen

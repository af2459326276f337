/*
 * Builds the debug page that lists each AB test of the settings with the player's state in it. A
 * test without a state shows why, a pending one says so, and the others offer their variants to
 * switch between. Nothing is cached, so each writing of the page shows the present state.
 */
#include "analytics/ABTestManager.h"
#include "content/CMSService.h"
#include "content/data/settings/ABTestDefinition.h"
#include "content/data/settings/SettingsDatabase.h"
#include "debug/DebugOptions.h"
#include "foundation/Injection.h"
#include "save/records/player/TutorialAndABTestRecords.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

// Meant for tests without a state. The assignment switch is checked first, so a disabled test is
// reported as disabled whether or not its conditions are met.
static std::string whyUnassigned(const ABTestDefinition& test) {
  if (!test.m_assignmentEnabled) return "Assignment Disabled";
  const bool mayStart =
      DataConditionalResolver::Instance().Resolve(test.m_startConditions, ResolveLogic::All);
  return mayStart ? "Unassigned (unknown reason)" : "Assignment Conditions Unmet";
}

// Another variant changes the content with the next reload.
void testsPage(DebugPage& page) {
  const auto* manager = Injection::Get<ABTestManager>();
  if (!manager) return page.heading("Game is still initialising, please hold on...");
  page.heading("AB Tests");
  if (CMS::settings()->m_abTestDefinitions->rows().empty())
    page.heading("There is none: docs/testers.md tells how to make one.");
  for (const ABTestDefinition& test : *CMS::settings()->m_abTestDefinitions) {
    const TestStateDto* state = manager->GetTestState(test.id());
    if (!state) {
      page.show(test.id(), whyUnassigned(test));
      continue;
    }
    page.heading(test.id() + "(" + std::to_string(state->m_revision) + ")");
    if (state->m_pending) {
      page.show(test.id(), "Pending");
      continue;
    }
    std::vector<std::string> variants;
    // Empty places in the list are skipped, as they have no id to offer.
    for (const auto& variant : test.m_variantList) {
      if (variant) variants.push_back(variant->GetVariantId());
    }
    // The id is copied, because the callback runs after the loop's test is out of reach.
    page.choice(test.id(), state->m_variantId, variants, [id = test.id()](const std::string& variant) {
      Injection::Need<ABTestManager>().ChangeVariant(id, variant);
    });
  }
}

}  // namespace mirrowen

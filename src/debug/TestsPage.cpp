#include "analytics/ABTestManager.h"
#include "content/CMSService.h"
#include "content/data/settings/ABTestDefinition.h"
#include "content/data/settings/SettingsDatabase.h"
#include "debug/DebugOptions.h"
#include "foundation/Injection.h"
#include "save/records/player/TutorialAndABTestRecords.h"

namespace mirrowen {

// Another variant changes the content with the next reload.
void testsPage(DebugPage& page) {
  auto* manager = Injection::Get<ABTestManager>();
  if (!manager) return;
  for (const ABTestDefinition& test : *CMS::settings()->m_abTestDefinitions) {
    const TestStateDto* state = manager->GetTestState(test.id());
    std::vector<std::string> variants;
    for (const auto& variant : test.m_variantList) variants.push_back(variant->GetVariantId());
    if (state) {
      page.choice(test.id(), state->m_variantId, variants, [manager, id = test.id()](const auto& variant) {
        manager->ChangeVariant(id, variant);
      });
    } else {
      page.show(test.id(), "not for this player");
    }
  }
}

}  // namespace mirrowen

/*
 * When the module is disposed, force-unloads the popups that the gameplay settings name for
 * missing energy, item details, generator details and choice chests.
 */
#include "board/hud/CorePopupCleanupTask.h"

#include "content/CMSService.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "foundation/Injection.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

void CorePopupCleanupTask::Dispose() {
  const GenericGameplaySettings* settings = CMS::gameplay()->m_gameplaySettings.get();
  // Without settings there are no templates to name, so the popup controller isn't even asked for.
  if (!settings) return;
  auto& popups = Injection::Need<MoravelUIPopupController>();
  for (const auto& popup : {settings->m_outOfEnergyPopupTemplate,
                            settings->m_itemDetailsPopup,
                            settings->m_itemDetailsGeneratorPopup,
                            settings->m_choiceChestPopup}) {
    popups.ForceUnloadPopup(assetGuid(popup));
  }
}

}  // namespace mirrowen

#include "meta/popups/ApplicationExitTask.h"

#include <algorithm>
#include <cctype>

#include "content/CMSService.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/UISettings.h"
#include "engine/Device.h"
#include "foundation/Injection.h"
#include "meta/MetaPriorityManager.h"
#include "services/AnalyticsEvents.h"
#include "ui/framework/MoravelBackButtonController.h"
#include "ui/framework/UILayerDefinition.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

static bool canLeaveByBackKey() {
  std::string model = Injection::Need<Device>().model;
  std::ranges::transform(model, model.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  return model.find("moto") == model.npos && model.find("xiaomi") == model.npos;
}

void ApplicationExitTask::SecondaryConstruct() {
  auto* key = MoravelBackButtonController::Current();
  if (!key) return;
  key->onBackButtonNoTargetUsed.add(*this, [] {
    // While something goes on in town, the question would wait and come out of nowhere. Behind it, rewards
    // would fly, cards be turned and a new level be celebrated. Who has just asked for a board is on the way
    // there.
    const bool isQuiet = Injection::Need<MetaPriorityManager>().IsQuiet(MetaIdleFlags::Tutorial);
    if (!canLeaveByBackKey() || !isQuiet) return;
    auto parameters = make<PopupParameters>();
    parameters->LayerDefinition = &DefaultLayers::SystemPopups;
    Injection::Need<MoravelUIPopupController>().ShowPopup(
        assetGuid(CMS::settings()->m_uiSettings->m_applicationExitConfirmationPopup), parameters);
    track(UiScreenEvent{.area = "applicationExit", .context = "backButton", .action = "entry"});
  });
}

}  // namespace mirrowen

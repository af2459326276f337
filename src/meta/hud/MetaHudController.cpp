#include "meta/hud/MetaHudController.h"

#include "content/CMSService.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "meta/story/EndOfContentManager.h"
#include "ui/framework/PopupUILayer.h"

namespace mirrowen {

COMPONENT_TYPE(MetaHudController,
               BaseLayerElement,
               (m_playButton, m_storyProgressButton, m_entryPointController, m_DefaultShownElements))

void MetaHudController::DoPlace() {
  HudElement::DoPlace();
  m_uiHider = make<PopupHudHider>(*this);
}

void MetaHudController::DoShow() {
  if (auto* content = Injection::Get<EndOfContentManager>()) {
    content->onEndOfContentChange.remove(*this);
    content->onEndOfContentChange.add(*this, [this] { UpdateEndOfContentEntrypoint(); });
  }
  UpdateEndOfContentEntrypoint();
  HudElement::DoShow();
}

void MetaHudController::DoCompleteHide() {
  HudElement::DoCompleteHide();
  if (auto* content = Injection::Get<EndOfContentManager>()) content->onEndOfContentChange.remove(*this);
}

void MetaHudController::UpdateEndOfContentEntrypoint() {
  const auto* manager = Injection::Get<EndOfContentManager>();
  if (!manager || !m_entryPointController) return;
  if (!EndOfContentManager::IsAtEndOfContent()) return m_entryPointController->RemoveEntryPoint(*manager);
  const EntrypointDefinition* definition = CMS::liveOps()->m_settings->m_endOfContentEntrypoint.value();
  if (!definition) return;
  m_entryPointController->ShowEntryPoint(definition->m_location,
                                         *manager,
                                         assetGuid(definition->m_entrypointTemplate),
                                         [](EntrypointPlaceholder& entrypoint) {
                                           if (auto* item = entrypoint.entrypointItem()) item->Initialise();
                                         });
}

}  // namespace mirrowen

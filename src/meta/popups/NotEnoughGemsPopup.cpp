#include "meta/popups/NotEnoughGemsPopup.h"

#include <cstdlib>

#include "board/entities/GameEntity.h"
#include "content/CMSService.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/UISettings.h"
#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/popups/TimerNotEnoughGemsContext.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

COMPONENT_TYPE(NotEnoughGemsPopupOld,
               DefaultSoundsPopupBase,
               (m_missingGemsAmountLabel, m_contextLabel, m_contextImage, m_timer))

static const NotEnoughGemsContextMapping* mappingOf(NotEnoughGemsContext context) {
  const auto mappings = ExtractValues(CMS::currency()->m_notEnoughGemsSettings->m_contexts);
  for (const auto* mapping : mappings) {
    if (mapping && mapping->m_context == context) return mapping;
  }
  Log::Error("Could not find mapping for NotEnoughGemsContext, sending default");
  return mappings.empty() ? nullptr : mappings.front();
}

void NotEnoughGemsPopupOld::Setup(int32_t requiredAmount,
                                  NotEnoughGemsContext context,
                                  const GameEntity* target) {
  if (m_timer) {
    const bool recharges = target && context == NotEnoughGemsContext::Generator;
    m_timer->object().setActive(recharges);
    if (recharges) m_timer->SetContext(*target);
  }
  m_missingGemsAmountLabel->m_text = std::to_string(std::abs(requiredAmount));
  const auto* mapping = mappingOf(context);
  if (!mapping) return;
  if (m_contextLabel) m_contextLabel->m_text = Loc::Translate(mapping->m_loc);
  if (m_contextImage) m_contextImage->Show(assetGuid(mapping->m_icon));
}

void NotEnoughGemsPopup::ShowPopup(int32_t delta,
                                   int32_t /*cost*/,
                                   NotEnoughGemsContext context,
                                   const UILayerDefinition* layer,
                                   const GameEntity* target) {
  auto* popups = Injection::Get<MoravelUIPopupController>();
  if (!popups) return;
  auto parameters = make<PopupInstanceParameters<NotEnoughGemsPopupOld>>();
  parameters->LayerDefinition = layer;
  parameters->SetupFunction =
      [delta, context, target = Weak<const GameEntity>(target)](NotEnoughGemsPopupOld& popup) {
        popup.Setup(delta, context, target.get());
      };
  popups->ShowPopup<NotEnoughGemsPopupOld>(assetGuid(CMS::settings()->m_uiSettings->m_notEnoughGemsPopup),
                                           parameters);
}

}  // namespace mirrowen

/*
 * Puts a number on a badge, or an icon in place of a lone 1, and hides the badge at zero or below.
 */
#include "ui/widgets/BreadcrumbUIController.h"

#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "foundation/Log.h"

namespace mirrowen {

COMPONENT_TYPE(BreadcrumbUIController, Component, (m_text, m_shouldUseIconForOne, m_optionalIcon))

bool BreadcrumbUIController::SetBreadcrumb(int32_t notificationNumber) {
  if (destroyed()) {
    Log::Error("Breadcrumb is null, probably some listener is not cleaned up");
    return false;
  }
  object().setActive(notificationNumber > 0);
  const bool showsIcon = m_shouldUseIconForOne && m_optionalIcon && notificationNumber == 1;
  setActive(m_optionalIcon, showsIcon);
  if (m_text) m_text->m_text = showsIcon ? "" : std::to_string(notificationNumber);
  // The field starts at -1, so a first call with 0 counts as a change too.
  return std::exchange(m_lastKnownNumber, notificationNumber) != notificationNumber;
}

}  // namespace mirrowen

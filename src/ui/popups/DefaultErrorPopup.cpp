/*
 * Fills an error popup with its code and description, and shows either the description or, when
 * that is empty, the general text in its place.
 */
#include "ui/popups/DefaultErrorPopup.h"

#include "engine/ComponentType.h"

namespace mirrowen {

COMPONENT_TYPE(DefaultErrorPopup, DefaultSoundsPopupBase, (m_errorCode, m_errorDescription, m_anyError))

void DefaultErrorPopup::Init(const std::string& errorCode, const std::string& errorDescription) {
  m_errorCode->m_text = errorCode;
  m_errorDescription->m_text = errorDescription;
  m_errorDescription->object().setActive(!errorDescription.empty());
  setActive(m_anyError, errorDescription.empty());
}

}  // namespace mirrowen

#include "ui/popups/DefaultErrorPopup.h"

#include "engine/ComponentType.h"

namespace mirrowen {

COMPONENT_TYPE(DefaultErrorPopup, DefaultSoundsPopupBase, (m_errorCode, m_errorDescription))

void DefaultErrorPopup::Init(const std::string& errorCode, const std::string& errorDescription) {
  m_errorCode->m_text = errorCode;
  m_errorDescription->m_text = errorDescription;
}

}  // namespace mirrowen

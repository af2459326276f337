#pragma once

#include <string>

#include "engine/canvas/Label.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

// Says that something went wrong: a sentence for the player, and a code for whoever is asked for help.
class DefaultErrorPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;
  Weak<Label> m_errorCode, m_errorDescription;
  // Said when there is no description.
  Weak<SceneObject> m_anyError;

  void Init(const std::string& errorCode, const std::string& errorDescription);
};

}  // namespace mirrowen

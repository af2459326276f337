#pragma once

#include <string>

#include "engine/assets/Template.h"
#include "engine/canvas/Toggle.h"
#include "ui/framework/PopupBase.h"

namespace mirrowen {

// Lists the languages of the game, each in its own letters.
class SelectLanguagePopup final : public PopupBase {
 public:
  static const ComponentType Type;

  Weak<ToggleGroup> m_toggleGroup;
  // One for each language, with a label below it.
  TemplateOf<Toggle> m_toggleGO;

  // The whole game speaks the chosen language at once; the popup stays until it is asked to go.
  void Confirm();

 protected:
  void onCreated() override;
  void DoCompleteClose() override;

 private:
  std::string m_selectedLanguageCode;
};

}  // namespace mirrowen

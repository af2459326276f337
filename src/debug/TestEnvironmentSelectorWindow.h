#pragma once

#include <optional>

#include "engine/assets/Template.h"
#include "engine/canvas/Button.h"
#include "ui/popups/BootstrapPopupBase.h"

namespace mirrowen {

// Lets a tester choose among the test environments, before the game goes on.
class TestEnvironmentSelectorWindow final : public BootstrapPopupBase {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_list;
  // One for each environment, with a label below it.
  TemplateOf<Button> m_entry;

  // Gives the chosen one; empty for the players' world. Nothing when the popup was only closed.
  using Choice = std::optional<std::string>;
  static Async<Choice> Choose(std::vector<std::string> ids);

 private:
  void offer(const std::string& text, const std::string& id, const std::function<void(Choice)>& chosen);
};

}  // namespace mirrowen

#pragma once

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

  // Gives the chosen one; empty for the players' world. Whoever only closes the popup stays in `current`.
  static Async<std::string> Choose(std::vector<std::string> ids, std::string current);

 private:
  void offer(const std::string& text, const std::string& id, const std::function<void(std::string)>& chosen);
};

}  // namespace mirrowen

#pragma once

#include "debug/DebugPageView.h"

namespace mirrowen {

// Shows testers the pages of DebugOptions.h, over everything else.
class DebugPanel final : public Component {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_pages;
  TemplateOf<Button> m_tab;
  Weak<DebugPageView> m_page;

  // True when it is shown then.
  static bool Toggle();
  // What an option shows must not stand behind it.
  static void Hide();
  // The button.
  void Close() { Hide(); }

 protected:
  void onStarted() override;
};

}  // namespace mirrowen

#pragma once

#include "engine/assets/Template.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/InputField.h"
#include "engine/canvas/Label.h"

namespace mirrowen {

// Shows testers the pages of DebugOptions.h, over everything else.
class DebugPanel final : public Component {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_pages, m_options;
  // A line: what it is called, what it says, and what can be chosen or written.
  TemplateOf<Label> m_line;
  TemplateOf<Button> m_button;
  TemplateOf<InputField> m_field;

  static void Toggle();

 protected:
  void onStarted() override;

 private:
  void show();

  size_t m_page = 0;
};

}  // namespace mirrowen

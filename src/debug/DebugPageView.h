#pragma once

#include <functional>

#include "engine/assets/Template.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/InputField.h"
#include "engine/canvas/Label.h"
#include "foundation/Engine.h"

namespace mirrowen {

class DebugPage;
struct DebugOption;

// Shows a page of options, a line each, and writes it anew after every change. What can't be undone is done
// only after a question.
class DebugPageView final : public Component {
 public:
  static const ComponentType Type;
  using Writer = std::function<void(DebugPage&)>;

  // From its beginning on.
  void Show(Writer write);
  // Something has changed.
  void Refresh();

  Weak<SceneObject> m_options;
  // A line: what it is called, what it says, and what can be chosen or written.
  TemplateOf<Label> m_line;
  TemplateOf<Button> m_button;
  TemplateOf<InputField> m_field;

 private:
  void add(const DebugOption& option);
  void addField(const DebugOption& option, SceneObject& row);
  void addChoices(const DebugOption& option, SceneObject& firstRow);
  SceneObject& newRow();
  void count(const std::string& name, int64_t step);
  void set(const DebugOption& option, const std::string& value);

  Writer m_write;
};

}  // namespace mirrowen

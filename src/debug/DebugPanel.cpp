#include "debug/DebugPanel.h"

#include "debug/DebugOptions.h"
#include "engine/Hash.h"
#include "engine/World.h"
#include "engine/assets/Assets.h"
#include "foundation/Injection.h"

namespace mirrowen {

COMPONENT_TYPE(DebugPanel, Component, (m_pages, m_options, m_line, m_button, m_field))

void DebugPanel::Toggle() {
  static Weak<SceneObject> shown;
  if (shown) return shown->destroy();
  const Ref<Object> source = Injection::Need<Assets>().loadNow(guidOfPath("templates/debug/DebugPanel"));
  if (const auto* panel = dynamic_cast<const Template*>(source.get()))
    shown = &panel->instantiate(Injection::Need<World>().root());
}

void DebugPanel::onStarted() {
  for (size_t i = 0; i < debugPages().size(); ++i) {
    Button& tab = *m_button.instantiate(*m_pages);
    tab.object().findBelow<Label>()->m_text = debugPages()[i].name;
    tab.clicked.add(*this, [this, i] {
      m_page = i;
      show();
    });
  }
  show();
}

void DebugPanel::show() {
  for (const Ref<SceneObject>& old : std::vector(m_options->children())) old->destroy();
  DebugPage page;
  debugPages()[m_page].write(page);
  for (const DebugOption& option : page.options) {
    Label& line = *m_line.instantiate(*m_options);
    line.m_text = option.choices == std::vector{option.name} ? "" : option.name;
    const auto set = [this, change = option.set](const std::string& value) {
      change(value);
      show();
    };
    if (option.set && option.choices.empty()) {
      InputField& field = *m_field.instantiate(*line.object().child("row"));
      field.setText(option.value);
      field.submitted.add(*this, set);
    } else if (!option.set) {
      line.m_text += "  " + option.value;
    }
    for (const std::string& choice : option.choices) {
      Button& button = *m_button.instantiate(*line.object().child("row"));
      button.object().findBelow<Label>()->m_text = choice;
      if (choice == option.value) button.m_style = "default";
      button.clicked.add(*this, [set, choice] { set(choice); });
    }
  }
}

}  // namespace mirrowen

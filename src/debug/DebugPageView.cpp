#include "debug/DebugPageView.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "debug/DebugAlertWindow.h"
#include "debug/DebugOptions.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/ScrollView.h"
#include "foundation/CollectionUtil.h"

namespace mirrowen {

SCREEN_TYPE(DebugPageView, Component, (m_options, m_line, m_button, m_field))

void DebugPageView::Show(Writer write) {
  m_write = std::move(write);
  if (auto* view = object().find<ScrollView>()) view->setNormalizedPosition({0, 1});
  Refresh();
}

void DebugPageView::Refresh() {
  for (const Ref<SceneObject>& old : std::vector(m_options->children())) old->destroy();
  DebugPage page;
  m_write(page);
  for (const DebugOption& option : page.options) add(option);
}

void DebugPageView::add(const DebugOption& option) {
  Label& line = *m_line.instantiate(*m_options);
  line.m_text = option.choices == std::vector{option.name} ? "" : option.name;
  // A choice may have a remark, which is none of its buttons.
  const bool isRemark = !option.choices.empty() && !contains(option.choices, option.value);
  if (!option.value.empty() && (!option.set || isRemark)) line.m_text += "  " + option.value;
  if (!option.set) return;
  // A longer name has a line of its own: testers have to know all of it.
  SceneObject& row = line.m_text.size() < 24 ? *line.object().child("row") : newRow();
  option.choices.empty() ? addField(option, row) : addChoices(option, row);
}

SceneObject& DebugPageView::newRow() { return *m_line.instantiate(*m_options)->object().child("row"); }

void DebugPageView::addField(const DebugOption& option, SceneObject& row) {
  InputField& field = *m_field.instantiate(row);
  field.setText(option.value);
  field.submitted.add(*this, [this, option](const std::string& text) { set(option, text); });
  // Whoever taps elsewhere is done with it, too. All stays as it is below that finger.
  field.deselected.add(*this, [&field, option, last = option.value](const std::string& text) mutable {
    if (field.running() && !option.isFinal && std::exchange(last, text) != text) option.set(text);
  });
  if (option.step == 0) return;
  for (const auto& [sign, step] : {std::pair("-", -option.step), std::pair("+", option.step)}) {
    Button& button = *m_button.instantiate(row);
    button.object().findBelow<Label>()->m_text = sign;
    button.object().find<LayoutElement>()->m_flexibleWidth = 0.4f;  // the number may be long
    button.clicked.add(*this, [this, name = option.name, step = step] { count(name, step); });
  }
}

// To what it is now: the tap may have ended the writing of another number.
void DebugPageView::count(const std::string& name, int64_t step) {
  DebugPage page;
  m_write(page);
  const auto option = std::ranges::find(page.options, name, &DebugOption::name);
  if (option != page.options.end()) set(*option, std::to_string(std::atoll(option->value.c_str()) + step));
}

void DebugPageView::addChoices(const DebugOption& option, SceneObject& firstRow) {
  // As many in a row as can be read, and hit by a finger.
  size_t longest = 0;
  for (const std::string& choice : option.choices) longest = std::max(longest, choice.size());
  const size_t perRow = longest < 4 ? option.choices.size() : std::clamp<size_t>(32 / (longest + 2), 1, 4);
  SceneObject* row = &firstRow;
  for (size_t i = 0; i < option.choices.size(); ++i) {
    const std::string& choice = option.choices[i];
    if (i > 0 && i % perRow == 0) row = &newRow();
    Button& button = *m_button.instantiate(*row);
    button.object().findBelow<Label>()->m_text = choice;
    if (choice == option.value) button.m_style = "default";
    button.clicked.add(*this, [this, option, choice] { set(option, choice); });
  }
}

void DebugPageView::set(const DebugOption& option, const std::string& value) {
  const auto change = [view = Weak(this), option, value] {
    option.set(value);
    if (view) view->Refresh();
  };
  if (!option.isFinal) return change();
  DebugAlertWindow::Show({.title = option.name,
                          .message = "This can't be undone.",
                          .cancel = "Cancel",
                          .onDismiss = [change](DebugAlertWindow::Result answer) {
                            if (answer == DebugAlertWindow::Result::OK) change();
                          }});
}

}  // namespace mirrowen

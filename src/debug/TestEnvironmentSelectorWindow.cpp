/*
 * Builds a popup with one button for each environment and turns the first thing the tester does
 * with it into the result of an asynchronous call. "Default" carries an empty id, and the ids
 * handed in follow in their given order, each serving as its own label.
 */
#include "debug/TestEnvironmentSelectorWindow.h"

#include "engine/Hash.h"
#include "engine/canvas/Label.h"

namespace mirrowen {

SCREEN_TYPE(TestEnvironmentSelectorWindow, BootstrapPopupBase, (m_list, m_entry))

void TestEnvironmentSelectorWindow::offer(const std::string& text,
                                          const std::string& id,
                                          const std::function<void(Choice)>& chosen) {
  Button& entry = *m_entry.instantiate(*m_list);
  entry.object().findBelow<Label>()->m_text = text;
  // The id is answered before Close, because closing answers too, with nothing.
  entry.clicked.add(*this, [this, id, chosen] {
    chosen(id);
    Close();
  });
}

Async<TestEnvironmentSelectorWindow::Choice> TestEnvironmentSelectorWindow::Choose(
    std::vector<std::string> ids) {
  return reply<Choice>([&](auto chosen) {
    ShowPopupOnLoadingScreen<TestEnvironmentSelectorWindow>(
        guidOfPath("templates/debug/TestEnvironmentSelectorWindow"),
        [ids, chosen](TestEnvironmentSelectorWindow& window) {
          window.offer("Default", "", chosen);
          for (const std::string& id : ids) window.offer(id, id, chosen);
          window.onClosed.add(window, [chosen](BaseLayerElement&) { chosen(std::nullopt); });
        });
  });
}

}  // namespace mirrowen

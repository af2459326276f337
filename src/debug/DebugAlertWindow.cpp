/*
 * Creates an alert window from a template, fills it from the given settings and reports the chosen
 * button when it closes.
 */
#include "debug/DebugAlertWindow.h"

#include <utility>

#include "engine/Hash.h"
#include "engine/World.h"
#include "engine/assets/Assets.h"
#include "foundation/Injection.h"

namespace mirrowen {

SCREEN_TYPE(DebugAlertWindow,
            Component,
            (m_title, m_message, m_options, m_cancelButton, m_alternateButton, m_okButton))

Ref<DebugAlertWindow> DebugAlertWindow::Show(Settings settings) {
  const Ref<Object> source =
      Injection::Need<Assets>().loadNow(guidOfPath("templates/debug/DebugAlertWindow"));
  const auto& look = dynamic_cast<const Template&>(*source);
  const Ref<DebugAlertWindow> window(
      look.instantiate(Injection::Need<World>().root()).find<DebugAlertWindow>());
  // The settings move into the window first, as onDismiss is needed later, in Close.
  window->m_settings = std::move(settings);
  const Settings& shown = window->m_settings;
  window->m_title->m_text = shown.title;
  window->m_title->object().setActive(!shown.title.empty());
  window->SetMessage(shown.message);
  window->m_options->object().setActive(bool(shown.options));
  if (shown.options) window->m_options->Show(shown.options);
  window->setUp(*window->m_cancelButton, shown.cancel, Result::Cancel);
  window->setUp(*window->m_alternateButton, shown.alternate, Result::Alternate);
  window->setUp(*window->m_okButton, shown.ok, Result::OK);
  // Switches off the parent of the OK button, which leaves the state set for each button
  // untouched.
  window->m_okButton->object().parent()->setActive(!shown.hideButtons);
  return window;
}

void DebugAlertWindow::setUp(Button& button, const std::string& caption, Result result) {
  // OK stays even without a caption; the other two vanish.
  button.object().setActive(!caption.empty() || result == Result::OK);
  // Inactive labels are included because the button may just have been switched off.
  button.object().findBelow<Label>(Inactive::Include)->m_text = caption;
  button.clicked.add(*this, [this, result] { Close(result); });
}

void DebugAlertWindow::Close(Result result) {
  // The callback is taken out before it is called, so a Close from within it doesn't tell the
  // result twice.
  const auto tell = std::exchange(m_settings.onDismiss, nullptr);
  if (tell) tell(result);
  object().destroy();
}

}  // namespace mirrowen
